#include "engine/softgl/Pass.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

#if defined(__x86_64__)
#pragma GCC target("avx2,fma")
#include "engine/softgl/Glsl.h"
#include "engine/softgl/Transpose.h"

// The first half of drawing: turns vertices into triangles in pixel coordinates.
namespace engine::softgl {
namespace {
constexpr int FIRST_VARYING = 8; // index of the first varying in a vertex
enum Part { X, Y, Z, W, PIXEL_X, PIXEL_Y, DEPTH, FLAGS };
enum Flag { LEFT = 1, RIGHT = 2, BELOW = 4, ABOVE = 8, NEAR = 16, FAR = 32, OUTSIDE = 63, CLIPPED = 64 };
constexpr float GUARD_BAND = 8; // in halves of the target; triangles that reach further out are clipped first

using Vertex = std::array<float, FIRST_VARYING + MAX_VARYINGS>;

int FlagsOf(const float* vertex) { return int(vertex[FLAGS]); }

// Memory that each thread reuses.
struct Scratch {
    std::vector<float> vertices;
    std::vector<std::byte> triangles;
    std::vector<std::uint32_t> tileEntries; // tile << 16 | triangle, for each tile that a triangle may touch
    std::vector<std::uint32_t> tileEnds;    // in the list sorted by tile
};

template <class T> void Read(const VertexAttribute& source, const int* indices, Float8* to)
{
    const float scale = source.isNormalised ? 1.0f / float(std::is_signed_v<T> ? (1 << (sizeof(T) * 8 - 1)) - 1
                                                                               : (1 << (sizeof(T) * 8)) - 1)
                                            : 1.0f;
    alignas(32) float values[4][LANES];
    for (int lane = 0; lane < LANES; ++lane) {
        T parts[4];
        std::memcpy(parts, source.data + std::ptrdiff_t(indices[lane]) * source.stride,
                    sizeof(T) * std::size_t(source.count));
        for (int part = 0; part < source.count; ++part)
            values[part][lane] = float(parts[part]);
    }
    for (int part = 0; part < source.count; ++part)
        to[part] = Float8(_mm256_load_ps(values[part])) * scale;
}

void ReadFloats(const VertexAttribute& source, const int* indices, Float8* to)
{
    for (int part = 0; part < source.count; ++part) {
        alignas(32) float values[LANES];
        for (int lane = 0; lane < LANES; ++lane)
            std::memcpy(&values[lane], source.data + std::ptrdiff_t(indices[lane]) * source.stride + part * 4, 4);
        to[part] = _mm256_load_ps(values);
    }
}

// Missing components are 0, 0, 0, 1.
void ReadAttribute(const VertexAttribute& source, const Stage::Attribute& attribute, const int* indices, void* object)
{
    Float8* const to = reinterpret_cast<Float8*>(static_cast<std::byte*>(object) + attribute.offset);
    for (int part = source.count; part < attribute.count; ++part)
        to[part] = part == 3 ? 1 : 0;
    VertexAttribute used = source;
    used.count = std::min(source.count, attribute.count);
    switch (source.type) {
    case VertexAttribute::Type::None: break;
    case VertexAttribute::Type::Float: return ReadFloats(used, indices, to);
    case VertexAttribute::Type::Short: return Read<std::int16_t>(used, indices, to);
    case VertexAttribute::Type::UnsignedShort: return Read<std::uint16_t>(used, indices, to);
    case VertexAttribute::Type::Byte: return Read<std::int8_t>(used, indices, to);
    case VertexAttribute::Type::UnsignedByte: return Read<std::uint8_t>(used, indices, to);
    }
}

Float8 Bit(Mask mask, int flag) { return mix(0, flag, mask); }

class TriangleBuilder {
public:
    TriangleBuilder(Chunk& chunk, const Grid& grid, const Target& target)
        : m_chunk(chunk), m_call(*chunk.call), m_state(*m_call.state),
          m_grid(grid), m_size{float(target.box().right), float(target.box().top)},
          m_scissor(m_state.scissor.clippedTo(target.box())), m_shader(m_state.vertex),
          m_varyings(m_state.program->varyings), m_vertexSize(FIRST_VARYING + (m_varyings + LANES - 1) / LANES * LANES)
    {
        m_chunk.stride = int(sizeof(Triangle)) + 3 * m_varyings * 4;
        m_scratch.triangles.clear();
        m_scratch.tileEntries.clear();
        m_scratch.tileEnds.assign(std::size_t(grid.tiles()) + 1, 0);
    }

    void Run(Arena& arena)
    {
        const auto [low, high] = Range();
        for (int i = 0; i < m_chunk.instances; ++i) {
            RunShader(low, high, m_chunk.instance + i);
            for (int vertex = 0; vertex < m_chunk.count; vertex += 3) {
                const float* vertices[3];
                for (int k = 0; k < 3; ++k)
                    vertices[k] = &m_scratch.vertices[std::size_t(Index(vertex + k) - low) * std::size_t(m_vertexSize)];
                Add(vertices);
            }
        }
        Finish(arena);
    }
private:
    int Index(int vertex) const
    {
        const int i = m_chunk.first + vertex;
        return m_call.indices ? int(m_call.indices[i]) : i;
    }

    std::pair<int, int> Range() const
    {
        if (!m_call.indices)
            return {m_chunk.first, m_chunk.first + m_chunk.count - 1};
        const auto [low, high] =
            std::minmax_element(m_call.indices + m_chunk.first, m_call.indices + m_chunk.first + m_chunk.count);
        return {int(*low), int(*high)};
    }

    void RunShader(int low, int high, int instance)
    {
        const Stage& stage = m_state.program->vertex;
        const auto read = [&](bool isPerInstance, const int* indices) {
            for (std::size_t i = 0; i < stage.attributes.size(); ++i)
                if (m_call.attributes[i].isPerInstance == isPerInstance)
                    ReadAttribute(m_call.attributes[i], stage.attributes[i], indices, m_shader.data());
        };
        int indices[LANES];
        std::ranges::fill(indices, instance);
        read(true, indices);
        m_scratch.vertices.resize(std::size_t(high - low + LANES) * std::size_t(m_vertexSize));
        for (int first = low; first <= high; first += LANES) {
            for (int lane = 0; lane < LANES; ++lane)
                indices[lane] = std::min(first + lane, high);
            read(false, indices);
            auto& shader = *static_cast<VertexStage*>(m_shader.data());
            shader.gl_VertexID = _mm256_cvtepi32_ps(_mm256_loadu_si256(reinterpret_cast<const __m256i*>(indices)));
            stage.run(m_shader.data());
            StoreVertices(shader.gl_Position,
                          &m_scratch.vertices[std::size_t(first - low) * std::size_t(m_vertexSize)]);
        }
    }

    void StoreVertices(const vec4& at, float* to)
    {
        const Float8 inverseW = 1 / at.w, limit = abs(at.w) * GUARD_BAND;
        const Float8 flags = Bit(at.x < -at.w, LEFT) + Bit(at.x > at.w, RIGHT) + Bit(at.y < -at.w, BELOW) +
                             Bit(at.y > at.w, ABOVE) + Bit(at.z < -at.w, NEAR) + Bit(at.z > at.w, FAR) +
                             Bit(at.w <= 0 || at.z < -at.w || abs(at.x) > limit || abs(at.y) > limit, CLIPPED);
        __m256 rows[LANES] = {at.x.v,
                              at.y.v,
                              at.z.v,
                              at.w.v,
                              ToPixels(at.x * inverseW, m_size[0]).v,
                              ToPixels(at.y * inverseW, m_size[1]).v,
                              (at.z * inverseW * .5 + .5).v,
                              flags.v};
        Transpose(rows);
        for (int lane = 0; lane < LANES; ++lane)
            _mm256_storeu_ps(to + lane * m_vertexSize, rows[lane]);
        const auto* const varyings = reinterpret_cast<const Float8*>(static_cast<const std::byte*>(m_shader.data()) +
                                                                     m_state.program->vertex.varyingsOffset);
        for (int part = 0; part < m_varyings; part += LANES) {
            for (int row = 0; row < LANES; ++row)
                rows[row] = part + row < m_varyings ? varyings[part + row].v : _mm256_setzero_ps();
            Transpose(rows);
            for (int lane = 0; lane < LANES; ++lane)
                _mm256_storeu_ps(to + lane * m_vertexSize + FIRST_VARYING + part, rows[lane]);
        }
    }

    static Float8 ToPixels(Float8 coordinate, float size) // in 1 / SUBPIXELS of a pixel
    {
        const float half = size * 0.5f * float(Triangle::SUBPIXELS);
        return _mm256_round_ps((coordinate * half + half).v, _MM_FROUND_TO_NEAREST_INT | _MM_FROUND_NO_EXC);
    }

    void Add(const float* const (&vertices)[3])
    {
        const int a = FlagsOf(vertices[0]), b = FlagsOf(vertices[1]), c = FlagsOf(vertices[2]);
        if (a & b & c & OUTSIDE)
            return;
        if ((a | b | c) & CLIPPED)
            return AddClipped(vertices);
        Emit(vertices[0], vertices[1], vertices[2]);
    }

    // Clips a triangle to the space in front of the camera and not too far to the sides, one plane at a time.
    void AddClipped(const float* const (&vertices)[3])
    {
        constexpr float PLANES[][4] = {
            {0, 0, 1, 1}, {1, 0, 0, GUARD_BAND}, {-1, 0, 0, GUARD_BAND}, {0, 1, 0, GUARD_BAND}, {0, -1, 0, GUARD_BAND}};
        std::vector<Vertex> polygon(3);
        for (std::size_t i = 0; i < 3; ++i)
            std::copy_n(vertices[i], FIRST_VARYING + m_varyings, polygon[i].begin());
        for (const auto& plane : PLANES)
            polygon = Clip(polygon, plane);
        for (Vertex& vertex : polygon) {
            const auto pixels = [&vertex](int part, float size) {
                const float half = size * 0.5f * float(Triangle::SUBPIXELS);
                return std::nearbyint(vertex[std::size_t(part)] / vertex[W] * half + half);
            };
            if (vertex[W] <= 0)
                return;
            vertex[PIXEL_X] = pixels(X, m_size[0]);
            vertex[PIXEL_Y] = pixels(Y, m_size[1]);
            vertex[DEPTH] = vertex[Z] / vertex[W] * 0.5f + 0.5f;
        }
        for (std::size_t i = 2; i < polygon.size(); ++i)
            Emit(polygon[0].data(), polygon[i - 1].data(), polygon[i].data());
    }

    std::vector<Vertex> Clip(const std::vector<Vertex>& polygon, const float (&plane)[4]) const
    {
        const auto inside = [&plane](const Vertex& vertex) {
            return plane[0] * vertex[X] + plane[1] * vertex[Y] + plane[2] * vertex[Z] + plane[3] * vertex[W];
        };
        std::vector<Vertex> rest;
        for (std::size_t i = 0; i < polygon.size(); ++i) {
            const Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
            const float a = inside(from), b = inside(to);
            if (a >= 0)
                rest.push_back(from);
            if ((a < 0) != (b < 0)) {
                Vertex& vertex = rest.emplace_back();
                for (std::size_t part = 0; part < std::size_t(FIRST_VARYING + m_varyings); ++part)
                    vertex[part] = from[part] + (to[part] - from[part]) * (a / (a - b));
            }
        }
        return rest;
    }

    void Emit(const float* a, const float* b, const float* c)
    {
        float abX = b[PIXEL_X] - a[PIXEL_X], abY = b[PIXEL_Y] - a[PIXEL_Y], acX = c[PIXEL_X] - a[PIXEL_X],
              acY = c[PIXEL_Y] - a[PIXEL_Y];
        double area = double(abX) * double(acY) - double(abY) * double(acX);
        const bool isBackFace = area < 0;
        if (area == 0 || (isBackFace && m_state.cullsBackFaces))
            return;
        if (isBackFace) {
            std::swap(b, c);
            std::swap(abX, acX);
            std::swap(abY, acY);
            area = -area;
        }
        const Box box = BoundsOf(a, b, c);
        if (box.isEmpty())
            return;
        const float scale = float(Triangle::SUBPIXELS / area), abDepth = b[DEPTH] - a[DEPTH],
                    acDepth = c[DEPTH] - a[DEPTH];
        const Triangle triangle{.x = {int(a[PIXEL_X]), int(b[PIXEL_X]), int(c[PIXEL_X])},
                                .y = {int(a[PIXEL_Y]), int(b[PIXEL_Y]), int(c[PIXEL_Y])},
                                .depth = a[DEPTH],
                                .depthPerColumn = (abDepth * acY - acDepth * abY) * scale,
                                .depthPerRow = (acDepth * abX - abDepth * acX) * scale,
                                .isBackFace = isBackFace,
                                .weights = {a[PIXEL_X] / Triangle::SUBPIXELS - 0.5f,
                                            a[PIXEL_Y] / Triangle::SUBPIXELS - 0.5f, acY * scale, -acX * scale,
                                            -abY * scale, abX * scale, a[W] / b[W], a[W] / c[W]}};
        StoreTriangle(triangle, a + FIRST_VARYING, b + FIRST_VARYING, c + FIRST_VARYING);
        AddToTiles(box);
    }

    // The pixels whose centres may be inside the triangle.
    Box BoundsOf(const float* a, const float* b, const float* c) const
    {
        const auto from = [](float x, float y, float z) {
            return (int(std::min({x, y, z})) + Triangle::SUBPIXELS / 2 - 1) >> 4;
        };
        const auto to = [](float x, float y, float z) {
            return ((int(std::max({x, y, z})) - Triangle::SUBPIXELS / 2) >> 4) + 1;
        };
        return Box{from(a[PIXEL_X], b[PIXEL_X], c[PIXEL_X]), from(a[PIXEL_Y], b[PIXEL_Y], c[PIXEL_Y]),
                   to(a[PIXEL_X], b[PIXEL_X], c[PIXEL_X]), to(a[PIXEL_Y], b[PIXEL_Y], c[PIXEL_Y])}
            .clippedTo(m_scissor);
    }

    void StoreTriangle(const Triangle& triangle, const float* a, const float* b, const float* c)
    {
        const std::size_t at = m_scratch.triangles.size();
        m_scratch.triangles.resize(at + std::size_t(m_chunk.stride));
        std::memcpy(&m_scratch.triangles[at], &triangle, sizeof triangle);
        float* const varyings = reinterpret_cast<float*>(&m_scratch.triangles[at] + sizeof triangle);
        for (int i = 0; i < m_varyings; ++i) {
            varyings[i] = a[i];
            varyings[m_varyings + i] = b[i] - a[i];
            varyings[2 * m_varyings + i] = c[i] - a[i];
        }
    }

    void AddToTiles(const Box& box)
    {
        const std::uint32_t number = std::uint32_t(m_count++);
        for (int row = box.bottom / Grid::TILE; row <= (box.top - 1) / Grid::TILE; ++row)
            for (int column = box.left / Grid::TILE; column <= (box.right - 1) / Grid::TILE; ++column) {
                const std::uint32_t tile = std::uint32_t(row * m_grid.columns + column);
                m_scratch.tileEntries.push_back(tile << 16 | number);
                ++m_scratch.tileEnds[tile + 1];
            }
    }

    void Finish(Arena& arena)
    {
        constexpr std::size_t PADDING = 64; // bytes that may be read beyond the last triangle
        std::byte* const triangles = arena.Allocate<std::byte>(m_scratch.triangles.size() + PADDING);
        std::ranges::copy(m_scratch.triangles, triangles);
        m_chunk.triangles = triangles;
        std::uint32_t* const begins = arena.Allocate<std::uint32_t>(m_scratch.tileEnds.size());
        for (std::size_t tile = 1; tile < m_scratch.tileEnds.size(); ++tile)
            m_scratch.tileEnds[tile] += m_scratch.tileEnds[tile - 1];
        std::ranges::copy(m_scratch.tileEnds, begins);
        std::uint16_t* const numbers = arena.Allocate<std::uint16_t>(m_scratch.tileEntries.size());
        for (const std::uint32_t entry : m_scratch.tileEntries)
            numbers[m_scratch.tileEnds[entry >> 16]++] = std::uint16_t(entry);
        m_chunk.tileBegins = begins;
        m_chunk.triangleNumbers = numbers;
    }

    static thread_local Scratch m_scratch;
    Chunk& m_chunk;
    const DrawCall& m_call;
    const PipelineState& m_state;
    const Grid& m_grid;
    const float m_size[2];
    const Box m_scissor;
    ShaderInstance m_shader;
    const int m_varyings, m_vertexSize;
    int m_count = 0;
};
thread_local Scratch TriangleBuilder::m_scratch;
} // namespace

void MakeTriangles(Chunk& chunk, const Grid& grid, const Target& target, Arena& arena)
{
    TriangleBuilder(chunk, grid, target).Run(arena);
}
} // namespace engine::softgl
#endif
