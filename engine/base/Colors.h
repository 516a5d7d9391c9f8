#pragma once
#include <optional>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {
std::optional<Color> ParseColor(std::string_view text); // "#FFAA00" or "FFAA00CC"
}
