#include "framework/core/DateFormatHelper.h"

#include "framework/Engine.h"

namespace game {
std::string DateFormatHelper::FormatTime(int seconds, bool showHour)
{
    const int hours = seconds / 3600, minutes = seconds % 3600 / 60;
    return hours != 0 || showHour ? Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds % 60)
                                  : Format("{0:D2}:{1:D2}", minutes, seconds % 60);
}

std::string DateFormatHelper::FormatMaxUnitTimeOutTwo(std::int64_t seconds)
{
    const std::int64_t hours = seconds % 86400 / 3600, minutes = seconds % 3600 / 60;
    if (seconds >= 86400)
        return Format("{0}:{1:D2}", seconds / 86400, hours);
    return hours >= 1 ? Format("{0:D2}:{1:D2}", hours, minutes) : Format("{0:D2}:{1:D2}", minutes, seconds % 60);
}
} // namespace game
