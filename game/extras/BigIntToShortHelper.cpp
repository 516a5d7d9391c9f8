#include "game/extras/BigIntToShortHelper.h"

#include "engine/base/Format.h"
#include "engine/base/Numbers.h"

namespace game {
struct BigUnit {
    std::size_t zeros;
    std::string_view letter, word;
};
constexpr BigUnit BIG_UNITS[] = {{33, "G", "GG"},          {30, "N", "Nonillion"},  {27, "Y", "Octillion"},
                                 {24, "Z", "Septillion"},  {21, "E", "Sextillion"}, {18, "P", "Quintillion"},
                                 {15, "Q", "Quadrillion"}, {12, "T", "Trillion"},   {9, "B", "Billion"},
                                 {6, "M", "Million"},      {3, "K", "Thousand"}};

static BigInteger PowerOfTen(std::size_t zeros) { return BigInteger("1" + std::string(zeros, '0')); }

std::string BigIntToShortHelper::BigToShortString(const BigInteger& number, std::string_view separator, ShortType type)
{
    constexpr std::size_t THOUSAND = 3, QUADRILLION = 15;
    for (const auto& [zeros, letter, word] : BIG_UNITS) {
        if (number <= PowerOfTen(zeros == THOUSAND ? zeros + 1 : zeros)) // ten thousand is still written out
            continue;
        const bool isShort = type == ShortType::ShortLine;
        return engine::Format("{0}.{1}{2}{3}", (number / PowerOfTen(zeros)).ToString(),
                              (number % PowerOfTen(zeros) / PowerOfTen(zeros - 1)).ToString(),
                              isShort && zeros < QUADRILLION ? "" : separator, isShort ? letter : word);
    }
    return number.ToString();
}

float BigIntToShortHelper::BigToShortFloat(const BigInteger& number)
{
    std::string text = BigToShortString(number);
    std::erase_if(text, [](char letter) { return letter >= 'A' && letter <= 'Z'; });
    return float(engine::ParseNumber(text).value_or(0));
}
} // namespace game
