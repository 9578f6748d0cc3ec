// The walk over a tile. The span tables cut each row into at most three runs: edge, direct, edge. A direct run reads its
// taps where they lie; an edge run has them copied, with the border. What lies outside is not the walk's business.
#include "core/float_control.h"
#include "warp/call.h"
#include "warp/points.h"

namespace kuvi::warp {
namespace {

// Draws runs of pixels, one block of cells after the other.
template <class Real>
class Runs {
 public:
  explicit Runs(const Call& c)
      : call(c),
        interpolation(c.spec.interpolation),
        filter(c.spec.cubicB, c.spec.cubicC),
        source(edgeSource(c)),
        // Cubic taps begin one pixel before their cell.
        directCells{source.window.x0 + source.taps / 2 - 1, source.window.y0 + source.taps / 2 - 1,
                    source.window.x1 - source.taps / 2, source.window.y1 - source.taps / 2} {}

  // False for a source so small that no cell has all its taps in it.
  bool hasDirectCells() const { return !directCells.empty(); }

  template <class Row>
  void direct(Row& row, Span run, int64_t y, Sampler<Real> sampler) {
    const Span x = columnsOf(directCells), down = rowsOf(directCells);
    eachBlock(run, y, Cells<Real>::capacity, [&](uint8_t* dst) {
      if (interpolation == kuvInterpNearest)
        locate(row,
               CellRules<NearestCell>{{Row::half, double(source.window.x1)}, {Row::half, double(source.window.y1)}},
               cells);
      else locate(row, CellRules<DirectCell>{{x.first, x.last}, {down.first, down.last}}, cells);
      if (interpolation == kuvInterpCubic) filter.weigh(cells);
      sampleCells(sampler, call.src, cells, dst, call.pixelBytes);
    });
  }

  template <class Row>
  void edge(Row& row, Span run, int64_t y, Sampler<Real> sampler) {
    // The nearest pixel always lies in the source: it is never mixed with a constant.
    if (interpolation == kuvInterpNearest) return direct(row, run, y, sampler);
    const Bounds reach = Bounds(source.window).widened(source.taps);
    const CellRules<EdgeCell> rules{{reach.x0, std::min<double>(reach.x1, INT32_MAX)},
                                    {reach.y0, std::min<double>(reach.y1, INT32_MAX)}};
    eachBlock(run, y, EdgeSource::mostCells, [&](uint8_t* dst) {
      locate(row, rules, cells);
      if (interpolation == kuvInterpCubic) filter.weigh(cells);
      source.sample(sampler, cells, dst);
    });
  }

 private:
  template <class Draw>
  void eachBlock(Span run, int64_t y, int most, Draw draw) {
    for (int64_t x = run.first; x <= run.last; x += most) {
      cells.count = static_cast<int>(std::min<int64_t>(most, run.last - x + 1));
      draw(call.at(x, y));
    }
  }

  const Call& call;
  const kuviInterpolation interpolation;
  const CubicFilter<Real> filter;
  const EdgeSource source;
  const Box directCells;
  Cells<Real> cells;
};

// A slanting row of a large source crosses more lines and pages than the caches keep until the next row needs them. So
// a band of rows goes from left to right together, strip by strip, and each row keeps its sums in between.
constexpr int bandRows = 32, stripColumns = 128;

template <class Row, class Real>
class Walk {
 public:
  Walk(const Call& c, const Kernels<Real>& k, const Box& box) : call(c), kernels(k), part(box), runs(c) {}

  bool draw() {
    const Span rows = samplesAll() ? rowsOf(part) : overlap(sampledZone(call.spec).rows, rowsOf(part));
    RowTerms terms = termsOf(rows.first);
    bool drawn = false;
    for (int64_t y = rows.first; y <= rows.last;) {
      Progress band[bandRows];
      int count = 0;
      for (; count < bandRows && y <= rows.last; ++y) {
        if (begin(band[count], y, terms)) ++count;
        terms = termsBelow(terms, y);
      }
      for (int64_t x = part.x0; x <= part.x1; x += stripColumns)
        for (int k = 0; k < count; ++k) goOn(band[k], columnsOf({x, 0, std::min(x + stripColumns - 1, part.x1), 0}));
      drawn |= count > 0;
    }
    return drawn;
  }

 private:
  struct Progress {
    Row points;
    int64_t y;
    Span sampled, direct;
    Sampler<Real> edge;
  };

  bool samplesAll() const {
    return kindOf(call.spec.borderType) == kuvBorderReplicate && !allInMemory(call.spec.borderType);
  }

  RowTerms termsOf(int64_t y) const {
    const auto& c = call.spec.coeffs.c;
    return {c[0][1] * double(y) + c[0][2], c[1][1] * double(y) + c[1][2], c[2][1] * double(y) + c[2][2]};
  }

  // They grow by addition, over empty rows too; only interpolation in doubles computes them afresh.
  RowTerms termsBelow(const RowTerms& terms, int64_t y) const {
    if constexpr (std::is_same_v<Real, double>) return termsOf(y + 1);
    const auto& c = call.spec.coeffs.c;
    return {terms[0] + c[0][1], terms[1] + c[1][1], terms[2] + c[2][1]};
  }

  // False for a row with nothing to sample.
  bool begin(Progress& row, int64_t y, const RowTerms& terms) const {
    const SpanTable& inner = call.spec.inner;
    row.y = y;
    row.sampled = samplesAll() ? columnsOf(part) : call.span(sampledZone(call.spec), y, part);
    row.direct = runs.hasDirectCells() ? inner.at(call.block, y) : Span{};
    const Span innerRows = overlap(inner.rows, rowsOf(part));
    row.edge = innerRows.empty() || y > innerRows.last ? kernels.lowerEdge : kernels.edge;
    row.points = Row(call.spec.coeffs, row.sampled.first, terms);
    return !row.sampled.empty();
  }

  void goOn(Progress& row, Span strip) {
    const Span sampled = overlap(row.sampled, strip), direct = overlap(row.direct, sampled);
    if (sampled.empty()) return;
    if (direct.empty()) return runs.edge(row.points, sampled, row.y, row.edge);
    if (sampled.first < direct.first) runs.edge(row.points, {sampled.first, direct.first - 1}, row.y, row.edge);
    runs.direct(row.points, direct, row.y, kernels.direct);
    if (direct.last < sampled.last) runs.edge(row.points, {direct.last + 1, sampled.last}, row.y, row.edge);
  }

  const Call& call;
  const Kernels<Real>& kernels;
  const Box part;
  Runs<Real> runs;
};

}  // namespace

template <class Real>
bool walkRows(const Call& call, const Kernels<Real>& kernels, const Box& part) {
  std::optional<FloatControl> scope;
  if (call.spec.interpolation == kuvInterpCubic)
    scope.emplace(FloatControl::flush, FloatControl::flush, FloatControl::flushed);
  if constexpr (std::is_same_v<Real, float>)
    if (call.spec.transformKind == kuvWarpPerspective) return Walk<PerspectiveRow, Real>(call, kernels, part).draw();
  return Walk<AffineRow, Real>(call, kernels, part).draw();
}

template bool walkRows(const Call&, const Kernels<float>&, const Box&);
template bool walkRows(const Call&, const Kernels<double>&, const Box&);

}  // namespace kuvi::warp
