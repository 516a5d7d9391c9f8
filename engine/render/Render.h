#pragma once
#include "engine/render/Camera.h"

namespace engine {
// Registers the drawing components, and draws in Stage::Drawing whenever a window is open. Repeated calls are harmless.
void StartRender();
void PrepareDrawing(); // optional: creates what the first frame needs, which is slow
void StopRender();     // before the window closes
// Shows the drawn frame for this many refreshes of the display, or fewer once these seconds of the frame have passed.
void ShowFrame(int refreshes, double seconds);
void SetDrawing(bool isOn); // off: skips the drawing of frames that aren't needed

// Rendering cost per pixel of the world. Simple is for slow devices: no smoothed edges, harder shadows.
enum class Quality : std::uint8_t { Full, Simple };
void SetQuality(Quality quality);
Quality currentQuality();

// Each camera draws its view of the world, and over it the flat things: sprites, lines, particles, and whatever other
// folders add here. They all share one sorting order.
struct Overlay {
    // `draw` is called for each active camera, lowest depth first, after its world. The viewport has the window's size,
    // depth test and culling are off, alpha blending is on. It may change texture units 0 to 3, the program, buffers
    // and the vertex array, and must bind a vertex array of its own.
    static void Add(void (*draw)(const Camera& camera));

    // Sprites, lines and particles are sorted together with canvases. Before drawing a canvas, check whether some of
    // them are waiting below it, and have them drawn first. The rest is drawn after the last overlay.
    static bool isWaitingBelow(int order);
    static void DrawBelow(int order);
};

// Create one while something else covers the whole screen. The world behind isn't drawn then, but prepared piece by
// piece, because the first frame of a new place would be slow.
class HiddenWorld {
public:
    HiddenWorld();
    ~HiddenWorld();
    HiddenWorld(const HiddenWorld&) = delete;
    HiddenWorld& operator=(const HiddenWorld&) = delete;

    static bool isReady(); // also true where nothing is drawn at all
    static bool canShow(); // always true with stepped time, so that a session runs the same without a window
};

struct DrawStatistics { // of the last frame
    int calls = 0, instances = 0, triangles = 0;
    static const DrawStatistics& Last();
};
} // namespace engine
