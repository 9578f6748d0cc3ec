// The cosine of doubles.
#include "frame/float_control.h"
#include "vecmath/turn.h"

namespace kuvi {
namespace {

constexpr double shifter = 6755399441055744;  // adding it rounds to an integer and leaves that in the lowest bits

// Sines, of which only 24 bits are kept beyond a double; a quarter turn later, cosines.
constexpr auto table = turnTable<double, 512>(0.75, [](double rest) {
  return std::bit_cast<double>(std::bit_cast<uint64_t>(rest) & ~0x1FFFFFFFull);
});
const TurnEntry<double>& cosineEntry(uint64_t step) { return table[(step + 128) % 512]; }

// The sine beside an entry, from sin x - x and cos x - 1. `tail` is the small part of x.
template <class V>
V beside(const TurnEntry<V>& t, V x, V tail, V sineRest, V cosineRest) {
  const V byPower = t.power * x, byRest = t.slopeRest * x, slope = t.slopeRest + t.power;
  const V sum1 = t.value + byPower, sum2 = sum1 + byRest;
  const V error1 = byPower + (t.value - sum1), error2 = byRest + (sum1 - sum2);
  return sum2 + ((((error1 + error2) + sineRest * slope) + cosineRest * t.value) +
                 (t.valueRest + tail * (slope - t.value * x)));
}
template <class V>
V beside(const TurnEntry<V>& t, V x, V tail) {
  const V square = x * x;
  return beside(t, x, tail, polynomial(square, -0.1666666666665455, 0.008333322932609515) * square * x,
                square * polynomial(square, -0.5, 0.041666666666651524, -0.0013888875887985619));
}

// For angles beyond the reach of the variants' own reductions.
double special(kuvStatus& status, double x) {
  if (!isFinite(x)) return ofNoAngle(status, x);
  const StepsAndRest<double, 512> reduced(std::abs(x));
  return beside(cosineEntry(reduced.steps), reduced.rest, reduced.tail);
}

// cos x is the sine of y = π/2 - |x|, up to the sign the sine of r = y - k π.
struct Cosine {
  static constexpr double quarterTurn = 1.5707963267948966;

  static auto isSpecial(f64x2 x) { return ~(magnitude(quarterTurn - magnitude(x)) <= 8388608.0); }

  static f64x2 regular(f64x2 x) {
    return bySine(x, [](f64x2 r, f64x2 n) { return r + n * 1.078060505991553e-14 + n * 6.564007085747001e-22; },
                  -0.16666666666666183, 0.00833333333328519, -0.00019841269824944275, 2.755731658449074e-06,
                  -2.505187912674299e-08, 1.6048055576979365e-10, -7.37280909726507e-13);
  }
  // `lastOfPi` adds n times what two parts of π have left.
  template <class LastOfPi, class... C>
  static f64x2 bySine(f64x2 x, LastOfPi lastOfPi, C... c) {
    const f64x2 angle = magnitude(x), y = quarterTurn - angle;
    const f64x2 shifted = y * 0.3183098861837907 + shifter, n = 0.5 - (shifted - shifter);
    const f64x2 r = lastOfPi(n * 3.141592502593994 - angle + n * 1.5099578831723193e-07, n), square = r * r;
    const f64x2 sine = as<f64x2>(as<u64x2>(r + polynomial(square, c...) * (square * r)) ^ as<u64x2>(shifted) << 63);
    return y == quarterTurn ? splat<f64x2>(1.0) : sine;
  }

  static double special(kuvStatus& status, double x) { return kuvi::special(status, x); }
};

struct CosineFast : Cosine {
  static f64x2 regular(f64x2 x) {
    return bySine(x, [](f64x2 r, f64x2 n) { return r + n * 1.0780605716316238e-14; }, -0.16666658839437162,
                  0.008333046645248707, -0.0001980808536178708, 2.602272538419318e-06);
  }

  // A smaller table and longer series. Quarter turns leave the angle first, then the steps of the table.
  static double special(kuvStatus& status, double x) {
    if (!isFinite(x)) return ofNoAngle(status, x);
    static constexpr auto table = turnTable<double, 64>(0.75,
                                                        [](double rest) { return double{static_cast<float>(rest)}; });
    const StepsAndRest<double, 4> quarters(std::abs(x));
    const double shifted = quarters.rest * 10.185916357881302 + shifter, n = shifted - shifter;
    const double most = quarters.rest - n * 0.09817477042088285, r = most - n * 3.798187816439979e-12;
    const double tail = quarters.tail - n * 3.798187816439979e-12 - n * 1.2639164054974691e-22 - r + most;
    const double square = r * r;
    return beside(table[(std::bit_cast<uint64_t>(shifted) + 16 * quarters.steps + 16) % 64], r, tail,
                  polynomial(square, -1.0 / 6, 1.0 / 120, -1.0 / 5040, 1.0 / 362880) * square * r,
                  polynomial(square, -1.0 / 2, 1.0 / 24, -1.0 / 720, 1.0 / 40320) * square);
  }
};

struct CosineAccurate : Cosine {
  static auto isSpecial(f64x2 x) { return ~(magnitude(x) <= 65536.00349206588); }

  static f64x2 regular(f64x2 x) {
    const f64x2 shifted = x * 81.48733086305042 + shifter, n = shifted - shifter;
    const f64x2 most = x - n * 0.012271846302610356, r = most - n * 4.747734770549973e-13;
    const f64x2 tail = (most - r) - n * 4.747734770549973e-13 - n * 1.5798955068718364e-23;
    const u64x2 step = as<u64x2>(shifted);
    const auto &a = cosineEntry(step[0]), &b = cosineEntry(step[1]);
    const TurnEntry<f64x2> both = {f64x2{a.slopeRest, b.slopeRest}, f64x2{a.value, b.value},
                                   f64x2{a.valueRest, b.valueRest}, f64x2{a.power, b.power}};
    return beside(both, r, tail);
  }
};

}  // namespace

const VecMathRecord<ArrayFunction<double>> vecMath::cos64 = {ofOneArray<Cosine>, ofOneArray<CosineAccurate>,
                                                             ofOneArray<CosineFast>};

}  // namespace kuvi
