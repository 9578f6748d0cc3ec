// The queries for a tile's source: where it begins and how large it is, without its border.
#include "resize/source_region.h"

#include "frame/float_control.h"

namespace kuvi::resize {
namespace {

// A shift may be any number: a position that no image has stops far outside, and a NaN is 0.
ptrdiff_t wholePosition(double whole) {
  return std::isnan(whole) ? 0 : static_cast<ptrdiff_t>(std::clamp(whole, -0x1p61, 0x1p61));
}

// Super-sampling: the source pixel of one tap of position d. Its table holds one period.
ptrdiff_t periodicTap(const ResizeSpec& spec, const ResizeAxisSpec& axis, ptrdiff_t d, ptrdiff_t tap) {
  return d / axis.dstLenReduced * axis.srcLenReduced + spec.index(axis, d % axis.dstLenReduced * axis.taps + tap);
}

// The first source pixel of a tile that begins at position d.
ptrdiff_t sourceBegin(const ResizeSpec& spec, const ResizeAxisSpec& axis, ptrdiff_t d) {
  if (spec.interpolation != kuvInterpSuper) return axis.sourceOrigin(d);
  if (!isShifted(spec)) return periodicTap(spec, axis, d, 0);
  if (d == 0) return 0;
  const NearestScope scope;
  return wholePosition(std::floor(std::max(0.0, (static_cast<double>(d) - axis.shift) * axis.ratio()) + 1e-10));
}

// The source pixel behind the last of a tile that ends before position d.
ptrdiff_t sourceEnd(const ResizeSpec& spec, const ResizeAxisSpec& axis, ptrdiff_t d) {
  if (spec.interpolation != kuvInterpSuper) return d == axis.dstLen ? axis.srcLen : spec.index(axis, d - 1) + 1;
  if (isShifted(spec)) {
    const NearestScope scope;
    const double end = (static_cast<double>(d) - axis.shift) * axis.ratio();
    return wholePosition(std::ceil(std::min<double>(end, axis.srcLen) - 1e-10));
  }
  if (d % axis.dstLenReduced == 0) return d / axis.dstLenReduced * axis.srcLenReduced;
  return periodicTap(spec, axis, d - 1, axis.taps - 1) + 1;
}

// A point or a size, of either width.
template <class Pair>
Pair pairOf(ptrdiff_t first, ptrdiff_t second) {
  using Number = std::conditional_t<sizeof(Pair) == 8, int32_t, int64_t>;
  return {static_cast<Number>(first), static_cast<Number>(second)};
}

template <class T, class Point>
kuvStatus getSrcOffset(uint32_t id, const ResizeSpec* pSpec, Position dstOffset, Point* pSrcOffset) {
  if (kuvStatus error = pointers(pSpec, pSrcOffset)) return error;
  const ResizeSpec& spec = specIn(pSpec);
  if (kuvStatus error = firstError(queryFits<T>(spec, id), offsetInside(spec, dstOffset))) return error;
  const kuviPointL offset = sourceOffset(spec, dstOffset);
  *pSrcOffset = pairOf<Point>(offset.x, offset.y);
  return kuvStatusOk;
}

template <class T, class Point, class Extent>
kuvStatus getSrcRoi(uint32_t id, const ResizeSpec* pSpec, Position dstOffset, Size dstSize, Point* pSrcOffset,
                    Extent* pSrcSize) {
  if (kuvStatus error = firstError(pointers(pSpec, pSrcOffset, pSrcSize), size(dstSize))) return error;
  if (kuvStatus error = getSrcOffset<T>(id, pSpec, dstOffset, pSrcOffset)) return error;
  const ResizeSpec& spec = specIn(pSpec);
  const Rect tile = cutTile(spec, dstOffset, dstSize);
  *pSrcSize = pairOf<Extent>(sourceEnd(spec, spec.axisX, tile.x + tile.width) - pSrcOffset->x,
                             sourceEnd(spec, spec.axisY, tile.y + tile.height) - pSrcOffset->y);
  return trimWarning(spec, dstSize);
}

}  // namespace

kuviPointL sourceOffset(const ResizeSpec& spec, Position dstOffset) {
  return {sourceBegin(spec, spec.axisX, dstOffset.x), sourceBegin(spec, spec.axisY, dstOffset.y)};
}

}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

#define KUVI_SOURCE_QUERIES(NAME, T, L)                                                                          \
  kuvStatus kuviResizeGetSrcOffset_##NAME(const ResizeSpec* pSpec, Offset##L dstOffset, Offset##L* pSrcOffset) { \
    return getSrcOffset<T>(specId##L, pSpec, dstOffset, pSrcOffset);                                             \
  }                                                                                                              \
  kuvStatus kuviResizeGetSrcRoi_##NAME(const ResizeSpec* pSpec, Offset##L dstOffset, Roi##L dstSize,             \
                                       Offset##L* pSrcOffset, Roi##L* pSrcSize) {                                \
    return getSrcRoi<T>(specId##L, pSpec, dstOffset, dstSize, pSrcOffset, pSrcSize);                             \
  }
KUVI_SOURCE_QUERIES(8u, px_8u, )
KUVI_SOURCE_QUERIES(16u, px_16u, )
KUVI_SOURCE_QUERIES(16s, px_16s, )
KUVI_SOURCE_QUERIES(32f, px_32f, )
KUVI_SOURCE_QUERIES(64f, px_64f, )
KUVI_SOURCE_QUERIES(L, void, _L)
#undef KUVI_SOURCE_QUERIES
