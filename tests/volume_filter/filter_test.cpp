// The convolution without a border.
#include "support/volumes.h"

namespace {

// Each value names one way plainResult rounds the quotient: the exact sum times a float
// reciprocal, row sums added as floats, or a division in double. The tests state which one a
// kernel and a region width must lead to.
enum Path { fast, cube, general };

struct Kernel {
  VolumeSize size;
  std::vector<int32_t> taps;
  int32_t divisor;
};

// Of the window that begins at (x, y, z).
int16_t plainResult(const TestVolume<int16_t>& src, int x, int y, int z, const Kernel& kernel, Path path) {
  int64_t sum = 0, rowSum = 0;
  float ofRows = 0;
  // The taps are read backwards, so the first voxel of the window meets the last tap.
  auto tap = kernel.taps.rbegin();
  eachPosition(kernel.size, [&](int i, int j, int k) {
    rowSum += int64_t{*tap++} * src.get(x + i, y + j, z + k);
    // A row ends here, which relies on i running fastest. sum takes the row exactly and ofRows
    // takes it rounded to float: rows of 2^30, 5 and -2^30 leave 5 in sum but 0 in ofRows, since
    // floats of that size are at least 64 apart.
    if (i + 1 == kernel.size.width) sum += rowSum, ofRows += static_cast<float>(rowSum), rowSum = 0;
  });
  // A float cannot hold 2^24 + 1, so that divisor becomes 2^24 on every path, even where the
  // division is done in double.
  const float divisor = static_cast<float>(kernel.divisor);
  if (path == cube) return asResult<int16_t>(ofRows * (1 / divisor));
  // A positive power of two such as 4096 sends the fast path to the division in double. The sign
  // is tested first, so INT32_MIN never reaches the subtraction, which would overflow.
  const bool shifts = kernel.divisor > 0 && (kernel.divisor & (kernel.divisor - 1)) == 0;
  if (path == fast && !shifts) return asResult<int16_t>(static_cast<float>(sum) * (1 / divisor));
  return asResult<int16_t>(static_cast<double>(sum) / divisor);
}

// The source must hold a whole window for each position of the region: 16 voxels under a kernel 3
// wide need 18.
VolumeSize sourceFor(VolumeSize region, VolumeSize kernel) {
  return {region.width + kernel.width - 1, region.height + kernel.height - 1, region.depth + kernel.depth - 1};
}

// Both forms, the first with odd row steps.
template <class Expected>
void check(const TestVolume<int16_t>& src, VolumeSize region, const Kernel& kernel, VolumePoint anchor,
           Expected expected) {
  int32_t bytes = 0;
  ASSERT_EQ(0, kuvrFilterGetBufSize(region, kernel.size, 1, &bytes));
  const GuardedBlock buffer(bytes);
  // Offsets the source pointer by the anchor, so that the first window begins at voxel 0 for any
  // anchor and the expected values need not know it. A 3x3x3 kernel with the anchor (-3, 9, 2)
  // gives (5, -7, 0).
  const int x = kernel.size.width - 1 - anchor.x, y = kernel.size.height - 1 - anchor.y;
  const int z = kernel.size.depth - 1 - anchor.z;
  const TestVolume<int16_t> stacked(region, 2), listed(region, 6);
  // Both calls are held to the same expected values, so the extra byte in the row steps must not
  // show in the result.
  ASSERT_EQ(0, kuvrFilter_16s_C1V(src.at(x, y, z), src.step() + 1, src.planeStep(), stacked.data(), stacked.step() + 1,
                                  stacked.planeStep(), region, kernel.taps.data(), kernel.size, anchor, kernel.divisor,
                                  buffer.data()));
  ASSERT_TRUE(stacked.holds(expected)) << kernel.size << " on " << region << ", divisor " << kernel.divisor;

  std::vector<int16_t*> from, to;
  for (int k = 0; k < src.size.depth; ++k) from.push_back(src.at(x, y, k));
  for (int k = 0; k < region.depth; ++k) to.push_back(listed.at(0, 0, k));
  // The list begins at plane 0 but is passed from entry z, so earlier planes of a window are found
  // at negative indexes. With a kernel depth of 3 and anchor.z at 0, the first window uses entries
  // -2 to 0.
  ASSERT_EQ(0, kuvrFilter_16s_C1PV(from.data() + z, src.step(), to.data(), listed.step(), region, kernel.taps.data(),
                                   kernel.size, anchor, kernel.divisor, buffer.data()));
  ASSERT_TRUE(listed.holds(expected));
}

TEST(VolumeFilter, EveryPath) {
  // The 3x3x3 kernel is fast at width 16 and cube at 15. Taps of 90000 keep the 5x5x5 kernel off
  // the fast path even at width 40.
  const struct {
    VolumeSize size;
    int width, largestTap;
    Path path;
  } cases[] = {{{3, 3, 3}, 16, 2, fast},      {{3, 3, 3}, 100, 2000, fast},    {{5, 5, 5}, 33, 9, fast},
               {{4, 3, 7}, 49, 300, fast},    {{3, 3, 3}, 17, 30000, fast},    {{3, 3, 3}, 15, 2000, cube},
               {{5, 5, 5}, 40, 90000, cube},  {{3, 3, 1}, 50, 50, general},    {{1, 1, 4}, 33, 20000, general},
               {{3, 3, 5}, 15, 500, general}, {{2, 1, 1}, 20, 40000, general}, {{4, 4, 4}, 18, 1 << 30, general}};
  for (const auto& c : cases)
    for (int32_t divisor : {1, -1, 2, 14, 4096, -2, 81000, (1 << 24) + 1, 1 << 30, INT32_MIN}) {
      Kernel kernel{c.size, {}, divisor};
      // The taps repeat every six: a largestTap of 2 gives 2, -2, 0, -3, 1, -1. The magnitude can
      // thus reach largestTap + 1.
      for (int k = 0; k < voxelsOf(c.size); ++k)
        kernel.taps.push_back(c.largestTap / (1 + k % 3) * (k % 2 ? -1 : 1) - k % 2);
      const VolumeSize region{c.width, 2, 3};
      const TestVolume<int16_t> src(sourceFor(region, c.size), 4, divisor & 3);
      const VolumePoint anchor = divisor > 0 ? VolumePoint{1, 0, 0} : VolumePoint{-3, 9, c.size.depth - 1};
      check(src, region, kernel, anchor,
            [&](int x, int y, int z) { return plainResult(src, x, y, z, kernel, c.path); });
    }
}

// Flat volumes under kernels that begin with the given taps and go on with zeros.
TEST(VolumeFilter, WhatChoosesTheRounding) {
  // The exact -2856.5 ends at -2856 after a division in double and at -2857 after the float
  // product, so the result tells which path ran. Width 15, height 2, or a tap of -32768 or 32767
  // is enough to leave the fast path. In the last case 27 * 3000 * 30000 is 2430000000, above
  // INT32_MAX.
  const struct {
    Kernel kernel;
    int width;
    int16_t voxel, result;
  } cases[] = {// -39991 / 14 is a tie, which the product with the reciprocal misses.
               {{{3, 3, 4}, {-20000, -19991}, 14}, 16, 1, -2857},
               {{{3, 3, 4}, {-20000, -19991}, 14}, 15, 1, -2856},
               {{{3, 2, 4}, {-20000, -19991}, 14}, 16, 1, -2856},
               {{{3, 3, 3}, {-20000, -19991}, 14}, 15, 1, -2857},
               {{{3, 3, 4}, {-32767, -7224}, 14}, 16, 1, -2857},
               {{{3, 3, 4}, {-32768, -7223}, 14}, 16, 1, -2856},
               {{{3, 3, 4}, {32766, 7225}, 14}, 16, 1, 2857},
               {{{3, 3, 4}, {32767, 7224}, 14}, 16, 1, 2856},
               // Rows that are added as floats lose the 5.
               {{{3, 3, 3}, {1 << 30, 0, 0, 5, 0, 0, -(1 << 30)}, 1}, 16, 1, 0},
               {{{3, 3, 4}, {1 << 30, 0, 0, 5, 0, 0, -(1 << 30)}, 1}, 16, 1, 5},
               // The sum is beyond 32 bits.
               {{{3, 3, 3}, std::vector(27, 3000), 81000}, 16, 30000, 30000}};
  for (const auto& c : cases) {
    Kernel kernel = c.kernel;
    kernel.taps.resize(voxelsOf(kernel.size));
    const VolumeSize region{c.width, 1, 1};
    TestVolume<int16_t> src(sourceFor(region, kernel.size), 0);
    src.fill([&](int, int, int) { return c.voxel; });
    SCOPED_TRACE(&c - cases);
    check(src, region, kernel, {0, 0, 0}, [&](int, int, int) { return c.result; });
  }
}

TEST(VolumeFilter, SizesAndErrors) {
  const auto bytesFor = [](int width, int side, int channels = 1) {
    int32_t bytes = 0;
    const kuvStatus status = kuvrFilterGetBufSize({width, 9, 9}, {side, side, side}, channels, &bytes);
    return status ? status : bytes;
  };
  EXPECT_EQ(1088, bytesFor(100, 3));
  EXPECT_EQ(2528, bytesFor(16, 5));
  EXPECT_EQ(160, bytesFor(1, 1));
  // These calls have two faults each and fix which is reported: a zero side before the channel
  // count, and the channel count before a size that is too large.
  EXPECT_EQ(kuvStatusBadSize, bytesFor(1, 0, 3));
  EXPECT_EQ(kuvStatusBadChannelCount, bytesFor(INT32_MAX, 1, 3));
  EXPECT_EQ(kuvStatusSizeTooLarge, bytesFor(INT32_MAX, 1));
  EXPECT_EQ(kuvStatusSizeTooLarge, bytesFor(1, INT32_MAX));
  EXPECT_EQ(kuvStatusNullPointer, kuvrFilterGetBufSize({0, 0, 0}, {1, 1, 1}, 1, nullptr));

  const TestVolume<int16_t> src({18, 3, 4}, 0), dst({16, 1, 1}, 0);
  // The taps add up to 98301, which at width 16 still takes a path that asks for a buffer.
  std::vector<int32_t> taps = {32766, 32766, 32766, 3};
  taps.resize(36);
  const auto withoutBuffer = [&](const int32_t* pTaps, VolumeSize region, VolumeSize kernel, int32_t divisor) {
    return kuvrFilter_16s_C1V(src.at(2, 2, 3), src.step(), src.planeStep(), dst.data(), 32, 32, region, pTaps, kernel,
                              {0, 0, 0}, divisor, nullptr);
  };
  // The buffer is null in all these calls, yet bad sizes and a zero divisor are reported as
  // kuvStatusBadSize, so the buffer is checked after them. Null taps come before an empty region.
  EXPECT_EQ(kuvStatusNullPointer, withoutBuffer(nullptr, {0, 1, 1}, {3, 3, 3}, 1));
  EXPECT_EQ(kuvStatusBadSize, withoutBuffer(taps.data(), {16, 1, 0}, {3, 3, 3}, 1));
  EXPECT_EQ(kuvStatusBadSize, withoutBuffer(taps.data(), dst.size, {3, 0, 3}, 1));
  EXPECT_EQ(kuvStatusBadSize, withoutBuffer(taps.data(), dst.size, {3, 3, 3}, 0));
  EXPECT_EQ(kuvStatusNullPointer, withoutBuffer(taps.data(), {15, 1, 1}, {3, 3, 3}, 1));
  EXPECT_EQ(kuvStatusNullPointer, withoutBuffer(taps.data(), dst.size, {3, 3, 4}, 1));
  EXPECT_TRUE(dst.unchanged());
  ++taps[3];  // a sum of 98302 takes the path that needs no buffer
  EXPECT_EQ(0, withoutBuffer(taps.data(), dst.size, {3, 3, 4}, 1));
}

}  // namespace
