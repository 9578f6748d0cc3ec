// The walk behind statistics: an image, or several side by side, folded into a total.
//
//   const auto sums = foldImage(roiSize, IntegerSums<T, L>(), Source<T, L>(pSrc, srcStep)).result;
//
// The total sees every element of the region once, in groups that fill whole registers and begin with a pixel:
// element k of a group is of channel k % channels. What a row leaves after its last group comes as a group of its
// own, filled up. Rows that lie end to end are one row, so where groups begin must not matter to the total; where it
// does, as in sums of floats, fold each row by itself.
//
// A total is a struct that may be copied:
//   static constexpr int length          elements in a group, a multiple of the channels and of a register
//   static constexpr Rest rest           what fills up the last group of a row
//   static constexpr ptrdiff_t capacity  how many groups it takes before its lanes could overflow
//   static constexpr bool light          if adding is so short that the loop counts: it takes two groups a turn
//   void add(group of each image)        each a register, or a Wide of them
//   void flush()                         empties the lanes into wider numbers; called at the end, too
#pragma once

#include "frame/map.h"

namespace kuvi {

enum class Rest {
  zerosBehind,  // for sums in which an element's place matters
  zeros,        // for other sums: they may stand before the row's last pixels
  repeated      // pixels that have been seen: for extrema
};

// Totals whose lanes cannot overflow.
struct Unlimited {
  static constexpr ptrdiff_t capacity = PTRDIFF_MAX;
  void flush() {}
};

// The group for what a row of n elements leaves behind its last whole one. Mostly that is the row's last N elements,
// which needn't be copied.
template <class T, int N, Rest rest>
Lanes<T, N> lastGroup(const uint8_t* row, ptrdiff_t n) {
  constexpr ptrdiff_t bytes = N * sizeof(T);
  const ptrdiff_t left = n % N * sizeof(T);
  const uint8_t* const end = row + n * sizeof(T);
  if (rest != Rest::zerosBehind && n > N) {
    static constexpr auto zerosThenOnes = [] {
      std::array<uint8_t, 2 * bytes> mask{};
      std::fill(mask.begin() + bytes, mask.end(), 0xFF);
      return mask;
    }();
    const auto group = load<Lanes<T, N>>(end - bytes);
    if constexpr (rest == Rest::repeated) return group;
    else return select(load<Lanes<uint8_t, bytes>>(zerosThenOnes.data() + left), group, Lanes<T, N>{});
  }
  if constexpr (rest == Rest::repeated) return RowReader<T>{row}.template loadShort<N>(n);
  const uint8_t* const from = end - left;
  Lanes<uint8_t, bytes> group{};
  if constexpr (bytes == 16) group = loadRest(from, left);
  else
    for (int k = 0; k < bytes / 16; ++k) group[k] = loadRest(from + 16 * k, left - 16 * k);
  return as<Vec<T>>(group);
}

template <class Total>
constexpr bool isLightTotal = requires { requires Total::light; };

template <class... T, class Total, class... Row>
void foldGroups(Total& total, ptrdiff_t groups, const Row*... rows) {
  const auto add = [&](ptrdiff_t i) {
    total.add(load<Lanes<T, Total::length>>(rows + i * Total::length * sizeof(T))...);
  };
  if constexpr (isLightTotal<Total>) {
#pragma GCC unroll 2
    for (ptrdiff_t i = 0; i < groups; ++i) add(i);
  } else {
    for (ptrdiff_t i = 0; i < groups; ++i) add(i);
  }
}

// Out of sight of the loops, in which the compiler would keep copies of the lanes for it.
template <class Total>
[[gnu::noinline]] Total flushed(Total total) {
  total.flush();
  return total;
}

// It works on a copy of the total, whose address nobody knows, so that the lanes stay in registers from row to row.
template <class Total, class L, class... T>
[[gnu::noinline, gnu::flatten]] Total foldImage(Size size, const Total& empty, const Source<T, L>&... images) {
  constexpr int N = Total::length;
  static_assert(N % L::channels == 0);
  Total total = empty;
  ptrdiff_t room = Total::capacity;
  eachRow(size, [&](ptrdiff_t width, const auto*... rows) {
    const ptrdiff_t n = L::elements(width), whole = n / N, groups = (n + N - 1) / N;
    for (ptrdiff_t i = 0, run; i < groups; i += run, room -= run) {
      if (Total::capacity < PTRDIFF_MAX && room == 0) {
        total.flush();
        room = Total::capacity;
      }
      run = std::min(groups - i, room);
      foldGroups<T...>(total, std::min(run, whole - i), rows + i * N * sizeof(T)...);
      if (i + run > whole) total.add(lastGroup<T, N, Total::rest>(rows, n)...);
    }
  }, images...);
  return flushed(total);
}

}  // namespace kuvi
