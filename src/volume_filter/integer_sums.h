// The convolution with integer taps: exact sums, and the four ways in which a divisor is applied to them.
#pragma once

#include <cmath>

#include "filter/integer_sums.h"
#include "frame/to_integer.h"
#include "volume_filter/rows.h"
#include "volume_filter/windows.h"

namespace kuvi::volume_filter {

using filter::TapRange;

// --- Sums to results, ties to even, saturated.

struct Scaling {
  enum Way { floatProduct, floatQuotient, doubleProduct, doubleQuotient } way;
  double operand;

  // The true quotient, rounded once. One that is no tie lies at least 1 / (2 * divisor) from a tie, and floats tell
  // that for small sums. Odd divisors give no ties, so for sums half as large their rounded reciprocal will do.
  static Scaling exact(double divisor, double largestSum) {
    const bool floatsSuffice = largestSum < 0x1p22;
    int exponent;
    const bool powerOfTwo = std::abs(std::frexp(divisor, &exponent)) == 0.5;
    if (powerOfTwo) return {floatsSuffice ? floatProduct : doubleProduct, 1 / divisor};
    if (std::fmod(divisor, 2) != 0 && largestSum < 0x1p21) return {floatProduct, 1 / divisor};
    return {floatsSuffice ? floatQuotient : doubleQuotient, divisor};
  }

  template <class T, class Sums>
  auto apply(const Sums& sums) const {
    const Round<T, Rounding::nearestEven, Nan::lowest> round;
    const float single = static_cast<float>(operand);
    switch (way) {
      case floatProduct: return round(floats(sums) * single);
      case floatQuotient: return round(floats(sums) / single);
      case doubleProduct: return round(doubles(sums) * operand);
      default: return round(doubles(sums) / operand);
    }
  }
};

// --- The row kernel.

template <class T, class Sums>
struct IntegerConvolution {
  Sums sums;
  Scaling scaling;

  [[gnu::flatten, gnu::noinline]] void operator()(const Windows& windows, ptrdiff_t count, uint8_t* dst) const {
    const auto finish = [scaling = scaling](const auto& block) { return scaling.template apply<T>(block); };
    if constexpr (Sums::longBlock > 1) {
      if (count >= shortBlock)
        return inBlocks<T, Sums::longBlock>(windows, count, dst,
                                            [&, own = sums]<int N>(const Windows& w, ptrdiff_t at) {
          return finish(own.template block<N>(w, at));
        });
      if (inOneBlock<T>(windows, count, dst, *this)) return;
    }
    // A sum that a double can't hold exactly saturates with every divisor.
    sumBySum<T>(count, dst, [&](ptrdiff_t at) { return static_cast<double>(sums.one(windows, at)); }, finish);
  }
};

// Calls use(row kernel), with the fastest sums that serve the taps.
template <class T, class Taps>
void withIntegerConvolution(Taps taps, const TapRange& range, ptrdiff_t kernelWidth, Scaling scaling, auto use) {
  using namespace filter;
  const auto with = [&]<class Sums>(Sums sums) { use(IntegerConvolution<T, Sums>{sums, scaling}); };
  if (WordSums<T, int32_t, Taps>::serve(range)) return withSumsIn32Bits<T>(taps, range, kernelWidth, 1, with);
  if constexpr (sizeof(T) == 2)
    if (WordSums<T, double, Taps>::serve(range)) return with(WordSums<T, double, Taps>(taps, range));
  with(LongSums<T, Taps>{taps});
}

}  // namespace kuvi::volume_filter
