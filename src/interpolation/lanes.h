// Four floats or four doubles with the same operations, so that one formula serves both precisions.
#pragma once

#include <type_traits>

#include "frame/elements.h"
#include "frame/vec.h"

namespace kuvi {

struct f64x4 {
  f64x2 low, high;

  f64x4() = default;
  f64x4(f64x2 l, f64x2 h) : low(l), high(h) {}
  f64x4(double a, double b, double c, double d) : low{a, b}, high{c, d} {}
  f64x4(double x) : low{x, x}, high{x, x} {}  // as a float stands for four in f32x4's operators
  double operator[](int k) const { return k < 2 ? low[k] : high[k - 2]; }

  friend f64x4 operator+(const f64x4& a, const f64x4& b) { return {a.low + b.low, a.high + b.high}; }
  friend f64x4 operator-(const f64x4& a, const f64x4& b) { return {a.low - b.low, a.high - b.high}; }
  friend f64x4 operator*(const f64x4& a, const f64x4& b) { return {a.low * b.low, a.high * b.high}; }
  friend f64x4 operator/(const f64x4& a, const f64x4& b) { return {a.low / b.low, a.high / b.high}; }
  f64x4 operator-() const { return {-low, -high}; }
};

template <class F>
using Four = std::conditional_t<std::is_same_v<F, float>, f32x4, f64x4>;

template <class F>
Four<F> loadFour(const uint8_t* p) {
  if constexpr (std::is_same_v<F, float>) return load<f32x4>(p);
  else return {load<f64x2>(p), load<f64x2>(p + 16)};
}

// Two ways from a to b, which differ in their last bits.
template <class V>
V byShares(V a, V b, V fraction) {
  return a * (1 - fraction) + b * fraction;
}
template <class V>
V byDifference(V a, V b, V fraction) {
  return a + (b - a) * fraction;
}

// --- Conversions.

using kuvi::toFloat;
using kuvi::toInteger;
using kuvi::truncate;
inline i32x4 truncate(const f64x4& v) { return truncate(v.low, v.high); }
inline i32x4 toInteger(const f64x4& v) { return toInteger(v.low, v.high); }
inline f32x4 toFloat(const f64x4& v) { return narrow(v.low, v.high); }
inline f32x4 toFloat(f32x4 v) { return v; }

template <class F>
Four<F> toReal(i32x4 v) {
  if constexpr (std::is_same_v<F, float>) return toFloat(v);
  else return {toDouble(v)[0], toDouble(v)[1]};
}

// --- Sets of lanes: bit k stands for lane k.

inline constexpr int allLanes = 0xF;

template <class Mask>
int lanesOf(Mask mask) {
  return _mm_movemask_ps((__m128)mask);
}

// A lane of all ones where v lies from `least` to `most`; a NaN lies nowhere.
inline i32x4 within(f32x4 v, float least, float most) { return (v >= least) & (v <= most); }
inline i32x4 within(const f64x4& v, double least, double most) {
  const auto half = [&](f64x2 h) { return _mm_and_pd((__m128d)(h >= least), (__m128d)(h <= most)); };
  return (i32x4)_mm_shuffle_ps((__m128)half(v.low), (__m128)half(v.high), 0x88);
}

// The same where v lies below `least` or above `most`; a NaN does neither.
inline i32x4 beyond(f32x4 v, float least, float most) { return (v < least) | (v > most); }
inline i32x4 beyond(const f64x4& v, double least, double most) {
  const auto half = [&](f64x2 h) { return _mm_or_pd((__m128d)(h < least), (__m128d)(h > most)); };
  return (i32x4)_mm_shuffle_ps((__m128)half(v.low), (__m128)half(v.high), 0x88);
}

// `least` wins where it lies above `most`.
inline i32x4 limited(i32x4 v, int least, int most) { return max(min(v, splat<i32x4>(most)), splat<i32x4>(least)); }

}  // namespace kuvi
