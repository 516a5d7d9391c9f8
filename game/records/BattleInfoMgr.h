#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/BattleData.h"

namespace game {
extern template SaveDocument& DataClassHandler<BattleData>::document();

// Owns the duel's save file.
class BattleInfoMgr : public DataClassHandler<BattleData> {
public:
    BattleInfoMgr();
    static void UpdateTimedData(); // starts a new day, and completes the chest level-up when it is due
};
} // namespace game
