#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"
#include "game/screens/Arrival.h"

namespace game {
// The way to a new island. A boat crosses the closed curtains, and when they part, the newcomer arrives.
class Journey : public Component {
    COMPONENT(Journey, Component, m_Arrival, m_Moored, m_Crossing, m_Sky, m_Sea, m_Boat, m_Flock, m_Gulls)
public:
    void Prepare(bool isOn); // before the curtains close; off: they close for something else
    void SetSail();
    bool isAtSea() const { return bool(m_voyage) && !m_Arrival->isSkipped(); }
    void LookDown() { m_Arrival->LookDown(); }
    Routine Arrive();
private:
    void Fly();

    Ref<Arrival> m_Arrival;
    Ref<engine::RectTransform> m_Crossing, m_Sky, m_Sea, m_Boat, m_Flock;
    Ref<SceneObject> m_Moored; // the boat that the curtains carry otherwise
    std::vector<Ref<SceneObject>> m_Gulls;
    engine::Tween m_voyage;
};
} // namespace game
