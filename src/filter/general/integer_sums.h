// Exact sums of pixels times 16-bit taps. Offered to other families, together with part.h:
//
//   filterPart(part, Finished{WordSums<uint8_t>{part.window(kernelSize), taps}, finish});
//
// `taps` lie row by row in the order of the window's elements, with a zero behind the last. `finish` turns 16 sums
// (Lanes<int32_t, 16>) into 16 results, and a single sum (int64_t) into one. Nothing outside the windows is read.
#pragma once

#include "filter/general/part.h"
#include "frame/elements.h"

namespace kuvi::general {

// What decides how wide the sums of a kernel must be.
struct TapRange {
  int64_t positive, negative;  // the sums of the magnitudes of such taps
  int16_t lowest, highest;
  bool bytePairs;  // each tap fits a byte, and the two products of each pair with bytes fit 16 bits together

  int64_t weight() const { return positive + negative; }

  static TapRange of(const int16_t* taps, ptrdiff_t count) {
    TapRange range{0, 0, 0, 0, true};
    for (ptrdiff_t k = 0; k < count; ++k) {
      const int16_t tap = taps[k];
      (tap > 0 ? range.positive : range.negative) += tap > 0 ? tap : -tap;
      range.lowest = std::min(range.lowest, tap);
      range.highest = std::max(range.highest, tap);
      const int pair = tap + taps[k ^ 1];
      range.bytePairs &= tap >= -128 && tap <= 127 && pair >= -128 && pair <= 128;
    }
    return range;
  }
};

// Calls add(a, b, weights) for each two taps: where their elements lie, and both taps in every 32 bits. A pair may
// reach from the end of one row into the next.
template <class Add>
void eachTapPair(const Window& window, const int16_t* taps, const uint8_t* first, Add add) {
  const ptrdiff_t width = window.size.width, count = width * window.size.height;
  const ptrdiff_t toNextRow = window.offset(1, 1 - width);
  ptrdiff_t offset = 0, left = width;
  const auto next = [&] {
    const uint8_t* const element = first + offset;
    offset += --left ? window.pixelBytes : toNextRow;
    left = left ? left : width;
    return element;
  };
  for (ptrdiff_t k = 0; k < count; k += 2) {
    const uint8_t* const a = next();
    const uint8_t* const b = k + 1 < count ? next() : a;
    add(a, b, as<i16x8>(splat<i32x4>(load<int32_t>(taps + k))));
  }
}

// Sums of any size, one at a time.
template <class T>
struct LongSums {
  static constexpr int longBlock = 1, shortBlock = 1;
  Window window;
  const int16_t* taps;

  int64_t one(const uint8_t* first) const {
    int64_t sum = 0;
    const int16_t* tap = taps;
    for (ptrdiff_t row = 0; row < window.size.height; ++row)
      for (ptrdiff_t column = 0; column < window.size.width; ++column)
        sum += *tap++ * load<T>(first + window.offset(row, column));
    return sum;
  }
};

// Sums that fit 32 bits, of 8u or 16s.
template <class T>
struct WordSums : LongSums<T> {
  static constexpr int longBlock = 32, shortBlock = 16;

  template <int N>
  auto sixteens(const uint8_t* first) const {
    Wide<Lanes<int32_t, 16>, N / 16> sums{};
    eachTapPair(this->window, this->taps, first, [&](const uint8_t* a, const uint8_t* b, i16x8 weights) {
      const auto multiplied = [weights](auto pairs) { return multiplyPairs(as<i16x8>(pairs), weights); };
      for (int k = 0; k < N / 16; ++k)
        sums[k] = sums[k] + eachRegister(multiplied, paired(a + k * 16 * sizeof(T), b + k * 16 * sizeof(T)));
    });
    return sums;
  }

 private:
  // 16 elements from each of two places, side by side in lanes of 16 bits.
  static auto paired(const uint8_t* a, const uint8_t* b) {
    if constexpr (sizeof(T) == 1) {
      return splitRegisters([](u16x8 v) { return widen(as<u8x16>(v)); }, interleave(load<u8x16>(a), load<u8x16>(b)));
    } else {
      const auto low = interleave(load<u16x8>(a), load<u16x8>(b));
      const auto high = interleave(load<u16x8>(a + 16), load<u16x8>(b + 16));
      return Wide<u32x4, 4>{{low[0], low[1], high[0], high[1]}};
    }
  }
};

// Sums of 8u that span no more than 16 bits, twice as many in a register. They count from the lowest possible one.
struct HalfWordSums : LongSums<uint8_t> {
  static constexpr int longBlock = 64, shortBlock = 16;
  int32_t lowestSum;

  static bool serve(const TapRange& range) { return range.bytePairs && 255 * range.weight() <= UINT16_MAX; }
  HalfWordSums(const LongSums<uint8_t>& kernel, const TapRange& range)
      : LongSums(kernel), lowestSum(static_cast<int32_t>(-255 * range.negative)) {}

  template <int N>
  auto sixteens(const uint8_t* first) const {
    const u16x8 start = splat<u16x8>(-lowestSum);
    Wide<Wide<u16x8, 2>, N / 16> sums;
    for (int k = 0; k < N / 16; ++k) sums[k] = {{start, start}};
    eachTapPair(window, taps, first, [&](const uint8_t* a, const uint8_t* b, i16x8 weights) {
      const auto multiplied = [bytes = narrow<i8x16>(weights, weights)](u16x8 pairs) {
        return as<u16x8>(multiplyPairs(as<u8x16>(pairs), bytes));
      };
      for (int k = 0; k < N / 16; ++k)
        sums[k] = sums[k] + eachRegister(multiplied, interleave(load<u8x16>(a + 16 * k), load<u8x16>(b + 16 * k)));
    });
    Wide<Lanes<int32_t, 16>, N / 16> wide;
    for (int k = 0; k < N / 16; ++k) {
      wide[k] = integers(sums[k]);
      if (lowestSum != 0) wide[k] = wide[k] + lowestSum;
    }
    return wide;
  }
};

// Sums and what becomes of them, as filterPart takes them.
template <class Sums, class Finish>
struct Finished : Sums {
  Finish finish;

  template <int N>
  auto at(const uint8_t* first) const {
    using Out = decltype(finish(int64_t{}));
    if constexpr (N == 1) {
      return finish(this->one(first));
    } else {
      const auto sums = this->template sixteens<N>(first);
      uint8_t results[N * sizeof(Out)];
      for (int k = 0; k < N / 16; ++k) store(results + k * 16 * sizeof(Out), finish(sums[k]));
      return load<Lanes<Out, N>>(results);
    }
  }
};
template <class Sums, class Finish> Finished(Sums, Finish) -> Finished<Sums, Finish>;

}  // namespace kuvi::general
