// Numbers rounded to integers: scaled by a power of two, in the direction that a call asks for, saturated.
#pragma once

#include <algorithm>
#include <bit>
#include <limits>

#include "frame/elements.h"
#include "frame/map.h"

namespace kuvi {

// Calls work.operator()<R>() with the rounding that a caller's mode stands for; unknown modes round halves away from
// zero.
template <class Work>
auto withRounding(kuviRoundMode mode, Work work) {
  switch (mode) {
    case kuvRoundToZero: return work.template operator()<Rounding::toZero>();
    case kuvRoundNearestEven: return work.template operator()<Rounding::nearestEven>();
    default: return work.template operator()<Rounding::halfAway>();
  }
}

// x * 2^-scaleFactor. For floats it is exact with every factor, in two steps: 2^-200 is no float and 2^-60 * 2^-140 is
// two. Doubles take the factors from -1008 to 1022, and others for the nearest of these.
class PowerOfTwo {
 public:
  explicit PowerOfTwo(int scaleFactor) {
    const int exponent = -std::clamp(scaleFactor, -254, 252);
    first = std::bit_cast<float>((127 + exponent / 2) << 23);
    second = std::bit_cast<float>((127 + exponent - exponent / 2) << 23);
    whole = std::bit_cast<double>((1023 - int64_t{std::clamp(scaleFactor, -1008, 1022)}) << 52);
  }
  f32x4 operator()(f32x4 x) const { return x * first * second; }
  f64x2 operator()(f64x2 x) const { return x * whole; }

 private:
  float first, second;
  double whole;
};

// What becomes of a NaN, which has no nearest integer: the lowest or the highest value, or one for each sign.
enum class Nan { lowest, highest, given };

template <class T>
struct GivenNan {
  T positive = 0, negative = 0;
};

// An operation for mapImage: blocks of floats or doubles to elements of type T, saturated.
template <class T, Rounding R, Nan N>
class Round {
 public:
  explicit Round(GivenNan<T> given = {}) : nan(given) {}

  template <class V>
  auto operator()(const V& v) const {
    if constexpr (holds<V, f32x4> && sizeof(T) == 1 && R == Rounding::halfAway) {
      // Halves, as toInteger counts them, but rounded in lanes of 16 bits.
      const auto halves = eachRegister([this](f32x4 r) { return truncate(limit(r) * 2); }, v);
      return saturated<T>(eachRegister([](i16x8 h) { return (h - (h > -1)) >> 1; }, saturated<int16_t>(halves)));
    } else if constexpr (holds<V, f32x4> && sizeof(T) < 4) {
      return saturated<T>(eachRegister([this](f32x4 r) { return toInteger<R>(limit(r)); }, v));
    } else {
      return saturated<T>(joinRegisters([this](f64x2 a, f64x2 b) { return integer(limit(a), limit(b)); }, doubles(v)));
    }
  }

 private:
  // 32u and 32s, each counted from its lowest value, differ in the top bit.
  static i32x4 integer(f64x2 a, f64x2 b) {
    if constexpr (std::is_same_v<T, uint32_t>) return truncate(round<R>(a) - 0x1p31, round<R>(b) - 0x1p31) ^ INT32_MIN;
    else return toInteger<R>(a, b);
  }

  // What is too low or a NaN converts to the lowest integer, which saturates. min answers with its second operand where
  // one is a NaN.
  template <class V>
  V limit(V v) const {
    const V highest = splat<V>(std::numeric_limits<T>::max());
    if constexpr (N == Nan::given) v = v == v ? v : bySign(v, splat<V>(nan.positive), splat<V>(nan.negative));
    if constexpr (N == Nan::highest) return min(v, highest);
    else return min(highest, v);
  }

  GivenNan<T> nan;
};

// A block of results as elements of type T. Floats and doubles stay as they are; integers are rounded and saturated.
template <class T, Rounding R, Nan N = Nan::lowest, class V>
auto roundedTo(const V& results) {
  if constexpr (std::is_floating_point_v<T>) return results;
  else return Round<T, R, N>()(results);
}

// What most functions with a scale factor make of a NaN: 0, or the lowest value if its sign is set. Halves away from
// zero make it the highest value; but in 16u 0, and in 32s the end of the range that its sign says.
template <class T, Rounding R>
constexpr Nan usualNan = std::is_same_v<T, uint16_t>                ? Nan::lowest
                         : R == Rounding::halfAway && sizeof(T) < 4 ? Nan::highest
                         : std::is_unsigned_v<T>                    ? Nan::lowest
                                                                    : Nan::given;
template <class T, Rounding R>
constexpr GivenNan<T> usualGivenNan = {R == Rounding::halfAway ? std::numeric_limits<T>::max() : T{0},
                                       std::numeric_limits<T>::min()};

// Numbers of any type to elements of type T, with a scale factor. The arithmetic is in floats where these hold every
// number, else in doubles.
template <class T, Rounding R, Nan N = usualNan<T, R>>
class ToInteger {
 public:
  explicit ToInteger(int scaleFactor, GivenNan<T> nan = usualGivenNan<T, R>) : scale(scaleFactor), round(nan) {}

  template <class V>
  auto operator()(const V& v) const {
    constexpr bool large = sizeof(T) == 4 || holds<V, f64x2> || holds<V, i32x4> || holds<V, u32x4>;
    if constexpr (large) return round(eachRegister(scale, doubles(v)));
    else return round(eachRegister(scale, floats(v)));
  }

 private:
  PowerOfTwo scale;
  Round<T, R, N> round;
};

// A row of floats to T. `dst` may be the memory of `src`: results then lie closer together than the floats did.
template <class T>
void convertRow(const float* src, T* dst, ptrdiff_t n, kuviRoundMode mode, int scaleFactor) {
  withRounding(mode, [&]<Rounding R>() {
    const ToInteger<T, R> op(scaleFactor);
    mapRow<blockLength<T, float>>(n, op, RowWriter<T, C1>{reinterpret_cast<uint8_t*>(dst)},
                                  RowReader<float>{reinterpret_cast<const uint8_t*>(src)});
  });
}

}  // namespace kuvi
