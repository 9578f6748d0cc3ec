// The lesser and the greater of two images.
#include <limits>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Rows of the second image end in values that floats can't order; those stay.
template <class T, class Rule, class Call>
void check(int channels, int written, Rule rule, Call call, bool inPlace) {
  for (int width : testWidths) {
    TestImage<T> a(width, 2, channels, 3, 1), b(width, 2, channels, 0, 2), other(width, 2, channels, 5, 3);
    // Comparisons with NaN are false whichever side it is on, and 0.0f equals -0.0f, so the rule
    // fails in these places and b stays. In an image one pixel wide, the zeros replace the NaN of
    // row 1.
    if constexpr (std::is_same_v<T, float>) {
      const float nan = std::numeric_limits<float>::quiet_NaN();
      a.set(0, 0, nan), b.set(0, 0, 1), a.set(0, 1, 1), b.set(0, 1, nan);
      a.set(width * channels - channels, 1, 0.0f), b.set(width * channels - channels, 1, -0.0f);
      // The expected values come from b.old, so this has to follow the changes above and precede
      // the call, which may overwrite b.
      b.remember();
    }
    TestImage<T>& to = inPlace ? b : other;
    ASSERT_EQ(call(a, b, to, {width, 2}), 0);
    // b may hold the results by now, hence b.old. Channels from written on keep the value of b, as
    // the fourth one does in AC4.
    ASSERT_TRUE(to.holds([&](int k, int y) {
      return k % channels < written && rule(a.get(k, y), b.old(k, y)) ? a.get(k, y) : b.old(k, y);
    }));
  }
}

}  // namespace

// clang-format off
TEST(MinMaxEvery, KeepsOneOfTwo) {
// The third image is ignored, because b is both second source and destination.
#define IN_PLACE(OP, RULE, TYPE, T, LAYOUT, C, W) {                                                       \
  const Tested tested(kuvi##OP##Every_##T##_##LAYOUT##IR);                                                \
  check<TYPE>(C, W, [](TYPE a, TYPE b) { return a RULE b; }, [](auto& a, auto& b, auto&, kuviSize size) { \
    return kuvi##OP##Every_##T##_##LAYOUT##IR(a.data(), a.step(), b.data(), b.step(), size);              \
  }, true);                                                                                               \
}
// The result goes to the third image here, but where the rule fails it still has to come from the
// second source.
#define TWO_SOURCES(OP, RULE, TYPE, T) {                                                                     \
  const Tested tested(kuvi##OP##Every_##T##_C1R);                                                            \
  check<TYPE>(1, 1, [](TYPE a, TYPE b) { return a RULE b; }, [](auto& a, auto& b, auto& to, kuviSize size) { \
    return kuvi##OP##Every_##T##_C1R(a.data(), a.step(), b.data(), b.step(), to.data(), to.step(), size);    \
  }, false);                                                                                                 \
}
#define LAYOUTS(OP, RULE, TYPE, T)                                                     \
  IN_PLACE(OP, RULE, TYPE, T, C1, 1, 1) IN_PLACE(OP, RULE, TYPE, T, C3, 3, 3)          \
  IN_PLACE(OP, RULE, TYPE, T, C4, 4, 4) IN_PLACE(OP, RULE, TYPE, T, AC4, 4, 3)
// For signed 16-bit pixels only the form in place is checked.
#define OPERATION(OP, RULE)                                                             \
  LAYOUTS(OP, RULE, uint8_t, 8u) LAYOUTS(OP, RULE, uint16_t, 16u)                       \
  LAYOUTS(OP, RULE, int16_t, 16s) LAYOUTS(OP, RULE, float, 32f)                         \
  TWO_SOURCES(OP, RULE, uint8_t, 8u) TWO_SOURCES(OP, RULE, uint16_t, 16u) TWO_SOURCES(OP, RULE, float, 32f)
  // The comparison is strict, so the first source wins only if it is really less or greater, and
  // ties keep the second.
  OPERATION(Min, <)
  OPERATION(Max, >)
}  // clang-format on

TEST(MinMaxEvery, OrderOfChecks) {
  uint8_t a = 0, b = 0;
  // A null pointer wins over an empty size, and an empty size over a step of 0, which is refused
  // once the size is valid.
  EXPECT_EQ(kuviMinEvery_8u_C1IR(&a, 0, nullptr, 0, {0, 1}), kuvStatusNullPointer);
  EXPECT_EQ(kuviMaxEvery_8u_C1R(&a, 1, &a, 0, &b, 1, {1, 0}), kuvStatusBadSize);
  EXPECT_EQ(kuviMaxEvery_8u_C1R(&a, 1, &a, 0, &b, 1, {1, 1}), kuvStatusBadStep);
}
