#pragma once
#include "engine/base/EnumNames.h"

// Numeric ids in tables, worlds and saves. Each kind has its own type, so that they can't be mixed up.
namespace game {
// Stores, factories, boats, bays and forests. Only those that the code refers to have a name.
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

// Everyone who carries a pack: the player, and workers, numbered by their building and their place in it.
enum class RoleId : int { NONE = -1, PLAYER = 1 };

// The id `steps` further on.
template <class Id>
    requires std::is_enum_v<Id>
constexpr Id operator+(Id first, int steps) { return Id(int(first) + steps); }
} // namespace game

// They are printed as numbers.
template <> struct engine::EnumSpans<game::BuildingId> {
    static constexpr std::pair<int, int> spans[] = {{0, 0}};
};
template <> struct engine::EnumSpans<game::UpgradeId> {
    static constexpr std::pair<int, int> spans[] = {{0, 0}};
};
template <> struct engine::EnumSpans<game::RoleId> {
    static constexpr std::pair<int, int> spans[] = {{0, 0}};
};
