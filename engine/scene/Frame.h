#pragma once
#include <cstdint>
#include <string_view>

namespace engine {
// The stages at which other parts of the engine take part in a frame. The hooks of components run in between:
//   Messages, Input, Paths, OnStart, (OnStep, StepTweens, Physics, TriggerEvents) × n, OnStart, OnFrame, routines, Tweens,
//   Animation, Poses, Cameras, OnLateFrame, Layout, Drawing, Restore, end-of-frame routines, destruction
enum class Stage : std::uint8_t {
    Messages,   // finished loads, messages from threads
    Input,      // pointer input and clicks
    Paths,      // answers to path queries
    StepTweens, // gets the step's seconds, like the next two
    Physics,
    TriggerEvents, // trigger hooks
    Tweens,
    Animation, // includes clip events
    Poses,     // bodies are shown between their last two steps from here …
    Cameras,
    Layout,
    Drawing,
    Restore, // … to here
    Count
};

// The main loop, with or without a window. Exceptions are caught and logged for each call.
struct Frame {
    static constexpr std::int64_t LONGEST = 100'000, STEPPED = 16'667; // microseconds

    static void On(Stage stage, std::string_view name, void (*work)(float seconds)); // called in the order of adding
    static void Run(std::int64_t micros);
    static float stepShare(); // progress from the last physics step to the next, 0 to 1

    // Stepped time waits at the start of each frame until all background work is done, so that the same seed gives the
    // same game. Live time doesn't wait.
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
