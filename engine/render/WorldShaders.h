#pragma once
#include <string_view>

// The programs that draw meshes, and the two that work out light and shadows beforehand. All sums are linear; only the last
// line goes to the screen's curve. Sun and sky are worked out for each corner, so that a pixel only adds them.
namespace engine::shaders {
// What all programs know of the present pass: struct PassInputs.
inline constexpr std::string_view INPUTS = R"(
layout(std140) uniform Inputs {
    mat4 camera;
    mat4 sunMap;    // a place in the world to the map of still shadows, which repeats after 1
    vec4 sun;       // the way to it; w: seconds
    vec4 plot;      // x and z to the pictures from above
    vec4 near;      // the map of moving shadows lies at xy in the still one, zw times finer
    vec4 unit;      // xy: a unit of length in the still map; z: height of the ground
    vec4 rim;       // the first and the last place of the still map
};
const vec3 SUNLIGHT = vec3(1.0186, .947, .815), SKY = vec3(.4125, .495, .7125);
)";

inline constexpr std::string_view MESH_VERTEX = R"(
layout(location = 0) in vec4 at;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;
layout(location = 6) in vec2 own;   // row of joints, way of a belt; or x and z of feet among plants
layout(location = 7) in vec4 tint;
uniform highp sampler2D joints;
uniform sampler2D floorLight;
#if !defined(DEPTH) && defined(SIMPLE) && !defined(FLAT)
out vec4 packed1, packed2;  // fewer values between the corners: half the memory of a triangle
#elif !defined(DEPTH)
out vec3 sunny, shade, seen;
#endif
#ifdef WATER
out vec3 shore;
#endif
#ifdef BELT
out vec2 way;
#endif

void main() {
    vec4 p = vec4(at.xyz, 1);
    vec3 n = normal.xyz;
#ifdef SKIN
    int y = int(own.x), a = int(normal.w) * 3, b = int(colour.a * 255. + .5) * 3;
    float s = at.w / 32767.;
    vec4 r0 = mix(texelFetch(joints, ivec2(a, y), 0), texelFetch(joints, ivec2(b, y), 0), s);
    vec4 r1 = mix(texelFetch(joints, ivec2(a + 1, y), 0), texelFetch(joints, ivec2(b + 1, y), 0), s);
    vec4 r2 = mix(texelFetch(joints, ivec2(a + 2, y), 0), texelFetch(joints, ivec2(b + 2, y), 0), s);
    p.xyz /= 1024.;
    p.xyz = vec3(dot(r0, p), dot(r1, p), dot(r2, p));
    n = vec3(dot(r0.xyz, n), dot(r1.xyz, n), dot(r2.xyz, n));
#endif
    p.xyz = vec3(dot(row0, p), dot(row1, p), dot(row2, p));
#ifdef SOLID  // stalks lean away from feet, the more the nearer and the higher
    if (own != vec2(0)) {
        vec2 away = p.xz - own;
        float far = length(away), push = max(0., 1. - far / 1.6) * max(p.y - .15, 0.);
        p.xz += away / max(far, .1) * push, p.y -= push * .4;
    }
#endif
#ifdef WATER  // the edge sways, and with it the painted foam
    float far = at.w / 1024.;
    shore = vec3(p.xz, far);
    p.xz += n.xz / 127. * sin(sun.w * .9 + p.x * .35 + p.z * .27) * .13 * clamp(2.5 - far, 0., 1.);
#endif
    gl_Position = camera * p;
#ifndef DEPTH
    vec3 paint = colour.rgb * colour.rgb * tint.rgb;
#if !defined(GROUND) && !defined(WATER) && !defined(FLAT)
    n = normalize(vec3(dot(row0.xyz, n), dot(row1.xyz, n), dot(row2.xyz, n)));
    float facing = dot(n, sun.xyz), up = n.y * .5 + .5, lift = .05;
#else
    float facing = sun.y, up = 1., lift = 0.;
    n = vec3(0, 1, 0);
#endif
    vec3 spot = (sunMap * vec4(p.xyz + n * lift, 1)).xyz;
#if defined(SIMPLE) && !defined(FLAT)
    packed1 = vec4(paint, up), packed2 = vec4(spot, facing);
#else
    seen = spot;
    sunny = paint * SUNLIGHT * facing;
#if defined(GROUND) || defined(WATER) || defined(FLAT)
    shade = paint * SKY;
#else
    vec2 foot = clamp((p.xz + n.xz * .5) * plot.xy + plot.zw, 0., .999);
    vec4 under = texelFetch(floorLight, ivec2(foot * 512.), 0);  // it is blurred anyway
    float open = mix(under.a, 1., clamp((p.y - unit.z) * .3, 0., 1.));
    vec3 back = mix(under.rgb * under.rgb, vec3(.6, .53, .45), .5);  // things around give some light, too
    shade = paint * mix(back, SKY * open, up);
#endif
#endif
#ifdef BELT
    way = vec2(at.w / 1024. + own.y, colour.a);
#endif
#endif
}
)";

inline constexpr std::string_view MESH_FRAGMENT = R"(
#ifdef DEPTH
out vec4 colour;
void main() { colour = vec4(.62, .66, .78, 1); }  // what a flattened shadow leaves of the ground's light
#elif defined(FLAT)
in vec3 sunny, shade;
out vec4 colour;
void main() { colour = vec4(sqrt(sunny + shade), 1); }
#else
#ifdef SIMPLE
in vec4 packed1, packed2;
#else
in vec3 sunny, shade, seen;
#endif
out vec4 colour;
uniform highp sampler2DShadow still, moving;   // depths from the sun
uniform sampler2D stillSoft, movingSoft;       // the same shadows as they lie on the ground; green: open sky
#ifdef WATER
in vec3 shore;
uniform sampler2D ripples;
#endif
#ifdef BELT
in vec2 way;
#endif

vec3 screen(vec3 c) {  // linear to the screen's curve, without a power
    vec3 s = sqrt(c);
    return min(s * (1.138 - .138 * s), 1.);
}

void main() {
#ifdef SIMPLE
    vec3 spot = packed2.xyz, lit = packed1.rgb * SUNLIGHT * packed2.w;
    vec3 dim = packed1.rgb * mix(vec3(.66, .62, .48), SKY, packed1.w);
#else
    vec3 spot = seen, lit = sunny, dim = shade;
#endif
    vec2 here = (spot.xy - near.xy) * near.zw;
#if defined(GROUND) || defined(WATER)
    vec2 light = texture(stillSoft, clamp(spot.xy, rim.xy, rim.zw)).rg;
#ifndef SIMPLE
    light *= texture(movingSoft, here).rg;
#endif
    lit *= light.r, dim *= light.g;
#ifdef WATER  // a web of light that two layers weave, brightest over the sand
    vec2 at = shore.xy * .11;
    float web = texture(ripples, at + sun.w * vec2(.011, .006)).r * texture(ripples, at * 1.3 - sun.w * vec2(.008, .012)).r;
    lit += lit * web * mix(1.1, .35, clamp(shore.z * .2, 0., 1.));
#endif
#else
    spot.xy = clamp(spot.xy, rim.xy, rim.zw);
#ifdef SIMPLE
    float s = texture(still, spot);
#else
    vec3 a = vec3(unit.xy * vec2(.03, .012), 0), b = vec3(unit.xy * vec2(-.012, .03), 0);
    float s = .25 * (texture(still, spot + a) + texture(still, spot - a) + texture(still, spot + b) + texture(still, spot - b));
#endif
    if (!gl_FrontFacing) lit = -lit, dim *= vec3(.75, .95, .45);  // leaves have two sides
    lit = max(lit, 0.) * s;
#ifndef SIMPLE
    lit *= texture(moving, vec3(here, spot.z));
#endif
#endif
#ifdef BELT
    float x = fract(way.x * 2. - abs(way.y - .5) * .55);
    vec3 c = abs(way.y - .5) > .44 ? vec3(.019, .021, .04) : x < .28 ? vec3(.156, .202, .332) : vec3(.042, .047, .074);
    lit *= c, dim *= c;
#endif
    colour = vec4(screen(lit + dim), 1);
}
#endif
)";

inline constexpr std::string_view COVER_VERTEX = R"(
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1., 0, 1); }
)";

// Loops with an unknown end stay loops, which compiles in a fraction of the time: so the number of steps is an input.

// What the ground gives back to things above it, and how much sky each place sees.
inline constexpr std::string_view FLOOR_FRAGMENT = R"(
out vec4 result;
uniform vec2 disc[16];
uniform int all;
uniform highp sampler2D heights;
uniform sampler2D floorSeen;
float height(vec2 uv) { return 7.5 - 8. * texture(heights, uv).r; }
void main() {
    vec2 uv = gl_FragCoord.xy / 512.;
    vec3 sum = vec3(0);
    float open = 0.;
    for (int i = 0; i < all; i++) {
        vec3 c = texture(floorSeen, uv + disc[i] * 1.2 * plot.xy).rgb;
        vec2 way = normalize(disc[i]) * plot.xy;
        float steep = 0.;
        for (float far = .4; far < float(all) * .25; far *= 2.) steep = max(steep, height(uv + way * far) / max(far, .5));
        steep = min(steep, 1.6);
        sum += c * c, open += 1. / (1. + steep * steep);
    }
    result = vec4(sqrt(sum / float(all)), mix(1., open / float(all), .7));
}
)";

// The shadows as they lie on the ground: the further away what casts them, the softer.
inline constexpr std::string_view SOFT_FRAGMENT = R"(
out vec4 result;
uniform vec2 disc[16];
uniform int all;
uniform highp sampler2D depths;
uniform highp sampler2DShadow casters;
uniform sampler2D floorLight;
uniform mat3 lie;           // a place in the still map to x, z and depth on the ground
uniform vec4 place;         // of this map in the still one: corner, size
uniform vec2 size, metre;   // texels of this map; a unit of length in it
uniform vec3 foot;          // x, z and size of a figure's dark spot; size 0: still things, -1: none
uniform float deep;         // units of length between depth 0 and 1
void main() {
    vec2 uv = gl_FragCoord.xy / size;
    vec3 ground = lie * vec3(place.xy + uv * place.zw, 1);
    float z = ground.z - .02 / deep, way = 0., hits = 0.;
    for (int i = 0; i < all; i++) {
        float d = texture(depths, uv + disc[i] * metre * .17).r;
        if (d < z) way += z - d, hits += 1.;
    }
    float light = 1.;
    if (hits > 0.) {
        float wide = clamp(way / hits * deep * .03, .02, .2);
        light = 0.;
        for (int i = 0; i < all; i++) light += texture(casters, vec3(uv + disc[i] * metre * wide, z)) / float(all);
    }
    vec2 off = (ground.xy - foot.xy) / max(foot.z, .01);
    float open = foot.z > 0. ? 1. - .5 * exp(-dot(off, off)) : foot.z < 0. ? 1. : 0.;
    if (foot.z == 0.) for (int i = 0; i < all; i++) open += texture(floorLight, (ground.xy + disc[i] * .7) * plot.xy + plot.zw).a / float(all);
    result = vec4(light, open, 0, 1);
}
)";
} // namespace engine::shaders
