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
    Box within(const Box& other) const;
    bool operator==(const Box&) const = default;
};

struct Target {
    const Surface *colour = nullptr, *depth = nullptr, *marks = nullptr; // marks: pixels that have already been drawn
    Box box() const;
    bool operator==(const Target&) const = default;
};

// An object of a stage: see Program.h.
class Object {
public:
    Object() = default;
    explicit Object(const Stage& stage);
    void* data() { return m_lines.data(); }
    const void* data() const { return m_lines.data(); }
private:
    struct alignas(64) Line {
        std::byte bytes[64];
    };
    std::vector<Line> m_lines;
};

enum class Blend : std::uint8_t { None, Alpha, Multiply, Darkest };
enum class Depth : std::uint8_t { Any, Nearer, Farther };

// Everything needed to draw triangles, apart from their vertices. Successive draws usually share one.
struct State {
    const Program* program = nullptr;
    Object vertex, fragment; // with all inputs set
    Blend blend = Blend::None;
    Depth depth = Depth::Any;
    bool writesDepth = false, culls = false, marks = false;
    Box box{0, 0, 1 << 20, 1 << 20}; // larger than any target

    // Whether only the nearest triangle counts where several cover a pixel.
    bool isSolid() const
    {
        return blend == Blend::None && depth == Depth::Nearer && writesDepth && !marks && !program->discards;
    }
};

// Location and format of a vertex attribute.
struct Source {
    enum class Kind : std::uint8_t { None, Float, Short, UnsignedShort, Byte, UnsignedByte };
    Kind kind = Kind::None;
    bool isShare = false, isPerInstance = false; // isShare: integers are normalised
    int count = 0, stride = 0;
    const std::byte* first = nullptr;
};

struct Draw {
    std::shared_ptr<const State> state;
    std::array<Source, 8> sources;
    const std::uint32_t* indices = nullptr; // null: vertices in order
    int first = 0, count = 0, instances = 1;
};

// A triangle in pixel coordinates. The values that its vertices pass to the pixels follow it in memory: those of the
// first vertex, then the differences of the other two.
struct Triangle {
    static constexpr int FINE = 16; // steps per pixel
    int x[3], y[3];                 // counterclockwise
    float depth, right, up;         // at the first vertex, and its change per pixel
    int isBack;

    // For the weights of the vertices at a pixel: position of the first vertex, changes of the second and third weight
    // to the right and up, and w of the first vertex relative to the other two.
    float shape[8];
    const float* between() const { return reinterpret_cast<const float*>(this + 1); }
};

// Memory for one pass, shared by all threads. It grows to the size that the largest pass needs.
class Heap {
public:
    template <class T> T* Take(std::size_t count) { return reinterpret_cast<T*>(TakeBytes(count * sizeof(T))); }
    void Empty();
private:
    std::byte* TakeBytes(std::size_t size);
    struct Block {
        std::unique_ptr<std::byte[]> bytes;
        std::size_t size = 0;
    };
    std::mutex m_mutex;
    std::vector<Block> m_blocks;
    std::size_t m_block = 0, m_used = 0;
};

// Some triangles of one draw, sorted by tile.
struct Chunk {
    const Draw* draw = nullptr;
    int first = 0, count = 0, instance = 0, instances = 1; // range of vertices and instances

    const std::byte* triangles = nullptr;
    int stride = 0;                        // bytes
    const std::uint32_t* begins = nullptr; // start of each tile in members
    const std::uint16_t* members = nullptr;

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

void MakeTriangles(Chunk& chunk, const Grid& grid, const Target& target, Heap& heap);
void PaintTile(int tile, const Grid& grid, const Target& target, const std::vector<Chunk>& chunks);

// Collects all draws to one target, and paints them on all cores as soon as the picture is needed.
class Pass {
public:
    void Aim(const Target& target);
    void Add(const Draw& draw); // its vertices must exist until Finish
    void Finish();
    bool isEmpty() const { return m_draws.empty(); }
private:
    void Split(const Draw& draw);

    Target m_target;
    std::vector<std::unique_ptr<Draw>> m_draws;
    std::vector<Chunk> m_chunks;
    Heap m_heap;
    int m_triangles = 0;
};
} // namespace engine::softgl
