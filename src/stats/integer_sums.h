// Exact sums of the 8- and 16-bit integers of each channel, for foldImage.
#pragma once

#include "frame/fold.h"

namespace kuvi {

// Lanes of twice the width, emptied into 64 bits before they overflow.
template <class T, class L>
struct IntegerSums {
  using Lane = std::conditional_t<sizeof(T) == 1, uint16_t, std::conditional_t<std::is_signed_v<T>, int32_t, uint32_t>>;
  static constexpr int registers = L::channels == 3 ? 3 : 2;
  static constexpr int length = registers * 16 / sizeof(T);
  static constexpr Rest rest = Rest::zeros;
  static constexpr ptrdiff_t capacity = sizeof(T) == 1 ? 257 : 65535;

  int64_t sums[L::channels] = {};
  Wide<Vec<std::make_unsigned_t<Lane>>, 2 * registers> lanes{};

  void add(const Wide<Vec<T>, registers>& group) {
    for (int r = 0; r < 2 * registers; ++r) lanes[r] += as<Vec<std::make_unsigned_t<Lane>>>(widen(group[r / 2])[r % 2]);
  }
  void flush() {
    constexpr int n = 16 / sizeof(Lane);
    for (int k = 0; k < length; ++k) sums[k % L::channels] += static_cast<Lane>(lanes[k / n][k % n]);
    lanes = {};
  }
};

// One channel of bytes: the processor adds eight at a time.
template <>
struct IntegerSums<uint8_t, C1> : Unlimited {
  static constexpr int length = 64;
  static constexpr Rest rest = Rest::zeros;

  int64_t sums[1] = {};
  Wide<u64x2, 4> lanes{};

  void add(const Wide<u8x16, 4>& group) {
    for (int r = 0; r < 4; ++r) lanes[r] += sumOfEights(group[r]);
  }
  void flush() {
    for (const u64x2& v : lanes.r) sums[0] += v[0] + v[1];
    lanes = {};
  }
};

}  // namespace kuvi
