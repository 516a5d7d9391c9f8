#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game/ids/Ids.h"

namespace game {
struct TDGuideMission;

// The next thing to buy on the way to a goal.
struct NextPurchase {
    BuildingId building{};
    UpgradeId upgrade{};    // 0: the building itself
    std::int64_t price = 0; // the rest of it, in coins

    std::int64_t missing() const; // coins that the player doesn't have yet
    std::string reason() const;   // why it helps, in the player's language
};

std::optional<NextPurchase> NextPurchaseFor(const TDGuideMission& goal); // none if the goal costs nothing
std::optional<NextPurchase> CheapestBuilding();                          // among those with a pad
} // namespace game
