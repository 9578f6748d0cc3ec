// Quick sines and cosines of moderate angles, for the round Hamming window and the polar conversion. The angle is
// brought within π/2 of a zero of the function, where one polynomial serves. The cosine of 0 is the float just below 1,
// and beyond about 25,000 the reduction is no longer exact.
#pragma once

#include <initializer_list>

#include "frame/vec.h"

namespace kuvi {

class ReducedAngle {
 public:
  ReducedAngle() = default;
  explicit ReducedAngle(f32x4 radians) : ReducedAngle(radians, radians) {}
  // For angles that only a rounding error brings below 0: they are reduced as their positive neighbours are.
  static ReducedAngle ofPositive(f32x4 radians) { return {radians, f32x4{}}; }

  f32x4 sine() const { return withSign(smallSine(fromZeroOfSine)); }
  f32x4 cosine() const { return withSign(smallSine(fromZeroOfCosine)); }

 private:
  // The sign of `side` says on which side of 0 the cosine's zero is looked for.
  ReducedAngle(f32x4 radians, f32x4 side) {
    const f32x4 halfTurns = radians * 0.318309873f, middle = toFloat(truncate(magnitude(halfTurns))) + 0.5f;
    const i32x4 nearest = toInteger(halfTurns);
    fromZeroOfSine = minusHalfTurns(radians, toFloat(nearest));
    fromZeroOfCosine = magnitude(minusHalfTurns(radians, bySign(side, middle, -middle)));
    sign = as<u32x4>(nearest) << 31;  // each half turn changes it
  }

  // π is taken in five pieces, so that the first products are exact.
  static f32x4 minusHalfTurns(f32x4 radians, f32x4 halfTurns) {
    for (float piece : {3.140625f, 0.000967502594f, 1.50990672e-07f, 5.1159077e-12f, 1.07806051e-14f})
      radians -= halfTurns * piece;
    return radians;
  }

  static f32x4 smallSine(f32x4 r) {
    const f32x4 z = r * r;
    return (((2.6300338e-06f * z - 0.000198206646f) * z + 0.00833321549f) * z - 0.166666657f) * (z * r) + r;
  }

  f32x4 withSign(f32x4 value) const { return as<f32x4>(as<u32x4>(value) ^ sign); }

  f32x4 fromZeroOfSine, fromZeroOfCosine;
  u32x4 sign;
};

}  // namespace kuvi
