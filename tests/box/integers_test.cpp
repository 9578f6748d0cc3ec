// Means and window sums of integers, against sums of single pixels.
#include <cfenv>
#include <cmath>
#include <memory>

#include "box/forms.h"

namespace {

// Small and large against the mask, on both sides of "twice the mask"; even sides; masks of the path for few bytes.
const Shape shapes[] = {{{1, 1}, {1, 1}},    {{17, 3}, {1, 1}},  {{33, 7}, {3, 3}}, {{7, 9}, {2, 2}},
                        {{16, 6}, {5, 1}},   {{15, 9}, {1, 4}},  {{9, 8}, {5, 3}},  {{10, 6}, {5, 3}},
                        {{19, 7}, {7, 3}},   {{21, 13}, {4, 6}}, {{2, 3}, {9, 12}}, {{18, 1}, {3, 5}},
                        {{23, 22}, {11, 11}}};

// Masks under which bright 16-bit pixels need more than 32 bits, also within one column.
const Shape hugeShapes[] = {{{270, 2}, {240, 280}}, {{3, 1}, {66000, 1}}, {{1, 3}, {2, 66000}}};

template <class T>
void brighten(BorderedImage<T>& image) {
  // Results lie within 63 of the highest value, from 65472 up for unsigned 16 bits and from 32704
  // up for signed. Under 240 x 280 = 67200 pixels even the lowest give 67200 * 65472 = 4399718400,
  // above 2^32, and 67200 * 32704 = 2197708800, above 2^31.
  const auto bright = [](T value) { return static_cast<T>(std::numeric_limits<T>::max() - (value & 63)); };
  for (int y = 0; y < image.memory.height; ++y)
    for (int k = 0; k < image.memory.width * image.memory.channels; ++k)
      image.memory.set(k, y, bright(image.memory.get(k, y)));
  // The border constants have to be bright too: a mask 280 high over an image 2 high takes nearly
  // all its pixels from them.
  for (T& value : image.value) value = bright(value);
  image.memory.remember();
}

// Window sums as differences in a table of the sums of all pixels above and to the left.
class ExactSums {
 public:
  // Entry (x, y) is the sum of x columns and y rows of extended pixels, counted from the top left
  // margin. Row 0 and column 0 stay zero, which is why the table is one larger than the extended
  // image in both directions.
  template <class T>
  ExactSums(const BorderedImage<T>& src, kuviSize maskSize)
      : mask(maskSize), channels(src.memory.channels), columns(src.size.width + mask.width) {
    const Margins m = marginsOf(mask);
    table.resize(size_t(columns) * (src.size.height + mask.height) * channels);
    for (int y = 1; y < src.size.height + mask.height; ++y)
      for (int x = 1; x < columns; ++x)
        for (int c = 0; c < channels; ++c)
          table[index(x, y, c)] = src.extended(x - 1 - m.left, y - 1 - m.top, c) + table[index(x - 1, y, c)] +
                                  table[index(x, y - 1, c)] - table[index(x - 1, y - 1, c)];
  }
  // The four corners give the sum by inclusion and exclusion. The table begins at the margins, so
  // corner (x, y) is already the top left of the window of result (x, y). At x = width - 1, right
  // is columns - 1, the last entry.
  int64_t operator()(int x, int y, int c) const {
    const int right = x + mask.width, below = y + mask.height;
    return table[index(right, below, c)] - table[index(x, below, c)] - table[index(right, y, c)] +
           table[index(x, y, c)];
  }

 private:
  size_t index(int x, int y, int c) const { return (size_t(y) * columns + x) * channels + c; }
  // Has to stay declared before columns, which the constructor computes from it.
  kuviSize mask;
  int channels, columns;
  std::vector<int64_t> table;
};

// The reciprocal is rounded first, then the product, so halves may be missed: 287 / 82 is 3.5, but
// 1.0f / 82 is a little low and the product ends just below 3.5.
float scaled(int64_t sum, int64_t area) { return 1.0f / static_cast<float>(area) * static_cast<float>(sum); }

template <class T>
T roundedMean(int64_t sum, int64_t area, int channels) {
  // Signed pixels of four channels are shifted by 32768 to be non-negative, so halves go up: -5
  // over 2 pixels becomes 65531, then 32765.5, 32766 and -2. The line below rounds away from zero
  // and gives -3.
  if (std::is_signed_v<T> && channels == 4) return static_cast<T>(int(scaled(sum + 32768 * area, area) + 0.5f) - 32768);
  return static_cast<T>(scaled(sum, area) + (sum < 0 ? -0.5f : 0.5f));
}

template <class T, class R>
void checkLayout(const Form<T, T>& mean, const Form<T, R>& sum, Shape shape, kuviBorderType border) {
  const Tested means(mean.function), sums(sum.function);
  const kuviSize roi = shape.roi, mask = shape.mask;
  const int64_t area = int64_t{mask.width} * mask.height;
  BorderedImage<T> image(roi, mean.channels, marginsOf(mask), border, 3);
  // The sum of 65536 pixels of 65535 still fits in 32 unsigned bits, so only larger masks need
  // bright pixels.
  if (area > 65536) brighten(image);
  const ExactSums exact(image, mask);
  const auto rounded = [&](int x, int y, int c) { return roundedMean<T>(exact(x, y, c), area, mean.channels); };
  ASSERT_TRUE(gives(sum, image, mask, [&](int x, int y, int c) { return static_cast<R>(exact(x, y, c)); }));
  ASSERT_TRUE(gives(mean, image, mask, rounded));

  const bool large = roi.width >= 2 * mask.width && roi.height >= 2 * mask.height;
  // In place, signed pixels and 16-bit pixels with three written channels are expected to lose
  // their fraction instead of being rounded, but only in the interior section, and only if the
  // image is large or the border value is at least 0xF0.
  const bool cuts = (std::is_signed_v<T> || (sizeof(T) == 2 && mean.written == 3)) && (large || border >= 0xF0);
  const kuviRect interior = sectionsOf(shape, border)[0];
  ASSERT_TRUE(givesInPlace(mean, image, mask, [&](int x, int y, int c) {
    const bool inside = x >= interior.x && x < interior.x + interior.width && y >= interior.y &&
                        y < interior.y + interior.height;
    return cuts && inside ? static_cast<T>(scaled(exact(x, y, c), area)) : rounded(x, y, c);
  }));
}

template <class T, class R>
void checkType(const Forms<T>& means, const Forms<T, R>& sums) {
  for (int k = 0; k < 4; ++k) {
    for (Shape shape : shapes)
      for (kuviBorderType border : someBorderTypes(means[k].channels, means[k].written))
        checkLayout(means[k], sums[k], shape, border);
    const kuviBorderType border = k % 2 ? kuvBorderReplicate | kuvBorderInMemTop : kuvBorderConstant;
    // Bytes can't get there: the largest of these masks has 132000 pixels, which add up to
    // 33660000 at most.
    if (sizeof(T) == 1) continue;
    for (Shape shape : hugeShapes) checkLayout(means[k], sums[k], shape, border);
  }
}

TEST(BoxOfIntegers, Bytes) { checkType(means8u, sums8u); }
TEST(BoxOfIntegers, Unsigned16) { checkType(means16u, sums16u); }
TEST(BoxOfIntegers, Signed16) { checkType(means16s, sums16s); }

// An image for the masks of one row of results, in which the sum under the mask at column x is x + first.
template <class T>
void fillWithRisingSums(BorderedImage<T>& image, kuviSize mask, int first) {
  // Pixel i of the window at column x, counted row by row, is floor((x + first + i) / area), and
  // over all i below area these add up to x + first. For a sum of -5 under 2 x 1 the pixels are -3
  // and -2; truncation instead of floor would break this for negative sums.
  const int area = mask.width * mask.height, channels = image.memory.channels;
  for (int y = 0; y < mask.height; ++y)
    for (int k = 0; k < image.memory.width * channels; ++k)
      image.memory.set(k, y, static_cast<T>(std::floor(double(first + k / channels + y * mask.width) / area)));
  image.memory.remember();
}

// Halves go up or down with the reciprocal of the area, which is rounded as the caller's mode says.
TEST(BoxOfIntegers, EverySumOfFewBytesHasTheMeanOfTheFloats) {
  std::vector<kuviSize> masks = {{2, 2}, {3, 2}, {2, 4},  {4, 3},  {4, 4},  {6, 6},
                                 {8, 8}, {9, 9}, {5, 10}, {9, 14}, {9, 20}, {7, 27}};
  for (int width : {3, 5, 7})
    for (int height = 1; width * height < 140; height += 2) masks.push_back({width, height});
  for (kuviSize mask : masks) {
    const volatile int area = mask.width * mask.height;  // or the compiler would divide before the mode changes
    // One result for each sum from 0 to 255 * area, which is all that bytes can reach under this
    // mask.
    BorderedImage<uint8_t> image({255 * area + 1, 1}, 1, marginsOf(mask), kuvBorderInMem);
    fillWithRisingSums(image, mask, 0);
    for (int direction : {FE_TONEAREST, FE_DOWNWARD}) {
      std::fesetround(direction);
      const auto result = gives(means8u[0], image, mask,
                                [&](int x, int, int) { return roundedMean<uint8_t>(x, area, 1); });
      // Set back before the assertion, which leaves the test on failure and would leave the mode
      // changed for the tests that follow.
      std::fesetround(FE_TONEAREST);
      ASSERT_TRUE(result) << mask.width << " x " << mask.height;
    }
  }
}

template <class T>
int meanOfSum(const Form<T, T>& form, kuviSize mask, int sum, bool inPlace) {
  BorderedImage<T> image({1, 1}, form.channels, marginsOf(mask), kuvBorderInMem);
  fillWithRisingSums(image, mask, sum);
  // Room for four channels. The first one is enough as a result, since fillWithRisingSums gives
  // all channels of a pixel the same value.
  T separate[4];
  T* const dst = inPlace ? image.data() : separate;
  call(form, image, image.step(), dst, image.step(), mask);
  return *dst;
}

TEST(BoxOfIntegers, RoundingAtHalvesAndInPlace) {
  EXPECT_EQ(meanOfSum(means8u[0], {41, 2}, 287, false), 3);
  EXPECT_EQ(meanOfSum(means8u[0], {3, 2}, 3, false), 1);
  for (int k = 0; k < 4; ++k) {
    EXPECT_EQ(meanOfSum(means16s[k], {2, 1}, -5, false), k < 2 ? -3 : -2);
    EXPECT_EQ(meanOfSum(means16s[k], {2, 1}, -5, true), -2);
    // 121000 / 121 is exactly 1000, but the product with the rounded reciprocal ends just below
    // it: cutting gives 999, rounding 1000.
    EXPECT_EQ(meanOfSum(means16s[k], {11, 11}, 121000, true), 999);
    EXPECT_EQ(meanOfSum(means16u[k], {11, 11}, 121000, true), k % 2 == 1 ? 999 : 1000);
  }
}

// Running sums in floats would drift on the way: white would wrap to black, and black would not come back.
TEST(BoxOfIntegers, NoDriftAlongARamp) {
  const kuviSize roi = {4000, 3}, mask = {31, 31};
  BorderedImage<uint16_t> image(roi, 1, marginsOf(mask), kuvBorderReplicate);
  // The ramp reaches 65535 at x = 3855, stays there up to 3899 and drops to 0 at 3900.
  for (int y = 0; y < roi.height; ++y)
    for (int x = 0; x < roi.width; ++x)
      image.memory.set(x, y, static_cast<uint16_t>(x < 3900 ? std::min(x * 17, 65535) : 0));
  image.memory.remember();
  const ExactSums exact(image, mask);
  // A window 31 wide at 3880 lies wholly in the 45 white columns. Its sum, 62979135, is beyond
  // 2^24, from where floats no longer hold every integer.
  ASSERT_EQ(exact(3880, 1, 0), 65535 * 961);
  EXPECT_TRUE(gives(sums16u[0], image, mask, [&](int x, int y, int c) { return static_cast<float>(exact(x, y, c)); }));
  EXPECT_TRUE(gives(means16u[0], image, mask,
                    [&](int x, int y, int c) { return roundedMean<uint16_t>(exact(x, y, c), 961, 1); }));
}

TEST(BoxOfIntegers, SumOfBytesStopsAtTheHighestValue) {
  // One pixel with a replicated border fills the whole window: 9000000 * 238 = 2142000000 fits in
  // int32_t, while 9000000 * 239 = 2151000000 doesn't and has to end at INT32_MAX.
  const kuviSize mask = {3000, 3000};
  int32_t bytes = 0;
  ASSERT_EQ(kuviSumWindowGetBufferSize({1, 1}, mask, kuvDataType8u, 1, &bytes), kuvStatusOk);
  const std::unique_ptr<uint8_t[]> buffer(new uint8_t[bytes]);  // not filled: most of it is never touched
  for (uint8_t pixel : {238, 239}) {
    int32_t sum = 0;
    EXPECT_EQ(kuviSumWindow_8u32s_C1R(&pixel, 1, &sum, 4, {1, 1}, mask, kuvBorderReplicate, nullptr, buffer.get()), 0);
    EXPECT_EQ(sum, pixel == 238 ? 2142000000 : INT32_MAX);
  }
}

}  // namespace
