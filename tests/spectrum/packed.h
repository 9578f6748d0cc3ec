// What the tests of packed spectra share: sizes, and the full spectrum read cell by cell.
#pragma once

#include <complex>

#include "kuvi.h"
#include "support/guarded.h"

// Every pairing of odd and even sides, with and without inner columns and pairs of rows, and rows of several vectors.
inline constexpr kuviSize packedSizes[] = {{1, 1}, {2, 2}, {1, 4}, {2, 3},  {3, 1},  {4, 3},  {3, 4},
                                           {5, 2}, {8, 5}, {9, 6}, {12, 4}, {23, 7}, {300, 6}};

// Channel c of the frequency in row u and column v, as the image was before the call.
inline std::complex<float> frequency(const TestImage<float>& packed, int u, int v, int c) {
  const int w = packed.width, h = packed.height;
  const auto cell = [&](int row, int column) { return packed.old(column * packed.channels + c, row); };
  const bool isEdge = v == 0 || 2 * v == w;
  if (2 * v > w || (isEdge && 2 * u > h)) return conj(frequency(packed, (h - u) % h, (w - v) % w, c));
  if (!isEdge) return {cell(u, 2 * v - 1), cell(u, 2 * v)};
  const int column = v == 0 ? 0 : w - 1;
  if (u == 0) return cell(0, column);
  if (2 * u == h) return cell(h - 1, column);
  return {cell(2 * u - 1, column), cell(2 * u, column)};
}

// Complex images are test images of twice as many channels.
inline kuv32fc* complexData(const TestImage<float>& image) { return reinterpret_cast<kuv32fc*>(image.data()); }

// Test values with zeros of both signs among them.
inline void sprinkleZeros(TestImage<float>& image) {
  for (int y = 0; y < image.height; ++y)
    for (int k = y % 5; k < image.width * image.channels; k += 5) image.set(k, y, k % 2 ? 0.f : -0.f);
  image.remember();
}
