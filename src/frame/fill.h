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
    for (; length < std::min<ptrdiff_t>(longest, sizeof run); length += sizeof block) store(run + length, block);
  }

  void fill(uint8_t* row, ptrdiff_t bytes) const {
    for (ptrdiff_t i = 0; i < bytes; i += length) std::memcpy(row + i, run, std::min(length, bytes - i));
  }

 private:
  alignas(64) uint8_t run[768];  // whole pixels of every size, and whole cache lines
  ptrdiff_t length = 0;          // of what `run` holds
};

}  // namespace kuvi
