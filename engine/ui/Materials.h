#pragma once

namespace engine {
// Materials of a Graphic, by name. Positions and lengths are in units of the root canvas, measured from its centre.
//   "Grey"         without colour
//   "Hole"         all but a rounded rectangle with a white outline: _Position, _Size (half sizes, corner radius)
//   "Wipe"         all but a circle in the middle of the screen: _Radium, 0.46 is open and 0 is closed
void AddMaterials();
} // namespace engine
