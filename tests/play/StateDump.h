#pragma once
#include <span>
#include <string>
#include <string_view>

// Lists what a player has, one line for each value, to compare the state before and after a restart.
namespace game {
std::string DumpSaves(); // all saved values: "WorldData/upgradeData/lstUpgradeInfo/1/level: 3"
std::string DumpScene(); // visible parts of the buildings and the main screen: "Building_1041/m_Lock/price: 40"

// Returns the lines that only one of the two texts has, except for those that contain an entry of mayDiffer. Of a
// missing part, only the top line is returned.
std::string Difference(std::string_view before, std::string_view after,
                       std::span<const std::string_view> mayDiffer = {});
} // namespace game
