// Filters of large images wait for the memory where a row is touched for the first time, and leave it idle while they
// add. Asking early, a block at a time, lets the two overlap.
#pragma once

#include "frame/block.h"

namespace kuvi {

// Asks for `bytes` that lie `ahead` of p. Any address will do: nothing is read.
// As a call of its own this would count as doing nothing, and be dropped.
[[gnu::always_inline]] inline void prefetch(const uint8_t* p, ptrdiff_t bytes, ptrdiff_t ahead = 2048) {
  for (ptrdiff_t line = 0; line < bytes; line += cacheLine) __builtin_prefetch(p + ahead + line);
}

}  // namespace kuvi
