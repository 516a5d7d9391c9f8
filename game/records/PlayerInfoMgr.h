#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/GameData.h"

namespace game {
extern template SaveDocument& DataClassHandler<GameData>::document();

// Owns the player's save file.
class PlayerInfoMgr : public DataClassHandler<GameData> {
public:
    PlayerInfoMgr();
    static void ResetDailyData();             // no-op unless a new day has begun
    static void SetLastPlayTime();            // to now; if the clock was set back, only limits how far ahead it is
    static void RecordTimeAway();             // call when the player returns
    static std::int64_t TakeOfflineSeconds(); // returns the time away and resets it

    // Not saved. Set by the shop: whether the player has a club membership.
    static bool isMember() { return s_isMember; }
    static void SetMember(bool isMember) { s_isMember = isMember; }
private:
    static std::int64_t SecondsAway();

    static inline bool s_isMember = false;
};

// Counts the days since the first one, which is set here when missing. Returns true once per new day, and never when
// the clock was set back.
bool BeginsNewDay(DateTime& firstDay, int& passDay);
} // namespace game
