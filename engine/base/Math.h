#pragma once
#include <cstdint>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

// The world is left-handed: y up, metres, yaw 0 looks along +z and yaw 90 along +x. Angles are degrees and turn about z
// first, then x, then y.
namespace engine {
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;
using Color = glm::vec4;

inline constexpr Quat NO_TURN{1, 0, 0, 0};

float Yaw(Vec3 direction);              // degrees in [0, 360)
float DeltaAngle(float from, float to); // the short way, in (-180, 180]
Quat Euler(Vec3 degrees);
Vec3 Angles(Quat rotation);         // what Euler() takes; each in [0, 360)
Vec3 Direction(Vec3 from, Vec3 to); // length 1; 0 where both meet, when glm::normalize gives NaN
inline Vec3 RightOf(Vec3 ahead) { return {ahead.z, 0, -ahead.x}; } // on the ground
Quat LookRotation(Vec3 direction, Vec3 up = {0, 1, 0});

bool isFinite(Vec3 point);

// The matrix of what stands so in a space that has this matrix. Cheaper than a matrix of its own and a product.
Mat4 PlaceIn(const Mat4& space, const Vec3& position, const Quat& rotation, const Vec3& scale);

// Saturate where a plain cast would be undefined; not a number gives 0.
int ToInt(double value);
std::int64_t ToLong(double value);
} // namespace engine
