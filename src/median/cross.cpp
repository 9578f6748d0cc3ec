// Medians over a cross, and over a square whose centre has a weight. Both read the caller's pixels around the region.
#include "kuvi/median.h"
#include "median/kernels.h"

using namespace kuvi;
using namespace kuvi::median;

namespace {

// Each window is centred on its result, so the caller must have side / 2 readable pixels on every
// side of the region.
template <class T, class L>
void filterRegion(Kernel kernel, ptrdiff_t side, Source<T, L> src, Target<T, L> dst, Size roi) {
  constexpr ptrdiff_t pixelBytes = L::channels * sizeof(T);
  for (ptrdiff_t y = 0; y < roi.height; ++y) {
    // For a side of 5 the first window begins two rows up and two pixels to the left.
    const uint8_t* const corner = src.row(y - side / 2) - side / 2 * pixelBytes;
    // There is no scratch to pass, as scratchBytes is 0 for squares of side 3 or 5.
    filterPixels<T, L>(kernel, Windows::at(corner, src.step, {side, side}, pixelBytes), roi.width, dst.row(y), nullptr);
  }
}

template <class T, class L>
kuvStatus medianCross(Source<T, L> src, Target<T, L> dst, Size roi, kuviMaskSize mask) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data), size(roi), steps(src.step, dst.step),
                                   maskSize3or5(mask)))
    return error;
  // The mask has passed its check, so the side is 3 or 5, as crossKernel demands.
  const ptrdiff_t side = sideOf(mask);
  filterRegion(crossKernel<T>(side, L::channels), side, src, dst, roi);
  return kuvStatusOk;
}

}  // namespace

kuvStatus kuviFilterMedianWeightedCenter3x3_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                                   kuviSize roiSize, int32_t weight) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep))) return error;
  // Comes after the other checks, so a bad pointer, size or step is reported first.
  if (weight < 1) return kuvStatusBadWeight;
  const Source<uint8_t> src(pSrc, srcStep);
  const Target<uint8_t> dst(pDst, dstStep);
  // Rounds an even weight down: 4 becomes 3 | 1 = 3, and 2 becomes 1, the plain median.
  const int odd = (weight - 1) | 1;
  // From 9 on, the centre makes up at least 9 of 17 values and so is the median itself.
  if (odd > 8) copyRegion(src, dst, roiSize);  // the centre outweighs all its neighbours
  else filterRegion(odd == 1 ? networkKernel<uint8_t>({3, 3}, 1) : weightedKernel(odd), 3, src, dst, roiSize);
  // By now an even weight has been filtered as the odd one below it, so dst is written despite
  // this status.
  return require(odd == weight, kuvStatusEvenWeight);
}

// The template arguments are spelled out because braced lists give nothing to deduce them from.
#define KUVI_MEDIAN_CROSS(T, LAYOUT)                                                                        \
  kuvStatus kuviFilterMedianCross_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,      \
                                                    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask) { \
    return medianCross<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, mask);                    \
  }
KUVI_MEDIAN_CROSS(8u, C1)
KUVI_MEDIAN_CROSS(16u, C1)
KUVI_MEDIAN_CROSS(16s, C1)
KUVI_MEDIAN_CROSS(8u, C3)
KUVI_MEDIAN_CROSS(16u, C3)
KUVI_MEDIAN_CROSS(16s, C3)
KUVI_MEDIAN_CROSS(8u, AC4)
KUVI_MEDIAN_CROSS(16u, AC4)
KUVI_MEDIAN_CROSS(16s, AC4)
#undef KUVI_MEDIAN_CROSS
