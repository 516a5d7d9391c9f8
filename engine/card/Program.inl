// Defines a program from the texts of its two halves. Before including this, define PROGRAM (its C++ name), the files
// CORNERS and PIXELS, optionally BETWEEN_THEM and EFFECT, and all macros that the texts need.
#define layout(place)
#define uniform
#define in
#define flat
#define BETWEEN
#define float Wide
#define bool Mask
#define KEEP(condition) isKept = isKept && (condition)
struct PROGRAM {
    struct Between {
#ifdef BETWEEN_THEM
#include BETWEEN_THEM
#endif
    };
    struct Corners : CornerStage, Between, Inputs {
#include CORNERS
    };
    struct Pixels : PixelStage, Between, Inputs {
#ifdef EFFECT
#include EFFECT
#endif
#include PIXELS
    };
};
#undef layout
#undef uniform
#undef in
#undef flat
#undef BETWEEN
#undef float
#undef bool
#undef KEEP
#undef PROGRAM
