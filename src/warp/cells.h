// What a sampler gets in place of any geometry: for each of some neighbouring destination pixels, the source pixel at or
// before its point, and how far the point lies behind that.
#pragma once

#include "warp/quad.h"
#include "warp/remap/window.h"

namespace kuvi::warp {

using remap::f64x4;
using remap::Four;

constexpr int largestPixel = 4 * sizeof(double);

// Cells come in fours: those up to the next multiple of 4 are valid, too, and get sampled.
template <class Real>
struct Cells {
  static constexpr int capacity = 64;

  struct Axis {
    i32x4 index[capacity / 4];
    Four<Real> fraction[capacity / 4];
    Four<Real> weights[capacity / 4][4];  // of cubic taps, from the one before the index on
  };
  Axis x, y;
  int count;

  int fours() const { return (count + 3) / 4; }
};

// Writes 4 * cells.fours() pixels. All their taps are readable in `src`, so a sampler knows no border.
template <class Real>
using Sampler = void (*)(Source<uint8_t> src, const Cells<Real>& cells, uint8_t* dst);

// Runs a sampler and writes just cells.count pixels.
template <class Real>
void sampleCells(Sampler<Real> sampler, Source<uint8_t> src, const Cells<Real>& cells, uint8_t* dst, int pixelBytes) {
  if (cells.count % 4 == 0) return sampler(src, cells, dst);
  uint8_t pixels[Cells<Real>::capacity * largestPixel];
  sampler(src, cells, pixels);
  std::memcpy(dst, pixels, cells.count * pixelBytes);
}

// The cubic filter with the parameters B and C, as polynomials in a cell's fraction.
template <class Real>
class CubicFilter {
 public:
  CubicFilter(double b, double c);
  // From the fractions to the weights.
  void weigh(Cells<Real>& cells) const;

 private:
  Real outer0, outer1, outer2, outer3, near0, near2, near3, far2, last2;
};

// The source near its edges, where taps may leave it.
struct EdgeSource {
  Source<uint8_t> image;
  Box window;               // what may be read
  const uint8_t* constant;  // the pixel beyond it; null to repeat the nearest one
  int pixelBytes;
  int taps;  // along each axis: 2 or 4

  static constexpr int mostCells = 32;

  // Copies each cell's taps, border and all, into a small image, and runs the sampler on that. Spoils the indices.
  template <class Real>
  void sample(Sampler<Real> sampler, Cells<Real>& cells, uint8_t* dst) const;
};

// --- For samplers.

// The addresses of the cells 4 * k to 4 * k + 3.
template <int PixelBytes, class Real>
remap::Addresses addresses(Source<uint8_t> src, const Cells<Real>& cells, int k) {
  const auto at = [&](int i) { return src.row(cells.y.index[k][i]) + ptrdiff_t{cells.x.index[k][i]} * PixelBytes; };
  return {at(0), at(1), at(2), at(3)};
}

// A sampler from value(taps, k), which gives the result for the N x N taps of the cells from 4 * k on: of all four with
// one channel, else of one of them. Integers saturate however large they are; a NaN gives the lowest.
template <class T, int C, int N, class Value>
[[gnu::always_inline]] inline void interpolate(Source<uint8_t> src, const Cells<remap::Real<T>>& cells, uint8_t* dst,
                                               Value value) {
  constexpr int pixelBytes = C * sizeof(T), before = N / 2 - 1;
  const auto result = [](const auto& v) {
    if constexpr (std::is_floating_point_v<T>) return v;
    else return toInteger(min(splat<f32x4>(std::numeric_limits<T>::max()), v));
  };
  src.data -= before * (src.step + pixelBytes);
  for (int k = 0, fours = cells.fours(); k < fours; ++k, dst += 4 * pixelBytes) {
    const remap::Addresses corners = addresses<pixelBytes>(src, cells, k);
    if constexpr (C == 1) {
      remap::storeOneChannel<T>(dst, result(value(remap::TapsOfFourPixels<T>{corners, src.step}, k)));
    } else {
      const auto pixel = [&](int i) { return result(value(remap::TapsOfOnePixel<T, C>{corners[i], src.step, i}, k)); };
      Wide<decltype(pixel(0)), 4> pixels;
      for (int i = 0; i < 4; ++i) pixels[i] = pixel(i);
      remap::storeChannels<T, Layout<C>>(dst, pixels);
    }
  }
}

}  // namespace kuvi::warp
