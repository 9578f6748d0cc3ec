// The source points of a destination row, and their cells. The points are running sums in doubles, from the first
// sampled pixel of the row on; their rounding decides ties, so it is part of the result.
#pragma once

#include "geometry/polygon.h"
#include "warp/cells.h"

namespace kuvi::warp {

struct FourPoints {
  f64x4 x, y;
};

// What the three rows of the matrix give for column 0 of a destination row.
using RowTerms = std::array<double, 3>;

class AffineRow {
 public:
  // Nearest pixels are found by adding this and truncating; it lifts 0.49999999999999994 to 1.
  static constexpr double half = 0.5;

  AffineRow() = default;
  AffineRow(const Perspective& map, int64_t column, const RowTerms& terms)
      : step{map.c[0][0], map.c[1][0]}, point(step * double(column) + f64x2{terms[0], terms[1]}) {}

  void skipOne() { point += step; }
  FourPoints takeFour() {
    const f64x2 a = point, b = a + step, c = b + step, d = c + step;
    point = d + step;
    return {{a[0], b[0], c[0], d[0]}, {a[1], b[1], c[1], d[1]}};
  }

 private:
  f64x2 step, point;  // x and y
};

class PerspectiveRow {
 public:
  // The double below 0.5: with it, halves go up and nothing less does.
  static constexpr double half = 0.49999999999999994;

  PerspectiveRow() = default;
  PerspectiveRow(const Perspective& map, int64_t column, const RowTerms& terms)
      : numerators(map, column, terms), step(map.c[2][0]), denominator(step * double(column) + terms[2]) {}

  void skipOne() {
    numerators.skipOne();
    denominator += step;
  }
  FourPoints takeFour() {
    const double a = denominator, b = a + step, c = b + step, d = c + step;
    denominator = d + step;
    const f64x4 reciprocal = 1.0 / f64x4{a, b, c, d};
    const FourPoints p = numerators.takeFour();
    return {p.x * reciprocal, p.y * reciprocal};
  }

 private:
  AffineRow numerators;
  double step, denominator;
};

// --- From four coordinates to their cells along one axis. Whatever the coordinates are, no index leaves its limits.

inline void setFraction(f32x4& to, const f64x4& fraction) { to = toFloat(fraction); }
inline void setFraction(f64x4& to, const f64x4& fraction) { to = fraction; }

// Whole parts from `first` to `last`; a NaN gives the first. What is too low or a NaN converts to the lowest integer.
inline i32x4 truncateWithin(const f64x4& v, int32_t first, int32_t last) {
  const f64x2 highest = splat<f64x2>(last);
  return max(truncate(min(highest, v.low), min(highest, v.high)), splat<i32x4>(first));
}

// The nearest pixel of the source.
template <class Row>
struct NearestCell {
  Span pixels;

  template <class Axis>
  void operator()(const f64x4& v, Axis& axis) const {
    axis.index = truncateWithin(v + Row::half, pixels.first, pixels.last);
  }
};

// A point beyond the cells, none of which is negative, gets the nearest of them and a fraction outside [0, 1): one on
// the last column, the fraction 1.
struct DirectCell {
  Span cells;

  template <class Axis>
  void operator()(const f64x4& v, Axis& axis) const {
    const i32x4 index = limited(truncate(v), cells.first, cells.last);
    axis.index = index;
    setFraction(axis.fraction, v - toReal<double>(index));
  }
};

// The floor, found by rounding v - 0.5. Callers see where the two differ: a running sum that ends within 2^-54 below 0
// keeps the cell 0, and the double just above -1 gets the cell -2.
inline f64x2 floorByRounding(f64x2 v) {
  return round<Rounding::nearestEven>(round<Rounding::nearestEven>(v) == v ? v : v - 0.5);
}

// The true fraction. The first and the last of the cells have all their taps outside, and stand for those beyond them.
struct EdgeCell {
  Span cells;

  template <class Axis>
  void operator()(const f64x4& v, Axis& axis) const {
    const f64x4 whole{floorByRounding(v.low), floorByRounding(v.high)}, fraction = v - whole;
    axis.index = truncateWithin(whole, cells.first, cells.last);
    // An infinity or a NaN has no fraction.
    const auto orZero = [](f64x2 f) { return f == f ? f : f64x2{}; };
    setFraction(axis.fraction, {orZero(fraction.low), orZero(fraction.high)});
  }
};

// Fills cells.count cells from the next points of a row, by a rule with these limits.
template <class Rule, class Row, class F>
void locate(Row& row, const Box& limits, Cells<F>& cells) {
  const Rule alongX{columnsOf(limits)}, alongY{rowsOf(limits)};
  const auto fill = [&](FourCells<F>& four, const FourPoints& points) {
    alongX(points.x, four.x);
    alongY(points.y, four.y);
  };
  const unsigned whole = cells.count / 4, rest = cells.count % 4;
  Row ahead = row;
  for (FourCells<F>& four : std::span(cells.fours, whole)) fill(four, ahead.takeFour());
  row = ahead;
  if (rest == 0) return;

  // The spare cells repeat the first of their four: a caller may have only the part of the source that its tile needs.
  FourCells<F>& last = cells.fours[whole];
  fill(last, ahead.takeFour());
  const i32x4 used = i32x4{0, 1, 2, 3} < static_cast<int32_t>(rest);
  for (auto* axis : {&last.x, &last.y}) axis->index = used ? axis->index : splat<i32x4>(axis->index[0]);
  for (unsigned i = 0; i < rest; ++i) row.skipOne();
}

}  // namespace kuvi::warp
