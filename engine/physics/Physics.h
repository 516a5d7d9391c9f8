#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

namespace engine {
inline constexpr float GRAVITY = 9.81f; // metres per second squared

void StartPhysics(); // registers its components and its stages of the frame

// Whether objects on two layers collide and trigger each other. By default, all do.
void SetCollision(std::string_view layer, std::string_view other, bool collide);

struct Hit {
    Ref<Collider> collider;
    Vec3 point{0};
    float distance = 0;
};
enum class Triggers { Hit, Ignore };

// Finds the nearest collider on these layers. Colliders that contain the start of the ray are ignored.
std::optional<Hit> CastRay(Vec3 from, Vec3 direction, float length, const std::vector<std::string>& layers,
                           Triggers triggers = Triggers::Hit);
std::optional<Hit> CastRay(Vec3 from, Vec3 direction, float length, std::uint32_t layerMask,
                           Triggers triggers = Triggers::Hit);

// Finds the first solid object that a body would hit on its way, including those that it would push aside.
std::optional<Hit> Sweep(Body& body, Vec3 movement);

// A solid collider as triangles in world space, for the map of walkable ground.
struct SolidShape {
    int layer = 0;
    bool isConvex = false;
    std::vector<Vec3> points;
    std::vector<int> triangles; // three points each, in any winding

    Vec3 corner(std::size_t i) const { return points[std::size_t(triangles[i])]; }
};
// Round colliders on layers of the second mask only have points, since computing their triangles is slow.
std::vector<SolidShape> SolidShapes(std::uint32_t layerMask, std::uint32_t pointsOnly = 0);
} // namespace engine
