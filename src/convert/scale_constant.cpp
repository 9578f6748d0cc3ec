// Conversions by a multiplier and an addend: x * mulVal + addVal, in floats or, for hint 2, in doubles.
#include <cmath>

#include "convert/convert.h"
#include "frame/to_integer.h"
#include "kuvi/convert.h"
#include "kuvi/core.h"

namespace kuvi {
namespace {

// A multiplier of 1 and an addend of 0, but for what rounding may have left in them. Such calls are plain conversions
// and copies, with the checks of these.
bool changesNothing(double mulVal, double addVal) {
  // Both bounds are strict. A multiplier of 1 - 2^-53 passes, while 1 + 2^-52, the next double
  // above 1, doesn't, and its call is computed. A NaN in either argument fails its comparison, so
  // that call is computed too.
  return std::abs(mulVal - 1) < 0x1p-52 && std::abs(addVal) < 0x1p-52;
}

// Everything is rounded as the caller's control word says.
template <class T>
struct Result {
  // The last step of both branches of scale(): `v` comes in as floats or doubles and leaves as T.
  // For an integer T, a sum of 150.5 becomes 150 if the control word says nearest even, and 151 if
  // it says up.
  template <class V> auto operator()(const V& v) const {
    // The tests have to be constexpr, as the branches return different types and `auto` can stand
    // for only one of them in each instantiation.
    if constexpr (std::is_same_v<T, float>) return floats(v);
    else if constexpr (std::is_same_v<T, double>) return doubles(v);
    else return roundedTo<T, Rounding::callers>(v);
  }
};

// Source and destination may be one image, as the in-place exports pass the same pointer and step
// for both. The mapping therefore has to bear overlap.
template <class S, class T>
kuvStatus scale(const S* pSrc, ptrdiff_t srcStep, double mulVal, double addVal, T* pDst, ptrdiff_t dstStep,
                Size roiSize, AccuracyHint hint) {
  // Comes first, since the views below are built from these pointers and steps without another
  // look.
  if (kuvStatus error = checkImages<Check::all>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  // Rows are whole elements apart.
  const Source<S> source(pSrc, srcStep / sizeof(S) * sizeof(S));
  // The division drops what is left over: with elements of 4 bytes, a step of 1027 would count as
  // 256 elements, or 1024 bytes.
  const Target<T> target(pDst, dstStep / sizeof(T) * sizeof(T));
  // Only 64f to 64f ignores the hint; 64f to 8u still goes through floats unless the hint asks for
  // accuracy. Being a constant, it also lets the float branch be discarded at compile time for
  // that pair.
  constexpr bool doublesOnly = std::is_same_v<S, double> && std::is_same_v<T, double>;
  // The choice shows with large 32s pixels: 16777217 needs 25 significant bits, which a double
  // holds and a float, with its 24, doesn't.
  if (hint == kuvHintAccurate || doublesOnly) {
    // Pixels are widened before the multiplication, and the narrowing to T comes last, so `mulVal`
    // and `addVal` act with all their digits.
    mapOverlapping(roiSize, [=](const auto& v) {
      return Result<T>()(eachRegister([=](f64x2 x) { return x * mulVal + addVal; }, doubles(v)));
    }, target, source);
  } else if constexpr (!doublesOnly) {
    // The arguments lose digits here, before they meet a pixel. A multiplier of 1 + 2^-30 is too
    // far from 1 for changesNothing(), yet under rounding to nearest `factor` is exactly 1.
    const float factor = static_cast<float>(mulVal), addend = static_cast<float>(addVal);
    mapOverlapping(roiSize, [=](const auto& v) {
      return Result<T>()(eachRegister([=](f32x4 x) { return x * factor + addend; }, floats(v)));
    }, target, source);
  }
  return kuvStatusOk;
}

// Gives 8s a copy with the parameters that KUVI_SCALE expects of PLAIN. A copy moves bits without
// regard to sign, so the bytes of -1 arrive as they were.
kuvStatus copyBytes(const int8_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep, kuviSize roiSize) {
  return kuviCopy_8u_C1R(reinterpret_cast<const uint8_t*>(pSrc), srcStep, reinterpret_cast<uint8_t*>(pDst), dstStep,
                         roiSize);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// PLAIN is the function that serves a call that changes nothing; the arguments after it are added to that call. Where
// 64f takes part, every call computes.
#define KUVI_SCALE(NAME, FROM, TO, PLAIN, ...)                                                                    \
  kuvStatus kuviScaleC_##NAME##_C1R(const px_##FROM* pSrc, int32_t srcStep, double mulVal, double addVal,         \
                                    px_##TO* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint) {        \
    if (changesNothing(mulVal, addVal))                                                                           \
      return PLAIN(pSrc, srcStep, pDst, dstStep, roiSize __VA_OPT__(, ) __VA_ARGS__);                             \
    return scale(pSrc, srcStep, mulVal, addVal, pDst, dstStep, roiSize, hint);                                    \
  }
// Has the same signature as the exports above, but no shortcut: a multiplier of 1 and an addend of
// 0 run through scale() as well, which then does the checks itself.
#define KUVI_SCALE_64F(NAME, FROM, TO)                                                                            \
  kuvStatus kuviScaleC_##NAME##_C1R(const px_##FROM* pSrc, int32_t srcStep, double mulVal, double addVal,         \
                                    px_##TO* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint) {        \
    return scale(pSrc, srcStep, mulVal, addVal, pDst, dstStep, roiSize, hint);                                    \
  }
// Integers that wouldn't change return at once, before the pointer, step or size is looked at. 32f
// goes on to the export with two images, where such a call becomes a copy onto itself, and 64f is
// computed in any case.
#define KUVI_SCALE_IN_PLACE(T)                                                                                    \
  kuvStatus kuviScaleC_##T##_C1IR(px_##T* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,              \
                                  kuviSize roiSize, AccuracyHint hint) {                                          \
    if (std::is_integral_v<px_##T> && changesNothing(mulVal, addVal)) return kuvStatusOk;                         \
    return kuviScaleC_##T##_C1R(pSrcDst, srcDstStep, mulVal, addVal, pSrcDst, srcDstStep, roiSize, hint);         \
  }

// The entries with more than four arguments hand the rest to PLAIN after `roiSize`; 32f8u, for
// one, adds kuvRoundNearestEven. A plain call from 32f thus names its rounding, while a computed
// one follows the control word. The hint isn't passed to PLAIN.
KUVI_SCALE(8u, 8u, 8u, kuviCopy_8u_C1R)
KUVI_SCALE(8u8s, 8u, 8s, kuviConvert_8u8s_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(8u16u, 8u, 16u, kuviConvert_8u16u_C1R)
KUVI_SCALE(8u16s, 8u, 16s, kuviConvert_8u16s_C1R)
KUVI_SCALE(8u32s, 8u, 32s, kuviConvert_8u32s_C1R)
KUVI_SCALE(8u32f, 8u, 32f, kuviConvert_8u32f_C1R)
KUVI_SCALE(8s8u, 8s, 8u, kuviConvert_8s8u_C1Rs)
KUVI_SCALE(8s, 8s, 8s, copyBytes)
KUVI_SCALE(8s16u, 8s, 16u, kuviConvert_8s16u_C1Rs)
KUVI_SCALE(8s16s, 8s, 16s, kuviConvert_8s16s_C1R)
KUVI_SCALE(8s32s, 8s, 32s, kuviConvert_8s32s_C1R)
KUVI_SCALE(8s32f, 8s, 32f, kuviConvert_8s32f_C1R)
KUVI_SCALE(16u8u, 16u, 8u, kuviConvert_16u8u_C1R)
KUVI_SCALE(16u8s, 16u, 8s, kuviConvert_16u8s_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(16u, 16u, 16u, kuviCopy_16u_C1R)
KUVI_SCALE(16u16s, 16u, 16s, kuviConvert_16u16s_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(16u32s, 16u, 32s, kuviConvert_16u32s_C1R)
KUVI_SCALE(16u32f, 16u, 32f, kuviConvert_16u32f_C1R)
KUVI_SCALE(16s8u, 16s, 8u, kuviConvert_16s8u_C1R)
KUVI_SCALE(16s8s, 16s, 8s, kuviConvert_16s8s_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(16s16u, 16s, 16u, kuviConvert_16s16u_C1Rs)
KUVI_SCALE(16s, 16s, 16s, kuviCopy_16s_C1R)
KUVI_SCALE(16s32s, 16s, 32s, kuviConvert_16s32s_C1R)
KUVI_SCALE(16s32f, 16s, 32f, kuviConvert_16s32f_C1R)
KUVI_SCALE(32s8u, 32s, 8u, kuviConvert_32s8u_C1R)
KUVI_SCALE(32s8s, 32s, 8s, kuviConvert_32s8s_C1R)
KUVI_SCALE(32s16u, 32s, 16u, kuviConvert_32s16u_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(32s16s, 32s, 16s, kuviConvert_32s16s_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(32s, 32s, 32s, kuviCopy_32s_C1R)
KUVI_SCALE(32s32f, 32s, 32f, kuviConvert_32s32f_C1R)
KUVI_SCALE(32f8u, 32f, 8u, kuviConvert_32f8u_C1R, kuvRoundNearestEven)
KUVI_SCALE(32f8s, 32f, 8s, kuviConvert_32f8s_C1R, kuvRoundNearestEven)
KUVI_SCALE(32f16u, 32f, 16u, kuviConvert_32f16u_C1R, kuvRoundNearestEven)
KUVI_SCALE(32f16s, 32f, 16s, kuviConvert_32f16s_C1R, kuvRoundNearestEven)
KUVI_SCALE(32f32s, 32f, 32s, kuviConvert_32f32s_C1RSfs, kuvRoundNearestEven, 0)
KUVI_SCALE(32f, 32f, 32f, kuviCopy_32f_C1R)

KUVI_SCALE_64F(8u64f, 8u, 64f)
KUVI_SCALE_64F(8s64f, 8s, 64f)
KUVI_SCALE_64F(16u64f, 16u, 64f)
KUVI_SCALE_64F(16s64f, 16s, 64f)
KUVI_SCALE_64F(32s64f, 32s, 64f)
KUVI_SCALE_64F(32f64f, 32f, 64f)
KUVI_SCALE_64F(64f8u, 64f, 8u)
KUVI_SCALE_64F(64f8s, 64f, 8s)
KUVI_SCALE_64F(64f16u, 64f, 16u)
KUVI_SCALE_64F(64f16s, 64f, 16s)
KUVI_SCALE_64F(64f32s, 64f, 32s)
KUVI_SCALE_64F(64f32f, 64f, 32f)
KUVI_SCALE_64F(64f, 64f, 64f)

KUVI_SCALE_IN_PLACE(8u)
KUVI_SCALE_IN_PLACE(8s)
KUVI_SCALE_IN_PLACE(16u)
KUVI_SCALE_IN_PLACE(16s)
KUVI_SCALE_IN_PLACE(32s)
KUVI_SCALE_IN_PLACE(32f)
KUVI_SCALE_IN_PLACE(64f)
