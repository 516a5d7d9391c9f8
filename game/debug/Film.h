#pragma once
#include <string>

// A moment of the game, picture by picture.
namespace game::Film {
inline std::string folder; // where its pictures go; "" when nobody asked for a film

void Begin(double seconds, int every); // every so many frames
bool isRunning();
} // namespace game::Film
