// The bilinear warps at work: which sampler a warp gets, and which pixels of each row it visits.
#include "warp_bilinear/draw.h"

#include "geometry/blend.h"
#include "warp_bilinear/canvas.h"

namespace kuvi::remap {
namespace {

kuviInterpolation codeFor(const Call& call) { return loweredFor(call.srcSize, codeOf(call.interpolation)); }

SampledImage sourceOf(const Call& call) {
  return sampledImage(call.src, call.srcSize, cutTo(call.srcRoi, call.srcSize));
}

Canvas affineCanvas(const Call& call) {
  const auto sampler = [&] {
    switch (codeFor(call)) {
      case kuvInterpNearest: return nearestSampler(call.format, Precision::doubles, Ties::up);
      case kuvInterpLinear: return linearSampler(call.format, Linear::affine);
      case kuvInterpCubicLagrange: return lagrangeSampler(call.format, false);
      default: return affineCatmullRomSampler(call.format);
    }
  };
  return {sourceOf(call).untested(), call.dst, sampler()};
}

// Where all points are known to lie in the source region, those that rounding has put just outside it count too.
Canvas generalCanvas(const Call& call, bool allInside, Precision nearestPoints) {
  const SampledImage source = allInside ? sourceOf(call).untested() : sourceOf(call);
  switch (codeFor(call)) {
    case kuvInterpNearest: return {source, call.dst, nearestSampler(call.format, nearestPoints, Ties::toEven)};
    case kuvInterpCubicLagrange: return {source, call.dst, lagrangeSampler(call.format, false)};
  }
  Canvas canvas = {source, call.dst, linearSampler(call.format, Linear::plain)};
  if (allInside) canvas.endOfRow = endOfWarpedRowSampler(call.format);
  return canvas;
}

// `pointsFrom(x, y)` gives the points of row y from column x on. It is called for each row in turn, empty ones too.
template <class PointsFrom>
void drawZone(const Call& call, const Canvas& canvas, const Zone& zone, PointsFrom pointsFrom) {
  polygonSpans(zone, call.buffer);
  const Box roi = call.destination();
  for (int64_t y = zone.rows.first; y <= zone.rows.last; ++y) {
    const Span span = load<Span>(call.buffer + (y - zone.rows.first) * sizeof(Span));
    const int64_t first = std::max<int64_t>(span.first, roi.x0), last = std::min<int64_t>(span.last, roi.x1);
    canvas.drawRow(pointsFrom(double(first), double(y)), first, last, y);
  }
}

// Narrows the columns of a row to those where origin + x * step may lie from `least` to `most`, with a pixel and a
// float's rounding to spare.
void keepColumnsNear(double origin, double step, double least, double most, int64_t& first, int64_t& last) {
  const double margin = 1 + most * 0x1p-22;
  const double below = least - margin - origin, above = most + margin - origin;
  if (step == 0) {
    if (below > 0 || above < 0) last = first - 1;
    return;
  }
  first = limited(std::floor((step > 0 ? below : above) / step), first, last + 1);
  last = limited(std::ceil((step > 0 ? above : below) / step), first - 1, last);
}

}  // namespace

void drawAffine(const Call& call, const Zone& zone, const Bilinear& map) {
  Line line(map, zone.rows.first);
  drawZone(call, affineCanvas(call), zone, [&](double x, double) {
    const PointsOnLine points(line, x);
    line.moveDown(map);
    return points;
  });
}

void drawQuad(const Call& call, const Zone& zone, const Quad& dstQuad, const Quad& srcQuad) {
  const ThroughSquare map(dstQuad, srcQuad);
  drawZone(call, generalCanvas(call, liesWithin(srcQuad, call.source()), Precision::floats), zone,
           [&](double x, double y) { return PointsThroughSquare(map, x, y); });
}

void drawRectangle(const Call& call, const Box& rect, const Bilinear& map, const Quad& srcQuad) {
  const Bounds region = call.source();
  const bool allInside = liesWithin(srcQuad, region);
  const Canvas canvas = generalCanvas(call, allInside, allInside ? Precision::doubles : Precision::floats);
  Line line(map, double(rect.y0));
  for (int64_t y = rect.y0; y <= rect.y1; ++y, line.moveDown(map)) {
    int64_t first = rect.x0, last = rect.x1;
    if (allInside) {
      canvas.drawRow(PointsOnLine(line, double(first)), first, last, y);
      continue;
    }
    keepColumnsNear(line.origin.x, line.step.x, region.x0, region.x1, first, last);
    keepColumnsNear(line.origin.y, line.step.y, region.y0, region.y1, first, last);
    canvas.drawRow(TestedPointsOnLine(line, double(first)), first, last, y);
  }
}

void smoothOutline(const Call& call, const Zone& zone) {
  const Polygon& outline = zone.outline;
  if (outline.count < 3) return;
  const auto blend = withElement(call.format.type, []<class T>() { return &blendPixels<T>; });
  const auto pixel = [&](Position p) { return call.dst.row(p.y) + p.x * call.format.pixelBytes(); };
  for (int k = 0; k < outline.count; ++k) {
    const Point p = outline.points[k], q = outline.after(k);
    eachCrossing(p, q, zone.clockwise, call.destination(), [&](const Crossing& c) {
      blend(pixel(c.outside), pixel(c.inside), call.format.channels, c.outsideWeight, c.insideWeight);
    });
  }
}

}  // namespace kuvi::remap
