#pragma once
#include "engine/render/Camera.h"

namespace engine {
// Registers the drawing components and draws in Stage::Drawing whenever a window is open. Twice is harmless.
void StartRender();
void PrepareDrawing(); // ahead of the first picture, which would take longer
void StopRender();     // before the window closes
// So many of the display's pictures are what has been drawn; fewer when that lasts longer than these seconds of a frame.
void ShowFrame(int pictures, double seconds);
void SetDrawing(bool isOn); // off: frames pass unseen on the way to the one that counts

// How much work a pixel of the world may make. Simple is for slow devices: hard edges, harder shadows.
enum class Quality : std::uint8_t { Full, Simple };
void SetQuality(Quality quality);
Quality PresentQuality();

// Each camera draws the world it sees, and over it the flat things: sprites, lines, particles and whatever other
// folders add here, in one order space.
struct Overlay {
    // Called for each active camera, lowest depth first, after its world. Expect the window's size as viewport, no
    // depth test, no culling, blending by alpha; texture units 0 to 3, program, buffers and vertex array are yours to
    // change. Bind a vertex array of your own.
    static void Add(void (*draw)(const Camera& camera));

    // Sprites, lines and particles share the order space with canvases: before you draw a canvas ask whether something
    // lies below it, and let that be drawn first. What is left over is drawn after the last Overlay.
    static bool isWaitingBelow(int order);
    static void DrawBelow(int order);
};

// While one lives, something else covers the whole screen. The world behind isn't drawn then, but made ready for it piece
// by piece: the first picture of a new place would take long.
class Curtain {
public:
    Curtain();
    ~Curtain();
    Curtain(const Curtain&) = delete;
    Curtain& operator=(const Curtain&) = delete;

    static bool isWorldReady(); // also where nothing is drawn at all
    static bool canRise();      // stepped time waits for no picture: a session plays the same without a window
};

struct DrawStatistics { // of the last frame
    int calls = 0, instances = 0, triangles = 0;
    static const DrawStatistics& Last();
};
} // namespace engine
