// The cubic and the Lanczos filters. Every operation stands where results need it: weights are the same to the bit on
// every build.
#include "resize/weights.h"

#include <cmath>
#include <numbers>

#include "frame/vec.h"

namespace kuvi::resize {
namespace {

// sin(pi * k / n) for the compiler, which has no sine: the series, for an angle of at most a quarter turn.
constexpr double sinPi(int k, int n) {
  const int inHalfTurn = k % n;
  const double x = std::numbers::pi * (2 * inHalfTurn > n ? n - inHalfTurn : inHalfTurn) / n;
  double series = 1;
  for (int power = 25; power > 1; power -= 2) series = 1 - series * x * x / (power * (power - 1));
  return (k / n % 2 ? -x : x) * series;
}

// The filter is a table of samples with straight lines between them.
template <int Lobes>
constexpr int samplesPerPixel = Lobes == 2 ? 200 : 100;

// A spare zero follows the last sample: where the caller rounds upwards, a distance inside can come out as the last.
template <int Lobes>
constexpr auto lanczosSamples = [] {
  constexpr int n = samplesPerPixel<Lobes>;
  std::array<float, Lobes * n + 2> samples{1};
  for (int k = 1; k < Lobes * n; ++k) {
    const double angle = std::numbers::pi * k / n;
    if (k % n != 0) samples[k] = static_cast<float>(Lobes * sinPi(k, n) * sinPi(k, Lobes * n) / (angle * angle));
  }
  return samples;
}();

template <int Lobes>
float lanczos(float distance) {
  if (!(distance < Lobes)) return 0;
  const float place = distance * samplesPerPixel<Lobes>;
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

}  // namespace kuvi::resize
