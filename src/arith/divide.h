// Quotients of 8- and 16-bit integers, times 2^-scaleFactor, rounded and saturated.
#pragma once

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>

#include "frame/elements.h"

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

// A divisor of +0 becomes a tiny number: by their bits all others are larger. What a 0 divides saturates then, and
// 0 / 0 is 0. The limit lies above every result; what is too small for an integer converts to the smallest one.
template <class F>
F boundedQuotient(F divisor, F dividend) {
  return min(dividend / as<F>(max(as<u32x4>(divisor), as<u32x4>(splat<F>(0x1p-60)))), splat<F>(65536));
}

// One register of floats or two of doubles to integers. Halves go to the even neighbour as long as the processor's
// control word says so. No quotient is so close below a half that adding one half would lift it.
template <Rounding R, class... F>
i32x4 toWhole(F... q) {
  if constexpr (R == Rounding::nearestEven) return toInteger(q...);
  else if constexpr (R == Rounding::toZero) return truncate(q...);
  else return truncate((q + bySign(q, splat<F>(0.5), splat<F>(-0.5)))...);
}

// Quotients of bytes by way of floats. Rounded to a float, a quotient stays on its side of every half and of every
// integer, as the divisor has no more than 8 bits.
template <Rounding R>
class ByteQuotient {
 public:
  // 2^16 saturates every quotient but 0. A divisor of 0 becomes just small enough for that: no quotient needs a limit.
  explicit ByteQuotient(int scaleFactor)
      : divisors(0),
        dividends(std::min(exponentOf(scaleFactor), 16)),
        least(splat<f32x4>(std::ldexp(1.0f, std::min(exponentOf(scaleFactor) - 9, 0)))) {}

  u8x16 operator()(u8x16 divisor, u8x16 dividend) const {
    const auto a = as<u16x8>(widen(divisor)), b = as<u16x8>(widen(dividend));
    return narrow<u8x16>(quotient(a[0], b[0]), quotient(a[1], b[1]));
  }

 private:
  i16x8 quotient(u16x8 divisor, u16x8 dividend) const {
    const auto a = divisors(divisor), b = dividends(dividend);
    return narrow<i16x8>(toWhole<R>(b[0] / max(a[0], least)), toWhole<R>(b[1] / max(a[1], least)));
  }

  ScaledFloats<u16x8> divisors, dividends;
  f32x4 least;
};

// The same for 16-bit elements, as long as the scaled dividend has no more than 20 bits.
template <class T, Rounding R, bool fixedPoint>
class FloatQuotient {
 public:
  // A signed divisor keeps its sign in the upper half of a lane, so the dividend is made 2^16 times as large, too.
  explicit FloatQuotient(int scaleFactor) : dividends(exponentOf(scaleFactor) + (std::is_signed_v<T> ? 16 : 0)) {}

  Vec<T> operator()(Vec<T> divisor, Vec<T> dividend) const {
    const u16x8 bits = as<u16x8>(divisor), zeros{};
    const auto a = floats(as<i32x4>(std::is_signed_v<T> ? interleave(zeros, bits) : interleave(bits, zeros)));
    const auto b = dividends(dividend);
    return narrow<Vec<T>>(quotient(a[0], b[0]), quotient(a[1], b[1]));
  }

 private:
  i32x4 quotient(f32x4 a, f32x4 b) const {
    const i32x4 q = toWhole<R>(boundedQuotient(a, b));
    // A cut to 16 places matters only just above 1/2: a dividend of 16 bits has no other quotient so close to a half.
    return fixedPoint ? q & (b - a * 0.5f >= a * 0x1p-16f) : q;
  }

  ScaledFloats<Vec<T>> dividends;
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
  if constexpr (sizeof(T) == 1) work(ByteQuotient<R>(scaleFactor));
  else if (scaleFactor < (fixedPoint ? 0 : -4)) work(DoubleQuotient<T, R, fixedPoint>(scaleFactor));
  else work(FloatQuotient<T, R, fixedPoint>(scaleFactor));
}

}  // namespace kuvi
