#pragma once
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {
// What comes in from the device, in words such as "press 100 200", so that it can be written down and done again.
struct Tape {
    static inline void (*listener)(const std::string& event) = nullptr;

    static void Note(std::string_view event, std::string_view what);
    static void Note(std::string_view event, Vec2 place);
    static bool Play(std::string_view event); // false: it isn't for pointer, keys or window
};
} // namespace engine
