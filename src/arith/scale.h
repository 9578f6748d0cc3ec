// Results scaled by 2^-scaleFactor: halves go to the even neighbour, and the type's range ends them.
#pragma once

#include <algorithm>

#include "frame/vec.h"

namespace kuvi {

// Positive factors take exact results, in lanes twice as wide as the type's, and leave them for `narrow`, which
// saturates. A half is lifted only if the result below it is odd. The shift is at most the lane's width.
struct ScaledDown {
  int shift;

  // Signed lanes have room for the lift.
  template <class V> V operator()(V x) const {
    return shiftRight(x + splat<V>((1 << (shift - 1)) - 1) + (shiftRight(x, shift) & 1), shift);
  }
  // Unsigned lanes may be full: what would be added to lift a half is taken off where it stays, and the half itself is
  // added by an average, which has a bit more than the lane.
  i16x8 operator()(u16x8 x) const {
    const u16x8 lifted = subSaturated(x, ~shiftRight(x, shift) & 1);
    return as<i16x8>(shiftRight(average(lifted, splat<u16x8>((1 << (shift - 1)) - 1)), shift - 1));
  }
  i32x4 operator()(u32x4 x) const {
    const u32x4 lifted = max(x, splat<u32x4>(1)) - (~shiftRight(x, shift) & 1);
    return as<i32x4>((shiftRight(lifted, shift - 1) + 1) >> 1);
  }
};

// Negative factors take results that have the type already: what was cut then is beyond the range afterwards as well.
// The first doubling leaves so little to shift that signed lanes hold it.
class ScaledUp {
 public:
  explicit ScaledUp(int scaleFactor) : factor(scaleFactor) {}

  template <class V> V operator()(V x) const {
    constexpr int bits = 8 * sizeof x[0];
    const int shift = std::min(-(factor + 1), bits - 1);
    const auto twice = widen(addSaturated(x, x));
    return narrow<V>(shiftLeft(twice[0], shift), shiftLeft(twice[1], shift));
  }

 private:
  int factor;
};

}  // namespace kuvi
