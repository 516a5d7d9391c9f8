#pragma once

namespace game {
// How the stand-ins answer. Real services do all of this at times, and the game must cope with it.
enum class StandInBehaviour {
    Good,
    Late,     // after some seconds
    Silent,   // never, and neither an ad nor the store opens
    Refusing, // every request fails
    Twice,    // each answer arrives twice
    Gone      // the ad or the store opens and takes the payment, but never answers
};
} // namespace game
