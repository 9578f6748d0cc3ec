// The part of a tile that the shifted image covers has an interior, which goes by the table, and a frame, whose pixels
// are averaged one by one in doubles and truncated. A smooth edge adds the partly covered pixels around it.
#include "resize_super/shift.h"

#include "frame/float_control.h"
#include "resize_super/tile.h"

namespace kuvi::resize {
namespace {

ptrdiff_t floorNear(double x) { return static_cast<ptrdiff_t>(std::floor(x + nearness)); }
ptrdiff_t ceilNear(double x) { return static_cast<ptrdiff_t>(std::ceil(x - nearness)); }

Rect rectOf(Range columns, Range rows) { return {columns.first, rows.first, columns.count(), rows.count()}; }

// A line of destination pixels, the covered line whose values it takes, and how much of it the image covers.
struct EdgeLine {
  ptrdiff_t position = -1, from = -1;
  double coverage = 0;
};

// One axis of a tile: where its pixels lie, the same in every rounding mode.
class ShiftedAxis {
 public:
  ShiftedAxis(const ResizeSpec& spec, const ResizeAxisSpec& axisSpec, ptrdiff_t first, ptrdiff_t count)
      : axis(axisSpec) {
    const NearestScope scope;
    // The ends of the image, inside the tile.
    const double low = std::max(static_cast<double>(first), axis.shift),
                 high = std::min(static_cast<double>(first + count), axis.dstLen + axis.shift);
    if (std::isnan(axis.shift) || high <= low) return;
    sourceEnd = std::min<ptrdiff_t>(ceilNear(inSource(first + count)), axis.srcLen);
    // Without a smooth edge a pixel counts from half on.
    covered = spec.smoothEdge
                  ? Range{ceilNear(low), floorNear(high)}
                  : Range{static_cast<ptrdiff_t>(low + 0.4999999999), static_cast<ptrdiff_t>(high + 0.5000000001)};
    interior = withoutFrame();
    if (!interior.empty()) interior.end = fittedToTable(spec);
    if (spec.smoothEdge) findEdgeLines(low, high);
  }

  double inSource(ptrdiff_t position) const { return (static_cast<double>(position) - axis.shift) * axis.ratio(); }

  // Calls visit(EdgeLine) for the partly covered lines at the image's ends.
  template <class Visit>
  void eachEdgeLine(Visit visit) const {
    for (const EdgeLine& line : edgeLines)
      if (line.position >= 0) visit(line);
  }
  template <class Visit>
  void eachCoveredLine(Visit visit) const {
    for (ptrdiff_t position = covered.first; position < covered.end; ++position) visit(EdgeLine{position, position, 1});
  }

  const ResizeAxisSpec& axis;
  Range covered{0, 0}, interior{0, 0};
  ptrdiff_t sourceEnd = 0;  // behind the last source pixel that the query for the tile's region names

 private:
  Range withoutFrame() const {
    // The least shift has no frame, unless the ratio makes it a share of a pixel beyond the source.
    const double shift = std::abs(axis.shift);
    if (shift <= nearness && shift * axis.ratio() < leastShare / 2) return covered;
    return {covered.first + 1, std::max(covered.end - 1, covered.first + 1)};
  }

  // The interior ends where it covers more source pixels than the table names for it, if a period ends with the last
  // of its own pixels. This decides which results are rounded and which are truncated.
  ptrdiff_t fittedToTable(const ResizeSpec& spec) const {
    const auto [begin, end] = interior;
    const ptrdiff_t p = axis.srcLenReduced, q = axis.dstLenReduced;
    const ptrdiff_t tableEnd = end % q == 0 ? Entries(spec, axis, end).pixel(0)
                                            : Entries(spec, axis, end - 1).pixel(axis.taps - 1) + 1;
    const ptrdiff_t reach = floorNear(inSource(begin)) + tableEnd - Entries(spec, axis, begin).pixel(0);
    if (ceilNear(inSource(end)) <= reach) return end;
    const double last = std::floor((axis.shift + nearness) + static_cast<double>(q * reach) / static_cast<double>(p));
    return std::clamp(static_cast<ptrdiff_t>(last), begin, end);
  }

  void findEdgeLines(double low, double high) {
    const double fraction = std::abs(std::trunc(axis.shift) - axis.shift);
    const ptrdiff_t before = floorNear(low), behind = ceilNear(high);
    if (before < covered.first && floorNear(inSource(before)) < 0)
      edgeLines[0] = {before, covered.first, axis.shift > 0 ? 1 - fraction : fraction};
    if (behind > covered.end && ceilNear(inSource(behind)) > axis.srcLen)
      edgeLines[1] = {behind - 1, covered.end - 1, axis.shift >= 0 ? fraction : 1 - fraction};
  }

  std::array<EdgeLine, 2> edgeLines{};
};

// The source pixels under one destination position. Those beyond the image stand for its edge pixel. An interval that
// enters a pixel by exactly `nearness` counts it, but the tile's source region doesn't, so its end is an edge too.
struct Interval {
  ptrdiff_t first, last, lastPixel;
  double firstShare, lastShare;

  // Calls visit(pixel, its share) in ascending order.
  template <class Visit>
  void eachPixel(Visit visit) const {
    const auto pixel = [this](ptrdiff_t i) { return std::clamp<ptrdiff_t>(i, 0, lastPixel); };
    visit(pixel(first), firstShare);
    for (ptrdiff_t i = first + 1; i < last; ++i) visit(pixel(i), 1.0);
    if (last > first) visit(pixel(last), lastShare);
  }
};

constexpr ptrdiff_t pieceLength = 64;
using Intervals = std::array<Interval, pieceLength>;

// Those of `count` positions from `begin` on.
Intervals intervalsOf(const ShiftedAxis& of, ptrdiff_t begin, ptrdiff_t count) {
  const NearestScope scope;
  Intervals intervals;
  const double ratio = of.axis.ratio();
  for (ptrdiff_t i = 0; i < count; ++i) {
    const double from = of.inSource(begin + i), to = from + ratio;
    const ptrdiff_t first = floorNear(from), last = static_cast<ptrdiff_t>(std::floor(to - nearness));
    intervals[i] = {first, last, of.sourceEnd - 1, static_cast<double>(first + 1) - from,
                    to - static_cast<double>(last)};
  }
  return intervals;
}

// A mean of elements, which never leaves their range by a whole step.
template <class T>
void storeTruncated(uint8_t* p, double mean) {
  store(p, static_cast<T>(mean));
}

template <class T, int C>
void averagePixel(Source<T> src, const Interval& columns, const Interval& rows, uint8_t* dst) {
  double sums[C] = {}, area = 0;
  rows.eachPixel([&](ptrdiff_t y, double rowShare) {
    const uint8_t* const row = src.row(y);
    columns.eachPixel([&](ptrdiff_t x, double columnShare) {
      for (int c = 0; c < C; ++c) sums[c] += load<T>(row + (x * C + c) * sizeof(T)) * rowShare * columnShare;
      area += rowShare * columnShare;
    });
  });
  for (int c = 0; c < C; ++c) storeTruncated<T>(dst + c * sizeof(T), sums[c] / area);
}

template <class T, int C>
[[gnu::flatten]] void averagePixels(const Reduction<T>& job, const ShiftedAxis& x, const ShiftedAxis& y, Rect area) {
  eachPiece(area.height, pieceLength, [&](ptrdiff_t top, ptrdiff_t height) {
    const Intervals rows = intervalsOf(y, area.y + top, height);
    eachPiece(area.width, pieceLength, [&](ptrdiff_t left, ptrdiff_t width) {
      const Intervals columns = intervalsOf(x, area.x + left, width);
      for (ptrdiff_t j = 0; j < height; ++j) {
        uint8_t* const dst = job.dst.row(area.y + top + j) + (area.x + left) * C * sizeof(T);
        for (ptrdiff_t i = 0; i < width; ++i) averagePixel<T, C>(job.src, columns[i], rows[j], dst + i * C * sizeof(T));
      }
    });
  });
}

template <class T>
void averageEach(const Reduction<T>& job, const ShiftedAxis& x, const ShiftedAxis& y, Range columns, Range rows) {
  const Rect area = rectOf(columns, rows);
  if (area.empty()) return;
  if (job.channels == 1) averagePixels<T, 1>(job, x, y, area);
  else if (job.channels == 3) averagePixels<T, 3>(job, x, y, area);
  else averagePixels<T, 4>(job, x, y, area);
}

// Each partly covered pixel is blended with its nearest covered one, over what the destination held.
template <class T>
void smoothEdges(const Reduction<T>& job, const ShiftedAxis& x, const ShiftedAxis& y) {
  const auto blendPixel = [&](EdgeLine column, EdgeLine row) {
    const double coverage = column.coverage * row.coverage;
    for (ptrdiff_t c = 0; c < job.channels; ++c) {
      uint8_t* const target = job.dst.row(row.position) + (column.position * job.channels + c) * sizeof(T);
      const double old = load<T>(target);
      const double inside = load<T>(job.dst.row(row.from) + (column.from * job.channels + c) * sizeof(T));
      storeTruncated<T>(target, old * (1 - coverage) + inside * coverage);
    }
  };
  x.eachEdgeLine([&](EdgeLine column) {
    y.eachCoveredLine([&](EdgeLine row) { blendPixel(column, row); });
    y.eachEdgeLine([&](EdgeLine row) { blendPixel(column, row); });
  });
  y.eachEdgeLine([&](EdgeLine row) { x.eachCoveredLine([&](EdgeLine column) { blendPixel(column, row); }); });
}

}  // namespace

template <class T>
kuvStatus reduceShiftedTile(const Reduction<T>& job, Rect tile) {
  const ResizeSpec& spec = job.spec;
  const ShiftedAxis x(spec, spec.axisX, tile.x, tile.width), y(spec, spec.axisY, tile.y, tile.height);
  if (x.covered.empty() || y.covered.empty()) return kuvStatusNothingToDo;

  const Range columns = x.interior, rows = y.interior;
  reduceInStrips(job, rectOf(columns, rows), {usualOrder(job)});
  averageEach(job, x, y, x.covered, {y.covered.first, rows.first});
  averageEach(job, x, y, {x.covered.first, columns.first}, rows);
  averageEach(job, x, y, {columns.end, x.covered.end}, rows);
  averageEach(job, x, y, x.covered, {rows.end, y.covered.end});
  if (spec.smoothEdge) smoothEdges(job, x, y);
  return kuvStatusOk;
}

template kuvStatus reduceShiftedTile(const Reduction<px_8u>&, Rect);
template kuvStatus reduceShiftedTile(const Reduction<px_16u>&, Rect);
template kuvStatus reduceShiftedTile(const Reduction<px_16s>&, Rect);
template kuvStatus reduceShiftedTile(const Reduction<px_32f>&, Rect);

}  // namespace kuvi::resize
