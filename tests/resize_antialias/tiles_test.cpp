// Every call against the model. A call gets only the rectangle of the source that its taps span, next to an unreadable
// page.
#include <functional>

#include "resize_antialias/model.h"
#include "support/bordered.h"
#include "support/rounding_scope.h"

namespace {

template <class T>
using Content = std::function<T(int element, int y)>;

template <class T>
T noise(int element, int y) {
  // Thirds fill the last bits of floats.
  const T value = testValue<T>(y * 7919 + element);
  return std::is_floating_point_v<T> ? T(value / 3) : value;
}
constexpr double largestNoise = 100000.0 / 64 / 3;

// The samples of a tile along one axis, and the source positions that they span.
template <class Real>
struct Axis {
  std::vector<Sample<Real>> samples;
  int first = INT32_MAX, last = INT32_MIN, lowZone = 0, interior = 0;

  Axis(Method m, int srcLen, int dstLen, int begin, int count, kuviBorderType border, int lowSide, int highSide) {
    for (int d = begin; d < begin + count; ++d) {
      const auto& sample = samples.emplace_back(m, srcLen, dstLen, d, border & 15, border & lowSide, border & highSide);
      for (int tap : sample.taps) first = std::min(first, tap), last = std::max(last, tap);
      lowZone += sample.lowZone;
      interior += !sample.zone();
    }
  }
  int length() const { return last - first + 1; }
};

// Bit for bit; floating noise also stays close to the filter in exact arithmetic. Sums of integers under a cubic or a
// Lanczos filter may come in any order, which shows where they lie close to a half.
template <class T>
testing::AssertionResult tileIsRight(const Antialiaser<T>& a, int channels, kuviBorderType border, kuviRect tile,
                                     Guard guard = Guard::last, Content<T> content = nullptr,
                                     int rounding = FE_TONEAREST) {
  using Real = typename Element<T>::Real;
  const auto call = testing::Message() << "; type " << Exports<T>::type << ", C" << channels << (a.wide ? "R_L" : "R")
                                       << ", interpolation " << a.method.interpolation << ", radius "
                                       << a.method.halfLen << ", " << a.src.width << " x " << a.src.height << " to "
                                       << a.dst.width << " x " << a.dst.height << ", border " << border << ", tile at "
                                       << tile.x << ", " << tile.y;
  const Axis<Real> columns(a.method, a.src.width, a.dst.width, tile.x, tile.width, border, kuvBorderInMemLeft,
                           kuvBorderInMemRight);
  const Axis<Real> rows(a.method, a.src.height, a.dst.height, tile.y, tile.height, border, kuvBorderInMemTop,
                        kuvBorderInMemBottom);
  TestImage<T> src(columns.length(), rows.length(), channels, 3 * sizeof(T), 1, guard);
  TestImage<T> dst(tile.width, tile.height, channels, sizeof(T), 2, guard);
  for (int y = 0; y < src.height; ++y)
    for (int k = 0; k < src.width * channels; ++k) src.set(k, y, content ? content(k, y) : noise<T>(k, y));
  const kuviPoint origin = a.sourceOffset({tile.x, tile.y});
  const bool anyOrder = std::is_integral_v<T> && a.method.interpolation != kuvInterpLinear;
  const RoundingScope scope(rounding);
  const kuvStatus status = a.run(src.at(origin.x - columns.first, origin.y - rows.first), src.step(), dst,
                                 {tile.x, tile.y}, border);
  if (status != kuvStatusOk) return testing::AssertionFailure() << "status " << status << call;

  return dst.holds([&](int k, int y) {
    const int x = k / channels;
    const Element<T> e{channels, columns.samples[x], rows.samples[y], x - columns.lowZone >= columns.interior / 4 * 4};
    const auto at = [&](int column, int row) {
      return src.get((column - columns.first) * channels + k % channels, row - rows.first);
    };
    const T want = e.value(at), have = dst.get(k, y);
    if (std::is_floating_point_v<T> && !content) {
      EXPECT_NEAR(have, e.ideal(at), largestNoise * (sizeof(T) == 8 ? 1e-13 : 2e-6));
    }
    const double tolerance = 0.5 + 2e-6 * std::numeric_limits<T>::max();
    if (have != want && anyOrder && !e.zone() && std::abs(have - e.ideal(at)) < tolerance) return have;
    // Which NaN comes out is the compiler's choice of operands.
    return want != want && have != have ? have : want;
  }) << call;
}

template <class T>
testing::AssertionResult imageIsRight(Method m, kuviSize src, kuviSize dst, int channels, kuviBorderType border,
                                      Content<T> content = nullptr) {
  return tileIsRight(Antialiaser<T>(m, src, dst), channels, border, {0, 0, dst.width, dst.height}, Guard::last,
                     content);
}

template <class T>
std::vector<int> layoutsOf() {
  return sizeof(T) == 8 ? std::vector{1} : std::vector{1, 3, 4};
}

struct Resize {
  Method method;
  kuviSize src, dst;
};
// With the taps across and down.
const Resize resizes[] = {
    {linear, {9, 5}, {23, 11}},               // 2, 2
    {linear, {21, 30}, {21, 8}},              // 2, 8
    {linear, {46, 7}, {23, 9}},               // 4, 2
    {linear, {61, 17}, {22, 7}},              // 6, 6
    {linear, {80, 15}, {20, 10}},             // 8, 4
    {linear, {151, 45}, {23, 9}},             // 14, 10
    {cubic(), {41, 9}, {21, 9}},              // 8, 4
    {cubic(), {84, 9}, {21, 9}},              // 16, 4
    {cubic(), {12, 9}, {25, 14}},             // 4, 4
    {cubic(0.3f, 0.4f), {66, 40}, {22, 10}},  // 12, 16
    {lanczos2, {100, 25}, {23, 8}},           // 18, 14
    {lanczos3, {14, 27}, {31, 18}},           // 6, 10
    {lanczos3, {39, 12}, {26, 13}},           // 10, 6
    {lanczos3, {120, 18}, {25, 9}},           // 30, 12
    {linear, {62, 26}, {31, 13}},             // 4, 4
    {linear, {65, 40}, {13, 8}},              // 10, 10
    {linear, {136, 72}, {17, 9}},             // 16, 16
    {cubic(), {84, 36}, {21, 9}},             // 16, 16
    {lanczos3, {93, 51}, {31, 17}},           // 18, 18
    {lanczos3, {22, 60}, {20, 12}},           // 8, 30
};

template <class T>
class Antialiasing : public testing::Test {};
using Types = testing::Types<uint8_t, uint16_t, int16_t, float, double>;
TYPED_TEST_SUITE(Antialiasing, Types);

TYPED_TEST(Antialiasing, EveryNumberOfTapsInImagesAndTiles) {
  for (const auto& [method, src, dst] : resizes) {
    const Antialiaser<TypeParam> plain(method, src, dst), wide(method, src, dst, sizeof(TypeParam) < 8);
    const int w = dst.width, h = dst.height, x = w / 2, y = h / 2;
    for (int channels : layoutsOf<TypeParam>()) {
      ASSERT_TRUE(tileIsRight(plain, channels, kuvBorderReplicate, {0, 0, w, h}));
      ASSERT_TRUE(tileIsRight(plain, channels, kuvBorderInMem, {0, 0, w, h}));
      ASSERT_TRUE(tileIsRight(wide, channels, kuvBorderMirror, {x, y, w - x, h - y}, Guard::first));
      ASSERT_TRUE(tileIsRight(wide, channels, kuvBorderMirrorEdge, {1, 1, x, 3}, Guard::first));
      ASSERT_TRUE(tileIsRight(plain, channels, kuvBorderMirror, {x, y, 1, 1}));
    }
  }
}

// All but the first have a filter that is wider than the source.
TYPED_TEST(Antialiasing, EveryBorder) {
  const Resize cases[] = {{linear, {20, 14}, {6, 5}},
                          {lanczos3, {7, 4}, {2, 1}},
                          {cubic(), {2, 3}, {4, 5}},
                          {lanczos2, {1, 5}, {3, 2}},
                          {linear, {2, 1}, {1, 1}}};
  for (const auto& [method, src, dst] : cases) {
    const Antialiaser<TypeParam> a(method, src, dst);
    for (kuviBorderType border : borderTypes({kuvBorderReplicate, kuvBorderMirror, kuvBorderMirrorEdge}))
      ASSERT_TRUE(tileIsRight(a, layoutsOf<TypeParam>().back(), border, {0, 0, dst.width, dst.height}));
  }
}

// Integers become floats a batch of columns at a time, unless the filter is too wide for that.
TEST(AntialiasingCases, LongRows) {
  for (int channels : {1, 3, 4}) {
    for (int width : {2299, 1025, 37, 11, 5}) {
      EXPECT_TRUE(imageIsRight<uint8_t>(cubic(), {9000, 4}, {width, 2}, channels, 0x31));
      EXPECT_TRUE(imageIsRight<int16_t>(lanczos2, {4500, 4}, {width, 1}, channels, 0x33));
    }
  }
}

// Rows are added first, a strip at a time. Up to 64 taps down, one sum holds both parts of the weights: the third
// filter has 64 or 65 that aren't 0. The last two reach over as many rows as there is room for.
TEST(AntialiasingCases, LongRowsOfIntegers) {
  for (int channels : {1, 3, 4}) {
    for (kuviSize dst : {kuviSize{901, 5}, {700, 5}}) {
      EXPECT_TRUE(imageIsRight<uint8_t>(lanczos3, {2100, 15}, dst, channels, kuvBorderInMem));
      EXPECT_TRUE(imageIsRight<uint16_t>(lanczos3, {2100, 15}, dst, channels, kuvBorderInMem));
    }
    EXPECT_TRUE(imageIsRight<uint8_t>(lanczos3, {430, 86}, {40, 8}, channels, kuvBorderInMem));
    EXPECT_TRUE(imageIsRight<uint8_t>(lanczos3, {1600, 80}, {80, 4}, channels, kuvBorderInMem));
    EXPECT_TRUE(imageIsRight<uint8_t>(lanczos3, {1100, 110}, {40, 4}, channels, kuvBorderInMem));
    EXPECT_TRUE(imageIsRight<uint8_t>(cubic(), {350, 210}, {10, 6}, channels, kuvBorderInMem));
  }
}

// Each pixel of an image is the same in every tile, also where its value lies close to a half.
TEST(AntialiasingCases, TilesAgree) {
  for (kuviSize dst : {kuviSize{81, 54}, {60, 40}}) {
    const Antialiaser<uint16_t> a(lanczos3, {180, 120}, dst);
    TestImage<uint16_t> src(180, 120, 3), all(dst.width, dst.height, 3);
    for (int y = 0; y < 120; ++y)
      for (int k = 0; k < 540; ++k) src.set(k, y, noise<uint16_t>(k, y));
    ASSERT_EQ(a.run(src.data(), src.step(), all, {0, 0}, kuvBorderReplicate), 0);
    for (const kuviRect r : {kuviRect{0, 0, 1, dst.height}, {13, 9, 31, 7}, {7, 11, dst.width - 7, 1}}) {
      TestImage<uint16_t> tile(r.width, r.height, 3);
      const kuviPoint from = a.sourceOffset({r.x, r.y});
      ASSERT_EQ(a.run(src.at(from.x, from.y), src.step(), tile, {r.x, r.y}, kuvBorderReplicate), 0);
      EXPECT_TRUE(tile.holds([&](int k, int y) { return all.get(3 * r.x + k, r.y + y); }));
    }
  }
}

// A sum that is whole but for its last bit goes up or not, as the order of additions has it.
TEST(AntialiasingCases, LinearBitsInEveryRoundingMode) {
  for (int ratio : {2, 3, 5}) {
    const Antialiaser<uint8_t> a(linear, {17 * ratio, 9 * ratio}, {17, 9});
    for (int rounding : {FE_UPWARD, FE_DOWNWARD, FE_TOWARDZERO})
      EXPECT_TRUE(tileIsRight<uint8_t>(a, 1, kuvBorderInMem, {0, 0, 17, 9}, Guard::last, [](int, int) { return 100; },
                                       rounding));
  }
}

// Sums of 16 bits have few bits behind the point, so that the order down the lines shows in rounded results.
TEST(AntialiasingCases, OrderOfIntegerSums) {
  for (int height : {100, 120}) EXPECT_TRUE(imageIsRight<uint16_t>(linear, {900, height}, {300, 21}, 4, 1));
}

// An infinity spreads over its windows, also through a weight of 0. A -0 survives where no sum begins at 0.
TEST(AntialiasingCases, InfinitiesAndNegativeZeros) {
  const auto content = [](int k, int y) { return k == 19 && y == 3 ? INFINITY : -0.f; };
  for (const auto& [method, src, dst] : resizes)
    for (int channels : {1, 3, 4}) EXPECT_TRUE(imageIsRight<float>(method, src, dst, channels, 1, content));
  EXPECT_TRUE(imageIsRight<float>(linear, {90, 6}, {19, 6}, 1, 1, content));
}

TEST(AntialiasingCases, AbsurdFiltersSaturateOnTheirOwnSide) {
  for (Method m : {cubic(0, 3e5f), cubic(NAN, 0)}) {
    EXPECT_TRUE(imageIsRight<uint8_t>(m, {60, 40}, {23, 17}, 3, kuvBorderReplicate));
    EXPECT_TRUE(imageIsRight<int16_t>(m, {60, 40}, {23, 17}, 1, kuvBorderMirror));
  }
  // The weights inside the bright rows add up to 2, those outside to -1.
  const Content<uint16_t> bright = [](int, int y) { return y >= 25 && y < 45 ? 65535 : 0; };
  EXPECT_TRUE(imageIsRight<uint16_t>(cubic(2, 6.96f), {8, 60}, {8, 6}, 1, kuvBorderReplicate, bright));
}

// With a step of 0, one row stands for all rows of the source and around it.
template <class T>
std::vector<double> resizedRow(Method m, std::vector<double> pixels, int width, int kind, int rounding = FE_TONEAREST) {
  TestImage<T> src(int(pixels.size()), 1), dst(width, 1);
  for (int x = 0; x < src.width; ++x) src.set(x, 0, T(pixels[x]));
  const Antialiaser<T> a(m, {src.width, 4}, {width, 4});
  {
    const RoundingScope scope(rounding);
    EXPECT_EQ(a.run(src.data(), 0, dst, {0, 0}, kind | kuvBorderInMemTop | kuvBorderInMemBottom), 0);
  }
  std::vector<double> result;
  for (int x = 0; x < width; ++x) result.push_back(dst.get(x, 0));
  return result;
}

TEST(AntialiasingCases, WorkedByHand) {
  using Row = std::vector<double>;
  // Halving has the weights 1/8, 3/8, 3/8, 1/8.
  EXPECT_EQ(resizedRow<double>(linear, {8, 80, 800, 8000}, 2, kuvBorderReplicate), (Row{134, 4310}));
  EXPECT_EQ(resizedRow<float>(linear, {8, 80, 800, 8000}, 2, kuvBorderMirror), (Row{143, 3410}));
  // The first column has the weights -3, 29, 111 and -9 in 128ths.
  EXPECT_EQ(resizedRow<float>(cubic(), {0, 128}, 4, kuvBorderMirror)[0], 29 - 9);
  // The ends are truncated, and the rest is rounded as the caller says.
  const Row ripple = {0, 3, 3, 2, 3, 2, 2, 1};
  EXPECT_EQ(resizedRow<float>(linear, ripple, 4, kuvBorderReplicate), (Row{1.5, 2.625, 2.375, 1.5}));
  EXPECT_EQ(resizedRow<uint8_t>(linear, ripple, 4, kuvBorderReplicate), (Row{1, 3, 2, 1}));
  EXPECT_EQ(resizedRow<uint8_t>(linear, ripple, 4, kuvBorderReplicate, FE_UPWARD), (Row{1, 3, 3, 1}));
}

// With equal sizes a pixel keeps 1 - B / 3 of itself on each axis.
TEST(AntialiasingCases, CubicParametersInDoubles) {
  const Antialiaser<double> a(cubic(), {5, 5}, {5, 5});
  const GuardedBlock init(80);
  ASSERT_EQ(kuviResizeAntialiasingCubicInit_64f({5, 5}, {5, 5}, 1.0 / 3, 1.0 / 3, a.spec(), init.data()), 0);
  TestImage<double> src(5, 5), dst(5, 5);
  for (int i = 0; i < 25; ++i) src.set(i % 5, i / 5, i == 12 ? 81 : 0);
  ASSERT_EQ(a.run(src.data(), src.step(), dst, {0, 0}, kuvBorderReplicate), 0);
  EXPECT_NEAR(dst.get(2, 2), 64, 1e-12);
}

}  // namespace
