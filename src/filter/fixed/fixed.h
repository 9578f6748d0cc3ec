// What the filters with built-in masks share.
#pragma once

#include "filter/fixed/separable.h"
#include "frame/block.h"
#include "frame/elements.h"
#include "kuvi/fixed_filters.h"

namespace kuvi {

// Stands for the 5 x 5 mask of a filter that has none.
struct NoMask {};

template <class Large>
kuvStatus maskSize(kuviMaskSize mask) {
  return std::is_same_v<Large, NoMask> && mask != kuvMaskSize3x3 ? kuvStatusBadMaskSize : maskSize3or5(mask);
}

// Integer sums are saturated once, here.
template <class D, class Sum>
auto resultOf(const Sum& sum) {
  if constexpr (std::is_same_v<D, float>) return sum;
  else return saturated<D>(sum);
}

// A mask with many taps is quicker in two passes: `down(at)` sums each column of the window, and `across(sums, centre)`
// makes a result of neighbouring column sums and the source's own pixel.
template <class Mask, class T, class D, class L>
[[gnu::noinline]] void mapColumnsFirst(const WindowRows& rows, ptrdiff_t count, uint8_t* dst) {
  using Sum = std::conditional_t<std::is_same_v<T, float>, float, std::conditional_t<sizeof(T) == 1, int16_t, int32_t>>;
  constexpr int side = Mask::side, C = L::channels, N = blockLength<T>;
  constexpr ptrdiff_t piece = 2048 / C;
  // Lanes behind a short piece hold 0, and are not stored.
  alignas(16) uint8_t sums[((piece + side) * C + N) * sizeof(Sum)];
  for (ptrdiff_t x = 0; x < count; x += piece) {
    const ptrdiff_t n = std::min(piece, count - x), first = x * C * sizeof(T);
    std::memset(sums + (n + side - 1) * C * sizeof(Sum), 0, N * sizeof(Sum));
    mapWindowRow<T, 1, side>(n + side - 1, [](const auto& at) { return Mask::down(at); },
                             RowWriter<Sum, Layout<C>>{sums}, rows.from(first));
    mapRow<N>(n * C, [](const auto& at, Vec<T> centre) { return resultOf<D>(Mask::across(at, centre)); },
              RowWriter<D, L>{dst + x * C * sizeof(D)}, WindowReader<Sum, C, side, 1>({sums, 0, 1}),
              RowReader<T>{rows[side / 2] + first + side / 2 * C * sizeof(T)});
  }
}

// Marks the masks that work so.
struct InTwoPasses {};

// Applies Small or Large, as `mask` says.
template <class Small, class Large, class T, class D, class L>
void applyMask(Source<T, L> image, Target<D, L> target, Size roiSize, kuviMaskSize mask, kuviBorderType borderType,
               const T* pValue, uint8_t* pBuffer, InPlace inPlace = InPlace::no) {
  const auto apply = [&]<class Mask>(Mask) {
    const BorderedSource source(image, roiSize, Reach::around(Mask::side / 2), borderType, pValue);
    if constexpr (std::is_base_of_v<InTwoPasses, Mask>) {
      eachWindowRow(source, pBuffer, inPlace, [&](const WindowRows& rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
        mapColumnsFirst<Mask, T, D, L>(rows, count, target.row(y) + x * L::channels * sizeof(D));
      });
    } else {
      const auto result = [](const auto& at) { return resultOf<D>(Mask()(at)); };
      mapWindows<T, Mask::side, Mask::side>(source, result, target, pBuffer, inPlace);
    }
  };
  if constexpr (!std::is_same_v<Large, NoMask>)
    if (mask == kuvMaskSize5x5) return apply(Large());
  apply(Small());
}

}  // namespace kuvi
