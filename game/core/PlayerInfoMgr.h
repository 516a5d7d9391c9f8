#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/core/records/GameData.h"

namespace game {
// Owns the player's document.
class PlayerInfoMgr : public DataClassHandler<GameData> {
public:
    PlayerInfoMgr();
    static void ResetDailyData();      // nothing, unless a new day has begun
    static void SetLastPlayTime();     // now; after a clock that was set back only what lies too far ahead
    static std::int64_t SecondsAway(); // since then
};

// Counts the days since the first one, which is set here when it is missing. True once on each new day; never for a
// clock that was set back.
bool BeginsNewDay(DateTime& firstDay, int& passDay);
} // namespace game
