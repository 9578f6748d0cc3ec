// Butterflies: forward Fourier transforms of a few values, in place and in natural order. Where a length has several
// forms, they differ only in their rounding; results show which one ran, so plans and short lines choose with care.
#pragma once

#include "fourier/complex.h"

namespace kuvi::fourier {

// Some butterflies can scale the operands of their last additions. This leaves them as they are.
struct Unscaled {};
template <class V> Complex<V> operator*(Complex<V> a, Unscaled) { return a; }

struct Radix2 {
  static constexpr int radix = 2;

  template <class V, class Scale = Unscaled>
  [[gnu::always_inline]] void operator()(Complex<V>* x, Scale scale = {}) const {
    const Complex<V> a = x[0] * scale, b = x[1] * scale;
    x[0] = a + b;
    x[1] = a - b;
  }
};

struct Radix4 {
  static constexpr int radix = 4;

  template <class V, class Scale = Unscaled>
  [[gnu::always_inline]] void operator()(Complex<V>* x, Scale scale = {}) const {
    const Complex<V> evenSum = (x[0] + x[2]) * scale, evenDifference = (x[0] - x[2]) * scale;
    const Complex<V> oddSum = (x[1] + x[3]) * scale, oddDifference = (x[1] - x[3]) * scale;
    x[0] = evenSum + oddSum;
    x[1] = minusI(evenDifference, oddDifference);
    x[2] = evenSum - oddSum;
    x[3] = plusI(evenDifference, oddDifference);
  }
};

// --- Eight values.

inline constexpr float rootOfHalf = 0x1.6a09e6p-1f;
inline constexpr float aboveRootOfHalf = 0x1.6a09e8p-1f;  // the next float: powers of two have always turned by it

// Ways to turn a value by an eighth of the circle: times (1 - i) sqrt(1/2).
enum class Turn { productsFirst, largerProductsFirst, sumsFirst };

template <Turn turn>
struct Radix8 {
  static constexpr int radix = 8;

  template <class V>
  [[gnu::always_inline]] void operator()(Complex<V>* x) const {
    Complex<V> even[] = {x[0], x[2], x[4], x[6]}, odd[] = {x[1], x[3], x[5], x[7]};
    Radix4{}(even);
    Radix4{}(odd);
    odd[1] = turned(odd[1]);
    odd[3] = turned(odd[3]);
    for (int k = 0; k < 2; ++k) {
      x[k] = even[k] + odd[k];
      x[k + 4] = even[k] - odd[k];
      x[k + 2] = minusI(even[k + 2], odd[k + 2]);
      x[k + 6] = plusI(even[k + 2], odd[k + 2]);
    }
  }

  template <class V>
  static Complex<V> turned(Complex<V> a) {
    if constexpr (turn == Turn::sumsFirst) return minusI(a, a) * rootOfHalf;
    a = a * (turn == Turn::productsFirst ? rootOfHalf : aboveRootOfHalf);
    return minusI(a, a);
  }
};

// The form that scales the differences of the odd values before it combines them.
struct Radix8ByDifferences {
  static constexpr int radix = 8;

  template <class V>
  [[gnu::always_inline]] void operator()(Complex<V>* x) const {
    const Complex<V> a = x[0] - x[4], b = x[2] - x[6];
    const Complex<V> p = (x[1] - x[5]) * rootOfHalf, q = (x[7] - x[3]) * rootOfHalf;
    const Complex<V> g = p + q, h = q - p;
    Complex<V> sums[] = {x[0] + x[4], x[1] + x[5], x[2] + x[6], x[3] + x[7]};
    Radix4{}(sums);
    for (int k = 0; k < 4; ++k) x[2 * k] = sums[k];
    x[1] = plusI(a + g, h - b);
    x[7] = minusI(a + g, h - b);
    x[3] = plusI(a - g, h + b);
    x[5] = minusI(a - g, h + b);
  }
};

// --- Odd primes. Values j and R - j have the same cosines and opposite sines, so they enter as their sum and their
// difference.

inline constexpr int largestRadix = 149;

// The roots of unity of a prime that is not known to the compiler.
struct TableOfRoots {
  int count;
  const Complex<float>* roots;
  Complex<float> operator[](int k) const { return roots[k]; }
};

// How value 0 and the terms of the pairs are added.
enum class Order {
  zeroFirst,  // ((x0 + t1) + t2) + ...
  zeroLast,   // ((t1 + t2) + ...) + x0
  twoChains   // ((x0 + t1) + t3 + ...) + (t2 + t4 + ...), and then a term that is left over
};

// x0 plus the sums. T is a real or a complex value.
template <Order order, class T>
[[gnu::always_inline]] inline T plainTotal(int pairs, T x0, const T* sums) {
  T total = order == Order::zeroLast ? sums[0] : x0 + sums[0];
#pragma GCC unroll 6
  for (int j = 1; j < pairs; ++j) total = total + sums[j];
  return order == Order::zeroLast ? total + x0 : total;
}

// For frequency k: x0 plus the sums times their cosines as `re`, the differences times their negated sines as `im`.
template <Order order, class T, class Roots>
[[gnu::always_inline]] inline Complex<T> weightedTotals(const Roots& roots, int k, T x0, const T* sums,
                                                        const T* differences) {
  const int pairs = roots.count / 2;
  int angle = 0;
  const auto term = [&](int j) __attribute__((always_inline)) {
    angle += angle + k < roots.count ? k : k - roots.count;
    return Complex<T>{sums[j] * roots[angle].re, differences[j] * roots[angle].im};
  };
  Complex<T> total = term(0);
  if constexpr (order != Order::zeroLast) total.re = x0 + total.re;
  if constexpr (order == Order::twoChains) {
    Complex<T> second = term(1);
    for (int j = 2; j + 1 < pairs; j += 2) {
      total = total + term(j);
      second = second + term(j + 1);
    }
    total = total + second;
    if (pairs % 2) total = total + term(pairs - 1);
  } else {
#pragma GCC unroll 6
    for (int j = 1; j < pairs; ++j) total = total + term(j);
  }
  if constexpr (order == Order::zeroLast) total.re = total.re + x0;
  return total;
}

template <Order order, int largest, class V, class Roots>
[[gnu::always_inline]] inline void primeButterfly(const Roots& roots, Complex<V>* x) {
  const int radix = roots.count, pairs = radix / 2;
  Complex<V> sums[largest / 2], differences[largest / 2];
  if (pairs < 1) __builtin_unreachable();
#pragma GCC unroll 6
  for (int j = 1; j <= pairs; ++j) {
    sums[j - 1] = x[j] + x[radix - j];
    differences[j - 1] = x[j] - x[radix - j];
  }
  const Complex<V> x0 = x[0];
  x[0] = plainTotal<order>(pairs, x0, sums);
  const auto frequency = [&](int k) __attribute__((always_inline)) {
    const auto totals = weightedTotals<order>(roots, k, x0, sums, differences);
    x[k] = plusI(totals.re, totals.im);
    x[radix - k] = minusI(totals.re, totals.im);
  };
  if constexpr (largest == largestRadix) {
    for (int k = 1; k <= pairs; ++k) frequency(k);
  } else {
#pragma GCC unroll 6
    for (int k = 1; k <= pairs; ++k) frequency(k);
  }
}

// 3, 5, 7, 11 and 13.
template <int R, Order order>
struct SmallPrime {
  static constexpr int radix = R;
  template <class V>
  [[gnu::always_inline]] void operator()(Complex<V>* x) const {
    primeButterfly<order, R>(fixedRoots<R>, x);
  }
};

// From 17 on.
template <Order order>
struct LargePrime {
  int radix;
  const Complex<float>* roots;
  template <class V>
  void operator()(Complex<V>* x) const {
    primeButterfly<order, largestRadix>(TableOfRoots{radix, roots}, x);
  }
};

// --- Two butterflies in one: `First` runs on groups of values, `Second` across the groups.

// Radices without a common factor need no twiddles between them.
template <class First, class Second>
struct Coprime {
  static constexpr int A = First::radix, B = Second::radix, radix = A * B;

  template <class V, class... Scale>
  [[gnu::always_inline]] void operator()(Complex<V>* x, Scale... scale) const {
    Complex<V> across[A][B];
#pragma GCC unroll 4
    for (int b = 0; b < B; ++b) {
      Complex<V> group[A];
      for (int a = 0; a < A; ++a) group[a] = x[(A * b + B * a) % radix];
      First{}(group);
      for (int a = 0; a < A; ++a) across[a][b] = group[a];
    }
#pragma GCC unroll 7
    for (int a = 0; a < A; ++a) Second{}(across[a], scale...);
#pragma GCC unroll 15
    for (int k = 0; k < radix; ++k) x[k] = across[k % A][k % B];
  }
};

template <class First, class Second>
struct Twiddled {
  static constexpr int A = First::radix, B = Second::radix, radix = A * B;

  template <class V, class... Scale>
  void operator()(Complex<V>* x, Scale... scale) const {
    Complex<V> across[A][B];
    for (int b = 0; b < B; ++b) {
      Complex<V> group[A];
      for (int a = 0; a < A; ++a) group[a] = x[b + B * a];
      First{}(group);
      for (int a = 0; a < A; ++a) across[a][b] = a * b == 0 ? group[a] : group[a] * fixedRoots<radix>[a * b];
    }
    for (int a = 0; a < A; ++a) {
      Second{}(across[a], scale...);
      for (int b = 0; b < B; ++b) x[a + A * b] = across[a][b];
    }
  }
};

}  // namespace kuvi::fourier
