#include "game/upgrades/GameLevelMgr.h"

#include <algorithm>
#include <array>

#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "game/ids/Define.h"
#include "game/ids/Ids.h"
#include "game/ids/events/Goals.h"
#include "game/ids/events/Upgrades.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"

namespace game {
static std::array<UpgradeId, 3> FirstUpgrades()
{
    const TDStoreConf* const store = TDStoreConfTable::GetData(BuildingId::LOG_STORE);
    return store ? std::array{store->workerCountUpId, store->workerPackUpId, store->toolUpId}
                 : std::array<UpgradeId, 3>{};
}

void GameLevelMgr::OnSingletonInit()
{
    Listen(Events::OnAddLevel, this, &GameLevelMgr::OnAddLevel);
    Listen(Events::OnUpgradeInfo, this, &GameLevelMgr::OnUpgradeInfo);
    OnUpgradeInfo(FirstUpgrades()[0]);
    OnAddLevel();
}

float GameLevelMgr::GetProcess() const { return float(m_LevelProcess) / Define::GAME_LEVEL_TIME; }

void GameLevelMgr::SetProcess(int seconds)
{
    m_LevelProcess = std::min(seconds, Define::GAME_LEVEL_TIME);
    Send(Events::OnUpdateLevelProcess);
}

void GameLevelMgr::OnUpgradeInfo(UpgradeId changed)
{
    const std::array<UpgradeId, 3> upgrades = FirstUpgrades();
    if (PlayerInfoMgr::data().gameLevel > 0 || std::ranges::count(upgrades, changed) == 0)
        return;
    int bought = 0;
    for (const UpgradeId id : upgrades)
        if (const UpgradeItemData* const upgrade = WorldInfoMgr::data().upgradeData.Find(id))
            bought += upgrade->level - 1;
    SetProcess(bought * Define::GAME_LEVEL_TIME / int(upgrades.size()));
}

void GameLevelMgr::OnAddLevel()
{
    if (PlayerInfoMgr::data().gameLevel == 0)
        return;
    SetProcess(0);
    Timer::S().Cancel(m_LevelTimer);
    m_LevelTimer =
        Timer::S().Post2Scale({this, [this] { SetProcess(m_LevelProcess + 1); }}, 1, Define::GAME_LEVEL_TIME);
}
} // namespace game
