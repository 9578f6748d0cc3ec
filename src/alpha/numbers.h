// How elements take part in the formulas of composition: as fractions of their type's largest value, in lanes of real
// numbers, or in lanes of whole numbers that hold the product of two elements.
#pragma once

#include <algorithm>
#include <limits>

#include "frame/elements.h"
#include "frame/rearrange.h"

namespace kuvi {

// Floats serve elements of 8 and 16 bits, doubles those of 32 bits. Whole numbers are unsigned, since products with
// negative alphas may wrap around; those of 64 bits are no lanes, for which the processor has too few operations.
template <class T> using RealNumber = std::conditional_t<sizeof(T) < 4, float, double>;
template <class T>
using WholeNumber =
    std::conditional_t<sizeof(T) == 1, uint16_t, std::conditional_t<sizeof(T) == 2, uint32_t, uint64_t>>;

// Full opacity, and what to multiply by instead of dividing by it once and twice.
template <class T> constexpr double maximum = std::numeric_limits<T>::max();
template <class T> constexpr auto perMaximum = static_cast<RealNumber<T>>(1 / maximum<T>);
template <class T> constexpr auto perSquare = static_cast<RealNumber<T>>(1 / (maximum<T> * maximum<T>));

// Bytes in lanes of 32 bits, as shuffles take them from pixels.
struct ByteLanes {
  i32x4 v;
};

// Pixels of four channels, the last of which has taken the place of the others. Of bytes it becomes words, each for two
// neighbours.
template <class V>
V alphas(V pixels) {
  return as<V>(rearrange<1>(as<u8x16>(pixels), [](int k) {
    constexpr int E = sizeof(V{}[0]);
    return k / (4 * E) * 4 * E + 3 * E + k % E;
  }));
}
inline u16x8 alphas(u8x16 pixels) {
  return as<u16x8>(rearrange<1>(pixels, [](int k) { return k % 2 == 0 ? k / 4 * 4 + 3 : -1; }));
}

// --- Elements to numbers.

inline Wide<f32x4, 1> toReal(ByteLanes x) { return {{toFloat(x.v)}}; }
template <class V>
auto toReal(V x) {
  if constexpr (sizeof(x[0]) < 4) return floats(x);
  else return doubles(x);
}

inline Wide<u16x8, 1> toWhole(ByteLanes x) { return {{as<u16x8>(x.v)}}; }
template <class V>
auto toWhole(V x) {
  if constexpr (sizeof(x[0]) == 4) {
    return Wide<uint64_t, 4>{{uint64_t(x[0]), uint64_t(x[1]), uint64_t(x[2]), uint64_t(x[3])}};
  } else {
    using Unsigned = std::conditional_t<sizeof(x[0]) == 1, u16x8, u32x4>;
    return as<Unsigned>(widen(x));
  }
}

// --- Division by the maximum.

// x / maximum, rounded to the nearest, for n = x + 2^(d - 1): 1 / (2^d - 1) is 2^-d + 2^-2d + ... What was added is a
// little more than one half, which the shifts make up for, except in 32u: there 2147483647 / maximum is 1.
template <class T, class V>
V quotient(V n) {
  constexpr int digits = std::numeric_limits<T>::digits;
  if constexpr (sizeof(T) == 1) {
    return multiplyHigh(n, splat<V>(257));
  } else if constexpr (std::is_unsigned_v<T>) {
    return (n + (n >> digits) + std::is_same_v<T, uint32_t>) >> digits;
  } else {
    using Signed = std::conditional_t<sizeof(T) == 2, i32x4, int64_t>;
    return (V)((Signed)(n + (V)((Signed)n >> digits)) >> digits);
  }
}

template <class T> constexpr WholeNumber<T> half = WholeNumber<T>(1) << (std::numeric_limits<T>::digits - 1);

// A product of two elements as an element.
template <class T, class V>
V share(V product) {
  return quotient<T>(product + half<T>);
}

// --- Products of two unsigned elements as an element, in lanes no wider than they need.

inline u8x16 multiplied(u8x16 a, u8x16 b) {
  const auto x = eachRegister([](u16x8 p) { return as<i16x8>(share<uint8_t>(p)); }, product(a, b));
  return narrow<u8x16>(x[0], x[1]);
}
inline u16x8 multiplied(u16x8 a, u16x8 b) {
  // With a * b + 32768 = 65536 high + n, the quotient is high, and one more where n > 65535 - high. Signed lanes
  // compare so if their top bits are turned, as that of `low` is.
  const i16x8 low = as<i16x8>(a * b);
  const u16x8 high = multiplyHigh(a, b) - as<u16x8>(low >> 15);
  return high - as<u16x8>(low > as<i16x8>(high ^ 0x7FFF));
}

// Bytes by words that hold no more than a byte: one for an even place, and one for the odd place behind it.
inline u8x16 multiplied(u8x16 a, u16x8 even, u16x8 odd) {
  const u16x8 v = as<u16x8>(a);
  return as<u8x16>(share<uint8_t>((v & 0xFF) * even) | (share<uint8_t>((v >> 8) * odd) << 8));
}
inline u8x16 multiplied(u8x16 a, u16x8 b) { return multiplied(a, b, b); }

// Bytes by one and the same. It has a factor, about 128.5 times as large, whose rounded product is right for every
// byte. Whether that is the next number below or above follows no simple rule.
struct ByteFactor {
  i16x8 factor;
};
constexpr auto byteFactors = [] {
  std::array<int16_t, 256> factors{};
  for (int b = 0; b < 256; ++b) {
    int factor = b * 257 / 2, a = 0;
    while (a < 256 && (a * factor + 16384) >> 15 == (a * b + 127) / 255) ++a;
    factors[b] = static_cast<int16_t>(a < 256 ? factor + 1 : factor);
  }
  return factors;
}();
inline u8x16 multiplied(u8x16 a, ByteFactor b) {
  const auto v = widen(a);
  return narrow<u8x16>(multiplyRounded(v[0], b.factor), multiplyRounded(v[1], b.factor));
}

// What to multiply by where all elements have the same alpha.
template <class T>
auto factorOf(T alpha) {
  if constexpr (std::is_same_v<T, uint8_t>) return ByteFactor{splat<i16x8>(byteFactors[alpha])};
  else return splat<Vec<T>>(alpha);
}

// The quotient of real numbers that are rounded first.
template <class T>
f32x4 realQuotient(f32x4 n) {
  return toFloat(as<i32x4>(quotient<T>(as<u32x4>(toInteger(n)))));
}
template <class T>
f64x2 realQuotient(f64x2 n) {
  const auto lane = [](double x) { return double(int64_t(quotient<T>(uint64_t(_mm_cvtsd_si64(_mm_set_sd(x)))))); };
  return f64x2{lane(n[0]), lane(n[1])};
}

// --- Numbers to elements.

// What becomes of a result beyond its type's range. It is the lowest number where the processor converts to 32 bits.
enum class Beyond { saturates, wraps, isLowest };

template <class T, Beyond beyond, int K>
auto toElements(const Wide<i32x4, K>& x) {
  if constexpr (K == 1) return ByteLanes{x[0]};
  else if constexpr (beyond == Beyond::wraps && std::is_signed_v<T>)
    return saturated<T>(eachRegister([](i32x4 y) { return as<i32x4>(as<u32x4>(y) << 16) >> 16; }, x));
  else return saturated<T>(x);
}
template <class T, Beyond beyond, int K>
auto toElements(const Wide<f32x4, K>& x) {
  return toElements<T, beyond>(eachRegister([](f32x4 y) { return toInteger(y); }, x));
}
template <class T, Beyond beyond>
Vec<T> toElements(const Wide<u32x4, 2>& x) {
  return toElements<T, beyond>(as<i32x4>(x));
}
template <class T, Beyond>
ByteLanes toElements(const Wide<u16x8, 1>& x) {
  return {as<i32x4>(x[0])};
}
template <class T, Beyond>
u8x16 toElements(const Wide<u16x8, 2>& x) {
  return narrow<u8x16>(as<i16x8>(x[0]), as<i16x8>(x[1]));
}

template <class T, Beyond beyond>
Vec<T> toElements(const Wide<uint64_t, 4>& x) {
  using Same = std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>;
  using Limits = std::numeric_limits<T>;
  const auto element = [](uint64_t y) {
    return static_cast<T>(beyond == Beyond::saturates ? std::clamp<Same>(y, Limits::min(), Limits::max()) : y);
  };
  return Vec<T>{element(x[0]), element(x[1]), element(x[2]), element(x[3])};
}
template <class T, Beyond beyond>
Vec<T> toElements(const Wide<f64x2, 2>& x) {
  if constexpr (beyond == Beyond::isLowest) return as<Vec<T>>(toInteger(x[0], x[1]));
  // Doubles near this one are whole numbers with their last bits in the low half: the integer modulo 2^32.
  const auto low = [](f64x2 y) {
    constexpr double whole = 0x1.8p52, lowest = std::numeric_limits<T>::min();
    if (beyond == Beyond::saturates) y = min(max(y, splat<f64x2>(lowest)), splat<f64x2>(maximum<T>));
    return (__m128)((f64x2)_mm_round_pd((__m128d)y, _MM_FROUND_CUR_DIRECTION) + whole);
  };
  return (Vec<T>)_mm_shuffle_ps(low(x[0]), low(x[1]), _MM_SHUFFLE(2, 0, 2, 0));
}

}  // namespace kuvi
