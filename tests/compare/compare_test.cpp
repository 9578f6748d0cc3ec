// Comparisons into masks.
#include <cmath>
#include <limits>

#include "compare/constants.h"
#include "kuvi.h"

namespace {

template <class T>
bool holds(T a, T b, ComparisonKind kind) {
  // kind is the index, so this order has to match the values of the constants, beginning with
  // kuvCompareLess as 0.
  const bool relations[] = {a < b, a <= b, a == b, a >= b, a > b};
  return relations[kind];
}
// A float as third argument selects this overload, so check can pass relations and tolerances
// alike.
bool holds(float a, float b, float tolerance) { return std::fabs(a - b) <= tolerance; }

// -1, 0 or 1, most often the same for all channels of a pixel.
int difference(int k, int channels) {
  const int pixel = k / channels;
  // The value modulo 6 picks one channel that gets a difference of its own, while the others share
  // that of the pixel. With three channels, 3, 4 and 5 pick none. So a single channel that
  // deviates has to be noticed, in any position.
  return testValue<uint8_t>(testValue<uint8_t>(pixel) % 6 == k % channels ? k : pixel + 1000) % 3 - 1;
}

// `images` compares two images, `constant` one image with a pixel.
template <class T, class Images, class Constant, class Relation>
void check(int channels, int written, Images images, Constant constant, Relation relation) {
  const Tested tested(images);
  const Constants<T> values(written, [](int c) { return testValue<T>(c + 5); });
  for (int width : testWidths) {
    const TestImage<T> second(width, 2, channels, 3);
    TestImage<T> first(width, 2, channels, 5), toConstants(width, 2, channels, 1);
    // The 0 for the channels beyond written is a filler: expected stops before them.
    const auto value = [&](int k, int) { return k % channels < written ? testValue<T>(k % channels + 5) : T(0); };
    for (int y = 0; y < 2; ++y)
      for (int k = 0; k < width * channels; ++k) {
        // The cast lets integers wrap at the ends of their range: in bytes 255 + 1 gives 0, so
        // such a pair is far apart instead of 1.
        first.set(k, y, static_cast<T>(second.get(k, y) + difference(k + y, channels)));
        toConstants.set(k, y, static_cast<T>(value(k, y) + difference(k + y, channels)));
      }
    const auto expected = [&](const TestImage<T>& a, auto b) {
      return [&a, b, channels, written, relation](int x, int y) -> uint8_t {
        // One channel that fails makes the mask 0. For AC4 written is 3, so the fourth channel has
        // no say.
        for (int k = x * channels; k < x * channels + written; ++k)
          if (!holds(a.get(k, y), b(k, y), relation)) return 0;
        return 255;
      };
    };
    TestImage<uint8_t> mask(width, 2, 1, 1);
    ASSERT_EQ(images(first.data(), first.step(), second.data(), second.step(), mask.data(), mask.step(), {width, 2},
                     relation),
              0);
    ASSERT_TRUE(mask.holds(expected(first, [&](int k, int y) { return second.get(k, y); }))) << "relation " << relation;
    // values converts to a T or to a pointer, whichever this function takes for its constant.
    ASSERT_EQ(constant(toConstants.data(), toConstants.step(), values, mask.data(), mask.step(), {width, 2}, relation),
              0);
    ASSERT_TRUE(mask.holds(expected(toConstants, value))) << "constant, relation " << relation;
  }
}

}  // namespace

TEST(Compare, MasksOfEveryRelation) {
// relation is the variable of the loop around the macro, and its type decides which overload of
// holds is used.
#define CHECK(NAME, TYPE, T, LAYOUT, C, W) \
  check<TYPE>(C, W, kuvi##NAME##_##T##_##LAYOUT##R, kuvi##NAME##C_##T##_##LAYOUT##R, relation);
#define LAYOUTS(...) \
  CHECK(__VA_ARGS__, C1, 1, 1) CHECK(__VA_ARGS__, C3, 3, 3) CHECK(__VA_ARGS__, C4, 4, 4) CHECK(__VA_ARGS__, AC4, 4, 3)
  for (ComparisonKind relation = kuvCompareLess; relation <= kuvCompareGreater; ++relation) {
    LAYOUTS(Compare, uint8_t, 8u)
    LAYOUTS(Compare, uint16_t, 16u)
    LAYOUTS(Compare, int16_t, 16s)
    LAYOUTS(Compare, float, 32f)
  }
  // The images differ by -1, 0 or 1 before rounding, so these tolerances lie at, between and again
  // at the possible distances.
  for (float relation : {0.0f, 0.5f, 1.0f}) {
    LAYOUTS(CompareEqualEps, float, 32f)
  }
}

TEST(Compare, UnusualFloats) {
  const float nan = std::numeric_limits<float>::quiet_NaN(), infinity = std::numeric_limits<float>::infinity();
  const auto kinds = [](float a, float b) {  // one digit for each relation that holds
    // The digit for "less" comes first, so leading zeros are lost: equal values fulfil <=, == and
    // >=, which is 01110 and reads 1110.
    int all = 0;
    for (ComparisonKind kind = kuvCompareLess; kind <= kuvCompareGreater; ++kind) {
      uint8_t constant = 1, image = 1;
      EXPECT_EQ(kuviCompareC_32f_C1R(&a, 4, b, &constant, 1, {1, 1}, kind), 0);
      EXPECT_EQ(kuviCompare_32f_C1R(&a, 4, &b, 4, &image, 1, {1, 1}, kind), 0);
      EXPECT_EQ(constant, image);
      all = 10 * all + (image == 255);
    }
    return all;
  };
  const auto within = [](float a, float b, float tolerance) {
    uint8_t mask = 1;
    EXPECT_EQ(kuviCompareEqualEpsC_32f_C1R(&a, 4, b, &mask, 1, {1, 1}, tolerance), 0);
    return mask == 255 ? 1 : 0;
  };
  // Infinity minus infinity is NaN and within no tolerance, while infinity minus 1 is infinity and
  // not above a tolerance of infinity. 16777218 + 0.5 rounds to 16777218, which is just within.
  const struct {
    int result, expected;
  } cases[] = {
      {kinds(nan, 1), 0},
      {kinds(1, nan), 0},
      {kinds(-0.0f, 0.0f), 1110},
      {kinds(infinity, infinity), 1110},
      {kinds(-infinity, 1), 11000},
      {within(0.0f, -0.0f, -0.0f), 1},
      {within(1, 1, nan), 0},
      {within(infinity, infinity, infinity), 0},
      {within(infinity, 1, infinity), 1},
      {within(16777218, -0.5f, 16777218), 1},  // the difference is rounded first
  };
  for (const auto& c : cases) EXPECT_EQ(c.result, c.expected) << "case " << &c - cases;

  // NaN in the fourth channel would fail even against itself, so a mask of 255 shows that this
  // channel is ignored.
  const float pixel[4] = {1, 2, 3, nan};
  uint8_t mask = 0;
  EXPECT_EQ(kuviCompareC_32f_AC4R(pixel, 16, pixel, &mask, 1, {1, 1}, kuvCompareEqual), 0);
  EXPECT_EQ(mask, 255);
}

TEST(Compare, OrderOfChecks) {
  const uint8_t p[4] = {};
  const float f[4] = {};
  uint8_t mask = 7;
  // Faults are taken away one after the other, which shows the order: pointers, steps, size, then
  // mode or tolerance. Modes are refused on both sides, 5 as well as -1.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviCompareC_8u_C3R(p, 0, nullptr, &mask, 0, {0, 1}, 5), kuvStatusNullPointer},
      {kuviCompare_8u_C1R(p, 1, p, 0, &mask, 1, {0, 1}, 5), kuvStatusBadStep},
      {kuviCompare_8u_C1R(p, 1, p, 1, &mask, 1, {0, 1}, 5), kuvStatusBadSize},
      {kuviCompare_8u_C1R(p, 1, p, 1, &mask, 1, {1, 1}, 5), kuvStatusBadMode},
      {kuviCompareC_8u_C1R(p, 1, 0, &mask, 1, {1, 1}, -1), kuvStatusBadMode},
      {kuviCompareEqualEps_32f_C1R(f, 4, f, 4, &mask, 1, {0, 1}, -1), kuvStatusBadSize},
      {kuviCompareEqualEpsC_32f_C3R(f, 4, f, &mask, 1, {1, 1}, -1), kuvStatusBadEpsilon},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // None of the refused calls may write to the mask.
  EXPECT_EQ(mask, 7);
}
