// Runs of pixels with their border, for operations whose scratch lies on the stack.
#pragma once

#include "frame/bordered.h"

namespace kuvi {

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
