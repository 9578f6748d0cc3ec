// The general filter with kernels of integers whose sums are exact; and its borders, which such sums show best.
#include <xmmintrin.h>

#include <algorithm>
#include <cmath>

#include "filter/general.h"
#include "support/rounded.h"

namespace {

using Taps = Kernel<int16_t>;

// The float next to x on the side of zero.
double cutToFloat(double x) {
  // The conversion rounds to nearest and may go away from zero, in which case one step back is
  // taken. 16777219 becomes 16777220 and is cut to 16777218.
  const float nearest = static_cast<float>(x);
  return std::abs(nearest) > std::abs(x) ? std::nextafter(nearest, 0.0f) : nearest;
}

// Tells whether a result comes from the wide code, whose rounding differs from that for narrow
// regions. ruleOf() relies on these limits, and the tests choose their widths on both sides of
// them.
template <class T>
bool mayRoundFast(const Taps& kernel, const Result<T>& at) {
  // The sum of the absolute taps bounds every window sum. For words, 65534 * 32768 = 2147418112
  // still fits 31 bits.
  int64_t weight = 0;
  bool extreme = false;
  for (int tap : kernel.taps) weight += std::abs(tap), extreme |= tap == 32767 || tap == -32768;
  const auto [width, height] = kernel.size;
  if (sizeof(T) == 2) return at.width >= 16 && !extreme && weight <= 65534;
  // The largest weight that passes is 8421504. The product is taken in 64 bits, so it can't wrap
  // itself.
  if (255 * weight > INT32_MAX) return false;
  if (width == 1) return height >= 3 && at.width * at.channels >= 16;
  // A single row qualifies at any width. Other kernels need three columns and a region of 16
  // pixels with one channel, 5 with three and 4 otherwise.
  return height == 1 || (width >= 3 && !extreme && at.width >= (at.channels == 1 ? 16 : at.channels == 3 ? 5 : 4));
}

// The returned rule refers to the kernel and does not copy it, so the kernel must outlive it.
template <class T>
auto ruleOf(const Taps& kernel) {
  return [&kernel](const Result<T>& at) {
    double sum = 0;
    for (int row = 0; row < kernel.size.height; ++row)
      for (int column = 0; column < kernel.size.width; ++column) sum += kernel(row, column) * at.window(row, column);
    // The mask takes off the flag, leaving 1 of 17. The comparison for the fast way uses the full
    // mode instead, so a flagged mode is never fast.
    const int divisor = kernel.divisor, mode = kernel.mode & 3;
    const bool wide = mayRoundFast(kernel, at), fast = wide && kernel.mode < kuvRoundHalfAway;
    const double quotient = sum / divisor;
    const float reciprocal = 1.0f / static_cast<float>(divisor);
    double result;
    // The first case ignores the mode: with a divisor of 4 a sum of 6 gives 2 even toward zero.
    // The sign is tested first because INT32_MIN - 1 would overflow. In the slow cases for bytes
    // the offset can decide a tie: 0.5 with offset 1 is rounded as 1.5, so it counts as 1 and not
    // as 0.
    if (fast && divisor > 0 && (divisor & (divisor - 1)) == 0) result = std::nearbyint(quotient);
    else if (fast && mode == kuvRoundToZero) result = std::trunc(cutToFloat(cutToFloat(sum) * reciprocal));
    else if (fast) result = std::nearbyint(static_cast<float>(sum) * reciprocal);
    else if (sizeof(T) == 2) result = rounded(quotient, mode);
    else if (mode != kuvRoundNearestEven) result = std::floor(quotient + mode * 0.25);
    else result = wide ? std::nearbyint(quotient) : std::nearbyint(quotient + kernel.offset) - kernel.offset;
    using Limits = std::numeric_limits<T>;
    // The offset is added in double and clamped afterwards, so even INT32_MAX can't wrap.
    return static_cast<T>(std::clamp<double>(result + kernel.offset, Limits::min(), Limits::max()));
  };
}

constexpr kuviRoundMode modes[] = {0, 1, 2, 16, 17};

TEST(IntegerKernel, EveryBorderAroundRegionsSmallerAndLargerThanTheKernel) {
  for (kuviSize size : {kuviSize{3, 3}, {2, 2}, {6, 5}, {1, 4}, {4, 1}, {1, 1}}) {
    // Toward zero, the bands and the interior round differently: the cut shows.
    Taps kernel = randomKernel<int16_t>(size, 1, 4);
    // A sum of 96 is 1.5 after the division, which gives 2 the fast way and 1 the slow way.
    kernel.divisor = 64, kernel.mode = kuvRoundToZero;
    for (kuviSize roi : {kuviSize{1, 1}, {2, 9}, {20, 3}, {7, 6}, {17, 7}, {21, 6}})
      for (kuviBorderType border : borderTypes()) {
        // The form changes with the region's width and the upper bits of the border, which spreads
        // the layouts over the cases without running each of them on all.
        const Form<uint8_t> form = forms8u[(roi.width + border / 16) % 3];
        const Tested tested(form.run);
        ASSERT_TRUE(filters(form, kernel, roi, border, ruleOf<uint8_t>(kernel)));
      }
  }
}

TEST(IntegerKernel, BytesInEveryRoundingWithNegativeQuotientsShownByOffsets) {
  struct Case {
    kuviSize size;
    int lowest, highest, divisor, offset;
  };
  // Without an offset, negative quotients would all be clamped to 0 and their rounding would stay
  // hidden. In the last case the quotient is at most 9 * 30000 * 255 / 2^31 = 0.032 in size, so
  // the offset of 7 alone is left.
  const Case cases[] = {{{3, 3}, -2, 3, 1, 100},
                        {{3, 3}, -4, 5, 4, 127},
                        {{3, 3}, -4, 5, -4, 128},
                        {{3, 3}, -4, 5, 6, 77},
                        {{5, 5}, 0, 20, 256, 0},
                        {{5, 2}, 0, 10, 41, -3},
                        {{7, 7}, -90, 100, 1000, 101},
                        {{2, 3}, -9, 10, 2, 129},
                        {{2, 1}, -9, 10, 8, 129},
                        {{9, 1}, -300, 300, 512, 99},
                        {{1, 2}, 0, 9, 4, 1},
                        {{1, 5}, -20, 30, 16, 31},
                        {{4, 4}, -9000, 30000, 1 << 18, 1},
                        {{4, 3}, -9000, 30000, 150001, 40},
                        {{3, 3}, -30000, 30000, INT32_MIN, 7}};
  for (const Case& c : cases)
    for (kuviRoundMode mode : modes) {
      Taps kernel = randomKernel<int16_t>(c.size, c.lowest, c.highest);
      kernel.divisor = c.divisor, kernel.mode = mode, kernel.offset = c.offset;
      for (const Form<uint8_t>& form : forms8u) {
        const Tested tested(form.run);
        // These widths lie on both sides of the limits of 4, 5 and 16 pixels in mayRoundFast().
        for (int width : {3, 4, 5, 6, 15, 16})
          ASSERT_TRUE(filters(form, kernel, {width, 4}, kuvBorderInMem, ruleOf<uint8_t>(kernel)));
        ASSERT_TRUE(filters(form, kernel, {97 / form.channels, 9}, kuvBorderMirror, ruleOf<uint8_t>(kernel)));
      }
    }
}

TEST(IntegerKernel, NothingWrapsAtTheLimitsOfTheLanes) {
  // 128 * 255 = 32640 fits a signed word and 129 * 255 = 32895 does not. The 3 x 2 kernel reaches
  // from -129 * 255 to 128 * 255, a span of 65535, and the extra tap of 1 makes it 65790. With 256
  // taps of 32766 the largest sum is 2138964480, just within 31 bits; the offset that ends in + 9
  // brings its negative back to 9.
  const Taps kernels[] = {{{2, 1}, {64, 64}, 128},  // two products just fit 16 bits
                          {{2, 1}, {64, 65}, 129},
                          {{2, 1}, {-64, -65}, -129},
                          {{2, 1}, {128, -1}, 128},
                          {{3, 2}, {100, -100, 28, 0, -29, 0}, 256, 1, 128},  // all sums just span 16 bits
                          {{3, 2}, {100, -100, 28, 0, -29, 1}, 256, 1, 128},
                          {{3, 2}, {32767, 1, 2, 3, 4, -32768}, 65536, 0, 128},
                          {{16, 16}, std::vector<int16_t>(256, 32766), 1 << 30, 1},
                          {{16, 16}, std::vector<int16_t>(256, 32766), 1, 1, INT32_MAX},
                          {{16, 16}, std::vector<int16_t>(256, -32766), 1, 1, 255 * 256 * 32766 + 9},
                          {{17, 17}, std::vector<int16_t>(289, 32000), 289 * 32000, 0},  // sums beyond 32 bits
                          {{17, 17}, std::vector<int16_t>(289, 32000), 1, 2, INT32_MIN},
                          {{3, 3}, std::vector<int16_t>(9, 1), 1 << 20, 2, 5000}};
  for (const Taps& kernel : kernels)
    for (int darkBelow : {0, 128})
      for (int width : {5, 70})
        ASSERT_TRUE(filters(forms8u[0], kernel, {width, 5}, kuvBorderInMem, ruleOf<uint8_t>(kernel),
                            std::function<uint8_t(uint8_t)>([=](uint8_t v) { return v < darkBelow ? 0 : 255; })));
}

TEST(IntegerKernel, SignedWordsInEveryRounding) {
  // The first kernel weighs 65534 and may be fast, the second weighs 65535 and may not. The last
  // two have taps at the ends of the range, which rule it out whatever the weight.
  std::vector<Taps> kernels = {{{3, 2}, {-32767, 0, 0, 0, -32767, 0}, 1 << 20},
                               {{3, 2}, {-32767, 0, 0, 1, -32767, 0}, 1 << 17},
                               {{3, 2}, {32767, 0, 0, 1, 2, 0}, 1 << 15},
                               {{3, 2}, std::vector<int16_t>(6, -32768), 200000}};
  for (int divisor : {1, 2, 25, -6, 1 << 14})
    for (int highest : {3, 40, 4000}) {
      kernels.push_back(randomKernel<int16_t>({highest == 3 ? 3 : 5, 3}, -highest, highest));
      kernels.back().divisor = divisor;
    }
  for (Taps& kernel : kernels)
    for (kuviRoundMode mode : modes) {
      kernel.mode = mode;
      for (int width : {15, 16}) ASSERT_TRUE(filters(forms16s[0], kernel, {width, 9}, 0xF0, ruleOf<int16_t>(kernel)));
      ASSERT_TRUE(filters(forms16s[0], kernel, {75, 8}, kuvBorderConstant, ruleOf<int16_t>(kernel)));
    }
}

TEST(IntegerKernel, TheOnePairOfProductsThatPasses31Bits) {
  // Two products of -32768 by itself make 2^31, one more than a signed 32-bit lane holds. Divided
  // by 2^17 that is 16384; a wrapped sum would give -16384.
  const Taps kernel{{3, 2}, {-32768, -32768, 0, 0, 0, 0}, 1 << 17};
  const std::function<int16_t(int16_t)> lowest = [](int16_t) { return INT16_MIN; };
  EXPECT_TRUE(filters(forms16s[0], kernel, {20, 2}, kuvBorderInMem, [](auto&&) { return 16384; }, lowest));
}

TEST(IntegerKernel, TheFastWayIsOneShortOfAWholeQuotientAndLeavesTheControlWordAlone) {
  // 175 / 25 is exactly 7, but the float next to 1 / 25 lies just below it. Their product, cut to
  // a float, stays under 7 and becomes 6. A width of 15 is too narrow for the fast way and gives
  // 7.
  Taps kernel{{3, 2}, {1, 0, 0, 0, 0, 0}, 25, kuvRoundToZero};
  const std::function<int16_t(int16_t)> flat = [](int16_t) { return 175; };
  // The low six bits are flags that ordinary arithmetic may set, so they are left out. What
  // remains includes the rounding mode, which must be as before.
  const unsigned before = _mm_getcsr() & ~0x3Fu;
  EXPECT_TRUE(filters(forms16s[0], kernel, {16, 2}, kuvBorderInMem, [](auto&&) { return 6; }, flat));
  EXPECT_TRUE(filters(forms16s[0], kernel, {15, 2}, kuvBorderInMem, [](auto&&) { return 7; }, flat));
  EXPECT_EQ(_mm_getcsr() & ~0x3Fu, before);
}

TEST(IntegerKernel, BandsOfATallRegion) {
  // With 7 columns in a region 9 wide, just 3 columns have windows that lie wholly inside. The
  // bands at the sides are much of the work, over 250 rows.
  Taps kernel = randomKernel<int16_t>({7, 3}, 0, 9);
  kernel.divisor = 90;
  for (const Form<uint8_t>& form : forms8u)
    EXPECT_TRUE(filters(form, kernel, {9, 250}, kuvBorderReplicate, ruleOf<uint8_t>(kernel)));
}

}  // namespace
