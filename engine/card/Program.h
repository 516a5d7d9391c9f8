#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/card/Surface.h"

namespace engine::card {
// One half of a program, compiled for the processor. It works on an object of its own, in which all numbers are wide: one
// for each of eight corners or pixels. See Glsl.h. It begins with a CornerStage or a PixelStage.
struct Stage {
    enum class Kind : unsigned char { Number, Whole, Reader }; // a Whole is one int for all, a Reader a texture
    struct Input {
        std::string_view name; // "Inputs" for those that programs share
        Kind kind;
        std::size_t offset; // in the object, in bytes
        int count;          // of wide numbers
        Format format;      // that a Reader's surface must have
    };
    struct Attribute {
        std::size_t offset;
        int count; // 0: the program doesn't read it
    };

    std::size_t size = 0; // of the object, which stands at a multiple of 32
    void (*make)(void* memory) = nullptr;
    void (*run)(void* object) = nullptr;
    std::vector<Input> inputs;
    std::vector<Attribute> attributes; // by location; only of corners
    std::size_t between = 0;           // offset of the first number that corners hand to pixels
    std::size_t result = 0;            // offset of the pixel's colour
};

struct Program {
    std::string_view name;
    int between = 0;    // how many numbers corners hand to pixels, at most MOST_BETWEEN
    bool drops = false; // may leave out pixels
    Stage corners, pixels;
};

inline constexpr int MOST_BETWEEN = 16;

const Program* FindProgram(std::string_view name); // null for an unknown one, and where the processor can't run them
} // namespace engine::card
