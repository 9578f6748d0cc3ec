// Stores past the caches, on small rows that begin at every place in a line of memory.
#include "frame/elements.h"
#include "frame/rearrange.h"
#include "frame/stream.h"
#include "support/guarded.h"

namespace kuvi {
namespace {

// An odd step takes 64 rows through all places.
constexpr int rows = 64, widths[] = {1, 20, 64, 127, 200};

TEST(Stream, WidensElements) {
  for (int width : widths) {
    const TestImage<uint8_t> src(width, rows);
    const TestImage<float> dst(width, rows, 1, 1);
    streamImage({width, rows}, [](u8x16 v) { return floats(v); }, Target<float>(dst.data(), dst.step()),
                Source<uint8_t>(src.data(), src.step()));
    EXPECT_TRUE(dst.holds([&](int x, int y) { return src.get(x, y); }));
  }
}

TEST(Stream, ConstantsKeepTheirChannels) {
  const uint16_t value[] = {1, 2, 3};
  for (int width : widths)
    for (int padding : {0, 1}) {
      const TestImage<uint16_t> dst(width, rows, 3, padding);
      streamImage({width, rows}, [](u16x8 v) { return v; }, Target<uint16_t, C3>(dst.data(), dst.step()),
                  Constant<uint16_t, C3>(value));
      EXPECT_TRUE(dst.holds([&](int k, int) { return value[k % 3]; }));
    }
}

TEST(Stream, JoinsPlanes) {
  for (int width : widths) {
    const TestImage<uint8_t> src(width, 3 * rows), dst(width, rows, 3, 1 + width % 2);
    const uint8_t* const planes[] = {src.at(0, 0), src.at(0, rows), src.at(0, 2 * rows)};
    streamImage<16>({width, rows}, [](const auto& planar) { return join<1, 3>(planar); },
                    Target<Pixel<3>>(dst.data(), dst.step()), PlanarSource<Pixel<1>, 3>(planes, src.step()));
    EXPECT_TRUE(dst.holds([&](int k, int y) { return src.get(k / 3, k % 3 * rows + y); }));
  }
}

TEST(Stream, SplitsIntoPlanesThatBeginTheirLinesTogetherOrNot) {
  for (int width : widths)
    for (int apart : {rows, rows + 1}) {
      const TestImage<uint8_t> src(width, rows, 3), dst(width, 3 * apart, 1, 1 + width % 2);
      uint8_t* const planes[] = {dst.at(0, 0), dst.at(0, apart), dst.at(0, 2 * apart)};
      streamImage<16>({width, rows}, [](const auto& pixels) { return split<1, 3>(pixels); },
                      PlanarTarget<Pixel<1>, 3>(planes, dst.step()), Source<Pixel<3>>(src.data(), src.step()));
      EXPECT_TRUE(dst.holds(
          [&](int x, int y) { return y % apart < rows ? src.get(3 * x + y / apart, y % apart) : dst.old(x, y); }));
    }
}

}  // namespace
}  // namespace kuvi
