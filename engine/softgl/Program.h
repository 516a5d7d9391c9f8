#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/softgl/Surface.h"

namespace engine::softgl {
// The vertex or fragment shader of a program, compiled as C++. It works on an object in memory, which begins with a
// VertexStage or a FragmentStage. Each number in it is a Float8, with the values of eight vertices or pixels (see
// Glsl.h).
struct Stage {
    enum class Kind : unsigned char { Float, Int, Sampler }; // Int: one for all lanes
    struct Uniform {
        std::string_view name; // "Inputs" for the block that all programs share
        Kind kind;
        std::size_t offset; // in the object, in bytes
        int count;          // of numbers
        Format format;      // that the texture of a sampler must have
    };
    struct Attribute {
        std::size_t offset;
        int count; // 0: the shader doesn't read it
    };

    std::size_t size = 0; // of the object, which is aligned to 32 bytes
    void (*make)(void* memory) = nullptr;
    void (*run)(void* object) = nullptr;
    std::vector<Uniform> uniforms;
    std::vector<Attribute> attributes; // by location; only for vertices
    std::size_t varyingsOffset = 0;
    std::size_t resultOffset = 0; // of the pixel's colour
};

struct Program {
    std::string_view name;
    int varyings = 0;      // number of values that the vertex shader passes to the fragment shader
    bool discards = false; // may discard pixels
    Stage vertex, fragment;
};

inline constexpr int MAX_VARYINGS = 16;

const Program* FindProgram(std::string_view name); // null if it is unknown or the processor can't run it
} // namespace engine::softgl
