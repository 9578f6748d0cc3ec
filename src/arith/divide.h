// Quotients of 8- and 16-bit integers, times 2^-scaleFactor, rounded and saturated.
#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>

#include "frame/vec.h"

namespace kuvi {

// 2^-scaleFactor as far as it matters: beyond 2^40 and 2^-40 every quotient saturates or rounds to 0.
inline float scaleOf(int scaleFactor) {
  return std::bit_cast<float>((127 - std::clamp(scaleFactor, -40, 40)) << 23);
}

// Divides in registers F of floats or doubles, and rounds. A zero divisor counts as a tiny positive number: what it
// divides saturates, and 0 stays 0.
template <class F, class Round>
struct Quotient {
  float scale;

  template <class V>
  [[gnu::always_inline]] V operator()(V divisor, V dividend) const {
    const auto a = widen(divisor), b = widen(dividend);
    return narrow<V>((*this)(a[0], b[0]), (*this)(a[1], b[1]));
  }
  [[gnu::always_inline]] i32x4 operator()(i32x4 divisor, i32x4 dividend) const {
    if constexpr (std::is_same_v<F, f32x4>) {
      return truncate(divide(toFloat(divisor), toFloat(dividend)));
    } else {
      const Wide<f64x2, 2> a = toDouble(divisor), b = toDouble(dividend);
      return truncate(divide(a[0], b[0]), divide(a[1], b[1]));
    }
  }

 private:
  // The limit lies above every result; what is too small for an integer converts to the smallest one.
  F divide(F divisor, F dividend) const {
    const F q = dividend * scale / (divisor == 0 ? splat<F>(0x1p-60f) : divisor);
    return Round()(min(q, splat<F>(65536)));
  }
};

template <Rounding R>
struct RoundExactly {
  template <class F> F operator()(F q) const { return round<R>(q); }
};

// Fixed-point arithmetic: a quotient is cut after 16 fraction bits and then rounded, so that what lies less than 2^-16
// above a half counts as a half.
struct RoundFixedPoint {
  f64x2 operator()(f64x2 q) const {
    return round<Rounding::nearestEven>(round<Rounding::toZero>(q * 0x1p16f) * 0x1p-16f);
  }
};
using FixedPointQuotient = Quotient<f64x2, RoundFixedPoint>;

// Calls work(quotient) with the exactly rounded quotient of elements T. The nearest float to a quotient lies on the same
// side of every half and of every integer while the scaled dividend has no more than 20 bits, or the divisor only 8.
template <class T, Rounding R, class Work>
void withQuotient(int scaleFactor, Work work) {
  if (sizeof(T) == 1 || scaleFactor >= -4) work(Quotient<f32x4, RoundExactly<R>>{scaleOf(scaleFactor)});
  else work(Quotient<f64x2, RoundExactly<R>>{scaleOf(scaleFactor)});
}

}  // namespace kuvi
