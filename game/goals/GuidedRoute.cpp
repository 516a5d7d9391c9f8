#include "game/goals/GuidedRoute.h"

#include "game/buildings/FarmMgr.h"
#include "game/goals/FarmNewArrowMgr.h"
#include "game/goals/NextPlace.h"
#include "game/goals/Wayfinding.h"
#include "game/records/PackMgr.h"
#include "game/signs/SignLayout.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
void GuidedRoute::ToSell(ItemTypeEnum goods)
{
    Leave();
    m_route = Sell(goods, &Wayfinding::QuayFor);
}

void GuidedRoute::ToSupplyTown(ItemTypeEnum goods)
{
    Leave();
    m_route = Sell(goods, &Wayfinding::TownQuayFor);
}

void GuidedRoute::ToBuy(BuildingId building, UpgradeId upgrade)
{
    Leave();
    m_route = Buy(building, upgrade);
}

static int CountCarried(ItemTypeEnum goods)
{
    const PackItemData* const pack = PackMgr::S().GetPlayerPackItemData();
    return pack ? pack->GetUnstackCountByType(goods) : 0;
}

static bool isCarried(ItemTypeEnum goods) { return CountCarried(goods) > 0; }

static bool hasArrived() { return !FarmNewArrowMgr::S().isLeading(); }

static bool isNear(Vec3 place)
{
    constexpr float NEAR = 4; // metres
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    return player && glm::distance(player->position(), place) < NEAR;
}

Routine GuidedRoute::Sell(ItemTypeEnum goods, std::optional<Vec3> (*findQuay)(ItemTypeEnum))
{
    constexpr float LOADING_SECONDS = 0.5f; // without another piece: the player has finished loading
    co_await engine::Until(&SignLayout::isIslandVisible);
    if (const std::optional<Vec3> pile = isCarried(goods) ? std::nullopt : Wayfinding::PlaceOf(goods)) {
        Wayfinding::LeadTo(*pile);
        co_await engine::Until([goods] { return hasArrived() || isCarried(goods); });
        co_await engine::Until([goods, place = *pile] { return isCarried(goods) || !isNear(place); });
        if (!isCarried(goods))
            co_return;
        for (int loaded = 0; CountCarried(goods) > loaded; co_await engine::Seconds(LOADING_SECONDS))
            loaded = CountCarried(goods);
    }
    if (const std::optional<Vec3> quay = findQuay(goods)) {
        Wayfinding::LeadTo(*quay);
        co_await engine::Until(
            [goods, sells = isCarried(goods)] { return hasArrived() || (sells && !isCarried(goods)); });
        FarmNewArrowMgr::S().StopLeading();
    }
}

void GuidedRoute::ToSpend(std::function<bool()> hasEnough, Vec3 place)
{
    Leave();
    m_route = Spend(std::move(hasEnough), place);
}

Routine GuidedRoute::Spend(std::function<bool()> hasEnough, Vec3 place)
{
    constexpr float COLLECTING_SECONDS = 2, UPDATE_INTERVAL = 0.25f; // seconds
    co_await engine::Until([&hasEnough] { return hasArrived() || hasEnough(); });
    for (float waited = 0; waited < COLLECTING_SECONDS && !hasEnough(); waited += UPDATE_INTERVAL)
        co_await engine::Seconds(UPDATE_INTERVAL);
    if (hasEnough())
        FarmNewArrowMgr::S().LeadTo(place);
}

Routine GuidedRoute::Buy(BuildingId building, UpgradeId upgrade)
{
    constexpr float UPDATE_INTERVAL = 0.25f;
    const auto level = [building, upgrade] {
        const Ref<AbstractUpgradeHandler> handler = GetUpgradeItem(upgrade);
        return handler ? handler->curLevel() : int(bool(FarmMgr::S().GetAcitveBuilding(building)));
    };
    const int before = level();
    co_await engine::Until(&SignLayout::isIslandVisible);
    for (; NextPlace::isManualWorkOnly() && level() == before; co_await engine::Seconds(UPDATE_INTERVAL))
        if (const Ref<SceneObject> place =
                upgrade == UpgradeId() ? NextPlace::Build(building) : NextPlace::Upgrade(building, upgrade))
            FarmNewArrowMgr::S().LeadTo(place->position());
    FarmNewArrowMgr::S().StopLeading();
}
} // namespace game
