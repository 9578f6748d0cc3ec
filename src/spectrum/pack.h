// The packed spectrum of a real image: where its values lie, and how they are read and written.
//
// Of the full spectrum X[u][v], u being the row, W by H floats hold the half that the rest is the conjugate of.
// - Inner columns, 0 < v < W/2: X[u][v] is the pair of columns 2v - 1 and 2v in row u.
// - Edge columns, v = 0 and for even W v = W/2: they lie in the first and the last column, for u up to H/2 only. From
//   the top come the real X[0][v], then pairs of rows, and for even H the real X[H/2][v].
// With several channels, one pixel holds the real parts and the next one, or the one below, the imaginary parts.
#pragma once

#include "fourier/complex.h"
#include "frame/elements.h"
#include "frame/image.h"

namespace kuvi::spectrum {

using fourier::Complex;
using fourier::conjugate;
using fourier::fromPairs;
using fourier::toPairs;

// Where the edge columns keep one frequency: the real part in `row`, the imaginary part, if there is one, below it.
struct EdgeCell {
  ptrdiff_t row;
  bool isPair;
};

struct PackLayout {
  Size size;

  ptrdiff_t pairsInRow() const { return (size.width - 1) / 2; }

  // For u from 0 to H/2.
  EdgeCell edgeCell(ptrdiff_t u) const { return {u == 0 ? 0 : 2 * u - 1, u != 0 && 2 * u != size.height}; }

  // Calls visit(x, v) for each edge column: x in the packed image, v in the full spectrum.
  template <class Visit>
  void eachEdge(Visit visit) const {
    visit(0, 0);
    if (size.width % 2 == 0) visit(size.width - 1, size.width / 2);
  }

  // The row whose values are the conjugates of row u's.
  ptrdiff_t mirrorRow(ptrdiff_t u) const { return u == 0 ? 0 : size.height - u; }
};

// Pixel x of a packed row, a lane for each channel that holds a spectrum.
template <class L>
f32x4 loadPixel(const uint8_t* row, ptrdiff_t x) {
  return loadFloats<float, L::written>(row + x * L::channels * sizeof(float));
}

template <class L>
void storePixel(uint8_t* row, ptrdiff_t x, f32x4 pixel) {
  storeBytes<L::written * sizeof(float)>(row + x * L::channels * sizeof(float), pixel);
}

// The value of inner column v. Its six floats of three channels move in two pieces; the spare lane repeats one of them.
template <class L>
Complex<f32x4> loadPair(const uint8_t* row, ptrdiff_t v) {
  if constexpr (L::channels != 3) return {loadPixel<L>(row, 2 * v - 1), loadPixel<L>(row, 2 * v)};
  const uint8_t* const six = row + (2 * v - 1) * 3 * sizeof(float);
  const f32x4 lastFour = load<f32x4>(six + 8);
  return {load<f32x4>(six), __builtin_shufflevector(lastFour, lastFour, 1, 2, 3, 1)};
}

template <class L>
void storePair(uint8_t* row, ptrdiff_t v, Complex<f32x4> value) {
  if constexpr (L::channels != 3) {
    storePixel<L>(row, 2 * v - 1, value.re);
    storePixel<L>(row, 2 * v, value.im);
  } else {
    uint8_t* const six = row + (2 * v - 1) * 3 * sizeof(float);
    store(six, __builtin_shufflevector(value.re, value.im, 0, 1, 2, 4));
    storeBytes<8>(six + 16, __builtin_shufflevector(value.im, value.im, 1, 2, 1, 2));
  }
}

// A value of the edge column at x. A real one gets an imaginary part of +0.
template <class L>
Complex<f32x4> loadEdge(Source<float, L> image, ptrdiff_t x, EdgeCell cell) {
  return {loadPixel<L>(image.row(cell.row), x), cell.isPair ? loadPixel<L>(image.row(cell.row + 1), x) : f32x4{}};
}

template <class L>
void storeEdge(Target<float, L> image, ptrdiff_t x, EdgeCell cell, Complex<f32x4> value) {
  storePixel<L>(image.row(cell.row), x, value.re);
  if (cell.isPair) storePixel<L>(image.row(cell.row + 1), x, value.im);
}

// Writes row u of the full spectrum, W complex pixels. For C1 and C3.
template <class L>
void expandRow(Source<float, L> packed, PackLayout layout, ptrdiff_t u, uint8_t* complexRow);

}  // namespace kuvi::spectrum
