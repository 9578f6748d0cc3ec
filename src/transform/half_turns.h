// Quick sines and cosines of moderate angles, for the round Hamming window and the polar conversion. The angle is brought
// within π/2 of a zero of the function, where one polynomial serves. The cosine of 0 is the float just below 1, and
// beyond about 25,000 the reduction is no longer exact.
#pragma once

#include <initializer_list>

#include "frame/vec.h"

namespace kuvi::transform {

class HalfTurns {
 public:
  explicit HalfTurns(f32x4 radians) : angle(radians), count(radians * 0.318309873f), nearest(toInteger(count)) {}

  f32x4 sine() const { return signedByTurn(smallSine(distanceFrom(toFloat(nearest)))); }

  f32x4 cosine() const {
    const f32x4 middle = toFloat(truncate(magnitude(count))) + 0.5f;
    return signedByTurn(smallSine(magnitude(distanceFrom(bySign(angle, middle, -middle)))));
  }

 private:
  // π is taken in five pieces, so that the first products are exact.
  f32x4 distanceFrom(f32x4 halfTurns) const {
    f32x4 rest = angle;
    for (float piece : {3.140625f, 0.000967502594f, 1.50990672e-07f, 5.1159077e-12f, 1.07806051e-14f})
      rest -= halfTurns * piece;
    return rest;
  }

  static f32x4 smallSine(f32x4 r) {
    const f32x4 z = r * r;
    return (((2.6300338e-06f * z - 0.000198206646f) * z + 0.00833321549f) * z - 0.166666657f) * (z * r) + r;
  }

  // Each half turn changes the sign.
  f32x4 signedByTurn(f32x4 value) const { return as<f32x4>(as<u32x4>(value) ^ as<u32x4>(nearest) << 31); }

  f32x4 angle, count;
  i32x4 nearest;
};

}  // namespace kuvi::transform
