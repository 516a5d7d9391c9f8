#pragma once
#include <functional>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// A way of several stretches: when he has come to the end of one, the trail on the ground leads on to the next. It begins as
// soon as he sees the island, and takes the place of the one before.
class LongWay : public TSingleton<LongWay> {
public:
    void ToSell(ItemTypeEnum goods); // to a quay; with empty hands from where they lie ready
    // As in the lessons: to the trees, to the quay, to its coins, and to the pad or to where this upgrade is sold.
    void ToBuy(BuildingId building, UpgradeId upgrade);
    // The trail leads to coins already. When he has enough of them, it goes on to what he wants to buy.
    void ToSpend(std::function<bool()> hasEnough, Vec3 place);
    void Leave() { m_way.Stop(); }
    bool isUnderWay() const { return bool(m_way); }
private:
    Routine Sell(ItemTypeEnum goods);
    Routine Buy(BuildingId building, UpgradeId upgrade);
    Routine Spend(std::function<bool()> hasEnough, Vec3 place);

    Routine m_way;
};
} // namespace game
