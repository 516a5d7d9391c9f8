#include "engine/host/Pace.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
void Pace::Follow(int rate)
{
    if (std::exchange(m_rate, rate) == rate)
        return;
    const double picture = 1e6 / rate;
    m_pictures = int(std::ceil(SHORTEST / picture));
    m_length = m_usual = picture * m_pictures;
}

std::int64_t Pace::soonest(bool isHurried) const { return isHurried ? 2'000 : std::int64_t(m_length * 0.9); }
std::int64_t Pace::latest() const { return std::int64_t(m_length * (m_pictures - 0.5) / m_pictures); }

std::int64_t Pace::Begin(std::int64_t now)
{
    constexpr double FOLLOWED = 0.2, LEARNT = 0.05; // how much a delay changes the game's time and the usual length
    const double before = m_told, late = double(now) - m_told - m_usual, most = m_usual / 4;
    const bool isUsual = std::abs(late) < most; // otherwise frames were skipped, or aren't limited by a display
    m_told = isUsual ? m_told + m_usual + FOLLOWED * late : std::max(m_told, double(now));
    m_usual += LEARNT * std::clamp(late, -most, most);
    return std::llround(m_told) - std::llround(before);
}
} // namespace engine
