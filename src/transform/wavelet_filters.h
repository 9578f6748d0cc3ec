// The three filters that wavelet transforms are made of: down the columns, along a row to half its length, and along a
// row to twice its length. Each has one order of additions, for vectors and for the single floats at a row's end.
#pragma once

#include "frame/image.h"
#include "transform/complex.h"

namespace kuvi::transform {

// Weights in the order of the samples that they meet. For result n, the first of these is sample n + offset; or 2n +
// offset, where the results are half as many.
struct Taps {
  const uint8_t* first;
  ptrdiff_t stride, count, offset;

  float operator[](ptrdiff_t k) const { return load<float>(first + k * stride); }
};

// K vectors or floats, which lie `gap` bytes apart in memory. They share the loads of the taps, and their additions
// don't wait for each other.
template <class V, int K, int gap = sizeof(V)>
struct Sums {
  V value[K] = {};

  template <class Weight>
  void add(const uint8_t* samples, Weight weight) {
    asm(""
        : "+r"(
            samples));  // or the compiler saves the vectors that a later tap meets again, which costs more than a load
    for (int i = 0; i < K; ++i) value[i] += load<V>(samples + i * gap) * weight;
  }
  // Of the samples that lie `step` bytes apart, from the first on.
  [[gnu::always_inline]] void add(const uint8_t* sample0, ptrdiff_t step, const Taps& taps) {
    for (ptrdiff_t k = 0; k < taps.count; ++k) add(sample0 + (taps.offset + k) * step, taps[k]);
  }
};

// --- Columns.

struct ColumnTerm {
  const uint8_t* row;  // that of sample 0
  ptrdiff_t step;
  Taps taps;
};

// n floats, each the sum of all terms from the top down.
template <class... Term>
void filterColumns(uint8_t* out, ptrdiff_t n, const Term... term) {
  const auto columns = [&]<class V, int K>(Sums<V, K> sums, ptrdiff_t x) __attribute__((always_inline)) {
    (sums.add(term.row + 4 * x, term.step, term.taps), ...);
    for (int i = 0; i < K; ++i) store(out + 4 * x + i * sizeof(V), sums.value[i]);
  };
  ptrdiff_t x = 0;
  for (; x + 32 <= n; x += 32) columns(Sums<f32x4, 8>{}, x);
  for (; x + 4 <= n; x += 4) columns(Sums<f32x4, 1>{}, x);
  for (; x < n; ++x) columns(Sums<float, 1>{}, x);
}

// --- Rows of C channels. `in` is their pixel 0. A vector holds four pixels of one channel, or one pixel of three and a
// float too many, which the next pixel overwrites; so the last pixel of three goes float by float.

// The products of every second tap make one sum, those of the others a second one; the two are added last.
template <int C>
void decimateRow(const uint8_t* in, uint8_t* out, ptrdiff_t n, const Taps taps) {
  constexpr int pixel = 4 * C;
  in += taps.offset * pixel;
  const auto pixels = [&]<class V, int K>(Sums<V, K, 2 * pixel> even, ptrdiff_t x, int channel)
                          __attribute__((always_inline)) {
    auto odd = even;
    const uint8_t* const samples = in + 2 * x * pixel + 4 * channel;
    for (ptrdiff_t k = 0; k < taps.count; k += 2) even.add(samples + k * pixel, taps[k]);
    for (ptrdiff_t k = 1; k < taps.count; k += 2) odd.add(samples + k * pixel, taps[k]);
    for (int i = 0; i < K; ++i) store(out + (x + i) * pixel + 4 * channel, even.value[i] + odd.value[i]);
  };
  // Of one channel, neighbouring lanes are the two sums of one result.
  const auto fours = [&]<int K>(Sums<f32x4, K> sums, ptrdiff_t x) __attribute__((always_inline)) {
    const ptrdiff_t last = taps.count - 1;
    for (ptrdiff_t k = 0; k < last; k += 2)
      sums.add(in + 8 * x + 4 * k, f32x4{taps[k], taps[k + 1], taps[k], taps[k + 1]});
    for (int i = 0; i < K; i += 2) {
      Complex<f32x4> two = fromPairs(sums.value[i], sums.value[i + 1]);
      const uint8_t* const lastPairs = in + 8 * x + 16 * i + 4 * (last - 1);
      if (last % 2 == 0) two.re += fromPairs(load<f32x4>(lastPairs), load<f32x4>(lastPairs + 16)).im * taps[last];
      store(out + 4 * x + 8 * i, two.re + two.im);
    }
  };
  ptrdiff_t x = 0;
  if constexpr (C == 1) {
    for (; x + 16 <= n; x += 16) fours(Sums<f32x4, 8>{}, x);
    for (; x + 4 <= n; x += 4) fours(Sums<f32x4, 2>{}, x);
  } else {
    for (; x + 4 < n; x += 4) pixels(Sums<f32x4, 4, 2 * pixel>{}, x, 0);
  }
  for (; x < n; ++x)
    for (int c = 0; c < C; ++c) pixels(Sums<float, 1, 2 * pixel>{}, x, c);
}

// A row with the taps of its even and of its odd results.
struct RowTerm {
  const uint8_t* in;
  Taps phases[2];
};

// n pixels of two rows give 2n. Each row has a sum of its own, from left to right.
template <int C>
void upsampleRows(const RowTerm low, const RowTerm high, uint8_t* out, ptrdiff_t n) {
  constexpr int pixel = 4 * C;
  const auto pixels = [&]<class V, int K, int gap>(Sums<V, K, gap> zeros, ptrdiff_t offset)
                          __attribute__((always_inline)) {
    const auto ofPhase = [&](int phase) __attribute__((always_inline)) {
      auto first = zeros, second = zeros;
      first.add(low.in + offset, pixel, low.phases[phase]);
      second.add(high.in + offset, pixel, high.phases[phase]);
      for (int i = 0; i < K; ++i) first.value[i] += second.value[i];
      return first;
    };
    const auto even = ofPhase(0), odd = ofPhase(1);
    uint8_t* to = out + 2 * offset - offset % pixel;
    for (int i = 0; i < K; ++i, to += 2 * gap) {
      if constexpr (C == 1 && std::is_same_v<V, f32x4>) {
        store(to, toPairs({even.value[i], odd.value[i]}));
      } else {
        store(to, even.value[i]);
        store(to + pixel, odd.value[i]);
      }
    }
  };
  ptrdiff_t x = 0;
  if constexpr (C == 1) {
    for (; x + 16 <= n; x += 16) pixels(Sums<f32x4, 4>{}, x * pixel);
    for (; x + 4 <= n; x += 4) pixels(Sums<f32x4, 1>{}, x * pixel);
  } else {
    for (; x + 4 < n; x += 4) pixels(Sums<f32x4, 4, pixel>{}, x * pixel);
  }
  for (ptrdiff_t i = x * C; i < n * C; ++i) pixels(Sums<float, 1>{}, 4 * i);
}

}  // namespace kuvi::transform
