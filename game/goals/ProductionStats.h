#pragma once
#include "game/ids/Ids.h"
#include <optional>
#include <string>

namespace game {
// Key figures of a store or a factory.
struct ProductionStats {
    std::string workers; // "2/8"
    std::string income;  // estimated coins per minute
};
std::optional<ProductionStats> productionStatsOf(BuildingId building); // none for other buildings
} // namespace game
