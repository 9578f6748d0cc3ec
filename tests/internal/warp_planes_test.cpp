// The bilinear warps' kernels for planes and for AC4, which no export reaches.
#include "support/guarded.h"
#include "warp_bilinear/planes.h"

namespace {

using namespace kuvi;
using namespace kuvi::remap;

// Calls the plane kernels directly and compares them with source pixels worked out by hand or from
// the map. The first test gives nearestRow explicit points, then points the same Planes at a
// larger image for nearestRectangle; there halves go to the even pixel and the fourth channel
// keeps its old value. The second draws three one-channel planes through a list of spans.
TEST(WarpPlanes, NearestRoundsToEvenAndSparesAlpha) {
  const TestImage<float> src(6, 6, 4), row(3, 1, 4, 0, 2), rect(5, 4, 4, 0, 3);
  const auto bytes = [](const TestImage<float>& image) { return reinterpret_cast<uint8_t*>(image.data()); };
  const uint8_t* const from[] = {bytes(src)};
  uint8_t* to[] = {bytes(row)};
  const Planes planes = {formatOf<float, AC4>, {6, 6}, from, src.step(), to, rect.step()};

  const float x[] = {2.5, 4.25, 4}, y[] = {3.5, 1, 0.5};
  const Points points = {reinterpret_cast<const uint8_t*>(x), reinterpret_cast<const uint8_t*>(y)};
  const int column[] = {2, 4, 4}, line[] = {4, 1, 0};
  const auto copied = [&](int k, int) {
    return k % 4 == 3 ? row.old(k, 0) : src.get(column[k / 4] * 4 + k % 4, line[k / 4]);
  };
  // The box is compared with the unrounded point: 4.25 lies past its edge at 4 and is skipped,
  // though it would round to column 4, while the third point, at exactly 4, is copied.
  nearestRow(planes, points, 3, Box{0, 0, 4, 5});
  EXPECT_TRUE(row.holds([&](int k, int) { return k / 4 == 1 ? row.old(k, 0) : copied(k, 0); }));
  nearestRow(planes, points, 3);
  EXPECT_TRUE(row.holds(copied));

  to[0] = bytes(rect);
  nearestRectangle(planes, {1, 1, 4, 3}, {{{0.25, 0.5, 0, 0}, {0, 0, 1, 0.5}}});
  EXPECT_TRUE(rect.holds([&](int k, int j) {
    if (k < 4 || j < 1 || k % 4 == 3) return rect.old(k, j);
    return src.get(int(std::lrint(k / 4 * (0.25 * j + 0.5))) * 4 + k % 4, int(std::lrint(j + 0.5)));
  }));
}

TEST(WarpPlanes, AffineSpansFillEveryPlane) {
  const uint8_t a[] = {10, 20, 30, 40}, b[] = {0, 255, 0, 255}, c[] = {0, 1, 0, 1};
  const uint8_t* const from[] = {a, b, c};
  // Both ends count: {1, 2} fills pixels 1 and 2 of the first row, and {2, 1} is empty, so the
  // second row stays zero.
  const Span spans[] = {{1, 2}, {2, 1}};
  const Affine map = {{{0.25, 0, 0}, {-0.75, 0, 1.5}}};  // (0.25, 0.75) and (0.5, 0)
  using Pixels = std::array<std::array<uint8_t, 6>, 3>;
  const auto drawn = [&](kuviInterpolation code) {
    Pixels out = {};
    uint8_t* const to[] = {out[0].data(), out[1].data(), out[2].data()};
    affineSpans({formatOf<uint8_t, C1>, {2, 2}, from, 2, to, 3}, 0, spans, map, code);
    return out;
  };
  EXPECT_EQ(drawn(kuvInterpNearest), (Pixels{{{0, 30, 20}, {0, 0, 255}, {0, 0, 1}}}));
  // The first plane at (0.25, 0.75) gives 0.25 * 12.5 + 0.75 * 32.5 = 27.5, which becomes 28.
  EXPECT_EQ(drawn(kuvInterpLinear), (Pixels{{{0, 28, 15}, {0, 64, 128}, {0, 0, 1}}}));
}

}  // namespace
