// What a sampler gets in place of any geometry: for each of some neighbouring destination pixels, the source pixel at
// or before its point, and how far the point lies behind that.
#pragma once

#include <span>

#include "geometry/quad.h"
#include "interpolation/dispatch.h"
#include "interpolation/window.h"

namespace kuvi::warp {

// F is the precision of fractions and weights: double for 64f, else float.
template <class F>
struct FourCells {
  struct Axis {
    i32x4 index;
    Four<F> fraction;
    Four<F> weights[4];  // of cubic taps, from the one before the index on
  };
  Axis x, y;
};

// Cells come in fours: those up to the next multiple of 4 are valid, too, and get sampled.
template <class F>
struct Cells {
  // So few that the processor adds up the next points, one after the other, while it still samples these.
  static constexpr int capacity = 32;

  FourCells<F> fours[capacity / 4];
  unsigned count;

  std::span<FourCells<F>> all() { return {fours, (count + 3) / 4}; }
};

// Writes four pixels for each FourCells. All their taps are readable in `src`, so a sampler knows no border.
template <class F>
using Sampler = void (*)(Source<uint8_t> src, std::span<const FourCells<F>> cells, uint8_t* dst);

// Runs a sampler and writes just cells.count pixels.
template <class F>
void sampleCells(Sampler<F> sampler, Source<uint8_t> src, const Cells<F>& cells, uint8_t* dst, int pixelBytes) {
  const size_t whole = cells.count / 4, rest = cells.count % 4;
  if (whole > 0) sampler(src, {cells.fours, whole}, dst);
  if (rest == 0) return;
  uint8_t last[4 * largestPixel];
  sampler(src, {cells.fours + whole, 1}, last);
  std::memcpy(dst + 4 * whole * pixelBytes, last, rest * pixelBytes);
}

// The cubic filter with the parameters B and C, as polynomials in a cell's fraction.
template <class F>
class CubicFilter {
 public:
  CubicFilter(double b, double c);
  // From the fractions to the weights.
  void weigh(Cells<F>& cells) const;

 private:
  // The digits are a tap and a power of the fraction; the last two taps share most coefficients with the first two.
  F k00, k01, k02, k03, k10, k12, k13, k22, k32;
};

// The source near its edges, where taps may leave it.
struct EdgeSource {
  Source<uint8_t> image;
  Box window;               // what may be read
  const uint8_t* constant;  // the pixel beyond it; null to repeat the nearest one
  int pixelBytes;
  int taps;  // along each axis: 2 or 4

  // Copies each cell's taps, border and all, into a small image, and runs the sampler on that. Spoils the indices.
  template <class F>
  void sample(Sampler<F> sampler, Cells<F>& cells, uint8_t* dst) const;
};

// --- For samplers.

template <int PixelBytes, class F>
Addresses addresses(Source<uint8_t> src, const FourCells<F>& cells) {
  const auto at = [&](int i) { return src.row(cells.y.index[i]) + ptrdiff_t{cells.x.index[i]} * PixelBytes; };
  return {at(0), at(1), at(2), at(3)};
}

// A sampler from value(taps, fourCells), which gives the result for N x N taps; their lanes are the four cells, or the
// channels of one. Results that 32 bits hold saturate; others, and a NaN, give the lowest integer.
template <class T, int C, int N, class Value>
void interpolate(Source<uint8_t> src, std::span<const FourCells<Real<T>>> cells, uint8_t* dst, Value value) {
  constexpr int pixelBytes = C * sizeof(T), before = N / 2 - 1;
  src.data -= before * (src.step + pixelBytes);
  for (const auto& four : cells) {
    weighWindows<T, Layout<C>>(addresses<pixelBytes>(src, four), src.step, dst,
                               [&](const auto& taps) { return value(taps, four); });
    dst += 4 * pixelBytes;
  }
}

}  // namespace kuvi::warp
