// Cosine transforms of whole images against sums in doubles; their sizes and errors.
#include "support/planes.h"

namespace {

// The functions in run are picked by run[way], so they must stand in the order of the values
// forward and inverse. AC4 has 4 channels in memory but 3 written, and check demands that the
// fourth stays as it was.
struct Layout {
  int channels, written;
  decltype(&kuviDCTFwd_32f_C1R) run[2];
};
const Layout layouts[] = {{1, 1, {kuviDCTFwd_32f_C1R, kuviDCTInv_32f_C1R}},
                          {3, 3, {kuviDCTFwd_32f_C3R, kuviDCTInv_32f_C3R}},
                          {4, 4, {kuviDCTFwd_32f_C4R, kuviDCTInv_32f_C4R}},
                          {4, 3, {kuviDCTFwd_32f_AC4R, kuviDCTInv_32f_AC4R}}};

// Transforms src into a second image and then an equal image in place. The first result is
// measured against sums in doubles. The second must equal the first exactly, so it needs no sums
// of its own.
void check(const Layout& layout, kuviSize size) {
  SCOPED_TRACE(::testing::Message() << size.width << " x " << size.height);
  const TestImage<float> src(size.width, size.height, layout.channels, 3);
  for (Way way : {forward, inverse}) {
    const Tested tested(layout.run[way]);
    const Blocks blocks = dctBlocks(way, size);
    const TestImage<float> dst(size.width, size.height, layout.channels, 5, 2);
    // This image must start with the same pixels as src, or the exact comparison of both with dst
    // below would fail.
    const TestImage<float> both(size.width, size.height, layout.channels, 0, 1, Guard::first);
    const auto run = [&](const TestImage<float>& from, const TestImage<float>& to) {
      ASSERT_EQ(layout.run[way](from.data(), from.step(), to.data(), to.step(), blocks.spec.as<DCT2DSpec>(),
                                blocks.buffer.data()),
                kuvStatusOk);
      ASSERT_TRUE(keepsAllBut(to, layout.written));
    };
    run(src, dst);
    run(both, both);
    for (int c = 0; c < layout.written; ++c) {
      // The bound is about four times the spacing of floats at 1 (1.19e-7), taken over a whole
      // channel rather than for a single pixel.
      ASSERT_LT(relativeError(channelOf(dst, c), cosineSums(channelOf(src, c), way)), 5e-7);
      ASSERT_EQ(channelOf(both, c).values, channelOf(dst, c).values);
    }
  }
  EXPECT_TRUE(src.unchanged());
}

// A length is tried once along the rows, with 5 rows, and once down the columns, with 21 columns.
// The 6 listed lengths and 1 to 42 make 48, so 96 images in both directions.
TEST(Dct, LengthsOfEveryPath) {
  std::vector<int> lengths = {64, 65, 66, 128, 250, 256};
  for (int length = 1; length <= 42; ++length) lengths.push_back(length);
  for (int length : lengths)
    for (kuviSize size : {kuviSize{length, 5}, kuviSize{21, length}}) check(layouts[0], size);
}

TEST(Dct, ShapesAndLayouts) {
  for (kuviSize size : {kuviSize{1, 1}, {8, 8}, {8, 16}, {1, 37}, {32, 1}, {40, 40}, {7, 38}})
    for (const Layout& layout : layouts) check(layout, size);
}

// Lines that don't fit into the buffer by fours, and one whose Init needs memory for its sines.
TEST(Dct, LongLines) {
  check(layouts[1], {601, 1});
  check(layouts[0], {4, 601});
  check(layouts[0], {2048, 1});
}

TEST(Dct, AnImageOf8By8IsTheBlockTransform) {
  // The block functions take no step, so src and block must lie packed: 8 floats of 4 bytes give
  // the 32 that is passed as the step of src.
  const TestImage<float> src(8, 8), image(8, 8, 1, 4), block(8, 8);
  for (Way way : {forward, inverse}) {
    const Tested tested(layouts[0].run[way]);
    const Blocks blocks = dctBlocks(way, {8, 8});
    auto* const spec = blocks.spec.as<DCT2DSpec>();
    EXPECT_EQ(layouts[0].run[way](src.data(), 32, image.data(), image.step(), spec, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(layouts[0].run[way](src.data(), 32, image.data(), image.step(), spec, blocks.buffer.data()), kuvStatusOk);
    EXPECT_EQ((way == forward ? kuviDCT8x8Fwd_32f_C1 : kuviDCT8x8Inv_32f_C1)(src.data(), block.data()), kuvStatusOk);
    EXPECT_TRUE(equalValues(image, block));
  }
}

TEST(Dct, SizesAndTheirErrors) {
  const struct {
    kuviSize size;
    BlockSizes bytes;
  } cases[] = {{{8, 8}, {128, 0, 1088}},
               {{4, 2}, {2 * 192 + 128, 0, 128}},
               {{6, 6}, {320 + 128, 0, 320 + 64}},
               {{128, 128}, {1472 + 512 + 192 + 128, 0, 32 * 128 + 576 + 512 + 128}},
               {{36, 1}, {2112 + 192 + 128, 576 + 128, 16 * 36 + 576 + 512 + 128}}};
  const GuardedBlock block(4096);
  for (Way way : {forward, inverse}) {
    const auto query = way == forward ? kuviDCTFwdGetSize_32f : kuviDCTInvGetSize_32f;
    const auto init = way == forward ? kuviDCTFwdInit_32f : kuviDCTInvInit_32f;
    const Tested tested(query);
    BlockSizes s;
    // The order of the checks shows here: the same bad sizes report a null pointer as long as one
    // is missing, and the size once the pointers are there.
    for (kuviSize size : {kuviSize{0, 1}, {1, -1}, {1 << 28, 1}, {1, (1 << 25) + 2}, {1, 1 << 26}}) {
      EXPECT_EQ(query(size, &s.spec, &s.init, nullptr), kuvStatusNullPointer);
      EXPECT_EQ(query(size, &s.spec, &s.init, &s.buffer), kuvStatusBadSize);
      EXPECT_EQ(init(nullptr, size, block.data()), kuvStatusNullPointer);
      EXPECT_EQ(init(block.as<DCT2DSpec>(), size, block.data()), kuvStatusBadSize);
    }
    // Refused queries must not write any of the three sizes, so s still equals a fresh one.
    EXPECT_EQ(s, BlockSizes{});
    for (const auto& c : cases) {
      SCOPED_TRACE("case " + std::to_string(&c - cases));
      EXPECT_EQ(query(c.size, &s.spec, &s.init, &s.buffer), kuvStatusOk);
      EXPECT_EQ(s, c.bytes);
    }
  }
}

TEST(Dct, ErrorsOfRuns) {
  const TestImage<float> image(4, 4, 4);
  float* const p = image.data();
  for (const Layout& layout : layouts) {
    for (Way way : {forward, inverse}) {
      const Blocks own = dctBlocks(way, {4, 4}), other = dctBlocks(way == forward ? inverse : forward, {4, 4});
      auto *const spec = own.spec.as<DCT2DSpec>(), *const wrong = other.spec.as<DCT2DSpec>();
      uint8_t* const buffer = own.buffer.data();
      const auto run = layout.run[way];
      const Tested tested(run);
      // The inverse functions for C4 and AC4 look at the buffer before the spec. The others report
      // a foreign spec or a bad step first, even when the buffer is missing.
      const bool bufferFirst = way == inverse && layout.channels == 4;
      EXPECT_EQ(run(p, 0, p, 0, nullptr, buffer), kuvStatusNullPointer);
      EXPECT_EQ(run(p, 0, p, 0, wrong, nullptr), bufferFirst ? kuvStatusNullPointer : kuvStatusSpecMismatch);
      // The null source goes unreported here, because the kind of the spec is checked before the
      // images. The next call has the right spec and then meets the null destination before the
      // steps of 0.
      EXPECT_EQ(run(nullptr, 0, p, 0, wrong, buffer), kuvStatusSpecMismatch);
      EXPECT_EQ(run(p, 0, nullptr, 0, spec, buffer), kuvStatusNullPointer);
      EXPECT_EQ(run(p, 64, p, 0, spec, nullptr), bufferFirst ? kuvStatusNullPointer : kuvStatusBadStep);
      // An Init that fails leaves nothing that a run would trust.
      EXPECT_EQ((way == forward ? kuviDCTFwdInit_32f : kuviDCTInvInit_32f)(spec, {4, 36}, nullptr),
                kuvStatusNullPointer);
      // The spec was good for 4 x 4 until the Init above failed on it. The pointers and steps are
      // in order now (4 pixels of 4 floats are 64 bytes), so the refusal can come from the spec
      // alone.
      EXPECT_EQ(run(p, 64, p, 64, spec, buffer), kuvStatusSpecMismatch);
    }
  }
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
