// Exact copies with half and quarter turns, which no Init asks for.
#include "support/guarded.h"
#include "warp/call.h"

namespace {

using namespace kuvi::warp;

// Copies a three-channel image at each quarter turn and looks up the source of every destination
// value through the inverse turn. The destination is only as large as the turned image, so its
// first pixel stands for (x0, y0), not for the origin.
TEST(WarpTurn, PixelsMoveWholeAndKeepTheirChannels) {
  constexpr int width = 35, height = 33, channels = 3;
  const TestImage<int16_t> src(width, height, channels, 3);
  for (int angle : {90, 180, 270, 360}) {
    const ExactCopy copy{angle, 50, 60};
    // The source pixel of a destination pixel.
    const auto source = [&](int64_t x, int64_t y) -> std::array<int64_t, 2> {
      if (angle == 90) return {copy.y - y, x - copy.x};
      if (angle == 180) return {copy.x - x, copy.y - y};
      if (angle == 270) return {y - copy.y, copy.x - x};
      return {x - copy.x, y - copy.y};
    };
    const int columns = angle % 180 ? height : width, rows = angle % 180 ? width : height;
    // Where a source coordinate falls as the destination's rises, the offset is the last position,
    // not the first. At 90 degrees the 35 rows end at y = 60 and so begin at 60 - 35 + 1 = 26.
    const int64_t x0 = angle == 180 || angle == 270 ? copy.x - columns + 1 : copy.x;
    const int64_t y0 = angle == 90 || angle == 180 ? copy.y - rows + 1 : copy.y;

    const TestImage<int16_t> dst(columns, rows, channels, 5, 2);
    copyTurned(copy, {src.data(), src.step()}, {dst.data(), dst.step()}, {x0, y0, x0 + columns - 1, y0 + rows - 1},
               channels * sizeof(int16_t));
    EXPECT_TRUE(dst.holds([&](int k, int y) {
      const auto at = source(x0 + k / channels, y0 + y);
      return src.get(int(at[0]) * channels + k % channels, int(at[1]));
    })) << angle;
  }
}

}  // namespace
