#include "kuvi.h"
#include "support/guarded.h"
#include "support/scaled.h"

namespace {

// `sign` 1 adds, -1 takes the first image from the second.
template <class T, class Int, class Size>
void checkInteger(int sign, int channels, int written,
                  kuvStatus (*call)(const T*, Int, const T*, Int, T*, Int, Size, int32_t),
                  kuvStatus (*inPlace)(const T*, Int, T*, Int, Size, int32_t)) {
  for (int scaleFactor : {0, 1, 2, 8, 9, 10, 16, 17, 18, 40, -1, -3, -7, -8, -15, -16, -40, INT32_MIN, INT32_MAX})
    for (int width : testWidths) {
      const TestImage<T> a(width, 2, channels, 3, 1), b(width, 2, channels, 0, 2);
      TestImage<T> dst(width, 2, channels, 5, 3), both(width, 2, channels, 0, 2);
      const auto expected = [&](const auto& to) {
        return [&](int k, int y) {
          if (k % channels >= written) return to.old(k, y);
          return scaled<T>(double(b.old(k, y)) + sign * double(a.old(k, y)), scaleFactor);
        };
      };
      ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}, scaleFactor), 0);
      ASSERT_TRUE(dst.holds(expected(dst))) << "factor " << scaleFactor;
      ASSERT_EQ(inPlace(a.data(), a.step(), both.data(), both.step(), {width, 2}, scaleFactor), 0);
      ASSERT_TRUE(both.holds(expected(both))) << "in place, factor " << scaleFactor;
    }
}

template <class Int, class Size>
void checkFloat(int sign, int channels, int written,
                kuvStatus (*call)(const float*, Int, const float*, Int, float*, Int, Size),
                kuvStatus (*inPlace)(const float*, Int, float*, Int, Size)) {
  for (int width : testWidths) {
    const TestImage<float> a(width, 2, channels, 3, 1), b(width, 2, channels, 0, 2);
    TestImage<float> dst(width, 2, channels, 5, 3), both(width, 2, channels, 0, 2);
    const auto expected = [&](const auto& to) {
      return [&](int k, int y) { return k % channels < written ? b.old(k, y) + sign * a.old(k, y) : to.old(k, y); };
    };
    ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}), 0);
    ASSERT_TRUE(dst.holds(expected(dst)));
    ASSERT_EQ(inPlace(a.data(), a.step(), both.data(), both.step(), {width, 2}), 0);
    ASSERT_TRUE(both.holds(expected(both)));
  }
}

}  // namespace

TEST(Add, SumsAndDifferences) {
#define INTEGER(OP, SIGN, T, LAYOUT, C, W, L) \
  checkInteger(SIGN, C, W, kuvi##OP##_##T##_##LAYOUT##RSfs##L, kuvi##OP##_##T##_##LAYOUT##IRSfs##L);
#define FLOAT(OP, SIGN, LAYOUT, C, W, L) \
  checkFloat(SIGN, C, W, kuvi##OP##_32f_##LAYOUT##R##L, kuvi##OP##_32f_##LAYOUT##IR##L);
#define LAYOUTS(F, ...) F(__VA_ARGS__, C1, 1, 1, ) F(__VA_ARGS__, C3, 3, 3, ) F(__VA_ARGS__, C4, 4, 4, ) \
  F(__VA_ARGS__, AC4, 4, 3, ) F(__VA_ARGS__, C1, 1, 1, _L) F(__VA_ARGS__, C3, 3, 3, _L)                  \
  F(__VA_ARGS__, C4, 4, 4, _L) F(__VA_ARGS__, AC4, 4, 3, _L)
#define TYPES(OP, SIGN) LAYOUTS(INTEGER, OP, SIGN, 8u) LAYOUTS(INTEGER, OP, SIGN, 16u) \
  LAYOUTS(INTEGER, OP, SIGN, 16s) LAYOUTS(FLOAT, OP, SIGN)
  TYPES(Add, 1)
  TYPES(Sub, -1)
}

// In place, alpha takes part in a sum of floats with a 0: its -0 becomes 0.
TEST(Add, AlphaInPlace) {
  const float a[4] = {1, 2, 3, 4};
  float sum[4] = {1, 1, 1, -0.0f}, difference[4] = {1, 1, 1, -0.0f};
  ASSERT_EQ(kuviAdd_32f_AC4IR(a, 16, sum, 16, {1, 1}), 0);
  ASSERT_EQ(kuviSub_32f_AC4IR(a, 16, difference, 16, {1, 1}), 0);
  EXPECT_FALSE(std::signbit(sum[3]));
  EXPECT_TRUE(std::signbit(difference[3]));
}

TEST(Add, OrderOfChecks) {
  uint8_t b[3] = {}, d[3] = {};
  uint16_t w[3] = {};
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAdd_8u_C1RSfs(nullptr, 1, b, 1, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviAdd_8u_AC4IRSfs(nullptr, 1, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviAdd_8u_C3RSfs(nullptr, 1, b, 1, d, 1, {0, 1}, 0), kuvStatusBadSize},
      {kuviAdd_8u_C3RSfs(nullptr, 1, b, 1, d, 1, {1, 0}, 0), kuvStatusNullPointer},
      {kuviAdd_16u_C3IRSfs(nullptr, 1, w, 1, {1, 0}, 0), kuvStatusBadSize},
      {kuviAdd_8u_C1IRSfs(b, 1, d, 1, {1, 0}, 0), kuvStatusBadSize},
      // Calls beyond 32 bits take an empty region for a region without rows.
      {kuviAdd_8u_C1IRSfs_L(b, 1, d, 1, {0, 5}, 0), kuvStatusBadSize},
      {kuviAdd_8u_C1IRSfs_L(b, 0x7FFFFFFF, d, 1, {0, 5}, 0), kuvStatusOk},
      {kuviAdd_8u_C1IRSfs_L(b, INT64_MIN, d, 1, {0, 5}, 0), kuvStatusOk},
      {kuviAdd_8u_C1IRSfs_L(nullptr, 0x7FFFFFFF, d, 1, {1, 5}, 0), kuvStatusNullPointer},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
