// What the median filters share: the windows of a row of results, and the kernels that find their medians.
// A kernel filters all channels alike, and knows no border.
#pragma once

#include "frame/bordered.h"
#include "frame/copy.h"

namespace kuvi::median {

// The windows of a row of results, from the first one on.
struct Windows {
  WindowRows rows;
  ptrdiff_t width;  // of a window
  ptrdiff_t pixelBytes;

  // Those that the caller's image holds, with the first one's top left pixel at `corner`.
  static Windows at(const uint8_t* corner, ptrdiff_t step, Size mask, ptrdiff_t pixelBytes) {
    return {{corner, step, mask.height}, mask.width, pixelBytes};
  }

  ptrdiff_t area() const { return width * rows.height; }
  // Of each source row under `count` windows.
  ptrdiff_t rowBytes(ptrdiff_t count) const { return (count + width - 1) * pixelBytes; }
  // Those that begin some bytes further right.
  Windows from(ptrdiff_t bytes) const { return {rows.from(bytes), width, pixelBytes}; }

  // Calls f(address) for each value of the first window's first channel, row by row from the top.
  template <class F>
  void eachInOrder(F&& f) const {
    for (ptrdiff_t y = 0; y < rows.height; ++y) eachInRow(rows[y], f);
  }
  // The same in the order in which they lie, which is quicker.
  template <class F>
  void eachValue(F&& f) const {
    for (ptrdiff_t y = 0; y < rows.height; ++y) eachInRow(rows.base + y * rows.step, f);
  }

 private:
  // Four at a time, since the time of a loop as short as this depends on the place that the linker gives it.
  template <class F>
  void eachInRow(const uint8_t* p, F&& f) const {
#pragma GCC unroll 4
    for (ptrdiff_t x = 0; x < width; ++x, p += pixelBytes) f(p);
  }
};

// Writes the medians of `count` pixels. `scratch` lies at any address and has the room that scratchBytes asks for.
using Kernel = void (*)(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch);

// Lines and squares with a side of 3 or 5.
inline bool hasNetwork(Size mask) {
  const ptrdiff_t side = std::max(mask.width, mask.height), other = std::min(mask.width, mask.height);
  return (side == 3 || side == 5) && (other == 1 || other == side);
}

template <class T>
ptrdiff_t scratchBytes(Size mask) {
  return sizeof(T) == 1 || hasNetwork(mask) ? 0 : mask.width * mask.height * sizeof(T);
}

// In networks.cpp. Crosses have a side of 3 or 5; the centre of 3x3 bytes has a weight of 3, 5 or 7.
template <class T>
Kernel networkKernel(Size mask, int channels);
template <class T>
Kernel crossKernel(ptrdiff_t side, int channels);
Kernel weightedKernel(int weight);

// In any_mask.cpp: the best kernel for a rectangular mask.
template <class T>
Kernel kernelFor(Size mask, int channels);

// A value of a window, at any address. V is a register, with a window in each lane, or a single value.
template <class V>
struct [[gnu::packed, gnu::may_alias]] Slot {
  V value;
};

// In any_mask.cpp: the medians of values without a NaN; of +0 and -0 either may come. The slots may change, and of
// registers three behind them. These are no more than mostSlots.
template <class V>
V medianOfSlots(Slot<V>* slots, ptrdiff_t count);
template <class T>
constexpr ptrdiff_t mostSlots = sizeof(T) == 8 ? 400 : 2048;

// Runs a kernel for pixels of layout L.
template <class T, class L>
void filterPixels(Kernel kernel, const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  if constexpr (L::written == L::channels) {
    kernel(windows, count, dst, scratch);
  } else {
    constexpr ptrdiff_t longest = 1024, pixelBytes = L::channels * sizeof(T);
    uint8_t withAlpha[longest * pixelBytes];
    eachPiece(count, longest, [&](ptrdiff_t x, ptrdiff_t pixels) {
      kernel(windows.from(x * pixelBytes), pixels, withAlpha, scratch);
      copyPixels<sizeof(T), L>(pixels, withAlpha, dst + x * pixelBytes);
    });
  }
}

}  // namespace kuvi::median
