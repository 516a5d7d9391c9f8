#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/softgl/Program.h"
#include "engine/softgl/Surface.h"

namespace engine::softgl {
struct Box { // in pixels; right and top are exclusive
    int left = 0, bottom = 0, right = 0, top = 0;
    bool isEmpty() const { return left >= right || bottom >= top; }
    Box clippedTo(const Box& other) const;
    bool operator==(const Box&) const = default;
};

struct Target {
    const Surface *colour = nullptr, *depth = nullptr, *stencil = nullptr;
    Box box() const;
    bool operator==(const Target&) const = default;
};

// The memory of a shader stage: the C++ object with its uniforms, inputs and outputs. See Program.h.
class ShaderInstance {
public:
    ShaderInstance() = default;
    explicit ShaderInstance(const Stage& stage);
    void* data() { return m_lines.data(); }
    const void* data() const { return m_lines.data(); }
private:
    struct alignas(64) Line {
        std::byte bytes[64];
    };
    std::vector<Line> m_lines;
};

enum class Blend : std::uint8_t { None, Alpha, Multiply, Min };
enum class DepthTest : std::uint8_t { None, Less, Greater };

// Everything needed to draw triangles, apart from their vertices. Successive draw calls usually share one.
struct PipelineState {
    const Program* program = nullptr;
    ShaderInstance vertex, fragment; // with all uniforms set
    Blend blend = Blend::None;
    DepthTest depthTest = DepthTest::None;
    bool writesDepth = false, cullsBackFaces = false;
    bool testsStencil = false;           // draws each pixel only once
    Box scissor{0, 0, 1 << 20, 1 << 20}; // larger than any target

    // Whether only the nearest triangle counts where several cover a pixel.
    bool isOpaque() const
    {
        return blend == Blend::None && depthTest == DepthTest::Less && writesDepth && !testsStencil &&
               !program->discards;
    }
};

// Location and format of a vertex attribute in a buffer.
struct VertexAttribute {
    enum class Type : std::uint8_t { None, Float, Short, UnsignedShort, Byte, UnsignedByte };
    Type type = Type::None;
    bool isNormalised = false, isPerInstance = false;
    int count = 0, stride = 0; // components; bytes
    const std::byte* data = nullptr;
};

struct DrawCall {
    std::shared_ptr<const PipelineState> state;
    std::array<VertexAttribute, 8> attributes;
    const std::uint32_t* indices = nullptr; // null: vertices in order
    int first = 0, count = 0, instances = 1;
};

// A triangle in pixel coordinates. The varyings follow it in memory: the values at the first vertex, then the
// differences of the other two.
struct Triangle {
    static constexpr int SUBPIXELS = 16;      // steps per pixel
    int x[3], y[3];                           // in these steps, counterclockwise
    float depth, depthPerColumn, depthPerRow; // at the first vertex, and its change from pixel to pixel
    int isBackFace;

    // For the barycentric weights of a pixel: x and y of the first vertex; changes of the second weight per column and
    // row; the same for the third; w of the first vertex relative to the second and third.
    float weights[8];
    const float* varyings() const { return reinterpret_cast<const float*>(this + 1); }
};

// Memory for one pass, shared by all threads. It grows to the size that the largest pass needs.
class Arena {
public:
    template <class T> T* Allocate(std::size_t count) { return reinterpret_cast<T*>(AllocateBytes(count * sizeof(T))); }
    void Clear();
private:
    std::byte* AllocateBytes(std::size_t size);
    struct Block {
        std::unique_ptr<std::byte[]> bytes;
        std::size_t size = 0;
    };
    std::mutex m_mutex;
    std::vector<Block> m_blocks;
    std::size_t m_block = 0, m_used = 0;
};

// Some triangles of one draw call, sorted by tile.
struct Chunk {
    const DrawCall* call = nullptr;
    int first = 0, count = 0, instance = 0, instances = 1; // range of vertices and instances

    const std::byte* triangles = nullptr;
    int stride = 0;                            // bytes
    const std::uint32_t* tileBegins = nullptr; // where each tile begins in triangleNumbers
    const std::uint16_t* triangleNumbers = nullptr;

    const Triangle& triangle(unsigned number) const
    {
        return *reinterpret_cast<const Triangle*>(triangles + std::size_t(number) * std::size_t(stride));
    }
};

struct Grid {
    static constexpr int TILE = 64; // pixels
    int columns = 0, rows = 0;
    int tiles() const { return columns * rows; }
};

void MakeTriangles(Chunk& chunk, const Grid& grid, const Target& target, Arena& arena);
void DrawTile(int tile, const Grid& grid, const Target& target, const std::vector<Chunk>& chunks);

// Collects the draw calls to one target, and executes them on all cores as soon as the picture is needed.
class Pass {
public:
    void SetTarget(const Target& target);
    void Add(const DrawCall& call); // its vertices must exist until Finish
    void Finish();
    bool isEmpty() const { return m_calls.empty(); }
private:
    void Split(const DrawCall& call);

    Target m_target;
    std::vector<std::unique_ptr<DrawCall>> m_calls;
    std::vector<Chunk> m_chunks;
    Arena m_arena;
    int m_triangles = 0;
};
} // namespace engine::softgl
