// The weights of the taps around a sample point, from its fraction: how far it lies behind its index, from 0 to 1.
// Build tables in a FlushingScope.
#pragma once

#include <array>
#include <cstdint>

#include "interpolation/cubic_kernels.h"

namespace kuvi {

// The cubic filters with the parameters B and C; taps from index - 1 to index + 2.
class CubicWeights {
 public:
  CubicWeights(float b, float c);

  // (1, 0) and (0.5, 0.3f) have formulas of their own here, which differ in the last bit.
  std::array<float, 4> operator()(float fraction) const;
  // What the fast mode turns into fixed point: one formula for all, and distances in doubles.
  std::array<float, 4> forFixedPoint(float fraction) const;

 private:
  CubicPieces general, accurate;
  bool isBSpline;
};

// The Lanczos filter of 2 or 3 lobes; taps from index - Lobes + 1 to index + Lobes. The weights are divided by their
// sum.
template <int Lobes>
std::array<float, 2 * Lobes> lanczosWeights(float fraction);

// A weight in 16384ths, cut toward zero; it wraps if it is too large.
int16_t toFixedPoint(double weight);

}  // namespace kuvi
