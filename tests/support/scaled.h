// What integer functions with a scale factor answer.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

// x * 2^-scaleFactor, halves to even, saturated; exact in double for every factor that leaves anything.
template <class T>
T scaled(double x, int scaleFactor) {
  const double v = std::nearbyint(std::ldexp(x, -std::max(-900, std::min(900, scaleFactor))));
  using Limits = std::numeric_limits<T>;
  return static_cast<T>(std::max<double>(Limits::min(), std::min<double>(Limits::max(), v)));
}
