// Warps that only scale and shift. The resizers' passes draw the rectangle whose taps are all readable; the bands
// around it go to the samplers.
#include "warp/axis_tables.h"
#include "warp/call.h"

namespace kuvi::warp {
namespace {

void resizePart(const Call& call, const Kernels<float>& kernels, const AxisTables& tables, const Box& part) {
  kernels.resize(call.src, {call.at(part.x0, part.y0), call.dst.step}, tables.columns(part), tables.rows(part),
                 call.buffer);
}

// Top, left, right and bottom of `all` around `inner`; some may be empty. The sides share `shared` columns with it.
std::array<Box, 4> bandsAround(const Box& inner, const Box& all, int shared) {
  return {{{all.x0, all.y0, all.x1, inner.y0 - 1},
           {all.x0, inner.y0, inner.x0 - 1 + (inner.x0 > all.x0 ? shared : 0), inner.y1},
           {inner.x1 + 1 - (inner.x1 < all.x1 ? shared : 0), inner.y0, all.x1, inner.y1},
           {all.x0, inner.y1 + 1, all.x1, all.y1}}};
}

// --- Linear.

// The positions, counted from 0, whose two taps lie in a source of `length` pixels. The others lie at the two ends.
Span innerPositions(const Taps& taps, int64_t length) {
  const auto isEdge = [&](int32_t i) { return taps.index(i) < 0 || taps.index(i) > length - 2; };
  Span inner{0, static_cast<int32_t>(taps.count - 1)};
  while (!inner.empty() && isEdge(inner.first)) ++inner.first;
  while (!inner.empty() && isEdge(inner.last)) --inner.last;
  return inner;
}

// Pixels with taps beyond the source, from the cells in the tables.
void linearConstEdges(const Call& call, Sampler<float> sampler, const AxisTables& tables, const Box& band) {
  if (band.empty()) return;
  const EdgeSource source = edgeSource(call);
  const Taps columns = tables.columns(band), rows = tables.rows(band);
  Cells<float> cells;
  const auto set = [](FourCells<float>::Axis& axis, unsigned lane, const Taps& taps, ptrdiff_t position) {
    axis.index[lane] = static_cast<int32_t>(taps.index(position));
    axis.fraction[lane] = load<float>(taps.weightsOf(position));
  };
  for (ptrdiff_t y = 0; y < rows.count; ++y)
    for (ptrdiff_t x = 0; x < columns.count; x += cells.capacity) {
      cells.count = static_cast<unsigned>(std::min<ptrdiff_t>(cells.capacity, columns.count - x));
      for (unsigned i = 0; i < 4 * cells.all().size(); ++i) {
        set(cells.fours[i / 4].x, i % 4, columns, std::min<ptrdiff_t>(x + i, columns.count - 1));
        set(cells.fours[i / 4].y, i % 4, rows, y);
      }
      source.sample(sampler, cells, call.at(band.x0 + x, band.y0 + y));
    }
}

// Only the plain replicated border goes beyond the spans, which are the same in all rows.
Box interpolatedPart(const Call& call, const AxisTables& tables) {
  if (call.spec.borderType == kuvBorderReplicate) return call.tile;
  const SpanTable& zone = sampledZone(call.spec);
  const Span columns = zone.at(call.block, zone.rows.first);
  return overlap(overlap(call.tile, tables.rect), {columns.first, zone.rows.first, columns.last, zone.rows.last});
}

void linearOnAxes(const Call& call, const Kernels<float>& kernels, const AxisTables& tables) {
  const Box part = interpolatedPart(call, tables);
  if (fillsOutside(call.spec)) setBorderValue(call, part);
  if (part.empty()) return;

  const Span columns = innerPositions(tables.columns(part), call.spec.srcSize.width);
  const Span rows = innerPositions(tables.rows(part), call.spec.srcSize.height);
  const Box inner{part.x0 + columns.first, part.y0 + rows.first, part.x0 + columns.last, part.y0 + rows.last};
  if (inner.empty()) return linearConstEdges(call, kernels.edge, tables, part);
  resizePart(call, kernels, tables, inner);
  for (const Box& band : bandsAround(inner, part, 0)) linearConstEdges(call, kernels.edge, tables, band);
}

// --- Cubic. The passes and the samplers differ in their last bits, so callers see where one ends.

bool cubicOnAxes(const Call& call, const Kernels<float>& kernels, const AxisTables& tables) {
  constexpr int64_t leastSide = 33;
  const Box inner = overlap(call.tile, tables.rect);
  if (inner.width() < leastSide || inner.height() < leastSide) return false;

  if (fillsOutside(call.spec)) setBorderValue(call, inner);
  resizePart(call, kernels, tables, inner);
  for (const Box& band : bandsAround(inner, call.tile, 1))
    if (!band.empty()) walkRows(call, kernels, band);
  return true;
}

}  // namespace

bool drawOnAxes(const Call& call, const Kernels<float>& kernels) {
  const AxisTables tables(call.block, call.spec);
  if (call.spec.interpolation == kuvInterpCubic) return cubicOnAxes(call, kernels, tables);
  linearOnAxes(call, kernels, tables);
  return true;
}

}  // namespace kuvi::warp
