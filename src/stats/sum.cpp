// Sums and means of each channel.
#include "frame/elements.h"
#include "kuvi/stats.h"
#include "stats/integer_totals.h"
#include "stats/ordered_sums.h"

namespace kuvi {
namespace {

template <class T, class L>
void sumChannels(const Source<T, L>& image, Size size, double* sums) {
  std::ranges::copy(foldImage(size, IntegerSums<T, L>(), image).result, sums);
}

// --- Floats. The order of the additions is part of the result.

template <class L>
void sumAccurately(const Source<float, L>& image, Size size, double* sums) {
  const auto row = [&](ptrdiff_t y) {
    return [p = image.row(y)](ptrdiff_t i) -> double { return load<float>(p + i * sizeof(float)); };
  };
  if constexpr (L::channels == 1) *sums = sumColumnFours(size, row);
  else if constexpr (L::channels == 3) std::ranges::copy(sumPixelPairs<3>(size, row), sums);
  else std::ranges::copy(sumInTurn<4>(size, row), sums);
}

// A row's elements in P pixels of lanes.
template <class L, int P>
struct FloatLanes : Unlimited {
  static constexpr int length = L::channels * P;
  static constexpr Rest rest = Rest::zerosBehind;
  Lanes<float, length> lanes{};
  void add(const Lanes<float, length>& group) {
    for (int r = 0; r < length / 4; ++r) lanes[r] += group[r];
  }
  float sum(int c, int pixel) const { return lanes[(pixel * L::channels + c) / 4][(pixel * L::channels + c) % 4]; }
};

// In single precision along a row, in double from row to row.
void sumFast(const Source<float, C3>& image, Size size, double* sums) {
  std::array<double, 3> all{};
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto row = foldImage({size.width, 1}, FloatLanes<C3, 4>(), Source<float, C3>(image.row(y), 0));
    for (int c = 0; c < 3; ++c) all[c] += (row.sum(c, 0) + row.sum(c, 2)) + (row.sum(c, 1) + row.sum(c, 3));
  }
  std::ranges::copy(all, sums);
}

void sumFast(const Source<float, C4>& image, Size size, double* sums) {
  std::array<double, 4> all{};
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto row = foldImage({size.width, 1}, FloatLanes<C4, 2>(), Source<float, C4>(image.row(y), 0));
    for (int c = 0; c < 4; ++c) all[c] += row.sum(c, 0) + row.sum(c, 1);
  }
  std::ranges::copy(all, sums);
}

// Four fours of lanes. Which of them takes an element depends on where the row begins: up to three elements before the
// first multiple of 16 bytes go ahead, and rows at odd addresses use one four for nearly all.
void sumFast(const Source<float>& image, Size size, double* sum) {
  double even = 0, odd = 0;
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const uint8_t* p = image.row(y);
    const uintptr_t address = reinterpret_cast<uintptr_t>(p);
    ptrdiff_t left = size.width;
    f32x4 a{}, b{}, c{}, d{};
    const auto take = [&]<int N>(std::integral_constant<int, N>, f32x4& lanes) {
      lanes += loadFloats<float, N>(p);
      p += N * sizeof(float);
      left -= N;
    };
    constexpr std::integral_constant<int, 1> one;
    constexpr std::integral_constant<int, 2> two;
    constexpr std::integral_constant<int, 4> four;

    if (address % 4 == 0) {
      const ptrdiff_t head = -address % 16 / 4;
      if (head <= left) {
        if (head & 2) take(two, a);
        if (head & 1) take(one, b);
      }
      while (left >= 16) take(four, a), take(four, b), take(four, c), take(four, d);
      if (left >= 8) take(four, a), take(four, b);
      if (left >= 4) take(four, c);
    } else {
      while (left >= 4) take(four, a);
    }
    if (left >= 2) take(two, d);
    if (left >= 1) take(one, c);

    const f32x4 row = (a + b) + (c + d);
    even += row[0] + row[2];
    odd += row[1] + row[3];
  }
  *sum = even + odd;
}

template <class L>
void sumChannels(const Source<float, L>& image, Size size, double* sums, AccuracyHint hint) {
  if (hint == kuvHintAccurate) sumAccurately(image, size, sums);
  else sumFast(image, size, sums);
}

// --- All types.

template <class T, class L, class... Hint>
kuvStatus sum(const T* pSrc, ptrdiff_t srcStep, Size roiSize, double* pSum, Hint... hint) {
  if (kuvStatus error = firstError(pointers(pSrc, pSum), size(roiSize))) return error;
  sumChannels(Source<T, L>(pSrc, srcStep), roiSize, pSum, hint...);
  return kuvStatusOk;
}

// One channel is divided by the number of pixels, several are multiplied by its inverse: the last bits differ.
template <class T, class L, class... Hint>
kuvStatus mean(const T* pSrc, ptrdiff_t srcStep, Size roiSize, double* pMean, Hint... hint) {
  if (kuvStatus error = sum<T, L>(pSrc, srcStep, roiSize, pMean, hint...)) return error;
  const double pixels = static_cast<double>(roiSize.width * roiSize.height);
  for (int c = 0; c < L::channels; ++c) pMean[c] = L::channels == 1 ? pMean[c] / pixels : pMean[c] * (1 / pixels);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The last argument is `hint` for floats and missing for integers.
#define KUVI_SUM(T, LAYOUT, ...)                                                                                  \
  kuvStatus kuviSum_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,                      \
                                      double* pSum __VA_OPT__(, AccuracyHint) __VA_ARGS__) {                      \
    return sum<px_##T, LAYOUT>(pSrc, srcStep, roiSize, pSum __VA_OPT__(, ) __VA_ARGS__);                          \
  }                                                                                                               \
  kuvStatus kuviMean_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,                     \
                                       double* pMean __VA_OPT__(, AccuracyHint) __VA_ARGS__) {                    \
    return mean<px_##T, LAYOUT>(pSrc, srcStep, roiSize, pMean __VA_OPT__(, ) __VA_ARGS__);                        \
  }
#define KUVI_SUMS(T, ...)                                                                                         \
  KUVI_SUM(T, C1, __VA_ARGS__)                                                                                    \
  KUVI_SUM(T, C3, __VA_ARGS__)                                                                                    \
  KUVI_SUM(T, C4, __VA_ARGS__)

KUVI_SUMS(8u)
KUVI_SUMS(16u)
KUVI_SUMS(16s)
KUVI_SUMS(32f, hint)
