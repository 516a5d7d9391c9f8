#include "game/extras/MeasureUnitHelper.h"

#include <array>
#include <cstdint>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/platform/Settings.h"

namespace game {
using engine::Settings;

constexpr std::array<std::string_view, 4> KEYS{"Bill_count_key", "mill_count_key", "thousand_count_key",
                                               "normal_count_key"};

static std::int64_t Joined(const std::array<int, 4>& groups)
{
    std::int64_t count = 0;
    for (const int group : groups)
        count = count * 1000 + group;
    return count;
}

static std::array<int, 4> Stored()
{
    return {Settings::Int(KEYS[0]), Settings::Int(KEYS[1]), Settings::Int(KEYS[2]), Settings::Int(KEYS[3])};
}

bool MeasureUnitHelper::AddCount(int billions, int millions, int thousands, int units)
{
    std::int64_t count = Joined(Stored()) + Joined({billions, millions, thousands, units});
    if (count < 0)
        return false;
    for (std::size_t i = KEYS.size() - 1; i > 0; --i, count /= 1000)
        Settings::Set(KEYS[i], int(count % 1000));
    Settings::Set(KEYS[0], int(count));
    return true;
}

bool MeasureUnitHelper::CompareToTotal(int billions, int millions, int thousands, int units)
{
    return Joined(Stored()) >= Joined({billions, millions, thousands, units});
}

std::string MeasureUnitHelper::GetTotalCount()
{
    constexpr std::string_view UNITS = "BMK";
    const std::array<int, 4> groups = Stored();
    for (std::size_t i = 0; i < UNITS.size(); ++i)
        if (groups[i] != 0)
            return engine::Format("{0}{1}", float(groups[i]) + float(groups[i + 1]) / 1000, UNITS.substr(i, 1));
    return std::to_string(groups.back());
}
} // namespace game
