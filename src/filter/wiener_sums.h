// The sums of the values and of their squares under a mask, for one row of results after the other, at a cost that
// doesn't grow with the mask. Each row's sums come from those of the row above. Sums in floats keep the rounding errors
// of all rows before them, so the order of their additions is part of the Wiener filter's result.
#pragma once

#include <algorithm>

#include "frame/image.h"

namespace kuvi::wiener {

// Four rows of a work buffer, at multiples of 16 bytes. Each has room for whole registers, and with one channel also
// for the mask's width.
template <class Sum>
struct Rows {
  Sum *values, *squares;
  Sum *valueChanges, *squareChanges;  // only needed while the sums move
};

// Calls take(i, a, b) with the sums of each channel of two rows from their beginning up to element i.
template <int C>
void eachRunningSum(const float* a, const float* b, ptrdiff_t n, auto take) {
  float sumA[C] = {}, sumB[C] = {};
  for (ptrdiff_t i = 0; i < n; i += C) {
    for (int c = 0; c < C; ++c) sumA[c] += a[i + c];
    for (int c = 0; c < C; ++c) sumB[c] += b[i + c];
    for (int c = 0; c < C; ++c) take(i + c, sumA[c], sumB[c]);
  }
}

// Integers may be added in any order, so they come four at a time: first the sums within a register, and then what each
// lane's channel had before it.
template <int C>
void eachRunningSum(const int32_t* a, const int32_t* b, ptrdiff_t n, auto take) {
  const auto advance = [](const int32_t* row, u32x4& before) {
    const auto shifted = []<int Lanes>(u32x4 v) { return (u32x4)_mm_slli_si128((__m128i)v, 4 * Lanes); };
    u32x4 within = load<u32x4>(row);
    if constexpr (C < 4) within += shifted.template operator()<C>(within);
    if constexpr (C == 1) within += shifted.template operator()<2>(within);
    const u32x4 sums = before + within;
    if constexpr (C == 1) before += splat<u32x4>(within[3]);
    else before = C == 3 ? u32x4{sums[1], sums[2], sums[3], sums[1]} : sums;
    return sums;
  };
  u32x4 beforeA{}, beforeB{};
  for (ptrdiff_t i = 0; i < n; i += 4) take(i, advance(a + i, beforeA), advance(b + i, beforeB));
}

// The same for bytes as WindowSums::corners, with b^2 - t^2 as (b - t)(b + t).
inline void sixteenCorners(const uint8_t* top, const uint8_t* bottom, ptrdiff_t span, int32_t* values,
                           int32_t* squares) {
  const u8x16 topLeft = load<u8x16>(top), topRight = load<u8x16>(top + span);
  const u8x16 bottomLeft = load<u8x16>(bottom), bottomRight = load<u8x16>(bottom + span);
  const auto left = weightedSum(bottomLeft, -1, topLeft, 1), leftSum = weightedSum(bottomLeft, 1, topLeft, 1);
  const auto right = weightedSum(bottomRight, 1, topRight, -1), rightSum = weightedSum(bottomRight, 1, topRight, 1);
  for (int half = 0; half < 2; ++half) {
    const auto differences = interleave(as<u16x8>(left[half]), as<u16x8>(right[half]));
    const auto sums = interleave(as<u16x8>(leftSum[half]), as<u16x8>(rightSum[half]));
    for (int k = 0; k < 2; ++k) {
      store(values + 8 * half + 4 * k, multiplyPairs(as<i16x8>(differences[k]), splat<i16x8>(1)));
      store(squares + 8 * half + 4 * k, multiplyPairs(as<i16x8>(differences[k]), as<i16x8>(sums[k])));
    }
  }
}

// Of C channels of type T, in int32_t or float.
template <class T, int C, class Sum>
class WindowSums {
 public:
  // `area` begins with the first window.
  WindowSums(Source<T> area, ptrdiff_t width, Size mask, Rows<Sum> rows)
      : area(area), n(width * C), mask(mask), span(mask.width * C), rows(rows) {}

  // Puts the sums of row y into `values` and `squares`: y is 0, or one more than the time before.
  void moveTo(ptrdiff_t y) const {
    if (y == 0) return start();
    const Line top{area.row(y - 1)}, bottom{area.row(y - 1 + mask.height)};
    if constexpr (C == 1 && std::is_same_v<Sum, float>)
      if (mask.width == 3 || mask.width == 5) return moveNarrowMask(top, bottom);
    move(top, bottom);
  }

 private:
  struct Line {
    const uint8_t* p;
    Sum operator[](ptrdiff_t i) const { return load<T>(p + i * sizeof(T)); }
    Sum square(ptrdiff_t i) const { return (*this)[i] * (*this)[i]; }
  };

  // The first windows are added up; each further one is its neighbour with one column taken and one given. With one
  // channel the last width % 4 windows do that row by row, all others after the columns have been added up.
  void start() const {
    const ptrdiff_t direct = C == 1 ? std::min<ptrdiff_t>(n, 4) : C;
    const ptrdiff_t end = C == 1 ? std::max(direct, n / 4 * 4) : n;
    std::fill_n(rows.values, n, 0);
    std::fill_n(rows.squares, n, 0);
    for (ptrdiff_t r = 0; r < mask.height; ++r) {
      const Line line{area.row(r)};
      for (ptrdiff_t i = 0; i < direct; ++i)
        for (ptrdiff_t k = i; k < i + span; k += C) {
          rows.values[i] += line[k];
          rows.squares[i] += line.square(k);
        }
      slide(line, direct, end, rows.values, rows.squares);
    }
    const ptrdiff_t lastDirect = direct - C;
    Sum *const values = rows.values + lastDirect, *const squares = rows.squares + lastDirect;
    eachRunningSum<C>(values, squares, end - lastDirect, [=](ptrdiff_t i, auto value, auto square) {
      store(values + i, value);
      store(squares + i, square);
    });
    for (ptrdiff_t i = end; i < n; ++i) {
      rows.values[i] = rows.values[i - 1];
      rows.squares[i] = rows.squares[i - 1];
      for (ptrdiff_t r = 0; r < mask.height; ++r) slide({area.row(r)}, i, i + 1, rows.values, rows.squares);
    }
  }

  void slide(Line line, ptrdiff_t begin, ptrdiff_t end, Sum* __restrict values, Sum* __restrict squares) const {
    for (ptrdiff_t i = begin; i < end; ++i) {
      values[i] = (values[i] - line[i - C]) + line[i - C + span];
      squares[i] = (squares[i] - line.square(i - C)) + line.square(i - C + span);
    }
  }

  // The change of the first window is added up; that of each further one follows from its neighbour's and four corners.
  void move(Line top, Line bottom) const {
    for (int c = 0; c < C; ++c) {
      Sum value = 0, square = 0;
      for (ptrdiff_t k = c; k < span; k += C) {
        value = (value - top[k]) + bottom[k];
        square = (square - top.square(k)) + bottom.square(k);
      }
      rows.valueChanges[c] = value;
      rows.squareChanges[c] = square;
    }
    corners(top, bottom, rows.valueChanges + C, rows.squareChanges + C);
    eachRunningSum<C>(rows.valueChanges, rows.squareChanges, n, [rows = rows]<class V>(ptrdiff_t i, V value, V square) {
      store(rows.values + i, load<V>(rows.values + i) + value);
      store(rows.squares + i, load<V>(rows.squares + i) + square);
    });
  }

  void corners(Line top, Line bottom, Sum* __restrict values, Sum* __restrict squares) const {
    ptrdiff_t i = 0;
    if constexpr (std::is_integral_v<Sum>)
      for (; i + 16 <= n - C; i += 16) sixteenCorners(top.p + i, bottom.p + i, span, values + i, squares + i);
    for (; i < n - C; ++i) {
      values[i] = ((top[i] - top[i + span]) + bottom[i + span]) - bottom[i];
      squares[i] = (bottom.square(i + span) - bottom.square(i)) - (top.square(i + span) - top.square(i));
    }
  }

  // Masks of three or five columns add the changes of their columns one by one.
  void moveNarrowMask(Line top, Line bottom) const {
    for (ptrdiff_t i = 0; i < n + span - 1; ++i) rows.valueChanges[i] = bottom[i] - top[i];
    for (ptrdiff_t i = 0; i < n + span - 1; ++i) rows.squareChanges[i] = bottom.square(i) - top.square(i);
    addColumns(rows.values, rows.valueChanges);
    addColumns(rows.squares, rows.squareChanges);
  }

  void addColumns(Sum* __restrict sums, const Sum* __restrict c) const {
    if (mask.width == 3)
      for (ptrdiff_t i = 0; i < n; ++i) sums[i] = (c[i] + c[i + 1]) + (c[i + 2] + sums[i]);
    else
      for (ptrdiff_t i = 0; i < n; ++i) sums[i] = (c[i + 4] + sums[i]) + ((c[i] + c[i + 1]) + (c[i + 2] + c[i + 3]));
  }

  const Source<T> area;
  const ptrdiff_t n;  // elements of a row of results
  const Size mask;
  const ptrdiff_t span;  // elements of a row of the mask
  const Rows<Sum> rows;
};

}  // namespace kuvi::wiener
