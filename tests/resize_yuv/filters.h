// Sample points and filter weights, computed plainly, for the tests of the frames.
#pragma once

#include <cmath>
#include <numbers>
#include <vector>

#include "kuvi.h"

// From the tap at index - taps / 2 + 1 on. Lanczos is sampled 100 or 200 times a pixel, with straight lines between.
inline std::vector<float> weightsAt(kuviInterpolation interpolation, int taps, float fraction) {
  const double lobes = taps / 2, perPixel = taps == 4 ? 200 : 100;
  const auto sample = [&](int i) {
    const double x = std::numbers::pi * i / perPixel;
    // Whole pixels are set to an exact 1 or 0: at 0 the formula would divide by zero, and at the
    // others the sine of a rounded multiple of pi isn't quite 0.
    if (i % int(perPixel) == 0 || i > lobes * perPixel) return i == 0 ? 1.0f : 0.0f;
    return float(lobes * std::sin(x) * std::sin(x / lobes) / (x * x));
  };
  const auto weight = [&](float distance) {
    const double d = distance;
    if (interpolation == kuvInterpLanczos) {
      // The distance is never negative, so int() rounds down: with 4 taps 0.3125 is 62.5, halfway
      // between samples 62 and 63.
      const float x = distance * float(perPixel);
      return sample(int(x)) + (x - float(int(x))) * (sample(int(x) + 1) - sample(int(x)));
    }
    if (d >= 2) return 0.0f;
    if (interpolation == kuvInterpCubic)
      return float(d < 1 ? (1.5 * d - 2.5) * d * d + 1 : ((-0.5 * d + 2.5) * d - 4) * d + 2);
    return float(d < 1 ? ((0.5 * d * d - d) - 0.5) * d + 1 : ((-d * d / 6 + d) - 11.0 / 6) * d + 1);
  };
  std::vector<float> weights;
  float sum = 0;
  // With 4 taps and a fraction of 0.25 the distances are 1.25, 0.25, 0.75 and 1.75.
  for (int k = 0; k < taps; ++k)
    sum += weights.emplace_back(weight(std::abs(float(1 - taps / 2) - fraction + float(k))));
  if (interpolation == kuvInterpLanczos)
    for (float& w : weights) w /= sum;
  return weights;
}

// Centres are mapped onto centres: at scale 0.5, d = 0 lies at -0.25, which floor makes index -1
// and fraction 0.75.
struct Sample {
  int index;
  float fraction;
  Sample(int d, double scale, int first = 0) {
    const double at = (d + 0.5) * scale + (first - 0.5);
    index = int(std::floor(at));
    fraction = float(at - index);
  }
};

// Float sums depend on their order, so the models choose between this one and oneByOne.
inline float inPairs(const float* p, int taps) {
  const float four = (p[0] + p[1]) + (p[2] + p[3]);
  return taps == 4 ? four : four + (p[4] + p[5]);
}

inline float oneByOne(const float* p, int taps) { return taps == 1 ? p[0] : oneByOne(p, taps - 1) + p[taps - 1]; }

// The cast drops the fraction, so callers round first.
inline uint8_t toByte(double whole) { return uint8_t(whole < 0 ? 0 : whole > 255 ? 255 : whole); }
