#pragma once
#include <stdexcept>
#include <string>

#include "engine/base/Numbers.h"

namespace game {
// For cells that must hold a whole number. What it throws ends the reading of the table, whose rows would be wrong.
inline std::int64_t WholeNumber(std::string_view cell)
{
    const auto number = engine::ParseLong(cell);
    if (!number)
        throw std::invalid_argument("\"" + std::string(cell) + "\" is no whole number");
    return *number;
}
} // namespace game
