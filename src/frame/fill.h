// Rows of one pixel.
#pragma once

#include <stddef.h>

#include <algorithm>
#include <cstdint>
#include <cstring>

#include "frame/rearrange.h"

namespace kuvi {

// Rows filled with one pixel of P bytes, as fast as memory takes them. The pixel is read when the run is made: the
// caller may point into the image that is filled.
template <int P>
class PixelRun {
  static_assert(P <= 16, "the pixel is repeated from one register");

 public:
  // `longest` is the longest row that will be filled, in bytes.
  PixelRun(const void* pixel, ptrdiff_t longest) {
    uint8_t first[16] = {};
    std::memcpy(first, pixel, P);
    const Wide<u8x16, 3> block = rearrange<3>(load<u8x16>(first), [](int k) { return k % P; });
    for (ptrdiff_t i = 0; i < std::min<ptrdiff_t>(longest, sizeof run); i += sizeof block) store(run + i, block);
  }

  // Longer rows are copied from their own beginning, a piece of which stays in the first cache.
  void fill(uint8_t* row, ptrdiff_t bytes) const {
    ptrdiff_t have = std::min<ptrdiff_t>(bytes, sizeof run);
    std::memcpy(row, run, have);
    while (have < bytes) {
      const ptrdiff_t piece = std::min({have, bytes - have, static_cast<ptrdiff_t>(16 * sizeof run)});
      std::memcpy(row + have, row, piece);
      have += piece;
    }
  }

 private:
  alignas(64) uint8_t run[768];  // whole pixels of 1, 2, 3, 4, 6, 8, 12 and 16 bytes, and whole cache lines
};

}  // namespace kuvi
