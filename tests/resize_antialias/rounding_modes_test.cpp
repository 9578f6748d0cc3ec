// A caller may set up a specification on one thread, ask for a tile's source on another, and resize it on a third; each
// may round in its own way. All must mean the same pixels.
#include <memory>

#include "resize_antialias/antialiaser.h"
#include "support/rounding_scope.h"

namespace {

template <class Work>
auto inMode(int mode, Work work) {
  const RoundingScope scope(mode);
  return work();
}

using Bytes = TestImage<uint8_t>;

// The destination from `at` on, out of a source next to an unreadable page.
template <class MadeBy>
void fill(const Method& m, kuviSize from, kuviSize to, kuviPoint at, const int (&mode)[3], Bytes& tile) {
  const Bytes src(from.width, from.height, 3, 0, 1, at.x > 0 ? Guard::last : Guard::first);
  const auto resizer = inMode(mode[0], [&] { return std::make_unique<MadeBy>(m, from, to); });
  const kuviPoint origin = inMode(mode[1], [&] { return resizer->sourceOffset(at); });
  EXPECT_EQ(inMode(mode[2],
                   [&] { return resizer->run(src.at(origin.x, origin.y), src.step(), tile, at, kuvBorderReplicate); }),
            0);
}

template <class MadeBy>
void checkModes(std::initializer_list<Method> methods) {
  constexpr int modes[] = {FE_TONEAREST, FE_DOWNWARD, FE_UPWARD};
  const kuviSize sizes[][2] = {{{50, 20}, {30, 12}}, {{98, 28}, {42, 12}}, {{44, 20}, {44, 20}}, {{36, 14}, {49, 18}}};
  for (const Method& m : methods) {
    for (const auto& [from, to] : sizes) {
      for (const kuviPoint at : {kuviPoint{0, 0}, {6, 6}, {12, 3}, {24, 9}}) {
        Bytes expected(to.width - at.x, to.height - at.y, 3), tile(expected.width, expected.height, 3);
        fill<MadeBy>(m, from, to, at, {FE_TONEAREST, FE_TONEAREST, FE_TONEAREST}, expected);
        for (int k = 1; k < 27; ++k) {
          fill<MadeBy>(m, from, to, at, {modes[k / 9], modes[k / 3 % 3], modes[k % 3]}, tile);
          // The results themselves are rounded as the call's thread does.
          ASSERT_TRUE(tile.holds([&](int i, int y) {
            const int have = tile.get(i, y), want = expected.get(i, y);
            return std::abs(have - want) <= 1 ? have : want;
          })) << "interpolation "
              << m.interpolation << (m.fast ? ", fast, " : ", ") << from.width << " to " << to.width << " at " << at.x
              << ", modes " << k;
        }
      }
    }
  }
}

// 5/3 has no exact double, but three times as much is 5.
TEST(RoundingModes, SizesAndBorders) {
  for (int mode : {FE_DOWNWARD, FE_UPWARD}) {
    int32_t expected = 0, bytes = 0, initBytes = 0;
    EXPECT_EQ(kuviResizeGetSize_8u({500, 200}, {300, 120}, kuvInterpLanczos, 1, &expected, &initBytes), 0);
    kuviBorderSize border{};
    const auto a = inMode(mode, [&] {
      EXPECT_EQ(kuviResizeGetSize_8u({500, 200}, {300, 120}, kuvInterpLanczos, 1, &bytes, &initBytes), 0);
      return std::make_unique<Antialiaser<uint8_t>>(lanczos3, kuviSize{500, 200}, kuviSize{300, 120});
    });
    EXPECT_EQ(bytes, expected);
    EXPECT_EQ(kuviResizeGetBorderSize_8u(a->spec(), &border), 0);
    EXPECT_EQ(border.borderLeft, 5u);
  }
}

TEST(RoundingModes, FilterResizeSizes) {
  int32_t bytes[2];
  for (int i = 0; i < 2; ++i)
    EXPECT_EQ(inMode(i == 0 ? FE_TONEAREST : FE_UPWARD,
                     [&] {
      return kuviResizeFilterGetSize_8u_C1R({2799958, 8}, {1025, 8}, kuvResizeFilterLanczos, &bytes[i]);
    }),
              0);
  EXPECT_EQ(bytes[0], bytes[1]);
}

TEST(RoundingModes, PlainResizes) {
  checkModes<Resizer<uint8_t>>({nearest, linear, fast(linear), cubic(), lanczos2, fast(lanczos3)});
}

TEST(RoundingModes, Antialiasing) { checkModes<Antialiaser<uint8_t>>({linear, cubic(), lanczos3}); }

}  // namespace
