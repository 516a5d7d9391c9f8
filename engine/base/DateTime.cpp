#include "engine/base/DateTime.h"

#include <array>
#include <chrono>
#include <cmath>

#include "engine/base/Math.h"

namespace engine {
using std::chrono::sys_days, std::chrono::year_month_day;

static const sys_days YEAR_ONE = std::chrono::year(1) / 1 / 1;

static year_month_day CalendarOf(std::int64_t ticks)
{
    return year_month_day(YEAR_ONE + std::chrono::days(ticks / DateTime::TICKS_PER_DAY));
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second)
{
    const year_month_day date = std::chrono::year(year) / month / day;
    const bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    if (!date.ok() || month < 1 || day < 1 || year < 1 || year > 9999 || !isTime)
        return {};
    const std::int64_t days = (sys_days(date) - YEAR_ONE).count();
    return DateTime(days * TICKS_PER_DAY + ((hour * 60 + minute) * 60 + second) * TICKS_PER_SECOND);
}

DateTime DateTime::Parse(std::string_view text)
{
    std::array<int, 6> parts{}; // month, day, year, hour, minute, second
    constexpr std::string_view SEPARATORS = "// ::";
    std::size_t part = 0, digits = 0;
    for (const char c : text) {
        if (c >= '0' && c <= '9') {
            if (++digits > 4)
                return {};
            parts[part] = parts[part] * 10 + (c - '0');
        } else if (part < SEPARATORS.size() && c == SEPARATORS[part] && digits > 0) {
            ++part;
            digits = 0;
        } else {
            return {};
        }
    }
    const bool isComplete = digits > 0 && (part == 2 || part == 4 || part == 5);
    return isComplete ? Of(parts[2], parts[0], parts[1], parts[3], parts[4], parts[5]) : DateTime();
}

DateTime DateTime::operator+(double seconds) const
{
    return DateTime(m_ticks + ToLong(std::nearbyint(seconds * TICKS_PER_SECOND)));
}

int DateTime::year() const { return int(CalendarOf(m_ticks).year()); }
int DateTime::month() const { return int(unsigned(CalendarOf(m_ticks).month())); }
int DateTime::day() const { return int(unsigned(CalendarOf(m_ticks).day())); }

int DateTime::dayOfYear() const
{
    const sys_days newYear = CalendarOf(m_ticks).year() / 1 / 1;
    return days() - int((newYear - YEAR_ONE).count()) + 1;
}

static std::string Padded(int value, std::size_t length)
{
    std::string text = std::to_string(value);
    return text.size() < length ? std::string(length - text.size(), '0') + text : text;
}

std::string DateTime::Text(std::string_view pattern) const
{
    std::string text;
    if (!*this)
        return text;
    for (std::size_t i = 0; i < pattern.size();) {
        const char c = pattern[i];
        if (c == '\'') {
            const std::size_t end = std::min(pattern.find('\'', i + 1), pattern.size());
            text += pattern.substr(i + 1, end - i - 1);
            i = end + 1;
            continue;
        }
        std::size_t length = 1;
        while (i + length < pattern.size() && pattern[i + length] == c)
            ++length;
        switch (c) {
        case 'y': text += length <= 2 ? Padded(year() % 100, length) : Padded(year(), length); break;
        case 'M': text += Padded(month(), length); break;
        case 'd': text += Padded(day(), length); break;
        case 'H': text += Padded(hour(), length); break;
        case 'h': text += Padded((hour() + 11) % 12 + 1, length); break;
        case 'm': text += Padded(minute(), length); break;
        case 's': text += Padded(second(), length); break;
        case 'f': text += Padded(int(m_ticks % TICKS_PER_SECOND), 7).substr(0, length); break;
        default: text.append(length, c);
        }
        i += length;
    }
    return text;
}
} // namespace engine
