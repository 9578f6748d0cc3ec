// The sine and the cosine of floats.
#include "frame/float_control.h"
#include "vecmath/kernel.h"
#include "vecmath/turn.h"

namespace kuvi {
namespace {

enum class Variant { plain, accurate, fast };

constexpr auto table = turnTable<float, 256>(0.707, [](float rest) { return rest; });

// The sine of an angle above 10000; a quarter turn later, its cosine.
float sineOfLarge(float angle, int quarters) {
  const StepsAndRest<float, 256> reduced(angle);
  const float x = reduced.rest;

  // sin(t + x) = sin t + x cos t + (sin x - x) cos t + (cos x - 1) sin t, with the rounding errors of the first sums.
  const auto& t = table[(reduced.steps + 64 * quarters) % 256];
  const float square = x * x, byPower = x * t.power, byRest = x * t.slopeRest;
  const float sum1 = t.value + byPower, sum2 = sum1 + byRest;
  const float error1 = byPower + (t.value - sum1), error2 = byRest + (sum1 - sum2);
  const float sineRest = polynomial(square, -0.166666672f, 0.00833329186f) * square * x;
  const float cosineRest = square * polynomial(square, -0.5f, 0.0416664928f);
  const float slope = (t.slopeRest + t.power) - x * t.value;
  return sum2 +
         (((t.valueRest + reduced.tail * slope) + t.value * cosineRest) + ((error1 + error2) + sineRest * slope));
}

// sin r for r = angle - halfTurns * π, at most a little above π/2. The parts of π are short enough for exact products.
template <Variant variant, bool cosine>
f32x4 sineOfRest(f32x4 angle, f32x4 halfTurns) {
  if constexpr (variant == Variant::accurate) {
    const auto precise = [](f64x2 angle, f64x2 halfTurns) {
      const f64x2 r = angle - halfTurns * 3.1415926535846666 - halfTurns * 5.1266883031890378e-12, square = r * r;
      return r + square *
                     polynomial(square, -0.16666659550427829, 0.0083330662460856901, -0.00019809602902257352,
                                2.605780638722852e-06) *
                     r;
    };
    const auto a = widen(angle), n = widen(halfTurns);
    return narrow(precise(a[0], n[0]), precise(a[1], n[1]));
  }
  f32x4 r = angle - halfTurns * 3.140625f - halfTurns * 0.00096750259399414062f;
  if constexpr (variant == Variant::plain) {
    r = r - halfTurns * 1.5099067240953445e-07f - halfTurns * 5.1266881365141792e-12f;
    const f32x4 square = r * r;
    const f32x4 p = polynomial(square, -0.166666597f, 0.00833306275f, -0.000198096022f, 2.60578054e-06f);
    return r + (cosine ? p * (square * r) : square * p * r);
  }
  r = r - halfTurns * 1.5099580252808664e-07f;
  const f32x4 square = r * r, p = polynomial(square, cosine ? -0.165921196f : -0.165920958f, 0.00757660158f);
  return 0.999885321f * r + (cosine ? p * (r * square) : r * (square * p));
}

template <Variant variant, bool cosine>
struct Sine {
  static i32x4 isSpecial(f32x4 x) { return ~(magnitude(x) <= 10000.0f); }

  static f32x4 regular(f32x4 x) {
    constexpr float quarterTurn = 1.57079637f, shifter = 12582912;  // adding it leaves an integer in the lowest bits
    const f32x4 angle = magnitude(x), advanced = cosine ? angle + quarterTurn : angle;
    const f32x4 shifted = advanced * 0.318309873f + shifter, halfTurns = shifted - shifter;
    const u32x4 odd = as<u32x4>(shifted) << 31;
    if constexpr (!cosine)
      return as<f32x4>(as<u32x4>(sineOfRest<variant, cosine>(angle, halfTurns)) ^ odd ^ (as<u32x4>(x) & 0x80000000));
    const f32x4 y = as<f32x4>(as<u32x4>(sineOfRest<variant, cosine>(angle, halfTurns - 0.5f)) ^ odd);
    return variant == Variant::accurate ? y : advanced == quarterTurn ? splat<f32x4>(1.0f) : y;
  }

  static float special(kuvStatus& status, float x) {
    if (!isFinite(x)) return ofNoAngle(status, x);
    const float y = sineOfLarge(std::abs(x), cosine);
    return !cosine && x < 0 ? -y : y;
  }
};

template <bool cosine>
constexpr VecMathRecord<ArrayFunction<float>> record = {ofOneArray<Sine<Variant::plain, cosine>>,
                                                        ofOneArray<Sine<Variant::accurate, cosine>>,
                                                        ofOneArray<Sine<Variant::fast, cosine>>};

}  // namespace

const VecMathRecord<ArrayFunction<float>> vecMath::sin = record<false>, vecMath::cos = record<true>;

}  // namespace kuvi
