// How elements take part in the formulas of composition: as fractions of their type's largest value, in lanes of real
// numbers, or in lanes of whole numbers that hold the product of two elements.
#pragma once

#include <algorithm>
#include <limits>

#include "frame/vec.h"

namespace kuvi {

// Floats serve elements of 8 and 16 bits, four in a register; doubles those of 32 bits, one by one. Whole numbers are
// unsigned, since products with negative alphas may wrap around.
template <class T> using RealNumber = std::conditional_t<sizeof(T) < 4, float, double>;
template <class T>
using WholeNumber = std::conditional_t<sizeof(T) == 1, uint16_t, std::conditional_t<sizeof(T) == 2, uint32_t, uint64_t>>;

// Full opacity, and what to multiply by instead of dividing by it once and twice.
template <class T> constexpr double maximum = std::numeric_limits<T>::max();
template <class T> constexpr auto perMaximum = static_cast<RealNumber<T>>(1 / maximum<T>);
template <class T> constexpr auto perSquare = static_cast<RealNumber<T>>(1 / (maximum<T> * maximum<T>));

inline Wide<f32x4, 2> toReal(u16x8 v) { return eachRegister([](i32x4 x) { return toFloat(x); }, widen(v)); }
inline Wide<f32x4, 2> toReal(i16x8 v) { return eachRegister([](i32x4 x) { return toFloat(x); }, widen(v)); }
inline Wide<f32x4, 4> toReal(u8x16 v) {
  const auto low = toReal(as<u16x8>(widen(v)[0])), high = toReal(as<u16x8>(widen(v)[1]));
  return {{low[0], low[1], high[0], high[1]}};
}
inline Wide<double, 4> toReal(i32x4 v) { return {{double(v[0]), double(v[1]), double(v[2]), double(v[3])}}; }
inline Wide<double, 4> toReal(u32x4 v) { return {{double(v[0]), double(v[1]), double(v[2]), double(v[3])}}; }

inline Wide<u16x8, 2> toWhole(u8x16 v) { return eachRegister(as<u16x8, i16x8>, widen(v)); }
inline Wide<u32x4, 2> toWhole(u16x8 v) { return eachRegister(as<u32x4, i32x4>, widen(v)); }
inline Wide<u32x4, 2> toWhole(i16x8 v) { return eachRegister(as<u32x4, i32x4>, widen(v)); }
inline Wide<uint64_t, 4> toWhole(i32x4 v) { return {{uint64_t(v[0]), uint64_t(v[1]), uint64_t(v[2]), uint64_t(v[3])}}; }
inline Wide<uint64_t, 4> toWhole(u32x4 v) { return {{v[0], v[1], v[2], v[3]}}; }

// One lane of real numbers to whole ones and back.
inline u32x4 rounded(f32x4 v) { return as<u32x4>(toInteger(v)); }
inline uint64_t rounded(double v) { return _mm_cvtsd_si64(_mm_set_sd(v)); }
inline f32x4 realAgain(u32x4 v) { return toFloat(as<i32x4>(v)); }
inline double realAgain(uint64_t v) { return static_cast<double>(static_cast<int64_t>(v)); }

// x / maximum, rounded to the nearest, for n = x + 2^(d - 1): 1 / (2^d - 1) is 2^-d + 2^-2d + ... What was added is a
// little more than one half, which the shifts make up for, except in 32u: there 2147483647 / maximum is 1.
template <class T, class V>
V quotient(V n) {
  constexpr int digits = std::numeric_limits<T>::digits;
  if constexpr (std::is_unsigned_v<T>) {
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

// What becomes of a result beyond its type's range.
enum class Beyond { saturates, wraps, isLowest };

template <class T, Beyond beyond>
Vec<T> toElements(Wide<i32x4, 2> v) {
  if constexpr (beyond == Beyond::wraps && std::is_signed_v<T>) v = eachRegister([](i32x4 x) { return x << 16 >> 16; }, v);
  return narrow<Vec<T>>(v[0], v[1]);
}
template <class T, Beyond beyond>
Vec<T> toElements(const Wide<u32x4, 2>& v) {
  return toElements<T, beyond>(eachRegister(as<i32x4, u32x4>, v));
}
template <class T, Beyond beyond>
Vec<T> toElements(const Wide<f32x4, 2>& v) {
  return toElements<T, beyond>(eachRegister([](f32x4 x) { return toInteger(x); }, v));
}
template <class T, Beyond>
u8x16 toElements(const Wide<u16x8, 2>& v) {
  return narrow<u8x16>(as<i16x8>(v[0]), as<i16x8>(v[1]));
}
template <class T, Beyond>
u8x16 toElements(const Wide<f32x4, 4>& v) {
  return narrow<u8x16>(narrow<i16x8>(toInteger(v[0]), toInteger(v[1])), narrow<i16x8>(toInteger(v[2]), toInteger(v[3])));
}
template <class T, Beyond beyond>
Vec<T> toElements(const Wide<uint64_t, 4>& v) {
  using Same = std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>;
  using Limits = std::numeric_limits<T>;
  const auto element = [](uint64_t x) {
    return static_cast<T>(beyond == Beyond::saturates ? std::clamp<Same>(x, Limits::min(), Limits::max()) : x);
  };
  return Vec<T>{element(v[0]), element(v[1]), element(v[2]), element(v[3])};
}
template <class T, Beyond beyond>
Vec<T> toElements(const Wide<double, 4>& v) {
  if constexpr (beyond == Beyond::isLowest) {
    const auto element = [](double x) { return _mm_cvtsd_si32(_mm_set_sd(x)); };
    return Vec<T>{element(v[0]), element(v[1]), element(v[2]), element(v[3])};
  }
  return toElements<T, beyond>(eachRegister([](double x) { return rounded(x); }, v));
}

}  // namespace kuvi
