#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"
#include "game/screens/Arrival.h"

namespace game {
// Animation for travel to a new island: a boat crosses the closed curtains, then they open and the arrival plays.
class Journey : public Component {
    COMPONENT(Journey, Component, m_Arrival, m_Moored, m_Crossing, m_Sky, m_Sea, m_Boat, m_Flock, m_Gulls)
public:
    void Prepare(bool isJourney); // call before the curtains close; false: they close for another reason
    void SetSail();
    bool isAtSea() const { return bool(m_voyage) && !m_Arrival->isSkipped(); }
    void ShowFromAbove() { m_Arrival->ShowFromAbove(); }
    Routine Arrive();
private:
    void Fly();

    Ref<Arrival> m_Arrival;
    Ref<engine::RectTransform> m_Crossing, m_Sky, m_Sea, m_Boat, m_Flock;
    Ref<SceneObject> m_Moored; // the boat normally shown on the curtains
    std::vector<Ref<SceneObject>> m_Gulls;
    engine::Tween m_voyage;
};
} // namespace game
