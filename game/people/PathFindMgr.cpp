#include "game/people/PathFindMgr.h"

#include "engine/navigation/Navigation.h"

namespace game {
using engine::Navigation;

void PathFindMgr::ScanWorld(bool sync)
{
    if (sync)
        Navigation::Scan();
    else
        AsyncScanWorld(0.1f);
}

void PathFindMgr::OnWorldUpdate() { AsyncScanWorld(0.5f); }

Routine PathFindMgr::AsyncScanWorld(float delay)
{
    co_await engine::Seconds(delay);
    co_await engine::NextFrame();
    if (!Navigation::isScanning())
        Navigation::BeginScan();
}
} // namespace game
