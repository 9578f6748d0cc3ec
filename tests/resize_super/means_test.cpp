// Super-sampling without a shift: tiles against exact means, and the few results that are fixed beyond that.
#include <cfenv>

#include "resize_super/reducer.h"

namespace {

// Reduces images through Reducer and compares the results with exact means, or with fixed numbers
// where rounding, a sign or the last bit matters. A test fills a source, builds a Reducer from the
// two sizes and runs it into a destination whose own size is that of the tile; the tile's corner
// is passed separately. The typed tests cover integers and floats alike, the others a single
// behaviour each. The rounding mode is the one state that could leak between tests, so it is set
// back after use.
template <class T>
class Means : public ::testing::Test {};
using Types = ::testing::Types<uint8_t, uint16_t, int16_t, float>;
TYPED_TEST_SUITE(Means, Types);

TYPED_TEST(Means, EveryTileHoldsTheMeansOfItsArea) {
  using T = TypeParam;
  const struct {
    kuviSize src, dst;
  } cases[] = {{{37, 9}, {37, 9}},   {{70, 14}, {35, 7}},  {{6, 6}, {3, 3}},       {{40, 23}, {40, 7}},
               {{53, 6}, {20, 6}},   {{60, 15}, {40, 10}}, {{100, 17}, {75, 9}},   {{64, 30}, {24, 7}},
               {{99, 21}, {33, 7}},  {{7, 5}, {1, 1}},     {{1201, 7}, {1000, 5}}, {{1400, 6}, {600, 5}},
               {{1153, 5}, {31, 2}}, {{1700, 7}, {3, 2}},  {{33, 700}, {9, 2}},    {{20, 514}, {10, 2}},
               {{108, 28}, {27, 7}}};
  // Rounding to an integer costs up to 0.5, and the rest is room for inexact weights. Floats get
  // an absolute bound of about 0.0031.
  const double tolerance = sizeof(T) == 1 ? 0.501 : sizeof(T) == 2 ? 0.6 : 2e-6 * 1563;
  // Runs through the four pairs of call form and guard side. A case takes 9 turns, one more than
  // two rounds of four, so the same layout and tile meet another pair in the next case.
  int turn = 0;
  for (const auto& c : cases) {
    for (int channels : {1, 3, 4}) {
      const int w = c.dst.width, h = c.dst.height;
      const TestImage<T> src(c.src.width, c.src.height, channels);
      // The second tile stays inside even the smallest images: a width of 3 gives columns 1 and 2,
      // a width of 1 gives column 0.
      for (kuviRect tile : {kuviRect{0, 0, w, h}, {w / 3, h / 2, w / 2 + 1, h - h / 2}, {w - 1, 0, 1, 1}}) {
        ++turn;
        SCOPED_TRACE(::testing::Message() << c.src.width << " to " << w << ", C" << channels << (turn % 2 ? "R_L" : "R")
                                          << ", at " << tile.x);
        TestImage<T> dst(tile.width, tile.height, channels, 3 * sizeof(T));
        const Reducer<T> reducer(c.src, c.dst, {}, turn % 2);
        ASSERT_EQ(reducer.run(src, dst, {tile.x, tile.y}, turn % 4 < 2 ? Guard::first : Guard::last), 0);
        ASSERT_TRUE(within(dst, tolerance,
                           [&](int k, int y) { return exactMean(src, c.dst, tile.x * channels + k, tile.y + y); }));
      }
    }
  }
}

TYPED_TEST(Means, TheEndsOfTheRangeStay) {
  using T = TypeParam;
  if constexpr (std::is_integral_v<T>) {
    for (T value : {std::numeric_limits<T>::min(), std::numeric_limits<T>::max()}) {
      // Halving 514 rows adds up 257 of them, and 257 * 255 = 65535 is the largest sum of bytes
      // that fits in 16 bits. With 516 rows it is 258 * 255 = 65790, which doesn't.
      for (kuviSize from : {kuviSize{34, 4}, {51, 514}, {51, 516}, {40, 3}}) {
        TestImage<T> src(from.width, from.height), dst(17, 2);
        fillWith(src, [&](int, int) { return value; });
        Reducer<T>(from, {17, 2}).run(src, dst);
        EXPECT_TRUE(dst.holds([&](int, int) { return value; }));
      }
    }
  }
}

TEST(Halves, BytesFollowTheRoundingModeAndHalvedWordsDoNot) {
  // The means of n x n pixels are 0.5, 1.5, 2.5 and 1.75 in turns.
  const auto reduced = [](auto zero, int n, int mode) {
    using T = decltype(zero);
    TestImage<T> src(16 * n, n), dst(16, 1);
    // One pixel carries the sum of its whole area. For n = 4 the first is 2 * 16 / 4 = 8, and 8 /
    // 16 = 0.5.
    fillWith(src,
             [n](int k, int y) { return y == 0 && k % n == 0 ? std::array{2, 6, 10, 7}[k / n % 4] * n * n / 4 : 0; });
    const Reducer<T> reducer({16 * n, n}, {16, 1});
    std::fesetround(mode);
    reducer.run(src, dst);
    std::fesetround(FE_TONEAREST);
    // All 16 columns must repeat the first four, so these can stand for the whole row.
    EXPECT_TRUE(dst.holds([&](int k, int) { return dst.get(k % 4, 0); }));
    return std::array<int, 4>{dst.get(0, 0), dst.get(1, 0), dst.get(2, 0), dst.get(3, 0)};
  };
  for (int n : {2, 4}) {
    EXPECT_EQ(reduced(uint8_t{}, n, FE_TONEAREST), (std::array{0, 2, 2, 2}));
    EXPECT_EQ(reduced(uint8_t{}, n, FE_UPWARD), (std::array{1, 2, 3, 2}));
  }
  EXPECT_EQ(reduced(int16_t{}, 2, FE_UPWARD), (std::array{0, 2, 2, 2}));
}

// One source pixel of 1 shows the weight and the scale, whatever the order of additions.
TEST(Floats, WholePeriodsHaveLowThirdsAndThreeToOneItsOwnScale) {
  // The two floats are neighbours: 1.0f / 3 is rounded up, and low is one unit in the last place
  // below it.
  constexpr float third = 1.0f / 3, low = 0x1.555554p-2f;
  // From 4 to 3, the first result covers pixel 0 and a third of pixel 1. Its scale is 3 / 4 across
  // and 1 / 2 down, together 0.375. The first two cases differ only in the width of the tile, 3 or
  // 2, and so in the third that is used.
  const struct {
    kuviSize src, dst;
    int channels, tileWidth, pixel;
    float expected;
  } cases[] = {{{4, 2}, {3, 1}, 1, 3, 1, low * 0.375f},
               {{4, 2}, {3, 1}, 1, 2, 1, third * 0.375f},
               {{4, 1}, {3, 1}, 1, 3, 1, third * 0.75f},
               {{5, 2}, {3, 1}, 3, 3, 1, 2 * low * (0.6f / 2)},
               {{7, 2}, {3, 1}, 4, 3, 2, low * (3.0f / 7 / 2)},
               {{8, 2}, {3, 1}, 4, 3, 2, 2 * low * 0.1875f},
               {{8, 2}, {3, 1}, 3, 3, 2, 2 * third * 0.1875f},
               {{3, 3}, {1, 1}, 1, 1, 0, third / 3},
               {{3, 3}, {1, 1}, 4, 1, 0, third / 3},
               {{3, 3}, {1, 1}, 3, 1, 0, third * third}};
  for (const auto& c : cases) {
    TestImage<float> src(c.src.width, c.src.height, c.channels), dst(c.tileWidth, 1, c.channels);
    fillWith(src, [&](int k, int y) { return y == 0 && k / c.channels == c.pixel; });
    Reducer<float>(c.src, c.dst).run(src, dst);
    EXPECT_EQ(dst.get(0, 0), c.expected) << "case " << &c - cases;
  }
}

TEST(Floats, InfinityReachesOnlyThePixelsThatCoverIt) {
  for (std::optional<Shift> shift : {std::optional<Shift>{}, {{-0.5, 0.25}}}) {
    for (kuviSize to : {kuviSize{30, 30}, {24, 28}, {17, 40}}) {
      TestImage<float> src(40, 40, 3), dst(to.width, to.height, 3);
      // As 22 is 1 more than a multiple of 3, the infinities fall on each channel in turn. A
      // weight of 0 on a neighbouring pixel would show, since 0 times infinity is NaN.
      fillWith(src, [](int k, int y) { return k % 22 == 0 && y % 7 == 3 ? INFINITY : 0.0f; });
      Reducer<float>({40, 40}, to, shift).run(src, dst);
      EXPECT_TRUE(dst.holds([&](int k, int y) { return float(exactMean(src, to, k, y, shift.value_or(Shift{}))); }));
    }
  }
}

TEST(Floats, NegativeZeroSurvivesOnlyACopy) {
  TestImage<float> src(20, 4);
  fillWith(src, [](int, int) { return -0.0f; });
  for (kuviSize to : {kuviSize{20, 4}, {10, 4}, {20, 3}}) {
    TestImage<float> dst(to.width, to.height);
    Reducer<float>({20, 4}, to).run(src, dst);
    // Adding -0 to a sum that begins at +0 gives +0. Only equal sizes, with 20 * 4 = 80 pixels,
    // keep the sign; reducing either axis alone loses it.
    EXPECT_TRUE(dst.holds([&](int, int) { return to.width * to.height == 80 ? -0.0f : 0.0f; }));
  }
}

}  // namespace
