// Bytes reduced by 3:2, 3:1 or 4:1 on both axes, as from 1080 rows to 720, 360 or 270, in 16-bit integers. The results
// are those of the strips while the caller rounds to the nearest.
#pragma once

#include "frame/image.h"
#include "frame/rearrange.h"

namespace kuvi::resize {

// Half a register of results is summed up at a time. Those of three channels fill only 6 of its 8 bytes.
template <int C>
constexpr int halfElements = C == 3 ? 6 : 8;

// The destination pixels in both halves.
template <int C>
constexpr ptrdiff_t blockPixels = 2 * halfElements<C> / C;

// A ninth never lies halfway between two integers. A sixteenth may, and goes to the even one.
template <int Area>
i16x8 meanOf(i16x8 sum) {
  if constexpr (Area == 9) return multiplyRounded(sum, splat<i16x8>((1 << 15) / 9 + 1));
  else return (sum + (sum >> 4 & 1) + 7) >> 4;
}

template <int C, int Area>
void writeBlock(i16x8 left, i16x8 right, uint8_t* dst) {
  const u8x16 means = narrow<u8x16>(meanOf<Area>(left), meanOf<Area>(right));
  if constexpr (C == 3) storeBytes<12>(dst, rearrange<1>(means, [](int i) { return i < 12 ? i / 6 * 8 + i % 6 : -1; }));
  else store(dst, means);
}

// --- By 3:2. Of three source pixels the outer ones count twice as much as the middle one, which both results share.

// What half a register of results takes from a row, multiplied by `Times`. The load begins `Early` bytes before p.
template <int C, int Times, int Early>
i16x8 sumsOfTwo(const uint8_t* p) {
  const u8x16 pairs = rearrange<1>(load<u8x16>(p - Early), [](int k) {
    const int element = k / 2, pixel = element / C;
    return element < halfElements<C> ? Early + (pixel / 2 * 3 + pixel % 2 + k % 2) * C + element % C : -1;
  });
  static constexpr auto weights = [] {
    std::array<int8_t, 16> w{};
    for (int k = 0; k < 16; ++k) w[k] = Times * (k / 2 / C % 2 == k % 2 ? 2 : 1);
    return w;
  }();
  return multiplyPairs(pairs, load<i8x16>(reinterpret_cast<const uint8_t*>(weights.data())));
}

// `size` counts destination pixels: even numbers, and a block across or more. `src` stands at the first of their own.
template <int C>
[[gnu::flatten]] void reduceToTwoThirds(Source<uint8_t> src, Target<uint8_t> dst, Size size) {
  constexpr int bytes = halfElements<C> / 2 * 3, early = 16 - bytes;  // of the source, for half a register
  for (ptrdiff_t y = 0; y < size.height; y += 2) {
    const uint8_t *const a = src.row(y / 2 * 3), *const b = a + src.step, *const c = b + src.step;
    for (ptrdiff_t next = 0; next < size.width; next += blockPixels<C>) {
      const ptrdiff_t x = std::min(next, size.width - blockPixels<C>), left = x / 2 * 3 * C, right = left + bytes;
      const i16x8 middleLeft = sumsOfTwo<C, 1, 0>(b + left), middleRight = sumsOfTwo<C, 1, early>(b + right);
      writeBlock<C, 9>(sumsOfTwo<C, 2, 0>(a + left) + middleLeft, sumsOfTwo<C, 2, early>(a + right) + middleRight,
                       dst.row(y) + x * C);
      writeBlock<C, 9>(sumsOfTwo<C, 2, 0>(c + left) + middleLeft, sumsOfTwo<C, 2, early>(c + right) + middleRight,
                       dst.row(y + 1) + x * C);
    }
  }
}

// --- By N:1.

// The sums of N pixels each from a row. A third pixel without a fourth is paired with a zero.
template <int C, int N>
i16x8 sumsOfAll(const uint8_t* p) {
  constexpr int second = N * halfElements<C> - 16;  // where the second load begins
  const auto pairs = rearrange<2>(Wide<u8x16, 2>{{load<u8x16>(p), load<u8x16>(p + second)}}, [](int k) {
    const int element = k % 16 / 2, pixel = k / 16 * 2 + k % 2, byte = (element / C * N + pixel) * C + element % C;
    return pixel == N || element >= halfElements<C> ? -1 : byte < 16 ? byte : byte - second + 16;
  });
  return multiplyPairs(pairs[0], splat<i8x16>(1)) + multiplyPairs(pairs[1], splat<i8x16>(1));
}

// `size` counts destination pixels, a block across or more. `src` stands at the first of their own.
template <int C, int N>
[[gnu::flatten]] void reduceByWhole(Source<uint8_t> src, Target<uint8_t> dst, Size size) {
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    for (ptrdiff_t next = 0; next < size.width; next += blockPixels<C>) {
      const ptrdiff_t x = std::min(next, size.width - blockPixels<C>);
      const uint8_t* const p = src.row(N * y) + N * x * C;
      const auto half = [&](const uint8_t* q) {
        i16x8 sum = sumsOfAll<C, N>(q);
        for (int row = 1; row < N; ++row) sum = sum + sumsOfAll<C, N>(q + row * src.step);
        return sum;
      };
      writeBlock<C, N * N>(half(p), half(p + N * halfElements<C>), dst.row(y) + x * C);
    }
  }
}

}  // namespace kuvi::resize
