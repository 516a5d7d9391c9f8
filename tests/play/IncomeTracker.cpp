#include "tests/play/IncomeTracker.h"

#include "framework/core/EventSystem.h"
#include "game/ids/events/Packs.h"
#include "game/ids/panels/Gifts.h"
#include "game/records/WorldInfoMgr.h"
#include "tests/play/Island.h"

namespace game {
IncomeTracker::IncomeTracker()
{
    Listen(Events::OnPackItemStack.For(RoleId::PLAYER), this, &IncomeTracker::OnPackItemStack);
}

void IncomeTracker::Update()
{
    m_earnedByWork = WorldInfoMgr::data().packData.earned;
    for (const BuildingMoneyItem& heap : WorldInfoMgr::data().buildingMoneyData.lstMoneyItems)
        m_coinsOnQuays[heap.buildingId] = heap.money;
    for (const VehicleHouseInfoRecorder& bay : WorldInfoMgr::data().vehicleHouseData.lstData)
        m_truckLoads[bay.buildId] = bay.loaded;
}

std::string IncomeTracker::Source() const
{
    WorldData& world = WorldInfoMgr::data();
    for (const BuildingMoneyItem& heap : world.buildingMoneyData.lstMoneyItems)
        if (const auto before = m_coinsOnQuays.find(heap.buildingId);
            before != m_coinsOnQuays.end() && before->second > 0 && heap.money == 0)
            return heap.buildingId == BuildingId::FARM_SHOP ? "shop" : "quays";
    for (const VehicleHouseInfoRecorder& bay : world.vehicleHouseData.lstData)
        if (const auto before = m_truckLoads.find(bay.buildId);
            before != m_truckLoads.end() && before->second > 0 && bay.loaded == 0)
            return "trucks";
    if (world.packData.earned > m_earnedByWork) // earned by work, but not collected from a quay or truck
        return "managers";
    return isOpen(Panels::SignPanel) ? "days" : "gifts";
}

void IncomeTracker::OnPackItemStack(ItemTypeEnum type, std::int64_t change)
{
    if (type != ItemTypeEnum::Coin || change <= 0)
        return;
    m_sums[Source()] += change;
    Update();
}
} // namespace game
