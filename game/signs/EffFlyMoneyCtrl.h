#pragma once
#include "engine/scene/Template.h"
#include "framework/Engine.h"

namespace game {
// Pieces, its children, that burst around a place and fly to another one after the other, where they swell and fade. The
// last one gives the effect back to its pool.
class EffFlyMoneyCtrl : public Component {
    COMPONENT(EffFlyMoneyCtrl, Component, m_Duration, m_Radius, m_Swelling)
public:
    // Any such effect, in that size below a parent. Absent: it has no pieces that fly.
    static Ref<EffFlyMoneyCtrl> PlayMoneyEff(const Asset<engine::Template>& effect, Vec3 from, Vec3 to,
                                             SceneObject& parent, float scale, Run<> landed = {});
    static Ref<EffFlyMoneyCtrl> PlayMoneyEff(std::string_view name, Vec3 from, Vec3 to, SceneObject& parent,
                                             float scale, Run<> landed = {})
    {
        return PlayMoneyEff(engine::Assets::Load<engine::Template>(name), from, to, parent, scale, std::move(landed));
    }
    void Init(Vec3 from, Vec3 to, Run<> landed); // in places of widgets; calls when the first one has arrived
    float first() const;                         // seconds until then …
    float last() const;                          // … and until the last one does
private:
    Routine Fly(Ref<SceneObject> piece, Vec3 to, float delay);

    float m_Duration = 0.8f;             // seconds of one flight
    float m_Radius = 85, m_Swelling = 3; // units; times its size
    Run<> m_Callback;
    int m_MoveSum = 0; // pieces on their way
};
} // namespace game
