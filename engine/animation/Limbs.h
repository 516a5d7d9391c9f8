#pragma once
#include <vector>

#include "engine/assets/Skeleton.h"

namespace engine {
// Bends the two joints above a hand or foot so that it comes to a point, as near as the limb reaches. Places are those
// of all joints in the figure's space.
void ReachFor(const Skeleton& skeleton, int end, Vec3 point, std::vector<Mat4>& places);
} // namespace engine
