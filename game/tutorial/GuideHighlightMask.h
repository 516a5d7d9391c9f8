#pragma once
#include "framework/Engine.h"

namespace game {
// None: a circle around what is about as wide as it is high, else round corners.
enum class MaskShape { NONE, Square, Circle, CircleSquare };

// Leaves a hole in the dark picture on its object, around a widget and in its shape. Of one in a list it shows only what the
// list does.
class GuideHighlightMask : public Component {
    COMPONENT(GuideHighlightMask, Component, m_Target, m_Shape, m_RadiumRadio)
public:
    using Shape = MaskShape;

    void CloseIn(Ref<SceneObject> target, Shape shape); // from the screen's edges; then it breathes
    Ref<SceneObject> target() const { return m_Target; }
protected:
    void OnFrame(float seconds) override;
private:
    Vec3 SizeFor(Vec2 half) const;

    Maybe<SceneObject> m_Target;
    Shape m_Shape = Shape::NONE;
    float m_RadiumRadio = 0.5f; // radius of round corners, as a share of the shorter half side
    float m_Room = 12;          // between the widget and the rim
};
} // namespace game
