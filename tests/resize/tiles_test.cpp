// Every call against the model, bit for bit. A call gets only the rectangle of the source that its taps span, next to
// an unreadable page.
#include <cfenv>
#include <functional>

#include "resize/model.h"

namespace {

// The element argument counts channel values along a source row, column * channels + channel. Both
// arguments are positions in the whole source, so they fall below 0 where a border is read from
// memory.
template <class T>
using Content = std::function<T(int element, int y)>;

// The offsets keep the argument of testValue from going negative down to row -9 and element -99,
// which together give 0. Rows of up to 7919 elements share no argument with each other.
template <class T>
T noise(int element, int y) {
  // Thirds fill the last bits of floats.
  const T value = testValue<T>((y + 9) * 7919 + element + 99);
  return std::is_floating_point_v<T> ? T(value / 3) : value;
}

// The lowest and highest source position that a list of samples reads, both included. The start
// values are inverted so that the first tap sets both ends. Without a tap they stay inverted and
// length() means nothing, so a tile needs at least one pixel each way.
struct Span {
  int first = INT32_MAX, last = INT32_MIN;
  explicit Span(const std::vector<Sample>& samples) {
    // A mirrored border can put taps out of order, so the ends are searched for among all of them.
    for (const Sample& s : samples)
      for (int tap : s.taps) first = std::min(first, tap), last = std::max(last, tap);
  }
  int length() const { return last - first + 1; }
};

struct Case {
  kuviSize src, dst;
  kuviBorderType border;
  int channels;
};

// Asks the model which source positions each column and row of the tile reads, builds a source of
// just that span, runs the call on it and works out every result element again from the same taps.
// The rectangle changes with the tile but its content does not, because it is filled by position
// in the whole source.
template <class T>
testing::AssertionResult tileIsRight(const Resizer<T>& resizer, Case c, kuviRect tile, Guard guard,
                                     Content<T> content = noise<T>) {
  const Method m = resizer.method;
  // The low four bits of a border are its kind; the in-memory sides are separate bits and are
  // tested one by one below.
  const int kind = c.border & 15, n = c.channels;
  const auto call = testing::Message() << "; type " << Exports<T>::type << ", C" << n << (resizer.wide ? "R_L" : "R")
                                       << ", interpolation " << m.interpolation << " of " << m.halfLen
                                       << (m.fast ? ", fast, " : ", ") << c.src.width << " x " << c.src.height << " to "
                                       << c.dst.width << " x " << c.dst.height << ", border " << c.border
                                       << ", tile at " << tile.x << ", " << tile.y;
  // Samples are made for positions in the whole destination, not in the tile, so a tile must give
  // the same pixels as a call for the full image.
  std::vector<Sample> columns, rows;
  for (int x = tile.x; x < tile.x + tile.width; ++x)
    columns.emplace_back(m, c.src.width, c.dst.width, x, kind, c.border & kuvBorderInMemLeft,
                         c.border & kuvBorderInMemRight);
  for (int y = tile.y; y < tile.y + tile.height; ++y)
    rows.emplace_back(m, c.src.height, c.dst.height, y, kind, c.border & kuvBorderInMemTop,
                      c.border & kuvBorderInMemBottom);

  const Span across(columns), down(rows);
  // Source column c is stored at column c - across.first, and rows likewise. If the taps begin at
  // -2, source column 0 is the image's column 2.
  TestImage<T> src(across.length(), down.length(), n, 3 * sizeof(T), 1, guard),
      dst(tile.width, tile.height, n, sizeof(T), 2, guard);
  for (int y = 0; y < src.height; ++y)
    for (int k = 0; k < src.width * n; ++k) src.set(k, y, content(across.first * n + k, down.first + y));
  // The call wants a pointer to the tile's own place in the source. That place is given in
  // whole-source coordinates and has to be shifted into the small image.
  const kuviPoint origin = resizer.sourceOffset({tile.x, tile.y});
  const kuvStatus status = resizer.run(src.at(origin.x - across.first, origin.y - down.first), src.step(), dst,
                                       {tile.x, tile.y}, c.border);
  if (status != kuvStatusOk) return testing::AssertionFailure() << "status " << status << call;

  // Columns that cross the low edge come first, then the interior, then those that cross the high
  // edge, so left is also the index of the first interior column.
  const int left = int(std::count_if(columns.begin(), columns.end(), [](const Sample& s) { return s.lowZone; }));
  const int interior = int(std::count_if(columns.begin(), columns.end(), [](const Sample& s) { return !s.zone(); }));
  return dst.holds([&](int k, int y) {
    // The last argument marks columns past the last whole group of four in the interior. With left
    // 2 and interior 10, columns 2 to 9 are in whole groups and those from 10 on are marked.
    Element<T> e{m, n, kind, columns[k / n], rows[y], k / n - left >= interior / 4 * 4};
    for (size_t r = 0; r < e.y.taps.size(); ++r)
      for (size_t t = 0; t < e.x.taps.size(); ++t)
        e.p[r][t] = src.get((e.x.taps[t] - across.first) * n + k % n, e.y.taps[r] - down.first);
    // Which NaN comes out is the compiler's choice of operands.
    const T want = e.value(), have = dst.get(k, y);
    // Two NaNs count as equal: the value found is handed back as the one wanted. If only one of
    // them is NaN, want is returned and the comparison fails.
    return want != want && have != have ? have : want;
  }) << call;
}

template <class T>
testing::AssertionResult imageIsRight(Method m, Case c, Content<T> content = noise<T>) {
  return tileIsRight(Resizer<T>(m, c.src, c.dst), c, {0, 0, c.dst.width, c.dst.height}, Guard::last, content);
}

// The numbers in hex join a kind, the last digit, with bits for sides that lie in memory, so that
// one call meets both sorts of edge.
std::vector<kuviBorderType> bordersOf(Method m, bool wide) {
  if (m.interpolation == kuvInterpNearest) return {kuvBorderInMem};
  if (wide) return {kuvBorderReplicate, 0xA1};
  if (m.interpolation == kuvInterpLanczos) return {kuvBorderReplicate, kuvBorderInMem, 0x51};
  return {kuvBorderReplicate, kuvBorderMirror, kuvBorderMirrorEdge, kuvBorderInMem, 0x63, 0x94};
}

// Enlarged, reduced, mixed, halved, equal; so far reduced that taps lie apart; and to a single pixel.
constexpr kuviSize sizePairs[][2] = {{{6, 6}, {23, 19}},   {{41, 9}, {62, 14}}, {{57, 17}, {37, 10}},
                                     {{30, 23}, {22, 25}}, {{38, 12}, {19, 6}}, {{21, 7}, {21, 7}},
                                     {{150, 40}, {13, 3}}, {{7, 8}, {1, 1}}};

// An ASSERT leaves only the function it stands in, so a failure ends the check of this type while
// the caller goes on to the next.
template <class T>
void checkMethod(Method m) {
  for (const auto& [src, dst] : sizePairs) {
    for (bool wide : {false, true}) {
      const Resizer<T> resizer(m, src, dst, wide);
      // For 23 x 19 the second tile is 12 x 10 at 11, 9. For a single pixel x and y are 0 and it
      // is the whole image again.
      const int w = dst.width, h = dst.height, x = w / 2, y = h / 2;
      for (kuviBorderType border : bordersOf(m, wide)) {
        for (int channels : {1, 3, 4}) {
          const Case c{src, dst, border, channels};
          // The guard changes places between this tile and the next, and again with the wide form,
          // so each form meets both placements.
          ASSERT_TRUE(tileIsRight(resizer, c, {0, 0, w, h}, wide ? Guard::first : Guard::last));
          ASSERT_TRUE(tileIsRight(resizer, c, {x, y, w - x, h - y}, wide ? Guard::last : Guard::first));
          // At width 1, x is 0 and the tile would be empty. Rows 1 and 2 need a destination at
          // least 3 high, which holds for every wider pair in sizePairs.
          if (w > 1 && (border & 15) != kuvBorderMirrorEdge) {
            ASSERT_TRUE(tileIsRight(resizer, c, {1, 1, x, 2}, Guard::last));
          }
        }
      }
    }
  }
}

void checkCommonTypes(Method m) {
  checkMethod<uint8_t>(m);
  checkMethod<uint16_t>(m);
  checkMethod<int16_t>(m);
  checkMethod<float>(m);
}

TEST(Resize, Nearest) { checkCommonTypes(nearest); }

TEST(Resize, Linear) {
  checkCommonTypes(linear);
  checkMethod<double>(linear);
}

TEST(Resize, Cubic) { checkCommonTypes(cubic()); }

TEST(Resize, Lanczos) {
  checkCommonTypes(lanczos3);
  checkMethod<float>(lanczos2);
}

TEST(Resize, FastMode) {
  for (Method m : {linear, cubic(), lanczos2, lanczos3}) checkMethod<uint8_t>(fast(m));
}

TEST(Resize, TheSmallestSources) {
  for (Method m : {nearest, linear, cubic(), lanczos2}) {
    // The source is as wide as the filter has taps, 2 * halfLen. The maximum keeps one pixel for a
    // method whose halfLen is 0.
    const int side = std::max(1, 2 * m.halfLen);
    for (kuviBorderType border : bordersOf(m, false)) {
      EXPECT_TRUE(imageIsRight<float>(m, {{side, side}, {17, 9}, border, 3}));
      EXPECT_TRUE(imageIsRight<uint8_t>(m.halfLen ? fast(m) : m, {{side, side}, {17, 9}, border, 1}));
    }
  }
}

// Long rows meet many fractions. The last pair is absurd: fixed point wraps, and floats leave the range of integers.
TEST(Resize, WeightsOfEveryFormula) {
  // 307 and 1000 have no common factor, so no two of the 1000 columns fall on the same fraction
  // between source pixels.
  const Case c{{307, 6}, {1000, 7}, kuvBorderReplicate, 1};
  for (Method m : {cubic(1, 0), cubic(0.5f, 0.3f), cubic(1 / 3.f, 1 / 3.f), lanczos2, lanczos3, cubic(9000, -7000)}) {
    EXPECT_TRUE(imageIsRight<float>(m, c));
    EXPECT_TRUE(imageIsRight<int16_t>(m, c));
    EXPECT_TRUE(imageIsRight<uint8_t>(fast(m), c));
  }
  // For integers the allowance for NaN in tileIsRight never applies, so the converted value has to
  // match the model exactly.
  EXPECT_TRUE(imageIsRight<int16_t>(cubic(NAN, 0), c));
}

// Integers become floats a batch of columns at a time.
TEST(Resize, RowsOfSeveralBatches) {
  for (Method m : {linear, cubic(), lanczos3})
    for (int channels : {1, 3, 4})
      for (int width : {900, 1531, 3500})
        EXPECT_TRUE(imageIsRight<uint16_t>(m, {{width, 6}, {1031, 2}, 0x31, channels}));
}

// With enough source rows, neighbouring results share their loads, strip by strip. The sources are enlarged, reduced
// about as far as that goes for each size of pixel, and reduced further.
template <class T>
void checkSharedLoads(Method m, int channels, kuviSize dst, std::initializer_list<int> srcWidths) {
  for (int width : srcWidths) {
    const Case c{{width, 70}, dst, kuvBorderReplicate, channels};
    const Resizer<T> resizer(m, c.src, dst);
    ASSERT_TRUE(tileIsRight(resizer, c, {0, 0, dst.width, dst.height}, Guard::last));
    // The two inner tiles differ by one column, 42 and 41 for a width of 61, so both an even and
    // an odd count are left for the end of a row.
    ASSERT_TRUE(tileIsRight(resizer, c, {9, 0, dst.width - 19, dst.height}, Guard::first));
    ASSERT_TRUE(tileIsRight(resizer, c, {9, 0, dst.width - 20, dst.height}, Guard::last));
  }
}

TEST(Resize, ResultsThatShareTheirLoads) {
  constexpr kuviSize narrow{61, 34}, wide{2903, 30};
  for (Method m : {nearest, linear, lanczos3, fast(linear), fast(cubic())}) {
    checkSharedLoads<uint8_t>(m, 1, narrow, {7, 23, 100, 119, 125, 280, 290, 305, 310, 500, 530});
    checkSharedLoads<uint8_t>(m, 3, narrow, {7, 23, 59, 63, 100, 183, 190, 244, 250});
    checkSharedLoads<uint8_t>(m, 3, wide, {4001});
    if (!m.fast) checkSharedLoads<int16_t>(m, 1, narrow, {7, 23, 100, 140, 150, 250});
  }
  checkSharedLoads<uint8_t>(fast(linear), 4, narrow, {7, 23, 100, 119, 125});
  checkSharedLoads<uint8_t>(fast(linear), 4, wide, {2001});
  checkSharedLoads<uint16_t>(cubic(), 1, wide, {2000});
  checkSharedLoads<float>(nearest, 1, {4200, 36}, {3001, 7001});
}

// Infinities show which blends a zone leaves out, and that a tap of weight 0 is multiplied.
TEST(Resize, InfinitiesAndNegativeZeros) {
  // Infinity times a weight of 0 is NaN, so a skipped tap shows. A sum stays -0 only if each of
  // its terms is -0, so one that starts from +0 shows too. An infinity recurs every 23 elements
  // along a row.
  const auto content = [](int k, int y) { return (k * 5 + y * 3 + 99) % 23 == 0 ? INFINITY : -0.f; };
  // Enlarging 12 to 36 puts columns 1, 4, 7 and so on right on a source pixel, where the other
  // taps weigh 0 or nearly 0.
  for (Method m : {nearest, linear, cubic(), lanczos3})
    for (kuviBorderType border : bordersOf(m, false))
      for (int channels : {1, 3}) EXPECT_TRUE(imageIsRight<float>(m, {{12, 12}, {36, 29}, border, channels}, content));
}

TEST(Resize, HalvesNarrowImages) {
  EXPECT_TRUE(imageIsRight<int16_t>(linear, {{14, 4}, {7, 2}, kuvBorderReplicate, 3}));
  EXPECT_TRUE(imageIsRight<uint16_t>(linear, {{2, 2}, {1, 1}, kuvBorderInMem, 1}));
}

// The pixels fill the source row by row and start over when they run out, so four values in a 4 x
// 2 source make two equal rows.
template <class T>
std::vector<int> resized(Method m, kuviSize srcSize, std::vector<int> pixels, kuviSize dstSize, kuviBorderType border,
                         int rounding = FE_TONEAREST) {
  TestImage<T> src(srcSize.width, srcSize.height), dst(dstSize.width, dstSize.height);
  for (int i = 0; i < src.width * src.height; ++i) src.set(i % src.width, i / src.width, T(pixels[i % pixels.size()]));
  const Resizer<T> resizer(m, srcSize, dstSize);
  // The mode changes only after the Resizer has its weights and is set back before anything else
  // runs. EXPECT_EQ does not leave the function, so the mode is restored even when the call fails.
  std::fesetround(rounding);
  EXPECT_EQ(resizer.run(src.data(), src.step(), dst, {0, 0}, border), 0);
  std::fesetround(FE_TONEAREST);
  std::vector<int> result;
  for (int i = 0; i < dst.width * dst.height; ++i) result.push_back(dst.get(i % dst.width, i / dst.width));
  return result;
}

TEST(Resize, WorkedByHand) {
  using Pixels = std::vector<int>;
  const Pixels square = {10, 200, 50, 90};
  // The three columns lie at -1/6, 1/2 and 7/6. The outer ones take the edge pixel, and the centre
  // is (10 + 200 + 50 + 90) / 4 = 87.5, which gives 88.
  EXPECT_EQ(resized<uint8_t>(fast(linear), {2, 2}, square, {3, 3}, 1), (Pixels{10, 105, 200, 30, 88, 145, 50, 70, 90}));
  EXPECT_EQ(resized<uint8_t>(fast(linear), {2, 2}, square, {3, 3}, 3), (Pixels{45, 99, 154, 50, 88, 126, 55, 76, 97}));
  // Here the pixel beyond the edge is the other one, with weight 1/6. At the top left 10 and 200
  // give 41.67, 50 and 90 give 56.67, and together they make 44.17. Fast mode comes to 45 there.
  EXPECT_EQ(resized<uint8_t>(linear, {2, 2}, square, {3, 3}, 3), (Pixels{44, 99, 154, 49, 88, 126, 54, 76, 98}));
  // The centres 0.75, 2.25, 3.75 and 5.25 are cut to whole pixels.
  EXPECT_EQ(resized<uint8_t>(nearest, {6, 1}, {0, 1, 2, 3, 4, 5}, {4, 1}, 1), (Pixels{0, 2, 3, 5}));
  // The model's own weights, at known values.
  EXPECT_EQ(Sample(fast(cubic()), 4, 8, 3, 1, false, false).fixedWeights, (Pixels{-1151, 14208, 3712, -383}));
  EXPECT_EQ(Sample(fast(lanczos2), 4, 8, 3, 1, false, false).fixedWeights, (Pixels{-1374, 14231, 3817, -290}));
  // Column 1 lies at 1.5 * 2 - 0.5 = 2.5, midway between two pixels, hence the symmetry.
  EXPECT_EQ(Sample(fast(lanczos3), 8, 4, 1, 1, false, false).fixedWeights,
            (Pixels{400, -2226, 10017, 10017, -2226, 400}));
}

// Exact halving of 16 bits rounds to even whatever the caller's mode; with a mirror it is an ordinary blend.
// So is that of bytes, whose fast mode takes halves up.
TEST(Resize, RoundsAsTheCallerDoes) {
  // Both rows are equal, so the exact results are 2.5 and -2.5. Upward they give 3 and -2, to even
  // 2 and -2.
  const std::vector<int> halves = {2, 3, -2, -3};
  EXPECT_EQ(resized<int16_t>(linear, {4, 2}, halves, {2, 1}, kuvBorderMirror, FE_UPWARD), (std::vector{3, -2}));
  EXPECT_EQ(resized<int16_t>(linear, {4, 2}, halves, {2, 1}, kuvBorderReplicate, FE_UPWARD), (std::vector{2, -2}));
  // The exact results are 2.5 and 3.5: 2 and 4 to even, 2 and 3 downward, 3 and 4 with halves up.
  const std::vector<int> bytes = {2, 3, 3, 4};
  EXPECT_EQ(resized<uint8_t>(linear, {4, 2}, bytes, {2, 1}, kuvBorderReplicate), (std::vector{2, 4}));
  EXPECT_EQ(resized<uint8_t>(linear, {4, 2}, bytes, {2, 1}, kuvBorderReplicate, FE_DOWNWARD), (std::vector{2, 3}));
  EXPECT_EQ(resized<uint8_t>(fast(linear), {4, 2}, bytes, {2, 1}, kuvBorderMirror, FE_DOWNWARD), (std::vector{3, 4}));
}

TEST(Resize, ImagesStoredBottomUpAtOddAddresses) {
  for (Method m : {nearest, linear, lanczos3}) {
    TestImage<uint16_t> src(20, 9, 3), upright(31, 14, 3);
    const Resizer<uint16_t> resizer(m, {20, 9}, {31, 14});
    // The upright result is the reference here; the model is not asked.
    ASSERT_EQ(resizer.run(src.data(), src.step(), upright, {0, 0}, kuvBorderReplicate), 0);

    const GuardedBlock from(9 * src.step()), to(14 * upright.step()), buffer(4000);
    // Row 0 goes to the end of the block. The call then gets a pointer to that last row and a
    // negative step, and so walks the same picture.
    for (int y = 0; y < 9; ++y) std::memcpy(from.data() + (8 - y) * src.step(), src.at(0, y), src.step());
    ASSERT_EQ(Exports<uint16_t>::call({m.interpolation,
                                       3,
                                       false,
                                       from.data() + 8 * src.step(),
                                       -src.step(),
                                       to.data() + 13 * upright.step(),
                                       -upright.step(),
                                       {0, 0},
                                       {31, 14},
                                       kuvBorderReplicate,
                                       resizer.spec(),
                                       buffer.data()}),
              0);
    for (int y = 0; y < 14; ++y)
      EXPECT_EQ(std::memcmp(to.data() + (13 - y) * upright.step(), upright.at(0, y), upright.step()), 0);
  }
}

}  // namespace
