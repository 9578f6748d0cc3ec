// A sine for tables that the compiler works out, which can't call the standard library's.
#pragma once

#include <numbers>

namespace kuvi {

// sin(2π k / n) for k from 0 to n, by its series, for an angle of at most π / 2.
constexpr double sineOfTurn(int k, int n) {
  if (2 * k > n) return -sineOfTurn(n - k, n);
  const double x = std::numbers::pi * (4 * k > n ? n - 2 * k : 2 * k) / n;
  double sum = 0;
  for (int power = 25; power > 1; power -= 2) sum = (1 - sum) * x * x / (power * (power - 1));
  return x - x * sum;
}

}  // namespace kuvi
