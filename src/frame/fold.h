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
//   void add(group of each image)        each a register, or a Wide of them
//   void flush()                         empties the lanes into wider numbers; called at the end, too
#pragma once

#include "frame/map.h"

namespace kuvi {

enum class Rest {
  zeros,     // for sums
  repeated,  // the row's last pixels again: for extrema
  counted    // anything: the total's add(n, group) is told how many elements are the row's
};

// Totals whose lanes cannot overflow.
struct Unlimited {
  static constexpr ptrdiff_t capacity = PTRDIFF_MAX;
  void flush() {}
};

template <class T, int N, Rest rest>
struct LastGroup {
  uint8_t bytes[N * sizeof(T)] = {};
  LastGroup(const uint8_t* p, ptrdiff_t n) {
    if constexpr (rest == Rest::repeated) store(bytes, RowReader<T>{p}.template loadShort<N>(n));
    else std::memcpy(bytes, p, n * sizeof(T));
  }
};

// The inner loop. It works on a copy, whose lanes the compiler can keep in registers.
template <class... T, class Total, class... Row>
[[gnu::noinline]] void foldGroups(Total& total, ptrdiff_t groups, const Row*... rows) {
  Total inRegisters = total;
  for (ptrdiff_t i = 0; i < groups; ++i)
    inRegisters.add(load<Lanes<T, Total::length>>(rows + i * Total::length * sizeof(T))...);
  total = inRegisters;
}

template <class Total, class L, class... T>
Total foldImage(Size size, Total total, const Source<T, L>&... images) {
  constexpr int N = Total::length;
  static_assert(N % L::channels == 0);
  ptrdiff_t room = Total::capacity;
  const auto fold = [&](ptrdiff_t groups, const auto*... rows) {
    while (groups > 0) {
      if (room == 0) {
        total.flush();
        room = Total::capacity;
      }
      const ptrdiff_t run = std::min(groups, room);
      foldGroups<T...>(total, run, rows...);
      ((rows += run * N * sizeof(T)), ...);
      groups -= run;
      room -= run;
    }
  };
  eachRow(size, [&](ptrdiff_t width, const auto*... rows) {
    const ptrdiff_t n = L::elements(width), groups = n / N, rest = n % N;
    fold(groups, rows...);
    if (rest == 0) return;
    if constexpr (Total::rest == Rest::counted)
      total.add(rest, load<Lanes<T, N>>(LastGroup<T, N, Rest::zeros>(rows + groups * N * sizeof(T), rest).bytes)...);
    else fold(1, LastGroup<T, N, Total::rest>(rows + groups * N * sizeof(T), rest).bytes...);
  }, images...);
  total.flush();
  return total;
}

}  // namespace kuvi
