#pragma once
#include <cstdint>
#include <optional>

#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// Where the player can get missing coins.
struct CoinSource {
    Vec3 place;
    const char* why;                   // language key of the explanation
    std::optional<ItemTypeEnum> goods; // to be picked up there and sold
};

// Manual work, as long as no helper earns coins. Otherwise a quay with many coins, a buyer for what the player carries,
// or goods that nobody loads. Absent if the player only needs to wait for the helpers' income.
std::optional<CoinSource> FindCoinSource(std::int64_t missing);
} // namespace game
