/*
 * Translates product ids in both directions through one table, which is searched from the front.
 * GetItem() needs both the prefix and a known id, while GetOriItem() puts the prefix back. A name
 * that the table lacks is returned unchanged, so the caller gets no sign that it is unknown.
 */
#include "framework/extras/data/PelProductMap.h"

#include <algorithm>
#include <utility>

namespace game {
constexpr std::string_view PUBLISHER_PREFIX = "fendrow.co.";

using Product = std::pair<std::string_view, std::string_view>; // the store's id without the prefix, the game's name
// Each column has to stay free of duplicates, since a search stops at the first match. Entries
// with two equal names are needed too: without its line, an id would keep the prefix.
constexpr Product PRODUCTS[] = {
    {"diamond_pack_1", "diamond_pack_1"},
    {"diamond_pack_2", "diamond_pack_2"},
    {"diamond_pack_3", "diamond_pack_3"},
    {"diamond_pack_4", "diamond_pack_4"},
    {"diamond_pack_5", "diamond_pack_5"},
    {"offline_10h_new", "offline_10h"},
    {"x2_gold", "x2_gold"},
    {"starter_small_cheap", "starter_small_cheap"},
    {"starter_small_cheap_reg", "starter_small_cheap_reg"},
    {"starter_small_medium", "starter_small_medium"},
    {"starter_small_medium_reg", "starter_small_medium_reg"},
    {"starter_small_large", "starter_small_large"},
    {"starter_small_large_reg", "starter_small_large_reg"},
    {"starter_big_cheap", "starter_big_cheap"},
    {"starter_big_cheap_reg", "starter_big_cheap_reg"},
    {"starter_big_medium", "starter_big_medium"},
    {"starter_big_medium_reg", "starter_big_medium_reg"},
    {"starter_big_large", "starter_big_large"},
    {"starter_big_large_reg", "starter_big_large_reg"},
    {"bizpoint_pack_1", "bizpoint_pack_1"},
    {"bizpoint_pack_2", "bizpoint_pack_2"},
    {"no_ads_china_new", "no_ads_china"},
    {"lte_biz_points", "lte_biz_points"},
    {"lte_offer_1", "lte_offer_1"},
    {"lte_offer_2", "lte_offer_2"},
    {"lte_offer_3", "lte_offer_3"},
    {"lte_offer_4", "lte_offer_4"},
    {"lte_offer_5", "lte_offer_5"},
    {"ticket_pack_1", "ticket_pack_1"},
    {"ticket_pack_2", "ticket_pack_2"},
    {"ticket_pack_3", "ticket_pack_3"},
    {"ws_resource_pack_1", "ws_resource_pack_1"},
    {"ws_resource_pack_2", "ws_resource_pack_2"},
};

std::string PelProductMap::GetItem(std::string_view storeId)
{
    // substr() throws if it starts behind the end, so the start is limited to the length. An id of
    // 5 characters leaves an empty string, which matches no entry.
    const auto known =
        std::ranges::find(PRODUCTS, storeId.substr(std::min(PUBLISHER_PREFIX.size(), storeId.size())), &Product::first);
    // The search above cut off 11 characters without looking at them. "abcdefghijkx2_gold"
    // therefore finds x2_gold too, and only this check of the prefix rejects it.
    const bool isKnown = storeId.starts_with(PUBLISHER_PREFIX) && known != std::end(PRODUCTS);
    return std::string(isKnown ? known->second : storeId);
}

std::string PelProductMap::GetOriItem(std::string_view item)
{
    const auto known = std::ranges::find(PRODUCTS, item, &Product::second);
    // "offline_10h" becomes "fendrow.co.offline_10h_new".
    return known == std::end(PRODUCTS) ? std::string(item) : std::string(PUBLISHER_PREFIX).append(known->first);
}
} // namespace game
