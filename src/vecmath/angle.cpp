// The angle of the vector (x, y). A quotient between 0 and 1 gives the angle in the first quadrant, signs the quadrant.
#include "vecmath/kernel.h"

namespace kuvi {
namespace {

constexpr float halfPi = 1.57079637f, pi = 3.14159274f;

f32x4 signOf(f32x4 x) { return as<f32x4>(as<u32x4>(x) & 0x80000000); }
f32x4 withSign(f32x4 x, f32x4 sign) { return as<f32x4>(as<u32x4>(x) | as<u32x4>(sign)); }
f32x4 where(i32x4 mask, float x) { return as<f32x4>(mask & std::bit_cast<int32_t>(x)); }

// A divisor that lets 0 / 0 be 0, which gives each pair of zeros its angle, and changes no other quotient.
f32x4 divisor(f32x4 x) { return max(x, splat<f32x4>(std::numeric_limits<float>::min())); }

// Numbers near both ends of the range, infinities and NaNs; but no zeros, which flat images are full of.
template <uint32_t Smallest>
struct Angle {
  static i32x4 isSpecial(f32x4 y, f32x4 x) { return isSpecial(y) | isSpecial(x); }
  static i32x4 isSpecial(f32x4 x) {
    const u32x4 bits = as<u32x4>(magnitude(x));
    return as<i32x4>(bits - Smallest >= 0x7D000000 - Smallest) & as<i32x4>(bits != 0);
  }
  static float special(kuvStatus&, float y, float x) {
    return y != y || x != x ? y + x : static_cast<float>(std::atan2(static_cast<double>(y), static_cast<double>(x)));
  }
};

// arctan t = t P(t^2)
template <class Polynomial>
struct AngleByQuotient : Angle<0x01000000> {
  static f32x4 regular(f32x4 y, f32x4 x) {
    const f32x4 a = magnitude(y), b = magnitude(x), notZero = divisor(b);
    const i32x4 flat = a < notZero;
    const f32x4 t = (flat ? a : -b) / (flat ? notZero : a);
    const f32x4 angle = t * Polynomial{}(t * t) + where(~flat, halfPi);
    const i32x4 left = as<i32x4>(x) >> 31;
    return withSign(withSign(angle, signOf(x)) + where(left, pi), signOf(y));
  }
};

struct Plain {
  f32x4 operator()(f32x4 z) const {
    const f32x4 w = z * z;
    return w * polynomial(w, 0.199919209f, 0.10614863f, 0.0419345051f, 0.00271873176f) + 1.0f +
           z * polynomial(w, -0.333330423f, -0.141975284f, -0.0744441226f, -0.0155730704f);
  }
};

struct Fast {
  f32x4 operator()(f32x4 z) const {
    const f32x4 w = z * z;
    return polynomial(w, 0.999775231f, 0.154571936f) + z * polynomial(w, -0.325505346f, -0.043525815f);
  }
};

// The quotient is taken from the nearest of five angles with tangent c, 0 to infinity: (a - c b) / (b + c a). It and
// all angles are kept in two parts.
struct AngleAccurate : Angle<0x01800000> {
  static f32x4 regular(f32x4 y, f32x4 x) {
    const f32x4 a = magnitude(y), b = magnitude(x), notZero = divisor(b);
    const i32x4 above0 = a >= 0.375f * notZero, aboveHalf = a >= 0.72f * notZero, above1 = a >= 1.75f * notZero,
                above2 = a > 2.6875f * notZero;
    const auto nearest = [&](float half, float one, float two, float infinite) {
      const f32x4 low = aboveHalf ? splat<f32x4>(one) : where(above0, half);
      return above2 ? splat<f32x4>(infinite) : above1 ? splat<f32x4>(two) : low;
    };
    const f32x4 c = nearest(0.5f, 1, 2, 0);
    const auto numerator = widen(above2 ? -b : a - c * b), denominator = widen(above2 ? a : notZero + c * a);
    const f64x2 quotient[] = {numerator[0] / denominator[0], numerator[1] / denominator[1]};
    const f32x4 t = narrow(quotient[0], quotient[1]);
    const auto rounded = widen(t);
    const f32x4 tRest = narrow(quotient[0] - rounded[0], quotient[1] - rounded[1]);

    const f32x4 z = t * t, w = z * z;
    const f32x4 p = polynomial(w, -0.333331466f, -0.139947146f) + z * polynomial(w, 0.199868128f, 0.0849974826f);
    const i32x4 left = as<i32x4>(x) >> 31;
    const f32x4 nearestRest = nearest(5.0121578e-09f, 1.56958208e-07f, -4.06351319e-07f, 3.13916416e-07f);
    const f32x4 rest = where(left, 1.27951569e-06f) + (nearestRest + tRest) + t * (z * p);
    const f32x4 angle = nearest(0.463647604f, 0.785398006f, 1.10714912f, 1.57079601f) + (t + rest);
    return withSign(withSign(angle, signOf(x)) + where(left, 3.14159393f), signOf(y));
  }
};

}  // namespace

const VecMathRecord<kuvStatus(const float*, const float*, float*, ptrdiff_t)> vecMath::angle = {
    ofTwoArrays<AngleByQuotient<Plain>>, ofTwoArrays<AngleAccurate>, ofTwoArrays<AngleByQuotient<Fast>>};

}  // namespace kuvi
