#include "vecmath/vecmath.h"

#include <gtest/gtest.h>
#include <xmmintrin.h>

#include <bit>
#include <cmath>
#include <vector>

using namespace kuvi;

namespace {

float fromBits(uint32_t bits) { return std::bit_cast<float>(bits); }

template <class T>
struct Result {
  T value;
  kuvStatus status;
};
template <class T>
Result<T> apply(ArrayFunction<T>* f, T x) {
  Result<T> result;
  result.status = f(&x, &result.value, 1);
  return result;
}

// The largest error over every stride-th float, in units in the last place of the exact value; or, for the fast variants,
// relative to it.
struct Errors {
  double plain = 0, accurate = 0, fast = 0;
};
Errors sweep(const VecMathRecord<ArrayFunction<float>>& f, double (*exact)(double), uint64_t stride) {
  Errors worst;
  std::vector<float> x(1024), plain(x), accurate(x), fast(x);
  for (uint64_t first = 0; first < 1ull << 32; first += stride * x.size()) {
    for (size_t i = 0; i < x.size(); ++i) x[i] = fromBits(static_cast<uint32_t>(first + i * stride));
    const int n = static_cast<int>(x.size());
    f.plain(x.data(), plain.data(), n);
    f.accurate(x.data(), accurate.data(), n);
    f.fast(x.data(), fast.data(), n);
    for (int i = 0; i < n; ++i) {
      const double y = exact(x[i]);
      if (!std::isfinite(static_cast<float>(y))) {
        EXPECT_TRUE(std::isnan(y) ? std::isnan(plain[i]) && std::isnan(accurate[i]) && std::isnan(fast[i])
                                  : plain[i] == y && accurate[i] == y && fast[i] == y) << x[i];
        continue;
      }
      const double unit = std::ldexp(1, std::max(-126, y == 0 ? -126 : std::ilogb(y)) - 23);
      worst.plain = std::max(worst.plain, std::abs(plain[i] - y) / unit);
      worst.accurate = std::max(worst.accurate, std::abs(accurate[i] - y) / unit);
      worst.fast = std::max(worst.fast, std::abs(fast[i] - y) / (std::abs(y) + unit * 8192));
    }
  }
  return worst;
}

void checkErrors(uint64_t stride) {
  const struct {
    const char* name;
    const VecMathRecord<ArrayFunction<float>>& function;
    double (*exact)(double);
    Errors allowed;
  } functions[] = {
      {"sin", vecMath::sin, std::sin, {3, 1, 2.3e-4}},
      {"cos", vecMath::cos, std::cos, {2.4, 0.61, 2.3e-4}},
  };
  for (const auto& f : functions) {
    const Errors worst = sweep(f.function, f.exact, stride);
    EXPECT_LE(worst.plain, f.allowed.plain) << f.name;
    EXPECT_LE(worst.accurate, f.allowed.accurate) << f.name;
    EXPECT_LE(worst.fast, f.allowed.fast) << f.name;
  }
}

}  // namespace

// Results are the same on every build, down to the last bit.
TEST(VecMath, Bits) {
  const struct {
    const VecMathRecord<ArrayFunction<float>>& function;
    uint32_t x, plain, accurate, fast;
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
  };
  for (const auto& c : cases) {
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

TEST(VecMath, ErrorsOverSomeFloats) { checkErrors(9973); }

// Takes a while: test_internal --gtest_also_run_disabled_tests --gtest_filter=*AllFloats
TEST(VecMath, DISABLED_ErrorsOverAllFloats) { checkErrors(1); }

// A value depends on its argument alone, in any length, in place, beside arguments that go another way.
TEST(VecMath, PlaceDoesNotMatter) {
  for (int n = 1; n <= 40; ++n) {
    std::vector<float> x(n + 1);
    for (int i = 0; i <= n; ++i) x[i] = i % 7 == 3 ? 1e6f * i : 0.37f * i;
    std::vector<float> y = x;
    EXPECT_EQ(vecMath::sin.plain(y.data(), y.data(), n), kuvStatusOk);
    for (int i = 0; i < n; ++i) EXPECT_EQ(y[i], apply(vecMath::sin.plain, x[i]).value) << i << " of " << n;
    EXPECT_EQ(y[n], x[n]);
  }
}

TEST(VecMath, ErrorsInTheirOrder) {
  float x = 1;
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
      {0x1F80, 0x1FA0}, {0x1F88, 0x1FA0},  // a flag from before the call goes, but that of inexact results
      {0xFFC8, 0xFFC8}, {0x7F80, 0x7F80},  // flushing, toward zero
  };
  for (const auto& c : cases) {
    _mm_setcsr(c.word);
    const float sine = apply(vecMath::sin.plain, 1.0f).value, small = apply(vecMath::sin.plain, fromBits(3)).value;
    const unsigned after = _mm_getcsr();
    _mm_setcsr(before);
    EXPECT_EQ(after, c.after) << std::hex << c.word;
    EXPECT_EQ(std::bit_cast<uint32_t>(sine), 0x3F576AA4u);
    EXPECT_EQ(std::bit_cast<uint32_t>(small), 3u);
  }
}
