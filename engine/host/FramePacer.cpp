#include "engine/host/FramePacer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
void FramePacer::SetDisplayRate(int rate)
{
    if (std::exchange(m_rate, rate) == rate)
        return;
    const double picture = 1e6 / rate;
    m_pictures = int(std::ceil(SHORTEST / picture));
    m_length = m_average = picture * m_pictures;
}

std::int64_t FramePacer::soonest(bool isHurried) const { return isHurried ? 2'000 : std::int64_t(m_length * 0.9); }
std::int64_t FramePacer::latest() const { return std::int64_t(m_length * (m_pictures - 0.5) / m_pictures); }

std::int64_t FramePacer::Begin(std::int64_t now)
{
    constexpr double FOLLOWED = 0.2, LEARNT = 0.05; // how much a delay changes the game's time and the usual length
    const double before = m_gameTime, late = double(now) - m_gameTime - m_average, most = m_average / 4;
    const bool isUsual = std::abs(late) < most; // otherwise frames were skipped, or aren't limited by a display
    m_gameTime = isUsual ? m_gameTime + m_average + FOLLOWED * late : std::max(m_gameTime, double(now));
    m_average += LEARNT * std::clamp(late, -most, most);
    return std::llround(m_gameTime) - std::llround(before);
}
} // namespace engine
