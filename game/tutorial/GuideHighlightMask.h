#pragma once
#include "framework/Engine.h"

namespace game {
// NONE: a large circle that closes in and then pulses. The others are as large as the widget.
enum class MaskShape { NONE, Square, Circle, CircleSquare };

// Cuts a hole for a widget into the dark image on its object. For a widget in a list, the hole covers only the visible
// part.
class GuideHighlightMask : public Component {
    COMPONENT(GuideHighlightMask, Component, m_Target, m_Shape, m_RadiumRadio)
public:
    using Shape = MaskShape;

    void FocusOn(Ref<SceneObject> target, Shape shape);
    Ref<SceneObject> target() const { return m_Target; }
protected:
    void OnFrame(float seconds) override;
private:
    Vec3 SizeFor(Vec2 half) const;

    Maybe<SceneObject> m_Target;
    Shape m_Shape = Shape::NONE;
    float m_RadiumRadio = 0.5f; // radius of the rounded corners, as a share of the shorter half side
    float m_radius = 0;         // of the pulsing circle
};
} // namespace game
