// Specifications of affine warps: their size, and their Inits. Both map the same source rectangles to zones of the
// destination; the query counts the rows and the Init writes the spans.
#include "frame/float_control.h"
#include "warp/axis_tables.h"
#include "warp/spec.h"

namespace kuvi::warp {
namespace {

// Sizes and builds the specifications of affine warps. The coefficients become a pair of maps, and
// these either a shift by whole pixels, kept as an exact copy, or zones of the destination whose
// spans go into tables. The query adds up the bytes of the header and the tables; the Init fills
// them in and writes the header last. The Init isn't told how much room it has, so its zones may
// have no more rows than the query counted: writeTables works out the counted zones again and cuts
// its own to them.
struct Maps {
  // forward takes the source to the destination and gives the zones; backward takes the
  // destination to the source and is what the header stores.
  Affine forward, backward;
};

// The determinant needs its own test: with 1e200 twice on the diagonal each coefficient is finite,
// but their product overflows.
bool isFinite(const Affine& map) {
  const auto finite = [](const double(&row)[3]) {
    return std::isfinite(row[0]) && std::isfinite(row[1]) && std::isfinite(row[2]);
  };
  return finite(map.c[0]) && finite(map.c[1]) && std::isfinite(map.determinant());
}

// None where the coefficients are missing or singular, or they or their inverse are not finite.
std::optional<Maps> bothWays(const void* coeffs, kuviWarpDirection direction) {
  // The callers run this before they check their arguments, so it must bear a null pointer.
  if (!coeffs) return std::nullopt;
  const auto given = load<Affine>(coeffs);
  const std::optional<Affine> inverse = affineInverse(given);
  // Compares the two products of the determinant: rows that begin 1, 2 and 2, 4 give 4 and 4,
  // which is singular. `!inverse` has to come before `*inverse`.
  if (!isFinite(given) || agree(given.c[0][0] * given.c[1][1], given.c[0][1] * given.c[1][0]) || !inverse ||
      !isFinite(*inverse))
    return std::nullopt;
  return direction == kuvWarpForward ? Maps{given, *inverse} : Maps{*inverse, given};
}

// --- Shifts by whole pixels.

std::optional<ExactCopy> wholeShift(const void* coeffs, kuviWarpDirection direction) {
  const auto [c] = load<Affine>(coeffs);
  // A NaN fails the first comparison and an infinity the range. The range also keeps the casts
  // below defined, and in 64 bits even INT32_MIN can be negated.
  const auto isWhole = [](double t) { return t == std::floor(t) && t >= INT32_MIN && t <= INT32_MAX; };
  if (c[0][0] != 1 || c[0][1] != 0 || c[1][0] != 0 || c[1][1] != 1 || !isWhole(c[0][2]) || !isWhole(c[1][2]))
    return std::nullopt;
  // The result counts from source to destination. A backward map that adds 3 finds its source 3
  // pixels further right, so the image moves by -3.
  const int sign = direction == kuvWarpForward ? 1 : -1;
  return ExactCopy{360, sign * static_cast<int64_t>(c[0][2]), sign * static_cast<int64_t>(c[1][2])};
}

kuvStatus shiftStatus(const Request& request, const ExactCopy& shift) {
  // A source 100 pixels wide, shifted right by 200, misses a destination 150 wide. Only a
  // transparent border makes that a status of its own.
  const bool misses = overlap(shiftedImage(request.srcSize, shift), wholeImage(request.dstSize)).empty();
  return require(!misses || request.borderType != kuvBorderTransparent, kuvStatusQuadEmpty);
}

// --- Zones. There is none where the rectangle's image must be convex and is not.

std::optional<Zone> zoneOf(const Request& request, const Affine& forward, const Bounds& rect,
                           bool mustBeConvex = true) {
  // Has to come first: a rectangle without area is no error and gives an empty zone, whereas
  // callers turn nullopt into kuvStatusBadCoefficients.
  if (!rect.hasArea()) return Zone{};
  const Quad quad = rectToQuad(forward, rect);
  if (mustBeConvex && !isDrawable(quad)) return std::nullopt;
  // A map that mirrors reverses the order of the corners, so the order is taken from the quad
  // itself.
  return quadClipBound(quad, wholeImage(request.dstSize), isClockwise(quad));
}

// `window` is what cubic taps may read.
std::optional<Zone> innerZone(const Request& request, const Affine& forward, const Box& window) {
  const Box source = wholeImage(request.srcSize);
  if (request.interpolation != kuvInterpCubic) return zoneOf(request, forward, source);
  // Cubic taps also read neighbours, so the rectangle is the cubic interior of the source. Unless
  // the border is allInMemory, an image of it that can't be drawn doesn't fail the call.
  return zoneOf(request, forward, cubicInterior(source, window), allInMemory(request.borderType));
}

std::optional<Zone> outerZone(const Request& request, const Affine& forward, bool widened) {
  const double by = widened ? reachOf(request.interpolation) : 0;
  return zoneOf(request, forward, Bounds(wholeImage(request.srcSize)).widened(by));
}

// The zones that a size query counts, from rectangles at least as large as those of the Init.
std::optional<Zone> countedInnerZone(const Request& request, const Affine& forward) {
  const kuviBorderType border = request.borderType;
  // A border that extends the source but has some sides in memory is counted as if all sides were.
  const bool allSides = extendsSource(border) && sidesInMemory(border) != 0;
  return innerZone(request, forward, withSidesInMemory(asRoi(request.srcSize), allSides ? kuvBorderInMem : border));
}

std::optional<Zone> countedOuterZone(const Request& request, const Affine& forward) {
  // The Init widens for a constant border only. Widening here for sides in memory as well makes
  // the count err on the large side.
  return outerZone(request, forward,
                   kindOf(request.borderType) == kuvBorderConstant || sidesInMemory(request.borderType) != 0);
}

// --- The size query. Its formula keeps room for zones that are larger than those of the Inits.

struct Sizes {
  // These are the final values of a warp that copies, but for the room of the copy itself.
  int64_t specBytes = specHeaderBytes, initBytes = leastInitBytes;
};

kuvStatus countTables(const Request& request, const Affine& forward, Sizes& sizes) {
  const kuviBorderType border = request.borderType;
  const std::optional<Zone> inner = countedInnerZone(request, forward);
  if (!inner) return kuvStatusBadCoefficients;
  sizes.specBytes += spanTableBytes(*inner);
  // An empty inner zone alone doesn't mean that nothing is drawn: the border may extend the source
  // on all sides, or the outer zone below may still have pixels.
  bool drawsNothing = inner->empty() && !extendsAllSides(border);

  if (kindOf(border) == kuvBorderConstant ||
      (kindOf(border) == kuvBorderTransparent && request.interpolation == kuvInterpCubic)) {
    const std::optional<Zone> outer = countedOuterZone(request, forward);
    if (!outer) return kuvStatusBadCoefficients;
    sizes.specBytes += spanTableBytes(*outer);
    drawsNothing &= outer->empty();
  }

  const AxisTablesSize axes = axisTablesSize(request, forward);
  sizes.specBytes += axes.specBytes;
  // Replaces the starting value, while the specification's bytes add up.
  sizes.initBytes = axes.initBytes;
  return require(!drawsNothing, kuvStatusQuadEmpty);
}

template <class Out>
kuvStatus affineGetSize(const Request& request, const void* coeffs, kuviWarpDirection direction, Out* pSpecSize,
                        Out* pInitBufSize) {
  // Has to exist before bothWays computes anything and last until the return. affineInit holds one
  // too, so that both work out their zones under the same conditions.
  const NearestScope scope;
  const std::optional<Maps> maps = bothWays(coeffs, direction);
  if (kuvStatus error = firstError(pointers(pSpecSize, pInitBufSize), knownBorder(request.borderType), pointers(coeffs),
                                   size(request.srcSize), size(request.dstSize),
                                   sideLimit(request.srcSize, request.dstSize), knownDataType(request.dataType, true),
                                   knownInterpolation(request.interpolation), knownDirection(direction),
                                   require(maps.has_value(), kuvStatusBadCoefficients), twoPixels(request.srcSize)))
    return error;

  constexpr int64_t exactCopyBytes = 80;
  const std::optional<ExactCopy> shift = wholeShift(coeffs, direction);
  Sizes sizes;
  // A cubic shift gets this room and that of the tables, since its Init may need either.
  if (shift) sizes.specBytes += exactCopyBytes;
  // Whether a cubic warp may copy depends on B, which is not known yet.
  const bool copies = shift && request.interpolation != kuvInterpCubic;
  const kuvStatus status = copies ? shiftStatus(request, *shift) : countTables(request, maps->forward, sizes);
  // Only a negative status withholds the sizes; any other is returned along with them.
  if (status < 0) return status;
  if (kuvStatus error = report(sizes.specBytes, pSpecSize)) return error;
  *pInitBufSize = static_cast<Out>(sizes.initBytes);  // the smaller of the two
  return status;
}

// --- The Inits.

kuvStatus writeTables(WarpSpec* pSpec, SpecHeader& header, const Request& request, const Maps& maps) {
  const kuviBorderType border = request.borderType;
  // The query's zone is worked out again just for its rows, which are the most that the caller's
  // block has room for. If the query counted rows 10 to 19 and the Init finds 10 to 20, row 20 is
  // dropped.
  const std::optional<Zone> countedInner = countedInnerZone(request, maps.forward);
  std::optional<Zone> inner = innerZone(request, maps.forward, cubicWindow(header.srcSize, border));
  if (!countedInner || !inner) return kuvStatusBadCoefficients;
  // Where a corner only touches a column, rounding may give the smaller rectangle rows for which there is no room.
  inner->rows = overlap(inner->rows, countedInner->rows);

  const bool cubic = request.interpolation == kuvInterpCubic, constant = kindOf(border) == kuvBorderConstant;
  std::optional<Zone> outer;
  // A constant border needs an outer zone unless cubic taps find all sides in memory; any other
  // border needs one only if it is transparent and the taps are cubic. The query also counts one
  // for the constant case left out here, which leaves room to spare.
  if (constant ? !(cubic && allInMemory(border)) : cubic && kindOf(border) == kuvBorderTransparent) {
    const std::optional<Zone> countedOuter = countedOuterZone(request, maps.forward);
    outer = outerZone(request, maps.forward, constant);
    if (!countedOuter || !outer) return kuvStatusBadCoefficients;
    outer->rows = overlap(outer->rows, countedOuter->rows);
  }

  std::memcpy(header.coeffs.c, maps.backward.c, sizeof maps.backward.c);
  header.outline = rectToQuad(maps.forward, wholeImage(request.srcSize));
  // writeSpans is an argument, so the spans are written before the axis tables, which get its
  // result.
  writeAxisTables(pSpec, header, writeSpans(pSpec, header, *inner, outer), request, maps.forward);
  // With a border that extends the source, empty zones are no reason for a status. Otherwise the
  // outer zone decides, or the inner one where there is no outer.
  return require(extendsSource(border) || !outer.value_or(*inner).empty(), kuvStatusQuadEmpty);
}

kuvStatus affineInit(SpecId id, const Request& request, const Options& options, const void* coeffs,
                     kuviWarpDirection direction, WarpSpec* pSpec) {
  const NearestScope scope;
  const std::optional<Maps> maps = bothWays(coeffs, direction);
  if (kuvStatus error = firstError(knownBorder(request.borderType), pointers(pSpec, coeffs), size(request.srcSize),
                                   size(request.dstSize), knownDataType(request.dataType, true),
                                   knownDirection(direction), require(maps.has_value(), kuvStatusBadCoefficients),
                                   checkOptions(request, options), sideLimit(request.srcSize, request.dstSize)))
    return error;

  SpecHeader header = describe(request, options);
  header.id = id;
  header.transformKind = kuvWarpAffine;
  // A cubic filter with another B blurs even whole pixels.
  const std::optional<ExactCopy> shift = options.cubicB == 0 ? wholeShift(coeffs, direction) : std::nullopt;
  if (shift) header.exactCopy = *shift;
  // Comes after the argument checks, so a call they refuse leaves the block untouched, and before
  // writeTables, whose tables it would otherwise clear.
  clearSpec(pSpec);
  header.storedStatus = shift ? shiftStatus(request, *shift) : writeTables(pSpec, header, request, *maps);
  // The header is built on the stack and stored only now, so a failed Init leaves tables without a
  // header. A status that is no error is stored in it as well as returned.
  if (header.storedStatus >= 0) writeHeader(pSpec, header);
  return header.storedStatus;
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi;
using namespace kuvi::warp;

kuvStatus kuviWarpAffineGetSize(kuviSize srcSize, kuviSize dstSize, kuviDataType dataType, const double coeffs[2][3],
                                kuviInterpolation interpolation, kuviWarpDirection direction, kuviBorderType borderType,
                                int32_t* pSpecSize, int32_t* pInitBufSize) {
  return affineGetSize({srcSize, dstSize, dataType, interpolation, borderType}, coeffs, direction, pSpecSize,
                       pInitBufSize);
}

// The unnamed int64_t has no part in the sizes.
kuvStatus kuviWarpAffineGetSize_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
                                  const double coeffs[2][3], kuviInterpolation interpolation,
                                  kuviWarpDirection direction, kuviBorderType borderType, int64_t, int64_t* pSpecSize,
                                  int64_t* pInitBufSize) {
  return affineGetSize({srcSize, dstSize, dataType, interpolation, borderType}, coeffs, direction, pSpecSize,
                       pInitBufSize);
}

// METHOD fixes the interpolation, which is why affineInit doesn't check it as the query does.
#define KUVI_INIT(METHOD, L, ID)                                                                               \
  kuvStatus kuviWarpAffine##METHOD##Init##L(Roi##L srcSize, Roi##L dstSize, kuviDataType dataType,             \
                                            const double coeffs[2][3], kuviWarpDirection direction,            \
                                            int32_t numChannels, kuviBorderType borderType,                    \
                                            const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec) { \
    return affineInit(ID, {srcSize, dstSize, dataType, kuvInterp##METHOD, borderType},                         \
                      {numChannels, pBorderValue, smoothEdge}, coeffs, direction, pSpec);                      \
  }
// A valueB other than 0 sends even a shift by whole pixels through the tables.
#define KUVI_CUBIC_INIT(L, ID)                                                                                      \
  kuvStatus kuviWarpAffineCubicInit##L(Roi##L srcSize, Roi##L dstSize, kuviDataType dataType,                       \
                                       const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, \
                                       double valueB, double valueC, kuviBorderType borderType,                     \
                                       const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec,             \
                                       uint8_t* pInitBuf) {                                                         \
    return affineInit(ID, {srcSize, dstSize, dataType, kuvInterpCubic, borderType},                                 \
                      {numChannels, pBorderValue, smoothEdge, valueB, valueC, pInitBuf}, coeffs, direction, pSpec); \
  }
// The ID goes with the suffix and is stored in the header, so the two kinds of specification can
// be told apart.
KUVI_INIT(Nearest, , kuvSpecIdWarp)
KUVI_INIT(Nearest, _L, kuvSpecIdWarpL)
KUVI_INIT(Linear, , kuvSpecIdWarp)
KUVI_INIT(Linear, _L, kuvSpecIdWarpL)
KUVI_CUBIC_INIT(, kuvSpecIdWarp)
KUVI_CUBIC_INIT(_L, kuvSpecIdWarpL)
#undef KUVI_CUBIC_INIT
#undef KUVI_INIT
