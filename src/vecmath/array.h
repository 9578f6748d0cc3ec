// Arithmetic on arrays: rows, tiles and scratch memory of one's own, whose lengths are known to be at least 1. The
// destination may be a source. Bytes that only move go by memcpy, memset and the standard algorithms.
#pragma once

#include "frame/map.h"

namespace kuvi {

template <class T, class Op, class... S>
void mapArray(T* dst, ptrdiff_t n, Op op, const S*... src) {
  mapRow<blockLength<T, S...>>(n, op, RowWriter<T, C1>{reinterpret_cast<uint8_t*>(dst)},
                               RowReader<S>{reinterpret_cast<const uint8_t*>(src)}...);
}

inline void addArray(const float* a, const float* b, float* dst, ptrdiff_t n) {
  mapArray(dst, n, [](f32x4 x, f32x4 y) { return x + y; }, a, b);
}

inline void subtractFromArray(const float* src, float value, float* dst, ptrdiff_t n) {
  mapArray(dst, n, [value](f32x4 x) { return x - value; }, src);
}

// A factor of 1 copies, bit for bit, and a factor of 0 gives 0 even for infinities and NaNs.
inline void multiplyArray(const float* src, float factor, float* dst, ptrdiff_t n) {
  if (factor == 1) std::memmove(dst, src, n * sizeof *dst);
  else if (factor == 0) std::memset(dst, 0, n * sizeof *dst);
  else mapArray(dst, n, [factor](f32x4 x) { return x * factor; }, src);
}

// (a.re b.re - a.im b.im, a.im b.re + a.re b.im), each product rounded before it is added.
inline void multiplyArrays(const kuv32fc* a, const kuv32fc* b, kuv32fc* dst, ptrdiff_t n) {
  mapArray(reinterpret_cast<Pixel<8>*>(dst), n, [](u8x16 x, u8x16 y) {
    const __m128 a = (__m128)x, b = (__m128)y, swapped = _mm_shuffle_ps(a, a, _MM_SHUFFLE(2, 3, 0, 1));
    return (u8x16)_mm_addsub_ps(_mm_mul_ps(a, _mm_moveldup_ps(b)), _mm_mul_ps(swapped, _mm_movehdup_ps(b)));
  }, reinterpret_cast<const Pixel<8>*>(a), reinterpret_cast<const Pixel<8>*>(b));
}

// True if an element was below 0; its root is NaN.
inline bool squareRoots(const float* src, float* dst, ptrdiff_t n) {
  i32x4 negative{};
  mapArray(dst, n, [&negative](f32x4 x) {
    negative |= x < 0;
    return sqrt(x);
  }, src);
  return signBits(negative) != 0;
}

}  // namespace kuvi
