#pragma once
#include <span>
#include <string>
#include <string_view>

// What a player has, in words, a line for each thing: so two moments can be compared, as before and after a restart, a night
// or a journey.
namespace game {
std::string WhatHeOwns(); // each value of his records: "WorldData/upgradeData/lstUpgradeInfo/1/level: 3"
std::string WhatHeSees(); // parts of the buildings, and of the main screen: "Building_1041/m_Lock/price: 40"

// The lines that only one of them has, but for those with one of these words. A part that is missing stands for all below
// it. Empty: nothing differs.
std::string Difference(std::string_view before, std::string_view after,
                       std::span<const std::string_view> mayDiffer = {});
} // namespace game
