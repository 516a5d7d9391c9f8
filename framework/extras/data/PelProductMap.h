#pragma once
#include <string>
#include <string_view>

namespace game {
// Converts a store's product ids to the game's names and back. Unknown ones stay as they are.
struct PelProductMap {
    static std::string GetItem(std::string_view storeId); // "fendrow.co.x2_gold": "x2_gold"
    static std::string GetOriItem(std::string_view item);
};
} // namespace game
