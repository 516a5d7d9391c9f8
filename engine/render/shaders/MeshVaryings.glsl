#define SUNLIGHT vec3(1.0186, .947, .815)
#define SKY vec3(.4125, .495, .7125)
#define RAIN_SUN .5                 // share of the sunlight that is left in rain
#define RAIN_AIR vec3(.93, .99, 1.08) // tint of all colours in rain
#ifndef DEPTH
#if defined(SIMPLE) && !defined(FLAT)
VARYING vec4 packed1, packed2;  // fewer interpolated values: half the memory per triangle
#else
VARYING vec3 sunny, shade;
#ifndef FLAT
VARYING vec3 mapPosition;
#endif
#endif
#endif
#ifdef WATER
VARYING vec3 shore;
#endif
#ifdef CUT
VARYING float planeDistance;
#endif
#ifdef BELT
VARYING vec2 beltPosition;
#endif
