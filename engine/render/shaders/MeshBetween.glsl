#define SUNLIGHT vec3(1.0186, .947, .815)
#define SKY vec3(.4125, .495, .7125)
#define RAIN_SUN .5                 // what is left of the sun's light when it rains …
#define RAIN_AIR vec3(.93, .99, 1.08) // … and how all else looks then
#ifndef DEPTH
#if defined(SIMPLE) && !defined(FLAT)
BETWEEN vec4 packed1, packed2;  // fewer values between the corners: half the memory of a triangle
#else
BETWEEN vec3 sunny, shade;
#ifndef FLAT
BETWEEN vec3 seen;
#endif
#endif
#endif
#ifdef WATER
BETWEEN vec3 shore;
#endif
#ifdef CUT
BETWEEN float before;
#endif
#ifdef BELT
BETWEEN vec2 way;
#endif
