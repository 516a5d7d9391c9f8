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
    std::optional<Vec2> tap; // by another finger in this frame, while the first one holds something

    static Pointer Get();

    // From the window or from a test; seen from the next frame on. A quick tap lasts a frame at least.
    static void Move(Vec2 position);
    static void Press(Vec2 position);
    static void Release(Vec2 position);
    static void Lose();             // the device takes it away, as for a call: that is no click
    static void Roll(Vec2 notches); // where it is
    static void Tap(Vec2 position); // by another finger
    static void NextFrame();
};
} // namespace engine
