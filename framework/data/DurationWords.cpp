#include "framework/data/DurationWords.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "framework/data/LanguageTable.h"

namespace game {
namespace {
enum Unit { DAYS, HOURS, MINUTES, SECONDS };

struct Duration {
    std::array<std::int64_t, 4> counts;

    explicit Duration(std::int64_t seconds)
        : counts{seconds / 86400, seconds % 86400 / 3600, seconds % 3600 / 60, seconds % 60}
    {
    }
    int largest() const
    {
        const auto found = std::find_if(counts.begin(), counts.end() - 1, [](std::int64_t count) { return count > 0; });
        return int(found - counts.begin());
    }
    std::string InWords(int first, int count) const
    {
        constexpr std::string_view KEYS[] = {"Day", "Hours", "Minute", "Second"};
        std::string text;
        for (int unit = first; unit < std::min(first + count, 4); ++unit)
            text += std::to_string(counts[std::size_t(unit)]) + TDLanguageTable::Get(KEYS[unit]);
        return text;
    }
};
} // namespace

std::string DurationWords::FormatMaxUnitDayOutOne(std::int64_t seconds)
{
    const Duration duration(seconds);
    return duration.InWords(duration.largest(), 1);
}

std::string DurationWords::FormatMaxUnitDayOutTwo(std::int64_t seconds)
{
    const Duration duration(seconds);
    return duration.InWords(std::min<int>(duration.largest(), MINUTES), 2);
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
    if (isLower)
        std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return text;
}
} // namespace game
