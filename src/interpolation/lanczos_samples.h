// The Lanczos filters of 2 and 3 lobes by the distance of a tap: tables of samples with straight lines between them.
#pragma once

#include <array>
#include <numbers>

#include "vecmath/constant_sine.h"

namespace kuvi {

template <int Lobes>
constexpr int lanczosSamplesPerPixel = Lobes == 2 ? 200 : 100;

// A spare zero follows the last sample: where the caller rounds upwards, a distance inside can come out as the last.
template <int Lobes>
constexpr auto lanczosSamples = [] {
  constexpr int n = lanczosSamplesPerPixel<Lobes>;
  std::array<float, Lobes * n + 2> samples{1};
  for (int k = 1; k < Lobes * n; ++k) {
    const double angle = std::numbers::pi * k / n;
    if (k % n != 0)
      samples[k] =
          static_cast<float>(Lobes * sineOfTurn(k % (2 * n), 2 * n) * sineOfTurn(k, 2 * Lobes * n) / (angle * angle));
  }
  return samples;
}();

}  // namespace kuvi
