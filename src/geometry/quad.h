// Points, rectangles and quadrangles, and the maps between them.
// Pixel (i, j) is the point (i, j), and y grows downwards. The order of every sum is part of the contract: it decides
// on which side of a bound a pixel falls.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <optional>

#include "frame/vec.h"
#include "kuvi/types.h"

namespace kuvi {

struct Point {
  double x, y;
  bool operator==(const Point&) const = default;
  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
};

inline bool isFinitePoint(Point p) { return std::isfinite(p.x) && std::isfinite(p.y); }

// A rectangle of pixels, with its last column and row.
struct Box {
  int64_t x0, y0, x1, y1;

  int64_t width() const { return x1 - x0 + 1; }
  int64_t height() const { return y1 - y0 + 1; }
  bool empty() const { return x0 > x1 || y0 > y1; }
  bool holds(int64_t x, int64_t y) const { return x >= x0 && x <= x1 && y >= y0 && y <= y1; }
  bool operator==(const Box&) const = default;
};

// All pixels of an image; the size is any structure with a width and a height.
template <class Size>
Box wholeImage(Size size) {
  return {0, 0, int64_t{size.width} - 1, int64_t{size.height} - 1};
}

inline Box pixelsOf(kuviRect r) { return {r.x, r.y, int64_t{r.x} + r.width - 1, int64_t{r.y} + r.height - 1}; }

inline Box overlap(const Box& a, const Box& b) {
  return {std::max(a.x0, b.x0), std::max(a.y0, b.y0), std::min(a.x1, b.x1), std::min(a.y1, b.y1)};
}

// A closed rectangle of points. That of a Box runs through the centres of its outermost pixels.
struct Bounds {
  double x0, y0, x1, y1;

  Bounds(double left, double top, double right, double bottom) : x0(left), y0(top), x1(right), y1(bottom) {}
  Bounds(const Box& r) : x0(double(r.x0)), y0(double(r.y0)), x1(double(r.x1)), y1(double(r.y1)) {}
  Bounds widened(double by) const { return {x0 - by, y0 - by, x1 + by, y1 + by}; }
  bool hasArea() const { return x0 < x1 && y0 < y1; }
  bool holds(const Bounds& b) const { return b.x0 >= x0 && b.y0 >= y0 && b.x1 <= x1 && b.y1 <= y1; }
  bool misses(const Bounds& b) const { return b.x0 > x1 || b.y0 > y1 || b.x1 < x0 || b.y1 < y0; }
};

// A whole number as an integer in [lowest, highest]; a NaN gives the lowest.
inline int64_t limited(double whole, int64_t lowest, int64_t highest) {
  return whole >= double(highest) ? highest : whole > double(lowest) ? static_cast<int64_t>(whole) : lowest;
}

// Whether a - b is negligible beside a, or beside 1 where a is nothing. A NaN agrees with nothing.
inline bool agree(double a, double b) {
  return std::abs(a) <= 1e-200 ? std::abs(b) <= 1e-10 : std::abs((a - b) / a) <= 1e-10;
}

// --- Maps. Their coefficients lie in memory as the caller's arrays do.

struct Affine {
  double c[2][3];

  Point operator()(Point p) const {
    return {c[0][0] * p.x + c[0][1] * p.y + c[0][2], c[1][0] * p.x + c[1][1] * p.y + c[1][2]};
  }
  double determinant() const { return c[0][0] * c[1][1] - c[0][1] * c[1][0]; }
};

struct Bilinear {
  double c[2][4];

  Point operator()(Point p) const {
    const auto row = [p](const double* r) { return r[0] * p.x * p.y + r[1] * p.x + r[2] * p.y + r[3]; };
    return {row(c[0]), row(c[1])};
  }
};

struct Perspective {
  double c[3][3];

  double row(int k, Point p) const { return c[k][0] * p.x + c[k][1] * p.y + c[k][2]; }
  Point operator()(Point p) const { return {row(0, p) / row(2, p), row(1, p) / row(2, p)}; }
};

// The same map with the term in y added last, as the corners of whole pixels are mapped.
struct PerspectiveYLast {
  double c[3][3];

  double row(int k, Point p) const { return c[k][0] * p.x + c[k][2] + c[k][1] * p.y; }
  Point operator()(Point p) const { return {row(0, p) / row(2, p), row(1, p) / row(2, p)}; }
};

// --- Quadrangles.

using Quad = std::array<Point, 4>;

inline Quad cornersOf(const Bounds& r) { return {{{r.x0, r.y0}, {r.x1, r.y0}, {r.x1, r.y1}, {r.x0, r.y1}}}; }

template <class Map>
Quad rectToQuad(const Map& map, const Bounds& rect) {
  const Quad corners = cornersOf(rect);
  return {map(corners[0]), map(corners[1]), map(corners[2]), map(corners[3])};
}

// The last two are convex; the senses are those seen on a screen.
enum class QuadShape { degenerate, notConvex, anticlockwise, clockwise };

inline bool isConvex(QuadShape shape) { return shape == QuadShape::anticlockwise || shape == QuadShape::clockwise; }

// Degenerate where a corner does not turn at all. A turn that is a NaN counts as anticlockwise.
QuadShape checkQuad(const Quad& quad);

// The same for quadrangles that will be drawn: one with a corner that is not finite is not convex.
QuadShape checkFiniteQuad(const Quad& quad);
inline bool isDrawable(const Quad& quad) { return isConvex(checkFiniteQuad(quad)); }

// The sense of the turn at the last corner, which is that of a convex quadrangle.
bool isClockwise(const Quad& quad);

Bounds quadBound(const Quad& quad);

// By so little, rounding may take a corner off the row or column of pixels that it is meant for.
constexpr double hair = 1e-9;

// Both judge by the bounding box. A corner that is a hair outside counts as inside.
inline bool liesWithin(const Quad& quad, const Bounds& r) { return r.widened(hair).holds(quadBound(quad)); }
inline bool misses(const Quad& quad, const Bounds& r) { return r.widened(hair).misses(quadBound(quad)); }

// --- Maps from corners, and inverses.

// Takes the first three corners of the rectangle to those of the quadrangle; the second goes the other way.
Affine affineFromRectQuad(const Bounds& rect, const Quad& quad);
Affine affineFromQuadRect(const Bounds& rect, const Quad& quad);

// None where the determinant is below 2^-52; the second divides by any.
std::optional<Affine> affineInverse(const Affine& map);
Affine affineInverseUntested(const Affine& map);

// The adjugate: the inverse but for a factor, which cancels when a point is mapped.
Perspective perspectiveInverse(const Perspective& map);

}  // namespace kuvi
