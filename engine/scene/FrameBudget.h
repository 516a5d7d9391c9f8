#pragma once
#include "engine/scene/Routine.h"

namespace engine {
// Splits long work in a routine over several frames: `co_await FrameBudget();` continues immediately while the frame has
// time left, and otherwise in the next one. Fast machines lose no time, and slow ones keep drawing. Stepped time does
// all work at once, or one piece per frame, to test what happens in between.
class FrameBudget {
public:
    static void BeginFrame();
    static double spent(); // seconds since the frame began
    static bool isExceeded();
    static void SetOnePiecePerFrame(bool isOn) { s_isOnePiecePerFrame = isOn; } // for tests

    bool await_ready() const { return !isExceeded(); }
    void await_suspend(std::coroutine_handle<> routine) const { NextFrame().await_suspend(routine); }
    void await_resume() const noexcept {}
private:
    static inline bool s_isOnePiecePerFrame = false;
};
} // namespace engine
