// Floats that comparisons don't put into one order: a NaN has no place, and -0 shares that of +0. Without a NaN, and
// with zeros of one sign only, every way to find a minimum, a maximum or a median gives the same bits.
#pragma once

#include "frame/vec.h"

namespace kuvi {

// Which of them were seen.
template <class T>
class Unordered {
 public:
  void look(const uint8_t* values, ptrdiff_t n) {
    const ptrdiff_t end = n * sizeof(T);
    if (end < 16) {
      V few = splat<V>(load<Bits>(values));
      for (ptrdiff_t i = 1; i < n; ++i) few[i] = load<Bits>(values + i * sizeof(T));
      return add(few);
    }
#pragma GCC unroll 2
    for (ptrdiff_t at = 0; at < end - 16; at += 16) add(load<V>(values + at));
    add(load<V>(values + end - 16));
  }

  bool nan() const { return holds(nans); }
  bool negativeZero() const { return holds(minusZeros); }
  bool bothZeros() const { return holds(plusZeros) && holds(minusZeros); }

 private:
  using Bits = std::conditional_t<sizeof(T) == 8, uint64_t, uint32_t>;
  using V = Vec<Bits>;
  static constexpr Bits sign = Bits{1} << (8 * sizeof(T) - 1),
                        infinity = sizeof(T) == 8 ? 0x7FF0000000000000 : 0x7F800000;

  // Lanes of 64 bits can't be compared, so the answers are formed in the top bit: a magnitude beyond infinity borrows
  // from it, and so does a magnitude of 0 less 1.
  void add(V bits) {
    const V size = bits & ~sign, zero = size - 1;
    nans |= infinity - size;
    plusZeros |= zero & ~bits;
    minusZeros |= zero & bits;
  }
  static bool holds(V answers) { return (signBits(answers) & (sizeof(T) == 8 ? 0x8080 : 0x8888)) != 0; }

  V nans{}, plusZeros{}, minusZeros{};
};

// Which rows of results may have a window with a NaN or with both zeros, while windows move over the source. Each value
// is looked at once: when it enters them.
template <class T>
class UnorderedRows {
 public:
  // n values that stay in the windows of `rows` rows of results, the next one among them.
  void enter(const uint8_t* values, ptrdiff_t n, ptrdiff_t rows) {
    Unordered<T> seen;
    seen.look(values, n);
    if (seen.nan() || seen.negativeZero()) left = rows;
  }
  // To be asked once for each row of results.
  bool next() {
    if (left == 0) return false;
    --left;
    return true;
  }

 private:
  ptrdiff_t left = 0;
};

}  // namespace kuvi
