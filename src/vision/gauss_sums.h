// The weighted sums of the Gaussian threshold, for 16 pixels at a time, in the orders that its results depend on.
//
// A pass adds up as many lines as the mask has taps: the rows of a window, or one row begun a pixel later each time.
// `line(i)` gives the pixels of line i, as bytes or floats.
#pragma once

#include "frame/bordered.h"
#include "frame/elements.h"
#include "frame/map.h"

namespace kuvi {

using Floats = Lanes<float, 16>;

// How lines of elements of type T give their blocks to mapRow. `Lines` is WindowRows or Shifts.
template <class T, class Lines>
struct LinesReader {
  using Element = T;
  static constexpr int period = 1;
  Lines lines;

  template <int N>
  auto load(ptrdiff_t x, ptrdiff_t) const {
    return [this, x](ptrdiff_t i) { return RowReader<T>{lines[i]}.template load<N>(x, 0); };
  }
  template <int N>
  auto loadShort(ptrdiff_t n) const {
    return [this, n](ptrdiff_t i) { return RowReader<T>{lines[i]}.template loadShort<N>(n); };
  }
};

// A row of floats as lines.
struct Shifts {
  const uint8_t* row;
  const uint8_t* operator[](ptrdiff_t i) const { return row + i * sizeof(float); }
};

// The two passes of a mask of radius R; 0 stands for any radius from 3 on. The second pass subtracts delta.
template <int R>
class GaussSums {
 public:
  GaussSums(const uint8_t* tapsOfMask, ptrdiff_t radiusOfMask, float delta)
      : taps(tapsOfMask), anyRadius(radiusOfMask), minusDelta(everywhere(-delta)) {
    for (int i = 0; i <= R; ++i) fewTaps[i] = splat<f32x4>(load<float>(taps + i * sizeof(float)));
  }

  // Columns first, then the row.
  Floats firstDown(const auto& line) const { return R ? smallSum(line) : addPairs(centre(line), line); }
  Floats thenAlong(const auto& line) const {
    return R ? smallSum(line) + minusDelta : (centre(line) + minusDelta) + pairs(line);
  }

  // Rows first, then the column.
  Floats firstAlong(const auto& line) const {
    return R ? smallSum(line) : addInTurn(weighted(floats(line(0)), 0), line, 1);
  }
  Floats thenDown(const auto& line) const { return R ? smallSum(line) + minusDelta : addInTurn(minusDelta, line, 0); }

 private:
  static Floats everywhere(float x) { return {{splat<f32x4>(x), splat<f32x4>(x), splat<f32x4>(x), splat<f32x4>(x)}}; }
  static Floats added(const Floats& a, const Floats& b) { return a + b; }
  static Floats added(u8x16 a, u8x16 b) { return floats(eachRegister(as<u16x8, i16x8>, weightedSum(a, 1, b, 1))); }

  ptrdiff_t radius() const { return R ? R : anyRadius; }
  Floats weighted(const Floats& v, ptrdiff_t i) const {
    const f32x4 tap = R ? fewTaps[i] : splat<f32x4>(load<float>(taps + i * sizeof(float)));
    return eachRegister([tap](f32x4 x) { return x * tap; }, v);
  }
  Floats centre(const auto& line) const { return weighted(floats(line(radius())), radius()); }
  // The two lines that share tap i.
  Floats pair(const auto& line, ptrdiff_t i) const { return weighted(added(line(i), line(2 * radius() - i)), i); }

  // From the outermost pair inwards.
  Floats addPairs(Floats sum, const auto& line, ptrdiff_t first = 0) const {
    for (ptrdiff_t i = first; i < radius(); ++i) sum = sum + pair(line, i);
    return sum;
  }
  Floats pairs(const auto& line) const { return addPairs(pair(line, 0), line, 1); }
  Floats smallSum(const auto& line) const { return pairs(line) + centre(line); }
  Floats addInTurn(Floats sum, const auto& line, ptrdiff_t first) const {
    for (ptrdiff_t i = first; i <= 2 * radius(); ++i) sum = sum + weighted(floats(line(i)), i);
    return sum;
  }

  const uint8_t* taps;
  ptrdiff_t anyRadius;
  Floats minusDelta;
  f32x4 fewTaps[R + 1];  // of a small mask, to stay in registers
};

}  // namespace kuvi
