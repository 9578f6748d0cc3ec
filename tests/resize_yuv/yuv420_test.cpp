// Frames of 4:2:0: both planes of a tile against the one-channel resize, a model, or exact means; queries and errors.
#include "resize_super/reducer.h"
#include "resize_yuv/filters.h"

namespace {

using Bytes = TestImage<uint8_t>;

// The chroma plane has half the luma's width and height, rounded down, and two interleaved bytes a
// pixel: a frame of 5 x 7 has 2 x 3 chroma pixels.
struct Frame {
  Bytes luma, chroma;
  explicit Frame(kuviSize s, Guard guard = Guard::last)
      : luma(s.width, s.height, 1, 3, 1, guard), chroma(s.width / 2, s.height / 2, 2, 1, 2, guard) {}
};

// Super-sampling has 0 lobes.
class Resizer {
 public:
  Resizer(kuviSize src, kuviSize dst, int lobeCount) : lobes(lobeCount) {
    int32_t bytes = 0, initBytes = 0;
    // One odd length among the four is enough for the warning, and the resizer still works.
    const kuvStatus warning = (src.width | src.height | dst.width | dst.height) & 1 ? kuvStatusTileTrimmed : 0;
    EXPECT_EQ(kuviResizeYUV420GetSize(src, dst, lobes ? kuvInterpLanczos : kuvInterpSuper, 0, &bytes, &initBytes),
              warning);
    // The specification lives in this object's own block, so the pointer is good only as long as
    // the Resizer is.
    spec = block.emplace(bytes).as<ResizeYUV420Spec>();
    // The initialization buffer is a temporary that is gone after this statement, so a
    // specification that still leaned on it would fail in run().
    EXPECT_EQ(lobes ? kuviResizeYUV420LanczosInit(src, dst, lobes, spec, GuardedBlock(initBytes).data())
                    : kuviResizeYUV420SuperInit(src, dst, spec),
              warning);
  }

  // The image begins `margin` chroma pixels inside `src`.
  kuvStatus run(const Frame& src, Frame& dst, kuviPoint offset, int margin = 0) const {
    // The size is the destination frame's own, odd or not. Source offset and work buffer are asked
    // for anew on each call, so one Resizer can serve different tiles.
    const kuviSize size{dst.luma.width, dst.luma.height};
    kuviPoint from{};
    int32_t bytes = 0;
    kuviResizeYUV420GetSrcOffset(spec, offset, &from);
    kuviResizeYUV420GetBufferSize(spec, size, &bytes);
    const GuardedBlock buffer(bytes);
    // A chroma pixel is two luma pixels wide and high, so the same margin counts double here: with
    // a margin of 2 the luma begins at (4, 4) and the chroma at (2, 2).
    const uint8_t* const y = src.luma.at(from.x + 2 * margin, from.y + 2 * margin);
    const uint8_t* const uv = src.chroma.at(from.x / 2 + margin, from.y / 2 + margin);
    if (!lobes)
      return kuviResizeYUV420Super_8u_P2R(y, src.luma.step(), uv, src.chroma.step(), dst.luma.data(), dst.luma.step(),
                                          dst.chroma.data(), dst.chroma.step(), offset, size, spec, buffer.data());
    // With a margin the taps read the real pixels around the image; without one the edge is
    // repeated.
    return kuviResizeYUV420Lanczos_8u_P2R(y, src.luma.step(), uv, src.chroma.step(), dst.luma.data(), dst.luma.step(),
                                          dst.chroma.data(), dst.chroma.step(), offset, size,
                                          margin ? kuvBorderInMem : kuvBorderReplicate, nullptr, spec, buffer.data());
  }

  ResizeYUV420Spec* spec;

 private:
  // 0 selects super-sampling here and in run(); other values are the lobe count for Lanczos.
  const int lobes;
  std::optional<GuardedBlock> block;
};

// The whole image, an inner tile and the top right corner. Offsets and sizes stay even for even
// images, as 4:2:0 needs: 48 x 24 gives {2, 2, 24, 22} and {46, 0, 2, 2}.
std::vector<kuviRect> tilesOf(kuviSize s) {
  return {{0, 0, s.width, s.height}, {2, 2, s.width / 4 * 2, s.height - 2}, {s.width - 2, 0, 2, 2}};
}

TEST(Yuv420, SuperSamplingGivesTheMeansOfBothPlanes) {
  // No pair enlarges, which super-sampling refuses. One pair keeps its size, some shrink along one
  // axis only, and the last takes 550 source columns for each destination column.
  const kuviSize sizes[][2] = {{{72, 36}, {48, 24}},   {{80, 16}, {40, 8}},  {{12, 8}, {6, 4}},
                               {{40, 12}, {40, 12}},   {{40, 30}, {40, 8}},  {{96, 10}, {72, 10}},
                               {{700, 14}, {420, 10}}, {{54, 54}, {18, 18}}, {{2200, 8}, {4, 4}}};
  for (const auto& size : sizes) {
    for (kuviRect tile : tilesOf(size[1])) {
      SCOPED_TRACE(::testing::Message() << size[0].width << " to " << size[1].width << " at " << tile.x);
      const Frame src(size[0]);
      Frame dst({tile.width, tile.height});
      ASSERT_EQ(Resizer(size[0], size[1], 0).run(src, dst, {tile.x, tile.y}), 0);
      // Correct rounding is at most 0.5 away from the exact mean; the last 0.001 is room for float
      // error.
      EXPECT_TRUE(
          within(dst.luma, 0.501, [&](int k, int y) { return exactMean(src.luma, size[1], tile.x + k, tile.y + y); }));
      // k counts bytes. The tile starts at chroma pixel tile.x / 2, and two bytes a pixel make
      // that byte tile.x again, while rows have no such factor and need tile.y / 2.
      EXPECT_TRUE(within(dst.chroma, 0.501, [&](int k, int y) {
        return exactMean(src.chroma, {size[1].width / 2, size[1].height / 2}, tile.x + k, tile.y / 2 + y);
      }));
    }
  }
}

// One axis of the chroma plane; the lengths are the luma's.
struct ChromaAxis {
  int srcLen, dstLen, lobes, margin;

  // Both planes shrink by the same ratio, so the luma's lengths give the chroma's scale as well.
  Sample sample(int d) const { return {d, double(srcLen) / dstLen}; }
  // Tap k lies at index - lobes + 1 + k. Without a margin it is clamped to the plane, which
  // repeats the edge pixel; with one it is only moved by the margin and reads what is there.
  int tap(int d, int k) const {
    const int position = sample(d).index - lobes + 1 + k;
    return margin ? position + margin : std::clamp(position, 0, srcLen / 2 - 1);
  }
  // Tells whether a tap of d falls outside the plane, where the sums are taken in another order.
  // The first test is for the left or top end, the second for the other. The third asks the same
  // of the luma point dstLen / 2 further on. For even lengths that point lies srcLen / 2 further,
  // so it repeats the second test, except where the rounding of a double moves a position across a
  // whole number.
  bool inZone(int d) const {
    const int sameInLuma = sample(d + dstLen / 2).index;
    return !margin &&
           (sample(d).index < lobes - 1 || sample(d).index >= srcLen / 2 - lobes || sameInLuma >= srcLen - lobes);
  }
};

// Computes one chroma byte as a row sum for each tap row and then a sum down. The test compares
// for equality, so the order of the float additions is part of the model.
uint8_t chromaModel(const Bytes& src, ChromaAxis ax, ChromaAxis ay, int k, int y) {
  const int taps = 2 * ax.lobes, x = k / 2;
  const auto wx = weightsAt(kuvInterpLanczos, taps, ax.sample(x).fraction);
  const auto wy = weightsAt(kuvInterpLanczos, taps, ay.sample(y).fraction);
  // One axis at the border is enough to give both directions the border's order.
  const bool zone = ax.inZone(x) || ay.inZone(y);
  float rows[6], p[6];
  for (int j = 0; j < taps; ++j) {
    // k % 2 keeps to one of the two interleaved bytes, so the channels never mix.
    for (int i = 0; i < taps; ++i) p[i] = wx[i] * src.get(2 * ax.tap(x, i) + k % 2, ay.tap(y, j));
    if (zone) rows[j] = taps == 4 ? p[0] + p[3] + p[1] + p[2] : oneByOne(p, 6);
    else rows[j] = taps == 4 ? (p[0] + p[2]) + (p[1] + p[3]) : (p[4] + (p[0] + p[2])) + (p[5] + (p[1] + p[3]));
    rows[j] *= wy[j];
  }
  // nearbyint rounds halves to even in the default rounding mode: 2.5 becomes 2 and 3.5 becomes 4.
  return toByte(std::nearbyint(zone ? oneByOne(rows, taps) : inPairs(rows, taps)));
}

::testing::AssertionResult isPlainLanczos(const Bytes& src, const Bytes& tile, kuviSize from, kuviSize to, kuviPoint at,
                                          int lobes, int margin) {
  // Both blocks are simply larger than these sizes need, so no size is asked for. The second is
  // the initialization buffer first and the work buffer afterwards.
  const GuardedBlock block(100000), buffer(100000);
  ResizeSpec* const spec = block.as<ResizeSpec>();
  kuviPoint origin{};
  kuviResizeLanczosInit_8u(from, to, lobes, spec, buffer.data());
  kuviResizeGetSrcOffset_8u(spec, at, &origin);
  const Bytes plain(tile.width, tile.height);
  // The start is moved by 2 * margin as in Resizer::run, so both calls see the same luma pixels.
  kuviResizeLanczos_8u_C1R(src.at(origin.x + 2 * margin, origin.y + 2 * margin), src.step(), plain.data(), plain.step(),
                           at, {tile.width, tile.height}, margin ? kuvBorderInMem : kuvBorderReplicate, nullptr, spec,
                           buffer.data());
  return tile.holds([&](int k, int y) { return plain.get(k, y); });
}

TEST(Yuv420, LanczosIsThePlainOneOnLumaAndHasItsOwnOrdersOnChroma) {
  const kuviSize sizes[][2] = {
      {{72, 36}, {48, 24}}, {{12, 18}, {50, 66}}, {{160, 120}, {80, 60}}, {{100, 12}, {14, 4}}};
  for (const auto& size : sizes) {
    const kuviSize from = size[0], to = size[1];
    for (int lobes : {2, 3}) {
      // A margin of `lobes` chroma pixels is just enough: with 3 lobes, index -1 has its first tap
      // at -3, and the last index inside the plane reaches 3 pixels past it.
      for (int margin : {0, lobes}) {
        for (kuviRect tile : tilesOf(to)) {
          SCOPED_TRACE(::testing::Message()
                       << from.width << ", " << lobes << " lobes, margin " << margin << ", at " << tile.x);
          // 4 * margin luma pixels are `margin` chroma pixels on each of the two sides.
          const Frame src({from.width + 4 * margin, from.height + 4 * margin}, tile.x ? Guard::last : Guard::first);
          Frame dst({tile.width, tile.height});
          ASSERT_EQ(Resizer(from, to, lobes).run(src, dst, {tile.x, tile.y}, margin), 0);
          EXPECT_TRUE(isPlainLanczos(src.luma, dst.luma, from, to, {tile.x, tile.y}, lobes, margin));
          EXPECT_TRUE(dst.chroma.holds([&](int k, int y) {
            return chromaModel(src.chroma, {from.width, to.width, lobes, margin},
                               {from.height, to.height, lobes, margin}, tile.x + k, tile.y / 2 + y);
          }));
        }
      }
    }
  }
}

TEST(Yuv420, OddSizesAreOneLess) {
  for (int lobes : {0, 2}) {
    SCOPED_TRACE(lobes ? "Lanczos" : "super-sampling");
    // 24 x 16 is all the source there is, so the resizer made for 25 x 17 must not read the odd
    // column or row.
    const Frame src({24, 16});
    // The odd tile is 5 x 7 at (6, 4) in a destination that counts as 12 x 8. Its width is trimmed
    // to 4, and only 4 rows are left below row 4, so it must equal the even tile of 4 x 4.
    Frame odd({5, 7}), even({4, 4});
    EXPECT_EQ(Resizer({25, 17}, {13, 9}, lobes).run(src, odd, {6, 4}), kuvStatusTileTrimmed);
    EXPECT_EQ(Resizer({24, 16}, {12, 8}, lobes).run(src, even, {6, 4}), 0);
    // What lies outside these 4 x 4 pixels must keep its old bytes. In the chroma that is the
    // third row.
    EXPECT_TRUE(
        odd.luma.holds([&](int k, int y) { return k < 4 && y < 4 ? even.luma.get(k, y) : odd.luma.old(k, y); }));
    EXPECT_TRUE(odd.chroma.holds([&](int k, int y) { return y < 2 ? even.chroma.get(k, y) : odd.chroma.old(k, y); }));
  }
}

TEST(Yuv420, SizeQuery) {
  const struct {
    kuviSize src, dst;
    int interpolation, antialiasing;
    kuvStatus status;
    // Cases that give no size leave these at -1, which shows that the outputs weren't written.
    int spec = -1, init = -1;
  } cases[] = {{{101, 51}, {50, 26}, 16, 0, 48, 400 + 4 * 96 + 4 * (480 + 320), 4 * 96 + 64},
               {{100, 48}, {60, 24}, 8, 1, 46, 400 + 4 * 96 + 4 * (32 + 9 + 2 + 32), 64},
               {{100, 48}, {61, 24}, 8, 1, 48, 400 + 4 * 96 + 4 * (32 + 9 + 2 + 32), 64},
               {{1, 48}, {60, 0}, 4, 0, 1},
               {{100, 48}, {60, 1}, 4, 0, -6},
               {{100, 48}, {60, 24}, 4, 0, -23},
               {{100, 48}, {60, 24}, 2, 0, -14},
               {{7, 48}, {60, 24}, 16, 1, -14},
               {{7, 48}, {60, 24}, 16, 0, -6},
               {{100, 48}, {101, 24}, 8, 0, -6},
               {{100, 48}, {1 << 27, 24}, 16, 0, -232}};
  // Some cases differ in one value to show which check comes first. An odd width of 61 needs the
  // same bytes as 60 but turns status 46 into 48, and with a source 7 wide the antialiasing flag
  // gives -14 before the size gives -6.
  for (const auto& c : cases) {
    int32_t spec = -1, init = -1;
    const kuvStatus status = kuviResizeYUV420GetSize(c.src, c.dst, c.interpolation, c.antialiasing, &spec, &init);
    EXPECT_EQ((std::array{status, spec, init}), (std::array{c.status, c.spec, c.init})) << "case " << &c - cases;
  }
}

TEST(Yuv420, TileQueries) {
  // For super-sampling the region follows from the scale 5 / 3: chroma columns 1 to 5 cover 1.67
  // to 8.33, widened to 1 and 9, which is luma 2 to 18.
  const struct {
    int lobes, buffer;
    std::array<int, 4> region;
  } cases[] = {{0, 256 + 8 * 3 * (1 + 32) + 64, {2, 6, 16, 8}},
               {2, 256 + 640 + 64, {2, 6, 14, 8}},
               {3, 256 + 4 * 256 + 64, {2, 6, 14, 8}}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    const Resizer resizer({100, 50}, {60, 30}, c.lobes);
    int32_t bytes = 0;
    kuviPoint at{};
    kuviSize size{};
    kuviBorderSize border{};
    // The trimmed tile is a warning only, so the byte count is still written.
    EXPECT_EQ(kuviResizeYUV420GetBufferSize(resizer.spec, {15, 4}, &bytes), kuvStatusTileTrimmed);
    EXPECT_EQ(bytes, c.buffer);
    EXPECT_EQ(kuviResizeYUV420GetSrcRoi(resizer.spec, {2, 4}, {8, 4}, &at, &size), 0);
    EXPECT_EQ((std::array{at.x, at.y, size.width, size.height}), c.region);
    EXPECT_EQ(kuviResizeYUV420GetBorderSize(resizer.spec, &border), 0);
    // The sum of the four sides is 0 without lobes, so super-sampling needs no border.
    EXPECT_EQ(int(border.borderLeft + border.borderTop + border.borderRight + border.borderBottom), 4 * c.lobes);
    EXPECT_EQ(kuviResizeYUV420GetSrcRoi(resizer.spec, {61, 0}, {1, 4}, &at, &size), kuvStatusOutOfRange);
    // Height and row offset are both odd here, and the size is reported. The next call has no size
    // and reports the offset.
    EXPECT_EQ(kuviResizeYUV420GetSrcRoi(resizer.spec, {0, 1}, {4, 1}, &at, &size), kuvStatusBadSize);
    EXPECT_EQ(kuviResizeYUV420GetSrcOffset(resizer.spec, {0, 1}, &at), kuvStatusOddOffset);
  }
}

// Each call has several faults at once and expects the one that is checked first; the next call
// takes that fault away.
TEST(Yuv420, ErrorsInOrder) {
  const GuardedBlock block(4000), buffer(4000);
  auto* const rubbish = block.as<ResizeYUV420Spec>();
  EXPECT_EQ(kuviResizeYUV420LanczosInit({10, 10}, {4, 4}, 4, rubbish, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviResizeYUV420LanczosInit({10, 10}, {4, 4}, 4, rubbish, buffer.data()), kuvStatusBadMode);
  // A side of 10 is 5 chroma pixels, too few for 3 lobes.
  EXPECT_EQ(kuviResizeYUV420LanczosInit({10, 10}, {4, 4}, 3, rubbish, buffer.data()), kuvStatusBadSize);
  // Lengths are compared as given: 11 trimmed to 10 would fit the source.
  EXPECT_EQ(kuviResizeYUV420SuperInit({10, 10}, {11, 4}, rubbish), kuvStatusBadSize);
  EXPECT_TRUE(block.untouched());

  const Resizer lanczos({16, 16}, {8, 8}, 2), super({16, 16}, {8, 8}, 0);
  const Bytes image(16, 16);
  uint8_t* const p = image.data();
  const auto call = [&](kuviSize size, const ResizeYUV420Spec* spec, int x, kuviBorderType border) {
    return kuviResizeYUV420Lanczos_8u_P2R(p, 16, p, 16, p, 16, p, 16, {x, 0}, size, border, nullptr, spec,
                                          buffer.data());
  };
  EXPECT_EQ(call({1, 0}, nullptr, 9, 0x11), kuvStatusNothingToDo);
  EXPECT_EQ(call({2, 1}, nullptr, 9, 0x11), kuvStatusBadSize);
  EXPECT_EQ(call({2, 2}, nullptr, 9, 0x11), kuvStatusNullPointer);
  // The block was never initialized, and the call must see that from its contents before using
  // them.
  EXPECT_EQ(call({2, 2}, rubbish, 9, 0x11), kuvStatusSpecMismatch);
  EXPECT_EQ(call({2, 2}, super.spec, 9, 0x11), kuvStatusSpecMismatch);
  // Column 9 is both odd and past the width of 8; the range is checked before the parity.
  EXPECT_EQ(call({2, 2}, lanczos.spec, 9, 0x11), kuvStatusOutOfRange);
  EXPECT_EQ(call({2, 2}, lanczos.spec, 1, 0x11), kuvStatusOddOffset);
  EXPECT_EQ(call({2, 2}, lanczos.spec, 0, 0x11), kuvStatusBadBorder);
  EXPECT_EQ(kuviResizeYUV420Super_8u_P2R(p, 16, p, 16, p, 16, p, 16, {9, 0}, {2, 2}, lanczos.spec, buffer.data()),
            kuvStatusSpecMismatch);
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
