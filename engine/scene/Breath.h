#pragma once
#include "engine/scene/Routine.h"

namespace engine {
// Between the pieces of long work in a routine: `co_await Breath();` goes on at once while the frame is young, else in the
// next one. So a quick machine loses no time, and no picture stands still on a slow one. Stepped time does all at once, or
// each piece in a frame of its own, to see what happens meanwhile.
class Breath {
public:
    static void BeginFrame();
    static double spent(); // seconds of this frame
    static bool isDue();
    static void SetStepped(bool isOn) { s_isStepped = isOn; } // each piece in a frame of its own

    bool await_ready() const { return !isDue(); }
    void await_suspend(std::coroutine_handle<> routine) const { NextFrame().await_suspend(routine); }
    void await_resume() const noexcept {}
private:
    static inline bool s_isStepped = false;
};
} // namespace engine
