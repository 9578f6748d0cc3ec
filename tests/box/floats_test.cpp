// Means and window sums of floats and doubles, bit for bit: the order of additions, and where sums start afresh.
#include <bit>
#include <cmath>

#include "box/forms.h"
#include "box/plain_floats.h"

namespace {

// Of many magnitudes and with all their bits in use, so that every order of additions rounds in its own way.
template <class T>
void roughen(TestImage<T>& image) {
  // Dividing by 7.3 fills the low bits, and ldexp multiplies by a power of two from 1 to 64. A
  // negative zero or a NaN comes through both as such, so tests may put them in beforehand.
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k)
      image.set(k, y, std::ldexp(image.get(k, y) / T(7.3), testValue<uint8_t>(k * 131 + y) % 7));
  image.remember();
}

enum class Outcome { mean, sum };

// Computes one channel of one rectangle of the result in plain float arithmetic. The rectangle is
// first cut out of the source together with its mask margins, so that its sums start afresh at its
// own edge: 8 rows under a mask 3 high need 8 + 3 - 1 = 10 source rows.
Plane<float> plainSection(const BorderedImage<float>& image, kuviRect r, int c, kuviSize mask, Outcome outcome) {
  const Margins m = marginsOf(mask);
  Plane<float> src(r.height + mask.height - 1);
  for (int j = 0; j < static_cast<int>(src.size()); ++j)
    for (int i = 0; i < r.width + mask.width - 1; ++i)
      src[j].push_back(image.extended(r.x - m.left + i, r.y - m.top + j, c));

  // The reciprocal is rounded to float before the sum is multiplied by it. Dividing by the area
  // instead could change the last bits.
  const float scale = outcome == Outcome::mean ? 1.0f / static_cast<float>(mask.width * mask.height) : 1.0f;
  if (image.memory.channels > 1) return columnsFirst(src, mask, scale);
  return rowsFirst(r.height, mask.height, scale, [&](int j, bool last) {
    // Sums of 10 columns or more are only asked for with all sides in memory.
    if (outcome == Outcome::sum)
      return runningFloats(src[j], mask.width, uintptr_t(image.memory.data()) + j * image.step());
    // Depends on the rectangle, not on the whole region: a border strip one row high or at most 4
    // columns wide is added as a running sum, while the interior of the same image may be grouped.
    const bool grouped = r.width > 4 && r.height > 1 && mask.width > 1 && mask.height > 1;
    return grouped ? groupedFloats(src[j], mask.width, last) : runningFloats(src[j], mask.width);
  });
}

void check(int layout, Outcome outcome, Shape shape, kuviBorderType border, int padding = 3) {
  const Form<float, float>& form = (outcome == Outcome::mean ? means32f : sums32f)[layout];
  const Tested tested(form.function);
  BorderedImage<float> image(shape.roi, form.channels, marginsOf(shape.mask), border, padding);
  // This is the alpha of the first pixel in memory; if it slipped into a sum, the result would be
  // NaN. It goes in before roughen, which ends with remember().
  if (form.written < form.channels) image.memory.set(3, 0, NAN);
  roughen(image.memory);

  std::vector<Plane<float>> planes(form.written, Plane<float>(shape.roi.height, Row<float>(shape.roi.width)));
  for (int c = 0; c < form.written; ++c) {
    for (kuviRect r : sectionsOf(shape, border)) {
      const Plane<float> section = plainSection(image, r, c, shape.mask, outcome);
      for (int y = 0; y < r.height; ++y) std::copy(section[y].begin(), section[y].end(), &planes[c][r.y + y][r.x]);
    }
  }
  const auto expected = [&](int x, int y, int c) { return planes[c][y][x]; };
  ASSERT_TRUE(gives(form, image, shape.mask, expected));
  // The in-place call stands last because it overwrites the image that the other call reads.
  if (outcome == Outcome::mean) {
    ASSERT_TRUE(givesInPlace(form, image, shape.mask, expected));
  }
}

TEST(BoxOfFloats, SectionsOfEveryBorder) {
  const Shape shapes[] = {{{17, 8}, {3, 3}}, {{9, 7}, {2, 2}}, {{11, 9}, {2, 5}}, {{12, 5}, {6, 1}},  {{6, 11}, {1, 4}},
                          {{9, 8}, {5, 3}},  {{5, 9}, {5, 3}}, {{3, 2}, {8, 7}},  {{23, 15}, {9, 6}}, {{1, 6}, {1, 3}}};
  for (int layout = 0; layout < 4; ++layout)
    for (Shape shape : shapes)
      for (kuviBorderType border : someBorderTypes(means32f[layout].channels, means32f[layout].written))
        for (Outcome outcome : {Outcome::mean, Outcome::sum}) check(layout, outcome, shape, border);
}

// Running sums go on from piece to piece, in groups of rows that are full or not.
TEST(BoxOfFloats, LongRunningSums) {
  // The first shape has an interior 529 wide, whose means are grouped. The second has a mask one
  // row high, so its means are running sums.
  for (Shape shape : {Shape{{531, 7}, {3, 3}}, {{300, 5}, {9, 1}}})
    for (Outcome outcome : {Outcome::mean, Outcome::sum}) check(0, outcome, shape, kuvBorderMirror);
}

// Regions lower than the mask, as high, and higher; every length of the tail; rows at every address.
TEST(BoxOfFloats, OrderOfEveryMaskWidth) {
  for (int maskWidth = 2; maskWidth <= 21; ++maskWidth) {
    for (int width : {1, 4, 5, 6, 7, 8, 13, 14, 15}) {
      for (int height : {1, 2, 4, 9}) {
        // The mask is 2 to 4 rows high, for example 2 + (5 + 6) % 3 = 4 for a region 5 wide and a
        // mask 6 wide.
        const Shape shape = {{width, height}, {maskWidth, 2 + (width + maskWidth) % 3}};
        check(0, Outcome::mean, shape, kuvBorderInMem);
        check(0, Outcome::sum, shape, kuvBorderInMem, height == 9 ? 2 : 4);
      }
    }
    for (int layout = 1; layout < 4; ++layout) check(layout, Outcome::mean, {{5, 3}, {maskWidth, 2}}, kuvBorderInMem);
  }
}

TEST(BoxOfFloats, SumsThatShowTheirOrder) {
  // From 2^24 on, neighbouring floats are 2 apart, and big + 1 rounds back to big. Ones added
  // singly are lost, while 1 + 1 added first gives big + 2. The first two cases have the same five
  // values under the mask, yet the mean holds big + 2 at column 0 and big at column 4: the order
  // changes with the column.
  constexpr float big = 0x1p24f;
  const struct {
    Shape shape;
    // Cases 2 and 3 differ in nothing else but this row and the mean: the last source row is added
    // in another order than the one before it.
    int row;  // of the source; the others hold zeros
    std::vector<float> values;
    kuviPoint at;
    float mean;
  } cases[] = {
      {{{5, 2}, {5, 2}}, 0, {big, 0, 1, 0, 1}, {0, 0}, (big + 2) * (1.0f / 10)},
      {{{5, 2}, {5, 2}}, 0, {0, 0, 0, 0, big, 0, 1, 0, 1}, {4, 0}, big * (1.0f / 10)},
      {{{5, 2}, {3, 2}}, 2, {0, 0, 0, 0, big, 1, 1}, {4, 1}, (big + 2) * (1.0f / 6)},
      {{{5, 2}, {3, 2}}, 1, {0, 0, 0, 0, big, 1, 1}, {4, 1}, big * (1.0f / 6)},
      {{{8, 2}, {7, 2}}, 0, {big, 0, 1, 1}, {0, 0}, (big + 2) * (1.0f / 14)},
      {{{8, 2}, {7, 2}}, 0, {0, 0, 0, 0, big, 0, 1, 1}, {4, 0}, big * (1.0f / 14)},
      {{{5, 2}, {9, 2}}, 2, {0, 0, 0, 0, big, 1, 0, 0, 1}, {4, 1}, 932067.6875f},
      {{{5, 2}, {9, 2}}, 1, {0, 0, 0, 0, big, 1, 0, 0, 1}, {4, 1}, 932067.5625f},
      {{{7, 2}, {6, 2}}, 0, {-big, 0, 3, 0, 0, big / 2, -1, -1, -big, 0, 0.5f, 0.5f}, {6, 0}, -1398101.25f},
  };
  for (const auto& c : cases) {
    BorderedImage<float> image(c.shape.roi, 1, marginsOf(c.shape.mask), kuvBorderInMem);
    for (int y = 0; y < image.memory.height; ++y)
      for (int x = 0; x < image.memory.width; ++x)
        image.memory.set(x, y, y == c.row && x < static_cast<int>(c.values.size()) ? c.values[x] : 0);
    const TestImage<float> dst(c.shape.roi.width, c.shape.roi.height);
    call(means32f[0], image, image.step(), dst.data(), dst.step(), c.shape.mask);
    EXPECT_EQ(dst.get(c.at.x, c.at.y), c.mean) << "case " << &c - cases;
  }
}

TEST(BoxOfFloats, MaskOfOnePixelCopiesBits) {
  for (int layout = 0; layout < 4; ++layout) {
    const int channels = means32f[layout].channels;
    BorderedImage<float> image({5, 2}, channels, {}, kuvBorderMirror, 1);
    int x = 0;
    // Values that arithmetic would spoil: a running sum over 1e8f loses the 1 next to it, -0.0f
    // plus 0 turns into +0, and the NaN carries a payload.
    for (float value : {1e8f, 1.0f, -0.0f, std::bit_cast<float>(0x7FC12345)})
      image.memory.set(x++ * channels, 0, value);
    image.memory.remember();
    const auto same = [&](int column, int y, int c) { return image.extended(column, y, c); };
    EXPECT_TRUE(gives(sums32f[layout], image, {1, 1}, same));
    EXPECT_TRUE(gives(means32f[layout], image, {1, 1}, same));
    EXPECT_TRUE(givesInPlace(means32f[layout], image, {1, 1}, same));
  }
}

void checkDoubles(Shape shape, kuviPoint anchor) {
  const kuviSize roi = shape.roi, mask = shape.mask;
  TestImage<double> src(roi.width + mask.width - 1, roi.height + mask.height - 1, 1, 3, 1,
                        roi.width % 2 ? Guard::last : Guard::first);
  // Goes in before roughen, which keeps the sign of zero and then remembers the image.
  src.set(0, 0, -0.0);
  roughen(src);
  const Plane<double> expected = rowsFirst(roi.height, mask.height, 1.0 / (mask.width * mask.height),
                                           [&](int j, bool last) {
    Row<double> row;
    for (int x = 0; x < src.width; ++x) row.push_back(src.get(x, j));
    return sumsOfDoubles(row, mask, last);
  });
  const TestImage<double> dst(roi.width, roi.height, 1, 4, 2);
  // The source pointer is moved by the anchor, so the first mask starts at pixel (0, 0) of the
  // image whatever the anchor is, and the expected results do not depend on it.
  ASSERT_EQ(kuviFilterBox_64f_C1R(src.at(anchor.x, anchor.y), src.step(), dst.data(), dst.step(), roi, mask, anchor),
            0);
  ASSERT_TRUE(dst.holds([&](int x, int y) { return expected[y][x]; })) << describe(shape, 0, 1, 1);
}

TEST(BoxOfDoubles, OrderOfEveryMaskAndAnyAnchor) {
  // The anchor need not lie in the mask: the region 1 x 3 gets (-2, 1), and 259 x 2 gets (256, 2).
  for (int maskWidth : {1, 2, 3, 4, 5, 6, 7, 9, 10, 12, 21})
    for (int maskHeight : {1, 2, 5})
      for (kuviSize roi : {kuviSize{1, 3}, {2, 1}, {7, 5}, {8, 8}, {259, 2}})
        checkDoubles({roi, {maskWidth, maskHeight}}, {roi.width - 3, 4 - roi.height});
}

}  // namespace
