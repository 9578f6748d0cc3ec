// Rows and columns exchanged. Pixels only move, so a function knows them by their size P.
#include "reorder/transpose.h"

#include <algorithm>
#include <bit>

#include "frame/map.h"
#include "frame/rearrange.h"
#include "kuvi/reorder.h"

namespace kuvi {
namespace {

// A square of registers: as many rows as a register has pixels. Interleaving the upper half with the lower moves every
// pixel's place by one bit of its number; as many times as the number has bits for a row, and rows are columns.
template <int P>
void transposeBlock(const uint8_t* src, ptrdiff_t srcStep, uint8_t* dst, ptrdiff_t dstStep) {
  constexpr int N = 16 / P;
  u8x16 v[N], next[N];
  for (int i = 0; i < N; ++i) v[i] = load<u8x16>(src + i * srcStep);
  for (int bit = 1; bit < N; bit *= 2) {
    for (int i = 0; i < N / 2; ++i) {
      const Bytes<2> two = alternate<P>(v[i], v[i + N / 2]);
      next[2 * i] = two[0];
      next[2 * i + 1] = two[1];
    }
    std::copy(next, next + N, v);
  }
  for (int i = 0; i < N; ++i) store(dst + i * dstStep, v[i]);
}

// Pixels of three elements have four in a tile, so that a register holds whole pixels. Both copies move registers, as
// the transposition between them does: a wider load would have to wait for the narrower stores before it.
template <int P>
void copyIn(ptrdiff_t count, const uint8_t* src, uint8_t* tile) {
  constexpr int E = P % 3 ? P : P / 3;
  constexpr auto open = [](const auto& pixels) {
    if constexpr (P % 3) return pixels;
    else return rearrange<4>(pixels, [](int k) { return k / E % 4 < 3 ? k / E / 4 * P + k % (4 * E) : -1; });
  };
  mapRow<16 / E>(count, open, RowWriter<Pixel<P % 3 ? P : 4 * E>, C1>{tile}, RowReader<Pixel<P>>{src});
}
template <int P>
void copyOut(ptrdiff_t count, const uint8_t* tile, uint8_t* dst) {
  constexpr int E = P % 3 ? P : P / 3;
  constexpr auto close = [](const auto& pixels) {
    if constexpr (P % 3) return pixels;
    else return rearrange<3>(pixels, [](int k) { return k / P * 4 * E + k % P; });
  };
  mapRow<16 / E>(count, close, RowWriter<Pixel<P>, C1>{dst}, RowReader<Pixel<P % 3 ? P : 4 * E>>{tile});
}

// Tiles are squares, whose rows fill whole lines of memory. In them a pixel of P bytes takes tilePixel<P>.
template <int P> constexpr int tilePixel = std::bit_ceil(static_cast<unsigned>(P));
template <int P> constexpr ptrdiff_t tileSide = std::max(16, 64 / tilePixel<P>);

}  // namespace

// In tiles, which are put together in the first cache, so that each line of memory is written once and whole.
template <int P>
void transposePixels(Source<Pixel<P>> source, Target<Pixel<P>> target, Size size) {
  constexpr ptrdiff_t W = tilePixel<P>, T = tileSide<P>, N = 16 / W;
  alignas(64) uint8_t rows[T * T * W], columns[T * T * W];
  // Large images don't go through the caches, where the lines of a tile are lines of memory. That pays long before they
  // exceed the largest cache: the rows of a tile lie far apart and crowd into a few of its sets.
  const bool stream = size.width * size.height * P > 4 << 20 &&
                      (reinterpret_cast<uintptr_t>(target.data) | target.step) % 64 == 0;

  // The sizes of whole tiles are constants, for the compiler's sake.
  using Whole = std::integral_constant<ptrdiff_t, T>;
  const auto tile = [&](ptrdiff_t x, ptrdiff_t y, auto width, auto height) {
    constexpr bool whole = std::is_same_v<decltype(width), Whole>;
    const uint8_t* from = source.row(y) + x * P;
    ptrdiff_t step = source.step;
    if (stream)  // have the next tile fetched
      for (ptrdiff_t i = T; i < 2 * T; ++i)
        for (ptrdiff_t k = 0; k < T * P; k += 64) _mm_prefetch(from + i * step + k, _MM_HINT_T0);
    if (!whole || P % 3 == 0) {
      for (ptrdiff_t i = 0; i < height; ++i) copyIn<P>(width, from + i * step, rows + i * T * W);
      from = rows;
      step = T * W;
    }
    for (ptrdiff_t i = 0; i < height; i += N)
      for (ptrdiff_t k = 0; k < width; k += N)
        transposeBlock<W>(from + i * step + k * W, step, columns + (k * T + i) * W, T * W);
    for (ptrdiff_t k = 0; k < width; ++k) {
      uint8_t* to = target.row(x + k) + y * P;
      if (whole && P % 3 != 0 && stream)
        for (ptrdiff_t i = 0; i < T * W; i += 16) storePastCaches(to + i, load<u8x16>(columns + k * T * W + i));
      else copyOut<P>(height, columns + k * T * W, to);
    }
  };
  // The tiles of a square come together: the pages that they write are few enough to be found quickly. They follow each
  // other down the source, so that the lines of the target's rows are written in order.
  constexpr ptrdiff_t square = 1024 / W;
  for (ptrdiff_t top = 0; top < size.height; top += square)
    for (ptrdiff_t left = 0; left < size.width; left += square)
      for (ptrdiff_t x = left; x < std::min(left + square, size.width); x += T)
        for (ptrdiff_t y = top; y < std::min(top + square, size.height); y += T) {
          const ptrdiff_t width = std::min(T, size.width - x), height = std::min(T, size.height - y);
          if (width == T && height == T) tile(x, y, Whole(), Whole());
          else tile(x, y, width, height);
        }
  if (stream) _mm_sfence();
}

template void transposePixels<1>(Source<Pixel<1>>, Target<Pixel<1>>, Size);
template void transposePixels<2>(Source<Pixel<2>>, Target<Pixel<2>>, Size);
template void transposePixels<4>(Source<Pixel<4>>, Target<Pixel<4>>, Size);

namespace {

template <int P>
kuvStatus transposeInPlace(void* pSrcDst, ptrdiff_t step, Size roiSize) {
  const bool square = roiSize.width == roiSize.height;
  if (kuvStatus error = firstError(pointers(pSrcDst), size(roiSize), require(square, kuvStatusBadSize))) return error;
  // Tiles across the diagonal from each other change places; those on it stay.
  constexpr ptrdiff_t T = 2 * tileSide<P>;
  uint8_t kept[T * T * P];
  const Source<Pixel<P>> source(pSrcDst, step);
  const Target<Pixel<P>> target(pSrcDst, step);
  for (ptrdiff_t y = 0; y < roiSize.height; y += T)
    for (ptrdiff_t x = y; x < roiSize.width; x += T) {
      const ptrdiff_t width = std::min(T, roiSize.width - x), height = std::min(T, roiSize.height - y);
      uint8_t *right = target.row(y) + x * P, *below = target.row(x) + y * P;
      transposePixels<P>({right, step}, {kept, height * P}, {width, height});
      if (x != y) transposePixels<P>({below, step}, {right, step}, {height, width});
      for (ptrdiff_t i = 0; i < width; ++i) std::memcpy(below + i * step, kept + i * height * P, height * P);
    }
  return kuvStatusOk;
}

template <int P>
kuvStatus transpose(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (pSrc == pDst && srcStep == dstStep) return transposeInPlace<P>(pDst, dstStep, roiSize);
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  transposePixels<P>({pSrc, srcStep}, {pDst, dstStep}, roiSize);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_TRANSPOSE(T, LAYOUT)                                                                                 \
  kuvStatus kuviTranspose_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,   \
                                            kuviSize roiSize) {                                                   \
    return transpose<sizeof(px_##T) * LAYOUT::channels>(pSrc, srcStep, pDst, dstStep, roiSize);                   \
  }
#define KUVI_TRANSPOSE_IN_PLACE(T, LAYOUT)                                                                        \
  kuvStatus kuviTranspose_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {             \
    return transposeInPlace<sizeof(px_##T) * LAYOUT::channels>(pSrcDst, srcDstStep, roiSize);                     \
  }
#define KUVI_TRANSPOSES(T)                                                                                        \
  KUVI_TRANSPOSE(T, C1) KUVI_TRANSPOSE(T, C3) KUVI_TRANSPOSE(T, C4)                                               \
  KUVI_TRANSPOSE_IN_PLACE(T, C1) KUVI_TRANSPOSE_IN_PLACE(T, C3) KUVI_TRANSPOSE_IN_PLACE(T, C4)

KUVI_TRANSPOSES(8u)
KUVI_TRANSPOSES(16u)
KUVI_TRANSPOSES(16s)
KUVI_TRANSPOSES(32s)
KUVI_TRANSPOSES(32f)
KUVI_TRANSPOSE(32fc, C1)
