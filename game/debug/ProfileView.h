#pragma once
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// An overlay that lists what took the most time in the last second, on average and in the longest frame.
class ProfileView : public Component {
    COMPONENT(ProfileView, Component, m_TxtDearest)
public:
    static void Toggle();
protected:
    void OnCreate() override;
    void OnFrame(float) override;
private:
    Ref<engine::Text> m_TxtDearest;
    double m_Since = 0; // real seconds
};
} // namespace game
