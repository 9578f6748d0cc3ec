// The warps by bilinear coefficients, forward and backward, and their size query. Coefficients without a term in x * y
// are affine, and have an arithmetic of their own. Query and warp find their zone with the same functions, which round
// alike in every mode, so they agree on its rows and on the warnings.
#include "kuvi/warp_bilinear.h"

#include "frame/float_control.h"
#include "geometry/checks.h"
#include "warp_bilinear/draw.h"
#include "warp_bilinear/row_points.h"

namespace kuvi::remap {
namespace {

// Warps a source region by bilinear coefficients that lead from source to destination or back, and
// sizes the work buffer. Arguments are checked first, then the footprint of the region in the
// destination is found, and then pixels are drawn. Without terms in x * y the affine path draws
// the zone of that footprint. Other maps are inverted through the unit square when they lead
// forward; when they lead backward they are evaluated as given, over the destination rectangle.
bool isAffine(const Bilinear& map) { return isZero(map.c[0][0]) && isZero(map.c[1][0]); }

Bilinear inverseOfAffine(const Bilinear& m) {
  const NearestScope scope;
  // Columns 1 to 3 hold the factors of x and y and the constant; column 0, the factor of x * y, is
  // dropped. The inverse is not tested here, so regularLinearPart has to pass first.
  return asBilinear(affineInverseUntested({{{m.c[0][1], m.c[0][2], m.c[0][3]}, {m.c[1][1], m.c[1][2], m.c[1][3]}}}));
}

kuvStatus regularLinearPart(const Bilinear& m) {
  const NearestScope scope;
  // The determinant is judged by its two products. Factors 2, 4 in the first row and 1, 2 in the
  // second give 2 * 2 and 4 * 1, which agree, so the map flattens the plane and is refused.
  return require(!agree(m.c[0][1] * m.c[1][2], m.c[0][2] * m.c[1][1]), kuvStatusBadCoefficients);
}

// Where the source region lands, and what the destination region has of that.
struct Footprint {
  Quad quad;
  Zone zone;

  kuvStatus find(const Request& request, const Bilinear& toDestination) {
    const NearestScope scope;
    quad = rectToQuad(toDestination, request.source());
    // The shape has to be settled before clipping, which also needs its orientation. The corners
    // stay in quad, from which warpForward makes its inverse.
    if (!isDrawable(quad)) return kuvStatusBadCoefficients;
    zone = quadClipBound(quad, request.destination(), isClockwise(quad));
    return require(!zone.empty(), kuvStatusQuadEmpty);
  }
};

// --- Forward.

kuvStatus planForward(const Request& request, const Bilinear& map, Footprint& footprint) {
  // Catmull-Rom is accepted for affine forward maps alone, so it bypasses checkInterpolation,
  // whose list lacks it.
  const bool affine = isAffine(map), catmullRom = affine && codeOf(request.interpolation) == kuvInterpCubic;
  if (kuvStatus status = firstError(catmullRom ? kuvStatusOk : request.checkInterpolation(),
                                    affine ? regularLinearPart(map) : kuvStatusOk, request.checkOrigin()))
    return status;
  // Box bounds are the first and last pixel, so a region one pixel wide spans no distance. This
  // comes after checkOrigin because source() relies on the checks.
  if (!Bounds(request.source()).hasArea()) return kuvStatusDegenerateRect;
  return footprint.find(request, map);
}

kuvStatus warpForward(const Call& call, const double coeffs[2][4]) {
  if (kuvStatus error = pointers(coeffs)) return error;
  const auto map = load<Bilinear>(coeffs);
  // For an affine map the steps are looked at ahead of pointers and sizes, which decides the
  // status when several arguments are bad.
  if (kuvStatus error = firstError(isAffine(map) ? steps(call.src.step, call.dst.step) : kuvStatusOk,
                                   call.checkImages()))
    return error;
  Footprint footprint;
  if (kuvStatus status = planForward(call, map, footprint)) return status;

  if (isAffine(map)) {
    // Drawing goes from destination to source, so the inverse is built from the corners just
    // found, not by inverting the coefficients.
    const Bilinear inverse = asBilinear(affineFromQuadRect(call.source(), footprint.quad));
    // Lives until the end of this block: it covers the drawing but not the smoothing below.
    const FloatControl silentUnderflow(underflowMask, underflowMask, underflowMask | underflowFlag);
    drawAffine(call, footprint.zone, inverse);
  } else {
    drawQuad(call, footprint.zone, footprint.quad, cornersOf(call.source()));
  }
  if (asksForSmoothEdge(call.interpolation)) smoothOutline(call, footprint.zone);
  return kuvStatusOk;
}

kuvStatus forwardBufferSize(const Request& request, const Bilinear& map, int32_t* pBufSize) {
  Footprint footprint;
  if (kuvStatus status = planForward(request, map, footprint)) return status;
  // With 100 rows and a width of 200: 8 * 100 + 16 = 816, rounded up to 832, plus 1600 and 128,
  // gives 2560 bytes. The 8 bytes per row take its Span; the width is widened to 64 bits before it
  // is multiplied.
  return report(roundedUp(8 * footprint.zone.rows.count() + 16, 32) + 8 * int64_t{request.dstRoi.width} + 128,
                pBufSize);
}

// --- Backward.

kuvStatus warpBackward(const Call& call, const double coeffs[2][4]) {
  if (kuvStatus error = pointers(coeffs)) return error;
  const auto map = load<Bilinear>(coeffs);
  // Unlike the forward warp, this one demands a regular linear part of maps with an x * y term as
  // well.
  if (kuvStatus status = firstError(call.checkImages(), call.checkInterpolation(), regularLinearPart(map),
                                    call.checkOrigin()))
    return status;

  if (isAffine(map)) {
    Footprint footprint;
    // The inverse serves to find the zone; the pixels are then sampled through the map as the
    // caller gave it.
    if (kuvStatus status = footprint.find(call, inverseOfAffine(map))) return status;
    drawAffine(call, footprint.zone, map);
  } else {
    // Here the destination's corners are carried into the source. drawRectangle uses this
    // quadrangle to decide whether its points need testing against the source region.
    const Quad srcQuad = rectToQuad(map, call.destination());
    if (!isDrawable(srcQuad)) return kuvStatusBadCoefficients;
    if (misses(srcQuad, call.source())) return kuvStatusQuadEmpty;
    drawRectangle(call, call.destination(), map, srcQuad);
  }
  return kuvStatusOk;
}

kuvStatus backwardBufferSize(const Request& request, const Bilinear& map, int32_t* pBufSize) {
  if (kuvStatus status = firstError(request.checkInterpolation(), request.checkOrigin())) return status;
  const int64_t rowOfPoints = 8 * int64_t{request.dstRoi.width} + 64;
  if (!isAffine(map)) return report(rowOfPoints + 64, pBufSize);

  if (kuvStatus error = regularLinearPart(map)) return error;
  Footprint footprint;
  if (kuvStatus status = footprint.find(request, inverseOfAffine(map))) return status;
  const bool lagrange = codeOf(request.interpolation) == kuvInterpCubicLagrange;
  // For 100 rows this is 880 bytes. Lagrange at a width of 200 adds 8 * 200 + 64 = 1664, which
  // makes 2544.
  return report(8 * footprint.zone.rows.count() + 80 + (lagrange ? rowOfPoints : 0), pBufSize);
}

}  // namespace
}  // namespace kuvi::remap

using namespace kuvi;

kuvStatus kuviWarpBilinearGetBufferSize(kuviSize srcSize, kuviRect srcRoi, kuviRect dstRoi, kuviWarpDirection direction,
                                        const double coeffs[2][4], kuviInterpolation interpolation, int32_t* pBufSize) {
  const remap::Request request = {srcSize, srcRoi, dstRoi, interpolation};
  // The pointers must pass before the coefficients are loaded below, and the direction must be
  // known, since whatever is not forward is taken as backward.
  if (kuvStatus error = firstError(pointers(pBufSize, coeffs), request.checkSizes(), knownDirection(direction)))
    return error;
  const auto map = load<Bilinear>(coeffs);
  return direction == kuvWarpForward ? remap::forwardBufferSize(request, map, pBufSize)
                                     : remap::backwardBufferSize(request, map, pBufSize);
}

// The innermost braces fill the Request base of Call; format, source, destination and buffer
// follow in the order of declaration. A change in the order of those fields has to be made here
// too.
#define KUVI_WARP(NAME, FUNCTION, T, LAYOUT)                                                                          \
  kuvStatus kuvi##NAME##_##T##_##LAYOUT##R(const px_##T* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,    \
      px_##T* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,     \
      uint8_t* pBuffer) {                                                                                             \
    return remap::FUNCTION({{srcSize, srcRoi, dstRoi, interpolation}, remap::formatOf<px_##T, LAYOUT>,                \
                            {pSrc, srcStep}, {pDst, dstStep}, pBuffer}, coeffs);                                      \
  }
#define KUVI_WARPS(T, LAYOUT) \
  KUVI_WARP(WarpBilinear, warpForward, T, LAYOUT) KUVI_WARP(WarpBilinearBack, warpBackward, T, LAYOUT)
// clang-format off
KUVI_WARPS(8u, C1)  KUVI_WARPS(8u, C3)  KUVI_WARPS(8u, C4)
KUVI_WARPS(16u, C1) KUVI_WARPS(16u, C3) KUVI_WARPS(16u, C4)
KUVI_WARPS(32f, C1) KUVI_WARPS(32f, C3) KUVI_WARPS(32f, C4)
// clang-format on
#undef KUVI_WARPS
#undef KUVI_WARP
