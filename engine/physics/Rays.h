#pragma once
#include "engine/physics/Space.h"

namespace engine {
struct RayHit {
    ColliderState* state = nullptr;
    float share = 1; // of the ray's length
    btVector3 normal{0, 1, 0};
};
RayHit CastRay(const btVector3& from, const btVector3& to, std::uint32_t layerMask, unsigned kinds,
               const Body* except = nullptr);
} // namespace engine
