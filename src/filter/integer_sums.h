// Exact sums of elements times integer taps, a result in each lane.
//
// The kinds of sums, from the fastest on: HalfWordSums, NeighbourSums, WordSums in int32_t and in double, LongSums.
// They know no image, only a window like that of part.h: its width, and its walks over the rows and the elements under
// the taps, in the taps' order, for the first result that `at` stands for. Nothing outside the windows is read.
#pragma once

#include <limits>

#include "filter/part.h"
#include "frame/elements.h"

namespace kuvi::filter {

// Taps as the sums read them: one, or taps k and k + 1 as 16 bits each in every 32.
struct WordTaps {
  const uint8_t* first;

  explicit WordTaps(const void* taps) : first(static_cast<const uint8_t*>(taps)) {}
  int16_t operator[](ptrdiff_t k) const { return load<int16_t>(first + 2 * k); }
  i16x8 pair(ptrdiff_t k) const { return as<i16x8>(splat<i32x4>(load<int32_t>(first + 2 * k))); }
};

// What decides how wide the sums of a kernel must be.
struct TapRange {
  int64_t positive, negative;  // the sums of the magnitudes of such taps
  int32_t lowest, highest;
  bool bytePairs;  // each tap fits a byte, and the two products of each pair with bytes fit 16 bits together

  static TapRange of(const auto& taps, ptrdiff_t count) {
    TapRange range{0, 0, 0, 0, true};
    for (ptrdiff_t k = 0; k < count; ++k) {
      const int64_t tap = taps[k], pair = tap + (k % 2 ? taps[k - 1] : 0);
      (tap > 0 ? range.positive : range.negative) += tap > 0 ? tap : -tap;
      range.lowest = std::min<int32_t>(range.lowest, taps[k]);
      range.highest = std::max<int32_t>(range.highest, taps[k]);
      range.bytePairs &= tap >= -128 && tap <= 127 && pair >= -128 && pair <= 128;
    }
    return range;
  }

  int64_t sum() const { return positive - negative; }
  int64_t weight() const { return positive + negative; }
  // No sum of elements of type T is further from 0.
  template <class T>
  double largestSum() const {
    return static_cast<double>(weight()) * (std::is_signed_v<T> ? 32768 : std::numeric_limits<T>::max());
  }
};

// The elements of two registers side by side, as multiplyPairs takes them. Those of 16u become 32768 too low.
inline Wide<i16x8, 4> paired(u8x16 a, u8x16 b) {
  return splitRegisters([](u16x8 both) { return widen(as<u8x16>(both)); }, interleave(a, b));
}
inline Wide<i16x8, 2> paired(i16x8 a, i16x8 b) { return as<i16x8>(interleave(as<u16x8>(a), as<u16x8>(b))); }
inline Wide<i16x8, 2> paired(u16x8 a, u16x8 b) { return paired(as<i16x8>(a ^ 0x8000), as<i16x8>(b ^ 0x8000)); }

// Calls add(a, b, weights) for each two taps: where their elements lie, and both taps in every 32 bits. A pair may
// reach from the end of one row into the next; an odd last tap has 0 for a partner.
template <class T>
void eachTapPair(const auto& window, auto at, const auto& taps, auto add) {
  ptrdiff_t k = 0;
  const uint8_t* previous = nullptr;
  window.template eachElement<T>(at, [&](const uint8_t* element) {
    if (k % 2) add(previous, element, taps.pair(k - 1));
    previous = element;
    ++k;
  });
  if (k % 2) add(previous, previous, as<i16x8>(splat<u32x4>(static_cast<uint16_t>(taps[k - 1]))));
}

// Sums of any size, one at a time. One beyond 64 bits, which takes taps of 32, is saturated.
template <class T, class Taps = WordTaps>
struct LongSums {
  static constexpr int longBlock = 1;
  Taps taps;

  int64_t one(const auto& window, auto at) const {
    __extension__ std::conditional_t<sizeof(taps[0]) == 2, int64_t, __int128> sum = 0;
    ptrdiff_t k = 0;
    window.template eachElement<T>(at, [&](const uint8_t* element) { sum += int64_t{load<T>(element)} * taps[k++]; });
    return static_cast<int64_t>(std::clamp<decltype(sum)>(sum, INT64_MIN, INT64_MAX));
  }
};

// Sums of 8u, 16u or 16s in lanes of int32_t or double, as far as these hold them.
template <class T, class Sum, class Taps = WordTaps>
struct WordSums : LongSums<T, Taps> {
  static constexpr int longBlock = 8 * 16 / sizeof(Sum);
  int64_t tapSum;

  // Two taps of -32768 could give the one pair of products that 32 bits don't hold.
  static bool serve(const TapRange& range) {
    if (range.lowest < INT16_MIN || range.highest > INT16_MAX) return false;
    if constexpr (std::is_integral_v<Sum>) return range.largestSum<T>() <= INT32_MAX;
    else return range.lowest > INT16_MIN && range.largestSum<T>() < 0x1p53;
  }
  WordSums(Taps kernel, const TapRange& range) : LongSums<T, Taps>{kernel}, tapSum(range.sum()) {}

  // Makes up for what `paired` takes away.
  Vec<Sum> start() const { return splat<Vec<Sum>>(std::is_same_v<T, uint16_t> ? tapSum * 32768 : 0); }

  template <int N>
  Lanes<Sum, N> block(const auto& window, auto at) const {
    Lanes<Sum, N> sums;
    for (Vec<Sum>& sum : sums.r) sum = start();
    eachTapPair<T>(window, at, this->taps, [&](const uint8_t* a, const uint8_t* b, i16x8 weights) {
#pragma GCC unroll 4
      for (int i = 0; i < N * int{sizeof(T)} / 16; ++i) {
        const auto products = widened(eachRegister([weights](i16x8 pairs) { return multiplyPairs(pairs, weights); },
                                                   paired(load<Vec<T>>(a + 16 * i), load<Vec<T>>(b + 16 * i))));
        constexpr int registers = sizeof(Sum) / sizeof(T);
        for (int k = 0; k < registers; ++k) sums[registers * i + k] += products[k];
      }
    });
    return sums;
  }

 private:
  static auto widened(const auto& products) {
    if constexpr (std::is_integral_v<Sum>) return products;
    else return doubles(products);
  }
};

// Sums in int32_t of one channel, where neighbouring taps meet neighbouring elements, so that nothing needs to be
// paired. A register serves the even results with taps 0 and 1, and the odd ones with a zero and tap 0; that from two
// elements further right serves them with taps 2 and 3, and 1 and 2. That costs a tap more in each row, which has
// two at least.
template <class T, class Taps = WordTaps>
struct NeighbourSums : WordSums<T, int32_t, Taps> {
  using WordSums<T, int32_t, Taps>::WordSums;

  template <int N>
  Lanes<int32_t, N> block(const auto& window, auto at) const {
    constexpr int eights = N / 8;
    i32x4 even[eights], odd[eights];
    for (int i = 0; i < eights; ++i) even[i] = odd[i] = this->start();
    const auto add = [&](const uint8_t* p, u32x4 evenTaps, u32x4 oddTaps) {
#pragma GCC unroll 4
      for (int i = 0; i < eights; ++i) {
        const i16x8 elements = words(p + 8 * i * sizeof(T));
        even[i] = plusProducts(even[i], elements, evenTaps);
        odd[i] = plusProducts(odd[i], elements, oddTaps);
      }
    };

    const ptrdiff_t width = window.size.width;
    ptrdiff_t k = 0;
    window.eachRow(at, [&](const uint8_t* p) {
      const auto pair = [&](ptrdiff_t x) { return as<u32x4>(this->taps.pair(k + x)); };
      add(p, pair(0), pair(0) << 16);
      for (ptrdiff_t x = 2; x + 1 < width; x += 2) add(p + x * sizeof(T), pair(x), pair(x - 1));
      // The last register ends with the windows. In an even width, it owes only the odd results their last tap.
      const u32x4 last = pair(width - 2);
      if (width % 2 == 1) add(p + (width - 1) * sizeof(T), last >> 16, last);
      else add(p + (width - 1) * sizeof(T), u32x4{}, last & 0xFFFF0000);
      k += width;
    });

    Lanes<int32_t, N> inOrder;
    for (int i = 0; i < eights; ++i) {
      inOrder[2 * i] = __builtin_shufflevector(even[i], odd[i], 0, 4, 1, 5);
      inOrder[2 * i + 1] = __builtin_shufflevector(even[i], odd[i], 2, 6, 3, 7);
    }
    return inOrder;
  }

 private:
  // Eight elements as signed words, those of 16u as `paired` makes them.
  static i16x8 words(const uint8_t* p) {
    if constexpr (sizeof(T) == 1) return (i16x8)_mm_cvtepu8_epi16((__m128i)loadBytes<8>(p));
    else if constexpr (std::is_unsigned_v<T>) return as<i16x8>(load<u16x8>(p) ^ 0x8000);
    else return load<i16x8>(p);
  }

  static i32x4 plusProducts(i32x4 sums, i16x8 elements, u32x4 twoTaps) {
    return settled(sums + multiplyPairs(elements, as<i16x8>(twoTaps)));
  }
};

// Sums of 8u that span no more than 16 bits, twice as many in a register. They count from the lowest possible one.
struct HalfWordSums : LongSums<uint8_t> {
  static constexpr int longBlock = 64;
  int32_t lowestSum;

  static bool serve(const TapRange& range) { return range.bytePairs && range.largestSum<uint8_t>() <= UINT16_MAX; }
  HalfWordSums(WordTaps kernel, const TapRange& range)
      : LongSums{kernel}, lowestSum(static_cast<int32_t>(-255 * range.negative)) {}

  template <int N>
  Lanes<int32_t, N> block(const auto& window, auto at) const {
    Lanes<uint16_t, N> sums;
    for (u16x8& sum : sums.r) sum = splat<u16x8>(-lowestSum);
    eachTapPair<uint8_t>(window, at, taps, [&](const uint8_t* a, const uint8_t* b, i16x8 weights) {
      const i8x16 bytes = narrow<i8x16>(weights, weights);
#pragma GCC unroll 4
      for (int i = 0; i < N / 16; ++i) {
        const auto pairs = interleave(load<u8x16>(a + 16 * i), load<u8x16>(b + 16 * i));
        for (int k = 0; k < 2; ++k) sums[2 * i + k] += as<u16x8>(multiplyPairs(as<u8x16>(pairs[k]), bytes));
      }
    });
    return lowestSum == 0 ? integers(sums) : integers(sums) + lowestSum;
  }
};

// Calls use(sums) with the fastest kind for taps that WordSums in int32_t serve.
template <class T, class Taps>
void withSumsIn32Bits(Taps taps, const TapRange& range, ptrdiff_t kernelWidth, int channels, auto use) {
  if constexpr (sizeof(T) == 1)
    if (HalfWordSums::serve(range)) return use(HalfWordSums(taps, range));
  if (channels == 1 && kernelWidth >= 4) use(NeighbourSums<T, Taps>(taps, range));
  else use(WordSums<T, int32_t, Taps>(taps, range));
}

// Sums and what becomes of them, as filterPart takes them. `finish` turns a block of sums into as many results, and a
// single sum into one.
template <class Sums, class Finish>
struct Finished {
  static constexpr int longBlock = Sums::longBlock, shortBlock = std::min(longBlock, 16);
  Window window;
  Sums sums;
  Finish finish;

  template <int N>
  auto at(const uint8_t* first) const {
    if constexpr (N == 1) return finish(sums.one(window, first));
    else return finish(sums.template block<N>(window, first));
  }
};
template <class Sums, class Finish> Finished(Window, Sums, Finish) -> Finished<Sums, Finish>;

}  // namespace kuvi::filter
