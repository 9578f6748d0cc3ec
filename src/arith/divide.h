// Quotients of 8- and 16-bit integers, times 2^-scaleFactor, rounded and saturated.
#pragma once

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>

#include "frame/vec.h"

namespace kuvi {

// 2^-scaleFactor has this exponent as far as it matters: beyond, every quotient saturates or rounds to 0.
inline int exponentOf(int scaleFactor) { return -std::clamp(scaleFactor, -40, 40); }

// 16-bit elements as floats, times 2^exponent. Below the bits 0x4B00, an element reads as the float 2^23 + element. An
// exponent added to these bits scales both; then all but the element is taken away.
template <class V>
class ScaledFloats {
 public:
  explicit ScaledFloats(int exponent) : upper(splat<u16x8>(0x4B00 + exponent * 0x80)) {
    rest = splat<f32x4>(std::bit_cast<float>(upper[0] << 16 | offset));
  }
  Wide<f32x4, 2> operator()(V v) const {
    const Wide<u32x4, 2> x = interleave(as<u16x8>(v) ^ offset, upper);
    return {{as<f32x4>(x[0]) - rest, as<f32x4>(x[1]) - rest}};
  }

 private:
  static constexpr uint16_t offset = std::is_same_v<V, i16x8> ? 0x8000 : 0;  // makes signed elements positive
  u16x8 upper;
  f32x4 rest;
};

// The tiny number vanishes beside every divisor but 0. What a 0 divides saturates then, and 0 / 0 is 0. The limit lies
// above every result; what is too small for an integer converts to the smallest one.
template <class F>
F boundedQuotient(F divisor, F dividend) {
  return min(dividend / (divisor + 0x1p-60f), splat<F>(65536));
}

// One register of floats or two of doubles to integers. Halves go to the even neighbour as long as the processor's
// control word says so. No quotient is so close below a half that adding one half would lift it.
template <Rounding R, class... F>
i32x4 toWhole(F... q) {
  if constexpr (R == Rounding::nearestEven) return toInteger(q...);
  else if constexpr (R == Rounding::toZero) return truncate(q...);
  else return truncate((q + bySign(q, splat<F>(0.5), splat<F>(-0.5)))...);
}

// Quotients by way of floats. Rounded to a float, a quotient stays on its side of every half and of every integer as
// long as the scaled dividend has no more than 20 bits, or the divisor no more than 8.
template <class T, Rounding R, bool fixedPoint>
class FloatQuotient {
 public:
  explicit FloatQuotient(int scaleFactor) : divisors(0), dividends(exponentOf(scaleFactor)) {}

  Vec<T> operator()(Vec<T> divisor, Vec<T> dividend) const {
    if constexpr (sizeof(T) == 2) {
      return quotient<Vec<T>>(divisor, dividend);
    } else {
      const auto a = widen(divisor), b = widen(dividend);
      return narrow<Vec<T>>(quotient<i16x8>(as<Half>(a[0]), as<Half>(b[0])),
                            quotient<i16x8>(as<Half>(a[1]), as<Half>(b[1])));
    }
  }

 private:
  using Half = std::conditional_t<std::is_signed_v<T>, i16x8, u16x8>;

  template <class V> [[gnu::always_inline]] V quotient(Half divisor, Half dividend) const {
    const auto a = divisors(divisor), b = dividends(dividend);
    return narrow<V>(quotient(a[0], b[0]), quotient(a[1], b[1]));
  }
  i32x4 quotient(f32x4 a, f32x4 b) const {
    const i32x4 q = toWhole<R>(boundedQuotient(a, b));
    // A cut to 16 places matters only just above 1/2: a dividend of 16 bits has no other quotient so close to a half.
    return fixedPoint ? q & (b - a * 0.5f >= a * 0x1p-16f) : q;
  }

  ScaledFloats<Half> divisors, dividends;
};

// Quotients of 16-bit elements by way of doubles, which are exact enough for all of them.
template <class T, Rounding R, bool fixedPoint>
class DoubleQuotient {
 public:
  explicit DoubleQuotient(int scaleFactor) : scale(std::ldexp(1.0f, exponentOf(scaleFactor))) {}

  Vec<T> operator()(Vec<T> divisor, Vec<T> dividend) const {
    const auto a = widen(divisor), b = widen(dividend);
    return narrow<Vec<T>>(quotient(a[0], b[0]), quotient(a[1], b[1]));
  }

 private:
  i32x4 quotient(i32x4 divisor, i32x4 dividend) const {
    const auto a = toDouble(divisor), b = toDouble(dividend);
    return toWhole<R>(quotient(a[0], b[0]), quotient(a[1], b[1]));
  }
  f64x2 quotient(f64x2 a, f64x2 b) const {
    const f64x2 q = boundedQuotient(a, b * scale);
    return fixedPoint ? round<Rounding::toZero>(q * 0x1p16f) * 0x1p-16f : q;
  }

  float scale;
};

// Calls work(quotient) with an operation on blocks of divisors and dividends. Quotients are exact or, in fixed point,
// cut after 16 fraction bits before they are rounded: what lies less than 2^-16 above a half counts as a half.
template <class T, Rounding R, bool fixedPoint = false, class Work>
void withQuotient(int scaleFactor, Work work) {
  if constexpr (sizeof(T) == 2)
    if (scaleFactor < (fixedPoint ? 0 : -4)) return work(DoubleQuotient<T, R, fixedPoint>(scaleFactor));
  work(FloatQuotient<T, R, fixedPoint>(scaleFactor));
}

}  // namespace kuvi
