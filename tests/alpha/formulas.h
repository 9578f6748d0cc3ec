// The formulas of composition for one element, in plain arithmetic. A and B are colours of the first and the second
// image, a and b their alphas.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <type_traits>

#include "support/guarded.h"

// Four planes of two rows.
template <class T>
struct Planes {
  TestImage<T> plane[4];
  // Members are initialised in the order of declaration, so plane must stay above data and step,
  // which are read from it. The elements are not const, which lets a const Planes serve as a
  // destination.
  T* const data[4];
  // The step of plane 0 holds for the others because they share width and padding.
  const int step;

  Planes(int width, int padding, uint64_t seed)
      : plane{{width, 2, 1, padding, seed},
              {width, 2, 1, padding, seed + 1},
              {width, 2, 1, padding, seed + 2},
              {width, 2, 1, padding, seed + 3}},
        data{plane[0].data(), plane[1].data(), plane[2].data(), plane[3].data()},
        step(plane[0].step()) {}
  const TestImage<T>& operator[](int c) const { return plane[c]; }
};

// Where the alphas come from. The mathematics is the same, but the order of operations and thus
// the last digit of a result may differ.
enum class Alphas { inPixels, inPlanes, constant };

template <class T>
struct Formulas {
  using Real = std::conditional_t<sizeof(T) < 4, float, double>;
  using Whole = __int128;
  // M is exact: float holds 65535 and double holds the largest 32-bit values without rounding.
  static constexpr Real M = static_cast<Real>(std::numeric_limits<T>::max());
  static constexpr Whole max = std::numeric_limits<T>::max(), min = std::numeric_limits<T>::min();
  // k2 is computed in double and rounded once to Real; the product of two rounded k1 could differ
  // in the last bit.
  static constexpr Real k1 = 1 / M, k2 = static_cast<Real>(1.0 / (double(M) * double(M)));
  static constexpr bool is32s = std::is_same_v<T, int32_t>;

  static T saturated(Whole x) { return static_cast<T>(std::min(max, std::max(min, x))); }
  // Keeps the low bits, so a result out of range wraps: 32769 becomes -32767 in 16 bits.
  static T low(Whole x) { return static_cast<T>(static_cast<uint64_t>(x)); }
  // The nearest integer of `bits` bits, or the lowest.
  static Whole rnd(Real x, int bits = sizeof(T) < 4 ? 32 : 64) {
    // nearbyint follows the current rounding mode. A NaN fails both comparisons below and, like a
    // number out of range, ends as the lowest integer.
    const double limit = std::ldexp(1.0, bits - 1), n = std::nearbyint(x);
    return n >= -limit && n < limit ? static_cast<Whole>(n) : -static_cast<Whole>(limit);
  }
  // Out of range, 32-bit results of images with alpha are the lowest number.
  static T rnd32(Real x) { return low(is32s ? rnd(x, 32) : rnd(x)); }

  // t / max to the nearest. Signed types have a rule that goes on below 0, in as many bits as hold a product.
  static Whole div(Whole t) {
    // The term added is 127 for 8 bits and 32767 for 16, but 2147483648 for 32, where it is half
    // of max + 1.
    if constexpr (std::is_unsigned_v<T>) return (t + (sizeof(T) == 4 ? (max + 1) / 2 : max / 2)) / max;
    else return signedDiv(t + (max + 1) / 2);
  }
  // Divides by 2^bits - 1 with two shifts; n already includes the rounding term. For 16 bits, n =
  // 32768 gives 32768 >> 15 = 1, then 32769 >> 15 = 1. Shifts round down, so negative quotients
  // are not a mirror image of positive ones.
  static Whole signedDiv(Whole n) {
    using Register = std::conditional_t<sizeof(T) == 2, int32_t, int64_t>;
    constexpr int bits = 8 * sizeof(T) - 1;
    const Register wrapped = static_cast<Register>(n);
    // The sum is formed in 128 bits and then wrapped to the register, which avoids signed
    // overflow.
    return static_cast<Register>(wrapped + static_cast<Whole>(wrapped >> bits)) >> bits;
  }

  static T colour(Alphas from, int type, T A_, T a_, T B_, T b_) {
    const Real A = A_, a = a_, B = B_, b = b_;
    const Whole iA = A_, ia = a_, iB = B_, ib = b_;
    if (from == Alphas::constant) {
      // The parentheses are part of the expected result. Floating point is not associative, and
      // regrouping these products can change a rounded result by one.
      const Real over = ((M - a) * k1) * b, in = (a * k2) * b, out = (a * k2) * (M - b);
      switch (type) {
        case 0: return low(rnd(((A * a) + (B * over)) * k1));
        case 1: return low(rnd(A * in));
        case 2: return low(rnd(A * out));
        case 3: return low(rnd(((A * (a * b)) + (B * ((M - a) * b))) * k2));
        case 4: return low(rnd(((A * ((M - b) * a)) + (B * ((M - a) * b))) * k2));
      }
    }
    // Types 5 to 11 with constant alphas also arrive here, since the switch above has no case for
    // them.
    const Real p = (M - b) * a, q = (M - a) * b;
    switch (type) {
      case 0:
        // Pixels scale B by k1 first, planes scale M - a first. That alone decides between 144 and
        // 143 in the tests.
        if (from == Alphas::inPixels) return rnd32(((A * a) + (((B * k1) * (M - a)) * b)) * k1);
        return rnd32(((a * A) + ((((M - a) * k1) * B) * b)) * k1);
      case 1: return rnd32(((A * k2) * a) * b);
      case 2: return rnd32(((A * k2) * a) * (M - b));
      case 3: return low(rnd((((A * a) + (B * (M - a))) * b) * k2));
      case 4: return rnd32(((A * p) + (B * q)) * k2);
      case 5: return saturated(rnd(((A * a) + (B * b)) * k1));
      // Integer arithmetic: A = 100, a = 128, B = 200 in 8 bits gives 200 * 127 = 25400, divided
      // to 100, and a sum of 200.
      case 6: return saturated(iA + div(iB * (max - ia)));
      case 7: return low(div(iA * ib));
      case 8: return low(div(iA * (max - ib)));
      case 9: return saturated(rnd(((A * b) + (B * (M - a))) * k1));
      case 10: return saturated(rnd(((A * (M - b)) + (B * (M - a))) * k1));
      default: return saturated(iA + iB);
    }
  }

  static T alpha(Alphas from, int type, T a_, T b_) {
    const Real a = a_, b = b_, p = (M - b) * a, q = (M - a) * b, half = static_cast<Real>((max + 1) / 2);
    const Whole ia = a_, ib = b_;
    // Types 6 to 11 share the alpha formulas of 0 to 5. The exception below asks for type itself,
    // so types 6 to 8 stay in integers.
    const int operation = type % 6;
    if (std::is_signed_v<T> && from == Alphas::inPixels && type < 3) {
      const Real product = type == 0 ? q : type == 1 ? a * b : p;
      const Whole m = signedDiv(rnd(product + half)) + (type == 0 ? ia : 0);
      // Going through rnd32 matters for 32 bits: a quotient of 2147483649 becomes the lowest
      // number here, not its low bits.
      return rnd32(static_cast<Real>(m));
    }
    if (std::is_signed_v<T> && from == Alphas::inPlanes && operation == 4)
      return rnd32(static_cast<Real>(signedDiv(rnd((p + half) + q))));
    switch (operation) {
      case 0: return low(ia + div((max - ia) * ib));
      case 1: return low(div(ia * ib));
      case 2: return low(div(ia * (max - ib)));
      case 3: return b_;
      case 4: return rnd32((p + q) * k1);
      default: return saturated(ia + ib);
    }
  }
};

template <>
struct Formulas<float> {
  // Products of two inputs are rounded to float first, while terms with notA or notB go on in
  // double and are rounded once at the end. Nothing is limited to 1.
  static float colour(Alphas, int type, float A, float a, float B, float b) {
    const auto D = [](float x) { return static_cast<double>(x); };
    const double notA = 1 - D(a), notB = 1 - D(b);
    switch (type) {
      case 0: return static_cast<float>(D(A * a) + D(B * b) * notA);
      case 1: return A * (a * b);
      case 2: return static_cast<float>(D(A * a) * notB);
      case 3: return static_cast<float>(D(A * (a * b)) + D(B * b) * notA);
      case 4: return static_cast<float>(D(A * a) * notB + D(B * b) * notA);
      case 5: return A * a + B * b;
      case 6: return static_cast<float>(D(A) + D(B) * notA);
      case 7: return A * b;
      case 8: return static_cast<float>(D(A) * notB);
      case 9: return static_cast<float>(D(A * b) + D(B) * notA);
      case 10: return static_cast<float>(D(A) * notB + D(B) * notA);
      default: return A + B;
    }
  }
  static float alpha(Alphas, int type, float a, float b) {
    const double wa = a, wb = b;
    switch (type % 6) {
      case 0: return static_cast<float>(wa + (1 - wa) * wb);
      case 1: return a * b;
      case 2: return static_cast<float>(wa * (1 - wb));
      case 3: return b;
      case 4: return static_cast<float>(wa * (1 - wb) + (1 - wa) * wb);
      default: return a + b;
    }
  }
};
