#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Shows performance figures in the text on its object, for developer views. Also logs the names of all measurements.
class ProfilerDebugger : public Component {
    COMPONENT(ProfilerDebugger, Component)
protected:
    void OnEnable() override;
    void OnFrame(float) override;
private:
    Routine LogRecordableItems();
};
} // namespace game
