// The interpolations of one element, as plainly as they can be written: what the tests expect of the library.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "support/guarded.h"

// Computes, in scalar code, the value one channel of a remapped pixel should have. A formula reads
// pixels through Channel, takes a cell or a window of taps near the point, and weights it by the
// point's distance from them. The cubic and Lanczos windows go through weighed, which sums each
// row and then the rows. Patterns fix the order of those sums because floating-point results
// depend on it. Results are rounded by stored, or by storedAtEdge where the window may leave the
// image; the byte forms of linear shift integers instead.
template <class T>
using Real = std::conditional_t<std::is_same_v<T, double>, double, float>;

// One channel of an image.
template <class T>
struct Channel {
  // A reference, so the image must outlive the Channel.
  const TestImage<T>& image;
  int c;

  // Channels are interleaved and nothing is clamped here: with 3 channels, x = 2 and c = 1 read
  // element 7.
  T operator()(int x, int y) const { return image.get(x * image.channels + c, y); }
  int xLast() const { return image.width - 1; }
  int yLast() const { return image.height - 1; }
  bool alone() const { return image.channels == 1; }
};

// Ties go to the even integer, and integers saturate.
template <class T>
T stored(double v) {
  using Limits = std::numeric_limits<T>;
  // The clamp precedes the cast because converting a double outside T's range is undefined: 300.2
  // becomes 300, then 255 for a byte.
  return static_cast<T>(Limits::is_integer ? std::clamp<double>(std::nearbyint(v), Limits::min(), Limits::max()) : v);
}

// Products added as a pattern like "((01)(23))" says.
template <class F>
F sumAs(const char*& pattern, const F* terms) {
  // A digit indexes terms. The pattern is taken by reference so that the caller resumes where a
  // nested group stopped: "((01)(23))" gives (t0 + t1) + (t2 + t3).
  if (*pattern++ != '(') return terms[pattern[-1] - '0'];
  F sum = sumAs(pattern, terms);
  while (*pattern != ')') sum += sumAs(pattern, terms);
  ++pattern;
  return sum;
}

// The window whose first tap is (x, y); beyond the image its edge is repeated.
template <class T, class F, size_t N>
F weighed(Channel<T> p, int x, int y, std::array<F, N> wx, std::array<F, N> wy, const char* along, const char* down) {
  F rows[N], terms[N];
  for (int m = 0; m < int(N); ++m) {
    for (int k = 0; k < int(N); ++k)
      terms[k] = p(std::clamp(x + k, 0, p.xLast()), std::clamp(y + m, 0, p.yLast())) * wx[k];
    // sumAs moves its pointer to the pattern's end, so each row starts from a fresh copy.
    const char* pattern = along;
    rows[m] = sumAs(pattern, terms) * wy[m];
  }
  return sumAs(down, rows);
}

// --- Linear.

enum class Form { truncatedBytes, roundedBytes, weighted, downFirst, difference, differenceHalvesUp };

// The cell ends at (xEnd, yEnd) at the latest.
template <class T, class Point>
T linear(Channel<T> p, Point x, Point y, Form form, int xEnd, int yEnd) {
  using F = Real<T>;
  // At x = xEnd the cell starts one column earlier with the fraction 1, so column xEnd + 1 is not
  // read. With xEnd = 0, i is -1 and both columns read are column 0.
  const int i = std::min(int(x), xEnd - 1), j = std::min(int(y), yEnd - 1);
  const F fx = F(x - i), fy = F(y - j);
  const F a = p(std::max(i, 0), std::max(j, 0)), b = p(i + 1, std::max(j, 0));
  const F c = p(std::max(i, 0), j + 1), d = p(i + 1, j + 1);
  if (form == Form::truncatedBytes || form == Form::roundedBytes) {
    // Weights count in 1/16384. The shift by 8 leaves 6 fraction bits, and the second weight makes
    // them 20. Halfway between 201 and 202, top is 12896, which ends as 201 truncated and 202
    // rounded.
    const int wx = int(std::nearbyint((x - i) * 16384)), wy = int(std::nearbyint((y - j) * 16384));
    const int top = (int(a) * (16384 - wx) + int(b) * wx) >> 8, bottom = (int(c) * (16384 - wx) + int(d) * wx) >> 8;
    return T((top * (16384 - wy) + bottom * wy + (form == Form::roundedBytes ? 524288 : 33)) >> 20);
  }
  // The remaining forms are equal in exact arithmetic but round differently in floats, so they
  // can't be merged.
  if (form == Form::weighted) return stored<T>((a * (1 - fx) + b * fx) * (1 - fy) + (c * (1 - fx) + d * fx) * fy);
  if (form == Form::downFirst) return stored<T>((a * (1 - fy) + c * fy) * (1 - fx) + (b * (1 - fy) + d * fy) * fx);
  const F top = (b - a) * fx + a, bottom = (d - c) * fx + c, v = (bottom - top) * fy + top;
  return form == Form::difference ? stored<T>(v) : T(v + F(0.5));
}

template <class T>
Form plainForm(Channel<T> p) {
  if (std::is_same_v<T, uint8_t>) return Form::truncatedBytes;
  return p.alone() && (std::is_same_v<T, uint16_t> || std::is_same_v<T, float>) ? Form::weighted : Form::difference;
}

// --- Cubic.

template <class T, class F>
F weighedCubic(Channel<T> p, int x, int y, std::array<F, 4> wx, std::array<F, 4> wy) {
  if (std::is_same_v<F, float>) return weighed(p, x, y, wx, wy, "((01)(23))", p.alone() ? "((02)(13))" : "((01)(23))");
  const char* both = p.alone() ? "((02)(13))" : "(0123)";
  return weighed(p, x, y, wx, wy, both, both);
}

inline std::array<int, 4> lagrangeByteWeights(float fromFirstTap) {
  // The position is rounded to 1/512 before the weights are formed. At 1.5 they are -1024, 9216,
  // 9216, -1024.
  const double u = std::nearbyint(fromFirstTap * 512) / 512;
  std::array<int, 4> w;
  for (int k = 0; k < 4; ++k) {
    double basis = 16384;
    for (int node = 0; node < 4; ++node) basis *= node == k ? 1 : (u - node) / (k - node);
    w[k] = int(std::lround(basis));
  }
  return w;
}

template <class T>
T lagrange(Channel<T> p, Real<T> x, Real<T> y, bool smoothEdge) {
  using F = Real<T>;
  // Near a border the window stays inside and the point moves off its middle: in 8 columns, x = 7
  // gives i = 4. The image needs at least 4 pixels each way, or the clamp's bounds cross.
  const int i = std::clamp(int(x) - 1, 0, p.xLast() - 3), j = std::clamp(int(y) - 1, 0, p.yLast() - 3);
  if (std::is_same_v<T, uint8_t> && !smoothEdge) {
    const auto wx = lagrangeByteWeights(float(x - i)), wy = lagrangeByteWeights(float(y - j));
    // Half of 2^20, so the final shift rounds halves up.
    int v = 524288;
    for (int m = 0; m < 4; ++m) {
      int row = 0;
      for (int k = 0; k < 4; ++k) row += int(p(i + k, j + m)) * wx[k];
      v += (row >> 8) * wy[m];
    }
    return stored<T>(v >> 20);
  }
  const F sixth = F(1) / 6, third = F(1) / 3, half = 0.5, tx = (x - i) - 1, ty = (y - j) - 1;
  if (std::is_same_v<T, float> && !smoothEdge) {
    const auto powers = [&](F t) {
      const F c3[] = {-sixth, half, -half, sixth}, c2[] = {half, -1, half, 0}, c1[] = {-third, -half, 1, -sixth};
      std::array<F, 4> w;
      for (int k = 0; k < 4; ++k) w[k] = (c3[k] * (t * t * t) + c2[k] * (t * t)) + (c1[k] * t + (k == 1));
      return w;
    };
    return stored<T>(weighed(p, i, j, powers(tx), powers(ty), "((01)(23))", "((02)(13))"));
  }
  // The same cubic as powers, with other rounding; at t = 0.5 both give -1/16, 9/16, 9/16, -1/16.
  const auto factored = [&](F t) {
    const F s = t * t;
    return std::array{(half - sixth * t) * s - third * t, (half * t - 1) * (s - 1), t + (half * t) * (t - s),
                      (s - 1) * (sixth * t)};
  };
  return stored<T>(weighedCubic(p, i, j, factored(tx), factored(ty)));
}

template <class T>
T storedAtEdge(double v) {
  // Float results below the smallest normal number become 0, and integer halves go up, unlike in
  // stored: -1.5 gives -1, not -2.
  if (std::is_same_v<T, float> && std::abs(v) < 0x1p-126) return 0;
  return stored<T>(std::is_integral_v<T> ? std::floor(v + 0.5) : v);
}

// The point is (i + tx, j + ty).
template <class T>
T catmullRom(Channel<T> p, int i, int j, Real<T> tx, Real<T> ty) {
  using F = Real<T>;
  // True when the taps i - 1 to i + 2, and likewise j, are inside the image; otherwise weighed
  // repeats the edge and the weights are doubles.
  if (i >= 1 && i <= p.xLast() - 2 && j >= 1 && j <= p.yLast() - 2) {
    const auto w = [](F t) {
      const F h = t / 2, m = t - 1, q = m * h;
      return std::array{-(m * q), (t * t * 3 - t * 5) * h + 1, h * ((t * 4 - t * t * 3) + 1), t * q};
    };
    return stored<T>(weighedCubic(p, i - 1, j - 1, w(tx), w(ty)));
  }
  const auto w = [](F f) {
    const double t = f;
    // For floats, f * f is rounded to float before it joins the double sum, which changes the last
    // bits.
    const double w0 = sizeof(F) == 4 ? (-0.5 * t * t - 0.5) * t + f * f : (-0.5 * t * t + t - 0.5) * t;
    return std::array{w0, (1.5 * t - 2.5) * t * t + 1, (-1.5 * t * t + 2 * t + 0.5) * t, (t * t - t) * t * 0.5};
  };
  return storedAtEdge<T>(weighed(p, i - 1, j - 1, w(tx), w(ty), "(0123)", "(3012)"));
}

// --- Lanczos.

template <class F>
double lanczosWindow(F t) {
  const auto sinc = [](double u) { return u == 0 ? 1 : std::sin(std::numbers::pi * u) / (std::numbers::pi * u); };
  return std::abs(t) < 3 ? sinc(t) * sinc(t / 3) : 0;
}

template <class F>
std::array<F, 6> normalised(std::array<F, 6> w, const char* pattern) {
  // Dividing by the sum keeps a flat area at its value, though the window's weights don't add up
  // to exactly 1.
  const F sum = sumAs(pattern, w.data());
  for (F& weight : w) weight /= sum;
  return w;
}

template <class T>
T lanczos(Channel<T> p, int i, int j, Real<T> fx, Real<T> fy) {
  if (!std::is_same_v<T, double> && i >= 2 && i < p.xLast() - 2 && j >= 2 && j < p.yLast() - 2) {
    // Table entries lie 0.01 apart. Those at 1, 2 and 3 are set to 0 because the computed sine
    // there is not exactly 0.
    const auto entry = [](int e) { return e > 0 && e % 100 == 0 ? 0 : float(lanczosWindow(e / 100.0)); };
    const auto w = [&](float f, const char* pattern) {
      std::array<float, 6> weights;
      for (int k = 0; k < 6; ++k) {
        // The distance in table steps, at most 300: for f = 0.125 and k = 2, s is 12.5, halfway
        // between entries 12 and 13.
        const float s = std::min(std::abs((-f - 2) + k), 3.f) * 100;
        const int e = int(s);
        weights[k] = entry(e) + (s - e) * (entry(e + 1) - entry(e));
      }
      return normalised(weights, pattern);
    };
    const char *along = p.alone() ? "((014)(235))" : "((45)((01)(23)))", *down = p.alone() ? "((042)(153))" : along;
    return stored<T>(
        weighed(p, i - 2, j - 2, w(float(fx), "((04)(15)(23))"), w(float(fy), "((02)(13)(45))"), along, down));
  }
  const auto w = [](Real<T> f) {
    std::array<double, 6> weights;
    // Stepping t by 1 in Real<T> carries its rounding along, so computing k - 2 - f afresh could
    // differ in the last bits.
    Real<T> t = -2 - f;
    for (int k = 0; k < 6; ++k, t += 1) weights[k] = lanczosWindow(t);
    return normalised(weights, "(012345)");
  };
  return storedAtEdge<T>(weighed(p, i - 2, j - 2, w(fx), w(fy), "(012345)", "(501234)"));
}
