#pragma once
#include "game/ids/Ids.h"
#include <optional>
#include <string>

namespace game {
// What can be said of a store or a factory.
struct WorksFacts {
    std::string workers; // "2/8"
    std::string income;  // coins that its goods bring a minute
    std::string price;   // of a piece
};
std::optional<WorksFacts> FactsOf(BuildingId building); // none for other buildings
} // namespace game
