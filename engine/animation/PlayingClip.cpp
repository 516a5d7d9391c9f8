#include "engine/animation/PlayingClip.h"

#include <cmath>

namespace engine {
PlayingClip::PlayingClip(const Asset<Clip>& clip, float begin) : m_clip(clip), m_rounds(double(begin))
{
    if (clip)
        events = clip->events();
    if (begin > 0)
        m_sentUntil = m_rounds;
}

float PlayingClip::share() const
{
    if (!m_clip || !m_clip->loops)
        return float(std::min(m_rounds, 1.0));
    return float(m_rounds - std::floor(m_rounds));
}

void PlayingClip::Advance(float passed, bool sendsEvents)
{
    constexpr double MAXIMUM = 100; // rounds per call
    const double progress = double(passed) * double(speed) / double(seconds());
    m_rounds += progress > 0 ? std::min(progress, MAXIMUM) : 0;
    const double from = std::exchange(m_sentUntil, m_rounds);
    const bool hasEnded = m_rounds >= 1 && !m_isEnded;
    m_isEnded = m_rounds >= 1;
    if (!sendsEvents)
        return;
    const Ref<PlayingClip> self = *this;
    CallEvents(from);
    if (self && hasEnded)
        Guard("a clip's end", Callback<>(onEnd));
}

// A callback may replace the clip or its events.
void PlayingClip::CallEvents(double from)
{
    const Ref<PlayingClip> self = *this;
    const double last = m_clip && m_clip->loops ? m_rounds : std::min(m_rounds, 1.0);
    for (double round = std::max(0.0, std::floor(from)); round <= last; ++round)
        for (std::size_t i = 0; self && i < events.size(); ++i) {
            const double at = round + double(events[i].time);
            if (at > from && at <= last)
                Guard("a clip's event", Callback<>(events[i].call));
        }
}

Wait PlayingClip::WaitForRounds(double rounds) const
{
    return Until([self = Ref(const_cast<PlayingClip&>(*this)), rounds] { return !self || self->m_rounds >= rounds; });
}

Wait PlayingClip::Event(int index) const
{
    if (index < 0 || index >= int(events.size()))
        return End();
    const double time = double(events[std::size_t(index)].time), round = std::floor(m_rounds);
    const bool isPast = round + time <= m_sentUntil && m_clip && m_clip->loops;
    return WaitForRounds(round + time + (isPast ? 1 : 0));
}

Wait PlayingClip::End() const { return WaitForRounds(m_clip && m_clip->loops ? std::floor(m_rounds) + 1 : 1); }
} // namespace engine
