#include "game/tables/UnusedTables.h"

#include <algorithm>

#include <nlohmann/json.hpp>

namespace game {
const TDPurchase* TDPurchaseTable::GetPurchaseDataByKey(std::string_view androidKey)
{
    const auto found = std::ranges::find(dataList(), androidKey, &TDPurchase::androidKey);
    return found == dataList().end() ? nullptr : *found;
}

std::string TDPurchaseTable::GetAllKeyJson()
{
    nlohmann::json keys = nlohmann::json::array();
    for (const TDPurchase* const row : dataList())
        keys.push_back(row->androidKey);
    return keys.dump();
}
} // namespace game
