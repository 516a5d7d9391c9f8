#pragma once
#include "engine/card/Surface.h"
#include "engine/card/Wide.h"

// What a program in GLSL takes for granted, for the processor: its text is compiled as part of a struct, with Wide for float.
// Three rules keep it valid in both languages. Parts of vectors have single names (x, y, z, w); longer ones are made by
// constructors, such as vec3(colour). "If" asks what is the same for a whole triangle; all else takes mix(no, yes, condition).
// Numbers with a dot are written without f.
namespace engine::card {
struct vec4;
struct vec2 {
    Wide x, y;
    vec2() = default;
    vec2(Wide all) : x(all), y(all) {}
    vec2(Wide x, Wide y) : x(x), y(y) {}
    explicit vec2(const struct vec3& from);
    explicit vec2(const vec4& from);
};
struct vec3 {
    Wide x, y, z;
    vec3() = default;
    vec3(Wide all) : x(all), y(all), z(all) {}
    vec3(Wide x, Wide y, Wide z) : x(x), y(y), z(z) {}
    vec3(const vec2& from, Wide z) : x(from.x), y(from.y), z(z) {}
    explicit vec3(const vec4& from);
};
struct vec4 {
    Wide x, y, z, w;
    vec4() = default;
    vec4(Wide all) : x(all), y(all), z(all), w(all) {}
    vec4(Wide x, Wide y, Wide z, Wide w) : x(x), y(y), z(z), w(w) {}
    vec4(const vec2& from, Wide z, Wide w) : x(from.x), y(from.y), z(z), w(w) {}
    vec4(const vec3& from, Wide w) : x(from.x), y(from.y), z(from.z), w(w) {}
};
inline vec2::vec2(const vec3& from) : x(from.x), y(from.y) {}
inline vec2::vec2(const vec4& from) : x(from.x), y(from.y) {}
inline vec3::vec3(const vec4& from) : x(from.x), y(from.y), z(from.z) {}

// What GLSL knows besides what a program declares.
struct CornerStage {
    vec4 gl_Position;
    Wide gl_VertexID;
};
struct PixelStage {
    vec4 gl_FragCoord; // only x and y
    Mask gl_FrontFacing;
    Mask isKept;
};
} // namespace engine::card
