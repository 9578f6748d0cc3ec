// The bilinear warp from one quadrangle onto another, and its size query.
#include "kuvi/warp_bilinear.h"

#include "frame/float_control.h"
#include "geometry/checks.h"
#include "warp_bilinear/draw.h"
#include "warp_bilinear/row_points.h"

namespace kuvi::remap {
namespace {

// The two kinds of rectangle along the axes: its first edge is level, or upright.
bool beginsLevel(const Quad& q) {
  // Corners (0, 0), (4, 0), (4, 3), (0, 3) pass: the first edge runs along x, and each side edge
  // keeps its x.
  return agree(q[0].x, q[3].x) && agree(q[1].x, q[2].x) && agree(q[0].y, q[1].y) && agree(q[2].y, q[3].y);
}
bool beginsUpright(const Quad& q) {
  // The same rectangle listed from its second corner, (4, 0), (4, 3), (0, 3), (0, 0), passes here,
  // since its first edge runs along y.
  return agree(q[0].y, q[3].y) && agree(q[1].y, q[2].y) && agree(q[0].x, q[1].x) && agree(q[2].x, q[3].x);
}

// From top left by top right. The map from such a rectangle is a polynomial; nothing has to be inverted.
bool isPlainRectangle(const Quad& q) { return beginsLevel(q) && isClockwise(q) && q[1].x > q[0].x && q[3].y > q[0].y; }

// Corners 0 and 2 are the least and the greatest only in a plain rectangle, so isPlainRectangle
// has to hold.
Bounds boundsOfRectangle(const Quad& q) { return {q[0].x, q[0].y, q[2].x, q[2].y}; }

Box pixelsWithin(const Bounds& b, const Box& roi) {
  // The limits reach one past the region so that a miss yields an empty range. In a region of
  // columns 0 to 9, bounds from 2.3 to 5.7 give 3 to 5, while bounds from 12 to 15 give 10 to 9.
  return {limited(std::ceil(b.x0), roi.x0, roi.x1 + 1), limited(std::ceil(b.y0), roi.y0, roi.y1 + 1),
          limited(std::floor(b.x1), roi.x0 - 1, roi.x1), limited(std::floor(b.y1), roi.y0 - 1, roi.y1)};
}

// What a warp will draw: the pixels of a plain rectangle, or else a zone.
struct Plan {
  Quad srcQuad, dstQuad;
  std::optional<Box> rectangle;
  Zone zone;

  // Reads both arrays at once, so callers check the pointers before they make a Plan.
  Plan(const double src[4][2], const double dst[4][2]) : srcQuad(load<Quad>(src)), dstQuad(load<Quad>(dst)) {}

  kuvStatus find(const Request& request) {
    const NearestScope scope;
    if (kuvStatus status = firstError(request.checkInterpolation(),
                                      require(isDrawable(srcQuad) && isDrawable(dstQuad), kuvStatusDegenerateQuad),
                                      request.checkOrigin()))
      return status;
    // Quadrangles that miss their regions end here, before any clipping.
    if (misses(srcQuad, request.source()) || misses(dstQuad, request.destination())) return kuvStatusQuadEmpty;
    // Widening by a hair keeps a column or row that rounding has put just outside an edge: without
    // it, a left edge slightly past 3 would begin at column 4.
    if (isPlainRectangle(dstQuad))
      rectangle = pixelsWithin(boundsOfRectangle(dstQuad).widened(hair), request.destination());
    else zone = quadClipBound(dstQuad, request.destination(), isClockwise(dstQuad));
    return require(rectangle ? !rectangle->empty() : !zone.empty(), kuvStatusQuadEmpty);
  }
};

kuvStatus warpQuad(const Call& call, const double srcQuad[4][2], const double dstQuad[4][2]) {
  if (kuvStatus error = firstError(pointers(srcQuad, dstQuad), call.checkImages())) return error;
  Plan plan(srcQuad, dstQuad);
  if (kuvStatus status = plan.find(call)) return status;

  if (plan.rectangle) {
    // The map comes from the bounds as given, not the widened ones, so the corners still meet
    // those of the source quadrangle.
    drawRectangle(call, *plan.rectangle, bilinearFromRectQuad(boundsOfRectangle(plan.dstQuad), plan.srcQuad),
                  plan.srcQuad);
    // Edges along the axes have nothing to soften, so smoothing is passed over.
    return kuvStatusOk;
  }
  // Rectangles that begin at another corner, or run the other way round, are drawn here too; the
  // test for slanted edges below keeps them from being smoothed.
  drawQuad(call, plan.zone, plan.dstQuad, plan.srcQuad);
  // Where the source region cuts the picture, the quadrangle is not its outline.
  const bool slanted = !beginsLevel(plan.dstQuad) && !beginsUpright(plan.dstQuad);
  if (asksForSmoothEdge(call.interpolation) && slanted && liesWithin(plan.srcQuad, call.source()))
    smoothOutline(call, plan.zone);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::remap

using namespace kuvi;

kuvStatus kuviWarpBilinearQuadGetBufferSize(kuviSize srcSize, kuviRect srcRoi, const double srcQuad[4][2],
                                            kuviRect dstRoi, const double dstQuad[4][2],
                                            kuviInterpolation interpolation, int32_t* pBufSize) {
  const remap::Request request = {srcSize, srcRoi, dstRoi, interpolation};
  if (kuvStatus error = firstError(pointers(pBufSize, srcQuad, dstQuad), request.checkSizes())) return error;
  remap::Plan plan(srcQuad, dstQuad);
  if (kuvStatus status = plan.find(request)) return status;
  // A plain rectangle needs room for its own width, a zone for the full width of the destination
  // region.
  const int64_t width = plan.rectangle ? plan.rectangle->width() : dstRoi.width;
  // A zone of 50 rows in a region 100 wide takes 8 * 128 = 1024, plus 400 and 64: 1488 bytes.
  return report(8 * roundedUp(width, 32) + 8 * plan.zone.rows.count() + 64, pBufSize);
}

// Call is filled by position: the inner braces are its Request base, then come format, source,
// destination and buffer.
#define KUVI_WARP(T, LAYOUT)                                                                                          \
  kuvStatus kuviWarpBilinearQuad_##T##_##LAYOUT##R(const px_##T* pSrc, kuviSize srcSize, int32_t srcStep,             \
      kuviRect srcRoi, const double srcQuad[4][2], px_##T* pDst, int32_t dstStep, kuviRect dstRoi,                    \
      const double dstQuad[4][2], kuviInterpolation interpolation, uint8_t* pBuffer) {                                \
    return remap::warpQuad({{srcSize, srcRoi, dstRoi, interpolation}, remap::formatOf<px_##T, LAYOUT>,                \
                            {pSrc, srcStep}, {pDst, dstStep}, pBuffer}, srcQuad, dstQuad);                            \
  }
// clang-format off
KUVI_WARP(8u, C1)  KUVI_WARP(8u, C3)  KUVI_WARP(8u, C4)
KUVI_WARP(16u, C1) KUVI_WARP(16u, C3) KUVI_WARP(16u, C4)
KUVI_WARP(32f, C1) KUVI_WARP(32f, C3) KUVI_WARP(32f, C4)
// clang-format on
#undef KUVI_WARP
