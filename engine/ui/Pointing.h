#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
// A second base of a component that wants to know of fingers and the mouse. A touch goes to the nearest object, upwards
// from what was hit, that has any handler of its kind, and there to all of them that are switched on. Where exactly:
// Pointer::Get().position.
struct PointerHandler {
    virtual ~PointerHandler() = default;
    virtual void OnPointerDown() {}
    virtual void OnPointerUp() {}
    virtual void OnPointerClick() {} // pressed and released on the same object, without a drag between
};

// A drag begins once the finger has left its spot. Places are screen points.
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual void OnDragBegin(Vec2 /*screen*/) {}
    virtual void OnDrag(Vec2 /*screen*/) {}
    virtual void OnDragEnd(Vec2 /*screen*/) {}
    virtual void OnWheel(Vec2 /*notches*/) {} // turned over it
};

enum class PointerEvent { Down, Up, Click };
void SendPointer(const Ref<SceneObject>& widget, PointerEvent event); // to the handlers of this very object

struct Touch {
    static Ref<SceneObject> widget(); // what the pointer holds since it was pressed; absent: the world may have it
    static void Update();             // at each frame's start
    static void Forget();
};
} // namespace engine
