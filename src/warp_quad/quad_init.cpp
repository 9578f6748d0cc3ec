// Specifications of affine and perspective warps that carry one quadrangle onto another: their size, and their Inits.
#include "kuvi/warp_quad.h"

#include "frame/float_control.h"
#include "warp/spec.h"

namespace kuvi::warp {
namespace {

// --- Maps from corners.

// Takes the first three corners of `from` to those of `to`.
Affine affineFromQuads(const Quad& to, const Quad& from) {
  // The edges from corner 0 to 1 and from 1 to 2. Corner 3 plays no part, so the caller has to
  // compare it with what the map makes of it.
  const Point u{from[1].x - from[0].x, from[1].y - from[0].y}, v{from[2].x - from[1].x, from[2].y - from[1].y};
  // Three corners on one line would make this a division by zero; QuadWarp turns away quadrangles
  // that are not drawable before it comes here.
  const double perArea = 1 / (u.x * v.y - v.x * u.y);
  Affine map;
  const auto solve = [&](double* c, double first, double second, double third) {
    // Solves for the two slopes from the change along each edge. Take corners (0, 0), (2, 0), (2,
    // 2) going to x = 10, 14, 14: perArea is 1/4, c[0] = 2 * 4 / 4 = 2, c[1] = 0 and c[2] = 14 - 2
    // * 2 = 10.
    c[0] = (v.y * (second - first) - u.y * (third - second)) * perArea;
    c[1] = (u.x * (third - second) - v.x * (second - first)) * perArea;
    c[2] = third - c[0] * from[2].x - c[1] * from[2].y;
  };
  solve(map.c[0], to[0].x, to[1].x, to[2].x);
  solve(map.c[1], to[0].y, to[1].y, to[2].y);
  return map;
}

// Takes (0, 0), (1, 0), (1, 1) and (0, 1) to corners 0 to 3 in turn. The constant in the last row
// is fixed at 1, which leaves eight unknowns for eight coordinates.
Perspective perspectiveFromSquare(const Quad& q) {
  // Zero for a parallelogram; g and h then vanish and the map is affine.
  const Point skew{q[0].x - q[1].x + q[2].x - q[3].x, q[0].y - q[1].y + q[2].y - q[3].y};
  const Point u{q[1].x - q[2].x, q[1].y - q[2].y}, v{q[3].x - q[2].x, q[3].y - q[2].y};
  const double perArea = 1 / (u.x * v.y - v.x * u.y);
  // For corners (0, 0), (4, 0), (3, 3), (0, 4) the skew is (-1, -1) and the area -8, so g = h =
  // 0.5. The square's corner (1, 1) then gets x = (6 + 0 + 0) / (1 + 0.5 + 0.5) = 3, as it should.
  const double g = (skew.x * v.y - v.x * skew.y) * perArea, h = (u.x * skew.y - skew.x * u.y) * perArea;
  return {{{q[1].x - q[0].x + g * q[1].x, q[3].x - q[0].x + h * q[3].x, q[0].x},
           {q[1].y - q[0].y + g * q[1].y, q[3].y - q[0].y + h * q[3].y, q[0].y},
           {g, h, 1}}};
}

// By way of the unit square.
Perspective perspectiveFromQuads(const Quad& to, const Quad& from) {
  // The inverse leads from the quadrangle `from` to the square and must act first, so it stands on
  // the right of the product.
  const Perspective a = perspectiveFromSquare(to), b = perspectiveInverse(perspectiveFromSquare(from));
  Perspective product;
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 3; ++j) product.c[i][j] = a.c[i][0] * b.c[0][j] + a.c[i][1] * b.c[1][j] + a.c[i][2] * b.c[2][j];
  return product;
}

// --- The geometry of one warp, which the size query counts and the Init writes.

class QuadWarp {
 public:
  // Negative values are errors and end the work; a warning such as kuvStatusQuadEmpty lets it go
  // on.
  kuvStatus status = kuvStatusOk;
  Perspective backward{};  // an affine map has the first two rows
  Quad outline{};          // of the whole source
  Zone inner;
  // Present only for cubic interpolation with a transparent border.
  std::optional<Zone> outer;
  bool sourceIsCut = false;

  // dstQuad is a copy because an affine warp may move its fourth corner.
  QuadWarp(const Request& request, const Quad& srcQuad, Quad dstQuad, kuviWarpKind kind) {
    // After this return the geometry keeps its initial values, so users must look at status before
    // the zones.
    if (!isDrawable(srcQuad) || !isDrawable(dstQuad)) {
      status = kuvStatusDegenerateQuad;
      return;
    }
    const Box source = wholeImage(request.srcSize);
    // No return here: with a warning the maps, outline and zones are still worked out, as the Init
    // writes them to the specification.
    if (misses(srcQuad, source) || misses(dstQuad, wholeImage(request.dstSize))) status = kuvStatusQuadEmpty;

    if (kind == kuvWarpAffine) {
      const Affine forward = affineFromQuads(dstQuad, srcQuad);
      // Has to precede findZones, which clips and takes the orientation from the completed
      // quadrangle.
      completeParallelogram(dstQuad[3], forward(srcQuad[3]));
      if (status < 0) return;
      // Fills the first two rows; the third keeps its zeros.
      store(backward.c, affineFromQuads(srcQuad, dstQuad));
      outline = rectToQuad(forward, source);
      findZones(request, srcQuad, dstQuad, forward);
    } else {
      // The forward map places the outline and zones in the destination, while the backward one
      // goes into the specification.
      const Perspective forward = perspectiveFromQuads(dstQuad, srcQuad);
      backward = perspectiveFromQuads(srcQuad, dstQuad);
      outline = rectToQuad(load<PerspectiveYLast>(forward.c), source);
      findZones(request, srcQuad, dstQuad, forward);
    }
  }

 private:
  // Three corners make an affine map. The fourth goes where the map puts it, unless it is there already.
  void completeParallelogram(Point& given, Point needed) {
    const auto same = [](double a, double b) { return std::abs(b) <= 1e-200 ? agree(b, a) : agree(a, b); };
    if (same(needed.x, given.x) && same(needed.y, given.y)) return;
    // If the unit square's first three corners go to (0, 0), (10, 0) and (12, 10), the fourth
    // belongs at (2, 10). A given (5, 10) is replaced by that, and the caller gets a warning. A
    // point that is not finite is an error instead.
    given = needed;
    status = isFinitePoint(needed) ? kuvStatusNotParallelogram : kuvStatusDegenerateQuad;
  }

  template <class Map>
  void findZones(const Request& request, const Quad& srcQuad, const Quad& dstQuad, const Map& forward) {
    const auto zoneOf = [&](const Polygon& p) {
      // The orientation comes from the destination quadrangle even when the polygon is a clipped
      // piece of it.
      return quadClipBound(p, wholeImage(request.dstSize), isClockwise(dstQuad));
    };
    // Clipping is done in the source, where the box has straight sides along the axes, and the
    // resulting polygon is then carried to the destination. It may have more than four corners.
    const auto zoneOfPartIn = [&](const Box& box) { return zoneOf(mapped(forward, polygonClip(srcQuad, box))); };

    // Without pixels in memory around the source, the cubic taps of its outermost points need a zone of their own.
    const bool twoZones = request.interpolation == kuvInterpCubic && request.borderType == kuvBorderTransparent;
    const Box source = wholeImage(request.srcSize), interior = twoZones ? cubicInterior(source, source) : source;
    // Also remembered for the Init, which gives up edge smoothing when the source cuts the
    // quadrangle.
    sourceIsCut = !liesWithin(srcQuad, interior);
    // An uncut quadrangle is used with its own corners, which spares them the rounding of a trip
    // through the map.
    inner = sourceIsCut ? zoneOfPartIn(interior) : zoneOf(dstQuad);
    if (twoZones) outer = zoneOfPartIn(source);
    // One empty zone is enough for the warning here. The Init withdraws it when the outer zone
    // alone has pixels.
    if (inner.empty() || (outer && outer->empty())) status = kuvStatusQuadEmpty;
  }
};

// --- Checks.

// Nothing is made up around a quadrangle: it is transparent, or has its neighbours in memory.
kuvStatus needsNoBorder(kuviBorderType type) {
  return require(type == kuvBorderTransparent || allInMemory(type), kuvStatusBadBorder);
}

kuvStatus checkImages(const Request& request, kuviWarpKind kind) {
  return firstError(size(request.srcSize), size(request.dstSize), sideLimit(request.srcSize, request.dstSize),
                    knownDataType(request.dataType, kind != kuvWarpPerspective));
}

kuvStatus knownKind(kuviWarpKind kind) {
  return require(kind == kuvWarpAffine || kind == kuvWarpPerspective, kuvStatusBadTransform);
}

// Lets kuvBorderConstant through. Whether that border can be used is left to needsNoBorder, which
// stands later in both lists of checks, after the pointers and sizes.
kuvStatus borderWithoutReplicate(kuviBorderType type) {
  return borderAmong<kuvBorderConstant, kuvBorderTransparent>(type);
}

kuvStatus quadInit(const Request& request, const Options& options, const void* srcQuad, const void* dstQuad,
                   kuviWarpKind kind, WarpSpec* pSpec) {
  // The size query opens the same scope. Both have to round alike, or the spans written here could
  // differ in number from those it counted.
  const NearestScope scope;
  const kuviBorderType border = request.borderType;
  // Nothing is written to the specification until this list has passed. Cubic interpolation alone
  // requires an init buffer; the other two Inits pass none.
  if (kuvStatus error = firstError(
          request.interpolation == kuvInterpNearest ? borderWithoutReplicate(border) : knownBorder(border),
          pointers(srcQuad, dstQuad, pSpec), checkImages(request, kind), needsNoBorder(border),
          channelCount(options.channels), require(!options.smoothEdge || !extendsSource(border), kuvStatusBadMode),
          knownKind(kind), require(request.interpolation != kuvInterpCubic || options.pInitBuf, kuvStatusNullPointer),
          twoPixels(request.srcSize)))
    return error;

  const QuadWarp warp(request, load<Quad>(srcQuad), load<Quad>(dstQuad), kind);
  SpecHeader header = describe(request, options);
  // Comes before the test of the geometry, so a failed Init leaves a cleared specification and not
  // the content of an earlier one.
  clearSpec(pSpec);
  if (warp.status < 0) return warp.status;

  // Happens when the quadrangle touches only the margin of the source where cubic taps reach
  // outside. There are pixels to draw, so the warning about emptiness is dropped.
  const bool drawsOuterAlone = warp.inner.empty() && warp.outer && !warp.outer->empty();
  const kuvStatus status = drawsOuterAlone ? kuvStatusOk : warp.status;
  header.id = kind == kuvWarpAffine ? kuvSpecIdWarp : kuvSpecIdWarpQuad;
  header.transformKind = kind;
  // Of the warnings, only emptiness is kept for later use of the specification; a corrected fourth
  // corner is reported by this call's return value alone.
  header.storedStatus = status == kuvStatusQuadEmpty ? status : kuvStatusOk;
  header.coeffs = warp.backward;
  header.outline = warp.outline;
  // Where the source cuts the picture, the edge of the zone is not that of the quadrangle, so
  // there is no proper edge to soften.
  if (warp.sourceIsCut) header.smoothEdge = 0;
  writeSpans(pSpec, header, warp.inner, warp.outer);
  writeHeader(pSpec, header);
  return status;
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi;
using namespace kuvi::warp;

kuvStatus kuviWarpQuadGetSize(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,
                              const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType,
                              kuviInterpolation interpolation, kuviBorderType borderType, int32_t* pSpecSize,
                              int32_t* pInitBufSize) {
  const NearestScope scope;
  const Request request = {srcSize, dstSize, dataType, interpolation, borderType};
  if (kuvStatus error = firstError(pointers(pSpecSize, pInitBufSize), borderWithoutReplicate(borderType),
                                   pointers(srcQuad, dstQuad), checkImages(request, transform), knownKind(transform),
                                   knownInterpolation(interpolation), needsNoBorder(borderType), twoPixels(srcSize)))
    return error;
  // The same constructor serves the Init, so the spans counted here are those written there.
  const QuadWarp warp(request, load<Quad>(srcQuad), load<Quad>(dstQuad), transform);
  // An error leaves both sizes untouched. With a warning they are filled in, and the caller can
  // still allocate and go on to the Init.
  if (warp.status < 0) return warp.status;
  // The limit on the sides keeps this within 32 bits.
  *pSpecSize = static_cast<int32_t>(specHeaderBytes + spanTableBytes(warp.inner) +
                                    (warp.outer ? spanTableBytes(*warp.outer) : 0));
  *pInitBufSize = leastInitBytes;
  return warp.status;
}

// The options for valueB, valueC and the init buffer are left out, which quadInit accepts because
// neither method is cubic.
#define KUVI_INIT(METHOD)                                                                                             \
  kuvStatus kuviWarpQuad##METHOD##Init(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,                \
      const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType, int32_t numChannels,                 \
      kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpQuadSpec* pSpec) {               \
    return quadInit({srcSize, dstSize, dataType, kuvInterp##METHOD, borderType},                                      \
                    {numChannels, pBorderValue, smoothEdge}, srcQuad, dstQuad, transform, pSpec);                     \
  }
KUVI_INIT(Nearest)
KUVI_INIT(Linear)
#undef KUVI_INIT

kuvStatus kuviWarpQuadCubicInit(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,
                                const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType,
                                int32_t numChannels, double valueB, double valueC, kuviBorderType borderType,
                                const double* pBorderValue, int32_t smoothEdge, WarpQuadSpec* pSpec,
                                uint8_t* pInitBuf) {
  // Here the options are filled to the end, with pInitBuf last, since quadInit refuses a cubic
  // warp without it.
  return quadInit({srcSize, dstSize, dataType, kuvInterpCubic, borderType},
                  {numChannels, pBorderValue, smoothEdge, valueB, valueC, pInitBuf}, srcQuad, dstQuad, transform,
                  pSpec);
}
