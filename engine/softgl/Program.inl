// Defines a program from the texts of its two shaders. Before including this, define PROGRAM (its C++ name), the files
// VERTEX_SHADER and FRAGMENT_SHADER, optionally VARYINGS and EFFECT, and all macros that the texts need.
#define layout(place)
#define uniform
#define in
#define flat
#define VARYING
#define float Float8
#define bool Mask
#define KEEP(condition) isKept = isKept && (condition)
struct PROGRAM {
    struct Varyings {
#ifdef VARYINGS
#include VARYINGS
#endif
    };
    struct VertexShader : VertexStage, Varyings, Inputs {
#include VERTEX_SHADER
    };
    struct FragmentShader : FragmentStage, Varyings, Inputs {
#ifdef EFFECT
#include EFFECT
#endif
#include FRAGMENT_SHADER
    };
};
#undef layout
#undef uniform
#undef in
#undef flat
#undef VARYING
#undef float
#undef bool
#undef KEEP
#undef PROGRAM
