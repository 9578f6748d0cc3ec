// The remap and the warp against a plain computation of each voxel; sources of one plane; statuses.
#include "support/rounding_scope.h"
#include "volume/calls.h"

namespace {

// --- One voxel, plainly.

// One coordinate of a point, with the first and the last index of the region.
struct Coordinate {
  double c;
  // Both are part of the region; last is already cut to the volume.
  int first, last;

  // False for a NaN, which therefore needs a check of its own after this one.
  bool beyond() const { return c < first || c > last; }
  // All four taps, from int(c) - 1 to int(c) + 2, then lie between 0 and last. The lower bound is
  // the start of the volume, not of the region, so taps may read in front of first.
  bool interior() const { return int(c) >= 1 && int(c) <= last - 2; }

  template <class Value>
  float blended(Value value) const {
    // With one voxel there is no second one to blend. Returning it as it is also keeps an infinite
    // value, which would become NaN when multiplied by 0.
    if (first == last) return value(first);
    // On the last index the pair is moved back by one and f becomes 1: with c = 3 and last = 3 it
    // is voxels 2 and 3, and nothing past the region is read.
    const int i = int(c) == last ? last - 1 : int(c);
    const float f = float(c) - i;
    return value(i) * (1 - f) + value(i + 1) * f;
  }

  template <class Value>
  float weighed(int code, Order order, Value value) const {
    // The kernel is taken from a table with 100 entries per voxel. For Lagrange the entry at
    // distance 1 is set to 0, because a rest of 1e-16 from rounding would turn a neighbour of 3e30
    // into 3e14.
    const auto entry = [&](int k) { return k == 100 && code == lagrange ? 0 : kernel(code, k / 100.); };
    const int i = int(c);
    return sum(order, [&](int tap) {
      // The distance from the tap in hundredths. For c = 2.25 the taps 1 to 4 are 125, 25, 75 and
      // 175 away. What lies between two entries is interpolated linearly.
      const float s = std::abs((tap - 1) - (float(c) - i)) * 100;
      const int k = int(s);
      const float weight = entry(k) + (s - k) * (entry(k + 1) - entry(k));
      // At index 0 only the lower side is clamped, and the taps are 0, 0, 1 and 2 even if the
      // region ends sooner; a volume with cubic interpolation has at least four voxels per side.
      // Elsewhere the lowest tap is at least 0 and only the upper side needs the clamp.
      return value(i == 0 ? std::max(tap - 1, 0) : std::min(i + tap - 1, last)) * weight;
    });
  }
};

// Goes by the shortest side of the whole volume, not of the region. A volume of 7 x 3 x 6 turns a
// cubic code into linear, and one with a single plane, row or column turns each code into nearest.
int lowered(int code, VolumeSize size) {
  const int side = std::min({size.width, size.height, size.depth});
  return side < 2 ? nearest : side < 4 ? std::min(code, linear) : code;
}

template <class T>
T sampled(const TestVolume<T>& src, VolumeRegion voi, int asked, Triple point, T own) {
  const int code = lowered(asked, src.size);
  // The region may reach past the volume and is cut here: 50 rows from row 1 of 9 end at row 8.
  const Coordinate x = {point[0], voi.x, std::min(voi.x + voi.width, src.size.width) - 1},
                   y = {point[1], voi.y, std::min(voi.y + voi.height, src.size.height) - 1},
                   z = {point[2], voi.z, std::min(voi.z + voi.depth, src.size.depth) - 1};
  // The order matters. A point outside on one axis keeps the destination's value even if another
  // coordinate is NaN. Infinite coordinates leave here too, so the sum in the next line is NaN
  // only if a coordinate is.
  if (x.beyond() || y.beyond() || z.beyond()) return own;
  // A NaN gives 0 with the cubic kernels but leaves the voxel alone with nearest and linear.
  if (std::isnan(x.c + y.c + z.c)) return code > linear ? 0 : own;
  // Rounds in the current rounding mode, by default halves to the even index.
  if (code == nearest) return src.get(std::lrint(x.c), std::lrint(y.c), std::lrint(z.c));
  if (code == linear) {
    return asResult<T>(z.blended([&](int k) {
      return y.blended([&](int j) { return x.blended([&](int i) -> float { return src.get(i, j, k); }); });
    }));
  }
  // One clamped axis is enough to change the whole computation: the order of the additions on all
  // three axes and the final rounding. Interior points add in pairs along x and y and alternating
  // along z.
  const bool interior = x.interior() && y.interior() && z.interior();
  const Order order = interior ? Order::pairs : Order::oneByOne;
  const float v = z.weighed(code, interior ? Order::alternating : order, [&](int k) {
    return y.weighed(code, order,
                     [&](int j) { return x.weighed(code, order, [&](int i) -> float { return src.get(i, j, k); }); });
  });
  return interior ? asResult<T>(v) : roundedAway<T, double>(v);
}

struct Source {
  VolumeSize size;
  // May reach past the volume; sampled cuts it.
  VolumeRegion voi;
};

// Whole and cut regions; regions one voxel thick, at both ends; volumes that lower the interpolation.
const Source sources[] = {{{11, 9, 8}, {0, 0, 0, 11, 9, 8}}, {{12, 9, 10}, {2, 1, 3, 7, 50, 5}},
                          {{4, 4, 4}, {0, 0, 0, 4, 4, 4}},   {{6, 5, 4}, {0, 0, 0, 1, 2, 1}},
                          {{6, 5, 4}, {5, 4, 3, 1, 1, 1}},   {{6, 5, 5}, {0, 0, 1, 6, 1, 4}},
                          {{7, 3, 6}, {0, 0, 0, 7, 3, 6}},   {{2, 2, 2}, {0, 0, 0, 2, 2, 2}},
                          {{1, 5, 6}, {0, 0, 0, 1, 5, 6}}};

// Calls check(T(), source, code, layout, seed).
template <class Check>
void forAllCalls(Check check) {
  // Goes up with each of the 9 * 6 * 2 * 3 = 324 calls, so each has its own data and a failure
  // repeats in the next run.
  int seed = 0;
  for (const Source& source : sources) {
    for (int code : allCodes) {
      for (Layout layout : {stacked, listed}) {
        // The type is carried by a value of it, since a lambda's template parameter is easiest to
        // give through an argument.
        const auto checkType = [&]<class T>(T zero) {
          SCOPED_TRACE(testing::Message() << "source " << &source - sources << ", code " << code << ", type "
                                          << typeOf<T> << ", " << layout);
          check(zero, source, code, layout, ++seed);
        };
        checkType(uint8_t());
        checkType(uint16_t());
        checkType(float());
      }
    }
  }
}

// --- The remap.

// Rows in turn: points inside, so that whole groups are; points anywhere; points on halves and on the faces.
void fillMap(TestVolume<float>& map, int first, int count, int side, uint64_t seed) {
  // Among them 3e9, which doesn't fit in an int, and -0.0, which equals 0 and so isn't outside a
  // region that starts there.
  const double odd[] = {notANumber, infinite, -infinite, 3e9, -0.0, notANumber};
  // The distance from the first to the last index of the region once it is cut to the volume.
  const int reach = std::min(count, side - first) - 1;
  map.fill([&](int x, int y, int z) {
    const uint64_t dice = (testValue<uint64_t>(seed * 9973 + z * 1000 + y * 200 + x) + x + y) * 0x9E3779B97F4A7C15u >>
                          20;
    const double share = dice % 1000003 / 1000003.0;
    if (y == 0) return first + share * reach;
    // One point in nine is odd; the others spread from a tenth of the reach before the region to a
    // tenth after it.
    if (y == 1) return dice % 9 == 0 ? odd[dice / 9 % 6] : first + (share * 1.2 - 0.1) * reach;
    // With a reach of 3 the product stays below 7, so the points are 0, 0.5 and so on up to 3,
    // both faces included.
    return first + int(share * (2 * reach + 1)) / 2.0;
  });
}

TEST(VolumeRemap, EqualsThePlainComputation) {
  forAllCalls([]<class T>(T, const Source& s, int code, Layout layout, int seed) {
    // Types repeat every three seeds and widths every five, so each type meets each width.
    constexpr int widths[] = {1, 7, 16, 22, 133};
    const VolumeSize size = {widths[seed % 5], 3, 2};
    // Only the source's row step loses its odd bytes.
    const TestVolume<T> src(s.size, 2 * sizeof(T), seed), dst(size, 3, seed + 1), before(size, 3, seed + 1);
    View<T> from = src;
    from.step += sizeof(T) - 1;
    TestVolume<float> x(size, 1), y(size, 1), z(size, 1);
    fillMap(x, s.voi.x, s.voi.width, s.size.width, 3 * seed);
    fillMap(y, s.voi.y, s.voi.height, s.size.height, 3 * seed + 1);
    fillMap(z, s.voi.z, s.voi.depth, s.size.depth, 3 * seed + 2);
    ASSERT_EQ(remap<T>(layout, from, s.voi, x, y, z, dst, code), kuvStatusOk);
    ASSERT_TRUE(dst.holds([&](int i, int j, int k) {
      return sampled(src, s.voi, code, {x.get(i, j, k), y.get(i, j, k), z.get(i, j, k)}, before.get(i, j, k));
    }));
  });
}

template <class T>
T remapped(const View<T>& src, VolumeRegion voi, Triple point, int code) {
  TestVolume<float> x({1, 1, 1}), y({1, 1, 1}), z({1, 1, 1});
  int axis = 0;
  // Each map has one voxel, so its function runs once per map and hands out the point's x, y and z
  // in turn.
  for (TestVolume<float>* map : {&x, &y, &z}) map->fill([&](int, int, int) { return point[axis++]; });
  const TestVolume<T> dst({1, 1, 1});
  EXPECT_EQ(remap<T>(stacked, src, voi, x, y, z, dst, code), kuvStatusOk);
  return dst.get(0, 0, 0);
}

TEST(VolumeRemap, WorkedExamples) {
  TestVolume<uint8_t> bytes({5, 5, 5});
  // At x = 1.5 both kernels weigh the two fours with 0.5625 each and the zeros outside them with
  // -0.0625, which makes 4.5.
  bytes.fill([](int x, int, int) { return x == 1 || x == 2 ? 4 : 0; });
  for (int code : {lagrange, catmullRom}) {
    // 4.5 goes to the even number inside, and up where a tap is clamped.
    EXPECT_EQ(remapped<uint8_t>(bytes, whole(bytes.size), {1.5, 2, 2}, code), 4);
    EXPECT_EQ(remapped<uint8_t>(bytes, whole(bytes.size), {1.5, 0, 2}, code), 5);
  }
  TestVolume<float> floats({5, 5, 5}, 4);
  // The point lies on the 0, and its neighbours at distance 1 are huge. Any weight but an exact 0
  // for them would show.
  floats.fill([](int x, int, int) { return x == 2 ? 0 : 3e30; });
  EXPECT_EQ(remapped<float>(floats, whole(floats.size), {2, 2, 2}, lagrange), 0);
  // A region of one voxel returns it without blending, so no infinity is multiplied by 0.
  floats.fill([](int, int, int) { return infinite; });
  EXPECT_EQ(remapped<float>(floats, {2, 2, 2, 1, 1, 1}, {2, 2, 2}, linear), infinite);
}

// Points with clamped taps, in one group with an interior point.
TEST(VolumeRemap, ReadsOnlyThePlanesUnderItsTaps) {
  const TestVolume<uint8_t> src({5, 5, 20}), dst({3, 1, 1});
  View<uint8_t> from = src;
  // Depth 0 takes its taps from planes 0 to 2, depth 9 from 8 to 11, and depth 19 from 18 and 19.
  // None of them needs the planes set to null here.
  for (int unused : {3, 4, 13, 16, 17}) from.planes[unused] = nullptr;
  constexpr int planes[] = {0, 9, 19};
  TestVolume<float> inPlane(dst.size), z(dst.size);
  inPlane.fill([](int, int, int) { return 2; });
  z.fill([&](int i, int, int) { return planes[i]; });
  ASSERT_EQ(remap<uint8_t>(listed, from, whole(src.size), inPlane, inPlane, z, dst, catmullRom), kuvStatusOk);
  EXPECT_TRUE(dst.holds([&](int i, int, int) { return src.get(2, 2, planes[i]); }));
}

// The last index, 2^24 + 3, becomes 2^24 + 4 as a float. All rows are the same memory.
TEST(VolumeRemap, BoundsThatAreNoFloatsAreKept) {
  // From 2^24 on, floats are two apart. The point asked for below, 2^24 + 4, is one past the last
  // index but equal to that index as a float, so it counts as lying on the last voxel.
  constexpr int width = (1 << 24) + 4;
  const GuardedBytes memory(width);
  const TestVolume<uint8_t> model({1, 1, 1});
  View<uint8_t> src = model;
  src.size = {width, 4, 4};
  // The row ends where the memory ends, so a tap that isn't held back at the last index would
  // leave the row.
  src.data = memory.end - width;
  src.step = src.planeStep = 0;
  // All taps near the end find a 9, so each kind of interpolation must return 9.
  std::fill(memory.end - 8, memory.end, 9);
  for (int code : {nearest, linear, catmullRom}) EXPECT_EQ(remapped(src, whole(src.size), {width, 1, 1}, code), 9);
}

// --- The warp.

// The inverse matrix by the cofactors of the matrix of 4 x 4.
void invert(const Matrix a, Matrix b) {
  // The minors of the 3 x 3 part; the next ones, which take in the last column, are needed for the
  // translation. The sums keep a fixed grouping because the points are compared down to their
  // rounding.
  const double m0 = a[1][1] * a[2][2] - a[2][1] * a[1][2], m1 = a[1][0] * a[2][2] - a[1][2] * a[2][0],
               m2 = a[1][0] * a[2][1] - a[1][1] * a[2][0];
  const double p = a[1][2] * a[2][3] - a[2][2] * a[1][3], s = a[0][2] * a[2][3] - a[2][2] * a[0][3],
               q = a[0][2] * a[1][3] - a[1][2] * a[0][3], u = a[1][1] * a[2][3] - a[2][1] * a[1][3],
               v = a[0][1] * a[2][3] - a[2][1] * a[0][3], w = a[0][1] * a[1][3] - a[1][1] * a[0][3];
  // Already transposed, so only the division by the determinant is left. For a plain shift by 2
  // along x, s is -2 and the last entry of the first row becomes -2, the shift back.
  const Matrix cofactors = {{m0, -(a[2][2] * a[0][1] - a[2][1] * a[0][2]), a[1][2] * a[0][1] - a[1][1] * a[0][2],
                             -((a[0][1] * p - a[1][1] * s) + a[2][1] * q)},
                            {-m1, a[2][2] * a[0][0] - a[2][0] * a[0][2], -(a[1][2] * a[0][0] - a[0][2] * a[1][0]),
                             (a[0][0] * p - a[1][0] * s) + a[2][0] * q},
                            {m2, -(a[2][1] * a[0][0] - a[2][0] * a[0][1]), a[1][1] * a[0][0] - a[1][0] * a[0][1],
                             -((a[0][0] * u - a[1][0] * v) + a[2][0] * w)}};
  // The matrix must have an inverse; a determinant of 0 isn't caught here.
  const double r = 1 / ((a[0][0] * m0 - a[0][1] * m1) + a[0][2] * m2);
  for (int k = 0; k < 12; ++k) b[k / 4][k % 4] = cofactors[k / 4][k % 4] * r;
}

double stepped(double first, double step, int n, bool added) {
  if (!added) return first + n * step;
  while (n-- > 0) first += step;
  return first;
}

TEST(VolumeWarp, EqualsThePlainComputation) {
  const struct {
    Matrix matrix;
    VolumeRegion dstVoi;
  } warps[] = {{{{1.3, -0.4, 0.2, 2.1}, {0.3, 0.9, -0.25, 0.7}, {-0.1, 0.35, 0.8, 0.4}}, {1, 2, 1, 14, 7, 6}},
               {{{0, 1, 0, 1}, {-2, 0, 0, 11}, {0, 0, 1, 0}}, {0, 0, 0, 7, 12, 5}},
               // Tenths meet the faces, but for a rounding.
               {{{10, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}}, {0, 0, 3, 131, 5, 1}},
               {{{1, 0, 0, 0}, {0, 10, 0, 0}, {0, 0, 10, 0}}, {0, 9, 9, 1, 23, 23}}};
  forAllCalls([&]<class T>(T, const Source& s, int code, Layout layout, int seed) {
    const TestVolume<T> src(s.size, sizeof(T), seed);
    // In the listed layout the points are found by repeated addition on every axis. In the stacked
    // one this holds only within a row, and only for floats with linear interpolation, also where
    // a small volume has lowered the code to it.
    const bool addedInRow = layout == listed || (sizeof(T) == 4 && lowered(code, s.size) == linear);
    for (const auto& w : warps) {
      const VolumeRegion& voi = w.dstVoi;
      const VolumeSize size = {voi.x + voi.width, voi.y + voi.height, voi.z + voi.depth};
      const TestVolume<T> dst(size, 1, seed + 1), before(size, 1, seed + 1);
      View<T> to = dst;
      // The planes before the region have no address, so a listed call that touches them fails.
      std::fill_n(to.planes.begin(), voi.z, nullptr);
      ASSERT_EQ(warp<T>(layout, src, s.voi, to, voi, w.matrix, code), kuvStatusOk);
      Matrix m;
      invert(w.matrix, m);
      ASSERT_TRUE(dst.holds([&](int x, int y, int z) {
        // Voxels outside the destination region must keep their old contents.
        if (!inRegion(voi, x, y, z)) return before.get(x, y, z);
        Triple point;
        for (int r = 0; r < 3; ++r) {
          // Starts from the first plane of the region, then steps along planes, rows and voxels.
          // The order and the brackets are those of the expected rounding, so they can't be
          // simplified.
          const double plane = stepped((m[r][1] * voi.y + m[r][3]) + m[r][2] * voi.z, m[r][2], z - voi.z,
                                       layout == listed);
          const double row = stepped(plane, m[r][1], y - voi.y, layout == listed);
          point[r] = stepped(row + m[r][0] * voi.x, m[r][0], x - voi.x, addedInRow);
          const int first[] = {s.voi.x, s.voi.y, s.voi.z}, sides[] = {s.voi.width, s.voi.height, s.voi.depth},
                    ends[] = {s.size.width, s.size.height, s.size.depth};
          // A point inside the region is its own nearest point and stays as it is. One that is
          // past a face by no more than 1e-9 is moved onto it and gets a value; farther out it is
          // left for sampled to reject.
          const double face = std::clamp<double>(point[r], first[r], std::min(first[r] + sides[r], ends[r]) - 1);
          if (std::abs(point[r] - face) <= 1e-9) point[r] = face;
        }
        return sampled(src, s.voi, code, point, before.get(x, y, z));
      })) << "warp "
          << &w - warps;
    }
  });
}

TEST(VolumeWarp, AThreeTimesDeeperVolumeHasItsLastPlane) {
  const Matrix deeper = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 3, 0}};
  for (Layout layout : {stacked, listed}) {
    for (int n = 2; n < 60; ++n) {
      // With 3 * n - 2 planes, the last one, 3 * (n - 1), comes from exactly n - 1, the last plane
      // of the source.
      const TestVolume<uint8_t> src({2, 2, n}), dst({2, 2, 3 * n - 2});
      ASSERT_EQ(warp<uint8_t>(layout, src, whole(src.size), dst, whole(dst.size), deeper, nearest), kuvStatusOk);
      // The nearest plane to z / 3: planes 0 and 1 come from 0, planes 2 to 4 from 1.
      ASSERT_TRUE(dst.holds([&](int x, int y, int z) { return src.get(x, y, (z + 1) / 3); })) << n << " planes";
      // Now the last plane's points round up to one that isn't there.
      const RoundingScope up(FE_UPWARD);
      // Only the status is compared here, not the voxels.
      ASSERT_EQ(warp<uint8_t>(layout, src, whole(src.size), dst, whole(dst.size), deeper, nearest), kuvStatusOk);
    }
  }
}

TEST(VolumeWarp, AQuarterTurnBySineAndCosineKeepsItsSides) {
  TestVolume<float> src({9, 9, 3}, 4), dst(src.size, 4);
  src.fill([](int x, int y, int z) { return (x + y * y + z) % 3 ? 1000.0f : 0.0f; });
  // The cosine is not quite 0, so points that should lie on a side may miss it by a tiny amount.
  // They must get a value all the same.
  const double right = std::acos(0.0), c = std::cos(right), s = std::sin(right);
  const Matrix turn = {{c, -s, 0, 8}, {s, c, 0, 0}, {0, 0, 1, 0}};
  ASSERT_EQ(warp<float>(stacked, src, whole(src.size), dst, whole(dst.size), turn, linear), kuvStatusOk);
  EXPECT_TRUE(dst.holds([&](int x, int y, int z) {
    // Returns the result itself when it is close enough, which makes the comparison pass, and the
    // exact value otherwise. Where 0 is expected a small rest is allowed, but not a negative one.
    // Near 1000 floats are farther apart than 1e-6, so there the value has to be exact.
    const float turned = src.get(y, 8 - x, z), result = dst.get(x, y, z);
    return result >= 0 && std::abs(result - turned) < 1e-6f ? result : turned;
  }));
}

TEST(VolumeWarp, ReadsOnlyThePlanesUnderItsTaps) {
  const TestVolume<uint8_t> src({5, 5, 20}), dst({7, 5, 1}), before({7, 5, 1});
  View<uint8_t> from = src;
  // Plane 0 of the destination comes from plane 9, and the cubic taps around it are planes 8 to
  // 11.
  for (int z = 0; z < 20; ++z)
    if (z < 8 || z > 11) from.planes[z] = nullptr;
  const Matrix shift = {{1, 0, 0, 1}, {0, 1, 0, 0}, {0, 0, 1, -9}};
  for (int code : {nearest, linear, catmullRom}) {
    ASSERT_EQ(warp<uint8_t>(listed, from, whole(src.size), dst, whole(dst.size), shift, code), kuvStatusOk);
    // Columns 0 and 6 come from -1 and 5, outside the five columns of the source, and keep their
    // contents.
    EXPECT_TRUE(dst.holds([&](int x, int y, int) { return x % 6 ? src.get(x - 1, y, 9) : before.get(x, y, 0); }));
  }
}

// --- Both.

template <class T>
void expectImageResults(Layout layout) {
  SCOPED_TRACE(testing::Message() << "type " << typeOf<T> << ", " << layout);
  const VolumeSize size = {9, 8, 3};
  const TestVolume<T> src({10, 7, 1}, 4), before(size, 4, 2);
  // The region starts at plane 3, which a source of one plane doesn't have, and yet the calls
  // succeed: with one plane, depth is left out of account.
  const VolumeRegion srcVoi = {1, 1, 3, 20, 5, 7};
  kuviRect roi = {1, 1, 20, 5};
  TestVolume<float> x(size, 4), y(size, 4), z(size, 4);
  fillMap(x, 1, 9, 10, 1);
  fillMap(y, 1, 5, 7, 2);
  // The column for z and the last row hold large numbers that must have no effect. The matrix for
  // the image below has only the factors for x and y and the shifts, with a 0 in front.
  const Matrix matrix = {{0.9, 0.2, 5, 0.5}, {-0.1, 1.2, 7, 1}, {1, 2, 3, 4}};
  const double plane[2][4] = {{0, 0.9, 0.2, 0.5}, {0, -0.1, 1.2, 1}};

  for (int code : allCodes) {
    // The image functions don't take these two kernels, so the volume calls must refuse them as
    // well.
    const kuvStatus status = code == bSpline || code == b05c03 ? kuvStatusBadInterpolation : kuvStatusOk;
    // Equal contents at the start. After a refused code both must still be equal, and plane 2 has
    // to stay as it was in any case.
    const TestVolume<T> dst(size, 4, 2), expected(size, 4, 2);
    int32_t bytes = 0, imageBytes = 0;
    EXPECT_EQ(kuvrWarpAffineGetBufSize(src.size, srcVoi, {1, 2, 1, 8, 6, 2}, matrix, 1, code, &bytes), status);
    kuviWarpBilinearGetBufferSize({10, 7}, roi, {1, 2, 8, 6}, kuvWarpForward, plane, code, &imageBytes);
    EXPECT_EQ(bytes, imageBytes);
    // Exactly as large as the call asked for, so that using more doesn't go unnoticed.
    const GuardedBlock buffer(bytes);

    // The warp writes plane 1, where its region begins, and the remap plane 0.
    EXPECT_EQ(warp<T>(layout, src, srcVoi, dst, {1, 2, 1, 8, 6, 2}, matrix, code, buffer.data()), status);
    ofType<T>(kuviWarpBilinear_8u_C1R, kuviWarpBilinear_16u_C1R,
              kuviWarpBilinear_32f_C1R)(src.data(), {10, 7}, src.step(), roi, expected.at(0, 0, 1), expected.step(),
                                        {1, 2, 8, 6}, plane, code, buffer.data());
    EXPECT_EQ(remap<T>(layout, src, srcVoi, x, y, z, dst, code), status);
    ofType<T>(kuviRemap_8u_C1R, kuviRemap_16u_C1R, kuviRemap_32f_C1R)(src.data(), {10, 7}, src.step(), &roi, x.data(),
                                                                      x.step(), y.data(), y.step(), expected.data(),
                                                                      expected.step(), {9, 8}, code);
    EXPECT_TRUE(dst.holds([&](int i, int j, int k) { return expected.get(i, j, k); }));
  }
  // The region starts at column 10 of 10. Like the image functions, a source of one plane reports
  // this with the status for images, not the one for volumes.
  EXPECT_EQ(remap<T>(layout, src, {10, 0, 0, 1, 1, 1}, x, y, z, before, linear), kuvStatusNoIntersection);
}

TEST(VolumeRemapAndWarp, ASourceOfOnePlaneIsAnImage) {
  for (Layout layout : {stacked, listed}) {
    expectImageResults<uint8_t>(layout);
    expectImageResults<uint16_t>(layout);
    expectImageResults<float>(layout);
  }
}

// Wrong arguments are mended in the order of the checks.
TEST(VolumeRemapAndWarp, Statuses) {
  const TestVolume<float> source({4, 4, 4}, 4), target({4, 4, 4}, 4);
  for (Layout layout : {stacked, listed}) {
    SCOPED_TRACE(layout);
    View<float> src = source, dst = target, x = source, y = source, z = source;
    // The source region starts below the last row. This is the mistake found last, so it stays to
    // the end.
    VolumeRegion srcVoi = {0, 4, 0, 4, 4, 4}, dstVoi = whole(target.size);
    Matrix matrix = {{1e-11, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}};
    // A pointer of its own, so that statusWith can replace it by null.
    const double(*coeffs)[4] = matrix;
    int code = 3, channels = 3, bytes = -1, *pBytes = &bytes;
    // The three calls refer to the variables above and see each change made to them later on.
    const auto remaps = [&] { return remap(layout, src, srcVoi, x, y, z, dst, code); };
    const auto warps = [&] { return warp(layout, src, srcVoi, dst, dstVoi, coeffs, code); };
    const auto asks = [&] {
      return kuvrWarpAffineGetBufSize(src.size, srcVoi, dstVoi, coeffs, channels, code, pBytes);
    };

    // A bad size stands by while the pointers are checked, which shows that null is reported
    // first.
    src.size.width = 0;
    for (View<float>* view : {&src, &dst, &x, &y, &z})
      EXPECT_EQ(statusWith(view->data, nullptr, remaps), kuvStatusNullPointer);
    for (View<float>* view : {&src, &dst}) EXPECT_EQ(statusWith(view->data, nullptr, warps), kuvStatusNullPointer);
    EXPECT_EQ(statusWith(coeffs, nullptr, warps), kuvStatusNullPointer);
    EXPECT_EQ(statusWith(coeffs, nullptr, asks), kuvStatusNullPointer);
    EXPECT_EQ(statusWith(pBytes, nullptr, asks), kuvStatusNullPointer);
    src.size.width = 4;
    for (int* field : {&src.size.width, &srcVoi.x, &dst.size.depth})
      EXPECT_EQ(statusWith(*field, -1, remaps), kuvStatusBadSize);
    for (int* field : {&src.size.width, &srcVoi.depth, &dstVoi.y}) {
      EXPECT_EQ(statusWith(*field, -1, warps), kuvStatusBadSize);
      EXPECT_EQ(statusWith(*field, -1, asks), kuvStatusBadSize);
    }
    // The number of channels is checked before the interpolation, which is wrong too at this
    // point.
    EXPECT_EQ(asks(), kuvStatusBadChannelCount);
    channels = 1;
    EXPECT_EQ(asks(), kuvStatusBadInterpolation);
    // The failed calls haven't written a size.
    EXPECT_EQ(bytes, -1);
    // Asking for the size succeeds although the matrix is nearly singular and the region misses
    // the source: neither is checked here.
    EXPECT_EQ(statusWith(code, linear, asks), kuvStatusOk);
    EXPECT_EQ(bytes, 0);

    // The determinant of 1e-11 is too small, and this is reported before the wrong interpolation,
    // for a source of one plane as well.
    EXPECT_EQ(warps(), kuvStatusBadCoefficients);
    EXPECT_EQ(statusWith(src.size.depth, 1, warps), kuvStatusBadCoefficients);
    // A determinant of -1e-10 is large enough; its sign doesn't matter. From here on only the
    // entries that aren't finite are refused.
    matrix[0][0] = -1e-10;
    EXPECT_EQ(statusWith(matrix[2][3], infinite, warps), kuvStatusBadCoefficients);
    EXPECT_EQ(statusWith(matrix[1][0], notANumber, warps), kuvStatusBadCoefficients);
    EXPECT_EQ(warps(), kuvStatusBadInterpolation);
    EXPECT_EQ(remaps(), kuvStatusBadInterpolation);
    // With the last other mistake mended, the region that misses the volume is reported at last.
    code = linear;
    EXPECT_EQ(warps(), kuvStatusNoVolumeIntersection);
    EXPECT_EQ(remaps(), kuvStatusNoVolumeIntersection);
  }
  // None of the calls, in either layout, has written a voxel.
  EXPECT_TRUE(target.unchanged());
}

}  // namespace
