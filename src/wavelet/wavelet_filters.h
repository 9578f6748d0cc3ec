// The three filters that wavelet transforms are made of: down the columns, along a row to half its length, and along a
// row to twice its length. Each has one order of additions, for vectors and for the single floats at a row's end.
#pragma once

#include "fourier/complex.h"
#include "frame/image.h"

namespace kuvi::fourier {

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
    // Hides the address: the compiler would save the vectors that a later tap meets again, which costs more than a
    // load.
    asm("" : "+r"(samples));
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

template <class V, int K, class... Term>
[[gnu::always_inline]] inline void filterSomeColumns(uint8_t* out, ptrdiff_t x, const Term&... term) {
  Sums<V, K> sums;
  (sums.add(term.row + 4 * x, term.step, term.taps), ...);
  for (int i = 0; i < K; ++i) store(out + 4 * x + i * sizeof(V), sums.value[i]);
}

// n floats, each the sum of all terms from the top down.
template <class... Term>
void filterColumns(uint8_t* out, ptrdiff_t n, const Term... term) {
  ptrdiff_t x = 0;
  for (; x + 32 <= n; x += 32) filterSomeColumns<f32x4, 8>(out, x, term...);
  for (; x + 4 <= n; x += 4) filterSomeColumns<f32x4, 1>(out, x, term...);
  for (; x < n; ++x) filterSomeColumns<float, 1>(out, x, term...);
}

// --- Rows of C channels. A vector holds four pixels of one channel; or one pixel of three and a float too many, which
// the next pixel overwrites, so the last pixel goes float by float.

// K results that lie a pixel apart. Every second tap goes into one sum, the others into a second; these are added last.
template <class V, int K, int pixel>
[[gnu::always_inline]] inline void decimatePixels(const uint8_t* samples, uint8_t* out, const Taps& taps) {
  Sums<V, K, 2 * pixel> even, odd;
  for (ptrdiff_t k = 0; k < taps.count; k += 2) even.add(samples + k * pixel, taps[k]);
  for (ptrdiff_t k = 1; k < taps.count; k += 2) odd.add(samples + k * pixel, taps[k]);
  for (int i = 0; i < K; ++i) store(out + i * pixel, even.value[i] + odd.value[i]);
}

// 2K results of one channel: neighbouring lanes are the two sums of one result.
template <int K>
[[gnu::always_inline]] inline void decimateOneChannel(const uint8_t* samples, uint8_t* out, const Taps& taps) {
  Sums<f32x4, K> sums;
  const ptrdiff_t last = taps.count - 1;
  for (ptrdiff_t k = 0; k < last; k += 2) sums.add(samples + 4 * k, f32x4{taps[k], taps[k + 1], taps[k], taps[k + 1]});
  for (int i = 0; i < K; i += 2) {
    auto [even, odd] = fromPairs(sums.value[i], sums.value[i + 1]);
    if (last % 2 == 0) {
      // A last tap without a partner takes the second sample of each pair, so that nothing behind it is read.
      const uint8_t* const pairs = samples + 16 * i + 4 * (last - 1);
      even += fromPairs(load<f32x4>(pairs), load<f32x4>(pairs + 16)).im * taps[last];
    }
    store(out + 8 * i, even + odd);
  }
}

// n pixels from 2n. `in` is pixel 0.
template <int C>
void decimateRow(const uint8_t* in, uint8_t* out, ptrdiff_t n, const Taps taps) {
  constexpr int pixel = 4 * C;
  const auto samples = [&](ptrdiff_t x) { return in + (2 * x + taps.offset) * pixel; };
  ptrdiff_t x = 0;
  if constexpr (C == 1) {
    for (; x + 16 <= n; x += 16) decimateOneChannel<8>(samples(x), out + x * pixel, taps);
    for (; x + 4 <= n; x += 4) decimateOneChannel<2>(samples(x), out + x * pixel, taps);
  } else {
    for (; x + 4 < n; x += 4) decimatePixels<f32x4, 4, pixel>(samples(x), out + x * pixel, taps);
  }
  for (; x < n; ++x)
    for (int c = 0; c < C; ++c) decimatePixels<float, 1, pixel>(samples(x) + 4 * c, out + x * pixel + 4 * c, taps);
}

// A row with the taps of its even and of its odd results.
struct RowTerm {
  const uint8_t* in;  // pixel 0
  Taps phases[2];
};

// The even and the odd results of K values, from one channel of pixel x on. Each row has a sum of its own.
template <class V, int K, int C>
[[gnu::always_inline]] inline void upsamplePixels(const RowTerm& low, const RowTerm& high, uint8_t* out, ptrdiff_t x,
                                                  int channel = 0) {
  constexpr int pixel = 4 * C, gap = C == 1 ? sizeof(V) : pixel;
  V results[2][K];
#pragma GCC unroll 2
  for (int phase = 0; phase < 2; ++phase) {
    Sums<V, K, gap> first, second;
    first.add(low.in + x * pixel + 4 * channel, pixel, low.phases[phase]);
    second.add(high.in + x * pixel + 4 * channel, pixel, high.phases[phase]);
    for (int i = 0; i < K; ++i) results[phase][i] = first.value[i] + second.value[i];
  }
  out += 2 * x * pixel + 4 * channel;
  for (int i = 0; i < K; ++i, out += 2 * gap) {
    if constexpr (C == 1 && std::is_same_v<V, f32x4>) {
      store(out, toPairs({results[0][i], results[1][i]}));
    } else {
      store(out, results[0][i]);
      store(out + pixel, results[1][i]);
    }
  }
}

// 2n pixels from n of two rows.
template <int C>
void upsampleRows(const RowTerm low, const RowTerm high, uint8_t* out, ptrdiff_t n) {
  ptrdiff_t x = 0;
  if constexpr (C == 1) {
    for (; x + 16 <= n; x += 16) upsamplePixels<f32x4, 4, C>(low, high, out, x);
    for (; x + 4 <= n; x += 4) upsamplePixels<f32x4, 1, C>(low, high, out, x);
  } else {
    for (; x + 4 < n; x += 4) upsamplePixels<f32x4, 4, C>(low, high, out, x);
  }
  for (; x < n; ++x)
    for (int c = 0; c < C; ++c) upsamplePixels<float, 1, C>(low, high, out, x, c);
}

}  // namespace kuvi::fourier
