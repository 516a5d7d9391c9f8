#pragma once

namespace engine {
// Ways to draw a Graphic, by name. Places and lengths are those of the root canvas, from its middle.
//   "Grey"         without colour
//   "Hole"         all but a rectangle with round corners and a white rim: _Position, _Size (half sizes, corner's radius)
//   "Wipe"         all but a circle in the middle of the screen: _Radium, 0.46 is open and 0 is closed
void AddMaterials();
} // namespace engine
