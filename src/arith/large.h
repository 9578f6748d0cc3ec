// What the 64-bit forms of the arithmetic do differently.
#pragma once

#include <cmath>

#include "frame/image.h"

namespace kuvi {

// Whether a call of a 64-bit form, known by the type of its steps, is too large for 32 bits.
template <class... Step>
bool isLarge(Size region, int pixelBytes, Step... steps) {
  if constexpr (((sizeof steps < 8) || ...)) return false;
  constexpr ptrdiff_t limit = 0x7FFFFFFF;
  return std::abs(static_cast<double>(region.width) * region.height * pixelBytes) >= limit ||
         ((steps <= -limit || steps >= limit) || ...);
}

// An empty region is an error, except in large calls: there it is a region without rows, and the answer is success.
template <class... Step>
bool isEmptyAndLarge(Size region, int pixelBytes, Step... steps) {
  return size(region) != kuvStatusOk && isLarge(region, pixelBytes, steps...);
}

// Large calls take any step.
template <class... Step>
kuvStatus stepsUnlessLarge(Size region, int pixelBytes, Step... step) {
  return isLarge(region, pixelBytes, step...) ? kuvStatusOk : steps(step...);
}

}  // namespace kuvi
