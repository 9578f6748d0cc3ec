// What a moment state holds. The caller's block needs no alignment, so it is read and written as a whole.
#pragma once

#include "frame/image.h"
#include "kuvi/moments.h"

namespace kuvi {

// [j][i] is the sum of value * x^i * y^j over the region, whose first pixel is at 0, 0. Orders above 3 stay 0.
struct ChannelMoments {
  double m[4][4];
};

struct MomentData {
  static constexpr uint32_t ready = 35;

  uint32_t id;
  AccuracyHint hint;
  int32_t channels;  // -1 until the first image
  int32_t unused;
  ChannelMoments channel[3];
};
static_assert(sizeof(MomentData) == 400);

}  // namespace kuvi
