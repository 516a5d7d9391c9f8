#pragma once
#include <concepts>
#include <cstdint>

#include <immintrin.h>

// Eight numbers at once (SIMD). Include this below #pragma GCC target("avx2,fma"), but include all standard headers
// above that pragma: their functions are shared with code for older processors.
namespace engine::softgl {
inline constexpr int LANES = 8;

struct Mask {
    __m256 bits;
    explicit operator bool() const { return _mm256_movemask_ps(bits) != 0; } // true in any lane
    int lanes() const { return _mm256_movemask_ps(bits); }
};
inline Mask operator&&(Mask a, Mask b) { return {_mm256_and_ps(a.bits, b.bits)}; }
inline Mask operator||(Mask a, Mask b) { return {_mm256_or_ps(a.bits, b.bits)}; }
inline Mask operator!(Mask a) { return {_mm256_xor_ps(a.bits, _mm256_castsi256_ps(_mm256_set1_epi32(-1)))}; }

struct Float8 {
    __m256 v;
    Float8() = default;
    Float8(__m256 v) : v(v) {}
    template <class T>
        requires std::is_arithmetic_v<T> Float8(T value) : v(_mm256_set1_ps(float(value))) {}
};
inline Float8 operator+(Float8 a, Float8 b) { return _mm256_add_ps(a.v, b.v); }
inline Float8 operator-(Float8 a, Float8 b) { return _mm256_sub_ps(a.v, b.v); }
inline Float8 operator*(Float8 a, Float8 b) { return _mm256_mul_ps(a.v, b.v); }
inline Float8 operator/(Float8 a, Float8 b) { return _mm256_div_ps(a.v, b.v); }
inline Float8 operator-(Float8 a) { return _mm256_xor_ps(a.v, _mm256_set1_ps(-0.0f)); }
inline Float8& operator+=(Float8& a, Float8 b) { return a = a + b; }
inline Float8& operator-=(Float8& a, Float8 b) { return a = a - b; }
inline Float8& operator*=(Float8& a, Float8 b) { return a = a * b; }
inline Float8& operator/=(Float8& a, Float8 b) { return a = a / b; }
inline Mask operator<(Float8 a, Float8 b) { return {_mm256_cmp_ps(a.v, b.v, _CMP_LT_OQ)}; }
inline Mask operator>(Float8 a, Float8 b) { return {_mm256_cmp_ps(a.v, b.v, _CMP_GT_OQ)}; }
inline Mask operator<=(Float8 a, Float8 b) { return {_mm256_cmp_ps(a.v, b.v, _CMP_LE_OQ)}; }
inline Mask operator>=(Float8 a, Float8 b) { return {_mm256_cmp_ps(a.v, b.v, _CMP_GE_OQ)}; }
inline Mask operator==(Float8 a, Float8 b) { return {_mm256_cmp_ps(a.v, b.v, _CMP_EQ_OQ)}; }
inline Mask operator!=(Float8 a, Float8 b) { return {_mm256_cmp_ps(a.v, b.v, _CMP_NEQ_UQ)}; }

inline Float8 min(Float8 a, Float8 b) { return _mm256_min_ps(a.v, b.v); }
inline Float8 max(Float8 a, Float8 b) { return _mm256_max_ps(a.v, b.v); }
inline Float8 clamp(Float8 a, Float8 low, Float8 high) { return min(max(a, low), high); }
inline Float8 abs(Float8 a) { return _mm256_andnot_ps(_mm256_set1_ps(-0.0f), a.v); }
inline Float8 sqrt(Float8 a) { return _mm256_sqrt_ps(a.v); }
inline Float8 floor(Float8 a) { return _mm256_floor_ps(a.v); }
inline Float8 fract(Float8 a) { return a - floor(a); }
inline Float8 mix(Float8 a, Float8 b, Float8 share) { return _mm256_fmadd_ps(b.v - a.v, share.v, a.v); }
inline Float8 mix(Float8 no, Float8 yes, Mask which) { return _mm256_blendv_ps(no.v, yes.v, which.bits); }
} // namespace engine::softgl
