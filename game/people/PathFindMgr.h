#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Builds the navigation map once a world is loaded, and updates it when the world changes.
class PathFindMgr : public TMonoSingleton<PathFindMgr> {
    COMPONENT(PathFindMgr, Component)
public:
    static constexpr std::string_view PATH = "[Game]/PathFindMgr";

    void ScanWorld(bool sync); // true: immediately; false: in the background, with the old map still in use
    Routine OnWorldUpdate();   // call when something in the world has changed
};
} // namespace game
