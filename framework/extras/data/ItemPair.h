#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/Fields.h"

namespace game {
// An item and its count, for save documents.
struct ItemPair {
    int a = 0; // item id
    int b = 0; // count
    RECORD(ItemPair, a, b)

    int GetItemID() const { return a; }
    int GetItemCount() const { return b; }
    void SetItemID(int id) { a = id; }
    void SetItemCount(int count) { b = count; }
    void AddItemCount(int count) { b += count; }
    bool GetIsEmpty() const { return b <= 0; }
};

// At most one pair for each item.
struct ItemPairHandler {
    std::vector<ItemPair> a;
    RECORD(ItemPairHandler, a)

    const ItemPair* GetItemPair(int id) const // null if there is none; valid until the next is added
    {
        const auto found = std::ranges::find(a, id, &ItemPair::a);
        return found == a.end() ? nullptr : &*found;
    }
    int GetItemCount(int id) const { return GetItemPair(id) ? GetItemPair(id)->b : 0; }
    ItemPair& AddItemPair(int id) // the existing one, or a new one
    {
        const auto found = std::ranges::find(a, id, &ItemPair::a);
        return found == a.end() ? a.emplace_back(ItemPair{id, 0}) : *found;
    }
    void AddItemCount(int id, int count) { AddItemPair(id).AddItemCount(count); }
};
} // namespace game
