#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/softgl/Surface.h"

namespace engine::softgl {
// One half of a program, for vertices or pixels, compiled for the processor. It works on its own object, which begins
// with a VertexStage or a FragmentStage. All numbers in it are wide: one for each of eight vertices or pixels. See Glsl.h.
struct Stage {
    enum class Kind : unsigned char { Number, Whole, Reader }; // Whole: one int for all lanes; Reader: a texture
    struct Input {
        std::string_view name; // "Inputs" for the block that all programs share
        Kind kind;
        std::size_t offset; // in the object, in bytes
        int count;          // of wide numbers
        Format format;      // that a Reader's surface must have
    };
    struct Attribute {
        std::size_t offset;
        int count; // 0: the program doesn't read it
    };

    std::size_t size = 0; // of the object, which is aligned to 32 bytes
    void (*make)(void* memory) = nullptr;
    void (*run)(void* object) = nullptr;
    std::vector<Input> inputs;
    std::vector<Attribute> attributes; // by location; only for vertices
    std::size_t between = 0;           // offset of the first value that vertices pass to pixels
    std::size_t result = 0;            // offset of the pixel's colour
};

struct Program {
    std::string_view name;
    int between = 0;       // number of values that vertices pass to pixels, at most MAX_VARYINGS
    bool discards = false; // may discard pixels
    Stage vertex, fragment;
};

inline constexpr int MAX_VARYINGS = 16;

const Program* FindProgram(std::string_view name); // null if it is unknown or the processor can't run it
} // namespace engine::softgl
