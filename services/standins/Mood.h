#pragma once

namespace game {
// How the stand-ins answer. A real service knows all of these moods: the game must get along with each.
enum class Mood {
    Good,
    Late,     // some seconds after it was expected
    Silent,   // never: nothing opens, either
    Refusing, // always no
    Twice,
    Gone // begins, takes the money, and is never heard of again
};
} // namespace game
