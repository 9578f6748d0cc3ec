// Pixels of a row that only move.
#pragma once

#include <utility>

#include "frame/map.h"

namespace kuvi {

// For work that only moves pixels: calls work.operator()<P>() for those of 1, 3 or 4 elements of 1, 2, 4 or 8 bytes.
template <class Work>
void withPixelBytes(int bytes, Work work) {
  [&]<int... P>(std::integer_sequence<int, P...>) {
    ((bytes == P ? work.template operator()<P>() : void()), ...);
  }(std::integer_sequence<int, 1, 2, 3, 4, 6, 8, 12, 16, 24, 32>());
}

// Copies pixels of layout L whose elements have E bytes; of AC4 the colours only. Rows of one image overlap where its
// step is shorter than they are.
template <int E, class L>
void copyPixels(ptrdiff_t width, const uint8_t* src, uint8_t* dst) {
  if constexpr (L::written == L::channels) {
    std::memmove(dst, src, width * L::channels * E);
  } else {
    constexpr Light same{[](auto pixels) { return pixels; }};
    mapRow<16 / E>(width * L::channels, same, RowWriter<Pixel<E>, L>{dst}, RowReader<Pixel<E>>{src});
  }
}

// A whole region, as a filter with a mask of one pixel leaves it. In place there is nothing to do.
template <class T, class L>
void copyRegion(Source<T, L> src, Target<T, L> dst, Size roi) {
  if (src.data != dst.data || src.step != dst.step) eachRow(roi, copyPixels<sizeof(T), L>, src, dst);
}

}  // namespace kuvi
