#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {
// The only window, with its OpenGL ES 3.0 context. All functions also work without a window; the size is then the one
// that was requested.
struct Window {
    struct Options {
        std::string title;
        int width = 0, height = 0;         // 0: the last size, or a portrait format that fits the screen
        bool waitsForDisplay = true;       // Show() waits for the display
        bool hasDepth = true;              // needed if the world is drawn directly into the window
        bool mustBeVisible = false;        // opening fails without a display
        void (*onDisplayLost)() = nullptr; // called when the display is lost; the program ends as soon as this returns
    };
    struct Events {                             // since the last ReadEvents
        std::optional<bool> hasFocus, isPaused; // isPaused: minimised or hidden
        bool isClosed = false;
    };

    // Without a display, draws to memory, unless it must be visible. False, with a log line, if drawing is impossible.
    static bool Open(const Options& options);
    static void Close();
    static void SaveSize(); // saves its size, or that it is full-screen, for the next start
    static bool isOpen();   // may OpenGL be called?
    static bool hasDepth();
    static bool canWaitForGpu(); // false in a page, which must never block

    static int width(); // in pixels, like the pointer's position
    static int height();
    static Vec2 size() { return {width(), height()}; }
    static void SetSize(int width, int height);
    static void SetIcon(int size, const std::vector<std::uint8_t>& pixels); // RGBA rows from the top
    // Pixels at the lower and upper edge that are covered by a camera or a gesture bar. None: unknown.
    static std::optional<Vec2> coveredEdges();

    // Resolution of the world relative to the window, lower on slow devices. The window itself keeps its size.
    static float renderScale(); // 0.25 to 1
    static void SetRenderScale(float scale);

    static Events ReadEvents(); // once a frame; feeds Pointer and Keys
    // Shows the drawn frame for this many refreshes of the display. A driver always shows it for one only, so the
    // caller must then show it again.
    static void Show(int refreshes = 1);
    static bool hasGpuDriver();
    static int displayRate();                  // refreshes per second of the window's display; 60 if unknown
    static std::vector<std::uint8_t> Pixels(); // what has been drawn but not shown yet: RGBA rows from the top
};
} // namespace engine
