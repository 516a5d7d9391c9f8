#pragma once
#include "engine/base/EnumNames.h"

namespace game {
// Everything that can be owned. 1 to 4 are counters; goods come in lines of 1000, where the raw material is followed by
// its products. Tables, saves and templates use the Ore names, code uses the aliases at the end. What the goods of the
// second line are depends on the map.
// clang-format off
enum class ItemTypeEnum {
    None, Coin, Gem, AdTicket, Exp,
    OreCoal = 1000, OreCoal1, OreCoal2, OreCoal3, OreCoal4,
    OreIron = 2000, OreIron1, OreIron2, OreIron3, OreIron4,
    OreLime = 3000, OreLime1, OreLime2, OreLime3, OreLime4,
    OreAlum = 4000, OreAlum1, OreAlum2, OreAlum3, OreAlum4,
    OreSi = 5000, OreSi1, OreSi2, OreSi3, OreSi4, OreSi5,
    OreCopper = 6000, OreCopper1, OreCopper2, OreCopper3, OreCopper4, OreCopper5,

    Log = OreCoal, PeeledLog, Beams, Planks, Armchair,
    Rock = OreIron, Rock1, Rock2, Rock3, Rock4
};
// clang-format on

inline bool isCounter(ItemTypeEnum type) { return type >= ItemTypeEnum::Coin && type <= ItemTypeEnum::Exp; }
} // namespace game

template <> struct engine::EnumSpans<game::ItemTypeEnum> {
    static constexpr std::pair<int, int> spans[] = {{0, 4},       {1000, 1004}, {2000, 2004}, {3000, 3004},
                                                    {4000, 4004}, {5000, 5005}, {6000, 6005}};
};
