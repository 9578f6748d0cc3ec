// Sums and differences.
#include "arith/combine.h"

// Checks sums and differences against plain arithmetic in double, then what that sweep leaves out:
// alpha in place, a constant inside the changing image, and which fault is reported when a call
// has several. CHECK_COMBINE does the sweep and hands the lambdas the first and the second
// operand. A difference is the second less the first, so 3 and 10 give 7.
TEST(Add, SumsAndDifferences) {
  const auto add = [](double first, double second) { return first + second; };
  const auto subtract = [](double first, double second) { return second - first; };
  CHECK_COMBINE(Add, add)
  CHECK_COMBINE(Sub, subtract)
}

// In place, alpha takes part in a sum of floats with a 0: its -0 becomes 0.
TEST(Add, AlphaInPlace) {
  const float a[4] = {1, 2, 3, 4};
  const auto alpha = [](auto call) {
    float pixel[4] = {1, 1, 1, -0.0f};
    EXPECT_EQ(call(pixel), 0);
    return std::signbit(pixel[3]);
  };
  EXPECT_FALSE(alpha([&](float* pixel) { return kuviAdd_32f_AC4IR(a, 16, pixel, 16, {1, 1}); }));
  EXPECT_FALSE(alpha([&](float* pixel) { return kuviAddC_32f_AC4IR(a, pixel, 16, {1, 1}); }));
  EXPECT_TRUE(alpha([&](float* pixel) { return kuviSub_32f_AC4IR(a, 16, pixel, 16, {1, 1}); }));
  EXPECT_TRUE(alpha([&](float* pixel) { return kuviSubC_32f_AC4IR(a, pixel, 16, {1, 1}); }));
  // With a separate destination, alpha stays -0 although both sources have a 4 there.
  EXPECT_TRUE(alpha([&](float* pixel) { return kuviAdd_32f_AC4R(a, 16, a, 16, pixel, 16, {1, 1}); }));
}

// The constant may be a pixel of the image that changes.
TEST(Add, ConstantInTheImage) {
  TestImage<int16_t> image(5, 3, 3);
  ASSERT_EQ(kuviSubC_16s_C3IRSfs(image.data(), image.data(), image.step(), {5, 3}, 0), 0);
  // The first pixel becomes 0. A call that read its constants again after writing it would
  // subtract 0 from the later pixels and fail here.
  ASSERT_TRUE(image.holds([&](int k, int y) { return scaled<int16_t>(image.old(k, y) - image.old(k % 3, 0), 0); }));
}

TEST(Add, OrderOfChecks) {
  uint8_t b[3] = {}, d[3] = {};
  uint16_t w[3] = {};
  // The calls run while the table is built; the loop only compares. Where a call has two faults,
  // the expected status shows which check comes first, and that differs by layout: for 8u with a
  // null source and a width of 0, C1 reports the pointer and C3 the size.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAdd_8u_C1RSfs(nullptr, 1, b, 1, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviAdd_8u_AC4IRSfs(nullptr, 1, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviAdd_8u_C3RSfs(nullptr, 1, b, 1, d, 1, {0, 1}, 0), kuvStatusBadSize},
      {kuviAdd_8u_C3RSfs(nullptr, 1, b, 1, d, 1, {1, 0}, 0), kuvStatusNullPointer},
      {kuviAdd_16u_C3IRSfs(nullptr, 1, w, 1, {1, 0}, 0), kuvStatusBadSize},
      {kuviAdd_8u_C1IRSfs(b, 1, d, 1, {1, 0}, 0), kuvStatusBadSize},
      {kuviAddC_8u_C3RSfs(b, 0, nullptr, d, 0, {0, 1}, 0), kuvStatusNullPointer},
      {kuviSubC_16u_C1IRSfs(1, w, 0, {1, 0}, 40), kuvStatusBadSize},
      // Calls beyond 32 bits take an empty region for a region without rows.
      {kuviAdd_8u_C1IRSfs_L(b, 1, d, 1, {0, 5}, 0), kuvStatusBadSize},
      {kuviAdd_8u_C1IRSfs_L(b, 0x7FFFFFFF, d, 1, {0, 5}, 0), kuvStatusOk},
      {kuviAdd_8u_C1IRSfs_L(b, INT64_MIN, d, 1, {0, 5}, 0), kuvStatusOk},
      {kuviAdd_8u_C1IRSfs_L(nullptr, 0x7FFFFFFF, d, 1, {1, 5}, 0), kuvStatusNullPointer},
      {kuviAddC_8u_C1IRSfs_L(1, d, 0x7FFFFFFF, {0, 5}, 0), kuvStatusOk},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
