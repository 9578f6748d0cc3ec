// The part of a tile that the shifted image covers has an interior, which goes by the table, and a frame, whose pixels
// are averaged one by one in doubles and truncated. A smooth edge adds the partly covered pixels around it.
#include "resize/super/shift.h"

#include "resize/super/tile.h"

namespace kuvi::resize {
namespace {

ptrdiff_t floorNear(double x) { return static_cast<ptrdiff_t>(std::floor(x + nearness)); }
ptrdiff_t ceilNear(double x) { return static_cast<ptrdiff_t>(std::ceil(x - nearness)); }

// Positions along one axis; `end` is the first behind them.
struct Span {
  ptrdiff_t begin, end;
  bool empty() const { return end <= begin; }
};

Rect rectOf(Span columns, Span rows) {
  return {columns.begin, rows.begin, columns.end - columns.begin, rows.end - rows.begin};
}

// A line of destination pixels, the covered line whose values it takes, and how much of it the image covers.
struct EdgeLine {
  ptrdiff_t position, from;
  double coverage;
};

// One axis of a tile.
class ShiftedAxis {
 public:
  ShiftedAxis(const ResizeAxisSpec& axisSpec, ptrdiff_t first, ptrdiff_t count, bool smoothEdge)
      : axis(axisSpec),
        low(std::max(static_cast<double>(first), axis.shift)),
        high(std::min(static_cast<double>(first + count), axis.dstLen + axis.shift)) {
    if (std::isnan(axis.shift) || high <= low) return;
    sourceEnd = std::min<ptrdiff_t>(ceilNear(inSource(first + count)), axis.srcLen);
    // Without a smooth edge a pixel counts from half on.
    covered = smoothEdge
                  ? Span{ceilNear(low), floorNear(high)}
                  : Span{static_cast<ptrdiff_t>(low + 0.4999999999), static_cast<ptrdiff_t>(high + 0.5000000001)};
  }

  double inSource(ptrdiff_t position) const { return (static_cast<double>(position) - axis.shift) * axis.ratio(); }

  Span withoutFrame() const {
    // The least shift has no frame, unless the ratio makes it a share of a pixel beyond the source.
    const double shift = std::abs(axis.shift);
    if (shift <= nearness && shift * axis.ratio() < leastShare / 2) return covered;
    return {covered.begin + 1, std::max(covered.end - 1, covered.begin + 1)};
  }

  // The interior ends where it covers more source pixels than the table names for it, if a period ends with the last
  // of its own pixels. This decides which results are rounded and which are truncated.
  Span fittedToTable(const ResizeSpec& spec, Span inner) const {
    const ptrdiff_t p = axis.srcLenReduced, q = axis.dstLenReduced;
    const ptrdiff_t tableEnd = inner.end % q == 0 ? tableOrigin(axis) + inner.end / q * p
                                                  : Entries(spec, axis, inner.end - 1).pixel(axis.taps - 1) + 1;
    const ptrdiff_t reach = floorNear(inSource(inner.begin)) + tableEnd - Entries(spec, axis, inner.begin).pixel(0);
    if (ceilNear(inSource(inner.end)) <= reach) return inner;
    const double end = std::floor((axis.shift + nearness) + static_cast<double>(q * reach) / static_cast<double>(p));
    return {inner.begin, std::clamp(static_cast<ptrdiff_t>(end), inner.begin, inner.end)};
  }

  // Calls visit(EdgeLine) for the partly covered lines at the image's ends.
  template <class Visit>
  void eachEdgeLine(Visit visit) const {
    const double fraction = std::abs(std::trunc(axis.shift) - axis.shift);
    const ptrdiff_t before = floorNear(low), behind = ceilNear(high);
    if (before < covered.begin && floorNear(inSource(before)) < 0)
      visit(EdgeLine{before, covered.begin, axis.shift > 0 ? 1 - fraction : fraction});
    if (behind > covered.end && ceilNear(inSource(behind)) > axis.srcLen)
      visit(EdgeLine{behind - 1, covered.end - 1, axis.shift >= 0 ? fraction : 1 - fraction});
  }
  template <class Visit>
  void eachCoveredLine(Visit visit) const {
    for (ptrdiff_t position = covered.begin; position < covered.end; ++position) visit(EdgeLine{position, position, 1});
  }

  const ResizeAxisSpec& axis;
  Span covered{0, 0};
  ptrdiff_t sourceEnd = 0;  // behind the last source pixel that the query for the tile's region names

 private:
  const double low, high;  // the ends of the image, inside the tile
};

// The source pixels under one destination position. Those beyond the image stand for its edge pixel. An interval that
// enters a pixel by exactly `nearness` counts it, but the tile's source region doesn't, so its end is an edge too.
class Interval {
 public:
  Interval(const ShiftedAxis& of, ptrdiff_t position) : lastPixel(of.sourceEnd - 1) {
    const double begin = of.inSource(position), end = begin + of.axis.ratio();
    first = floorNear(begin);
    last = static_cast<ptrdiff_t>(std::floor(end - nearness));
    firstShare = static_cast<double>(first + 1) - begin;
    lastShare = end - static_cast<double>(last);
  }

  // Calls visit(pixel, its share) in ascending order.
  template <class Visit>
  void eachPixel(Visit visit) const {
    const auto pixel = [this](ptrdiff_t i) { return std::clamp<ptrdiff_t>(i, 0, lastPixel); };
    visit(pixel(first), firstShare);
    for (ptrdiff_t i = first + 1; i < last; ++i) visit(pixel(i), 1.0);
    if (last > first) visit(pixel(last), lastShare);
  }

 private:
  ptrdiff_t first, last, lastPixel;
  double firstShare, lastShare;
};

// A mean of elements, which never leaves their range by a whole step.
template <class T>
void storeTruncated(uint8_t* p, double mean) {
  store(p, static_cast<T>(mean));
}

template <class T>
void averagePixel(const Reduction<T>& job, const Interval& columns, const Interval& rows, uint8_t* dst) {
  for (ptrdiff_t c = 0; c < job.channels; ++c) {
    double sum = 0, area = 0;
    rows.eachPixel([&](ptrdiff_t y, double rowShare) {
      const uint8_t* const row = job.src.row(y) + c * sizeof(T);
      columns.eachPixel([&](ptrdiff_t x, double columnShare) {
        sum += load<T>(row + x * job.channels * sizeof(T)) * rowShare * columnShare;
        area += rowShare * columnShare;
      });
    });
    storeTruncated<T>(dst + c * sizeof(T), sum / area);
  }
}

template <class T>
[[gnu::flatten]] void averageEach(const Reduction<T>& job, const ShiftedAxis& x, const ShiftedAxis& y, Span columns,
                                  Span rows) {
  for (ptrdiff_t row = rows.begin; row < rows.end; ++row) {
    const Interval sourceRows(y, row);
    for (ptrdiff_t column = columns.begin; column < columns.end; ++column)
      averagePixel(job, Interval(x, column), sourceRows, job.dst.row(row) + column * job.channels * sizeof(T));
  }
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
  const ShiftedAxis x(spec.axisX, tile.x, tile.width, spec.smoothEdge);
  const ShiftedAxis y(spec.axisY, tile.y, tile.height, spec.smoothEdge);
  if (x.covered.empty() || y.covered.empty()) return kuvStatusNothingToDo;

  Span columns = x.withoutFrame(), rows = y.withoutFrame();
  if (!columns.empty() && !rows.empty()) {
    columns = x.fittedToTable(spec, columns);
    rows = y.fittedToTable(spec, rows);
    reduceInStrips(job, rectOf(columns, rows), {usualOrder(job)});
  }
  averageEach(job, x, y, x.covered, {y.covered.begin, rows.begin});
  averageEach(job, x, y, {x.covered.begin, columns.begin}, rows);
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
