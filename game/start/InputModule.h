#pragma once
#include "framework/core/KeyCodeTracker.h"
#include "framework/core/KeyboardInputter.h"

namespace game {
// The back key, and the keys that help to try the game out.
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
