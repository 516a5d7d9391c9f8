#pragma once

namespace game {
// How the stand-ins answer. Real services behave in all of these ways, and the game must cope with each.
enum class Mood {
    Good,
    Late,     // some seconds too late
    Silent,   // never, and nothing opens
    Refusing, // always refuses
    Twice,
    Gone // starts, takes the money, and never answers again
};
} // namespace game
