#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/assets/Model.h"

namespace engine {
// Read .glb files as the art scripts write them: with one palette picture, a material called "Belt" for belts, and in
// land tiles ("land…") the nodes "Ground" and "Water". They throw if the file is broken.
Model ReadModel(std::string_view glb, std::string name);

// All clips of a file, by name. Clips of figures are stored in a file without meshes.
std::map<std::string, Clip> ReadClips(std::string_view glb);

// Adds loops and events from models/clips.json to a prop's clip, such as "Machine_Iron2/Clip".
void AddLoopsAndEvents(std::string_view name, Clip& clip);
} // namespace engine
