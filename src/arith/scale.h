// Results scaled by 2^-scaleFactor: halves go to the even neighbour, and the type's range ends them.
#pragma once

#include <algorithm>

#include "frame/map.h"

namespace kuvi {

// Positive factors take exact results. A half is lifted only if the result below it is odd.
struct ScaledDown {
  int shift;

  // Lanes with room for the lift.
  template <class V> V operator()(V x) const { return shiftRight(lowered(x) + splat<V>(1 << (shift - 1)), shift); }

  // In 16 bits a multiplication by a fraction rounds halves up at once, if the lane is signed; if it may be full, an
  // average does, which has a bit more than the lane.
  i16x8 operator()(i16x8 x) const { return multiplyRounded(lowered(x), splat<i16x8>(1 << (15 - shift))); }
  u16x8 operator()(u16x8 x) const {
    const u16x8 lowered = subSaturated(x, ~shiftRight(x, shift) & 1);
    return shiftRight(average(lowered, splat<u16x8>((1 << (shift - 1)) - 1)), shift - 1);
  }

 private:
  // 1 less where the result below is even: then all halves may be rounded up.
  template <class V> V lowered(V x) const { return x + as<V>((x & splat<V>(1 << shift)) == 0); }
};

// The same for shifts of more than 16, where the lift might not fit 32 bits. The lowest byte only says whether there is
// anything below the half, so it can go into the next one.
struct ScaledFarDown {
  int shift;
  u32x4 operator()(u32x4 x) const { return ScaledDown{shift - 8}((x >> 8) | (x & 0xFF)); }
};

// Negative factors take results that have the type already: what was cut then is beyond the range afterwards as well.
// The first doubling leaves so little to shift that signed lanes hold it.
struct ScaledUp {
  int scaleFactor;
  template <class V> V operator()(V x) const {
    constexpr int bits = 8 * sizeof x[0];
    const int shift = std::min(-(scaleFactor + 1), bits - 1);
    const auto twice = widen(addSaturated(x, x));
    return narrow<V>(shiftLeft(twice[0], shift), shiftLeft(twice[1], shift));
  }
};

// A factor that leaves 0 of every result: nobody looks at the sources.
template <class T, class L>
void scaleToZero(Size size, const Target<T, L>& target) {
  const T zeros[4] = {};
  mapImage(size, [](auto zero) { return zero; }, target, Constant<T, L>(zeros));
}

}  // namespace kuvi
