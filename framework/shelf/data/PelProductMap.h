#pragma once
#include <string>
#include <string_view>

namespace game {
// What a store's own number of a product is called in the game, and back. A name that it doesn't know stays as it is.
struct PelProductMap {
    static std::string GetItem(std::string_view storeId); // "fendrow.co.x2_gold": "x2_gold"
    static std::string GetOriItem(std::string_view item);
};
} // namespace game
