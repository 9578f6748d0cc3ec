// Window sums with a border: the sum of the pixels under a mask.
#include "box/float_sums.h"
#include "box/integer_sums.h"
#include "kuvi/box.h"

namespace kuvi::box {
namespace {

// Nothing is computed until checkCall has passed the arguments; the pixel type then picks one of
// two engines. Result matters to integer pixels alone, as the type given to Sum. The float engine
// is not told of it.
template <class T, class Result, class L>
kuvStatus sumWindows(Source<T, L> src, Target<uint8_t> dst, Size roi, Size mask, kuviBorderType type, const T* pValue,
                     uint8_t* pBuffer) {
  if (kuvStatus error = checkCall(src, dst, roi, mask, type, pValue, pBuffer)) return error;
  const Call call{{src, roi, Reach::of(mask), type, pValue}, dst, pBuffer, /*inPlace=*/false};
  // The choice falls at compile time, so the integer templates are not instantiated for float. The
  // lambda ignores its first argument and asks for the full width in one span, from 0 to
  // roi.width.
  if constexpr (std::is_same_v<T, float>) sumFloats<L>(call, Outcome::sum);
  else sumIntegers<T, L, Sum<Result>>(call, [&](ptrdiff_t, auto write) { write(0, roi.width, {}); });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::box

using namespace kuvi;

#define KUVI_SUM(TYPES, T, D, LAYOUT)                                                                           \
  kuvStatus kuviSumWindow_##TYPES##_##LAYOUT##R(const T* pSrc, int32_t srcStep, D* pDst, int32_t dstStep,       \
                                                kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, \
                                                const T* pBorderValue, uint8_t* pBuffer) {                      \
    return box::sumWindows<T, D, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, borderType,       \
                                         pBorderValue, pBuffer);                                                \
  }
#define KUVI_LAYOUTS(TYPES, T, D) \
  KUVI_SUM(TYPES, T, D, C1) KUVI_SUM(TYPES, T, D, C3) KUVI_SUM(TYPES, T, D, C4) KUVI_SUM(TYPES, T, D, AC4)

// An int32_t holds the sum of up to 8421504 pixels of 255, as INT32_MAX / 255 shows. Sums of
// 16-bit pixels are delivered as floats.
KUVI_LAYOUTS(8u32s, uint8_t, int32_t)
KUVI_LAYOUTS(16u32f, uint16_t, float)
KUVI_LAYOUTS(16s32f, int16_t, float)
KUVI_LAYOUTS(32f, float, float)
#undef KUVI_LAYOUTS
#undef KUVI_SUM
