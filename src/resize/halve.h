// Images of 16 bits reduced by 2 on both axes: the mean of each 2 x 2 pixels, with halves rounded to even.
#pragma once

#include "frame/image.h"
#include "frame/rearrange.h"

namespace kuvi::resize {

// Eight destination pixels.
template <class T, int C>
void halveEight(const uint8_t* upper, const uint8_t* lower, uint8_t* dst) {
  // The processor adds signed neighbours; 16u counts from its middle meanwhile, which is even.
  const u16x8 middle = splat<u16x8>(std::is_signed_v<T> ? 0 : 0x8000);
  const auto sumsOfNeighbours = [middle](const uint8_t* row) {
    const auto sideBySide = rearrange<2 * C>(load<Wide<u8x16, 2 * C>>(row), [](int k) {
      const int result = k / 4, side = k / 2 % 2;
      return ((result / C * 2 + side) * C + result % C) * 2 + k % 2;
    });
    return eachRegister([middle](u8x16 v) { return multiplyPairs(as<i16x8>(as<u16x8>(v) ^ middle), splat<i16x8>(1)); },
                        sideBySide);
  };
  const auto means = eachRegister([](i32x4 sum) { return (sum + (sum >> 2 & 1) + 1) >> 2; },
                                  sumsOfNeighbours(upper) + sumsOfNeighbours(lower));
  for (int k = 0; k < C; ++k) store(dst + 16 * k, as<u16x8>(narrow<i16x8>(means[2 * k], means[2 * k + 1])) ^ middle);
}

template <class T, int C>
void halve(Source<T> src, Target<T> dst, Size dstSize) {
  static_assert(sizeof(T) == 2);
  constexpr ptrdiff_t pixelBytes = 2 * C;
  for (ptrdiff_t y = 0; y < dstSize.height; ++y) {
    const uint8_t *const upper = src.row(2 * y), *const lower = src.row(2 * y + 1);
    uint8_t* const row = dst.row(y);
    if (dstSize.width < 8) {
      uint8_t padded[2][16 * pixelBytes] = {}, means[8 * pixelBytes];
      std::memcpy(padded[0], upper, 2 * dstSize.width * pixelBytes);
      std::memcpy(padded[1], lower, 2 * dstSize.width * pixelBytes);
      halveEight<T, C>(padded[0], padded[1], means);
      std::memcpy(row, means, dstSize.width * pixelBytes);
      continue;
    }
    for (ptrdiff_t next = 0; next < dstSize.width; next += 8) {
      const ptrdiff_t at = std::min(next, dstSize.width - 8) * pixelBytes;
      halveEight<T, C>(upper + 2 * at, lower + 2 * at, row + at);
    }
  }
}

}  // namespace kuvi::resize
