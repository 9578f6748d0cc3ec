// The direct 32f convolution, bit for bit: each order of additions is written out here as the contract has it.
#include <cfenv>

#include "convolution/convolved.h"

namespace {

using Products = ProductsAt<float>;

// A term of a sum. One that is absent leaves the other operand as it is.
struct Term {
  bool present = false;
  float value = 0;

  Term() = default;
  // Products come in as exact doubles and are rounded here, once, as a float multiplication would
  // round them.
  Term(double v) : present(true), value(static_cast<float>(v)) {}
  // A +0.0 in place of an absent term would turn a sum of -0.0 into +0.0, and the tests compare
  // the signs of zeros.
  Term operator+(Term other) const { return !present ? other : !other.present ? *this : Term(value + other.value); }
};

// With 3 taps t[3] to t[6] are absent, and this shrinks to (d + t[0]) + (t[1] + t[2]).
Term fullForm(Term d, const Term* t) { return ((((((t[4] + t[5]) + t[6]) + d) + t[0]) + t[3]) + (t[1] + t[2])); }

Term validForm(int taps, Term d, const Term* t) {
  if (taps == 5) return (((d + t[0]) + t[4]) + t[3]) + (t[1] + t[2]);
  return (((((d + t[0]) + t[3]) + (t[1] + t[2])) + t[4]) + t[5]) + t[6];
}

// Whether a tap without a pixel is multiplied by 0; e counts from the end of the image's row.
bool takesZero(int channels, int channel, int tap, int e) {
  // Indexed by e, which is at most 5 because no more than 7 taps remain after the blocks. Tap e
  // lies over the first place past the end of the row, and the entry says how many of the three
  // channels multiply it by 0.
  constexpr int channelsWithZero[] = {0, 1, 2, 3, 0, 1};
  if (e < 0) return true;
  if (channels == 3) return tap == e && channel < channelsWithZero[e];
  return e <= 3 ? tap >= 1 && tap <= 3 : e == 5 && tap == 5;
}

// The kernels of these tests have one tap that isn't 0 in each block of eight, whose grouping is free.
float fullOfOneOrThree(const Products& p) {
  // 21 columns split into 16 in blocks and 5 remaining taps; x is the result's place as seen from
  // the first of those.
  const int width = p.image.width, blocks = p.kernel.width / 8 * 8, taps = p.kernel.width % 8, x = p.x - blocks;
  // An absent start lets a sum of -0.0 keep its sign, while a start at +0.0 loses it.
  Term d = p.y < p.kernel.height && (blocks == 0 || p.x < width + 7) ? Term() : Term(0);
  for (int row = p.kernel.height - 1; row >= 0; --row)
    for (int column = 0; column < blocks; ++column)
      if (p.hasRow(row) && p.has(column)) d = d + p(column, row);
  // The remaining taps follow only after all rows of the blocks, bottom row first. With x below 0
  // none of them has reached the image yet.
  for (int row = p.kernel.height - 1; row >= 0 && taps > 0 && x >= 0; --row) {
    if (!p.hasRow(row)) continue;
    Term t[7];
    for (int j = 0; j < taps; ++j)
      if (p.has(blocks + j)) t[j] = p(blocks + j, row);
      else if (takesZero(p.image.channels, p.channel, j, x - width)) t[j] = p.tap(blocks + j, row) * 0.0;
    // In these places the row is added up by itself and the earlier sum joins last, which rounds
    // differently from carrying d through the row. With three channels it is the last pixel of an
    // odd width, such as pixel 8 of 9.
    const bool oldLast = p.image.channels == 1 ? taps == 4 && x >= width : width % 2 == 1 && x == width - 1;
    d = oldLast ? fullForm({}, t) + d : fullForm(d, t);
  }
  return d.value;
}

float fullOfFour(const Products& p) {
  float d = 0;
  for (int row = 0; row < p.kernel.height; ++row)
    for (int column = 0; column < p.kernel.width; ++column) d += static_cast<float>(p(column, row));
  return d;
}

// Columns run from the last to the first here, so the blocks lie at the right: of 11 columns, 10
// to 3 form the block and 2, 1, 0 become t[0], t[1], t[2].
float validOfThree(const Products& p) {
  const int taps = p.kernel.width % 8, results = p.image.width - p.kernel.width + 1;
  Term d;
  for (int row = p.kernel.height - 1; row >= 0; --row)
    for (int column = p.kernel.width - 1; column >= taps; --column) d = d + p(column, row);
  for (int row = p.kernel.height - 1; row >= 0; --row) {
    Term t[7];
    for (int j = 0; j < taps; ++j) t[j] = p(taps - 1 - j, row);
    // x counts in the full shape, where the last valid result lies at the image's last column. If
    // the number of results is odd, that one adds up its row first and d afterwards.
    d = results % 2 == 1 && p.x == p.image.width - 1 ? validForm(taps, {}, t) + d : validForm(taps, d, t);
  }
  return d.value;
}

float validOfFour(const Products& p) {
  float d = 0;
  for (int row = p.kernel.height - 1; row >= 0; --row) {
    const auto t = [&](int column) { return static_cast<float>(p(column, row)); };
    int c = p.kernel.width - 1;
    // With fewer than 8 results a row is summed on its own. c then ends at -1, so the grouped
    // steps below do nothing.
    if (p.image.width - p.kernel.width + 1 < 8) {
      float sum = 0;
      for (; c >= 0; --c) sum += t(c);
      d = sum + d;
    }
    for (; c >= 3; c -= 4) d = ((t(c - 2) + t(c - 1)) + t(c)) + (t(c - 3) + d);
    if (c == 2) d = (t(1) + t(2)) + (t(0) + d);
    if (c == 1) d = (d + t(0)) + t(1);
    if (c == 0) d = d + t(0);
  }
  return d;
}

struct Order {
  int channels;
  ConvAlgType shape;
  float (*expected)(const Products&);
};
// One channel in the valid shape has no entry, since a test of its own compares it with the
// general filter.
constexpr Order orders[] = {{1, kuvConvFull, fullOfOneOrThree},
                            {3, kuvConvFull, fullOfOneOrThree},
                            {4, kuvConvFull, fullOfFour},
                            {3, kuvConvValid, validOfThree},
                            {4, kuvConvValid, validOfFour}};

void expectOrder(const Order& order, const TestImage<float>& image, const TestImage<float>& kernel) {
  const Tested tested(exportFor<float>(order.channels));
  ASSERT_TRUE(convolved(image, kernel, kuvConvDirect | order.shape)->holds([&](int k, int y) {
    return order.expected({image, kernel, order.shape, k, y});
  })) << "shape "
      << order.shape << ", kernel width " << kernel.width;
}

TEST(ConvolveFloats, AddsInTheFixedOrders) {
  for (const Order& order : orders)
    for (int taps : {1, 2, 3, 4, 5, 6, 7, 8, 9, 12, 21})
      for (int more : {0, 1, 6, 7, 30, 75}) {
        const bool full = order.shape == kuvConvFull;
        const int rows = more == 75 ? 11 : 3;
        const TestImage<float> image(taps + more, full && more == 1 ? 2 : rows + 2, order.channels, 1, taps,
                                     more % 2 ? Guard::first : Guard::last);
        TestImage<float> kernel(taps, rows, order.channels, 2, 50 + more);
        fill(kernel, [&](int k, int y) {
          // j counts taps in the order the shape takes them, so the blocks come first either way.
          // Of each eight, row 0 keeps tap 0, row 1 tap 3 and row 2 tap 6; later rows keep none.
          const int j = full ? k / order.channels : taps - 1 - k / order.channels;
          return order.channels == 4 || j >= taps / 8 * 8 || j % 8 == 3 * y ? kernel.get(k, y) : 0;
        });
        expectOrder(order, image, kernel);
      }
}

// On an image of -0.0 and positive taps, a result is +0.0 exactly if it has met a zero that isn't a pixel.
TEST(ConvolveFloats, KeepsTheSignsOfZeros) {
  for (const Order& order : orders)
    for (int taps = 1; taps <= 17; ++taps) {
      TestImage<float> image(taps + 4, 3, order.channels), kernel(taps, 2, order.channels);
      fill(image, [](int, int) { return -0.0f; });
      fill(kernel, [](int, int) { return 1; });
      expectOrder(order, image, kernel);

      // Rounding downward, one -0.0 in place of a missing term would turn the sign of a black image.
      fill(image, [](int, int) { return 0.0f; });
      // The mode must be back to nearest before the ASSERT, which leaves the test on failure and
      // would pass the downward mode on to later tests.
      std::fesetround(FE_DOWNWARD);
      const auto black = convolved(image, kernel, kuvConvDirect | order.shape);
      std::fesetround(FE_TONEAREST);
      ASSERT_TRUE(black->holds([](int, int) { return 0.0f; }))
          << order.channels << " channels, shape " << order.shape << ", " << taps << " taps";
    }
}

TEST(ConvolveFloats, InfiniteTapsMeetZerosOnlyWhereTheRulesSay) {
  for (int channels : {1, 3})
    for (int infinite = 0; infinite < 7; ++infinite) {
      const Tested tested(exportFor<float>(channels));
      const TestImage<float> image(8, 1, channels);
      TestImage<float> kernel(7, 1, channels);
      // Infinity times 0 is NaN and times any other finite pixel infinite, so a NaN reveals a tap
      // that was multiplied by a zero.
      fill(kernel, [&](int k, int) { return k / channels == infinite ? INFINITY : 1; });
      const auto dst = convolved(image, kernel, kuvConvDirect);
      for (int k = 0; k < 14 * channels; ++k)
        ASSERT_EQ(std::isnan(dst->get(k, 0)), std::isnan(fullOfOneOrThree({image, kernel, kuvConvFull, k, 0})))
            << "tap " << infinite << ", element " << k;
    }
}

// The general filter's result for `rows` rows of the reversed kernel, from `firstRow` on.
std::unique_ptr<TestImage<float>> filtered(const TestImage<float>& image, const TestImage<float>& kernel, int firstRow,
                                           int rows) {
  // A convolution is a filter with the kernel turned around in both directions, so the filter's
  // row 0 is the kernel's last row.
  std::vector<float> taps;
  for (int i = firstRow; i < firstRow + rows; ++i)
    for (int j = 0; j < kernel.width; ++j) taps.push_back(kernel.get(kernel.width - 1 - j, kernel.height - 1 - i));
  // The size follows the whole kernel even when only one row is applied, so that the partial
  // results line up and can be added.
  auto dst = std::make_unique<TestImage<float>>(image.width - kernel.width + 1, image.height - kernel.height + 1);
  int32_t specBytes = 0, bufferBytes = 0;
  kuviFilterBorderGetSize({kernel.width, rows}, sizeOf(*dst), kuvDataType32f, kuvDataType32f, 1, &specBytes,
                          &bufferBytes);
  const GuardedBlock spec(specBytes), buffer(bufferBytes);
  kuviFilterBorderInit_32f(taps.data(), {kernel.width, rows}, kuvDataType32f, 1, kuvRoundNearestEven,
                           spec.as<FilterBorderSpec>());
  // The source pointer goes to the mask's centre, (7, 7) for all 15 rows and (7, i) for row i
  // alone; the pixels around it are read from the image itself.
  kuviFilterBorder_32f_C1R(image.at((kernel.width - 1) / 2, firstRow + (rows - 1) / 2), image.step(), dst->data(),
                           dst->step(), sizeOf(*dst), kuvBorderInMem, nullptr, spec.as<FilterBorderSpec>(),
                           buffer.data());
  return dst;
}

TEST(ConvolveFloats, ValidOfOneChannelIsTheGeneralFilter) {
  const TestImage<float> image(27, 25, 1, 1), kernel(15, 15, 1, 2, 2);
  const auto atOnce = filtered(image, kernel, 0, 15);
  EXPECT_TRUE(
      convolved(image, kernel, kuvConvValid | kuvConvDirect)->holds([&](int k, int y) { return atOnce->get(k, y); }));

  // Left to itself it takes a large kernel with 143 results row by row.
  TestImage<float> sum(13, 11);
  fill(sum, [](int, int) { return 0; });
  for (int i = 0; i < 15; ++i) {
    const auto row = filtered(image, kernel, i, 1);
    fill(sum, [&](int k, int y) { return sum.get(k, y) + row->get(k, y); });
  }
  EXPECT_TRUE(convolved(image, kernel, kuvConvValid)->holds([&](int k, int y) { return sum.get(k, y); }));
}

}  // namespace
