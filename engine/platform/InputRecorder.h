#pragma once
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {
// Input events as text, such as "press 100 200", so that they can be recorded and replayed.
struct InputRecorder {
    static inline void (*listener)(const std::string& event) = nullptr;

    static void Record(std::string_view event, std::string_view what);
    static void Record(std::string_view event, Vec2 place);
    static bool Play(std::string_view event); // false: not an event of the pointer, keys or window
};
} // namespace engine
