// What Catmull-Rom and Lanczos share. A window of N x N pixels that lies in the image is weighed by fast code, four
// points at a time. Any other repeats the image's edge and is weighed here, in doubles, with a rounding of its own.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "remap/sampler.h"

namespace kuvi::remap {

// A coordinate as the index of the tap at or before it, and its distance from there.
template <class F>
struct Split {
  i32x4 index;
  Four<F> fraction;
};

// Lifts a coordinate that has only just missed a whole number.
inline constexpr double nudge = 1e-7;

// The nudge goes into the index alone, so a fraction may lie just below 0.
template <class F>
Split<F> splitNudged(const Four<F>& coordinate) {
  const i32x4 index = truncate(coordinate + F(nudge));
  return {index, coordinate - toReal<F>(index)};
}

// Integers round halves up and saturate; floats below the normal range become 0.
template <class T>
T edgeResult(double v) {
  using Limits = std::numeric_limits<T>;
  if constexpr (std::is_integral_v<T>) return T(std::floor(std::clamp<double>(v, Limits::min(), Limits::max()) + 0.5));
  else if constexpr (std::is_same_v<T, float>) return std::abs(v) < Limits::min() ? 0 : static_cast<float>(v);
  else return v;
}

// One pixel from the window around a column and a row. `weightsOf` turns a fraction into N weights.
template <class T, int N, auto weightsOf>
[[gnu::noinline]] void weighAtEdge(const SampledImage& image, Format format, int column, int row, Real<T> fx,
                                   Real<T> fy, uint8_t* dst) {
  const std::array<double, N> wx = weightsOf(fx), wy = weightsOf(fy);
  const auto tapIndex = [](ptrdiff_t index, int k, int last) {
    return std::clamp<ptrdiff_t>(index - (N / 2 - 1) + k, 0, last);
  };
  ptrdiff_t across[N], down[N];
  for (int k = 0; k < N; ++k) {
    across[k] = tapIndex(column, k, image.xLast) * format.pixelBytes();
    down[k] = tapIndex(row, k, image.yLast) * image.step;
  }

  for (int c = 0; c < format.written; ++c) {
    const auto rowSum = [&](int m) {
      const uint8_t* p = image.data + down[m] + c * sizeof(T);
      double sum = load<T>(p + across[0]) * wx[0];
      for (int k = 1; k < N; ++k) sum += load<T>(p + across[k]) * wx[k];
      return sum;
    };
    double sum = rowSum(N - 1) * wy[N - 1];  // the last row comes first
    for (int m = 0; m < N - 1; ++m) sum += rowSum(m) * wy[m];
    store(dst + c * sizeof(T), edgeResult<T>(sum));
  }
}

// The same for some of four pixels.
template <class T, class L, int N, auto weightsOf>
[[gnu::noinline]] void weighEachAtEdge(SampledImage image, Split<Real<T>> x, Split<Real<T>> y, int lanes,
                                       uint8_t* dst) {
  for (int k = 0; k < 4; ++k, dst += L::channels * sizeof(T))
    if (lanes >> k & 1)
      weighAtEdge<T, N, weightsOf>(image, formatOf<T, L>, x.index[k], y.index[k], x.fraction[k], y.fraction[k], dst);
}

// Four pixels: `weighInside(first column, first row)` writes them all, from windows that were moved into the image, and
// those whose windows had to move are written again.
template <class T, class L, int N, auto edgeWeights, class Inside>
void weighRepeatingEdge(const SampledImage& image, const Split<Real<T>>& x, const Split<Real<T>>& y, uint8_t* dst,
                        Inside weighInside) {
  constexpr int before = N / 2 - 1, behind = N / 2;
  const i32x4 column = limited(x.index, before, image.xLast - behind);
  const i32x4 row = limited(y.index, before, image.yLast - behind);
  const bool windowFits = std::min(image.xLast, image.yLast) >= N - 1;
  const int inside = windowFits ? lanesOf((column == x.index) & (row == y.index)) : 0;

  if (inside) weighInside(column - before, row - before);
  if (inside != allLanes) weighEachAtEdge<T, L, N, edgeWeights>(image, x, y, allLanes & ~inside, dst);
}

}  // namespace kuvi::remap
