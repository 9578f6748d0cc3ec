// The three filters as functions of the distance x >= 0, in the precision of the weights (float or double), and the
// weights that they give the taps of one position.
#pragma once

#include <cmath>
#include <numbers>
#include <span>

namespace kuvi::resize::antialias {

struct Tent {
  static constexpr int radius = 1;

  template <class Real>
  Real operator()(Real x) const {
    return x < 1 ? 1 - x : 0;
  }
};

// One formula for every B and C, always in doubles. Its brackets show in the last bit of 64f results.
struct Cubic {
  static constexpr int radius = 2;
  double b, c;

  template <class Real>
  Real operator()(Real distance) const {
    const double x = distance;
    if (x >= 2) return 0;
    if (x < 1) return static_cast<Real>(((2 - 1.5 * b - c) * x + (-3 + 2 * b + c)) * x * x + (1 - 1.0 / 3 * b));
    return static_cast<Real>((((-1.0 / 6 * b - c) * x + (b + 5 * c)) * x - (2 * b + 8 * c)) * x +
                             (4.0 / 3 * b + 4 * c));
  }
};

struct Lanczos {
  int radius;  // the lobes: 2 or 3

  template <class Real>
  Real operator()(Real x) const {
    constexpr Real pi = std::numbers::pi_v<Real>;
    const auto sinc = [](double angle) { return static_cast<Real>(angle == 0 ? 1 : std::sin(angle) / angle); };
    const auto lobes = static_cast<Real>(radius);
    return x >= lobes ? 0 : sinc(pi * x) * sinc(x / lobes * pi);
  }
};

// The weights of the taps around a sample point that lies `fraction` behind its index. A scale below 1 widens the
// filter. They are divided by their sum, so that a flat image stays flat.
template <class Real, class Filter>
void weighTaps(const Filter& filter, double scale, double fraction, std::span<Real> weights) {
  const ptrdiff_t taps = std::ssize(weights);
  const auto toFirstTap = static_cast<Real>(static_cast<double>(1 - taps / 2) - fraction);
  Real sum = 0;
  for (ptrdiff_t k = 0; k < taps; ++k) {
    const auto distance = static_cast<Real>(std::abs((toFirstTap + static_cast<Real>(k)) * scale));
    weights[k] = static_cast<Real>(filter(distance) * scale);
    sum += weights[k];
  }
  for (Real& weight : weights) weight /= sum;
}

}  // namespace kuvi::resize::antialias
