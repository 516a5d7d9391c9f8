#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/BattleData.h"

namespace game {
extern template SaveDocument& DataClassHandler<BattleData>::document();

// Owns the duel's document.
class BattleInfoMgr : public DataClassHandler<BattleData> {
public:
    BattleInfoMgr();
    static void FollowCalendar(); // begins a new day, and ends the level-up of the chests when it is due
};
} // namespace game
