// Weights from a symmetric kernel that is given as a table: samples by distance, with straight lines between them.
#pragma once

#include "interpolation/window.h"

namespace kuvi {

inline constexpr int samplesPerPixel = 100;

// From the distance 0 to Taps / 2, and one more for the last to lean on.
template <int Taps>
using KernelTable = std::array<float, Taps / 2 * samplesPerPixel + 2>;

// Where the taps of four points fall in a table. distanceOf(tap) has any sign, and may lie beyond the kernel's end.
template <int Taps>
struct Places {
  Wide<i32x4, Taps> sample;
  Wide<f32x4, Taps> behindSample;

  template <class DistanceOf>
  explicit Places(DistanceOf distanceOf) {
    for (int tap = 0; tap < Taps; ++tap) {
      const f32x4 place = min(magnitude(distanceOf(tap)), splat<f32x4>(Taps / 2)) * samplesPerPixel;
      sample[tap] = truncate(place);
      behindSample[tap] = place - toFloat(sample[tap]);
    }
  }
};

// Out of line, so that the samples' numbers come from memory: taking them from the lanes of registers is slower.
template <int Taps>
[[gnu::noinline]] Wide<f32x4, Taps> weightsAt(const KernelTable<Taps>& table, const Places<Taps>& places) {
  Wide<f32x4, Taps> weights;
  for (int tap = 0; tap < Taps; ++tap) {
    const auto around = gatherTwo<float>(addresses(table, places.sample[tap]), 0);
    weights[tap] = byDifference(around[0], around[1], places.behindSample[tap]);
  }
  return weights;
}

}  // namespace kuvi
