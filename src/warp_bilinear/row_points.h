// The source points of a destination row of a bilinear warp. Each call of next() gives those of the next four pixels.
#pragma once

#include "geometry/quad.h"
#include "interpolation/lanes.h"

namespace kuvi::remap {

template <class V>
struct FourPoints {
  V x, y;
};

inline Bilinear asBilinear(const Affine& m) {
  return {{{0, m.c[0][0], m.c[0][1], m.c[0][2]}, {0, m.c[1][0], m.c[1][1], m.c[1][2]}}};
}

// What a bilinear map makes of one row: column x goes to origin + x * step. The rows below the first are reached by
// additions, whose rounding decides ties.
struct Line {
  Point origin, step;

  Line(const Bilinear& map, double y)
      : origin{map.c[0][2] * y + map.c[0][3], map.c[1][2] * y + map.c[1][3]},
        step{map.c[0][0] * y + map.c[0][1], map.c[1][0] * y + map.c[1][1]} {}
  Point at(double x) const { return {x * step.x + origin.x, x * step.y + origin.y}; }
  void moveDown(const Bilinear& map) {
    origin = origin + Point{map.c[0][2], map.c[1][2]};
    step = step + Point{map.c[0][0], map.c[1][0]};
  }
};

// For a map from the destination to the source.
class PointsOnLine {
 public:
  PointsOnLine(const Line& line, double firstColumn) : stride{4 * line.step.x, 4 * line.step.y} {
    const f64x4 columns = f64x4{0, 1, 2, 3} + firstColumn;
    coming = {columns * line.step.x + line.origin.x, columns * line.step.y + line.origin.y};
  }

  FourPoints<f64x4> next() {
    const FourPoints<f64x4> points = coming;
    coming = {points.x + stride.x, points.y + stride.y};
    return points;
  }

 private:
  FourPoints<f64x4> coming;
  Point stride;
};

// A point on a bound of the source region counts. Rounding to a float brings it back onto any bound but 0.
inline f32x4 withoutDust(f32x4 v) { return magnitude(v) < float(hair) ? f32x4{} : v; }

// For a source region that the points may leave.
class TestedPointsOnLine {
 public:
  TestedPointsOnLine(const Line& line, double firstColumn) : points(line, firstColumn) {}

  FourPoints<f32x4> next() {
    const FourPoints<f64x4> four = points.next();
    return {withoutDust(toFloat(four.x)), withoutDust(toFloat(four.y))};
  }

 private:
  PointsOnLine points;
};

// The bilinear map that takes the corners of a rectangle to those of a quadrangle. kuviGetBilinearTransform has
// promised other last bits for it.
inline Bilinear bilinearFromRectQuad(const Bounds& r, const Quad& quad) {
  const double perArea = 1 / ((r.x1 - r.x0) * (r.y1 - r.y0));
  Bilinear map;
  const auto solve = [&](double* c, double v0, double v1, double v2, double v3) {
    c[0] = (v0 - v1 + v2 - v3) * perArea;
    c[1] = ((v1 - v0) * r.y1 + (v3 - v2) * r.y0) * perArea;
    c[2] = ((v3 - v0) * r.x1 + (v1 - v2) * r.x0) * perArea;
    c[3] = v0 - c[0] * r.x0 * r.y0 - c[1] * r.x0 - c[2] * r.y0;
  };
  solve(map.c[0], quad[0].x, quad[1].x, quad[2].x, quad[3].x);
  solve(map.c[1], quad[0].y, quad[1].y, quad[2].y, quad[3].y);
  return map;
}

// From a convex quadrangle in the destination back to the unit square, and from there to a quadrangle in the source.
//
// The square's point (u, w) lies at P0 + u e + w f + u w g, with e = P1 - P0, f = P3 - P0, g = P0 - P1 + P2 - P3. For
// the point P0 + h, let m = h x g, p = h x f, q = e x h and t = e x g, each divided by e x f. Then
//   J = sqrt((1 - m)^2 + 4 t p),   u = 2 p / (1 - m + J),   w = 2 q / (1 + m + J).
// In this form nothing is divided by the tilt between opposite edges, so they may be parallel, or nearly so.
struct ThroughSquare {
  Point corner;
  Point m, twoP, twoQ;  // the factors of h.x and h.y
  double twoT;
  Bilinear toSource;

  ThroughSquare(const Quad& dstQuad, const Quad& srcQuad)
      : corner(dstQuad[0]), toSource(bilinearFromRectQuad({0, 0, 1, 1}, srcQuad)) {
    const Bilinear toDestination = bilinearFromRectQuad({0, 0, 1, 1}, dstQuad);
    const auto term = [&](int k) { return Point{toDestination.c[0][k], toDestination.c[1][k]}; };
    const Point g = term(0), e = term(1), f = term(2);
    const double area = e.x * f.y - e.y * f.x;
    m = {g.y / area, -g.x / area};
    twoP = {2 * f.y / area, -2 * f.x / area};
    twoQ = {-2 * e.y / area, 2 * e.x / area};
    twoT = 2 * (e.x * g.y - e.y * g.x) / area;
  }
};

// Gives floats. Roots and quotients take long, so each is begun one call of next() before it is needed.
class PointsThroughSquare {
 public:
  PointsThroughSquare(const ThroughSquare& through, double firstColumn, double row) : map(through) {
    const f64x4 hx = f64x4{0, 1, 2, 3} + (firstColumn - map.corner.x);
    const auto along = [&](Point factors) { return factors.x * hx + factors.y * (row - map.corner.y); };
    oneLessM = 1 - along(map.m);
    twoP = along(map.twoP);
    twoQ = along(map.twoQ);
    beginRoot();
    beginQuotients();
  }

  FourPoints<f32x4> next() {
    const f64x4 u = aboveU * reciprocal, w = aboveW * reciprocal;
    beginQuotients();
    const auto source = [&](const double* c) {
      return withoutDust(toFloat((c[0] * w + c[1]) * u + (c[2] * w + c[3])));
    };
    return {source(map.toSource.c[0]), source(map.toSource.c[1])};
  }

 private:
  void beginRoot() {
    const f64x4 square = oneLessM * oneLessM + map.twoT * twoP;
    j = {sqrt(max(square.low, f64x2{})), sqrt(max(square.high, f64x2{}))};
  }

  // Over a common denominator, which saves a division. Then on to the next four pixels.
  void beginQuotients() {
    const f64x4 belowU = j + oneLessM, belowW = j + (2 - oneLessM);
    reciprocal = 1 / (belowU * belowW);
    aboveU = twoP * belowW;
    aboveW = twoQ * belowU;
    oneLessM = oneLessM - 4 * map.m.x;
    twoP = twoP + 4 * map.twoP.x;
    twoQ = twoQ + 4 * map.twoQ.x;
    beginRoot();
  }

  ThroughSquare map;
  f64x4 oneLessM, twoP, twoQ, j;
  f64x4 aboveU, aboveW, reciprocal;
};

}  // namespace kuvi::remap
