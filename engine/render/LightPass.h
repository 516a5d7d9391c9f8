#pragma once
#include <string_view>

#include "engine/render/MeshPainter.h"
#include "engine/render/RenderTarget.h"

// Helpers shared by the passes that compute light and shadows.
namespace engine {
Shader MakeLightPass(const char* name, std::string_view text, Quality quality);

Mat4 ToClip(const Mat4& toUnit); // maps 0 to 1 onto -1 to 1

// Limits drawing to a box around a point of the map, both as fractions of the map's size.
void SetScissorBox(const RenderTarget& map, Vec2 middle, Vec2 reach);
bool isWithin(Vec2 gap, float reach); // whether an object at this distance may touch such a box; in units

} // namespace engine
