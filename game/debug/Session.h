#pragma once
#include <string>
#include <vector>

#include "engine/host/Engine.h"

namespace game {
// A recorded session in a folder: the saves and the time at its start, all input from the device, and checksums of the
// saves at its end. Thanks to fixed time steps and the same seed, a replay is exact to the frame.
struct Session {
    // Call this before the game starts, with the options from its command line.
    static void Record(const std::string& folder, const std::vector<std::string>& switches, engine::Engine::Options&);
    static std::vector<std::string> Open(const std::string& folder); // returns those options; throws without a session
    static void Replay(engine::Engine::Options& options);            // the opened one

    // Call this after the game has ended. Writes the checksums, or returns whether they match the recorded ones.
    static bool End();
};
} // namespace game
