// The paths beside the samplers: shifts by whole pixels, warps that only scale, and smooth edges.
#include "warp/plain_warp.h"

namespace {

// --- Shifts.

template <class T>
void expectShift(const Settings& s, int dx, int dy, kuviRect tile) {
  // The expected pixel at (x, y) comes from the source at (x - dx, y - dy): with a shift of (10,
  // 5), the tile at (12, 7) begins with source pixel (2, 2).
  const BorderedImage<T> src = sourceFor<T>(s);
  const TestImage<T> dst(tile.width, tile.height, s.channels, sizeof(T), 9);
  const kuvStatus status = Warp(s).draw(src, dst, tile.x, tile.y);
  bool written = false;
  ASSERT_TRUE(dst.holds([&](int k, int row) {
    const int x = tile.x + k / s.channels - dx, y = tile.y + row - dy, channel = k % s.channels;
    const bool inside = x >= 0 && x < s.src.width && y >= 0 && y < s.src.height;
    // Outside the source, only the replicate and constant borders write; under any other the
    // destination keeps its old element.
    if (!inside && s.border != kuvBorderReplicate && s.border != kuvBorderConstant) return dst.old(k, row);
    written = true;
    return inside || s.border == kuvBorderReplicate ? src.extended(x, y, channel) : asElement<T>(s.value[channel]);
  })) << s;
  // The status is compared for each border as if it were transparent, so it depends on whether
  // anything was written. holds must run first, as it sets written.
  Settings transparent = s;
  transparent.border = kuvBorderTransparent;
  ASSERT_EQ(status, plainStatus(transparent, written)) << s;
}

TEST(WarpShift, WholePixelsAreCopiedAndTheRestIsFilled) {
  for (kuviInterpolation interpolation : interpolations)
    for (kuviBorderType border : {0x01, 0x06, 0x07, 0x16, 0x81, 0xF0}) {
      Settings s{{{{1, 0, 10}, {0, 1, 5}}}, interpolation, border};
      // With b at 0, the cubic weights at a whole pixel are 0, 1, 0 and 0, so a cubic shift is a
      // copy too.
      s.direction = kuvWarpForward, s.b = 0;
      eachFormat(s, []<class T>(T, const Settings& each) {
        // Around the copy, in it, beside it, above it and beyond its corner.
        for (kuviRect tile : {each.whole(), {12, 7, 9, 9}, {35, 0, 5, 38}, {0, 0, 41, 3}, {2, 30, 4, 4}})
          expectShift<T>(each, 10, 5, tile);
      });
    }
}

TEST(WarpShift, ShiftsMayGoBackwardsAndFarAway) {
  // No direction is set and the map goes from destination to source, so its offsets 3 and -30 move
  // the picture by -3 and 30.
  Settings s{{{{1, 0, 3}, {0, 1, -30}}}, kuvInterpLinear, kuvBorderReplicate};
  expectShift<uint8_t>(s, -3, 30, s.whole());
  // Every destination column now lands far left of the source, so each row repeats its source
  // column 0.
  s.map.c[0][2] = INT32_MIN;
  const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
  const TestImage<uint8_t> dst(41, 38);
  EXPECT_EQ(Warp(s).draw(src, dst), 0);
  EXPECT_TRUE(dst.holds([&](int, int y) { return src.extended(0, y - 30); }));
}

TEST(WarpShift, ACubicFilterThatBlursIsNotSkipped) {
  // This is the shift by (10, 5) again, written as a backward map. b is not set to 0 here, so the
  // result must match the plain sampler and not a copy.
  Settings s{{{{1, 0, -10}, {0, 1, -5}, {0, 0, 1}}}, kuvInterpCubic, kuvBorderConstant};
  expectPlain<uint8_t>(s, {s.whole()});
}

// --- Warps that only scale. Their maps go forwards.

constexpr Matrix scalings[] = {{{{2.3, 0, 4.37}, {0, 2.9, 6.11}, {0, 0, 1}}},
                               {{{-2.3, 0, 57.37}, {0, -2.9, 51.11}, {0, 0, 1}}},
                               {{{2, 0, 6}, {0, -4, 68}, {0, 0, 1}}}};

// The destination leaves a margin on each side of the scaled source under all three maps. Under
// the first, the last source column lands at 4.37 + 2.3 * 22 = 54.97 of 70.
Settings scaling(Matrix forward, kuviInterpolation interpolation, kuviBorderType border) {
  Settings s{forward, interpolation, border, {23, 17}, {70, 75}};
  s.direction = kuvWarpForward;
  return s;
}

// Inverts a map that has no shear, as cofactors over the determinant. The last of the scalings, x
// * 2 + 6 and y * -4 + 68, has d = -8 and becomes x * 0.5 - 3 and y * -0.25 + 17. c refers to the
// map being replaced, which works because the new matrix is complete before it is assigned.
Settings backwards(Settings s) {
  auto& c = s.map.c;
  const double d = c[0][0] * c[1][1];
  s.map = {{{c[1][1] / d, 0, -c[1][1] * c[0][2] / d}, {0, c[0][0] / d, -c[0][0] * c[1][2] / d}, {0, 0, 1}}};
  s.direction = kuvWarpBackward;
  return s;
}

// The same pixels are written as by the plain warp, with its values but for rounding.
template <class T>
void expectNearlyPlain(const Settings& s, const PlainWarp<T>& plain, const TestImage<T>& dst) {
  // A value within the tolerance is handed back as its own expectation, so holds accepts it; one
  // outside is compared with the plain value and fails. Where the plain warp has no value, the old
  // element must remain.
  ASSERT_TRUE(dst.holds([&](int k, int y) {
    const std::optional<T> want = plain.at(k, y);
    const double tolerance = std::is_integral_v<T> ? 1 : 0.004;
    return !want ? dst.old(k, y) : std::abs(double(dst.get(k, y)) - double(*want)) <= tolerance ? dst.get(k, y) : *want;
  })) << s;
}

template <class T>
void expectLinearOnAxes(const Settings& s, kuviRect tile) {
  const BorderedImage<T> src = sourceFor<T>(s);
  const TestImage<T> dst(tile.width, tile.height, s.channels, sizeof(T), 9);
  // Success is expected even for the tile at (66, 71), which the source does not reach under any
  // of the scalings.
  ASSERT_EQ(Warp(s).draw(src, dst, tile.x, tile.y), 0) << s;
  Settings same = backwards(s);
  // A border with any of its upper four bits set, such as 0x11, must act as a transparent one
  // here.
  if (s.border & 0xF0) same.border = kuvBorderTransparent;
  expectNearlyPlain(s, PlainWarp<T>(same, src, tile), dst);

  // Inside the source, a resize to the last bit.
  ASSERT_TRUE(dst.holds([&](int k, int row) {
    // The reciprocal is formed first and then multiplied, as a direct division could differ in the
    // last bit.
    const double x = (tile.x + k / s.channels - s.map.c[0][2]) * (1 / s.map.c[0][0]);
    const double y = (tile.y + row - s.map.c[1][2]) * (1 / s.map.c[1][1]);
    // The blend reads int(x) + 1 and int(y) + 1, so positions from the last column or row onwards
    // are left out. Returning their own value lets them pass, as they were already compared with
    // the plain warp above.
    if (x < 0 || y < 0 || x >= s.src.width - 1 || y >= s.src.height - 1) return dst.get(k, row);
    const auto between = [](float a, float b, double v) { return a + (b - a) * float(v - int(v)); };
    const auto across = [&](int j) {
      return between(float(src.extended(int(x), j, k % s.channels)), float(src.extended(int(x) + 1, j, k % s.channels)),
                     x);
    };
    return asElement<T>(between(across(int(y)), across(int(y) + 1), y));
  })) << s;
}

TEST(WarpOnAxes, LinearWarpsAreResizes) {
  for (Matrix map : scalings)
    for (kuviBorderType border : {0x01, 0x06, 0x07, 0x11, 0xF0})
      eachFormat(scaling(map, kuvInterpLinear, border), []<class T>(T, const Settings& s) {
        // Elements of one and eight bytes are passed over. The else keeps expectLinearOnAxes from
        // being instantiated for them.
        if constexpr (sizeof(T) == 1 || sizeof(T) == 8) return;
        else
          for (kuviRect tile : {s.whole(), {20, 20, 9, 11}, {0, 2, 6, 70}, {66, 71, 4, 4}})
            expectLinearOnAxes<T>(s, tile);
      });
}

TEST(WarpOnAxes, AReductionMayLeaveOnlyEdges) {
  Settings s = scaling({{{0.6, 0, 3.2}, {0, -0.6, 3.8}, {0, 0, 1}}}, kuvInterpLinear, kuvBorderConstant);
  // The offset 2.9 replaces 3.2. Source columns land at 2.9, 3.5 and 4.1 and rows at 3.8, 3.2 and
  // 2.6, so only the pixels (3, 3) and (4, 3) lie between source pixels. The tile that is row 4
  // alone has none.
  s.src = {3, 3}, s.dst = {8, 8}, s.type = kuvDataType32f, s.map.c[0][2] = 2.9;
  for (kuviRect tile : {s.whole(), {4, 0, 4, 8}, {0, 4, 8, 1}}) expectLinearOnAxes<float>(s, tile);
}

TEST(WarpOnAxes, OtherLinearWarpsGoThroughTheSamplers) {
  // The same scaling given as a backward map is held to the plain warp by expectPlain and not to
  // the resize formula.
  const Settings s = backwards(scaling(scalings[0], kuvInterpLinear, kuvBorderConstant));
  expectPlain<uint8_t>(s, {s.whole()});
  for (kuviBorderType border : {0x16, 0xF6}) {
    Settings flagged = s;
    flagged.type = kuvDataType32f, flagged.border = border;
    expectPlain<float>(flagged, {s.whole(), {66, 71, 4, 4}});
  }
}

TEST(WarpOnAxes, CubicWarpsAreResizesWithBandsAround) {
  for (Matrix map : scalings)
    for (kuviBorderType border : {0x01, 0x06, 0x07, 0x57, 0xA1, 0xA6, 0xF0, 0xF6})
      eachFormat(scaling(map, kuvInterpCubic, border), []<class T>(T, const Settings& s) {
        const BorderedImage<T> src = sourceFor<T>(s);
        const TestImage<T> dst(70, 75, s.channels, sizeof(T), 9);
        ASSERT_EQ(Warp(s).draw(src, dst), 0) << s;
        // Unlike in expectLinearOnAxes, the border reaches the plain warp unchanged, upper four
        // bits included.
        expectNearlyPlain(s, PlainWarp<T>(backwards(s), src, s.whole()), dst);
      });
}

TEST(WarpOnAxes, CubicPassesTakeRectanglesFrom33PixelsAndLeaveTheirSides) {
  Settings s = scaling(scalings[0], kuvInterpCubic, kuvBorderReplicate);
  s.type = kuvDataType32f;
  const BorderedImage<float> src = sourceFor<float>(s);
  // Tells whether a part of the drawn tile equals the plain warp to the last bit. The passes round
  // differently, so a mismatch shows that they drew some of the part. part is given in destination
  // coordinates, hence the subtraction of the tile's origin.
  const auto sampled = [&](kuviRect tile, kuviRect part) {
    const TestImage<float> dst(tile.width, tile.height);
    EXPECT_EQ(Warp(s).draw(src, dst, tile.x, tile.y), 0);
    const PlainWarp<float> plain(backwards(s), src, part);
    bool same = true;
    for (int y = 0; y < part.height; ++y)
      for (int x = 0; x < part.width; ++x) same &= dst.get(part.x - tile.x + x, part.y - tile.y + y) == plain.at(x, y);
    return same;
  };
  // Both sides must reach 33: 32 by 33 and 33 by 32 still equal the plain warp, and 33 by 33 does
  // not.
  EXPECT_TRUE(sampled({10, 12, 32, 33}, {10, 12, 32, 33}));
  EXPECT_TRUE(sampled({10, 12, 33, 32}, {10, 12, 33, 32}));
  EXPECT_FALSE(sampled({10, 12, 33, 33}, {10, 12, 33, 33}));
  // The passes' rectangle is columns 7 to 50 of rows 10 to 46.
  EXPECT_TRUE(sampled(s.whole(), {0, 10, 8, 37}));
  // Column 7 still equals the plain warp, and adding column 8 brings the first difference. On the
  // right, column 50 equals it as well, so the outermost columns of the rectangle are sampled.
  EXPECT_FALSE(sampled(s.whole(), {0, 10, 9, 37}));
  EXPECT_TRUE(sampled(s.whole(), {50, 10, 20, 37}));
  EXPECT_TRUE(sampled(s.whole(), {0, 47, 70, 28}));
}

// The resizers' Catmull-Rom weights: distances in floats, polynomials in doubles.
std::array<float, 4> resizeWeights(float fraction) {
  std::array<float, 4> weights;
  for (int k = 0; k < 4; ++k) {
    // The taps stand at -1, 0, 1 and 2, and t is the distance of each from the fraction. A
    // fraction of 0.5 gives the weights -0.0625, 0.5625, 0.5625 and -0.0625.
    const double t = std::abs(-1 - fraction + float(k));
    weights[k] = float(t < 1 ? (1.5 * t - 2.5) * t * t + 1 : ((-0.5 * t + 2.5) * t - 4) * t + 2);
  }
  return weights;
}

TEST(WarpOnAxes, CubicPassesAreThoseOfTheResizerToTheLastBit) {
  for (Matrix map : scalings) {
    Settings s = scaling(map, kuvInterpCubic, kuvBorderReplicate);
    s.type = kuvDataType32f, s.channels = 3, s.b = 0, s.c = 0.5;
    const BorderedImage<float> src = sourceFor<float>(s);
    const TestImage<float> dst(33, 33, 3);
    constexpr int left = 14, top = 13;  // the tile has no bands under any of the maps
    ASSERT_EQ(Warp(s).draw(src, dst, left, top), 0);
    EXPECT_TRUE(dst.holds([&](int k, int row) {
      const double x = (left + k / 3 - map.c[0][2]) * (1 / map.c[0][0]);
      const double y = (top + row - map.c[1][2]) * (1 / map.c[1][1]);
      const auto wx = resizeWeights(float(x - int(x))), wy = resizeWeights(float(y - int(y)));
      // The grouping matters, since float sums depend on their order: within a row the two middle
      // taps are added first, while the rows are added in pairs from the top. The vertical weight
      // is applied to the finished row.
      const auto weighedRow = [&](int m) {
        const auto p = [&](int n) { return src.extended(int(x) + n - 1, int(y) + m - 1, k % 3) * wx[n]; };
        return ((p(1) + p(2)) + (p(0) + p(3))) * wy[m];
      };
      return (weighedRow(0) + weighedRow(1)) + (weighedRow(2) + weighedRow(3));
    })) << s;
  }
}

// --- Smooth edges.

// A source of one value, sheared so that its left and right edges pass a quarter further each row.
template <class T>
void expectSmoothShear(Settings s, bool transposed) {
  const int width = s.dst.width = 20, height = s.dst.height = 20;
  s.src = {9, 9}, s.smooth = 1, s.direction = kuvWarpForward;
  // Source row 0 lands on destination row 2, and each row starts 0.25 further along than the one
  // before. The transposed map swaps the two axes, so that the top and bottom edges are the
  // slanted ones.
  s.map = transposed ? Matrix{{{0, 1, 2}, {1, 0.25, 3}, {0, 0, 1}}} : Matrix{{{1, 0.25, 3}, {0, 1, 2}, {0, 0, 1}}};
  const double inside = std::is_signed_v<T> ? -10 : 10;
  TestImage<T> src(9, 9, s.channels), dst(width, height, s.channels);
  for (int y = 0; y < height; ++y)
    for (int k = 0; k < width * s.channels; ++k) {
      dst.set(k, y, 0);
      if (y < 9 && k < 9 * s.channels) src.set(k, y, T(inside));
    }
  s.b = 0, s.c = 0.5;
  ASSERT_EQ(Warp(s).draw(src, dst), 0) << s;
  ASSERT_TRUE(dst.holds([&](int k, int row) {
    const int x = transposed ? row : k / s.channels, y = transposed ? k / s.channels : row;
    // The source is 9 pixels wide, so its edges are 8 apart. On row 3 the left edge is at 3.25,
    // which puts pixel 3 at a distance of 0.25 and gives it 7.5 of the 10, or 8 in whole numbers.
    const double left = 3 + 0.25 * (y - 2), distance = std::max({left - x, x - (left + 8), 0.0});
    const double mix = y < 2 || y > 10 || distance >= 1 ? 0 : inside * (1 - distance);
    return T(std::is_integral_v<T> ? std::round(mix) : mix);  // 2.5 becomes 3
  })) << s;
}

TEST(WarpSmoothEdge, OutsidePixelsTakeFromTheirNeighboursByTheirDistance) {
  for (bool perspective : {false, true})
    for (kuviInterpolation interpolation : interpolations) {
      // The map stays empty because expectSmoothShear sets it, together with the sizes and the
      // direction.
      Settings s{{}, interpolation};
      s.perspective = perspective;
      eachFormat(s, []<class T>(T, const Settings& each) {
        expectSmoothShear<T>(each, false);
        expectSmoothShear<T>(each, true);
      });
    }
}

TEST(WarpSmoothEdge, APairNeedsBothPixelsInTheTile) {
  Settings s{{{{1, 0.25, 3}, {0, 1, 2}, {0, 0, 1}}}, kuvInterpNearest, kuvBorderTransparent, {9, 9}, {20, 20}};
  s.direction = kuvWarpForward, s.smooth = 1;
  const TestImage<uint8_t> src(9, 9), dst(4, 3);
  // The left edge passes rows 3 to 5 at 3.25, 3.5 and 3.75. Column 3 is just outside it, but its
  // inner neighbour, column 4, is not in the tile, so nothing is mixed.
  EXPECT_EQ(Warp(s).draw(src, dst, 0, 3), 0);
  EXPECT_TRUE(dst.unchanged());
}

TEST(WarpSmoothEdge, ACornerIsMixedOnceUnlessTheOutlineBeginsThere) {
  // A flat rhombus from (8, 2.25) over (16, 4.25) to (8, 6.25) and back.
  Settings s{{{{1, -1, 8}, {0.25, 0.25, 2.25}, {0, 0, 1}}}, kuvInterpNearest, kuvBorderTransparent, {9, 9}, {17, 9}};
  s.direction = kuvWarpForward, s.smooth = 1;
  const TestImage<uint8_t> src(9, 9), dst(17, 9);
  kuviSet_8u_C1R(160, src.data(), src.step(), s.src);
  kuviSet_8u_C1R(0, dst.data(), dst.step(), s.dst);
  EXPECT_EQ(Warp(s).draw(src, dst), 0);
  // The corner at y 6.25 is 0.75 away, so a single mix over the zero background leaves 160 * 0.25
  // = 40.
  EXPECT_EQ(dst.get(8, 7), 40);
  // The outline begins at y 2.25, 0.25 away. The first mix gives 160 * 0.75 = 120, and the second
  // adds 0.75 of the remaining 40.
  EXPECT_EQ(dst.get(8, 2), 150);
}

}  // namespace
