// Conversions that scale.
#include "convert/conversion.h"

namespace {

// The value of 8u that lies where x lies in its range, rounded to the nearest. The quick form lifts 128 values more:
// the last before each half in the lower half of the range.
template <class S>
uint8_t compressed(S x, int hint) {
  // unit is 257 for 16-bit types and 16843009 for int32_t. The range is taken in int64_t because
  // that of int32_t does not fit in an int.
  const int64_t unit = (int64_t{std::numeric_limits<S>::max()} - std::numeric_limits<S>::min()) / 255;
  const int64_t fromLowest = int64_t{x} - std::numeric_limits<S>::min();
  // For uint16_t, 128 leaves the remainder 128 = 257 / 2, so it is lifted from 0 to 1 unless hint
  // is 2. The quotient must be below 128, which also keeps the lifted result far from 255.
  const bool lifted = hint != 2 && fromLowest % unit == unit / 2 && fromLowest / unit < 128;
  return static_cast<uint8_t>((fromLowest + unit / 2) / unit + lifted);
}

// The ends meet exactly: for int16_t, 0 gives -32768 and 255 gives -32768 + 255 * 257 = 32767. The
// step is an int64_t since 255 * 16843009 exceeds an int.
template <class T>
T spread(uint8_t x) {
  using Limits = std::numeric_limits<T>;
  return static_cast<T>(Limits::min() + x * ((int64_t{Limits::max()} - Limits::min()) / 255));
}

// The arithmetic is done in double for hint 2 or when both types are double, and otherwise in
// float, with the constants turned into floats first. This decides results: 0 times 1e39 plus 7 is
// 7 in double, but in float 1e39 is infinite, the product is a NaN and an integer result is the
// lowest value.
template <class S, class T>
T multiplied(S x, double mulVal, double addVal, int hint) {
  const auto result = [](auto v) {
    if constexpr (std::is_floating_point_v<T>) return static_cast<T>(v);
    else return std::isnan(v) ? std::numeric_limits<T>::min() : saturated<T>(std::nearbyint(static_cast<double>(v)));
  };
  if (hint == 2 || (std::is_same_v<S, double> && std::is_same_v<T, double>))
    return result(static_cast<double>(x) * mulVal + addVal);
  return result(static_cast<float>(x) * static_cast<float>(mulVal) + static_cast<float>(addVal));
}

// Steps are cut to whole elements: the odd byte that is added to them here goes.
template <class S, class T>
void checkMultiplied(kuvStatus (*call)(const S*, int32_t, double, double, T*, int32_t, kuviSize, AccuracyHint)) {
  const Tested tested(call);
  const struct {
    double mulVal, addVal;
  } constants[] = {{0.5, 0}, {-1, 0.25}, {0.7, 3}, {1, 1}, {65537, -1e6}, {1e39, 7}, {1e300, 0}, {noNumber, 0}};
  // The extra byte is added only if both elements are wider than a byte. For a one-byte element it
  // would be a whole element and would move the second row.
  const int odd = sizeof(S) > 1 && sizeof(T) > 1;
  for (int hint : {0, 2, 3})
    for (const auto& c : constants)
      for (int width : {1, 7, 33}) {
        const Numbers<S> src(width, 2, 1, 8);
        TestImage<T> dst(width, 2, 1, 8);
        const int srcStep = src.step() + odd, dstStep = dst.step() + odd;
        ASSERT_EQ(call(src.data(), srcStep, c.mulVal, c.addVal, dst.data(), dstStep, {width, 2}, hint), 0);
        ASSERT_TRUE(dst.holds([&](int k, int y) {
          const T want = multiplied<S, T>(src.old(k, y), c.mulVal, c.addVal, hint), have = dst.get(k, y);
          // A value that differs from itself is a NaN. If both are NaNs, the actual one is
          // returned as the expected one, so their bits are not compared.
          return want != want && have != have ? have : want;  // which of two NaNs a product is does not matter
        })) << "times "
            << c.mulVal << " plus " << c.addVal << ", hint " << hint;
      }
}

// The expected results come from image.old, as the call has overwritten its source. Hint 0 covers
// the arithmetic in float and hint 2 that in double.
template <class T>
void checkInPlace(kuvStatus (*call)(T*, int32_t, double, double, kuviSize, AccuracyHint)) {
  const Tested tested(call);
  for (int hint : {0, 2}) {
    TestImage<T> image(33, 2, 1, 8);
    ASSERT_EQ(call(image.data(), image.step(), 0.7, 3, {33, 2}, hint), 0);
    ASSERT_TRUE(image.holds([&](int k, int y) { return multiplied<T, T>(image.old(k, y), 0.7, 3, hint); }));
  }
}

}  // namespace

// clang-format off
TEST(Scale, RangesCorrespond) {
#define TO(T, TYPE, L, C, W) checkConversion(kuviScale_8u##T##_##L##R, C, W, spread<TYPE>);
// Only hint 2 asks for the nearest result; 0 and -1 must both give the quick one.
#define FROM(T, TYPE, L, C, W) \
  for (int hint : {0, 2, -1})  \
    checkConversion(kuviScale_##T##8u_##L##R, C, W, [=](TYPE x) { return compressed(x, hint); }, hint);
// F is the name of another macro, TO or FROM, which is expanded once for each layout.
#define ALL(F, T, TYPE) F(T, TYPE, C1, 1, 1) F(T, TYPE, C3, 3, 3) F(T, TYPE, C4, 4, 4) F(T, TYPE, AC4, 4, 3)
  ALL(TO, 16u, uint16_t) ALL(TO, 16s, int16_t) ALL(TO, 32s, int32_t)
  ALL(FROM, 16u, uint16_t) ALL(FROM, 16s, int16_t) ALL(FROM, 32s, int32_t)
#undef ALL
#undef FROM
#undef TO
}  // clang-format on

// Every value of 16u and 16s, and of 32s those beside which the nearest result changes.
TEST(Scale, EveryValueTo8u) {
  std::vector<uint16_t> unsignedValues;
  std::vector<int16_t> signedValues;
  std::vector<int32_t> large;
  for (int i = 0; i < 65536; ++i) unsignedValues.push_back(i), signedValues.push_back(i - 32768);
  // 8421504 is half of the unit 16843009, so each j contributes five values around the place where
  // the result goes from j to j + 1. j is an int64_t because the products pass the range of int
  // before INT32_MIN brings them back.
  for (int64_t j = 0; j < 255; ++j)
    for (int beside = -2; beside <= 2; ++beside) large.push_back(j * 16843009 + 8421504 + beside + INT32_MIN);
  const auto check = [](const auto& values, auto call) {
    const Tested tested(call);
    std::vector<uint8_t> results(values.size());
    const int n = static_cast<int>(values.size());
    for (int hint : {0, 2}) {
      // 4 * n bytes are enough for a row of either source width, and with a single row the step
      // leads nowhere else.
      call(values.data(), 4 * n, results.data(), n, {n, 1}, hint);
      for (int i = 0; i < n; ++i) ASSERT_EQ(results[i], compressed(values[i], hint)) << values[i] << ", hint " << hint;
    }
  };
  check(unsignedValues, kuviScale_16u8u_C1R);
  check(signedValues, kuviScale_16s8u_C1R);
  check(large, kuviScale_32s8u_C1R);
}

// clang-format off
TEST(Scale, FloatsFromMinimumToMaximum) {
  const struct {
    float vMin, vMax;
  } ranges[] = {{0, 255}, {-1, 1}, {1000000, 1000001}, {-3, 1e9f}};
  for (const auto& ends : ranges) {
    const float low = ends.vMin, high = ends.vMax;
    // The expected numbers depend on doing these steps in float and in this order: for the range
    // from 1000000 to 1000001 the offset is large beside the results, and its rounding shows.
    const float range = high - low, unit = range / 255, inverse = 255 / range, offset = -(inverse * low);
    const auto spreadOut = [=](uint8_t x) { return x * unit + low; };
    const auto back = [=](float x) {
      // A NaN counts as the upper end and gives 255. From -1 to 1 both inverse and offset are
      // 127.5, so 0 gives 127.5, which rounds to the even 128.
      const float inside = std::isnan(x) ? high : std::max(low, std::min(high, x));
      return saturated<uint8_t>(std::nearbyint(inside * inverse + offset));
    };
#define ONE(L, C, W)                                             \
  checkConversion(kuviScale_8u32f_##L##R, C, W, spreadOut, low, high); \
  checkConversion(kuviScale_32f8u_##L##R, C, W, back, low, high);
    ONE(C1, 1, 1) ONE(C3, 3, 3) ONE(C4, 4, 4) ONE(AC4, 4, 3)
#undef ONE
  }
  // The caller's rounding direction plays no part.
  const float half = 3.5f;
  uint8_t result = 0;
  // Toward zero, 3.5 would become 3; the expected 4 shows that the call rounds to nearest. The
  // direction is read back before it is reset, and reset before the checks.
  std::fesetround(FE_TOWARDZERO);
  kuviScale_32f8u_C1R(&half, 4, &result, 1, {1, 1}, 0, 255);
  const int direction = std::fegetround();
  std::fesetround(FE_TONEAREST);
  EXPECT_EQ(result, 4);
  EXPECT_EQ(direction, FE_TOWARDZERO);
  // A range whose inverse is no float gives zeros, as a NaN among its ends does.
  const float x[] = {0, 1e-38f, 5};
  // The results start at 1, so a zero must have been written. 255 / 1e-38 is about 2.55e40, beyond
  // the largest float.
  uint8_t results[3] = {1, 1, 1};
  EXPECT_EQ(kuviScale_32f8u_C1R(x, 12, results, 3, {3, 1}, 0, 1e-38f), 0);
  EXPECT_EQ(results[1], 0);
  EXPECT_EQ(kuviScale_32f8u_C1R(x, 12, results, 3, {3, 1}, 0, static_cast<float>(noNumber)), 0);
  EXPECT_EQ(results[2], 0);
}

TEST(Scale, MultiplierAndAddend) {
#define ONE(NAME, S, T) checkMultiplied<S, T>(kuviScaleC_##NAME##_C1R);
#define ALL(N, S)                                                                                                    \
  ONE(N##8u, S, uint8_t) ONE(N##8s, S, int8_t) ONE(N##16u, S, uint16_t) ONE(N##16s, S, int16_t)                      \
  ONE(N##32s, S, int32_t) ONE(N##32f, S, float) ONE(N##64f, S, double)
// Functions with equal types name the type once. ONE pastes kuviScaleC_8u8u_C1R, which is then
// scanned again and replaced by the real name.
#define kuviScaleC_8u8u_C1R kuviScaleC_8u_C1R
#define kuviScaleC_8s8s_C1R kuviScaleC_8s_C1R
#define kuviScaleC_16u16u_C1R kuviScaleC_16u_C1R
#define kuviScaleC_16s16s_C1R kuviScaleC_16s_C1R
#define kuviScaleC_32s32s_C1R kuviScaleC_32s_C1R
#define kuviScaleC_32f32f_C1R kuviScaleC_32f_C1R
#define kuviScaleC_64f64f_C1R kuviScaleC_64f_C1R
  ALL(8u, uint8_t) ALL(8s, int8_t) ALL(16u, uint16_t) ALL(16s, int16_t) ALL(32s, int32_t) ALL(32f, float)
  ALL(64f, double)
  checkInPlace(kuviScaleC_8u_C1IR);
  checkInPlace(kuviScaleC_8s_C1IR);
  checkInPlace(kuviScaleC_16u_C1IR);
  checkInPlace(kuviScaleC_16s_C1IR);
  checkInPlace(kuviScaleC_32s_C1IR);
  checkInPlace(kuviScaleC_32f_C1IR);
  checkInPlace(kuviScaleC_64f_C1IR);
}
// clang-format on

// A multiplier of 1 and an addend of 0 make a plain conversion, with its rounding, its answer to a NaN and its checks.
TEST(Scale, WithoutEffect) {
  // These are the doubles next to 1. `below` still counts as 1 and takes the plain conversion, as
  // -0.0 counts as 0; `above` is a real multiplier. Hence 2.7 gives 3 in the first call but 2 in
  // the second, which follows the caller's rounding toward zero.
  const double below = 1 - 0x1p-53, above = 1 + 0x1p-52;
  const float x[] = {2.7f, static_cast<float>(noNumber)};
  int16_t plain[2], computed[2];
  std::fesetround(FE_TOWARDZERO);
  kuviScaleC_32f16s_C1R(x, 8, below, -0.0, plain, 4, {2, 1}, 0);
  kuviScaleC_32f16s_C1R(x, 8, above, 0, computed, 4, {2, 1}, 0);
  std::fesetround(FE_TONEAREST);
  EXPECT_EQ(plain[0], 3);
  EXPECT_EQ(plain[1], 32767);
  EXPECT_EQ(computed[0], 2);
  EXPECT_EQ(computed[1], -32768);

  uint8_t b[2] = {1, 2}, d[2];
  double f[2] = {-0.0, 1};
  // Without effect, the 8u forms accept a null pointer with an empty size, and steps of 0. The
  // same arguments with a multiplier that counts are refused, and the floating-point forms refuse
  // them even with 1 and 0.
  EXPECT_EQ(kuviScaleC_8u_C1IR(nullptr, 0, 1, 0, {0, 0}, 0), kuvStatusOk);
  EXPECT_EQ(kuviScaleC_8u_C1IR(nullptr, 0, 2, 0, {0, 0}, 0), kuvStatusNullPointer);
  EXPECT_EQ(kuviScaleC_32f_C1IR(nullptr, 0, 1, 0, {0, 0}, 0), kuvStatusNullPointer);
  EXPECT_EQ(kuviScaleC_8u_C1R(b, 0, 1, 0, d, 0, {2, 1}, 0), kuvStatusOk);
  EXPECT_EQ(kuviScaleC_8u_C1R(b, 0, above, 0, d, 0, {2, 1}, 0), kuvStatusBadStep);
  EXPECT_EQ(kuviScaleC_8u_C1R(b, 0, above, 0, d, 0, {0, 1}, 0), kuvStatusBadSize);
  EXPECT_EQ(kuviScaleC_64f_C1IR(f, 0, 1, 0, {2, 1}, 0), kuvStatusBadStep);
  EXPECT_EQ(kuviScaleC_64f_C1IR(f, 16, 1, 0, {2, 1}, 0), kuvStatusOk);
  // -0.0 * 1 + 0 is +0, so the 64f form does the arithmetic even with these constants.
  EXPECT_FALSE(std::signbit(f[0]));
}

// Elements are read and written one after the other, also where a row lies a pixel beside its source.
TEST(Scale, Overlap) {
  int8_t x[40];
  std::fill_n(x, 40, 5);
  // Each result is the source of the next element, so the signs alternate. If the row were read
  // before it was written, all elements after the first would be -5.
  kuviScaleC_8s_C1R(x, 40, -1, 0, x + 1, 40, {39, 1}, 0);
  for (int i = 0; i < 40; ++i) ASSERT_EQ(x[i], i % 2 ? -5 : 5) << i;
  // Halves of one image.
  uint8_t image[128];
  for (int i = 0; i < 128; ++i) image[i] = static_cast<uint8_t>(i);
  kuviScaleC_8u_C1R(image, 64, 1, 1, image + 32, 64, {32, 2}, 0);
  // The right half of each row of 64 receives the left half plus 1: element 32 becomes 0 + 1,
  // which is 32 - 31.
  for (int i = 0; i < 128; ++i) ASSERT_EQ(image[i], i / 32 % 2 ? i - 31 : i);
}

TEST(Scale, OrderOfChecks) {
  float f[1] = {};
  uint8_t b[1] = {};
  // Each call breaks several rules, and the expected status names the one checked first: the empty
  // range, then pointers, the size and the steps.
  EXPECT_EQ(kuviScale_32f8u_C1R(nullptr, 0, nullptr, 0, {0, 0}, 1, 1), kuvStatusEmptyRange);
  EXPECT_EQ(kuviScale_8u32f_AC4R(nullptr, 0, f, 0, {0, 0}, 0, 1), kuvStatusNullPointer);
  EXPECT_EQ(kuviScale_8u32f_C3R(b, 0, f, 0, {0, 0}, 0, 1), kuvStatusBadSize);
  EXPECT_EQ(kuviScale_8u32f_C3R(b, 0, f, 4, {1, 1}, 0, 1), kuvStatusBadStep);
}
