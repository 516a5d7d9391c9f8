#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

namespace engine::card {
// One half of a program, compiled for the processor. It works on an object of its own, in which all numbers are wide: one
// for each of eight corners or pixels. See Glsl.h.
struct Stage {
    enum class Kind : unsigned char { Number, Whole, Reader }; // a Whole is one int for all, a Reader a texture
    struct Input {
        std::string_view name; // "Inputs" for those that programs share
        Kind kind;
        std::size_t offset; // in the object, in bytes
        int count;          // of wide numbers
    };
    struct Attribute {
        std::size_t offset;
        int count;
    };

    std::size_t size = 0; // of the object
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

const Program* FindProgram(std::string_view name); // null for an unknown one
} // namespace engine::card
