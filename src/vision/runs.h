// Rows taken a piece at a time, for operations whose scratch lies on the stack.
#pragma once

#include "frame/bordered.h"

namespace kuvi {

// Calls work(x, count) for pieces of at most `longest` that together are the columns 0 to width - 1, from left to
// right. They are about equally long, so none is left with a pixel or two.
template <class Work>
void eachPiece(ptrdiff_t width, ptrdiff_t longest, Work&& work) {
  if (width <= longest) return work(ptrdiff_t{0}, width);
  const ptrdiff_t pieces = (width + longest - 1) / longest;
  for (ptrdiff_t i = 0, x = 0; i < pieces; ++i) {
    const ptrdiff_t end = width * (i + 1) / pieces;
    work(x, end - x);
    x = end;
  }
}

// `count` pixels of the extended source from (x, y) on: where they lie if all are in memory, else copied to `scratch`.
inline const uint8_t* runOf(const BorderedSource& source, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count, uint8_t* scratch) {
  const Rect& memory = source.memory;
  if (x >= memory.x && x + count <= memory.x + memory.width && y >= memory.y && y < memory.y + memory.height)
    return source.from(x, y).data;
  source.copyPixels(x, y, count, scratch);
  return scratch;
}

// For operations that always replicate and refuse no border type.
constexpr kuviBorderType replicated(kuviBorderType type) { return kuvBorderReplicate | sidesInMemory(type); }

}  // namespace kuvi
