// What the filters with built-in masks share.
#pragma once

#include "fixed_filters/separable.h"
#include "frame/narrow.h"
#include "kuvi/fixed_filters.h"

namespace kuvi {

// Stands for the 5 x 5 mask of a filter that has none.
struct NoMask {};

template <class Large>
kuvStatus maskSize(kuviMaskSize mask) {
  return std::is_same_v<Large, NoMask> && mask != kuvMaskSize3x3 ? kuvStatusBadMaskSize : maskSize3or5(mask);
}

// Applies Small or Large, as `mask` says.
template <class Small, class Large, class T, class D, class L>
void applyMask(Source<T, L> image, Target<D, L> target, Size roiSize, kuviMaskSize mask, kuviBorderType borderType,
               const T* pValue, uint8_t* pBuffer, InPlace inPlace = InPlace::no) {
  auto* kernel = applyToRow<Small, T, D, L>;
  if constexpr (!std::is_same_v<Large, NoMask>)
    if (mask == kuvMaskSize5x5) kernel = applyToRow<Large, T, D, L>;
  const BorderedSource source(image, roiSize, Reach::around(sideOf(mask) / 2), borderType, pValue);
  filterByRows(source, target, pBuffer, inPlace, kernel);
}

}  // namespace kuvi
