#pragma once
#include <string>
#include <string_view>

#include "framework/extras/core/BigInteger.h"
#include "game/records/LongToShortHelper.h"

namespace game {
struct BigIntToShortHelper {
    // Formats amounts of any size with one decimal: "10000", "10.0K", "1.5Z". The separator is placed before the unit,
    // except before K, M, B and T.
    static std::string BigToShortString(const BigInteger& number, std::string_view separator = "",
                                        ShortType type = ShortType::ShortLine);
    static float BigToShortFloat(const BigInteger& number); // the same number without its unit
};
} // namespace game
