#pragma once
#include <vector>

#include "engine/base/Fields.h"

namespace game {
// Colours chosen by a designer: LoadConfig<ColorConfig>("MyColors") reads config/MyColors.json.
struct ColorConfig {
    std::vector<Color> colors;
    RECORD(ColorConfig, colors)
};

// The same, grouped by purpose. Each list runs from the first level to the last.
struct CustomColorConfig {
    std::vector<Color> StarColors, BtnColors, EnergyColor, SignPrefabColor, GradeColor, TrashColor, BtnColor;
    RECORD(CustomColorConfig, StarColors, BtnColors, EnergyColor, SignPrefabColor, GradeColor, TrashColor, BtnColor)
};
} // namespace game
