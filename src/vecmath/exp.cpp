// e^x of floats: 2^n e^r, where n is the nearest integer to x / ln 2.
#include "vecmath/exp.h"

namespace kuvi {
namespace {

using namespace exponential;

struct Exp {
  // All others have normal results. By its bits a NaN is larger than any number.
  static i32x4 isSpecial(f32x4 x) { return as<i32x4>(magnitude(x)) > std::bit_cast<int32_t>(87.33654f); }

  static f32x4 regular(f32x4 x) { return ofRegular(x); }

  static float special(kuvStatus& status, float x) {
    return ofSpecial(status, x, [](float x) {
      const float n = x * perOctave + shifter - shifter, r = restOfOctaves(x, n);
      const float p = polynomial(r, 1.0000001f, 1.0000001f, 0.4999887f, 0.16666326f, 0.041917525f, 0.0083811125f);
      // Subnormal results are counted in units of the smallest: a processor takes long to compute them as floats.
      if (x < 0) return as<f32x4>(toInteger(splat<f32x4>(p * std::ldexp(1.0f, static_cast<int>(n) + 149))))[0];
      return std::ldexp(p, static_cast<int>(n));
    });
  }

  // Weights that fall off have many results too small for any float but 0.
  static bool allSpecial(kuvStatus& status, f32x4& y, f32x4 x) {
    const i32x4 zero = x < smallestArgument;
    if (signBits(isSpecial(x) & ~zero)) return false;
    if (signBits(zero & (x >= -std::numeric_limits<float>::max()))) status = kuvStatusUnderflowWarning;
    y = zero ? f32x4{} : y;
    return true;
  }

  template <class Finite>
  static float ofSpecial(kuvStatus& status, float x, Finite exp) {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    if (x != x) return x * x;
    if (std::abs(x) == infinity) return x < 0 ? 0 : x;
    if (x > largestArgument) return status = kuvStatusOverflowWarning, infinity;
    if (x < 0) status = kuvStatusUnderflowWarning;
    return x < smallestArgument ? 0 : exp(x);
  }
};

struct ExpFast : Exp {
  static f32x4 regular(f32x4 x) {
    const f32x4 octaves = x * perOctave, shifted = octaves + shifter, r = octaves - (shifted - shifter);
    return scaled(polynomial(r, 1.0f, 0.6931783f, 0.24202886f, 0.055504005f), shifted);
  }
};

// 2^(n / 128) comes from a table, in two parts.
struct ExpAccurate : Exp {
  struct Power {
    float value, rest;
  };
  static constexpr auto table = [] {
    std::array<Power, 128> powers{};
    for (int j = 0; j < 128; ++j) {
      const long double x = 0.693147180559945309417232121458176568L * j / 128;
      long double power = 1;
      for (int k = 24; k > 0; --k) power = 1 + power * x / k;
      const float value = static_cast<float>(power);
      powers[j] = {value, static_cast<float>(power - value)};
    }
    return powers;
  }();

  static f32x4 regular(f32x4 x) {
    const f32x4 shifted = x * 184.66496f + shifter, n = shifted - shifter;
    const u32x4 bits = as<u32x4>(shifted);
    const f32x4 r = x - n * 0.00541687f - n * -1.6577691e-06f, q = r + r * r * 0.5f;
    f32x4 value, rest;
    for (int lane = 0; lane < 4; ++lane) {
      const Power& power = table[bits[lane] % 128];
      value[lane] = power.value;
      rest[lane] = power.rest;
    }
    return (value + (q * value + rest)) * as<f32x4>((bits + 0x3F80) << 16 & 0x7F800000);
  }
  static float special(kuvStatus& status, float x) {
    return ofSpecial(status, x, [](float x) { return static_cast<float>(std::exp(static_cast<double>(x))); });
  }
};

}  // namespace

const VecMathRecord<ArrayFunction<float>> vecMath::exp = {ofOneArray<Exp>, ofOneArray<ExpAccurate>,
                                                          ofOneArray<ExpFast>};

}  // namespace kuvi
