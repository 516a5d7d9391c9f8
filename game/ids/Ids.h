#pragma once
#include "engine/base/EnumNames.h"

// What tables, worlds and saves tell apart by number. Each has a type of its own, so that none is taken for another.
namespace game {
// Stores, factories, boats, bays and forests. Only those that rules speak of have a name.
enum class BuildingId : int {
    NONE = -1,
    LOG_STORE = 101,
    ROCK_STORE = 201,
    PEELING_MILL = 1001,
    BLOCK_WORKS = 2001,
    COTTAGE = 9001,
    FARM_SHOP = 9003,
    FOREST_QUAY = 10001
};

// Rows of the upgrade table.
enum class UpgradeId : int {};

// Whoever carries a pack: the player, and workers by their building and their place in it.
enum class RoleId : int { NONE = -1, PLAYER = 1 };

// The next number of the same kind.
template <class Id>
    requires std::is_enum_v<Id>
constexpr Id operator+(Id first, int steps) { return Id(int(first) + steps); }
} // namespace game

// They are shown as numbers.
template <> struct engine::EnumSpans<game::BuildingId> {
    static constexpr std::pair<int, int> spans[] = {{0, 0}};
};
template <> struct engine::EnumSpans<game::UpgradeId> {
    static constexpr std::pair<int, int> spans[] = {{0, 0}};
};
template <> struct engine::EnumSpans<game::RoleId> {
    static constexpr std::pair<int, int> spans[] = {{0, 0}};
};
