#pragma once
#include <string>
#include <string_view>

#include "framework/shelf/core/BigInteger.h"
#include "game/records/LongToShortHelper.h"

namespace game {
struct BigIntToShortHelper {
    // Amounts of any size with one decimal: "10000", "10.0K", "1.5Z". The letters below a quadrillion stand close.
    static std::string BigToShortString(const BigInteger& number, std::string_view separator = "",
                                        ShortType type = ShortType::ShortLine);
    static float BigToShortFloat(const BigInteger& number); // the same without its unit
};
} // namespace game
