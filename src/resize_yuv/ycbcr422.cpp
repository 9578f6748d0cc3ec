// A region of a YCbCr 4:2:2 image, resized in one call without a specification. The region only fixes the mapping: taps
// read any pixel of the image.
#include "frame/float_control.h"
#include "resize_yuv/checks.h"
#include "resize_yuv/pairs.h"

namespace kuvi::resize {
namespace {

// Taps on each side of a sample point, or -1 for an interpolation that is not offered.
int halfLenOf(kuviInterpolation interpolation) {
  switch (interpolation) {
    case kuvInterpNearest: return 0;
    case kuvInterpLinear: return 1;
    case kuvInterpCubicLagrange:
    case kuvInterpCubic: return 2;
    case kuvInterpLanczos: return 3;
    default: return -1;
  }
}

kuvStatus offered(kuviInterpolation code) { return halfLenOf(code) < 0 ? kuvStatusBadInterpolation : kuvStatusOk; }

kuvStatus holdsPair(Size s) { return size({s.width / 2, s.height}); }

template <class... Number>
kuvStatus oddWarning(Number... n) {
  return ((n % 2 != 0) || ...) ? kuvStatusOddSize : kuvStatusOk;
}

// The interface's formula.
ptrdiff_t bufferBytes(Size dst, int halfLen) {
  const ptrdiff_t pixels = even(dst.width), taps = 2 * halfLen;
  const ptrdiff_t table = 4 * (roundedUp(pixels, 16) + roundedUp(pixels / 2, 16) + roundedUp(dst.height, 16));
  // So many lines of floats, each on 32 bytes.
  const auto lines = [](ptrdiff_t count, ptrdiff_t floats) { return 4 * (up32(count * floats) + 32 * (count - 1)); };
  if (halfLen == 0) return table + cacheLine;
  if (halfLen == 1) return 2 * table + lines(2, pixels) + 8 * up32(pixels) + cacheLine;
  return 2 * table + 2 * lines(taps, pixels) + 3 * lines(halfLen, pixels) + lines(taps, dst.height) + cacheLine;
}

// The pairs and rows that are rounded in the caller's mode. It keeps as many pairs away from each side as there are
// pixels or pairs with taps beyond it; pixels count only in their own half, and for linear pairs don't count.
Rect interiorOf(const PairResize& job, int halfLen) {
  const NearestScope scope;
  const auto before = [&](const Mapping& mapping, ptrdiff_t count) {
    ptrdiff_t n = 0;
    while (n < count && mapping.index(n) < halfLen - 1) ++n;
    return n;
  };
  const auto behind = [&](const Mapping& mapping, ptrdiff_t end, ptrdiff_t count, ptrdiff_t length) {
    ptrdiff_t n = 0;
    while (n < count && mapping.index(end - 1 - n) >= length - halfLen) ++n;
    return n;
  };
  const ptrdiff_t pairs = job.tile.width, rows = job.tile.height;
  ptrdiff_t left = before(job.luma, pairs), right = behind(job.luma, 2 * pairs, pairs, even(job.srcSize.width));
  if (halfLen > 1) {
    left = std::max(left, before(job.chroma, pairs));
    right = std::max(right, behind(job.chroma, pairs, pairs, job.srcSize.width / 2));
  }
  const ptrdiff_t top = before(job.rows, rows), bottom = behind(job.rows, rows, rows, job.srcSize.height);
  return {left, top, pairs - left - right, rows - top - bottom};
}

double ratioOf(ptrdiff_t a, ptrdiff_t b) { return static_cast<double>(a) / static_cast<double>(b); }

// Nearest takes the region as it is; the filters make its left edge and both widths even.
PairResize jobOf(Source<uint8_t> src, Size srcSize, Rect region, Target<uint8_t> dst, Size dstSize, bool nearest) {
  const NearestScope scope;
  const double across = nearest ? ratioOf(region.width, dstSize.width)
                                : ratioOf(even(region.width), even(dstSize.width));
  const auto mapping = nearest ? Mapping::ofNearest : Mapping::ofCentres;
  return {.src = src,
          .srcSize = srcSize,
          .dst = dst,
          .tile = {0, 0, dstSize.width / 2, dstSize.height},
          .luma = mapping(across, nearest ? region.x : even(region.x)),
          .chroma = mapping(across, region.x >> 1),
          .rows = mapping(ratioOf(region.height, dstSize.height), region.y)};
}

void resizeRegion(const PairResize& job, kuviInterpolation interpolation) {
  if (interpolation == kuvInterpNearest) return pickNearestPairs(job);
  // Linear neither traps on an underflow nor leaves its flag.
  const uint32_t quiet = interpolation == kuvInterpLinear ? underflowMask | underflowFlag : 0;
  const FloatControl scope(underflowMask, quiet & underflowMask, quiet);
  filterPairs(job, interpolation, interiorOf(job, halfLenOf(interpolation)));
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

kuvStatus kuviResizeYCbCr422GetBufSize(kuviRect srcRoi, kuviSize dstSize, int32_t interpolation, int32_t* pBufSize) {
  if (kuvStatus error = firstError(holdsPair({srcRoi.width, srcRoi.height}), holdsPair(dstSize), offered(interpolation),
                                   pointers(pBufSize)))
    return error;
  return firstError(report(bufferBytes(dstSize, halfLenOf(interpolation)), pBufSize),
                    oddWarning(srcRoi.x, srcRoi.width, dstSize.width));
}

kuvStatus kuviResizeYCbCr422_8u_C2R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
                                    uint8_t* pDst, int32_t dstStep, kuviSize dstSize, int32_t interpolation,
                                    uint8_t* pBuffer) {
  Rect region{srcRoi.x, srcRoi.y, srcRoi.width, srcRoi.height};
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pBuffer), holdsPair(srcSize), holdsPair(region.size()),
                                   holdsPair(dstSize), offered(interpolation)))
    return error;
  if (region.x >= srcSize.width || region.y >= srcSize.height || region.x + region.width <= 0 ||
      region.y + region.height <= 0)
    return kuvStatusNoIntersection;
  region.width = std::min(region.width, srcSize.width - region.x);
  region.height = std::min(region.height, srcSize.height - region.y);
  const bool nearest = interpolation == kuvInterpNearest;
  resizeRegion(jobOf({pSrc, srcStep}, srcSize, region, {pDst, dstStep}, dstSize, nearest), interpolation);
  return oddWarning(region.x, srcSize.width, region.width, dstSize.width);
}
