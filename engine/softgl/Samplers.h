/*
 * Reads textures for eight pixels at once, in the manner of the GLSL functions. For filtered
 * reads, TexelPairAt finds two neighbours per axis, TexelQuadAt loads the four texels around the
 * position, and Filter converts and blends them. Depths without comparison and texelFetch go
 * through ClampedTo and a single texel instead. Both paths compute byte offsets with OffsetOf and
 * load through Gather, so they rely on rows that follow each other without gaps.
 */
#pragma once
#include "engine/softgl/Glsl.h"

// The samplers of GLSL and the functions that read them. Each type has a fixed texel format, which saves checks at run
// time. Components that a program doesn't use aren't computed. Colours are filtered; plain depths and floats aren't.
namespace engine::softgl {
struct sampler2D : BoundTexture {
    static constexpr Format FORMAT = Format::Rgba;
};
struct sampler2DGrey : BoundTexture {
    static constexpr Format FORMAT = Format::Grey;
};
struct sampler2DGreyAndGreen : BoundTexture {
    static constexpr Format FORMAT = Format::GreyAndGreen;
};
struct sampler2DFloats : BoundTexture {
    static constexpr Format FORMAT = Format::Floats;
};
struct sampler2DDepth : BoundTexture {
    static constexpr Format FORMAT = Format::Depth;
};
struct sampler2DShadow : BoundTexture { // compares
    static constexpr Format FORMAT = Format::Depth;
};

// Loads four bytes at each of eight offsets, and the four bytes after them. Single loads are at least as fast as gather
// instructions, and sometimes much faster.
struct Gathered {
    __m256i first, second;
};
// Reads eight bytes per lane even if the texel is smaller, so the memory must be readable that far
// beyond the start of the last texel.
inline Gathered Gather(const std::byte* from, __m256i offsets)
{
    alignas(32) int laneOffsets[LANES];
    _mm256_store_si256(reinterpret_cast<__m256i*>(laneOffsets), offsets);
    const auto eightBytes = [&](int lane) {
        return _mm_loadl_epi64(reinterpret_cast<const __m128i*>(from + laneOffsets[lane]));
    };
    const auto fourLanes = [&](int a, int b) {
        return _mm256_castsi256_ps(_mm256_set_m128i(_mm_unpacklo_epi64(eightBytes(b), eightBytes(b + 1)),
                                                    _mm_unpacklo_epi64(eightBytes(a), eightBytes(a + 1))));
    };
    // Each half of a register is shuffled separately. Pairing lanes 0, 1, 4, 5 with 2, 3, 6, 7
    // therefore brings the results out in the order 0 to 7.
    const __m256 even = fourLanes(0, 4), odd = fourLanes(2, 6);
    return {_mm256_castps_si256(_mm256_shuffle_ps(even, odd, 0b10'00'10'00)),
            _mm256_castps_si256(_mm256_shuffle_ps(even, odd, 0b11'01'11'01))};
}

// With a width of 256 and four bytes per texel, x = 3 and y = 2 give (2 * 256 + 3) * 4 = 2060.
template <int BYTES> inline __m256i OffsetOf(const Surface& surface, __m256i x, __m256i y)
{
    return _mm256_mullo_epi32(_mm256_add_epi32(_mm256_mullo_epi32(y, _mm256_set1_epi32(surface.width())), x),
                              _mm256_set1_epi32(BYTES));
}
inline __m256i ToInt(Float8 a) { return _mm256_cvttps_epi32(a.v); }

// The two texels next to a position, and the weight of the second one. Invalid positions from outside a triangle also
// end up within the texture.
struct TexelPair {
    Float8 first, second, weight;
};
inline TexelPair TexelPairAt(Float8 coordinate, int size, const BoundTexture& texture)
{
    const Float8 texels = size, last = size - 1;
    TexelPair pair;
    if (texture.repeats) {
        // Texel centres lie at halves, hence the shift by 0.5. With 8 texels, a coordinate of 0.05
        // gives position -0.1 and before = -1, so texel 7 is blended with texel 0 at a weight of
        // 0.9.
        const Float8 position = max(fract(coordinate), 0) * texels - 0.5f, before = floor(position);
        pair = {mix(before, last, before < 0), mix(before + 1, 0, before >= last), position - before};
    } else {
        // At coordinate 1 with 8 texels, 7.5 is clamped to 7. Both texels are then 7 and the
        // weight is 0.
        const Float8 position = clamp(coordinate * texels - 0.5f, 0, last), before = floor(position);
        pair = {before, min(before + 1, last), position - before};
    }
    // Rounding the weight to 0 or 1 selects the nearer texel, so unfiltered textures can take the
    // same path.
    if (!texture.isLinear)
        pair.weight = floor(pair.weight + 0.5f);
    return pair;
}

// The four texels around a position, in their memory format, and the weights of the right and the upper ones.
struct TexelQuad {
    // In the order lower left, lower right, upper left, upper right.
    __m256i texels[4];
    Float8 weightX, weightY;
};
// Small texels have their right neighbour in the same four bytes, so a shift brings it down. Other
// texels remain above it, which is why ByteOf masks its result.
template <int BYTES> inline __m256i NextTexel(const Gathered& gathered)
{
    return BYTES < 4 ? _mm256_srli_epi32(gathered.first, BYTES * 8) : gathered.second;
}
template <int BYTES> inline TexelQuad TexelQuadAt(const BoundTexture& texture, const vec2& at)
{
    const Surface& surface = *texture.surface;
    const std::byte* const from = surface.row<std::byte>(0);
    const TexelPair x = TexelPairAt(at.x, surface.width(), texture), y = TexelPairAt(at.y, surface.height(), texture);
    const auto row = [&](Float8 column, Float8 line) {
        return Gather(from, OffsetOf<BYTES>(surface, ToInt(column), ToInt(line)));
    };
    // One load per row fetches both horizontal neighbours. At the right edge of a clamped texture
    // the second one isn't part of the row, but its weight is 0 there.
    const Gathered low = row(x.first, y.first), high = row(x.first, y.second);
    TexelQuad quad{{low.first, NextTexel<BYTES>(low), high.first, NextTexel<BYTES>(high)}, x.weight, y.weight};
    // The right neighbour is then at the start of the row instead of next in memory. Reloading it
    // for all lanes is correct, since x.second holds the right column for the others too.
    if (texture.repeats && x.second < x.first) { // some wrap around to the other side
        quad.texels[1] = row(x.second, y.first).first;
        quad.texels[3] = row(x.second, y.second).first;
    }
    return quad;
}

// Converts or compares each texel before blending, first along x and then along y.
template <class Read> inline Float8 Filter(const TexelQuad& quad, Read read)
{
    return mix(mix(read(quad.texels[0]), read(quad.texels[1]), quad.weightX),
               mix(read(quad.texels[2]), read(quad.texels[3]), quad.weightX), quad.weightY);
}

inline Float8 FloatOf(__m256i texel) { return _mm256_castsi256_ps(texel); }
inline Float8 ByteOf(__m256i texel, int number)
{
    return _mm256_cvtepi32_ps(_mm256_and_si256(_mm256_srli_epi32(texel, number * 8), _mm256_set1_epi32(255)));
}
// Scaling to the range 0 to 1 after blending takes one multiplication instead of four.
inline Float8 FilteredByte(const TexelQuad& quad, int number)
{
    return Filter(quad, [number](__m256i texel) { return ByteOf(texel, number); }) * (1 / 255.0f);
}

inline vec4 texture(const sampler2D& picture, const vec2& at)
{
    const TexelQuad quad = TexelQuadAt<4>(picture, at);
    return {FilteredByte(quad, 0), FilteredByte(quad, 1), FilteredByte(quad, 2), FilteredByte(quad, 3)};
}
inline vec4 texture(const sampler2DGreyAndGreen& picture, const vec2& at)
{
    const TexelQuad quad = TexelQuadAt<2>(picture, at);
    return {FilteredByte(quad, 0), FilteredByte(quad, 1), 0, 1};
}
inline vec4 texture(const sampler2DGrey& picture, const vec2& at)
{
    return {FilteredByte(TexelQuadAt<1>(picture, at), 0), 0, 0, 1};
}
inline Float8 texture(const sampler2DShadow& depths, const vec3& at)
{
    // Positions beyond the far end count as depth 1, so they still pass against a shadow map
    // cleared to 1.
    const Float8 reference = min(at.z, 1);
    // Blends the results of four comparisons, not the depths. With both weights at 0.5 and three
    // texels passing, the result is 0.75.
    return Filter(TexelQuadAt<4>(depths, vec2(at.x, at.y)),
                  [reference](__m256i depth) { return mix(0, 1, reference <= FloatOf(depth)); });
}
// The level is ignored because glTexStorage2D accepts just one.
inline vec4 textureLod(const sampler2D& picture, const vec2& at, Float8) { return texture(picture, at); }

inline ivec2 textureSize(const BoundTexture& texture, int)
{
    return {_mm256_set1_epi32(texture.surface->width()), _mm256_set1_epi32(texture.surface->height())};
}

inline __m256i ClampedBelow(__m256i a, int size)
{
    return _mm256_min_epi32(_mm256_max_epi32(a, _mm256_setzero_si256()), _mm256_set1_epi32(size - 1));
}
inline ivec2 ClampedTo(const Surface& surface, ivec2 at)
{
    return {ClampedBelow(at.x, surface.width()), ClampedBelow(at.y, surface.height())};
}

inline vec4 texture(const sampler2DDepth& depths, const vec2& at)
{
    // No shift by 0.5 here, as the texel that contains the position is wanted: with 8 texels, 0.99
    // gives 7.92 and thus texel 7. A coordinate of 1 gives 8, which ClampedTo brings back to 7.
    const vec2 position = (depths.repeats ? fract(at) : at) * vec2(textureSize(depths, 0));
    const ivec2 texel = ClampedTo(*depths.surface, ivec2(floor(position)));
    const Gathered found = Gather(depths.surface->row<std::byte>(0), OffsetOf<4>(*depths.surface, texel.x, texel.y));
    return {FloatOf(found.first), 0, 0, 1};
}

inline vec4 texelFetch(const sampler2D& picture, ivec2 at, int)
{
    // Coordinates outside the picture read the nearest texel at its edge.
    const ivec2 texel = ClampedTo(*picture.surface, at);
    const Gathered found = Gather(picture.surface->row<std::byte>(0), OffsetOf<4>(*picture.surface, texel.x, texel.y));
    return vec4(ByteOf(found.first, 0), ByteOf(found.first, 1), ByteOf(found.first, 2), ByteOf(found.first, 3)) *
           (1 / 255.0f);
}
inline vec4 texelFetch(const sampler2DFloats& picture, ivec2 at, int)
{
    const ivec2 texel = ClampedTo(*picture.surface, at);
    const __m256i offsets = OffsetOf<16>(*picture.surface, texel.x, texel.y);
    const std::byte* const from = picture.surface->row<std::byte>(0);
    // A texel has 16 bytes and Gather loads eight, so the second call starts at the third
    // component.
    const Gathered front = Gather(from, offsets), back = Gather(from + 8, offsets);
    return {FloatOf(front.first), FloatOf(front.second), FloatOf(back.first), FloatOf(back.second)};
}
} // namespace engine::softgl
