#pragma once
#include "framework/core/AbstractActor.h"
#include "framework/core/KeyCodeTracker.h"
#include "framework/core/KeyboardInputter.h"

namespace game {
// The back key, and the keys that help to try the game out.
class InputModule : public AbstractModule {
public:
    void OnComLateUpdate(float seconds) override;
protected:
    void OnComAwake() override;
private:
    void ShowBackKeydownTips();

    KeyboardInputter m_KeyboardInputter;
    KeyCodeTracker m_KeyCodeTracker;
};
} // namespace game
