// Conversions between element types.
#include "convert/conversion.h"

#include <bit>

namespace {

// Gives the expected result of conversions that take neither a mode nor a factor. The call
// operator is the template, so one object serves all source types. Going through double loses
// nothing, as a double holds each 32-bit integer and each float exactly.
template <class T>
struct Saturated {
  template <class S> T operator()(S x) const { return saturated<T>(static_cast<double>(x)); }
};

// A positive factor divides by that power of two, a negative one multiplies. The pairs 127 and
// 200, and -159 and -160, lie on both sides of limits that ofNan and checkScaled treat separately.
// INT32_MIN has no positive counterpart in an int.
constexpr int factors[] = {0,   1,         2,  7,  8,  9,   16,  17,  18,  30,   31,   32,   33,   34,       127,
                           200, INT32_MAX, -1, -2, -7, -15, -16, -30, -31, -127, -128, -159, -160, INT32_MIN};
// ofNan treats 16 and -1 like 2: what is neither 0 nor 1 counts as rounding away from zero.
constexpr int modes[] = {0, 1, 2, 16, -1};

// The result for a NaN depends on the types, the mode, the factor and at times the NaN's sign. The
// order of the tests matters: double sources are settled first, then uint32_t and uint16_t, and
// the sign counts only for what remains. From float to uint32_t, mode 0 gives 0 with factor 1 but
// the highest value with factors 0 and 200. From float to int16_t, mode 1 gives 0 for a positive
// NaN and -32768 for a negative one.
template <class S, class T>
T ofNan(S x, int mode, int factor) {
  constexpr T lowest = std::numeric_limits<T>::min(), highest = std::numeric_limits<T>::max();
  const bool away = mode != 0 && mode != 1;
  if (std::is_same_v<S, double>) return std::is_same_v<T, int16_t> || (away && factor != 0) ? highest : 0;
  if (std::is_same_v<T, uint32_t>) return factor < -159 || (mode == 0 && factor != 0 && factor <= 128) ? 0 : highest;
  if (std::is_same_v<T, uint16_t>) return 0;
  if (away) return std::is_same_v<T, int32_t> && std::signbit(x) ? lowest : highest;
  return std::signbit(x) ? lowest : 0;
}

template <class S, class T>
void checkScaled(kuvStatus (*call)(const S*, int32_t, T*, int32_t, kuviSize, kuviRoundMode, int32_t)) {
  for (int mode : modes)
    for (int factor : factors) {
      SCOPED_TRACE(testing::Message() << "mode " << mode << ", factor " << factor);
      // Factors below -159 put every positive float out of the range of 32u, subnormal ones included.
      const int lowest = std::is_same_v<T, uint32_t> && factor < -159 ? -1000 : factor;
      // Clamping comes before the sign changes, because negating INT32_MIN would overflow. A shift
      // by 1000 already takes these numbers to zero or past the range of T, so the clamp alters no
      // expected result.
      const int exponent = -std::max(-1000, std::min(1000, lowest));
      checkConversion(call, 1, 1, [=](S x) {
        // NaNs must leave here: the min and max in saturated() would turn one into the highest
        // value of T, which is not always the expected answer.
        if constexpr (std::is_floating_point_v<S>)
          if (std::isnan(x)) return ofNan<S, T>(x, mode, factor);
        return saturated<T>(rounded(std::ldexp(static_cast<double>(x), exponent), mode));
      }, mode, factor);
    }
}

}  // namespace

// clang-format off
TEST(Convert, KeepsOrSaturatesValues) {
// The trailing argument is a suffix of the function's name: ONE(8s, 8u, C1, 1, 1, s) checks
// kuviConvert_8s8u_C1Rs. px##T turns the same token into the element type through the aliases
// below.
#define ONE(S, T, L, C, W, ...) checkConversion(kuviConvert_##S##T##_##L##R##__VA_ARGS__, C, W, Saturated<px##T>());
#define ALL(S, T) ONE(S, T, C1, 1, 1) ONE(S, T, C3, 3, 3) ONE(S, T, C4, 4, 4) ONE(S, T, AC4, 4, 3)
  using px8u = uint8_t;
  using px8s = int8_t;
  using px16u = uint16_t;
  using px16s = int16_t;
  using px32u = uint32_t;
  using px32s = int32_t;
  using px32f = float;
  using px64f = double;
  ALL(8u, 16s) ALL(8u, 16u) ALL(8u, 32s) ALL(8u, 32f) ALL(8s, 32s) ALL(8s, 32f)
  ALL(16u, 32s) ALL(16u, 32f) ALL(16s, 32s) ALL(16s, 32f)
  ONE(8s, 16s, C1, 1, 1) ONE(8s, 64f, C1, 1, 1) ONE(16u, 32u, C1, 1, 1) ONE(32s, 32f, C1, 1, 1) ONE(32u, 32f, C1, 1, 1)
  ALL(16s, 8u) ALL(16u, 8u) ALL(32s, 8u) ALL(32s, 8s)
  ONE(8s, 8u, C1, 1, 1, s) ONE(8s, 16u, C1, 1, 1, s) ONE(8s, 32u, C1, 1, 1, s)
  ONE(16s, 16u, C1, 1, 1, s) ONE(16s, 32u, C1, 1, 1, s) ONE(32s, 32u, C1, 1, 1, s)
#undef ALL
#undef ONE
}
// clang-format on

TEST(Convert, FloatsInFourLayouts) {
  for (int mode : modes) {
    SCOPED_TRACE(mode);
    // The type of the argument fixes the type of the result, so each use passes its NaN answer
    // already in the destination's type.
    const auto expected = [mode]<class T>(T nan) {
      return [=](float x) { return std::isnan(x) ? nan : saturated<T>(rounded(x, mode)); };
    };
#define ONE(T, L, C, W, NAN_VALUE) checkConversion(kuviConvert_32f##T##_##L##R, C, W, expected(NAN_VALUE), mode);
// AC4 has a NaN answer of its own because 16u needs it: there a NaN gives 65535 in every mode,
// while the other layouts give 0 in modes other than 0 and 1.
#define ALL(T, NAN_VALUE, NAN_OF_AC4) \
  ONE(T, C1, 1, 1, NAN_VALUE) ONE(T, C3, 3, 3, NAN_VALUE) ONE(T, C4, 4, 4, NAN_VALUE) ONE(T, AC4, 4, 3, NAN_OF_AC4)
    ALL(8u, uint8_t{255}, uint8_t{255})
    ALL(8s, int8_t{127}, int8_t{127})
    ALL(16s, int16_t{32767}, int16_t{32767})
    ALL(16u, uint16_t(mode == 0 || mode == 1 ? 65535 : 0), uint16_t{65535})
#undef ALL
#undef ONE
  }
}

// clang-format off
TEST(Convert, ScaleFactors) {
// checkScaled deduces both element types from the signature of the function.
#define ONE(S, T) checkScaled(kuviConvert_##S##T##_C1RSfs);
  ONE(8u, 8s) ONE(16u, 8s) ONE(16u, 16s) ONE(16s, 8s)
  ONE(32u, 8u) ONE(32u, 8s) ONE(32u, 16u) ONE(32u, 16s) ONE(32u, 32s) ONE(32s, 16u) ONE(32s, 16s)
  ONE(32f, 8u) ONE(32f, 8s) ONE(32f, 16u) ONE(32f, 16s) ONE(32f, 32u) ONE(32f, 32s)
  ONE(64f, 8u) ONE(64f, 8s) ONE(64f, 16u) ONE(64f, 16s)
#undef ONE
}  // clang-format on

TEST(Convert, FloatsToUnsignedInPlace) {
  for (int width : testWidths) {
    Numbers<float> image(width, 3);
    ASSERT_EQ(kuviConvert_32f32u_C1IRSfs(image.data(), image.step(), {width, 3}, 1, 1), 0);
    ASSERT_TRUE(image.holds([&](int k, int y) {
      const float x = image.old(k, y);
      // The integers lie in the memory of the floats, so the expected number is turned into the
      // float with the same bits. Factor 1 halves: 2.5 becomes 1.25, then 1, and is compared as
      // the float whose bits are 1.
      return std::bit_cast<float>(std::isnan(x) ? UINT32_MAX : saturated<uint32_t>(rounded(x / 2, 1)));
    }));
  }
}

// The half is added to doubles before they are cut.
TEST(Convert, DoubleBelowOneHalf) {
  // This is the largest double below 0.5. Its sum with 0.5 is no double and rounds to 1, so mode 2
  // gives 1, whereas mode 1 gives 0.
  const double x = 0.49999999999999994;
  int16_t away, even;
  kuviConvert_64f16s_C1RSfs(&x, 8, &away, 2, {1, 1}, 2, 0);
  kuviConvert_64f16s_C1RSfs(&x, 8, &even, 2, {1, 1}, 1, 0);
  EXPECT_EQ(away, 1);
  EXPECT_EQ(even, 0);
}

// The caller's rounding direction changes no conversion to integers, and stays what it was.
TEST(Convert, CallersRoundingDirection) {
  const float x[] = {3.5f, 0.49999997f, -2.5f};
  int16_t even[3], away[3], scaled[3];
  std::fesetround(FE_UPWARD);
  kuviConvert_32f16s_C1R(x, 12, even, 6, {3, 1}, 1);
  kuviConvert_32f16s_C1R(x, 12, away, 6, {3, 1}, 2);
  kuviConvert_32f16s_C1RSfs(x, 12, scaled, 6, {3, 1}, 2, -1);
  // 2^24 + 1 is no float. Rounding to nearest would give 16777216, rounding upward gives 16777218.
  const int32_t large = 16777217;
  float up;
  kuviConvert_32s32f_C1R(&large, 4, &up, 4, {1, 1});
  const int direction = std::fegetround();
  // Rounding downward makes the difference of two equal floats -0, so a conversion that ends in
  // such a subtraction would show in the sign of the zero.
  std::fesetround(FE_DOWNWARD);
  const uint32_t none = 0;
  float zero;
  kuviConvert_32u32f_C1R(&none, 4, &zero, 4, {1, 1});
  // The direction goes back before the first check, so that neither the checks nor later tests run
  // with a changed one.
  std::fesetround(FE_TONEAREST);
  EXPECT_EQ(direction, FE_UPWARD);
  EXPECT_EQ(std::vector<int16_t>(even, even + 3), (std::vector<int16_t>{4, 0, -2}));
  EXPECT_EQ(std::vector<int16_t>(away, away + 3), (std::vector<int16_t>{4, 0, -3}));
  EXPECT_EQ(std::vector<int16_t>(scaled, scaled + 3), (std::vector<int16_t>{7, 1, -5}));
  EXPECT_EQ(up, 16777218);  // this one follows it
  EXPECT_FALSE(std::signbit(zero));
}

TEST(Convert, NanRaisesNoFlag) {
  const float nan = NAN;
  uint8_t result;
  // The flags stay set until they are cleared, so one look after the loop covers the calls in all
  // modes.
  std::feclearexcept(FE_ALL_EXCEPT);
  for (int mode : modes) kuviConvert_32f8u_C1RSfs(&nan, 4, &result, 1, {1, 1}, mode, 0);
  EXPECT_FALSE(std::fetestexcept(FE_INVALID));
}

// Where the images overlap, each element is read after those before it were written.
TEST(Convert, Overlap) {
  // The source begins at byte 10, so the results start well before it, one byte before, on it, one
  // byte after and halfway through it.
  for (int from : {0, 9, 10, 11, 20}) {
    uint8_t bytes[40], expected[40];
    for (int i = 0; i < 40; ++i) bytes[i] = expected[i] = static_cast<uint8_t>(250 - 5 * i);
    // This loop reads what it has itself written. From byte 11 on, 200 gives 100, which is the
    // next source and gives 50, then 25 and 12.
    for (int i = 0; i < 20; ++i) expected[from + i] = expected[10 + i] / 2;
    ASSERT_EQ(kuviConvert_8u8s_C1RSfs(bytes + 10, 20, reinterpret_cast<int8_t*>(bytes) + from, 20, {20, 1}, 0, 1), 0);
    EXPECT_EQ(std::memcmp(bytes, expected, sizeof bytes), 0) << "results from byte " << from;
  }
}

TEST(Convert, OrderOfChecks) {
  uint8_t b[4] = {};
  int8_t s[4] = {};
  int16_t w[4] = {};
  int32_t i[4] = {};
  float f[4] = {};
  // The order of checks differs between functions: for a null source and a width of 0,
  // kuviConvert_8u32f_C1R names the pointer and its C3R form the size. Steps of 0 that are
  // accepted make all three rows use the same element.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviConvert_8u32f_C1R(nullptr, 1, f, 1, {0, 1}), kuvStatusNullPointer},
      {kuviConvert_8u32f_C1R(b, 0, f, 1, {0, 1}), kuvStatusBadSize},
      {kuviConvert_8u32f_C1R(b, 1, f, 0, {1, 1}), kuvStatusBadStep},
      // These take pixels for single elements.
      {kuviConvert_8u32f_C3R(nullptr, 1, f, 1, {0, 1}), kuvStatusBadSize},
      {kuviConvert_8u32f_C3R(nullptr, 1, f, 1, {1, 0}), kuvStatusNullPointer},
      {kuviConvert_16s8u_C4R(nullptr, 1, b, 1, {0, 1}), kuvStatusBadSize},
      {kuviConvert_16u8u_C3R(nullptr, 1, b, 1, {0, 1}), kuvStatusNullPointer},
      // These walk by any step.
      {kuviConvert_16s32s_C1R(w, 0, i, 0, {1, 3}), kuvStatusOk},
      {kuviConvert_8s8u_C1Rs(s, 0, b, 0, {1, 3}), kuvStatusOk},
      {kuviConvert_32f32s_C1RSfs(f, 0, i, 0, {1, 3}, 1, 0), kuvStatusOk},
      {kuviConvert_32f32s_C1RSfs(f, 0, nullptr, 0, {0, 3}, 1, 0), kuvStatusNullPointer},
      {kuviConvert_32f8u_C1R(f, 0, b, 0, {1, 3}, 1), kuvStatusBadStep},
      {kuviConvert_32f32u_C1IRSfs(f, 0, {0, 3}, 1, 0), kuvStatusBadSize},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
