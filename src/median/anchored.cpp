// The median filters of floats and doubles with a free anchor. They read the caller's pixels around the region.
#include "frame/block.h"
#include "kuvi/median.h"
#include "median/float_rules.h"

using namespace kuvi;
using namespace kuvi::median;

namespace {

kuvStatus checkQuery(Size roi, Size mask, int channels, const int32_t* pBufferSize) {
  return firstError(pointers(pBufferSize), size(roi), oddMask(mask), channelCount(channels));
}

// Doubles must bring a buffer; floats may pass null where no scratch is needed, which is decided
// below once the mask has been checked.
template <class T, class L>
kuvStatus medianAnchored(Source<T, L> src, Target<T, L> dst, Size roi, Size mask, kuviPoint anchor, uint8_t* buffer) {
  constexpr bool floats = std::is_same_v<T, float>;
  constexpr ptrdiff_t element = sizeof(T), pixelBytes = L::channels * element;
  if (kuvStatus error = firstError(pointers(src.data, dst.data), floats ? kuvStatusOk : pointers(buffer), size(roi),
                                   steps(src.step, dst.step), oddMask(mask), anchorInside(anchor, mask)))
    return error;
  // A row of windows spans `roi.width + mask.width - 1` pixels: 10 results under a mask 3 wide
  // need 12 pixels, in C3 a step of at least 144 bytes. Negative steps fail here, too.
  if (floats && src.step < (roi.width + mask.width - 1) * pixelBytes) return kuvStatusBadStep;
  const bool onePixel = mask.width == 1 && mask.height == 1;
  if (!buffer && !onePixel && !hasNetwork(mask)) return kuvStatusNullPointer;

  // Cut only after the checks. The span required of floats is a multiple of the element, so a step
  // that passed stays long enough.
  src.step -= src.step % element;
  dst.step -= dst.step % element;
  if (onePixel) {
    copyRegion(src, dst, roi);
    return kuvStatusOk;
  }
  const Kernel kernel = kernelFor<T>(mask, L::channels);
  RuleCheck rules(colourRule(mask));
  for (ptrdiff_t y = 0; y < roi.height; ++y) {
    // The window starts `anchor.y` rows above and `anchor.x` pixels left of its result. With a 5x3
    // mask and the anchor (1, 2), it covers x - 1 to x + 3 and y - 2 to y.
    const Windows windows = Windows::at(src.row(y - anchor.y) - anchor.x * pixelBytes, src.step, mask, pixelBytes);
    kernel(windows, roi.width, dst.row(y), buffer);
    // Works on the results that the kernel has just written, so it must follow it, with the same
    // windows.
    if (floats) rules.correct(windows, roi.width, dst.row(y), buffer);
  }
  return kuvStatusOk;
}

}  // namespace

kuvStatus kuviFilterMedianGetBufferSize_32f(kuviSize roiSize, kuviSize maskSize, int32_t nChannels,
                                            int32_t* pBufferSize) {
  if (kuvStatus error = checkQuery(roiSize, maskSize, nChannels, pBufferSize)) return error;
  // Room for one 4-byte key per value of the window, as selectInScratch needs: 36 bytes for 3x3.
  // Channels are filtered in turn and share it.
  return report(ByteCount(maskSize.width) * maskSize.height * 4, pBufferSize);
}

kuvStatus kuviFilterMedianGetBufferSize_64f(kuviSize roiSize, kuviSize maskSize, int32_t nChannels,
                                            int32_t* pBufferSize) {
  if (kuvStatus error = checkQuery(roiSize, maskSize, nChannels, pBufferSize)) return error;
  return report(ByteCount(maskSize.width) * maskSize.height * 136 + 200, pBufferSize);
}

#define KUVI_MEDIAN(T, LAYOUT)                                                                                     \
  kuvStatus kuviFilterMedian_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep, \
                                               kuviSize roiSize, kuviSize maskSize, kuviPoint anchor,              \
                                               uint8_t* pBuffer) {                                                 \
    return medianAnchored<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, anchor, pBuffer);   \
  }
KUVI_MEDIAN(32f, C3)
KUVI_MEDIAN(32f, C4)
KUVI_MEDIAN(64f, C1)
#undef KUVI_MEDIAN
