#pragma once
#include <cstdint>

namespace engine::card {
// Draws with the processor where there is no graphics card. While it is open, the calls of OpenGL ES 3.0 lead here: those that
// the engine makes, with the programs of Program.h. An ordinary driver would do the same, with far more memory and time.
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
