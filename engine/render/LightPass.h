#pragma once
#include <string_view>

#include "engine/render/MeshPainter.h"
#include "engine/render/RenderTarget.h"

// What the passes that work out light and shadows have in common.
namespace engine {
Shader MakeLightPass(const char* name, std::string_view text, Quality quality);

Mat4 ToClip(const Mat4& toUnit); // 0 to 1 becomes -1 to 1

// Limits drawing to a box around a place on a map; both in shares of it.
void LimitTo(const RenderTarget& map, Vec2 middle, Vec2 reach);
bool isWithin(Vec2 gap, float reach); // of such a box, in units of length: whether a thing may be seen there

} // namespace engine
