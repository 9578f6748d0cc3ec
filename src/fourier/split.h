// A real line of 2M values is transformed as M complex ones, its even values as real and its odd values as imaginary
// parts. The split makes the real line's spectrum of theirs, and the merge goes back. Both work on bins k and M - k
// together. Bins 0 and M are real, and travel as the two parts of bin 0.
#pragma once

#include "fourier/line.h"
#include "fourier/strips.h"

namespace kuvi::fourier {

template <class V>
Complex<V> sumAndDifference(Complex<V> a) {
  return {a.re + a.im, a.re - a.im};
}

// The weights of the split for the root exp(-πi k / M): (cos / 2, (1 - sin) / 2).
inline Complex<float> splitWeights(Complex<float> root) { return {0.5f * root.re, 0.5f + 0.5f * root.im}; }

struct NothingMore {
  void operator()(ptrdiff_t) const {}
};

// Takes the transformed values of a strip. Calls ends(lines, bins 0 and M), and for the others bin(lines, values, k,
// value), which may overwrite values[k]; then done(k), once all groups have had that bin.
template <class Lines, class Weights, class Ends, class Bin, class Done = NothingMore>
[[gnu::always_inline]] inline void split(const Strip<Lines>& strip, ptrdiff_t half, Weights weights, Ends ends, Bin bin,
                                         Done done = {}) {
  using V = typename Lines::Lane;
  strip.each([&](Lines lines, Values<V> values) { ends(lines, sumAndDifference(values[0])); });
  for (ptrdiff_t k = 1; 2 * k < half; ++k) {
    const Complex<float> w = weights(k);
    strip.each([&](Lines lines, Values<V> values) __attribute__((always_inline)) {
      const Complex<V> low = values[k], high = values[half - k];
      const V difference = low.re - high.re, sum = low.im + high.im;
      const V re = difference * w.im + sum * w.re, im = sum * w.im - difference * w.re;
      bin(lines, values, k, Complex<V>{high.re + re, im - high.im});
      bin(lines, values, half - k, Complex<V>{low.re - re, im - low.im});
    });
    done(k);
    done(half - k);
  }
  if (half % 2 == 1) return;
  strip.each([&](Lines lines, Values<V> values) { bin(lines, values, half / 2, conjugate(values[half / 2])); });
  done(half / 2);
}

// Bins k and M - k become values k and M - k. The root is exp(-πi k / M).
template <class V>
[[gnu::always_inline]] inline void mergePair(Complex<V>& low, Complex<V>& high, Complex<float> root) {
  const Complex<V> sum{low.re + high.re, low.im - high.im}, difference{low.re - high.re, low.im + high.im};
  const Complex<V> turned = difference * exchanged(root);
  low = exchanged(sum + turned);
  high = {turned.im - sum.im, sum.re - turned.re};
}

// Merges all pairs of one line, four at a time: values a quarter of it apart are neighbours. A long line would fetch
// its cache lines again for each value. pair(k, low, high) gives values k and M - k.
template <class V, class Pair>
void mergeInQuarters(const Plan& core, Values<V> values, Pair pair) {
  const ptrdiff_t half = core.length, quarter = half / 4;
  ptrdiff_t mirror = 0;  // the position of value M - n less 3, which follows from that of value n - 1
  Complex<V> x[4], y[4];
  eachPosition(core, quarter / 2 + 1, [&](ptrdiff_t n, ptrdiff_t position) __attribute__((always_inline)) {
    if (n > 0) {
      pair(n, x[0], y[3]);
      pair(quarter + n, x[2], y[1]);
      pair(quarter - n, y[0], x[3]);
      pair(2 * quarter - n, y[2], x[1]);
      for (int i = 0; i < 4; ++i) values.set(position + i, x[i]);
      for (int i = 0; i < 4; ++i) values.set(mirror + i, y[i]);
    }
    mirror = half - 4 - position;
  });
  pair(quarter, x[2], x[3]);
  values.set(2, x[2]);
  values.set(3, x[3]);
}

// Takes bins 0 and M from ends(lines) and the others from bin(lines, k), and readies the values of a strip for the
// inverse transform of `core`. roots(k) is exp(-πi k / M).
template <class Lines, class Roots, class Ends, class Bin>
[[gnu::always_inline]] inline void merge(const Strip<Lines>& strip, const Plan& core, Roots roots, Ends ends, Bin bin) {
  using V = typename Lines::Lane;
  const ptrdiff_t half = core.length;
  strip.each([&](Lines lines, Values<V> values) { values.set(0, exchanged(sumAndDifference(ends(lines)))); });
  ptrdiff_t mirror = 0;  // the position of value M - k, which follows from that of value k - 1
  if (Lines::count == 1 && core.method == Method::stages && half % 4 == 0) {
    strip.each([&](Lines lines, Values<V> values) {
      mergeInQuarters(core, values, [=](ptrdiff_t k, Complex<V>& low, Complex<V>& high) {
        low = bin(lines, k);
        high = bin(lines, half - k);
        mergePair(low, high, roots(k));
      });
    });
    mirror = 1;
  } else {
    eachPosition(core, (half + 1) / 2, [&](ptrdiff_t k, ptrdiff_t position) __attribute__((always_inline)) {
      if (k > 0) {
        const Complex<float> root = roots(k);
        strip.each([&](Lines lines, Values<V> values) __attribute__((always_inline)) {
          Complex<V> low = bin(lines, k), high = bin(lines, half - k);
          mergePair(low, high, root);
          values.set(position, low);
          values.set(mirror, high);
        });
      }
      mirror = half - 1 - position;
    });
  }
  if (half % 2 == 1) return;
  strip.each([&](Lines lines, Values<V> values) {
    const Complex<V> middle = bin(lines, half / 2);
    values.set(mirror, exchanged(conjugate(middle + middle)));
  });
}

}  // namespace kuvi::fourier
