// Results that replace their source, for the engines that sum columns first.
#pragma once

#include "frame/copy.h"

namespace kuvi::box {

// Where a row of results is to be written. In place it is held back in a ring until the source row that it replaces
// has left the column sums, which is `delay` rows later: as far as the mask reaches upwards.
template <class T, class L>
class HeldRows {
 public:
  // `memory` has room for delay + 1 rows, and is null for a separate destination.
  HeldRows(Target<uint8_t> destination, Size region, ptrdiff_t rowsAbove, uint8_t* memory)
      : image(destination), ring(memory, L::elements(region.width) * sizeof(T)), size(region), delay(rowsAbove) {}

  uint8_t* row(ptrdiff_t y) const { return ring.data ? ring.row(y % (delay + 1)) : image.row(y); }

  // Row y is written, and the column sums have moved on to the next if there is one.
  void done(ptrdiff_t y) const {
    if (!ring.data) return;
    const ptrdiff_t due = y - delay, last = y == size.height - 1 ? y : due;
    for (ptrdiff_t j = std::max<ptrdiff_t>(due, 0); j <= last; ++j)
      copyPixels<sizeof(T), L>(size.width, row(j), image.row(j));
  }

 private:
  Target<uint8_t> image, ring;
  Size size;
  ptrdiff_t delay;
};

}  // namespace kuvi::box
