// Whole numbers in the directions that calls ask for: 0 toward zero, 1 to the nearest with halves to even, others to
// the nearest with halves away from zero.
#pragma once

#include <cmath>

inline double rounded(double x, int mode) {
  if (mode == 1) return std::nearbyint(x);
  const double whole = std::trunc(x);
  // Not std::round: one standard library lifts 0.49999997 to 1.
  return mode == 0 || std::abs(x - whole) < 0.5 ? whole : whole + std::copysign(1, x);
}
