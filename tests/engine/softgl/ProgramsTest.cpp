#include "engine/softgl/Program.h"

#ifdef __x86_64__
#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <memory>
#include <new>
#include <type_traits>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#pragma GCC push_options
#pragma GCC target("avx2,fma")
#include "engine/softgl/Samplers.h"

namespace engine::softgl {
namespace {
using Eight = std::array<float, LANES>;

// Samples a texture at eight places, like GLSL's texture(), and returns the values channel by channel.
template <class Sampler>
void Read(const BoundTexture& source, const Eight& x, const Eight& y, std::array<Eight, 4>& found)
{
    const vec4 texel = texture(Sampler{source}, vec2(_mm256_loadu_ps(x.data()), _mm256_loadu_ps(y.data())));
    std::memcpy(&found, &texel, sizeof found);
}
void Compare(const BoundTexture& source, const Eight& x, const Eight& y, float reference, Eight& found)
{
    const Float8 lit =
        texture(sampler2DShadow{source}, vec3(_mm256_loadu_ps(x.data()), _mm256_loadu_ps(y.data()), reference));
    _mm256_storeu_ps(found.data(), lit.v);
}
void Curves(const Eight& x, Eight& sines, Eight& powers)
{
    _mm256_storeu_ps(sines.data(), sin(Float8(_mm256_loadu_ps(x.data()))).v);
    _mm256_storeu_ps(powers.data(), exp(Float8(_mm256_loadu_ps(x.data()))).v);
}
} // namespace
} // namespace engine::softgl
#pragma GCC pop_options

namespace engine::softgl {
namespace {
constexpr int WIDTH = 5, HEIGHT = 3;
constexpr Eight X = {0.5f, 0.02f, 0.97f, -0.3f, 1.46f, 0.31f, 0.7f, 0.9999f},
                Y = {0.5f, 0.9f, 0.05f, 1.2f, -2.4f, 0.66f, 0, 1};

template <class Value> std::unique_ptr<Surface> Noise(Format format)
{
    auto surface = std::make_unique<Surface>(format, WIDTH, HEIGHT);
    const std::size_t bytes = WIDTH * HEIGHT * Surface::SIZES[int(format)];
    auto* const values = surface->row<Value>(0);
    for (std::size_t i = 0; i < bytes / sizeof(Value); ++i)
        values[i] = Value(std::is_same_v<Value, float> ? double(i * 7 % 13) / 13 : double(i * 89 % 256));
    return surface;
}

// Scalar reference implementation of texture filtering.
template <class Texel> float Filtered(float x, float y, bool repeats, Texel texel)
{
    const float across = x * WIDTH - 0.5f, up = y * HEIGHT - 0.5f;
    const int left = int(std::floor(across)), low = int(std::floor(up));
    const auto at = [&](int column, int row) {
        return repeats ? texel((column % WIDTH + WIDTH) % WIDTH, (row % HEIGHT + HEIGHT) % HEIGHT)
                       : texel(std::clamp(column, 0, WIDTH - 1), std::clamp(row, 0, HEIGHT - 1));
    };
    return std::lerp(std::lerp(at(left, low), at(left + 1, low), across - float(left)),
                     std::lerp(at(left, low + 1), at(left + 1, low + 1), across - float(left)), up - float(low));
}

bool CanRun() { return FindProgram("flat things"); }

// The memory of one shader stage, with access to its parts by name.
class StageRunner {
public:
    explicit StageRunner(const Stage& stage) : m_stage(stage), m_memory(stage.size / sizeof(Line) + 1)
    {
        m_stage.make(m_memory.data());
    }
    void Set(std::size_t offset, const std::vector<float>& values) // the same value for all lanes
    {
        for (const float value : values) {
            std::fill_n(numbers(offset), LANES, value);
            offset += LANES * sizeof(float);
        }
    }
    void Set(std::string_view uniform, const std::vector<float>& values) { Set(Find(uniform).offset, values); }
    void Set(std::string_view uniform, const BoundTexture& source)
    {
        new (bytes() + Find(uniform).offset) BoundTexture(source);
    }
    float* numbers(std::size_t offset) { return reinterpret_cast<float*>(bytes() + offset); }
    void Run() { m_stage.run(m_memory.data()); }
private:
    struct alignas(32) Line {
        std::byte bytes[32];
    };
    std::byte* bytes() { return m_memory.data()->bytes; }
    const Stage::Uniform& Find(std::string_view name) const
    {
        return *std::ranges::find(m_stage.uniforms, name, &Stage::Uniform::name);
    }

    const Stage& m_stage;
    std::vector<Line> m_memory;
};
} // namespace

TEST(Programs, TextureSamplingMatchesTheReference)
{
    if (!CanRun())
        GTEST_SKIP() << "needs a processor with AVX2 and FMA";
    const auto colours = Noise<std::uint8_t>(Format::Rgba), greys = Noise<std::uint8_t>(Format::Grey),
               pairs = Noise<std::uint8_t>(Format::GreyAndGreen), depths = Noise<float>(Format::Depth);
    for (const bool repeats : {false, true}) {
        std::array<Eight, 4> colour, grey, pair, depth;
        Eight lit;
        Read<sampler2D>({colours.get(), true, repeats}, X, Y, colour);
        Read<sampler2DGrey>({greys.get(), true, repeats}, X, Y, grey);
        Read<sampler2DGreyAndGreen>({pairs.get(), true, repeats}, X, Y, pair);
        Read<sampler2DDepth>({depths.get(), false, repeats}, X, Y, depth);
        Compare({depths.get(), true, repeats}, X, Y, 0.5f, lit);
        for (std::size_t i = 0; i < LANES; ++i) {
            const auto expect = [&](float found, const Surface& from, int bytes, int channel) {
                EXPECT_NEAR(
                    found,
                    Filtered(X[i], Y[i], repeats,
                             [&](int x, int y) { return float(from.row<std::uint8_t>(y)[x * bytes + channel]) / 255; }),
                    1e-4f)
                    << "channel " << channel << " of " << bytes << " at " << X[i] << ", " << Y[i];
            };
            for (int channel = 0; channel < 4; ++channel)
                expect(colour[std::size_t(channel)][i], *colours, 4, channel);
            expect(grey[0][i], *greys, 1, 0);
            expect(pair[0][i], *pairs, 2, 0);
            expect(pair[1][i], *pairs, 2, 1);
            EXPECT_NEAR(lit[i],
                        Filtered(X[i], Y[i], repeats,
                                 [&](int x, int y) { return depths->row<float>(y)[x] >= 0.5f ? 1.0f : 0.0f; }),
                        1e-4f);
            const auto nearest = [repeats](float at, int size) {
                return std::clamp(int(std::floor((repeats ? at - std::floor(at) : at) * float(size))), 0, size - 1);
            };
            EXPECT_EQ(depth[0][i], depths->row<float>(nearest(Y[i], HEIGHT))[nearest(X[i], WIDTH)]);
        }
    }
}

TEST(Programs, SamplingSurvivesInvalidCoordinates)
{
    if (!CanRun())
        GTEST_SKIP() << "needs a processor with AVX2 and FMA";
    const auto colours = Noise<std::uint8_t>(Format::Rgba);
    const Eight wild = {NAN, INFINITY, -INFINITY, 1e30f, -1e30f, 3e9f, -3e9f, 0};
    for (const bool repeats : {false, true}) {
        std::array<Eight, 4> found;
        Read<sampler2D>({colours.get(), true, repeats}, wild, wild, found);
        EXPECT_NEAR(found[1][7],
                    Filtered(0, 0, repeats,
                             [&](int x, int y) { return float(colours->row<std::uint8_t>(y)[x * 4 + 1]) / 255; }),
                    1e-4f);
    }
}

TEST(Programs, SineAndExponentialAreAccurate)
{
    if (!CanRun())
        GTEST_SKIP() << "needs a processor with AVX2 and FMA";
    const Eight angles = {0, 0.4f, 1.6f, 3, -2, -30, 7.7f, 12};
    Eight sines, powers;
    Curves(angles, sines, powers);
    for (std::size_t i = 0; i < LANES; ++i) {
        EXPECT_NEAR(sines[i], std::sin(angles[i]), 0.0015f) << angles[i];
        EXPECT_NEAR(powers[i] / std::exp(angles[i]), 1, 0.0003f) << angles[i];
    }
}

TEST(Programs, PassValuesFromVerticesToPixels)
{
    const Program* const program = FindProgram("flat things");
    if (!program)
        GTEST_SKIP() << "needs a processor with AVX2 and FMA";
    ASSERT_EQ(program->varyings, 6); // position on the texture, colour
    StageRunner vertices(program->vertex), pixels(program->fragment);
    const auto& attributes = program->vertex.attributes;
    vertices.Set("toClip", {2, 0, 0, 0, 0, 3, 0, 0, 0, 0, 4, 0, 10, 20, 30, 1}); // column by column
    vertices.Set(attributes[0].offset, {1, 2, 3});
    vertices.Set(attributes[1].offset, {0.25f, 0.5f});
    vertices.Set(attributes[2].offset, {1, 0.5f, 0.25f, 1});
    vertices.Run();
    const float place[] = {12, 26, 42, 1};
    for (std::size_t part = 0; part < 4; ++part)
        EXPECT_EQ(vertices.numbers(part * 32)[5], place[part]);

    const auto colours = Noise<std::uint8_t>(Format::Rgba);
    pixels.Set("picture", BoundTexture{colours.get()});
    std::copy_n(vertices.numbers(program->vertex.varyingsOffset), 6 * LANES,
                pixels.numbers(program->fragment.varyingsOffset));
    pixels.Run();
    const float green = Filtered(0.25f, 0.5f, false,
                                 [&](int x, int y) { return float(colours->row<std::uint8_t>(y)[x * 4 + 1]) / 255; });
    EXPECT_NEAR(pixels.numbers(program->fragment.resultOffset)[LANES + 3], green * 0.5f, 1e-4f);
}

TEST(Programs, DiscardPixelsOutsideTheClipRectangle)
{
    const Program* const program = FindProgram("ui ");
    if (!program)
        GTEST_SKIP() << "needs a processor with AVX2 and FMA";
    ASSERT_TRUE(program->discards);
    const auto colours = Noise<std::uint8_t>(Format::Rgba);
    StageRunner pixels(program->fragment);
    pixels.Set("page0", BoundTexture{colours.get()});
    // position, texture position, colour, edges; page 4: a separate texture
    pixels.Set(program->fragment.varyingsOffset, {0, 5, 0.5f, 0.5f, 1, 1, 1, 0.5f, 2, 0, 4, 10, 4});
    const float places[LANES] = {1.9f, 2, 3, 4, 4.1f, -9, 2.5f, 99};
    std::copy_n(places, LANES, pixels.numbers(program->fragment.varyingsOffset));
    auto& kept = reinterpret_cast<std::array<std::uint32_t, LANES>&>(*pixels.numbers(offsetof(FragmentStage, isKept)));
    kept.fill(~0u);
    kept[2] = 0; // which the renderer doesn't request
    pixels.Run();
    EXPECT_THAT(kept, testing::ElementsAre(0, ~0u, 0, ~0u, 0, 0, ~0u, 0));
    const std::uint8_t* const middle = colours->row<std::uint8_t>(1) + 2 * 4;
    EXPECT_NEAR(pixels.numbers(program->fragment.resultOffset)[1], float(middle[0]) / 255, 1e-4f);
    EXPECT_NEAR(pixels.numbers(program->fragment.resultOffset)[3 * LANES + 1], float(middle[3]) / 510, 1e-4f);
}

TEST(Programs, ShareOneInputLayoutAndReportAttributes)
{
    if (!CanRun())
        GTEST_SKIP() << "needs a processor with AVX2 and FMA";
    for (const char* const name : {"solid", "skin", "ground", "water", "belt", "flat", "simple solid", "simple belt"}) {
        const Program* const program = FindProgram(name);
        ASSERT_TRUE(program) << name;
        for (const Stage* const stage : {&program->vertex, &program->fragment}) {
            const auto block = std::ranges::find(stage->uniforms, "Inputs", &Stage::Uniform::name);
            ASSERT_NE(block, stage->uniforms.end()) << name;
            EXPECT_EQ(block->count, 52) << name; // struct PassInputs
        }
        EXPECT_EQ(program->vertex.attributes.size(), 8u) << name;
    }
    EXPECT_EQ(FindProgram("depth")->varyings, 0);
    EXPECT_EQ(FindProgram("depth")->vertex.attributes[7].count, 0) << "the depth program doesn't use colours";
    EXPECT_FALSE(FindProgram("unknown"));
}
} // namespace engine::softgl
#endif
