#include "game/upgrades/GameEvtMgr.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/platform/Device.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "game/ids/Define.h"
#include "game/ids/Ids.h"
#include "game/ids/events/Buildings.h"
#include "game/ids/events/Upgrades.h"
#include "game/records/PackMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"
#include "game/tables/ShopTables.h"
#include "game/upgrades/UpgradeHandler.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
static std::int64_t Owned(ItemTypeEnum type) { return PackMgr::S().GetPlayerPackItemCurrent(type); }

void GameEvtMgr::Init()
{
    constexpr float SECONDS = 300;
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("lang", engine::EnumName(engine::Device::language()));
    DataAnalysisMgr::S().CustomEventDic("p_sys_lang", DAPE::ThinkingData);
    Timer::S().Post2Really({this, &GameEvtMgr::SendUserProp}, SECONDS, -1);
    Listen(Events::OnApplicationQuit, this, &GameEvtMgr::SendUserProp);
    Listen(Events::OnUpgradeInfo, this, &GameEvtMgr::OnUpgradeInfo);
    Listen(Events::OnBuildingUnlock, this, &GameEvtMgr::OnBuildingUnlock);
}

void GameEvtMgr::SendUserProp()
{
    const PackData& packs = WorldInfoMgr::data().packData;
    const std::pair<std::string_view, std::int64_t> properties[] = {
        {Define::PROP_CURRENT_COIN, Owned(ItemTypeEnum::Coin)}, {Define::PROP_CURRENT_GEM, Owned(ItemTypeEnum::Gem)},
        {Define::PROP_TOTAL_GET_COIN, packs.totalGetCoin},      {Define::PROP_TOTAL_COST_COIN, packs.totalCostCoin},
        {Define::PROP_TOTAL_GET_GEM, packs.totalGetGem},        {Define::PROP_TOTAL_COST_GEM, packs.totalCostGem}};
    for (const auto& [name, value] : properties)
        DataAnalysisMgr::S().SetUserProp(name, DAPE::ThinkingData, value);
}

template <class Row, class... Column> static int OwnerAmong(UpgradeId upgrade, Column... columns)
{
    for (const Row* const row : Table<Row>::dataList())
        if (((row->*columns == upgrade) || ...))
            return int(row->id);
    return 0;
}

// The building that an upgrade belongs to; 0 for upgrades that only raise an income, and for the player's own.
static int OwnerOf(UpgradeId upgrade)
{
    using Factory = TDFactoryConf;
    using Store = TDStoreConf;
    using Bay = TDVehicleConf;
    const int owners[] = {
        OwnerAmong<Factory>(upgrade, &Factory::efficiencyUpId, &Factory::workerCountUpId, &Factory::workerPackUpId),
        OwnerAmong<Store>(upgrade, &Store::toolUpId, &Store::workerCountUpId, &Store::workerPackUpId),
        OwnerAmong<Bay>(upgrade, &Bay::countUpId, &Bay::packUpId),
        OwnerAmong<TDBoatConf>(upgrade, &TDBoatConf::priceUpId),
        OwnerAmong<TDShopConf>(upgrade, &TDShopConf::workerCountUpId, &TDShopConf::workerPackUpId)};
    return *std::ranges::max_element(owners);
}

void GameEvtMgr::OnUpgradeInfo(UpgradeId id, std::int64_t paid)
{
    if (const int owner = OwnerOf(id); owner != 0)
        Guard("upgrade evt error", [&] { ReportUpgrade(BuildingId(owner), id, paid); });
}

void GameEvtMgr::ReportUpgrade(BuildingId owner, UpgradeId id, std::int64_t paid)
{
    const auto upgrade = GetUpgradeItem(id);
    if (!upgrade)
        return;
    DataAnalysisMgr& hub = DataAnalysisMgr::S();
    hub.ResetEventMap().AddEventParam("p_building_id", owner).AddEventParam("p_upgrade_id", upgrade->upgradeId());
    hub.AddEventParam("p_upgrade_level", upgrade->curLevel()).AddEventParam("p_cost_count", paid);
    hub.AddEventParam("p_upgrade_method", engine::LowerCase(engine::EnumName(upgrade->GetUpgradeCostType())));
    hub.CustomEventDic(Define::EVENT_UPGRADE, DAPE::ThinkingData);
}

void GameEvtMgr::OnBuildingUnlock(int, BuildingId building)
{
    Guard("unlock building evt error", [building] { ReportUnlock(building); });
}

void GameEvtMgr::ReportUnlock(BuildingId building)
{
    const PackItemData* const pack = PackMgr::S().GetPlayerPackItemData();
    DataAnalysisMgr& hub = DataAnalysisMgr::S();
    hub.ResetEventMap().AddEventParam("p_building_id", building);
    hub.AddEventParam(Define::PROP_CURRENT_COIN, Owned(ItemTypeEnum::Coin)).AddEventParam("p_cost_count", 0);
    hub.AddEventParam("p_backpack", pack ? pack->GetLeftSpace() : 0).AddEventParam("p_unlock_method", "coin");
    hub.CustomEventDic(Define::EVENT_UNLOCK_BUILDING, DAPE::ThinkingData);
    if (building == BuildingId::ROCK_STORE)
        hub.CustomEvent(Define::EVENT_UNLOCK_BUILDING201, DAPE::Firebase);
    if (TDFactoryConfTable::Find(building))
        hub.AddUserProp(Define::PROP_MACHINE_COUNT, DAPE::ThinkingData, 1);
}

void GameEvtMgr::ReportMgrHire(std::string_view rewards)
{
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("p_reward_info", rewards);
    DataAnalysisMgr::S().AddEventParam(Define::PROP_CURRENT_GEM, Owned(ItemTypeEnum::Gem));
    DataAnalysisMgr::S().CustomEventDic(Define::EVENT_HIRE_MGR, DAPE::ThinkingData);
}

void GameEvtMgr::ReportCut(std::int64_t freeSpace)
{
    int& left = PlayerInfoMgr::data().guideData.cutCount;
    if (left <= 0)
        return;
    --left;
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("p_backpack", freeSpace).AddEventParam("p_get_gold", 0);
    DataAnalysisMgr::S().AddEventParam(Define::PROP_CURRENT_COIN, Owned(ItemTypeEnum::Coin));
    DataAnalysisMgr::S().CustomEventDic(Define::EVENT_CHOP, DAPE::ThinkingData);
}
} // namespace game
