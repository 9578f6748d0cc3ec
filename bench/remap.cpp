// The remap beside a plain loop of the same formula; smooth edges beside hard ones, and a map with holes beside a whole
// one.
#include <xmmintrin.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "turn.h"

namespace {

// --- One pixel, plainly.

int rounded(float v) { return _mm_cvtss_si32(_mm_set_ss(v)); }

// Adding a half before truncating rounds coordinates that are not negative: 2.5 goes to 3. At the
// last pixel, srcSide - 1, the index still stays inside.
constexpr auto nearest = [](const uint8_t* src, float x, float y, uint8_t* out) {
  *out = src[int(y + 0.5f) * srcSide + int(x + 0.5f)];
};

// Blends the four pixels around a point, along x first and then along y. The float branch handles
// a single channel only.
template <class T, int C>
constexpr auto linear = [](const T* src, float x, float y, T* out) {
  // Stops one short of the last pixel, so that the right and lower neighbours exist. At x =
  // srcSide - 1 the fraction becomes 1, and the neighbour gets the full weight.
  const int i = std::min(int(x), srcSide - 2), j = std::min(int(y), srcSide - 2);
  const T *p = src + (j * srcSide + i) * C, *q = p + srcSide * C;
  const float fx = x - i, fy = y - j;
  if constexpr (std::is_same_v<T, float>) {
    *out = (p[0] * (1 - fx) + p[1] * fx) * (1 - fy) + (q[0] * (1 - fx) + q[1] * fx) * fy;
  } else {
    // Weights in units of 1/16384, so a quarter becomes 4096.
    const int wx = rounded(fx * 16384), wy = rounded(fy * 16384);
    for (int c = 0; c < C; ++c) {
      // Dropping 8 of the 14 fraction bits keeps the next product within an int: 255 becomes
      // 16320, and 16320 * 16384 is about 267 million. The last shift removes the remaining 6 bits
      // and the 14 of the second weight.
      const int top = (p[c] * (16384 - wx) + p[c + C] * wx) >> 8, bottom = (q[c] * (16384 - wx) + q[c + C] * wx) >> 8;
      out[c] = static_cast<T>((top * (16384 - wy) + bottom * wy + 33) >> 20);
    }
  }
};

// Weighs four by four pixels, from one before the point to two after it in each direction, so all
// of these must lie inside the source.
constexpr auto catmullRom = [](const uint8_t* src, float x, float y, uint8_t* out) {
  // The four weights add up to 1: at t = 0 they are 0, 1, 0, 0, and at 0.5 they are -0.0625,
  // 0.5625, 0.5625, -0.0625. The negative ones can push a sum outside a byte, hence the clamp at
  // the end.
  const auto weights = [](float t) {
    const float h = t / 2, q = (t - 1) * h;
    return std::array{-((t - 1) * q), (t * t * 3 - t * 5) * h + 1, h * ((t * 4 - t * t * 3) + 1), t * q};
  };
  const int i = int(x + 1e-7f), j = int(y + 1e-7f);
  const auto wx = weights(x - i), wy = weights(y - j);
  const auto row = [&](int m) {
    const uint8_t* p = src + (j - 1 + m) * srcSide + i - 1;
    return ((p[0] * wx[0] + p[1] * wx[1]) + (p[2] * wx[2] + p[3] * wx[3])) * wy[m];
  };
  *out = static_cast<uint8_t>(std::clamp(rounded((row(0) + row(2)) + (row(1) + row(3))), 0, 255));
};

// Walks the maps as one run of side * side entries and leaves the blending to `pixel`, so each
// interpolation shares the same loop.
template <class T, int C, class Pixel>
void plainLoop(const Turn<T, C>& turn, Pixel pixel) {
  const T* const source = turn.src.pixels;
  const float *const xs = turn.xMap.pixels, *const ys = turn.yMap.pixels;
  T* const out = turn.dst.pixels;
  for (int i = 0; i < side * side; ++i) {
    const float x = xs[i], y = ys[i];
    // Points outside the source leave their destination pixel as it was. A NaN fails these
    // comparisons too, so it never becomes an index.
    if (x >= 0 && y >= 0 && x <= srcSide - 1 && y <= srcSide - 1) pixel(source, x, y, out + i * C);
  }
}

// --- The benchmarks.

template <int C, class T, class Pixel>
void besidePlainLoop(const char* name, Remap<T> remap, kuviInterpolation code, Pixel pixel) {
  onTurn<T, C>(name, [=](auto& turn) { turn.remap(remap, code); }, [=](auto& turn) { plainLoop(turn, pixel); });
}

// Runs one function with two interpolation codes on the same kind of turn, so the difference is
// the price of the mode. C comes first so that callers can name it and let T be deduced.
template <int C, class T>
void besideOther(const char* name, Remap<T> remap, kuviInterpolation code, kuviInterpolation other) {
  onTurn<T, C>(name, [=](auto& turn) { turn.remap(remap, code); }, [=](auto& turn) { turn.remap(remap, other); });
}

const bool table = [] {
  besidePlainLoop<1>("Remap_8u_C1R/nearest", kuviRemap_8u_C1R, kuvInterpNearest, nearest);
  besidePlainLoop<1>("Remap_8u_C1R/linear", kuviRemap_8u_C1R, kuvInterpLinear, linear<uint8_t, 1>);
  besidePlainLoop<3>("Remap_8u_C3R/linear", kuviRemap_8u_C3R, kuvInterpLinear, linear<uint8_t, 3>);
  besidePlainLoop<4>("Remap_8u_C4R/linear", kuviRemap_8u_C4R, kuvInterpLinear, linear<uint8_t, 4>);
  besidePlainLoop<1>("Remap_32f_C1R/linear", kuviRemap_32f_C1R, kuvInterpLinear, linear<float, 1>);
  besidePlainLoop<1>("Remap_8u_C1R/cubic", kuviRemap_8u_C1R, kuvInterpCubic, catmullRom);
  besideOther<1>("Remap_8u_C1R/lagrange beside cubic", kuviRemap_8u_C1R, kuvInterpCubicLagrange, kuvInterpCubic);
  besideOther<3>("Remap_8u_C3R/lanczos beside cubic", kuviRemap_8u_C3R, kuvInterpLanczos, kuvInterpCubic);
  besideOther<1>("Remap_8u_C1R/smooth beside hard", kuviRemap_8u_C1R, kuvInterpCubic | kuvInterpSmoothEdge,
                 kuvInterpCubic);
  // Only the x map differs between the two sides.
  onTurn<uint8_t, 1>("Remap_8u_C1R/holes beside none", [](auto& turn) {
    turn.remap(kuviRemap_8u_C1R, kuvInterpLinear, turn.xMapWithHoles);
  }, [](auto& turn) { turn.remap(kuviRemap_8u_C1R, kuvInterpLinear); });
  return true;
}();

}  // namespace
