// Histograms of oriented gradients: the call, and how each pixel's gradient becomes a vote for two bins.
#include "hog/hog.h"

#include <functional>
#include <numbers>

#include "frame/elements.h"
#include "frame/map.h"
#include "frame/runs.h"
#include "gradient/strongest_channel.h"

namespace kuvi {
namespace {

// The angle of (gx, gy) from 0 to 2 pi, to about 0.005. Descriptors depend on this very formula.
f32x4 orientation(f32x4 gx, f32x4 gy) {
  constexpr float tiny = 0x1p-52f, bend = 0.28f;
  const auto halfTurns = [](double n) { return splat<f32x4>(n * std::numbers::pi); };
  const f32x4 xx = gx * gx, yy = gy * gy;
  const i32x4 flat = xx >= yy, downwards = gy >= 0;
  const f32x4 fromAxis = gx * gy / (flat ? xx + tiny + yy * bend : xx * bend + tiny + yy);
  const f32x4 horizontal = gx < 0 ? halfTurns(1) : downwards ? halfTurns(0) : halfTurns(2);
  const f32x4 vertical = downwards ? halfTurns(0.5) : halfTurns(1.5);
  return flat ? fromAxis + horizontal : vertical - fromAxis;
}

// The votes of n pixels from `first` on, and of up to three more. Bins are centred at halves; opposite directions fall
// into the same bin.
void vote(ptrdiff_t n, const uint8_t* gxRow, const uint8_t* gyRow, int32_t nbins, const Votes votes, ptrdiff_t first) {
  const auto binsPerRadian = static_cast<float>(nbins / std::numbers::pi);
  const i32x4 bins = splat<i32x4>(nbins);
  for (ptrdiff_t i = 0; i < n; i += 4) {
    const f32x4 gx = load<f32x4>(gxRow + i * sizeof(float)), gy = load<f32x4>(gyRow + i * sizeof(float));
    const f32x4 length = sqrt(squaredLength(gx, gy));
    const f32x4 position = orientation(gx, gy) * binsPerRadian - 0.5f;
    const f32x4 below = (f32x4)_mm_floor_ps((__m128)position), fraction = position - below;
    // Only a gradient that is not finite, or overflows, meets these limits.
    const i32x4 whole = min(max(truncate(below), splat<i32x4>(-1)), 2 * bins - 1);
    const i32x4 bin = whole + ((whole < 0) & bins) - ((whole >= bins) & bins);

    const f32x4 firstShare = (1 - fraction) * length, nextShare = length * fraction;
    const u8x16 binBytes = rearrange<1>(as<u8x16>(bin), [](int k) { return k < 4 ? 4 * k : -1; });
    std::memcpy(votes.firstShares + first + i, &firstShare, sizeof firstShare);
    std::memcpy(votes.nextShares + first + i, &nextShare, sizeof nextShare);
    std::memcpy(votes.firstBins + first + i, &binBytes, 4);
  }
}

// n differences a - b, as floats.
template <class T>
void subtract(ptrdiff_t n, const uint8_t* a, const uint8_t* b, uint8_t* dst) {
  const auto difference = [](auto x, auto y) { return floats(x) - floats(y); };
  mapRow<16>(n, difference, RowWriter<float, C1>{dst}, RowReader<T>{a}, RowReader<T>{b});
}

// A pixel's four neighbours are taken as three runs, so that no pixel beyond a corner is read.
template <class T, int C>
[[gnu::noinline]] void collectVotes(const BorderedSource& source, int32_t nbins, const Votes& votes) {
  constexpr ptrdiff_t longest = 256, pixelBytes = C * sizeof(T);
  uint8_t copies[2][(longest + 2) * pixelBytes];
  alignas(16) uint8_t gx[longest * C * sizeof(float)] = {}, gy[sizeof gx] = {};
  for (ptrdiff_t y = 0; y < votes.size.height; ++y) {
    eachPiece(votes.size.width, longest, [&](ptrdiff_t x, ptrdiff_t n) {
      const uint8_t* const left = runOf(source, x - 1, y, n + 2, copies[0]);
      subtract<T>(n * C, left + 2 * pixelBytes, left, gx);
      subtract<T>(n * C, runOf(source, x, y + 1, n, copies[0]), runOf(source, x, y - 1, n, copies[1]), gy);
      if constexpr (C == 3) keepStrongestChannel<float>(n, gx, gy);
      vote(n, gx, gy, nbins, votes, y * votes.size.width + x);
    });
  }
}

// The pixels that whole blocks cover.
Size trimmed(Size size, const HOGConfig& config) {
  return {size.width - (size.width - config.blockSize) % config.blockStride,
          size.height - (size.height - config.blockSize) % config.blockStride};
}

// Nine of the buffer's twelve bytes a pixel, and the room that `vote` needs behind each array. A region has 16 pixels
// at least.
Votes carveVotes(Size size, Carver& carver) {
  const ptrdiff_t count = size.width * size.height + 3;
  return {size, carver.array<float>(count), carver.array<float>(count), carver.bytes(count)};
}

template <class L, class T>
kuvStatus hog(const T* pSrc, ptrdiff_t srcStep, Size roiSize, const kuviPoint* pLocations, int32_t nLocations,
              float* pDst, const HOGSpec* pSpec, kuviBorderType borderType, const T* pBorderValue, uint8_t* pBuffer) {
  if (kuvStatus error = pointers(pSpec, pSrc, pDst, pBuffer, pBorderValue)) return error;
  const HOGHeader header = HOGHeader::of(pSpec);
  if (kuvStatus error = firstError(header.filled(), steps(srcStep), stepsAligned<T>(srcStep),
                                   header.windowFits(roiSize), nLocations < 1 ? kuvStatusBadArgument : kuvStatusOk,
                                   nLocations > 1 ? pointers(pLocations) : kuvStatusOk, borderWithMirror(borderType)))
    return error;

  Carver carver(pBuffer);
  const Votes votes = carveVotes(trimmed(roiSize, header.config), carver);
  const BorderedSource source(Source<T, L>(pSrc, srcStep), votes.size, Reach::around(1), borderType, pBorderValue);
  collectVotes<T, L::channels>(source, header.config.nbins, votes);

  const kuviPoint origin = {0, 0};
  describeWindows(pSpec, votes, std::span(pLocations ? pLocations : &origin, nLocations),
                  std::span(pBuffer, hogBufferBytes(roiSize).value()).subspan(carver.used()),
                  reinterpret_cast<uint8_t*>(pDst));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_HOG(NAME, T, LAYOUT, VALUE, POINTER)                                                                    \
  kuvStatus kuviHOG_##NAME##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,                      \
                                         const kuviPoint* pLocations, int32_t nLocations, float* pDst,               \
                                         const HOGSpec* pSpec, kuviBorderType borderType, VALUE, uint8_t* pBuffer) { \
    return hog<LAYOUT>(pSrc, srcStep, roiSize, pLocations, nLocations, pDst, pSpec, borderType, POINTER, pBuffer);   \
  }
#define KUVI_HOGS(NAME, T)                                \
  KUVI_HOG(NAME, T, C1, px_##T borderValue, &borderValue) \
  KUVI_HOG(NAME, T, C3, const px_##T pBorderValue[3], pBorderValue)
KUVI_HOGS(8u32f, 8u)
KUVI_HOGS(16u32f, 16u)
KUVI_HOGS(16s32f, 16s)
KUVI_HOGS(32f, 32f)
#undef KUVI_HOGS
#undef KUVI_HOG
