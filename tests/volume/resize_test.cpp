// The resize against a plain computation of each voxel; its queries; its statuses.
#include <xmmintrin.h>

#include "volume/calls.h"

namespace {

// One destination position of one axis.
struct Position {
  // side is the length of the whole source along this axis. index is the floor of u and may lie
  // outside the side, for instance -1 left of the first centre, so voxels are fetched through tap.
  int side, nearestIndex, index;
  double u, fraction;

  // Destination centre i + 0.5 is mapped back by (i + 0.5 - shift) / factor. The expression
  // multiplies by 1 / factor and adds a separate offset, because a different grouping can round
  // differently and the expected values depend on the last bit.
  Position(int i, int sourceSide, double factor, double shift) : side(sourceSide) {
    // The 1e-10 makes a centre that falls exactly on the border of two voxels take the lower one.
    // With factor 1 / 2 and i = 1 the position 3 becomes 2.9999999999, hence index 2.
    nearestIndex = std::clamp(int((i + 0.5) * (1 / factor) + (-shift / factor - 1e-10)), 0, side - 1);
    // u counts from voxel centres, hence the 0.5 less than above. With factor 2, position 0 gives
    // 0.25 - 0.5 = -0.25, so index is -1 and fraction 0.75.
    u = (i + 0.5) * (1 / factor) + (-shift / factor - 0.5);
    index = int(std::floor(u));
    fraction = u - index;
  }
  // Clamping repeats the edge voxel for taps outside the source.
  int tap(int distance) const { return std::clamp(index + distance, 0, side - 1); }
  // True when no tap needs clamping. Linear reads index and index + 1, the other codes index - 1
  // to index + 2. With a side of 5 a cubic u must lie in [1, 3), which puts the taps at 0 to 3 or
  // 1 to 4.
  bool inner(int code) const { return code == linear ? u >= 0 && u < side - 1 : u >= 1 && u < side - 2; }
  // Tap k lies at index + k - 1. A fraction of 0.25 gives the distances 1.25, 0.25, 0.75 and 1.75.
  // The fraction is narrowed to float before the subtraction, which decides the last bits.
  float weight(int code, int k) const { return kernel(code, std::abs((-1 - float(fraction)) + k)); }

  // Fixed-point blend with weights of 14 bits that add up to 16384. It shifts out `dropped` bits
  // after adding half of the last place kept; equal a and b come back unchanged when 14 bits are
  // dropped.
  int blend(int a, int b, int dropped) const {
    // The small addend lifts products that fall just short of an integer. A fraction of 1 - 1e-13
    // gives 16384 rather than 16383, so b is taken whole.
    const int w = int(fraction * 16384 + 0.0000001);
    return (a * (16384 - w) + b * w + (1 << (dropped - 1))) >> dropped;
  }
  // This form and byShares agree in exact arithmetic but not in float rounding, so they can't be
  // swapped. Here equal a and b give exactly a.
  float byDifference(float a, float b) const { return a + (b - a) * float(fraction); }
  float byShares(float a, float b) const { return (1 - float(fraction)) * a + float(fraction) * b; }

  // One by one, after the weights of equal taps have been added.
  template <class Value>
  float merged(int code, Value value) const {
    // Negative zero is the neutral start of a float sum: adding -0 to it keeps -0, where a start
    // of +0 would turn the result into +0.
    float total = -0.f, weights = -0.f;
    for (int k = 0; k < 4; ++k) {
      weights += weight(code, k);
      // While the next tap is the same voxel, its weight is still to be gathered. For index -1 on
      // a side of 5 the taps are 0, 0, 0, 1: three weights go to voxel 0 in one product, the last
      // to voxel 1.
      if (k < 3 && tap(k) == tap(k - 1)) continue;
      total += weights * value(tap(k - 1));
      weights = -0.f;
    }
    return total;
  }
  // Forms the four products without merging equal taps and leaves the order of addition to sum.
  // The order is part of the expectation, since float addition is not associative.
  template <class Value>
  float weighed(int code, Order order, Value value) const {
    return sum(order, [&](int k) { return weight(code, k) * value(tap(k - 1)); });
  }
};

// Linear result for bytes in integers. Positions inner in both x and y carry extra bits from axis
// to axis; the rest, the frame, are rounded to whole bytes after each axis.
uint8_t linearBytes(const TestVolume<uint8_t>& src, Position x, Position y, Position z) {
  const auto across = [&](int row, int plane, int dropped) {
    return x.blend(src.get(x.tap(0), row, plane), src.get(x.tap(1), row, plane), dropped);
  };
  // across keeps 14 - 8 = 6 fractional bits. Dropping 14 after y leaves 6 for the z blend, which
  // drops 20 = 6 + 14. Without a z blend the y step drops those 20 itself.
  const auto inside = [&](int plane, int dropped) {
    return y.blend(across(y.tap(0), plane, 8), across(y.tap(1), plane, 8), dropped);
  };
  const auto frame = [&](int plane) { return y.blend(across(y.tap(0), plane, 14), across(y.tap(1), plane, 14), 14); };
  // Frame positions go through the z blend even where z is not inner. Both z taps are then the
  // same plane, and blending equal bytes returns them.
  if (!x.inner(linear) || !y.inner(linear)) return z.blend(frame(z.tap(0)), frame(z.tap(1)), 14);
  return z.inner(linear) ? z.blend(inside(z.tap(0), 14), inside(z.tap(1), 14), 20) : inside(z.tap(0), 20);
}

// Linear result for the wider types, computed in float. Which blend formula applies and how the
// result is rounded depend on whether x and y are both inner.
template <class T>
T linearFloats(const TestVolume<T>& src, Position x, Position y, Position z) {
  const bool inside = x.inner(linear) && y.inner(linear);
  // Shares are used in the plane only for frame positions that also blend two planes. All others
  // use the difference form.
  const auto blend = inside || !z.inner(linear) ? &Position::byDifference : &Position::byShares;
  const auto inPlane = [&](int plane) {
    const auto s = [&](int i, int j) -> float { return src.get(x.tap(i), y.tap(j), plane); };
    // Outside the inner range both taps of an axis clamp to one voxel, so a single row, or below a
    // single column, is enough.
    if (!y.inner(linear)) return (x.*blend)(s(0, 0), s(1, 0));
    if (!x.inner(linear)) return (y.*blend)(s(0, 0), s(0, 1));
    return y.byDifference(x.byDifference(s(0, 0), s(1, 0)), x.byDifference(s(0, 1), s(1, 1)));
  };
  const float v = z.inner(linear) ? z.byShares(inPlane(z.tap(0)), inPlane(z.tap(1))) : inPlane(z.tap(0));
  return inside ? roundedAway<T>(v) : roundedAway<T, double>(v);
}

// Result of the four-tap codes, nested as x within y within z. The orders of addition and the
// merging of clamped taps vary with the position, and each choice can change the last bit.
template <class T>
T cubic(const TestVolume<T>& src, int code, Position x, Position y, Position z, bool amongLastColumns) {
  const bool inside = x.inner(code) && y.inner(code);
  const Order order = inside ? Order::pairs : Order::oneByOne;
  const float v = z.weighed(code, order, [&](int plane) {
    const auto across = [&](int row) {
      const auto voxel = [&](int column) -> float { return src.get(column, row, plane); };
      // Reached with y inner and x not, the one case where clamped columns are merged. If y is not
      // inner either, the four products in x stay separate.
      if (y.inner(code) && !inside) return x.merged(code, voxel);
      return x.weighed(code, inside && amongLastColumns ? Order::alternating : order, voxel);
    };
    // Rows are merged only near the low edge. Near the high edge, where u >= side - 2, equal rows
    // are added one by one.
    return y.u < 1 ? y.merged(code, across) : y.weighed(code, order, across);
  });
  return inside ? roundedAway<T>(v) : roundedAway<T, double>(v);
}

// `written` is the part of dstVoi that the call must fill. Voxels outside it have to keep their
// contents.
struct Case {
  VolumeSize size;
  VolumeRegion srcVoi;
  Triple factor, shift;
  VolumeRegion dstVoi, written;
};

// The source region is a mere unit cube because the expected sizes in BufferSizes depend only on
// the destination region and the code. If the query fails, the test is marked failed and -1 may
// come back.
int bufferBytes(VolumeRegion dstVoi, int code) {
  int32_t bytes = -1;
  EXPECT_EQ(kuvrResizeGetBufSize({0, 0, 0, 1, 1, 1}, dstVoi, 1, code, &bytes), kuvStatusOk);
  return bytes;
}

// Runs one resize and compares the whole destination volume, including voxels outside `written`,
// with the functions above.
template <class T>
void expectPlainResult(const Case& c, int code, Layout layout, int seed) {
  SCOPED_TRACE(testing::Message() << c.size << ", code " << code << ", type " << typeOf<T> << ", " << layout);
  const VolumeRegion& voi = c.dstVoi;
  TestVolume<T> src(c.size, 3 * sizeof(T), seed);
  const VolumeSize dstSize = {voi.x + voi.width, voi.y + voi.height, voi.z + voi.depth};
  // `before` is built with the same arguments as dst and so holds what an unwritten voxel must
  // still contain.
  const TestVolume<T> dst(dstSize, sizeof(T), seed + 1), before(dstSize, sizeof(T), seed + 1);
  View<T> from = src, to = dst;
  // The surplus is less than one voxel: nothing for uint8_t, one byte for the 16-bit types, three
  // for float.
  for (int* step : {&from.step, &from.planeStep, &to.step, &to.planeStep}) *step += sizeof(T) - 1;  // dropped again
  // Destination planes ahead of the written ones are null, so with the listed layout the call has
  // to get by without them.
  std::fill_n(to.planes.begin(), c.written.z, nullptr);
  const GuardedBlock buffer(bufferBytes(voi, code));
  ASSERT_EQ(resize(layout, from, c.srcVoi, to, voi, c.factor, c.shift, code, buffer.data()), kuvStatusOk);

  // Positions use the sides of the whole source and not of srcVoi, since taps may read voxels
  // beyond the region.
  const auto column = [&](int i) { return Position(i, c.size.width, c.factor[0], c.shift[0]); };
  // Gathered in advance because the order of addition in a row depends on how many inner columns
  // are written.
  std::vector<int> innerColumns;
  for (int i = c.written.x; i < c.written.x + c.written.width; ++i)
    if (column(i).inner(code)) innerColumns.push_back(i);
  ASSERT_TRUE(dst.holds([&](int i, int j, int k) -> T {
    if (!inRegion(c.written, i, j, k)) return before.get(i, j, k);
    const Position x = column(i), y(j, c.size.height, c.factor[1], c.shift[1]),
                   z(k, c.size.depth, c.factor[2], c.shift[2]);
    if (code == nearest) return src.get(x.nearestIndex, y.nearestIndex, z.nearestIndex);
    // The last size % 4 inner columns add in another order. With 10 inner columns these are the
    // last two. back() is reached only when x is inner, so the list has at least that column.
    if (code != linear)
      return cubic(src, code, x, y, z, x.inner(code) && i > innerColumns.back() - int(innerColumns.size() % 4));
    if constexpr (sizeof(T) == 1) return linearBytes(src, x, y, z);
    else return linearFloats(src, x, y, z);
  }));
}

TEST(VolumeResize, EqualsThePlainComputation) {
  constexpr VolumeRegion all = {0, 0, 0, INT32_MAX, INT32_MAX, INT32_MAX};
  // A case whose destination is filled completely. `result` counts the voxel centres within the
  // scaled source: 17 * 1.3 = 22.1 covers the centres 0.5 to 21.5, which makes 22.
  const auto filling = [&](VolumeSize size, Triple factor, VolumeSize result, Triple shift = {}) {
    return Case{size, all, factor, shift, whole(result), whole(result)};
  };
  // In the first case with regions, z runs from 2 * 1 + 0.5 = 2.5 to 5.5. Both ends are voxel
  // centres and both count, so planes 2 to 5 are written.
  const Case cases[] = {
      filling({12, 5, 4}, {2, 2, 2}, {24, 10, 8}),
      filling({9, 4, 3}, {1, 1, 1}, {9, 4, 3}),
      filling({17, 7, 6}, {1.3, 1.7, 1.4}, {22, 12, 8}),
      filling({50, 21, 23}, {0.37, 0.3, 0.19}, {19, 6, 4}),
      filling({20, 12, 13}, {0.75, 0.6, 0.45}, {15, 7, 6}),
      // Frames that are most of the plane, and sides too short for an inner rectangle.
      filling({4, 4, 2}, {13, 11, 1.5}, {52, 44, 3}),
      filling({3, 3, 3}, {2.4, 1.1, 5}, {7, 3, 15}),
      filling({1, 6, 5}, {9, 1.5, 1.2}, {9, 9, 6}),
      filling({2, 5, 1}, {5.5, 1.4, 4}, {11, 7, 4}),
      filling({8, 1, 2}, {1.6, 5, 3}, {13, 5, 6}),
      filling({8, 2, 4}, {1.6, 3.5, 1}, {13, 7, 4}),
      // The nearest index reaches the side itself; a weight of bytes reaches 16384.
      filling({5, 5, 5}, {0.1, 0.1, 0.1}, {1, 1, 1}, {-5e-11, -5e-11, -5e-11}),
      filling({12, 4, 4}, {1, 1, 1}, {12, 4, 4}, {1e-13, 1e-13, 1e-13}),
      // Regions: taps reach beyond the source's, and centres on the faces of its image are written.
      {{16, 9, 8}, {3, 2, 2, 9, 4, 3}, {1.5, 2, 1}, {-2, 0.25, 0.5}, {0, 0, 0, 20, 14, 8}, {2, 4, 2, 14, 8, 4}},
      {{10, 8, 7}, {6, 1, 0, 99, 99, 99}, {3.1, 1.2, 2}, {-9, 0, -3}, {11, 3, 1, 6, 9, 4}, {11, 3, 1, 6, 7, 4}}};
  int seed = 0;
  for (const Case& c : cases) {
    for (int code : allCodes) {
      for (Layout layout : {stacked, listed}) {
        ++seed;
        expectPlainResult<uint8_t>(c, code, layout, seed);
        expectPlainResult<uint16_t>(c, code, layout, seed);
        expectPlainResult<int16_t>(c, code, layout, seed);
        expectPlainResult<float>(c, code, layout, seed);
      }
    }
  }
}

// Resizes once plainly and once through views with rows and planes reversed on both sides. The
// mirrored source read in reverse equals src, so the two results must be mirror images.
TEST(VolumeResize, TakesNegativeSteps) {
  const TestVolume<uint16_t> src({9, 6, 5}, 2), expected({18, 9, 10}, 2), dst({18, 9, 10}, 2);
  TestVolume<uint16_t> mirrored(src.size, 2);
  mirrored.fill([&](int x, int y, int z) { return src.get(x, 5 - y, 4 - z); });
  for (int code : {nearest, linear, catmullRom}) {
    const GuardedBlock buffer(bufferBytes(whole(dst.size), code));
    const auto run = [&](View<uint16_t> from, View<uint16_t> to) {
      return resize(stacked, from, whole(src.size), to, whole(dst.size), {2, 1.5, 2}, {}, code, buffer.data());
    };
    ASSERT_EQ(run(src, expected), kuvStatusOk);
    ASSERT_EQ(run(View<uint16_t>::reversed(mirrored), View<uint16_t>::reversed(dst)), kuvStatusOk);
    EXPECT_TRUE(dst.holds([&](int x, int y, int z) { return expected.get(x, 8 - y, 9 - z); })) << code;
  }
}

// Planes that no tap needs are null in the list. Each result plane must equal source plane 9 * z +
// 4.
TEST(VolumeResize, ReadsOnlyThePlanesUnderItsTaps) {
  const TestVolume<uint8_t> src({6, 6, 27}), dst({6, 6, 3});
  for (int code : {nearest, linear, catmullRom}) {
    View<uint8_t> from = src;
    // In z, u is (z + 0.5) * 9 - 0.5 + 9e-9, just above 9 * z + 4. The negative shift keeps
    // rounding from dropping the floor to 9 * z + 3, which would move the taps to planes that are
    // null here.
    const int firstTap = code == catmullRom ? 3 : 4, lastTap = code == nearest ? 4 : code == linear ? 5 : 6;
    for (int z = 0; z < 27; ++z)
      if (z % 9 < firstTap || z % 9 > lastTap) from.planes[z] = nullptr;
    const GuardedBlock buffer(bufferBytes(whole(dst.size), code));
    ASSERT_EQ(resize<uint8_t>(listed, from, whole(src.size), dst, whole(dst.size), {1, 1, 1 / 9.}, {0, 0, -1e-9}, code,
                              buffer.data()),
              kuvStatusOk);
    EXPECT_TRUE(dst.holds([&](int x, int y, int z) { return src.get(x, y, 9 * z + 4); })) << code;
  }
}

TEST(VolumeResize, ExtremeScalesStayInTheSource) {
  TestVolume<uint8_t> src({5, 4, 4});
  src.fill([](int, int, int) { return 77; });
  // The reciprocal of 1e-320 overflows to infinity. With 1e-14 the source shrinks to a point 1e-11
  // beside the centre 0.5, so the position lies about 1000 voxels outside and must be clamped. A
  // source of 77 throughout gives 77 for any clamped taps.
  for (auto [factor, shift] : {std::pair{1e-320, 0.5}, {1e-14, 0.5 + 1e-11}, {1e-14, 0.5 - 1e-11}, {1e308, -1e308}}) {
    for (int code : {nearest, linear, catmullRom}) {
      const TestVolume<uint8_t> dst({1, 1, 1});
      const GuardedBlock buffer(bufferBytes(whole(dst.size), code));
      ASSERT_EQ(resize<uint8_t>(stacked, src, whole(src.size), dst, whole(dst.size), {factor, factor, factor},
                                {shift, shift, shift}, code, buffer.data()),
                kuvStatusOk);
      EXPECT_EQ(dst.get(0, 0, 0), 77);
    }
  }
}

TEST(VolumeResize, OnlyCubicFlushesTinyResults) {
  TestVolume<float> src({6, 6, 6}, 4), dst({6, 6, 6}, 4);
  // 2^-140 lies below the smallest normal float, 2^-126.
  src.fill([](int, int, int) { return 0x1p-140f; });
  for (int code : {linear, catmullRom}) {
    const GuardedBlock buffer(bufferBytes(whole(dst.size), code));
    // Bit 0x10 is the underflow flag of MXCSR. It is cleared first so that the comparison shows
    // whether the call leaves it raised.
    const unsigned before = _mm_getcsr() & ~0x10u;
    _mm_setcsr(before);
    resize<float>(stacked, src, whole(src.size), dst, whole(dst.size), {1, 1, 1}, {}, code, buffer.data());
    // The mask leaves out the other exception flags. Flush-to-zero, denormals-are-zero, the
    // rounding mode and the exception masks must be as before the call, also after the cubic code.
    EXPECT_EQ(_mm_getcsr() & 0xFFD0, before & 0xFFD0);
    EXPECT_TRUE(dst.holds([&](int, int, int) { return code == linear ? 0x1p-140f : 0; }));
  }
}

// Between planes of 2 and 3, the fraction 0.5 - 2^-22 gives the float before 2.5.
TEST(VolumeResize, TheFrameAddsItsHalfInDoubles) {
  TestVolume<int16_t> src({7, 3, 2}, 2), dst({7, 3, 1}, 2);
  const GuardedBlock buffer(bufferBytes(whole(dst.size), linear));
  for (int sign : {1, -1}) {
    src.fill([&](int, int, int z) { return sign * (2 + z); });
    resize<int16_t>(stacked, src, whole(src.size), dst, whole(dst.size), {1, 1, 1}, {0, 0, 0x1p-22 - 0.5}, linear,
                    buffer.data());
    // Column 6 has u = 6 and row 2 has u = 2, each equal to side - 1 and thus not inner. They form
    // the frame and give 2, the other voxels 3.
    EXPECT_TRUE(dst.holds([&](int x, int y, int) { return sign * (x < 6 && y < 2 ? 3 : 2); }));
  }
}

// Pins the exact sizes. For w = h = d = 1, nearest needs 4 * 48 + 64 = 256 bytes, linear 1024 +
// 512 + 512 + 512 = 2560; the masks round down, as 572 & ~255 = 512.
TEST(VolumeResize, BufferSizes) {
  const auto up = [](int n, int multiple) { return (n + multiple - 1) / multiple * multiple; };
  for (int w : {1, 15, 16, 17, 32, 33, 64, 65, 1000}) {
    for (auto [h, d] : {std::pair{1, 1}, {7, 16}, {16, 17}, {17, 65}, {200, 3}}) {
      const int indices = 4 * (up(w, 16) + up(h, 16) + up(d, 16)) + 64;
      const int tables = indices + 4 * (up(w, 64) + up(h, 64) + up(d, 64));
      // The origin does not enter the expected sizes.
      const VolumeRegion voi = {3, 4, 5, w, h, d};
      EXPECT_EQ(bufferBytes(voi, nearest), indices);
      EXPECT_EQ(bufferBytes(voi, linear),
                tables + 8 * h * up(w, 64) + 4 * up(2 * w + 64, 64) + ((32 * (w + h) + 508) & ~255));
      EXPECT_EQ(bufferBytes(voi, bSpline), tables + 16 * h * up(w, 64) + 2 * ((16 * w + 1020) & ~255) +
                                               4 * ((4 * h + 255) & ~63) + ((16 * d + 1020) & ~255) +
                                               ((512 * (w + h) + 1020) & ~255));
    }
  }
  // Several arguments are wrong at once, so the status shows which check comes first: pointer,
  // regions, channels, then interpolation.
  constexpr VolumeRegion good = {0, 0, 0, 1, 1, 1}, bad = {0, 0, -1, 1, 1, 1};
  int32_t bytes = -1;
  EXPECT_EQ(kuvrResizeGetBufSize(bad, good, 3, 3, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuvrResizeGetBufSize(bad, good, 3, 3, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuvrResizeGetBufSize(good, bad, 3, 3, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuvrResizeGetBufSize(good, good, 3, 3, &bytes), kuvStatusBadChannelCount);
  EXPECT_EQ(kuvrResizeGetBufSize(good, good, 1, 3, &bytes), kuvStatusBadInterpolation);
  // The term 8 * h * w alone is 2^31 here, one more than int32_t holds.
  EXPECT_EQ(kuvrResizeGetBufSize(good, {0, 0, 0, 16384, 16384, 1}, 1, linear, &bytes), kuvStatusSizeTooLarge);
  EXPECT_EQ(kuvrResizeGetBufSize(good, {0, 0, 0, INT32_MAX, INT32_MAX, 1}, 1, lagrange, &bytes), kuvStatusSizeTooLarge);
  // None of the failed queries has written its output.
  EXPECT_EQ(bytes, -1);
}

TEST(VolumeResize, Cuboids) {
  const struct {
    int first, count;
    double factor, shift;
    // Failing cases keep the defaults of -1, which is what the cuboid holds before the call. So a
    // failure must leave it untouched.
    int code, status, start = -1, size = -1;
  } cases[] = {{0, 10, 2, 0, nearest, kuvStatusOk, 0, 20},
               {0, 5, 1, 2.5, linear, kuvStatusOk, 2, 6},
               {0, 5, 0.9999999, 2.50000001, b05c03, kuvStatusOk, 3, 4},
               {2, 8, 1, -5, lagrange, kuvStatusOk, 0, 5},
               {INT32_MAX, INT32_MAX, 0.25, 0, linear, kuvStatusOk, 1 << 29, 1 << 29},
               {0, INT32_MAX, 1, 0, linear, kuvStatusOk, 0, INT32_MAX},
               {1, INT32_MAX, 1, 0, linear, kuvStatusSizeTooLarge},
               {0, 5, 1, 1e300, linear, kuvStatusSizeTooLarge},
               {0, 5, 1, -1e300, linear, kuvStatusNothingToDo},
               {0, 4, 0.1, 0, linear, kuvStatusNothingToDo},
               {0, 4, 0.1, 0, 8, kuvStatusBadInterpolation},
               {0, 4, 0, 0, 8, kuvStatusBadFactor},
               {0, 4, infinite, 0, 8, kuvStatusBadFactor},
               {0, 4, 1, notANumber, 8, kuvStatusBadFactor},
               {-1, 4, 0, 0, 8, kuvStatusBadSize},
               {0, 0, 0, 0, 8, kuvStatusBadSize}};
  for (const auto& c : cases) {
    // Each case is tried on every axis while the other two keep a unit region, factor 1 and shift
    // 0.
    for (int axis = 0; axis < 3; ++axis) {
      int32_t voi[6] = {0, 0, 0, 1, 1, 1};
      Triple f = {1, 1, 1}, s = {};
      std::tie(voi[axis], voi[axis + 3], f[axis], s[axis]) = std::tuple(c.first, c.count, c.factor, c.shift);
      VolumeRegion r = {-1, -1, -1, -1, -1, -1};
      EXPECT_EQ(kuvrGetResizeCuboid({voi[0], voi[1], voi[2], voi[3], voi[4], voi[5]}, &r, f[0], f[1], f[2], s[0], s[1],
                                    s[2], c.code),
                c.status);
      const std::pair<int, int> axes[] = {{r.x, r.width}, {r.y, r.height}, {r.z, r.depth}};
      // A region of 5 shifted by 2.5 spans 2.5 to 7.5; both ends are centres, giving start 2 and
      // size 6. An image reaching below 0 is cut there: 2 to 10 shifted by -5 leaves 0 to 5.
      EXPECT_EQ(axes[axis], std::pair(c.start, c.size)) << &c - cases;
    }
  }
  EXPECT_EQ(kuvrGetResizeCuboid({}, nullptr, 0, 0, 0, 0, 0, 0, 0), kuvStatusNullPointer);
}

// Wrong arguments are mended in the order of the checks.
TEST(VolumeResize, Statuses) {
  const TestVolume<int16_t> source({4, 4, 4}), target({4, 4, 4});
  const GuardedBlock block(bufferBytes(whole(target.size), linear));
  for (Layout layout : {stacked, listed}) {
    SCOPED_TRACE(layout);
    View<int16_t> src = source, dst = target;
    uint8_t* buffer = nullptr;
    VolumeRegion srcVoi = {0, 0, 4, 4, 4, 4}, dstVoi = whole(target.size);
    Triple factor = {1, -1, 1}, shift = {};
    // All the faults are set up at the start, and each is removed only once its status has been
    // seen. Moving a line changes which check answers.
    int code = linear | kuvInterpSmoothEdge;
    const auto status = [&] { return resize(layout, src, srcVoi, dst, dstVoi, factor, shift, code, buffer); };
    src.size.depth = 0;
    EXPECT_EQ(status(), kuvStatusNullPointer);
    buffer = block.data();
    // The expectations further down need the former value back after each statusWith.
    EXPECT_EQ(statusWith(src.data, nullptr, status), kuvStatusNullPointer);
    EXPECT_EQ(statusWith(dst.data, nullptr, status), kuvStatusNullPointer);
    src.size.depth = 4;
    for (int* side : {&src.size.depth, &srcVoi.width, &dstVoi.height})
      EXPECT_EQ(statusWith(*side, 0, status), kuvStatusBadSize);
    EXPECT_EQ(status(), kuvStatusBadFactor);
    factor[1] = 1;
    EXPECT_EQ(statusWith(shift[2], infinite, status), kuvStatusBadFactor);
    EXPECT_EQ(status(), kuvStatusBadInterpolation);
    code = linear;
    EXPECT_EQ(status(), kuvStatusNoVolumeIntersection);
    // The region began at 4, just behind the last plane. From 3 on it overlaps the source by one
    // plane, and only then does the shift matter.
    srcVoi.z = 3;
    for (double away : {-100., 1e300}) EXPECT_EQ(statusWith(shift[0], away, status), kuvStatusNothingToDo);
  }
  EXPECT_TRUE(target.unchanged());
}

}  // namespace
