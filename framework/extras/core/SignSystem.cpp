#include "framework/extras/core/SignSystem.h"

#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"

namespace game {
using engine::Settings;

SignState::SignState(std::string_view name, int maxIndex)
    : m_LastSignDayIndexKey(Format("signindex_key_{0}_1298", name)),
      m_LastSignDayKey(Format("sign_key_{0}_1298", name)), m_MaxSignIndex(maxIndex)
{
    Check();
}

void SignState::Check()
{
    m_LastSignIndex = Settings::Int(m_LastSignDayIndexKey, -1);
    m_SignAbleIndex = -1;
    const DateTime last = DateTime::Parse(Settings::Text(m_LastSignDayKey)), today = Clock::now().date();
    if (last && last.date() >= today)
        return;
    if (last && today.days() - last.days() == 1 && m_LastSignIndex < m_MaxSignIndex)
        m_SignAbleIndex = m_LastSignIndex + 1;
    else
        Reset();
}

bool SignState::Sign()
{
    if (!isSignAble())
        return false;
    Store(m_SignAbleIndex, Clock::now().date());
    m_LastSignIndex = std::exchange(m_SignAbleIndex, -1);
    return true;
}

// Stores no day, so that a later Check on the same day gives the same result.
void SignState::Reset()
{
    m_SignAbleIndex = 0;
    m_LastSignIndex = -1;
    Store(-1, {});
}

void SignState::Reset2NextSignDay()
{
    Store(Settings::Int(m_LastSignDayIndexKey, -1), Clock::now().date());
    Check();
}

void SignState::Store(int index, DateTime day)
{
    Settings::Set(m_LastSignDayIndexKey, index);
    Settings::Set(m_LastSignDayKey, day.text()); // in the same form in every country
}

void SignSystem::InitSignSystem() { Listen(Events::OnDateUpdate, this, &SignSystem::OnPassDayEvent); }

void SignSystem::OnPassDayEvent()
{
    m_WeekSignState.Check();
    Send(Events::OnSignStateChange);
}
} // namespace game
