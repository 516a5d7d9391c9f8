#include "game/people/PathFindMgr.h"

#include "engine/navigation/Navigation.h"

namespace game {
using engine::Navigation;

void PathFindMgr::ScanWorld(bool sync)
{
    if (sync)
        Navigation::Scan();
    else if (!Navigation::isScanning())
        Navigation::BeginScan();
}

Routine PathFindMgr::OnWorldUpdate()
{
    constexpr float CALM = 0.5f; // seconds; usually more changes follow
    co_await engine::Seconds(CALM);
    ScanWorld(false);
}
} // namespace game
