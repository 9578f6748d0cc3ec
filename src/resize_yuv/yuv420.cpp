// Frames of 4:2:0: a plane of luma, and one of half the width and height with two interleaved channels of chroma. Both
// have the same ratio, so one specification serves them, and each is resized as an image of its own.
#include "resize/accurate.h"
#include "resize/source_region.h"
#include "resize_super/tile.h"
#include "resize_yuv/checks.h"

namespace kuvi::resize {
namespace {

constexpr FrameFormat format{0x4B61738A, 2};

// The public type only names the caller's memory; the ResizeSpec in it is reached through specIn,
// when building as when reading.
const ResizeSpec* blockOf(const ResizeYUV420Spec* pSpec) { return reinterpret_cast<const ResizeSpec*>(pSpec); }
ResizeSpec* blockOf(ResizeYUV420Spec* pSpec) { return reinterpret_cast<ResizeSpec*>(pSpec); }

Size evenSides(Size s) { return {even(s.width), even(s.height)}; }

// --- Sizes: the interface's formulas.

ptrdiff_t tableBytes(ptrdiff_t srcLen, ptrdiff_t dstLen, kuviInterpolation interpolation) {
  // The size query isn't told the number of lobes, so it allows for the six taps of three lobes.
  // 100 positions take 793 / 32 * 32 = 768 floats, or 3072 bytes.
  if (interpolation == kuvInterpLanczos) return 4 * ((6 * dstLen + 193) / 32 * 32);
  const ResizeAxisSpec axis = reducedAxis(srcLen, dstLen);
  const ptrdiff_t entries = axis.dstLenReduced * plainTaps(axis.srcLenReduced, axis.dstLenReduced);
  return 4 * (up32(entries) + entries);
}

ptrdiff_t lineBytes(const ResizeSpec& spec, ptrdiff_t width) {
  const ResizeAxisSpec& x = spec.axisX;
  // One line per tap and a gap of 32 floats between lines: two lobes give 4 lines and 3 gaps. The
  // luma width fits chroma too, which has half the pixels but two channels.
  if (spec.interpolation == kuvInterpLanczos) return 4 * (up32(2 * x.halfLen * width) + 32 * (2 * x.halfLen - 1));
  const ptrdiff_t columns = std::min<ptrdiff_t>(x.srcLenReduced * plainTaps(width, x.dstLenReduced), x.srcLen);
  // More than 2^31 bytes are all alike.
  return 8 * std::min(spec.axisY.dstLenReduced * (1 + up32(columns)), ptrdiff_t{1} << 31);
}

// --- Source regions.

// The source pixel behind the last that positions before `end` cover, or behind their last sample point.
ptrdiff_t sourceEnd(const ResizeSpec& spec, const ResizeAxisSpec& axis, ptrdiff_t end) {
  // `end` is exclusive and at least 1. Super-sampling rounds up, as a pixel covered in part
  // counts: at 3 source pixels to 2, an end of 3 gives (9 + 1) / 2 = 5, for 4.5.
  if (spec.interpolation == kuvInterpLanczos) return spec.index(axis, end - 1) + 1;
  return (end * axis.srcLenReduced + axis.dstLenReduced - 1) / axis.dstLenReduced;
}

// --- Calls.

struct Plane {
  Source<uint8_t> src;
  Target<uint8_t> dst;
  Rect tile;
};

struct Planes {
  Plane luma, chroma;
};

// Each source comes to stand at its own plane's source offset. The caller's is made even, which luma makes up for.
Planes planesOf(const ResizeSpec& spec, Source<uint8_t> srcY, Source<uint8_t> srcUV, Target<uint8_t> dstY,
                Target<uint8_t> dstUV, Position offset, Size size) {
  const Rect tile = cutTile(spec, offset, evenSides(size));
  // For an origin of (5, 3) the caller's luma stands at (4, 2), as kuviResizeYUV420GetSrcOffset
  // rounds down, so it goes on by one row and one byte. Chroma stays: half of (4, 2) is already
  // its own offset.
  const kuviPointL origin = sourceOffset(spec, offset);
  srcY.data = srcY.row(origin.y % 2) + origin.x % 2;
  // Offset and size are even by now, so the halves are exact.
  return {{srcY, dstY, tile}, {srcUV, dstUV, {tile.x / 2, tile.y / 2, tile.width / 2, tile.height / 2}}};
}

// Of the two planes, the one with C channels is also subsampled by C.
template <int C>
void lanczosPlane(const Plane& plane, kuviBorderType border, const ResizeSpec* pSpec, uint8_t* buffer) {
  const Tile tile({format.specId, plane.src.data, plane.src.step, plane.dst.data, plane.dst.step,
                   kuviPointL{plane.tile.x, plane.tile.y}, plane.tile.size(), border, pSpec, buffer},
                  C, C);
  // Initialization admits two or three lobes only, so anything but 2 means six taps.
  if (tile.spec.axisX.halfLen == 2) resizeInFloats<px_8u, C, 4>(tile, buffer);
  else resizeInFloats<px_8u, C, 6>(tile, buffer);
}

void superSamplePlane(const Plane& plane, int channels, const ResizeSpec& spec) {
  reducePlainTile(reductionOf(spec, plane.src, plane.dst, plane.tile, channels), plane.tile);
}

// Rounding can put one position more of the chroma at its far edge than of the luma. One count serves both planes.
void widenHighEdgeForChroma(const ResizeSpec& spec, ResizeAxisSpec& axis) {
  int32_t count = 0;
  // Chroma positions use the same ratio, but their source ends at srcLen / 2. For 20 chroma pixels
  // and 3 lobes the count begins at index 17, where the last of six taps, index + 3, would be
  // pixel 20.
  for (ptrdiff_t d = 0; d < axis.dstLen / 2; ++d) count += spec.index(axis, d) >= axis.srcLen / 2 - axis.halfLen;
  axis.highEdgeCount = std::max(axis.highEdgeCount, count);
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

kuvStatus kuviResizeYUV420GetSize(kuviSize srcSize, kuviSize dstSize, uint32_t code, int32_t antialiasing,
                                  int32_t* pSpecSize, int32_t* pInitBufSize) {
  const auto interpolation = static_cast<kuviInterpolation>(code);
  const bool lanczos = interpolation == kuvInterpLanczos;
  const kuvStatus outputs = pointers(pSpecSize, pInitBufSize);
  // Antialiasing is an error for Lanczos but only a warning for super-sampling, given at the end.
  const bool offered = interpolation == kuvInterpSuper || (lanczos && !antialiasing);
  // Lanczos is tested here with 8, which is 4 for each of two lobes. With three, initialization
  // tests with 12, so it can refuse a source that passed this query.
  if (kuvStatus error = firstError(format.checkSizeQuery(outputs, srcSize, dstSize, interpolation, offered),
                                   lanczos ? sourceHolds(srcSize, 8) : noEnlargement(srcSize, dstSize)))
    return error;
  const Size src = evenSides(srcSize), dst = evenSides(dstSize);
  const ptrdiff_t positions = 4 * paddedPositions(dst);
  const ptrdiff_t tables = tableBytes(src.width, dst.width, interpolation) +
                           tableBytes(src.height, dst.height, interpolation);
  if (kuvStatus error = reportWithSlack(fixedSpecBytes + positions + tables, pSpecSize)) return error;
  // The outcome needs no test: these bytes are part of the sum that has just fitted.
  reportWithSlack(lanczos ? positions : 0, pInitBufSize);
  return format.sizeQueryWarning(srcSize, dstSize, antialiasing);
}

kuvStatus kuviResizeYUV420LanczosInit(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes, ResizeYUV420Spec* pSpec,
                                      uint8_t* pInitBuf) {
  if (kuvStatus error = firstError(pointers(pSpec, pInitBuf), format.frameSizes(srcSize, dstSize),
                                   twoOrThreeLobes(numLobes), sourceHolds(srcSize, ptrdiff_t{4} * numLobes)))
    return error;
  buildSpec({0, kuvInterpLanczos, evenSides(srcSize), evenSides(dstSize), static_cast<int32_t>(numLobes)},
            blockOf(pSpec));
  ResizeSpec& spec = specIn(blockOf(pSpec));
  widenHighEdgeForChroma(spec, spec.axisX);
  widenHighEdgeForChroma(spec, spec.axisY);
  // Set last, once both axes are ready; the later queries and calls compare it before they use the
  // specification.
  spec.specId = format.specId;
  return format.frameWarning(srcSize, dstSize);
}

kuvStatus kuviResizeYUV420SuperInit(kuviSize srcSize, kuviSize dstSize, ResizeYUV420Spec* pSpec) {
  if (kuvStatus error = firstError(pointers(pSpec), format.frameSizes(srcSize, dstSize),
                                   noEnlargement(srcSize, dstSize)))
    return error;
  buildSuperSpec(format.specId, evenSides(srcSize), evenSides(dstSize), blockOf(pSpec));
  return format.frameWarning(srcSize, dstSize);
}

kuvStatus kuviResizeYUV420GetBufferSize(const ResizeYUV420Spec* pSpec, kuviSize dstSize, int32_t* pBufSize) {
  if (kuvStatus error = format.checkBufferQuery(blockOf(pSpec), dstSize, pBufSize)) return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  // The tile's place isn't known here, so it is cut as if it began at the origin. A tile larger
  // than the destination needs no more than the destination does.
  const Size tile = cutTile(spec, kuviPoint{0, 0}, evenSides(dstSize)).size();
  return firstError(reportWithSlack(4 * paddedPositions(tile) + lineBytes(spec, tile.width), pBufSize),
                    format.tileWarning(spec, dstSize));
}

kuvStatus kuviResizeYUV420GetBorderSize(const ResizeYUV420Spec* pSpec, kuviBorderSize* pBorderSize) {
  if (kuvStatus error = format.checkSpec(blockOf(pSpec), pointers(pBorderSize))) return error;
  // One number of lobes builds both axes, so the horizontal one answers for all four sides.
  const uint32_t lobes = specIn(blockOf(pSpec)).axisX.halfLen;
  *pBorderSize = {lobes, lobes, lobes, lobes};
  return kuvStatusOk;
}

kuvStatus kuviResizeYUV420GetSrcOffset(const ResizeYUV420Spec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset) {
  // An offset that is odd in either direction gives kuvStatusOddOffset, and nothing is written.
  if (kuvStatus error = format.checkPlace(blockOf(pSpec), pointers(pSrcOffset), dstOffset)) return error;
  // Rounded down to a whole cell, 5 to 4, so that one offset fits both planes; planesOf adds the
  // odd pixel back for luma.
  const kuviPointL origin = sourceOffset(specIn(blockOf(pSpec)), dstOffset);
  *pSrcOffset = {static_cast<int32_t>(even(origin.x)), static_cast<int32_t>(even(origin.y))};
  return kuvStatusOk;
}

kuvStatus kuviResizeYUV420GetSrcRoi(const ResizeYUV420Spec* pSpec, kuviPoint dstRoiOffset, kuviSize dstRoiSize,
                                    kuviPoint* pSrcRoiOffset, kuviSize* pSrcRoiSize) {
  if (kuvStatus error = format.checkPlace(blockOf(pSpec), pointers(pSrcRoiOffset, pSrcRoiSize), dstRoiOffset,
                                          dstRoiSize))
    return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  const Rect tile = cutTile(spec, dstRoiOffset, dstRoiSize);
  // Its status needs no look: the checks above include all of its own.
  kuviResizeYUV420GetSrcOffset(pSpec, dstRoiOffset, pSrcRoiOffset);
  // The end is rounded up to even, 5 to 6 while 6 stays 6, so that the region consists of whole
  // cells like its offset.
  const ptrdiff_t right = even(sourceEnd(spec, spec.axisX, tile.x + tile.width) + 1);
  const ptrdiff_t bottom = even(sourceEnd(spec, spec.axisY, tile.y + tile.height) + 1);
  *pSrcRoiSize = {static_cast<int32_t>(right - pSrcRoiOffset->x), static_cast<int32_t>(bottom - pSrcRoiOffset->y)};
  return format.tileWarning(spec, dstRoiSize);
}

kuvStatus kuviResizeYUV420Lanczos_8u_P2R(const uint8_t* pSrcY, int32_t srcYStep, const uint8_t* pSrcUV,
                                         int32_t srcUVStep, uint8_t* pDstY, int32_t dstYStep, uint8_t* pDstUV,
                                         int32_t dstUVStep, kuviPoint dstOffset, kuviSize dstSize,
                                         kuviBorderType border, const uint8_t*, const ResizeYUV420Spec* pSpec,
                                         uint8_t* pBuffer) {
  const kuvStatus images = pointers(pSrcY, pSrcUV, pDstY, pDstUV, pBuffer);
  if (kuvStatus error = firstError(format.checkCall(blockOf(pSpec), images, kuvInterpLanczos, dstOffset, dstSize),
                                   frameBorder(border)))
    return error;
  // The specification may be read only after checkCall, which turns away a null pointer and a
  // wrong identifier.
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  const Planes planes = planesOf(spec, {pSrcY, srcYStep}, {pSrcUV, srcUVStep}, {pDstY, dstYStep}, {pDstUV, dstUVStep},
                                 dstOffset, dstSize);
  // The planes use the same buffer one after the other, so its size is for one plane and luma must
  // be finished before chroma begins.
  lanczosPlane<1>(planes.luma, border, blockOf(pSpec), pBuffer);
  lanczosPlane<2>(planes.chroma, border, blockOf(pSpec), pBuffer);
  return format.tileWarning(spec, dstSize);
}

kuvStatus kuviResizeYUV420Super_8u_P2R(const uint8_t* pSrcY, int32_t srcYStep, const uint8_t* pSrcUV, int32_t srcUVStep,
                                       uint8_t* pDstY, int32_t dstYStep, uint8_t* pDstUV, int32_t dstUVStep,
                                       kuviPoint dstOffset, kuviSize dstSize, const ResizeYUV420Spec* pSpec,
                                       uint8_t* pBuffer) {
  const kuvStatus images = pointers(pSrcY, pSrcUV, pDstY, pDstUV, pBuffer);
  if (kuvStatus error = format.checkCall(blockOf(pSpec), images, kuvInterpSuper, dstOffset, dstSize)) return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  // The source pointers must stand where kuviResizeYUV420GetSrcOffset puts dstOffset, halved for
  // chroma, and the destination pointers at the tile's first pixel.
  const Planes planes = planesOf(spec, {pSrcY, srcYStep}, {pSrcUV, srcUVStep}, {pDstY, dstYStep}, {pDstUV, dstUVStep},
                                 dstOffset, dstSize);
  superSamplePlane(planes.luma, 1, spec);
  superSamplePlane(planes.chroma, 2, spec);
  // Comes after the work: a trimmed tile is resized as far as it is kept, then reported.
  return format.tileWarning(spec, dstSize);
}
