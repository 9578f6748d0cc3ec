// A polygon is cut by one side of the rectangle after the other, and scanned along its two chains of edges.
#include "geometry/polygon.h"

#include <bit>
#include <cmath>

namespace kuvi {
namespace {

using Axis = double Point::*;

Bounds extent(const Polygon& polygon) {
  const Point first = polygon.points[0];
  Bounds box(first.x, first.y, first.x, first.y);
  for (Point p : polygon)
    box = {std::min(box.x0, p.x), std::min(box.y0, p.y), std::max(box.x1, p.x), std::max(box.y1, p.y)};
  return box;
}

// --- Cutting.

enum class Keep { above, below };

// Keeps the points whose coordinate `across` is at or above, or at or below, `side`.
Polygon clipSide(const Polygon& polygon, Axis across, Axis along, Keep keep, double side) {
  const auto inside = [&](Point p) { return keep == Keep::above ? p.*across > side : p.*across < side; };
  const auto outside = [&](Point p) { return keep == Keep::above ? p.*across < side : p.*across > side; };
  Polygon kept;
  for (int k = 0; k < polygon.count; ++k) {
    const Point p = polygon.points[k], q = polygon.after(k);
    if ((inside(p) && outside(q)) || (outside(p) && inside(q))) {
      Point crossing;
      crossing.*across = side;
      crossing.*along = (side - p.*across) * (q.*along - p.*along) / (q.*across - p.*across) + p.*along;
      kept.add(crossing);
    }
    if (!outside(q)) kept.add(q);
  }
  return kept;
}

bool withinTwoUlps(double a, double b) { return std::bit_cast<uint64_t>(a) - std::bit_cast<uint64_t>(b) + 2 <= 4; }

// A point that the cuts left a hair beside a side, between neighbours on that side, goes onto it.
void snap(Point& p, Point before, Point after, Axis across, Axis along, double low, double high) {
  const double side = before.*across == low ? low : high;
  if (before.*across == side && after.*across == side && (p.*along == before.*along || p.*along == after.*along) &&
      withinTwoUlps(p.*across, side))
    p.*across = side;
}

// A corner that rounding has left a hair beside a row or column of pixels goes onto it. Otherwise a turn by 90 degrees,
// or a change of size from corner to corner, would leave that row unpainted.
Polygon settled(Polygon polygon) {
  const auto settle = [](double& v) {
    const double whole = std::nearbyint(v);
    if (std::abs(v - whole) <= hair) v = whole;
  };
  for (int k = 0; k < polygon.count; ++k) settle(polygon.points[k].x), settle(polygon.points[k].y);
  return polygon;
}

// --- Scanning.

int32_t column(double whole) { return static_cast<int32_t>(limited(whole, INT32_MIN, INT32_MAX)); }

Span pixelsBetween(double left, double right) {
  const double first = std::ceil(left), last = std::floor(right);
  return {column(left + 1 - first < 1e-13 ? first - 1 : first), column(1 - right + last < 1e-13 ? last + 1 : last)};
}

// The edges on one side of a convex polygon, from its top down.
class Chain {
 public:
  Chain(const Polygon& p, int top, int direction) : polygon(p), vertex(top), stride(p.count + direction) {}

  double bottom() const { return polygon.points[vertex].y; }
  double crossing(double row) const { return (row - upper.y) * slope + upper.x; }
  bool meets(const Chain& other) const { return vertex == other.vertex; }

  // Goes on to the next edge that is not level; false where level ones lead to the other chain.
  bool advance(const Chain& other) {
    for (;;) {
      upper = polygon.points[vertex];
      vertex = (vertex + stride) % polygon.count;
      if (bottom() != upper.y) break;
      if (meets(other)) return false;
    }
    slope = (polygon.points[vertex].x - upper.x) / (bottom() - upper.y);
    return true;
  }

 private:
  const Polygon& polygon;
  int vertex, stride;
  Point upper{};
  double slope = 0;
};

}  // namespace

Polygon polygonClip(const Polygon& polygon, const Bounds& rect) {
  const auto isFinite = [](const Polygon& p) { return std::all_of(p.begin(), p.end(), isFinitePoint); };
  if (polygon.count == 0 || !isFinite(polygon)) return {};
  const Bounds box = extent(polygon);
  if (rect.misses(box)) return {};
  if (rect.holds(box)) return polygon;

  Polygon cut = polygon;
  if (box.y0 < rect.y0) cut = clipSide(cut, &Point::y, &Point::x, Keep::above, rect.y0);
  if (box.y1 > rect.y1) cut = clipSide(cut, &Point::y, &Point::x, Keep::below, rect.y1);
  if (box.x0 < rect.x0) cut = clipSide(cut, &Point::x, &Point::y, Keep::above, rect.x0);
  if (box.x1 > rect.x1) cut = clipSide(cut, &Point::x, &Point::y, Keep::below, rect.x1);
  if (!isFinite(cut)) return {};

  for (int k = 1; k < cut.count; ++k) {
    snap(cut.points[k], cut.points[k - 1], cut.after(k), &Point::x, &Point::y, rect.x0, rect.x1);
    snap(cut.points[k], cut.points[k - 1], cut.after(k), &Point::y, &Point::x, rect.y0, rect.y1);
  }
  cut.count = static_cast<int>(std::unique(cut.points, cut.points + cut.count) - cut.points);
  return cut;
}

Zone quadClipBound(const Polygon& polygon, const Box& rect, bool clockwise) {
  Zone zone{polygonClip(settled(polygon), rect), clockwise, {}};
  if (zone.outline.count == 0) return zone;
  const Bounds box = extent(zone.outline);
  const Span rows{column(std::max(std::ceil(box.y0), double(rect.y0))),
                  column(std::min(std::floor(box.y1), double(rect.y1)))};
  if (!rows.empty() && std::ceil(box.x0) <= std::floor(box.x1)) zone.rows = rows;
  return zone;
}

void polygonSpans(const Zone& zone, void* table) {
  if (zone.empty()) return;
  const auto write = [&](int64_t row, Span span) {
    if (zone.rows.holds(row)) store(static_cast<uint8_t*>(table) + (row - zone.rows.first) * sizeof span, span);
  };
  // Rounding can bend an outline so that its chains meet early.
  for (int64_t row = zone.rows.first; row <= zone.rows.last; ++row) write(row, Span{});

  const Polygon& polygon = zone.outline;
  const Point* top = std::min_element(polygon.begin(), polygon.end(), [](Point a, Point b) { return a.y < b.y; });
  int64_t row = column(std::ceil(top->y));

  // A point and a level line have no edge to follow.
  const Bounds box = extent(polygon);
  if (polygon.count == 1) return write(row, {column(std::floor(box.x0)), column(std::floor(box.x0))});
  write(row, {column(std::ceil(box.x0)), column(std::floor(box.x1))});

  const int start = static_cast<int>(top - polygon.begin());
  Chain backward(polygon, start, -1), forward(polygon, start, +1);
  const Chain &left = zone.clockwise ? backward : forward, &right = zone.clockwise ? forward : backward;
  do {
    const double backwardEnd = backward.bottom(), forwardEnd = forward.bottom();
    if (backwardEnd <= forwardEnd && !backward.advance(forward)) return;
    if (forwardEnd <= backwardEnd && !forward.advance(backward)) return;
    const int64_t last = std::min(column(std::floor(std::min(backward.bottom(), forward.bottom()))), zone.rows.last);
    for (row = std::max<int64_t>(row, zone.rows.first); row <= last; ++row)
      write(row, pixelsBetween(left.crossing(double(row)), right.crossing(double(row))));
  } while (!backward.meets(forward));
}

}  // namespace kuvi
