// The general filter with kernels of floats and doubles: every order of adding the products, bit for bit.
#include <algorithm>
#include <cfenv>
#include <cmath>

#include "filter/general.h"
#include "support/rounded.h"

namespace {

template <class Real>
using Product = std::function<Real(int row, int column)>;

// The returned function refers to `kernel` and `at`, so both must outlive it.
template <class Real, class T>
Product<Real> productsOf(const Kernel<Real>& kernel, const Result<T>& at) {
  return [&](int row, int column) -> Real { return kernel(row, column) * at.window(row, column); };
}

// Under rounding to nearest, a start of -0.0 leaves the first product as it is, even a negative
// zero, while a start of 0.0 turns that into 0.0.
template <class Real>
Real inTurn(Real sum, const Product<Real>& p, int rows, int begin, int end) {
  for (int row = 0; row < rows; ++row)
    for (int column = begin; column < end; ++column) sum += p(row, column);
  return sum;
}

// The odd columns of a row gather in their own sum, which joins the total before an odd last
// column. A row of 5 adds p0 and p2, then (p1 + p3), then p4.
float oddColumnsApart(const Product<float>& p, kuviSize size) {
  float sum = 0;
  for (int row = 0; row < size.height; ++row) {
    float odd = 0;
    for (int column = 0; column < size.width / 2 * 2; ++column) (column % 2 ? odd : sum) += p(row, column);
    sum += odd;
    if (size.width % 2) sum += p(row, size.width - 1);
  }
  return sum;
}

// --- 32f.

float rule32f(const Kernel<float>& kernel, const Result<float>& at) {
  // The first index is channels / 2, which takes 1, 3 and 4 channels to 0, 1 and 2; the second is
  // the number of columns in the group less one. Addition of floats is not associative, so the
  // parentheses are part of the expected result.
  static const char* const groupings[3][8] = {{"0+D", "0+D+1", "0+D+(1+2)", "0+3+(1+2)+D", "4+D+(0+3+(1+2))",
                                               "0+3+(1+2)+4+5+D", "0+3+(1+2)+4+5+(6+D)", "1+2+(0+3)+4+5+(6+(7+D))"},
                                              {"D+0", "D+0+1", "D+0+(1+2)", "D+0+3+(1+2)", "D+0+4+3+(1+2)",
                                               "D+0+3+(1+2)+4+5", "D+0+3+(1+2)+4+5+6", "D+0+3+(1+2)+4+5+(6+7)"},
                                              {"D+0", "D+0+1", "D+0+1+2", "D+0+1+(2+3)", "D+(0+1+(2+3))+4",
                                               "D+(0+1+(2+3))+(4+5)", "0+1+(2+3)+D+6+(4+5)",
                                               "4+5+(6+(7+(0+1+(2+3)+D)))"}};
  const auto p = productsOf(kernel, at);
  const int width = kernel.size.width, height = kernel.size.height;
  // A part is narrow up to the kernel's width, plus 8 for one channel: with 3 taps across, 11
  // columns are narrow and 12 are wide.
  if (at.width <= width + (at.channels == 1 ? 8 : 0))
    return at.channels == 4 ? inTurn(0.0f, p, height, 0, width) : oddColumnsApart(p, kernel.size);

  // In this last column each group is summed by itself from -0.0 and then joins the total;
  // elsewhere the total enters the group at D.
  const bool groupsApart = at.channels == 3 && at.width % 2 && at.x == at.width - 1;
  float sum = -0.0f;
  const auto add = [&](int row, int first, int count) {
    const float value = grouped<float>(groupings[at.channels / 2][count - 1], groupsApart ? -0.0f : sum,
                                       [&](int q) { return p(row, first + q); });
    sum = groupsApart ? sum + value : value;
  };
  // The groups of eight of all rows come first, then the remainders. With 18 columns and 2 rows,
  // columns 16 and 17 of row 0 wait until row 1 has added its columns 0 to 15.
  for (int row = 0; row < height; ++row)
    for (int first = 0; first + 8 <= width; first += 8) add(row, first, 8);
  for (int row = 0; row < height && width % 8; ++row) add(row, width / 8 * 8, width % 8);
  return sum;
}

TEST(FloatKernel, FloatsOfEveryKernelWidthInNarrowAndWideParts) {
  for (const Form<float>& form : forms32f)
    for (int width = 1; width <= 18; ++width) {
      const Tested tested(form.run);
      const auto kernel = randomKernel<float>({width, 2 + width % 2}, -1, 1);
      const auto rule = [&](const auto& at) { return rule32f(kernel, at); };
      // With one channel, 8 more columns than the kernel is the last narrow width and 9 the first
      // wide one; for 3 and 4 channels the change lies between 0 and 1.
      for (int more : {0, 1, 2, 8, 9}) ASSERT_TRUE(filters(form, kernel, {width + more, 3}, kuvBorderInMem, rule));
      ASSERT_TRUE(filters(form, kernel, {2 * width + 39, 8}, width % 2 ? kuvBorderConstant : kuvBorderMirror, rule));
    }
}

TEST(FloatKernel, OnlyWidePartsKeepANegativeZero) {
  // Zeros times -1 make every product -0.0, so the sign of the result tells which zero the sum
  // began with.
  const Kernel<float> kernel{{3, 1}, {-1, -1, -1}};
  const std::function<float(float)> zeros = [](float) { return 0.0f; };
  EXPECT_TRUE(filters(forms32f[0], kernel, {12, 1}, kuvBorderInMem, [](auto&&) { return -0.0f; }, zeros));
  EXPECT_TRUE(filters(forms32f[0], kernel, {11, 1}, kuvBorderInMem, [](auto&&) { return 0.0f; }, zeros));
}

// In that mode a sum that began with -0.0 would keep its sign.
TEST(FloatKernel, BlackStaysPositiveWhenTheCallerRoundsDownward) {
  const auto check = []<class T>(Form<T> form, kuviSize size) {
    const Tested tested(form.run);
    const std::function<T(T)> zeros = [](T) { return T{0}; };
    const Kernel<T> ones{size, std::vector<T>(size.width * size.height, 1)};
    std::fesetround(FE_DOWNWARD);
    // The rule is a constant because rule32f starts wide parts at -0.0 and would itself give -0.0
    // in this mode. A failed EXPECT still goes on to restore the rounding mode for later tests; an
    // ASSERT would return first.
    EXPECT_TRUE(filters(form, ones, {21, 2}, kuvBorderInMem, [](auto&&) { return T{0}; }, zeros));
    std::fesetround(FE_TONEAREST);
  };
  for (const Form<float>& form : forms32f) check(form, {3, 3});
  for (kuviSize size : {kuviSize{4, 1}, {1, 3}, {3, 3}, {7, 2}}) check(form64f, size);
}

// --- Integer images.

template <class T>
float sumOnIntegers(const Kernel<float>& kernel, const Result<T>& at) {
  const auto p = productsOf(kernel, at);
  const int width = kernel.size.width, height = kernel.size.height, elements = at.width * at.channels;
  float weight = 0;
  for (float tap : kernel.taps) weight += std::abs(tap);
  const int narrow = at.channels == 1 ? 16 : at.channels == 3 ? 5 : 4;
  // The simple orders serve narrow parts, kernels of one or two columns, and 16-bit images whose
  // absolute taps add up to more than the type's maximum, which is 32767 for int16_t.
  if (width < 3 || at.width <= narrow || (sizeof(T) == 2 && weight > std::numeric_limits<T>::max()))
    return at.channels == 1 ? oddColumnsApart(p, kernel.size) : inTurn(0.0f, p, height, 0, width);

  // True for the elements after the last whole four of a row: 17 pixels of 3 channels are 51
  // elements, so 48 to 50 qualify.
  const bool rowEnd = at.x * at.channels + at.channel >= elements / 4 * 4;
  const bool alone = at.height % 2 && at.y == at.height - 1;
  float sum = 0;
  for (int row = 0; row < height; ++row) {
    const Product<float> inRow = [&](int, int column) { return p(row, column); };
    // At the end of a line each kernel row is summed from zero and then added. Elsewhere the total
    // runs through the rows, and for widths such as 5 and 9 it may enter amid the last five
    // columns: width 9 adds p0 to p3 to the total, then forms p4 + p5 + p6 + total + p7 + p8. The
    // kernel's first row, its last row on odd lines, and a last line without a partner keep the
    // plain order.
    if (rowEnd) sum += inTurn(0.0f, inRow, 1, 0, width);
    else if (width % 4 != 1 || alone || row == 0 || (at.y % 2 && row == height - 1))
      sum = inTurn(sum, inRow, 1, 0, width);
    else
      sum = grouped<float>("0+1+2+D+3+4", inTurn(sum, inRow, 1, 0, width - 5),
                           [&](int q) { return p(row, width - 5 + q); });
  }
  return sum;
}

template <class T>
auto ruleOnIntegers(const Kernel<float>& kernel) {
  return [&kernel](const Result<T>& at) {
    // The offset joins the float sum before rounding, and saturation comes last: 2.5 - 7 = -4.5 is
    // rounded and then becomes 0 in uint8_t.
    const float value = sumOnIntegers(kernel, at) + static_cast<float>(kernel.offset);
    using Limits = std::numeric_limits<T>;
    return static_cast<T>(std::clamp<double>(rounded(value, kernel.mode), Limits::min(), Limits::max()));
  };
}

// Large taps that cancel on a nearly flat image: their rounding errors, and so their order, reach the results.
template <class T>
void checkOrdersOn(const Form<T> (&forms)[3]) {
  const std::function<T(T)> nearlyFlat = [](T v) { return std::numeric_limits<T>::max() - (v % 16 == 1); };
  for (kuviSize size : {kuviSize{3, 3}, {5, 4}, {9, 3}, {5, 1}, {2, 3}, {1, 6}, {4, 2}})
    for (const Form<T>& form : forms)
      for (double large : {1000.0, 40000.0}) {
        const Tested tested(form.run);
        auto kernel = randomKernel<float>(size, -large, large);
        double total = 0;
        for (float tap : kernel.taps) total += tap;
        // The last tap takes up the excess, so the taps sum to about 0.5: a total of 700 lowers it
        // by 699.5. On an image near the maximum the results then lie mid-range, where clamping
        // cannot hide a different order.
        kernel.taps.back() -= static_cast<float>(total - 0.5);
        kernel.mode = size.width % 3;
        const auto rule = ruleOnIntegers<T>(kernel);
        for (int width : {4, 5, 6, 16, 17}) ASSERT_TRUE(filters(form, kernel, {width, 5}, 0xF0, rule, nearlyFlat));
        ASSERT_TRUE(filters(form, kernel, {59, 8}, kuvBorderReplicate, rule, nearlyFlat));
      }
  // Several tiles each way, and a kernel too large for any.
  auto kernel = randomKernel<float>({5, 4}, -0.1, 0.2);
  EXPECT_TRUE(filters(forms[0], kernel, {523, 41}, kuvBorderMirror, ruleOnIntegers<T>(kernel)));
  kernel = randomKernel<float>({5, 100}, -0.004, 0.008);
  // The region has fewer lines than the kernel, so placeOf keeps it as one part.
  EXPECT_TRUE(filters(forms[1], kernel, {13, 3}, kuvBorderMirror, ruleOnIntegers<T>(kernel)));
}

TEST(FloatKernel, OrdersOn8u) { checkOrdersOn(forms8u); }
TEST(FloatKernel, OrdersOn16u) { checkOrdersOn(forms16u); }
TEST(FloatKernel, OrdersOn16s) { checkOrdersOn(forms16s); }

TEST(FloatKernel, HalvesOffsetsAndSaturation) {
  for (kuviRoundMode mode : {0, 1, 2})
    for (float tap : {0.5f, -1.5f, 1e30f})
      for (int width : {3, 35}) {
        // Only the middle tap counts: 0.5 and -1.5 put odd pixels on exact halves, and 1e30 drives
        // any pixel but 0 out of range.
        Kernel<float> kernel{{3, 1}, {0, tap, 0}, 1, mode};
        EXPECT_TRUE(filters(forms16s[0], kernel, {width, 3}, kuvBorderInMem, ruleOnIntegers<int16_t>(kernel)));
        // Products of -1.5 with unsigned pixels are never positive; 300 lifts them back into
        // range, so pixel 101 gives 300 - 151.5 = 148.5.
        kernel.offset = tap > 0 ? -7 : 300;
        EXPECT_TRUE(filters(forms8u[2], kernel, {width, 3}, kuvBorderInMem, ruleOnIntegers<uint8_t>(kernel)));
        EXPECT_TRUE(filters(forms16u[1], kernel, {width, 3}, kuvBorderInMem, ruleOnIntegers<uint16_t>(kernel)));
      }
}

TEST(FloatKernel, KernelsOfIntegersThatBecomeFloats) {
  const auto check = []<class T>(Form<T> form, kuviSize size) {
    const Tested tested(form.run);
    auto integers = randomKernel<int16_t>(size, -200, 900);
    integers.divisor = 3001, integers.mode = kuvRoundToZero;
    Kernel<float> floats{size, {}, 1, integers.mode};
    // The tap is multiplied by the reciprocal in double and narrowed once; a division in float
    // could differ in the last bit.
    for (int tap : integers.taps) floats.taps.push_back(static_cast<float>(tap * (1.0 / 3001)));
    EXPECT_TRUE(filters(form, integers, {200, 20}, kuvBorderReplicate, ruleOnIntegers<T>(floats)));
  };
  check(forms16u[0], {3, 3});
  check(forms16s[1], {3, 3});
  check(forms16s[2], {3, 3});
  for (kuviSize size : {kuviSize{2, 3}, {3, 1}, {1, 3}}) check(forms16s[0], size);
}

// --- 64f.

double sumOfRow(const Product<double>& p, int width) {
  const auto term = [&](int column) { return p(0, column); };
  // Widths 10 and 14 have no entry and use the lanes below, as do widths from 16 up.
  static const char* const orders[16] = {nullptr,
                                         nullptr,
                                         "0+1",
                                         "0+2+1",
                                         "0+1+(2+3)",
                                         "0+2+1+(3+4)",
                                         "0+5+4+3+2+1",
                                         "0+2+1+(3+4+(5+6))",
                                         "0+1+(2+3)+(4+5+(6+7))",
                                         "0+2+1+(3+4+(5+6))+(7+8)",
                                         nullptr,
                                         "0+2+1+(3+4+(5+6))+(7+8+(9+a))",
                                         "0+1+(2+3)+(4+5+(6+7))+(8+9+(a+b))",
                                         "0+2+1+(3+4+(5+6))+(7+8+(9+a))+(b+c)",
                                         nullptr,
                                         "0+2+1+(3+4+(5+6))+(7+8+(9+a))+(b+c+(d+e))"};
  if (width < 16 && orders[width]) return grouped<double>(orders[width], 0, term);
  // Column 0 starts lane 0 and the later columns go round the eight lanes. Width 14 puts columns 1
  // to 8 in lanes 0 to 7, joins the lanes, and then adds columns 13 down to 9.
  double lanes[8] = {term(0)};
  const int last = (width - 1) / 8 * 8;
  for (int column = 1; column <= last; ++column) lanes[(column - 1) % 8] += term(column);
  double sum = grouped<double>("0+1+(2+3)+(4+5+(6+7))", 0, [&](int k) { return lanes[k]; });
  for (int column = width - 1; column > last; --column) sum += term(column);
  return sum;
}

// The order depends on where the result lies. In a part 15 wide, results 0 to 11 add their rows in
// turn, but 12 to 14 use eight lanes once the kernel has 8 rows. From width 16 and 3 rows on,
// every result adds in turn, starting at -0.0.
double sumOfColumn(const Product<double>& p, int height, const Place& at) {
  if (at.width >= 16 && height >= 3) return inTurn(-0.0, p, height, 0, 1);
  if (height < 8 || at.x < at.width / 4 * 4) return inTurn(0.0, p, height, 0, 1);
  double lanes[8] = {};
  for (int row = 0; row < height / 8 * 8; ++row) lanes[row % 8] += p(row, 0);
  double sum = grouped<double>("0+1+(2+3)+(4+5+(6+7))", 0, [&](int k) { return lanes[k]; });
  for (int row = height / 8 * 8; row < height; ++row) sum += p(row, 0);
  return sum;
}

double sum64f(const Product<double>& p, kuviSize size, const Place& at) {
  const int width = size.width, height = size.height;
  if (width == 1) return sumOfColumn(p, height, at);
  if (height == 1) return sumOfRow(p, width);
  // The columns that wait for a second pass over the rows: 3 for width 7, 5 for 9, 6 for 10, none
  // up to 6 or for multiples of 4. Apart from 5, which is added in turn, the count is a multiple
  // of 3, as the loop below needs.
  const int second = width <= 6 || width % 4 == 0 ? 0 : width % 4 == 3 ? 3 : 4 + width % 4;
  double sum = inTurn(-0.0, p, height, 0, width - second);
  if (second == 5) return inTurn(sum, p, height, width - 5, width);
  for (int row = 0; row < height; ++row)
    for (int column = width - second; column < width; column += 3)
      sum = grouped<double>("D+0+2+1", sum, [&](int q) { return p(row, column + q); });
  return sum;
}

// Heights 7 and 8 stand on both sides of the limit for lanes, 19 has rows left over, and width 26
// fills the lanes three times.
std::vector<kuviSize> shapes64f() {
  std::vector<kuviSize> shapes = {{1, 1}, {1, 2}, {1, 3}, {1, 7}, {1, 8}, {1, 19}, {26, 1}};
  for (int width = 2; width <= 17; ++width) shapes.insert(shapes.end(), {{width, 1}, {width, 3}});
  return shapes;
}

TEST(DoubleKernel, EveryShapeWithABorder) {
  for (kuviSize size : shapes64f()) {
    const auto kernel = randomKernel<double>(size, -1, 1);
    const auto rule = [&](const auto& at) { return sum64f(productsOf(kernel, at), size, at); };
    for (int width : {3, 15, 16}) ASSERT_TRUE(filters(form64f, kernel, {width, 3}, kuvBorderInMem, rule));
    ASSERT_TRUE(filters(form64f, kernel, {47, 22}, size.width % 2 ? kuvBorderConstant : kuvBorderMirror, rule));
  }
}

TEST(DoubleKernel, ASourceStepShorterThanTheWindowsStillFilters) {
  const double taps[] = {1, 10, 100}, row[] = {1, 2, 3, 4, 5};
  double dst[4] = {};
  const GuardedBlock spec(255), buffer(1);
  kuviFilterBorderInit_64f(taps, {3, 1}, kuvDataType64f, 1, kuvRoundNearestEven, spec.as<FilterBorderSpec>());
  // A step of 8 bytes is one double, so the second line starts one value later. The windows 1 2 3,
  // 2 3 4, 2 3 4 and 3 4 5 give 321, 432, 432 and 543.
  EXPECT_EQ(kuviFilterBorder_64f_C1R(row + 1, 8, dst, 16, {2, 2}, kuvBorderInMem, nullptr, spec.as<FilterBorderSpec>(),
                                     buffer.data()),
            kuvStatusOk);
  EXPECT_EQ(std::vector(dst, dst + 4), (std::vector<double>{321, 432, 432, 543}));
}

TEST(DoubleKernel, WithoutABorderTheKernelIsMirroredAndItsWindowEndsAtTheAnchor) {
  for (kuviSize size : shapes64f())
    for (kuviPoint anchor : {kuviPoint{0, 0}, {size.width - 1, size.height / 2}, {-1, size.height + 1}}) {
      // A region 14 wide sends its last two columns through the lanes of a tall one-column kernel;
      // one 37 wide adds all of them in turn.
      const kuviSize roi{anchor.x ? 37 : 14, 3};
      const auto kernel = randomKernel<double>(size, -1, 1);
      const TestImage<double> src(roi.width + size.width - 1, roi.height + size.height - 1, 1, 3);
      TestImage<double> dst(roi.width, roi.height, 1, 1, 2);
      int32_t bytes;
      ASSERT_EQ(kuviFilterGetBufSize_64f_C1R(size, roi.width, &bytes), kuvStatusOk);
      const GuardedBlock buffer(bytes);
      // Moving the source pointer against the anchor cancels it: for a 3 x 3 kernel with anchor 0,
      // 0 the pointer is at 2, 2 and the first window covers 0 to 2 each way. The expected values
      // therefore need no anchor.
      ASSERT_EQ(kuviFilter_64f_C1R(src.at(size.width - 1 - anchor.x, size.height - 1 - anchor.y), src.step(),
                                   dst.data(), dst.step(), roi, kernel.taps.data(), size, anchor, buffer.data()),
                kuvStatusOk);
      ASSERT_TRUE(dst.holds([&](int x, int y) {
        const auto p = [&](int row, int column) {
          // The window's first value meets the last tap, yet the products are still added in the
          // order of the window.
          return kernel(size.height - 1 - row, size.width - 1 - column) * src.get(x + column, y + row);
        };
        return sum64f(p, size, {x, y, roi.width, roi.height});
      })) << "kernel "
          << size.width << " x " << size.height;
    }
}

}  // namespace
