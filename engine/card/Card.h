#pragma once
#include <cstdint>

namespace engine::card {
// Draws with the processor where there is no graphics card. An ordinary driver would do the same, with far more memory and
// time. This is all that binds it to the rest:
// - While it is open, the calls of OpenGL ES 3.0 lead here. It answers those that the engine makes, as the engine makes them
//   (Memory.cpp, Drawing.cpp), and writes a line in the log for any other: whoever needs more teaches it, or does without.
// - It compiles the programs in engine/render/shaders, which keep to the rules in Glsl.h. Each has a line in Programs.cpp and
//   is found by the name that Shader gives it. What they take in is known from their texts.
// - Window opens it, tells it its size and copies its pictures.
// Without it the game plays as before: this folder goes, with its lines in Window.cpp, CMakeLists.txt and cmake/Tidewood.cmake.
struct Card {
    // No graphics card, and a processor that is up to it. The environment's CARD may say "own" or "driver" instead.
    static bool isNeeded();
    static void Open(int width, int height, bool hasDepth);
    static void Close();
    static bool isOpen();
    static void SetSize(int width, int height);

    // Copies the finished picture, from the upper left; a row has so many bytes. Windows want blue first.
    enum class Order : std::uint8_t { Rgba, Bgra };
    static void Copy(void* pixels, int row, Order order);
};
} // namespace engine::card
