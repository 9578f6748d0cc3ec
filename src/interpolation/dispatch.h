// From what a call is told about its pixels to template arguments.
#pragma once

#include <cstdint>
#include <utility>

#include "kuvi/types.h"

namespace kuvi {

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

}  // namespace kuvi
