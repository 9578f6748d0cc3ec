// The taps of a pass across, where those of a register's neighbouring elements lie within 16 bytes of the source: small
// pixels that aren't reduced much. The lanes are these elements, each with weights of its own. One load and one shuffle
// fetch a tap for all of them, and no products have to be turned. Shuffles and weights are laid out once, on the stack,
// for a strip of columns.
#pragma once

#include <algorithm>
#include <numeric>
#include <utility>

#include "frame/block.h"
#include "frame/prefetch.h"
#include "interpolation/taps.h"

namespace kuvi {

// N taps of pixels with C integers of type T. A lane takes `PerLane` neighbouring taps at once: one in its 32 bits, two
// bytes in 16 bits each, or in lanes of 16 bits two bytes side by side. Its weights are `WeightWords` words.
template <class T, int C, int N, int PerLane, int WeightWords, class Word = uint32_t>
class CloseTaps {
  static constexpr int lanes = 16 / sizeof(Word);
  static constexpr ptrdiff_t elementBytes = sizeof(T), pixelBytes = C * elementBytes;

 public:
  // Larger pixels fill a register by themselves.
  static constexpr bool possible = pixelBytes < lanes;

  static bool suit(const Taps& columns, const Taps& rows) {
    // From the column of the first lane to that of the last.
    constexpr ptrdiff_t furthest = (C - std::gcd(C, lanes) + lanes - 1) / C;
    if (columns.count <= furthest || rows.pixelsRead(N) < fewestRows) return false;
    const auto bytesUnder = [](ptrdiff_t distance) { return (distance + PerLane) * pixelBytes; };
    int32_t widest = 0;
    for (ptrdiff_t x = furthest; x < columns.count; ++x) widest = std::max(widest, columns.distance(x - furthest, x));
    return bytesUnder(widest) <= 16 && bytesUnder(columns.distance(0, columns.count - 1)) >= 16;
  }

  // The strips are about equally wide, and all but the last a multiple of the lanes.
  static ptrdiff_t stripWidth(ptrdiff_t columns) {
    const ptrdiff_t strips = (columns - 1) / (mostGroups / C * lanes) + 1;
    return roundedUp((columns - 1) / strips + 1, lanes);
  }

  // `count` of the columns, which suit, from `first` on. weight(x, k) is word k of column x.
  template <class Weight>
  CloseTaps(const Taps& columns, ptrdiff_t first, ptrdiff_t count, Weight weight)
      : groups((count * C + lanes - 1) / lanes) {
    // No load passes the last tap of the row.
    const ptrdiff_t highest = std::max(columns.firstTap(0, N), columns.firstTap(columns.count - 1, N));
    const ptrdiff_t lastStart = (highest + PerLane) * pixelBytes - 16;
    for (ptrdiff_t g = 0; g < groups; ++g) {
      // Lanes behind the last element repeat it.
      size_t x[lanes];
      ptrdiff_t at[lanes];
      for (int i = 0; i < lanes; ++i) {
        const size_t element = std::min(lanes * g + i, count * C - 1);
        x[i] = first + element / C;
        at[i] = columns.firstTap(x[i], N) * pixelBytes + element % C * elementBytes;
      }
      const ptrdiff_t start = std::min(*std::min_element(at, at + lanes), lastStart);
      table[g].start = start;
      table[g].picks = as<u8x16>(shuffleFrom(inLanes([&](int i) { return at[i] - start; })));
      for (int k = 0; k < WeightWords; ++k) table[g].weights[k] = inLanes([&](int i) { return weight(x[i], k); });
    }
  }

  // The elements of a register.
  struct Group {
    u8x16 picks;
    Wide<Vec<Word>, WeightWords> weights;
    ptrdiff_t start;

    // Tap k, and with two to a lane also tap k + 1.
    auto taps(const uint8_t* row, int k) const {
      const u8x16 v = shuffle(load<u8x16>(row + start + k * pixelBytes), picks);
      if constexpr (std::is_signed_v<T>) return as<i32x4>(v) >> 16;
      else return as<Vec<std::make_signed_t<Word>>>(v);
    }
  };
  const Group* begin() const { return table; }
  const Group* end() const { return table + groups; }

  // A strip takes so little of each row that the processor doesn't see the next rows coming.
  [[gnu::always_inline]] void prefetch(const uint8_t* row) const {
    const auto [low, high] = std::minmax(table[0].start, table[groups - 1].start);
    kuvi::prefetch(row + low, high - low + cacheLine, 0);
  }

 private:
  // The source rows from which on the layout pays. Three channels gain the least: they nearly fill a register.
  static constexpr ptrdiff_t fewestRows = pixelBytes == 1 ? 6 : pixelBytes == 2 ? 10 : N == 2 ? 32 : 64;

  template <class Lane>
  static Vec<Word> inLanes(Lane lane) {
    return [&]<int... i>(std::integer_sequence<int, i...>) {
      return Vec<Word>{static_cast<Word>(lane(i))...};
    }(std::make_integer_sequence<int, lanes>());
  }

  // The shuffle of lanes whose first taps are at the bytes `at` of the load. Signed words go to the upper half.
  static u16x8 shuffleFrom(u16x8 at) { return at + ((at + uint16_t{pixelBytes}) << 8); }
  static u32x4 shuffleFrom(u32x4 at) {
    const u32x4 zero = splat<u32x4>(0x80);
    const auto bytes = [](u32x4 a, u32x4 b, u32x4 c, u32x4 d) { return a + (b << 8) + (c << 16) + (d << 24); };
    if constexpr (PerLane == 2) return bytes(at, zero, at + uint32_t{pixelBytes}, zero);
    else if constexpr (sizeof(T) == 1) return bytes(at, zero, zero, zero);
    else return std::is_signed_v<T> ? bytes(zero, zero, at, at + 1) : bytes(at, at + 1, zero, zero);
  }

  static constexpr ptrdiff_t mostGroups = 31 * 1024 / sizeof(Group);
  const ptrdiff_t groups;
  Group table[mostGroups];
};

}  // namespace kuvi
