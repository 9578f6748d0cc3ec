// Floats that comparisons don't put into one order: a NaN has no place, and -0 shares that of +0. Without them, every
// way to find a minimum, a maximum or a median gives the same bits. This header is offered to other families.
#pragma once

#include "frame/vec.h"

namespace kuvi {

template <class T = float>
bool holdsNanOrNegativeZero(const uint8_t* floats, ptrdiff_t n) {
  if constexpr (std::is_same_v<T, float>) {
    constexpr uint32_t sign = 0x80000000;
    constexpr int32_t infinity = 0x7F800000;
    int32_t found = 0;
    for (ptrdiff_t i = 0; i < n; ++i) {
      const uint32_t bits = load<uint32_t>(floats + 4 * i);
      found |= -(bits == sign) | -(static_cast<int32_t>(bits & ~sign) > infinity);
    }
    return found != 0;
  } else {
    // Lanes of 64 bits can't be compared, so both answers are formed in their top bit: a magnitude beyond infinity
    // borrows from it, and so does a magnitude of 0 less 1.
    constexpr uint64_t sign = uint64_t{1} << 63, infinity = 0x7FF0000000000000;
    uint64_t found = 0;
    for (ptrdiff_t i = 0; i < n; ++i) {
      const uint64_t bits = load<uint64_t>(floats + 8 * i), size = bits & ~sign;
      found |= (infinity - size) | (bits & (size - 1));
    }
    return (found & sign) != 0;
  }
}

}  // namespace kuvi
