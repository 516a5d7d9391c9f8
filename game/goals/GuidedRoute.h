#pragma once
#include <functional>
#include <optional>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// A route with several legs: when the player reaches the end of one, the trail on the ground leads on to the next. It
// starts as soon as the island is visible, and replaces any earlier route.
class GuidedRoute : public TSingleton<GuidedRoute> {
public:
    void ToSell(ItemTypeEnum goods);       // to a quay; first to the goods if the player carries none
    void ToSupplyTown(ItemTypeEnum goods); // the same, but to the quay that sends them to the hometown
    // As in the tutorial: to the trees, the quay, its coins, and then the pad or the place that sells this upgrade.
    void ToBuy(BuildingId building, UpgradeId upgrade);
    // Call this while the trail leads to coins. Once the player has enough, it continues to where they can be spent.
    void ToSpend(std::function<bool()> hasEnough, Vec3 place);
    void Leave() { m_route.Stop(); }
    bool isUnderWay() const { return bool(m_route); }
private:
    Routine Sell(ItemTypeEnum goods, std::optional<Vec3> (*findQuay)(ItemTypeEnum));
    Routine Buy(BuildingId building, UpgradeId upgrade);
    Routine Spend(std::function<bool()> hasEnough, Vec3 place);

    Routine m_route;
};
} // namespace game
