#include "game/goals/NextPurchase.h"

#include <algorithm>
#include <numeric>

#include "framework/data/LanguageTable.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/goals/Piles.h"
#include "game/goals/UnlockProcessMgr.h"
#include "game/records/PackMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"
#include "game/tables/ItemTables.h"
#include "game/tables/ShopTables.h"
#include "game/tables/TownTables.h"
#include "game/tables/UpgradeTables.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
// ---- upgrades

static int LevelOf(UpgradeId upgrade)
{
    const UpgradeItemData* const record = WorldInfoMgr::data().upgradeData.Find(upgrade);
    return record ? record->level : 1;
}

// The sign over a workshop sells helpers and speed in turn, and only speed once all helpers are hired.
static UpgradeId upgradeOnSale(const TDFactoryConf& factory)
{
    const UpgradeId speed = factory.efficiencyUpId, crew = factory.workerCountUpId;
    const auto helpers = GetUpgradeItem(crew);
    const bool areAllHired = helpers && helpers->IsLevelMax();
    return LevelOf(speed) >= LevelOf(crew) && !areAllHired ? crew : speed;
}

static std::optional<NextPurchase> LevelAt(BuildingId building, UpgradeId upgrade)
{
    const auto handler = GetUpgradeItem(upgrade);
    if (!handler || handler->IsLevelMax() || !FarmMgr::S().GetAcitveBuilding(building))
        return std::nullopt;
    return NextPurchase{building, upgrade, handler->GetUpgradeCostVal()};
}

static void KeepCheaper(std::optional<NextPurchase>& cheapest, const std::optional<NextPurchase>& other)
{
    if (other && (!cheapest || other->price < cheapest->price))
        cheapest = other;
}

static std::optional<NextPurchase> CheapestUpgrade()
{
    constexpr UpgradeId BACKPACK{1}, BOOTS{2}, AXE{3};
    std::optional<NextPurchase> cheapest;
    for (const UpgradeId skill : {BACKPACK, BOOTS, AXE})
        KeepCheaper(cheapest, LevelAt(BuildingId::COTTAGE, skill));
    for (const TDFactoryConf* const factory : TDFactoryConfTable::dataList())
        KeepCheaper(cheapest, LevelAt(factory->id, upgradeOnSale(*factory)));
    for (const TDStoreConf* const store : TDStoreConfTable::dataList())
        KeepCheaper(cheapest, LevelAt(store->id, store->workerCountUpId));
    for (const TDBoatConf* const quay : TDBoatConfTable::dataList())
        KeepCheaper(cheapest, LevelAt(quay->id, quay->priceUpId));
    for (const TDVehicleConf* const bay : TDVehicleConfTable::dataList())
        KeepCheaper(cheapest, LevelAt(bay->id, bay->packUpId));
    for (const TDShopConf* const shop : TDShopConfTable::dataList())
        KeepCheaper(cheapest, LevelAt(shop->id, shop->workerCountUpId));
    return cheapest;
}

// ---- buildings

static std::optional<NextPurchase> PadOf(const BuildingCtrller& site)
{
    const BuildingLockInfoRecorder* const lock =
        WorldInfoMgr::data().buildingData.GetBuildingLockData(site.buildingId());
    if (!lock || lock->unlocked || lock->needLefts.empty() || !site.mayAppear())
        return std::nullopt;
    const auto& amounts = lock->needLefts;
    return NextPurchase{site.buildingId(), {}, std::accumulate(amounts.begin(), amounts.end(), std::int64_t(0))};
}

std::optional<NextPurchase> CheapestBuilding()
{
    std::optional<NextPurchase> cheapest;
    for (const BuildingLockInfoRecorder& lock : WorldInfoMgr::data().buildingData.lstBuildingLockData)
        if (const Ref<BuildingCtrller> site = FarmMgr::S().GetBuildingById(lock.index))
            KeepCheaper(cheapest, PadOf(*site));
    return cheapest;
}

static bool isEverythingBuilt()
{
    const auto& locks = WorldInfoMgr::data().buildingData.lstBuildingLockData;
    return std::ranges::all_of(locks, &BuildingLockInfoRecorder::unlocked);
}

// Starts with the buildings that must stand before it. Buildings without a pad are opened by buying upgrades.
static std::optional<NextPurchase> FirstStepTo(BuildingId building)
{
    const Ref<BuildingCtrller> site = FarmMgr::S().GetBuildingById(building);
    if (!site || site->curState() == BuildingStateEnum::Activated)
        return std::nullopt;
    for (const Ref<BuildingCtrller>& before : site->preBuildings())
        if (before && before->curState() != BuildingStateEnum::Activated)
            return FirstStepTo(before->buildingId());
    return UnlockProcessMgr::isWaitingForUpgrades(building) ? CheapestUpgrade() : PadOf(*site);
}

// ---- goals

std::optional<NextPurchase> NextPurchaseFor(const TDGuideMission& goal)
{
    if (goal.eventId == EventID::OnCustomerRequireComplete) // they come to the farm stand
        return FirstStepTo(BuildingId::FARM_SHOP);
    if (goal.kind == GoalKind::Event && goal.eventId == EventID::OnUpgradeInfo)
        return CheapestUpgrade();
    if (goal.kind == GoalKind::Event && goal.eventId == EventID::OnBuildingUnlock) {
        const std::optional<NextPurchase> building = CheapestBuilding();
        return building || isEverythingBuilt() ? building : CheapestUpgrade();
    }
    if (goal.kind == GoalKind::Building)
        return FirstStepTo(goal.building);
    if (goal.kind != GoalKind::Upgrade)
        return std::nullopt;
    if (!FarmMgr::S().GetAcitveBuilding(goal.building))
        return FirstStepTo(goal.building);
    const TDFactoryConf* const factory = TDFactoryConfTable::Find(goal.building);
    return LevelAt(goal.building, factory ? upgradeOnSale(*factory) : goal.upgrade);
}

std::int64_t NextPurchase::missing() const
{
    return std::max<std::int64_t>(price - PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::Coin), 0);
}

static const char* ReasonToBuild(BuildingId building)
{
    return TDFactoryConfTable::Find(building)     ? "Why_build"
           : TDStoreConfTable::Find(building)     ? "Why_store"
           : TDShopConfTable::Find(building)      ? "Why_shop"
           : TDItemConfTable::Find(int(building)) ? "Why_field" // a field has the id of its crop
           : TDVehicleConfTable::Find(building)   ? "Why_bay"
                                                  : "Why_loaders";
}

std::string NextPurchase::reason() const
{
    constexpr int SMALL_PILE = 10; // goods; fewer aren't worth mentioning
    if (upgrade == UpgradeId())
        return TDLanguageTable::Get(ReasonToBuild(building));
    if (const TDFactoryConf* const factory = FindFactoryBySpeedUpgrade(upgrade)) {
        const Pile pile = PileAt(factory->id);
        return pile.isFetched          ? TDLanguageTable::Get("Why_trucks")
               : pile.in >= SMALL_PILE ? TDLanguageTable::GetFormat("Why_pace", pile.in)
                                       : TDLanguageTable::Get("Why_line");
    }
    const UpgradeKind raised = TDUpgradeConfTable::Find(upgrade)->handler;
    return TDLanguageTable::Get(raised == UpgradeKind::ItemPriceHandler       ? "Why_price"
                                : building == BuildingId::LOG_STORE           ? "Why_trees"
                                : building == BuildingId::ROCK_STORE          ? "Why_rocks"
                                : raised == UpgradeKind::WorkerCountUpHandler ? "Why_crew"
                                : TDVehicleConfTable::Find(building)          ? "Why_load"
                                                                              : "Why_own");
}
} // namespace game
