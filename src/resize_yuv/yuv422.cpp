// Frames of YUV 4:2:2, tile by tile, nearest or linear. The specification holds only the sizes and the method: a call
// works out the positions of its own tile.
#include "frame/float_control.h"
#include "resize_yuv/checks.h"
#include "resize_yuv/pairs.h"

namespace kuvi::resize {
namespace {

// Resizes packed 8-bit frames in which two neighbouring pixels share their chroma, so columns are
// handled in pairs throughout. A caller asks for the specification size, runs one of the two
// inits, and may then query buffer, border and source region before resizing tile by tile. The
// inits write a small header with the two axes and the method; the later calls read it back and
// derive positions from the tile's offset. Both resize calls turn their arguments into one
// PairResize through jobOf, whose source origin agrees with what the offset query tells the
// caller.
constexpr FrameFormat format{0x4B61738B, 1};

const ResizeSpec* blockOf(const ResizeYUV422Spec* pSpec) { return reinterpret_cast<const ResizeSpec*>(pSpec); }

// What the size query reserves for the header.
constexpr ptrdiff_t fixedBytes = 192;
// The size query counts on this bound: a larger header would eat into the room counted for
// positions.
static_assert(sizeof(ResizeSpec) <= fixedBytes);

// Linear needs two whole pairs across and two rows, so that luma and chroma both have two
// neighbours to blend; 4 x 2 passes, 3 x 2 doesn't. Nearest gets no extra limit here.
kuvStatus sourceSuits(Size src, kuviInterpolation interpolation) {
  return interpolation == kuvInterpLinear && (src.width < 4 || src.height < 2) ? kuvStatusBadSize : kuvStatusOk;
}

// Nothing is written until the checks pass. A warning is returned only after the header is
// complete, so the specification is filled in then, too.
kuvStatus init(Size src, Size dst, kuviInterpolation interpolation, ResizeYUV422Spec* pSpec) {
  if (kuvStatus error = firstError(pointers(pSpec), format.frameSizes(src, dst), sourceSuits(src, interpolation)))
    return error;
  ResizeSpec& spec = specIn(reinterpret_cast<ResizeSpec*>(pSpec));
  spec = {};
  spec.interpolation = interpolation;
  spec.axisX = reducedAxis(src.width, dst.width);
  spec.axisY = reducedAxis(src.height, dst.height);
  spec.specId = format.specId;
  return format.frameWarning(src, dst);
}

// With a linear specification the nearest call takes the first tap.
Mapping mappingOf(const ResizeSpec& spec, const ResizeAxisSpec& axis) {
  return spec.interpolation == kuvInterpLinear ? Mapping::ofCentres(axis.ratio()) : Mapping::ofNearest(axis.ratio());
}

// A tile has to start at a whole pair, or luma and chroma would swap roles, hence the even x. Rows
// carry their own chroma, so y stays as it is.
kuviPoint sourceOffsetOf(const ResizeSpec& spec, Position offset) {
  return {static_cast<int32_t>(even(spec.axisX.sourceOrigin(offset.x))),
          static_cast<int32_t>(spec.axisY.sourceOrigin(offset.y))};
}

// The caller's source pointer stands at the tile's origin, but the mappings yield positions in the
// whole frame. So the pointer is moved back to the frame's start: for an origin of (6, 3), by
// three rows and 12 bytes, at two bytes a pixel. The destination pointer stays at the tile.
PairResize jobOf(const ResizeSpec& spec, Source<uint8_t> src, Target<uint8_t> dst, Position offset, Size size) {
  const NearestScope scope;
  const kuviPoint origin = sourceOffsetOf(spec, offset);
  const Rect tile = cutTile(spec, offset, size);
  const Mapping across = mappingOf(spec, spec.axisX);
  return {.src = {src.row(-origin.y) - ptrdiff_t{2} * origin.x, src.step},
          .srcSize = {spec.axisX.srcLen, spec.axisY.srcLen},
          .dst = dst,
          .tile = {tile.x / 2, tile.y, tile.width / 2, tile.height},
          .luma = across,
          .chroma = across,
          .rows = mappingOf(spec, spec.axisY)};
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

kuvStatus kuviResizeYUV422GetSize(kuviSize srcSize, kuviSize dstSize, uint32_t code, int32_t antialiasing,
                                  int32_t* pSpecSize, int32_t* pInitBufSize) {
  const auto interpolation = static_cast<kuviInterpolation>(code);
  const bool linear = interpolation == kuvInterpLinear;
  const kuvStatus outputs = pointers(pSpecSize, pInitBufSize);
  // Antialiasing rules out linear only; with nearest it is passed on to the warning.
  const bool offered = interpolation == kuvInterpNearest || (linear && !antialiasing);
  if (kuvStatus error = firstError(format.checkSizeQuery(outputs, srcSize, dstSize, interpolation, offered),
                                   sourceSuits(srcSize, interpolation)))
    return error;
  // Chroma columns need positions of their own, half as many as luma. The inits don't fill this
  // room.
  const ptrdiff_t positions = paddedPositions(dstSize) + up32(dstSize.width) / 2;
  if (kuvStatus error = reportWithSlack(fixedBytes + (linear ? 8 : 4) * positions, pSpecSize)) return error;
  reportWithSlack(0, pInitBufSize);
  return format.sizeQueryWarning(srcSize, dstSize, antialiasing);
}

kuvStatus kuviResizeYUV422NearestInit(kuviSize srcSize, kuviSize dstSize, ResizeYUV422Spec* pSpec) {
  return init(srcSize, dstSize, kuvInterpNearest, pSpec);
}

kuvStatus kuviResizeYUV422LinearInit(kuviSize srcSize, kuviSize dstSize, ResizeYUV422Spec* pSpec) {
  return init(srcSize, dstSize, kuvInterpLinear, pSpec);
}

kuvStatus kuviResizeYUV422GetBufSize(const ResizeYUV422Spec* pSpec, kuviSize dstSize, int32_t* pBufSize) {
  if (kuvStatus error = format.checkBufferQuery(blockOf(pSpec), dstSize, pBufSize)) return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  const ptrdiff_t pixels = dstSize.width, pairs = pixels / 2;
  const auto twoLines = [](ptrdiff_t floats) { return 4 * up32(2 * floats + 32); };
  // Linear adds two lines of luma and two for each of the two chroma channels. A tile 64 pixels
  // wide takes 4 * 160 = 640 bytes for luma and 4 * 96 = 384 for each chroma, 1408 together.
  const ptrdiff_t lines = spec.interpolation == kuvInterpLinear ? twoLines(pixels) + 2 * twoLines(pairs) : 0;
  return firstError(reportWithSlack(4 * (paddedPositions(dstSize) + up32(pairs)) + lines, pBufSize),
                    format.tileWarning(spec, dstSize));
}

kuvStatus kuviResizeYUV422GetBorderSize(const ResizeYUV422Spec* pSpec, kuviBorderSize* pBorderSize) {
  if (kuvStatus error = format.checkSpec(blockOf(pSpec), pointers(pBorderSize))) return error;
  // The neighbouring chroma sample lies a whole pair away, so the horizontal border is two pixels
  // while one row is enough vertically.
  const bool linear = specIn(blockOf(pSpec)).interpolation == kuvInterpLinear;
  *pBorderSize = linear ? kuviBorderSize{2, 1, 2, 1} : kuviBorderSize{};
  return kuvStatusOk;
}

kuvStatus kuviResizeYUV422GetSrcOffset(const ResizeYUV422Spec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset) {
  if (kuvStatus error = format.checkPlace(blockOf(pSpec), pointers(pSrcOffset), dstOffset)) return error;
  *pSrcOffset = sourceOffsetOf(specIn(blockOf(pSpec)), dstOffset);
  return kuvStatusOk;
}

kuvStatus kuviResizeYUV422GetSrcRoi(const ResizeYUV422Spec* pSpec, kuviPoint dstRoiOffset, kuviSize dstRoiSize,
                                    kuviPoint* pSrcRoiOffset, kuviSize* pSrcRoiSize) {
  if (kuvStatus error = format.checkPlace(blockOf(pSpec), pointers(pSrcRoiOffset, pSrcRoiSize), dstRoiOffset,
                                          dstRoiSize))
    return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  const NearestScope scope;
  const Rect tile = cutTile(spec, dstRoiOffset, dstRoiSize);
  const kuviPoint origin = sourceOffsetOf(spec, dstRoiOffset);
  // Both ends are exclusive. If the last column maps to source pixel 7, its pair starts at 6 and
  // the region ends at 8; from an origin of 4 that gives a width of 4. Further linear taps are
  // left to the border.
  const ptrdiff_t right = even(mappingOf(spec, spec.axisX).index(tile.x + tile.width - 1)) + 2;
  const ptrdiff_t bottom = mappingOf(spec, spec.axisY).index(tile.y + tile.height - 1) + 1;
  *pSrcRoiOffset = origin;
  *pSrcRoiSize = {static_cast<int32_t>(right - origin.x), static_cast<int32_t>(bottom - origin.y)};
  return format.tileWarning(spec, dstRoiSize);
}

kuvStatus kuviResizeYUV422Nearest_8u_C2R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                         kuviPoint dstOffset, kuviSize dstSize, const ResizeYUV422Spec* pSpec,
                                         uint8_t* pBuffer) {
  // The 0 asks for no particular method, so a linear specification is accepted as well. The buffer
  // must not be null, although the job doesn't carry it.
  if (kuvStatus error = format.checkCall(blockOf(pSpec), pointers(pSrc, pDst, pBuffer), 0, dstOffset, dstSize))
    return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  pickNearestPairs(jobOf(spec, {pSrc, srcStep}, {pDst, dstStep}, dstOffset, dstSize));
  return format.tileWarning(spec, dstSize);
}

kuvStatus kuviResizeYUV422Linear_8u_C2R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                        kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t*,
                                        const ResizeYUV422Spec* pSpec, uint8_t* pBuffer) {
  const kuvStatus images = pointers(pSrc, pDst, pBuffer);
  // Unlike the nearest call, this one insists on a linear specification. The border value is an
  // unnamed parameter and has no effect.
  if (kuvStatus error = firstError(format.checkCall(blockOf(pSpec), images, kuvInterpLinear, dstOffset, dstSize),
                                   frameBorder(border)))
    return error;
  const ResizeSpec& spec = specIn(blockOf(pSpec));
  PairResize job = jobOf(spec, {pSrc, srcStep}, {pDst, dstStep}, dstOffset, dstSize);
  // Set this before filtering: it tells the filter that the pixels around the source are in
  // memory.
  job.borderInMemory = border == kuvBorderInMem;
  filterPairs(job, kuvInterpLinear, job.tile);
  return format.tileWarning(spec, dstSize);
}
