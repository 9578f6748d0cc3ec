// What the functions of one image share: an operation on every element.
#pragma once

#include "frame/map.h"

namespace kuvi {

// With one and three channels, rows lie whole elements apart: what the step has beyond them doesn't count.
template <class T, class L>
ptrdiff_t wholeStep(ptrdiff_t step) {
  return L::channels == 4 ? step : step - step % static_cast<ptrdiff_t>(sizeof(T));
}

template <class L, class T, class Op>
kuvStatus mapOneImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, Op&& op) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep))) return error;
  mapImage(roiSize, op, Target<T, L>(pDst, wholeStep<T, L>(dstStep)), Source<T, L>(pSrc, wholeStep<T, L>(srcStep)));
  return kuvStatusOk;
}

// By a function of arrays, `kuvStatus row(const T* src, T* dst, ptrdiff_t n)`, which may warn: the first row that
// does decides. Steps count as they are.
template <class L, class T, class Row>
kuvStatus mapRowsOfImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, Row row) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep))) return error;
  const Source<T, L> source(pSrc, srcStep);
  const Target<T, L> target(pDst, dstStep);
  kuvStatus first = kuvStatusOk;
  for (ptrdiff_t y = 0; y < roiSize.height; ++y) {
    const kuvStatus status = row(reinterpret_cast<const T*>(source.row(y)), reinterpret_cast<T*>(target.row(y)),
                                 L::elements(roiSize.width));
    if (!first) first = status;
  }
  return first;
}

}  // namespace kuvi

// Exports of `function<Layout>(pSrc, srcStep, pDst, dstStep, roiSize)`. The last argument is Sfs for integers, which
// have a scale factor, and missing for floats.
#define KUVI_ONE_IMAGE(OP, function, T, LAYOUT, ...)                                                              \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##R##__VA_ARGS__(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,          \
                                                      int32_t dstStep,                                            \
                                                      kuviSize roiSize __VA_OPT__(, int32_t scaleFactor)) {       \
    return function<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize __VA_OPT__(, scaleFactor));                     \
  }                                                                                                               \
  KUVI_ONE_IMAGE_IN_PLACE(OP, function, T, LAYOUT, __VA_ARGS__)
#define KUVI_ONE_IMAGE_IN_PLACE(OP, function, T, LAYOUT, ...)                                                     \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##IR##__VA_ARGS__(px_##T* pSrcDst, int32_t srcDstStep,                       \
                                                       kuviSize roiSize __VA_OPT__(, int32_t scaleFactor)) {      \
    return function<LAYOUT>(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize __VA_OPT__(, scaleFactor));         \
  }
