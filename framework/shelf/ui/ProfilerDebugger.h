#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Tells on its own text how the game runs, and where its time goes: for a view that a developer puts up. The log gets a
// list of all that is measured.
class ProfilerDebugger : public Component {
    COMPONENT(ProfilerDebugger, Component)
protected:
    void OnEnable() override;
    void OnFrame(float) override;
private:
    Routine LogRecordableItems();
};
} // namespace game
