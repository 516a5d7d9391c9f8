#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
// An item and how many there are, for save documents.
struct ItemPair {
    int a = 0; // item id
    int b = 0; // count
    RECORD(ItemPair, a, b)

    int GetItemID() const { return a; }
    int GetItemCount() const { return b; }
    void AddItemCount(int count) { b += count; }
    bool GetIsEmpty() const { return b <= 0; }
};

// At most one pair for each item.
struct ItemPairHandler {
    std::vector<ItemPair> a;
    RECORD(ItemPairHandler, a)

    int GetItemCount(int id) const
    {
        const auto found = std::ranges::find(a, id, &ItemPair::a);
        return found == a.end() ? 0 : found->b;
    }
    void AddItemCount(int id, int count)
    {
        const auto found = std::ranges::find(a, id, &ItemPair::a);
        (found == a.end() ? a.emplace_back(ItemPair{id, 0}) : *found).AddItemCount(count);
    }
};
} // namespace game
