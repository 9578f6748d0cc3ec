// The extremes of every block of an image.
#include "core/array.h"
#include "kuvi/extrema.h"
#include "stats/extrema.h"

namespace kuvi {
namespace {

// One extreme of every block, written to `blocks` if there is such an image. First the rows of a block row fold into one,
// a piece at a time; then its elements fold into blocks. Answers the extreme of the whole image.
template <class Kind, class T>
T foldBlocks(const Source<T>& image, Size size, Size block, const Target<T>& blocks) {
  // 4 KB of stack serve any width: 4096 bytes, 2048 16-bit values or 1024 floats at a time.
  constexpr ptrdiff_t piece = 4096 / sizeof(T);
  alignas(16) T columns[piece];
  // The running value has to stay the first argument: that order decides what a NaN does, and
  // betterOf below follows the same rule.
  const auto fold = [](auto running, auto value) { return Kind::better(running, value); };
  // A real pixel is the start, so no worst value is needed. The caller has checked that the image
  // isn't empty.
  T all = load<T>(image.data);
  for (ptrdiff_t top = 0; top < size.height; top += block.height) {
    uint8_t* out = blocks.data ? blocks.row(top / block.height) : nullptr;
    // Declared outside the loop over pieces, because a block may begin in one piece and end in a
    // later one.
    T best{};
    for (ptrdiff_t left = 0; left < size.width; left += piece) {
      const ptrdiff_t n = std::min(piece, size.width - left);
      std::memcpy(columns, image.row(top) + left * sizeof(T), n * sizeof(T));
      // The last block row may be shorter: with 10 rows and blocks of 4, it folds rows 8 and 9
      // only.
      for (ptrdiff_t y = top + 1; y < std::min(top + block.height, size.height); ++y)
        mapArray(columns, n, fold, columns, reinterpret_cast<const T*>(image.row(y) + left * sizeof(T)));
      for (ptrdiff_t x = left; x < left + n;) {
        // With bytes, width 5000 and blocks of 3000, block 1 starts at x = 3000 and ends at 5000,
        // cut off by the image.
        const ptrdiff_t j = x / block.width, end = std::min((j + 1) * block.width, size.width);
        // Only a block's first column restarts `best`. In the example, the second piece enters
        // block 1 at x = 4096 and carries on.
        if (x == j * block.width) best = columns[x - left];
        for (; x < std::min(end, left + n); ++x) best = Kind::betterOf(best, columns[x - left]);
        // The piece ran out before the block did, so nothing is stored yet.
        if (x < end) break;
        if (out) store(out + j * sizeof(T), best);
        all = Kind::betterOf(all, best);
      }
    }
  }
  return all;
}

template <class T>
kuvStatus blockExtremes(const T* pSrc, ptrdiff_t srcStep, Size srcSize, T* pDstMin, ptrdiff_t dstMinStep, T* pDstMax,
                        ptrdiff_t dstMaxStep, Size blockSize, T* pGlobalMin, T* pGlobalMax) {
  // One of the two block images is enough, and the global results are optional.
  if (pSrc == nullptr || (pDstMin == nullptr && pDstMax == nullptr)) return kuvStatusNullPointer;
  // This has to precede the division by the block width below.
  if (kuvStatus error = firstError(size(srcSize), size(blockSize))) return error;
  constexpr ptrdiff_t bytes = sizeof(T);
  // Rounded up, so that a partial block counts: width 10 in blocks of 4 gives 9 / 4 + 1 = 3.
  const ptrdiff_t row = ((srcSize.width - 1) / blockSize.width + 1) * bytes;
  if (srcStep < srcSize.width * bytes || (pDstMin && dstMinStep < row) || (pDstMax && dstMaxStep < row))
    return kuvStatusBadStep;

  const Source<T> image(pSrc, srcStep);
  // A null pDstMin still gets a walk if the global minimum is wanted; foldBlocks then stores no
  // blocks.
  if (pDstMin || pGlobalMin) {
    const T lowest = foldBlocks<Smallest>(image, srcSize, blockSize, Target<T>(pDstMin, dstMinStep));
    if (pGlobalMin) *pGlobalMin = lowest;
  }
  if (pDstMax || pGlobalMax) {
    const T highest = foldBlocks<Largest>(image, srcSize, blockSize, Target<T>(pDstMax, dstMaxStep));
    if (pGlobalMax) *pGlobalMax = highest;
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// T is the suffix of a type name, pasted into the function's name and into px_, not a type itself.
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
