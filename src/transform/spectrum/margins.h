// The extension of an image before it is deconvolved. A margin cell gets the nearest edge pixel, times the share of the
// kernel that reaches from the image to that cell.
#pragma once

#include "frame/image.h"

namespace kuvi::spectrum {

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

// Rows or columns of a kernel, from `begin` up to but without `end`.
struct Taps {
  ptrdiff_t begin, end;
  bool operator==(const Taps&) const = default;
};

// The sum of any rectangle of a kernel's taps, from a table of k by k doubles that holds for each tap the sum of all
// up to its row and column. Doubles keep the differences of these sums as good as a sum of floats.
struct KernelSums {
  double* table;
  ptrdiff_t k;

  void fill(Plane<1> kernel) const;
  float of(Taps rows, Taps columns) const;
};

// The image lies in the plane behind the leading margins. Writes every cell of the margins around it.
template <int Stride>
void fillMargins(Plane<Stride> plane, Size image, KernelSums sums, float threshold);

}  // namespace kuvi::spectrum
