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

// As the thresholds call it, and the magnitudes: a source's pixels have several elements, or more bytes than the
// results.
TEST(Stream, SourcesKeepStepWithConstantsAndSmallerResults) {
  const int16_t level[] = {-900, 0, 900};
  for (int width : widths)
    for (int padding : {0, 1, 2}) {
      const TestImage<int16_t> src(width, rows, 3, 3 * padding), dst(width, rows, 3, padding, 2);
      streamImage({width, rows}, Light{[](i16x8 v, i16x8 c) { return min(v, c); }},
                  Target<int16_t, C3>(dst.data(), dst.step()), Source<int16_t, C3>(src.data(), src.step()),
                  Constant<int16_t, C3>(level));
      EXPECT_TRUE(dst.holds([&](int k, int y) { return std::min(src.get(k, y), level[k % 3]); }));

      const TestImage<int32_t> wide(width, rows, 1, padding);
      const TestImage<int16_t> small(width, rows, 1, padding);
      streamImage({width, rows}, [](const auto& v) { return saturated<int16_t>(v); },
                  Target<int16_t>(small.data(), small.step()), Source<int32_t>(wide.data(), wide.step()));
      EXPECT_TRUE(small.holds([&](int x, int y) { return std::clamp(wide.get(x, y), -32768, 32767); }));
    }
}

// The planes are bands of one image, `apart` rows from each other: they begin their lines together, or never.
template <class T, int C>
void joinAndSplit() {
  constexpr int E = sizeof(T);
  for (int width : widths)
    for (int padding : {0, 1, E, 4 * E})
      for (int apart : {rows, rows + 1}) {
        const TestImage<T> src(width, C * apart, 1, padding), pixels(width, rows, C, padding, 2);
        const TestImage<T> dst(width, C * apart, 1, padding, 3);
        T *from[C], *to[C];
        for (int c = 0; c < C; ++c) from[c] = src.at(0, c * apart), to[c] = dst.at(0, c * apart);

        streamImage<16 / E>({width, rows}, [](const auto& planar) {
          return join<E, C>(planar);
        }, Target<Pixel<C * E>>(pixels.data(), pixels.step()), PlanarSource<Pixel<E>, C>(from, src.step()));
        EXPECT_TRUE(pixels.holds([&](int k, int y) { return src.get(k / C, k % C * apart + y); }));

        streamImage<16 / E>({width, rows}, [](const auto& whole) {
          return split<E, C>(whole);
        }, PlanarTarget<Pixel<E>, C>(to, dst.step()), Source<Pixel<C * E>>(pixels.data(), pixels.step()));
        EXPECT_TRUE(dst.holds([&](int x, int y) { return y % apart < rows ? src.get(x, y) : dst.old(x, y); }));
      }
}

TEST(Stream, JoinsAndSplitsPlanes) {
  joinAndSplit<uint8_t, 3>();
  joinAndSplit<uint16_t, 4>();
  joinAndSplit<uint32_t, 3>();
}

}  // namespace
}  // namespace kuvi
