// Polygons cut to a rectangle, and the pixels that they cover, row by row.
#pragma once

#include "geometry/quad.h"

namespace kuvi {

struct Polygon {
  // Each of the four cuts may add half as many points again to a quadrangle that is not convex.
  static constexpr int room = 24;
  Point points[room];
  int count = 0;

  Polygon() = default;
  Polygon(const Quad& quad) : count(4) { std::copy(quad.begin(), quad.end(), points); }

  void add(Point p) {
    if (count < room) points[count++] = p;
  }
  const Point* begin() const { return points; }
  const Point* end() const { return points + count; }
  Point after(int k) const { return points[(k + 1) % count]; }
};

template <class Map>
Polygon mapped(const Map& map, const Polygon& polygon) {
  Polygon image;
  for (Point p : polygon) image.add(map(p));
  return image;
}

// What lies in the closed rectangle. No point is left of a polygon that misses it, or whose cut is not finite.
Polygon polygonClip(const Polygon& polygon, const Bounds& rect);

// Neighbouring columns or rows, with the last.
struct Span {
  int32_t first = -1, last = -2;

  bool empty() const { return last < first; }
  int64_t count() const { return empty() ? 0 : int64_t{last} - first + 1; }
  bool holds(int64_t k) const { return k >= first && k <= last; }
};

inline Span overlap(Span a, Span b) { return {std::max(a.first, b.first), std::min(a.last, b.last)}; }

// Of a rectangle whose columns and rows fit 32 bits.
inline Span columnsOf(const Box& box) { return {static_cast<int32_t>(box.x0), static_cast<int32_t>(box.x1)}; }
inline Span rowsOf(const Box& box) { return {static_cast<int32_t>(box.y0), static_cast<int32_t>(box.y1)}; }

// The part of an image that a convex polygon covers.
struct Zone {
  Polygon outline;
  bool clockwise = false;
  Span rows;  // none where the outline's bounding box holds no pixel; may be narrowed

  bool empty() const { return rows.empty(); }
};

// Cuts a convex polygon to a rectangle of pixels, whose columns and rows fit 32 bits.
Zone quadClipBound(const Polygon& polygon, const Box& rect, bool clockwise);

// Writes a Span of columns for each of the zone's rows, at any alignment. A pixel within 1e-13 of an edge is inside.
// Spans may be empty and, where the corners were huge, may leave the rectangle.
void polygonSpans(const Zone& zone, void* table);

}  // namespace kuvi
