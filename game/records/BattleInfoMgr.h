#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/BattleData.h"

namespace game {
// Owns the duel's document.
class BattleInfoMgr : public DataClassHandler<BattleData> {
public:
    BattleInfoMgr();
private:
    static void BeginDay(); // nothing, unless a new day has begun
};
} // namespace game
