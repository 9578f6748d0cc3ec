// Deinterlacing against its formulas, written out for the rows at the frame's edges.
#include <algorithm>

#include "support/regions.h"

namespace {

// Works out the rows that the deinterlacing call should give and compares its result with them.
// Even rows are copied. An odd row is the sum of nearby even rows, whose weights add up to 16, and
// a difference of odd rows, whose weights add up to 0, so a flat area keeps its level. A second
// test passes wrong arguments and expects their status and an untouched destination.
uint8_t deinterlaced(const TestImage<uint8_t>& frame, int threshold, int x, int k) {
  const int h = frame.height;
  const auto p = [&](int y) -> int { return frame.get(x, y); };
  if (k % 2 == 0) return frame.get(x, k);
  int smooth, detail;
  if (k == 1) {
    smooth = 8 * p(0) + 7 * p(2) + p(4);
    detail = 4 * (p(1) - p(3));
  } else if (k == h - 1) {
    smooth = p(h - 4) + 15 * p(h - 2);
    detail = 4 * (p(h - 1) - p(h - 3));
  } else {
    // With 10 in the even rows, 30 in row k and 20 in rows k - 2 and k + 2, smooth is 160 and
    // detail 80, so value is 248 >> 4 = 15; a threshold of 81 would clamp it to 10. For k == h - 3
    // there is no row k + 3, and row h - 2 takes its weight.
    smooth = p(k - 3) + 7 * p(k - 1) + (k == h - 3 ? 8 * p(h - 2) : 7 * p(k + 1) + p(k + 3));
    detail = 8 * p(k) - 4 * p(k - 2) - 4 * p(k + 2);
  }
  int value = (smooth + detail + 8) >> 4;
  const int up = p(k - 1), down = k == h - 1 ? up : p(k + 1);
  if (std::abs(detail) < threshold) value = std::clamp(value, std::min(up, down), std::max(up, down));
  return static_cast<uint8_t>(std::clamp(value, 0, 255));
}

TEST(Deinterlace, RebuildsTheOddRows) {
  for (int width : testWidths) {
    for (int height : {8, 14}) {
      // The detail is at most 8 * 255 = 2040 in size, so 2041 clamps wherever 2040 still spares
      // the extremes, and 0 never clamps.
      for (uint16_t threshold : {0, 4, 300, 1020, 2040, 2041, 32768, 65535}) {
        const TestImage<uint8_t> src(width, height, 1, 1, threshold, height == 8 ? Guard::first : Guard::last);
        TestImage<uint8_t> dst(width, height, 1, 3);
        ASSERT_EQ(kuviDeinterlaceFilterCAVT_8u_C1R(src.data(), src.step(), dst.data(), dst.step(), threshold,
                                                   {width, height}),
                  0);
        ASSERT_TRUE(dst.holds([&](int x, int y) { return deinterlaced(src, threshold, x, y); })) << threshold;
      }
    }
  }
}

TEST(Deinterlace, ChecksInOrder) {
  const TestImage<uint8_t> src(1, 9), dst(1, 9, 1, 0, 2);
  EXPECT_EQ(kuviDeinterlaceFilterCAVT_8u_C1R(nullptr, 1, dst.data(), 1, 0, {0, 8}), kuvStatusNullPointer);
  EXPECT_EQ(kuviDeinterlaceFilterCAVT_8u_C1R(src.data(), 1, nullptr, 1, 0, {0, 8}), kuvStatusNullPointer);
  // No columns, too few rows, an odd number of rows.
  for (kuviSize size : {kuviSize{0, 8}, {1, 6}, {1, 9}})
    EXPECT_EQ(kuviDeinterlaceFilterCAVT_8u_C1R(src.data(), 1, dst.data(), 1, 0, size), kuvStatusBadSize);
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
