// What all conversions share: three orders of checks, and the layouts.
#pragma once

#include "frame/elements.h"
#include "frame/map.h"

namespace kuvi {

enum class Check {
  all,
  noSteps,    // any step is walked by
  widthFirst  // pixels of 3 and 4 channels that pass for rows of single elements
};

template <Check check>
kuvStatus checkImages(const void* pSrc, ptrdiff_t srcStep, const void* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (check == Check::noSteps) return firstError(pointers(pSrc, pDst), size(roiSize));
  return firstError(check == Check::widthFirst ? size({roiSize.width, 1}) : kuvStatusOk, pointers(pSrc, pDst),
                    size(roiSize), steps(srcStep, dstStep));
}

// Layouts without alpha are rows of single elements, so one loop serves them all.
template <class L, class Op, class S, class T>
void convertImage(const S* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, const Op& op) {
  if constexpr (L::written == L::channels)
    mapImage(Size(roiSize.width * L::channels, roiSize.height), op, Target<T>(pDst, dstStep), Source<S>(pSrc, srcStep));
  else mapImage(roiSize, op, Target<T, L>(pDst, dstStep), Source<S, L>(pSrc, srcStep));
}

}  // namespace kuvi
