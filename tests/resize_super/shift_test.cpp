// Super-sampling on a shifted grid.
#include "resize_super/reducer.h"

namespace {

TEST(Shift, WorkedRows) {
  // Each row is halved, so a position averages two source pixels. Shifted by 0.25, position 1
  // spans 1.5 to 3.5: (0.5 * 20 + 31 + 0.5 * 40) / 2 = 30.5, cut to 30. When smooth, position 0 is
  // three quarters covered and mixes that neighbour with the old 100: 0.75 * 30.5 + 25 = 47.9, cut
  // to 47.
  const std::vector<int> four{10, 20, 31, 40}, eight{10, 20, 30, 40, 50, 60, 70, 80};
  const struct {
    std::vector<int> src;
    // A single number in the braces sets x and leaves y at 0 and smooth off.
    Shift shift;
    int offset;
    // Its length is also the tile's width. Three values over a destination of two pixels reach
    // past the end, and the third must stay 100.
    std::vector<int> expected;  // over 100
    kuvStatus status = 0;
  } cases[] = {
      {four, {0.25}, 0, {12, 30}},
      {{-10, -20, -31, -40}, {0.25}, 0, {-12, -30}},
      {four, {0.5}, 0, {10, 25}},
      {four, {0.25, 0, true}, 0, {47, 30}},
      {four, {-0.25, 0, true}, 0, {20, 40}},
      {four, {1, 0, true}, 0, {100, 15}},
      {four, {5e-11}, 0, {15, 36}},
      {four, {0.7}, 0, {100, 21, 100}, kuvStatusTileTrimmed},
      {eight, {2.25, 0, true}, 0, {100, 100, 47, 30}},
      {eight, {2.25, 0, true}, 1, {100, 47, 30}},
      // Means of 1.5: the frame truncates. The table's span costs the interior a second column at its end.
      {{1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1, 2}, {0.25}, 0, {1, 2, 2, 2, 2, 1, 1}},
      {{1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1, 2}, {0.5}, 0, {1, 2, 2, 2, 2, 2, 1}},
      {four, {2}, 0, {100, 100}, kuvStatusNothingToDo},
      {four, {2}, 0, {100, 100, 100}, kuvStatusTileTrimmed},
      {four, {-1e300}, 1, {100}, kuvStatusNothingToDo},
      {four, {0, INFINITY}, 0, {100, 100}, kuvStatusNothingToDo},
      {four, {NAN}, 1, {100}, kuvStatusNothingToDo},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    TestImage<int16_t> src(int(c.src.size()), 1), dst(int(c.expected.size()), 1);
    fillWith(src, [&](int k, int) { return c.src[k]; });
    // With a known old value, 100 marks a pixel that the call left alone or did not reach.
    fillWith(dst, [](int, int) { return 100; });
    EXPECT_EQ(Reducer<int16_t>({src.width, 1}, {src.width / 2, 1}, c.shift).run(src, dst, {c.offset, 0}), c.status);
    EXPECT_TRUE(dst.holds([&](int k, int) { return int16_t(c.expected[k]); }));
  }
}

// How much of destination position d the image covers.
double coverage(int d, double shift, int length) {
  // The image occupies shift to shift + length. With a shift of 0.3, position 0 is covered by 0.7.
  // Positions outside would come out negative, hence the 0.
  return std::max(0.0, std::min(d + 1.0, length + shift) - std::max<double>(d, shift));
}

template <class T>
void checkShiftedTile(kuviSize from, kuviSize to, Shift shift, kuviRect tile, int channels, Guard guard) {
  const Tested tested(Exports<T>::call[channels - 1]);
  SCOPED_TRACE(::testing::Message() << from.width << " to " << to.width << " by " << shift.x << ", " << shift.y
                                    << (shift.smooth ? " smooth" : "") << ", at " << tile.x);
  const TestImage<T> src(from.width, from.height, channels);
  TestImage<T> dst(tile.width, tile.height, channels, 4, 7);
  ASSERT_EQ(Reducer<T>(from, to, shift).run(src, dst, {tile.x, tile.y}, guard), 0);
  // A truncated mean can lie almost 1 below the exact one, and the rest allows for float
  // arithmetic.
  const double tolerance = std::is_integral_v<T> ? 1.001 : 0.004;
  ASSERT_TRUE(within(dst, tolerance, [&](int k, int row) -> double {
    const int x = tile.x + k / channels, y = tile.y + row;
    const double across = coverage(x, shift.x, to.width), down = coverage(y, shift.y, to.height);
    // A smooth edge blends whatever is not wholly covered, with some room for shifts on the
    // tolerance. A hard edge writes pixels that are at least half covered.
    const double least = shift.smooth ? 1 - 2e-10 : 0.5;
    // The column counts from the destination's corner, and k from the tile's, so the tile's offset
    // is added in elements.
    if (across >= least && down >= least) return exactMean(src, to, tile.x * channels + k, y, shift);
    if (!shift.smooth || across * down == 0) return dst.old(k, row);
    // The step towards the image's inside: none if this direction is covered, forwards after a
    // positive shift, back after a negative one.
    const auto inward = [least](double part, double by) { return part >= least ? 0 : by > 0 ? 1 : -1; };
    // Read from the result and not from the source, so this neighbour must lie within the tile.
    const double inside = dst.get(k + channels * inward(across, shift.x), row + inward(down, shift.y));
    return dst.old(k, row) * (1 - across * down) + inside * across * down;
  }));
}

template <class T>
class Shifted : public ::testing::Test {};
using Types = ::testing::Types<uint8_t, uint16_t, int16_t, float>;
TYPED_TEST_SUITE(Shifted, Types);

TYPED_TEST(Shifted, TilesHoldTheMeansOfTheMovedImage) {
  const kuviSize sizes[][2] = {{{40, 40}, {30, 30}}, {{48, 24}, {24, 12}},   {{20, 14}, {20, 14}},
                               {{53, 31}, {17, 13}}, {{900, 20}, {700, 12}}, {{130, 14}, {18, 14}}};
  const Shift shifts[] = {{-0.5, -0.5}, {1e-8, -1e-8}, {0.3, 0},     {0, -0.7},       {2.25, -1.4},
                          {-1, 2},      {0.75, 0.25},  {-2.6, 1.55}, {1e-10, -1e-10}, {0, 0}};
  // Drives the options in place of a full product. The periods 4 and 5 share no factor, so any 20
  // turns in a row meet every pairing of smoothness, guard side and entry of the channel list.
  int turn = 0;
  for (const auto& size : sizes) {
    const int w = size[1].width, h = size[1].height;
    for (Shift shift : shifts) {
      // The whole frame, a part that reaches the bottom, and the right half with the top row left
      // out.
      for (kuviRect tile : {kuviRect{0, 0, w, h}, {1, 5, w / 2, h - 5}, {w / 2, 1, w - w / 2, 6}}) {
        ++turn;
        shift.smooth = turn % 2;
        checkShiftedTile<TypeParam>(size[0], size[1], shift, tile, std::array{1, 3, 4, 1, 1}[turn % 5],
                                    turn % 4 < 2 ? Guard::first : Guard::last);
      }
    }
  }
}

TEST(Shift, TheLeastShiftStaysInsideAtAHugeRatio) {
  // At 2000 : 1 a shift of 1e-10 is 2e-7 source pixels, so the first span starts that far before
  // the row. The negative shift below runs past the end instead, hence the other guard.
  checkShiftedTile<float>({8000, 1}, {4, 1}, {1e-10}, {0, 0, 4, 1}, 1, Guard::first);
  checkShiftedTile<float>({8000, 1}, {4, 1}, {-1e-10}, {0, 0, 4, 1}, 1, Guard::last);
}

// The tile's last pixel ends 1e-10 inside a source pixel, which the region leaves out.
TEST(Shift, AShiftOnTheToleranceStaysInsideTheRegion) {
  // Column 0 is covered by just 1e-10 and keeps its old value. Column 1 is compared with source
  // pixel 0 alone, as exactMean() drops the thin overlap with pixel 1.
  checkShiftedTile<float>({8, 1}, {8, 1}, {0.9999999999}, {0, 0, 2, 1}, 1, Guard::last);
  checkShiftedTile<float>({1, 8}, {1, 8}, {0, 0.9999999999}, {0, 0, 1, 2}, 1, Guard::last);
}

}  // namespace
