// The weighted sums of the Gaussian threshold, a block of pixels at a time, in the orders that its results depend on.
//
// A pass adds up as many lines as the mask has taps: the rows of a window, or one row begun a pixel later each time.
// `line(i)` gives the pixels of line i, as bytes or floats.
#pragma once

#include "frame/bordered.h"
#include "frame/elements.h"
#include "frame/map.h"

namespace kuvi {

// A row as lines. The step from pixel to pixel is data: a compiler that knows it keeps each loaded register for the tap
// four further on, runs out of registers, and halves the speed.
struct Shifts {
  const uint8_t* row;
  ptrdiff_t step;
  const uint8_t* operator[](ptrdiff_t i) const { return row + i * step; }
};

// The two passes of a mask of radius R; 0 stands for any radius from 3 on. The second pass subtracts delta.
template <int R>
class GaussSums {
 public:
  GaussSums(const uint8_t* tapsOfMask, ptrdiff_t radiusOfMask, float deltaOfCall)
      : taps(tapsOfMask), anyRadius(radiusOfMask), delta(splat<f32x4>(deltaOfCall)) {
    for (int i = 0; i <= R; ++i) fewTaps[i] = splat<f32x4>(load<float>(taps + i * sizeof(float)));
  }

  // Columns first, then the row.
  auto firstDown(const auto& line) const { return R ? smallSum(line) : addPairs(centre(line), line, 0); }
  auto thenAlong(const auto& line) const {
    return R ? lessDelta(smallSum(line)) : lessDelta(centre(line)) + pairs(line);
  }

  // Rows first, then the column.
  auto firstAlong(const auto& line) const { return R ? smallSum(line) : addOthers(single(line, 0), line); }
  auto thenDown(const auto& line) const {
    return R ? lessDelta(smallSum(line)) : addOthers(lessDelta(single(line, 0)), line);
  }

 private:
  static auto added(const auto& a, const auto& b) { return a + b; }
  static auto added(u8x16 a, u8x16 b) { return floats(as<u16x8>(weightedSum(a, 1, b, 1))); }

  ptrdiff_t radius() const { return R ? R : anyRadius; }
  auto lessDelta(const auto& sums) const { return sums - delta; }
  auto weighted(const auto& values, ptrdiff_t i) const {
    const f32x4 tap = R ? fewTaps[i] : splat<f32x4>(load<float>(taps + i * sizeof(float)));
    return values * tap;
  }

  // The terms: line i, or both lines that share tap i.
  auto single(const auto& line, ptrdiff_t i) const { return weighted(floats(line(i)), i); }
  auto centre(const auto& line) const { return single(line, radius()); }
  auto pair(const auto& line, ptrdiff_t i) const { return weighted(added(line(i), line(2 * radius() - i)), i); }

  // From the outside in.
  auto addPairs(auto sum, const auto& line, ptrdiff_t first) const {
    for (ptrdiff_t i = first; i < radius(); ++i) sum = sum + pair(line, i);
    return sum;
  }
  auto pairs(const auto& line) const { return addPairs(pair(line, 0), line, 1); }
  auto smallSum(const auto& line) const { return pairs(line) + centre(line); }
  // All lines but the first, one after the other.
  auto addOthers(auto sum, const auto& line) const {
    for (ptrdiff_t i = 1; i <= 2 * radius(); ++i) sum = sum + single(line, i);
    return sum;
  }

  const uint8_t* taps;
  ptrdiff_t anyRadius;
  f32x4 delta;
  f32x4 fewTaps[R + 1];  // of a small mask, to stay in registers
};

}  // namespace kuvi
