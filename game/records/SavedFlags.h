#pragma once
#include <string_view>

#include "game/ids/Ids.h"

namespace game {
// Things that happen or are explained only once per game. The save file contains these names.
enum class SavedFlag {
    SignedIn,    // the daily gifts panel has been shown
    LevelGift,   // the level reward panel has been shown
    CoinBox,     // the first box with coins has been explained
    BigMoney,    // double pay has been offered
    MapPanel,    // has been opened
    StatsPanel,  // has been opened
    TownDoor,    // unused; only migrated from old settings
    DuelDoor,    // the entrance is visible
    DuelStart,   // the player is allowed to fight
    BuildingPad, // per building: the camera has shown its pad
    Quay,        // per building: the camera has shown its quay
    Manager,     // per manager: the player has viewed their page
    HandedOver,  // per item type: the player has delivered one to a factory
    Tickets,     // per gift: the tutorial's tickets were given
    Finished,    // per island: its completion was celebrated
    Wear,        // per equipment part: the player was told that it can be found
    WearSeen,    // per equipment part: the player has looked at it
};

struct SavedFlags {
    // subject: which building, manager, island and so on, for flags that exist once for each of them
    static bool Has(SavedFlag flag, std::string_view subject = {});
    static bool Has(SavedFlag flag, BuildingId subject);
    static bool Set(SavedFlag flag, std::string_view subject = {}); // true the first time
    static bool Set(SavedFlag flag, BuildingId subject);
};
} // namespace game
