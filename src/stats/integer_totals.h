// Exact totals of 8- and 16-bit integers for foldImage, one for each channel: sums, and sums of products.
#pragma once

#include "frame/fold.h"

namespace kuvi {

// Registers of three channels begin with each of them in turn, so every third one holds the same channels and meets the
// same lanes.
template <class T, class L, int Registers = L::channels == 3 ? 3 : 4>
struct IntegerTotal {
  static constexpr int registers = Registers;
  static constexpr int length = registers * 16 / sizeof(T);
  static constexpr Rest rest = Rest::zeros;
  static constexpr bool light = true;
};

// --- Sums.

// A lane of twice the width holds two neighbours. `pairs` adds it as it stands, and `high` its upper half; the lower
// half is what `high` doesn't explain of `pairs`, also after `pairs` has wrapped around.
template <class T, class L>
struct IntegerSums : IntegerTotal<T, L> {
  using IntegerTotal<T, L>::registers;
  using Lane = std::conditional_t<sizeof(T) == 1, uint16_t, uint32_t>;
  static constexpr int bits = 8 * sizeof(T);
  static constexpr ptrdiff_t capacity = 1 << bits;

  int64_t result[L::channels] = {};
  Wide<Vec<Lane>, registers> pairs{}, high{};

  void add(const Wide<Vec<T>, registers>& group) {
    for (int r = 0; r < registers; ++r) {
      const auto v = as<Vec<Lane>>(group[r]);
      pairs[r] += v;
      high[r] += shiftRight(v, bits);
    }
  }
  void flush() {
    constexpr int n = 16 / sizeof(Lane);
#pragma GCC unroll 32
    for (int k = 0; k < registers * n; ++k) {
      const Lane pair = pairs[k / n][k % n], odd = high[k / n][k % n];
      result[2 * k % L::channels] += static_cast<Lane>(pair - (odd << bits));
      result[(2 * k + 1) % L::channels] += odd;
    }
    pairs = high = {};
  }
};

// Signed elements are lifted above 0, and the sums brought down again.
template <class L>
struct IntegerSums<int16_t, L> : IntegerSums<uint16_t, L> {
  using Lifted = IntegerSums<uint16_t, L>;
  ptrdiff_t groups = 0;

  void add(const Wide<i16x8, Lifted::registers>& group) {
    Lifted::add(eachRegister([](i16x8 x) { return as<u16x8>(x) ^ 0x8000; }, group));
    ++groups;
  }
  void flush() {
    Lifted::flush();
    for (int64_t& sum : Lifted::result) sum -= groups * (Lifted::length / L::channels) * 0x8000;
    groups = 0;
  }
};

// The sum of |a - b| over each eight bytes.
inline u64x2 distanceOfEights(u8x16 a, u8x16 b) { return (u64x2)_mm_sad_epu8((__m128i)a, (__m128i)b); }

// One channel of bytes: the processor adds eight at a time.
template <>
struct IntegerSums<uint8_t, C1> : IntegerTotal<uint8_t, C1>, Unlimited {
  int64_t result[1] = {};
  Wide<u64x2, registers> lanes{};

  void add(const Wide<u8x16, registers>& group) {
    for (int r = 0; r < registers; ++r) lanes[r] += sumOfEights(group[r]);
  }
  // The magnitudes of differences take no longer.
  void addDistances(const Wide<u8x16, registers>& a, const Wide<u8x16, registers>& b) {
    for (int r = 0; r < registers; ++r) lanes[r] += distanceOfEights(a[r], b[r]);
  }
  void flush() {
    for (const u64x2& v : lanes.r) result[0] += v[0] + v[1];
    lanes = {};
  }
};

// --- Sums of products of two images; of one image, its squares.

// Of 16 bits. The lower and the upper halves of the products are summed apart; the lower ones have no sign.
template <class T, class L>
struct IntegerProducts : IntegerTotal<T, L> {
  using Group = Wide<Vec<T>, IntegerTotal<T, L>::registers>;
  static constexpr ptrdiff_t capacity = IntegerSums<T, L>::capacity;

  std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t> result[L::channels] = {};
  IntegerSums<uint16_t, L> low;
  IntegerSums<T, L> high;

  void add(const Group& group) { add(group, group); }
  void add(const Group& a, const Group& b) {
    low.add(eachRegister([](Vec<T> x, Vec<T> y) { return as<u16x8>(x) * as<u16x8>(y); }, a, b));
    high.add(eachRegister([](Vec<T> x, Vec<T> y) { return multiplyHigh(x, y); }, a, b));
  }
  void flush() {
    low.flush();
    high.flush();
    for (int c = 0; c < L::channels; ++c) result[c] = low.result[c] + (static_cast<uint64_t>(high.result[c]) << 16);
  }
};

// Two registers of the same channels, interleaved, have two elements of one channel side by side; the processor adds
// the products of such neighbours. Fours of elements begin with each of three channels in turn, as registers do.
template <class L>
struct IntegerProducts<uint8_t, L> : IntegerTotal<uint8_t, L, L::channels == 3 ? 6 : 4> {
  static constexpr int registers = IntegerProducts::length / 16, kept = L::channels == 3 ? 3 : 4;
  static constexpr ptrdiff_t capacity = UINT32_MAX / (2 * registers / kept * 2 * 255 * 255);

  int64_t result[L::channels] = {};
  Wide<u32x4, kept> sums{};

  void add(const Wide<u8x16, registers>& group) { add(group, group); }
  void add(const Wide<u8x16, registers>& a, const Wide<u8x16, registers>& b) {
    for (int r = 0; r < registers / 2; ++r)
      for (int k = 0; k < 4; ++k) {
        const auto neighbours = [&](const Wide<u8x16, registers>& group) {
          return widen(as<u8x16>(interleave(group[r], group[r + registers / 2])[k / 2]))[k % 2];
        };
        sums[(4 * r + k) % kept] += as<u32x4>(multiplyPairs(neighbours(a), neighbours(b)));
      }
  }
  void flush() {
    for (int k = 0; k < 4 * kept; ++k) result[k % L::channels] += sums[k / 4][k % 4];
    sums = {};
  }
};

}  // namespace kuvi
