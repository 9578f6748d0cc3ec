// What the resizers to the nearest pixel share: every destination byte is one byte of a source row.
#pragma once

#include <algorithm>

#include "frame/image.h"

namespace kuvi::resize {

// Picks the bytes of a strip a register at a time, each from a few neighbouring loads. The last register overlaps the
// one before it. No load passes the lowest or the highest byte that is picked.
template <ptrdiff_t MostBytes>
class BytePicks {
 public:
  // Byte k of n is byte from(k) of a source row. False if a register needs more than `mostLoads` loads, at most 8, if
  // the source is shorter than these, or if n is below 16.
  template <class From>
  bool lay(ptrdiff_t n, ptrdiff_t mostLoads, From from) {
    if (n < 16) return false;
    count = n;
    loads = 1;
    const ptrdiff_t registers = (n + 15) / 16;
    ptrdiff_t lowest = from(0), highest = lowest;
    for (ptrdiff_t r = 0; r < registers; ++r) {
      ptrdiff_t at[16];
      for (int i = 0; i < 16; ++i) at[i] = from(std::min(16 * r, n - 16) + i);
      const ptrdiff_t low = std::ranges::min(at), high = std::ranges::max(at);
      loads = std::max(loads, (high - low) / 16 + 1);
      if (loads > mostLoads) return false;
      lowest = std::min(lowest, low);
      highest = std::max(highest, high);
      starts[r] = low;
      for (int i = 0; i < 16; ++i) picks[r][i] = static_cast<uint8_t>(at[i] - low);
    }
    const ptrdiff_t lastStart = highest + 1 - 16 * loads;
    for (ptrdiff_t r = 0; r < registers; ++r) {
      const ptrdiff_t excess = std::max<ptrdiff_t>(starts[r] - lastStart, 0);
      starts[r] -= excess;
      picks[r] += splat<u8x16>(excess);
    }
    return lastStart >= lowest;
  }

  [[gnu::noinline, gnu::flatten]] void operator()(const uint8_t* row, uint8_t* dst) const {
    const ptrdiff_t n = count, last = (n - 1) / 16;
    const auto with = [&](ptrdiff_t loadCount) {
#pragma GCC unroll 2
      for (ptrdiff_t r = 0; r < last; ++r) store(dst + 16 * r, picked(row + starts[r], picks[r], loadCount));
      store(dst + n - 16, picked(row + starts[last], picks[last], loadCount));
    };
    // Enlargements and slight reductions get loops with a constant in them.
    if (loads == 1) with(1);
    else if (loads == 2) with(2);
    else with(loads);
  }

 private:
  static u8x16 picked(const uint8_t* start, u8x16 index, ptrdiff_t loadCount) {
    if (loadCount == 1) return shuffle(load<u8x16>(start), index);
    u8x16 bytes{};
    // The saturated sum sets the top bit of the picks that belong to other loads.
    for (ptrdiff_t k = 0; k < loadCount; ++k, index -= 16)
      bytes |= shuffle(load<u8x16>(start + 16 * k), addSaturated(index, splat<u8x16>(0x70)));
    return bytes;
  }

  ptrdiff_t count, loads;
  ptrdiff_t starts[MostBytes / 16];
  u8x16 picks[MostBytes / 16];  // counted from the start
};

// Calls pick(source row, destination row), where destination row y takes source row rowOf(y). A row with the source of
// the row before is a copy of that.
template <class RowOf, class Pick>
void eachPickedRow(Source<uint8_t> src, Target<uint8_t> dst, Size bytes, RowOf rowOf, const Pick& pick) {
  const bool rowsApart = std::abs(dst.step) >= bytes.width;
  for (ptrdiff_t y = 0, before = 0; y < bytes.height; ++y) {
    const ptrdiff_t row = rowOf(y);
    if (y > 0 && rowsApart && row == before) std::memcpy(dst.row(y), dst.row(y - 1), bytes.width);
    else pick(src.row(row), dst.row(y));
    before = row;
  }
}

}  // namespace kuvi::resize
