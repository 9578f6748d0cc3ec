// Which warps get axis tables, for which part of the destination, and what these hold.
#include "warp/axis_tables.h"

#include "frame/float_control.h"
#include "interpolation/weights.h"

namespace kuvi::warp {
namespace {

// Of one position: a fraction, or four weights.
ptrdiff_t weightBytes(kuviInterpolation code) { return (code == kuvInterpCubic ? 4 : 1) * sizeof(float); }

// The types and scales for which the resizers' passes stand in.
bool isAxisAligned(const Request& request, const Affine& forward) {
  const auto& c = forward.c;
  if (c[0][1] != 0 || c[1][0] != 0 || request.dataType == kuvDataType64f) return false;
  if (request.interpolation == kuvInterpLinear) return request.dataType != kuvDataType8u;
  return request.interpolation == kuvInterpCubic && std::min(std::abs(c[0][0]), std::abs(c[1][1])) >= 2.0 / 3;
}

// --- Rectangles of the destination.

constexpr double tolerance = 1e-10;

// Where a source rectangle lands, from left to right and from top to bottom.
Bounds imageOf(const Bounds& source, const Affine& forward) {
  Point first = forward({source.x0, source.y0}), last = forward({source.x1, source.y1});
  if (forward.c[0][0] < 0) std::swap(first.x, last.x);
  if (forward.c[1][1] < 0) std::swap(first.y, last.y);
  return {first.x, first.y, last.x, last.y};
}

Box cutToDestination(const Bounds& whole, Size dstSize) {
  return {limited(whole.x0, 0, dstSize.width), limited(whole.y0, 0, dstSize.height),
          limited(whole.x1, -1, dstSize.width - 1), limited(whole.y1, -1, dstSize.height - 1)};
}

// The pixels whose points lie in a source rectangle.
Box axisInnerRect(const Request& request, const Affine& forward, const Box& source) {
  const Bounds image = imageOf(source, forward).widened(tolerance);
  return cutToDestination({std::ceil(image.x0), std::ceil(image.y0), std::floor(image.x1), std::floor(image.y1)},
                          request.dstSize);
}

// The pixels that depend on the source at all, rounded outwards. Sizes show that mirrored columns get one more.
Box axisOuterRect(const Request& request, const Affine& forward) {
  const Bounds image = imageOf(Bounds(wholeImage(request.srcSize)).widened(reachOf(request.interpolation)), forward);
  const double sideways = forward.c[0][0] < 0 ? -tolerance : tolerance;
  return cutToDestination({std::floor(image.x0 + sideways), std::floor(image.y0 + tolerance),
                           std::ceil(image.x1 - sideways), std::ceil(image.y1 - tolerance)},
                          request.dstSize);
}

// The pixels whose taps are all readable; cubic tables cover these.
Box axisAlignedRect(const Request& request, const Affine& forward) {
  const Box image = wholeImage(request.srcSize);
  if (request.interpolation == kuvInterpLinear)
    return axisInnerRect(request, forward, {0, 0, image.x1 - 1, image.y1 - 1});
  const auto margin = [&](int side, int pixels) { return request.borderType & side ? 0 : pixels; };
  return axisInnerRect(request, forward,
                       {margin(kuvBorderInMemLeft, 1), margin(kuvBorderInMemTop, 1),
                        image.x1 - margin(kuvBorderInMemRight, 2), image.y1 - margin(kuvBorderInMemBottom, 2)});
}

// The pixels that the warp interpolates; linear tables cover these, and sizes count them. None without tables.
Box interpolatedRect(const Request& request, const Affine& forward) {
  if (!isAxisAligned(request, forward) || axisAlignedRect(request, forward).empty()) return {0, 0, -1, -1};
  if (request.borderType == kuvBorderReplicate) return wholeImage(request.dstSize);
  if (request.borderType == kuvBorderConstant) return axisOuterRect(request, forward);
  return axisInnerRect(request, forward, wholeImage(request.srcSize));
}

// --- Entries.

// The indices at which cells may lie.
Box cellRange(const SpecHeader& spec) {
  const Box image = wholeImage(spec.srcSize), window = withSidesInMemory(spec.srcSize, spec.borderType);
  if (spec.interpolation == kuvInterpCubic) return {window.x0 + 1, window.y0 + 1, window.x1 - 2, window.y1 - 2};
  if (spec.borderType == kuvBorderConstant) return {-1, -1, image.x1, image.y1};
  return {0, 0, image.x1 - 1, image.y1 - 1};
}

struct Axis {
  double scale, offset;     // of the forward map
  int64_t first, count;     // destination positions
  int64_t lowest, highest;  // indices
};

// Writes the indices, then weigh(fraction) for each; answers where they end.
template <class Weigh>
uint8_t* writeAxis(uint8_t* indices, const Axis& axis, Weigh weigh) {
  uint8_t* weights = indices + axis.count * sizeof(int32_t);
  const double backward = 1 / axis.scale;
  for (int64_t k = 0; k < axis.count; ++k) {
    const double position = (double(axis.first + k) - axis.offset) * backward;
    const int64_t index = limited(std::floor(position), axis.lowest, axis.highest);
    store(indices + k * sizeof(int32_t), static_cast<int32_t>(index));
    const auto entry = weigh(static_cast<float>(std::clamp(position - double(index), 0.0, 1.0)));
    store(weights, entry);
    weights += sizeof entry;
  }
  return weights;
}

Taps tapsAt(const uint8_t* indices, ptrdiff_t count, kuviInterpolation code) {
  return {indices, indices + count * sizeof(int32_t), weightBytes(code), count};
}

}  // namespace

AxisTables::AxisTables(const uint8_t* block, const SpecHeader& spec)
    : rect(load<Box>(block + spec.axisTables)),
      allColumns(tapsAt(block + spec.axisTables + sizeof(Box), rect.width(), spec.interpolation)),
      allRows(tapsAt(allColumns.weightsOf(rect.width()), rect.height(), spec.interpolation)) {}

AxisTablesSize axisTablesSize(const Request& request, const Affine& forward) {
  const Box rect = interpolatedRect(request, forward);
  if (rect.empty()) return {};
  constexpr int64_t fixedBytes = 304;
  const int64_t wordEach = 4 * (roundedUp(rect.width(), 32) + roundedUp(rect.height(), 32));
  if (request.interpolation == kuvInterpLinear) return {2 * wordEach + fixedBytes};
  const auto weights = [](int64_t count) { return 4 * (roundedUp(4 * count, 32) + 96); };
  return {weights(rect.width()) + weights(rect.height()) + wordEach + fixedBytes, wordEach + leastInitBytes};
}

void writeAxisTables(WarpSpec* pSpec, SpecHeader& header, int64_t place, const Request& request,
                     const Affine& forward) {
  const bool cubic = request.interpolation == kuvInterpCubic;
  // Linear tables would end before the ring that such a border blends.
  if (!cubic && kindOf(request.borderType) == kuvBorderConstant && sidesInMemory(request.borderType)) return;
  Box rect = interpolatedRect(request, forward);
  if (cubic) rect = overlap(rect, axisAlignedRect(request, forward));
  if (rect.empty()) return;

  header.axisTables = place;
  uint8_t* const tables = specAtPointer(pSpec) + place;
  store(tables, rect);
  const Box cells = cellRange(header);
  const Axis columns{forward.c[0][0], forward.c[0][2], rect.x0, rect.width(), cells.x0, cells.x1};
  const Axis rows{forward.c[1][1], forward.c[1][2], rect.y0, rect.height(), cells.y0, cells.y1};
  const auto writeBoth = [&](auto weigh) { writeAxis(writeAxis(tables + sizeof rect, columns, weigh), rows, weigh); };
  if (cubic) {
    const FlushingScope scope;
    writeBoth(CubicWeights(static_cast<float>(header.cubicB), static_cast<float>(header.cubicC)));
  } else {
    writeBoth([](float fraction) { return fraction; });
  }
}

}  // namespace kuvi::warp
