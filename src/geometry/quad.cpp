// Quadrangles classified and bounded; affine maps from corners; inverses.
#include "geometry/quad.h"

#include <limits>

namespace kuvi {
namespace {

// The cross product of the edges that meet at corner k: positive where the outline turns clockwise.
double turnAt(const Quad& quad, int k) {
  // Adding 3 before the remainder steps back one corner without a negative index. At corner 1 of
  // (0,0), (1,0), (1,1), (0,1) the product is 1 * 1 - 0 * 0 = 1, clockwise on a screen because y
  // grows downwards.
  const Point before = quad[(k + 3) % 4], at = quad[k], after = quad[(k + 1) % 4];
  return (at.x - before.x) * (after.y - at.y) - (after.x - at.x) * (at.y - before.y);
}

}  // namespace

// One zero turn settles the answer at once, whatever the others are. A bow tie turns twice each
// way, so its count of 2 makes it not convex.
QuadShape checkQuad(const Quad& quad) {
  int clockwise = 0;
  for (int k = 0; k < 4; ++k) {
    const double turn = turnAt(quad, k);
    if (turn == 0) return QuadShape::degenerate;
    clockwise += turn > 0;
  }
  return clockwise == 4 ? QuadShape::clockwise : clockwise == 0 ? QuadShape::anticlockwise : QuadShape::notConvex;
}

QuadShape checkFiniteQuad(const Quad& quad) {
  // Without this test, four NaN turns would count as none clockwise and pass for a convex
  // anticlockwise outline.
  return std::all_of(quad.begin(), quad.end(), isFinitePoint) ? checkQuad(quad) : QuadShape::notConvex;
}

bool isClockwise(const Quad& quad) { return turnAt(quad, 3) > 0; }

Bounds quadBound(const Quad& q) {
  using std::max, std::min;
  return {min(min(q[0].x, q[1].x), min(q[2].x, q[3].x)), min(min(q[0].y, q[1].y), min(q[2].y, q[3].y)),
          max(max(q[0].x, q[1].x), max(q[2].x, q[3].x)), max(max(q[0].y, q[1].y), max(q[2].y, q[3].y))};
}

Affine affineFromRectQuad(const Bounds& rect, const Quad& quad) {
  const double perColumn = 1 / (rect.x1 - rect.x0), perRow = 1 / (rect.y1 - rect.y0);
  Affine map;
  // The first two corners share a row and the next two a column, so each difference isolates one
  // coefficient. With columns 0 to 4, x values 10 and 18 give 8 * 0.25 = 2. The rectangle must
  // have area.
  const auto solve = [&](double* c, double first, double second, double third) {
    c[0] = (second - first) * perColumn;
    c[1] = (third - second) * perRow;
    c[2] = first - c[0] * rect.x0 - c[1] * rect.y0;
  };
  solve(map.c[0], quad[0].x, quad[1].x, quad[2].x);
  solve(map.c[1], quad[0].y, quad[1].y, quad[2].y);
  return map;
}

Affine affineFromQuadRect(const Bounds& rect, const Quad& quad) {
  const Point u{quad[1].x - quad[0].x, quad[1].y - quad[0].y}, v{quad[2].x - quad[1].x, quad[2].y - quad[1].y};
  const double perArea = 1 / (u.x * v.y - v.x * u.y);
  const double across = (rect.x1 - rect.x0) * perArea, down = (rect.y1 - rect.y0) * perArea;
  // Takes u to (width, 0) and v to (0, height). The offsets come after, since they need these
  // coefficients to put the first corner at (x0, y0).
  Affine map{{{v.y * across, -(v.x * across), 0}, {-(u.y * down), u.x * down, 0}}};
  map.c[0][2] = rect.x0 - map.c[0][0] * quad[0].x - map.c[0][1] * quad[0].y;
  map.c[1][2] = rect.y0 - map.c[1][0] * quad[0].x - map.c[1][1] * quad[0].y;
  return map;
}

std::optional<Affine> affineInverse(const Affine& map) {
  // The bound ignores scale: shrinking by 1e-8 each way gives 1e-16 and so no inverse.
  if (std::abs(map.determinant()) < std::numeric_limits<double>::epsilon()) return std::nullopt;
  return affineInverseUntested(map);
}

Affine affineInverseUntested(const Affine& map) {
  const double d = map.determinant();
  const auto& a = map.c;
  // The last column undoes the shift: x' = 2x + 6 with y unchanged gives 1/2 and -6 / 2 = -3.
  return Affine{{{a[1][1] / d, -a[0][1] / d, (a[0][1] * a[1][2] - a[1][1] * a[0][2]) / d},
                 {-a[1][0] / d, a[0][0] / d, (a[1][0] * a[0][2] - a[0][0] * a[1][2]) / d}}};
}

Perspective perspectiveInverse(const Perspective& map) {
  Perspective adjugate;
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 3; ++j) {
      // Counted on in a circle from the row and the column that are left out, a minor has the cofactor's sign.
      const double *upper = map.c[(j + 1) % 3], *lower = map.c[(j + 2) % 3];
      const int left = (i + 1) % 3, right = (i + 2) % 3;
      // Indices i and j are swapped against the source, which transposes the cofactors.
      adjugate.c[i][j] = upper[left] * lower[right] - upper[right] * lower[left];
    }
  return adjugate;
}

}  // namespace kuvi
