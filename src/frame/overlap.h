// Whether two regions share a byte.
#pragma once

#include "frame/image.h"

namespace kuvi {

// Rows of `bytes` bytes each, their steps at least 1. Rows may lie anywhere between each other: the test asks for each
// row of one region which row of the other could reach it.
struct Rows {
  const void* data;
  ptrdiff_t step, bytes, count;
};

inline bool overlap(const Rows& a, const Rows& b) {
  const ptrdiff_t distance = static_cast<const uint8_t*>(a.data) - static_cast<const uint8_t*>(b.data);
  for (ptrdiff_t i = 0; i < a.count; ++i) {
    const ptrdiff_t begin = distance + i * a.step;  // of a's row, from b's first byte
    // The first row of b that ends behind it.
    const ptrdiff_t j = begin < b.bytes ? 0 : (begin - b.bytes) / b.step + 1;
    if (j < b.count && j * b.step < begin + a.bytes) return true;
  }
  return false;
}

}  // namespace kuvi
