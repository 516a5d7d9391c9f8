#include "engine/ui/Materials.h"

#include "engine/render/UiPainter.h"

namespace engine {
void AddMaterials()
{
    UiPainter::AddMaterial("Grey", R"(
vec4 Effect(vec4 color, vec2 at)
{
    return vec4(vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), color.a);
})");
    UiPainter::AddMaterial("CircleHole", R"(
uniform vec3 _Radius;
uniform vec3 _Position;
vec4 Effect(vec4 color, vec2 at)
{
    return vec4(color.rgb, color.a * smoothstep(-1.5, 1.5, distance(at, _Position.xy) - _Radius.x));
})");
    // 0.46 reaches the corners of a phone, below 0 nothing is open.
    UiPainter::AddMaterial("Wipe", R"(
uniform vec3 _Radium;
vec4 Effect(vec4 color, vec2 at)
{
    return vec4(color.rgb, color.a * smoothstep(-1.5, 1.5, length(at) - _Radium.x * 2000.0));
})");
}
} // namespace engine
