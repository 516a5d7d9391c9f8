#pragma once
#include "framework/Engine.h"

namespace game {
// Goes with BackKeyDown: who handles the key says so.
class KeyCodeEventInfo : public Object {
public:
    void Process() { m_IsProcess = true; }
    bool IsProcess() const { return m_IsProcess; }
    void Reset() { m_IsProcess = false; }
private:
    bool m_IsProcess = false;
};

// The back key. What nobody handles asks whether the player wants to leave: twice within two seconds quits.
class KeyCodeTracker {
public:
    void SetDefaultProcessListener(Run<> listener) { m_DefaultProcessListener = std::move(listener); }
    void LateUpdate(); // once a frame
    void ProcessKeyDown();
private:
    static constexpr double QUIT_SECONDS = 2;

    KeyCodeEventInfo m_BackKeyDownInfo;
    Run<> m_DefaultProcessListener;
    double m_PressTime = -1; // of a first unhandled press; -1 when there is none
};
} // namespace game
