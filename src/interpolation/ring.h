// The walk of every separable resizer: each source row that a tap needs is filtered across into a ring of lines, and
// each destination row is a sum down these lines.
#pragma once

#include <algorithm>
#include <array>

#include "frame/block.h"
#include "interpolation/edges.h"
#include "interpolation/taps.h"

namespace kuvi {

// As many lines as there are taps. Row y always goes to line y mod taps, so rows may come in either direction.
class LineRing {
 public:
  // Lines are padded to whole registers, and may be read that far.
  LineRing(uint8_t* buffer, ptrdiff_t lineCount, ptrdiff_t lineBytes)
      : taps(lineCount), memory(alignedUp(buffer, 16)), step(roundedUp(lineBytes, 16)) {}

  // Holds the rows from `first` to `last`, at most `taps`; calls fill(y, line) for those that it doesn't hold yet.
  template <class Fill>
  void hold(ptrdiff_t first, ptrdiff_t last, Fill fill) {
    const ptrdiff_t oldFirst = firstHeld, oldLast = lastHeld;
    firstHeld = first;
    lastHeld = last;
    firstLine = first % taps + (first % taps < 0 ? taps : 0);
    for (ptrdiff_t y = first; y <= last; ++y)
      if (y < oldFirst || y > oldLast) fill(y, line(y));
  }

  uint8_t* line(ptrdiff_t heldRow) const {
    const ptrdiff_t k = firstLine + heldRow - firstHeld;
    return memory + (k < taps ? k : k - taps) * step;
  }

  // Before the rows are filtered in another way.
  void forget() { lastHeld = firstHeld - 1; }

  // What follows the ring in the buffer.
  uint8_t* end() const { return memory + taps * step; }

  const ptrdiff_t taps;

 private:
  uint8_t* const memory;
  const ptrdiff_t step;
  ptrdiff_t firstHeld = 0, lastHeld = -1, firstLine = 0;
};

// across(y, line) filters source row y. down(j, line) writes destination row j; line(k) is the filtered row of its tap
// k. Inlined, so that a fixed number of taps stays a constant.
template <class Across, class Down>
[[gnu::always_inline]] inline void throughRing(Taps rows, SourceEdges edges, LineRing& ring, Across across, Down down) {
  for (ptrdiff_t j = 0; j < rows.count; ++j) {
    const ptrdiff_t top = rows.firstTap(j, ring.taps);
    // Neighbouring taps read the same row or neighbouring ones, at every border.
    ptrdiff_t first = edges(top), last = first;
    for (ptrdiff_t k = 1; k < ring.taps; ++k) {
      first = std::min(first, edges(top + k));
      last = std::max(last, edges(top + k));
    }
    ring.hold(first, last, across);
    down(j, [&](ptrdiff_t k) -> const uint8_t* { return ring.line(edges(top + k)); });
  }
}

template <int N>
using Lines = std::array<const uint8_t*, N>;

template <int N, class Line>
Lines<N> lines(Line line) {
  Lines<N> all;
  for (int k = 0; k < N; ++k) all[k] = line(k);
  return all;
}

}  // namespace kuvi
