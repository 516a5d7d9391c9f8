#pragma once
#include <string>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// A series of daily claims with the indices 0 to a maximum. It starts again after a missed day or after the last one.
// Its state is stored in the settings under its name.
class SignState {
public:
    SignState(std::string_view name, int maxIndex);

    void Check(); // call it when the date has changed
    bool Sign();  // claims today's; false when there is nothing to claim
    void Reset();
    void Reset2NextSignDay(); // nothing today; it continues tomorrow
    bool isSignAble() const { return m_SignAbleIndex >= 0; }
    int signAbleIndex() const { return m_SignAbleIndex; } // -1: nothing today
    int lastSignIndex() const { return m_LastSignIndex; }
    int maxSignIndex() const { return m_MaxSignIndex; }
private:
    void Store(int index, DateTime day);

    std::string m_LastSignDayIndexKey, m_LastSignDayKey;
    int m_MaxSignIndex, m_LastSignIndex = -1, m_SignAbleIndex = -1;
};

// The game's weekly series. It follows the calendar once InitSignSystem has been called.
class SignSystem : public TSingleton<SignSystem> {
public:
    SignState& weekSignState() { return m_WeekSignState; }
    void InitSignSystem();
private:
    void OnPassDayEvent();

    SignState m_WeekSignState{"week", 6};
};
} // namespace game
