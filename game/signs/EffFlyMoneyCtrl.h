#pragma once
#include "engine/scene/Template.h"
#include "framework/Engine.h"

namespace game {
// Its children burst around a place, then fly one by one to another, where they swell and fade. After the last one, the
// effect returns to its pool.
class EffFlyMoneyCtrl : public Component {
    COMPONENT(EffFlyMoneyCtrl, Component, m_Duration, m_Radius, m_Swelling)
public:
    // Plays any effect of this kind as a child of `parent`. Null if the template has no EffFlyMoneyCtrl.
    static Ref<EffFlyMoneyCtrl> PlayMoneyEff(const Asset<engine::Template>& effect, Vec3 from, Vec3 to,
                                             SceneObject& parent, float scale, Run<> landed = {});
    static Ref<EffFlyMoneyCtrl> PlayMoneyEff(std::string_view name, Vec3 from, Vec3 to, SceneObject& parent,
                                             float scale, Run<> landed = {})
    {
        return PlayMoneyEff(engine::Assets::Load<engine::Template>(name), from, to, parent, scale, std::move(landed));
    }
    void Init(Vec3 from, Vec3 to, Run<> landed); // UI positions; landed: runs when the first piece arrives
    float last() const;                          // seconds until the last piece arrives
private:
    Routine Fly(Ref<SceneObject> piece, Vec3 to, float delay);

    float m_Duration = 0.8f;             // seconds of one flight
    float m_Radius = 85, m_Swelling = 3; // UI units; factor of its size
    Run<> m_Callback;
    int m_MoveSum = 0; // pieces still flying
};
} // namespace game
