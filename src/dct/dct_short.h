// Cosine transforms of short lines, in place. V is a float or four lines.
#pragma once

#include <cmath>

#include "dct/dct.h"
#include "fourier/butterflies.h"

namespace kuvi::fourier {

// factor * (cos, sin) of k π / 16, each the nearest float.
constexpr Complex<float> sixteenths(int k, double factor) {
  return {static_cast<float>(factor * sineOfTurn(8 - k, 32)), static_cast<float>(factor * sineOfTurn(k, 32))};
}

// (a cos + b sin, a sin - b cos): a reflection, which is its own inverse.
template <class V>
Complex<V> reflected(V a, V b, Complex<float> by) {
  return {a * by.re + b * by.im, a * by.im - b * by.re};
}

// Four values: the whole of that length, and the even half of eight.
template <int N>
struct FourCosines {
  static constexpr float level = N == 4 ? 0.5f : rootOfHalf / 2;
  static constexpr Complex<float> slope = sixteenths(2, N == 4 ? std::numbers::sqrt2 / 2 : 0.5);

  template <class V>
  static void forward(V* x) {
    const V outer = x[0] + x[3], inner = x[1] + x[2];
    const Complex<V> odd = reflected(x[0] - x[3], x[1] - x[2], slope);
    assign(x, (outer + inner) * level, odd.re, (outer - inner) * level, odd.im);
  }
  template <class V>
  static void inverse(V* x) {
    const V outer = (x[0] + x[2]) * level, inner = (x[0] - x[2]) * level;
    const Complex<V> odd = reflected(x[1], x[3], slope);
    assign(x, outer + odd.re, inner + odd.im, inner - odd.im, outer - odd.re);
  }
};

struct EightCosines {
  static constexpr float rootOfTwo = 2 * rootOfHalf;
  static constexpr Complex<float> first = sixteenths(1, std::numbers::sqrt2 / 4);
  static constexpr Complex<float> fifth = sixteenths(5, std::numbers::sqrt2 / 4);

  template <class V>
  static void forward(V* x) {
    V even[] = {x[0] + x[7], x[1] + x[6], x[2] + x[5], x[3] + x[4]};
    FourCosines<8>::forward(even);
    const V a = (x[0] - x[7]) * rootOfTwo, b = (x[3] - x[4]) * rootOfTwo;
    const V p = (x[1] - x[6]) + (x[2] - x[5]), m = (x[1] - x[6]) - (x[2] - x[5]);
    const Complex<V> y17 = reflected(a + p, b + m, first), y53 = reflected(a - p, b - m, fifth);
    assign(x, even[0], y17.re, even[1], y53.im, even[2], y53.re, even[3], y17.im);
  }
  template <class V>
  static void inverse(V* x) {
    V even[] = {x[0], x[2], x[4], x[6]};
    FourCosines<8>::inverse(even);
    const Complex<V> x17 = reflected(x[1], x[7], first), x53 = reflected(x[5], x[3], fifth);
    const Complex<V> sum = (x17 + x53) * rootOfTwo, difference = x17 - x53;
    const V odd[] = {sum.re, difference.re + difference.im, difference.re - difference.im, sum.im};
    for (int n = 0; n < 4; ++n) {
      x[n] = even[n] + odd[n];
      x[7 - n] = even[n] - odd[n];
    }
  }
};

template <class V>
void dctByButterflies(int length, V* x, Direction direction) {
  const bool forward = direction == Direction::forward;
  if (length == 2) assign(x, x[0] * rootOfHalf + x[1] * rootOfHalf, x[0] * rootOfHalf - x[1] * rootOfHalf);
  if (length == 4) forward ? FourCosines<4>::forward(x) : FourCosines<4>::inverse(x);
  if (length == 8) forward ? EightCosines::forward(x) : EightCosines::inverse(x);
}

// Plain sums. Samples n and N - 1 - n share their cosines at even frequencies, and have opposite ones at odd
// frequencies.
class DctByCosines {
 public:
  explicit DctByCosines(const DctPlan& plan)
      : length(plan.length),
        cosine(plan.cosine.get()),
        firstScale(static_cast<float>(1 / std::sqrt(length))),
        scale(static_cast<float>(std::numbers::sqrt2 / std::sqrt(length))) {}

  template <class V>
  void forward(V* x) const {
    V folded[2][shortestDctByChirp / 2];
    for (int n = 0; n < length / 2; ++n) {
      folded[0][n] = x[n] + x[length - 1 - n];
      folded[1][n] = x[n] - x[length - 1 - n];
    }
    folded[0][length / 2] = x[length / 2];
    for (int k = 0; k < length; ++k) {
      const int terms = k % 2 == 0 ? (length + 1) / 2 : length / 2;
      x[k] = total(folded[k % 2], 1, terms, k, 2 * k) * (k == 0 ? firstScale : scale);
    }
  }

  template <class V>
  void inverse(V* x) const {
    V y[shortestDctByChirp];
    for (int k = 0; k < length; ++k) y[k] = x[k] * (k == 0 ? firstScale : scale);
    for (int n = 0; n < length / 2; ++n) {
      const int angle = 2 * n + 1;
      const V even = total(y, 2, (length + 1) / 2, 0, 2 * angle), odd = total(y + 1, 2, length / 2, angle, 2 * angle);
      x[n] = even + odd;
      x[length - 1 - n] = even - odd;
    }
    if (length % 2 == 1) x[length / 2] = middleSample(y);
  }

 private:
  // Of an odd length: its cosines are 1, 0, -1, 0 and so on. The even frequencies go into four sums while four are
  // left, then into two: those that are added and those that are subtracted.
  template <class V>
  V middleSample(const V* y) const {
    V four[4] = {};
    int k = 0;
    for (; k + 6 < length; k += 8)
      for (int i = 0; i < 4; ++i) four[i] += y[k + 2 * i];
    V two[] = {four[0] + four[2], four[1] + four[3]};
    for (; k < length; k += 2) two[k / 2 % 2] += y[k];
    return two[0] - two[1];
  }

  // Of values that lie `stride` apart, times the cosines of an angle that grows by `turn`.
  template <class V>
  V total(const V* values, int stride, int count, int angle, int turn) const {
    V sum{};
    for (int i = 0; i < count; ++i) {
      sum += values[i * stride] * cosine[angle];
      angle += angle + turn < 4 * length ? turn : turn - 4 * length;
    }
    return sum;
  }

  const int length;
  const float* const cosine;
  const float firstScale, scale;
};

}  // namespace kuvi::fourier
