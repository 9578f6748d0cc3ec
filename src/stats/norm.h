// What the norms share. They measure magnitudes: of one image's elements, or of the differences between two images. Each
// norm is a type that says how magnitudes meet: Inf takes the largest, L1 their sum, L2 the root of the sum of their
// squares.
#pragma once

#include <cmath>

#include "stats/integer_sums.h"
#include "stats/ordered_sums.h"

namespace kuvi {

// --- Magnitudes of 16-bit differences need all 16 bits, that of -32768 too: the results are unsigned.
inline u8x16 magnitude(u8x16 a) { return a; }
inline u16x8 magnitude(u16x8 a) { return a; }
inline u16x8 magnitude(i16x8 a) { return (u16x8)_mm_abs_epi16((__m128i)a); }
inline f32x4 magnitude(f32x4 a) { return as<f32x4>(as<u32x4>(a) & 0x7FFFFFFF); }

inline u8x16 magnitude(u8x16 a, u8x16 b) { return subSaturated(a, b) | subSaturated(b, a); }
inline u16x8 magnitude(u16x8 a, u16x8 b) { return subSaturated(a, b) | subSaturated(b, a); }
inline u16x8 magnitude(i16x8 a, i16x8 b) { return as<u16x8>(max(a, b)) - as<u16x8>(min(a, b)); }
inline f32x4 magnitude(f32x4 a, f32x4 b) { return magnitude(a - b); }

template <class V, int K, class... W>
auto magnitude(const Wide<V, K>& a, const W&... b) {
  Wide<decltype(magnitude(a[0], b[0]...)), K> w;
  for (int r = 0; r < K; ++r) w[r] = magnitude(a[r], b[r]...);
  return w;
}

// What is measured: magnitudes, or (M = 2) those of the difference and those of the second image.
template <int M, class V, class... W>
auto magnitudes(const V& first, const W&... second) {
  if constexpr (M == 2) return std::array{magnitude(first, second...), magnitude(second...)};
  else return std::array{magnitude(first, second...)};
}

// M numbers for each channel.
template <int M, class L>
using Measures = std::array<std::array<double, L::channels>, M>;

// --- Integers. Results are exact.

template <class T, class L>
struct IntegerMaxima : Unlimited {
  static constexpr int registers = L::channels == 3 ? 3 : 4;
  static constexpr int length = registers * 16 / sizeof(T);
  static constexpr Rest rest = Rest::zeros;

  T result[L::channels] = {};
  Wide<Vec<T>, registers> lanes{};

  void add(const Wide<Vec<T>, registers>& group) {
    for (int r = 0; r < registers; ++r) lanes[r] = max(lanes[r], group[r]);
  }
  void flush() {
    T elements[length];
    std::memcpy(elements, &lanes, sizeof elements);
    for (int k = 0; k < length; ++k) result[k % L::channels] = std::max(result[k % L::channels], elements[k]);
  }
};

template <class T, class L> struct IntegerSquares;

template <class L>
struct IntegerSquares<uint8_t, L> : IntegerSums<uint16_t, L> {
  using Sums = IntegerSums<uint16_t, L>;
  static constexpr int registers = Sums::registers / 2;

  void add(const Wide<u8x16, registers>& group) {
    Wide<u16x8, Sums::registers> squares;
    for (int r = 0; r < Sums::registers; ++r) {
      const u16x8 x = as<u16x8>(widen(group[r / 2])[r % 2]);
      squares[r] = x * x;
    }
    Sums::add(squares);
  }
};

// The lower and the upper halves of squares are summed apart.
template <class L>
struct IntegerSquares<uint16_t, L> {
  using Sums = IntegerSums<uint16_t, L>;
  static constexpr int length = Sums::length;
  static constexpr Rest rest = Rest::zeros;
  static constexpr ptrdiff_t capacity = Sums::capacity;

  uint64_t result[L::channels] = {};
  Sums low, high;

  void add(const Wide<u16x8, Sums::registers>& group) {
    Wide<u16x8, Sums::registers> upper, lower;
    for (int r = 0; r < Sums::registers; ++r) {
      lower[r] = group[r] * group[r];
      upper[r] = multiplyHigh(group[r], group[r]);
    }
    low.add(lower);
    high.add(upper);
  }
  void flush() {
    low.flush();
    high.flush();
    for (int c = 0; c < L::channels; ++c) result[c] = low.result[c] + (uint64_t(high.result[c]) << 16);
  }
};

template <class Total, int M>
struct OfMagnitudes {
  static constexpr int length = Total::length;
  static constexpr Rest rest = Total::rest;
  static constexpr ptrdiff_t capacity = Total::capacity;

  Total totals[M];

  template <class... Group>
  void add(const Group&... images) {
    const auto measured = magnitudes<M>(images...);
    for (int m = 0; m < M; ++m) totals[m].add(measured[m]);
  }
  void flush() {
    for (Total& total : totals) total.flush();
  }
};

// --- The norms. `next` and `join` are for floats: a running value takes a magnitude, two running values become one.

struct Inf {
  template <class T, class L> using Total = IntegerMaxima<T, L>;
  static f32x4 next(f32x4 running, f32x4 x) { return max(running, x); }
  static float join(float a, float b) { return a > b ? a : b; }
};

struct L1 {
  template <class T, class L> using Total = IntegerSums<T, L>;
  static f32x4 next(f32x4 running, f32x4 x) { return running + x; }
  static float join(float a, float b) { return a + b; }
  // A float's part in an accurate sum.
  static double term(float a) { return std::fabs(a); }
  static double term(float a, float b) { return std::fabs(a - b); }
};

struct L2 {
  template <class T, class L> using Total = IntegerSquares<T, L>;
  static f32x4 next(f32x4 running, f32x4 x) { return running + x * x; }
  static float join(float a, float b) { return a + b; }
  static double term(double a) { return a * a; }
  static double term(double a, double b) { return (a - b) * (a - b); }
};

// --- Measuring. L2 gives sums of squares.

// The first elements of a register.
template <int n>
inline constexpr std::integral_constant<int, n> first;

template <class T, class L>
bool isAligned(const Source<T, L>& image) {
  return (reinterpret_cast<uintptr_t>(image.data) | image.step) % 16 == 0;
}

template <class Norm, int M = 1, class L, class T, class... Second>
Measures<M, L> measure(Size size, const Source<T, L>& image, const Second&... second) {
  using Total = typename Norm::template Total<std::make_unsigned_t<T>, L>;
  const auto measured = foldImage(size, OfMagnitudes<Total, M>(), image, second...);
  Measures<M, L> result;
  for (int m = 0; m < M; ++m) std::ranges::copy(measured.totals[m].result, result[m].begin());
  return result;
}

// Floats in single precision. A channel has four running values, which take its pixels in turn and go through the whole
// image; four channels have one each. Of the pixels behind a row's last four, a pair goes to the first two values and a
// single one to the first. The rest of a register then takes zeros, which make an Inf forget a NaN; only a single element
// leaves it alone.
template <class Norm, int M = 1, class L, class... Second>
Measures<M, L> measure(Size size, const Source<float, L>& image, const Second&... second) {
  constexpr int C = L::channels;
  f32x4 running[M][C == 3 ? 3 : 1] = {};

  const auto walkRow = [&](bool byFours, const auto*... row) {
    const auto take = [&](int r, auto elements, ptrdiff_t i) {
      const auto measured = magnitudes<M>(loadFirst<elements>(row + i * sizeof(float))...);
      for (int m = 0; m < M; ++m) {
        const f32x4 old = running[m][r], next = Norm::next(old, measured[m]);
        running[m][r] = elements == 1 ? f32x4{next[0], old[1], old[2], old[3]} : next;
      }
    };
    const ptrdiff_t n = L::elements(size.width);
    ptrdiff_t i = 0;
    if constexpr (C == 4) {
      for (; i < n; i += 4) take(0, first<4>, i);
    } else if constexpr (C == 1) {
      for (; i + 4 <= n; i += 4) take(0, first<4>, i);
      if (i + 2 <= n) take(0, first<2>, i), i += 2;
      if (i < n) take(0, first<1>, i);
    } else {
      for (; byFours && i + 12 <= n; i += 12) take(0, first<4>, i), take(1, first<4>, i + 4), take(2, first<4>, i + 8);
      for (; i + 6 <= n; i += 6) take(0, first<4>, i), take(1, first<2>, i + 4);
      if (i < n) take(0, first<3>, i);
    }
  };
  // Differences of three channels go by pairs alone unless both images lie at multiples of 16 bytes.
  const bool byFours = sizeof...(second) == 0 || (isAligned(image) && ... && isAligned(second));
  for (ptrdiff_t y = 0; y < size.height; ++y) walkRow(byFours, image.row(y), second.row(y)...);

  Measures<M, L> result;
  for (int m = 0; m < M; ++m)
    for (int c = 0; c < C; ++c) {
      const auto value = [&](int pixel) { return running[m][(pixel * C + c) / 4][(pixel * C + c) % 4]; };
      if constexpr (C == 4) result[m][c] = value(0);
      else if constexpr (C == 1 && !std::is_same_v<Norm, Inf>)
        result[m][c] = Norm::join(Norm::join(value(0), value(1)), Norm::join(value(2), value(3)));
      else
        result[m][c] = Norm::join(Norm::join(value(0), value(2)),
                                  c == 0 ? Norm::join(value(1), value(3)) : Norm::join(value(3), value(1)));
    }
  return result;
}

// The accurate terms of floats, for the sums in ordered_sums.h.
template <class Norm, class... Image>
auto termsOf(const Image&... images) {
  return [=](ptrdiff_t y) {
    return [... row = images.row(y)](ptrdiff_t i) { return Norm::term(load<float>(row + i * sizeof(float))...); };
  };
}

// --- Norms, ready for the caller.

template <class Norm, size_t M, size_t C>
std::array<std::array<double, C>, M> finished(std::array<std::array<double, C>, M> measures) {
  if constexpr (std::is_same_v<Norm, L2>)
    for (auto& channels : measures)
      for (double& x : channels) x = std::sqrt(x);
  return measures;
}

// An L2 of bytes is taken in strips of 32768 columns: the roots of the strips are squared and summed, which can differ from
// the root of the whole in the last bit.
template <class Norm, int M = 1, class T, class L, class... Second>
Measures<M, L> norm(Size size, const Source<T, L>& image, const Second&... second) {
  constexpr ptrdiff_t strip = 32768;
  if constexpr (std::is_same_v<T, uint8_t> && std::is_same_v<Norm, L2>)
    if (size.width > strip) {
      Measures<M, L> squares{};
      for (ptrdiff_t x = 0; x < size.width; x += strip) {
        const auto from = [x](const auto& all) { return Source<T, L>(all.data + x * L::channels, all.step); };
        const auto part = norm<Norm, M>({std::min(strip, size.width - x), size.height}, from(image), from(second)...);
        for (int m = 0; m < M; ++m)
          for (int c = 0; c < L::channels; ++c) squares[m][c] += part[m][c] * part[m][c];
      }
      return finished<Norm>(squares);
    }
  return finished<Norm>(measure<Norm, M>(size, image, second...));
}

// One channel is summed in pairs or fours of columns, but squares of differences come in turn.
template <class Norm, class L, class... Second>
Measures<1, L> accurateNorm(Size size, const Source<float, L>& image, const Second&... second) {
  constexpr bool isL1 = std::is_same_v<Norm, L1>, isDifference = sizeof...(second) > 0;
  const auto terms = termsOf<Norm>(image, second...);
  Measures<1, L> sums;
  if constexpr (L::channels == 1 && isL1 && !isDifference) sums[0] = {sumColumnFours(size, terms)};
  else if constexpr (L::channels == 1 && (isL1 || !isDifference)) sums[0] = {sumColumnPairs(size, terms)};
  else sums[0] = sumInTurn<L::channels>(size, terms);
  return finished<Norm>(sums);
}

// --- Exports

// 16-bit unsigned images look at the steps before the size.
template <class T>
kuvStatus checkNorm(kuvStatus pointers, kuvStatus steps, Size roiSize) {
  if (std::is_same_v<T, uint16_t>) return firstError(pointers, steps, size(roiSize));
  return firstError(pointers, size(roiSize), steps);
}

// The norm of an image, or of the difference of two.
template <class Norm, class T, class L, class... Second>
kuvStatus writeNorm(double* pValue, AccuracyHint hint, Size roiSize, const Source<T, L>& image, const Second&... second) {
  Measures<1, L> result;
  if constexpr (std::is_same_v<T, float> && !std::is_same_v<Norm, Inf>)
    result = hint == kuvHintAccurate ? accurateNorm<Norm>(roiSize, image, second...) : norm<Norm>(roiSize, image, second...);
  else result = norm<Norm>(roiSize, image, second...);
  std::ranges::copy(result[0], pValue);
  return kuvStatusOk;
}

}  // namespace kuvi

// Calls EXPORT(NORM, T, LAYOUT) for every norm; the last argument is `hint` where there is one, and missing elsewhere.
#define KUVI_NORM_LAYOUTS(EXPORT, NORM, T, ...)                                                                   \
  EXPORT(NORM, T, C1, __VA_ARGS__)                                                                                \
  EXPORT(NORM, T, C3, __VA_ARGS__)                                                                                \
  EXPORT(NORM, T, C4, __VA_ARGS__)
#define KUVI_NORMS(EXPORT)                                                                                        \
  KUVI_NORM_LAYOUTS(EXPORT, Inf, 8u)                                                                              \
  KUVI_NORM_LAYOUTS(EXPORT, Inf, 16u)                                                                             \
  KUVI_NORM_LAYOUTS(EXPORT, Inf, 16s)                                                                             \
  KUVI_NORM_LAYOUTS(EXPORT, Inf, 32f)                                                                             \
  KUVI_NORM_LAYOUTS(EXPORT, L1, 8u)                                                                               \
  KUVI_NORM_LAYOUTS(EXPORT, L1, 16u)                                                                              \
  KUVI_NORM_LAYOUTS(EXPORT, L1, 16s)                                                                              \
  KUVI_NORM_LAYOUTS(EXPORT, L1, 32f, hint)                                                                        \
  KUVI_NORM_LAYOUTS(EXPORT, L2, 8u)                                                                               \
  KUVI_NORM_LAYOUTS(EXPORT, L2, 16u)                                                                              \
  KUVI_NORM_LAYOUTS(EXPORT, L2, 16s)                                                                              \
  KUVI_NORM_LAYOUTS(EXPORT, L2, 32f, hint)
