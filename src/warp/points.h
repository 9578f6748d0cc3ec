// The source points of a destination row, and their cells. The points are running sums in doubles, from the first
// sampled pixel of the row on; their rounding decides ties, so it is part of the result.
#pragma once

#include "warp/cells.h"

namespace kuvi::warp {

// One row of a matrix, applied to one pixel after the other.
class RunningSum {
 public:
  RunningSum() = default;
  RunningSum(double perPixel, int64_t column, double rowTerm) : step(splat<f64x2>(perPixel)) {
    const double first = perPixel * double(column) + rowTerm;
    two = f64x2{first, first + perPixel};
  }

  void skipOne() { two += step; }
  f64x4 takeFour() {
    const f64x2 low = two, high = low + step + step;
    two = high + step + step;
    return {low, high};
  }

 private:
  f64x2 two, step;  // at this pixel and the next
};

struct FourPoints {
  f64x4 x, y;
};

// What the three rows of the matrix give for column 0 of a destination row.
using RowTerms = std::array<double, 3>;

struct AffineRow {
  // Nearest pixels are found by adding this and truncating; it lifts 0.49999999999999994 to 1.
  static constexpr double half = 0.5;
  RunningSum x, y;

  AffineRow() = default;
  AffineRow(const Perspective& map, int64_t column, const RowTerms& terms)
      : x(map.c[0][0], column, terms[0]), y(map.c[1][0], column, terms[1]) {}

  void skipOne() { x.skipOne(), y.skipOne(); }
  FourPoints takeFour() { return {x.takeFour(), y.takeFour()}; }
};

struct PerspectiveRow {
  // The double below 0.5: with it, halves go up and nothing less does.
  static constexpr double half = 0.49999999999999994;
  AffineRow numerators;
  RunningSum denominator;

  PerspectiveRow() = default;
  PerspectiveRow(const Perspective& map, int64_t column, const RowTerms& terms)
      : numerators(map, column, terms), denominator(map.c[2][0], column, terms[2]) {}

  void skipOne() { numerators.skipOne(), denominator.skipOne(); }
  FourPoints takeFour() {
    const FourPoints p = numerators.takeFour();
    const f64x4 reciprocal = 1.0 / denominator.takeFour();
    return {p.x * reciprocal, p.y * reciprocal};
  }
};

// --- From four coordinates to their cells along one axis. Whatever the coordinates are, no index leaves its limits.

namespace detail {

// A NaN gives the lowest.
inline i32x4 truncateWithin(const f64x4& v, f64x2 lowest, f64x2 highest) {
  return truncate(min(max(v.low, lowest), highest), min(max(v.high, lowest), highest));
}

inline void setFraction(f32x4& to, const f64x4& fraction) { to = remap::toFloat(fraction); }
inline void setFraction(f64x4& to, const f64x4& fraction) { to = fraction; }

}  // namespace detail

// The nearest pixel from 0 to `last`.
struct NearestCell {
  double half, last;

  template <class Axis>
  void operator()(const f64x4& v, Axis& axis, int k) const {
    axis.index[k] = detail::truncateWithin(v + half, f64x2{}, splat<f64x2>(last));
  }
};

// A point beyond the cells from `first` to `last`, which are not negative, gets the nearest of them and a fraction
// outside [0, 1): one on the last column, the fraction 1.
struct DirectCell {
  int32_t first, last;

  template <class Axis>
  void operator()(const f64x4& v, Axis& axis, int k) const {
    axis.index[k] = remap::limited(remap::truncate(v), first, last);
    detail::setFraction(axis.fraction[k], v - remap::toReal<double>(axis.index[k]));
  }
};

// The true cell and fraction. All taps of the cells before `first` and behind `last` lie outside, as theirs do.
struct EdgeCell {
  double first, last;

  template <class Axis>
  void operator()(const f64x4& v, Axis& axis, int k) const {
    const f64x4 whole{_mm_floor_pd(v.low), _mm_floor_pd(v.high)}, fraction = v - whole;
    axis.index[k] = detail::truncateWithin(whole, splat<f64x2>(first), splat<f64x2>(last));
    // That of an infinity or a NaN becomes 0.
    detail::setFraction(axis.fraction[k], {max(fraction.low, f64x2{}), max(fraction.high, f64x2{})});
  }
};

template <class Rule>
struct CellRules {
  Rule x, y;
};

// Fills cells.count cells from the next points of a row.
template <class Row, class Rule, class Real>
void locate(Row& row, const CellRules<Rule> rules, Cells<Real>& cells) {
  const auto four = [&](Row& from, int k) {
    const FourPoints p = from.takeFour();
    rules.x(p.x, cells.x, k);
    rules.y(p.y, cells.y, k);
  };
  const int whole = cells.count / 4, rest = cells.count % 4;
  Row ahead = row;
  for (int k = 0; k < whole; ++k) four(ahead, k);
  row = ahead;
  if (rest > 0) four(ahead, whole);
  for (int i = 0; i < rest; ++i) row.skipOne();
}

}  // namespace kuvi::warp
