// Quotients, their roundings, and division by zero.
#include <cfenv>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Compares divisions of images by images and by constants with quotients worked out here. quotient
// is the exact model in whole numbers, fixedPoint the coarser one that some 16u exports are held
// to, and byConstant chooses between these and a float reciprocal. checkImages and checkConstants
// sweep factors and widths over dividends near the borders of rounding or range. The divisor is
// the first operand and the dividend the second, which the in-place forms overwrite. Tests that
// change the processor's rounding mode set it back before they compare quotients.
constexpr int64_t clamp(int64_t low, int64_t x, int64_t high) { return x < low ? low : x > high ? high : x; }

// dividend / divisor * 2^-scaleFactor in whole numbers, with the remainder deciding.
template <class T>
T quotient(int64_t dividend, int64_t divisor, int scaleFactor, int roundMode = kuvRoundNearestEven) {
  using Limits = std::numeric_limits<T>;
  // Division by zero saturates by the sign of the dividend, and 0 / 0 is 0.
  if (divisor == 0) return dividend == 0 ? 0 : dividend > 0 ? Limits::max() : Limits::min();
  // Past 40 either way the result no longer changes: 65535 / 2^40 rounds to 0, and the least
  // nonzero quotient, 1 / 65535, times 2^40 is far above 65535. The bound also keeps the shifts
  // below within 64 bits, as 65535 * 2^40 is less than 2^56.
  const int64_t s = clamp(-40, scaleFactor, 40);
  const int64_t n = std::abs(dividend) << (s < 0 ? -s : 0), d = std::abs(divisor) << (s > 0 ? s : 0);
  int64_t q = n / d;
  // Twice the remainder against d tells the side of the half without a fraction. 7 / 2 gives q = 3
  // and twice = d = 2; 3 is odd, so it becomes 4. 5 / 2 stays 2 to nearest even and becomes 3 with
  // halves away. kuvRoundToZero keeps the cut q.
  const int64_t twice = n % d * 2;
  if (roundMode == kuvRoundNearestEven) q += twice > d || (twice == d && q % 2 == 1);
  if (roundMode == kuvRoundHalfAway) q += twice >= d;
  // The sign comes back only here, after rounding by magnitude, so -5 / 2 mirrors 5 / 2.
  return static_cast<T>(clamp(Limits::min(), (dividend < 0) == (divisor < 0) ? q : -q, Limits::max()));
}

// The same for 16u after a cut to 16 binary places.
uint16_t fixedPoint(uint64_t dividend, uint64_t divisor, int scaleFactor) {
  // This stands before the test for a zero divisor, so from factor 17 on even 1 / 0 is 0. The
  // largest quotient, 65535 / 2^17, is below a half there.
  if (scaleFactor > 16) return 0;
  // At -32 the least nonzero quotient is 2^32 / 65535, already above 65535, so a nonzero dividend
  // gives the maximum. At -31 the dividend is shifted by 47, which still fits 64 bits.
  if (divisor == 0 || scaleFactor < -31) return dividend ? 65535 : 0;
  // What lies below 2^-16 is dropped before the rounding, so a quotient just above a half can pass
  // for a half: 20001 / 40001 gives v = 0x8000 and then 0, while quotient gives 1.
  const uint64_t v = (dividend << (16 - std::min(scaleFactor, 0))) / (divisor << std::max(scaleFactor, 0));
  // Adding 0x7FFF, and 1 more when the whole part is odd, takes halves to even: 2.5 is 0x28000 and
  // gives 2, 3.5 is 0x38000 and gives 4.
  return static_cast<uint16_t>(std::min<uint64_t>((v + 0x7FFF + (v >> 16 & 1)) >> 16, 65535));
}

// The borders of the two models are among these: 16 and 17, -31 and -32 for fixedPoint, and 41
// past the clamp of quotient. The extremes of int32_t show up a factor that is negated or shifted
// by without a bound.
constexpr int factors[] = {0,  1,  2,  7,   8,   9,   15,  16,  17,        41,       -1,
                           -4, -5, -6, -15, -16, -30, -31, -32, INT32_MIN, INT32_MAX};

// Dividends at halves and whole quotients, and next to them: there a rounding goes wrong first.
template <class T>
void setDividends(const TestImage<T>& divisors, TestImage<T>& dividends, int scaleFactor) {
  for (int y = 0; y < dividends.height; ++y)
    for (int k = 0; k < dividends.width * dividends.channels; k += 2) {
      // Half a byte value times the divisor and the scale has a quotient that is whole or a half.
      // Byte 5, divisor 6 and factor 0 give 15, and 15 / 6 is 2.5; the steps of -1, 0 and 1 below
      // make that 14, 15 or 16. The odd elements keep the values of the image.
      const double half = testValue<uint8_t>(k + y) / 2.0 * divisors.old(k, y) * std::ldexp(1, scaleFactor);
      // Large, infinite and NaN products fail this comparison, and the element keeps its value.
      // With INT32_MAX the power of two is already infinite.
      if (std::abs(half) < 32000) dividends.set(k, y, static_cast<T>(half + k / 2 % 3 - 1));
    }
  // Expected results are computed from old(), so the new dividends have to be recorded there.
  dividends.remember();
}

template <class T>
bool hasZero(const TestImage<T>& image, int written) {
  // Channels that are not written are passed over: a zero in the alpha of an AC4 image divides
  // nothing.
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k)
      if (k % image.channels < written && image.get(k, y) == 0) return true;
  return false;
}

// call and inPlace take the images, the size and a scale factor; expected the dividend, the divisor and the factor.
template <class T, class Call, class InPlace, class Expected>
void checkImages(int channels, int written, Call call, InPlace inPlace, Expected expected) {
  for (int scaleFactor : factors)
    for (int width : testWidths) {
      const TestImage<T> a(width, 3, channels, 3, 1);
      TestImage<T> b(width, 3, channels, 1, 2), dst(width, 3, channels, 5, 3), both(width, 3, channels, 1, 2);
      setDividends(a, b, scaleFactor);
      // `both` has to start equal to `b`, because the quotients expected of the two calls are
      // computed from `b`.
      setDividends(a, both, scaleFactor);
      // 1 / 0 is 0 only where no divisor is looked at.
      const bool warns = hasZero(a, written) && expected(1, 0, scaleFactor);
      const kuvStatus status = warns ? kuvStatusZeroDivisorWarning : kuvStatusOk;
      const auto result = [&](const auto& to) {
        return [&](int k, int y) {
          return k % channels < written ? expected(b.old(k, y), a.old(k, y), scaleFactor) : to.old(k, y);
        };
      };
      ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 3}, scaleFactor), status);
      ASSERT_TRUE(dst.holds(result(dst))) << "factor " << scaleFactor;
      ASSERT_EQ(inPlace(a.data(), a.step(), both.data(), both.step(), {width, 3}, scaleFactor), status);
      ASSERT_TRUE(both.holds(result(both))) << "in place, factor " << scaleFactor;
    }
}

}  // namespace

// clang-format off
TEST(Divide, Images) {
#define IMAGES(T, FORM, C, W, EXPECTED, L) {                                         \
  const Tested tested(kuviDiv_##FORM##RSfs##L);                                      \
  checkImages<T>(C, W, kuviDiv_##FORM##RSfs##L, kuviDiv_##FORM##IRSfs##L, EXPECTED); \
}
// The commas of this lambda stand inside parentheses, so it passes through the macros as one
// argument.
#define EXACT(T) [](T dividend, T divisor, int scaleFactor) { return quotient<T>(dividend, divisor, scaleFactor); }
// ALPHA is the model for AC4 alone. It lets 16u use fixedPoint there and the exact quotient in its
// other layouts.
#define LAYOUTS(T, NAME, ALPHA, L) IMAGES(T, NAME##_C1, 1, 1, EXACT(T), L) IMAGES(T, NAME##_C3, 3, 3, EXACT(T), L) \
  IMAGES(T, NAME##_C4, 4, 4, EXACT(T), L) IMAGES(T, NAME##_AC4, 4, 3, ALPHA, L)
#define TYPES(L) LAYOUTS(uint8_t, 8u, EXACT(uint8_t), L) LAYOUTS(uint16_t, 16u, fixedPoint, L) \
  LAYOUTS(int16_t, 16s, EXACT(int16_t), L)
  TYPES()
  TYPES(_L)
}

TEST(Divide, RoundingModes) {
  for (int mode : {kuvRoundToZero, kuvRoundNearestEven, kuvRoundHalfAway}) {
// The lambdas add the mode, which checkImages knows nothing of. With a mode, 16u in AC4 is held to
// the exact quotient too, unlike in the test above.
#define ROUNDED(T, FORM, C, W) {                                                                                  \
  const Tested tested(kuviDiv_Round_##FORM##RSfs);                                                                \
  checkImages<T>(C, W, [=](const T* a, int aStep, const T* b, int bStep, T* to, int step, kuviSize size, int s) { \
    return kuviDiv_Round_##FORM##RSfs(a, aStep, b, bStep, to, step, size, mode, s);                               \
  }, [=](const T* a, int aStep, T* b, int bStep, kuviSize size, int s) {                                          \
    return kuviDiv_Round_##FORM##IRSfs(a, aStep, b, bStep, size, mode, s);                                        \
  }, [=](T dividend, T divisor, int s) { return quotient<T>(dividend, divisor, s, mode); });                      \
}
#define ROUNDED_LAYOUTS(T, NAME) \
  ROUNDED(T, NAME##_C1, 1, 1) ROUNDED(T, NAME##_C3, 3, 3) ROUNDED(T, NAME##_C4, 4, 4) ROUNDED(T, NAME##_AC4, 4, 3)
    ROUNDED_LAYOUTS(uint8_t, 8u)
    ROUNDED_LAYOUTS(uint16_t, 16u)
    ROUNDED_LAYOUTS(int16_t, 16s)
  }
}
// clang-format on

// Quotients that are closer to a half than a float can tell.
TEST(Divide, NextToHalves) {
  // 61203 * 2^9 / 1630 is about 19224.5006. Floats of that size are 2^-9 apart, so in single
  // precision it becomes 19224.5 and would go to the even 19224. The remainder, 816, is more than
  // half of 1630, so 19225 is right.
  const uint16_t divisors[] = {1630, 1413}, dividends[] = {61203, 23774};
  uint16_t result[2];
  ASSERT_EQ(kuviDiv_16u_C1RSfs(divisors, 4, dividends, 4, result, 4, {2, 1}, -9), 0);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(result[i], quotient<uint16_t>(dividends[i], divisors[i], -9)) << i;
}

// The mode of the call counts, not the processor's, which is the caller's own.
TEST(Divide, RoundingModeOfTheProcessor) {
  // The first pair decides: 5 / 2 is 2.5, which the mode of the call takes to 2 and upward
  // rounding would take to 3.
  const int16_t divisors[] = {2, 2, -2, -3}, dividends[] = {5, -5, 4, 10};
  int16_t result[4];
  std::fesetround(FE_UPWARD);
  // EXPECT rather than ASSERT, so that a failure still reaches the line that sets the mode back.
  // Later tests would otherwise run with upward rounding.
  EXPECT_EQ(kuviDiv_Round_16s_C4RSfs(divisors, 8, dividends, 8, result, 8, {1, 1}, kuvRoundNearestEven, 0), 0);
  EXPECT_EQ(std::fegetround(), FE_UPWARD);
  std::fesetround(FE_TONEAREST);
  for (int i = 0; i < 4; ++i) EXPECT_EQ(result[i], quotient<int16_t>(dividends[i], divisors[i], 0)) << i;
}

// Without a mode of its own a division rounds as the processor does; whole quotients stay what they are.
TEST(Divide, WholeQuotientsInEveryDirection) {
  const int16_t divisors[] = {3, -3, -3, 3}, dividends[] = {6, -6, 6, -6};
  for (int direction : {FE_UPWARD, FE_DOWNWARD, FE_TOWARDZERO})
    for (int scaleFactor : {0, -8}) {
      int16_t result[4];
      std::fesetround(direction);
      // 6 / 3 by way of an inexact third could land just beside 2, and a directed mode would carry
      // it to 1 or 3. With factor -8 the result is 2 * 256 = 512.
      EXPECT_EQ(kuviDiv_16s_C1RSfs(divisors, 8, dividends, 8, result, 8, {4, 1}, scaleFactor), 0);
      std::fesetround(FE_TONEAREST);
      for (int i = 0; i < 4; ++i) EXPECT_EQ(result[i], dividends[i] / divisors[i] * (1 << -scaleFactor)) << i;
    }
}

TEST(Divide, Floats) {
  const auto check = [](int channels, int written, auto call, auto inPlace) {
    const Tested tested(call);
    for (int width : testWidths) {
      TestImage<float> a(width, 2, channels, 4, 1), b(width, 2, channels, 0, 2);
      // 2^127 / 2^127 is 1, but the reciprocal, 2^-127, is below the smallest normal float,
      // 2^-126. Multiplying by it would give 0 wherever such numbers are flushed to zero.
      b.set(0, 0, 0x1p127f);
      a.set(0, 0, 0x1p127f);
      // `b` is overwritten by the in-place call, so its new element has to be in old(). `a` is not
      // written again and is read with get().
      b.remember();
      TestImage<float> dst(width, 2, channels, 5, 3);
      const auto expected = [&](int k, int y) {
        return k % channels < written ? b.old(k, y) / a.get(k, y) : dst.old(k, y);
      };
      ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}), 0);
      ASSERT_TRUE(dst.holds(expected));
      ASSERT_EQ(inPlace(a.data(), a.step(), b.data(), b.step(), {width, 2}), 0);
      // The output of the first call, checked above, serves as the expected result in place.
      ASSERT_TRUE(b.holds([&](int k, int y) { return k % channels < written ? dst.get(k, y) : b.old(k, y); }));
    }
  };
#define FLOATS(L)                                         \
  check(1, 1, kuviDiv_32f_C1R##L, kuviDiv_32f_C1IR##L);   \
  check(3, 3, kuviDiv_32f_C3R##L, kuviDiv_32f_C3IR##L);   \
  check(4, 4, kuviDiv_32f_C4R##L, kuviDiv_32f_C4IR##L);   \
  check(4, 3, kuviDiv_32f_AC4R##L, kuviDiv_32f_AC4IR##L);
  FLOATS()
  FLOATS(_L)
}

TEST(Divide, FloatsByZero) {
  const float zero = 0, infinity = INFINITY;
  const float a[] = {zero, zero, -zero, zero, -zero, zero, zero, 3};
  const float b[] = {1, -1, 1, 0, -zero, NAN, -infinity, 6};
  // The sign of a zero divisor has no effect: 1 / -0 is +infinity here, where IEEE 754 has
  // -infinity. 0 / 0 and NaN / 0 give one fixed NaN. The last pair, 6 / 3, is an ordinary 2.
  const uint32_t expected[] = {0x7F800000, 0xFF800000, 0x7F800000, 0x7FBFFFFF,
                               0x7FBFFFFF, 0x7FBFFFFF, 0xFF800000, 0x40000000};
  // Results are compared as bits, since a NaN is not equal even to itself.
  uint32_t result[8];
  // The flags are cleared so that one found set afterwards comes from the call, which must handle
  // zeros without raising them.
  std::feclearexcept(FE_ALL_EXCEPT);
  EXPECT_EQ(kuviDiv_32f_C1R(a, 32, b, 32, reinterpret_cast<float*>(result), 32, {8, 1}), kuvStatusZeroDivisorWarning);
  EXPECT_FALSE(std::fetestexcept(FE_INVALID | FE_DIVBYZERO));
  for (int i = 0; i < 8; ++i) EXPECT_EQ(result[i], expected[i]) << i;

  // A zero in the alpha channel is nobody's divisor.
  const float pixel[] = {1, 2, 3, 0};
  float image[] = {1, 2, 3, 4};
  EXPECT_EQ(kuviDiv_32f_AC4IR(pixel, 16, image, 16, {1, 1}), kuvStatusOk);
  EXPECT_EQ(image[3], 4);
}

namespace {

// An element divided by its channel's constant, as each type and layout has it.
template <class T, int C, int W>
T byConstant(T x, const T* value, int channel, int scaleFactor) {
  // One channel of int16_t goes through a float reciprocal that includes the scale, so its
  // rounding error is part of the expected result. The product is brought into range before the
  // cast.
  if (std::is_same_v<T, int16_t> && C == 1) {
    const float reciprocal = std::ldexp(1.0f, -clamp(-40, scaleFactor, 40)) / value[0];
    return static_cast<T>(std::max(-32768.0f, std::min(32767.0f, std::nearbyint(x * reciprocal))));
  }
  // For 16u in C4, {61, 61, 61, 61} leads to the exact quotient and {7, 14, 28, 3} to fixedPoint.
  // AC4 takes fixedPoint whatever its constants are.
  const bool same = std::count(value, value + C, value[0]) == C;
  if (std::is_same_v<T, uint16_t> && (W < C || !same)) return fixedPoint(x, value[channel], scaleFactor);
  return quotient<T>(x, value[channel], scaleFactor);
}

template <class T, int C, int W, class Call, class InPlace>
void checkConstants(Call call, InPlace inPlace) {
  const Tested tested(call);
  // None of these is 0 in the three types, so the calls must return 0. T(65535) is 255, 65535 or
  // -1, and T(40001) is 65, 40001 or -25535.
  const T constants[][4] = {
      {7, 14, 28, 3}, {61, 61, 61, 61}, {1, 1, 1, 1}, {T(65535), 1, 2, T(40001)}, {T(-3), T(-3), T(-3), T(-3)}};
  for (const T(&value)[4] : constants)
    for (int scaleFactor : factors)
      for (int width : {1, 15, 33, 100}) {
        TestImage<T> src(width, 3, C, 3, 1), dst(width, 3, C, 5, 3);
        // Odd elements count up from 1, even ones down from 32768. As int16_t the even ones start
        // at -32768 and go on from 32767, so wide rows meet both ends of the range.
        for (int k = 0; k < width * C; ++k) src.set(k, 0, static_cast<T>(k % 2 ? k : 32768 - k / 4));
        src.remember();
        const auto expected = [&](const TestImage<T>& to) {
          return [&](int k, int y) {
            return k % C < W ? byConstant<T, C, W>(src.old(k, y), value, k % C, scaleFactor) : to.old(k, y);
          };
        };
        const auto argument = [&] {
          if constexpr (C == 1) return value[0];
          else return &value[0];
        }();
        ASSERT_EQ(call(src.data(), src.step(), argument, dst.data(), dst.step(), {width, 3}, scaleFactor), 0);
        ASSERT_TRUE(dst.holds(expected(dst))) << "factor " << scaleFactor << ", constant " << +value[0];
        ASSERT_EQ(inPlace(argument, src.data(), src.step(), {width, 3}, scaleFactor), 0);
        ASSERT_TRUE(src.holds(expected(src))) << "in place, factor " << scaleFactor << ", constant " << +value[0];
      }
}

}  // namespace

// clang-format off
TEST(DivideByConstant, Integers) {
#define CONSTANTS(T, FORM, C, W, L) checkConstants<T, C, W>(kuviDivC_##FORM##RSfs##L, kuviDivC_##FORM##IRSfs##L);
#define CONSTANT_LAYOUTS(T, NAME, L) CONSTANTS(T, NAME##_C1, 1, 1, L) CONSTANTS(T, NAME##_C3, 3, 3, L) \
  CONSTANTS(T, NAME##_C4, 4, 4, L) CONSTANTS(T, NAME##_AC4, 4, 3, L)
  CONSTANT_LAYOUTS(uint8_t, 8u, ) CONSTANT_LAYOUTS(uint16_t, 16u, ) CONSTANT_LAYOUTS(int16_t, 16s, )
  CONSTANT_LAYOUTS(uint8_t, 8u, _L) CONSTANT_LAYOUTS(uint16_t, 16u, _L) CONSTANT_LAYOUTS(int16_t, 16s, _L)
}
// clang-format on

// The constants lie in the image that changes. The second one has no finite reciprocal.
// clang-format off
TEST(DivideByConstant, Floats) {
  const auto check = [](auto layout, int written, auto call, auto inPlace) {
    const Tested tested(call);
    // The channel count arrives as an integral_constant because `if constexpr` below needs it at
    // compile time, which a plain int argument could not give.
    constexpr int channels = layout;
    for (int width : testWidths) {
      TestImage<float> src(width, 2, channels, 4, 1), dst(width, 2, channels, 8, 2);
      // 1 / 2^-140 would be 2^140, more than a float holds, so the second channel is expected to
      // be divided. The others are multiplied by the reciprocal, which can differ from x / v in
      // the last bit.
      const float values[] = {3, 0x1p-140f, -7, INFINITY};
      for (int c = 0; c < channels; ++c) src.set(c, 0, values[c]);
      src.remember();
      const auto expected = [&](const TestImage<float>& to) {
        return [&](int k, int y) {
          if (k % channels >= written) return to.old(k, y);
          // The constants come from `values`, not from the image, whose first pixel the in-place
          // call overwrites.
          const float x = src.old(k, y), v = values[k % channels], reciprocal = 1 / v;
          return k % channels == 1 ? x / v : x * reciprocal;
        };
      };
      const auto argument = [&] {
        if constexpr (channels == 1) return *src.data();
        else return src.data();
      }();
      ASSERT_EQ(call(src.data(), src.step(), argument, dst.data(), dst.step(), {width, 2}), 0);
      ASSERT_TRUE(dst.holds(expected(dst)));
      ASSERT_EQ(inPlace(argument, src.data(), src.step(), {width, 2}), 0);
      ASSERT_TRUE(src.holds(expected(src)));
    }
  };
#define FLOAT_CONSTANTS(LAYOUT, C, W) \
  check(std::integral_constant<int, C>(), W, kuviDivC_32f_##LAYOUT##R, kuviDivC_32f_##LAYOUT##IR); \
  check(std::integral_constant<int, C>(), W, kuviDivC_32f_##LAYOUT##R_L, kuviDivC_32f_##LAYOUT##IR_L);
  FLOAT_CONSTANTS(C1, 1, 1) FLOAT_CONSTANTS(C3, 3, 3) FLOAT_CONSTANTS(C4, 4, 4) FLOAT_CONSTANTS(AC4, 4, 3)
}
// clang-format on

TEST(Divide, OrderOfChecks) {
  // Divisors of 8 keep the calls that succeed from returning the warning for zeros. The 0 of
  // noWords is in the fourth place, which C4 reports and AC4 passes over.
  uint8_t b[4] = {8, 8, 8, 8}, d[4] = {8, 8, 8, 8}, noBytes[4] = {1, 0, 1, 0};
  uint16_t w[4] = {8, 8, 8, 8}, noWords[4] = {1, 1, 1, 0};
  float f[4] = {1, 1, 1, 1}, noFloats[4] = {1, -0.0f, 1, 1};
  // With 32-bit sizes, region and step are checked before a zero constant: for kuviDivC_8u_C1IRSfs
  // with constant 0 and step 0, a width of 0 gives kuvStatusBadSize and a width of 1
  // kuvStatusBadStep.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviDiv_8u_C3RSfs(nullptr, 0, b, 1, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviDiv_8u_C3IRSfs(b, 0, d, 1, {1, 0}, 0), kuvStatusBadSize},
      {kuviDiv_8u_AC4RSfs(b, 1, b, 1, d, 0, {1, 1}, 0), kuvStatusBadStep},
      {kuviDiv_32f_C1IR(f, -4, f, 4, {1, 1}), kuvStatusBadStep},
      {kuviDiv_16u_C1RSfs(nullptr, 0, w, 1, w, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviDiv_16u_C3RSfs(nullptr, 0, w, 1, w, 1, {1, 0}, 0), kuvStatusBadSize},
      {kuviDiv_16u_C4IRSfs(w, 0, w, -8, {1, 1}, 0), kuvStatusOk},
      {kuviDiv_Round_16u_C4RSfs(nullptr, 0, w, 1, w, 1, {0, 1}, 3, 0), kuvStatusNullPointer},
      {kuviDiv_Round_16u_C4IRSfs(w, 0, w, 1, {1, 0}, 3, 0), kuvStatusBadSize},
      {kuviDiv_Round_16u_C4IRSfs(w, 0, w, 1, {1, 1}, 3, 0), kuvStatusBadStep},
      {kuviDiv_Round_8u_C4IRSfs(b, 1, d, 1, {1, 1}, 16, 0), kuvStatusBadRoundMode},
      {kuviDiv_Round_8u_C4IRSfs(b, 1, d, 1, {1, 1}, -1, 0), kuvStatusBadRoundMode},
      {kuviDivC_8u_C3IRSfs(nullptr, d, 0, {0, 1}, 0), kuvStatusNullPointer},
      {kuviDivC_8u_C1IRSfs(0, d, 0, {0, 1}, 0), kuvStatusBadSize},
      {kuviDivC_8u_C1IRSfs(0, d, 0, {1, 1}, 0), kuvStatusBadStep},
      {kuviDivC_8u_C3IRSfs(noBytes, d, 1, {1, 1}, 9), kuvStatusDivideByZero},
      {kuviDivC_32f_C3IR(noFloats, f, 1, {1, 1}), kuvStatusDivideByZero},
      {kuviDivC_16u_C4IRSfs(noWords, w, -1, {1, 1}, 0), kuvStatusDivideByZero},
      {kuviDivC_16u_AC4IRSfs(noWords, w, -1, {1, 1}, 0), kuvStatusOk},
      // Calls beyond 32 bits take any step, and an empty region for one without rows.
      {kuviDiv_8u_C1IRSfs_L(b, -0x80000000LL, d, -1, {1, 1}, 0), kuvStatusOk},
      {kuviDiv_8u_C1IRSfs_L(nullptr, 0x7FFFFFFF, d, 1, {0, 5}, 0), kuvStatusOk},
      {kuviDivC_8u_C1IRSfs_L(0, d, INT64_MIN, {1, 1}, 0), kuvStatusDivideByZero},
      {kuviDivC_8u_C1IRSfs_L(0, d, INT64_MIN, {1, 0}, 0), kuvStatusOk},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
