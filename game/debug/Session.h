#pragma once
#include <string>
#include <vector>

#include "engine/host/Engine.h"

namespace game {
// A session in a folder: the saves and the moment it began with, all that came in from the device, and sums of the saves
// at its end. Stepped time and the same seed play it again, to the frame.
struct Session {
    // Before the game is started, with the switches that it was called with.
    static void Record(const std::string& folder, const std::vector<std::string>& switches, engine::Engine::Options&);
    static std::vector<std::string> Open(const std::string& folder); // gives those switches; throws when there is none
    static void Replay(engine::Engine::Options& options);            // the one that is open

    // When the game has ended: writes the sums, or tells whether they are those of the record.
    static bool End();
};
} // namespace game
