#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
// A moment of the local calendar, or none. Counted in steps of 100 ns since the first day of year 1.
class DateTime {
public:
    static constexpr std::int64_t TICKS_PER_SECOND = 10'000'000;
    static constexpr std::int64_t TICKS_PER_DAY = 86'400 * TICKS_PER_SECOND;

    DateTime() = default;
    explicit DateTime(std::int64_t ticks) : m_ticks(ticks) {}
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0); // none if invalid
    // Parses "MM/dd/yyyy HH:mm:ss". Parts may have one digit, and the time may be missing. None if invalid.
    static DateTime Parse(std::string_view text);

    explicit operator bool() const { return m_ticks != 0; }
    auto operator<=>(const DateTime&) const = default;
    DateTime operator+(double seconds) const;
    double operator-(DateTime earlier) const { return double(m_ticks - earlier.m_ticks) / TICKS_PER_SECOND; }

    std::int64_t ticks() const { return m_ticks; }
    DateTime date() const { return DateTime(m_ticks - m_ticks % TICKS_PER_DAY); }
    int days() const { return int(m_ticks / TICKS_PER_DAY); } // whole days since year 1
    int year() const;
    int month() const;
    int day() const;
    int dayOfYear() const;
    int hour() const { return int(m_ticks / TICKS_PER_SECOND / 3600 % 24); }
    int minute() const { return int(m_ticks / TICKS_PER_SECOND / 60 % 60); }
    int second() const { return int(m_ticks / TICKS_PER_SECOND % 60); }

    std::string text() const { return Text("MM/dd/yyyy HH:mm:ss"); } // "" for none
    std::string Text(std::string_view pattern) const; // y M d H h m s f, 'quoted'; other characters are copied
private:
    std::int64_t m_ticks = 0;
};
} // namespace engine
