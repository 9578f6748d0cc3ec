// Uniform and Gaussian noise.
#include <cfenv>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// The words behind the noise, one after the other; each step leaves the seed of a next call.
struct Words {
  // `last` holds the three latest words, oldest first, and `other` belongs to a second generator
  // that starts from the same number in every call. Only `seed` is handed back to the caller.
  uint32_t last[3], seed, other = 1131199209;
  bool borrow = true;
  explicit Words(uint32_t s) : last{f(f(s)), f(s), s}, seed(s) {}
  static uint32_t f(uint32_t v) { return v * 69069 + 1013904243; }
  double next() {
    // All of this is arithmetic modulo 2^32. The top bit of the difference serves as the borrow;
    // it takes 18 off this word and 1 off the next one.
    seed = last[1] - last[0] - borrow;
    borrow = seed >> 31;
    if (borrow) seed -= 18;
    last[0] = last[1], last[1] = last[2], last[2] = seed;
    other = f(other);
    // The sum wraps and is then read as signed, so words lie from -2^31 up to 2^31 - 1.
    return static_cast<int32_t>(seed + other);
  }
};

template <class T>
T sum(T x, double noise) {
  // Floats add in single precision, after the noise itself was rounded to a float. Integers add in
  // double and are limited before the cast: 200 + 74 is stored as 255 in 8u.
  if constexpr (std::is_same_v<T, float>) return x + static_cast<float>(noise);
  else
    return static_cast<T>(
        std::max<double>(std::numeric_limits<T>::min(), std::min<double>(std::numeric_limits<T>::max(), x + noise)));
}

template <class T>
using Call = kuvStatus (*)(T*, int32_t, kuviSize, T, T, uint32_t*);

// noise() is called for each element that gets noise, in the order of the rows.
template <class T, class MakeNoise>
void check(int channels, int written, Call<T> call, T a, T b, MakeNoise makeNoise) {
  const Tested tested(call);
  for (int width : {1, 2, 7, 17, 700})
    for (int padding : {0, 5}) {
      TestImage<T> image(width, 3, channels, padding);
      uint32_t seed = 12345;
      Words words(seed);
      // The flag marks a column of single elements, for which uniform noise of integers is rounded
      // differently.
      auto noise = makeNoise(words, channels == 1 && width == 1);
      ASSERT_EQ(call(image.data(), image.step(), {width, 3}, a, b, &seed), 0);
      // `noise()` has a state, so it must not run for a channel that isn't written: one extra draw
      // would shift the noise of all later elements.
      ASSERT_TRUE(image.holds(
          [&](int k, int y) { return k % channels < written ? sum(image.old(k, y), noise()) : image.old(k, y); }));
      // Equal seeds show that the call used up as many words as the reference did.
      ASSERT_EQ(seed, words.seed);
    }
}

template <class T>
void checkUniform(int channels, int written, Call<T> call, T low, T high) {
  check(channels, written, call, low, high, [=](Words& words, bool column) {
    return [=, &words] {
      // The constant is about 2^-32, so the product spans half the range to either side of the
      // middle. For bounds of 60000 and 1, `high - low` is -59999 as an int, and the formula works
      // the same way.
      const double exact = words.next() * ((high - low) * 2.3283064365387e-10) + (low + high) * 0.5;
      return std::is_same_v<T, float> ? exact : column ? std::trunc(exact) : std::nearbyint(exact);
    };
  });
}

template <class T>
void checkGauss(int channels, int written, Call<T> call, T mean, T deviation) {
  check(channels, written, call, mean, deviation, [=](Words& words, bool) {
    // This is the polar method, which makes two results from one pair of words. On odd calls
    // `second` turns true and the loop draws pairs; on even calls the loop is skipped and the
    // stored `y` and `factor` are used. A pair may therefore reach across the end of a row.
    return [=, &words, y = 0.0, factor = 0.0, second = false]() mutable {
      second = !second;
      double x = y;
      while (second) {
        x = words.next() * 4.656612873077e-10;
        y = words.next() * 4.656612873077e-10;
        const double square = y * y + x * x;
        factor = std::sqrt(std::log(square) * -2.0 / square);
        // Only points inside the unit circle, but not its centre, are kept. For the others
        // `factor` may be NaN or infinite, which does no harm as the next round replaces it.
        if (square < 1 && square != 0) break;
      }
      const double exact = x * deviation * factor + mean;
      return std::is_same_v<T, float> ? exact : std::trunc(exact);
    };
  });
}

}  // namespace

// clang-format off
TEST(Noise, AllLayouts) {
#define LAYOUTS(KIND, T, a, b)                               \
  check##KIND(1, 1, kuviAddRand##KIND##_##T##_C1IR, a, b);   \
  check##KIND(3, 3, kuviAddRand##KIND##_##T##_C3IR, a, b);   \
  check##KIND(4, 4, kuviAddRand##KIND##_##T##_C4IR, a, b);   \
  check##KIND(4, 3, kuviAddRand##KIND##_##T##_AC4IR, a, b);
  LAYOUTS(Uniform, 8u, uint8_t(3), uint8_t(120))
  LAYOUTS(Uniform, 16u, uint16_t(60000), uint16_t(1))
  LAYOUTS(Uniform, 16s, int16_t(-32768), int16_t(32767))
  LAYOUTS(Uniform, 32f, -0.1f, 7.3f)
  LAYOUTS(Gauss, 8u, uint8_t(3), uint8_t(255))
  LAYOUTS(Gauss, 16u, uint16_t(0), uint16_t(65535))
  LAYOUTS(Gauss, 16s, int16_t(-100), int16_t(-32768))
  LAYOUTS(Gauss, 32f, -0.1f, 7.3f)
}  // clang-format on

TEST(Noise, KnownValues) {
  uint8_t bytes[6] = {};
  uint32_t seed = 0;
  kuviAddRandUniform_8u_C1IR(bytes, 6, {6, 1}, 0, 100, &seed);
  // From seed 0 the first word is 89601512 + 2061989128, read as -2143376656. Times 100 / 2^32
  // that is -49.904, and with the middle of 50 it makes 0.096, rounded to 0.
  EXPECT_EQ((std::vector<int>{bytes, bytes + 6}), (std::vector<int>{0, 13, 21, 40, 35, 74}));
  EXPECT_EQ(seed, 3101859976);

  int16_t words[2] = {};
  seed = 0;
  kuviAddRandGauss_16s_C1IR(words, 4, {2, 1}, 0, 10, &seed);
  EXPECT_EQ((std::vector<int>{words, words + 2}), (std::vector<int>{-13, -4}));
  EXPECT_EQ(seed, 3191461505);
}

// Uniform noise of integers follows the caller's direction, a column of single elements doesn't.
TEST(Noise, Rounding) {
  uint8_t row[6] = {}, column[6] = {};
  uint32_t seed = 0;
  std::fesetround(FE_UPWARD);
  kuviAddRandUniform_8u_C1IR(row, 6, {6, 1}, 0, 100, &seed);
  // The first call has overwritten the seed; both need the same start to be comparable.
  seed = 0;
  kuviAddRandUniform_8u_C1IR(column, 1, {1, 6}, 0, 100, &seed);
  std::fesetround(FE_TONEAREST);
  // Each element is one more than with rounding to nearest: 0.096 becomes 1. The column cuts the
  // fractions off instead.
  EXPECT_EQ((std::vector<int>{row, row + 6}), (std::vector<int>{1, 14, 22, 41, 36, 75}));
  EXPECT_EQ((std::vector<int>{column, column + 6}), (std::vector<int>{0, 13, 21, 40, 35, 74}));
}

// The fourth channel of floats takes part in uniform noise with a 0, which makes its -0 a 0.
TEST(Noise, Alpha) {
  float uniform[4] = {0, 0, 0, -0.0f}, gauss[4] = {0, 0, 0, -0.0f};
  uint32_t seed = 0;
  kuviAddRandUniform_32f_AC4IR(uniform, 16, {1, 1}, 1, 2, &seed);
  kuviAddRandGauss_32f_AC4IR(gauss, 16, {1, 1}, 1, 2, &seed);
  // A comparison with == can't tell -0 from 0, so the sign bit is read.
  EXPECT_FALSE(std::signbit(uniform[3]));
  EXPECT_TRUE(std::signbit(gauss[3]));
}

TEST(Noise, OrderOfChecks) {
  uint8_t b[4] = {};
  uint32_t seed = 0;
  // The order depends on the layout. C1 and AC4 report a null pointer before an empty size, while
  // in C3 and C4 a width of 0 comes first; a height of 0 in C4 comes after the pointers.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAddRandUniform_8u_C1IR(nullptr, 0, {0, 0}, 0, 1, &seed), kuvStatusNullPointer},
      {kuviAddRandGauss_8u_AC4IR(b, 0, {0, 0}, 0, 1, nullptr), kuvStatusNullPointer},
      {kuviAddRandUniform_8u_C3IR(nullptr, 0, {0, 1}, 0, 1, &seed), kuvStatusBadSize},
      {kuviAddRandGauss_8u_C4IR(b, 0, {0, 1}, 0, 1, nullptr), kuvStatusBadSize},
      {kuviAddRandGauss_8u_C4IR(b, 0, {1, 0}, 0, 1, nullptr), kuvStatusNullPointer},
      {kuviAddRandUniform_8u_C1IR(b, 0, {1, 0}, 0, 1, &seed), kuvStatusBadSize},
      {kuviAddRandGauss_8u_C3IR(b, 0, {1, 1}, 0, 1, &seed), kuvStatusBadStep},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
