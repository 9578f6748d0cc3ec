// The cubic kernels: the weight of a tap by its distance from the sample point. Each is one polynomial for distances
// below 1 and another for those below 2, in doubles, rounded once; the order of the operations shows in the last bit.
#pragma once

#include <array>

#include "kuvi/types.h"

namespace kuvi {

// A kernel of the family with the parameters B and C; the digit is the power.
struct CubicPieces {
  double inner3, inner2, inner0, outer3, outer2, outer1, outer0;

  constexpr float operator()(double t) const {
    if (t >= 2) return 0;
    if (t < 1) return static_cast<float>((inner3 * t + inner2) * t * t + inner0);
    return static_cast<float>(((outer3 * t + outer2) * t + outer1) * t + outer0);
  }
};

inline constexpr CubicPieces catmullRomKernel = {1.5, -2.5, 1, -0.5, 2.5, -4, 2};
inline constexpr CubicPieces b05c03Kernel = {0.95, -1.7, 5.0 / 6, -23.0 / 60, 2, -3.4, 28.0 / 15};

constexpr float bSplineKernel(double t) {
  if (t >= 2) return 0;
  if (t < 1) return static_cast<float>((0.5 * t * t - t) * t + 2.0 / 3);
  return static_cast<float>((-1.0 / 6 * t * t + t) * t + (4.0 / 3 - t - t));
}

// At the distance 1 this leaves 2^-53.
constexpr float lagrangeKernel(double t) {
  if (t >= 2) return 0;
  if (t < 1) return static_cast<float>((0.5 * t * t - t - 0.5) * t + 1);
  return static_cast<float>((-1.0 / 6 * t * t + t - 11.0 / 6) * t + 1);
}

// The kernel of one of the four cubic codes, where kuvInterpCubic stands for Catmull-Rom.
constexpr float cubicKernel(kuviInterpolation code, double distance) {
  switch (code) {
    case kuvInterpCubicLagrange: return lagrangeKernel(distance);
    case kuvInterpCubicBSpline: return bSplineKernel(distance);
    case kuvInterpCubicB05C03: return b05c03Kernel(distance);
    default: return catmullRomKernel(distance);
  }
}

// The weights of the taps from index - 1 to index + 2, for a point that lies `fraction` behind its index. Distances are
// formed in floats, which drops low bits of the fraction; the weights are not divided by their sum.
template <class Kernel>
std::array<float, 4> weightsOfKernel(Kernel kernel, float fraction) {
  const float toFirstTap = -1 - fraction;
  std::array<float, 4> weights;
  for (int k = 0; k < 4; ++k) {
    const float toTap = toFirstTap + static_cast<float>(k);
    weights[k] = kernel(toTap < 0 ? -toTap : toTap);
  }
  return weights;
}

inline std::array<float, 4> cubicWeights(kuviInterpolation code, float fraction) {
  return weightsOfKernel([code](double distance) { return cubicKernel(code, distance); }, fraction);
}

}  // namespace kuvi
