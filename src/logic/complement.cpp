// Two's complement to sign and magnitude, and back: the same step serves both ways.
#include <limits>

#include "frame/map.h"
#include "kuvi/logic.h"

namespace kuvi {
namespace {

template <class L, class T>
kuvStatus complementImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(srcStep, dstStep), size(roiSize))) return error;
  // The mask leaves only the sign bit, which goes back onto the absolute value. In 8 bits -5 is
  // 0xFB and becomes 5 | 0x80 = 0x85; read as a number that is -123, and 123 | 0x80 gives 0xFB
  // again. Values from zero up pass unchanged.
  mapImage(roiSize, Light{[](Vec<T> x) { return abs(x) | (x & std::numeric_limits<T>::min()); }},
           Target<T, L>(pDst, dstStep), Source<T, L>(pSrc, srcStep));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The form in place passes one image as source and target, which works because each element
// depends on itself alone.
#define KUVI_COMPLEMENT(T, LAYOUT)                                                                                \
  kuvStatus kuviComplement_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,  \
                                             kuviSize roiSize) {                                                  \
    return complementImage<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize);                                        \
  }                                                                                                               \
  kuvStatus kuviComplement_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {            \
    return complementImage<LAYOUT>(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize);                            \
  }
#define KUVI_LAYOUTS(T) \
  KUVI_COMPLEMENT(T, C1) KUVI_COMPLEMENT(T, C3) KUVI_COMPLEMENT(T, C4) KUVI_COMPLEMENT(T, AC4)

// Only signed types fit here: the smallest value of an unsigned type is 0, which would mask the
// sign bit away.
KUVI_LAYOUTS(8s)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32s)
