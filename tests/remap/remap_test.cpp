// The remap against the plain formulas, and against values worked out by hand.
#include <bit>

#include "kuvi.h"
#include "remap/formulas.h"
#include "support/long_row.h"

namespace {

// Runs the remap functions over generated maps and compares each destination element with the
// plain formulas, then checks single pixels against constants. expectFormulas calls a function for
// several images and regions, with maps from fillMap. For each element, expected decides whether
// the old value stays, is blended with the region's edge or gives way to interpolated, which picks
// the formula. lowered first replaces codes that the image is too small for. valueAt narrows a
// call to one pixel, and the last tests cover region ends, huge images and the order of argument
// checks.
constexpr int nearest = kuvInterpNearest, lagrangeCubic = kuvInterpCubicLagrange, smooth = kuvInterpSmoothEdge;
constexpr int allCodes[] = {nearest, kuvInterpLinear, lagrangeCubic, kuvInterpCubic, kuvInterpLanczos};

template <class T>
using Remap = kuvStatus (*)(const T*, kuviSize, int32_t, kuviRect*, const Real<T>*, int32_t, const Real<T>*, int32_t,
                            T*, int32_t, kuviSize, kuviInterpolation);

// The interpolation that an image gets, by its smaller side.
int lowered(int code, int side) {
  if (side == 1) return nearest;
  // Sides of 2 and 3 keep nearest and lower the rest to linear. The min needs nearest to be the
  // smallest code and linear the next.
  if (side < 4) return std::min<int>(code, kuvInterpLinear);
  return side < 6 && code == kuvInterpLanczos ? lagrangeCubic : code;
}

template <class T>
T interpolated(Channel<T> p, Real<T> x, Real<T> y, int code, bool smoothEdge, int xMax, int yMax) {
  using F = Real<T>;
  // The nudge moves a point just below a small integer into that integer's cell, with a slightly
  // negative fraction: 0.99999994f gets i = 1. Just below 16, floats lie too far apart for it to
  // matter.
  const int i = int(x + F(1e-7)), j = int(y + F(1e-7));
  switch (code) {
    // The sum is rounded in F before it is truncated: 0.49999997f + 0.5f becomes 1, so pixel 1 is
    // taken.
    case nearest: return p(int(x + F(0.5)), int(y + F(0.5)));
    case lagrangeCubic: return lagrange(p, x, y, smoothEdge);
    case kuvInterpCubic: return catmullRom(p, i, j, x - i, y - j);
    case kuvInterpLanczos: return lanczos(p, i, j, x - i, y - j);
  }
  // These cases bound the cell by the image, so they may read pixels beyond the region; the plain
  // forms below stop at the region's last column and row.
  if (smoothEdge || std::is_same_v<T, int16_t> || std::is_same_v<T, double>)
    return linear(p, x, y, Form::difference, p.xLast(), p.yLast());
  return linear(p, x, y, plainForm(p), xMax, yMax);
}

template <class T>
T expected(Channel<T> p, T own, Real<T> x, Real<T> y, kuviRect roi, int interpolation) {
  using F = Real<T>;
  const bool smoothEdge = interpolation & smooth;
  // The whole image's smaller side counts, not the region's.
  const int code = lowered(interpolation & ~smooth, std::min(p.image.width, p.image.height));
  const int xMax = roi.x + roi.width - 1, yMax = roi.y + roi.height - 1;
  // Distances outside the region, 0 within it. Comparisons with NaN are false, so a NaN coordinate
  // also gives 0 and has to be handled before the test for inside.
  const F dx = x < roi.x ? roi.x - x : x > xMax ? x - xMax : 0, dy = y < roi.y ? roi.y - y : y > yMax ? y - yMax : 0;
  if (std::isnan(x) || std::isnan(y)) {
    // With NaN the old value stays, except for plain Lanczos in types other than double when the
    // other coordinate is inside: integers then get 0 and floats a NaN. An image lowered from
    // Lanczos keeps its old value too.
    if (code != kuvInterpLanczos || smoothEdge || std::is_same_v<T, double> || dx + dy > 0) return own;
    return std::is_integral_v<T> ? T(0) : T(std::bit_cast<float>(0xFFC00000));
  }
  if (dx + dy == 0) return interpolated(p, x, y, code, smoothEdge, xMax, yMax);
  if (!smoothEdge || x < roi.x - 1 || x > xMax + 1 || y < roi.y - 1 || y > yMax + 1) return own;

  const F edge = p(std::clamp(int(x), roi.x, xMax), std::clamp(int(y), roi.y, yMax));
  // The old value's weight grows from 0 at the region to 1 a pixel away; at a corner with dx = dy
  // = 0.5 it is 0.75. At x = -0.25, an edge of 10 and an old 20 give 12.5, stored as 12.
  const F w = dx == 0 ? dy : dy == 0 ? dx : 1 - (1 - dx) * (1 - dy);
  // The same blend, but with the products added in another order, which can change the last bits
  // of a double.
  if (std::is_same_v<T, double> && code == kuvInterpLanczos) return T((1 - dx) * (1 - dy) * edge + w * own);
  return stored<T>(edge + (own - edge) * w);
}

// Rows in turn: points inside, so that whole groups are; points anywhere; points on and next to quarters and bounds.
template <class F>
void fillMap(TestImage<F>& map, int first, int count, uint64_t seed) {
  constexpr F infinity = std::numeric_limits<F>::infinity();
  const F odd[] = {std::numeric_limits<F>::quiet_NaN(), infinity, -infinity, F(3e9), F(-0.0), F(0.49999997f)};
  for (int y = 0; y < map.height; ++y) {
    for (int x = 0; x < map.width; ++x) {
      // The value depends on seed and position alone, so a failing point comes back on the next
      // run.
      const uint64_t dice = (testValue<uint64_t>(seed + y * 1000 + x) + x + y) * 0x9E3779B97F4A7C15u >> 20;
      const double share = dice % 1000003 / 1000003.0;
      F v = F(first + share * (count - 1));
      // One dice value in eleven gives a special number; the others reach about three pixels
      // beyond the region on both sides.
      if (y % 3 == 1) v = dice % 11 == 0 ? odd[dice % 6] : F(first - 3 + share * (count + 5));
      // Quarters from first - 1 to first + count, which are the two ends of the smooth blend.
      if (y % 3 == 2) v = F(first - 1 + int(share * (4 * count + 5)) / 4.0);
      // Zero is left out, as its neighbours would be subnormal numbers.
      if (y % 3 == 2 && dice % 5 == 0 && v != 0) v = std::nextafter(v, dice % 2 ? infinity : -infinity);
      map.set(x, y, v);
    }
  }
}

template <class T>
void expectFormulas(Remap<T> remap, int channels, int written) {
  const Tested tested(remap);
  // cut is roi reduced to the image: a height of 100 from row 2 of 12 rows becomes 10. The smaller
  // sides run from 1 to 13, so each step of lowered is reached.
  const struct {
    kuviSize size;
    kuviRect roi, cut;
  } sources[] = {{{17, 13}, {0, 0, 17, 13}, {0, 0, 17, 13}}, {{16, 12}, {3, 2, 8, 100}, {3, 2, 8, 10}},
                 {{6, 6}, {1, 0, 9, 4}, {1, 0, 5, 4}},       {{5, 9}, {0, 0, 5, 9}, {0, 0, 5, 9}},
                 {{8, 4}, {4, 3, 1, 1}, {4, 3, 1, 1}},       {{7, 7}, {0, 0, 1, 1}, {0, 0, 1, 1}},
                 {{3, 8}, {0, 0, 3, 8}, {0, 0, 3, 8}},       {{2, 2}, {0, 0, 2, 2}, {0, 0, 2, 2}},
                 {{9, 1}, {0, 0, 9, 1}, {0, 0, 9, 1}}};
  // Numbers the 90 calls; its remainders vary widths, image layouts and seeds independently of the
  // code under test.
  int n = 0;
  for (const auto& source : sources) {
    for (int code : allCodes) {
      for (int interpolation : {code, code | smooth}) {
        const int width = ++n % 17 ? testWidths[n % 7] : 601;  // longer than the pieces of a row that are drawn at once
        const TestImage<T> src(source.size.width, source.size.height, channels, n % 3, n,
                               n % 4 ? Guard::last : Guard::first);
        TestImage<Real<T>> xMap(width, 9, 1, 1), yMap(width, 9, 1, 6);
        // A map uses seeds up to 8600 past its start, so starts 10000 apart keep x and y from
        // sharing any.
        fillMap(xMap, source.cut.x, source.cut.width, n * 20000);
        fillMap(yMap, source.cut.y, source.cut.height, n * 20000 + 10000);
        const TestImage<T> dst(width, 9, channels, 3, n + 500);
        // A fresh copy for each call, because the function writes the reduced region back through
        // the pointer. The formulas then use that reduced region.
        kuviRect roi = source.roi;
        ASSERT_EQ(remap(src.data(), source.size, src.step(), &roi, xMap.data(), xMap.step(), yMap.data(), yMap.step(),
                        dst.data(), dst.step(), {width, 9}, interpolation),
                  kuvStatusOk);
        ASSERT_EQ(std::memcmp(&roi, &source.cut, sizeof roi), 0);
        ASSERT_TRUE(dst.holds([&](int k, int y) {
          const int x = k / channels, c = k % channels;
          // Channels past written must keep their old contents, as the fourth does for AC4R.
          if (c >= written) return dst.old(k, y);
          return expected<T>({src, c}, dst.old(k, y), xMap.get(x, y), yMap.get(x, y), roi, interpolation);
        })) << "code "
            << code << (code == interpolation ? "" : ", smooth") << ", source " << &source - sources;
      }
    }
  }
}

#define REMAP_TEST(NAME, T)                         \
  TEST(Remap, FollowsTheFormulas_##NAME) {          \
    expectFormulas<T>(kuviRemap_##NAME##_C1R, 1, 1);  \
    expectFormulas<T>(kuviRemap_##NAME##_C3R, 3, 3);  \
    expectFormulas<T>(kuviRemap_##NAME##_C4R, 4, 4);  \
    expectFormulas<T>(kuviRemap_##NAME##_AC4R, 4, 3); \
  }
REMAP_TEST(8u, uint8_t)
REMAP_TEST(16u, uint16_t)
REMAP_TEST(16s, int16_t)
REMAP_TEST(32f, float)
REMAP_TEST(64f, double)

// The pixel for the point (x, 3) of an image whose rows begin with these values, over a destination that holds `own`.
template <class T>
T valueAt(Remap<T> remap, std::vector<T> row, Real<T> x, int interpolation, T own = 0, int regionWidth = 8) {
  const Tested tested(remap);
  // Pads the row with zeros to 8 columns.
  row.resize(8);
  TestImage<T> src(8, 8);
  for (int k = 0; k < 64; ++k) src.set(k % 8, k / 8, row[k % 8]);
  kuviRect roi = {0, 0, regionWidth, 8};
  // Row 3 is a whole number and far enough from the top and bottom for the 6-tap window, so only x
  // decides whether the edge formulas apply.
  const Real<T> y = 3;
  // own serves as the whole 1 x 1 destination: it brings in the old value and takes the result.
  EXPECT_EQ(remap(src.data(), {8, 8}, src.step(), &roi, &x, 1, &y, 1, &own, 1, {1, 1}, interpolation), kuvStatusOk);
  return own;
}

TEST(Remap, RoundsAsWorkedOutByHand) {
  const struct {
    std::vector<uint8_t> row;
    float x;
    int interpolation;
    uint8_t own, result;
  } bytes[] = {{{5, 6}, 0.49999997f, nearest, 0, 6},
               {{201, 202}, 0.5, kuvInterpLinear, 0, 201},
               {{201, 202}, 0.5, kuvInterpLinear | smooth, 0, 202},
               {{0, 255, 255, 255}, 1.5, lagrangeCubic, 0, 255},
               {{0, 4, 0, 28}, 1.5, kuvInterpCubic, 9, 0},  // inside, 0.5 goes to even
               {{1, 0, 0}, 0.5, kuvInterpCubic, 9, 1},      // at the edge it goes up
               {{255, 0, 0, 255}, 1.5, kuvInterpCubic, 9, 0},
               {{1, 2, 3, 77, 5}, 3, kuvInterpLanczos, 0, 77},
               {{10}, -0.25, nearest | smooth, 20, 12},
               {{101}, -0.5, kuvInterpLanczos | smooth, 202, 152},
               {{10}, -1.01f, kuvInterpLinear | smooth, 20, 20}};
  for (const auto& c : bytes)
    EXPECT_EQ(valueAt(kuviRemap_8u_C1R, c.row, c.x, c.interpolation, c.own), c.result) << &c - bytes;

  // 100.5 goes to the even 100.
  EXPECT_EQ(valueAt<uint16_t>(kuviRemap_16u_C1R, {100, 101}, 0.5, kuvInterpLinear), 100);
  // The taps are -1, -1, -1, 7, the first one repeating the edge: (1 - 9 - 9 - 7) / 16. Halves go
  // up here, while ties to even would give -2.
  EXPECT_EQ(valueAt<int16_t>(kuviRemap_16s_C1R, {-1, -1, 7}, 0.5, kuvInterpCubic), -1);  // -1.5
  // The window starts at column 4 and t is 2. In floats the first weight comes out as -2^-24
  // rather than 0, so the 1000 leaves a trace.
  EXPECT_EQ(valueAt<float>(kuviRemap_32f_C1R, {0, 0, 0, 0, 1000, 0, 0, 1}, 7, lagrangeCubic | smooth),
            1 - 1000 * 0x1p-24f);
  // 1e-39 is subnormal. At x = 1 the window is inside and keeps it; at x = 0 the edge formula
  // turns it into 0.
  EXPECT_EQ(valueAt<float>(kuviRemap_32f_C1R, {1e-39f, 1e-39f}, 1, kuvInterpCubic), 1e-39f);
  EXPECT_EQ(valueAt<float>(kuviRemap_32f_C1R, {1e-39f, 1e-39f}, 0, kuvInterpCubic), 0);
  // A region of column 0 alone takes nothing from column 1.
  EXPECT_EQ(valueAt<float>(kuviRemap_32f_C1R, {7, NAN}, 0, kuvInterpLinear, 0, 1), 7);
}

// On the region's last row the plain form comes from the row above, with the fraction 1: as a float, 0.501 - 60000 is
// -59999.5. The smooth form begins on the row itself.
TEST(Remap, PlainLinearStaysAboveTheEndOfTheRegion) {
  const uint16_t src[3][6] = {{60000, 0, 0, 60000}, {0, 0, 0, 1}};
  const float x = 0.501f, y = 1;
  for (int flag : {0, smooth}) {
    // The region ends a row before the image does, so the smooth form has a row below to start its
    // cell on.
    kuviRect roi = {0, 0, 2, 2};
    uint16_t dst[3];
    EXPECT_EQ(kuviRemap_16u_C3R(src[0], {2, 3}, 12, &roi, &x, 4, &y, 4, dst, 6, {1, 1}, kuvInterpLinear | flag),
              kuvStatusOk);
    // Plain: -59999.5 + 60000 is 0.5, which goes to the even 0. Smooth: 0.501 rounds to 1.
    EXPECT_EQ(dst[0], flag ? 1 : 0);
  }
}

// Beyond 2^24 the bounds of a region are rounded to floats, here to the pixel behind the image.
TEST(Remap, StaysInAnImageTooWideForFloats) {
  // The last column, 2^24 + 3, lies halfway between two floats and rounds to 2^24 + 4, which
  // equals x below, so x counts as inside.
  constexpr int width = (1 << 24) + 4;
  const GuardedBytes memory(width + 5);
  uint8_t* const src = memory.end - (width + 5);  // six rows, one byte apart
  // The last row's final pixel is the last byte before memory.end. The taps around it read 9, so
  // any weights that add up to 1 give 9.
  std::memset(memory.end - 32, 9, 32);
  for (int code : allCodes) {
    const float x = width, y = 5;
    kuviRect roi = {0, 0, width, 6};
    uint8_t dst = 0;
    EXPECT_EQ(kuviRemap_8u_C1R(src, {width, 6}, 1, &roi, &x, 4, &y, 4, &dst, 1, {1, 1}, code), kuvStatusOk);
    EXPECT_EQ(dst, 9) << code;
  }
}

#ifndef _WIN32
TEST(Remap, ReachesRowsBeyondFourGibibytes) {
  constexpr int step = 1 << 30;
  // size_t{5} makes the product 64 bits wide; 5 * 2^30 doesn't fit an int, and the sixth row
  // starts there.
  const LongRow memory(size_t{5} * step + 6);
  memory.last() = 200;
  for (int code : allCodes) {
    const float corner = 5;
    kuviRect roi = {0, 0, 6, 6};
    uint8_t dst = 0;
    EXPECT_EQ(kuviRemap_8u_C1R(memory.data, {6, 6}, step, &roi, &corner, 4, &corner, 4, &dst, 1, {1, 1}, code),
              kuvStatusOk);
    EXPECT_EQ(dst, 200) << code;
  }
}
#endif

TEST(Remap, ReportsTheFirstBadArgument) {
  const TestImage<uint8_t> src(4, 4), dst(2, 2);
  const float zeros[4] = {};
  // The defaults form a valid call, and each case spoils a fresh copy. Cases with two faults fix
  // the order: null pointers, sizes, interpolation, steps, then the intersection.
  struct Call {
    const uint8_t* src;
    const float *xMap, *yMap;
    uint8_t* dst;
    kuviSize srcSize = {4, 4}, dstSize = {2, 2};
    kuviRect roi = {0, 0, 9, 9};
    bool hasRoi = true;
    int steps[4] = {4, 8, 8, 2}, interpolation = nearest;
  };
  const struct {
    void (*spoil)(Call&);
    kuvStatus status;
  } cases[] = {{[](Call& c) { c.src = nullptr; }, kuvStatusNullPointer},
               {[](Call& c) { c.dst = nullptr; }, kuvStatusNullPointer},
               {[](Call& c) { c.xMap = nullptr; }, kuvStatusNullPointer},
               {[](Call& c) { c.yMap = nullptr, c.srcSize.width = 0; }, kuvStatusNullPointer},
               {[](Call& c) { c.hasRoi = false; }, kuvStatusNullPointer},
               {[](Call& c) { c.srcSize.height = 0; }, kuvStatusBadSize},
               {[](Call& c) { c.dstSize.width = 0; }, kuvStatusBadSize},
               {[](Call& c) { c.roi.y = -1; }, kuvStatusBadSize},
               {[](Call& c) { c.roi.width = 0, c.interpolation = 3; }, kuvStatusBadSize},
               {[](Call& c) { c.interpolation = 5, c.steps[0] = 0; }, kuvStatusBadInterpolation},
               {[](Call& c) { c.interpolation = smooth; }, kuvStatusBadInterpolation},
               {[](Call& c) { c.steps[0] = 0, c.roi.x = 4; }, kuvStatusBadStep},
               {[](Call& c) { c.steps[1] = -8; }, kuvStatusBadStep},
               {[](Call& c) { c.steps[2] = 0; }, kuvStatusBadStep},
               {[](Call& c) { c.steps[3] = 0; }, kuvStatusBadStep},
               {[](Call& c) { c.roi.x = 4; }, kuvStatusNoIntersection},
               {[](Call& c) { c.roi.y = 4; }, kuvStatusNoIntersection}};
  for (const auto& test : cases) {
    Call c = {src.data(), zeros, zeros, dst.data()};
    test.spoil(c);
    EXPECT_EQ(kuviRemap_8u_C1R(c.src, c.srcSize, c.steps[0], c.hasRoi ? &c.roi : nullptr, c.xMap, c.steps[1], c.yMap,
                               c.steps[2], c.dst, c.steps[3], c.dstSize, c.interpolation),
              test.status)
        << &test - cases;
    // A call that got through would have cut the height to 4, so 9 shows that a refused call
    // leaves the region alone.
    EXPECT_EQ(c.roi.height, 9);
    EXPECT_TRUE(dst.unchanged());
  }
}

}  // namespace
