// The frame of Add, Sub and Mul: an image computed from an image and a second operand, which is another image or a
// constant.
//
// An operation `Op` has, for blocks of both operands,
//   Op::apply(first, second)   the result in the operands' own type, saturated,
//   Op::exact(first, second)   the exact result of integers, in lanes twice as wide if it needs them,
//   Op::half(first, second)    if there is a shorter way to it, the result for the scale factor 1,
//   Op::upper(first, second)   the same for a factor of as many bits as the type has,
//   Op::zeroFrom<T>            the first scale factor that leaves 0 of every result, and
//   Op::isSum                  whether it adds or subtracts.
#pragma once

#include "arith/large.h"
#include "arith/scale.h"
#include "frame/map.h"
#include "kuvi/arith.h"

namespace kuvi {

// The layout that takes the results. In place, alpha takes part in a sum of floats with a 0, which makes its -0 a 0.
template <class Op, bool inPlace, class L, class T>
using Written = std::conditional_t<inPlace && Op::isSum && std::is_same_v<T, float> && std::is_same_v<L, AC4>, C4, L>;

template <class Op, class L, class W, class First>
void combine(Size size, const First& first, const Source<float, L>& second, const Target<float, W>& target) {
  mapImage(size, Light{[](f32x4 a, f32x4 b) {
    if constexpr (W::written > L::written) a = select(as<u8x16>(i32x4{-1, -1, -1, 0}), a, f32x4{});
    return Op::apply(a, b);
  }},
           target, first, second);
}

template <class Op, class L, class T, class First>
void combine(Size size, const First& first, const Source<T, L>& second, const Target<T, L>& target, int scaleFactor) {
  using V = Vec<T>;
  constexpr int zeroFrom = Op::template zeroFrom<T>;
  if (scaleFactor >= zeroFrom) return scaleToZero(size, target);
  const auto map = [&](auto op) { mapImage(size, op, target, first, second); };
  const auto shiftDown = [&](auto scale) {
    map([scale](V a, V b) {
      const auto x = Op::exact(a, b);
      using Signed = std::decay_t<decltype(widen(a)[0])>;  // also for unsigned lanes: their top bit is free now
      if constexpr (sizeof x == sizeof a) return scale(x);
      else return narrow<V>(as<Signed>(scale(x[0])), as<Signed>(scale(x[1])));
    });
  };
  if constexpr (requires(V v) { Op::half(v, v); })
    if (scaleFactor == 1) return map(Light{[](V a, V b) { return Op::half(a, b); }});
  if constexpr (requires(V v) { Op::upper(v, v); })
    if (scaleFactor == 8 * sizeof(T)) return map(Light{[](V a, V b) { return Op::upper(a, b); }});
  if constexpr (zeroFrom > 32)
    if (scaleFactor > 16) return shiftDown(ScaledFarDown{scaleFactor});
  if (scaleFactor > 0) return shiftDown(ScaledDown{scaleFactor});
  if (scaleFactor < 0) return map([scale = ScaledUp{scaleFactor}](V a, V b) { return scale(Op::apply(a, b)); });
  map(Light{[](V a, V b) { return Op::apply(a, b); }});
}

template <class Op, bool inPlace, class L, class T, class Step, class... Scale>
kuvStatus combineImages(const T* pSrc1, Step src1Step, const T* pSrc2, Step src2Step, T* pDst, Step dstStep,
                        Size roiSize, Scale... scaleFactor) {
  if (isEmptyAndLarge(roiSize, L::channels * sizeof(T), src1Step, src2Step, dstStep)) return kuvStatusOk;
  // Pixels of 3 and 4 channels pass for rows of single elements, whose width is looked at before anything else; in sums
  // of 16u the height is, too.
  constexpr bool elements = L::written == L::channels;
  const Size seenFirst{roiSize.width, Op::isSum && std::is_same_v<T, uint16_t> ? roiSize.height : 1};
  if (kuvStatus error = firstError(elements && L::channels > 1 ? size(seenFirst) : kuvStatusOk,
                                   pointers(pSrc1, pSrc2, pDst), size(roiSize)))
    return error;

  using Row = std::conditional_t<elements, C1, L>;
  roiSize.width *= L::channels / Row::channels;
  combine<Op>(roiSize, Source<T, Row>(pSrc1, src1Step), Source<T, Row>(pSrc2, src2Step),
              Target<T, Written<Op, inPlace, Row, T>>(pDst, dstStep), scaleFactor...);
  return kuvStatusOk;
}

template <class Op, bool inPlace, class L, class T, class Step, class... Scale>
kuvStatus combineConstant(const T* pSrc, Step srcStep, const T* pValue, T* pDst, Step dstStep, Size roiSize,
                          Scale... scaleFactor) {
  if (isEmptyAndLarge(roiSize, L::channels * sizeof(T), srcStep, dstStep)) return kuvStatusOk;
  if (kuvStatus error = firstError(pointers(pSrc, pValue, pDst), size(roiSize))) return error;
  combine<Op>(roiSize, Constant<T, L>(pValue), Source<T, L>(pSrc, srcStep),
              Target<T, Written<Op, inPlace, L, T>>(pDst, dstStep), scaleFactor...);
  return kuvStatusOk;
}

}  // namespace kuvi

// The exports of one operation: kuviAdd... for two images, kuviAddC... for an image and a constant. Integers have a
// scale factor and Sfs at the end of their names; a constant is a value for C1 and an array for the other layouts.
#define KUVI_COMBINE_FORMS(OP, T, LAYOUT, L, CONSTANT, VALUE, ...)                                                \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##R##__VA_ARGS__##L(                                                         \
      const px_##T* pSrc1, Int##L src1Step, const px_##T* pSrc2, Int##L src2Step, px_##T* pDst, Int##L dstStep,   \
      Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {                                                         \
    return combineImages<OP, false, LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep,                      \
                                            roiSize __VA_OPT__(, scaleFactor));                                   \
  }                                                                                                               \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##IR##__VA_ARGS__##L(                                                        \
      const px_##T* pSrc, Int##L srcStep, px_##T* pSrcDst, Int##L srcDstStep,                                     \
      Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {                                                         \
    return combineImages<OP, true, LAYOUT>(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep,               \
                                           roiSize __VA_OPT__(, scaleFactor));                                    \
  }                                                                                                               \
  kuvStatus kuvi##OP##C_##T##_##LAYOUT##R##__VA_ARGS__##L(                                                        \
      const px_##T* pSrc, Int##L srcStep, CONSTANT, px_##T* pDst, Int##L dstStep,                                 \
      Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {                                                         \
    return combineConstant<OP, false, LAYOUT>(pSrc, srcStep, VALUE, pDst, dstStep,                                \
                                              roiSize __VA_OPT__(, scaleFactor));                                 \
  }                                                                                                               \
  kuvStatus kuvi##OP##C_##T##_##LAYOUT##IR##__VA_ARGS__##L(                                                       \
      CONSTANT, px_##T* pSrcDst, Int##L srcDstStep, Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {           \
    return combineConstant<OP, true, LAYOUT>(pSrcDst, srcDstStep, VALUE, pSrcDst, srcDstStep,                     \
                                             roiSize __VA_OPT__(, scaleFactor));                                  \
  }
#define KUVI_COMBINE_LAYOUTS(OP, T, L, ...)                                                                       \
  KUVI_COMBINE_FORMS(OP, T, C1, L, px_##T value, &value, __VA_ARGS__)                                             \
  KUVI_COMBINE_FORMS(OP, T, C3, L, const px_##T* pValue, pValue, __VA_ARGS__)                                     \
  KUVI_COMBINE_FORMS(OP, T, C4, L, const px_##T* pValue, pValue, __VA_ARGS__)                                     \
  KUVI_COMBINE_FORMS(OP, T, AC4, L, const px_##T* pValue, pValue, __VA_ARGS__)
#define KUVI_COMBINE_TYPES(OP, L)                                                                                 \
  KUVI_COMBINE_LAYOUTS(OP, 8u, L, Sfs)                                                                            \
  KUVI_COMBINE_LAYOUTS(OP, 16u, L, Sfs)                                                                           \
  KUVI_COMBINE_LAYOUTS(OP, 16s, L, Sfs)                                                                           \
  KUVI_COMBINE_LAYOUTS(OP, 32f, L)
#define KUVI_COMBINE(OP) KUVI_COMBINE_TYPES(OP, ) KUVI_COMBINE_TYPES(OP, _L)
