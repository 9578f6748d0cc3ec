// The walk over a tile. The span tables cut each row into at most three runs: edge, direct, edge. A direct run reads
// its taps where they lie; an edge run has them copied, with the border. What lies outside is not the walk's business.
#include "frame/float_control.h"
#include "warp/call.h"
#include "warp/points.h"

namespace kuvi::warp {
namespace {

// The cells whose taps all lie in the window. Cubic taps begin one pixel before their cell.
Box directCellsOf(const EdgeSource& source) {
  const int before = source.taps / 2 - 1, behind = source.taps / 2;
  const Box& window = source.window;
  return {window.x0 + before, window.y0 + before, window.x1 - behind, window.y1 - behind};
}

// As far as the first cells whose taps all lie outside it, and no further than 32 bits count these taps.
Box edgeCellsOf(const EdgeSource& source) {
  const int taps = source.taps;
  const auto last = [taps](int64_t pixel) { return std::min<int64_t>(pixel + taps, INT32_MAX - taps); };
  return {source.window.x0 - taps, source.window.y0 - taps, last(source.window.x1), last(source.window.y1)};
}

// Draws runs of pixels, one block of cells after the other.
template <class F>
class Runs {
 public:
  explicit Runs(const Call& c)
      : call(c),
        interpolation(c.spec.interpolation),
        filter(c.spec.cubicB, c.spec.cubicC),
        source(edgeSource(c)),
        directCells(directCellsOf(source)),
        edgeCells(edgeCellsOf(source)) {}

  // False for a source so small that no cell has all its taps in it.
  bool hasDirectCells() const { return !directCells.empty(); }

  template <class Row>
  void direct(Row& row, Span run, int64_t y, Sampler<F> sampler) {
    eachBlock(run, y, [&](uint8_t* dst) {
      if (interpolation == kuvInterpNearest) locate<NearestCell<Row>>(row, source.window, cells);
      else locate<DirectCell>(row, directCells, cells);
      if (interpolation == kuvInterpCubic) filter.weigh(cells);
      sampleCells(sampler, call.src, cells, dst, call.pixelBytes);
    });
  }

  template <class Row>
  void edge(Row& row, Span run, int64_t y, Sampler<F> sampler) {
    // The nearest pixel always lies in the source: it is never mixed with a constant.
    if (interpolation == kuvInterpNearest) return direct(row, run, y, sampler);
    eachBlock(run, y, [&](uint8_t* dst) {
      locate<EdgeCell>(row, edgeCells, cells);
      if (interpolation == kuvInterpCubic) filter.weigh(cells);
      source.sample(sampler, cells, dst);
    });
  }

 private:
  template <class Draw>
  void eachBlock(Span run, int64_t y, Draw draw) {
    for (int64_t x = run.first; x <= run.last; x += cells.capacity) {
      cells.count = static_cast<unsigned>(std::min<int64_t>(cells.capacity, run.last - x + 1));
      draw(call.at(x, y));
    }
  }

  const Call& call;
  const kuviInterpolation interpolation;
  const CubicFilter<F> filter;
  const EdgeSource source;
  const Box directCells, edgeCells;
  Cells<F> cells;
};

// A slanting row of a large source crosses more lines and pages than the caches keep until the next row needs them. So
// a band of rows goes from left to right together, strip by strip, and each row keeps its sums in between.
constexpr int bandRows = 64, stripColumns = 64;

template <class Row, class F>
class Walk {
 public:
  Walk(const Call& c, const Kernels<F>& k, const Box& box) : call(c), kernels(k), part(box), runs(c) {}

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
    Sampler<F> edge;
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
    if constexpr (std::is_same_v<F, double>) return termsOf(y + 1);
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
  const Kernels<F>& kernels;
  const Box part;
  Runs<F> runs;
};

}  // namespace

template <class F>
bool walkRows(const Call& call, const Kernels<F>& kernels, const Box& part) {
  std::optional<FlushingScope> scope;
  if (call.spec.interpolation == kuvInterpCubic) scope.emplace();
  if constexpr (std::is_same_v<F, float>)
    if (call.spec.transformKind == kuvWarpPerspective) return Walk<PerspectiveRow, F>(call, kernels, part).draw();
  return Walk<AffineRow, F>(call, kernels, part).draw();
}

template bool walkRows(const Call&, const Kernels<float>&, const Box&);
template bool walkRows(const Call&, const Kernels<double>&, const Box&);

}  // namespace kuvi::warp
