#pragma once
#include <functional>
#include <string>

namespace engine {
// What is written while one plays: on a thread of its own, piece by piece in the order in which it was asked for. So a slow
// disk stops no frame, and nothing overtakes what it builds on. Main thread only.
struct Disk {
    static void Later(std::string name, std::function<void()> write); // what it throws is logged with its name
    static void Finish();                                             // waits for all of it

    // Brings it to where it stays, as far as that is possible: a page's files lie in memory.
    static inline bool (*keep)() = [] { return true; };
};
} // namespace engine
