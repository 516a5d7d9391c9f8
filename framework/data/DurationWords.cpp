#include "framework/data/DurationWords.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "engine/base/Numbers.h"
#include "framework/Engine.h"
#include "framework/data/I18Mgr.h"
#include "framework/data/LanguageTable.h"

namespace game {
namespace {
constexpr std::string_view GREEN = "<color=#A1EE3E>{0}</color>";

enum Unit { DAYS, HOURS, MINUTES, SECONDS };

struct Duration {
    std::array<std::int64_t, 4> counts;

    explicit Duration(std::int64_t seconds)
        : counts{seconds / 86400, seconds % 86400 / 3600, seconds % 3600 / 60, seconds % 60}
    {}
    int largest() const
    {
        const auto found = std::find_if(counts.begin(), counts.end() - 1, [](std::int64_t count) { return count > 0; });
        return int(found - counts.begin());
    }
    std::string InWords(int first, int count, std::string_view numbers = "{0}") const
    {
        constexpr std::string_view KEYS[] = {"Day", "Hours", "Minute", "Second"};
        std::string text;
        for (int unit = first; unit < std::min(first + count, 4); ++unit)
            text += Format(numbers, counts[std::size_t(unit)]) + TDLanguageTable::Get(KEYS[unit]);
        return text;
    }
};
} // namespace

std::string DurationWords::FormatMaxUnitDayOutOne(std::int64_t seconds)
{
    const Duration duration(seconds);
    return duration.InWords(duration.largest(), 1);
}

static std::string TwoUnits(std::int64_t seconds, std::string_view numbers)
{
    const Duration duration(seconds);
    return duration.InWords(std::min<int>(duration.largest(), MINUTES), 2, numbers);
}

std::string DurationWords::FormatMaxUnitDayOutTwo(std::int64_t seconds) { return TwoUnits(seconds, "{0}"); }
std::string DurationWords::FormatColorMaxUnitDayOutTwo(std::int64_t seconds) { return TwoUnits(seconds, GREEN); }

std::string DurationWords::FormatColorMaxUnitDayOutTwoEx(std::int64_t seconds)
{
    return Format(GREEN, FormatMaxUnitDayOutTwo(seconds));
}

std::string DurationWords::FormatRemainTime(std::int64_t seconds)
{
    const Duration duration(seconds);
    return duration.InWords(duration.largest(), 4);
}

std::string DurationWords::FormatSecOutTwoEx(std::int64_t seconds, bool isShort, bool isLower)
{
    constexpr std::string_view LETTERS[] = {"D", "H", "M", "S"}, KEYS[] = {"Day", "Hours", "Min", "Sec"};
    const Duration duration(seconds);
    const int first = std::min<int>(duration.largest(), MINUTES);
    std::string text;
    for (const int unit : {first, first + 1})
        if (const std::int64_t count = duration.counts[std::size_t(unit)]; unit == first || count != 0)
            text += std::to_string(count) + (isShort ? std::string(LETTERS[unit]) : TDLanguageTable::Get(KEYS[unit]));
    return isLower ? engine::LowerCase(text) : text;
}

static std::string NumberWord(int number) // "" if there is none
{
    constexpr std::string_view KEYS[] = {"",    "One",   "Two",   "Three", "Four", "Five",
                                         "Six", "Seven", "Eight", "Nine",  "Ten"};
    return TDLanguageTable::Get(number > 0 && number <= 10 ? KEYS[number] : "");
}

std::string DurationWords::FormatCaseDayNum(int number)
{
    if (number <= 10)
        return NumberWord(number);
    const int tens = number / 10, ones = number % 10;
    return NumberWord(tens == 1 ? 10 : tens) + NumberWord(ones == 0 ? 10 : ones);
}

std::string DurationWords::FormatDateDayNum(int number)
{
    if (number == 1 || number == 2)
        return TDLanguageTable::Get(number == 1 ? "UI_Summon_Today" : "UI_Summon_Tomorrow");
    const int days = number - 1; // only Chinese composes its number words from those of the digits
    const bool hasWord = days <= 10 || (days < 100 && I18Mgr::S().langugePrefix() == "zh");
    return TDLanguageTable::GetFormat("UI_Summon_Days", hasWord ? FormatCaseDayNum(days) : std::to_string(days));
}
} // namespace game
