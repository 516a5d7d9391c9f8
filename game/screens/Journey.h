#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// The way to a new island. A boat crosses the closed curtains; when they part, the newcomer sees the island from above, with
// its name, and the camera rides down to him. A tap skips all that is still to come.
class Journey : public Component {
    COMPONENT(Journey, Component, m_Touches, m_Moored, m_Crossing, m_Sky, m_Sea, m_Boat, m_Flock, m_Gulls, m_Title,
              m_TxtNumber, m_TxtName, m_TxtNews)
public:
    void Prepare(bool isOn); // before the curtains close; off: they close for something else
    void SetSail();
    bool isAtSea() const { return bool(m_voyage) && !m_isSkipped; }
    void LookDown(); // behind the curtains, when the island stands
    Routine Arrive();
protected:
    void OnCreate() override;
private:
    void Fly();
    void ShowName();
    engine::Wait Pause(float seconds) const; // or until somebody taps

    Ref<engine::Button> m_Touches;
    Ref<engine::RectTransform> m_Crossing, m_Sky, m_Sea, m_Boat, m_Flock, m_Title;
    Ref<SceneObject> m_Moored; // the boat that the curtains carry otherwise
    std::vector<Ref<SceneObject>> m_Gulls;
    Ref<engine::Text> m_TxtNumber, m_TxtName, m_TxtNews;
    engine::Tween m_voyage;
    bool m_isSkipped = false;
};
} // namespace game
