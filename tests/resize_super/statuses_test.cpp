// The queries of super-sampling, and the errors of its Inits and calls in their order.
#include "resize_super/reducer.h"

namespace {

TEST(SuperQueries, SourceRegions) {
  const struct {
    kuviSize src, dst;
    // Empty chooses the plain Init, while Shift{} goes through the shifted Init with a shift of
    // zero.
    std::optional<Shift> shift;
    kuviRect tile;
    // Offset x and y, then width and height. At 3 : 2 and 5 : 3, pixel (1, 1) covers 1.5 to 3
    // across and 5/3 to 10/3 down. Rounded outwards that is columns 1 and 2 and rows 1 to 3, so
    // {1, 1, 2, 3}.
    std::array<int, 4> expected;
  } cases[] = {{{300, 50}, {200, 30}, {}, {1, 1, 1, 1}, {1, 1, 2, 3}},
               {{300, 50}, {200, 30}, {}, {3, 5, 500, 4}, {4, 8, 296, 7}},
               {{300, 50}, {200, 30}, Shift{}, {3, 5, 4, 1}, {4, 8, 7, 2}},
               {{40, 40}, {10, 20}, Shift{0.6, -1.25}, {2, 0, 3, 20}, {5, 0, 13, 40}},
               {{40, 40}, {10, 20}, Shift{2.5, 0}, {1, 3, 3, 2}, {0, 6, 6, 4}}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    const Reducer<uint8_t> reducer(c.src, c.dst, c.shift);
    kuviPoint offset{}, same{};
    kuviSize size{};
    // A tile of 500 columns from 3 is cut at column 200, so its source runs from 4 to 300, which
    // is 296 wide. The answer is complete in spite of the warning.
    EXPECT_EQ(kuviResizeGetSrcRoi_8u(reducer.spec(), {c.tile.x, c.tile.y}, {c.tile.width, c.tile.height}, &offset,
                                     &size),
              c.tile.width > c.dst.width ? kuvStatusTileTrimmed : 0);
    EXPECT_EQ((std::array{offset.x, offset.y, size.width, size.height}), c.expected);
    // The shorter query must name the same corner, or a caller's source pointer would not fit the
    // region.
    EXPECT_EQ(kuviResizeGetSrcOffset_8u(reducer.spec(), {c.tile.x, c.tile.y}, &same), 0);
    EXPECT_TRUE(same.x == offset.x && same.y == offset.y);
  }
}

TEST(SuperQueries, BufferAndBorder) {
  const Reducer<uint8_t> reducer({300, 50}, {200, 30});
  int32_t bytes = 0;
  EXPECT_EQ(kuviResizeGetBufferSize_8u(reducer.spec(), {62, 2}, 3, &bytes), 0);
  EXPECT_EQ(bytes, 128 + 32 + 256 + 2 * (8 + 12 * 128));
  // One column more than the destination has: the size is still written, along with the warning.
  EXPECT_EQ(kuviResizeGetBufferSize_8u(reducer.spec(), {201, 30}, 1, &bytes), kuvStatusTileTrimmed);
  EXPECT_EQ(bytes, 128 + 128 + 800 + 3 * (8 + 4 * 320));
  // The tile would fit, so the refusal comes from the specification, which was set up for 8u.
  EXPECT_EQ(kuviResizeGetBufferSize_64f(reducer.spec(), {8, 8}, 1, &bytes), kuvStatusSpecMismatch);
  // Starts from nonzero values, so that the zeros must have been written by the query.
  kuviBorderSize border{9, 9, 9, 9};
  EXPECT_EQ(kuviResizeGetBorderSize_8u(reducer.spec(), &border), 0);
  EXPECT_EQ(border.borderLeft + border.borderTop + border.borderRight + border.borderBottom, 0u);
}

TEST(SuperInits, ErrorsInOrderAndNothingWritten) {
  // Shared by all the calls below, so the last check covers every one of them.
  const GuardedBlock block(1000);
  ResizeSpec* const spec = block.as<ResizeSpec>();
  const auto shifted = [&](kuviSize dst, kuviBorderType border, int channels) {
    return kuviResizeSuperShiftInit_8u({8, 8}, dst, 0.5, 0, border, nullptr, 0, channels, spec);
  };
  // Most calls carry more than one error, and the status shows which is tested first. Here the
  // null pointer goes before the empty source.
  EXPECT_EQ(kuviResizeSuperInit_8u({0, 8}, {4, 4}, nullptr), kuvStatusNullPointer);
  // An empty side goes before a negative one, even if it belongs to the other size.
  EXPECT_EQ(kuviResizeSuperInit_8u({-1, 8}, {4, 0}, spec), kuvStatusNothingToDo);
  EXPECT_EQ(kuviResizeSuperInit_8u({8, 8}, {-4, 4}, spec), kuvStatusBadSize);
  // Nine rows from eight would enlarge, which is reported before the excessive width and the wrong
  // type. The next two calls take away one error each.
  EXPECT_EQ(kuviResizeSuperInit_L({1 << 25, 8}, {4, 9}, kuvDataType64f, spec), kuvStatusBadSize);
  EXPECT_EQ(kuviResizeSuperInit_L({1 << 25, 8}, {4, 4}, kuvDataType64f, spec), kuvStatusSizeTooLarge);
  EXPECT_EQ(kuviResizeSuperInit_L({8, 8}, {4, 4}, kuvDataType64f, spec), kuvStatusBadDataType);
  // The same for the shifted form: first the enlargement from 8 to 9 columns, then the border,
  // then the channels.
  EXPECT_EQ(shifted({9, 4}, kuvBorderReplicate, 2), kuvStatusBadSize);
  EXPECT_EQ(shifted({4, 4}, kuvBorderReplicate, 2), kuvStatusBadBorder);
  EXPECT_EQ(shifted({4, 4}, kuvBorderTransparent, 2), kuvStatusBadChannelCount);
  EXPECT_TRUE(block.untouched());
}

TEST(SuperCalls, ErrorsInOrder) {
  const Reducer<float> plain({8, 8}, {4, 4}), wide({8, 8}, {4, 4}, {}, true);
  const GuardedBlock nearest(1000), buffer(1000);
  kuviResizeNearestInit_32f({8, 8}, {4, 4}, nearest.as<ResizeSpec>());
  const TestImage<float> src(8, 8), dst(4, 4);
  // 34 is no multiple of the size of a float, 32 is exactly one row of the source, and x = 4 lies
  // just past the destination's last column.
  const auto call = [&](const ResizeSpec* spec, kuviSize size, int step, int x, uint8_t* work) {
    return kuviResizeSuper_32f_C1R(src.data(), step, dst.data(), dst.step(), {x, 0}, size, spec, work);
  };
  // From here each call mends the error that the one before reported and keeps the others.
  EXPECT_EQ(call(wide.spec(), {0, -1}, 34, 4, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(call(wide.spec(), {0, -1}, 34, 4, buffer.data()), kuvStatusNothingToDo);
  // A specification from the _L Init does not suit the plain call, and this is found before the
  // negative height.
  EXPECT_EQ(call(wide.spec(), {1, -1}, 34, 4, buffer.data()), kuvStatusSpecMismatch);
  EXPECT_EQ(call(plain.spec(), {1, -1}, 34, 4, buffer.data()), kuvStatusBadSize);
  EXPECT_EQ(call(plain.spec(), {1, 1}, 34, 4, buffer.data()), kuvStatusBadStep);
  // The kind of interpolation is tested last: an offset out of range still goes before it, and
  // with x = 0 the mismatch appears.
  EXPECT_EQ(call(nearest.as<ResizeSpec>(), {1, 1}, 32, 4, buffer.data()), kuvStatusOutOfRange);
  EXPECT_EQ(call(nearest.as<ResizeSpec>(), {1, 1}, 32, 0, buffer.data()), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviResizeSetMode(kuvResizeModeFast, plain.spec()), kuvStatusBadMode);
  EXPECT_TRUE(dst.unchanged());
}

TEST(SuperCalls, OnlyATileLargerThanTheDestinationWarnsOfItsCut) {
  const TestImage<uint8_t> src(12, 12);
  const Reducer<uint8_t> reducer({12, 12}, {4, 4});
  // At offset (3, 2) both tiles pass the edges and keep one column and two rows. A width of 4
  // still fits a destination of 4, so only 5 brings the warning.
  for (int width : {4, 5}) {
    TestImage<uint8_t> dst(width, 3);
    EXPECT_EQ(reducer.run(src, dst, {3, 2}), width == 5 ? kuvStatusTileTrimmed : 0);
    // The mean of 3 x 3 pixels is rounded to nearest, so it may be off by a half. Elements beyond
    // the cut must keep their old values.
    EXPECT_TRUE(within(dst, 0.5, [&](int k, int y) {
      return k < 1 && y < 2 ? exactMean(src, {4, 4}, 3, 2 + y) : dst.old(k, y);
    }));
  }
}

}  // namespace
