// Where the pixels of a destination come from, along one axis.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "frame/vec.h"

namespace kuvi {

// The taps of `count` neighbouring destination columns, or rows. Each has an index: the source pixel at or before its
// sample point. Of n taps the first is pixel index - n / 2 + 1. The tables need no alignment.
struct Taps {
  const uint8_t* indices;  // int32_t, in pixels
  const uint8_t* weights;
  ptrdiff_t weightStep;  // bytes from one position's weights to the next one's
  ptrdiff_t count;
  ptrdiff_t origin = 0;  // the index that counts as 0

  Taps(const void* indexTable, const void* weightTable, ptrdiff_t bytesPerPosition, ptrdiff_t positions)
      : indices(static_cast<const uint8_t*>(indexTable)),
        weights(static_cast<const uint8_t*>(weightTable)),
        weightStep(bytesPerPosition),
        count(positions) {}

  ptrdiff_t index(ptrdiff_t i) const { return load<int32_t>(indices + i * 4) - origin; }
  ptrdiff_t firstTap(ptrdiff_t i, ptrdiff_t taps) const { return index(i) - taps / 2 + 1; }
  const uint8_t* weightsOf(ptrdiff_t i) const { return weights + i * weightStep; }
  // From one position's index to another's. In 32 bits, so that loops over positions take four at a time.
  int32_t distance(ptrdiff_t i, ptrdiff_t j) const {
    return std::abs(load<int32_t>(indices + j * 4) - load<int32_t>(indices + i * 4));
  }
  // About how many different source pixels the positions read. There is one position at least.
  ptrdiff_t pixelsRead(ptrdiff_t taps) const { return std::min(count * taps, distance(0, count - 1) + taps); }

  Taps part(ptrdiff_t first, ptrdiff_t n) const {
    Taps some(indices + first * 4, weightsOf(first), weightStep, n);
    some.origin = origin;
    return some;
  }
};

}  // namespace kuvi
