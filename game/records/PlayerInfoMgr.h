#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/GameData.h"

namespace game {
extern template SaveDocument& DataClassHandler<GameData>::document();

// Owns the player's document.
class PlayerInfoMgr : public DataClassHandler<GameData> {
public:
    PlayerInfoMgr();
    static void ResetDailyData();             // nothing, unless a new day has begun
    static void SetLastPlayTime();            // now; after a clock that was set back only what lies too far ahead
    static void NoteReturn();                 // the player comes back, and it is counted how long he was away
    static std::int64_t TakeOfflineSeconds(); // that time, once for each return

    // Known while the game runs only. The shop tells who is a member of the club.
    static bool isMember() { return s_isMember; }
    static void SetMember(bool isMember) { s_isMember = isMember; }
private:
    static std::int64_t SecondsAway();

    static inline bool s_isMember = false;
};

// Counts the days since the first one, which is set here when it is missing. True once on each new day; never for a
// clock that was set back.
bool BeginsNewDay(DateTime& firstDay, int& passDay);
} // namespace game
