#pragma once
#include <cstdint>
#include <string_view>

namespace engine {
// Where the engine's folders take part in a frame. Between them run the components' hooks:
//   Messages, Input, Paths, OnStart, (OnStep, StepTweens, Physics, Notices) × n, OnStart, OnFrame, routines, Tweens,
//   Animation, Poses, Cameras, OnLateFrame, Layout, Drawing, Restore, end-of-frame routines, destruction
enum class Stage : std::uint8_t {
    Messages,   // finished loads, messages of threads
    Input,      // the pointer and what it clicks
    Paths,      // answers to path queries
    StepTweens, // with the step's seconds, as the next two
    Physics,
    Notices, // of triggers
    Tweens,
    Animation, // and its clip events
    Poses,     // bodies stand between their last two steps from here on …
    Cameras,
    Layout,
    Drawing,
    Restore, // … to here
    Count
};

// One loop, the same with and without a window. Every call stands in a barrier.
struct Frame {
    static constexpr std::int64_t LONGEST = 100'000, STEPPED = 16'667; // microseconds

    static void On(Stage stage, std::string_view name, void (*work)(float seconds)); // in the order of adding
    static void Run(std::int64_t micros);
    static float stepShare(); // how far time has come from the last physics step to the next, 0 to 1

    // Stepped time waits at each frame's start until all background work is done, so that the same seed gives the same
    // game. Live time goes on and looks again.
    static void SetStepped(bool stepped);
    static bool isStepped();

    static void SendFocus(bool hasFocus);
    static void SendPause(bool isPaused);
    static void RequestQuit();
    static bool isQuitRequested();
    static void SendQuit(); // once, before anything is torn down
    static bool isQuitting();
    static void SendGui(); // debug windows, while drawing
    static void Reset();   // for the next session in the same process
};
} // namespace engine
