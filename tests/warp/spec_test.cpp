// Size queries, Inits and calls: their numbers, their warnings and the order of their checks.
#include <cmath>
#include <functional>

#include "warp/warps.h"

namespace {

constexpr Matrix identity = {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};
constexpr Matrix twice = {{{2, 0, 0}, {0, 2, 0}, {0, 0, 1}}};
constexpr Matrix sheared = {{{1, 0.5, 0}, {0, 1, 10}, {0, 0, 1}}};  // onto rows 10 to 89
constexpr Matrix farShift = {{{1, 0, 5000}, {0, 1, 0}, {0, 0, 1}}};
constexpr Matrix farAway = {{{1, 0.5, 5000}, {0, 1, 0}, {0, 0, 1}}};

Settings forwards(Matrix map, kuviInterpolation interpolation, kuviBorderType border, bool perspective = false) {
  Settings s{map, interpolation, border, {100, 80}, {200, 100}, kuvDataType16u, 3, kuvWarpForward, perspective};
  s.b = 0;
  return s;
}

// Bytes that a table of so many rows adds to a specification: table(80) = 16 + 640 = 656. On top
// of 336, one such table makes 992 and two make 1648, the sums that the perspective identity cases
// spell out.
constexpr int64_t table(int rows) { return 16 + 8 * rows; }

TEST(WarpSpec, SizesAndWarnings) {
  constexpr kuviInterpolation nearest = kuvInterpNearest, linear = kuvInterpLinear, cubic = kuvInterpCubic;
  constexpr int64_t linearAxes = 8 * (224 + 128) + 304, cubicAxes = 4 * (896 + 512) + 4 * (224 + 128) + 304;
  const struct {
    Settings s;
    Sizes sizes;
    kuvStatus init;
  } cases[] = {
      {forwards(identity, nearest, 0x01), {0, 416, 64}, 0},
      {forwards(farShift, linear, 0x07), {30, 416, 64}, 30},
      {forwards(farShift, linear, 0x17), {0, 416, 64}, 0},
      {forwards(farShift, nearest, 0x06), {0, 416, 64}, 0},
      {forwards(farShift, cubic, 0xF0), {30, 416 + table(1), 64}, 0},
      {forwards(sheared, nearest, 0x06), {0, 336 + table(80) + table(80), 64}, 0},
      {forwards(sheared, linear, 0x06), {0, 336 + table(80) + table(82), 64}, 0},
      {forwards(sheared, cubic, 0x06), {0, 336 + table(78) + table(84), 64}, 0},
      {forwards(sheared, cubic, 0x41), {0, 336 + table(80), 64}, 0},
      {forwards(sheared, cubic, 0x07), {0, 336 + table(78) + table(80), 64}, 0},
      {forwards(sheared, cubic, 0x17), {0, 336 + table(79) + table(84), 64}, 0},
      {forwards(farAway, nearest, 0x07), {30, 360, 64}, 30},
      {forwards(farAway, linear, 0xF0), {30, 360, 64}, 30},
      {forwards(farAway, linear, 0x01), {0, 360, 64}, 0},
      {forwards(farAway, linear, 0x11), {30, 360, 64}, 0},
      {forwards(farAway, cubic, 0x06), {0, 384, 64}, 0},
      {forwards(farAway, cubic, 0x07), {30, 384, 64}, 30},
      {forwards(twice, linear, 0x01), {0, 336 + table(100) + linearAxes, 64}, 0},
      {forwards(twice, cubic, 0x01), {0, 336 + table(98) + cubicAxes, 4 * (224 + 128) + 64}, 0},
      {forwards({{{0.5, 0, 0}, {0, 1, 0}}}, cubic, 0x01), {0, 336 + table(78), 64}, 0},

      {forwards(identity, nearest, 0xF0, true), {0, 992, 64}, 0},
      {forwards(identity, nearest, 0x06, true), {0, 1648, 64}, 0},
      {forwards(sheared, cubic, 0x16, true), {0, 336 + table(79) + table(84), 64}, 0},
      {forwards(farAway, nearest, 0x07, true), {30, 360, 64}, 0},
      {forwards(farAway, linear, 0x07, true), {30, 360, 64}, 30},
      {forwards(farAway, cubic, 0x07, true), {30, 384, 64}, 30},
      {forwards(farAway, cubic, 0x06, true), {0, 384, 64}, 0},
  };
  for (auto [s, sizes, init] : cases)
    for (bool wide : {false, !s.perspective}) {
      // Affine cases run in both widths and must give the same sizes and statuses. A perspective
      // case finds false twice in the list, since perspective warps have no wide form, and simply
      // runs again.
      s.wide = wide;
      EXPECT_EQ(querySizes(s), sizes) << s;
      const Warp warp(s);
      EXPECT_EQ(warp.initStatus, init) << s;
      if (init == 0) continue;
      // The warning stands in for that of a tile that is too large.
      const TestImage<uint16_t> image(2, 2, 3);
      // Two columns from column 199 stick out of the 200 by one. The same image can serve as
      // source and destination because no pixel should be written.
      EXPECT_EQ(warp.draw(image, image, 199, 0), init) << s;
      EXPECT_TRUE(image.unchanged());
    }
}

TEST(WarpSpec, SourceRegions) {
  // The source is 100 by 80, so {90, 70, 20, 20} overruns it by ten columns and ten rows. The
  // query answers 0 for identity with that region, while the Init reports a cut with border 0xF0
  // and none with 0x06. With a width of INT32_MAX, x + width does not fit in 32 bits.
  const struct {
    Matrix map;
    kuviInterpolation interpolation;
    kuviBorderType border;
    kuviRect region;
    kuvStatus query, init;
  } cases[] = {
      {identity, kuvInterpLinear, 0x06, {90, 70, INT32_MAX, 20}, 0, kuvStatusTileTrimmed},
      {identity, kuvInterpCubic, 0x06, {90, 70, 20, 20}, 0, 0},
      {identity, kuvInterpCubic, 0xF0, {90, 70, 20, 20}, 0, kuvStatusTileTrimmed},
      {farAway, kuvInterpNearest, 0x01, {90, 70, 20, 20}, 30, 30},
      {farAway, kuvInterpCubic, 0x06, {10, 10, 20, 20}, 0, 0},
      {identity, kuvInterpLinear, 0x01, {5, 5, 1, 9}, kuvStatusBadCoefficients, kuvStatusBadCoefficients},
      {identity, kuvInterpCubic, 0x07, {5, 5, 1, 9}, kuvStatusBadCoefficients, kuvStatusBadCoefficients},
      {identity, kuvInterpCubic, 0xF0, {5, 5, 1, 9}, kuvStatusBadCoefficients, 30},
  };
  for (const auto& c : cases) {
    Settings s = forwards(c.map, c.interpolation, c.border, true);
    s.region = c.region;
    const GuardedBlock spec(2000), buffer(64);
    EXPECT_EQ(querySizes(s).status, c.query) << s;
    EXPECT_EQ(initSpec(s, spec.as<WarpSpec>(), buffer.data()), c.init) << s;
  }
  // From -0x40000000 a width of INT32_MAX ends at 0x3FFFFFFF, so the rectangle covers both sides
  // of 0. The negative corner is also what Settings::hasRegion() goes by to tell it from a real
  // region.
  const kuviRect all = kuviWarpGetRectInfinite();
  EXPECT_TRUE(all.x == -0x40000000 && all.y == -0x40000000 && all.width == INT32_MAX && all.height == INT32_MAX);
}

TEST(WarpSpec, UnusableCoefficientsAreRefused) {
  // The first three have finite entries, but determinants of about 1e-11, -1e-12 and 1e-17, too
  // close to 0. The perspective {1, 0, 1}, {0, 1, 0}, {1, 0, 0} is not singular, its determinant
  // being -1; its divisor is x, which is 0 all along column 0.
  const struct {
    Matrix map;
    bool perspective;
  } cases[] = {{{{{1, 2, 0}, {2, 4 + 1e-11, 0}}}, false},   {{{{0, 1e-6, 0}, {1e-6, 0, 0}}}, false},
               {{{{1e-9, 0, 0}, {0, 1e-8, 0}}}, false},     {{{{1, 0, NAN}, {0, 1, 0}}}, false},
               {{{{INFINITY, 0, 0}, {0, 1, 0}}}, false},    {{{{1, 2, 0}, {2, 4, 0}, {0, 0, 1}}}, true},
               {{{{1, 0, 1}, {0, 1, 0}, {1, 0, 0}}}, true}, {{{{1, 0, 0}, {0, 1, 0}, {NAN, 0, 1}}}, true}};
  for (const auto& c : cases)
    for (int direction : {0, 1}) {
      Settings s = forwards(c.map, kuvInterpCubic, kuvBorderReplicate, c.perspective);
      s.direction = direction;
      const GuardedBlock spec(400), buffer(64);
      EXPECT_EQ(querySizes(s), (Sizes{kuvStatusBadCoefficients, -1, -1})) << s;
      EXPECT_EQ(initSpec(s, spec.as<WarpSpec>(), buffer.data()), kuvStatusBadCoefficients) << s;
      EXPECT_TRUE(spec.untouched());
    }
  // Only the upper left of this one is singular.
  Settings s = forwards({{{1, 1, 0}, {1, 1, 1}, {0, 1, 1}}}, kuvInterpLinear, kuvBorderTransparent, true);
  // The whole determinant is 1 * (1 - 1) - 1 * (1 - 0) + 0 = -1, so the map can be inverted. A
  // Warp whose query fails keeps that status, so this one check covers the query and the Init.
  EXPECT_EQ(Warp(s).initStatus, 0);
}

TEST(WarpSpec, NoTableOutgrowsTheSizeThatWasAskedFor) {
  // The query's rectangle misses the column that a corner of the Init's smaller one touches.
  Settings s{
      {{{2, 0.02, 5}, {4, -0.02, 0}}}, kuvInterpCubic, kuvBorderReplicate | kuvBorderInMemRight, {8, 8}, {8, 1000}};
  // Warp hands the Init a guarded block of exactly the size that the query named. Should the Init
  // count more table rows than the query did, it would write past the end of that block.
  EXPECT_EQ(Warp(s).initStatus, 0);
}

TEST(WarpSpec, AReplicatedBorderNeedsAPointForEveryPixel) {
  // The vanishing line is column 50; the block held another warp before.
  Settings s = forwards(identity, kuvInterpLinear, kuvBorderReplicate, true);
  const GuardedBlock spec(2000), buffer(64);
  EXPECT_EQ(initSpec(s, spec.as<WarpSpec>(), nullptr), 0);
  // The divisor becomes 1 - 0.02 * x, which is 0 at x = 50, inside the 200 columns of the
  // destination. Backward, the map leads from destination to source, so the pixels of that column
  // have no source point.
  s.map.c[2][0] = -0.02, s.direction = kuvWarpBackward;
  EXPECT_EQ(querySizes(s).status, kuvStatusBadCoefficients);
  EXPECT_EQ(initSpec(s, spec.as<WarpSpec>(), nullptr), kuvStatusBadCoefficients);
  // The refused Init must also have spoiled the identity warp that the block held; otherwise this
  // call would draw with settings that no longer apply. One pixel of three 16-bit channels fills
  // the step of 6 bytes.
  EXPECT_EQ(callExport(s, {buffer.data(), 6, buffer.data(), 6}, {0, 0, 1, 1}, spec.as<WarpSpec>(), buffer.data()),
            kuvStatusSpecMismatch);
  s.border = kuvBorderTransparent;
  EXPECT_EQ(Warp(s).initStatus, 0);
}

// --- Orders of checks. Faults are added from the last to the first, and each must hide those after it.

struct Arguments {
  Settings s = forwards(sheared, kuvInterpCubic, kuvBorderConstant);
  bool hasCoeffs = true, hasResult = true, hasValue = true, hasBuffer = true;
};
struct Fault {
  kuvStatus status;
  void (*make)(Arguments&);
};

// For {result, border, coeffs} the rounds are coeffs alone, then border with coeffs, then the
// three together, and the newest one's status is expected. The arguments are not reset between
// rounds, so a fault must not undo one that stands after it in the list.
void expectOrder(std::vector<Fault> faults, std::function<kuvStatus(const Arguments&)> call) {
  Arguments a;
  for (size_t k = faults.size(); k-- > 0;) {
    faults[k].make(a);
    EXPECT_EQ(call(a), faults[k].status) << "fault " << k;
  }
}

const Fault border = {kuvStatusBadBorder, [](Arguments& a) { a.s.border |= 0x100; }};
const Fault borderKind = {kuvStatusBadBorder, [](Arguments& a) { a.s.border = 0x70; }};
const Fault result = {kuvStatusNullPointer, [](Arguments& a) { a.hasResult = false; }};
const Fault coeffs = {kuvStatusNullPointer, [](Arguments& a) { a.hasCoeffs = false; }};
const Fault emptySize = {kuvStatusBadSize, [](Arguments& a) { a.s.dst.height = 0; }};
const Fault hugeSize = {kuvStatusSizeTooLarge, [](Arguments& a) { a.s.dst.width = 1 << 25; }};
// Row 80 is the first one below a source of 80 rows, so nothing of this region lies inside.
const Fault region = {kuvStatusDegenerateRect, [](Arguments& a) { a.s.region = {0, 80, 5, 5}; }};
const Fault type = {kuvStatusBadDataType, [](Arguments& a) { a.s.type = 3; }};
// 64f is a valid type for affine warps but not for perspective ones, so this fault belongs in the
// perspective orders and `type` in the affine ones.
const Fault doubles = {kuvStatusBadDataType, [](Arguments& a) { a.s.type = kuvDataType64f; }};
const Fault interpolation = {kuvStatusBadInterpolation,
                             [](Arguments& a) { a.s.interpolation = kuvInterpCubicLagrange; }};
const Fault direction = {kuvStatusBadDirection, [](Arguments& a) { a.s.direction = 2; }};
const Fault singular = {kuvStatusBadCoefficients, [](Arguments& a) { a.s.map.c[0][0] = 0; }};
const Fault value = {kuvStatusNullPointer, [](Arguments& a) { a.hasValue = false; }};
const Fault channels = {kuvStatusBadChannelCount, [](Arguments& a) { a.s.channels = 2; }};
const Fault smooth = {kuvStatusBadMode, [](Arguments& a) { a.s.smooth = 1; }};
const Fault buffer = {kuvStatusNullPointer, [](Arguments& a) { a.hasBuffer = false; }};
const Fault oneColumn = {kuvStatusBadSize, [](Arguments& a) { a.s.src.width = 1; }};

TEST(WarpSpec, QueriesCheckInOrder) {
  int32_t bytes;
  expectOrder({result, border, coeffs, emptySize, hugeSize, type, interpolation, direction, singular, oneColumn},
              [&](const Arguments& a) {
    return kuviWarpAffineGetSize(a.s.src, a.s.dst, a.s.type, a.hasCoeffs ? a.s.map.c : nullptr, a.s.interpolation,
                                 a.s.direction, a.s.border, &bytes, a.hasResult ? &bytes : nullptr);
  });
  expectOrder({borderKind, result, emptySize, region, doubles, interpolation, direction, oneColumn, singular},
              [&](const Arguments& a) {
    return kuviWarpPerspectiveGetSize(a.s.src, a.s.region, a.s.dst, a.s.type, a.s.map.c, a.s.interpolation,
                                      a.s.direction, a.s.border, a.hasResult ? &bytes : nullptr, &bytes);
  });

  // 80 rows stretched by 1e8 cover the whole height. A table of INT32_MAX rows would take 16 + 8 *
  // 2147483647 = 17179869192 bytes, more than the int32_t result can hold.
  Settings tall = forwards({{{1, 0, 0}, {0, 1e8, 0}, {0, 0, 1}}}, kuvInterpNearest, kuvBorderTransparent, true);
  tall.dst.height = INT32_MAX;
  EXPECT_EQ(querySizes(tall), (Sizes{kuvStatusBadSize, -1, -1}));
}

TEST(WarpSpec, InitsCheckInOrder) {
  const GuardedBlock spec(400);
  // The affine and perspective Inits differ in their leading arguments, so those come as a pack
  // and are placed first in the call. The block doubles as the Init buffer, since a call with a
  // fault must write to neither.
  const auto inits = [&](auto init, const Arguments& a, auto... images) {
    return init(images..., a.s.type, a.hasCoeffs ? a.s.map.c : nullptr, a.s.direction, a.s.channels, 0, 0.5, a.s.border,
                a.hasValue ? a.s.value : nullptr, a.s.smooth, a.hasResult ? spec.as<WarpSpec>() : nullptr,
                a.hasBuffer ? spec.data() : nullptr);
  };
  expectOrder({borderKind, result, emptySize, type, direction, singular, value, channels, smooth, buffer, oneColumn,
               hugeSize},
              [&](const Arguments& a) { return inits(kuviWarpAffineCubicInit, a, a.s.src, a.s.dst); });
  // The perspective Init gets to the matrix after everything else, the affine one right after the
  // direction.
  expectOrder({border, coeffs, emptySize, region, doubles, direction, value, channels, smooth, buffer, oneColumn,
               singular},
              [&](const Arguments& a) { return inits(kuviWarpPerspectiveCubicInit, a, a.s.src, a.s.region, a.s.dst); });
  EXPECT_TRUE(spec.untouched());
}

TEST(WarpSpec, BufferSizes) {
  const Warp plain(forwards(sheared, kuvInterpCubic, 1)), linear(forwards(twice, kuvInterpLinear, 1));
  const Warp cubic(forwards(twice, kuvInterpCubic, 1)), perspective(forwards(twice, kuvInterpLinear, 1, true));
  // Tiles are measured after the cut to 200 by 100: 201 columns count as 200 and give 128 * 200 +
  // 128 = 25728, just as 100 columns give 12928. A width of 0 asks for 0 bytes, but a negative
  // height is refused even beside it.
  const struct {
    const Warp& warp;
    kuviSize tile;
    kuvStatus status;
    int32_t bytes;
  } cases[] = {{plain, {100, 50}, 0, 128},
               {linear, {100, 50}, 0, 3200},
               {cubic, {100, 101}, kuvStatusTileTrimmed, 416 + 416 + 4 * 1216 + 128},
               {cubic, {1 << 26, 1}, kuvStatusSizeTooLarge, -1},
               {perspective, {100, 10}, 0, 12928},
               {perspective, {5, 1}, 0, 1152},
               {perspective, {201, 1}, kuvStatusTileTrimmed, 25728},
               {plain, {0, 5}, kuvStatusNothingToDo, 0},
               {plain, {0, -1}, kuvStatusBadSize, -1}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    int32_t bytes = -1;
    EXPECT_EQ(kuviWarpGetBufferSize(c.warp.spec(), c.tile, &bytes), c.status);
    EXPECT_EQ(bytes, c.bytes);
  }

  Settings s = linear.s;
  s.wide = true;
  const Warp wide(s);
  int32_t bytes;
  int64_t wideBytes;
  // A wide specification is refused before the negative size is looked at. The _L query in turn
  // refuses a narrow affine one but takes a perspective one, which has no wide form of its own.
  EXPECT_EQ(kuviWarpGetBufferSize(wide.spec(), {-1, 1}, &bytes), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviWarpGetBufferSize(wide.spec(), {1, 1}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviWarpGetBufferSize_L(nullptr, {1, 1}, &wideBytes), kuvStatusNullPointer);
  EXPECT_EQ(kuviWarpGetBufferSize_L(linear.spec(), {1, 1}, &wideBytes), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviWarpGetBufferSize_L(perspective.spec(), {1, 1}, &wideBytes), 0);
  EXPECT_EQ(kuviWarpGetBufferSize_L(wide.spec(), {INT64_MAX, 1}, &wideBytes), kuvStatusSizeTooLarge);
}

TEST(WarpCall, ChecksInOrder) {
  const Settings s = forwards(sheared, kuvInterpLinear, kuvBorderConstant);
  Settings other = s, wide = s, perspective = s;
  other.channels = 4, wide.wide = true, perspective.perspective = true;
  const Warp right(s), wrong(other), wrongWidth(wide), projective(perspective);
  const TestImage<uint16_t> src(100, 80, 3), dst(2, 2, 3);
  const struct {
    const WarpSpec* spec;
    bool hasBuffer;
    // 7 is odd and the pixels are 16-bit, so the second row would start at an odd address. 0 gets
    // past that check, and x = -1 is then what the call reports.
    int step;
    kuviRect tile;
    // The two exports differ in their order: the affine one refuses a wide specification before it
    // misses the buffer, the perspective one after. They also disagree about a height of -1 beside
    // a wrong specification.
    kuvStatus affine, perspective;
  } cases[] = {
      {wrongWidth.spec(), false, 7, {-1, 0, 0, 0}, kuvStatusSpecMismatch, kuvStatusNullPointer},
      {wrongWidth.spec(), true, 12, {0, 0, 2, 2}, kuvStatusSpecMismatch, kuvStatusSpecMismatch},
      {nullptr, true, 7, {-1, 0, 0, 0}, kuvStatusNullPointer, kuvStatusNullPointer},
      {wrong.spec(), false, 7, {-1, 0, 0, 0}, kuvStatusNullPointer, kuvStatusNullPointer},
      {wrong.spec(), true, 7, {-1, 0, 5, 0}, kuvStatusNothingToDo, kuvStatusNothingToDo},
      {wrong.spec(), true, 7, {-1, 0, 0, -1}, kuvStatusSpecMismatch, kuvStatusBadSize},
      {wrong.spec(), true, 7, {-1, 0, 2, 2}, kuvStatusSpecMismatch, kuvStatusSpecMismatch},
      {right.spec(), true, 7, {-1, 0, -1, 0}, kuvStatusBadSize, kuvStatusBadSize},
      {right.spec(), true, 7, {-1, 0, 2, 2}, kuvStatusBadStep, kuvStatusBadStep},
      {right.spec(), true, 0, {-1, 0, 2, 2}, kuvStatusOutOfRange, kuvStatusOutOfRange},
      {projective.spec(), true, 12, {0, 100, 2, 2}, kuvStatusSpecMismatch, kuvStatusOutOfRange},
  };
  uint8_t work[128];
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    const Images images{src.data(), src.step(), dst.data(), c.step};
    EXPECT_EQ(callExport(s, images, c.tile, c.spec, c.hasBuffer ? work : nullptr), c.affine);
    EXPECT_EQ(callExport(perspective, images, c.tile, c.spec, c.hasBuffer ? work : nullptr), c.perspective);
  }
  EXPECT_TRUE(dst.unchanged());
}

TEST(WarpCall, ATileIsCutToTheDestinationAndAffineOnesPassThroughPerspectiveCalls) {
  Settings s = forwards(twice, kuvInterpLinear, kuvBorderReplicate);
  const Warp warp(s);
  const TestImage<uint16_t> src(100, 80, 3), want(3, 2, 3);
  // From 197, 98 there are just 3 columns and 2 rows left of 200 by 100, so this tile needs no cut
  // and serves as the expected picture.
  EXPECT_EQ(warp.draw(src, want, 197, 98), 0);
  for (bool perspective : {false, true}) {
    s.perspective = perspective;
    SCOPED_TRACE(s);
    const TestImage<uint16_t> dst(3, 2, 3, 0, 7);
    const GuardedBlock work(400);
    // The same specification, filled by the affine Init, goes through both exports. 197 +
    // INT32_MAX does not fit in 32 bits, so a tile's end computed as an int would overflow here.
    EXPECT_EQ(callExport(s, {src.data(), src.step(), dst.data(), dst.step()}, {197, 98, INT32_MAX, 9}, warp.spec(),
                         work.data()),
              kuvStatusTileTrimmed);
    EXPECT_TRUE(dst.holds([&](int k, int y) { return want.get(k, y); }));
  }
}

}  // namespace
