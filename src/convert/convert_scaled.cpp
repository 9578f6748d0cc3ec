// Conversions to integers with a scale factor: x * 2^-scaleFactor, rounded in the direction that the caller asks for,
// and saturated.
#include "convert/convert.h"
#include "core/float_control.h"
#include "frame/to_integer.h"
#include "kuvi/convert.h"

namespace kuvi {
namespace {

// The answer to a NaN where it depends on the factor.
template <class S, class T, Rounding R>
GivenNan<T> nanOf(int scaleFactor) {
  bool highest;
  if (std::is_same_v<S, double>) highest = std::is_same_v<T, int16_t> || (R == Rounding::halfAway && scaleFactor != 0);
  else if (scaleFactor == 0 || scaleFactor > 128) highest = true;
  else highest = scaleFactor >= -159 && R != Rounding::toZero;
  const T value = highest ? std::numeric_limits<T>::max() : 0;
  return {value, value};
}

template <class S, class T>
kuvStatus convertScaled(const S* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize,
                        kuviRoundMode roundMode, int scaleFactor) {
  if (kuvStatus error = checkImages<Check::noSteps>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  // Factors that lift every normal float out of range lift the subnormal ones, too.
  if (std::is_same_v<T, uint32_t> && scaleFactor < -159) scaleFactor = INT32_MIN;
  const Target<T> target(pDst, dstStep);
  const Source<S> source(pSrc, srcStep);
  if constexpr (std::is_integral_v<S>) {
    if (scaleFactor == 0) {
      mapOverlapping(roiSize, [](const auto& v) { return saturated<T>(v); }, target, source);
      return kuvStatusOk;
    }
  }
  // What becomes of a NaN is settled: the caller's flags don't tell of it.
  const FloatControl scope(0, 0, invalidFlag);
  withRounding(roundMode, [&]<Rounding R>() {
    if constexpr (std::is_same_v<S, double> || std::is_same_v<T, uint32_t>)
      mapOverlapping(roiSize, ToInteger<T, R, Nan::given>(scaleFactor, nanOf<S, T, R>(scaleFactor)), target, source);
    else if constexpr (std::is_same_v<S, float>) mapOverlapping(roiSize, ToInteger<T, R>(scaleFactor), target, source);
    else mapOverlapping(roiSize, ToInteger<T, R, Nan::lowest>(scaleFactor), target, source);
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_CONVERT(FROM, TO)                                                                                    \
  kuvStatus kuviConvert_##FROM##TO##_C1RSfs(const px_##FROM* pSrc, int32_t srcStep, px_##TO* pDst,                \
                                            int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode,           \
                                            int32_t scaleFactor) {                                                \
    return convertScaled(pSrc, srcStep, pDst, dstStep, roiSize, roundMode, scaleFactor);                          \
  }

KUVI_CONVERT(8u, 8s)
KUVI_CONVERT(16u, 8s)
KUVI_CONVERT(16u, 16s)
KUVI_CONVERT(16s, 8s)
KUVI_CONVERT(32u, 8u)
KUVI_CONVERT(32u, 8s)
KUVI_CONVERT(32u, 16u)
KUVI_CONVERT(32u, 16s)
KUVI_CONVERT(32u, 32s)
KUVI_CONVERT(32s, 16u)
KUVI_CONVERT(32s, 16s)
KUVI_CONVERT(32f, 8u)
KUVI_CONVERT(32f, 8s)
KUVI_CONVERT(32f, 16u)
KUVI_CONVERT(32f, 16s)
KUVI_CONVERT(32f, 32u)
KUVI_CONVERT(32f, 32s)
KUVI_CONVERT(64f, 8u)
KUVI_CONVERT(64f, 8s)
KUVI_CONVERT(64f, 16u)
KUVI_CONVERT(64f, 16s)

kuvStatus kuviConvert_32f32u_C1IRSfs(void* pSrcDst, int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode,
                                     int32_t scaleFactor) {
  return convertScaled(static_cast<const float*>(pSrcDst), srcDstStep, static_cast<uint32_t*>(pSrcDst), srcDstStep,
                       roiSize, roundMode, scaleFactor);
}
