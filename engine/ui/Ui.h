#pragma once

namespace engine {
// Registers all UI components and their stages of the frame. Repeated calls are harmless.
void StartUi();
void StopUi(); // before the window closes

struct FlatStatistics { // of the last frame
    int calls = 0, graphics = 0;
    double milliseconds = 0; // CPU time of layout and drawing, without the graphics card
    static const FlatStatistics& Last();
};
} // namespace engine
