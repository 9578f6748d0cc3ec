// Warps that go through the samplers: every type, layout, interpolation and border against the plain warp.
#include <cfenv>

#include "warp/plain_warp.h"

namespace {

// The source lies slanting in the destination, with room around it and one corner cut off.
constexpr Matrix turned = {{{0.7913, -0.4571, 2.0317}, {0.4433, 0.8129, -13.7719}, {0, 0, 1}}};
// The denominator runs from about 0.88 to 1.32 over 41 by 38 pixels, so it stays positive as the
// plain warp needs.
constexpr Matrix tilted = {{{0.9137, 0.2113, -9.3171}, {-0.1719, 0.8311, -2.1933}, {0.00713, -0.00419, 1.0331}}};
// Mirrored, with points on whole pixels, on halves and on all bounds.
constexpr Matrix exact = {{{0, 0.5, -3}, {0.5, 0, -2.5}, {0, 0, 1}}};

Settings settingsOf(Matrix map, kuviInterpolation interpolation, kuviBorderType border) {
  Settings s{map, interpolation, border};
  // Looks at one coefficient only: a map that tilts along y alone, or an affine one meant for the
  // perspective path, needs the flag set by hand.
  s.perspective = map.c[2][0] != 0;
  return s;
}

TEST(Warp, EveryFormatAndBorderMatchesThePlainWarp) {
  for (Matrix map : {turned, tilted})
    for (kuviInterpolation interpolation : interpolations)
      for (kuviBorderType border : {0x01, 0x06, 0x07, 0xF0})
        eachFormat(settingsOf(map, interpolation, border), []<class T>(T, Settings s) {
          // Whole; across the rim; a single column; a corner that the source misses.
          expectPlain<T>(s, {s.whole(), {7, 5, 30, 22}, {20, 3, 1, 30}, {38, 35, 3, 3}});
          s.wide = !s.perspective;
          if (s.wide) expectPlain<T>(s, {{7, 5, 30, 22}});
        });
}

TEST(Warp, SidesInMemoryAreReadAsFarAsPromised) {
  for (Matrix map : {turned, tilted})
    for (kuviInterpolation interpolation : interpolations)
      for (kuviBorderType border : warpBorders()) {
        Settings s = settingsOf(map, interpolation, border);
        s.type = kuvDataType32f, s.channels = 3;
        expectPlain<float>(s, {s.whole(), {38, 35, 3, 3}});
      }
}

TEST(Warp, SourcesOfAFewPixelsAreNotLeft) {
  constexpr Matrix enlarged = {{{0.1913, -0.0571, -1.5317}, {0.0433, 0.2129, -3.2719}, {0, 0, 1}}};
  for (kuviSize size : {kuviSize{2, 2}, {3, 2}, {3, 4}, {4, 3}, {4, 4}})
    for (kuviBorderType border : warpBorders())
      for (bool perspective : {false, true}) {
        // Without sides in memory, the inner zone of 2 pixels would run from 1 to 0 and that of 3
        // from 1 to 1, both empty, so no point is direct; 4 pixels leave 1 to 2.
        Settings s{enlarged, kuvInterpCubic, border, size};
        s.perspective = perspective;
        expectPlain<uint8_t>(s, {s.whole()});
      }
}

TEST(Warp, ADestinationMayBeOneRowOrColumn) {
  constexpr Matrix across = {{{0.7913, -0.4571, -2.0317}, {0.2433, 0.8129, 3.7719}, {0, 0, 1}}};
  // The first two coefficients of each row are swapped, so row y here shows the same point as
  // column y of `across`, now reached by the row sums. Places 3 to 30 fall on the source.
  constexpr Matrix down = {{{-0.4571, 0.7913, -2.0317}, {0.8129, 0.2433, 3.7719}, {0, 0, 1}}};
  for (kuviInterpolation interpolation : interpolations)
    for (kuviBorderType border : {0x06, 0x07}) {
      expectPlain<uint8_t>({across, interpolation, border, {23, 17}, {41, 1}}, {{0, 0, 41, 1}});
      expectPlain<uint8_t>({down, interpolation, border, {23, 17}, {1, 41}}, {{0, 0, 1, 41}});
    }
}

TEST(Warp, PointsOnBoundsAndOnHalvesFallAsPromised) {
  for (bool perspective : {false, true})
    for (kuviInterpolation interpolation : interpolations)
      for (kuviBorderType border : {0x01, 0x06, 0x07, 0xF0}) {
        // Halves and small whole numbers add up without rounding. Columns 5 to 31 and rows 6 to 28
        // meet the source, both ends exactly on a bound, and every second step lands on a half.
        Settings s{exact, interpolation, border, {12, 14}};
        s.perspective = perspective;
        eachFormat(s, []<class T>(T, const Settings& each) { expectPlain<T>(each, {each.whole()}); });
      }
}

// Such maps miss the outer rows and columns by a rounding.
TEST(Warp, MapsFromCornerToCornerPaintEveryPixel) {
  std::vector<Settings> all;
  for (int quarters : {1, 2, 3}) {
    // acos(0) is a quarter turn, whose cosine comes out near 6e-17 instead of 0; that puts corners
    // off the bounds by a rounding.
    const double c = std::cos(quarters * std::acos(0)), s = std::sin(quarters * std::acos(0));
    const kuviSize from = {640, 480}, to = quarters == 2 ? from : kuviSize{480, 640};
    const double x = (from.width - 1) / 2.0, y = (from.height - 1) / 2.0;
    const Matrix turn = {
        {{c, -s, (to.width - 1) / 2.0 - c * x + s * y}, {s, c, (to.height - 1) / 2.0 - s * x - c * y}}};
    all.push_back({turn, kuvInterpLinear, kuvBorderTransparent, from, to});
    all.back().direction = kuvWarpForward;
  }
  all.push_back({{{{1}, {0, 479.0 / 767}}}, kuvInterpCubic, kuvBorderTransparent, {4, 480}, {4, 768}});
  // A road that runs nearly to the horizon, seen from above.
  const double road[4][2] = {{162.97, 72.52}, {163.03, 72.52}, {238, 228}, {88, 228}};
  all.push_back({{}, kuvInterpLinear, kuvBorderTransparent, {320, 240}, {200, 200}});
  all.back().perspective = true;
  ASSERT_EQ(kuviGetPerspectiveTransform({0, 0, 200, 200}, road, all.back().map.c), 0);
  for (const Settings& s : all) {
    const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
    const TestImage<uint8_t> dst(s.dst.width, s.dst.height), other(s.dst.width, s.dst.height, 1, 1, 5);
    ASSERT_EQ(Warp(s).draw(src, dst), 0);
    ASSERT_EQ(Warp(s).draw(src, other), 0);
    // A pixel that the warp skipped keeps what its image held before, so two images that began
    // differently would disagree there.
    EXPECT_TRUE(dst.holds([&](int x, int y) { return other.get(x, y); })) << s;
  }
}

TEST(Warp, SumsRunOnAcrossLongRowsAndManyRows) {
  for (Matrix map : {Matrix{{{0.3, 0.1, -7.3171}, {-0.1, 0.7, 11.1933}, {0, 0, 1}}},
                     Matrix{{{0.3, 0.1, -7.3171}, {-0.1, 0.7, 11.1933}, {0.0001, 0.0003, 1}}}})
    for (kuviBorderType border : {0x01, 0x06, 0x07}) {
      Settings s = settingsOf(map, kuvInterpLinear, border);
      s.src = {170, 40}, s.dst = {701, 90};
      // In 64f the linear warp works out the start of each row afresh, in 32f it carries sums from
      // row to row; the two maps cover both ways.
      s.type = s.perspective ? kuvDataType32f : kuvDataType64f;
      if (s.perspective) expectPlain<float>(s, {{3, 2, 690, 87}});
      else expectPlain<double>(s, {{3, 2, 690, 87}});
    }
  // Tenths add up to just below or just above halves, which nearest pixels show.
  Settings s{
      {{{0.1, 0.1, 0.5}, {0.1, -0.1, 9.5}, {0, 0, 1}}}, kuvInterpNearest, kuvBorderReplicate, {90, 90}, {701, 90}};
  expectPlain<uint8_t>(s, {s.whole(), {13, 7, 600, 80}});
}

TEST(Warp, JustBelowAHalfOnlyTheAffineNearestGoesUp) {
  Settings s{
      {{{1, 0, 0.49999999999999994}, {0, 1, 0}, {0, 0, 1}}}, kuvInterpNearest, kuvBorderReplicate, {4, 4}, {1, 1}};
  for (bool perspective : {false, true}) {
    s.perspective = perspective;
    TestImage<uint8_t> src(4, 4), dst(1, 1);
    src.set(0, 0, 10), src.set(1, 0, 20);
    EXPECT_EQ(Warp(s).draw(src, dst), 0) << s;
    // Adding 0.5 to this x rounds to 1, so the affine warp takes column 1. The perspective one
    // compares the fraction with 0.5 and stays at column 0.
    EXPECT_EQ(dst.get(0, 0), perspective ? 10 : 20);
  }
}

TEST(Warp, EdgeCellsAreFoundByRoundingHalfAPixelLess) {
  // The point lies half a pixel above a row that begins with `first` and 1, in a border of zeros.
  const struct {
    double x, first, want;
  } cases[] = {{-0x1p-54, 0, -0x1p-55}, {-0x1p-53, 0, 0}, {-1 + 0x1p-52, 1, 0x1p-53}, {-1 + 0x1p-53, 1, 0}};
  // The cell is the whole number nearest to x - 0.5. For -0x1p-54 the difference rounds to -0.5
  // and on to cell 0, so the fraction is negative, and half of it shows beside the row of zeros;
  // -0x1p-53 gives cell -1 and two zeros. -1 + 0x1p-52 still finds cell -1, but -1 + 0x1p-53
  // rounds to -1.5 and on to -2, which misses the source.
  for (const auto& c : cases) {
    Settings s{{{{1, 0, c.x}, {0, 1, -0.5}}}, kuvInterpLinear, kuvBorderConstant, {4, 4}, {3, 3}, kuvDataType64f};
    s.value[0] = 0;
    TestImage<double> src(4, 4), dst(1, 1);
    src.set(0, 0, c.first), src.set(1, 0, 1);
    EXPECT_EQ(Warp(s).draw(src, dst), 0);
    EXPECT_EQ(dst.get(0, 0), c.want) << c.x;
  }
}

// Replicated 32f C4 adds in another order where there are no inner rows.
TEST(Warp, AZoneBetweenTwoColumnsHasNoRows) {
  for (double offset : {-33.17, -28.17}) {  // the inner zone near column 3.5, and across column 3
    // The inner zone spans source columns 1 to 3. With -33.17, row 0 crosses it from 3.417 to
    // 3.617, where no column lies, so lastInner stays -1; with -28.17 it is 2.917 to 3.117, which
    // holds column 3.
    const Matrix map = {{{10, 0.01, offset}, {0.13, 0.7, -2.3}, {0, 0, 1}}};
    const Settings s{map, kuvInterpCubic, kuvBorderReplicate, {5, 17}, {8, 38}, kuvDataType32f, 4};
    expectPlain<float>(s, {s.whole()});
  }
}

// The source crosses the vanishing line, and the destination sees only its rim, where cubic taps leave the memory.
TEST(Warp, ACubicWarpMayDrawFromTheRimAlone) {
  constexpr Matrix map = {{{1, 0, -1}, {0, 1, 0}, {1 / 64.0, 1 / 32.0, 1}}};
  for (kuviBorderType border : {0x71, 0x76}) {
    // Row 0 leads to source row 0 and row 1 to at most 32 / 33, so where the inner zone begins at
    // row 1, no pixel is direct.
    Settings s{map, kuvInterpCubic, border, {8, 37}, {4, 2}};
    s.perspective = true;
    expectPlain<uint8_t>(s, {s.whole()});
  }
}

TEST(Warp, ATileReadsOnlyThePartOfTheSourceThatItNeeds) {
  constexpr Matrix steep = {{{0, 1, 2.25}, {4, 0, 1.25}, {0, 0, 1}}};
  for (bool perspective : {false, true})
    for (kuviInterpolation interpolation : interpolations) {
      Settings s{steep, interpolation, kuvBorderReplicate, {23, 40}};
      s.perspective = perspective;
      // The points of five columns go down to row 17.25; behind their last tap the memory ends.
      const int rows = interpolation == kuvInterpCubic ? 20 : interpolation == kuvInterpLinear ? 19 : 18;
      // The settings still promise 40 rows. From 17.25 the cubic taps reach row 19, the linear
      // ones 18 and the nearest 17, so each image ends right after the last row read.
      const TestImage<uint8_t> upperPart(23, rows), dst(5, 9);
      EXPECT_EQ(Warp(s).draw(upperPart, dst), 0) << s;
    }
}

TEST(Warp, ASourceRegionIsDrawnAloneWithTapsFromAroundIt) {
  // The first region has source pixels on all sides. The second touches the left, right and bottom
  // edges, so cubic taps can leave the source there.
  for (kuviRect region : {kuviRect{4, 3, 12, 9}, {0, 5, 23, 12}})
    for (kuviInterpolation interpolation : interpolations)
      for (kuviBorderType border : {0x01, 0x06, 0x07, 0x46, 0xF0, 0xF6}) {
        Settings s = settingsOf(tilted, interpolation, border);
        s.region = region, s.type = kuvDataType16s, s.channels = 3;
        expectPlain<int16_t>(s, {s.whole(), {38, 35, 3, 3}});
      }
}

TEST(Warp, ForwardCoefficientsAreInverted) {
  // The first inverse is divided by the determinant: 2 / 8 = 0.25. The second isn't, since a
  // common factor cancels in the perspective quotient. All these numbers are exact in binary.
  const struct {
    Matrix forward, backward;
  } cases[] = {{{{{2, 2, 4}, {-2, 2, 18}, {0, 0, 1}}}, {{{0.25, -0.25, 3.5}, {0.25, 0.25, -5.5}, {0, 0, 1}}}},
               {{{{2, 0.5, 3}, {0, 2, 1}, {0.03125, 0, 1}}},
                {{{2, -0.5, -5.5}, {0.03125, 1.90625, -2}, {-0.0625, 0.015625, 4}}}}};
  for (const auto& c : cases) {
    Settings s = settingsOf(c.backward, kuvInterpLinear, kuvBorderReplicate);
    const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
    const PlainWarp<uint8_t> plain(s, src, s.whole());
    // The plain warp has its own copy of the settings and has drawn already, so s may now change.
    s.map = c.forward, s.direction = kuvWarpForward;
    const TestImage<uint8_t> dst(s.dst.width, s.dst.height);
    EXPECT_EQ(Warp(s).draw(src, dst), 0) << s;
    EXPECT_TRUE(plain.isIn(dst)) << s;
  }
}

TEST(Warp, ACubicConstantBorderRingsAtAStep) {
  Settings s{
      {{{1, 0, -4.5}, {0, 1, -4.5}, {0, 0, 1}}}, kuvInterpCubic, kuvBorderConstant, {8, 6}, {16, 12}, kuvDataType16s};
  // All fractions are 0.5, so the weights are -1/16, 9/16, 9/16 and -1/16. With one to four taps
  // inside, their sums are -1/16, 1/2, 17/16 and 1, which turn the step from 1000 to 3000 into
  // 875, 2000, 3125 and 3000. At a corner both axes multiply: 1000 + 2000 / 256 rounds to 1008.
  s.b = 0, s.c = 0.5, s.value[0] = 1000;
  TestImage<int16_t> src(8, 6), dst(16, 12);
  kuviSet_16s_C1R(3000, src.data(), src.step(), {8, 6});
  EXPECT_EQ(Warp(s).draw(src, dst), 0);
  // From the outside to the middle, the same along both axes.
  const int16_t want[5][5] = {{1000, 1000, 1000, 1000, 1000},
                              {1000, 1008, 938, 867, 875},
                              {1000, 938, 1500, 2062, 2000},
                              {1000, 867, 2062, 3258, 3125},
                              {1000, 875, 2000, 3125, 3000}};
  // Counts the taps inside the source along one axis. Column 3 lies at -1.5 and taps -3 to 0, so
  // one is inside.
  const auto depth = [](int i, int last) { return std::clamp(std::min(i - 2, last + 1 - i), 0, 4); };
  EXPECT_TRUE(dst.holds([&](int x, int y) { return want[depth(y, 11)][depth(x, 13)]; }));
}

TEST(Warp, TinyPowersOfACubicFractionCountAsNothing) {
  // Only the third or the fourth tap is 1; their weights are t / 2 + 2 t^2 - 1.5 t^3 and (t^3 - t^2) / 2.
  const struct {
    float t;
    int tap;
    float want;
  } cases[] = {{1e-17f, 1, 0},
               {5e-9f, 1, 2.5e-9f},
               {5e-9f, 2, 0},
               {4e-6f, 2, -4e-6f * 4e-6f / 2},
               {5e-6f, 2, 5e-6f * 5e-6f * 5e-6f / 2 - 5e-6f * 5e-6f / 2}};
  for (const auto& c : cases) {
    // At 5e-9 the square is dropped: the third tap keeps t / 2, while the fourth, which has no
    // linear part, gets 0. At 4e-6 the square counts but not the cube, at 5e-6 both do. The point
    // lies exactly on row 1, so other rows have no weight.
    Settings s{
        {{{1, 0, c.t}, {0, 1, 1}, {0, 0, 1}}}, kuvInterpCubic, kuvBorderReplicate, {4, 4}, {1, 1}, kuvDataType32f};
    s.b = 0, s.c = 0.5;
    TestImage<float> src(4, 4), dst(1, 1);
    kuviSet_32f_C1R(0, src.data(), src.step(), s.src);
    src.set(c.tap, 1, 1);
    EXPECT_EQ(Warp(s).draw(src, dst), 0);
    EXPECT_EQ(dst.get(0, 0), c.want) << c.t;
  }
}

TEST(Warp, IntegersSaturateHoweverLargeTheyAre) {
  Settings s = settingsOf(turned, kuvInterpCubic, kuvBorderReplicate);
  // Halfway between pixels the first weight is then -125000, and both axes multiply, so sums can
  // pass far beyond 32 bits before they are clamped.
  s.b = 0, s.c = 1e6;
  eachFormat(s, []<class T>(T, const Settings& each) { expectPlain<T>(each, {each.whole()}); });
}

TEST(Warp, ABorderValueThatIsNoNumberGivesTheLowest) {
  Settings s = settingsOf(turned, kuvInterpNearest, kuvBorderConstant);
  s.type = kuvDataType16s, s.channels = 3;
  s.value[0] = NAN, s.value[1] = 1e10, s.value[2] = -2.5;
  const TestImage<int16_t> dst(1, 1, 3);
  // Pixel (40, 37) leads to about (16.8, 34.0), below the source, so just the border value is
  // written: 1e10 saturates to 32767 and -2.5 goes to the even -2.
  EXPECT_EQ(Warp(s).draw(sourceFor<int16_t>(s), dst, 40, 37), 0);
  EXPECT_TRUE(dst.holds([](int k, int) { return std::array<int16_t, 3>{-32768, 32767, -2}[k]; }));
}

TEST(Warp, PointsBeyond32BitsReadTheNearestEdge) {
  for (bool perspective : {false, true})
    for (kuviInterpolation interpolation : interpolations) {
      // x is -2e11 in column 0 and 2e11 in column 40, y is 5e12 in row 0 and about -3.2e13 in row
      // 37, so the corners clamp to columns 0 and 22 and to rows 16 and 0.
      Settings s{{{{1e10, 1, -2e11}, {1, -1e12, 5e12}, {0, 0, 1}}}, interpolation, kuvBorderReplicate};
      s.perspective = perspective;
      const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
      const TestImage<uint8_t> dst(41, 38);
      ASSERT_EQ(Warp(s).draw(src, dst), 0) << s;
      EXPECT_EQ(dst.get(0, 0), src.extended(0, 16)) << s;
      EXPECT_EQ(dst.get(40, 0), src.extended(22, 16)) << s;
      EXPECT_EQ(dst.get(40, 37), src.extended(22, 0)) << s;
    }
}

// Such maps pass the checks and get spans whose points lie anywhere; the guards catch what reads or writes astray.
TEST(Warp, SingularMapsStayInsideTheirImagesAndBlocks) {
  // The first two have a determinant of 0 but for rounding, the third one near 1e300. In the last,
  // the denominator falls to 0 at column 40, the destination's last.
  for (Matrix map :
       {Matrix{{{1, 0, 3}, {0, 1, 3}, {0.1, 0.1, 0.6}}}, Matrix{{{0.3, 0.7, 1}, {0.1, 0.9, 1}, {0.2, 0.8, 1}}},
        Matrix{{{1e150, 1, 0}, {3, 1e150, 0}, {0, 0, 1}}}, Matrix{{{1, 0, 0}, {0, 1, 0}, {-0.025, 0, 1}}}})
    for (kuviInterpolation interpolation : interpolations)
      for (kuviBorderType border : {0x01, 0x06, 0x07, 0x51, 0x56, 0xF0})
        for (int direction : {0, 1}) {
          Settings s = settingsOf(map, interpolation, border);
          s.direction = direction, s.smooth = border == 7;
          const TestImage<uint8_t> dst(41, 38);
          const kuvStatus status = Warp(s).draw(sourceFor<uint8_t>(s), dst);
          ASSERT_TRUE(status == 0 || status == kuvStatusQuadEmpty || status == kuvStatusBadCoefficients) << s;
        }
}

TEST(Warp, ASourceAcrossTheVanishingLineIsCutFromTheOtherSide) {
  // Forwards, the denominator is 0 at the source's row 10; with the second map, exactly at its last row.
  for (double slope : {0.1, 0.0625})
    for (kuviInterpolation interpolation : interpolations)
      for (kuviBorderType border : {0x06, 0x07}) {
        // Backwards the denominator stays positive, and the source row nears 1 / slope without
        // getting there, so no point lands on row 10, or row 16 with the second slope, or beyond.
        Settings s{{{{1, 0, -3.3171}, {0, 1, -2.25}, {0, slope, 1 - 2.25 * slope}}}, interpolation, border};
        s.perspective = true;
        expectPlain<uint8_t>(s, {s.whole()});
      }
}

TEST(Warp, StepsMayBeNegative) {
  for (kuviInterpolation interpolation : interpolations) {
    const Settings s = settingsOf(turned, interpolation, kuvBorderConstant);
    const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
    const TestImage<uint8_t> upsideDown(23, 17), dst(41, 38);
    kuviMirror_8u_C1R(src.data(), src.step(), upsideDown.data(), upsideDown.step(), s.src, kuvAxisHorizontal);
    // Both images are passed from their last row with the step turned. That undoes the mirroring
    // of the source, while the destination fills from the bottom, hence 37 - y below.
    EXPECT_EQ(Warp(s).draw({upsideDown.at(0, 16), -upsideDown.step(), dst.at(0, 37), -dst.step()}, s.whole()), 0) << s;
    const PlainWarp<uint8_t> plain(s, src, s.whole());
    // A constant border without a region fills all pixels, so the optional is never empty here.
    EXPECT_TRUE(dst.holds([&](int x, int y) { return *plain.at(x, 37 - y); })) << s;
  }
}

#ifndef _WIN32  // where untouched pages cost nothing
TEST(Warp, RowsMayLieBeyond32Bits) {
  // Row 8 starts 2^31 bytes in and row 16 2^32, so an offset kept in 32 bits would wrap.
  constexpr int64_t step = 1 << 28;
  const GuardedBytes memory(17 * step);
  for (Matrix map : {turned, tilted})
    for (kuviInterpolation interpolation : interpolations) {
      const Settings s = settingsOf(map, interpolation, kuvBorderReplicate);
      const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
      for (int y = 0; y < 17; ++y) std::memcpy(memory.begin + y * step, src.memory.at(0, y), 23);
      const TestImage<uint8_t> dst(41, 38);
      EXPECT_EQ(Warp(s).draw({memory.begin, step, dst.data(), dst.step()}, s.whole()), 0) << s;
      EXPECT_TRUE(PlainWarp<uint8_t>(s, src, s.whole()).isIn(dst)) << s;
    }
}
#endif

TEST(Warp, OnlyCubicWarpsFlushTinyResultsAndTheyLeaveNoTrace) {
  for (Matrix map : {turned, tilted})
    for (kuviInterpolation interpolation : {kuvInterpLinear, kuvInterpCubic}) {
      Settings s = settingsOf(map, interpolation, kuvBorderReplicate);
      s.type = kuvDataType32f;
      SCOPED_TRACE(s);
      const TestImage<float> src(23, 17), dst(41, 38);
      kuviSet_32f_C1R(1e-40f, src.data(), src.step(), s.src);
      const Warp warp(s);
      std::feclearexcept(FE_ALL_EXCEPT);
      EXPECT_EQ(warp.draw(src, dst), 0);
      EXPECT_FALSE(std::fetestexcept(FE_UNDERFLOW));
      // Between equal pixels the linear differences are 0, so 1e-40 passes unchanged; cubic
      // weights make products below the normal range, which are flushed.
      EXPECT_TRUE(dst.holds([&](int, int) { return interpolation == kuvInterpCubic ? 0 : 1e-40f; }));
      // volatile keeps the product from being worked out at compile time. It would be 0 if
      // flushing were still on after the call.
      volatile float tiny = 1e-40f;
      EXPECT_GT(tiny * 0.5f, 0);
    }
}

}  // namespace
