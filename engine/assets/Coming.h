#pragma once
#include <functional>
#include <memory>
#include <string>

namespace engine {
// Content that a page gets over the network while it is played. Nobody waits for it: whoever shows a thing keeps its place free,
// and fills it once the file is here.
struct Coming {
    static bool isAwaited(const std::string& path); // a file's; what was made here has none

    // Calls fill in one of the next frames after the file has come, unless its owner has gone by then.
    static void Await(std::string path, std::weak_ptr<void> owner, std::function<void()> fill);
    static void Deliver(); // once a frame: a few of those that have come, so that none takes long

    // Somebody sees the gap: this file comes by itself, before its pack. fetch is the way to the network, and Arrive its answer
    // when the file lies in its folder.
    static void Hurry(const std::string& path);
    static inline void (*fetch)(const std::string& path) = nullptr;
    static void Arrive();

    static inline bool isPlaceHere = true; // a page begins with its logo, before it has what the first place is made of
};
} // namespace engine
