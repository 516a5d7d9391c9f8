#include "game/records/LongToShortHelper.h"

#include "engine/base/Format.h"
#include "framework/data/LocalNumber.h"

namespace game {
struct Unit {
    std::int64_t size;
    std::string_view letter, word;
};
constexpr Unit UNITS[] = {{1'000'000'000'000'000, "Q", "Quadrillion"},
                          {1'000'000'000'000, "T", "Trillion"},
                          {1'000'000'000, "B", "Billion"},
                          {1'000'000, "M", "Million"},
                          {1'000, "K", "Thousand"}};

std::string LongToShortHelper::Long2ShortStr(std::int64_t number, std::string_view separator, ShortType type)
{
    for (const Unit& unit : UNITS) {
        if (number < unit.size)
            continue;
        const std::string_view name = type == ShortType::ShortLine ? unit.letter : unit.word;
        const std::int64_t whole = number / unit.size, hundredths = number % unit.size * 10 / (unit.size / 10);
        const std::string shown =
            hundredths == 0 ? std::to_string(whole) : LocalNumber(engine::Format("{0}.{1:00}", whole, hundredths));
        return engine::Format("{0}{1}{2}", shown, separator, name);
    }
    return std::to_string(number);
}
} // namespace game
