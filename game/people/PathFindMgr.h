#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Draws the map on which everybody finds his way: once for each world, when it stands.
class PathFindMgr : public TMonoSingleton<PathFindMgr> {
    COMPONENT(PathFindMgr, Component)
public:
    static constexpr std::string_view PATH = "[Game]/PathFindMgr";

    void ScanWorld(bool sync); // at once, or beside the game while the old map serves
    Routine OnWorldUpdate();   // something in it has changed
};
} // namespace game
