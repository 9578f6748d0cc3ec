// The specification of a resize: a header on the next cache line of the caller's block, and behind it the tables of
// both axes. Every resizer but the filter resize fills and reads this one header.
#pragma once

#include <cmath>

#include "frame/block.h"
#include "kuvi/resize.h"

// A specification serves only the calls whose sizes are as wide as its Init's.
constexpr uint32_t kuvSpecIdResize = 0x4B617389, kuvSpecIdResizeL = 0x4B61738C;

struct ResizeAxisSpec {
  int32_t srcLen, dstLen;
  int32_t srcLenReduced, dstLenReduced;  // divided by their greatest common divisor
  int32_t halfLen;                       // taps on each side of a sample point; also the width of the border
  int32_t lowEdgeCount, highEdgeCount;   // how many of the first and of the last positions have taps outside the source
  int32_t taps;                          // super-sampling: entries of the tables for each position of a period
  double shift;                          // super-sampling: in destination pixels
  // Distances from the header. There is an index for each destination position, as Taps describes it. The weights are
  // floats or doubles, position by position. In fast mode they are pairs of int16_t in 16384ths: for each pair of taps
  // a table with all positions, so that one register holds a pair of four neighbours.
  ptrdiff_t indexTable, weights;
  ptrdiff_t weightStep;  // bytes from one position's weights to the next one's

  double ratio() const { return static_cast<double>(srcLenReduced) / dstLenReduced; }
  // The source pixel in which destination position d begins: where the source pointer of a tile stands.
  // The same in every rounding mode, since the query that a caller asked may have run in another one.
  ptrdiff_t sourceOrigin(ptrdiff_t d) const;
};

struct ResizeSpec {
  uint32_t specId;
  kuviDataType weightType;  // 64f; 16s for linear in fast mode; else 32f, also for the other filters in fast mode
  kuviInterpolation interpolation;
  bool antialiasing;
  ResizeMode mode;
  kuviDataType dataType;  // as the Init records it: only 8u may change to fast mode
  float cubicB, cubicC;
  ResizeAxisSpec axisX, axisY;
  bool smoothEdge = false;       // super-sampling on a shifted grid
  bool ordinaryWeights = false;  // antialiasing: without their signs, those of no row add up to nearly 3

  const uint8_t* table(ptrdiff_t distance) const { return reinterpret_cast<const uint8_t*>(this) + distance; }
  uint8_t* table(ptrdiff_t distance) { return reinterpret_cast<uint8_t*>(this) + distance; }
  ptrdiff_t index(const ResizeAxisSpec& axis, ptrdiff_t entry) const {
    return kuvi::load<int32_t>(table(axis.indexTable + 4 * entry));
  }
};

namespace kuvi::resize {

// What the size queries reserve for the header.
constexpr ptrdiff_t headerBytes = 272;
static_assert(sizeof(ResizeSpec) <= headerBytes);

using Offset = kuviPoint;
using Offset_L = kuviPointL;
constexpr uint32_t specId = kuvSpecIdResize, specId_L = kuvSpecIdResizeL;

struct Position {
  ptrdiff_t x, y;
  Position(kuviPoint p) : x(p.x), y(p.y) {}
  Position(kuviPointL p) : x(p.x), y(p.y) {}
};

inline const ResizeSpec& specIn(const ResizeSpec* pSpec) {
  return *reinterpret_cast<const ResizeSpec*>(specOnCacheLine(pSpec));
}
inline ResizeSpec& specIn(ResizeSpec* pSpec) { return *reinterpret_cast<ResizeSpec*>(specOnCacheLine(pSpec)); }

inline bool isShifted(const ResizeSpec& spec) { return spec.axisX.shift != 0 || spec.axisY.shift != 0; }

// --- Checks for firstError.

inline kuvStatus notEmpty(Size s) { return s.width == 0 || s.height == 0 ? kuvStatusNothingToDo : kuvStatusOk; }

// Any side of 0 comes before any negative one.
inline kuvStatus imageSizes(Size src, Size dst) {
  return firstError(notEmpty(src), notEmpty(dst), size(src), size(dst));
}

inline kuvStatus sourceHolds(Size src, ptrdiff_t taps) {
  return src.width < taps || src.height < taps ? kuvStatusBadSize : kuvStatusOk;
}

inline kuvStatus noEnlargement(Size src, Size dst) {
  return src.width < dst.width || src.height < dst.height ? kuvStatusBadSize : kuvStatusOk;
}

inline kuvStatus twoOrThreeLobes(uint32_t lobes) { return require(lobes == 2 || lobes == 3, kuvStatusBadMode); }

// The types that every interpolation takes.
inline kuvStatus commonDataType(kuviDataType type) { return dataTypeAmong<px_8u, px_16u, px_16s, px_32f>(type); }

inline kuvStatus matches(bool asExpected) { return require(asExpected, kuvStatusSpecMismatch); }

// The queries for 64f ask for weights in doubles, too.
template <class T>
kuvStatus queryFits(const ResizeSpec& spec, uint32_t id) {
  return matches(spec.specId == id && (!std::is_same_v<T, double> || spec.weightType == kuvDataType64f));
}

inline kuvStatus offsetInside(const ResizeSpec& spec, Position offset) {
  const bool inside = offset.x >= 0 && offset.y >= 0 && offset.x < spec.axisX.dstLen && offset.y < spec.axisY.dstLen;
  return require(inside, kuvStatusOutOfRange);
}

// --- Tiles.

// What lies inside the destination.
inline Rect cutTile(const ResizeSpec& spec, Position offset, Size tile) {
  return {offset.x, offset.y, std::min(tile.width, spec.axisX.dstLen - offset.x),
          std::min(tile.height, spec.axisY.dstLen - offset.y)};
}

// A tile that is cut only because of its offset gives no warning.
inline kuvStatus trimWarning(const ResizeSpec& spec, Size tile) {
  return tile.width > spec.axisX.dstLen || tile.height > spec.axisY.dstLen ? kuvStatusTileTrimmed : kuvStatusOk;
}

// --- Building.

// An axis with its lengths and nothing else.
ResizeAxisSpec reducedAxis(ptrdiff_t srcLen, ptrdiff_t dstLen);

// Super-sampling by p : q without a shift: the most source pixels that a position touches.
inline ptrdiff_t plainTaps(ptrdiff_t p, ptrdiff_t q) { return p / q + std::min<ptrdiff_t>(p % q, 2); }

// Where the centre of a destination pixel lies: `fraction` of a pixel behind the centre of source pixel `index`.
struct SamplePoint {
  int32_t index;
  double fraction;
};
inline SamplePoint samplePoint(const ResizeAxisSpec& axis, ptrdiff_t d) {
  const double s = (static_cast<double>(d) + 0.5) * axis.ratio() - 0.5, whole = std::floor(s);
  return {static_cast<int32_t>(whole), s - whole};
}

// Fills an axis's index table with its sample points, and counts the positions at its edges.
void placeSamplePoints(ResizeSpec& spec, ResizeAxisSpec& axis);

// All that a specification for nearest, linear, cubic or Lanczos is built from.
struct Recipe {
  uint32_t specId;
  kuviInterpolation interpolation;
  Size src, dst;
  int32_t halfLen = 0;
  kuviDataType dataType = 0;
  ResizeMode mode = kuvResizeModeAccurate;
  float cubicB = 0, cubicC = 0;
};
void buildSpec(const Recipe& recipe, ResizeSpec* pSpec);

}  // namespace kuvi::resize
