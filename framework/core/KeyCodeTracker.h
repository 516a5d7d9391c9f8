#pragma once
#include "framework/Engine.h"

namespace game {
// Argument of BackKeyDown. A listener that handles the key calls Process().
class KeyCodeEventInfo : public Object {
public:
    void Process() { m_IsProcess = true; }
    bool IsProcess() const { return m_IsProcess; }
    void Reset() { m_IsProcess = false; }
private:
    bool m_IsProcess = false;
};

// The back key. If no listener handles it, the first press calls the default listener, and a second one within two
// seconds quits.
class KeyCodeTracker {
public:
    void SetDefaultProcessListener(Run<> listener) { m_DefaultProcessListener = std::move(listener); }
    void LateUpdate(); // once a frame
    void ProcessKeyDown();
private:
    static constexpr double QUIT_SECONDS = 2;

    KeyCodeEventInfo m_BackKeyDownInfo;
    Run<> m_DefaultProcessListener;
    double m_PressTime = -1; // time of the first unhandled press; -1 if there is none
};
} // namespace game
