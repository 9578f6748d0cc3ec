// From what a call is told about its pixels to template arguments. Offered to all warps.
#pragma once

#include <cstdint>
#include <utility>

#include "kuvi/types.h"

namespace kuvi::warp {

inline constexpr int largestPixel = 4 * sizeof(double);

// Calls work.operator()<T>() with the element type of a known code.
template <class Work>
auto withElement(kuviDataType type, Work work) {
  switch (type) {
    case kuvDataType8u: return work.template operator()<uint8_t>();
    case kuvDataType16u: return work.template operator()<uint16_t>();
    case kuvDataType16s: return work.template operator()<int16_t>();
    case kuvDataType32f: return work.template operator()<float>();
    default: return work.template operator()<double>();
  }
}

// For work that only moves pixels: calls work.operator()<P>() for those of 1, 3 or 4 elements of 1, 2, 4 or 8 bytes.
template <class Work>
void withPixelBytes(int bytes, Work work) {
  [&]<int... P>(std::integer_sequence<int, P...>) {
    ((bytes == P ? work.template operator()<P>() : void()), ...);
  }(std::integer_sequence<int, 1, 2, 3, 4, 6, 8, 12, 16, 24, 32>());
}

}  // namespace kuvi::warp
