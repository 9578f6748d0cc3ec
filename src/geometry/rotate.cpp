// Rotations as affine maps. Multiples of a quarter turn get exact coefficients.
#include <numbers>

#include "frame/image.h"
#include "geometry/quad.h"
#include "kuvi/geometry.h"

namespace kuvi {
namespace {

// Computes the coefficients of a turn by an angle in degrees plus a shift, and the shift that
// leaves a chosen point where it is. Both calls first bring the angle into one turn, -90 to 270
// and 450 to 90, so that plain comparisons catch the quarter turns; other angles go through cosine
// and sine. The two helpers must keep the same sign convention, x' = cos x + sin y and y' = -sin x
// + cos y, or a shift from one would not fit the coefficients of the other.
double withinOneTurn(double degrees) {
  const double rest = std::fmod(degrees, 360);
  return rest < 0 ? rest + 360 : rest;
}

// (cos, sin)
Point onUnitCircle(double degrees) {
  const double radians = degrees / 180 * std::numbers::pi;
  return {std::cos(radians), std::sin(radians)};
}

Affine rotation(double degrees, Point shift) {
  if (degrees == 0) return {{{1, 0, shift.x}, {0, 1, shift.y}}};
  if (degrees == 90) return {{{0, 1, shift.x}, {-1, 0, shift.y}}};
  if (degrees == 180) return {{{-1, 0, shift.x}, {0, -1, shift.y}}};
  if (degrees == 270) return {{{0, -1, shift.x}, {1, 0, shift.y}}};
  const auto [cos, sin] = onUnitCircle(degrees);
  return {{{cos, sin, shift.x}, {-sin, cos, shift.y}}};
}

// Solves c = R c + shift for the shift. For c = (3, 1) and 90 degrees it is (2, 4): the turn takes
// c to (1, -3), and adding the shift gives (3, 1) again.
Point shiftThatKeeps(Point c, double degrees) {
  if (degrees == 0) return {0, 0};
  if (degrees == 90) return {-(c.y - c.x), c.y + c.x};
  if (degrees == 180) return {c.x + c.x, c.y + c.y};
  if (degrees == 270) return {c.x + c.y, c.y - c.x};
  const auto [cos, sin] = onUnitCircle(degrees);
  return {(c.x - c.x * cos) - c.y * sin, (c.y - c.y * cos) + c.x * sin};
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviGetRotateTransform(double angle, double xShift, double yShift, double coeffs[2][3]) {
  // fmod of an infinite angle is NaN, which would miss the four exact cases and fill the matrix
  // with NaN.
  if (!std::isfinite(angle)) return kuvStatusOutOfRange;
  if (kuvStatus error = pointers(coeffs)) return error;
  store(coeffs, rotation(withinOneTurn(angle), {xShift, yShift}));
  return kuvStatusOk;
}

kuvStatus kuviGetRotateShift(double xCenter, double yCenter, double angle, double* xShift, double* yShift) {
  if (kuvStatus error = pointers(xShift, yShift)) return error;
  const Point shift = shiftThatKeeps({xCenter, yCenter}, withinOneTurn(angle));
  *xShift = shift.x;
  *yShift = shift.y;
  return kuvStatusOk;
}

kuvStatus kuviGetRotateTransform_L(double angle, double xShift, double yShift, double coeffs[2][3]) {
  return kuviGetRotateTransform(angle, xShift, yShift, coeffs);
}

kuvStatus kuviGetRotateShift_L(double xCenter, double yCenter, double angle, double* xShift, double* yShift) {
  return kuviGetRotateShift(xCenter, yCenter, angle, xShift, yShift);
}
