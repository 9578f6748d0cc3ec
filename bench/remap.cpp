// The remap beside a plain loop of the same formula, on a turn by 20 degrees; smooth edges beside hard ones, and a map
// with holes beside a whole one; and the bilinear warps beside the linear remap of as many points.
#include <xmmintrin.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "yardstick.h"

namespace {

// The source is so much larger than the destination that every point lies inside it.
constexpr int side = 512, srcSide = 672;
constexpr kuviSize srcSize = {srcSide, srcSide};
constexpr kuviRect wholeSource = {0, 0, srcSide, srcSide};
const double cosine = std::cos(0.349), sine = std::sin(0.349);
const double shiftX = (srcSide - side * (cosine - sine)) / 2, shiftY = (srcSide - side * (cosine + sine)) / 2;

template <class T>
using Remap = kuvStatus (*)(const T*, kuviSize, int32_t, kuviRect*, const float*, int32_t, const float*, int32_t, T*,
                            int32_t, kuviSize, kuviInterpolation);

template <class T, int C>
struct Turn {
  const Buffer<T> src{srcSide, srcSide, C}, dst{side, side, C};
  const Buffer<float> xMap{side, side}, yMap{side, side};
  const Buffer<float> xMapWithHoles{side, side};  // a tenth of the points is missing

  Turn() {
    for (int i = 0; i < side * side; ++i) {
      xMap.pixels[i] = static_cast<float>(cosine * (i % side) - sine * (i / side) + shiftX);
      yMap.pixels[i] = static_cast<float>(sine * (i % side) + cosine * (i / side) + shiftY);
      xMapWithHoles.pixels[i] = i * 0x9E3779B9u >> 16 < 6554 ? NAN : xMap.pixels[i];
    }
  }

  void remap(Remap<T> function, kuviInterpolation interpolation) const { remap(function, interpolation, xMap); }
  void remap(Remap<T> function, kuviInterpolation interpolation, const Buffer<float>& x) const {
    kuviRect roi = wholeSource;
    function(src.pixels, srcSize, src.step, &roi, x.pixels, x.step, yMap.pixels, yMap.step, dst.pixels, dst.step,
             {side, side}, interpolation);
  }

  template <class Pixel>
  void plainLoop(Pixel pixel) const {
    const T* const source = src.pixels;
    const float *const xs = xMap.pixels, *const ys = yMap.pixels;
    T* const out = dst.pixels;
    for (int i = 0; i < side * side; ++i) {
      const float x = xs[i], y = ys[i];
      if (x >= 0 && y >= 0 && x <= srcSide - 1 && y <= srcSide - 1) pixel(source, x, y, out + i * C);
    }
  }
};

// --- One pixel, plainly.

int rounded(float v) { return _mm_cvtss_si32(_mm_set_ss(v)); }

constexpr auto nearest = [](const uint8_t* src, float x, float y, uint8_t* out) {
  *out = src[int(y + 0.5f) * srcSide + int(x + 0.5f)];
};

template <class T, int C>
constexpr auto linear = [](const T* src, float x, float y, T* out) {
  const int i = std::min(int(x), srcSide - 2), j = std::min(int(y), srcSide - 2);
  const T *p = src + (j * srcSide + i) * C, *q = p + srcSide * C;
  const float fx = x - i, fy = y - j;
  if constexpr (std::is_same_v<T, float>) {
    *out = (p[0] * (1 - fx) + p[1] * fx) * (1 - fy) + (q[0] * (1 - fx) + q[1] * fx) * fy;
  } else {
    const int wx = rounded(fx * 16384), wy = rounded(fy * 16384);
    for (int c = 0; c < C; ++c) {
      const int top = (p[c] * (16384 - wx) + p[c + C] * wx) >> 8, bottom = (q[c] * (16384 - wx) + q[c + C] * wx) >> 8;
      out[c] = static_cast<T>((top * (16384 - wy) + bottom * wy + 33) >> 20);
    }
  }
};

constexpr auto catmullRom = [](const uint8_t* src, float x, float y, uint8_t* out) {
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

// --- The benchmarks.

// `work(turn)` beside `yardstick(turn)`.
template <class T, int C, class Work, class Yardstick>
void add(const char* name, Work work, Yardstick yardstick) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const Turn<T, C> turn;
    compare(state, [&] { work(turn); }, [&] { yardstick(turn); });
    state.SetItemsProcessed(state.iterations() * side * side);
  });
}

template <int C, class T, class Pixel>
void besidePlainLoop(const char* name, Remap<T> remap, kuviInterpolation code, Pixel pixel) {
  add<T, C>(name, [=](auto& turn) { turn.remap(remap, code); }, [=](auto& turn) { turn.plainLoop(pixel); });
}

template <int C, class T>
void besideOther(const char* name, Remap<T> remap, kuviInterpolation code, kuviInterpolation other) {
  add<T, C>(name, [=](auto& turn) { turn.remap(remap, code); }, [=](auto& turn) { turn.remap(remap, other); });
}

// `warp(turn, buffer)` draws the whole destination from nearly the points of the turn.
template <class Warp>
void besideRemap(const char* name, Warp warp) {
  add<uint8_t, 1>(name, [=](auto& turn) {
    uint8_t buffer[16384];
    warp(turn, buffer);
  }, [](auto& turn) { turn.remap(kuviRemap_8u_C1R, kuvInterpLinear); });
}

constexpr kuviRect wholeDestination = {0, 0, side, side};

auto byCoefficients(kuviWarpDirection direction, double bend) {
  return [=](const Turn<uint8_t, 1>& turn, uint8_t* buffer) {
    const double back[2][4] = {{bend, cosine, -sine, shiftX}, {bend, sine, cosine, shiftY}};
    const double forth[2][4] = {{bend, cosine, sine, -cosine * shiftX - sine * shiftY},
                                {bend, -sine, cosine, sine * shiftX - cosine * shiftY}};
    const bool forward = direction == kuvWarpForward;
    (forward ? kuviWarpBilinear_8u_C1R : kuviWarpBilinearBack_8u_C1R)(turn.src.pixels, srcSize, turn.src.step,
                                                                      wholeSource, turn.dst.pixels, turn.dst.step,
                                                                      wholeDestination, forward ? forth : back,
                                                                      kuvInterpLinear, buffer);
  };
}

void byQuadrangles(const Turn<uint8_t, 1>& turn, uint8_t* buffer) {
  const double from[4][2] = {{183, 8}, {663, 183}, {488, 663}, {8, 488}};
  const double to[4][2] = {{-1, -2}, {side + 1, 0}, {side, side + 3}, {0, side}};
  kuviWarpBilinearQuad_8u_C1R(turn.src.pixels, srcSize, turn.src.step, wholeSource, from, turn.dst.pixels,
                              turn.dst.step, wholeDestination, to, kuvInterpLinear, buffer);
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
  add<uint8_t, 1>("Remap_8u_C1R/holes beside none", [](auto& turn) {
    turn.remap(kuviRemap_8u_C1R, kuvInterpLinear, turn.xMapWithHoles);
  }, [](auto& turn) { turn.remap(kuviRemap_8u_C1R, kuvInterpLinear); });
  besideRemap("WarpBilinear_8u_C1R/affine", byCoefficients(kuvWarpForward, 0));
  besideRemap("WarpBilinear_8u_C1R/bent", byCoefficients(kuvWarpForward, 1e-6));
  besideRemap("WarpBilinearBack_8u_C1R/bent", byCoefficients(kuvWarpBackward, 1e-6));
  besideRemap("WarpBilinearQuad_8u_C1R", byQuadrangles);
  return true;
}();

}  // namespace
