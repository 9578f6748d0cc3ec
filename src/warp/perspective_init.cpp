// Specifications of perspective warps: their size, and their Inits. Both map the same source rectangles to zones of the
// destination; the query counts the rows and the Init writes the spans.
#include "frame/float_control.h"
#include "warp/spec.h"

namespace kuvi::warp {
namespace {

constexpr kuviRect infiniteRect = {-(1 << 30), -(1 << 30), INT32_MAX, INT32_MAX};

bool isInfinite(kuviRect r) { return std::memcmp(&r, &infiniteRect, sizeof r) == 0; }

kuvStatus sourceRegion(kuviRect r, Size srcSize) {
  const bool begins = r.x >= 0 && r.y >= 0 && r.x < srcSize.width && r.y < srcSize.height;
  return require(isInfinite(r) || (begins && r.width > 0 && r.height > 0), kuvStatusDegenerateRect);
}

kuvStatus usableMatrix(const void* coeffs) {
  if (!coeffs) return kuvStatusNullPointer;
  const auto entries = load<std::array<double, 9>>(coeffs);
  const auto [a] = load<Perspective>(coeffs);
  const double restOfDeterminant = a[2][0] * (a[0][1] * a[1][2] - a[1][1] * a[0][2]) -
                                   a[2][1] * (a[0][0] * a[1][2] - a[0][2] * a[1][0]);
  const bool singular = agree(a[0][0] * a[1][1], a[0][1] * a[1][0]) && std::abs(restOfDeterminant) < 1e-10;
  const bool finite = std::all_of(entries.begin(), entries.end(), [](double c) { return std::isfinite(c); });
  return require(finite && !singular && std::abs(a[2][2]) > 1e-200, kuvStatusBadCoefficients);
}

// Nothing is made up around a source region, except that a cubic warp keeps its constant for taps beyond the image.
kuviBorderType borderOfRegion(kuviBorderType type, kuviInterpolation code) {
  const bool stays = code == kuvInterpCubic && kindOf(type) != kuvBorderReplicate;
  return stays ? type : sidesInMemory(type) | kuvBorderTransparent;
}

// The geometry of one warp, from checked arguments.
class Projection {
 public:
  Projection(const Request& request, kuviRect srcRoi, const void* coeffs, kuviWarpDirection direction)
      : hasRegion(!isInfinite(srcRoi)),
        cubic(request.interpolation == kuvInterpCubic),
        border(hasRegion ? borderOfRegion(request.borderType, request.interpolation) : request.borderType),
        source(wholeImage(request.srcSize)),
        destination(wholeImage(request.dstSize)),
        forward(load<Perspective>(coeffs)),
        backward(perspectiveInverse(forward)),
        reach(reachOf(request.interpolation)) {
    if (direction == kuvWarpBackward) std::swap(forward, backward);
    if (!hasRegion) return;
    const Box region = pixelsOf(srcRoi);
    regionIsCut = region.x1 > source.x1 || region.y1 > source.y1;
    source = overlap(source, region);
  }

  const bool hasRegion, cubic;
  const kuviBorderType border;
  bool regionIsCut = false;
  Box source, destination;
  Perspective forward, backward;

  // A replicated border gives every pixel a value, so every pixel needs a point.
  bool borderFits() const { return kindOf(border) != kuvBorderReplicate || destinationMapsBack(); }

  // `window` is what cubic taps may read. None where the zone can't be found, or is degenerate and may not be.
  std::optional<Zone> innerZone(const Box& window, bool mayBeDegenerate) const {
    const Bounds rect = cubic ? cubicInterior(source, window) : source;
    const QuadShape shape = rect.hasArea() ? shapeOf(rect) : QuadShape::degenerate;
    if (shape != QuadShape::degenerate) return zoneOf(rect);
    return mayBeDegenerate ? std::optional(Zone{}) : std::nullopt;
  }

  bool hasOuterZone() const {
    return kindOf(border) == kuvBorderConstant || (cubic && kindOf(border) == kuvBorderTransparent);
  }

  std::optional<Zone> outerZone() const {
    const bool widened = kindOf(border) == kuvBorderConstant && !hasRegion;
    const Bounds rect = Bounds(source).widened(widened ? reach : 0);
    return widened || shapeOf(rect) != QuadShape::degenerate ? zoneOf(rect) : std::nullopt;
  }

 private:
  const double reach;

  QuadShape shapeOf(const Bounds& rect) const { return checkFiniteQuad(rectToQuad(forward, rect)); }

  std::optional<Zone> zoneOf(const Bounds& rect) const {
    if (shapeOf(rect) == QuadShape::notConvex) return quadClipBoundInverse(rect);
    const Quad quad = rectToQuad(forward, rect);
    return quadClipBound(quad, destination, isClockwise(quad));
  }

  // Whether the destination, but for its last column and row, lies on one side of the vanishing line.
  bool destinationMapsBack() const {
    const Bounds rect = Bounds(Box{0, 0, destination.x1 - 1, destination.y1 - 1}).widened(1e-10);
    int positive = 0, negative = 0;
    for (Point corner : cornersOf(rect)) {
      positive += backward.row(2, corner) > 0;
      negative += backward.row(2, corner) < 0;
    }
    return (positive == 4 || negative == 4) && isDrawable(rectToQuad(backward, rect));
  }

  // A rectangle that crosses the vanishing line has no convex image. What the destination sees of it has.
  std::optional<Zone> quadClipBoundInverse(const Bounds& rect) const {
    // The way there and back may move the destination's sides, under steep maps by more than a hair.
    const Quad seen = rectToQuad(backward, Bounds(destination).widened(1e-6));
    if (!destinationMapsBack() || !isDrawable(seen)) return std::nullopt;
    const Polygon image = mapped(load<PerspectiveYLast>(forward.c), polygonClip(seen, rect));
    const Zone zone = quadClipBound(image, destination, true);
    return zone.empty() ? std::nullopt : std::optional(zone);
  }
};

// The inner zone that a size query counts: it takes every side in memory at its word.
std::optional<Zone> countedInnerZone(const Projection& warp, kuviSize srcSize, bool mayBeDegenerate) {
  return warp.innerZone(withSidesInMemory(srcSize, warp.border), mayBeDegenerate);
}

kuvStatus perspectiveGetSize(const Request& request, kuviRect srcRoi, const void* coeffs, kuviWarpDirection direction,
                             int32_t* pSpecSize, int32_t* pInitBufSize) {
  const NearestScope scope;
  if (kuvStatus error = firstError(knownBorder(request.borderType), pointers(pSpecSize, pInitBufSize, coeffs),
                                   size(request.srcSize), size(request.dstSize), sourceRegion(srcRoi, request.srcSize),
                                   knownDataType(request.dataType, false), knownInterpolation(request.interpolation),
                                   knownDirection(direction), twoPixels(request.srcSize), usableMatrix(coeffs)))
    return error;
  const Projection warp(request, srcRoi, coeffs, direction);
  const bool mayBeDegenerate = !warp.hasRegion || extendsSource(warp.border) ||
                               (warp.cubic && !allInMemory(warp.border));
  const std::optional<Zone> inner = countedInnerZone(warp, asRoi(request.srcSize), mayBeDegenerate);
  const std::optional<Zone> outer = warp.hasOuterZone() ? warp.outerZone() : std::nullopt;
  if (!warp.borderFits() || !inner || (warp.hasOuterZone() && !outer)) return kuvStatusBadCoefficients;

  const int64_t bytes = specHeaderBytes + spanTableBytes(*inner) + (outer ? spanTableBytes(*outer) : 0);
  if (kuvStatus error = report(bytes, pSpecSize, kuvStatusBadSize)) return error;
  *pInitBufSize = leastInitBytes;
  return require(extendsSource(warp.border) || !outer.value_or(*inner).empty(), kuvStatusQuadEmpty);
}

kuvStatus perspectiveInit(const Request& request, const Options& options, kuviRect srcRoi, const void* coeffs,
                          kuviWarpDirection direction, WarpSpec* pSpec) {
  const NearestScope scope;
  if (kuvStatus error = firstError(knownBorder(request.borderType), pointers(pSpec, coeffs), size(request.srcSize),
                                   size(request.dstSize), sourceRegion(srcRoi, request.srcSize),
                                   knownDataType(request.dataType, false), knownDirection(direction),
                                   checkOptions(request, options), usableMatrix(coeffs)))
    return error;
  const Projection warp(request, srcRoi, coeffs, direction);
  SpecHeader header = describe(request, options);
  clearSpec(pSpec);

  // The query may have counted a larger rectangle than the Init maps. What it refuses is refused; but of the smaller
  // one, nothing need be seen, and under a nearly singular map it may even have more rows.
  const bool mayBeDegenerate = warp.cubic || !warp.hasRegion;
  const std::optional<Zone> counted = countedInnerZone(warp, header.srcSize, mayBeDegenerate);
  const std::optional<Zone> outer = warp.hasOuterZone() ? warp.outerZone() : std::nullopt;
  if (!warp.borderFits() || !counted || (warp.hasOuterZone() && !outer)) return kuvStatusBadCoefficients;
  Zone inner = warp.innerZone(cubicWindow(header.srcSize, warp.border), mayBeDegenerate).value_or(Zone{});
  inner.rows = overlap(inner.rows, counted->rows);

  // A nearest warp of the whole image leaves it to its calls to find that they draw nothing.
  const bool tellsEmpty = !extendsSource(warp.border) && (request.interpolation != kuvInterpNearest || warp.hasRegion);
  header.storedStatus = require(!tellsEmpty || !outer.value_or(inner).empty(), kuvStatusQuadEmpty);
  header.transformKind = kuvWarpPerspective;
  header.srcOrigin = {static_cast<int32_t>(warp.source.x0), static_cast<int32_t>(warp.source.y0)};
  header.finiteSrcRoi = warp.hasRegion;
  header.coeffs = warp.backward;
  header.borderType = warp.border;
  header.outline = rectToQuad(load<PerspectiveYLast>(warp.forward.c), warp.source);
  writeSpans(pSpec, header, inner, outer);
  writeHeader(pSpec, header);
  return firstError(header.storedStatus, require(!warp.regionIsCut || outer, kuvStatusTileTrimmed));
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi::warp;

kuviRect kuviWarpGetRectInfinite() { return infiniteRect; }

kuvStatus kuviWarpPerspectiveGetSize(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize, kuviDataType dataType,
                                     const double coeffs[3][3], kuviInterpolation interpolation,
                                     kuviWarpDirection direction, kuviBorderType borderType, int32_t* pSpecSize,
                                     int32_t* pInitBufSize) {
  return perspectiveGetSize({srcSize, dstSize, dataType, interpolation, borderType}, srcRoi, coeffs, direction,
                            pSpecSize, pInitBufSize);
}

#define KUVI_INIT(METHOD) \
  kuvStatus kuviWarpPerspective##METHOD##Init(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize, \
      kuviDataType dataType, const double coeffs[3][3], kuviWarpDirection direction, int32_t numChannels, \
      kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec) { \
    return perspectiveInit({srcSize, dstSize, dataType, kuvInterp##METHOD, borderType}, \
                           {numChannels, pBorderValue, smoothEdge}, srcRoi, coeffs, direction, pSpec); \
  }
KUVI_INIT(Nearest)
KUVI_INIT(Linear)
#undef KUVI_INIT

kuvStatus kuviWarpPerspectiveCubicInit(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize, kuviDataType dataType,
                                       const double coeffs[3][3], kuviWarpDirection direction, int32_t numChannels,
                                       double valueB, double valueC, kuviBorderType borderType,
                                       const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec,
                                       uint8_t* pInitBuf) {
  return perspectiveInit({srcSize, dstSize, dataType, kuvInterpCubic, borderType},
                         {numChannels, pBorderValue, smoothEdge, valueB, valueC, pInitBuf}, srcRoi, coeffs, direction,
                         pSpec);
}
