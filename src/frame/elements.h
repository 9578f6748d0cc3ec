// Blocks of one element type as blocks of another. A block is what mapImage hands to an operation: a register, or a
// Wide of them.
#pragma once

#include <limits>

#include "frame/vec.h"

namespace kuvi {

namespace detail {
template <class V> struct RegisterIn {
  using type = V;
};
template <class V, int K> struct RegisterIn<Wide<V, K>> {
  using type = V;
};
}  // namespace detail

template <class V, class Register>
constexpr bool holds = std::is_same_v<typename detail::RegisterIn<V>::type, Register>;

// --- Register by register, where f makes one register of two, or two of one.

template <class F, class V> auto joinRegisters(F f, const Wide<V, 2>& v) { return f(v[0], v[1]); }
template <class F, class V, int K>
auto joinRegisters(F f, const Wide<V, K>& v) {
  Wide<decltype(f(v[0], v[1])), K / 2> result;
  for (int k = 0; k < K / 2; ++k) result[k] = f(v[2 * k], v[2 * k + 1]);
  return result;
}

template <class F, class V> auto splitRegisters(F f, const V& v) { return f(v); }
template <class F, class V, int K>
auto splitRegisters(F f, const Wide<V, K>& v) {
  Wide<std::decay_t<decltype(f(v[0])[0])>, 2 * K> result;
  for (int k = 0; k < K; ++k) {
    const auto two = f(v[k]);
    result[2 * k] = two[0];
    result[2 * k + 1] = two[1];
  }
  return result;
}

// --- Elements of any type as doubles; as floats, rounded as the caller's control word says; and integers as 32s.

template <class V>
[[gnu::always_inline]] inline auto integers(const V& v) {
  if constexpr (holds<V, i32x4>) return v;
  // Bytes have no sign on the way either, which saves a shift.
  else if constexpr (holds<V, u8x16>) return integers(splitRegisters([](u8x16 r) { return as<u16x8>(widen(r)); }, v));
  else return integers(splitRegisters([](auto r) { return widen(r); }, v));
}

template <class V>
[[gnu::always_inline]] inline auto doubles(const V& v) {
  if constexpr (holds<V, f64x2>) return v;
  else if constexpr (holds<V, f32x4>) return splitRegisters([](f32x4 r) { return widen(r); }, v);
  else if constexpr (holds<V, u32x4>) return splitRegisters([](u32x4 r) { return toDouble(r); }, v);
  else return splitRegisters([](i32x4 r) { return toDouble(r); }, integers(v));
}

template <class V>
[[gnu::always_inline]] inline auto floats(const V& v) {
  if constexpr (holds<V, f32x4>) return v;
  else if constexpr (holds<V, f64x2> || holds<V, u32x4>)
    return joinRegisters([](f64x2 a, f64x2 b) { return narrow(a, b); }, doubles(v));
  else return eachRegister([](i32x4 r) { return toFloat(r); }, integers(v));
}

// K elements at p, up to four, as floats; zeros behind them. Nothing beyond them is read.
template <class T, int K>
f32x4 loadFloats(const uint8_t* p) {
  const __m128i v = (__m128i)loadBytes<K * sizeof(T)>(p);
  if constexpr (std::is_same_v<T, float>) return (f32x4)v;
  else if constexpr (std::is_same_v<T, uint8_t>) return toFloat((i32x4)_mm_cvtepu8_epi32(v));
  else if constexpr (std::is_same_v<T, uint16_t>) return toFloat((i32x4)_mm_cvtepu16_epi32(v));
  else return toFloat((i32x4)_mm_cvtepi16_epi32(v));
}

// The precision in which elements of type T are weighed and interpolated.
template <class T>
using Real = std::conditional_t<std::is_same_v<T, double>, double, float>;

// --- Integers as elements of type T, saturated; but signed ones become unsigned ones of the same size bit for bit.
template <class T, class V>
auto saturated(const V& v) {
  using From = std::decay_t<decltype(typename detail::RegisterIn<V>::type{}[0])>;
  if constexpr (sizeof(From) < sizeof(T)) {
    return saturated<T>(splitRegisters([](auto r) { return widen(r); }, v));
  } else if constexpr (std::is_unsigned_v<From> && !std::is_same_v<From, T>) {
    return saturated<T>(eachRegister([](auto r) {
      return as<Vec<std::make_signed_t<From>>>(min(r, splat<Vec<From>>(std::numeric_limits<T>::max())));
    }, v));
  } else if constexpr (sizeof(From) == sizeof(T)) {
    return as<Vec<T>>(v);
  } else if constexpr (sizeof(From) == 2 * sizeof(T)) {
    return joinRegisters([](auto a, auto b) { return narrow<Vec<T>>(a, b); }, v);
  } else {
    return saturated<T>(saturated<int16_t>(v));
  }
}

}  // namespace kuvi
