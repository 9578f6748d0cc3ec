// Sine, cosine, exp, ln and angle: their errors and special values.
#include "vecmath/vecmath.h"

#include <xmmintrin.h>

#include <bit>
#include <cmath>
#include <vector>

#include "support/guarded.h"

using namespace kuvi;

namespace {

// The plain, accurate and fast variants of the functions are held against fixed bit patterns and
// against the standard library at a higher precision. For the error tests, each result goes
// through error(), which turns its distance from the exact value into units in the last place, and
// Errors keeps the largest per variant until check() compares them with their limits. Further
// tests cover returned statuses, independence of a value from its position in the array, and the
// caller's floating-point control word.
float fromBits(uint32_t bits) { return std::bit_cast<float>(bits); }

template <class T>
struct Result {
  T value;
  kuvStatus status;
};
// Runs an array function on a single element, so that value and status belong to the same
// argument.
template <class T>
Result<T> apply(ArrayFunction<T>* f, T x) {
  Result<T> result;
  result.status = f(&x, &result.value, 1);
  return result;
}

// How far a value is from the exact one, in units in the last place.
template <class T, class Exact>
double error(T value, Exact exact) {
  using Limits = std::numeric_limits<T>;
  // The exact value rounded to T decides which rule applies: where that is NaN the result must be
  // NaN, and where it is infinite the result must be the same infinity. Anything else there counts
  // as an infinite error, which no limit admits.
  const T nearest = static_cast<T>(exact);
  if (std::isnan(nearest)) return std::isnan(value) ? 0 : Limits::infinity();
  if (std::isinf(nearest)) return value == nearest ? 0 : Limits::infinity();
  // The exponent follows numeric_limits, which is one above ilogb. For a float and an exact value
  // of 1 it is 1, and the unit is 2^(1 - 24) = 2^-23. Below the normal range it stays at
  // min_exponent, -125, so the unit remains 2^-149, the spacing of the denormals.
  const int exponent = exact == 0 ? Limits::min_exponent : std::max(Limits::min_exponent, std::ilogb(exact) + 1);
  // The subtraction happens in the wider type Exact, so it does not hide the error it measures.
  return static_cast<double>(std::abs(value - exact) / std::ldexp(Exact{1}, exponent - Limits::digits));
}

// Keeps only the largest error of each variant, so one instance must serve one function.
struct Errors {
  double plain = 0, accurate = 0, fast = 0;

  template <class T, class Exact>
  void add(T plainValue, T accurateValue, T fastValue, Exact exact) {
    plain = std::max(plain, error(plainValue, exact));
    accurate = std::max(accurate, error(accurateValue, exact));
    fast = std::max(fast, error(fastValue, exact));
  }
  // What vecmath.h promises.
  void check(const char* name, double fastLimit) const {
    EXPECT_LE(plain, 4) << name;
    EXPECT_LE(accurate, 1) << name;
    EXPECT_LE(fast, fastLimit) << name;
  }
};

// Relative to a normal value this is at most 4000 / 2^23, a little under 0.0005.
constexpr double fourthDigit = 4000;  // units of a float

constexpr float infinity = std::numeric_limits<float>::infinity();

// Up to here the standard library knows sines and cosines well enough to judge ours.
#ifdef _WIN32
constexpr double largestAngle = 1e4;
#else
constexpr double largestAngle = infinity;
#endif

// Every stride-th float.
void sweep(uint64_t stride) {
  // Pairs each function with its reference in double and the largest magnitude at which that
  // reference is used.
  const struct {
    const char* name;
    const VecMathRecord<ArrayFunction<float>>& function;
    double (*exact)(double);
    double largest;
  } functions[] = {{"sin", vecMath::sin, std::sin, largestAngle},
                   {"cos", vecMath::cos, std::cos, largestAngle},
                   {"exp", vecMath::exp, std::exp, infinity},
                   {"ln", vecMath::ln, std::log, infinity}};
  constexpr int n = 1024;
  float x[n], plain[n], accurate[n], fast[n];
  for (const auto& f : functions) {
    Errors errors;
    // The counter has 64 bits because it must reach 2^32 to end the loop. With a stride of 9973
    // one block spans 10212352 bit patterns, so 421 blocks cover them all.
    for (uint64_t first = 0; first < 1ull << 32; first += stride * n) {
      // In the last block the sum may pass 2^32; the cast then wraps to small patterns, which are
      // merely tested in addition.
      for (int i = 0; i < n; ++i) x[i] = fromBits(static_cast<uint32_t>(first + i * stride));
      f.function.plain(x, plain, n);
      f.function.accurate(x, accurate, n);
      f.function.fast(x, fast, n);
      // A NaN fails this comparison and is skipped. Infinity passes when the limit is infinite,
      // and then the result must match the reference's NaN, zero or infinity.
      for (int i = 0; i < n; ++i)
        if (std::abs(x[i]) <= f.largest) errors.add(plain[i], accurate[i], fast[i], f.exact(x[i]));
    }
    errors.check(f.name, fourthDigit);
  }
}

}  // namespace

// Results are the same on every build, down to the last bit.
TEST(VecMath, Bits) {
  // Arguments and results are given as bits, which tell -0 from 0 and one NaN from another. For
  // sin of 0x3F800000, which is 1, the fast result 0x3F576F3A is 1174 units from the 0x3F576AA4 of
  // the other two.
  const struct {
    const VecMathRecord<ArrayFunction<float>>& function;
    uint32_t x, plain, accurate, fast;
    // The default lets a row that expects no warning leave the status out.
    kuvStatus status = kuvStatusOk;
  } cases[] = {
      {vecMath::sin, 0x00000000, 0x00000000, 0x00000000, 0x00000000},
      {vecMath::sin, 0x80000000, 0x80000000, 0x80000000, 0x80000000},
      {vecMath::sin, 0x000116C2, 0x000116C2, 0x000116C2, 0x000116BA},
      {vecMath::sin, 0x3F800000, 0x3F576AA4, 0x3F576AA4, 0x3F576F3A},
      {vecMath::sin, 0x3FC90FDB, 0x3F7FFFFF, 0x3F800000, 0x3F7FFFE2},
      {vecMath::sin, 0xC0490FDB, 0x33BBBD2E, 0x33BBBD2E, 0x33BBB7AB},
      {vecMath::sin, 0x42C80000, 0xBF01A12E, 0xBF01A12E, 0xBF01A290},
      {vecMath::sin, 0x461C4000, 0xBE9C797D, 0xBE9C797D, 0xBE9C7778},  // 10000, the last with the short reduction
      {vecMath::sin, 0x461C4001, 0xBE9CF359, 0xBE9CF359, 0xBE9CF359},
      {vecMath::sin, 0x47C35000, 0x3D126D55, 0x3D126D55, 0x3D126D55},
      {vecMath::sin, 0xFF7FFFFF, 0x3F0599B3, 0x3F0599B3, 0x3F0599B3},
      {vecMath::sin, 0xFF800000, 0xFFC00000, 0xFFC00000, 0xFFC00000, kuvStatusDomainWarning},
      {vecMath::sin, 0x7FA12345, 0x7FE12345, 0x7FE12345, 0x7FE12345},
      {vecMath::cos, 0x80000001, 0x3F800000, 0x3F800000, 0x3F800000},
      {vecMath::cos, 0x337FFFFF, 0x3F800000, 0x3F800000, 0x3F800000},
      {vecMath::cos, 0x33800000, 0x3F7FFFFF, 0x3F800000, 0x3F7FFFD3},
      {vecMath::cos, 0xBF800000, 0x3F0A5140, 0x3F0A5141, 0x3F0A534C},
      {vecMath::cos, 0x3FC90FDB, 0xB33BBD2E, 0xB33BBD2E, 0xB33BB7AB},
      {vecMath::cos, 0x42C80000, 0x3F5CC0EE, 0x3F5CC0EE, 0x3F5CC498},
      {vecMath::cos, 0x461C4000, 0xBF73C074, 0xBF73C074, 0xBF73BB58},
      {vecMath::cos, 0x461C4001, 0xBF73ACDD, 0xBF73ACDD, 0xBF73ACDD},
      {vecMath::cos, 0xFF7FFFFF, 0x3F5A5F96, 0x3F5A5F96, 0x3F5A5F96},
      {vecMath::cos, 0x7F800000, 0xFFC00000, 0xFFC00000, 0xFFC00000, kuvStatusDomainWarning},
      {vecMath::exp, 0x80000001, 0x3F800000, 0x3F800000, 0x3F800000},
      {vecMath::exp, 0x3F800000, 0x402DF855, 0x402DF854, 0x402DF778},
      {vecMath::exp, 0xC0400000, 0x3D4BED86, 0x3D4BED86, 0x3D4BF298},
      {vecMath::exp, 0x4226CCCD, 0x5D8F0D04, 0x5D8F0D05, 0x5D8F0E82},
      {vecMath::exp, 0x42B17218, 0x7F800000, 0x7F800000, 0x7F800000, kuvStatusOverflowWarning},  // 88.72284, the first
      {vecMath::exp, 0xC2CFF1B4, 0x00000001, 0x00000001, 0x00000001, kuvStatusUnderflowWarning},
      {vecMath::exp, 0xC2CFF1B5, 0x00000000, 0x00000000, 0x00000000, kuvStatusUnderflowWarning},
      {vecMath::exp, 0xFF800000, 0x00000000, 0x00000000, 0x00000000},
      {vecMath::exp, 0x7F800000, 0x7F800000, 0x7F800000, 0x7F800000},
      {vecMath::ln, 0x3F800000, 0x00000000, 0x00000000, 0x00000000},
      {vecMath::ln, 0x3F333333, 0xBEB69E1C, 0xBEB69E1A, 0xBEB69FE0},
      {vecMath::ln, 0x40533333, 0x3F98D274, 0x3F98D274, 0x3F98D212},
      {vecMath::ln, 0x7149F2CA, 0x428A27B5, 0x428A27B5, 0x428A27B3},
      {vecMath::ln, 0x00800000, 0xC2AEAC50, 0xC2AEAC50, 0xC2AEAC50},
      {vecMath::ln, 0x80000000, 0xFF800000, 0xFF800000, 0xFF800000, kuvStatusSingularityWarning},
      {vecMath::ln, 0x80000001, 0xFFC00000, 0xFFC00000, 0xFFC00000, kuvStatusDomainWarning},
      {vecMath::ln, 0xFF800000, 0xFFC00000, 0xFFC00000, 0xFFC00000, kuvStatusDomainWarning},
      {vecMath::ln, 0x7F800001, 0x7FC00001, 0x7FC00001, 0x7FC00001},
  };
  for (const auto& c : cases) {
    // The table is captured along with the row so that the message can give the row's index.
    const auto check = [&c, &cases](ArrayFunction<float>* f, uint32_t expected) {
      const auto [value, status] = apply(f, fromBits(c.x));
      EXPECT_EQ(std::bit_cast<uint32_t>(value), expected) << "case " << &c - cases;
      EXPECT_EQ(status, c.status) << "case " << &c - cases;
    };
    check(c.function.plain, c.plain);
    check(c.function.accurate, c.accurate);
    check(c.function.fast, c.fast);
  }
}

TEST(VecMath, BitsOfDoubles) {
  // The decimals have enough digits to name one double each, and the comparison is exact. The
  // cosine of 1.5707963267948966 is not 0 but 6.1e-17, because that double lies slightly below
  // half of pi.
  const struct {
    double x, plain, accurate, fast;
  } cases[] = {
      {-0x1p-53, 1, 1, 1},
      {1e-8, 0.9999999999999999, 1, 0.9999999999999952},
      {1.5707963267948966, 6.123233995736766e-17, 6.123233995736766e-17, 6.123233995736757e-17},
      {3, -0.9899924966004454, -0.9899924966004454, -0.9899924961361636},
      {1e5, -0.9993608074382127, -0.9993608074382124, -0.9993608012710996},
      {1e6, 0.9367521275331447, 0.9367521275331447, 0.9367521317468744},
      {1e22, 0.523214785395139, 0.523214785395139, 0.523214785395139},
      {-1e300, -0.5753861119575491, -0.5753861119575491, -0.5753861119575491},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(apply(vecMath::cos64.plain, c.x).value, c.plain) << c.x;
    EXPECT_EQ(apply(vecMath::cos64.accurate, c.x).value, c.accurate) << c.x;
    EXPECT_EQ(apply(vecMath::cos64.fast, c.x).value, c.fast) << c.x;
  }
  // The type is spelled out because this infinity is a float and would contradict the double
  // deduced from the function.
  const Result<double> none = apply<double>(vecMath::cos64.plain, -infinity);
  EXPECT_TRUE(std::isnan(none.value) && none.status == kuvStatusDomainWarning);
}

// Zeros, infinities and numbers at both ends of the range have the very angles that the standard library gives them.
TEST(VecMath, SpecialAngles) {
  // The last value is a NaN: infinity times zero.
  const float values[] = {0, -0.0f, 1, -1, 1e-40f, -1e-40f, 3e38f, -3e38f, infinity, -infinity, -infinity * 0};
  for (float y : values)
    for (float x : values) {
      // The four points with both coordinates 1 in magnitude are left out; for them this test
      // demands no exact match.
      if (std::abs(x) == 1 && std::abs(y) == 1) continue;
      // Computed in double and rounded once.
      const float expected = static_cast<float>(std::atan2(double{y}, double{x}));
      for (auto* f : {vecMath::angle.plain, vecMath::angle.accurate, vecMath::angle.fast}) {
        float angle;
        f(&y, &x, &angle, 1);
        // Any NaN will do where one is expected. Elsewhere the bytes must agree, so an angle of
        // -0, as for y = -0 and x = 1, may not come out as 0.
        EXPECT_TRUE(std::isnan(expected) ? std::isnan(angle) : std::memcmp(&angle, &expected, sizeof angle) == 0)
            << y << ", " << x << ": " << angle;
      }
    }
}

// A row's warning is that of its last element that has one.
TEST(VecMath, LastWarningCounts) {
  for (int n : {2, 3, 17, 40}) {
    std::vector<float> x(n, 1), y(n);
    // exp(100) is beyond the largest float, and exp(-100), about 3.7e-44, is below the smallest
    // normal one.
    x[n - 2] = 100;
    x[n - 1] = -100;
    EXPECT_EQ(vecMath::exp.plain(x.data(), y.data(), n), kuvStatusUnderflowWarning);
    // With n = 3 the row changes from 1, 100, -100 to -100, 100, 1: the overflow is now the last
    // warning, although an element without one follows it.
    std::swap(x[0], x[n - 1]);
    EXPECT_EQ(vecMath::exp.plain(x.data(), y.data(), n), kuvStatusOverflowWarning) << n;
  }
}

// This takes about 431000 arguments per function. The stride is odd, so the lowest bits vary as
// well.
TEST(VecMath, ErrorsOverSomeFloats) { sweep(9973); }

// Takes half an hour: test_internal --gtest_also_run_disabled_tests --gtest_filter=*AllFloats
TEST(VecMath, DISABLED_ErrorsOverAllFloats) { sweep(1); }

TEST(VecMath, ErrorsOfAngles) {
  Errors errors;
  // The products wrap modulo 2^32 and, as the multipliers are odd, different i give different bit
  // patterns, NaNs and infinities among them. For even i, x is y times a moderate factor, which
  // keeps the two comparable in size.
  for (uint32_t i = 0; i < 300000; ++i) {
    // Of any size, and near each other.
    const float y = fromBits(i * 2654435761u), x = i % 2 ? fromBits(i * 2246822519u) : y * testValue<float>(i) / 500;
    // The order is y before x, as in atan2. No argument may cause a warning, not even a NaN.
    const auto angle = [y, x](auto* f) {
      float result;
      EXPECT_EQ(f(&y, &x, &result, 1), kuvStatusOk);
      return result;
    };
    errors.add(angle(vecMath::angle.plain), angle(vecMath::angle.accurate), angle(vecMath::angle.fast),
               std::atan2(double{y}, double{x}));
  }
  errors.check("angle", fourthDigit);
}

#ifndef _WIN32  // where the cosine of a long double has not even the digits of a double
TEST(VecMath, ErrorsOfCosinesOfDoubles) {
  Errors errors;
  for (uint64_t i = 0; i < 300000; ++i) {
    // Odd i give doubles of any size through a product that wraps modulo 2^64; even i give
    // moderate angles, which random bits would seldom hit.
    const double x = i % 2 ? std::bit_cast<double>(i * 0x9E3779B97F4A7C15u) : testValue<double>(i) * 100;
    errors.add(apply(vecMath::cos64.plain, x).value, apply(vecMath::cos64.accurate, x).value,
               apply(vecMath::cos64.fast, x).value, std::cos(static_cast<long double>(x)));
  }
  // In units of a double this is at most 1e8 / 2^52, about 2.2e-8 of a normal value.
  constexpr double eighthDigit = 1e8;
  errors.check("cos64", eighthDigit);
}
#endif

// A value depends on its argument alone, in any length, in place, beside arguments that go another way.
TEST(VecMath, PlaceDoesNotMatter) {
  for (int n = 1; n <= 40; ++n) {
    // One element more than the call is told of, to catch a write past the end.
    std::vector<float> x(n + 1);
    // Indices 3, 10, 17 and so on get angles from 3e6 up, far above the 10000 where the short
    // reduction ends; their neighbours stay below 15. Both kinds thus meet in one call.
    for (int i = 0; i <= n; ++i) x[i] = i % 7 == 3 ? 1e6f * i : 0.37f * i;
    std::vector<float> y = x;
    EXPECT_EQ(vecMath::sin.plain(y.data(), y.data(), n), kuvStatusOk);
    // Each value must be the very one that a call with that element alone returns.
    for (int i = 0; i < n; ++i) EXPECT_EQ(y[i], apply(vecMath::sin.plain, x[i]).value) << i << " of " << n;
    EXPECT_EQ(y[n], x[n]);
  }
}

TEST(VecMath, ErrorsInTheirOrder) {
  float x = 1;
  // The length is looked at first: with both pointers null and a length of 0, the size is what is
  // reported.
  EXPECT_EQ(vecMath::sin.plain(nullptr, nullptr, 0), kuvStatusBadSize);
  EXPECT_EQ(vecMath::sin.plain(nullptr, &x, 1), kuvStatusNullPointer);
  EXPECT_EQ(vecMath::sin.plain(&x, nullptr, 1), kuvStatusNullPointer);
}

// The caller's settings change no result, and he finds them as they were.
TEST(VecMath, ControlWord) {
  const unsigned before = _mm_getcsr();
  const struct {
    unsigned word, after;
  } cases[] = {
      {0x1F80, 0x1FA0},
      {0x1F88, 0x1FA0},  // a flag from before the call goes, but that of inexact results
      {0xFFC8, 0xFFC8},
      {0x7F80, 0x7F80},  // flushing, toward zero
  };
  for (const auto& c : cases) {
    _mm_setcsr(c.word);
    // The bits 3 make a denormal, which is its own sine. Under a caller's word that treats
    // denormals as zero it would vanish unless the function worked with settings of its own.
    const float sine = apply(vecMath::sin.plain, 1.0f).value, small = apply(vecMath::sin.plain, fromBits(3)).value;
    const unsigned after = _mm_getcsr();
    // The original word returns before the expectations run, so that the test framework never
    // works with unusual rounding or flushing.
    _mm_setcsr(before);
    EXPECT_EQ(after, c.after) << std::hex << c.word;
    // The same bits as in the table above for the plain sine of 1, whatever the caller's rounding.
    EXPECT_EQ(std::bit_cast<uint32_t>(sine), 0x3F576AA4u);
    EXPECT_EQ(std::bit_cast<uint32_t>(small), 3u);
  }
}
