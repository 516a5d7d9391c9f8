#pragma once
#include <string>

#include "engine/ui/Pointing.h"

namespace engine {
class RectTransform;

// Where a player wants to go, by the stick's name. Fed by a Joystick, by keys and by tests.
struct Stick {
    static constexpr const char* MOVEMENT = "Movement"; // W A S D and the arrows feed it, too

    bool isHeld = false;
    Vec2 axis{0}; // to the right and up, no longer than 1

    static Stick Named(std::string_view name);
    static void Push(std::string_view name, Vec2 axis);
    static void Release(std::string_view name);
    static void Lock(Object* owner); // all sticks rest while a living owner holds them
    static void Unlock(Object* owner);
    static void ReadKeys(); // at each frame's start; they rest, too, while a dialog covers the stick on the screen
    static void Clear();
};

// The stick on the screen: it comes to the finger wherever that meets this object, and follows it when it goes far. It
// lies below all panels, so whatever has a button there comes first.
class Joystick : public Component, public PointerHandler, public DragHandler {
    COMPONENT(Joystick, Component, stickName, ring, knob, reach)
public:
    std::string stickName = Stick::MOVEMENT;
    Maybe<RectTransform> ring, knob; // seen while it is held
    float reach = 78;                // canvas units from the middle to full speed

    void OnPointerDown() override;
    void OnPointerUp() override;
    void OnDrag(Vec2 screen) override;
    void OnDragEnd(Vec2 screen) override;
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    friend struct Stick;
    void LetGo();
    bool isReached() const; // could a finger begin on it?

    Vec2 m_middle{0};
};
} // namespace engine
