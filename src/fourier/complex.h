// The numbers that the transforms compute with. V is float, for one line, or f32x4, whose lanes are four lines: every
// lane sees the same operations in the same order, so a result does not depend on the company that its line keeps.
#pragma once

#include "frame/vec.h"
#include "vecmath/constant_sine.h"

namespace kuvi::fourier {

template <class V>
struct Complex {
  V re, im;
};

template <class V> Complex<V> operator+(Complex<V> a, Complex<V> b) { return {a.re + b.re, a.im + b.im}; }
template <class V> Complex<V> operator-(Complex<V> a, Complex<V> b) { return {a.re - b.re, a.im - b.im}; }
template <class V> Complex<V> operator*(Complex<V> a, float factor) { return {a.re * factor, a.im * factor}; }
template <class V, class W> Complex<V> operator*(Complex<V> a, Complex<W> w) {
  return {a.re * w.re - a.im * w.im, a.im * w.re + a.re * w.im};
}

// a + ib and a - ib.
template <class V> Complex<V> plusI(Complex<V> a, Complex<V> b) { return {a.re - b.im, a.im + b.re}; }
template <class V> Complex<V> minusI(Complex<V> a, Complex<V> b) { return {a.re + b.im, a.im - b.re}; }

template <class V> Complex<V> fromReal(V re) { return {re, V{}}; }
template <class V> Complex<V> conjugate(Complex<V> a) { return {a.re, -a.im}; }

// The inverse transform is the forward one with the parts of every value exchanged, before and after.
template <class V> Complex<V> exchanged(Complex<V> a) { return {a.im, a.re}; }

// Four values that lie in memory as pairs, and back.
inline Complex<f32x4> fromPairs(f32x4 first, f32x4 second) {
  return {__builtin_shufflevector(first, second, 0, 2, 4, 6), __builtin_shufflevector(first, second, 1, 3, 5, 7)};
}
inline Wide<f32x4, 2> toPairs(Complex<f32x4> a) {
  return {{__builtin_shufflevector(a.re, a.im, 0, 4, 1, 5), __builtin_shufflevector(a.re, a.im, 2, 6, 3, 7)}};
}

// x[0], x[1] and so on get the values, all of which are computed first.
template <class V, class... More>
void assign(V* x, More... values) {
  ((*x++ = values), ...);
}

// The values of a line while it is being transformed. They may lie at any address.
template <class V>
struct Values {
  static constexpr ptrdiff_t valueBytes = sizeof(Complex<V>);
  uint8_t* data;

  Complex<V> operator[](ptrdiff_t n) const {
    return {load<V>(data + n * valueBytes), load<V>(data + n * valueBytes + sizeof(V))};
  }
  void set(ptrdiff_t n, Complex<V> value) const {
    store(data + n * valueBytes, value.re);
    store(data + n * valueBytes + sizeof(V), value.im);
  }
  Values operator+(ptrdiff_t n) const { return {data + n * valueBytes}; }
};

// The floats nearest to the N roots of unity, exp(-2πi k / N).
template <int N>
struct FixedRoots {
  static constexpr int count = N;
  Complex<float> roots[N];

  constexpr FixedRoots() {
    for (int k = 0; k < N; ++k)
      roots[k] = {static_cast<float>(sineOfTurn((4 * k + N) % (4 * N), 4 * N)), static_cast<float>(-sineOfTurn(k, N))};
  }
  constexpr Complex<float> operator[](int k) const { return roots[k]; }
};

template <int N>
inline constexpr FixedRoots<N> fixedRoots;

}  // namespace kuvi::fourier
