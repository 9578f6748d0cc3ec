// Exact sums of the 8- and 16-bit integers of each channel, for foldImage.
#pragma once

#include "frame/fold.h"

namespace kuvi {

// A lane of twice the width holds two neighbours. `pairs` adds it as it stands, and `high` its upper half; the lower half
// is what `high` doesn't explain of `pairs`, also after `pairs` has wrapped around.
template <class T, class L>
struct IntegerSums {
  using Lane = std::conditional_t<sizeof(T) == 1, uint16_t, uint32_t>;
  static constexpr int bits = 8 * sizeof(T);
  // Registers of three channels come in the same turn every three.
  static constexpr int kept = L::channels == 3 ? 3 : 4, registers = L::channels == 3 ? 6 : 4;
  static constexpr int length = registers * 16 / sizeof(T);
  static constexpr Rest rest = Rest::zeros;
  static constexpr ptrdiff_t capacity = (1 << bits) / (registers / kept);

  int64_t result[L::channels] = {};
  Wide<Vec<Lane>, kept> pairs{}, high{};

  void add(const Wide<Vec<T>, registers>& group) {
    for (int r = 0; r < registers; ++r) {
      const auto v = as<Vec<Lane>>(group[r]);
      pairs[r % kept] += v;
      high[r % kept] += shiftRight(v, bits);
    }
  }
  void flush() {
    constexpr int n = 16 / sizeof(Lane);
#pragma GCC unroll 32
    for (int k = 0; k < kept * n; ++k) {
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

  void add(Wide<i16x8, Lifted::registers> group) {
    Wide<u16x8, Lifted::registers> lifted;
    for (int r = 0; r < Lifted::registers; ++r) lifted[r] = as<u16x8>(group[r]) ^ 0x8000;
    Lifted::add(lifted);
    ++groups;
  }
  void flush() {
    Lifted::flush();
    for (int64_t& sum : Lifted::result) sum -= groups * (Lifted::length / L::channels) * 0x8000;
    groups = 0;
  }
};

// One channel of bytes: the processor adds eight at a time.
template <>
struct IntegerSums<uint8_t, C1> : Unlimited {
  static constexpr int length = 64;
  static constexpr Rest rest = Rest::zeros;

  int64_t result[1] = {};
  Wide<u64x2, 4> lanes{};

  void add(const Wide<u8x16, 4>& group) {
    for (int r = 0; r < 4; ++r) lanes[r] += sumOfEights(group[r]);
  }
  void flush() {
    for (const u64x2& v : lanes.r) result[0] += v[0] + v[1];
    lanes = {};
  }
};

}  // namespace kuvi
