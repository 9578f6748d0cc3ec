// Results scaled by 2^-scaleFactor: halves go to the even neighbour, and the type's range ends them.
#pragma once

#include <algorithm>
#include <limits>

#include "frame/vec.h"

namespace kuvi {

// Each takes exact results in lanes twice as wide as T and leaves them for `narrow`, which saturates.

// A half is lifted only if the result below it is odd.
struct ScaledDown {
  int shift;
  template <class V> V operator()(V x) const {
    const V lift = splat<V>((1 << (shift - 1)) - 1);
    return shiftRight(x + lift + (shiftRight(x, shift) & 1), shift);
  }
};

// Values whose result is out of range are cut first, to the nearest that still is.
template <class T>
struct ScaledUp {
  int shift;
  template <class V> V operator()(V x) const {
    using Limits = std::numeric_limits<T>;
    const V low = splat<V>(Limits::min() >> shift), high = splat<V>((Limits::max() >> shift) + 1);
    return shiftLeft(min(max(x, low), high), shift);
  }
};

// Calls work(scale) with the scaling that a factor other than 0 stands for. Factors so large that they leave 0 of every
// result are the caller's to look for: no source is read then.
template <class T, class Work>
void withScale(int scaleFactor, Work work) {
  constexpr int bits = 8 * sizeof(T);
  if (scaleFactor > 0) work(ScaledDown{scaleFactor});
  else work(ScaledUp<T>{scaleFactor < -bits ? bits : -scaleFactor});
}

}  // namespace kuvi
