// What the 64-bit forms of the arithmetic do differently.
#pragma once

#include <cmath>

#include "frame/image.h"

namespace kuvi {

// An empty region is an error, except in calls of a 64-bit form (known by the type of its steps) that are too large for
// 32 bits: there it is a region without rows, and the answer is success.
template <class... Step>
bool isEmptyAndLarge(Size region, int pixelBytes, Step... steps) {
  if constexpr (((sizeof steps < 8) || ...)) return false;
  constexpr ptrdiff_t limit = 0x7FFFFFFF;
  const bool small = std::abs(static_cast<double>(region.width) * region.height * pixelBytes) < limit &&
                     ((steps > -limit && steps < limit) && ...);
  return !small && (region.width < 1 || region.height < 1);
}

}  // namespace kuvi
