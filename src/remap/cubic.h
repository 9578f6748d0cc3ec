// What the two cubic interpolations share: the weighted sum of 4 x 4 pixels, along the rows first, and its orders.
#pragma once

#include "interpolation/window.h"
#include "remap/sampler.h"

namespace kuvi::remap {

enum class SumOfFour { neighbours, alternating, inTurn };

template <SumOfFour order, class V>
V sumOfFour(const V& a, const V& b, const V& c, const V& d) {
  if constexpr (order == SumOfFour::neighbours) return (a + b) + (c + d);
  else if constexpr (order == SumOfFour::alternating) return (a + c) + (b + d);
  else return ((a + b) + c) + d;
}

// The orders that callers get, along a row and down the rows.
template <class T, class L>
constexpr SumOfFour usualAlong = !std::is_same_v<T, double> ? SumOfFour::neighbours
                                 : L::channels == 1         ? SumOfFour::alternating
                                                            : SumOfFour::inTurn;
template <class T, class L>
constexpr SumOfFour usualDown = L::channels == 1 ? SumOfFour::alternating : usualAlong<T, L>;

template <class T>
using CubicWeights = std::array<Four<Real<T>>, 4>;

// Four pixels from the windows whose first taps lie at these columns and rows.
template <class T, class L, SumOfFour down = usualDown<T, L>>
void weighCubic(const SampledImage& image, i32x4 column, i32x4 row, const CubicWeights<T>& wx,
                const CubicWeights<T>& wy, uint8_t* dst) {
  weighWindows<T, L>(image, column, row, dst, [&](const auto& taps) {
    const auto weighedRow = [&](int m) {
      const auto p = taps.template row<4>(m);
      const auto term = [&](int k) { return p[k] * taps.own(wx[k]); };
      return sumOfFour<usualAlong<T, L>>(term(0), term(1), term(2), term(3)) * taps.own(wy[m]);
    };
    return sumOfFour<down>(weighedRow(0), weighedRow(1), weighedRow(2), weighedRow(3));
  });
}

}  // namespace kuvi::remap
