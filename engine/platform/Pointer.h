#pragma once
#include <optional>

#include "engine/base/Math.h"

namespace engine {
// The first touch, or the mouse with its main button. Positions are window pixels from the bottom left corner, y up.
struct Pointer {
    bool isDown = false;
    bool isPressed = false, isReleased = false; // in this frame
    Vec2 position{0};
    Vec2 wheel{0};           // notches in this frame: to the right, and up
    std::optional<Vec2> tap; // by a second finger in this frame, while the first one is down

    static Pointer Get();

    // Called by the window or by tests. Takes effect in the next frame. Even a quick tap lasts at least one frame.
    static void Move(Vec2 position);
    static void Press(Vec2 position);
    static void Release(Vec2 position);
    static void Cancel();             // by the device, for example because of a call; not a click
    static void Scroll(Vec2 notches); // at the pointer's position
    static void Tap(Vec2 position);   // by a second finger
    static void NextFrame();
};
} // namespace engine
