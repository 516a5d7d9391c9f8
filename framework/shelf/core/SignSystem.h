#pragma once
#include <string>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// A run of days on which something may be claimed, the indexes 0 to a highest one. A missed day, or the end, begins it
// anew. It lives in the settings under its name.
class SignState {
public:
    SignState(std::string_view name, int maxIndex);

    void Check(); // after a change of the date
    bool Sign();  // claims today's; false when there is nothing to claim
    void Reset();
    void Reset2NextSignDay(); // nothing today; tomorrow it goes on
    bool isSignAble() const { return m_SignAbleIndex >= 0; }
    int signAbleIndex() const { return m_SignAbleIndex; } // -1: nothing today
    int lastSignIndex() const { return m_LastSignIndex; }
    int maxSignIndex() const { return m_MaxSignIndex; }
private:
    void Store(int index, DateTime day);

    std::string m_LastSignDayIndexKey, m_LastSignDayKey;
    int m_MaxSignIndex, m_LastSignIndex = -1, m_SignAbleIndex = -1;
};

// One such week for the whole game, which follows the calendar once Init has been called.
class SignSystem : public TSingleton<SignSystem> {
public:
    SignState& weekSignState() { return m_WeekSignState; }
    void InitSignSystem();
private:
    void OnPassDayEvent();

    SignState m_WeekSignState{"week", 6};
};
} // namespace game
