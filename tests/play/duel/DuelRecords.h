#pragma once
#include "game/records/BattleInfoMgr.h"

namespace game {
inline BattleData& Battle() { return BattleInfoMgr::data(); }
inline BattleChestData& Chests() { return Battle().chestData; }
} // namespace game
