// The median filters with a border, against a sort of each window.
#include "median/filters.h"

namespace {

// One query serves all the filters below; type and channels are arguments of it.
constexpr Query query = kuviFilterMedianBorderGetBufferSize;
const BorderFilter<uint8_t> bytes(query, kuviFilterMedianBorder_8u_C1R);
const BorderFilter<uint16_t> words(query, kuviFilterMedianBorder_16u_C1R);
const BorderFilter<int16_t> shorts(query, kuviFilterMedianBorder_16s_C1R);
const BorderFilter<float> floats(query, kuviFilterMedianBorder_32f_C1R);
// Filters with several channels take the border constant by pointer and need a layout; those with
// one channel take it by value.
const BorderFilter<uint8_t> colours(query, kuviFilterMedianBorder_8u_C3R, C3);
const BorderFilter<int16_t> shortsWithAlpha(query, kuviFilterMedianBorder_16s_AC4R, AC4);

// The filters differ in type, so `f` has to be a generic lambda.
template <class F>
void eachOneChannelFilter(F f) {
  f(bytes), f(words), f(shorts), f(floats);
}
template <class F>
void eachFilter(F f) {
  eachOneChannelFilter(f);
  f(colours);
  f(BorderFilter<uint8_t>(query, kuviFilterMedianBorder_8u_C4R, C4));
  f(BorderFilter<uint8_t>(query, kuviFilterMedianBorder_8u_AC4R, AC4));
  f(BorderFilter<uint16_t>(query, kuviFilterMedianBorder_16u_C3R, C3));
  f(BorderFilter<uint16_t>(query, kuviFilterMedianBorder_16u_C4R, C4));
  f(BorderFilter<uint16_t>(query, kuviFilterMedianBorder_16u_AC4R, AC4));
  f(BorderFilter<int16_t>(query, kuviFilterMedianBorder_16s_C3R, C3));
  f(BorderFilter<int16_t>(query, kuviFilterMedianBorder_16s_C4R, C4));
  f(shortsWithAlpha);
}

template <class T>
BorderedImage<T> imageFor(const BorderFilter<T>& filter, kuviSize roi, kuviSize mask, kuviBorderType border) {
  // Exports with one channel refuse steps that aren't whole elements, as BadArguments shows, and 4
  // bytes suit a float as well as the smaller types.
  const int padding = filter.layout.channels == 1 ? 4 : 3;  // colours may have odd steps
  return BorderedImage<T>(roi, filter.layout.channels, marginsOf(mask), border, padding);
}

template <class T>
void checkImage(const BorderFilter<T>& filter, const BorderedImage<T>& image, kuviSize mask) {
  // The sides of all masks used here are odd, so a window has an odd number of values and exactly
  // one middle.
  filter.check(image, mask, [&](int x, int y, int c) { return middleOf(windowOf(image, mask, x, y, c)); });
}

template <class T>
void check(const BorderFilter<T>& filter, kuviSize roi, kuviSize mask, kuviBorderType border) {
  checkImage(filter, imageFor(filter, roi, mask, border), mask);
}

constexpr kuviSize smallMasks[] = {{1, 1}, {1, 3}, {1, 5}, {3, 1}, {5, 1}, {3, 3},
                                   {5, 5}, {3, 5}, {5, 3}, {7, 1}, {1, 7}, {7, 7}};

TEST(MedianBorder, EveryFormAndMask) {
  eachFilter([](const auto& filter) {
    // Odd widths replicate the border and even ones use the constant, so both kinds meet narrow
    // and wide rows without doubling the number of runs.
    for (kuviSize mask : smallMasks)
      for (int width : {1, 2, 7, 16, 33, 70})
        check(filter, {width, width == 33 ? 9 : 2}, mask, width % 2 ? kuvBorderReplicate : kuvBorderConstant);
  });
}

TEST(MedianBorder, EverySetOfSidesInMemory) {
  for (kuviBorderType border : borderTypes({kuvBorderReplicate, kuvBorderConstant})) {
    for (kuviSize mask : {kuviSize{3, 3}, {5, 1}, {1, 5}, {7, 3}}) {
      // At a width of 2, a mask of 7 reaches beyond the left and the right side at once.
      for (kuviSize roi : {kuviSize{2, 3}, {170, 6}}) {
        check(colours, roi, mask, border);
        check(floats, roi, mask, border);
      }
    }
    check(bytes, {20, 4}, {17, 7}, border);
  }
}

// Such rows are cut into pieces; under a mask of one row, the buffer of colours is far shorter than they are.
TEST(MedianBorder, LongRows) {
  for (kuviSize mask : {kuviSize{3, 1}, {9, 1}, {3, 3}, {5, 5}, {9, 13}}) {
    check(bytes, {3111, 2}, mask, kuvBorderReplicate);
    check(colours, {1030, 2}, mask, kuvBorderReplicate);
    check(BorderFilter<uint8_t>(query, kuviFilterMedianBorder_8u_AC4R, AC4), {150, 9}, mask, kuvBorderConstant);
    check(shortsWithAlpha, {1537, 2}, mask, kuvBorderConstant);
  }
}

// Around the limits of each method's counters, which a flat image fills to the brim.
TEST(MedianBorder, LargeMasks) {
  // The noisy image is compared with a sort of each window. The flat one needs no sort, as each
  // median must be 200, a value that fits all the types used.
  const auto checkNoisyAndFlat = [](const auto& filter, kuviSize roi, kuviSize mask) {
    auto image = imageFor(filter, roi, mask, kuvBorderInMem);
    checkImage(filter, image, mask);
    refill(image.memory, [](uint64_t) { return 200; });
    filter.check(image, mask, [](int, int, int) { return 200; });
  };
  // The areas lie around 255: 15 x 15 is 225, 15 x 17 exactly 255, 1 x 257 and 17 x 17 are above.
  // In a flat image the whole window falls on one value, so its count is the full area.
  for (kuviSize mask : {kuviSize{11, 11}, {15, 15}, {15, 17}, {17, 17}, {101, 1}, {1, 255}, {1, 257}, {257, 3}}) {
    checkNoisyAndFlat(bytes, {70, 18}, mask);
    checkNoisyAndFlat(colours, {23, 2}, mask);
    checkNoisyAndFlat(shorts, {35, 2}, mask);
    checkNoisyAndFlat(floats, {17, 2}, mask);
  }
  // The same around 65535: 255 x 257 is exactly that, 1 x 65537 and 257 x 257 = 66049 are above.
  // The images are tiny because the reference gathers the whole window for each pixel.
  for (kuviSize mask : {kuviSize{255, 257}, {257, 257}, {1, 65537}}) {
    checkNoisyAndFlat(bytes, {3, 2}, mask);
    checkNoisyAndFlat(words, {8, 1}, mask);
  }
}

// The median wanders through all bins of the histograms, slowly and in jumps.
TEST(MedianBorder, HistogramsFollowASawtooth) {
  const kuviSize mask{19, 7};
  auto image = imageFor(bytes, {400, 7}, mask, kuvBorderReplicate);
  // x * x / 40 rises by less than 1 per pixel at the left and by about 20 at the right. Stored in
  // a byte it wraps around some 15 times, and each wrap is a jump from high to low values. The
  // remainder adds noise of up to 31.
  for (int y = 0; y < 7; ++y)
    for (int x = 0; x < 400; ++x) image.memory.set(x, y, x * x / 40 + image.memory.old(x, y) % 32);
  image.memory.remember();
  checkImage(bytes, image, mask);
}

// A network that is right for all windows of zeros and ones is right for all. Sorted columns differ only in their
// number of ones, so 6^5 windows stand for those of 5x5; the ones begin in changing rows.
TEST(MedianBorder, NetworksOnZerosAndOnes) {
  for (kuviSize mask : {kuviSize{3, 1}, {5, 1}, {1, 3}, {1, 5}, {3, 3}, {5, 5}}) {
    // Up to 9 elements, each pattern of zeros and ones is tried, 512 for 3x3. For 25 there would
    // be 2^25, so 5x5 uses 6^5 = 7776 windows, with 0 to 5 ones in each column.
    const bool all = mask.width * mask.height < 25;
    const int windows = all ? 1 << mask.width * mask.height : 6 * 6 * 6 * 6 * 6;
    // The windows stand side by side, and the border in memory supplies the rows above and below
    // the single row of the image. The mask of pixel n * mask.width covers exactly window n; the
    // pixels between see parts of two neighbours, which are compared as well.
    auto image = imageFor(bytes, {windows * mask.width, 1}, mask, kuvBorderInMem);
    for (int n = 0; n < windows; ++n) {
      for (int x = 0, rest = n; x < mask.width; ++x, rest /= 6) {
        for (int y = 0; y < mask.height; ++y) {
          // For small masks, bit y * width + x of n is the element. For 5x5, the digits of n in
          // base 6 give the ones per column. The multiplier is 1 to 4, so the five rows get five
          // different remainders and the count is exact. For n = 8 the first column has 2 ones, in
          // rows 0 and 4, and the second has 1, in row 4.
          const bool one = all ? n >> (y * mask.width + x) & 1 : (y * (1 + n % 4) + n / 7) % 5 < rest % 6;
          image.memory.set(n * mask.width + x, y, one);
        }
      }
    }
    // The reference works with the remembered contents, so this has to come after the last change
    // and before the check.
    image.memory.remember();
    checkImage(bytes, image, mask);
  }
}

TEST(MedianBorder, InPlace) {
  eachOneChannelFilter([](const auto& filter) {
    const Tested tested(filter.function);
    for (kuviSize mask : {kuviSize{1, 1}, {5, 1}, {1, 5}, {3, 3}, {7, 5}, {17, 7}}) {
      for (kuviSize roi : {kuviSize{3, 3}, {37, 11}}) {
        for (kuviBorderType border : {0x01, 0x06, 0x51, 0xA6, 0xF0}) {
          // Each run overwrites its source, so each border needs a new image.
          const auto image = imageFor(filter, roi, mask, border);
          filter.run(image.data(), image.step(), image.data(), image.step(), image, mask);
          // The image now holds the results, so the windows have to be built from the contents
          // before the call.
          ASSERT_TRUE(image.holds([&](int x, int y) { return middleOf(windowOf(image, mask, x, y, 0)); }))
              << mask.width << " x " << mask.height << ", border " << border;
        }
      }
    }
  });
}

TEST(MedianBorder, StepsBelowOne) {
  checkStepsBelowOne(bytes, {3, 3}, middleOf<uint8_t>);
  checkStepsBelowOne(floats, {3, 5}, middleOf<float>);
  checkStepsBelowOne(colours, {5, 1}, middleOf<uint8_t>);
}

TEST(MedianBorder, BufferSizes) {
  // The sums show how a size is made up. For bytes under 7x1, 1x17 and 257x1 there are two blocks
  // more than the mask has columns, of 256, 512 and 1024 bytes, and a rest. Rejected arguments are
  // reported in the order size, mask, channels, type.
  const struct {
    kuviSize roi, mask;
    int type, channels, status, bytes;
  } cases[] = {
      {{100, 100}, {3, 3}, 1, 1, 0, 1696},
      {{1, 1}, {3, 3}, 1, 1, 0, 32},
      {{100, 100}, {5, 5}, 1, 3, 0, 1888},
      {{1000, 2}, {3, 1}, 1, 3, 0, 32},
      {{9, 9}, {1, 1}, 5, 4, 0, 0},
      {{10, 20}, {3, 5}, 1, 1, 0, 64 + 320 + 128 + 96},
      {{10, 20}, {3, 5}, 7, 1, 0, 128 + 320 + 256 + 192},
      {{2, 2}, {7, 1}, 13, 1, 0, 32 + 64},
      {{2, 2}, {7, 1}, 1, 1, 0, 9 * 256 + 32},
      {{2, 2}, {1, 17}, 1, 1, 0, 3 * 512 + 64},
      {{2, 2}, {257, 1}, 1, 1, 0, 259 * 1024 + 544},
      {{2, 2}, {5, 3}, 5, 3, 0, 160 + 120},
      {{INT32_MAX, INT32_MAX}, {INT32_MAX, INT32_MAX}, 5, 4, -232, 0},
      {{1 << 29, 9}, {3, 3}, 1, 1, -232, 0},
      {{0, 1}, {2, 2}, 0, 0, -6, -1},
      {{1, 1}, {4, 3}, 0, 0, -33, -1},
      {{1, 1}, {3, -1}, 1, 1, -33, -1},
      {{1, 1}, {3, 3}, 0, 2, -53, -1},
      {{1, 1}, {3, 3}, 19, 1, -59, -1},
      {{1, 1}, {3, 3}, 13, 3, -59, -1},
  };
  for (const auto& c : cases) {
    // The -1 shows whether the query wrote anything: bad arguments leave it alone, while status
    // -232 stores a 0.
    int32_t size = -1;
    EXPECT_EQ(query(c.roi, c.mask, c.type, c.channels, &size), c.status) << &c - cases;
    EXPECT_EQ(size, c.bytes) << &c - cases;
  }
  EXPECT_EQ(query({0, 0}, {3, 3}, 1, 1, nullptr), kuvStatusNullPointer);
}

TEST(MedianBorder, BadArguments) {
  const TestImage<int16_t> src(8, 8, 4), dst(8, 8, 4);
  // One byte is enough: most calls are refused, and the one that succeeds has a mask of a single
  // pixel.
  uint8_t buffer[1];
  const auto one = [&](int step, kuviSize roi, kuviSize mask, int border, uint8_t* work) {
    return kuviFilterMedianBorder_16s_C1R(src.data(), 64, dst.data(), step, roi, mask, border, 0, work);
  };
  EXPECT_EQ(one(63, {0, 1}, {1, 1}, 1, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(one(63, {0, 1}, {1, 1}, 1, buffer), kuvStatusBadSize);
  // 63 bytes are no whole number of 16-bit elements. This is reported before the even mask, and in
  // the next call the empty mask before the bad border.
  EXPECT_EQ(one(63, {1, 1}, {2, 1}, 1, buffer), kuvStatusStepNotAligned);
  EXPECT_EQ(one(64, {1, 1}, {3, 0}, 3, buffer), kuvStatusBadMaskSize);
  for (int border : {0, 2, 3, 0x10, 0xF3, 0x101, -1})
    EXPECT_EQ(one(64, {1, 1}, {1, 1}, border, buffer), -225) << border;
  float x = 0;
  EXPECT_EQ(kuviFilterMedianBorder_32f_C1R(&x, 6, &x, 4, {1, 1}, {1, 1}, 1, 0, buffer), kuvStatusStepNotAligned);
  // With four channels a step of 63 is accepted. The constant is a null pointer, which is refused
  // for border 0xF6 but not for 0xF0, and only after the border itself was found valid.
  const auto four = [&](int border) {
    return kuviFilterMedianBorder_16s_C4R(src.data(), 63, dst.data(), 63, {1, 1}, {1, 1}, border, nullptr, buffer);
  };
  EXPECT_EQ(four(0x106), kuvStatusBadBorder);
  EXPECT_EQ(four(0xF6), kuvStatusNullPointer);
  // This must stand before the last call, the only one that succeeds and writes to `dst`.
  EXPECT_TRUE(dst.unchanged());
  EXPECT_EQ(four(0xF0), kuvStatusOk);
}

}  // namespace
