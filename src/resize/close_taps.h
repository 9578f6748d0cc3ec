// The taps of a pass across, where those of four neighbouring elements lie within 16 bytes of the source: small pixels
// that aren't reduced much. The lanes are these four elements, each with weights of its own. One load and one shuffle
// fetch a tap for all of them, and no products have to be turned. Shuffles and weights are laid out once, on the stack,
// for a strip of columns.
#pragma once

#include <algorithm>

#include "frame/block.h"
#include "frame/prefetch.h"
#include "resize/taps.h"

namespace kuvi::resize {

// N taps of pixels with C integers of type T. A lane takes `PerLane` neighbouring taps at once: one in its 32 bits, or
// two bytes in 16 bits each. Its weights are `WeightWords` times 32 bits.
template <class T, int C, int N, int PerLane, int WeightWords>
class CloseTaps {
  static constexpr ptrdiff_t elementBytes = sizeof(T), pixelBytes = C * elementBytes;

 public:
  // Larger pixels fill a register by themselves.
  static constexpr bool possible = pixelBytes < 4;

  static bool suit(const Taps& columns, const Taps& rows) {
    constexpr ptrdiff_t furthest = C == 1 ? 3 : 1;  // from the column of the first lane to that of the last
    if (columns.count <= furthest || rows.pixelsRead(N) < fewestRows) return false;
    const auto bytesUnder = [](ptrdiff_t distance) { return (distance + PerLane) * pixelBytes; };
    int32_t widest = 0;
    for (ptrdiff_t x = furthest; x < columns.count; ++x) widest = std::max(widest, columns.distance(x - furthest, x));
    return bytesUnder(widest) <= 16 && bytesUnder(columns.distance(0, columns.count - 1)) >= 16;
  }

  // The strips are about equally wide, and all but the last a multiple of four.
  static ptrdiff_t stripWidth(ptrdiff_t columns) {
    const ptrdiff_t strips = (columns - 1) / (mostGroups / C * 4) + 1;
    return roundedUp((columns - 1) / strips + 1, 4);
  }

  // `count` of the columns, which suit, from `first` on. weight(x, k) is the address of word k of column x.
  template <class Weight>
  CloseTaps(const Taps& columns, ptrdiff_t first, ptrdiff_t count, Weight weight) : groups((count * C + 3) / 4) {
    // No load passes the last tap of the row.
    const ptrdiff_t highest = std::max(columns.firstTap(0, N), columns.firstTap(columns.count - 1, N));
    const ptrdiff_t lastStart = (highest + PerLane) * pixelBytes - 16;
    for (ptrdiff_t g = 0; g < groups; ++g) {
      // Lanes behind the last element repeat it.
      size_t x[4];
      ptrdiff_t at[4];
      for (int i = 0; i < 4; ++i) {
        const size_t element = std::min(4 * g + i, count * C - 1);
        x[i] = first + element / C;
        at[i] = columns.firstTap(x[i], N) * pixelBytes + element % C * elementBytes;
      }
      const ptrdiff_t start = std::min({at[0], at[1], at[2], at[3], lastStart});
      const auto inLoad = [&](int i) { return static_cast<uint32_t>(at[i] - start); };
      table[g].start = start;
      table[g].picks = as<u8x16>(shuffleFrom(u32x4{inLoad(0), inLoad(1), inLoad(2), inLoad(3)}));
      for (int k = 0; k < WeightWords; ++k) {
        const auto word = [&](int i) { return load<uint32_t>(weight(x[i], k)); };
        table[g].weights[k] = u32x4{word(0), word(1), word(2), word(3)};
      }
    }
  }

  // Four elements.
  struct Group {
    u8x16 picks;
    Wide<u32x4, WeightWords> weights;
    ptrdiff_t start;

    // Tap k, and with two to a lane also tap k + 1.
    i32x4 taps(const uint8_t* row, int k) const {
      const i32x4 lanes = as<i32x4>(shuffle(load<u8x16>(row + start + k * pixelBytes), picks));
      return std::is_signed_v<T> ? lanes >> 16 : lanes;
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

  // The shuffle of lanes whose first taps are at the bytes `at` of the load. Signed words go to the upper half.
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

}  // namespace kuvi::resize
