#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
// A second base class of components that handle touches and the mouse. An event goes to the nearest object that has a
// handler of its kind, searched from the hit object upwards. All active handlers on that object receive it. For the
// position, see Pointer::Get().position.
struct PointerHandler {
    virtual ~PointerHandler() = default;
    virtual void OnPointerDown() {}
    virtual void OnPointerUp() {}
    virtual void OnPointerClick() {} // pressed and released on the same object, without a drag in between
};

// A drag begins once the finger has moved a little. Positions are screen points.
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual void OnDragBegin(Vec2 /*screen*/) {}
    virtual void OnDrag(Vec2 /*screen*/) {}
    virtual void OnDragEnd(Vec2 /*screen*/) {}
    virtual void OnWheel(Vec2 /*notches*/) {} // while the pointer is over this object
};

enum class PointerEvent { Down, Up, Click };
void SendPointer(const Ref<SceneObject>& widget, PointerEvent event); // only to the handlers of this object

struct Touch {
    static Ref<SceneObject> widget(); // hit by the current press; null: the press may be used for the world
    static void Update();             // at each frame's start
    static void Forget();
};
} // namespace engine
