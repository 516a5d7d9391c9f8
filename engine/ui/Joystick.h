#pragma once
#include <string>

#include "engine/ui/PointerHandler.h"

namespace engine {
class RectTransform;

// The direction in which the player wants to move, by the name of the stick. Set by a Joystick, by keys and by tests.
struct StickInput {
    static constexpr const char* MOVEMENT = "Movement"; // also set by W, A, S, D and the arrow keys

    bool isHeld = false;
    Vec2 axis{0}; // to the right and up; length at most 1

    static StickInput Named(std::string_view name);
    static void Push(std::string_view name, Vec2 axis);
    static void Release(std::string_view name);
    static void Lock(Object* owner); // all sticks read as released while a locking owner exists
    static void Unlock(Object* owner);
    static void ReadKeys(); // at the start of each frame; ignored while a dialog covers the on-screen stick
    static void Clear();
};

// The on-screen stick. It appears where a finger touches this object, and follows the finger if that moves far away. It
// lies below all panels, so their buttons come first.
class Joystick : public Component, public PointerHandler, public DragHandler {
    COMPONENT(Joystick, Component, stickName, ring, knob, reach)
public:
    std::string stickName = StickInput::MOVEMENT;
    Maybe<RectTransform> ring, knob; // visible while it is held
    float reach = 78;                // canvas units from the middle to full speed

    void OnPointerDown() override;
    void OnPointerUp() override;
    void OnDrag(Vec2 screen) override;
    void OnDragEnd(Vec2 screen) override;
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    friend struct StickInput;
    void Release();
    bool isTouchable() const; // no panel covers it

    Vec2 m_middle{0};
};
} // namespace engine
