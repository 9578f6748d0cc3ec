// Super-sampling: each destination pixel is the mean of the source area that it covers. The Inits and the calls.
#include "kuvi/resize_super.h"
#include "resize/tile.h"
#include "resize_super/shift.h"
#include "resize_super/tile.h"

namespace kuvi::resize {
namespace {

// `further` is the outcome of the checks that only this Init makes.
kuvStatus init(uint32_t id, Size src, Size dst, kuvStatus further, ResizeSpec* pSpec, Shift shift = {}) {
  // A failed check returns before the spec is written, so the memory at pSpec keeps its content.
  if (kuvStatus error = firstError(pointers(pSpec), imageSizes(src, dst), noEnlargement(src, dst), further))
    return error;
  // The Inits without a shift pass the default one. The id tells a spec of the _L family from the
  // others, and each call states the same id again.
  buildSuperSpec(id, src, dst, pSpec, shift);
  return kuvStatusOk;
}

// The common body of the calls. T and the channel count come from the macro below, everything else
// about the ratio and the shift from the spec.
template <class T>
kuvStatus resizeSuper(const Call& call, int channels) {
  if (kuvStatus error = checkPlainCall(call, dataTypeOf<T>, kuvInterpSuper)) return error;
  const ResizeSpec& spec = specIn(call.pSpec);
  const Rect tile = cutTile(spec, call.offset, call.size);
  // The caller's pointers stand at the tile, those of the job where the image's first pixel would
  // be. With three 16-bit channels and tile.x = 10, the destination moves back by 60 bytes in its
  // row.
  Reduction<T> job = reductionOf<T>(spec, {call.pSrc, call.srcStep}, {call.pDst, call.dstStep}, tile, channels);
  // Both arguments are evaluated before firstError runs, so the tile is reduced even when there is
  // a warning to return. This path keeps the product of both inverse ratios as its scale.
  if (isShifted(spec)) return firstError(trimWarning(spec, call.size), reduceShiftedTile(job, tile));

  // One and four channels divide where the others multiply by a third, which can differ in the last bit.
  if (spec.axisX.srcLenReduced == 3 && spec.axisX.dstLenReduced == 1 && channels != 3)
    job.scale = inverseRatio(spec.axisY) / 3;
  // The scale must be final here, as the strips multiply their sums by it. Small ratios of bytes
  // divide in integers instead and need it only for what they leave to the strips.
  reducePlainTile(job, tile);
  return trimWarning(spec, call.size);
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

// One Init serves all types: dataType is checked but does not enter the spec.
kuvStatus kuviResizeSuperInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, ResizeSpec* pSpec) {
  return init(specId_L, srcSize, dstSize, firstError(sideLimit(srcSize, dstSize), commonDataType(dataType)), pSpec);
}

// L is empty or _L and picks the integer, offset and size types along with the id: (16u, 3, _L)
// defines kuviResizeSuper_16u_C3R_L.
#define KUVI_SUPER_CALL(T, C, L)                                                                                     \
  kuvStatus kuviResizeSuper_##T##_C##C##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst, Int##L dstStep,       \
                                             Offset##L dstOffset, Roi##L dstSize, const ResizeSpec* pSpec,           \
                                             uint8_t* pBuffer) {                                                     \
    return resizeSuper<px_##T>({specId##L, pSrc, srcStep, pDst, dstStep, dstOffset, dstSize, 0, pSpec, pBuffer}, C); \
  }
// The shifted Init checks border and numChannels without storing them; the shifts and smoothEdge
// go into the spec.
#define KUVI_SUPER(T)                                                                                                \
  kuvStatus kuviResizeSuperInit_##T(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec) {                         \
    return init(specId, srcSize, dstSize, kuvStatusOk, pSpec);                                                       \
  }                                                                                                                  \
  kuvStatus kuviResizeSuperShiftInit_##T(kuviSize srcSize, kuviSize dstSize, double shiftX, double shiftY,           \
                                         kuviBorderType border, const px_##T*, int32_t smoothEdge,                   \
                                         int32_t numChannels, ResizeSpec* pSpec) {                                   \
    const kuvStatus further =                                                                                        \
        firstError(require(border == kuvBorderTransparent, kuvStatusBadBorder), channelCount(numChannels));          \
    return init(specId, srcSize, dstSize, further, pSpec, {shiftX, shiftY, smoothEdge != 0});                        \
  }                                                                                                                  \
  KUVI_SUPER_CALL(T, 1, ) KUVI_SUPER_CALL(T, 3, ) KUVI_SUPER_CALL(T, 4, )                                            \
  KUVI_SUPER_CALL(T, 1, _L) KUVI_SUPER_CALL(T, 3, _L) KUVI_SUPER_CALL(T, 4, _L)
// Each use defines two Inits and six calls.
KUVI_SUPER(8u)
KUVI_SUPER(16u)
KUVI_SUPER(16s)
KUVI_SUPER(32f)
#undef KUVI_SUPER
#undef KUVI_SUPER_CALL
