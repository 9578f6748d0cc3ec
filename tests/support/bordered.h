// The source of a filter under test, and the plain rule for the pixels around it.
#pragma once

#include <array>
#include <initializer_list>

#include "kuvi/types.h"
#include "support/guarded.h"

// How far a mask reaches on each side of its pixel.
struct Margins {
  int left, top, right, bottom;
};
inline Margins marginsOf(kuviSize mask) {
  return {(mask.width - 1) / 2, (mask.height - 1) / 2, mask.width / 2, mask.height / 2};
}

// The position from `first` to `last` that a border of this kind shows at position i.
inline int shownPosition(int kind, int i, int first, int last) {
  const bool mirrors = (kind == kuvBorderMirror || kind == kuvBorderMirrorEdge) && first < last;
  const int repeated = kind == kuvBorderMirrorEdge;
  while (mirrors && (i < first || i > last)) i = i < first ? 2 * first - i - repeated : 2 * last - i + repeated;
  return i < first ? first : i > last ? last : i;
}

// Each of the kinds with all 16 sets of sides in memory, and kuvBorderInMem alone.
inline std::vector<kuviBorderType> borderTypes(std::initializer_list<int> kinds = {kuvBorderReplicate, kuvBorderMirror,
                                                                                   kuvBorderConstant}) {
  std::vector<kuviBorderType> types = {kuvBorderInMem};
  for (int kind : kinds)
    for (int sides = 0; sides < 16; ++sides) types.push_back(kind | sides << 4);
  return types;
}

// A region with margins on just those sides that its border type marks as in memory. From one size or set of sides to
// the next, the unreadable page changes between the front and the end of that memory.
template <class T>
class BorderedImage {
 public:
  const kuviSize size;
  const kuviBorderType type;
  const Margins margins;
  TestImage<T> memory;     // the region with its margins; call remember() after changing it
  std::array<T, 4> value;  // of the constant kind

  BorderedImage(kuviSize roi, int channels, Margins reach, kuviBorderType border, int padding = 0, uint64_t seed = 1)
      : size(roi),
        type(border),
        margins{border & kuvBorderInMemLeft ? reach.left : 0, border & kuvBorderInMemTop ? reach.top : 0,
                border & kuvBorderInMemRight ? reach.right : 0, border & kuvBorderInMemBottom ? reach.bottom : 0},
        memory(margins.left + roi.width + margins.right, margins.top + roi.height + margins.bottom, channels, padding,
               seed, (roi.width + __builtin_popcount(border) + seed) % 2 ? Guard::first : Guard::last),
        value{testValue<T>(seed + 11), testValue<T>(seed + 12), testValue<T>(seed + 13), testValue<T>(seed + 14)} {}

  T* data() const { return memory.at(margins.left, margins.top); }
  int step() const { return memory.step(); }

  // Channel c of the pixel at (x, y) of the extended source, as it was before the call.
  T extended(int x, int y, int c = 0) const {
    const int kind = type & 0x0F, column = x + margins.left, row = y + margins.top;
    const int shownColumn = shownPosition(kind, column, 0, memory.width - 1);
    const int shownRow = shownPosition(kind, row, 0, memory.height - 1);
    if (kind == kuvBorderConstant && (shownColumn != column || shownRow != row)) return value[c];
    return memory.old(shownColumn * memory.channels + c, shownRow);
  }

  // After a call in place: element k of row y of the region equals expected(k, y), and the margins are as they were.
  template <class Expected>
  ::testing::AssertionResult holds(Expected expected) const {
    return memory.holds([&](int element, int row) -> T {
      const int k = element - margins.left * memory.channels, y = row - margins.top;
      const bool inside = k >= 0 && k < size.width * memory.channels && y >= 0 && y < size.height;
      return inside ? expected(k, y) : memory.old(element, row);
    });
  }
};
