#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// The moment when somebody first sees an island: from above, with its name, and then the camera rides down to him. Whatever
// covered it meanwhile moves away. A tap skips all that is still to come.
class Arrival : public Component {
    COMPONENT(Arrival, Component, m_Touches, m_Title, m_TxtNumber, m_TxtName, m_TxtNews)
public:
    void Prepare();  // nobody has tapped yet
    void LookDown(); // behind the cover, when the island stands
    Routine Play(Ref<engine::RectTransform> sky, Ref<engine::RectTransform> sea); // which part
    bool isSkipped() const { return m_isSkipped; }
protected:
    void OnCreate() override;
private:
    void ShowName();
    engine::Wait Pause(float seconds) const; // or until somebody taps

    Ref<engine::Button> m_Touches;
    Ref<engine::RectTransform> m_Title;
    Ref<engine::Text> m_TxtNumber, m_TxtName, m_TxtNews;
    bool m_isSkipped = false;
};
} // namespace game
