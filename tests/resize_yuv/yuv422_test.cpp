// Frames of YUV and of YCbCr 4:2:2 against a model of one byte; queries and errors.
#include "resize_super/reducer.h"
#include "resize_yuv/filters.h"

namespace {

using Bytes = TestImage<uint8_t>;

// The image lies `margin` pairs and rows inside `src`; with a margin no tap is clamped.
struct Model {
  // Held by reference, so the image must outlive the model.
  const Bytes& src;
  kuviInterpolation interpolation;
  double scaleX, scaleY;
  // The first three move the sampling for a region of the source and may be negative.
  int firstPixel = 0, firstPair = 0, firstRow = 0, margin = 0;

  // Linear has 2 taps and Lanczos 6; the remaining methods count as 4.
  int taps() const { return interpolation == kuvInterpLinear ? 2 : interpolation == kuvInterpLanczos ? 6 : 4; }
  // Four bytes hold two pixels. Even bytes are luma, one for each pixel, and odd ones chroma, one
  // for each pair: byte 4 belongs to pixel 2 and byte 5 to pair 1.
  Sample column(int k) const { return k % 2 ? Sample(k / 4, scaleX, firstPair) : Sample(k / 2, scaleX, firstPixel); }
  Sample row(int y) const { return {y, scaleY, firstRow}; }

  // What byte k of a destination row finds at position i, a pixel or a pair, of source row j.
  float byte(int k, int i, int j) const {
    // Clamping comes after the margin is added, so it repeats the edge of `src` as a whole and not
    // that of the image inside it.
    j = std::clamp(j + margin, 0, src.height - 1);
    // Only whole pairs have chroma: with a width of 31 the last pair is 14, while the luma below
    // still reaches pixel 30. k % 4 is 1 or 3 and keeps the two chroma channels apart.
    if (k % 2) return src.get(4 * std::clamp(i + margin, 0, src.width / 2 - 1) + k % 4, j);
    return src.get(2 * std::clamp(i + 2 * margin, 0, src.width - 1), j);
  }

  uint8_t nearest(int k, int y) const {
    // The small subtraction sends a position that is a whole number to the pixel before it: at
    // scale 2, d = 0 gives 1 - 1e-10 and so pixel 0.
    const auto n = [](int d, double scale) { return int((d + 0.5) * scale - 1e-10); };
    return uint8_t(
        byte(k, k % 2 ? firstPair + n(k / 4, scaleX) : firstPixel + n(k / 2, scaleX), firstRow + n(y, scaleY)));
  }

  // Returns the value before rounding, since callers round it in different ways. The last argument
  // chooses the order of the sum down the rows.
  float filtered(int k, int y, bool downInPairs = true) const {
    const Sample sx = column(k), sy = row(y);
    if (taps() == 2) {
      // Written as a + f * (b - a), since a * (1 - f) + b * f may round differently. Rows are done
      // first, then the step between them.
      const auto across = [&](int j) {
        return byte(k, sx.index, j) + sx.fraction * (byte(k, sx.index + 1, j) - byte(k, sx.index, j));
      };
      return across(sy.index) + sy.fraction * (across(sy.index + 1) - across(sy.index));
    }
    // With six taps the window never begins before -3. A point at index -10 thus still covers -3
    // to 2, and pixels 1 and 2 count there beside the repeated edge, though its fraction stays its
    // own.
    const auto first = [&](Sample s) { return taps() == 6 ? std::max(s.index, -1) - 2 : s.index - 1; };
    const auto wx = weightsAt(interpolation, taps(), sx.fraction), wy = weightsAt(interpolation, taps(), sy.fraction);
    float rows[6], p[6];
    for (int j = 0; j < taps(); ++j) {
      for (int i = 0; i < taps(); ++i) p[i] = wx[i] * byte(k, first(sx) + i, first(sy) + j);
      // Six products are added in the order ((0, 1), 4) + ((2, 3), 5), unlike the order of
      // inPairs.
      rows[j] = wy[j] * (taps() == 4 ? inPairs(p, 4) : ((p[0] + p[1]) + p[4]) + ((p[2] + p[3]) + p[5]));
    }
    return downInPairs ? inPairs(rows, taps()) : oneByOne(rows, taps());
  }
};

class Resizer {
 public:
  Resizer(kuviSize src, kuviSize dst, kuviInterpolation interpolation) {
    int32_t bytes = 0, initBytes = 0;
    // Only widths need to be even, because this format has chroma in each row.
    const kuvStatus warning = (src.width | dst.width) & 1 ? kuvStatusTileTrimmed : 0;
    EXPECT_EQ(kuviResizeYUV422GetSize(src, dst, interpolation, 0, &bytes, &initBytes), warning);
    spec = block.emplace(bytes).as<ResizeYUV422Spec>();
    // Used for these two methods alone: what isn't linear is set up as nearest.
    const auto init = interpolation == kuvInterpLinear ? kuviResizeYUV422LinearInit : kuviResizeYUV422NearestInit;
    EXPECT_EQ(init(src, dst, spec), warning);
  }

  // The method called is separate from the one the specification was made for, so that tests can
  // mix the two.
  kuvStatus run(kuviInterpolation call, const Bytes& src, Bytes& dst, kuviPoint offset, int margin = 0) const {
    const kuviSize size{dst.width, dst.height};
    kuviPoint from{};
    int32_t bytes = 0;
    kuviResizeYUV422GetSrcOffset(spec, offset, &from);
    kuviResizeYUV422GetBufSize(spec, size, &bytes);
    const GuardedBlock buffer(bytes);
    // The margin is counted in pairs across and in rows down, so it is doubled only across.
    const uint8_t* const p = src.at(from.x + 2 * margin, from.y + margin);
    if (call == kuvInterpNearest)
      return kuviResizeYUV422Nearest_8u_C2R(p, src.step(), dst.data(), dst.step(), offset, size, spec, buffer.data());
    return kuviResizeYUV422Linear_8u_C2R(p, src.step(), dst.data(), dst.step(), offset, size,
                                         margin ? kuvBorderInMem : kuvBorderReplicate, nullptr, spec, buffer.data());
  }

  // Points into `block`, so it is valid only while this object lives.
  ResizeYUV422Spec* spec;

 private:
  std::optional<GuardedBlock> block;
};

TEST(Yuv422, TilesAreTheModels) {
  const kuviSize sizes[][2] = {{{72, 9}, {48, 6}},  {{4, 2}, {16, 8}},  {{31, 7}, {62, 14}},   {{33, 5}, {41, 3}},
                               {{200, 9}, {22, 4}}, {{20, 4}, {20, 4}}, {{3000, 3}, {2100, 4}}};
  const struct {
    kuviInterpolation interpolation;
    int margin;
  } methods[] = {{kuvInterpNearest, 0}, {kuvInterpLinear, 0}, {kuvInterpLinear, 1}};
  for (const auto& size : sizes) {
    const kuviSize from = size[0], to = size[1];
    for (const auto& m : methods) {
      // The second tile starts at row 1 but asks for the full height, so it runs one row past the
      // destination. The third is 3 wide, of which one pair is written.
      for (kuviRect tile : {kuviRect{0, 0, to.width, to.height}, {2, 1, to.width - 2, to.height}, {6, 2, 3, 1}}) {
        SCOPED_TRACE(::testing::Message()
                     << from.width << " by " << m.interpolation << "/" << m.margin << " at " << tile.x);
        // One pair on each side and one row above and below are enough for linear, whose taps
        // reach from -1 to one past the last pixel.
        const Bytes src(from.width + 4 * m.margin, from.height + 2 * m.margin, 2, 1, 1,
                        tile.x ? Guard::last : Guard::first);
        Bytes dst(tile.width, tile.height, 2, 3, 2);
        // An odd width gives a warning, but a tile cut off at the bottom does so without one.
        ASSERT_EQ(Resizer(from, to, m.interpolation).run(m.interpolation, src, dst, {tile.x, tile.y}, m.margin),
                  tile.width % 2 ? kuvStatusTileTrimmed : 0);
        const Model model{src, m.interpolation, double(from.width) / to.width, double(from.height) / to.height, 0, 0,
                          0,   m.margin};
        ASSERT_TRUE(dst.holds([&](int k, int y) {
          // A tile 3 wide has 3 / 2 * 4 = 4 bytes written in a row; the rest, and rows below the
          // destination, keep their old bytes.
          if (k >= tile.width / 2 * 4 || tile.y + y >= to.height) return dst.old(k, y);
          // Two bytes a pixel put the tile's first byte at 2 * tile.x.
          if (m.interpolation == kuvInterpNearest) return model.nearest(2 * tile.x + k, tile.y + y);
          return toByte(std::nearbyint(model.filtered(2 * tile.x + k, tile.y + y)));
        }));
      }
    }
  }
}

TEST(Yuv422, NearestTakesTheFirstTapsOfALinearSpecificationButNotTheOtherWayRound) {
  const Bytes src(6, 3, 2, 0, 1, Guard::first);
  Bytes dst(24, 9, 2);
  EXPECT_EQ(Resizer({6, 3}, {24, 9}, kuvInterpNearest).run(kuvInterpLinear, src, dst, {}), kuvStatusSpecMismatch);
  EXPECT_EQ(Resizer({6, 3}, {24, 9}, kuvInterpLinear).run(kuvInterpNearest, src, dst, {}), 0);
  const Model model{src, kuvInterpLinear, 0.25, 1.0 / 3};
  // It takes the lower of the two linear taps, which isn't always the nearest pixel: pixel 4 lies
  // at 4.5 * 0.25 - 0.5 = 0.625 and takes pixel 0, where a nearest specification gives int(1.125)
  // = 1.
  EXPECT_TRUE(
      dst.holds([&](int k, int y) { return uint8_t(model.byte(k, model.column(k).index, model.row(y).index)); }));
}

TEST(Yuv422, SizeQuery) {
  const struct {
    kuviSize src, dst;
    int interpolation, antialiasing;
    kuvStatus status;
    // -1 stands for a size that must not be written. The initialization size is then -1 too, and
    // 64 in the other cases.
    int spec = -1;
  } cases[] = {{{2, 1}, {40, 33}, 1, 1, 46, 256 + 4 * 160},
               {{5, 2}, {40, 33}, 2, 0, 48, 256 + 8 * 160},
               {{1, 1}, {40, 0}, 4, 0, 1},
               {{4, 4}, {1, 4}, 4, 0, -6},
               {{4, 4}, {4, 4}, 4, 0, -23},
               {{4, 4}, {4, 4}, 16, 0, -14},
               {{3, 4}, {4, 4}, 2, 1, -14},
               {{3, 4}, {4, 4}, 2, 0, -6},
               {{4, 4}, {1 << 29, 4}, 1, 0, -232}};
  // As for 4:2:0, some cases have two faults. With a source 3 wide, the antialiasing flag gives
  // -14 before the width gives -6.
  for (const auto& c : cases) {
    int32_t spec = -1, init = -1;
    const kuvStatus status = kuviResizeYUV422GetSize(c.src, c.dst, c.interpolation, c.antialiasing, &spec, &init);
    EXPECT_EQ((std::array{status, spec, init}), (std::array{c.status, c.spec, c.spec < 0 ? -1 : 64})) << &c - cases;
  }
}

TEST(Yuv422, TileQueriesAndErrors) {
  const Resizer nearest({100, 50}, {60, 30}, kuvInterpNearest), linear({100, 50}, {60, 30}, kuvInterpLinear);
  int32_t bytes = 0;
  // 70 is even but wider than the destination's 60, which gives the same warning as an odd width.
  EXPECT_EQ(kuviResizeYUV422GetBufSize(nearest.spec, {70, 1}, &bytes), kuvStatusTileTrimmed);
  EXPECT_EQ(bytes, 4 * (32 + 96 + 64) + 64);
  EXPECT_EQ(kuviResizeYUV422GetBufSize(linear.spec, {34, 1}, &bytes), 0);
  EXPECT_EQ(bytes, 4 * (32 + 64 + 32) + 512 + 2 * 384 + 64);
  // The tile is also far wider than the destination, but the error takes the place of the warning.
  EXPECT_EQ(kuviResizeYUV422GetBufSize(linear.spec, {1 << 28, 1}, &bytes), kuvStatusSizeTooLarge);
  kuviBorderSize b{};
  EXPECT_EQ(kuviResizeYUV422GetBorderSize(linear.spec, &b), 0);
  // Two pixels at the sides and one row above and below: the margin of one that the tiles above
  // are given.
  EXPECT_EQ((std::array{b.borderLeft, b.borderTop, b.borderRight, b.borderBottom}), (std::array{2u, 1u, 2u, 1u}));
  kuviPoint at{};
  kuviSize size{};
  EXPECT_EQ(kuviResizeYUV422GetSrcRoi(nearest.spec, {2, 1}, {12, 1}, &at, &size), 0);
  // At 5 / 3 the tile's edges lie at 3.33 and 23.33 across, which the region widens to the even
  // columns 2 and 24.
  EXPECT_EQ((std::array{at.x, at.y, size.width, size.height}), (std::array{2, 1, 22, 2}));
  EXPECT_EQ(kuviResizeYUV422GetSrcRoi(linear.spec, {2, 3}, {5, 1}, &at, &size), kuvStatusTileTrimmed);
  EXPECT_EQ((std::array{at.x, at.y, size.width, size.height}), (std::array{2, 5, 10, 1}));

  const Bytes image(4, 4, 2);
  uint8_t* const p = image.data();
  // The row offset is 1 throughout. Odd rows are allowed here, so with x = 0 the call gets as far
  // as the border check.
  const auto call = [&](kuviSize tile, const ResizeYUV422Spec* spec, int x) {
    return kuviResizeYUV422Linear_8u_C2R(p, 8, p, 8, {x, 1}, tile, 0x11, nullptr, spec, p);
  };
  // From here to the border check each call drops the fault that the one before reported, which
  // fixes the order of the checks.
  EXPECT_EQ(call({1, 0}, nullptr, 61), kuvStatusNothingToDo);
  EXPECT_EQ(call({1, 1}, nullptr, 61), kuvStatusBadSize);
  EXPECT_EQ(call({2, 1}, nullptr, 61), kuvStatusNullPointer);
  EXPECT_EQ(call({2, 1}, linear.spec, 61), kuvStatusOutOfRange);
  EXPECT_EQ(call({2, 1}, linear.spec, 1), kuvStatusOddOffset);
  EXPECT_EQ(call({2, 1}, linear.spec, 0), kuvStatusBadBorder);
  EXPECT_EQ(kuviResizeYUV422LinearInit({4, 1}, {4, 4}, linear.spec), kuvStatusBadSize);
  EXPECT_TRUE(image.unchanged());
}

// --- YCbCr.

// The pairs and rows that are rounded to even.
kuviRect interiorOf(const Model& m, kuviSize dst) {
  // `reach` is how many taps lie on each side of a point. A window leaves the image at the start
  // if index < reach - 1 and at the end if index >= length - reach.
  const int pairs = dst.width / 2, reach = m.taps() / 2;
  int top = 0, bottom = 0, left[2] = {}, right[2] = {};
  // Indices only grow with y, so the counts are the heights of the two bands.
  for (int y = 0; y < dst.height; ++y) {
    top += m.row(y).index < reach - 1;
    bottom += m.row(y).index >= m.src.height - reach;
  }
  for (int j = 0; j < pairs; ++j) {
    // Byte 2 * j belongs to pixel j, so these two count pixels, the left one in the first half of
    // the row and the right one in the second. The other two count pairs, and only if there are
    // more than two taps.
    left[0] += m.column(2 * j).index < reach - 1;
    right[0] += m.column(2 * (pairs + j)).index >= m.src.width / 2 * 2 - reach;
    left[1] += reach > 1 && m.column(4 * j + 1).index < reach - 1;
    right[1] += reach > 1 && m.column(4 * j + 1).index >= m.src.width / 2 - reach;
  }
  // The wider band wins on each side, with the number of pixels taken as a number of pairs. In
  // narrow images the width left over may be 0 or less, and then no pair is inside.
  const int x = std::max(left[0], left[1]);
  return {x, top, pairs - x - std::max(right[0], right[1]), dst.height - top - bottom};
}

void checkRegion(kuviSize from, kuviRect roi, kuviSize to, kuviInterpolation interpolation, Guard guard) {
  const Bytes src(from.width, from.height, 2, 3, 1, guard), dst(to.width, to.height, 2, 1, 2);
  int32_t bytes = 0;
  kuviResizeYCbCr422GetBufSize(roi, to, interpolation, &bytes);
  // The region is cut at the right and bottom only; a negative start stays, and its points lie
  // outside the image. The subtraction is done in 64 bits since a negative x adds to the width.
  // From x = 36 in 41 columns, INT32_MAX becomes 5.
  const int w = int(std::min<int64_t>(roi.width, int64_t{from.width} - roi.x)),
            h = std::min(roi.height, from.height - roi.y);
  ASSERT_EQ(kuviResizeYCbCr422_8u_C2R(src.data(), from, src.step(), roi, dst.data(), dst.step(), to, interpolation,
                                      GuardedBlock(bytes).data()),
            (roi.x | w | from.width | to.width) & 1 ? kuvStatusOddSize : 0);
  const bool nearest = interpolation == kuvInterpNearest;
  // Nearest scales by pixels, the others by whole pairs: 34 columns to 51 are 34 / 51 = 0.667 for
  // nearest but 17 / 25 = 0.68 otherwise.
  const double scale = nearest ? double(w) / to.width : double(w / 2) / (to.width / 2);
  // The other methods start at an even pixel. Clearing the last bit and shifting both round down,
  // also below zero: -9 gives pixel -10 and pair -5, which belong together.
  const Model model{src, interpolation, scale, double(h) / to.height, nearest ? roi.x : roi.x & ~1, roi.x >> 1, roi.y};
  const kuviRect inner = interiorOf(model, to);
  ASSERT_TRUE(dst.holds([&](int k, int y) {
    if (k >= to.width / 2 * 4) return dst.old(k, y);
    if (nearest) return model.nearest(k, y);
    const int pair = k / 4 - inner.x;
    // Outside the interior halves go up, so 2.5 becomes 3, and the rows are added one by one.
    // Inside, 2.5 becomes 2. An interior of negative width fails this test for each pair, as it
    // should.
    if (pair < 0 || pair >= inner.width || y < inner.y || y >= inner.y + inner.height)
      return toByte(std::trunc(model.filtered(k, y, false) + 0.5000001));
    // With Lanczos, interior pairs are taken two at a time. In an interior of 7 pairs the last,
    // pair 6, is left alone, and its rows are added one by one.
    return toByte(std::nearbyint(model.filtered(k, y, model.taps() < 6 || pair >= inner.width / 2 * 2)));
  }));
}

TEST(YCbCr422, RegionsAreTheModels) {
  // The regions include some that stick out of the image on the left and top or on the right and
  // bottom, odd starts and widths, and a single pair.
  const struct {
    kuviSize src;
    kuviRect roi;
    kuviSize dst;
  } cases[] = {{{40, 30}, {0, 0, 40, 30}, {80, 60}},   {{64, 64}, {0, 0, 64, 64}, {32, 32}},
               {{41, 20}, {7, 3, 100, 9}, {51, 14}},   {{41, 20}, {36, 15, INT32_MAX, 5}, {20, 20}},
               {{40, 20}, {-9, -5, 30, 16}, {60, 32}}, {{2, 1}, {0, 0, 2, 1}, {10, 3}},
               {{9, 4}, {8, 0, 2, 4}, {6, 8}},         {{30, 12}, {4, 2, 16, 8}, {16, 8}},
               {{1400, 9}, {0, 0, 1400, 9}, {700, 6}}, {{90, 90}, {1, 0, 88, 90}, {10, 7}}};
  for (const auto& c : cases) {
    for (kuviInterpolation interpolation : {1, 2, 4, 6, 16}) {
      SCOPED_TRACE(::testing::Message() << "case " << &c - cases << " by " << interpolation);
      // Both guard positions are needed to catch reads past either end of the source.
      checkRegion(c.src, c.roi, c.dst, interpolation, Guard::first);
      checkRegion(c.src, c.roi, c.dst, interpolation, Guard::last);
    }
  }
}

TEST(YCbCr422, ABottomUpImageGivesTheSame) {
  const Bytes src(24, 20, 2), down(30, 26, 2), up(30, 26, 2, 0, 2);
  Bytes flipped(24, 20, 2);
  fillWith(flipped, [&](int k, int y) { return src.get(k, 19 - y); });
  const GuardedBlock buffer(10000);
  for (kuviInterpolation interpolation : {1, 2, 6, 16}) {
    kuviResizeYCbCr422_8u_C2R(src.data(), {24, 20}, 48, {0, 0, 24, 20}, down.data(), 60, {30, 26}, interpolation,
                              buffer.data());
    // The pointer goes to the last row in memory and the step is negative, so the call sees the
    // rows in the order of `src`.
    kuviResizeYCbCr422_8u_C2R(flipped.at(0, 19), {24, 20}, -48, {0, 0, 24, 20}, up.data(), 60, {30, 26}, interpolation,
                              buffer.data());
    EXPECT_TRUE(up.holds([&](int k, int y) { return down.get(k, y); }));
  }
}

TEST(YCbCr422, BufferSizesAndErrors) {
  constexpr int table = 4 * (64 + 32 + 32);
  const int sizes[][2] = {{1, table + 64},
                          {2, 2 * table + 4 * 160 + 8 * 64 + 64},
                          {4, 2 * table + 2 * 1280 + 3 * 640 + 768 + 64},
                          {16, 2 * table + 2 * 4 * 480 + 3 * 4 * 224 + 4 * 288 + 64}};
  int32_t bytes = 0;
  for (const auto& size : sizes) {
    // The odd width of 51 gives a warning, and the size is written all the same.
    EXPECT_EQ(kuviResizeYCbCr422GetBufSize({0, 1, 8, 3}, {51, 20}, size[0], &bytes), kuvStatusOddSize);
    EXPECT_EQ(bytes, size[1]);
  }
  // The checks run from size to interpolation to pointer; each call here still has the faults of
  // the later ones.
  EXPECT_EQ(kuviResizeYCbCr422GetBufSize({0, 0, 1, 3}, {50, 20}, 8, nullptr), kuvStatusBadSize);
  EXPECT_EQ(kuviResizeYCbCr422GetBufSize({0, 0, 2, 3}, {50, 20}, 8, nullptr), kuvStatusBadInterpolation);
  EXPECT_EQ(kuviResizeYCbCr422GetBufSize({0, 0, 2, 3}, {50, 20}, 1, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviResizeYCbCr422GetBufSize({0, 0, 2, 3}, {1 << 26, 20}, 16, &bytes), kuvStatusSizeTooLarge);

  const Bytes image(4, 4, 2);
  uint8_t* const p = image.data();
  const auto call = [&](kuviRect roi, int interpolation, uint8_t* buffer) {
    return kuviResizeYCbCr422_8u_C2R(p, {4, 4}, 8, roi, p, 8, {4, 4}, interpolation, buffer);
  };
  // The same descent for the call itself: null pointer, empty region, unknown method, and last a
  // region that misses the image.
  EXPECT_EQ(call({4, 0, 2, 0}, 5, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(call({4, 0, 2, 0}, 5, p), kuvStatusBadSize);
  EXPECT_EQ(call({4, 0, 2, 1}, 5, p), kuvStatusBadInterpolation);
  // Each region touches the image from another side without sharing a pixel with it, so these are
  // the tightest misses.
  for (kuviRect roi : {kuviRect{4, 0, 2, 1}, {0, 4, 2, 1}, {-2, 0, 2, 1}, {0, -3, 2, 3}})
    EXPECT_EQ(call(roi, 2, p), kuvStatusNoIntersection);
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
