// Sums of doubles whose order is part of the result: every build adds the same numbers in the same turn. `row(y)` gives
// the terms of row y, as a function of an element's index.
#pragma once

#include <array>

#include "frame/image.h"

namespace kuvi {

// One sum for each channel, pixel after pixel; they may go on from earlier ones.
template <int C, class Row>
std::array<double, C> sumInTurn(Size size, Row row, std::array<double, C> sums = {}) {
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto term = row(y);
#pragma GCC unroll 2  // with one pixel a turn, the loop loses up to a third by where it happens to lie
    for (ptrdiff_t x = 0; x < size.width; ++x)
      for (int c = 0; c < C; ++c) sums[c] += term(x * C + c);
  }
  return sums;
}

// As above, but every other pixel of a row goes to a sum of the row's own, which joins the others behind the last pair.
template <int C, class Row>
std::array<double, C> sumPixelPairs(Size size, Row row) {
  std::array<double, C> sums{};
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto term = row(y);
    std::array<double, C> second{};
    ptrdiff_t x = 0;
    for (; x + 2 <= size.width; x += 2)
      for (int c = 0; c < C; ++c) {
        sums[c] += term(x * C + c);
        second[c] += term((x + 1) * C + c);
      }
    for (int c = 0; c < C; ++c) sums[c] += second[c];
    for (int c = 0; c < C && x < size.width; ++c) sums[c] += term(x * C + c);
  }
  return sums;
}

// Even and odd columns of a single channel.
template <class Row>
double sumColumnPairs(Size size, Row row) {
  double even = 0, odd = 0;
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto term = row(y);
    ptrdiff_t x = 0;
    for (; x + 2 <= size.width; x += 2) {
      even += term(x);
      odd += term(x + 1);
    }
    if (x < size.width) even += term(x);
  }
  return even + odd;
}

// As above, but every other pair of a row goes to a pair of sums of the row's own, which joins the others behind the
// last four columns.
template <class Row>
double sumColumnFours(Size size, Row row) {
  double even = 0, odd = 0;
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto term = row(y);
    double secondEven = 0, secondOdd = 0;
    ptrdiff_t x = 0;
    for (; x + 4 <= size.width; x += 4) {
      even += term(x);
      odd += term(x + 1);
      secondEven += term(x + 2);
      secondOdd += term(x + 3);
    }
    even += secondEven;
    odd += secondOdd;
    if (x + 2 <= size.width) {
      even += term(x);
      odd += term(x + 1);
      x += 2;
    }
    if (x < size.width) even += term(x);
  }
  return even + odd;
}

}  // namespace kuvi
