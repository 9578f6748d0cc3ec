// The extension of an image before it is deconvolved. A margin cell gets the nearest edge pixel, times the share of the
// kernel that reaches from the image to that cell.
#pragma once

#include "frame/image.h"

namespace kuvi::deconvolution {

// Floats of one's own: a plane of real numbers, or with a stride of 2 the real parts of complex ones.
template <int Stride>
struct Plane {
  float* origin;
  ptrdiff_t pitch;  // floats from row to row

  float& at(ptrdiff_t x, ptrdiff_t y) const { return origin[y * pitch + x * Stride]; }
  Plane from(ptrdiff_t x, ptrdiff_t y) const { return {&at(x, y), pitch}; }
  int32_t step() const { return static_cast<int32_t>(pitch * sizeof(float)); }
};

// The margins for a kernel of k by k: above and to the left, and below and to the right.
constexpr ptrdiff_t leadingMargin(ptrdiff_t k) { return k / 2; }
constexpr ptrdiff_t trailingMargin(ptrdiff_t k) { return (k - 1) / 2; }

// One channel of a kernel, k by k taps, and room for the sums that fillMargins makes of it.
struct Kernel {
  ptrdiff_t k;
  float* taps;
  double* scratch;

  static ptrdiff_t scratchCount(ptrdiff_t k) { return (k + 1) * (k + 1); }
  Plane<1> plane() const { return {taps, k}; }
};

// The image lies in the plane behind the leading margins. Writes every cell of the margins around it.
template <int Stride>
void fillMargins(Plane<Stride> plane, Size image, Kernel kernel, float threshold);

}  // namespace kuvi::deconvolution
