#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/assets/Model.h"

namespace engine {
// Reads .glb files as the art scripts write them: one palette picture, a belt's material called "Belt", and in tiles of
// land ("land…") the nodes "Ground" and "Water". They throw when the file is broken.
Model ReadModel(std::string_view glb, std::string name);

// All clips of a file, by their names in it. Those of figures stand in a file without meshes.
std::map<std::string, Clip> ReadClips(std::string_view glb);

// Loops and events of props' clips, from models/clips.json. The name is "Machine_Iron2/Clip".
void AddFacts(std::string_view name, Clip& clip);
} // namespace engine
