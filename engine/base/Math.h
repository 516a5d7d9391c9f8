#pragma once
#include <cstdint>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

// World coordinates are left-handed, with y up, in metres. Yaw 0 looks along +z, yaw 90 along +x. Angles are in degrees
// and rotate about z first, then x, then y.
namespace engine {
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;
using Color = glm::vec4;

inline constexpr Quat NO_ROTATION{1, 0, 0, 0};

float WrapDegrees(float degrees);       // in [0, 360)
float Yaw(Vec3 direction);              // degrees in [0, 360)
float DeltaAngle(float from, float to); // the shorter way, in (-180, 180]
Quat Euler(Vec3 degrees);
Vec3 Angles(Quat rotation);         // inverse of Euler(); each in [0, 360)
Vec3 Direction(Vec3 from, Vec3 to); // length 1, or 0 for equal points, where glm::normalize gives NaN
inline Vec3 RightOf(Vec3 ahead) { return {ahead.z, 0, -ahead.x}; } // horizontal
Quat LookRotation(Vec3 direction, Vec3 up = {0, 1, 0});

bool isFinite(Vec3 point);

// World matrix of an object with this local transform, where `space` is its parent's world matrix. Cheaper than
// building the local matrix and multiplying.
Mat4 childMatrix(const Mat4& space, const Vec3& position, const Quat& rotation, const Vec3& scale);

// Clamp values where a plain cast would be undefined; NaN gives 0.
int ToInt(double value);
std::int64_t ToLong(double value);
} // namespace engine
