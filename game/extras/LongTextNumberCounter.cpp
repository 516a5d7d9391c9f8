#include "game/extras/LongTextNumberCounter.h"

#include <algorithm>

#include "game/records/LongToShortHelper.h"

namespace game {
void LongTextNumberCounter::OnCreate()
{
    if (!m_Text)
        m_Text = object().Find<engine::Text>();
}

void LongTextNumberCounter::SetValue(std::int64_t value)
{
    m_Counting.Stop();
    m_Counting = CountText(m_Value, value);
    m_Value = value;
}

// Counts by at least 1 per step, otherwise small differences would never finish.
Routine LongTextNumberCounter::CountText(std::int64_t from, std::int64_t to)
{
    const bool isUp = to > from;
    const std::int64_t exact = std::int64_t(float(to - from) / (m_TickDuration * float(m_CountFPS)));
    const std::int64_t step = isUp ? std::max<std::int64_t>(exact, 1) : std::min<std::int64_t>(exact, -1);
    while (from != to) {
        from = isUp ? std::min(from + step, to) : std::max(from + step, to);
        m_Text->SetText(LongToShortHelper::Long2ShortStr(from));
        co_await engine::Seconds(1 / float(m_CountFPS));
    }
}
} // namespace game
