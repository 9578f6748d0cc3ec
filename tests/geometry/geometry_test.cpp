// Quadrangles, bounds, maps from corners, source regions and rotations.
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <cstring>

#include "kuvi.h"

namespace {

// With the default tolerance of 0 this demands equal values, and a NaN fails. The array sizes are
// deduced, so one helper serves quadrangles, bounds and all three kinds of coefficients.
template <size_t R, size_t C>
void expectNear(const double (&have)[R][C], const double (&want)[R][C], double tolerance = 0) {
  for (size_t i = 0; i < R; ++i)
    for (size_t j = 0; j < C; ++j) EXPECT_NEAR(have[i][j], want[i][j], tolerance) << i << ", " << j;
}

constexpr double identity[2][3] = {{1, 0, 0}, {0, 1, 0}};
// The corners are out of order, so the sides from 0 to 1 and from 2 to 3 are diagonals that cross.
constexpr double crossed[4][2] = {{0, 0}, {10, 10}, {10, 0}, {0, 10}};

TEST(Geometry, QuadranglesAndBoundsAreThoseOfTheCornerPixels) {
  // The corners meant are pixel positions, x from 1 to 3 and y from 2 to 6, not the outer edge at
  // 4 and 7. The affine map takes (3, 6) to (6 - 6 + 10, 1.5 + 18 - 4) = (10, 15.5).
  const kuviRect roi = {1, 2, 3, 5};
  double quad[4][2], bound[2][2];

  const double affine[2][3] = {{2, -1, 10}, {0.5, 3, -4}};
  EXPECT_EQ(kuviGetAffineQuad(roi, quad, affine), 0);
  expectNear(quad, {{10, 2.5}, {14, 3.5}, {10, 15.5}, {6, 14.5}});
  EXPECT_EQ(kuviGetAffineBound(roi, bound, affine), 0);
  expectNear(bound, {{6, 2.5}, {14, 15.5}});

  // The coefficients belong to xy, x, y and 1, so (3, 6) goes to (0.25 * 18 + 3, 2 * 6 + 1) =
  // (7.5, 13).
  const double bilinear[2][4] = {{0.25, 1, 0, 0}, {0, 0, 2, 1}};
  EXPECT_EQ(kuviGetBilinearQuad(roi, quad, bilinear), 0);
  expectNear(quad, {{1.5, 5}, {4.5, 5}, {7.5, 13}, {2.5, 13}});
  EXPECT_EQ(kuviGetBilinearBound(roi, bound, bilinear), 0);
  expectNear(bound, {{1.5, 5}, {7.5, 13}});

  // The divisor is x + 1, which takes (3, 6) to (0.75, 1.5).
  const double perspective[3][3] = {{1, 0, 0}, {0, 1, 0}, {1, 0, 1}};
  EXPECT_EQ(kuviGetPerspectiveQuad(roi, quad, perspective), 0);
  expectNear(quad, {{0.5, 1}, {0.75, 0.5}, {0.75, 1.5}, {0.5, 3}});
  EXPECT_EQ(kuviGetPerspectiveBound(roi, bound, perspective), 0);
  expectNear(bound, {{0.5, 0.5}, {0.75, 3}});
}

TEST(Geometry, RectanglesMayEndBeyond32Bits) {
  double quad[4][2], bound[2][2];
  // The last column is INT32_MAX + 2, so the sum of x and width has to be formed in a wider type
  // than int.
  EXPECT_EQ(kuviGetAffineBound({INT32_MAX, 0, 3, 2}, bound, identity), 0);
  expectNear(bound, {{0x1p31 - 1, 0}, {0x1p31 + 1, 1}});
  const kuviRectL wide = {INT64_C(1) << 40, 0, 3, 2};
  EXPECT_EQ(kuviGetAffineBound_L(wide, bound, identity), 0);
  expectNear(bound, {{0x1p40, 0}, {0x1p40 + 2, 1}});
  EXPECT_EQ(kuviGetAffineQuad_L(wide, quad, identity), 0);
  double coeffs[2][3];
  EXPECT_EQ(kuviGetAffineTransform_L(wide, quad, coeffs), 0);
  expectNear(coeffs, identity);
}

TEST(Geometry, AQuadrangleThatIsNoneIsWrittenAndRefused) {
  double quad[4][2], bound[2][2];
  // A single pixel puts the four corners on one point. The status is an error, yet the quadrangle
  // is still written.
  EXPECT_EQ(kuviGetAffineQuad({3, 4, 1, 1}, quad, identity), kuvStatusBadCoefficients);
  expectNear(quad, {{3, 4}, {3, 4}, {3, 4}, {3, 4}});
  // The divisor 1 - x is 1 at the left corners and -1 at the right ones, so the region straddles
  // the line where it is zero. The corner (2, 2) lands on (-2, -2), and the bound is written
  // despite the status.
  const double acrossTheHorizon[3][3] = {{1, 0, 0}, {0, 1, 0}, {-1, 0, 1}};
  EXPECT_EQ(kuviGetPerspectiveBound({0, 0, 3, 3}, bound, acrossTheHorizon), kuvStatusBadCoefficients);
  expectNear(bound, {{-2, -2}, {0, 2}});

  // The rectangle is bad here as well, so this also pins that null pointers are reported before
  // sizes.
  EXPECT_EQ(kuviGetAffineBound({-1, 0, 3, 3}, bound, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviGetAffineQuad({0, 0, 3, 3}, nullptr, identity), kuvStatusNullPointer);
  for (kuviRect bad : {kuviRect{-1, 0, 3, 3}, {0, -1, 3, 3}, {0, 0, 0, 3}, {0, 0, 3, 0}})
    EXPECT_EQ(kuviGetAffineBound(bad, bound, identity), kuvStatusBadSize);
  // Still the values from the perspective call: the refused calls in between must not touch the
  // output.
  expectNear(bound, {{-2, -2}, {0, 2}});
}

TEST(Geometry, MapsFromCornersTakeTheRectangleThere) {
  const kuviRect roi = {7, 3, 40, 25};
  const double general[4][2] = {{5, 9}, {70, -3}, {88.5, 61}, {-4, 40.25}};
  const double parallelogram[4][2] = {{70, -3}, {5, 9}, {15, 50}, {80, 38}};
  double affine[2][3], bilinear[2][4], perspective[3][3], quad[4][2];

  EXPECT_EQ(kuviGetAffineTransform(roi, parallelogram, affine), 0);
  kuviGetAffineQuad(roi, quad, affine);
  // Checked by a round trip: the corners are mapped with the coefficients just found, which
  // tolerates rounding without fixing the coefficients themselves.
  expectNear(quad, parallelogram, 1e-12);
  EXPECT_EQ(kuviGetBilinearTransform(roi, general, bilinear), 0);
  kuviGetBilinearQuad(roi, quad, bilinear);
  expectNear(quad, general, 1e-12);
  EXPECT_EQ(kuviGetPerspectiveTransform(roi, general, perspective), 0);
  kuviGetPerspectiveQuad(roi, quad, perspective);
  expectNear(quad, general, 1e-12);

  EXPECT_EQ(kuviGetPerspectiveTransform(roi, parallelogram, perspective), 0);
  // For a parallelogram the perspective map has to be affine, with a last row of exactly 0, 0, 1.
  EXPECT_TRUE(perspective[2][0] == 0 && perspective[2][1] == 0 && perspective[2][2] == 1);

  // A parallelogram would need (0, 10) as its fourth corner. The call reports this but still
  // writes the map given by the first three corners, which is the identity for an 11 by 11
  // rectangle.
  const double fourthAstray[4][2] = {{0, 0}, {10, 0}, {10, 10}, {0, 11}};
  EXPECT_EQ(kuviGetAffineTransform({0, 0, 11, 11}, fourthAstray, affine), kuvStatusNotParallelogram);
  expectNear(affine, identity);

  // These calls break several rules at once to fix which one is reported: a null pointer before a
  // bad size, a crossed quadrangle before a rectangle one pixel wide, and that rectangle before a
  // missing parallelogram.
  EXPECT_EQ(kuviGetAffineTransform({-1, 0, 1, 11}, crossed, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviGetBilinearTransform({-1, 0, 1, 11}, crossed, bilinear), kuvStatusBadSize);
  EXPECT_EQ(kuviGetPerspectiveTransform({0, 0, 1, 11}, crossed, perspective), kuvStatusDegenerateQuad);
  EXPECT_EQ(kuviGetAffineTransform({0, 0, 1, 11}, fourthAstray, affine), kuvStatusDegenerateRect);
}

TEST(Geometry, SourceRegionHasAMarginAndStaysInTheSource) {
  const double twice[2][3] = {{2, 0, 0}, {0, 2, 0}}, distant[2][3] = {{1, 0, 1e12}, {0, 1, -1e12}};
  const struct {
    kuviSize source;
    const double (*coeffs)[3];
    kuviWarpDirection direction;
    kuviPoint offset;
    kuviSize size;
    // The region as x, y, width and height. In the first case columns 10 to 39 gain one pixel on
    // each side, giving 9 to 40, so width 32. In the doubled case they come from 5 to 19.5; the
    // margin makes that 4 to 20.5, and whole pixels 4 to 20 give width 17.
    std::array<int64_t, 4> want;
  } cases[] = {
      {{100, 100}, identity, kuvWarpBackward, {10, 20}, {30, 40}, {9, 19, 32, 42}},
      {{100, 100}, identity, kuvWarpBackward, {0, 0}, {30, 40}, {0, 0, 31, 41}},
      {{100, 100}, identity, kuvWarpBackward, {200, 0}, {10, 10}, {96, 0, 4, 11}},
      {{100, 100}, identity, kuvWarpBackward, {50, 97}, {1, 1}, {48, 96, 4, 4}},
      {{3, 3}, identity, kuvWarpBackward, {0, 0}, {1, 1}, {0, 0, 3, 3}},
      {{100, 100}, twice, kuvWarpForward, {10, 21}, {30, 40}, {4, 10, 17, 22}},
      {{100, 100}, distant, kuvWarpBackward, {0, 0}, {10, 10}, {98, 0, 2, 2}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    kuviRect r;
    EXPECT_EQ(kuviGetAffineSrcRoi(c.source, c.coeffs, c.direction, c.offset, c.size, &r), 0);
    EXPECT_EQ((std::array<int64_t, 4>{r.x, r.y, r.width, r.height}), c.want);
    kuviRectL l;
    // The 64-bit form must give the same region for the same input.
    EXPECT_EQ(kuviGetAffineSrcRoi_L({c.source.width, c.source.height}, c.coeffs, c.direction, {c.offset.x, c.offset.y},
                                    {c.size.width, c.size.height}, &l),
              0);
    EXPECT_EQ((std::array<int64_t, 4>{l.x, l.y, l.width, l.height}), c.want);
  }
}

TEST(Geometry, SourceRegionChecksInOrder) {
  // The determinant is 1e-17, which must be refused in either direction, even though it isn't
  // zero.
  const double tiny[2][3] = {{1e-9, 0, 0}, {0, 1e-8, 0}};
  kuviRect r;
  // The arguments start with several faults and lose them step by step, so each status shows which
  // check comes first. The two forms differ at the start: with the same arguments this one reports
  // the null pointer, the 64-bit one the size.
  EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, tiny, 2, {-1, 0}, {1 << 25, 0}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviGetAffineSrcRoi_L({9, 9}, tiny, 2, {-1, 0}, {1 << 25, 0}, nullptr), kuvStatusSizeTooLarge);
  EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, nullptr, 2, {-1, 0}, {1 << 25, 0}, &r), kuvStatusSizeTooLarge);
  EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, nullptr, 2, {-1, 0}, {1, 0}, &r), kuvStatusNullPointer);
  EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, tiny, 2, {-1, 0}, {1, 0}, &r), kuvStatusOutOfRange);
  EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, tiny, 2, {0, 0}, {1, 0}, &r), kuvStatusBadSize);
  EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, tiny, 2, {0, 0}, {1, 1}, &r), kuvStatusBadDirection);
  for (int direction : {0, 1})
    EXPECT_EQ(kuviGetAffineSrcRoi({9, 9}, tiny, direction, {0, 0}, {1, 1}, &r), kuvStatusBadCoefficients);
}

TEST(Geometry, QuarterTurnsAreExact) {
  const struct {
    // Whole turns must drop out exactly, even at 360e12 + 90, which a double still holds exactly;
    // 630 is one turn plus 270.
    double angle, want[2][3];
  } cases[] = {{-0.0, {{1, 0, 5}, {0, 1, 7}}}, {-720, {{1, 0, 5}, {0, 1, 7}}},
               {90, {{0, 1, 5}, {-1, 0, 7}}},  {-180, {{-1, 0, 5}, {0, -1, 7}}},
               {630, {{0, -1, 5}, {1, 0, 7}}}, {360e12 + 90, {{0, 1, 5}, {-1, 0, 7}}}};
  for (const auto& c : cases) {
    double coeffs[2][3];
    EXPECT_EQ(kuviGetRotateTransform(c.angle, 5, 7, coeffs), 0);
    // Comparing bytes is stricter than ==: a -0 in place of 0 fails, which is why -0.0 is among
    // the angles.
    EXPECT_EQ(std::memcmp(coeffs, c.want, sizeof coeffs), 0) << c.angle;
  }
}

TEST(Geometry, TheShiftKeepsTheCentreOfARotation) {
  double x, y, c[2][3];
  for (double angle : {0.0, 90.0, 180.0, 270.0, -123.4, 30.0}) {
    EXPECT_EQ(kuviGetRotateShift_L(10, 20, angle, &x, &y), 0);
    EXPECT_EQ(kuviGetRotateTransform_L(angle, x, y, c), 0);
    // The point (10, 20) must map to itself when the shift is used as the translation.
    EXPECT_NEAR(c[0][0] * 10 + c[0][1] * 20 + c[0][2], 10, 1e-13);
    EXPECT_NEAR(c[1][0] * 10 + c[1][1] * 20 + c[1][2], 20, 1e-13);
  }
  // Uses what the last pass of the loop left in c, x and y, so 30 has to remain the last angle.
  expectNear(c, {{std::sqrt(0.75), 0.5, x}, {-0.5, std::sqrt(0.75), y}}, 1e-15);

  EXPECT_EQ(kuviGetRotateTransform(NAN, 0, 0, nullptr), kuvStatusOutOfRange);
  EXPECT_EQ(kuviGetRotateTransform(1, 0, 0, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviGetRotateShift(1, 2, 3, &x, nullptr), kuvStatusNullPointer);
  // The shift accepts an infinite angle and returns NaN with a good status, whereas the transform
  // above refuses a NaN angle, and does so before it looks at the null pointer.
  EXPECT_EQ(kuviGetRotateShift(1, 2, INFINITY, &x, &y), 0);
  EXPECT_TRUE(std::isnan(x) && std::isnan(y));
}

}  // namespace
