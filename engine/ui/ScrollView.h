#pragma once
#include "engine/base/Rect.h"
#include "engine/ui/PointerHandler.h"

namespace engine {
class RectTransform;

// Scrolls its content with the finger, with inertia, and pulls it back from beyond its ends. The node "content" is
// anchored at the upper left or in the middle of "viewport", or of the scroll view itself.
class ScrollView : public Component, public DragHandler {
    COMPONENT(ScrollView, Component, content, viewport, isHorizontal, isVertical, isElastic)
public:
    Maybe<RectTransform> content, viewport;
    bool isHorizontal = false, isVertical = true;
    bool isElastic = true; // false: stops hard at its ends

    // Scroll position: (0, 1) is the upper left end, (1, 0) the lower right one. Exceeds them while pulled.
    Vec2 normalised() const;
    void SetNormalised(Vec2 share);
    void StopInertia() { m_speed = m_wheelDistance = Vec2(0); }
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
    void Move(Vec2 offset);

    Vec2 m_dragPoint{0}, m_speed{0}, m_seen{0};
    Vec2 m_wheelDistance{0}; // still to be scrolled by the wheel
    double m_lastTime = 0;
    bool m_isDragged = false;
};
} // namespace engine
