// What a warp specification holds, and the steps that all its Inits share.
// The block lies at the caller's pointer at any alignment and may be copied: a header, then the span tables, then the
// axis tables, found by their distances from its beginning.
#pragma once

#include "frame/bordered.h"
#include "geometry/checks.h"
#include "geometry/polygon.h"
#include "kuvi/warp.h"

namespace kuvi::warp {

// The perspective Inits write none, and none writes the last.
enum SpecId : uint32_t {
  kuvSpecIdWarp = 0x4B617394,
  kuvSpecIdWarpL = 0x4B617395,
  kuvSpecIdWarpQuad = 0x4B617396,
  kuvSpecIdWarpQuadL = 0x4B617397
};

// The columns of a zone: a Span for each of its rows.
struct SpanTable {
  Span rows;
  int64_t place = 0;  // 0 where there is no such table

  bool exists() const { return place != 0; }
  Span at(const uint8_t* block, int64_t y) const {
    return rows.holds(y) ? load<Span>(block + place + (y - rows.first) * sizeof(Span)) : Span{};
  }
};

// A warp that moves whole pixels: source pixel (0, 0) lands on (x, y), and the source is turned about it,
// anticlockwise.
struct ExactCopy {
  int32_t angleCode = 0;  // 90, 180, 270 or 360; 0 for any other warp
  int64_t x = 0, y = 0;
};

// Where the source lands if it is not turned.
inline Box shiftedImage(Size srcSize, const ExactCopy& shift) {
  return {shift.x, shift.y, shift.x + srcSize.width - 1, shift.y + srcSize.height - 1};
}

struct SpecHeader {
  uint32_t id = 0;
  kuviWarpKind transformKind = 0;
  kuviInterpolation interpolation = 0;
  kuviDataType dataType = 0;
  int32_t channels = 0;
  kuvStatus storedStatus = 0;  // what every call answers in place of its work, unless it is 0

  kuviSize srcSize{}, dstSize{};
  kuviPoint srcOrigin{};     // the pixel that a call's source pointer stands on
  int32_t finiteSrcRoi = 0;  // a source region was given: nothing is filled

  Perspective coeffs{};  // destination to source; an affine map has the first two rows
  double cubicB = 0, cubicC = 0;
  kuviBorderType borderType = 0;
  double borderValue[4] = {};

  // Inner pixels have all their taps in readable memory; outer ones get a value from the source at all.
  SpanTable inner, outer;
  int64_t axisTables = 0;  // their place, or 0
  ExactCopy exactCopy;     // stands in for all tables

  int32_t smoothEdge = 0;
  Quad outline{};  // of the source in the destination, for smooth edges
};

// What the size queries count for the header.
constexpr int64_t specHeaderBytes = 336;
static_assert(sizeof(SpecHeader) <= specHeaderBytes);

// --- Borders.

inline kuvStatus knownBorder(kuviBorderType type) {
  return borderAmong<kuvBorderReplicate, kuvBorderConstant, kuvBorderTransparent>(type);
}

inline bool allInMemory(kuviBorderType type) { return sidesInMemory(type) == kuvBorderInMem; }

// Whether the kind makes up pixels beyond the source, rather than leaving the destination as it is there.
inline bool extendsSource(kuviBorderType type) {
  return kindOf(type) == kuvBorderReplicate || kindOf(type) == kuvBorderConstant;
}

// The same for the paths that extend the source only where no side is in memory.
inline bool extendsAllSides(kuviBorderType type) { return extendsSource(type) && sidesInMemory(type) == 0; }

// The source and one pixel beyond each side that is in memory.
Box withSidesInMemory(kuviSize srcSize, kuviBorderType type);

// What cubic taps read. Replicated and constant borders begin at column and row 0, unless all sides are in memory.
Box cubicWindow(kuviSize srcSize, kuviBorderType type);

// The part of a source rectangle whose cubic taps lie in a window.
inline Box cubicInterior(const Box& rect, const Box& window) {
  return overlap(rect, {window.x0 + 1, window.y0 + 1, window.x1 - 1, window.y1 - 1});
}

// How far beyond the source a point still depends on it.
inline double reachOf(kuviInterpolation code) { return code == kuvInterpCubic ? 2 : code == kuvInterpLinear ? 1 : 0.5; }

// --- Inits and size queries. Both compute in a NearestScope, so that a specification fits in every rounding mode.

// What a size query is told, and an Init too.
struct Request {
  Size srcSize, dstSize;
  kuviDataType dataType;
  kuviInterpolation interpolation;
  kuviBorderType borderType;
};

// What only an Init is told; the last three only a cubic one.
struct Options {
  int32_t channels;
  const double* pBorderValue;
  int32_t smoothEdge;
  double cubicB = 0, cubicC = 0;
  const uint8_t* pInitBuf = nullptr;
};

// The border value, the channels, smooth edges, the init buffer, and a source of two pixels each way.
kuvStatus checkOptions(const Request& request, const Options& options);

// The fields that only repeat arguments, whose sizes fit 32 bits. A constant border without a value gets zeros.
SpecHeader describe(const Request& request, const Options& options);

// What a size query counts for a zone's table, and for an init buffer that has no work.
inline int64_t spanTableBytes(const Zone& zone) { return 16 + 8 * std::max<int64_t>(zone.rows.count(), 1); }
constexpr int32_t leastInitBytes = 64;

// Leaves a block that every call refuses, should the geometry fail after the checks have passed.
void clearSpec(WarpSpec* pSpec);

// Writes the tables, the inner one cut to the rows of the outer, and enters them in `header`. Answers where they end.
int64_t writeSpans(WarpSpec* pSpec, SpecHeader& header, Zone inner, const std::optional<Zone>& outer);

inline void writeHeader(WarpSpec* pSpec, const SpecHeader& header) { store(pSpec, header); }

}  // namespace kuvi::warp
