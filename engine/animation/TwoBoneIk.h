#pragma once
#include <vector>

#include "engine/assets/Skeleton.h"

namespace engine {
// Bends the two joints above a hand or foot so that it gets to a point, or as close as the limb can reach. `places` are
// the matrices of all joints in the figure's space.
void SolveTwoBoneIk(const Skeleton& skeleton, int end, Vec3 point, std::vector<Mat4>& places);
} // namespace engine
