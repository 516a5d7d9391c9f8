#pragma once
#include "engine/base/Rect.h"
#include "engine/ui/Pointing.h"

namespace engine {
class RectTransform;

// Moves its content under the finger, lets it glide on and pulls it back where it went too far. Its node "content"
// hangs at the upper left or in the middle of "viewport", or of the view itself.
class ScrollView : public Component, public DragHandler {
    COMPONENT(ScrollView, Component, content, viewport, isHorizontal, isVertical, isElastic)
public:
    Maybe<RectTransform> content, viewport;
    bool isHorizontal = false, isVertical = true;
    bool isElastic = true; // false: stops hard at its ends

    // How far it is scrolled: (0, 1) is the upper left end, (1, 0) the lower right one; beyond them while it is pulled.
    Vec2 normalised() const;
    void SetNormalised(Vec2 share);
    void StopGliding() { m_speed = m_rolling = Vec2(0); }
    bool isDragged() const { return m_isDragged; }

    void OnDragBegin(Vec2 screen) override;
    void OnDrag(Vec2 screen) override;
    void OnDragEnd(Vec2 screen) override;
    void OnWheel(Vec2 notches) override;
protected:
    void OnDisable() override;
    void OnLateFrame(float seconds) override;
private:
    RectTransform& view() const;
    Rect contentInView() const;
    Vec2 Excess() const; // how far the content must move back
    void Move(Vec2 way);

    Vec2 m_grip{0}, m_speed{0}, m_seen{0};
    Vec2 m_rolling{0}; // the way that the wheel still wants
    double m_lastTime = 0;
    bool m_isDragged = false;
};
} // namespace engine
