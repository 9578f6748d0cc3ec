// Bytes reduced by 3:2 on both axes, as from 1080 rows to 720, in 16-bit integers. Such a mean is a ninth of a whole
// number. That never lies halfway between two integers, so the strips round it to the same one.
#pragma once

#include "frame/image.h"
#include "frame/rearrange.h"

namespace kuvi::resize {

// What half a register of results takes from a row: of each three source pixels, the outer ones count twice as much as
// the middle one, which both results share. Those of three channels fill only 6 bytes. The load begins `Early` bytes
// before p, and all weights are multiplied by `Times`.
template <int C, int Times, int Early>
i16x8 sumsAcross(const uint8_t* p) {
  const u8x16 pairs = rearrange<1>(load<u8x16>(p - Early), [](int k) {
    const int element = k / 2, pixel = element / C;
    return C == 3 && element >= 6 ? -1 : Early + (pixel / 2 * 3 + pixel % 2 + k % 2) * C + element % C;
  });
  static constexpr auto weights = [] {
    std::array<int8_t, 16> w{};
    for (int k = 0; k < 16; ++k) w[k] = Times * (k / 2 / C % 2 == k % 2 ? 2 : 1);
    return w;
  }();
  return multiplyPairs(pairs, load<i8x16>(reinterpret_cast<const uint8_t*>(weights.data())));
}

// The destination pixels in a register, or in 12 bytes.
template <int C>
constexpr ptrdiff_t twoThirdsBlock = C == 3 ? 4 : 16 / C;

// `size` counts destination pixels: even numbers, and a block across or more. `src` stands at the first of their own.
template <int C>
[[gnu::flatten]] void reduceToTwoThirds(Source<uint8_t> src, Target<uint8_t> dst, Size size) {
  constexpr ptrdiff_t block = twoThirdsBlock<C>;
  constexpr int bytes = C * block * 3 / 4, early = 16 - bytes;  // of the source, for half a block
  const auto ninth = [](i16x8 sum) { return multiplyRounded(sum, splat<i16x8>((1 << 15) / 9 + 1)); };
  const auto write = [&](i16x8 left, i16x8 right, uint8_t* p) {
    const u8x16 means = narrow<u8x16>(ninth(left), ninth(right));
    if constexpr (C == 3) storeBytes<12>(p, rearrange<1>(means, [](int i) { return i < 12 ? i / 6 * 8 + i % 6 : -1; }));
    else store(p, means);
  };
  for (ptrdiff_t y = 0; y < size.height; y += 2) {
    const uint8_t *const a = src.row(y / 2 * 3), *const b = a + src.step, *const c = b + src.step;
    for (ptrdiff_t next = 0; next < size.width; next += block) {
      const ptrdiff_t x = std::min(next, size.width - block), left = x / 2 * 3 * C, right = left + bytes;
      const i16x8 middleLeft = sumsAcross<C, 1, 0>(b + left), middleRight = sumsAcross<C, 1, early>(b + right);
      write(sumsAcross<C, 2, 0>(a + left) + middleLeft, sumsAcross<C, 2, early>(a + right) + middleRight,
            dst.row(y) + x * C);
      write(sumsAcross<C, 2, 0>(c + left) + middleLeft, sumsAcross<C, 2, early>(c + right) + middleRight,
            dst.row(y + 1) + x * C);
    }
  }
}

}  // namespace kuvi::resize
