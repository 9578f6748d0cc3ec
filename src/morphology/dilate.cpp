// Dilation and erosion of doubles with a 3x3 mask. Where a window holds a NaN or both zeros, the order of the operands
// decides the result. That order is part of the contract, and depends on the pixel's place in the region.
#include "frame/image.h"
#include "kuvi/morphology.h"

using namespace kuvi;

namespace {

using Extremum = f64x2 (*)(f64x2, f64x2);

// The order in which three values are combined, by their places from the left or from the top.
enum class Order {
  forward,      // (0, 1), 2
  backward,     // 2, (1, 0)
  secondFirst,  // (1, 0), 2
  middleLast,   // (0, 2), 1
  middleFirst   // 1, (0, 2)
};

template <Extremum E, Order O>
f64x2 combine(f64x2 a, f64x2 b, f64x2 c) {
  if constexpr (O == Order::forward) return E(E(a, b), c);
  else if constexpr (O == Order::backward) return E(c, E(b, a));
  else if constexpr (O == Order::secondFirst) return E(E(b, a), c);
  else if constexpr (O == Order::middleLast) return E(E(a, c), b);
  else return E(b, E(a, c));
}

// Computes N pixels, 1 or 2, from windows that begin at `corner`.
template <Extremum E, Order Across, Order Down, int N>
void filterPixels(const uint8_t* corner, ptrdiff_t step, uint8_t* dst) {
  const auto at = [](const uint8_t* p) { return N == 2 ? load<f64x2>(p) : f64x2{load<double>(p), 0}; };
  const auto across = [&](const uint8_t* p) { return combine<E, Across>(at(p), at(p + 8), at(p + 16)); };
  const f64x2 result = combine<E, Down>(across(corner), across(corner + step), across(corner + 2 * step));
  if constexpr (N == 2) store(dst, result);
  else store(dst, result[0]);
}

// The second pair of each whole group of four columns has an order of its own.
template <Extremum E, Order Across, Order SecondPair, Order Down>
void filterRow(ptrdiff_t width, const uint8_t* corner, ptrdiff_t step, uint8_t* dst) {
  ptrdiff_t x = 0;
  for (; x + 4 <= width; x += 4) {
    filterPixels<E, Across, Down, 2>(corner + 8 * x, step, dst + 8 * x);
    filterPixels<E, SecondPair, Down, 2>(corner + 8 * (x + 2), step, dst + 8 * (x + 2));
  }
  for (; x < width; ++x) filterPixels<E, Across, Down, 1>(corner + 8 * x, step, dst + 8 * x);
}

template <Extremum E>
kuvStatus filter3x3(const double* pSrc, ptrdiff_t srcStep, double* pDst, ptrdiff_t dstStep, Size roi) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(srcStep, dstStep), size(roi))) return error;
  if (srcStep < 8 * (roi.width + 2) || dstStep < 8 * roi.width) return kuvStatusStepTooSmall;

  const Source<double> src(pSrc, srcStep / 8 * 8);
  const Target<double> dst(pDst, dstStep / 8 * 8);
  using enum Order;
  for (ptrdiff_t y = 0; y < roi.height; ++y) {
    const auto row = roi.height == 1 ? filterRow<E, forward, forward, backward>
                     : y == 0        ? filterRow<E, middleLast, middleFirst, secondFirst>
                                     : filterRow<E, middleLast, middleFirst, forward>;
    row(roi.width, src.row(y - 1) - 8, src.step, dst.row(y));
  }
  return kuvStatusOk;
}

}  // namespace

kuvStatus kuviDilate3x3_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep, kuviSize roiSize) {
  return filter3x3<max>(pSrc, srcStep, pDst, dstStep, roiSize);
}

kuvStatus kuviErode3x3_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep, kuviSize roiSize) {
  return filter3x3<min>(pSrc, srcStep, pDst, dstStep, roiSize);
}
