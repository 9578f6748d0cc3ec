// Where a map takes a rectangle, and which map takes a rectangle to a quadrangle.
#include "frame/image.h"
#include "geometry/checks.h"
#include "geometry/quad.h"
#include "kuvi/geometry.h"

namespace kuvi {
namespace {

// A caller's rectangle of either width.
struct Region {
  kuviRectL r;

  Region(kuviRect rect) : r{rect.x, rect.y, rect.width, rect.height} {}
  Region(kuviRectL rect) : r(rect) {}
  // The bounds join the centres of the outer pixels, hence the - 1: x = 10 and width = 4 give 10
  // to 13. A rectangle one pixel wide has x0 == x1. The sum is taken in double, where a large
  // 64-bit position plus a width can't overflow.
  Bounds centres() const {
    return {double(r.x), double(r.y), double(r.x) + double(r.width - 1), double(r.y) + double(r.height - 1)};
  }
};

// Writes summary(quadrangle), also of one that is not convex.
template <class Map, class Summary>
kuvStatus getImage(Region srcRoi, void* result, const void* coeffs, Summary summary) {
  // Only these checks leave the result untouched. Once they pass it is written, and the shape
  // decides just the status.
  if (kuvStatus error = firstError(pointers(result, coeffs), rectangle(srcRoi.r))) return error;
  const Quad quad = rectToQuad(load<Map>(coeffs), srcRoi.centres());
  store(result, summary(quad));
  return require(isConvex(checkQuad(quad)), kuvStatusBadCoefficients);
}

// The summary for callers that want the four corners themselves; quadBound takes its place for
// those that want the bounds.
Quad asItIs(const Quad& quad) { return quad; }

// Common frame of the three solvers. Corners are matched in the order (x0, y0), (x1, y0), (x1,
// y1), (x0, y1). Coefficients are stored after all checks, so an error leaves the caller's array
// as it was.
template <class Solve>
kuvStatus getTransform(Region srcRoi, const void* corners, void* coeffs, Solve solve) {
  if (kuvStatus error = firstError(pointers(corners, coeffs), rectangle(srcRoi.r))) return error;
  const Quad quad = load<Quad>(corners);
  if (!isConvex(checkQuad(quad))) return kuvStatusDegenerateQuad;
  // The solvers divide by the width and height between centres, which are 0 for a single column or
  // row.
  if (!srcRoi.centres().hasArea()) return kuvStatusDegenerateRect;
  store(coeffs, solve(srcRoi.centres(), quad));
  return kuvStatusOk;
}

// Compares the directions of opposite sides by cross products, so that vertical sides need no
// division by zero.
bool isParallelogram(const Quad& q) {
  return agree((q[3].x - q[2].x) * (q[1].y - q[0].y), (q[1].x - q[0].x) * (q[3].y - q[2].y)) &&
         agree((q[0].y - q[3].y) * (q[2].x - q[1].x), (q[0].x - q[3].x) * (q[2].y - q[1].y));
}

kuvStatus getAffineTransform(Region srcRoi, const void* corners, void* coeffs) {
  kuvStatus warning = kuvStatusOk;
  const kuvStatus error = getTransform(srcRoi, corners, coeffs, [&](const Bounds& rect, const Quad& quad) {
    // Only a warning: the coefficients are still computed and stored. If getTransform fails
    // earlier, this function never runs and the error is returned alone.
    if (!isParallelogram(quad)) warning = kuvStatusNotParallelogram;
    return affineFromRectQuad(rect, quad);
  });
  return firstError(error, warning);
}

// Solves c[0] x y + c[1] x + c[2] y + c[3] for one coordinate at a time. With the rectangle from
// (0, 0) to (2, 2) and corner values 0, 2, 4, 0 the coefficients are 0.5, 1, 0, 0, and (2, 2)
// gives 0.5 * 4 + 2 = 4.
Bilinear bilinearFromRectQuad(const Bounds& rect, const Quad& q) {
  const double perArea = 1 / ((rect.x1 - rect.x0) * (rect.y1 - rect.y0));
  Bilinear map;
  const auto solve = [&](double* c, double p0, double p1, double p2, double p3) {
    c[0] = -((p3 - p2) + (p1 - p0)) * perArea;
    c[1] = ((p1 - p0) * rect.y1 + (p3 - p2) * rect.y0) * perArea;
    c[2] = (-((p0 - p3) * rect.x1) - (p2 - p1) * rect.x0) * perArea;
    // Chosen last, from the other three, so that the first corner maps to p0.
    c[3] = (-c[1] - c[0] * rect.y0) * rect.x0 + (p0 - c[2] * rect.y0);
  };
  solve(map.c[0], q[0].x, q[1].x, q[2].x, q[3].x);
  solve(map.c[1], q[0].y, q[1].y, q[2].y, q[3].y);
  return map;
}

// The map from the unit square, whose denominator is g u + h v + 1, after the one from the rectangle to that square.
Perspective perspectiveFromRectQuad(const Bounds& rect, const Quad& q) {
  const Point right{q[2].x - q[1].x, q[2].y - q[1].y}, bottom{q[3].x - q[2].x, q[3].y - q[2].y};
  const Point skew{right.x + (q[0].x - q[3].x), right.y + (q[0].y - q[3].y)};  // nothing in a parallelogram
  // The cross product of the two sides that meet at q[2]; it divides both g and h.
  const double perArea = 1 / (bottom.x * right.y - right.x * bottom.y);
  const double g = (bottom.y * skew.x - bottom.x * skew.y) * perArea;
  const double h = (right.y * skew.x - right.x * skew.y) * perArea;

  const double perColumn = 1 / (rect.x1 - rect.x0), perRow = 1 / (rect.y1 - rect.y0);
  Perspective map;
  // Puts u = (x - x0) * perColumn and v = (y - y0) * perRow into one row, which moves the parts
  // with x0 and y0 into the constant.
  const auto setRow = [&](double* c, double alongU, double alongV, double atOrigin) {
    c[0] = alongU * perColumn;
    c[1] = alongV * perRow;
    c[2] = atOrigin - c[0] * rect.x0 - c[1] * rect.y0;
  };
  // At u = 1, v = 0 the numerator is q[1].x * (1 + g) and the denominator 1 + g, so the quotient
  // is q[1].x. The corner q[3] works likewise with h.
  setRow(map.c[0], (q[1].x - q[0].x) + q[1].x * g, q[3].x * h - (q[0].x - q[3].x), q[0].x);
  setRow(map.c[1], (q[1].y - q[0].y) + q[1].y * g, q[3].y * h - (q[0].y - q[3].y), q[0].y);
  // The denominator goes through the same substitution, so its constant is 1 at the rectangle's
  // first corner, not necessarily at the origin.
  setRow(map.c[2], g, h, 1);
  return map;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_IMAGES(KIND, L, RECT, MAP, SHAPE)                                                    \
  kuvStatus kuviGet##KIND##Quad##L(RECT srcRoi, double quad[4][2], const double coeffs SHAPE) {   \
    return getImage<MAP>(srcRoi, quad, coeffs, asItIs);                                           \
  }                                                                                               \
  kuvStatus kuviGet##KIND##Bound##L(RECT srcRoi, double bound[2][2], const double coeffs SHAPE) { \
    return getImage<MAP>(srcRoi, bound, coeffs, quadBound);                                       \
  }
// Defines kuviGetAffineQuad and kuviGetAffineBound; the empty argument leaves the names without a
// suffix.
KUVI_IMAGES(Affine, , kuviRect, Affine, [2][3])
KUVI_IMAGES(Affine, _L, kuviRectL, Affine, [2][3])
KUVI_IMAGES(Bilinear, , kuviRect, Bilinear, [2][4])
KUVI_IMAGES(Perspective, , kuviRect, PerspectiveYLast, [3][3])
#undef KUVI_IMAGES

kuvStatus kuviGetAffineTransform(kuviRect srcRoi, const double quad[4][2], double coeffs[2][3]) {
  return getAffineTransform(srcRoi, quad, coeffs);
}
kuvStatus kuviGetAffineTransform_L(kuviRectL srcRoi, const double quad[4][2], double coeffs[2][3]) {
  return getAffineTransform(srcRoi, quad, coeffs);
}
kuvStatus kuviGetBilinearTransform(kuviRect srcRoi, const double quad[4][2], double coeffs[2][4]) {
  return getTransform(srcRoi, quad, coeffs, bilinearFromRectQuad);
}
kuvStatus kuviGetPerspectiveTransform(kuviRect srcRoi, const double quad[4][2], double coeffs[3][3]) {
  return getTransform(srcRoi, quad, coeffs, perspectiveFromRectQuad);
}
