// Each plane is drawn like an image of one channel.
#include "warp_bilinear/planes.h"

#include "warp_bilinear/canvas.h"

namespace kuvi::remap {
namespace {

// Warps images held in separate planes. For each plane a canvas is built from that plane's own
// pointers and the common format, steps and size, and the same row of points is run through it. A
// caller hands over a row of points, a rectangle, or spans by row; for the last two a Line follows
// the rows down, and its origin and step feed a generator that adds one step per pixel.
struct PointsStepByStep {
  Point coming, step;
  bool truncated = false;

  // From 0.5 with a step of 0.25 the x values are 0.5, 0.75, 1 and 1.25, and the next call begins
  // at 1.5; truncated, the four become 0, 0, 1 and 1.
  FourPoints<f64x4> next() {
    const Point a = coming, b = a + step, c = b + step, d = c + step;
    coming = d + step;
    const auto given = [this](const f64x4& v) { return truncated ? toReal<double>(truncate(v)) : v; };
    return {given({a.x, b.x, c.x, d.x}), given({a.y, b.y, c.y, d.y})};
  }
};

Canvas canvasOf(const Planes& planes, size_t k, const Sampler& sampler) {
  const SampledImage source = {planes.src[k], planes.srcStep, planes.srcSize.width - 1, planes.srcSize.height - 1, {}};
  return {source.untested(), {planes.dst[k], planes.dstStep}, sampler};
}

void drawRow(const Planes& planes, const Sampler& sampler, PointsStepByStep points, Span columns, int64_t y) {
  for (size_t k = 0; k < planes.src.size(); ++k)
    canvasOf(planes, k, sampler).drawRow(points, columns.first, columns.last, y);
}

}  // namespace

void nearestRow(const Planes& planes, Points points, int count, std::optional<Box> window) {
  for (size_t k = 0; k < planes.src.size(); ++k) {
    Canvas canvas = canvasOf(planes, k, nearestSampler(planes.format, Precision::floats, Ties::toEven));
    if (window) canvas.source.region = *window;
    sample(canvas.sampler, canvas.source, points, count, planes.dst[k]);
  }
}

void nearestRectangle(const Planes& planes, const Box& rect, const Bilinear& toSource) {
  const Sampler sampler = nearestSampler(planes.format, Precision::doubles, Ties::toEven);
  Line line(toSource, double(rect.y0));
  for (int64_t y = rect.y0; y <= rect.y1; ++y) {
    drawRow(planes, sampler, {line.at(double(rect.x0)), line.step}, {int32_t(rect.x0), int32_t(rect.x1)}, y);
    line.moveDown(toSource);
  }
}

void affineSpans(const Planes& planes, int firstRow, std::span<const Span> spans, const Affine& toSource,
                 kuviInterpolation code) {
  const bool nearest = code == kuvInterpNearest;
  const Sampler sampler = nearest ? nearestSampler(planes.format, Precision::doubles, Ties::toEven)
                                  : linearSampler(planes.format, Linear::affineChannels);
  const Bilinear map = asBilinear(toSource);
  Line line(map, firstRow);
  int64_t y = firstRow;
  for (Span span : spans) {
    // A span that begins at column 10 starts from one product, 10 * step + origin; additions take
    // over from there.
    const Point first = line.at(span.first);
    // The half that rounds to the nearest is added before the steps.
    drawRow(planes, sampler, {nearest ? first + Point{0.5, 0.5} : first, line.step, nearest}, span, y++);
    // Needed after an empty span too, because the next span belongs to the next row.
    line.moveDown(map);
  }
}

}  // namespace kuvi::remap
