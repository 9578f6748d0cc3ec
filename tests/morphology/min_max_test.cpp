// Minimum and maximum filters, dilation and erosion.
#include <numeric>

#include "median/filters.h"

namespace {

template <class T>
struct Extremum : BorderFilter<T> {
  T (*pick)(T, T);
};

// The base is an aggregate inside an aggregate, hence the inner braces. __VA_OPT__ drops the comma
// when no layout is given, and the default of BorderFilter holds.
#define EXTREMUM(OP, PICK, T, TYPE, ...) \
  Extremum<T>{{kuviFilter##OP##BorderGetBufferSize, kuviFilter##OP##Border_##TYPE __VA_OPT__(, ) __VA_ARGS__}, PICK<T>}
#define LAYOUTS(OP, PICK, T, TYPE) \
  std::vector { \
    EXTREMUM(OP, PICK, T, TYPE##_C1R), EXTREMUM(OP, PICK, T, TYPE##_C3R, C3), EXTREMUM(OP, PICK, T, TYPE##_C4R, C4), \
        EXTREMUM(OP, PICK, T, TYPE##_AC4R, AC4) \
  }
// In these lists place 0 is C1, 1 is C3, 2 is C4 and 3 is AC4; the tests below pick single filters
// by place.
const auto byteMaxima = LAYOUTS(Max, larger, uint8_t, 8u), byteMinima = LAYOUTS(Min, smaller, uint8_t, 8u);
const auto wordMaxima = LAYOUTS(Max, larger, uint16_t, 16u), wordMinima = LAYOUTS(Min, smaller, uint16_t, 16u);
const auto shortMaxima = LAYOUTS(Max, larger, int16_t, 16s), shortMinima = LAYOUTS(Min, smaller, int16_t, 16s);
const auto floatMaxima = LAYOUTS(Max, larger, float, 32f), floatMinima = LAYOUTS(Min, smaller, float, 32f);

template <class T>
T folded(T (*pick)(T, T), const std::vector<T>& values) {
  // Starts with the first value and goes from left to right, with the running result as first
  // operand; the order matters for NaNs and for zeros of both signs. The list must not be empty.
  return std::accumulate(values.begin() + 1, values.end(), values[0], pick);
}

template <class T>
void check(const Extremum<T>& filter, kuviSize roi, kuviSize mask, kuviBorderType border) {
  BorderedImage<T> image(roi, filter.layout.channels, marginsOf(mask), border, 3);
  // Test images hold the ends of the range too often: large masks would find them everywhere.
  if constexpr (std::is_integral_v<T>) refill(image.memory, [](uint64_t n) { return n >> 20; });
  filter.check(image, mask, [&](int x, int y, int c) { return folded(filter.pick, windowOf(image, mask, x, y, c)); });
}

TEST(MinMax, EveryForm) {
  const auto checkAll = [](const auto& filters) {
    for (const auto& filter : filters) {
      for (kuviSize mask : {kuviSize{1, 1}, {2, 3}, {3, 4}, {4, 1}, {1, 6}, {7, 1}, {6, 5}}) {
        check(filter, {1, 2}, mask, kuvBorderConstant);
        check(filter, {7, 12}, mask, kuvBorderReplicate);
        check(filter, {83, 2}, mask, kuvBorderMirror);
      }
    }
  };
  checkAll(byteMaxima), checkAll(wordMaxima), checkAll(shortMaxima), checkAll(floatMaxima);
  checkAll(byteMinima), checkAll(wordMinima), checkAll(shortMinima), checkAll(floatMinima);
}

TEST(MinMax, EveryBorder) {
  for (kuviBorderType border : borderTypes())
    for (kuviSize mask : {kuviSize{2, 2}, {3, 3}, {2, 1}, {8, 2}, {5, 7}})
      for (kuviSize roi : {kuviSize{2, 3}, {19, 9}}) check(shortMinima[3], roi, mask, border);
}

// A lone bright pixel shows exactly which windows cover it.
TEST(MinMax, LargeMasks) {
  for (kuviSize mask : {kuviSize{15, 15}, {16, 5}, {17, 16}, {64, 3}, {65, 1}, {101, 34}}) {
    const Margins reach = marginsOf(mask);
    for (int row = 0; row < 70; row += 3) {
      BorderedImage<uint8_t> image({150, 70}, 1, reach, kuvBorderReplicate);
      refill(image.memory, [](uint64_t) { return 1; });
      // Row 69 gives column 143, so the pixel runs through the whole height and stays inside the
      // width of 150.
      const int column = 2 * row + 5;
      image.memory.set(column, row, 9);
      byteMaxima[0].check(image, mask, [&](int x, int y, int) {
        // Copies of an edge row in the border need no case of their own: a window that reaches
        // them holds the edge itself, too.
        const bool across = x - reach.left <= column && column <= x + reach.right;
        return across && y - reach.top <= row && row <= y + reach.bottom ? 9 : 1;
      });
    }
  }
}

TEST(MinMax, StepsBelowOne) {
  for (kuviSize mask : {kuviSize{3, 3}, {5, 7}})
    checkStepsBelowOne(floatMaxima[1], mask, [](const auto& values) { return folded(larger<float>, values); });
}

// Left to right, then through the rows as a ring holds them that was begun with the first row of y's band.
float foldedAsPromised(const Extremum<float>& filter, const BorderedImage<float>& image, kuviSize mask, int x, int y,
                       int c) {
  const Margins reach = marginsOf(mask);
  const kuviSize roi = image.size;
  // Bands exist only where the mask is smaller than the image both ways. The low four bits of type
  // are the kind of border; separate flags tell which sides are in memory.
  const bool banded = mask.width < roi.width && mask.height < roi.height, mirror = (image.type & 15) == kuvBorderMirror;
  const int top = banded && !(image.type & kuvBorderInMemTop) ? reach.top : 0;
  const int end = roi.height - (banded && !(image.type & kuvBorderInMemBottom) ? reach.bottom : 0);
  // The bands are the rows before top, those from top up to end, and the rest; the ring starts
  // afresh with each. Without bands top is 0 and end is the height, so first is 0.
  const int first = y >= end ? end : y >= top ? top : 0;
  // In the middle band the last column is expected to be as the one before it: with a width of 13,
  // x = 12 becomes 11.
  if (banded && mirror && mask.width == 2 && !(image.type & kuvBorderInMemRight) && y >= top && y < end)
    x = std::min(x, roi.width - 2);
  // Without a band at the bottom, end is the height, and y can't reach it.
  const int centre = mirror && mask.height == 2 && y >= end ? y - 1 : y;

  std::vector<float> rows;
  for (int dy = -reach.top; dy <= reach.bottom; ++dy)
    rows.push_back(folded(filter.pick, windowOf(image, {mask.width, 1}, x, centre + dy, c)));
  // One row past first, rows 1, 2, 3, 4, 5 of a mask of five become 5, 1, 2, 3, 4: the newest has
  // taken the slot of the oldest. After five steps the order is as at the start.
  std::rotate(rows.begin(), rows.end() - (y - first) % mask.height, rows.end());
  return folded(filter.pick, rows);
}

TEST(MinMax, FloatsFoldInTheirOrder) {
  for (const auto& filter : {floatMaxima[0], floatMinima[3]}) {
    for (kuviBorderType border : {0x01, 0x03, 0x06, 0x13, 0x23, 0x83, 0xF0}) {
      for (kuviSize mask : {kuviSize{1, 1}, {2, 1}, {2, 2}, {3, 3}, {2, 5}, {9, 2}, {5, 8}}) {
        // Two columns leave masks of width 2 and more without bands; 13 x 14 is larger than all
        // these masks, so they get them.
        for (kuviSize roi : {kuviSize{2, 11}, {13, 14}}) {
          BorderedImage<float> image(roi, filter.layout.channels, marginsOf(mask), border);
          const auto check = [&] {
            filter.check(image, mask,
                         [&](int x, int y, int c) { return foldedAsPromised(filter, image, mask, x, y, c); });
          };
          // With the constant kind, the only awkward value is the constant.
          if (border == kuvBorderConstant) image.value[0] = NAN;
          else makeAwkward(image.memory, 5);
          check();
          // Zeros of both signs, but no NaN.
          refill(image.memory, [](uint64_t n) { return n >> 20 & 1 ? 0.0f : -0.0f; });
          image.value[0] = -0.0f;
          check();
        }
      }
    }
  }
}

TEST(MinMax, BufferSizes) {
  // Where a case has several faults, the first is reported in the order size, mask, channels,
  // border. A failure leaves the output at -1, and so does a size too large for it, with -232.
  const struct {
    kuviSize roi, mask;
    int type, channels, status, bytes;
  } cases[] = {
      {{100, 50}, {3, 3}, 1, 1, 0, 768},      {{2, 2}, {3, 3}, 1, 1, 0, 192},
      {{640, 480}, {1, 5}, 1, 1, 0, 7104},    {{640, 480}, {1, 1}, 1, 1, 0, 704},
      {{64, 64}, {5, 5}, 13, 3, 0, 8896},     {{10, 100}, {4, 2}, 7, 4, 0, 4064 + 2 * 96 + 32 + 32},
      {{1 << 29, 9}, {3, 3}, 1, 1, -232, -1}, {{INT32_MAX, INT32_MAX}, {INT32_MAX, INT32_MAX}, 13, 4, -232, -1},
      {{1, 0}, {0, 0}, 0, 0, -6, -1},         {{1, 1}, {1, 0}, 0, 0, -33, -1},
      {{1, 1}, {2, 2}, 19, 2, -53, -1},       {{1, 1}, {2, 2}, 19, 1, -59, -1},
  };
  for (Query query : {kuviFilterMinBorderGetBufferSize, kuviFilterMaxBorderGetBufferSize}) {
    const Tested tested(query);
    for (const auto& c : cases) {
      int32_t size = -1;
      EXPECT_EQ(query(c.roi, c.mask, c.type, c.channels, &size), c.status) << &c - cases;
      EXPECT_EQ(size, c.bytes) << &c - cases;
    }
    EXPECT_EQ(query({0, 0}, {3, 3}, 1, 1, nullptr), kuvStatusNullPointer);
  }
}

TEST(MinMax, BadArguments) {
  const TestImage<uint8_t> src(4, 4, 3), dst(4, 4, 3);
  const GuardedBlock buffer(96);
  const auto call = [&](kuviSize roi, kuviSize mask, int border, uint8_t* work) {
    return kuviFilterMaxBorder_8u_C3R(src.data(), 12, dst.data(), 12, roi, mask, border, nullptr, work);
  };
  EXPECT_EQ(call({0, 1}, {1, 1}, 1, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(call({0, 1}, {0, 1}, 1, buffer.data()), kuvStatusBadSize);
  EXPECT_EQ(call({1, 1}, {0, 1}, 0, buffer.data()), kuvStatusBadMaskSize);
  for (int border : {0, 2, 4, 5, 7, 0x30, 0x106, -1}) EXPECT_EQ(call({1, 1}, {1, 1}, border, buffer.data()), -225);
  // The buffer is given here, so the null that is refused is the border's value. 0xF0 passes with
  // the same pointers, so it is kind 6 that asks for one.
  EXPECT_EQ(call({1, 1}, {1, 1}, 0xF6, buffer.data()), kuvStatusNullPointer);
  EXPECT_TRUE(dst.unchanged());
  EXPECT_EQ(call({1, 1}, {1, 1}, 0xF0, buffer.data()), kuvStatusOk);
  EXPECT_TRUE(buffer.untouched());
}

TEST(Dilate, OperandsKeepTheirOrder) {
  for (const bool dilate : {true, false}) {
    const auto m = dilate ? larger<double> : smaller<double>;
    const auto filter = dilate ? kuviDilate3x3_64f_C1R : kuviErode3x3_64f_C1R;
    const Tested tested(filter);
    for (kuviSize roi : {kuviSize{1, 1}, {39, 1}, {1, 9}, {3, 2}, {6, 9}, {39, 4}}) {
      for (int rarity : {0, 3, 1000}) {
        BorderedImage<double> image(roi, 1, {1, 1, 1, 1}, kuvBorderInMem);
        if (rarity) makeAwkward(image.memory, rarity);
        const TestImage<double> dst(roi.width, roi.height);
        ASSERT_EQ(filter(image.data(), image.step() + 7, dst.data(), dst.step() + 1, roi), kuvStatusOk);
        ASSERT_TRUE(dst.holds([&](int x, int y) {
          // Folds three neighbours in a row. With a width of 6, x = 2 and 3 take the centre as
          // first operand, and 0, 1, 4 and 5 take it as second, since the whole fours end at 4. An
          // image of one row folds from left to right.
          const auto h = [&](int row) {
            const double l = image.extended(x - 1, row), c = image.extended(x, row), r = image.extended(x + 1, row);
            if (roi.height == 1) return m(m(l, c), r);
            return x < roi.width / 4 * 4 && x % 4 >= 2 ? m(c, m(l, r)) : m(m(l, r), c);
          };
          if (roi.height == 1) return m(h(1), m(h(0), h(-1)));
          // Row 0 begins with itself and then takes the row above; later rows begin with the row
          // above. The row below comes last in both.
          return m(y == 0 ? m(h(0), h(-1)) : m(h(y - 1), h(y)), h(y + 1));
        })) << roi.width
            << " x " << roi.height;
      }
    }
  }
}

TEST(Dilate, BadArguments) {
  const TestImage<double> src(4, 3), dst(2, 1);
  for (auto filter : {kuviDilate3x3_64f_C1R, kuviErode3x3_64f_C1R}) {
    const Tested tested(filter);
    EXPECT_EQ(filter(src.at(1, 1), 0, nullptr, 16, {0, 0}), kuvStatusNullPointer);
    EXPECT_EQ(filter(src.at(1, 1), 0, dst.data(), 16, {0, 0}), kuvStatusBadStep);
    EXPECT_EQ(filter(src.at(1, 1), 1, dst.data(), 16, {2, 0}), kuvStatusBadSize);
    // Two windows of 3 span 4 doubles, so a source row has 32 bytes and a destination row 16; one
    // byte less is refused.
    EXPECT_EQ(filter(src.at(1, 1), 31, dst.data(), 16, {2, 1}), kuvStatusStepTooSmall);
    EXPECT_EQ(filter(src.at(1, 1), 32, dst.data(), 15, {2, 1}), kuvStatusStepTooSmall);
    // 2^29 doubles are 2^32 bytes, which is 0 in 32 bits and would pass for a short row.
    EXPECT_EQ(filter(src.at(1, 1), 32, dst.data(), 16, {1 << 29, 1}), kuvStatusStepTooSmall);
  }
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
