// The gradient of a colour pixel: that of its channel with the largest Gx^2 + Gy^2.
#pragma once

#include "frame/rearrange.h"

namespace kuvi {

// Gx^2 + Gy^2: exact for 16-bit derivatives; of floats, the rounded sum of the rounded squares.
inline f32x4 squaredLength(f32x4 gx, f32x4 gy) { return gx * gx + gy * gy; }
inline Wide<i32x4, 2> squaredLength(i16x8 gx, i16x8 gy) {
  return eachRegister([](u32x4 pairs) { return multiplyPairs(as<i16x8>(pairs), as<i16x8>(pairs)); },
                      interleave(as<u16x8>(gx), as<u16x8>(gy)));
}

namespace detail {
// Ones where the challenger is strictly longer, never with a NaN; there it becomes the best.
inline u8x16 beats(f32x4 challenger, f32x4& best) {
  const u8x16 wins = as<u8x16>(challenger > best);
  best = max(challenger, best);
  return wins;
}
inline u8x16 beats(const Wide<i32x4, 2>& challenger, Wide<i32x4, 2>& best) {
  const u8x16 wins = as<u8x16>(narrow<i16x8>(challenger[0] > best[0], challenger[1] > best[1]));
  best = {{max(challenger[0], best[0]), max(challenger[1], best[1])}};
  return wins;
}
}  // namespace detail

// Both arrays hold the derivatives of n pixels of three channels, and afterwards begin with those of each pixel's
// strongest channel, the first of equal ones. Whole registers of pixels are read and written: the arrays need the room.
template <class D>
void keepStrongestChannel(ptrdiff_t n, uint8_t* gx, uint8_t* gy) {
  using V = Vec<D>;
  for (ptrdiff_t at = 0; at < n * static_cast<ptrdiff_t>(sizeof(D)); at += sizeof(V)) {
    const Bytes<3> x = split<sizeof(D), 3>(load<Bytes<3>>(gx + 3 * at));
    const Bytes<3> y = split<sizeof(D), 3>(load<Bytes<3>>(gy + 3 * at));
    const auto length = [&](int c) { return squaredLength(as<V>(x[c]), as<V>(y[c])); };
    auto best = length(0);
    const u8x16 second = detail::beats(length(1), best);
    const u8x16 third = detail::beats(length(2), best);
    store(gx + at, select(third, x[2], select(second, x[1], x[0])));
    store(gy + at, select(third, y[2], select(second, y[1], y[0])));
  }
}

}  // namespace kuvi
