// Floats that comparisons don't put into one order: a NaN has no place, and -0 shares that of +0. Without them, every
// way to find a minimum, a maximum or a median gives the same bits. This header is offered to other families.
#pragma once

#include "frame/vec.h"

namespace kuvi {

inline bool holdsNanOrNegativeZero(const uint8_t* floats, ptrdiff_t n) {
  constexpr uint32_t sign = 0x80000000;
  constexpr int32_t infinity = 0x7F800000;
  int32_t found = 0;
  for (ptrdiff_t i = 0; i < n; ++i) {
    const uint32_t bits = load<uint32_t>(floats + 4 * i);
    found |= -(bits == sign) | -(static_cast<int32_t>(bits & ~sign) > infinity);
  }
  return found != 0;
}

}  // namespace kuvi
