// Products of floating-point taps with a window, and the orders of adding them that several kinds of kernels share.
//
// An order is an object that takes the products `p` and returns their sum. p(row, column) is one product, of a single
// result or of a block of them: the same expression serves both. A sum that begins with its first product is written as
// one that begins with neutralZero().
#pragma once

#include "filter/part.h"
#include "frame/elements.h"
#include "frame/float_control.h"

namespace kuvi::filter {

// `Taps` gives each tap, counted row by row, in all lanes of a register.
template <class In, int N, class Taps>
struct Products {
  using Real = kuvi::Real<In>;
  using Sum = Values<Real, N>;
  const Window& window;
  const Taps& taps;
  const uint8_t* first;

  ptrdiff_t width() const { return window.size.width; }
  ptrdiff_t height() const { return window.size.height; }

  Sum operator()(ptrdiff_t row, ptrdiff_t column) const {
    const Vec<Real> tap = taps[row * width() + column];
    const auto elements = load<Values<In, N>>(first + window.offset(row, column));
    if constexpr (N == 1) return elements * tap[0];
    else if constexpr (std::is_same_v<In, Real>) return elements * tap;
    else return floats(elements) * tap;
  }

  static Sum all(Real value) {
    if constexpr (N == 1) return value;
    else return eachRegister([value](auto) { return splat<Vec<Real>>(value); }, Sum{});
  }

  // Adds the products of a row's columns from `begin` up to `end` to `sum`, one after the other.
  Sum addInTurn(Sum sum, ptrdiff_t row, ptrdiff_t begin, ptrdiff_t end) const {
    for (ptrdiff_t column = begin; column < end; ++column) sum = sum + (*this)(row, column);
    return sum;
  }
};

// Sums in an order, as filterPart takes them. An order says in how many registers it works best.
template <class In, class Taps, class Order>
struct OrderedSums {
  static constexpr int lanes = std::is_same_v<In, double> ? 2 : 4;
  static constexpr int longBlock = std::max(1, lanes* Order::registers), shortBlock = std::min(longBlock, lanes * 4);
  Window window;
  Taps taps;
  Order order;

  template <int N>
  auto at(const uint8_t* first) const {
    return order(Products<In, N, Taps>{window, taps, first});
  }
};

template <class In, class Out, class Taps, class Order>
OrderedSums<In, Taps, Order> orderedSums(const Part<In, Out>& part, Size kernelSize, Taps taps, Order order) {
  return {part.window(kernelSize), taps, order};
}

// Row by row, from left to right.
struct InTurn {
  static constexpr int registers = 8;
  float start = 0;

  auto operator()(const auto& p) const {
    auto sum = p.all(start);
    for (ptrdiff_t row = 0; row < p.height(); ++row) sum = p.addInTurn(sum, row, 0, p.width());
    return sum;
  }
};

// The products of a row's odd columns have a sum of their own, which joins the others behind the last pair.
struct OddColumnsApart {
  static constexpr int registers = 4;

  auto operator()(const auto& p) const {
    auto sum = p.all(0);
    for (ptrdiff_t row = 0; row < p.height(); ++row) {
      auto odd = p.all(0);
      for (ptrdiff_t column = 0; column + 1 < p.width(); column += 2) {
        sum = sum + p(row, column);
        odd = odd + p(row, column + 1);
      }
      sum = sum + odd;
      if (p.width() % 2) sum = sum + p(row, p.width() - 1);
    }
    return sum;
  }
};

}  // namespace kuvi::filter
