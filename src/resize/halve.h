// Images of integers reduced by 2 on both axes: the mean of each 2 x 2 pixels, with halves rounded to even.
#pragma once

#include "frame/image.h"
#include "frame/rearrange.h"

namespace kuvi::resize {

// As many destination pixels as a register has elements.
template <class T, int C>
[[gnu::always_inline]] inline void halveBlock(const uint8_t* upper, const uint8_t* lower, uint8_t* dst) {
  // The processor adds neighbours: bytes without a sign, words with one. 16u counts from its middle meanwhile, which is
  // even.
  const u16x8 middle = splat<u16x8>(std::is_same_v<T, uint16_t> ? 0x8000 : 0);
  const auto sumsOfNeighbours = [=](const uint8_t* row) {
    auto pixels = load<Wide<u8x16, 2 * C>>(row);
    if constexpr (C > 1) {
      pixels = rearrange<2 * C>(pixels, [](int k) {
        constexpr int bytes = sizeof(T);
        const int result = k / bytes / 2, side = k / bytes % 2;
        return ((result / C * 2 + side) * C + result % C) * bytes + k % bytes;
      });
    }
    return eachRegister([=](u8x16 v) {
      if constexpr (sizeof(T) == 1) return multiplyPairs(v, splat<i8x16>(1));
      else return multiplyPairs(as<i16x8>(as<u16x8>(v) ^ middle), splat<i16x8>(1));
    }, pixels);
  };
  const auto means = eachRegister([](auto sum) { return (sum + (sum >> 2 & 1) + 1) >> 2; },
                                  sumsOfNeighbours(upper) + sumsOfNeighbours(lower));
  using Packed = std::conditional_t<sizeof(T) == 1, u8x16, i16x8>;
  for (int k = 0; k < C; ++k) store(dst + 16 * k, as<u16x8>(narrow<Packed>(means[2 * k], means[2 * k + 1])) ^ middle);
}

template <class T, int C>
void halve(Source<T> src, Target<T> dst, Size dstSize) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T), block = 16 / sizeof(T);
  for (ptrdiff_t y = 0; y < dstSize.height; ++y) {
    const uint8_t *const upper = src.row(2 * y), *const lower = src.row(2 * y + 1);
    uint8_t* const row = dst.row(y);
    if (dstSize.width < block) {
      uint8_t padded[2][2 * block * pixelBytes] = {}, means[block * pixelBytes];
      std::memcpy(padded[0], upper, 2 * dstSize.width * pixelBytes);
      std::memcpy(padded[1], lower, 2 * dstSize.width * pixelBytes);
      halveBlock<T, C>(padded[0], padded[1], means);
      std::memcpy(row, means, dstSize.width * pixelBytes);
      continue;
    }
    for (ptrdiff_t next = 0; next < dstSize.width; next += block) {
      const ptrdiff_t at = std::min(next, dstSize.width - block) * pixelBytes;
      halveBlock<T, C>(upper + 2 * at, lower + 2 * at, row + at);
    }
  }
}

}  // namespace kuvi::resize
