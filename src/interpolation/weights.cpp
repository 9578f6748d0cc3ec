// The cubic and the Lanczos filters. Every operation stands where results need it: weights are the same to the bit on
// every build.
#include "interpolation/weights.h"

#include <cmath>

#include "frame/vec.h"
#include "interpolation/lanczos_samples.h"

namespace kuvi {
namespace {

template <int Lobes>
float lanczos(float distance) {
  if (!(distance < Lobes)) return 0;
  const float place = distance * lanczosSamplesPerPixel<Lobes>;
  const int k = static_cast<int>(place);
  const auto& samples = lanczosSamples<Lobes>;
  return (samples[k + 1] - samples[k]) * (place - static_cast<float>(k)) + samples[k];
}

}  // namespace

CubicWeights::CubicWeights(float b, float c) : isBSpline(b == 1 && c == 0) {
  const double B = b, C = c;
  general = {.inner3 = 2 - 1.5 * B - C,
             .inner2 = -3 + B + B + C,
             .inner0 = 1 - 1.0 / 3 * B,
             .outer3 = -1.0 / 6 * B - C,
             .outer2 = 5 * C + B,
             .outer1 = -(B + B + 8 * C),
             .outer0 = 4.0 / 3 * B + 4 * C};
  // 0.3 is no float; whoever asks for the nearest one gets the filter of 0.3 itself.
  accurate = b == 0.5f && c == 0.3f ? b05c03Kernel : general;
}

std::array<float, 4> CubicWeights::operator()(float fraction) const {
  return isBSpline ? weightsOfKernel(bSplineKernel, fraction) : weightsOfKernel(accurate, fraction);
}

std::array<float, 4> CubicWeights::forFixedPoint(float fraction) const {
  const double toFirstTap = -1 - fraction;
  std::array<float, 4> weights;
  for (int k = 0; k < 4; ++k) weights[k] = general(std::abs(toFirstTap + k));
  return weights;
}

template <int Lobes>
std::array<float, 2 * Lobes> lanczosWeights(float fraction) {
  const float toFirstTap = (1 - Lobes) - fraction;
  std::array<float, 2 * Lobes> weights;
  float sum = 0;
  for (int k = 0; k < 2 * Lobes; ++k) {
    weights[k] = lanczos<Lobes>(std::abs(toFirstTap + static_cast<float>(k)));
    sum += weights[k];
  }
  for (float& weight : weights) weight /= sum;
  return weights;
}

template std::array<float, 4> lanczosWeights<2>(float);
template std::array<float, 6> lanczosWeights<3>(float);

int16_t toFixedPoint(double weight) {
  // The small term lifts what rounding has left just below a whole number. It also turns -1024 into -1023.
  const f64x2 scaled = splat<f64x2>(weight * 16384 + 1e-7);
  return static_cast<int16_t>(truncate(scaled, scaled)[0]);
}

}  // namespace kuvi
