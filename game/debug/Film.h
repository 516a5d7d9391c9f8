#pragma once
#include <string>

// Records a part of the game as single pictures.
namespace game::Film {
inline std::string folder; // where the pictures are saved; "" if no film was requested

void Begin(double seconds, int every); // one picture per so many frames
bool isRunning();
} // namespace game::Film
