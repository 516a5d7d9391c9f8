#pragma once
#include "engine/softgl/Glsl.h"

// The samplers of GLSL and the functions that read them. Each type has a fixed texel format, which saves checks at run
// time. Components that a program doesn't use aren't computed. Colours are filtered; plain depths and floats aren't.
namespace engine::softgl {
struct sampler2D : Reader {
    static constexpr Format FORMAT = Format::Rgba;
};
struct sampler2DGrey : Reader {
    static constexpr Format FORMAT = Format::Grey;
};
struct sampler2DGreyAndGreen : Reader {
    static constexpr Format FORMAT = Format::GreyAndGreen;
};
struct sampler2DFloats : Reader {
    static constexpr Format FORMAT = Format::Floats;
};
struct sampler2DDepth : Reader {
    static constexpr Format FORMAT = Format::Depth;
};
struct sampler2DShadow : Reader { // compares
    static constexpr Format FORMAT = Format::Depth;
};

// Loads four bytes at each of eight offsets, and the four bytes after them. Single loads are at least as fast as gather
// instructions, and sometimes much faster.
struct Words {
    __m256i first, second;
};
inline Words Load(const std::byte* from, __m256i offsets)
{
    alignas(32) int places[LANES];
    _mm256_store_si256(reinterpret_cast<__m256i*>(places), offsets);
    const auto eightBytes = [&](int lane) {
        return _mm_loadl_epi64(reinterpret_cast<const __m128i*>(from + places[lane]));
    };
    const auto fourLanes = [&](int a, int b) {
        return _mm256_castsi256_ps(_mm256_set_m128i(_mm_unpacklo_epi64(eightBytes(b), eightBytes(b + 1)),
                                                    _mm_unpacklo_epi64(eightBytes(a), eightBytes(a + 1))));
    };
    const __m256 even = fourLanes(0, 4), odd = fourLanes(2, 6);
    return {_mm256_castps_si256(_mm256_shuffle_ps(even, odd, 0b10'00'10'00)),
            _mm256_castps_si256(_mm256_shuffle_ps(even, odd, 0b11'01'11'01))};
}

template <int BYTES> inline __m256i OffsetOf(const Surface& surface, __m256i x, __m256i y)
{
    return _mm256_mullo_epi32(_mm256_add_epi32(_mm256_mullo_epi32(y, _mm256_set1_epi32(surface.width())), x),
                              _mm256_set1_epi32(BYTES));
}
inline __m256i Whole(Wide a) { return _mm256_cvttps_epi32(a.v); }

// The two texels next to a position, and the weight of the second one. Invalid positions from outside a triangle also
// end up within the texture.
struct Neighbours {
    Wide first, second, share;
};
inline Neighbours Around(Wide place, int size, const Reader& reader)
{
    const Wide all = size, last = size - 1;
    Neighbours found;
    if (reader.repeats) {
        const Wide way = max(fract(place), 0) * all - 0.5f, before = floor(way);
        found = {mix(before, last, before < 0), mix(before + 1, 0, before >= last), way - before};
    } else {
        const Wide way = clamp(place * all - 0.5f, 0, last), before = floor(way);
        found = {before, min(before + 1, last), way - before};
    }
    if (!reader.isLinear)
        found.share = floor(found.share + 0.5f);
    return found;
}

// The four texels around a position, in their memory format, and the weights of the right and the upper ones.
struct Square {
    __m256i texels[4];
    Wide right, up;
};
template <int BYTES> inline __m256i NextOf(const Words& words)
{
    return BYTES < 4 ? _mm256_srli_epi32(words.first, BYTES * 8) : words.second;
}
template <int BYTES> inline Square SquareAround(const Reader& reader, const vec2& at)
{
    const Surface& surface = *reader.surface;
    const std::byte* const from = surface.row<std::byte>(0);
    const Neighbours x = Around(at.x, surface.width(), reader), y = Around(at.y, surface.height(), reader);
    const auto row = [&](Wide column, Wide line) {
        return Load(from, OffsetOf<BYTES>(surface, Whole(column), Whole(line)));
    };
    const Words low = row(x.first, y.first), high = row(x.first, y.second);
    Square square{{low.first, NextOf<BYTES>(low), high.first, NextOf<BYTES>(high)}, x.share, y.share};
    if (reader.repeats && x.second < x.first) { // some wrap around to the other side
        square.texels[1] = row(x.second, y.first).first;
        square.texels[3] = row(x.second, y.second).first;
    }
    return square;
}

template <class Read> inline Wide Filter(const Square& square, Read read)
{
    return mix(mix(read(square.texels[0]), read(square.texels[1]), square.right),
               mix(read(square.texels[2]), read(square.texels[3]), square.right), square.up);
}

inline Wide FloatOf(__m256i texel) { return _mm256_castsi256_ps(texel); }
inline Wide ByteOf(__m256i texel, int number)
{
    return _mm256_cvtepi32_ps(_mm256_and_si256(_mm256_srli_epi32(texel, number * 8), _mm256_set1_epi32(255)));
}
inline Wide FilteredByte(const Square& square, int number)
{
    return Filter(square, [number](__m256i texel) { return ByteOf(texel, number); }) * (1 / 255.0f);
}

inline vec4 texture(const sampler2D& picture, const vec2& at)
{
    const Square square = SquareAround<4>(picture, at);
    return {FilteredByte(square, 0), FilteredByte(square, 1), FilteredByte(square, 2), FilteredByte(square, 3)};
}
inline vec4 texture(const sampler2DGreyAndGreen& picture, const vec2& at)
{
    const Square square = SquareAround<2>(picture, at);
    return {FilteredByte(square, 0), FilteredByte(square, 1), 0, 1};
}
inline vec4 texture(const sampler2DGrey& picture, const vec2& at)
{
    return {FilteredByte(SquareAround<1>(picture, at), 0), 0, 0, 1};
}
inline Wide texture(const sampler2DShadow& depths, const vec3& at)
{
    const Wide reference = min(at.z, 1);
    return Filter(SquareAround<4>(depths, vec2(at.x, at.y)),
                  [reference](__m256i depth) { return mix(0, 1, reference <= FloatOf(depth)); });
}
inline vec4 textureLod(const sampler2D& picture, const vec2& at, Wide) { return texture(picture, at); }

inline ivec2 textureSize(const Reader& reader, int)
{
    return {_mm256_set1_epi32(reader.surface->width()), _mm256_set1_epi32(reader.surface->height())};
}

inline __m256i Below(__m256i a, int size)
{
    return _mm256_min_epi32(_mm256_max_epi32(a, _mm256_setzero_si256()), _mm256_set1_epi32(size - 1));
}
inline ivec2 Within(const Surface& surface, ivec2 at)
{
    return {Below(at.x, surface.width()), Below(at.y, surface.height())};
}

inline vec4 texture(const sampler2DDepth& depths, const vec2& at)
{
    const vec2 place = (depths.repeats ? fract(at) : at) * vec2(textureSize(depths, 0));
    const ivec2 texel = Within(*depths.surface, ivec2(floor(place)));
    const Words found = Load(depths.surface->row<std::byte>(0), OffsetOf<4>(*depths.surface, texel.x, texel.y));
    return {FloatOf(found.first), 0, 0, 1};
}

inline vec4 texelFetch(const sampler2D& picture, ivec2 at, int)
{
    const ivec2 texel = Within(*picture.surface, at);
    const Words found = Load(picture.surface->row<std::byte>(0), OffsetOf<4>(*picture.surface, texel.x, texel.y));
    return vec4(ByteOf(found.first, 0), ByteOf(found.first, 1), ByteOf(found.first, 2), ByteOf(found.first, 3)) *
           (1 / 255.0f);
}
inline vec4 texelFetch(const sampler2DFloats& picture, ivec2 at, int)
{
    const ivec2 texel = Within(*picture.surface, at);
    const __m256i offsets = OffsetOf<16>(*picture.surface, texel.x, texel.y);
    const std::byte* const from = picture.surface->row<std::byte>(0);
    const Words front = Load(from, offsets), back = Load(from + 8, offsets);
    return {FloatOf(front.first), FloatOf(front.second), FloatOf(back.first), FloatOf(back.second)};
}
} // namespace engine::softgl
