// Exponentials and logarithms.
#include <cfenv>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// What an operation makes of one element, and its warning. `have` is the value to judge: it passes where a contract
// leaves the last digits open.
float closeTo(double exact, float have) {
  // The conversion gives infinity for a finite double beyond the float range. An infinite result
  // then fails the test for closeness, as the distance is infinite or NaN, but still equals
  // `nearest`.
  const float nearest = static_cast<float>(exact);
  // The relative part is 3e-7 for a result of 1. The absolute part takes over next to zero, where
  // floats lie about 1.4e-45 apart and a relative bound would leave no room. A NaN passes for a
  // NaN, whatever its sign and payload.
  const bool close = std::abs(have - exact) <= std::abs(exact) * 3e-7 + 1e-44;
  return close || (std::isnan(nearest) && std::isnan(have)) ? have : nearest;
}

struct Exp {
  static float of(float x, float have) { return closeTo(std::exp(double{x}), have); }
  static kuvStatus warning(float x) {
    // The bounds are the logarithms of the largest float and of the smallest normal one, so the
    // underflow warning already comes with results that are tiny but not zero. A NaN fails both
    // comparisons and gives no warning.
    return x > 88.72283f ? kuvStatusOverflowWarning : x < -87.33654f ? kuvStatusUnderflowWarning : 0;
  }

  // Integers have to match exactly, so the value the call left is ignored here.
  template <class T>
  static T of(T x, T, int scaleFactor) {
    constexpr T highest = std::numeric_limits<T>::max();
    // The factor becomes a double before its sign changes, as INT32_MIN has no positive
    // counterpart in 32 bits.
    const double y = std::exp(double(x)) * std::pow(2.0, -double(scaleFactor));
    // Halves go up: exp(0) with factor 1 is 0.5 and becomes 1. The comparison is written so that a
    // NaN ends at `highest` too: exp(65535) is infinite, and infinity times 2^-1100, which is 0 in
    // a double, is a NaN.
    return y <= highest ? static_cast<T>(std::floor(y + 0.5)) : highest;
  }
  template <class T> static kuvStatus warning(T) { return 0; }
};

struct Ln {
  static float of(float x, float have) { return closeTo(std::log(double{x}), have); }
  template <class T>
  static T of(T x, T have, int scaleFactor) {
    // Zero and negative elements give the lowest value of the type: 0 for unsigned types, -32768
    // for 16s.
    if (x <= 0) return std::numeric_limits<T>::min();
    // Limiting the factor to 99 keeps the power finite, so that the logarithm of 1 stays 0 instead
    // of becoming 0 times infinity. No lower limit is needed, since x is at least 1 here.
    const double y = std::min<double>(std::log(double(x)) * std::pow(2.0, -std::max(-99, std::min(99, scaleFactor))),
                                      std::numeric_limits<T>::max());
    // Next to a half both neighbours pass: for 10.497, 10 and 11 are accepted, but for 10.49 only
    // 10 is.
    return std::abs(have - y) <= 0.505 ? have : static_cast<T>(std::nearbyint(y));
  }
  template <class T>
  static kuvStatus warning(T x) {
    return x == 0 ? kuvStatusLogZeroWarning : x < 0 ? kuvStatusLogNegativeWarning : 0;
  }
};

// The first warning of all, but in images of floats the last one of its row.
template <class Op, class T>
kuvStatus answer(const TestImage<T>& image) {
  kuvStatus status = 0;
  // A row with 0 and then -5 answers with the warning for zero in 16s, but with the one for
  // negatives in 32f. In both cases the rows below no longer count.
  for (int y = 0; y < image.height && !status; ++y)
    for (int k = 0; k < image.width * image.channels && (!status || std::is_same_v<T, float>); ++k)
      if (kuvStatus warning = Op::warning(image.old(k, y))) status = warning;
  return status;
}

template <class Op, class T, class... Scale>
void check(int channels, kuvStatus (*call)(const T*, int32_t, T*, int32_t, kuviSize, Scale...),
           kuvStatus (*inPlace)(T*, int32_t, kuviSize, Scale...), Scale... scale) {
  const Tested tested(call);
  for (int width : testWidths) {
    const TestImage<T> src(width, 3, channels, 3, width);
    TestImage<T> dst(width, 3, channels, 0, 99), both(width, 3, channels, 0, width);
    ASSERT_EQ(call(src.data(), src.step(), dst.data(), dst.step(), {width, 3}, scale...), answer<Op>(src));
    ASSERT_TRUE(dst.holds([&](int k, int y) { return Op::of(src.old(k, y), dst.get(k, y), scale...); }));
    // `answer` reads the old elements, so it may be evaluated before or after the call that
    // overwrites them.
    ASSERT_EQ(inPlace(both.data(), both.step(), {width, 3}, scale...), answer<Op>(both));
    ASSERT_TRUE(both.holds([&](int k, int y) { return Op::of(both.old(k, y), both.get(k, y), scale...); }));
  }
}

// Every value of a type with every factor that makes a difference, and with some that don't.
template <class Op, class T>
void checkAllValues(kuvStatus (*call)(const T*, int32_t, T*, int32_t, kuviSize, int32_t)) {
  const Tested tested(call);
  // Bytes fit in one column of 256 rows; 16-bit types need 256 columns. For 16s the upper half
  // wraps to negative numbers: x = y = 255 stores -1.
  TestImage<T> src(sizeof(T) == 1 ? 1 : 256, 256), dst(src.width, 256);
  for (int y = 0; y < 256; ++y)
    for (int x = 0; x < src.width; ++x) src.set(x, y, static_cast<T>(x * 256 + y));
  // exp(255) is about 2^367.9, so factor 368 still gives 0.92, rounded to 1, and 369 gives 0.46,
  // rounded to 0. The others lie around the exponent limits of doubles and at the ends of int32_t.
  std::vector<int> factors = {368,  369,   1000,  1023,   1024,      1100,     40000,
                              -128, -1023, -1024, -40000, INT32_MIN, INT32_MAX};
  for (int scaleFactor = -20; scaleFactor <= 20; ++scaleFactor) factors.push_back(scaleFactor);
  for (int scaleFactor : factors) {
    // The status is not compared, because the images contain 0 and, in 16s, negative numbers, for
    // which logarithms warn.
    call(src.data(), src.step(), dst.data(), dst.step(), {src.width, 256}, scaleFactor);
    ASSERT_TRUE(dst.holds([&](int x, int y) { return Op::of(src.get(x, y), dst.get(x, y), scaleFactor); }))
        << "factor " << scaleFactor;
  }
}

}  // namespace

#define FORMS(OP, T, LAYOUT, S) kuvi##OP##_##T##_##LAYOUT##R##S, kuvi##OP##_##T##_##LAYOUT##IR##S
// The `##` drops the comma before an empty argument list, so the float forms are checked without a
// scale factor.
#define LAYOUTS(OP, T, S, ...)                      \
  check<OP>(1, FORMS(OP, T, C1, S), ##__VA_ARGS__); \
  check<OP>(3, FORMS(OP, T, C3, S), ##__VA_ARGS__);
#define TYPES(OP)            \
  LAYOUTS(OP, 8u, Sfs, 1)    \
  LAYOUTS(OP, 16u, Sfs, -3)  \
  LAYOUTS(OP, 16s, Sfs, -10) \
  LAYOUTS(OP, 32f, )

// clang-format off
TEST(ExpLn, AllLayouts) {
  TYPES(Exp)
  TYPES(Ln)
}  // clang-format on

TEST(ExpLn, AllIntegers) {
  checkAllValues<Exp>(kuviExp_8u_C1RSfs);
  checkAllValues<Exp>(kuviExp_16u_C1RSfs);
  checkAllValues<Exp>(kuviExp_16s_C1RSfs);
  checkAllValues<Ln>(kuviLn_8u_C1RSfs);
  checkAllValues<Ln>(kuviLn_16u_C1RSfs);
  checkAllValues<Ln>(kuviLn_16s_C1RSfs);
}

// Logarithms next to a half, which floats take for more: the same in every row, whatever stands beside them.
TEST(ExpLn, LogarithmsNextToHalves) {
  std::vector<int16_t> x(40, 18650), y(40);
  // The first, an inner and the last element of the row hold the same value and must get the same
  // result.
  x[0] = x[17] = x[39] = 21193;
  kuviLn_16s_C1RSfs(x.data(), 80, y.data(), 80, {40, 1}, -10);
  for (int i : {0, 17, 39}) EXPECT_EQ(y[i], 10200);
  x[0] = 575;
  // 4096 ln(575) is about 26027.4997 and, below, 8192 ln(838) about 55140.5003. Ln::of would
  // accept either neighbour, so the results are pinned here.
  kuviLn_16s_C1RSfs(x.data(), 80, y.data(), 80, {1, 1}, -12);
  EXPECT_EQ(y[0], 26028);
  uint16_t z = 838;
  kuviLn_16u_C1IRSfs(&z, 2, {1, 1}, -13);
  EXPECT_EQ(z, 55140);
}

// The caller's rounding counts only for logarithms in 16-bit images, at the factors between.
TEST(ExpLn, RoundingOfTheCaller) {
  uint8_t byte = 4;
  uint16_t three[] = {7, 4, 4}, large = 65535;
  int16_t two[] = {4, 5};
  // Downward rounding shows who follows the caller: 5.55 becomes 5 in 16u at factor -2, and 2.77
  // becomes 2 in 16s at -1. The other logarithms still go to the nearest integer, such as 2.77 to
  // 3 in 16u at -1.
  std::fesetround(FE_DOWNWARD);
  kuviLn_8u_C1IRSfs(&byte, 1, {1, 1}, -1);
  kuviLn_16u_C1IRSfs(three, 2, {1, 1}, -15);
  kuviLn_16u_C1IRSfs(three + 1, 2, {1, 1}, -2);
  kuviLn_16u_C1IRSfs(three + 2, 2, {1, 1}, -1);
  kuviLn_16s_C1IRSfs(two, 2, {1, 1}, -1);
  kuviLn_16s_C1IRSfs(two + 1, 2, {1, 1}, 0);
  kuviExp_16u_C1IRSfs(&large, 2, {1, 1}, 1100);
  std::fesetround(FE_TONEAREST);
  EXPECT_EQ(byte, 3);          // 2.77
  EXPECT_EQ(three[0], 63764);  // 63763.58
  EXPECT_EQ(three[1], 5);      // 5.55
  EXPECT_EQ(three[2], 3);      // 2.77
  EXPECT_EQ(two[0], 2);        // 2.77
  EXPECT_EQ(two[1], 2);        // 1.61
  EXPECT_EQ(large, 65535);     // infinite
}

TEST(ExpLn, OrderOfChecks) {
  int16_t a[1] = {1}, b[1] = {7};
  float x = 1;
  // The calls run while the table is built. Most cases break several rules at once, and the
  // expected status shows which is checked first: pointers, then size, then steps.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviExp_16s_C1RSfs(nullptr, 0, b, 0, {0, 0}, 0), kuvStatusNullPointer},
      {kuviLn_16s_C3IRSfs(nullptr, 0, {0, 0}, 0), kuvStatusNullPointer},
      {kuviExp_32f_C1R(&x, 0, nullptr, 0, {0, 0}), kuvStatusNullPointer},
      {kuviLn_32f_C1IR(&x, 0, {1, 0}), kuvStatusBadSize},
      {kuviLn_16s_C1RSfs(a, 2, b, 0, {1, 1}, 0), kuvStatusBadStep},
      {kuviExp_32f_C3IR(&x, -4, {1, 1}), kuvStatusBadStep},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // The calls that were given `b` as destination failed, so its element must be untouched.
  EXPECT_EQ(b[0], 7);
}
