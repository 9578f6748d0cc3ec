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
  static_assert(96 % P == 0, "the pixel is repeated in blocks of 48 or 96 bytes");

 public:
  // `longest` is the longest row that will be filled, in bytes.
  PixelRun(const void* pixel, ptrdiff_t longest) {
    constexpr int registers = (P + 15) / 16;
    uint8_t first[16 * registers] = {};
    std::memcpy(first, pixel, P);
    const auto block = rearrange<3 * registers>(load<Wide<u8x16, registers>>(first), [](int k) { return k % P; });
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
  alignas(64) uint8_t run[768];  // whole pixels of every size, and whole cache lines
};

}  // namespace kuvi
