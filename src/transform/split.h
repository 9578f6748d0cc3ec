// A real line of 2M values is transformed as M complex ones, its even values as real and its odd values as imaginary
// parts. The split makes the real line's spectrum of theirs, and the merge goes back. Both work on bins k and M - k
// together. Bins 0 and M are real, and travel as the two parts of bin 0.
#pragma once

#include "transform/line.h"
#include "transform/strips.h"

namespace kuvi::transform {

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

// Takes bins 0 and M from ends(lines) and the others from bin(lines, k), and readies the values of a strip for the
// inverse transform of `core`. roots(k) is exp(-πi k / M).
template <class Lines, class Roots, class Ends, class Bin>
[[gnu::always_inline]] inline void merge(const Strip<Lines>& strip, const Plan& core, Roots roots, Ends ends, Bin bin) {
  using V = typename Lines::Lane;
  const ptrdiff_t half = core.length;
  ptrdiff_t mirror = 0;  // the position of bin M - k, which follows from that of bin k - 1
  eachPosition(core, (half + 1) / 2, [&](ptrdiff_t k, ptrdiff_t position) __attribute__((always_inline)) {
    const Complex<float> root = roots(k);
    strip.each([&](Lines lines, Values<V> values) __attribute__((always_inline)) {
      if (k == 0) return values.set(0, exchanged(sumAndDifference(ends(lines))));
      const Complex<V> low = bin(lines, k), high = bin(lines, half - k);
      const Complex<V> sum{low.re + high.re, low.im - high.im}, difference{low.re - high.re, low.im + high.im};
      const Complex<V> turned = difference * exchanged(root);
      values.set(position, exchanged(sum + turned));
      values.set(mirror, Complex<V>{turned.im - sum.im, sum.re - turned.re});
    });
    mirror = half - 1 - position;
  });
  if (half % 2 == 1) return;
  strip.each([&](Lines lines, Values<V> values) {
    const Complex<V> middle = bin(lines, half / 2);
    values.set(mirror, exchanged(conjugate(middle + middle)));
  });
}

}  // namespace kuvi::transform
