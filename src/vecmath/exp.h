// e^x of one register, as 2^n e^r, where n is the nearest integer to x / ln 2. For loops that need an
// exponential between other steps. Both functions give exactly 1 for 0.
#pragma once

#include "vecmath/kernel.h"

namespace kuvi::exponential {

constexpr float shifter = 12582912;  // adding it rounds to an integer and leaves that in the lowest bits
constexpr float perOctave = 1.442695f;
constexpr float smallestArgument = -103.97208f;  // the first float whose result is above 0,
constexpr float largestArgument = 88.72283f;     // and the last whose result is finite

template <class V>
V restOfOctaves(V x, V n) {
  return x - n * 0.69314575f - n * 1.4286068e-06f;
}

// p * 2^n, for the n in the lowest bits of `shifted`.
inline f32x4 scaled(f32x4 p, f32x4 shifted) { return as<f32x4>(as<u32x4>(p) + (as<u32x4>(shifted) << 23)); }

// Within 4 units in the last place where the result is a normal number; rubbish in other lanes.
inline f32x4 ofRegular(f32x4 x) {
  const f32x4 shifted = x * perOctave + shifter, r = restOfOctaves(x, shifted - shifter);
  return scaled(polynomial(r, 1.0f, 0.9999999f, 0.49999392f, 0.16667432f, 0.041873522f, 0.0082917195f), shifted);
}

// Within 2 units in the last place, down to 0 and up to infinity; a NaN stays one.
inline f64x2 ofAny(f64x2 x) {
  constexpr double wideShifter = 0x1.8p52;
  const auto nearestWhole = [](f64x2 v) { return v + wideShifter - wideShifter; };
  const auto twoToThe = [](f64x2 n) { return as<f64x2>(as<u64x2>(n + (wideShifter + 1023)) << 52); };

  x = min(splat<f64x2>(710), max(splat<f64x2>(-746), x));
  const f64x2 n = nearestWhole(x * 1.4426950408889634);
  const f64x2 r = x - n * 0x1.62e42feep-1 - n * 0x1.a39ef35793c76p-33, square = r * r;
  // The series up to r^13 / 13!, in two halves that don't wait for each other.
  const f64x2 even = polynomial(square, 1 / 2., 1 / 24., 1 / 720., 1 / 40320., 1 / 3628800., 1 / 479001600.);
  const f64x2 odd = polynomial(square, 1 / 6., 1 / 120., 1 / 5040., 1 / 362880., 1 / 39916800., 1 / 6227020800.);
  const f64x2 power = 1 + (r + square * (even + r * odd));
  // At the ends of the range 2^n is no normal number, but its two factors are.
  const f64x2 half = nearestWhole(n * 0.5);
  return power * twoToThe(half) * twoToThe(n - half);
}

}  // namespace kuvi::exponential
