// Sums of a run of pixels along a row or down a column: exact, and converted to floats once.
#include "box/columns.h"
#include "box/slide.h"
#include "frame/block.h"
#include "frame/bordered.h"
#include "kuvi/box.h"

namespace kuvi::box {
namespace {

// Treats the line as a mask of maskSize by 1 with its anchor at height 0, so the checks for
// two-dimensional masks serve rows and columns alike.
kuvStatus maskAndAnchor(int32_t maskSize, int32_t anchor) {
  return firstError(maskSides({maskSize, 1}), anchorInside({anchor, 0}, {maskSize, 1}));
}

template <class T, class L>
kuvStatus sumAlongRows(Source<T, L> src, Target<float, L> dst, Size roi, int32_t maskSize, int32_t anchor) {
  // Only 16u reports a refused size as an error, after the pointers and before the mask. The other
  // types leave it out of the checks and return kuvStatusOk for it below, though a bad pointer,
  // mask or anchor still comes first.
  const kuvStatus empty = size(roi), refusedSize = std::is_same_v<T, uint16_t> ? empty : kuvStatusOk;
  if (kuvStatus error = firstError(pointers(src.data, dst.data), refusedSize, maskAndAnchor(maskSize, anchor)))
    return error;
  if (empty) return kuvStatusOk;

  const auto slide = fits32Bits<T>(maskSize) ? slideIn32Bits<T, L, Sum<float>> : slideIn64Bits<T, L, Sum<float>>;
  // The window of a result begins `anchor` pixels to its left. No border is made here, so the
  // source row must be readable that far before the region and maskSize - 1 - anchor pixels past
  // it.
  const ptrdiff_t bytesBefore = L::elements(anchor) * sizeof(T);
  for (ptrdiff_t y = 0; y < roi.height; ++y) slide(src.row(y) - bytesBefore, roi.width, maskSize, {}, dst.row(y));
  return kuvStatusOk;
}

// One row of results. `columns` holds all rows under the mask but the lowest, which is `entering`.
// The rows that come next are asked for on the way: beyond the caches that saves a fifth of the time.
template <class T, class Column>
void sumOneRow(Column* __restrict columns, ptrdiff_t n, Source<T> entering, const uint8_t* leaving,
               Target<float> results) {
  // With a mask of 3 over the values 5, 7, 9, 4, a column holds 12 on entry. Adding 9 gives the
  // result 21, taking 5 away leaves 16, and the next row makes 20 of it.
  const auto sum = [columns, leaving, in = entering.data, out = results.data](ptrdiff_t from, ptrdiff_t count) {
    for (ptrdiff_t i = from; i < from + count; ++i) {
      const Column all = columns[i] + load<T>(in + i * sizeof(T));
      columns[i] = all - load<T>(leaving + i * sizeof(T));
      // The column itself stays an integer, so what a large sum loses as a float is not carried
      // into later rows.
      store(out + i * sizeof(float), static_cast<float>(all));
    }
  };
  // 32 results fill 128 bytes but their source elements at most 64, hence two prefetches for the
  // results and one for the source. Near the last rows these addresses may lie past the image,
  // which a prefetch tolerates.
  constexpr ptrdiff_t piece = 32;
  ptrdiff_t i = 0;
  for (; i + piece <= n; i += piece) {
    __builtin_prefetch(entering.row(2) + i * sizeof(T));
    __builtin_prefetch(results.row(1) + i * sizeof(float));
    __builtin_prefetch(results.row(1) + i * sizeof(float) + cacheLine);
    sum(i, piece);
  }
  sum(i, n - i);
}

// `elements` counts a row's elements as its width. With no work buffer, the sums of one strip lie on the stack.
template <class T, class Column>
void sumStrips(Source<T> windows, Target<float> dst, Size elements, ptrdiff_t maskSize) {
  // The stack use is 24 KB however wide the region is: 12288 sums of 16 bits, 6144 of 32 or 3072
  // of 64.
  constexpr ptrdiff_t strip = 24 * 1024 / sizeof(Column);
  alignas(16) Column columns[strip];
  for (ptrdiff_t begin = 0; begin < elements.width; begin += strip) {
    const ptrdiff_t n = std::min(strip, elements.width - begin);
    const auto row = [&](ptrdiff_t j) { return windows.row(j) + begin * sizeof(T); };
    // One row fewer than the mask, since sumOneRow adds the lowest itself. A mask of 1 starts from
    // zeros.
    startColumns<T>(columns, n, maskSize - 1, row);
    for (ptrdiff_t y = 0; y < elements.height; ++y)
      sumOneRow<T>(columns, n, {row(y + maskSize - 1), windows.step}, row(y),
                   {dst.row(y) + begin * sizeof(float), dst.step});
  }
}

template <class T, class L>
kuvStatus sumDownColumns(Source<T, L> src, Target<float, L> dst, Size roi, int32_t maskSize, int32_t anchor) {
  // Only the 16-bit forms of three channels report a refused size, and they do so before looking
  // at the pointers.
  const kuvStatus empty = size(roi), refusedSize = sizeof(T) == 2 && L::channels == 3 ? empty : kuvStatusOk;
  if (kuvStatus error = firstError(refusedSize, pointers(src.data, dst.data), maskAndAnchor(maskSize, anchor)))
    return error;
  if (empty) return kuvStatusOk;

  auto* sum = fits32Bits<T>(maskSize) ? sumStrips<T, int32_t> : sumStrips<T, int64_t>;
  // 65535 / 255 = 257 rows of the largest byte just fit 16 bits; 258 would reach 65790 and wrap.
  if constexpr (sizeof(T) == 1)
    if (maskSize <= UINT16_MAX / UINT8_MAX) sum = sumStrips<T, uint16_t>;
  // Starting `anchor` rows up puts the top of the first window at row 0 of `windows`.
  sum({src.row(-anchor), src.step}, {dst.data, dst.step}, {L::elements(roi.width), roi.height}, maskSize);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::box

using namespace kuvi;

#define KUVI_LINE_SUMS(T, LAYOUT)                                                                                    \
  kuvStatus kuviSumWindowRow_##T##32f_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, \
                                                  kuviSize roiSize, int32_t maskSize, int32_t anchor) {              \
    return box::sumAlongRows<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, anchor);           \
  }                                                                                                                  \
  kuvStatus kuviSumWindowColumn_##T##32f_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, float* pDst,               \
                                                     int32_t dstStep, kuviSize roiSize, int32_t maskSize,            \
                                                     int32_t anchor) {                                               \
    return box::sumDownColumns<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, anchor);         \
  }

// clang-format off
KUVI_LINE_SUMS(8u, C1)   KUVI_LINE_SUMS(8u, C3)   KUVI_LINE_SUMS(8u, C4)
KUVI_LINE_SUMS(16u, C1)  KUVI_LINE_SUMS(16u, C3)  KUVI_LINE_SUMS(16u, C4)
KUVI_LINE_SUMS(16s, C1)  KUVI_LINE_SUMS(16s, C3)  KUVI_LINE_SUMS(16s, C4)
// clang-format on
#undef KUVI_LINE_SUMS
