// Floats rounded to integers: scaled by a power of two, in the direction that a call asks for, saturated.
#pragma once

#include <algorithm>
#include <bit>
#include <limits>

#include "frame/map.h"

namespace kuvi {

// Calls work.operator()<R>() with the rounding that a caller's mode stands for; unknown modes round halves away from zero.
template <class Work>
auto withRounding(kuviRoundMode mode, Work work) {
  switch (mode) {
    case kuvRoundToZero: return work.template operator()<Rounding::toZero>();
    case kuvRoundNearestEven: return work.template operator()<Rounding::nearestEven>();
    default: return work.template operator()<Rounding::halfAway>();
  }
}

// x * 2^-scaleFactor, exactly, for every factor: two steps, since 2^-200 is no float and 2^-60 * 2^-140 is two.
class PowerOfTwo {
 public:
  explicit PowerOfTwo(int scaleFactor) {
    const int exponent = -std::clamp(scaleFactor, -254, 252);
    first = std::bit_cast<float>((127 + exponent / 2) << 23);
    second = std::bit_cast<float>((127 + exponent - exponent / 2) << 23);
  }
  f32x4 operator()(f32x4 x) const { return x * first * second; }

 private:
  float first, second;
};

// An operation for mapImage: a block of floats to 8u, 16u or 16s. A NaN has no nearest integer. Halves away from zero make
// it the largest value, the other roundings 0; but 16u is 0 always, and 16s the smallest value for a NaN with its sign set.
template <class T, Rounding R>
class ToInteger {
 public:
  explicit ToInteger(int scaleFactor) : scale(scaleFactor) {}

  u8x16 operator()(const Wide<f32x4, 4>& v) const {
    static_assert(sizeof(T) == 1);
    return narrow<u8x16>(narrow<i16x8>(integer(v[0]), integer(v[1])), narrow<i16x8>(integer(v[2]), integer(v[3])));
  }
  Vec<T> operator()(const Wide<f32x4, 2>& v) const {
    static_assert(sizeof(T) == 2);
    return narrow<Vec<T>>(integer(v[0]), integer(v[1]));
  }

 private:
  i32x4 integer(f32x4 v) const {
    constexpr float low = std::numeric_limits<T>::min(), high = std::numeric_limits<T>::max();
    constexpr bool awayFromZero = R == Rounding::halfAway && !std::is_same_v<T, uint16_t>;
    f32x4 fromNan = splat<f32x4>(awayFromZero ? high : 0.0f);
    if constexpr (low < 0 && !awayFromZero) fromNan = as<f32x4>(as<i32x4>(v) >> 31 & as<i32x4>(splat<f32x4>(low)));
    v = select(as<u8x16>(v != v), fromNan, scale(v));
    return truncate(round<R>(min(max(v, splat<f32x4>(low)), splat<f32x4>(high))));
  }

  PowerOfTwo scale;
};

// A row of floats to T. `dst` may be the memory of `src`: results then lie closer together than the floats did.
template <class T>
void convertRow(const float* src, T* dst, ptrdiff_t n, kuviRoundMode mode, int scaleFactor) {
  withRounding(mode, [&]<Rounding R>() {
    const ToInteger<T, R> op(scaleFactor);
    mapRow<blockLength<T, float>>(n, op, RowWriter<T, C1>{reinterpret_cast<uint8_t*>(dst)},
                                  RowReader<float>{reinterpret_cast<const uint8_t*>(src)});
  });
}

}  // namespace kuvi
