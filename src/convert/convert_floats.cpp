// Floats to integers, in the direction that the caller asks for.
#include "convert/convert.h"
#include "frame/to_integer.h"
#include "kuvi/convert.h"

namespace kuvi {
namespace {

template <class L, class T>
kuvStatus convertFloats(const float* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize,
                        kuviRoundMode roundMode) {
  if (kuvStatus error = checkImages<Check::all>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  // Turns the mode, known only at run time, into the template argument R, so the choice is made
  // once for the image and not for each pixel.
  withRounding(roundMode, [&]<Rounding R>() {
    // A NaN becomes the highest value, such as 255 for 8u, with one exception: for 16u rounded
    // half away from zero it becomes 0, unless the layout is AC4.
    constexpr bool nanIsZero = std::is_same_v<T, uint16_t> && R == Rounding::halfAway && !std::is_same_v<L, AC4>;
    const Round<T, R, nanIsZero ? Nan::lowest : Nan::highest> op;
    convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, op);
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// T is deduced from pDst, so the target type in the name also picks the range that results are
// limited to.
#define KUVI_CONVERT(TO, LAYOUT)                                                                                  \
  kuvStatus kuviConvert_32f##TO##_##LAYOUT##R(const float* pSrc, int32_t srcStep, px_##TO* pDst, int32_t dstStep, \
                                              kuviSize roiSize, kuviRoundMode roundMode) {                        \
    return convertFloats<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, roundMode);                               \
  }
#define KUVI_LAYOUTS(TO) KUVI_CONVERT(TO, C1) KUVI_CONVERT(TO, C3) KUVI_CONVERT(TO, C4) KUVI_CONVERT(TO, AC4)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(8s)
KUVI_LAYOUTS(16u)
KUVI_LAYOUTS(16s)
