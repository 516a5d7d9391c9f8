#pragma once
#include "engine/scene/Routine.h"

namespace engine {
// Stores all running routines, and resumes those whose wait is over.
class Routines {
public:
    static void Run(); // once a frame
    static void RunEndOfFrame();
    static void Clear();

    static void Add(Routine::State& state);
    static void End(Routine::State& state); // destroys its locals immediately, unless it is executing
    static void EndAll(detail::SlotId owner);
private:
    static bool isOver(Routine::State& state);
    static void Resume(Routine::State& state);
    static void Sweep();
};
} // namespace engine
