#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>

#include "game/nature/TreeCtrller.h"

namespace game {
// Hash and equality of trees by identity, for sets and maps.
struct TreeComparer {
    std::size_t operator()(const Ref<TreeCtrller>& tree) const
    {
        return std::hash<std::uint64_t>()(std::uint64_t(tree.id().slot) << 32 | tree.id().generation);
    }
    bool operator()(const Ref<TreeCtrller>& one, const Ref<TreeCtrller>& other) const { return one == other; }
};
} // namespace game
