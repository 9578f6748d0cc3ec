// Images reduced by 2 on both axes: the mean of each 2 x 2 pixels.
#pragma once

#include "frame/image.h"
#include "frame/rearrange.h"

namespace kuvi::resize {

// Where a mean goes that lies halfway between two integers.
enum class Halves { toEven, up };

// A load takes whole pairs of pixels. Those of three channels fill only 12 bytes.
template <int C>
constexpr int pairBytes = C == 3 ? 12 : 16;

// The processor adds neighbours: bytes without a sign, words with one. 16u counts from its middle meanwhile, which is
// even.
template <class T>
constexpr uint16_t middle = std::is_same_v<T, uint16_t> ? 0x8000 : 0;

// The sum of each pair at p, channel by channel, in lanes twice as wide; that of bytes with a minus, for `quarter`. The
// load begins `Early` bytes before p.
template <class T, int C, int Early = 0>
auto sumsOfPairs(const uint8_t* p) {
  u8x16 v = load<u8x16>(p - Early);
  if constexpr (C > 1) {
    v = rearrange<1>(v, [](int k) {
      constexpr int bytes = sizeof(T);
      const int result = k / bytes / 2, side = k / bytes % 2;
      return k < pairBytes<C> ? Early + ((result / C * 2 + side) * C + result % C) * bytes + k % bytes : -1;
    });
  }
  if constexpr (sizeof(T) == 1) return multiplyPairs(v, splat<i8x16>(-1));
  else return multiplyPairs(as<i16x8>(as<u16x8>(v) ^ middle<T>), splat<i16x8>(1));
}

// Of bytes: the product with minus a quarter takes a half up, and one with a little less takes it down. The sum itself
// has the bits of both factors: below 0 its upper ones are set, and bit 2 is set where the lower neighbour is even.
template <Halves H>
i16x8 quarter(i16x8 minusSum) {
  return multiplyRounded(minusSum, H == Halves::up ? splat<i16x8>(-8192) : minusSum & splat<i16x8>(-8192 + 4));
}
template <Halves H>
i32x4 quarter(i32x4 sum) {
  static_assert(H == Halves::toEven);
  return (sum + (sum >> 2 & 1) + 1) >> 2;
}

// As many destination pixels as a register has elements. The second of each two loads ends with its pairs.
template <class T, int C, Halves H>
void halveBlock(const uint8_t* upper, const uint8_t* lower, uint8_t* dst) {
  constexpr int bytes = pairBytes<C>, early = 16 - bytes;
  using Packed = std::conditional_t<sizeof(T) == 1, u8x16, i16x8>;
#pragma GCC unroll 4
  for (int k = 0; k < 16 * C; k += bytes) {
    const uint8_t *const a = upper + 2 * k, *const b = lower + 2 * k;
    const auto left = quarter<H>(sumsOfPairs<T, C>(a) + sumsOfPairs<T, C>(b));
    const auto right = quarter<H>(sumsOfPairs<T, C, early>(a + bytes) + sumsOfPairs<T, C, early>(b + bytes));
    u8x16 means = as<u8x16>(as<u16x8>(narrow<Packed>(left, right)) ^ middle<T>);
    if constexpr (C == 3) means = rearrange<1>(means, [](int i) { return i < 12 ? i / 6 * 8 + i % 6 : -1; });
    // The next store overwrites what is too much.
    if (k + 16 <= 16 * C) store(dst + k, means);
    else storeBytes<bytes>(dst + k, means);
  }
}

template <class T, int C, Halves H = Halves::toEven>
[[gnu::flatten]] void halve(Source<T> src, Target<T> dst, Size dstSize) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T), block = 16 / sizeof(T);
  for (ptrdiff_t y = 0; y < dstSize.height; ++y) {
    const uint8_t *const upper = src.row(2 * y), *const lower = src.row(2 * y + 1);
    uint8_t* const row = dst.row(y);
    if (dstSize.width < block) {
      uint8_t padded[2][2 * block * pixelBytes] = {}, means[block * pixelBytes];
      std::memcpy(padded[0], upper, 2 * dstSize.width * pixelBytes);
      std::memcpy(padded[1], lower, 2 * dstSize.width * pixelBytes);
      halveBlock<T, C, H>(padded[0], padded[1], means);
      std::memcpy(row, means, dstSize.width * pixelBytes);
      continue;
    }
    for (ptrdiff_t next = 0; next < dstSize.width; next += block) {
      const ptrdiff_t at = std::min(next, dstSize.width - block) * pixelBytes;
      halveBlock<T, C, H>(upper + 2 * at, lower + 2 * at, row + at);
    }
  }
}

// Floats are added as super-sampling adds them: rows first, beginning with a zero. One channel takes 4 pixels or more.
template <int C>
[[gnu::flatten]] void halveFloats(Source<float> src, Target<float> dst, Size dstSize) {
  for (ptrdiff_t y = 0; y < dstSize.height; ++y) {
    const uint8_t *const upper = src.row(2 * y), *const lower = src.row(2 * y + 1);
    uint8_t* const row = dst.row(y);
    const auto sumRows = [&](ptrdiff_t element) {
      return (load<f32x4>(upper + 4 * element) + f32x4{}) + load<f32x4>(lower + 4 * element);
    };
    if constexpr (C == 1) {
#pragma GCC unroll 2
      for (ptrdiff_t next = 0; next < dstSize.width; next += 4) {
        const ptrdiff_t x = std::min(next, dstSize.width - 4);
        const f32x4 a = sumRows(2 * x), b = sumRows(2 * x + 4);
        const f32x4 left = __builtin_shufflevector(a, b, 0, 2, 4, 6), right = __builtin_shufflevector(a, b, 1, 3, 5, 7);
        store(row + 4 * x, (left + right) * 0.25f);
      }
    } else {
      for (ptrdiff_t x = 0; x < dstSize.width; ++x) {
        // Of three channels, the second load ends with its pixel, and the next store overwrites the fourth lane.
        const f32x4 left = sumRows(2 * x * C), right = sumRows((2 * x + 1) * C - (4 - C));
        const f32x4 mean = (left + (C == 3 ? __builtin_shufflevector(right, right, 1, 2, 3, 0) : right)) * 0.25f;
        if (C == 4 || x + 1 < dstSize.width) store(row + 4 * x * C, mean);
        else storeBytes<12>(row + 4 * x * C, mean);
      }
    }
  }
}

}  // namespace kuvi::resize
