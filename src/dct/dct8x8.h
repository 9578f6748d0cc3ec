// What the cosine transforms of blocks of 8 x 8 integers share. A register holds a row. Columns are transformed by
// butterflies in 16 bits, all eight at once; rows by sums of products in 32 bits, whose weights also take out the gain
// that the butterflies give to each vertical frequency. Every rounding, saturation and wrap shows in the results.
#pragma once

#include <array>

#include "fourier/complex.h"
#include "frame/image.h"

namespace kuvi::fourier {

// A row whose sums and differences saturate.
struct Row {
  i16x8 v;

  friend Row operator+(Row a, Row b) { return {addSaturated(a.v, b.v)}; }
  friend Row operator-(Row a, Row b) { return {subSaturated(a.v, b.v)}; }
  // Bits that leave at the top are lost.
  Row operator<<(int n) const { return {as<i16x8>(as<u16x8>(v) << n)}; }
  Row operator>>(int n) const { return {v >> n}; }

  // Times factor / 2^16, rounded down. A factor of a half or more is applied as 1 and what it lacks of that.
  template <int factor>
  Row times() const {
    if constexpr (factor < 32768) return {multiplyHigh(v, splat<i16x8>(factor))};
    else return *this + times<factor - 65536>();
  }
};

using Block = std::array<Row, 8>;

// tan(π/16), tan(2π/16), tan(3π/16) and cos(4π/16), times 2^16.
inline constexpr int tan1 = 13036, tan2 = 27146, tan3 = 43790, cos4 = 46341;

// In row v, the weight between frequency u and sample x, times 2^15. Where a sample stands for `merged` neighbours, the
// mean of theirs.
constexpr int16_t rowWeight(int v, int u, int x, int merged = 1) {
  const auto cosine = [](int sixteenths) { return sineOfTurn((sixteenths + 8) % 32, 32); };
  double sum = 0;
  for (int i = x * merged; i < (x + 1) * merged; ++i) sum += cosine(u == 0 ? 4 : (2 * i + 1) * u);
  const double weight = 32768 * cosine(v == 0 ? 4 : v <= 4 ? v : 8 - v) * sum / merged;
  return static_cast<int16_t>(weight + (weight < 0 ? -0.5 : 0.5));
}

// For each row, four registers of weights, as weight(v, register, lane) gives them.
struct RowWeights {
  alignas(i16x8) int16_t value[8][4][8];

  template <class Weight>
  constexpr explicit RowWeights(Weight weight) {
    for (int v = 0; v < 8; ++v)
      for (int i = 0; i < 32; ++i) value[v][i / 8][i % 8] = weight(v, i / 8, i % 8);
  }
  // The products with one of them, those of neighbours added; unsigned, since sums of them wrap.
  u32x4 times(int v, int index, i16x8 x) const { return as<u32x4>(multiplyPairs(x, load<i16x8>(value[v][index]))); }
};

}  // namespace kuvi::fourier
