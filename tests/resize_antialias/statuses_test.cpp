// The checks of the Inits and the calls, and what the resizers' queries say about a specification with antialiasing.
#include <xmmintrin.h>

#include <functional>

#include "resize_antialias/antialiaser.h"

namespace {

// Provokes the status codes of the antialiasing Inits and calls by breaking several arguments at
// once, so that the status returned shows which check comes first. Blocks and images around the
// refused calls are then checked for stray writes. The later tests build a valid specification
// through Antialiaser and put it to calls that must refuse it, or to the queries for borders, work
// buffers and source regions. The numbers expected there follow from the ratio of the sizes and
// the radius of the filter.
TEST(AntialiasingInit, ChecksInOrderAndWritesNothing) {
  const GuardedBlock spec(4000), init(200);
  constexpr kuviSize good{8, 8}, huge{0x2000000, 8};
  for (Form form : {Form::plain, Form::doubles, Form::wide}) {
    const auto status = [&](Method m, kuviSize src, kuviSize dst, kuviDataType type) {
      return initAntialiasing(form, m, src, dst, spec.as<ResizeSpec>(), init.data(), type);
    };
    for (Method m : {linear, cubic(), lanczos3}) {
      SCOPED_TRACE(testing::Message() << "form " << int(form) << ", interpolation " << m.interpolation);
      EXPECT_EQ(initAntialiasing(form, m, {0, 0}, good, nullptr, init.data()), kuvStatusNullPointer);
      EXPECT_EQ(initAntialiasing(form, m, {0, 0}, good, spec.as<ResizeSpec>(), nullptr), kuvStatusNullPointer);
      // A width of 0 outranks a negative height, even with the 0 in the destination and the -1 in
      // the source.
      EXPECT_EQ(status(m, {8, -1}, {0, 8}, 0), kuvStatusNothingToDo);
      EXPECT_EQ(status(m, good, {8, -1}, 0), kuvStatusBadSize);
      if (form != Form::wide) continue;
      // The size is too large here as well, as the next line shows, so the data type has to be
      // checked before it.
      EXPECT_EQ(status(m, huge, good, kuvDataType64f), kuvStatusBadDataType);
      EXPECT_EQ(status(m, huge, good, kuvDataType8u), kuvStatusSizeTooLarge);
      EXPECT_EQ(status(m, good, huge, kuvDataType32f), kuvStatusSizeTooLarge);
    }
    EXPECT_EQ(status({kuvInterpLanczos, 4}, {-1, 8}, good, 0), kuvStatusBadSize);
    // The wide form also refuses 64f, so the number of lobes must be checked before the data type.
    for (int lobes : {1, 4}) EXPECT_EQ(status({kuvInterpLanczos, lobes}, good, good, kuvDataType64f), kuvStatusBadMode);
  }
  EXPECT_TRUE(spec.untouched() && init.untouched());
}

TEST(AntialiasingInit, LeavesTheControlWordAsItWas) {
  // The low six bits of MXCSR are sticky exception flags, which inexact arithmetic may set at any
  // time. Setting them on both sides leaves the rounding mode, the exception masks and the
  // denormal modes to be compared.
  const unsigned flags = 0x3F, before = _mm_getcsr() | flags;
  const Antialiaser<float> a(linear, {30, 30}, {7, 7});
  EXPECT_EQ(_mm_getcsr() | flags, before);
}

// Each row breaks one argument more, so that each status must come before those above it.
template <class T>
void checkStatusesOfCall(int channels, bool wide) {
  SCOPED_TRACE(testing::Message() << "type " << Exports<T>::type << ", C" << channels << (wide ? "R_L" : "R"));
  using Other = std::conditional_t<sizeof(T) == 8, float, double>;
  const Antialiaser<T> good(cubic(), {16, 16}, {8, 8}, wide);
  const Antialiaser<float> otherWidth(cubic(), {16, 16}, {8, 8}, !wide);
  const Antialiaser<Other> otherPrecision(cubic(), {16, 16}, {8, 8});
  const Resizer<uint8_t> plainBytes(fast(linear), {16, 16}, {8, 8}, wide);
  const Resizer<double> plainDoubles(linear, {16, 16}, {8, 8}, wide);
  const TestImage<T> src(16, 16, channels), dst(8, 8, channels);
  const GuardedBlock buffer(good.bufferBytes({8, 8}, channels));
  Arguments a{0,          channels, wide,   src.data(), src.step(), dst.data(),
              dst.step(), {0, 0},   {8, 8}, 1,          nullptr,    buffer.data()};

  // For bytes, sizeof(T) / 2 is 0, so that row leaves the step as it was and the bad offset of the
  // row before still decides. Wider types get a step that is no multiple of the element: 1, 2 or 4
  // bytes too many.
  const kuvStatus badStep = sizeof(T) > 1 ? kuvStatusBadStep : kuvStatusOutOfRange;
  // Rows that set the specification replace the one before, while other faults stay in place. So
  // the wrong width is reported although the size is still {8, -1}, and the size {0, -1} is
  // reported although the width is still wrong. Of the borders, 0x101 and -15 both have 1 in their
  // low four bits, like the valid border at the start, so a check of those bits alone would let
  // them pass.
  const std::pair<std::function<void()>, kuvStatus> rows[] = {
      {[&] { a.spec = otherPrecision.spec(); }, kuvStatusSpecMismatch},
      {[&] { a.spec = plainBytes.spec(); }, kuvStatusBadMode},
      {[&] { a.spec = plainDoubles.spec(); }, kuvStatusBadMode},
      {[&] { a.offset = {8, 0}; }, kuvStatusOutOfRange},
      {[&] { a.offset = {0, -1}; }, kuvStatusOutOfRange},
      {[&] { a.dstStep += sizeof(T) / 2; }, badStep},
      {[&] { a.size = {8, -1}; }, kuvStatusBadSize},
      {[&] { a.spec = otherWidth.spec(); }, kuvStatusSpecMismatch},
      {[&] { a.size = {0, -1}; }, kuvStatusNothingToDo},
      {[&] { a.buffer = nullptr; }, kuvStatusNullPointer},
      {[&] { a.border = kuvBorderConstant; }, kuvStatusBadBorder},
      {[&] { a.border = 0x30; }, kuvStatusBadBorder},
      {[&] { a.border = 0x101; }, kuvStatusBadBorder},
      {[&] { a.border = -15; }, kuvStatusBadBorder}};
  // The order matters, as the changes to the arguments pile up from row to row.
  for (size_t i = 0; i < std::size(rows); ++i) {
    rows[i].first();
    EXPECT_EQ(callAntialiasing<T>(a), rows[i].second) << "row " << i;
  }
  EXPECT_TRUE(dst.unchanged());
}

TEST(AntialiasingCall, ChecksInOrderAndWritesNothing) {
  checkStatusesOfCall<uint8_t>(3, false);
  checkStatusesOfCall<uint16_t>(1, true);
  checkStatusesOfCall<int16_t>(4, false);
  checkStatusesOfCall<float>(1, true);
  checkStatusesOfCall<double>(1, false);
}

TEST(AntialiasingCall, CutsItsTileAndWarnsOfTheSizeAlone) {
  const Antialiaser<uint8_t> a(linear, {40, 30}, {10, 8}, true);
  TestImage<uint8_t> src(40, 30), expected(3, 2);
  ASSERT_EQ(a.run(src.at(28, 22), src.step(), expected, {7, 6}, kuvBorderMirror), 0);
  const GuardedBlock buffer(a.bufferBytes({10, 8}, 1));
  // From {7, 6} only 3 x 2 pixels of the 10 x 8 are left, and each size is cut to them. The
  // warning compares the size with the whole destination, not with what is left: {10, 8} gives
  // none, though it reaches past the edge, while 11 columns or 9 rows do. Adding the offset to
  // INT64_MAX would overflow.
  for (const kuviSizeL size : {kuviSizeL{10, 8}, {11, 2}, {3, 9}, {INT64_MAX, INT64_MAX}}) {
    const TestImage<uint8_t> dst(3, 2, 1, 5);
    EXPECT_EQ(kuviResizeAntialiasing_8u_C1R_L(src.at(28, 22), src.step(), dst.data(), dst.step(), {7, 6}, size,
                                              kuvBorderMirror, nullptr, a.spec(), buffer.data()),
              size.width == 10 ? kuvStatusOk : kuvStatusTileTrimmed);
    EXPECT_TRUE(dst.holds([&](int k, int y) { return expected.get(k, y); }));
  }
}

TEST(AntialiasingSpec, IsRefusedByThePlainCallsAndTheModeSwitch) {
  const TestImage<uint8_t> src(16, 16), dst(8, 8);
  const GuardedBlock buffer(4000);
  for (bool wide : {false, true}) {
    for (Method m : {linear, cubic(), lanczos3}) {
      const Antialiaser<uint8_t> a(m, {16, 16}, {8, 8}, wide);
      // The linear call with a linear specification matches in its filter, so there only the
      // antialiasing can be the reason for the refusal.
      for (kuviInterpolation call : {kuvInterpNearest, kuvInterpLinear, kuvInterpCubic, kuvInterpLanczos})
        EXPECT_EQ(Exports<uint8_t>::call(
                      {call, 1, wide, src.data(), 16, dst.data(), 8, {0, 0}, {8, 8}, 1, a.spec(), buffer.data()}),
                  kuvStatusBadMode)
            << "interpolation " << call << (wide ? ", _L" : "");
      for (ResizeMode mode : {kuvResizeModeFast, kuvResizeModeAccurate})
        EXPECT_EQ(kuviResizeSetMode(mode, a.spec()), kuvStatusBadMode);
    }
  }
}

TEST(AntialiasingSpec, HasBordersAsWideAsItsFilter) {
  // A border is the filter's radius times the ratio of the sizes, rounded up, with a ratio of at
  // least 1. Lanczos with 3 lobes from 90 to 60 gives 3 * 1.5 = 4.5, so 5; with 2 lobes from 101
  // to 100 it gives 2.02, so 3. Enlarging 50 to 200 leaves the cubic radius at 2.
  const struct {
    Method method;
    kuviSize src, dst;
    uint32_t x, y;
  } rows[] = {{cubic(), {1000, 50}, {250, 200}, 8, 2},
              {linear, {100, 100}, {30, 100}, 4, 1},
              {lanczos3, {90, 9}, {60, 9}, 5, 3},
              {lanczos2, {4, 101}, {1, 100}, 8, 3}};
  for (const auto& row : rows) {
    SCOPED_TRACE("case " + std::to_string(&row - rows));
    kuviBorderSize border{};
    ASSERT_EQ(kuviResizeGetBorderSize_64f(Antialiaser<double>(row.method, row.src, row.dst).spec(), &border), 0);
    const auto [left, top, right, bottom] = border;
    EXPECT_EQ((std::vector{left, top, right, bottom}), (std::vector{row.x, row.y, row.x, row.y}));
  }
}

// For a tile of 20 x 9: 64 and the indices' 96 + 64; then the lines, their pointers, and the four zones.
TEST(AntialiasingSpec, WorkBufferSizes) {
  // The ratios are 4 across and 8 down, which makes 2 * 4 and 2 * 8 taps for a linear filter of
  // radius 1.
  constexpr kuviSize src{160, 96}, dst{40, 12}, tile{20, 9};
  // Linear: 8 x 16 taps, and one position at each edge.
  constexpr int linearRest = 224 + 160 + 2 * 64 + 2 * 128;
  // A line holds 20 * 3 floats, 240 bytes rounded up to 256, and there is one line more than the
  // 16 taps down.
  EXPECT_EQ(Antialiaser<uint8_t>(linear, src, dst).bufferBytes(tile, 3), linearRest + 17 * 256);
  // Doubles take 20 * 8 = 160 bytes a line and two lines more than there are taps.
  EXPECT_EQ(Antialiaser<double>(linear, src, dst).bufferBytes(tile, 1), linearRest + 18 * 160 + 160);
  // Three lobes: 24 x 48 taps, and three positions at each edge.
  constexpr int lanczosRest = 224 + 416 + 2 * 576 + 2 * 1152;
  EXPECT_EQ(Antialiaser<float>(lanczos3, src, dst, true).bufferBytes(tile, 4), lanczosRest + 49 * 320);
  EXPECT_EQ(Antialiaser<double>(lanczos3, src, dst).bufferBytes(tile, 1), lanczosRest + 50 * 160 + 64);
}

TEST(AntialiasingSpec, SourceRegionsLeaveOutTheFilter) {
  const Antialiaser<float> a(lanczos3, {30, 96}, {22, 12});
  const auto region = [&](kuviPoint offset, kuviSize size) {
    kuviPoint corner{};
    kuviSize extent{};
    const kuvStatus status = kuviResizeGetSrcRoi_32f(a.spec(), offset, size, &corner, &extent);
    return std::vector<int>{status, corner.x, corner.y, extent.width, extent.height};
  };
  // 11 * (15 / 11) is just below 15. The last column lies at 19.3 and the last row at 35.5.
  EXPECT_EQ(region({11, 2}, {4, 3}), (std::vector<int>{kuvStatusOk, 14, 16, 6, 20}));
  // A width of 23 exceeds the destination's 22 and is cut to 11. This tile touches the right and
  // bottom edges, and its region runs on to the end of the source: 14 + 16 = 30 and 16 + 80 = 96.
  EXPECT_EQ(region({11, 2}, {23, 10}), (std::vector<int>{kuvStatusTileTrimmed, 14, 16, 16, 80}));
}

}  // namespace
