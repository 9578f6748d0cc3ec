// Floats of so different sizes that every addition rounds: sums that are made in another order have other bits.
#pragma once

#include <cmath>

#include "support/guarded.h"

struct UnevenImage : TestImage<float> {
  UnevenImage(int width, int height, int channels, int padding, uint64_t seed = 1)
      : TestImage(width, height, channels, padding, seed) {
    for (int y = 0; y < height; ++y)
      for (int k = 0; k < width * channels; ++k)
        set(k, y, std::ldexp(get(k, y) / 3, testValue<uint8_t>(k + y + seed) % 24));
    remember();
  }
};
