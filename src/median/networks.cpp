// Medians of small windows by networks of min and max: lines, squares, crosses, and squares with a weighted centre.
// C is the number of channels.
#include "frame/window.h"
#include "median/kernels.h"
#include "median/select.h"

namespace kuvi::median {
namespace {

template <class T, int C, int Width, int Height, class Network>
void applyNetwork(const WindowRows& rows, ptrdiff_t count, uint8_t* dst, Network network) {
  mapWindowRow<T, Width, Height>(count, network, RowWriter<T, Layout<C>>{dst}, rows);
}

// N registers, made by f(-N / 2) to f(N / 2).
template <int N, class F>
auto around(F f) {
  if constexpr (N == 3) return Wide<decltype(f(0)), 3>{{f(-1), f(0), f(1)}};
  else return Wide<decltype(f(0)), 5>{{f(-2), f(-1), f(0), f(1), f(2)}};
}

// --- Lines and crosses.

template <class T, int C, int Side>
void horizontal(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  applyNetwork<T, C, Side, 1>(windows.rows, count, dst,
                              [](auto at) { return medianOfLanes(around<Side>([&](int dx) { return at(dx, 0); })); });
}

// No channel meets another here, so one kernel serves all layouts.
template <class T, int Side>
void vertical(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  applyNetwork<T, 1, 1, Side>(windows.rows, count * windows.pixelBytes / sizeof(T), dst,
                              [](auto at) { return medianOfLanes(around<Side>([&](int dy) { return at(0, dy); })); });
}

template <class T, int C, int Side>
void cross(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  applyNetwork<T, C, Side, Side>(windows.rows, count, dst, [](auto at) {
    if constexpr (Side == 3)
      return medianOfLanes(Wide<Vec<T>, 5>{{at(0, -1), at(-1, 0), at(0, 0), at(1, 0), at(0, 1)}});
    else
      return medianOfLanes(Wide<Vec<T>, 9>{
          {at(0, -2), at(0, -1), at(-2, 0), at(-1, 0), at(0, 0), at(1, 0), at(2, 0), at(0, 1), at(0, 2)}});
  });
}

// --- Squares. With a window's columns sorted, and then its rows, the median lies on the diagonal from the top right to
// the bottom left corner, or next to it.

template <class T, int C>
void square3x3(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  applyNetwork<T, C, 3, 3>(windows.rows, count, dst, [](auto at) {
    const auto column = [&](int dx) { return sortedLanes(around<3>([&](int dy) { return at(dx, dy); })); };
    const auto a = column(-1), b = column(0), c = column(1);
    return medianOfThree(max(max(a[0], b[0]), c[0]), medianOfThree(a[1], b[1], c[1]), min(min(a[2], b[2]), c[2]));
  });
}

// Columns of five are worth sorting only once for all the windows that cover them, a piece of the row at a time.
constexpr ptrdiff_t pieceBytes = 2048;
constexpr ptrdiff_t rankStep = pieceBytes + 4 * 16;  // the longest piece, and four more of the largest pixels

// Writes a row for each rank, the least values first.
template <class T>
[[gnu::noinline]] void sortColumns(const WindowRows& window, ptrdiff_t bytes, uint8_t* ranks) {
  const uint8_t* rows[] = {window[0], window[1], window[2], window[3], window[4]};
  uint8_t padded[5][16] = {};
  if (bytes < 16) {
    for (int y = 0; y < 5; ++y) {
      std::memcpy(padded[y], rows[y], bytes);
      rows[y] = padded[y];
    }
    bytes = 16;
  }
  const auto sortAt = [&](ptrdiff_t at) {
    const auto column = sortedLanes(around<5>([&](int dy) { return load<Vec<T>>(rows[2 + dy] + at); }));
    for (int rank = 0; rank < 5; ++rank) store(ranks + rank * rankStep + at, column[rank]);
  };
  for (ptrdiff_t at = 0; at < bytes - 16; at += 16) sortAt(at);
  sortAt(bytes - 16);
}

constexpr auto medianOfSortedColumns = [](auto at) {
  const auto row = [&](int dy) { return sortedLanes(around<5>([&](int dx) { return at(dx, dy); })); };
  const auto a = row(-2), b = row(-1), c = row(0), d = row(1), e = row(2);
  const auto before = max(max(a[3], b[2]), max(c[1], d[0]));
  const auto behind = min(min(b[4], c[3]), min(d[2], e[1]));
  return medianOfThree(before, behind, medianOfLanes(decltype(a){{a[4], b[3], c[2], d[1], e[0]}}));
};

template <class T, int C>
void square5x5(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T);
  alignas(16) uint8_t ranks[5 * rankStep];
  eachPiece(count, pieceBytes / pixelBytes, [&](ptrdiff_t x, ptrdiff_t pixels) {
    sortColumns<T>(windows.from(x * pixelBytes).rows, windows.rowBytes(pixels), ranks);
    applyNetwork<T, C, 5, 5>({ranks, rankStep, 5}, pixels, dst + x * pixelBytes, medianOfSortedColumns);
  });
}

template <class T, int C>
Kernel lineOrSquare(Size mask) {
  if (mask.width == 1) return mask.height == 3 ? vertical<T, 3> : vertical<T, 5>;
  if (mask.height == 1) return mask.width == 3 ? horizontal<T, C, 3> : horizontal<T, C, 5>;
  return mask.width == 3 ? square3x3<T, C> : square5x5<T, C>;
}

// --- A weighted centre is the median unless it lies outside a range of its neighbours, which widens with the weight.

template <int Weight>
void weighted(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  applyNetwork<uint8_t, 1, 3, 3>(windows.rows, count, dst, [](auto at) {
    const auto neighbours = sortedLanes(
        Wide<u8x16, 8>{{at(-1, -1), at(0, -1), at(1, -1), at(-1, 0), at(1, 0), at(-1, 1), at(0, 1), at(1, 1)}});
    return min(max(at(0, 0), neighbours[3 - Weight / 2]), neighbours[4 + Weight / 2]);
  });
}

}  // namespace

template <class T>
Kernel networkKernel(Size mask, int channels) {
  if constexpr (!std::is_same_v<T, double>) {  // which has one channel only
    if (channels > 1) return channels == 3 ? lineOrSquare<T, 3>(mask) : lineOrSquare<T, 4>(mask);
  }
  return lineOrSquare<T, 1>(mask);
}
template Kernel networkKernel<uint8_t>(Size, int);
template Kernel networkKernel<uint16_t>(Size, int);
template Kernel networkKernel<int16_t>(Size, int);
template Kernel networkKernel<float>(Size, int);
template Kernel networkKernel<double>(Size, int);

template <class T>
Kernel crossKernel(ptrdiff_t side, int channels) {
  if (side == 3) return channels == 1 ? cross<T, 1, 3> : channels == 3 ? cross<T, 3, 3> : cross<T, 4, 3>;
  return channels == 1 ? cross<T, 1, 5> : channels == 3 ? cross<T, 3, 5> : cross<T, 4, 5>;
}
template Kernel crossKernel<uint8_t>(ptrdiff_t, int);
template Kernel crossKernel<uint16_t>(ptrdiff_t, int);
template Kernel crossKernel<int16_t>(ptrdiff_t, int);

Kernel weightedKernel(int weight) { return weight == 3 ? weighted<3> : weight == 5 ? weighted<5> : weighted<7>; }

}  // namespace kuvi::median
