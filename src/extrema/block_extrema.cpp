// The extremes of every block of an image.
#include "kuvi/extrema.h"
#include "stats/extrema.h"
#include "vecmath/array.h"

namespace kuvi {
namespace {

// The extreme of n elements. The register that holds the last one is read as a whole.
template <class Kind, class T>
T extremeOf(const T* elements, ptrdiff_t n) {
  if (n < 4) {  // the first of equal ones, as from a register
    T best = elements[0];
    for (ptrdiff_t k = 1; k < n; ++k) best = Kind::betterOf(elements[k], best);
    return best;
  }
  const uint8_t* p = reinterpret_cast<const uint8_t*>(elements);
  const u8x16 places{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
  ptrdiff_t bytes = n * sizeof(T);
  Vec<T> best = splat<Vec<T>>(*elements);
  for (; bytes > 16; bytes -= 16, p += 16) best = Kind::better(best, load<Vec<T>>(p));
  const u8x16 inside = as<u8x16>(places < static_cast<uint8_t>(bytes));
  return bestLanes<Kind>(select(inside, Kind::better(best, load<Vec<T>>(p)), best))[0];
}

// One extreme of every block in a row of blocks, folded into `all` and written to `out`, which may be null. First the
// rows fold into one, a piece at a time; then its elements fold into blocks.
template <class Kind, class T>
void foldBlocks(const Source<T>& rows, Size size, ptrdiff_t blockWidth, uint8_t* out, T& all) {
  constexpr ptrdiff_t piece = 4096 / sizeof(T);
  alignas(16) T columns[piece + 16 / sizeof(T)];
  const auto fold = [](auto running, auto... values) {
    ((running = Kind::better(running, values)), ...);
    return running;
  };
  T extreme = all;
  const auto finish = [&](T ofBlock) {
    if (out) store(out, ofBlock), out += sizeof(T);
    extreme = Kind::betterOf(extreme, ofBlock);
  };
  T best{};
  ptrdiff_t begin = 0;  // of the block that `best` belongs to
  for (ptrdiff_t left = 0; left < size.width; left += piece) {
    const ptrdiff_t n = std::min(piece, size.width - left), right = left + n;
    const auto row = [&](ptrdiff_t y) { return reinterpret_cast<const T*>(rows.row(y) + left * sizeof(T)); };
    std::memcpy(columns, row(0), n * sizeof(T));
    ptrdiff_t y = 1;
    for (; y + 3 <= size.height; y += 3) mapArray(columns, n, fold, columns, row(y), row(y + 1), row(y + 2));
    for (; y < size.height; ++y) mapArray(columns, n, fold, columns, row(y));
    for (ptrdiff_t x = left; x < right;) {
      // Whole blocks, and then a part of one.
      for (; x == begin && x + blockWidth <= right; x = begin += blockWidth)
        finish(extremeOf<Kind>(columns + (x - left), blockWidth));
      if (x == right) break;
      const ptrdiff_t end = std::min(begin + blockWidth, size.width), stop = std::min(end, right);
      const T part = extremeOf<Kind>(columns + (x - left), stop - x);
      best = x == begin ? part : Kind::betterOf(best, part);
      x = stop;
      if (x == end) finish(best), begin = end;
    }
  }
  all = extreme;
}

template <class T>
kuvStatus blockExtremes(const T* pSrc, ptrdiff_t srcStep, Size srcSize, T* pDstMin, ptrdiff_t dstMinStep, T* pDstMax,
                        ptrdiff_t dstMaxStep, Size blockSize, T* pGlobalMin, T* pGlobalMax) {
  if (pSrc == nullptr || (pDstMin == nullptr && pDstMax == nullptr)) return kuvStatusNullPointer;
  if (kuvStatus error = firstError(size(srcSize), size(blockSize))) return error;
  constexpr ptrdiff_t bytes = sizeof(T);
  const ptrdiff_t row = ((srcSize.width - 1) / blockSize.width + 1) * bytes;
  if (srcStep < srcSize.width * bytes || (pDstMin && dstMinStep < row) || (pDstMax && dstMaxStep < row))
    return kuvStatusBadStep;

  const Source<T> image(pSrc, srcStep);
  const Target<T> lows(pDstMin, dstMinStep), highs(pDstMax, dstMaxStep);
  T lowest = load<T>(image.data), highest = lowest;
  for (ptrdiff_t top = 0, i = 0; top < srcSize.height; top += blockSize.height, ++i) {
    const Source<T> rows(image.row(top), srcStep);
    const Size size(srcSize.width, std::min(blockSize.height, srcSize.height - top));
    if (pDstMin || pGlobalMin)
      foldBlocks<Smallest>(rows, size, blockSize.width, pDstMin ? lows.row(i) : nullptr, lowest);
    if (pDstMax || pGlobalMax)
      foldBlocks<Largest>(rows, size, blockSize.width, pDstMax ? highs.row(i) : nullptr, highest);
  }
  if (pGlobalMin) *pGlobalMin = lowest;
  if (pGlobalMax) *pGlobalMax = highest;
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_BLOCKS(T)                                                                                            \
  kuvStatus kuviBlockMinMax_##T##_C1R(const px_##T* pSrc, int32_t srcStep, kuviSize srcSize, px_##T* pDstMin,     \
                                      int32_t dstMinStep, px_##T* pDstMax, int32_t dstMaxStep,                    \
                                      kuviSize blockSize, px_##T* pGlobalMin, px_##T* pGlobalMax) {               \
    return blockExtremes(pSrc, srcStep, srcSize, pDstMin, dstMinStep, pDstMax, dstMaxStep, blockSize, pGlobalMin, \
                         pGlobalMax);                                                                             \
  }
KUVI_BLOCKS(8u)
KUVI_BLOCKS(16u)
KUVI_BLOCKS(16s)
KUVI_BLOCKS(32f)
