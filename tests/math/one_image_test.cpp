// Absolute values, squares and roots.
#include <bit>
#include <cfenv>

#include "kuvi.h"
#include "support/guarded.h"
#include "support/scaled.h"

namespace {

// What an operation makes of one element. Roots of negative elements have no value; the call then warns.
struct Abs {
  // The absolute value of -32768 is 32768 as an int, which 16s can't hold, so the result stops at
  // 32767.
  template <class T> static T of(T x) { return std::is_same_v<T, float> || x > -32768 ? std::abs(x) : 32767; }
};
struct Sqr {
  static float of(float x) { return x * x; }
  // The product is made in double, since 65535 * 65535 = 4294836225 would overflow an int.
  template <class T> static T of(T x, int scaleFactor) { return scaled<T>(double(x) * x, scaleFactor); }
};
struct Sqrt {
  // Negative numbers give one fixed NaN with its sign bit set. -0 and NaN are not below 0 and go
  // through std::sqrt.
  static float of(float x) { return x < 0 ? std::bit_cast<float>(0xFFC00000) : std::sqrt(x); }
  template <class T> static T of(T x, int scaleFactor) { return x < 0 ? 0 : scaled<T>(std::sqrt(x), scaleFactor); }
};

// A negative element in a channel that isn't written must not cause a warning, so AC4 images skip
// their fourth channel here. Operations other than roots answer false whatever the elements are.
template <class Op, class T>
bool warns(const TestImage<T>& image, int written) {
  bool negative = false;
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k)
      negative |= k % image.channels < written && image.old(k, y) < 0;
  return std::is_same_v<Op, Sqrt> && negative;
}

template <class Op, class T, class... Scale>
void checkInPlace(int channels, int written, kuvStatus (*call)(T*, int32_t, kuviSize, Scale...), Scale... scale) {
  const Tested tested(call);
  for (int width : testWidths)
    for (int padding : {0, 8}) {
      TestImage<T> image(width, 3, channels, padding, width);
      // 3 is the status for a root of a negative element. `warns` looks at the old elements, so
      // the order in which the two arguments are evaluated doesn't matter.
      ASSERT_EQ(call(image.data(), image.step(), {width, 3}, scale...), warns<Op>(image, written) ? 3 : 0);
      ASSERT_TRUE(image.holds([&](int k, int y) {
        return k % channels < written ? Op::of(image.old(k, y), scale...) : image.old(k, y);
      })) << "in place";
    }
}

template <class Op, class T, class... Scale>
void check(int channels, int written, kuvStatus (*call)(const T*, int32_t, T*, int32_t, kuviSize, Scale...),
           kuvStatus (*inPlace)(T*, int32_t, kuviSize, Scale...), Scale... scale) {
  checkInPlace<Op>(channels, written, inPlace, scale...);
  const Tested tested(call);
  for (int width : testWidths) {
    const TestImage<T> src(width, 3, channels, 4, width);
    TestImage<T> dst(width, 3, channels, 0, 99);
    ASSERT_EQ(call(src.data(), src.step(), dst.data(), dst.step(), {width, 3}, scale...),
              warns<Op>(src, written) ? 3 : 0);
    // The fourth channel of AC4 keeps what the destination held before; it isn't copied from the
    // source.
    ASSERT_TRUE(dst.holds(
        [&](int k, int y) { return k % channels < written ? Op::of(src.old(k, y), scale...) : dst.old(k, y); }));
  }
}

// Every value of a 16-bit type, or of bytes, with every factor that makes a difference, whatever the caller's rounding.
template <class Op, class T>
void checkAllValues(kuvStatus (*call)(const T*, int32_t, T*, int32_t, kuviSize, int32_t)) {
  const Tested tested(call);
  TestImage<T> src(sizeof(T) == 1 ? 1 : 256, 256), dst(src.width, 256);
  for (int y = 0; y < 256; ++y)
    for (int x = 0; x < src.width; ++x) src.set(x, y, static_cast<T>(x * 256 + y));
  // The ends lie where results stop changing. At -18 even a result of 1 becomes 2^18 and exceeds
  // each type; at 34 the largest square, just under 2^32, becomes a quarter and rounds to 0.
  for (int scaleFactor = -18; scaleFactor <= 34; ++scaleFactor)
    for (int mode : {FE_TONEAREST, FE_DOWNWARD, FE_UPWARD}) {
      std::fesetround(mode);
      call(src.data(), src.step(), dst.data(), dst.step(), {src.width, 256}, scaleFactor);
      // The mode is set back before the comparison, so that the reference always rounds to
      // nearest. The results must agree with it in all three modes.
      std::fesetround(FE_TONEAREST);
      ASSERT_TRUE(dst.holds([&](int x, int y) { return Op::of(src.get(x, y), scaleFactor); }))
          << "factor " << scaleFactor << ", rounding " << mode;
    }
}

}  // namespace

// The pair is the copying form and the one in place, such as kuviSqr_8u_C3RSfs and
// kuviSqr_8u_C3IRSfs. An empty S leaves the names without a suffix, as floats need.
#define FORMS(OP, T, LAYOUT, S) kuvi##OP##_##T##_##LAYOUT##R##S, kuvi##OP##_##T##_##LAYOUT##IR##S
// AC4 has four channels in memory, of which three are written.
#define LAYOUTS(OP, T, S, ...)                           \
  check<OP>(1, 1, FORMS(OP, T, C1, S), ##__VA_ARGS__);   \
  check<OP>(3, 3, FORMS(OP, T, C3, S), ##__VA_ARGS__);   \
  check<OP>(4, 3, FORMS(OP, T, AC4, S), ##__VA_ARGS__);

TEST(OneImage, AllLayouts) {
  LAYOUTS(Abs, 16s, )
  LAYOUTS(Abs, 32f, )
  LAYOUTS(Sqr, 32f, )
  LAYOUTS(Sqrt, 32f, )
  check<Abs>(4, 4, FORMS(Abs, 16s, C4, ));
  check<Abs>(4, 4, FORMS(Abs, 32f, C4, ));
  check<Sqr>(4, 4, FORMS(Sqr, 32f, C4, ));
  checkInPlace<Sqrt>(4, 4, kuviSqrt_32f_C4IR);
  // The two extreme factors can't be negated or used as a shift count without care, so they are
  // tried along with ordinary ones.
  for (int scaleFactor : {0, 3, -4, INT32_MIN, INT32_MAX}) {
    LAYOUTS(Sqr, 8u, Sfs, scaleFactor)
    LAYOUTS(Sqr, 16u, Sfs, scaleFactor)
    LAYOUTS(Sqr, 16s, Sfs, scaleFactor)
    LAYOUTS(Sqrt, 8u, Sfs, scaleFactor)
    LAYOUTS(Sqrt, 16u, Sfs, scaleFactor)
    LAYOUTS(Sqrt, 16s, Sfs, scaleFactor)
    check<Sqr>(4, 4, FORMS(Sqr, 8u, C4, Sfs), scaleFactor);
    check<Sqr>(4, 4, FORMS(Sqr, 16u, C4, Sfs), scaleFactor);
    check<Sqr>(4, 4, FORMS(Sqr, 16s, C4, Sfs), scaleFactor);
  }
}

// One channel is enough for the arithmetic, as the other layouts are compared in the test above.
// Each call stands for 53 factors in 3 rounding modes.
TEST(OneImage, AllIntegers) {
  checkAllValues<Sqr>(kuviSqr_8u_C1RSfs);
  checkAllValues<Sqr>(kuviSqr_16u_C1RSfs);
  checkAllValues<Sqr>(kuviSqr_16s_C1RSfs);
  checkAllValues<Sqrt>(kuviSqrt_8u_C1RSfs);
  checkAllValues<Sqrt>(kuviSqrt_16u_C1RSfs);
  checkAllValues<Sqrt>(kuviSqrt_16s_C1RSfs);
}

// Bits of floats that are no plain numbers; a root of one of them warns only below 0.
TEST(OneImage, SpecialFloats) {
  // The NaNs carry a payload of 0x123, which shows whether it survives: an absolute value clears
  // only the sign, and a root returns the NaN as it was.
  constexpr uint32_t minusZero = 0x80000000, infinity = 0x7F800000, minusNan = 0xFFC00123, nan = 0x7FC00123;
  const struct {
    kuvStatus (*call)(float*, int32_t, kuviSize);
    uint32_t from, to;
    kuvStatus status;
  } cases[] = {
      {kuviAbs_32f_C1IR, minusZero, 0, 0},
      {kuviAbs_32f_C1IR, minusNan, nan, 0},
      {kuviSqr_32f_C1IR, minusZero, 0, 0},
      {kuviSqr_32f_C1IR, 0x60AD78EC /* 1e20 */, infinity, 0},
      {kuviSqrt_32f_C1IR, minusZero, minusZero, 0},
      {kuviSqrt_32f_C1IR, minusNan, minusNan, 0},
      {kuviSqrt_32f_C1IR, infinity, infinity, 0},
      {kuviSqrt_32f_C1IR, infinity | minusZero, 0xFFC00000, kuvStatusSqrtNegativeWarning},
  };
  for (const auto& c : cases) {
    float x = std::bit_cast<float>(c.from);
    EXPECT_EQ(c.call(&x, 4, {1, 1}), c.status) << "case " << &c - cases;
    // Bits are compared, because a NaN equals nothing and -0 equals 0.
    EXPECT_EQ(std::bit_cast<uint32_t>(x), c.to) << "case " << &c - cases;
  }
}

// Rows of one and three channels lie whole elements apart, rows of four where the step says.
TEST(OneImage, OddSteps) {
  // A step of 5 bytes counts as two 16-bit elements, so the second row starts at -3, and -2 and -4
  // stay. In the same way 7 bytes make three elements of 16 bits, and 11 bytes make two floats.
  int16_t c1[] = {-1, -2, -3, -4}, c3[] = {-1, -2, -3, -4, -5, -6};
  float floats[] = {-1, -2, -3};
  kuviAbs_16s_C1IR(c1, 5, {1, 2});
  kuviAbs_16s_C3IR(c3, 7, {1, 2});
  kuviAbs_32f_C1IR(floats, 11, {1, 2});
  EXPECT_EQ((std::vector<int>{c1, c1 + 4}), (std::vector<int>{1, -2, 3, -4}));
  EXPECT_EQ((std::vector<int>{c3, c3 + 6}), (std::vector<int>{1, 2, 3, 4, 5, 6}));
  EXPECT_EQ((std::vector<float>{floats, floats + 3}), (std::vector<float>{1, -2, 3}));
  TestImage<int16_t> c4(1, 2, 4, 1);
  kuviAbs_16s_C4IR(c4.data(), c4.step(), {1, 2});
  EXPECT_TRUE(c4.holds([&](int k, int y) { return Abs::of(c4.old(k, y)); }));
}

TEST(OneImage, OrderOfChecks) {
  int16_t a[4] = {-1}, b[4] = {};
  // Pointers are checked before the size and the size before the steps: the fourth case has steps
  // of 0 as well, yet reports its height.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAbs_16s_C1R(nullptr, 0, b, 0, {0, 0}), kuvStatusNullPointer},
      {kuviSqr_16s_C3RSfs(a, 0, nullptr, 0, {0, 0}, 0), kuvStatusNullPointer},
      {kuviSqrt_16s_AC4IRSfs(nullptr, 0, {0, 0}, 0), kuvStatusNullPointer},
      {kuviSqrt_16s_C1RSfs(a, 0, b, 0, {1, 0}, 0), kuvStatusBadSize},
      {kuviAbs_16s_C4IR(a, 0, {0, 1}), kuvStatusBadSize},
      {kuviAbs_16s_C1R(a, 2, b, 0, {1, 1}), kuvStatusBadStep},
      {kuviSqr_16s_C1IRSfs(a, -2, {1, 1}, 0), kuvStatusBadStep},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
