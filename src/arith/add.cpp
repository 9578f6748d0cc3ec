// Sums and differences of two images.
#include "arith/large.h"
#include "arith/scale.h"
#include "frame/map.h"
#include "kuvi/arith.h"

namespace kuvi {
namespace {

struct Add {
  // The first factor that leaves 0 of every result.
  template <class T> static constexpr int zeroFrom = std::is_signed_v<T> ? 17 : sizeof(T) == 1 ? 10 : 18;
  template <class V> static V exact(V first, V second) { return second + first; }
  template <class V> static V saturated(V first, V second) { return addSaturated(second, first); }
};

struct Sub {
  template <class T> static constexpr int zeroFrom = sizeof(T) == 1 ? 9 : 17;
  template <class V> static V exact(V first, V second) { return second - first; }
  template <class V> static V saturated(V first, V second) { return subSaturated(second, first); }
};

// Pixels of 3 and 4 channels pass for rows of single elements, whose width is looked at before anything else.
template <class T, class L>
kuvStatus check(kuvStatus images, Size roiSize) {
  if (L::channels == 1 || L::written < L::channels) return firstError(images, size(roiSize));
  if (std::is_same_v<T, uint16_t>) return firstError(size(roiSize), images);
  return firstError(size({roiSize.width, 1}), images, size(roiSize));
}

template <class Op, class L, class T>
kuvStatus combine(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst, ptrdiff_t dstStep,
                  Size roiSize, int scaleFactor) {
  if (kuvStatus error = check<T, L>(pointers(pSrc1, pSrc2, pDst), roiSize)) return error;
  const Source<T, L> first(pSrc1, src1Step), second(pSrc2, src2Step);
  const Target<T, L> target(pDst, dstStep);
  if (scaleFactor >= Op::template zeroFrom<T>) {
    const T zeros[4] = {};
    mapImage(roiSize, [](Vec<T> zero) { return zero; }, target, Constant<T, L>(zeros));
  } else if (scaleFactor == 0) {
    mapImage(roiSize, [](Vec<T> a, Vec<T> b) { return Op::saturated(a, b); }, target, first, second);
  } else {
    withScale<T>(scaleFactor, [&](auto scale) {
      mapImage(roiSize, [scale](Vec<T> a, Vec<T> b) {
        const auto x = widen(a), y = widen(b);
        return narrow<Vec<T>>(scale(Op::exact(x[0], y[0])), scale(Op::exact(x[1], y[1])));
      }, target, first, second);
    });
  }
  return kuvStatusOk;
}

template <class Op, class L>
kuvStatus combine(const float* pSrc1, ptrdiff_t src1Step, const float* pSrc2, ptrdiff_t src2Step, float* pDst,
                  ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = check<float, L>(pointers(pSrc1, pSrc2, pDst), roiSize)) return error;
  mapImage(roiSize, [](f32x4 a, f32x4 b) { return Op::exact(a, b); }, Target<float, L>(pDst, dstStep),
           Source<float, L>(pSrc1, src1Step), Source<float, L>(pSrc2, src2Step));
  return kuvStatusOk;
}

// The second image is the destination. The fourth channel of AC4 floats takes part with a 0, which makes its -0 a 0.
template <class Op, class L, class T, class... Scale>
kuvStatus combineInPlace(const T* pSrc, ptrdiff_t srcStep, T* pSrcDst, ptrdiff_t step, Size roiSize, Scale... scale) {
  if constexpr (std::is_same_v<T, float> && std::is_same_v<L, AC4>) {
    if (kuvStatus error = check<T, L>(pointers(pSrc, pSrcDst), roiSize)) return error;
    mapImage(roiSize, [](f32x4 a, f32x4 b) {
      return Op::exact(select(as<u8x16>(i32x4{-1, -1, -1, 0}), a, f32x4{}), b);
    }, Target<T, C4>(pSrcDst, step), Source<T, C4>(pSrc, srcStep), Source<T, C4>(pSrcDst, step));
    return kuvStatusOk;
  }
  return combine<Op, L>(pSrc, srcStep, pSrcDst, step, pSrcDst, step, roiSize, scale...);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The last argument is Sfs for integers, which have a scale factor, and missing for floats.
#define KUVI_FORMS(OP, T, LAYOUT, L, ...)                                                                         \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##R##__VA_ARGS__##L(                                                         \
      const px_##T* pSrc1, Int##L src1Step, const px_##T* pSrc2, Int##L src2Step, px_##T* pDst, Int##L dstStep,   \
      Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {                                                         \
    if (isEmptyAndLarge(roiSize, LAYOUT::channels * sizeof *pDst, src1Step, src2Step, dstStep))                   \
      return kuvStatusOk;                                                                                         \
    return combine<OP, LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep,                                   \
                               roiSize __VA_OPT__(, scaleFactor));                                                \
  }                                                                                                               \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##IR##__VA_ARGS__##L(const px_##T* pSrc, Int##L srcStep, px_##T* pSrcDst,    \
                                                          Int##L srcDstStep,                                      \
                                                          Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {     \
    if (isEmptyAndLarge(roiSize, LAYOUT::channels * sizeof *pSrcDst, srcStep, srcDstStep)) return kuvStatusOk;    \
    return combineInPlace<OP, LAYOUT>(pSrc, srcStep, pSrcDst, srcDstStep, roiSize __VA_OPT__(, scaleFactor));     \
  }
#define KUVI_LAYOUTS(OP, T, L, ...)                                                                               \
  KUVI_FORMS(OP, T, C1, L, __VA_ARGS__)                                                                           \
  KUVI_FORMS(OP, T, C3, L, __VA_ARGS__)                                                                           \
  KUVI_FORMS(OP, T, C4, L, __VA_ARGS__)                                                                           \
  KUVI_FORMS(OP, T, AC4, L, __VA_ARGS__)
#define KUVI_TYPES(OP, L)                                                                                         \
  KUVI_LAYOUTS(OP, 8u, L, Sfs)                                                                                    \
  KUVI_LAYOUTS(OP, 16u, L, Sfs)                                                                                   \
  KUVI_LAYOUTS(OP, 16s, L, Sfs)                                                                                   \
  KUVI_LAYOUTS(OP, 32f, L)

KUVI_TYPES(Add, )
KUVI_TYPES(Add, _L)
KUVI_TYPES(Sub, )
KUVI_TYPES(Sub, _L)
