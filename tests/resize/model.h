// What a resize gives, worked out element by element from its taps.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "resize/resizer.h"

// Works out what one element of a resized image must be, straight from its taps, keeping to a set
// order of float operations because the order can change the last bit. One Sample for the column
// and one for the row give the source positions and the weights, which come from cubicWeight or
// lanczosWeight. The pixels at those positions go into Element::p, and value then picks the
// arithmetic by method, pixel type and border zone. An Element only refers to its two Samples, so
// they must outlive it.
inline float cubicWeight(Method m, double t) {
  const double B = m.b, C = m.c;
  if (t >= 2) return 0;
  // This pair and the next have forms of their own, equal to the general ones in exact arithmetic
  // but rounded differently. The f in 0.3f matters: C is a float widened to double, which does not
  // equal 0.3.
  if (!m.fast && B == 1 && C == 0)
    return float(t < 1 ? (0.5 * t * t - t) * t + 2.0 / 3 : (-1.0 / 6 * t * t + t) * t + (4.0 / 3 - t - t));
  if (!m.fast && B == 0.5 && C == 0.3f)
    return float(t < 1 ? (0.95 * t - 1.7) * t * t + 5.0 / 6 : ((-23.0 / 60 * t + 2) * t - 3.4) * t + 28.0 / 15);
  // With B = 0 and C = 0.5, distance 0.5 gives 0.5625 and 1.5 gives -0.0625, so four taps around a
  // halfway point add up to 1.
  if (t < 1) return float(((2 - 1.5 * B - C) * t + (-3 + B + B + C)) * t * t + (1 - 1.0 / 3 * B));
  return float((((-1.0 / 6 * B - C) * t + (5 * C + B)) * t - (B + B + 8 * C)) * t + (4.0 / 3 * B + 4 * C));
}

// Draws straight lines between samples of the curve. With three lobes, distance 0.125 is place
// 12.5, halfway between samples 12 and 13.
inline float lanczosWeight(int lobes, float distance) {
  const int perPixel = lobes == 2 ? 200 : 100;
  const auto sample = [&](int k) {
    const double a = std::numbers::pi * k / perPixel;
    // Whole pixels get exactly 0 or 1: the sine of a rounded multiple of pi is not quite 0, and k
    // = 0 would divide by 0.
    return k % perPixel == 0 ? float(k == 0) : float(lobes * std::sin(a) * std::sin(a / lobes) / (a * a));
  };
  if (distance >= float(lobes)) return 0;
  const float place = distance * float(perPixel);
  const int k = int(place);
  return (sample(k + 1) - sample(k)) * (place - float(k)) + sample(k);
}

// One destination column or row.
struct Sample {
  std::vector<int> taps;  // the source positions that are read
  bool lowZone = false, highZone = false;
  double fraction = 0;
  std::vector<float> weights;
  std::vector<int> fixedWeights;

  bool zone() const { return lowZone || highZone; }

  Sample(Method m, int srcLen, int dstLen, int d, int kind, bool lowInMemory, bool highInMemory) {
    if (m.interpolation == kuvInterpNearest) {
      // The -1 sends a centre that falls on a pixel edge to the lower pixel: from 4 to 2, d = 0
      // gives 3 / 4 = 0 and d = 1 gives 11 / 4 = 2.
      taps = {((2 * d + 1) * srcLen - 1) / (2 * dstLen)};
      return;
    }
    const int g = std::gcd(srcLen, dstLen);
    // The quotient is formed before the product, which fixes the rounding. From 8 to 12, d = 0
    // gives 0.5 * (2 / 3) - 0.5 = -0.167, so the fraction is 0.833 and the linear taps are -1 and
    // 0.
    const double s = (d + 0.5) * (double(srcLen / g) / (dstLen / g)) - 0.5;
    fraction = s - std::floor(s);
    for (int k = 0; k < 2 * m.halfLen; ++k) {
      int tap = int(std::floor(s)) - m.halfLen + 1 + k;
      // At length 8, tap -1 becomes 0, or 1 with mirror, and tap 8 becomes 7, or 6 with mirror.
      // One fold is enough only while srcLen is greater than halfLen.
      if (tap < 0 && !lowInMemory) {
        lowZone = true;
        tap = kind == kuvBorderReplicate ? 0 : kind == kuvBorderMirror ? -tap : -tap - 1;
      } else if (tap >= srcLen && !highInMemory) {
        highZone = true;
        tap = kind == kuvBorderReplicate ? srcLen - 1 : 2 * srcLen - tap - (kind == kuvBorderMirror ? 2 : 1);
      }
      taps.push_back(tap);
    }
    weigh(m);
  }

 private:
  void weigh(Method m) {
    // Keeps 14 fractional bits and cuts the rest: 1/3 becomes 5461. The other linear weight is the
    // remainder, 10923, so the two add up to exactly 16384.
    const auto fixed = [](double w) { return int16_t(int(w * 16384 + 1e-7)); };
    if (m.interpolation == kuvInterpLinear) {
      fixedWeights = {16384 - fixed(fraction), fixed(fraction)};
      return;
    }
    const float first = float(1 - m.halfLen) - float(fraction);
    for (int k = 0; k < 2 * m.halfLen; ++k) {
      const float distance = std::abs(first + float(k));
      if (m.interpolation == kuvInterpLanczos) weights.push_back(lanczosWeight(m.halfLen, distance));
      else weights.push_back(cubicWeight(m, m.fast ? std::abs(double(first) + k) : distance));
    }
    const float sum = std::accumulate(weights.begin(), weights.end(), 0.f);
    for (float& w : weights) {
      if (m.interpolation == kuvInterpLanczos) w /= sum;
      fixedWeights.push_back(fixed(w));
    }
  }
};

// The sum of products in an order such as "((01)(23))4": from left to right, brackets first.
inline float sumInOrder(const char*& order, const float* products) {
  // The pointer is shared with the nested calls, so each one also steps past its closing bracket.
  // "(02)(13)" gives (p0 + p2) + (p1 + p3).
  const auto term = [&] { return *order++ == '(' ? sumInOrder(order, products) : products[order[-1] - '0']; };
  float sum = term();
  while (*order && *order != ')') sum += term();
  if (*order) ++order;
  return sum;
}

// One element: p[r][k] are its taps.
template <class T>
struct Element {
  Method method;
  int channels, kind;
  const Sample &x, &y;
  bool amongLastColumns;  // of the interior: its width mod 4
  T p[6][6] = {};

  T value() const {
    const bool zone = x.zone() || y.zone();
    if (method.interpolation == kuvInterpNearest) return p[0][0];
    if (method.interpolation == kuvInterpLinear && method.fast && zone) return T(linearZoneInBytes());
    if (method.fast) return T(fixedPoint());
    const auto v = method.interpolation == kuvInterpLinear ? blended() : weighted(zone);
    // Integers round to the nearest, with ties to even in the default rounding mode, and stay
    // within the type. NaN becomes the lowest value, such as -32768 for int16_t.
    if constexpr (std::is_floating_point_v<T>) return v;
    else if (std::isnan(v)) return std::numeric_limits<T>::min();
    else return T(std::clamp<float>(std::nearbyint(v), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }

 private:
  using Real = std::conditional_t<std::is_same_v<T, double>, double, float>;

  int linearZoneInBytes() const {
    const auto mix = [](int a, int b, const Sample& s) {
      const int v = a * s.fixedWeights[0] + b * s.fixedWeights[1];
      // A half goes up, and after an odd whole part so does 1/16384 less: 24575, just under 1.5,
      // gives 2, while 8191, just under 0.5, gives 0.
      return (v + (v >> 14) % 2 + 8192) >> 14;
    };
    return mix(mix(int(p[0][0]), int(p[0][1]), x), mix(int(p[1][0]), int(p[1][1]), x), y);
  }

  int fixedPoint() const {
    int64_t down = 1 << 19;
    for (size_t r = 0; r < y.taps.size(); ++r) {
      int across = 128;
      for (size_t k = 0; k < x.taps.size(); ++k) across += x.fixedWeights[k] * int(p[r][k]);
      // The row sum keeps six fractional bits, so a flat 100 gives 6400 here. The 14 bits of the
      // column's weights make 20, which the last shift removes.
      down += y.fixedWeights[r] * int16_t(across >> 8);
    }
    return std::clamp(int32_t(down) >> 20, 0, 255);
  }

  Real blended() const {
    const Real a = p[0][0], b = p[0][1], c = p[1][0], d = p[1][1], fx = Real(x.fraction), fy = Real(y.fraction);
    const Real upper = a + (b - a) * fx, lower = c + (d - c) * fx;
    const bool side = x.zone() && !y.zone(), plainSide = sizeof(T) == 8 && channels == 1 && x.highZone;
    // Without mirror a folded linear tap is the same edge pixel as its neighbour, so there is
    // nothing to mix in that direction.
    if (kind != kuvBorderMirror && y.zone()) return upper;
    if (kind != kuvBorderMirror && side) return a + (c - a) * fy;
    if (side && !plainSide) return upper + ((c - upper) + (d - c) * fx) * fy;
    return upper + (lower - upper) * fy;
  }

  float weighted(bool zone) const {
    const bool six = method.halfLen == 3;
    const char* const inPairs = six ? "((01)(23))(45)" : "(01)(23)";
    const char* const inTapOrder = six ? "012345" : "0123";
    const char* across;
    // Each string names every tap once; only the order of the additions differs.
    if (zone && six) across = channels == 1 ? "051423" : inTapOrder;
    else if (zone) across = channels == 4 && std::is_integral_v<T> ? inTapOrder : "0312";
    else if (channels > 1) across = six ? inPairs : "(12)(03)";
    else if (amongLastColumns) across = six ? "(042)(153)" : "(02)(13)";
    else across = six ? "((04)(15))(23)" : inPairs;

    float rows[6], products[6];
    for (size_t r = 0; r < y.taps.size(); ++r) {
      for (size_t k = 0; k < x.taps.size(); ++k) products[k] = float(p[r][k]) * x.weights[k];
      // A fresh copy for each row, as sumInOrder moves the pointer.
      const char* order = across;
      rows[r] = sumInOrder(order, products) * y.weights[r];
    }
    const char* order = zone ? inTapOrder : inPairs;
    return sumInOrder(order, rows);
  }
};
