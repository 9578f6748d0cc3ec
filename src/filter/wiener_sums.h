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

// Adds to each element the new one of the pixel before, in both rows.
template <int C>
void accumulate(float* __restrict a, float* __restrict b, ptrdiff_t n) {
  float lastA[C], lastB[C];
  for (int c = 0; c < C; ++c) lastA[c] = a[c], lastB[c] = b[c];
  for (ptrdiff_t i = C; i < n; i += C) {
    for (int c = 0; c < C; ++c) a[i + c] = lastA[c] += a[i + c];
    for (int c = 0; c < C; ++c) b[i + c] = lastB[c] += b[i + c];
  }
}

// Integers may be added in any order: first within a register, then to the last pixel of the register before.
template <int C>
void accumulate(int32_t* a, int32_t* b, ptrdiff_t n) {
  const auto advance = [](int32_t* row, __m128i last) {
    __m128i v = load<__m128i>(reinterpret_cast<uint8_t*>(row));
    if constexpr (C < 4) v = _mm_add_epi32(v, _mm_slli_si128(v, 4 * C));
    if constexpr (C == 1) v = _mm_add_epi32(v, _mm_slli_si128(v, 8));
    constexpr int sameChannel = C == 1 ? _MM_SHUFFLE(3, 3, 3, 3) : _MM_SHUFFLE(1, 3, 2, 1);
    v = _mm_add_epi32(v, C == 4 ? last : _mm_shuffle_epi32(last, sameChannel));
    store(reinterpret_cast<uint8_t*>(row), v);
    return v;
  };
  __m128i lastA = _mm_setzero_si128(), lastB = lastA;
  for (ptrdiff_t i = 0; i < n; i += 4) {
    lastA = advance(a + i, lastA);
    lastB = advance(b + i, lastB);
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
    accumulate<C>(rows.values + lastDirect, rows.squares + lastDirect, end - lastDirect);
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
    accumulate<C>(rows.valueChanges, rows.squareChanges, n);
    add(rows.values, rows.valueChanges);
    add(rows.squares, rows.squareChanges);
  }

  void corners(Line top, Line bottom, Sum* __restrict values, Sum* __restrict squares) const {
    for (ptrdiff_t i = 0; i < n - C; ++i) {
      values[i] = ((top[i] - top[i + span]) + bottom[i + span]) - bottom[i];
      squares[i] = (bottom.square(i + span) - bottom.square(i)) - (top.square(i + span) - top.square(i));
    }
  }

  void add(Sum* __restrict sums, const Sum* __restrict changes) const {
    for (ptrdiff_t i = 0; i < n; ++i) sums[i] += changes[i];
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
