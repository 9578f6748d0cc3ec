// HOG descriptors against a plain computation, pixel by pixel and block by block.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "support/regions.h"

namespace {

using std::numbers::pi;
using Windows = std::vector<kuviPoint>;

// A window of `tiny` has two blocks of 4 cells with 5 bins, which makes 40 values.
constexpr HOGConfig pedestrians = {0, 8, 16, 8, 9, 4, 0.2f, 64, 128}, tiny = {0, 2, 4, 2, 5, 2, 0.4f, 6, 4};

GuardedBlock specFor(const HOGConfig& config) {
  int32_t bytes = 0;
  EXPECT_EQ(kuviHOGGetSize(&config, &bytes), 0);
  // Exactly as large as the library asked for, so a specification that outgrows its own size would
  // be noticed.
  const GuardedBlock original(bytes);
  EXPECT_EQ(kuviHOGInit(&config, original.as<HOGSpec>()), 0);
  return GuardedBlock(original);  // a copy must do
}

// What a pixel of a block counts in the top left cell.
double weightOf(const HOGConfig& config, int row, int column) {
  // The tent is 1 in the middle of the cell and 0 one cell away; for cells of 2 pixels the rows 0
  // to 3 give 0.75, 0.75, 0.25 and 0. The bell is centred on the block, which is two cells wide,
  // hence on `cellSize`.
  const auto along = [&](int i) {
    const double tent = 1 - std::abs((i + 0.5) / config.cellSize - 0.5), distance = i + 0.5 - config.cellSize;
    return std::max(tent, 0.0) * std::exp(-distance * distance / (2 * config.sigma * config.sigma));
  };
  return along(row) * along(column);
}

// An approximation of atan2 in the range from 0 to 2 pi, not the exact angle: for gx = gy it gives
// 1 / 1.28 = 0.78125 where pi / 4 is 0.7854. With the exact angle the votes would differ by more
// than expectClose allows. The tiny term turns the 0 / 0 of a flat pixel into 0.
float orientationOf(float gx, float gy) {
  if (gx * gx >= gy * gy)
    return gx * gy / (gx * gx + 0x1p-52f + gy * gy * 0.28f) + float(gx < 0 ? pi : gy >= 0 ? 0 : 2 * pi);
  // For steep gradients the quotient is measured from the vertical and subtracted, which keeps the
  // ratio at most 1.
  return float(gy >= 0 ? pi / 2 : 3 * pi / 2) - gx * gy / (gx * gx * 0.28f + 0x1p-52f + gy * gy);
}

template <class T>
std::vector<double> blockAt(const BorderedImage<T>& src, const HOGConfig& config, int left, int top) {
  const int n = config.nbins, last = config.blockSize - 1;
  std::vector<double> values(4 * n);
  for (int r = 0; r <= last; ++r) {
    for (int c = 0; c <= last; ++c) {
      const int x = left + c, y = top + r;
      // With three channels the longest gradient wins and the first one on a tie. A NaN length
      // never compares greater and is passed over.
      float gx = 0, gy = 0;
      for (int k = 0; k < src.memory.channels; ++k) {
        const float dx = float(src.extended(x + 1, y, k)) - src.extended(x - 1, y, k);
        const float dy = float(src.extended(x, y + 1, k)) - src.extended(x, y - 1, k);
        if (dx * dx + dy * dy > gx * gx + gy * gy) gx = dx, gy = dy;
      }
      // Bins are pi / n wide and votes are split between bin centres, hence the half.
      const float position = orientationOf(gx, gy) * float(n / pi) - 0.5f, fraction = position - std::floor(position);
      // Adding n keeps the index from being negative before the remainder is taken, and the
      // remainder folds opposite directions together. With 5 bins the angle 0 gives position -0.5,
      // floor -1 and bin 4, so the vote is halved between bins 4 and 0.
      const int bin = static_cast<int>(std::floor(position)) + n;
      for (int cell = 0; cell < 4; ++cell) {
        // Cells go down first: top left, bottom left, top right, bottom right. Mirroring the row
        // or column reuses the weights of the top left cell for the others.
        const double vote = std::hypot(gx, gy) * weightOf(config, cell % 2 ? last - r : r, cell / 2 ? last - c : c);
        values[cell * n + bin % n] += vote * (1 - fraction);
        values[cell * n + (bin + 1) % n] += vote * fraction;
      }
    }
  }
  // Normalizes twice: first with clipping at the threshold, then with a limit of 2 that no
  // normalized value reaches. The small start keeps an empty block from dividing by zero.
  for (double limit : {double{config.l2Threshold}, 2.0}) {
    double squares = 0x1p-23;
    for (double v : values) squares += v * v;
    for (double& v : values) v = std::min(v / std::sqrt(squares), limit);
  }
  return values;
}

template <class T>
std::vector<double> descriptors(const BorderedImage<T>& src, const HOGConfig& config, const Windows& windows) {
  const int stride = config.blockStride;
  // For `pedestrians` this is (64 - 16) / 8 + 1 = 7 across and (128 - 16) / 8 + 1 = 15 down.
  const int across = (config.winWidth - config.blockSize) / stride + 1,
            down = (config.winHeight - config.blockSize) / stride + 1;
  std::vector<double> all;
  for (const kuviPoint& at : windows) {
    for (int i = 0; i < across * down; ++i) {
      // Any nonzero columnMajor walks the blocks down each column first; 7 is used for that below.
      const int bx = config.columnMajor ? i / down : i % across, by = config.columnMajor ? i % down : i / across;
      for (double v : blockAt(src, config, at.x + bx * stride, at.y + by * stride)) all.push_back(v);
    }
  }
  return all;
}

template <class T, class Value>
using Function = kuvStatus (*)(const T*, int32_t, kuviSize, const kuviPoint*, int32_t, float*, const HOGSpec*,
                               kuviBorderType, Value, uint8_t*);

// `count` floats from a call that is told of a region of `size`.
template <class T, class Value>
std::vector<float> run(Function<T, Value> function, const BorderedImage<T>& src, kuviSize size, const HOGConfig& config,
                       const Windows& windows, size_t count) {
  const GuardedBlock spec = specFor(config);
  int32_t bytes = 0;
  EXPECT_EQ(kuviHOGGetBufferSize(spec.as<HOGSpec>(), size, &bytes), 0);
  const GuardedBlock buffer(bytes), out(count * sizeof(float));
  Value value;
  if constexpr (std::is_pointer_v<Value>) value = src.value.data();
  else value = src.value[0];
  // Without windows the call gets a null pointer and a count of 1, which stands for one window at
  // (0, 0).
  EXPECT_EQ(function(src.data(), src.step(), size, windows.empty() ? nullptr : windows.data(),
                     std::max<int>(windows.size(), 1), out.as<float>(), spec.as<HOGSpec>(), src.type, value,
                     buffer.data()),
            0);
  std::vector<float> result(count);
  std::memcpy(result.data(), out.data(), out.size);
  return result;
}

void expectClose(const std::vector<float>& have, const std::vector<double>& want) {
  // Goes by the length of `want`; further values in `have` are ignored, which the test of bad
  // pixels relies on.
  for (size_t i = 0; i < want.size(); ++i) ASSERT_NEAR(have[i], want[i], 1e-6) << "value " << i;
}

template <class T, class Value>
void checkForm(Function<T, Value> function) {
  const Tested tested(function);
  const auto check = [&](const HOGConfig& config, kuviSize size, kuviBorderType border, const Windows& windows) {
    SCOPED_TRACE(describe(size, border));
    // One pixel of margin is enough, since the differences reach one pixel beyond the region.
    const BorderedImage<T> src(size, std::is_pointer_v<Value> ? 3 : 1, {1, 1, 1, 1}, border, 4);
    const std::vector<double> want = descriptors(src, config, windows);
    expectClose(run(function, src, size, config, windows, want.size()), want);
  };
  for (kuviBorderType border : borderTypes()) check(tiny, {8, 6}, border, {{0, 0}, {2, 2}, {1, 1}});
  // The smallest region; blocks that are kept, met again, and off their grid; more rows of them than can be kept; odd
  // cells by columns; the largest blocks.
  check({0, 2, 4, 2, 2, 1, 1, 4, 4}, {4, 4}, kuvBorderReplicate, {{0, 0}});
  // (136, 8) comes twice, 141 is no multiple of the stride 8, and 272 + 32 = 304 ends exactly at
  // the right edge.
  check({0, 8, 16, 8, 9, 4, 0.2f, 32, 24}, {304, 32}, kuvBorderMirror,
        {{136, 8}, {144, 0}, {141, 8}, {136, 8}, {272, 3}, {272, 8}});
  // The windows climb from the bottom row to the top, and the first one returns after the others.
  check({0, 4, 8, 4, 9, 2, 0.2f, 8, 8}, {32, 32}, kuvBorderReplicate, {{4, 12}, {4, 8}, {4, 4}, {4, 0}, {4, 12}});
  // A stride of 9 with blocks of 6 leaves gaps between the blocks.
  check({7, 3, 6, 9, 7, 2.5f, 0.3f, 24, 15}, {33, 24}, kuvBorderConstant, {{9, 9}, {0, 0}, {3, 9}});
  check({0, 16, 32, 16, 16, 8, 0.2f, 32, 48}, {32, 48}, kuvBorderInMem, {{0, 0}});
}

TEST(HOG, OfEveryForm) {
  checkForm(kuviHOG_8u32f_C1R);
  checkForm(kuviHOG_16u32f_C1R);
  checkForm(kuviHOG_16s32f_C1R);
  checkForm(kuviHOG_32f_C1R);
  checkForm(kuviHOG_8u32f_C3R);
  checkForm(kuviHOG_16u32f_C3R);
  checkForm(kuviHOG_16s32f_C3R);
  checkForm(kuviHOG_32f_C3R);
}

TEST(HOG, TrimsTheRegionAndPacksTheWindowsThatFit) {
  // The pixels that are trimmed away don't even exist.
  const BorderedImage<uint8_t> src({8, 6}, 1, {}, kuvBorderReplicate);
  const std::vector<double> want = descriptors(src, tiny, {{2, 2}, {0, 0}});
  // Within 8 x 6, a window of 6 x 4 may start at 0 to 2 both ways, so just (2, 2) and (0, 0)
  // remain, and their values must follow each other without gaps. (3, 0) would fit the 9 columns
  // that are claimed. Adding the width to INT32_MAX would overflow.
  const Windows windows = {{-1, 0}, {3, 0}, {2, 2}, {0, 3}, {INT32_MAX, 0}, {0, -2}, {0, 0}, {0, INT32_MAX}};
  expectClose(run(kuviHOG_8u32f_C1R, src, {9, 7}, tiny, windows, want.size()), want);
  const std::vector<double> first = descriptors(src, tiny, {{0, 0}});
  expectClose(run(kuviHOG_8u32f_C1R, src, {9, 7}, tiny, {}, first.size()), first);
}

TEST(HOG, AHorizontalRampIsSharedByTheLastBinAndTheFirst) {
  BorderedImage<uint8_t> src({6, 4}, 1, {1, 1, 1, 1}, kuvBorderInMem);
  paint(src.memory, [](int x, int) { return x; });
  const std::vector<float> values = run(kuviHOG_8u32f_C1R, src, src.size, tiny, {}, 40);
  // Gx is 2 and Gy is 0 everywhere, so each vote is halved between the last and the first bin. A
  // block then has 8 equal values, each the root of 1 / 8 or 0.354, below the threshold 0.4 and so
  // not clipped.
  for (int i = 0; i < 40; ++i) EXPECT_NEAR(values[i], i % 5 == 0 || i % 5 == 4 ? std::sqrt(1. / 8) : 0, 1e-6);
}

TEST(HOG, APixelThatIsNotFiniteSpoilsOnlyItsBlocks) {
  // The last one is finite, but its square overflows a float.
  for (float bad : {NAN, INFINITY, -3e38f}) {
    BorderedImage<float> src({14, 4}, 1, {}, kuvBorderReplicate);
    // Taken before the bad pixels are set. They touch gradients in columns 1 to 4, while this
    // window covers 8 to 13.
    const std::vector<double> want = descriptors(src, tiny, {{8, 0}});
    src.memory.set(2, 1, bad);
    src.memory.set(3, 2, bad);
    // The spoilt window is computed in the same call, after the good one, and its values are not
    // compared.
    const std::vector<float> have = run(kuviHOG_32f_C1R, src, src.size, tiny, {{8, 0}, {0, 0}}, 2 * want.size());
    expectClose(have, want);
  }
}

TEST(HOG, Sizes) {
  int32_t bytes = 0;
  const GuardedBlock block = specFor(pedestrians);
  const HOGSpec* const spec = block.as<HOGSpec>();
  EXPECT_EQ(block.size, 1096);
  EXPECT_EQ(kuviHOGGetDescriptorSize(spec, &bytes), 0);
  // 7 * 15 blocks of 36 floats are 3780 values of 4 bytes.
  EXPECT_EQ(bytes, 15120);
  EXPECT_EQ(kuviHOGGetBufferSize(spec, {640, 480}, &bytes), 0);
  // This is 12 bytes a pixel; 20000 x 20000 would need 4.8e9 and is refused below.
  EXPECT_EQ(bytes, 3686400);

  // `rubbish` is not initialized. `huge` is a valid configuration whose descriptor is too large
  // for the result.
  const GuardedBlock rubbish(1096), huge = specFor({0, 2, 4, 2, 16, 1, 1, INT32_MAX - 1, INT32_MAX - 1});
  EXPECT_EQ(kuviHOGGetBufferSize(spec, {640, 127}, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuviHOGGetBufferSize(spec, {20000, 20000}, &bytes), kuvStatusSizeTooLarge);
  EXPECT_EQ(kuviHOGGetBufferSize(rubbish.as<HOGSpec>(), {0, 0}, &bytes), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviHOGGetBufferSize(rubbish.as<HOGSpec>(), {0, 0}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviHOGGetDescriptorSize(huge.as<HOGSpec>(), &bytes), kuvStatusSizeTooLarge);
  EXPECT_EQ(kuviHOGGetDescriptorSize(rubbish.as<HOGSpec>(), &bytes), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviHOGGetDescriptorSize(nullptr, &bytes), kuvStatusNullPointer);
  // None of the failures has touched the earlier result.
  EXPECT_EQ(bytes, 3686400);
}

TEST(HOG, Configurations) {
  // Most windows here are 0 x 0, so those rows also show that the mode is checked before the size.
  // 20 is refused because 20 - 16 is no multiple of the stride 8. NaN as sigma and threshold is
  // accepted.
  const std::pair<HOGConfig, kuvStatus> cases[] = {
      {{0, 1, 2, 1, 9, 1, 1, 0, 0}, kuvStatusBadMode},    {{0, 17, 34, 17, 9, 1, 1, 0, 0}, kuvStatusBadMode},
      {{0, 8, 24, 8, 9, 1, 1, 0, 0}, kuvStatusBadMode},   {{0, 8, 16, 12, 9, 1, 1, 0, 0}, kuvStatusBadMode},
      {{0, 8, 16, 0, 9, 1, 1, 16, 16}, kuvStatusBadMode}, {{0, 8, 16, -8, 9, 1, 1, 32, 32}, kuvStatusBadMode},
      {{0, 8, 16, 8, 1, 1, 1, 0, 0}, kuvStatusBadMode},   {{0, 8, 16, 8, 17, 1, 1, 0, 0}, kuvStatusBadMode},
      {{0, 8, 16, 8, 9, 0, 1, 0, 0}, kuvStatusBadMode},   {{0, 8, 16, 8, 9, 1, -1, 0, 0}, kuvStatusBadMode},
      {{0, 8, 16, 8, 9, 1, 1, 8, 16}, kuvStatusBadSize},  {{0, 8, 16, 8, 9, 1, 1, 16, 20}, kuvStatusBadSize},
      {{0, 8, 16, 8, 9, NAN, NAN, 16, 16}, kuvStatusOk}};
  for (const auto& [config, status] : cases) {
    int32_t bytes = 0;
    const GuardedBlock spec(1096);
    EXPECT_EQ(kuviHOGGetSize(&config, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(kuviHOGInit(&config, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(kuviHOGGetSize(&config, &bytes), status);
    EXPECT_EQ(kuviHOGInit(&config, spec.as<HOGSpec>()), status);
    // Initialization writes on success and must leave the memory as it was on failure.
    EXPECT_EQ(spec.untouched(), status != kuvStatusOk);
  }
}

// Every argument begins bad; each line mends one and names the next error.
TEST(HOG, ChecksInOrder) {
  const TestImage<int16_t> src(6, 4, 3);
  // The buffer is 12 bytes for each of the 6 x 4 pixels, and the output 40 floats.
  const GuardedBlock filled = specFor(tiny), rubbish(136), buffer(12 * 6 * 4), out(160);
  const HOGSpec* spec = rubbish.as<HOGSpec>();
  const int16_t* value = nullptr;
  int32_t step = -1, height = 3, count = 0, border = -1;
  const auto call = [&] {
    return kuviHOG_16s32f_C3R(src.data(), step, {6, height}, nullptr, count, out.as<float>(), spec, border, value,
                              buffer.data());
  };
  EXPECT_EQ(call(), kuvStatusNullPointer);
  EXPECT_EQ((value = src.data(), call()), kuvStatusSpecMismatch);
  EXPECT_EQ((spec = filled.as<HOGSpec>(), call()), kuvStatusBadStep);
  EXPECT_EQ((step = 3, call()), kuvStatusStepNotAligned);
  EXPECT_EQ((step = src.step(), call()), kuvStatusBadSize);
  EXPECT_EQ((height = 4, call()), kuvStatusBadArgument);
  // A null list of windows is accepted with a count of 1, but not with 2.
  EXPECT_EQ((count = 2, call()), kuvStatusNullPointer);
  EXPECT_EQ((count = 1, call()), kuvStatusBadBorder);
  EXPECT_EQ((border = 0x70, call()), kuvStatusBadBorder);
  // Has to come before the last call, which writes the descriptor.
  EXPECT_TRUE(out.untouched());
  EXPECT_EQ((border = kuvBorderMirror, call()), kuvStatusOk);
}

}  // namespace
