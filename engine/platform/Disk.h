#pragma once
#include <functional>
#include <string>

namespace engine {
// Writes files in the background, so that a slow disk never delays a frame. All writes run one after another in the
// order of the calls, since later ones may depend on earlier ones. Main thread only.
struct Disk {
    static void Queue(std::string name, std::function<void()> write); // exceptions are logged with the name
    static void Finish();                                             // waits for all writes

    // Makes written files permanent. Pages need this extra step, since their files are in memory. False if it fails.
    static inline bool (*persist)() = [] { return true; };
};
} // namespace engine
