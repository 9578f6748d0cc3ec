// Medians of bytes at a cost that does not depend on the mask. Every source column keeps a histogram of the rows under
// the mask; a window's histogram moves right by adding one column's and taking off another's.
// A histogram has a coarse level for the upper four bits, and for each of its 16 bins a fine level for the lower four.
// A level holds running totals: counter k counts the values up to and including k, so a search is one comparison.
#pragma once

#include <bit>

#include "frame/elements.h"
#include "median/kernels.h"

namespace kuvi::median {

// `Count` counts a column's values, an integer twice as wide those of a window.
template <class Count>
class ColumnHistograms {
 public:
  static bool canCount(Size mask) {
    return mask.height <= std::numeric_limits<Count>::max() &&
           mask.width * mask.height <= std::numeric_limits<Total>::max();
  }
  static constexpr int64_t bytes(ptrdiff_t columns) { return columns * levels * levelBytes; }

  ColumnHistograms(uint8_t* memory, ptrdiff_t columns) : memory(memory), columns(columns) {
    std::memset(memory, 0, bytes(columns));
  }

  void add(const uint8_t* row) const {
    count(row, [](Vec<Count> totals, Vec<Count> one) { return totals + one; });
  }
  void remove(const uint8_t* row) const {
    count(row, [](Vec<Count> totals, Vec<Count> one) { return totals - one; });
  }

  // Writes the medians of the windows over the rows that are counted.
  void medians(Size mask, uint8_t* dst) const {
    const ColumnHistograms own = *this;  // out of reach of the stores to dst
    const Total half = static_cast<Total>(mask.width * mask.height / 2);
    WindowLevel coarse = own.sum(coarseLevel, 0, mask.width);
    // A fine level is brought up to date only when the median falls into its bin.
    WindowLevel fine[16];
    ptrdiff_t fineAt[16];
    std::fill_n(fineAt, 16, -mask.width);

    for (ptrdiff_t x = 0; x + mask.width <= own.columns; ++x) {
      if (x > 0) coarse = own.slid(coarse, coarseLevel, x - 1, x, mask.width);
      const int bin = firstAbove(coarse, half);
      const bool recent = 2 * (x - fineAt[bin]) < mask.width;
      fine[bin] = recent ? own.slid(fine[bin], bin, fineAt[bin], x, mask.width) : own.sum(bin, x, mask.width);
      fineAt[bin] = x;
      dst[x] = static_cast<uint8_t>(16 * bin + firstAbove(fine[bin], half - totalBefore(coarse, bin)));
    }
  }

 private:
  using Total = std::conditional_t<sizeof(Count) == 1, uint16_t, uint32_t>;
  using ColumnLevel = Lanes<Count, 16>;
  using WindowLevel = Lanes<Total, 16>;
  static constexpr int coarseLevel = 16, levels = 17;
  static constexpr ptrdiff_t levelBytes = sizeof(ColumnLevel);

  // Each level has a row of its own, which a window walks along.
  uint8_t* address(int level, ptrdiff_t x) const { return memory + (level * columns + x) * levelBytes; }

  template <class Change>
  void count(const uint8_t* row, Change change) const {
    // From place 16 - k on, these are the totals of one value k.
    static constexpr auto ones = [] {
      std::array<Count, 32> steps{};
      for (int k = 16; k < 32; ++k) steps[k] = 1;
      return steps;
    }();
    const auto countIn = [&](uint8_t* level, int k) {
      const ColumnLevel one = load<ColumnLevel>(ones.data() + 16 - k);
      store(level, eachRegister(change, load<ColumnLevel>(level), one));
    };
    const ColumnHistograms own = *this;
    for (ptrdiff_t x = 0; x < own.columns; ++x) {
      const int upper = row[x] >> 4, lower = row[x] & 15;
      countIn(own.address(coarseLevel, x), upper);
      countIn(own.address(upper, x), lower);
    }
  }

  WindowLevel column(int level, ptrdiff_t x) const {
    const auto wide = splitRegisters([](Vec<Count> r) { return widen(r); }, load<ColumnLevel>(address(level, x)));
    return as<Vec<Total>>(wide);
  }

  // A level of the window that begins at column x.
  WindowLevel sum(int level, ptrdiff_t x, ptrdiff_t width) const {
    WindowLevel totals{};
    for (ptrdiff_t k = 0; k < width; ++k) totals = totals + column(level, x + k);
    return totals;
  }

  // The same from that of an earlier window.
  WindowLevel slid(WindowLevel totals, int level, ptrdiff_t from, ptrdiff_t to, ptrdiff_t width) const {
    for (ptrdiff_t x = from; x < to; ++x) totals = totals + (column(level, x + width) - column(level, x));
    return totals;
  }

  // The first counter that exceeds a limit; the last one always does.
  static int firstAbove(const WindowLevel& totals, Total limit) {
    uint64_t within = 0;  // a bit for each byte
    for (size_t k = 0; k < sizeof totals / 16; ++k) within |= uint64_t(signBits(totals[k] <= limit)) << 16 * k;
    return std::countr_one(within) / sizeof(Total);
  }

  static Total totalBefore(const WindowLevel& totals, int bin) {
    Total shifted[17];
    shifted[0] = 0;
    store(shifted + 1, totals);
    return shifted[bin];
  }

  uint8_t* memory;
  ptrdiff_t columns;
};

}  // namespace kuvi::median
