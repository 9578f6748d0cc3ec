// What a resize with antialiasing gives, element by element: to the bit, and as the filter in exact arithmetic.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "resize_antialias/antialiaser.h"

// Takes a distance, so x must not be negative. Types and order of operations are part of the
// result: regrouping a product or widening a value can change the last bit.
template <class Real>
Real filterAt(Method m, Real x) {
  if (x >= Real(m.halfLen)) return 0;
  if (m.interpolation == kuvInterpLinear) return 1 - x;
  if (m.interpolation == kuvInterpLanczos) {
    // Avoids 0 / 0.
    if (x == 0) return 1;
    const Real pi = Real(std::numbers::pi);
    // The products are rounded to Real before they widen to double for the sine, and the two radii
    // multiply in different orders.
    const double a = pi * x, b = m.halfLen == 2 ? pi / 2 * x : x / 3 * pi;
    return Real(std::sin(a) / a) * Real(std::sin(b) / b);
  }
  const double B = m.b, C = m.c, t = x;
  // The two cubic pieces meet at t = 1, where both give B / 6. With B = 0 and C = 0.5, t = 0.5
  // gives 0.5625.
  if (t < 1) return Real(((2 - 1.5 * B - C) * t + (-3 + 2 * B + C)) * t * t + (1 - B * 0.3333333333333333));
  return Real((((-B * 0.16666666666666666 - C) * t + (B + 5 * C)) * t - (2 * B + 8 * C)) * t +
              (B * 1.3333333333333333 + 4 * C));
}

// The same filters as they are published.
inline double idealFilter(Method m, double x) {
  const double B = m.b, C = m.c, a = std::numbers::pi * x, lobes = m.halfLen;
  if (x >= m.halfLen) return 0;
  if (m.interpolation == kuvInterpLinear) return 1 - x;
  if (m.interpolation == kuvInterpLanczos) return x == 0 ? 1 : lobes * std::sin(a) * std::sin(a / lobes) / (a * a);
  if (x < 1) return ((12 - 9 * B - 6 * C) * x * x * x + (-18 + 12 * B + 6 * C) * x * x + (6 - 2 * B)) / 6;
  return ((-B - 6 * C) * x * x * x + (6 * B + 30 * C) * x * x + (-12 * B - 48 * C) * x + (8 * B + 24 * C)) / 6;
}

// One destination column or row.
template <class Real>
struct Sample {
  std::vector<int> taps;  // the source positions that are read
  std::vector<Real> weights;
  std::vector<double> idealWeights;
  bool lowZone = false, highZone = false;

  bool zone() const { return lowZone || highZone; }

  // When reducing, the filter is stretched by the ratio. For 10 to 4 with halfLen 1, h is 3, and
  // column 0 lies at 0.75 with taps -2 to 3. Its weights before normalising are 0.4 times 0, 0.3,
  // 0.7, 0.9, 0.5 and 0.1, which add up to 1.
  Sample(Method m, int srcLen, int dstLen, int d, int kind, bool lowInMemory, bool highInMemory) {
    const double ratio = double(srcLen) / dstLen, scale = dstLen < srcLen ? double(dstLen) / srcLen : 1;
    const int h = dstLen < srcLen ? int(std::ceil(ratio * m.halfLen)) : m.halfLen;
    const double s = (d + 0.5) * ratio - 0.5;
    const int first = int(std::floor(s)) - h + 1;
    // Zones are judged before taps are folded back. A sample that crosses both edges counts as low
    // only.
    lowZone = first < 0 && !lowInMemory;
    highZone = !lowZone && first + 2 * h > srcLen && !highInMemory;
    // The distance is rounded to Real once and then stepped in Real, whereas the ideal weights
    // stay in double throughout.
    const Real firstDistance = Real((1 - h) - (s - std::floor(s)));
    for (int k = 0; k < 2 * h; ++k) {
      int p = first + k;
      // One reflection may land beyond the other edge of a short source. With 3 pixels and a
      // mirror, -5 becomes 5, then -1, then 1. A position on an in-memory side is kept as it is.
      while ((p < 0 && !lowInMemory) || (p >= srcLen && !highInMemory)) {
        // With a single pixel a mirror would swap -1 and 1 for ever, so that case takes the pixel
        // itself.
        if (kind == kuvBorderReplicate || (srcLen == 1 && !lowInMemory && !highInMemory)) p = p < 0 ? 0 : srcLen - 1;
        else if (kind == kuvBorderMirror) p = p < 0 ? -p : 2 * (srcLen - 1) - p;
        else p = p < 0 ? -1 - p : 2 * srcLen - 1 - p;
      }
      taps.push_back(p);
      weights.push_back(Real(scale * filterAt(m, std::abs(Real(scale * (firstDistance + Real(k)))))));
      idealWeights.push_back(idealFilter(m, std::abs(first + k - s) * scale));
    }
    normalise(weights);
    normalise(idealWeights);
  }

 private:
  template <class Number>
  static void normalise(std::vector<Number>& all) {
    // Added from the first tap to the last in the weights' own precision, since another order
    // could round differently.
    const Number sum = std::accumulate(all.begin(), all.end(), Number(0));
    for (Number& w : all) w /= sum;
  }
};

// The products of values and weights, in each of the orders of addition.
template <class Real>
class Products {
 public:
  // Only references are kept, so both vectors must outlive this object.
  Products(const std::vector<Real>& values, const std::vector<Real>& weights)
      : n(int(values.size())), v(values), w(weights) {}
  const int n;

  // Uses only the second weight and so takes the two to add up to 1.
  Real blend() const { return v[0] + (v[1] - v[0]) * w[1]; }
  // The leading 0 turns a sum of negative zeros into +0.
  Real blendOfDoubles() const { return 0 + v[0] * (1 - w[1]) + v[1] * w[1]; }
  Real oneByOne() const { return every(1, 0, n); }
  Real evenPlusOdd() const { return every(2, 0, n) + every(2, 1, n); }
  Real inPairs() const { return n == 4 ? pair(0) + pair(2) : pair(0) + pair(2) + pair(4); }
  // For exactly four taps.
  Real outerAndInnerPair() const { return pair(1) + (p(0) + p(3)); }

  Real byEights() const {
    const auto s = [&](int m) { return every(8, m, n / 8 * 8); };
    Real sum = ((s(0) + s(1)) + (s(2) + s(3))) + ((s(4) + s(5)) + (s(6) + s(7)));
    // The rest is added from the back: with 12 taps, 11, 10, 9 and 8.
    for (int k = n - 1; k >= n / 8 * 8; --k) sum += p(k);
    return sum;
  }
  // `neighbours`: the four sums are added as (0 + 1) + (2 + 3).
  Real oneChannel(bool neighbours) const {
    // Starting from -0 leaves the sign of a first term of -0 intact, which +0 would not.
    Real s[4] = {-0.f, -0.f, -0.f, -0.f};
    for (int k = 0; k < n; ++k) {
      if (k >= n / 8 * 8) s[k % 4] += p(k);
      else if (k % 8 < 4) s[k % 4] += p(k) + p(k + 4);
    }
    return neighbours ? (s[0] + s[1]) + (s[2] + s[3]) : (s[0] + s[2]) + (s[1] + s[3]);
  }
  Real threeChannels() const {
    const auto s = [&](int m) { return every(4, m, n / 4 * 4); };
    return andLastTwo((s(1) + s(3)) + (s(2) + s(0)));
  }
  Real fourChannels() const {
    Real s[2] = {};
    // Pairs alternate between the two sums: taps 0 and 1 go to the first, 2 and 3 to the second, 4
    // and 5 to the first again.
    for (int k = 0; k < n / 4 * 4; k += 2) s[k / 2 % 2] += pair(k);
    return andLastTwo(s[1] + s[0]);
  }
  Real pairsInTurn() const {
    Real sum = 0;
    for (int k = 0; k < n / 4 * 4; k += 2) sum += pair(k);
    return andLastTwo(sum);
  }

 private:
  Real p(int k) const { return v[k] * w[k]; }
  Real pair(int k) const { return p(k) + p(k + 1); }
  // The number of taps is even, so a remainder by 4 is always two taps, added singly.
  Real andLastTwo(Real sum) const { return n % 4 ? sum + p(n - 2) + p(n - 1) : sum; }
  Real every(int step, int first, int end) const {
    Real sum = 0;
    for (int k = first; k < end; k += step) sum += p(k);
    return sum;
  }

  const std::vector<Real>&v, &w;
};

template <class T>
struct Element {
  using Real = std::conditional_t<sizeof(T) == 8, double, float>;
  static constexpr bool doubles = sizeof(T) == 8;

  int channels;
  const Sample<Real>&x, &y;
  bool amongLastColumns;  // of the interior: its width mod 4

  // at(column, row) is the source's element of this channel.
  template <class At>
  T value(At at) const {
    // Each source row is summed across first, and those sums are then weighted down the column;
    // the other order would round differently.
    std::vector<Real> row(x.taps.size()), sums;
    for (int r : y.taps) {
      for (size_t k = 0; k < row.size(); ++k) row[k] = at(x.taps[k], r);
      sums.push_back(across({row, x.weights}));
    }
    const Real v = down({sums, y.weights});
    // Floats leave unrounded and unclamped, and NaN becomes the type's lowest value. Other
    // integers are cut toward zero in a zone and rounded in the current mode elsewhere, so 3.5
    // gives 3 or 4. Clamping comes before the cast, which is undefined out of range.
    if constexpr (std::is_floating_point_v<T>) return v;
    else if (std::isnan(v)) return std::numeric_limits<T>::min();
    else
      return T(std::clamp<float>(zone() ? std::trunc(v) : std::nearbyint(v), std::numeric_limits<T>::min(),
                                 std::numeric_limits<T>::max()));
  }

  template <class At>
  double ideal(At at) const {
    // No rounding to T and no clamping, so it can lie outside the range of T.
    double sum = 0;
    for (size_t r = 0; r < y.taps.size(); ++r)
      for (size_t k = 0; k < x.taps.size(); ++k)
        sum += y.idealWeights[r] * x.idealWeights[k] * at(x.taps[k], y.taps[r]);
    return sum;
  }

  // Crossing an edge in either direction changes the order of addition in both, and the rounding.
  bool zone() const { return x.zone() || y.zone(); }

 private:
  Real across(Products<Real> p) const {
    if (zone()) {
      if (channels == 1 && (doubles || x.zone())) return p.byEights();
      if (channels == 1 && p.n >= 8) return p.oneChannel(false);
      return channels == 4 && sizeof(T) > 1 && y.highZone && !x.zone() ? p.evenPlusOdd() : p.oneByOne();
    }
    if (doubles) return p.n < 8 ? p.oneByOne() : p.evenPlusOdd();
    if (p.n == 2) return p.blend();
    // With fewer than 8 taps the four sums are grouped differently in the last columns of the
    // interior, so equal taps may differ in the last bit.
    if (channels == 1) return p.oneChannel(p.n < 8 && !amongLastColumns);
    if (p.n < 8) return p.n == 4 ? p.outerAndInnerPair() : p.inPairs();
    return channels == 3 ? p.threeChannels() : p.fourChannels();
  }

  Real down(Products<Real> p) const {
    if (zone()) return p.oneByOne();
    if (doubles) return p.n == 2 ? p.blendOfDoubles() : p.oneByOne();
    if (p.n < 8) return p.n == 2 ? p.blend() : p.inPairs();
    return std::is_integral_v<T> ? p.pairsInTurn() : p.oneByOne();
  }
};
