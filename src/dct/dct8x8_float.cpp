// The cosine transform of a block of 8 x 8 floats: a butterfly along the rows and then along the columns, on four of
// them at once. The butterflies leave each frequency with a gain of its own, which one table of scales takes out.
#include "fourier/complex.h"
#include "frame/image.h"
#include "frame/rearrange.h"
#include "kuvi/dct.h"

namespace kuvi::fourier {
namespace {

using std::numbers::sqrt2;

constexpr double cosine(int sixteenths) { return sineOfTurn(8 - sixteenths, 32); }
constexpr double cos8 = cosine(2), sin8 = cosine(6), tan8 = sin8 / cos8;  // of π / 8

// The products of a factor for the row and one for the column, each rounded once.
struct Scales {
  alignas(f32x4) float value[8][8];

  template <class Factor>
  constexpr explicit Scales(Factor factor) {
    for (int v = 0; v < 8; ++v)
      for (int u = 0; u < 8; ++u) value[v][u] = static_cast<float>(factor(v) * factor(u));
  }
  f32x4 operator()(int row, int half) const { return _mm_load_ps(value[row] + 4 * half); }
};

constexpr Scales forwardScales([](int k) {
  const double gains[] = {sqrt2, (1 / cos8 + 1) / cosine(1),    2 * cos8, (1 / cos8 + tan8) / cosine(3),
                          sqrt2, (1 / cos8 - tan8) / cosine(5), 2 * sin8, (1 / cos8 - 1) / cosine(7)};
  return 0.5 / gains[k];
});

constexpr Scales inverseScales([](int k) { return cosine(k == 0 ? 4 : k) * (k % 2 == 1 ? cos8 : 0.5); });

// Hides a constant. The compiler would add a product with its negative where the product is to be subtracted, which is
// not the same if the caller rounds up or down.
inline f32x4 hidden(float constant) { return settled(splat<f32x4>(constant)); }

[[gnu::always_inline]] inline void forwardButterfly(f32x4* x) {
  const f32x4 s0 = x[0] + x[7], s1 = x[1] + x[6], s2 = x[2] + x[5], s3 = x[3] + x[4];
  const f32x4 d0 = x[0] - x[7], d1 = x[1] - x[6], d2 = x[2] - x[5], d3 = x[3] - x[4];
  const f32x4 outer = s0 + s3, inner = s1 + s2, slope = s0 - s3;
  const f32x4 z = ((s1 - s2) + slope) * float{cosine(4)};
  const f32x4 tangent = hidden(float{tan8});
  const f32x4 a = (d3 + d2) * tangent + (d1 + d0), b = (d3 + d2) - (d1 + d0) * tangent;
  const f32x4 ends = d0 * float{1 / cos8}, middle = (d2 + d1) * float{2 * sin8};
  const f32x4 g = ends + middle, h = ends - middle;
  assign(x, outer + inner, g + a, slope + z, h - b, outer - inner, h + b, slope - z, g - a);
}

// x[0] and x[4] hold the sum and the difference of frequencies 0 and 4.
[[gnu::always_inline]] inline void inverseButterfly(f32x4* x) {
  const f32x4 s35 = x[3] + x[5], d35 = x[3] - x[5], s17 = x[1] + x[7], d17 = x[1] - x[7];
  const f32x4 o0 = (s35 + s17) * float{sqrt2 * sin8};
  const f32x4 o1 = (d35 * float{tan8} + d17) - o0;
  const f32x4 o2 = (s17 - s35) * float{2 * sin8} - o1;
  const f32x4 o3 = (d17 * float{tan8} - d35) - o2;
  const f32x4 t = x[2] + x[6], w = (x[2] - x[6]) * float{sqrt2} - t;
  const f32x4 e0 = x[0] + t, e1 = x[4] + w, e2 = x[4] - w, e3 = x[0] - t;
  assign(x, e0 + o0, e1 + o1, e2 + o2, e3 + o3, e3 - o3, e2 - o2, e1 - o1, e0 - o0);
}

[[gnu::always_inline]] inline void transpose(const f32x4* from, f32x4* to) {
  const auto words = transposeWords(Wide<f32x4, 4>{{from[0], from[1], from[2], from[3]}});
  for (int k = 0; k < 4; ++k) to[k] = words[k];
}

// Each pass gets eight vectors, whose lanes are four rows or four columns, and which half of the block these are.
template <class AlongRows, class AlongColumns>
kuvStatus transformBlock(const float* pSrc, float* pDst, AlongRows alongRows, AlongColumns alongColumns) {
  if (kuvStatus error = pointers(pSrc, pDst)) return error;
  const Source<float> src(pSrc, 32);
  const Target<float> dst(pDst, 32);
  f32x4 columns[2][8];
#pragma GCC unroll 2
  for (int half = 0; half < 2; ++half) {
    f32x4 x[8];
    for (int side = 0; side < 2; ++side) {
      f32x4 quarter[4];
      for (int y = 0; y < 4; ++y) quarter[y] = load<f32x4>(src.row(4 * half + y) + 16 * side);
      transpose(quarter, x + 4 * side);
    }
    alongRows(x, half);
    for (int side = 0; side < 2; ++side) transpose(x + 4 * side, columns[side] + 4 * half);
  }
#pragma GCC unroll 2
  for (int half = 0; half < 2; ++half) {
    alongColumns(columns[half], half);
    for (int y = 0; y < 8; ++y) store(dst.row(y) + 16 * half, columns[half][y]);
  }
  return kuvStatusOk;
}

[[gnu::flatten]] kuvStatus forward(const float* pSrc, float* pDst) {
  const auto alongColumns = [](f32x4* x, int half) {
    forwardButterfly(x);
    for (int v = 0; v < 8; ++v) x[v] *= forwardScales(v, half);
  };
  return transformBlock(pSrc, pDst, [](f32x4* x, int) { forwardButterfly(x); }, alongColumns);
}

[[gnu::flatten]] kuvStatus inverse(const float* pSrc, float* pDst) {
  const auto combineLevels = [](f32x4* x) {
    const f32x4 sum = x[0] + x[4];
    x[4] = x[0] - x[4];
    x[0] = sum;
  };
  const auto alongRows = [&](f32x4* x, int half) {
    combineLevels(x);  // frequencies 0 and 4 have the same scale
    for (int u = 0; u < 8; ++u) x[u] *= inverseScales(u, half);
    inverseButterfly(x);
  };
  const auto alongColumns = [&](f32x4* x, int) {
    combineLevels(x);
    inverseButterfly(x);
  };
  return transformBlock(pSrc, pDst, alongRows, alongColumns);
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi::fourier;

kuvStatus kuviDCT8x8Fwd_32f_C1(const float* pSrc, float* pDst) { return forward(pSrc, pDst); }
kuvStatus kuviDCT8x8Fwd_32f_C1I(float* pSrcDst) { return forward(pSrcDst, pSrcDst); }
kuvStatus kuviDCT8x8Inv_32f_C1(const float* pSrc, float* pDst) { return inverse(pSrc, pDst); }
kuvStatus kuviDCT8x8Inv_32f_C1I(float* pSrcDst) { return inverse(pSrcDst, pSrcDst); }
