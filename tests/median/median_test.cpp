// The medians that read the caller's pixels around the region: with an anchor, over a cross, weighted, and of colours.
#include <xmmintrin.h>

#include "median/filters.h"

namespace {

template <class T>
using Anchored = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviSize, kuviSize, kuviPoint, uint8_t*);
// The last argument is a mask's code or a weight.
template <class T>
using Fixed = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviSize, int32_t);

// Steps have bytes to spare, which the filters drop.
template <class T, class Pick>
void checkAnchored(Anchored<T> filter, const BorderedImage<T>& image, kuviSize mask, Pick pick) {
  const Tested tested(filter);
  const int channels = image.memory.channels;
  int32_t bytes = 0;
  const auto query = sizeof(T) == 4 ? kuviFilterMedianGetBufferSize_32f : kuviFilterMedianGetBufferSize_64f;
  ASSERT_EQ(query(image.size, mask, channels, &bytes), kuvStatusOk);
  const GuardedBlock buffer(bytes);
  const TestImage<T> dst(image.size.width, image.size.height, channels, 8);
  // The anchor changes with the width: for a mask of 5 and widths 1, 2 and 5 it is in column 1, 2
  // and 0. The source pointer moves along with it, so the windows and the expected results don't
  // depend on it.
  const kuviPoint anchor{image.size.width % mask.width, mask.height - 1};
  ASSERT_EQ(filter(image.memory.at(anchor.x, anchor.y), image.step() + 3, dst.data(), dst.step() + 1, image.size, mask,
                   anchor, buffer.data()),
            kuvStatusOk);
  ASSERT_TRUE(dst.holds([&](int k, int y) { return pick(windowOf(image, mask, k / channels, y, k % channels)); }))
      << mask.width << " x " << mask.height;
}

TEST(Median, FreeAnchor) {
  for (kuviSize mask : {kuviSize{1, 1}, {1, 3}, {1, 5}, {3, 1}, {5, 1}, {3, 3}, {5, 5}, {3, 5}, {7, 1}, {9, 7}}) {
    for (int width : {1, 2, 5, 17, 200}) {
      const kuviSize roi{width, 3};
      checkAnchored<float>(kuviFilterMedian_32f_C3R, {roi, 3, marginsOf(mask), kuvBorderInMem}, mask, middleOf<float>);
      checkAnchored<float>(kuviFilterMedian_32f_C4R, {roi, 4, marginsOf(mask), kuvBorderInMem}, mask, middleOf<float>);
      checkAnchored<double>(kuviFilterMedian_64f_C1R, {roi, 1, marginsOf(mask), kuvBorderInMem}, mask,
                            middleOf<double>);
    }
  }
}

TEST(Median, DoublesUnderOtherMasksAreOrderedByTheirBits) {
  // Negative values come first, and among them the larger bits, as their magnitude is larger: -2
  // before -1. This puts -0.0 before 0.0 and gives NaNs a place beyond the infinity of their sign,
  // so std::sort gets a strict order even with NaNs.
  const auto before = [](double a, double b) {
    const auto x = std::bit_cast<uint64_t>(a), y = std::bit_cast<uint64_t>(b);
    return std::signbit(a) != std::signbit(b) ? std::signbit(a) : std::signbit(a) ? x > y : x < y;
  };
  for (kuviSize mask : {kuviSize{1, 1}, {7, 1}, {3, 5}}) {
    BorderedImage<double> image({40, 5}, 1, marginsOf(mask), kuvBorderInMem);
    makeAwkward(image.memory, 2);
    checkAnchored<double>(kuviFilterMedian_64f_C1R, image, mask, [&](std::vector<double> values) {
      std::sort(values.begin(), values.end(), before);
      return values[values.size() / 2];
    });
  }
}

TEST(Median, SubnormalDoublesOnlyMoveWhereTheyCountAsZeros) {
  const double tiny = std::numeric_limits<double>::denorm_min();
  // The windows hold 5, 1, 7, 2, 4, 3, 6 and 1, 7, 2, 4, 3, 6, 8, times tiny. The median of both
  // is 4 * tiny, which is src[4].
  const double src[] = {5 * tiny, tiny, 7 * tiny, 2 * tiny, 4 * tiny, 3 * tiny, 6 * tiny, 8 * tiny};
  double dst[2];
  // The sum agrees with the table in BufferSizes: 136 bytes for a window value and 200 more, as 9
  // * 136 + 200 = 1424 there.
  uint8_t buffer[7 * 136 + 200];
  const unsigned callers = _mm_getcsr();
  // Bit 0x40 of the control register makes SSE arithmetic and comparisons read subnormals as
  // zeros. It has to be reset before the expectations, since with it on, src[4] would equal all
  // the other values.
  _mm_setcsr(callers | 0x40);
  const kuvStatus status = kuviFilterMedian_64f_C1R(src, sizeof src, dst, sizeof dst, {2, 1}, {7, 1}, {0, 0}, buffer);
  _mm_setcsr(callers);
  EXPECT_EQ(status, kuvStatusOk);
  EXPECT_EQ(dst[0], src[4]);
  EXPECT_EQ(dst[1], src[4]);
}

TEST(Median, BufferSizes) {
  // Where a case has several faults, the first is reported in the order size, mask, channels. A
  // failed query leaves the output at -1. For 32769 x 32769 floats, 4295229444 bytes would wrap
  // round to 262148 in 32 bits, so the limit has to be tested before the result is cut to that
  // width.
  const struct {
    kuviSize roi, mask;
    int channels, status, floatBytes, doubleBytes;
  } cases[] = {
      {{9, 9}, {1, 1}, 1, 0, 4, 336},    {{9, 9}, {3, 3}, 3, 0, 36, 1424},
      {{1, 1}, {7, 7}, 4, 0, 196, 6864}, {{1, 1}, {32769, 32769}, 1, -232, -1, -1},
      {{1, 0}, {4, 3}, 2, -6, -1, -1},   {{1, 1}, {4, 3}, 2, -33, -1, -1},
      {{1, 1}, {3, 3}, 2, -53, -1, -1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    int32_t floatBytes = -1, doubleBytes = -1;
    EXPECT_EQ(kuviFilterMedianGetBufferSize_32f(c.roi, c.mask, c.channels, &floatBytes), c.status);
    EXPECT_EQ(kuviFilterMedianGetBufferSize_64f(c.roi, c.mask, c.channels, &doubleBytes), c.status);
    EXPECT_EQ(floatBytes, c.floatBytes);
    EXPECT_EQ(doubleBytes, c.doubleBytes);
  }
  EXPECT_EQ(kuviFilterMedianGetBufferSize_64f({0, 0}, {1, 1}, 1, nullptr), kuvStatusNullPointer);
}

TEST(Median, BadArguments) {
  const TestImage<float> src(16, 8, 3), dst(10, 1, 3);
  const auto floats = [&](int step, kuviSize roi, kuviSize mask, kuviPoint anchor) {
    return kuviFilterMedian_32f_C3R(src.data(), step, dst.data(), 1, roi, mask, anchor, nullptr);
  };
  // The calls go through the checks in turn, with later arguments still wrong: size, a step of
  // zero, mask, anchor, a step that is too short, and last the missing buffer.
  EXPECT_EQ(floats(0, {0, 1}, {2, 2}, {9, 9}), kuvStatusBadSize);
  EXPECT_EQ(floats(0, {10, 1}, {2, 2}, {9, 9}), kuvStatusBadStep);
  EXPECT_EQ(floats(1, {10, 1}, {2, 2}, {9, 9}), kuvStatusBadMaskSize);
  for (kuviPoint anchor : {kuviPoint{3, 0}, {0, 5}, {-1, 0}, {0, -1}})
    EXPECT_EQ(floats(1, {10, 1}, {3, 5}, anchor), kuvStatusBadAnchor);
  // A row needs 10 + 3 - 1 pixels of 12 bytes, which is 144; one byte less is refused.
  EXPECT_EQ(floats(143, {10, 1}, {3, 5}, {0, 0}), kuvStatusBadStep);
  // 2^30 pixels of 12 bytes are 3 * 2^32, which is 0 in 32 bits and would pass as a short row.
  EXPECT_EQ(floats(144, {1 << 30, 1}, {1, 1}, {0, 0}), kuvStatusBadStep);
  EXPECT_EQ(floats(144, {10, 1}, {3, 5}, {0, 0}), kuvStatusNullPointer);
  EXPECT_TRUE(dst.unchanged());
  // These squares do without a buffer, unlike the 3 x 5 mask above.
  for (int side : {1, 3, 5}) EXPECT_EQ(floats(src.step(), {10, 1}, {side, side}, {0, 0}), kuvStatusOk);
  double x = 0;
  // Here the missing buffer is reported ahead of the empty size; the float filter above names the
  // size first.
  EXPECT_EQ(kuviFilterMedian_64f_C1R(&x, 8, &x, 8, {0, 0}, {1, 1}, {0, 0}, nullptr), kuvStatusNullPointer);
}

// Runs a filter of square windows; expected(x, y, channel) tells its results.
template <class T, class Expected>
void checkFixed(Fixed<T> filter, Layout layout, const BorderedImage<T>& image, int argument, Expected expected,
                kuvStatus status = kuvStatusOk) {
  const Tested tested(filter);
  const int channels = layout.channels;
  const TestImage<T> dst(image.size.width, image.size.height, channels, 1, 5);
  // The status may be a warning: with an even weight the filter still has to write its full
  // result, which is checked next.
  ASSERT_EQ(filter(image.data(), image.step(), dst.data(), dst.step(), image.size, argument), status);
  ASSERT_TRUE(dst.holds([&](int k, int y) {
    return k % channels < layout.written ? expected(k / channels, y, k % channels) : dst.old(k, y);
  })) << "argument "
      << argument;
}

// One row of side x side windows in which the given places hold all sets of zeros and ones.
void setZerosAndOnes(TestImage<uint8_t>& image, int side, const std::vector<int>& places) {
  // Window n has its own columns, side of them, and takes bit k of n at places[k]: n = 5 with the
  // cross of 3 sets places 1 and 4, in column 16 of rows 0 and 1. Other places keep their
  // contents. A network of comparisons that is right for all zeros and ones is right for all
  // values.
  for (int n = 0; n < 1 << places.size(); ++n)
    for (size_t k = 0; k < places.size(); ++k) image.set(n * side + places[k] % side, places[k] / side, n >> k & 1);
  image.remember();
}

std::vector<int> crossPlaces(int side) {
  return side == 3 ? std::vector{1, 3, 4, 5, 7} : std::vector{2, 7, 10, 11, 12, 13, 14, 17, 22};
}

template <class T>
void checkCross(Fixed<T> filter, Layout layout, const BorderedImage<T>& image, int side) {
  checkFixed(filter, layout, image, 11 * side, [&](int x, int y, int c) {
    const std::vector<T> square = windowOf(image, {side, side}, x, y, c);
    std::vector<T> cross;
    for (int place : crossPlaces(side)) cross.push_back(square[place]);
    return middleOf(cross);
  });
}

template <class T>
void checkCross(Fixed<T> filter, Layout layout) {
  for (int side : {3, 5})
    for (int width : testWidths)
      checkCross<T>(filter, layout, {{width, 3}, layout.channels, marginsOf({side, side}), kuvBorderInMem, 1}, side);
}

TEST(MedianCross, EveryForm) {
  checkCross(kuviFilterMedianCross_8u_C1R, C1);
  checkCross(kuviFilterMedianCross_8u_C3R, C3);
  checkCross(kuviFilterMedianCross_8u_AC4R, AC4);
  checkCross(kuviFilterMedianCross_16u_C1R, C1);
  checkCross(kuviFilterMedianCross_16u_C3R, C3);
  checkCross(kuviFilterMedianCross_16u_AC4R, AC4);
  checkCross(kuviFilterMedianCross_16s_C1R, C1);
  checkCross(kuviFilterMedianCross_16s_C3R, C3);
  checkCross(kuviFilterMedianCross_16s_AC4R, AC4);
}

TEST(MedianCross, ZerosAndOnes) {
  for (int side : {3, 5}) {
    BorderedImage<uint8_t> image({512 * side, 1}, 1, marginsOf({side, side}), kuvBorderInMem);
    setZerosAndOnes(image.memory, side, crossPlaces(side));
    checkCross(kuviFilterMedianCross_8u_C1R, C1, image, side);
  }
}

TEST(MedianWeighted, EveryWeight) {
  for (int width : {1, 15, 33, 512 * 3}) {
    BorderedImage<uint8_t> image({width, 2}, 1, marginsOf({3, 3}), kuvBorderInMem, 1);
    if (width == 512 * 3) setZerosAndOnes(image.memory, 3, {0, 1, 2, 3, 4, 5, 6, 7, 8});
    for (int weight = 1; weight <= 11; ++weight) {
      const auto expected = [&](int x, int y, int) {
        std::vector<uint8_t> values = windowOf(image, {3, 3}, x, y, 0);
        // The window already holds the centre once. An even weight counts as the odd one below it:
        // both 3 and 4 add two copies, for 11 values. From 9 on the centre has a majority, as 9 of
        // 17, and is the result.
        values.insert(values.end(), weight - (weight % 2 ? 1 : 2), image.extended(x, y));
        return middleOf(values);
      };
      checkFixed(kuviFilterMedianWeightedCenter3x3_8u_C1R, C1, image, weight, expected,
                 weight % 2 ? kuvStatusOk : kuvStatusEvenWeight);
    }
  }
}

// The values of these tests have exact sums in floats, too.
template <class T>
void checkColour(Fixed<T> filter, Layout layout, const BorderedImage<T>& image, int side) {
  checkFixed(filter, layout, image, 11 * side, [&](int x, int y, int channel) {
    std::vector<T> colours[3];
    for (int c = 0; c < 3; ++c) colours[c] = windowOf(image, {side, side}, x, y, c);
    std::vector<double> scores(side * side);
    // A pixel's score is the sum of its distances to the whole window in three channels, and
    // min_element takes the first of equal scores. The channels of a result thus come from one
    // pixel, the earliest in row order. Differences are taken in doubles, as those between the
    // limits of 16 bits don't fit in the type.
    for (int k = 0; k < side * side; ++k)
      for (const std::vector<T>& values : colours)
        for (T other : values) scores[k] += std::abs(double(values[k]) - other);
    return colours[channel][std::min_element(scores.begin(), scores.end()) - scores.begin()];
  });
}

template <class T>
void checkColour(Fixed<T> filter, Layout layout) {
  for (int side : {3, 5}) {
    for (int width : {1, 9, 64, 131}) {
      BorderedImage<T> image({width, 2}, layout.channels, marginsOf({side, side}), kuvBorderInMem, 1);
      checkColour(filter, layout, image, side);
      // Many equal scores, and for integers the largest distances.
      using Limits = std::numeric_limits<std::conditional_t<std::is_integral_v<T>, T, int16_t>>;
      refill(image.memory, [](uint64_t n) { return n >> 20 & 1 ? Limits::max() : Limits::min(); });
      checkColour(filter, layout, image, side);
    }
  }
}

TEST(MedianColor, EveryForm) {
  checkColour(kuviFilterMedianColor_8u_C3R, C3);
  checkColour(kuviFilterMedianColor_8u_AC4R, AC4);
  checkColour(kuviFilterMedianColor_16s_C3R, C3);
  checkColour(kuviFilterMedianColor_16s_AC4R, AC4);
  checkColour(kuviFilterMedianColor_32f_C3R, C3);
  checkColour(kuviFilterMedianColor_32f_AC4R, AC4);
}

TEST(MedianColor, AWildPixelConcernsOnlyItsOwnWindows) {
  for (int side : {3, 5}) {
    for (float wild : {NAN, INFINITY, 1e10f}) {
      BorderedImage<float> image({30, 1}, 3, marginsOf({side, side}), kuvBorderInMem);
      const TestImage<float> calm(30, 1, 3), dst(30, 1, 3);
      kuviFilterMedianColor_32f_C3R(image.data(), image.step(), calm.data(), calm.step(), image.size, 11 * side);
      image.memory.set(3 * 10 + 1, 1, wild);
      kuviFilterMedianColor_32f_C3R(image.data(), image.step(), dst.data(), dst.step(), image.size, 11 * side);
      EXPECT_TRUE(dst.holds([&](int k, int) {
        // The margins are part of the memory, so the window of pixel x begins at column x there.
        // With a side of 3 the wild column 10 is in the windows of 8, 9 and 10.
        const bool covered = k / 3 <= 10 && k / 3 + side > 10;
        // A NaN or an infinity makes the scores of a covered window NaN or infinite, and its first
        // pixel, in row 0, is expected. For 1e10 the covered results are left open, by comparing
        // dst with itself.
        return !covered ? calm.get(k, 0) : std::isfinite(wild) ? dst.get(k, 0) : image.memory.get(k, 0);
      })) << wild;
    }
  }
}

TEST(MedianOfFixedWindows, BadArguments) {
  const TestImage<uint8_t> src(8, 8, 3), dst(8, 8, 3);
  const std::pair<Fixed<uint8_t>, kuvStatus> filters[] = {{kuviFilterMedianCross_8u_C3R, kuvStatusBadMaskSize},
                                                          {kuviFilterMedianColor_8u_C3R, kuvStatusBadMaskSize},
                                                          {kuviFilterMedianWeightedCenter3x3_8u_C1R,
                                                           kuvStatusBadWeight}};
  for (const auto& [filter, last] : filters) {
    const Tested tested(filter);
    // Null comes before size, size before step, and the argument is last. 35 is no square mask and
    // 0 no weight.
    EXPECT_EQ(filter(src.data(), 0, nullptr, 24, {0, 1}, 0), kuvStatusNullPointer);
    EXPECT_EQ(filter(src.data(), 0, dst.data(), 24, {0, 1}, 0), kuvStatusBadSize);
    EXPECT_EQ(filter(src.data(), 24, dst.data(), 0, {1, 1}, 0), kuvStatusBadStep);
    EXPECT_EQ(filter(src.data(), 24, dst.data(), 24, {1, 1}, last == kuvStatusBadWeight ? 0 : 35), last);
  }
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
