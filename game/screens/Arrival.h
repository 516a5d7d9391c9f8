#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// Introduces an island on the player's first visit: shows it from above with its name, while the panel that covered it
// moves away, then lowers the camera to the player. A tap skips the rest.
class Arrival : public Component {
    COMPONENT(Arrival, Component, m_Touches, m_Title, m_TxtNumber, m_TxtName, m_TxtNews)
public:
    void Prepare();       // resets the skip flag
    void ShowFromAbove(); // call while the screen is covered, once the island is loaded
    Routine Play(Ref<engine::RectTransform> sky, Ref<engine::RectTransform> sea); // these two move apart
    bool isSkipped() const { return m_isSkipped; }
protected:
    void OnCreate() override;
private:
    void ShowName();
    engine::Wait Pause(float seconds) const; // ends early on a tap

    Ref<engine::Button> m_Touches;
    Ref<engine::RectTransform> m_Title;
    Ref<engine::Text> m_TxtNumber, m_TxtName, m_TxtNews;
    bool m_isSkipped = false;
};
} // namespace game
