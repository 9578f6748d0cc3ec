// Conversions between 8u and wider types in which the ranges of values correspond, from end to end.
#include "convert/convert.h"
#include "frame/float_control.h"
#include "frame/rearrange.h"
#include "kuvi/convert.h"

namespace kuvi {
namespace {

// From one end of 8u to the other: the byte repeated. Signed types begin at their lowest value.
template <class T>
struct Spread {
  auto operator()(u8x16 v) const {
    return eachRegister([](u8x16 r) { return as<Vec<T>>(r) ^ std::numeric_limits<T>::min(); },
                        rearrange<sizeof(T)>(v, [](int k) { return k / int(sizeof(T)); }));
  }
};

// x * 255 / highest, where x counts from the lowest value of the source: the top byte of x - x / 256, with half a step
// added for rounding. Added first, it makes the result exact; added last, it is quicker, and the result one too high
// for 128 values of the source.
template <class S, bool exact>
struct Compress {
  template <class V> auto operator()(const V& v) const {
    using U = std::make_unsigned_t<S>;
    constexpr int top = 8 * sizeof(S) - 8;
    constexpr U highest = std::numeric_limits<U>::max(), half = highest / 255 / 2, halfOfTop = U{1} << (top - 1);
    return saturated<uint8_t>(eachRegister([](auto r) {
      Vec<U> x = as<Vec<U>>(r) ^ static_cast<U>(std::numeric_limits<S>::min());
      if constexpr (exact) x = min(x, splat<Vec<U>>(highest - half)) + half;
      x -= x >> 8;
      if constexpr (!exact) x += halfOfTop;
      return as<Vec<std::make_signed_t<S>>>(x >> top);
    }, v));
  }
};

template <class L, class T>
kuvStatus spread(const uint8_t* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = checkImages<Check::all>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, Light{Spread<T>()});
  return kuvStatusOk;
}

template <class L, class S>
kuvStatus compress(const S* pSrc, ptrdiff_t srcStep, uint8_t* pDst, ptrdiff_t dstStep, Size roiSize,
                   AccuracyHint hint) {
  if (kuvStatus error = checkImages<Check::all>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  if (hint == kuvHintAccurate) convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, Light{Compress<S, true>()});
  else convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, Light{Compress<S, false>()});
  return kuvStatusOk;
}

// Floats from vMin to vMax stand for 0 to 255. A NaN among the two is let through.
template <class L>
kuvStatus spreadFloats(const uint8_t* pSrc, ptrdiff_t srcStep, float* pDst, ptrdiff_t dstStep, Size roiSize, float vMin,
                       float vMax) {
  const float range = vMax - vMin;
  if (range <= 0) return kuvStatusEmptyRange;
  if (kuvStatus error = checkImages<Check::all>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  const float unit = range / 255;
  convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize,
                  [=](u8x16 v) { return eachRegister([=](f32x4 r) { return r * unit + vMin; }, floats(v)); });
  return kuvStatusOk;
}

template <class L>
kuvStatus compressFloats(const float* pSrc, ptrdiff_t srcStep, uint8_t* pDst, ptrdiff_t dstStep, Size roiSize,
                         float vMin, float vMax) {
  const float range = vMax - vMin;
  if (range <= 0) return kuvStatusEmptyRange;
  if (kuvStatus error = checkImages<Check::all>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  // Products and sums, too, are rounded to the nearest, whatever the caller's direction is.
  const FloatControl scope(0, roundingField, roundingField | allFlags);
  const float unit = 255 / range, offset = -(unit * vMin);
  convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [=](const Wide<f32x4, 4>& v) {
    return saturated<uint8_t>(eachRegister([=](f32x4 r) {
      return toInteger(max(min(r, splat<f32x4>(vMax)), splat<f32x4>(vMin)) * unit + offset);
    }, v));
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_SCALE(FROM, TO, LAYOUT, CALL, ...)                                                                   \
  kuvStatus kuviScale_##FROM##TO##_##LAYOUT##R(const px_##FROM* pSrc, int32_t srcStep, px_##TO* pDst,             \
                                               int32_t dstStep, kuviSize roiSize __VA_OPT__(, ) __VA_ARGS__) {    \
    return CALL;                                                                                                  \
  }
#define KUVI_SPREAD(T, LAYOUT) \
  KUVI_SCALE(8u, T, LAYOUT, spread<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize))
#define KUVI_COMPRESS(T, LAYOUT) \
  KUVI_SCALE(T, 8u, LAYOUT, compress<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, hint), AccuracyHint hint)
#define KUVI_FLOATS(T, LAYOUT)                                                                                    \
  KUVI_SCALE(8u, T, LAYOUT, spreadFloats<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, vMin, vMax), float vMin,  \
             float vMax)                                                                                          \
  KUVI_SCALE(T, 8u, LAYOUT, compressFloats<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, vMin, vMax),            \
             float vMin, float vMax)
#define KUVI_LAYOUTS(FORM, T) FORM(T, C1) FORM(T, C3) FORM(T, C4) FORM(T, AC4)

KUVI_LAYOUTS(KUVI_SPREAD, 16u)
KUVI_LAYOUTS(KUVI_SPREAD, 16s)
KUVI_LAYOUTS(KUVI_SPREAD, 32s)
KUVI_LAYOUTS(KUVI_COMPRESS, 16u)
KUVI_LAYOUTS(KUVI_COMPRESS, 16s)
KUVI_LAYOUTS(KUVI_COMPRESS, 32s)
KUVI_LAYOUTS(KUVI_FLOATS, 32f)
