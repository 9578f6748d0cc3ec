// The direct 8u and 16s convolutions, bit for bit.
#include <cfenv>
#include <cmath>

#include "convolution/convolved.h"

namespace {

struct Case {
  kuviSize image, kernel;
};
// Narrow and wide rows, several strips, and kernels too high or too wide to be taken at once.
constexpr Case cases[] = {{{1, 1}, {1, 1}},    {{3, 4}, {2, 3}},    {{4, 3}, {4, 1}},     {{10, 4}, {7, 2}},
                          {{11, 4}, {7, 3}},   {{17, 5}, {3, 3}},   {{33, 6}, {6, 5}},    {{50, 3}, {11, 3}},
                          {{1400, 5}, {3, 4}}, {{20, 64}, {3, 60}}, {{26, 22}, {21, 20}}, {{400, 2}, {390, 1}}};

// Calls test 72 times: 12 cases by 3 channel counts by 2 shapes. A failed ASSERT inside test ends
// just that call, and the loops go on.
template <class Test>
void eachCase(Test test) {
  for (const Case& c : cases)
    for (int channels : {1, 3, 4})
      for (ConvAlgType shape : {kuvConvFull, kuvConvValid}) {
        SCOPED_TRACE(testing::Message() << "image width " << c.image.width << ", shape " << shape);
        test(c, channels, shape);
      }
}

TEST(ConvolveBytes, GivesTheExactSumTimesTheReciprocal) {
  eachCase([](Case c, int channels, ConvAlgType shape) {
    const Tested tested(exportFor<uint8_t>(channels));
    const TestImage<uint8_t> image(c.image.width, c.image.height, channels, 1, 1,
                                   channels == 3 ? Guard::first : Guard::last);
    const TestImage<uint8_t> kernel(c.kernel.width, c.kernel.height, channels, 0, 2);
    const int divisor = 100 * c.kernel.width * c.kernel.height + 1;
    ASSERT_TRUE(convolved(image, kernel, kuvConvDirect | shape, divisor)->holds([&](int k, int y) {
      // The sum stays exact until its one rounding to float. Under the 21 by 20 kernel it can pass
      // 2^24, where that rounding starts to matter.
      return divided<uint8_t>(static_cast<float>(ProductsAt(image, kernel, shape, k, y).sum()), divisor);
    }));
  });
}

TEST(ConvolveBytes, RoundsHalvesToEvenButUpInNarrowFullImages) {
  const struct {
    // 5 / 2 = 2.5 becomes 3 in the full image 3 pixels wide and 2 in the other two. Negative
    // quotients saturate to 0.
    int width, shape, divisor, expected;
  } rows[] = {{3, kuvConvFull, 2, 3},  {4, kuvConvFull, 2, 2},  {3, kuvConvValid, 2, 2},
              {3, kuvConvFull, -1, 0}, {4, kuvConvFull, -1, 0}, {20, kuvConvValid, -2, 0}};
  for (const auto& row : rows) {
    SCOPED_TRACE("case " + std::to_string(&row - rows));
    TestImage<uint8_t> image(row.width, 1), kernel(1, 1);
    fill(image, [](int, int) { return 5; });
    kernel.set(0, 0, 1);
    EXPECT_TRUE(convolved(image, kernel, row.shape, row.divisor)->holds([&](int, int) { return row.expected; }));
  }
}

// 512 window rows add up to 100.5 times the divisor, a tie; `extra` rows then add 1 each. Rows added as floats lose
// every 1. The exact total as a float loses one, but not three. The shift loses none.
TEST(ConvolveBytes, EachPathKeepsItsOwnPrecisionAbove2To24) {
  // Two taps of 128 over pixels of 201 give 51456 a row and 26345472 in 512 rows, which is 100.5 *
  // 2^18. Floats are 2 apart there: 1 more is a tie that falls back, while 3 more round up to 4
  // and lift the result to 101.
  const struct {
    int channels, width, taps, extra, expected;
  } rows[] = {{1, 18, 3, 1, 101}, {1, 17, 3, 3, 100}, {1, 18, 2, 3, 100}, {3, 10, 3, 3, 100},
              {3, 11, 3, 3, 101}, {3, 11, 3, 1, 100}, {4, 10, 3, 3, 100}, {4, 11, 3, 3, 101}};
  for (const auto& row : rows) {
    const Tested tested(exportFor<uint8_t>(row.channels));
    TestImage<uint8_t> image(row.width, 512 + row.extra, row.channels), kernel(row.taps, image.height, row.channels);
    fill(image, [](int, int y) { return y < 512 ? 201 : 1; });
    // The kernel is flipped against the image, so its last 512 rows meet the bright pixel rows,
    // and its first `extra` rows, with a single 1 each, meet the rows of 1.
    fill(kernel, [&](int k, int y) { return y >= row.extra ? (k < 2 * row.channels ? 128 : 0) : k < row.channels; });
    EXPECT_TRUE(convolved(image, kernel, kuvConvDirect | kuvConvValid, 1 << 18)->holds([&](int, int) {
      return row.expected;
    })) << row.width
        << " pixels, " << row.taps << " taps";
  }
}

// Whatever the caller's mode; and only the paths of at least 3 taps and 16 results.
TEST(ConvolveBytes, PowersOfTwoDivideWithTiesToEven) {
  TestImage<uint8_t> image(18, 1), kernel(3, 1);
  fill(image, [](int k, int) { return k; });
  // Only column 0 counts, and in the valid shape it lies over pixel k + 2. Pixel 2 gives 0.5 and
  // so 0, pixel 6 gives 1.5 and so 2.
  fill(kernel, [](int k, int) { return k == 0; });
  for (int direction : {FE_UPWARD, FE_DOWNWARD, FE_TOWARDZERO}) {
    std::fesetround(direction);
    const auto quarters = convolved(image, kernel, kuvConvDirect | kuvConvValid, 4);
    std::fesetround(FE_TONEAREST);
    EXPECT_TRUE(quarters->holds([](int k, int) { return std::lrint((k + 2) / 4.0); }));
  }
  for (auto* white : {&image, &kernel}) fill(*white, [](int, int) { return 255; });
  EXPECT_TRUE(convolved(image, kernel, kuvConvDirect | kuvConvValid, 256)->holds([](int, int) { return 255; }));
}

TEST(ConvolveBytes, WhiteStaysBrightUnderHugeKernels) {
  // 65025 * 181 * 181 = 2130284025 still fits in int32_t, but for side 200 the sum is 2601000000
  // and fits only unsigned. Taken as negative it would saturate to black.
  for (int side : {181, 200})
    for (int divisor : {1 << 24, 1 << 30, 255 * side * side}) {
      TestImage<uint8_t> image(side + 15, side), kernel(side, side);
      for (auto* white : {&image, &kernel}) fill(*white, [](int, int) { return 255; });
      EXPECT_TRUE(convolved(image, kernel, kuvConvDirect | kuvConvValid, divisor)->holds([&](int, int) {
        return saturatedTo<uint8_t>(65025.0 * side * side / divisor);
      }));
    }
}

// --- 16s.

using Products = ProductsAt<int16_t>;

// `count` products of a kernel row from the j-th on, in the order in which the shape meets them, as one float.
float group(const Products& p, bool full, int row, int j, int count) {
  // Two products add up exactly in a double, so each group is rounded to float once. A group may
  // run past the last tap, where p gives 0.
  double sum = 0;
  for (int k = j; k < j + count; ++k) sum += p(full ? k : p.kernel.width - 1 - k, row);
  return static_cast<float>(sum);
}

float sumOfShorts(const Products& p, bool full) {
  const int channels = p.image.channels, taps = p.kernel.width, results = p.image.width - taps + 1;
  const bool lastRow = !full && p.y == p.image.height - 1, lastPixel = p.x == p.image.width - 1;
  float sum = 0;
  for (int i = 0; i < p.kernel.height; ++i) {
    const bool rotated = lastRow && channels == 4;
    // For four channels the last valid row starts with kernel row 0: 4 rows go 0, 3, 2, 1 instead
    // of 3, 2, 1, 0.
    const int row = rotated ? (i == 0 ? 0 : p.kernel.height - i) : p.kernel.height - 1 - i;
    // The number of results worked out together decides the grouping below. For kernel row 0 in
    // the last valid row, the last pixel stands alone, apart from the other results - 1.
    const int together = lastRow && row == 0 ? (lastPixel ? 1 : results - 1) : results;
    if (!full && channels == 3 && together + taps < 12) {
      float own = 0;
      // Seven taps go as 2, 2, 1, 1, 1: pairs while whole fours last, then singles. n is set
      // inside the call and then moves j on.
      for (int j = 0, n; j < taps; j += n) own += group(p, full, row, j, n = j < taps / 4 * 4 ? 2 : 1);
      sum += own;
    } else {
      const int n = (full && p.image.width < 4) || (rotated && row == 0 && lastPixel) ? 1 : 2;
      for (int j = 0; j < taps; j += n) sum += group(p, full, row, j, n);
    }
  }
  return sum;
}

// Products that are large and cancel along a row leave little but the rounding of their sums.
void fillCancelling(TestImage<int16_t>& image, TestImage<int16_t>& kernel) {
  // In row 0 six columns get 30001, 30002, 30003 and the same three negated; an odd last column
  // gets 1. A product is near 9.6e8, where floats are 64 apart, so the order of additions shows in
  // what is left.
  const int channels = image.channels;
  fill(image, [&](int k, int y) { return 32001 + testValue<uint8_t>(k * 77 + y) % 2; });
  fill(kernel, [&](int k, int y) {
    const int x = k / channels, half = kernel.width / 2, weight = 30001 + 2 * y + x % std::max(half, 1);
    return x < half ? weight : x < 2 * half ? -weight : 1;
  });
}

TEST(ConvolveShorts, AddsPairsOfProductsInFloats) {
  eachCase([](Case c, int channels, ConvAlgType shape) {
    // The valid shape of one channel adds up in other ways, which the last two tests cover.
    if (channels == 1 && shape == kuvConvValid) return;
    const Tested tested(exportFor<int16_t>(channels));
    TestImage<int16_t> image(c.image.width, c.image.height, channels, 1, 1, channels == 4 ? Guard::first : Guard::last);
    TestImage<int16_t> kernel(c.kernel.width, c.kernel.height, channels, 1, 2);
    const auto expectSums = [&](int divisor) {
      ASSERT_TRUE(convolved(image, kernel, kuvConvDirect | shape, divisor)->holds([&](int k, int y) {
        return divided<int16_t>(sumOfShorts({image, kernel, shape, k, y}, shape == kuvConvFull), divisor);
      }));
    };
    expectSums(-70001);
    fillCancelling(image, kernel);
    expectSums(c.kernel.height * 3);
  });
}

TEST(ConvolveShorts, TheLargestPairSumDoesNotWrap) {
  TestImage<int16_t> image(20, 1), kernel(2, 1);
  // -32768 squared is 2^30, and two of them make 2^31, one more than int32_t holds. Divided by
  // 2^17 that is 16384; at the ends, k = 0 and 20, a single product gives 8192.
  for (auto* lowest : {&image, &kernel}) fill(*lowest, [](int, int) { return -32768; });
  EXPECT_TRUE(convolved(image, kernel, kuvConvFull, 131072)->holds([](int k, int) { return k % 20 ? 16384 : 8192; }));
  EXPECT_TRUE(convolved(image, kernel, kuvConvFull, 1)->holds([](int, int) { return 32767; }));
}

TEST(ConvolveShorts, LargeKernelsWithFewResultsAddInFourLanes) {
  for (int taps : {15, 16, 39})
    for (int padding : {0, 1}) {
      TestImage<int16_t> image(taps + 9, 30, 1, padding), kernel(taps, 28);
      fillCancelling(image, kernel);
      const auto rowSum = [&](const Products& p, int row) {
        // From 16 taps on, lead is the number of single steps up to an address divisible by 16: a
        // remainder of 6 leaves 10 bytes, or 5 shorts.
        const uintptr_t address = reinterpret_cast<uintptr_t>(image.at(p.x - (taps - 1), p.y - row));
        const int lead = taps >= 16 && address % 2 == 0 ? static_cast<int>(-address % 16 / 2) : 0;
        std::vector<int> steps(lead, 1);
        // 39 taps with a lead of 5 go as five 1s, one 16, then 8, 2, 1 to fill up the sixteen that
        // the lead began, then 4, 2, 1.
        steps.insert(steps.end(), taps / 16 - (lead > 0), 16);
        for (int rest : {lead > 0 ? 16 - lead : 0, taps % 16})
          for (int step : {8, 4, 2, 1})
            if (rest & step) steps.push_back(step);
        float lanes[4] = {};
        int j = 0;
        for (int step : steps) {
          // Every step starts at lane 0 and gives each further pair to the next lane, wrapping
          // after four, so steps of 1 and 2 touch lane 0 alone.
          for (int m = 0; 2 * m < step; ++m) lanes[m % 4] += group(p, false, row, j + 2 * m, std::min(step, 2));
          j += step;
        }
        return (lanes[0] + lanes[2]) + (lanes[1] + lanes[3]);
      };
      EXPECT_TRUE(convolved(image, kernel, kuvConvValid, 40)->holds([&](int k, int y) {
        float sum = 0;
        for (int row = 27; row >= 0; --row) sum += rowSum({image, kernel, kuvConvValid, k, y}, row);
        return divided<int16_t>(sum, 40);
      })) << taps
          << " taps";
    }
}

TEST(ConvolveShorts, ValidOfOneChannelScalesTheKernelAndFilters) {
  TestImage<int16_t> image(37, 6, 1, 1), kernel(4, 3, 1, 1);
  fill(kernel, [](int k, int y) { return 3 * k - y - 2; });
  for (int divisor : {2, -64})
    EXPECT_TRUE(convolved(image, kernel, kuvConvValid, divisor)->holds([&](int k, int y) {
      // Sums stay within 38 * 32768 = 1245184, exact even as floats, and both divisors are powers
      // of two, so the only rounding is the one in saturatedTo.
      return saturatedTo<int16_t>(Products(image, kernel, kuvConvValid, k, y).sum() / divisor);
    }));
}

}  // namespace
