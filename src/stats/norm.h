// What the norms share. They measure magnitudes: of one image's elements, or of the differences between two images. A
// norm is a type that says how magnitudes meet: Inf takes the largest, L1 their sum, L2 the root of the sum of their
// squares.
#pragma once

#include <cmath>

#include "frame/elements.h"
#include "stats/extrema.h"
#include "stats/integer_totals.h"
#include "stats/ordered_sums.h"

namespace kuvi {

// --- Magnitudes. That of -32768 needs all 16 bits: those of 16-bit elements are unsigned.

inline u8x16 magnitude(u8x16 a) { return a; }
inline u16x8 magnitude(u16x8 a) { return a; }
inline u16x8 magnitude(i16x8 a) { return (u16x8)_mm_abs_epi16((__m128i)a); }

template <class V, int K, class... W>
auto magnitude(const Wide<V, K>& a, const W&... b) {
  return eachRegister([](auto... x) { return magnitude(x...); }, a, b...);
}

// What a call measures: M = 1 the magnitudes of its image or difference, M = 2 those of the second image as well.
template <int M, class V, class... W>
auto magnitudes(const V& first, const W&... second) {
  if constexpr (M == 2) return std::array{magnitude(first, second...), magnitude(second...)};
  else return std::array{magnitude(first, second...)};
}

// M numbers for each channel.
template <int M, class L>
using Measures = std::array<std::array<double, L::channels>, M>;

// --- The norms. Total is for integers. Floats have running values: `next` brings magnitudes to them, `join` makes
// one of two. `term` is what a float, or a difference of two, adds to an accurate sum.

struct Inf {
  template <class T, class L> using Total = Extreme<Largest, T, L, IntegerTotal<T, L>::registers>;
  static f32x4 next(f32x4 running, f32x4 x) { return max(running, x); }
  static float join(float a, float b) { return a > b ? a : b; }
};

struct L1 {
  template <class T, class L> using Total = IntegerSums<T, L>;
  static f32x4 next(f32x4 running, f32x4 x) { return running + x; }
  static float join(float a, float b) { return a + b; }
  static double term(float a) { return std::fabs(a); }
  static double term(float a, float b) { return std::fabs(a - b); }
};

struct L2 {
  template <class T, class L> using Total = IntegerProducts<T, L>;
  static f32x4 next(f32x4 running, f32x4 x) { return running + x * x; }
  static float join(float a, float b) { return a + b; }
  static double term(double a) { return a * a; }
  static double term(double a, double b) { return (a - b) * (a - b); }
};

// --- Measuring. Of an L2 these are the sums of squares.

// Adds up measurePart(size, images...) over the parts of large images, none of which is larger than `most`.
template <int M, class MeasurePart, class T, class L, class... Second>
Measures<M, L> sumOfParts(Size most, MeasurePart measurePart, Size size, const Source<T, L>& image,
                          const Second&... second) {
  Measures<M, L> sums{};
  for (ptrdiff_t y = 0; y < size.height; y += most.height)
    for (ptrdiff_t x = 0; x < size.width; x += most.width) {
      const auto from = [=](const auto& all) {
        return Source<T, L>(all.row(y) + L::elements(x) * sizeof(T), all.step);
      };
      const Size part(std::min(most.width, size.width - x), std::min(most.height, size.height - y));
      const Measures<M, L> some = measurePart(part, from(image), from(second)...);
      for (int m = 0; m < M; ++m)
        for (int c = 0; c < L::channels; ++c) sums[m][c] += some[m][c];
    }
  return sums;
}

template <class Total, int M, int Images>
struct OfMagnitudes {
  static constexpr int length = Total::length;
  static constexpr Rest rest = Total::rest;
  static constexpr ptrdiff_t capacity = Total::capacity;
  // The distance between two images is short, too, if it is the only measure.
  static constexpr bool light = isLightTotal<Total> || Images > M;

  Total totals[M];

  template <class... Group>
  void add(const Group&... images) {
    const auto measured = magnitudes<M>(images...);
    if constexpr (requires { totals[0].addDistances(images...); }) totals[0].addDistances(images...);
    else totals[0].add(measured[0]);
    if constexpr (M == 2) totals[1].add(measured[1]);
  }
  void flush() {
    for (Total& total : totals) total.flush();
  }
};

template <class Norm, int M = 1, class L, class T, class... Second>
Measures<M, L> measure(Size size, const Source<T, L>& image, const Second&... second) {
  using Total = typename Norm::template Total<std::make_unsigned_t<T>, L>;
  const auto measured = foldImage(size, OfMagnitudes<Total, M, 1 + sizeof...(second)>(), image, second...);
  Measures<M, L> result;
  for (int m = 0; m < M; ++m) std::ranges::copy(measured.totals[m].result, result[m].begin());
  return result;
}

template <class T, class L>
bool isAligned(const Source<T, L>& image) {
  return (reinterpret_cast<uintptr_t>(image.data) | image.step) % 16 == 0;
}

// Floats in single precision. A channel has four running values, which take its pixels in turn and go through the
// whole region; with four channels there is one for each. Of the pixels behind a row's last four, a pair goes to the
// first two values and a single one to the first. Meanwhile the others of their registers take zeros, which make an
// Inf forget a NaN; only a single element leaves them alone.
template <class Norm, int M, class L, class... Second>
Measures<M, L> measureAtOnce(Size size, const Source<float, L>& image, const Second&... second) {
  constexpr int C = L::channels;
  constexpr std::integral_constant<int, 1> one;
  constexpr std::integral_constant<int, 2> two;
  constexpr std::integral_constant<int, 3> three;
  constexpr std::integral_constant<int, 4> four;
  f32x4 running[M][C == 3 ? 3 : 1] = {};
  // Differences of three channels go by pairs alone unless both images lie at multiples of 16 bytes.
  const bool byFours = sizeof...(second) == 0 || (isAligned(image) && ... && isAligned(second));

  const auto walkRow = [&](const auto*... row) {
    // `count` elements from i on go to the first lanes of register r.
    const auto take = [&](auto count, ptrdiff_t i, int r) {
      const auto measured = magnitudes<M>(loadFloats<float, count>(row + i * sizeof(float))...);
      for (int m = 0; m < M; ++m) {
        const f32x4 old = running[m][r], next = Norm::next(old, measured[m]);
        running[m][r] = count == 1 ? f32x4{next[0], old[1], old[2], old[3]} : next;
      }
    };
    const ptrdiff_t n = L::elements(size.width);
    ptrdiff_t i = 0;
    if constexpr (C == 3) {
      if (byFours)
#pragma GCC unroll 2
        for (; i + 12 <= n; i += 12) take(four, i, 0), take(four, i + 4, 1), take(four, i + 8, 2);
      for (; i + 6 <= n; i += 6) take(four, i, 0), take(two, i + 4, 1);
      if (i < n) take(three, i, 0);
    } else {
      for (; i + 4 <= n; i += 4) take(four, i, 0);
      if (n % 4 >= 2) take(two, i, 0);
      if (n % 2 == 1) take(one, n - 1, 0);
    }
  };
  for (ptrdiff_t y = 0; y < size.height; ++y) walkRow(image.row(y), second.row(y)...);

  Measures<M, L> result;
  for (int m = 0; m < M; ++m)
    for (int c = 0; c < C; ++c) {
      const auto value = [&](int pixel) { return running[m][(pixel * C + c) / 4][(pixel * C + c) % 4]; };
      const auto join = [&](int a, int b) { return Norm::join(value(a), value(b)); };
      if constexpr (C == 4) result[m][c] = value(0);
      else if constexpr (C == 1 && !std::is_same_v<Norm, Inf>) result[m][c] = Norm::join(join(0, 1), join(2, 3));
      else result[m][c] = Norm::join(join(0, 2), c == 0 ? join(1, 3) : join(3, 1));
    }
  return result;
}

// Sums in single precision lose what is added to them when they are large, so large images are measured in parts.
template <class Norm, int M = 1, class L, class... Second>
Measures<M, L> measure(Size size, const Source<float, L>& image, const Second&... second) {
  const auto atOnce = [](Size part, const auto&... images) { return measureAtOnce<Norm, M>(part, images...); };
  if constexpr (std::is_same_v<Norm, Inf>) return atOnce(size, image, second...);
  constexpr ptrdiff_t mostElements = 1 << 18;
  const ptrdiff_t width = std::min(size.width, mostElements / L::channels);
  const ptrdiff_t height = std::max<ptrdiff_t>(mostElements / L::elements(width), 1);
  return sumOfParts<M>({width, height}, atOnce, size, image, second...);
}

// Floats in double precision: their terms, for the sums in ordered_sums.h.
template <class Norm, class... Image>
auto termsOf(const Image&... images) {
  return [=](ptrdiff_t y) {
    return [... row = images.row(y)](ptrdiff_t i) { return Norm::term(load<float>(row + i * sizeof(float))...); };
  };
}

// One channel is summed in fours or pairs of columns, but squares of differences come in turn.
template <class Norm, class L, class... Second>
Measures<1, L> measureAccurately(Size size, const Source<float, L>& image, const Second&... second) {
  constexpr bool isL1 = std::is_same_v<Norm, L1>, isDifference = sizeof...(second) > 0;
  const auto terms = termsOf<Norm>(image, second...);
  if constexpr (L::channels > 1 || (isDifference && !isL1)) return {sumInTurn<L::channels>(size, terms)};
  else if constexpr (isDifference || !isL1) return {{{sumColumnPairs(size, terms)}}};
  else return {{{sumColumnFours(size, terms)}}};
}

// --- Norms, ready for the caller.

template <class Norm, size_t M, size_t C>
std::array<std::array<double, C>, M> finished(std::array<std::array<double, C>, M> measures) {
  if constexpr (std::is_same_v<Norm, L2>)
    for (auto& channels : measures)
      for (double& x : channels) x = std::sqrt(x);
  return measures;
}

// The norm of an image, or of the difference of two.
template <class Norm, int M = 1, class T, class L, class... Second>
Measures<M, L> norm(AccuracyHint hint, Size size, const Source<T, L>& image, const Second&... second) {
  if constexpr (std::is_same_v<T, float> && !std::is_same_v<Norm, Inf>)
    if (hint == kuvHintAccurate) return finished<Norm>(measureAccurately<Norm>(size, image, second...));

  // An L2 of bytes is taken in strips of 32768 columns: the roots of the strips are squared and summed, which can
  // differ from the root of the whole in the last bit.
  constexpr ptrdiff_t strip = 32768;
  if constexpr (std::is_same_v<T, uint8_t> && std::is_same_v<Norm, L2>)
    if (size.width > strip) {
      const auto squaredRoots = [hint](Size part, const auto&... images) {
        Measures<M, L> roots = norm<Norm, M>(hint, part, images...);
        for (auto& channels : roots)
          for (double& x : channels) x *= x;
        return roots;
      };
      return finished<Norm>(sumOfParts<M>({strip, size.height}, squaredRoots, size, image, second...));
    }

  return finished<Norm>(measure<Norm, M>(size, image, second...));
}

// 16-bit unsigned images look at the steps before the size.
template <class T>
kuvStatus checkNorm(kuvStatus pointers, kuvStatus steps, Size roiSize) {
  if (std::is_same_v<T, uint16_t>) return firstError(pointers, steps, size(roiSize));
  return firstError(pointers, size(roiSize), steps);
}

}  // namespace kuvi

// Calls EXPORT(NORM, T, LAYOUT) for every norm; the last argument is `hint` where there is one, and missing elsewhere.
#define KUVI_NORM_LAYOUTS(EXPORT, NORM, T, ...)                                                                   \
  EXPORT(NORM, T, C1, __VA_ARGS__)                                                                                \
  EXPORT(NORM, T, C3, __VA_ARGS__)                                                                                \
  EXPORT(NORM, T, C4, __VA_ARGS__)
#define KUVI_NORM_TYPES(EXPORT, NORM, ...)                                                                        \
  KUVI_NORM_LAYOUTS(EXPORT, NORM, 8u)                                                                             \
  KUVI_NORM_LAYOUTS(EXPORT, NORM, 16u)                                                                            \
  KUVI_NORM_LAYOUTS(EXPORT, NORM, 16s)                                                                            \
  KUVI_NORM_LAYOUTS(EXPORT, NORM, 32f, __VA_ARGS__)
#define KUVI_NORMS(EXPORT)                                                                                        \
  KUVI_NORM_TYPES(EXPORT, Inf)                                                                                    \
  KUVI_NORM_TYPES(EXPORT, L1, hint)                                                                               \
  KUVI_NORM_TYPES(EXPORT, L2, hint)
