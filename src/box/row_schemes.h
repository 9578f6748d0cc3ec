// The ways to sum `maskWidth` neighbours at every column of a row of floats or doubles. They differ only in the order
// of their additions, which is part of the results; so the parentheses here are not a matter of taste.
//
// A scheme is called as scheme(row, width, take), and calls take(x, sums) from left to right with one sum or with a
// register of them. It reads the width + maskWidth - 1 elements of the row and nothing else.
#pragma once

#include "box/first_sums.h"

namespace kuvi::box {

// One element enters, one leaves.
template <class T>
struct RunningRow {
  Elements<T> leaving, entering;
  T rest;  // the next sum without its last element

  // For one column after the other.
  T sumAt(ptrdiff_t x) {
    const T sum = rest + entering[x];
    rest = sum - leaving[x];
    return sum;
  }
};

template <class T>
struct RunningSum {
  ptrdiff_t maskWidth;
  T (*lead)(Elements<T>, ptrdiff_t);

  RunningRow<T> start(const uint8_t* row) const {
    return {{row}, {row + (maskWidth - 1) * sizeof(T)}, lead({row}, maskWidth - 1)};
  }

  template <class Take>
  void operator()(const uint8_t* row, ptrdiff_t width, Take take) const {
    RunningRow<T> running = start(row);
    for (ptrdiff_t x = 0; x < width; ++x) take(x, running.sumAt(x));
  }
};

// The sums of `count` columns from `first` on, which have been computed before.
template <class T>
struct KnownSums {
  const T* sums;
  ptrdiff_t first, count;

  template <class Take>
  void operator()(const uint8_t*, ptrdiff_t, Take take) const {
    constexpr int lanes = 16 / sizeof(T);
    const KnownSums own = *this;  // out of reach of the stores
    ptrdiff_t i = 0;
    for (; i + lanes <= own.count; i += lanes) take(own.first + i, load<Vec<T>>(own.sums + i));
    for (; i < own.count; ++i) take(own.first + i, own.sums[i]);
  }
};

// One of the columns behind a row's last whole register: which, and how many there are.
struct Tail {
  int index, count;

  bool third() const { return index == 2; }
  // The columns go in a pair as far as they can; this one is left over.
  bool single() const { return index == count - 1 && count % 2 == 1; }
};

// A register of columns at a time, by the formulas of F, in which e[0] is the first element of a column's window:
//   first(e)                 the row's first register
//   next(e, before)          later columns, from the sum one register to the left; without it, first() serves
//   tail(e, before, tail)    the columns behind the last whole register; without it, next() serves
template <class T, class F>
struct InLanes {
  F formulas;

  template <class Take>
  void operator()(const uint8_t* row, ptrdiff_t width, Take take) const {
    constexpr int lanes = 16 / sizeof(T);
    const F f = formulas;  // out of reach of the stores
    const auto one = [row](ptrdiff_t x) { return Elements<T>{row + x * sizeof(T)}; };
    const auto several = [row](ptrdiff_t x) { return Elements<T, Vec<T>>{row + x * sizeof(T)}; };
    if (width < lanes) {
      for (ptrdiff_t x = 0; x < width; ++x) take(x, f.first(one(x)));
      return;
    }
    Vec<T> sums = f.first(several(0));
    take(0, sums);
    ptrdiff_t x = lanes;
#pragma GCC unroll 2
    for (; x + lanes <= width; x += lanes) {
      sums = next(f, several(x), sums);
      take(x, sums);
    }
    const int count = static_cast<int>(width - x);
    for (int k = 0; k < count; ++k) take(x + k, tail(f, one(x + k), sums[k], {k, count}));
  }

 private:
  template <class V>
  static V next(const F& f, Elements<T, V> e, [[maybe_unused]] V before) {
    if constexpr (requires { f.next(e, before); }) return f.next(e, before);
    else return f.first(e);
  }
  static T tail(const F& f, Elements<T> e, T before, [[maybe_unused]] Tail place) {
    if constexpr (requires { f.tail(e, before, place); }) return f.tail(e, before, place);
    else return next(f, e, before);
  }
};

// Some formulas have a variant for the last row that a section reads.
enum class Row { usual, last };

// --- Floats, masks of few columns.

template <Row>
struct Width1 {
  auto first(auto e) const { return e[0]; }
};

template <Row R>
struct Width3 {
  auto first(auto e) const { return e.triple(0); }
  float tail(Elements<float> e, float, Tail) const { return R == Row::last ? e.pair(1) + e[0] : first(e); }
};

template <Row>
struct Width5 {
  auto first(auto e) const { return e.pair(0) + e.triple(2); }
  float tail(Elements<float> e, float, Tail tail) const { return tail.single() ? e[4] + e.quad(0) : first(e); }
};

template <Row R>
struct Width7 {
  auto first(auto e) const { return e.quad(0) + e.triple(4); }
  auto next(auto e, auto) const { return (e[3] + e.triple(0)) + e.triple(4); }
  float tail(Elements<float> e, float before, Tail tail) const {
    return R == Row::last && tail.single() ? (e[3] + e.triple(0)) + (e[4] + e.pair(5)) : next(e, before);
  }
};

// --- Floats, any other width: k columns in whole quads, and 0 to 3 more. Four columns leave and four enter at a time.

template <class V>
V sumOfQuads(Elements<float, V> e, ptrdiff_t columns) {
  V sum{};
  for (ptrdiff_t i = 0; i < columns; i += 4) sum += e.quad(i);
  return sum;
}

// The third column of a tail gives its last term back and takes it again, and both steps round.
inline float withLastTermAgain(float sum, float term) { return (sum - term) + term; }

template <Row>
struct Quads {
  ptrdiff_t k;
  auto first(auto e) const { return sumOfQuads(e, k); }
  auto next(auto e, auto before) const { return (before - e.quad(-4)) + e.quad(k - 4); }
};

template <Row>
struct QuadsAndOne {
  ptrdiff_t k;
  auto first(auto e) const { return sumOfQuads(e, k) + e[k]; }
  auto next(auto e, auto before) const { return ((before - e.quad(-4)) + (e.pair(k - 2) + e[k - 3])) + e[k]; }
  float tail(Elements<float> e, float before, Tail tail) const {
    return tail.third() ? withLastTermAgain(next(e, before), e[k]) : next(e, before);
  }
};

template <>
struct QuadsAndOne<Row::last> {
  ptrdiff_t k;
  auto lastFour(auto e) const { return (e[k - 3] + e[k]) + e.pair(k - 2); }
  auto first(auto e) const { return lastFour(e) + (sumOfQuads(e, k - 4) + e[k - 4]); }
  auto next(auto e, auto before) const { return lastFour(e) + (before - e.quad(-4)); }
};

template <Row>
struct QuadsAndTwo {
  ptrdiff_t k;
  auto first(auto e) const { return sumOfQuads(e, k) + e.pair(k); }
  auto next(auto e, auto before) const { return ((before + e.pair(k - 2)) - e.quad(-4)) + e.pair(k); }
  float tail(Elements<float> e, float before, Tail tail) const {
    return tail.third() ? withLastTermAgain(next(e, before), e.pair(k)) : next(e, before);
  }
};

template <Row R>
struct QuadsAndThree {
  ptrdiff_t k;
  auto movedQuads(auto e, auto before) const { return (e[k - 1] + before) - e.quad(-4); }
  auto withLastThree(auto e, auto quads) const { return (quads + e[k + 2]) + e.pair(k); }

  auto first(auto e) const { return withLastThree(e, sumOfQuads(e, k)); }
  auto next(auto e, auto before) const { return withLastThree(e, movedQuads(e, before)); }
  float tail(Elements<float> e, float before, Tail tail) const {
    if (R == Row::last && tail.count == 1) return next(e, before);
    const float three = e.triple(k), sum = movedQuads(e, before) + three;
    if (!tail.third()) return sum;
    return R == Row::last ? withLastThree(e, sum - three) : withLastTermAgain(sum, three);
  }
};

// --- Doubles.

template <Row>
struct ThreeDoubles {
  auto first(auto e) const { return e.triple(0); }
};

template <Row>
struct FiveDoubles {
  auto first(auto e) const { return e.quad(0) + e[4]; }
};

// start + the pairs that lie wholly in the elements [from, end).
template <class V>
V sumOfPairs(V start, Elements<double, V> e, ptrdiff_t from, ptrdiff_t end) {
  for (ptrdiff_t i = from; i + 2 <= end; i += 2) start += e.pair(i);
  return start;
}

// Any width n from 4 on: two columns leave and two enter at a time.
template <Row>
struct Pairs {
  ptrdiff_t n;
  auto first(auto e) const {
    const auto lead = sumOfPairs(e[0], e, 1, n - 1);
    return (n % 2 == 1 ? lead + e[n - 2] : lead) + e[n - 1];
  }
  auto next(auto e, auto before) const { return ((before + e[n - 2]) - e.pair(-2)) + e[n - 1]; }
};

template <>
struct Pairs<Row::last> {
  ptrdiff_t n;
  template <class V>
  V first(Elements<double, V> e) const {
    return n % 2 == 1 ? sumOfPairs(e[0], e, 1, n) : sumOfPairs(V{}, e, 0, n);
  }
  auto next(auto e, auto before) const { return (before - e.pair(-2)) + e.pair(n - 2); }
};

}  // namespace kuvi::box
