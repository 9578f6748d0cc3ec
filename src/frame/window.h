// The twin of mapImage for small masks of a fixed size: blocks computed from each element's neighbours.
//
//   mapWindows<T, 3, 3>(source, [](auto at) { return max(at(-1, 0), at(1, 0)); }, target, pBuffer);
//
// at(dx, dy) is the block of source elements that lie dx pixels right of the results and dy rows below them. Source and
// target have the same layout; their elements may differ in width.
#pragma once

#include "frame/bordered.h"
#include "frame/map.h"

namespace kuvi {

// The neighbours of a block of N elements of type T, in pixels of C channels, under a mask of W x H.
template <class T, int N, int C, int W, int H>
struct Neighbours {
  using Element = T;
  std::array<const uint8_t*, H> rows;
  ptrdiff_t first;  // the block's first element

  Lanes<T, N> operator()(int dx, int dy) const {
    return load<Lanes<T, N>>(rows[dy + (H - 1) / 2] + (first + (dx + (W - 1) / 2) * C) * sizeof(T));
  }
};

// How a window gives its blocks to mapRow.
template <class T, int C, int W, int H>
struct WindowReader {
  using Element = T;
  static constexpr int period = 1;
  std::array<const uint8_t*, H> rows;

  explicit WindowReader(const WindowRows& window) {
    for (int i = 0; i < H; ++i) rows[i] = window[i];
  }

  template <int N>
  Neighbours<T, N, C, W, H> load(ptrdiff_t i, ptrdiff_t) const {
    return {rows, i};
  }
  // mapWindowRow has made a short row as long as a block.
  template <int N>
  Neighbours<T, N, C, W, H> loadShort(ptrdiff_t) const {
    return {rows, 0};
  }
};

// Computes `count` pixels of one row, and reads only what their masks cover. N is the block length, as in mapImage.
// The rows come by reference: a copy of what was just stored field by field waits for those stores, some 10 ns a row.
template <class T, int W, int H, int N = 0, class Op, class D, class L>
[[gnu::noinline, gnu::flatten]] void mapWindowRow(ptrdiff_t count, const Op& op, RowWriter<D, L> out,
                                                  const WindowRows& rows) {
  constexpr int length = N ? N : blockLength<T, D>, C = L::channels;
  constexpr ptrdiff_t paddedStep = (length + (W - 1) * C) * sizeof(T);
  uint8_t padded[H][paddedStep];
  WindowReader<T, C, W, H> in(rows);
  if (count * C < length) {
    std::memset(padded, 0, sizeof padded);
    for (int i = 0; i < H; ++i) {
      std::memcpy(padded[i], in.rows[i], (count + W - 1) * C * sizeof(T));
      in.rows[i] = padded[i];
    }
  }
  mapRow<length>(count * C, op, out, in);
}

// `source` has elements of type T and the reach of a W x H mask; the buffer has room for H of its bordered rows.
template <class T, int W, int H, int N = 0, class Op, class D, class L>
void mapWindows(const BorderedSource& source, const Op& op, const Target<D, L>& target, uint8_t* buffer) {
  eachWindowRow(source, buffer, InPlace::no, [&](const WindowRows& rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
    mapWindowRow<T, W, H, N>(count, op, RowWriter<D, L>{target.row(y) + x * L::channels * sizeof(D)}, rows);
  });
}

}  // namespace kuvi
