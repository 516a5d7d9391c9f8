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
constexpr int HEAD = 8; // values of a vertex before those that it passes to the pixels
enum Part { X, Y, Z, W, RIGHT, UP, DEPTH, FLAGS };
enum Flag { LEFT = 1, BEYOND = 2, BELOW = 4, ABOVE = 8, NEAR = 16, FAR = 32, OUTSIDE = 63, CUT = 64 };
constexpr float WIDEST = 8; // in halves of the target; triangles that reach further out are clipped first

using Corner = std::array<float, HEAD + MAX_VARYINGS>;

int FlagsOf(const float* corner) { return int(corner[FLAGS]); }

// Memory that each thread reuses.
struct Scratch {
    std::vector<float> corners;
    std::vector<std::byte> made;
    std::vector<std::uint32_t> places; // triangles by tile: tile, number
    std::vector<std::uint32_t> ends;
};

template <class T> void Read(const Source& source, const int* indices, Wide* to)
{
    const float share =
        source.isShare ? 1.0f / float(std::is_signed_v<T> ? (1 << (sizeof(T) * 8 - 1)) - 1 : (1 << (sizeof(T) * 8)) - 1)
                       : 1.0f;
    alignas(32) float values[4][LANES];
    for (int lane = 0; lane < LANES; ++lane) {
        T parts[4];
        std::memcpy(parts, source.first + std::ptrdiff_t(indices[lane]) * source.stride,
                    sizeof(T) * std::size_t(source.count));
        for (int part = 0; part < source.count; ++part)
            values[part][lane] = float(parts[part]);
    }
    for (int part = 0; part < source.count; ++part)
        to[part] = Wide(_mm256_load_ps(values[part])) * share;
}

void ReadFloats(const Source& source, const int* indices, Wide* to)
{
    for (int part = 0; part < source.count; ++part) {
        alignas(32) float values[LANES];
        for (int lane = 0; lane < LANES; ++lane)
            std::memcpy(&values[lane], source.first + std::ptrdiff_t(indices[lane]) * source.stride + part * 4, 4);
        to[part] = _mm256_load_ps(values);
    }
}

// Missing components are 0, 0, 0, 1.
void ReadAttribute(const Source& source, const Stage::Attribute& attribute, const int* indices, void* object)
{
    Wide* const to = reinterpret_cast<Wide*>(static_cast<std::byte*>(object) + attribute.offset);
    for (int part = source.count; part < attribute.count; ++part)
        to[part] = part == 3 ? 1 : 0;
    Source known = source;
    known.count = std::min(source.count, attribute.count);
    switch (source.kind) {
    case Source::Kind::None: break;
    case Source::Kind::Float: return ReadFloats(known, indices, to);
    case Source::Kind::Short: return Read<std::int16_t>(known, indices, to);
    case Source::Kind::UnsignedShort: return Read<std::uint16_t>(known, indices, to);
    case Source::Kind::Byte: return Read<std::int8_t>(known, indices, to);
    case Source::Kind::UnsignedByte: return Read<std::uint8_t>(known, indices, to);
    }
}

Wide Bit(Mask mask, int flag) { return mix(0, flag, mask); }

class TriangleBuilder {
public:
    TriangleBuilder(Chunk& chunk, const Grid& grid, const Target& target)
        : m_chunk(chunk), m_draw(*chunk.draw), m_state(*m_draw.state),
          m_grid(grid), m_size{float(target.box().right), float(target.box().top)},
          m_limits(m_state.box.within(target.box())), m_object(m_state.vertex), m_between(m_state.program->between),
          m_length(HEAD + (m_between + LANES - 1) / LANES * LANES)
    {
        m_chunk.stride = int(sizeof(Triangle)) + 3 * m_between * 4;
        m_scratch.made.clear();
        m_scratch.places.clear();
        m_scratch.ends.assign(std::size_t(grid.tiles()) + 1, 0);
    }

    void Run(Heap& heap)
    {
        const auto [low, high] = Range();
        for (int i = 0; i < m_chunk.instances; ++i) {
            Shade(low, high, m_chunk.instance + i);
            for (int corner = 0; corner < m_chunk.count; corner += 3) {
                const float* corners[3];
                for (int k = 0; k < 3; ++k)
                    corners[k] = &m_scratch.corners[std::size_t(Index(corner + k) - low) * std::size_t(m_length)];
                Add(corners);
            }
        }
        Keep(heap);
    }
private:
    int Index(int corner) const
    {
        const int place = m_chunk.first + corner;
        return m_draw.indices ? int(m_draw.indices[place]) : place;
    }

    std::pair<int, int> Range() const
    {
        if (!m_draw.indices)
            return {m_chunk.first, m_chunk.first + m_chunk.count - 1};
        const auto [low, high] =
            std::minmax_element(m_draw.indices + m_chunk.first, m_draw.indices + m_chunk.first + m_chunk.count);
        return {int(*low), int(*high)};
    }

    void Shade(int low, int high, int instance)
    {
        const Stage& stage = m_state.program->vertex;
        const auto read = [&](bool isPerInstance, const int* indices) {
            for (std::size_t i = 0; i < stage.attributes.size(); ++i)
                if (m_draw.sources[i].isPerInstance == isPerInstance)
                    ReadAttribute(m_draw.sources[i], stage.attributes[i], indices, m_object.data());
        };
        int indices[LANES];
        std::ranges::fill(indices, instance);
        read(true, indices);
        m_scratch.corners.resize(std::size_t(high - low + LANES) * std::size_t(m_length));
        for (int first = low; first <= high; first += LANES) {
            for (int lane = 0; lane < LANES; ++lane)
                indices[lane] = std::min(first + lane, high);
            read(false, indices);
            auto& corners = *static_cast<VertexStage*>(m_object.data());
            corners.gl_VertexID = _mm256_cvtepi32_ps(_mm256_loadu_si256(reinterpret_cast<const __m256i*>(indices)));
            stage.run(m_object.data());
            Store(corners.gl_Position, &m_scratch.corners[std::size_t(first - low) * std::size_t(m_length)]);
        }
    }

    void Store(const vec4& at, float* to)
    {
        const Wide share = 1 / at.w, widest = abs(at.w) * WIDEST;
        const Wide flags = Bit(at.x < -at.w, LEFT) + Bit(at.x > at.w, BEYOND) + Bit(at.y < -at.w, BELOW) +
                           Bit(at.y > at.w, ABOVE) + Bit(at.z < -at.w, NEAR) + Bit(at.z > at.w, FAR) +
                           Bit(at.w <= 0 || at.z < -at.w || abs(at.x) > widest || abs(at.y) > widest, CUT);
        __m256 rows[LANES] = {at.x.v,
                              at.y.v,
                              at.z.v,
                              at.w.v,
                              InPixels(at.x * share, m_size[0]).v,
                              InPixels(at.y * share, m_size[1]).v,
                              (at.z * share * .5 + .5).v,
                              flags.v};
        Transpose(rows);
        for (int lane = 0; lane < LANES; ++lane)
            _mm256_storeu_ps(to + lane * m_length, rows[lane]);
        const auto* const between = reinterpret_cast<const Wide*>(static_cast<const std::byte*>(m_object.data()) +
                                                                  m_state.program->vertex.between);
        for (int part = 0; part < m_between; part += LANES) {
            for (int row = 0; row < LANES; ++row)
                rows[row] = part + row < m_between ? between[part + row].v : _mm256_setzero_ps();
            Transpose(rows);
            for (int lane = 0; lane < LANES; ++lane)
                _mm256_storeu_ps(to + lane * m_length + HEAD + part, rows[lane]);
        }
    }

    static Wide InPixels(Wide place, float size) // in 1 / FINE of a pixel
    {
        const float half = size * 0.5f * float(Triangle::FINE);
        return _mm256_round_ps((place * half + half).v, _MM_FROUND_TO_NEAREST_INT | _MM_FROUND_NO_EXC);
    }

    void Add(const float* const (&corners)[3])
    {
        const int a = FlagsOf(corners[0]), b = FlagsOf(corners[1]), c = FlagsOf(corners[2]);
        if (a & b & c & OUTSIDE)
            return;
        if ((a | b | c) & CUT)
            return AddCut(corners);
        Emit(corners[0], corners[1], corners[2]);
    }

    // Clips a triangle to the space in front of the camera and not too far to the sides, one plane at a time.
    void AddCut(const float* const (&corners)[3])
    {
        constexpr float PLANES[][4] = {
            {0, 0, 1, 1}, {1, 0, 0, WIDEST}, {-1, 0, 0, WIDEST}, {0, 1, 0, WIDEST}, {0, -1, 0, WIDEST}};
        std::vector<Corner> shape(3);
        for (std::size_t i = 0; i < 3; ++i)
            std::copy_n(corners[i], HEAD + m_between, shape[i].begin());
        for (const auto& plane : PLANES)
            shape = Cut(shape, plane);
        for (Corner& corner : shape) {
            const auto pixels = [&corner](int part, float size) {
                const float half = size * 0.5f * float(Triangle::FINE);
                return std::nearbyint(corner[std::size_t(part)] / corner[W] * half + half);
            };
            if (corner[W] <= 0)
                return;
            corner[RIGHT] = pixels(X, m_size[0]);
            corner[UP] = pixels(Y, m_size[1]);
            corner[DEPTH] = corner[Z] / corner[W] * 0.5f + 0.5f;
        }
        for (std::size_t i = 2; i < shape.size(); ++i)
            Emit(shape[0].data(), shape[i - 1].data(), shape[i].data());
    }

    std::vector<Corner> Cut(const std::vector<Corner>& shape, const float (&plane)[4]) const
    {
        const auto inside = [&plane](const Corner& corner) {
            return plane[0] * corner[X] + plane[1] * corner[Y] + plane[2] * corner[Z] + plane[3] * corner[W];
        };
        std::vector<Corner> rest;
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const Corner &from = shape[i], &to = shape[(i + 1) % shape.size()];
            const float a = inside(from), b = inside(to);
            if (a >= 0)
                rest.push_back(from);
            if ((a < 0) != (b < 0)) {
                Corner& corner = rest.emplace_back();
                for (std::size_t part = 0; part < std::size_t(HEAD + m_between); ++part)
                    corner[part] = from[part] + (to[part] - from[part]) * (a / (a - b));
            }
        }
        return rest;
    }

    void Emit(const float* a, const float* b, const float* c)
    {
        float right = b[RIGHT] - a[RIGHT], up = b[UP] - a[UP], farRight = c[RIGHT] - a[RIGHT], farUp = c[UP] - a[UP];
        double area = double(right) * double(farUp) - double(up) * double(farRight);
        const bool isBack = area < 0;
        if (area == 0 || (isBack && m_state.culls))
            return;
        if (isBack) {
            std::swap(b, c);
            std::swap(right, farRight);
            std::swap(up, farUp);
            area = -area;
        }
        const Box box = Covered(a, b, c);
        if (box.isEmpty())
            return;
        const float share = float(Triangle::FINE / area), second = b[DEPTH] - a[DEPTH], third = c[DEPTH] - a[DEPTH];
        const Triangle triangle{.x = {int(a[RIGHT]), int(b[RIGHT]), int(c[RIGHT])},
                                .y = {int(a[UP]), int(b[UP]), int(c[UP])},
                                .depth = a[DEPTH],
                                .right = (second * farUp - third * up) * share,
                                .up = (third * right - second * farRight) * share,
                                .isBack = isBack,
                                .shape = {a[RIGHT] / Triangle::FINE - 0.5f, a[UP] / Triangle::FINE - 0.5f,
                                          farUp * share, -farRight * share, -up * share, right * share, a[W] / b[W],
                                          a[W] / c[W]}};
        Write(triangle, a + HEAD, b + HEAD, c + HEAD);
        Place(box);
    }

    // The pixels whose centres may be inside the triangle.
    Box Covered(const float* a, const float* b, const float* c) const
    {
        const auto from = [](float x, float y, float z) {
            return (int(std::min({x, y, z})) + Triangle::FINE / 2 - 1) >> 4;
        };
        const auto to = [](float x, float y, float z) {
            return ((int(std::max({x, y, z})) - Triangle::FINE / 2) >> 4) + 1;
        };
        return Box{from(a[RIGHT], b[RIGHT], c[RIGHT]), from(a[UP], b[UP], c[UP]), to(a[RIGHT], b[RIGHT], c[RIGHT]),
                   to(a[UP], b[UP], c[UP])}
            .within(m_limits);
    }

    void Write(const Triangle& triangle, const float* a, const float* b, const float* c)
    {
        const std::size_t at = m_scratch.made.size();
        m_scratch.made.resize(at + std::size_t(m_chunk.stride));
        std::memcpy(&m_scratch.made[at], &triangle, sizeof triangle);
        float* const between = reinterpret_cast<float*>(&m_scratch.made[at] + sizeof triangle);
        for (int i = 0; i < m_between; ++i) {
            between[i] = a[i];
            between[m_between + i] = b[i] - a[i];
            between[2 * m_between + i] = c[i] - a[i];
        }
    }

    void Place(const Box& box)
    {
        const std::uint32_t number = std::uint32_t(m_count++);
        for (int row = box.bottom / Grid::TILE; row <= (box.top - 1) / Grid::TILE; ++row)
            for (int column = box.left / Grid::TILE; column <= (box.right - 1) / Grid::TILE; ++column) {
                const std::uint32_t tile = std::uint32_t(row * m_grid.columns + column);
                m_scratch.places.push_back(tile << 16 | number);
                ++m_scratch.ends[tile + 1];
            }
    }

    void Keep(Heap& heap)
    {
        constexpr std::size_t BEHIND = 64; // bytes that may be read beyond the last triangle
        std::byte* const triangles = heap.Take<std::byte>(m_scratch.made.size() + BEHIND);
        std::ranges::copy(m_scratch.made, triangles);
        m_chunk.triangles = triangles;
        std::uint32_t* const begins = heap.Take<std::uint32_t>(m_scratch.ends.size());
        for (std::size_t tile = 1; tile < m_scratch.ends.size(); ++tile)
            m_scratch.ends[tile] += m_scratch.ends[tile - 1];
        std::ranges::copy(m_scratch.ends, begins);
        std::uint16_t* const members = heap.Take<std::uint16_t>(m_scratch.places.size());
        for (const std::uint32_t place : m_scratch.places)
            members[m_scratch.ends[place >> 16]++] = std::uint16_t(place);
        m_chunk.begins = begins;
        m_chunk.members = members;
    }

    static thread_local Scratch m_scratch;
    Chunk& m_chunk;
    const Draw& m_draw;
    const State& m_state;
    const Grid& m_grid;
    const float m_size[2];
    const Box m_limits;
    Object m_object;
    const int m_between, m_length;
    int m_count = 0;
};
thread_local Scratch TriangleBuilder::m_scratch;
} // namespace

void MakeTriangles(Chunk& chunk, const Grid& grid, const Target& target, Heap& heap)
{
    TriangleBuilder(chunk, grid, target).Run(heap);
}
} // namespace engine::softgl
#endif
