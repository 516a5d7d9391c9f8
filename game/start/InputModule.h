#pragma once
#include "framework/core/KeyCodeTracker.h"
#include "framework/core/KeyboardInputter.h"

namespace game {
// Handles the back key and, outside of release mode, the debug keys.
class InputModule : public Component {
    COMPONENT(InputModule, Component)
protected:
    void OnCreate() override;
    void OnLateFrame(float seconds) override;
private:
    void ShowBackKeydownTips();

    KeyboardInputter m_KeyboardInputter;
    KeyCodeTracker m_KeyCodeTracker;
};
} // namespace game
