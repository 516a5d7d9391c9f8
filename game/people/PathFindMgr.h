#pragma once
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Draws the map on which everybody finds his way: once for each world, when it stands.
class PathFindMgr : public TMonoSingleton<PathFindMgr> {
    COMPONENT(PathFindMgr, Component)
public:
    static constexpr std::string_view PATH = "[Game]/PathFindMgr";

    void ScanWorld(bool sync); // at once, or little by little while the old map serves
    void OnWorldUpdate();      // something in it has changed
private:
    Routine AsyncScanWorld(float delay);
};
} // namespace game
