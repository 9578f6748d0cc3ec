// The filter resize: known weights and rows, and whole images against the filter in exact arithmetic.
#include <algorithm>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

using Row = std::vector<int>;
using Image = TestImage<uint8_t>;
// Checks the filter resize on single-channel bytes against results worked out apart from it:
// listed weights, columns and rows done one by one, waves, and the statuses of refused calls. The
// two resize helpers chain the size query, the Init and the call, which must come in that order,
// since the state's block takes its size from the first and its content from the second. The
// helper resized wraps one line into an image one pixel high or wide, so that a single direction
// can be tested alone. The last test calls the three functions itself.
constexpr kuviResizeFilterType hann = kuvResizeFilterHann, lanczos = kuvResizeFilterLanczos;

// The state lives in a block of just the size that the query gave, and only for this one resize. A
// failed assertion leaves this function alone: the caller still goes on and compares whatever dst
// holds.
void resize(const uint8_t* src, int srcStep, kuviSize from, uint8_t* dst, int dstStep, kuviSize to,
            kuviResizeFilterType filter) {
  int32_t bytes = 0;
  ASSERT_EQ(kuviResizeFilterGetSize_8u_C1R(from, to, filter, &bytes), 0);
  const GuardedBlock state(bytes);
  ASSERT_EQ(kuviResizeFilterInit_8u_C1R(state.as<ResizeFilterState>(), from, to, filter), 0);
  ASSERT_EQ(kuviResizeFilter_8u_C1R(src, srcStep, from, dst, dstStep, to, state.as<ResizeFilterState>()), 0);
}

void resize(const Image& src, Image& dst, kuviResizeFilterType filter) {
  resize(src.data(), src.step(), {src.width, src.height}, dst.data(), dst.step(), {dst.width, dst.height}, filter);
}

enum class Axis { across, down };

// Sends one line through the resize in one direction, while the other goes from 1 to 1. With ten
// values, length 20 and Axis::down, an image of 1 by 10 becomes 1 by 20, and the result is read
// down column 0. The values must lie in 0 to 255, as they are cast to bytes.
Row resized(const Row& line, int length, kuviResizeFilterType filter, Axis axis = Axis::across) {
  const bool across = axis == Axis::across;
  const int n = int(line.size());
  Image src(across ? n : 1, across ? 1 : n), dst(across ? length : 1, across ? 1 : length);
  for (int i = 0; i < n; ++i) src.set(across ? i : 0, across ? 0 : i, uint8_t(line[i]));
  resize(src, dst, filter);
  Row result;
  for (int i = 0; i < length; ++i) result.push_back(dst.get(across ? i : 0, across ? 0 : i));
  return result;
}

// Every sum of a column of noise, from the weights of a phase whose first tap is `firstTap` in the first period.
TEST(ResizeFilter, KnownWeights) {
  const struct {
    // A period is p source pixels that give q destination pixels. The weights belong to the
    // destination pixel at phase, and firstTap counts from the period's first source pixel.
    int p, q;
    kuviResizeFilterType filter;
    Axis axis;
    int phase, firstTap;
    // Every list adds up to 512 or 256, so a flat area keeps its level. The list {512} is for the
    // middle one of 67 pixels made from one: (33 + 0.5) / 67 - 0.5 is 0, so the source pixel is
    // copied.
    Row weights;  // in 512ths down, in 256ths across
  } cases[] = {
      {1, 2, lanczos, Axis::down, 0, -3, {4, -35, 139, 457, -68, 15}},
      {1, 2, hann, Axis::down, 1, -2, {8, -58, 453, 132, -24, 1}},
      {2, 1, hann, Axis::down, 0, -5, {0, 4, -12, -29, 66, 227, 227, 66, -29, -12, 4, 0}},
      {3, 1, lanczos, Axis::down, 0, -7, {2, 5, 0, -16, -25, 0, 65, 139, 172, 139, 65, 0, -25, -16, 0, 5, 2}},
      {3, 4, lanczos, Axis::down, 0, -3, {1, -16, 62, 499, -44, 10}},
      {4, 3, hann, Axis::down, 1, -2, {2, -8, -29, 291, 291, -29, -8, 2}},
      {11, 10, hann, Axis::down, 0, -2, {-10, 17, 466, 58, -20, 1}},
      {11, 10, lanczos, Axis::down, 0, -2, {-16, 19, 470, 63, -29, 5}},
      {5, 3, lanczos, Axis::down, 1, -2, {9, -16, -36, 145, 308, 145, -36, -16, 9}},
      {1, 67, hann, Axis::down, 33, 0, {512}},
      {1, 2, hann, Axis::across, 0, -3, {0, -12, 66, 227, -29, 4}},
      {2, 3, lanczos, Axis::across, 1, -2, {6, -35, 157, 157, -35, 6}},
      {2, 1, lanczos, Axis::across, 0, -5, {1, 4, -9, -17, 35, 114, 114, 35, -17, -9, 4, 1}},
      {11, 10, hann, Axis::across, 0, -2, {-5, 9, 232, 29, -10, 1}},
      {11, 10, lanczos, Axis::across, 0, -2, {-8, 9, 235, 31, -14, 3}},
      {4, 3, hann, Axis::across, 1, -2, {1, -4, -14, 145, 145, -14, -4, 1}},
      {5, 3, lanczos, Axis::across, 1, -2, {5, -8, -18, 72, 154, 72, -18, -8, 5}},
      {3, 1, lanczos, Axis::across, 0, -7, {1, 3, 0, -8, -12, 0, 33, 68, 86, 68, 33, 0, -12, -8, 0, 3, 1}},
  };
  constexpr int periods = 320;
  for (const auto& c : cases) {
    Row line(periods * c.p);
    for (size_t i = 0; i < line.size(); ++i) line[i] = testValue<uint8_t>(i);
    const Row result = resized(line, periods * c.q, c.filter, c.axis);
    const int bits = c.axis == Axis::down ? 9 : 8;
    for (int m = 0; m < periods; ++m) {
      // Starts at half of the last place, so that the shift rounds. In the first case, period 0
      // has the taps -3 to 2. The clamp turns the three negative ones into pixel 0, which then
      // counts 4 - 35 + 139 + 457 = 565, against -68 for pixel 1 and 15 for pixel 2. Negative
      // weights can push a sum outside 0 to 255, hence the clamp of the expected value.
      int sum = 1 << (bits - 1), tap = m * c.p + c.firstTap;
      for (int weight : c.weights) sum += weight * line[std::clamp(tap++, 0, periods * c.p - 1)];
      ASSERT_EQ(result[m * c.q + c.phase], std::clamp(sum >> bits, 0, 255))
          << "case " << &c - cases << ", period " << m;
    }
  }
}

// The same neighbourhood gives one level more or less behind the last whole step.
TEST(ResizeFilter, CommonRatiosEndInFinerWeights) {
  const auto spikes = [](int length, int first, int second) {
    Row line(length);
    line[first] = line[second] = 200;
    return line;
  };
  // Both spikes meet the same two phases, yet the first peaks at 178 and the second at 179.
  EXPECT_EQ(resized(spikes(10, 2, 8), 20, lanczos),
            (Row{6, 0, 0, 54, 178, 178, 54, 0, 0, 6, 2, 2, 6, 0, 0, 54, 179, 179, 54, 0}));
  // Each destination pixel covers four source pixels, and 1 and 33 both come second in their four:
  // 48 against 49.
  EXPECT_EQ(resized(spikes(36, 1, 33), 9, lanczos), (Row{48, 0, 1, 0, 0, 0, 0, 6, 49}));
  // The spikes are 40 pixels apart, which is eight periods of five and 24 pixels in the result. So
  // entry 24 answers to entry 0, with 87 for 88, and entry 25 to entry 1.
  const Row row = resized(spikes(45, 1, 41), 27, hann);
  EXPECT_EQ((Row{row[0], row[1], row[22], row[24], row[25]}), (Row{88, 55, 2, 87, 55}));
}

// Down first, to bytes, then across: an image gives what its columns and then its rows give one by one.
TEST(ResizeFilter, ImagesAreColumnsAndThenRows) {
  const kuviSize cases[][2] = {{{37, 21}, {50, 35}}, {{300, 40}, {270, 17}}, {{5, 3}, {2, 20}}, {{33, 18}, {33, 5}},
                               {{16, 19}, {7, 19}},  {{20, 4}, {20, 4}},     {{1, 1}, {3, 2}},  {{90, 70}, {1, 1}}};
  for (const auto& [from, to] : cases) {
    for (kuviResizeFilterType filter : {hann, lanczos}) {
      Image src(from.width, from.height, 1, 3, 1, filter == hann ? Guard::first : Guard::last),
          dst(to.width, to.height, 1, 5);
      resize(src, dst, filter);
      // Holds the picture between the two passes. For 37 by 21 to 50 by 35, 37 columns go from 21
      // to 35 pixels, then 35 rows from 37 to 50. As resized returns bytes, the rounding after the
      // first pass is part of the expected result.
      std::vector<Row> rows(to.height);
      for (int x = 0; x < from.width; ++x) {
        Row column;
        for (int y = 0; y < from.height; ++y) column.push_back(src.get(x, y));
        column = resized(column, to.height, filter, Axis::down);
        for (int y = 0; y < to.height; ++y) rows[y].push_back(column[y]);
      }
      for (Row& row : rows) row = resized(row, to.width, filter);
      EXPECT_TRUE(dst.holds([&](int x, int y) { return uint8_t(rows[y][x]); })) << from.width << " to " << to.width;
    }
  }
}

// All of the source is read before the first pixel is written.
TEST(ResizeFilter, TheDestinationMayLieOnTheSource) {
  const kuviSize cases[][2] = {{{37, 21}, {50, 45}}, {{40, 50}, {40, 33}}, {{20, 40}, {47, 40}}, {{50, 9}, {3, 1}}};
  for (const auto& [from, to] : cases) {
    // The shared image has room for each source from row 0 and each result from row 2: no width is
    // over 50, and the tallest result, 45 rows, ends within the 52.
    Image src(from.width, from.height), apart(to.width, to.height), both(50, 52);
    resize(src, apart, lanczos);
    for (int y = 0; y < from.height; ++y)
      for (int x = 0; x < from.width; ++x) both.set(x, y, src.get(x, y));
    // The first row written lands on source row 2, which a resize working row by row could still
    // need.
    resize(both.data(), both.step(), from, both.at(0, 2), both.step(), to, lanczos);
    for (int y = 0; y < to.height; ++y)
      ASSERT_EQ(std::memcmp(both.at(0, y + 2), apart.at(0, y), to.width), 0) << from.width << ", row " << y;
  }
}

// From 10000 to 28703 a running sum of the Hann kind's coordinates would drift by four pixels.
TEST(ResizeFilter, WavesKeepTheirPlace) {
  // Stays between 28 and 228, so the wave itself is never cut off at 0 or 255.
  const auto wave = [](double x) { return 128 + 100 * std::sin(x / 8); };
  for (const auto& [from, to] : {std::pair{10000, 28703}, {700, 601}, {1000, 377}}) {
    for (kuviResizeFilterType filter : {hann, lanczos}) {
      Row line(from);
      for (int x = 0; x < from; ++x) line[x] = int(std::lround(wave(x)));
      const Row result = resized(line, to, filter);
      // Ten pixels at each end are left out, where the taps would need the wave beyond the line.
      // It climbs by up to 12.5 levels a pixel, so a drift of four pixels could cost 50 levels,
      // far more than the 2 allowed.
      for (int x = 10; x < to - 10; ++x)
        ASSERT_NEAR(result[x], wave((x + 0.5) * from / to - 0.5), 2) << to << ": " << x;
    }
  }
}

TEST(ResizeFilter, SizesAndErrors) {
  const kuviSize side13{13, 13}, huge{50000, 50000};
  int32_t bytes = 0;
  EXPECT_EQ(kuviResizeFilterGetSize_8u_C1R(side13, side13, hann, &bytes), 0);
  // Sizes are checked first, then the filter, the pointer, and last whether the state would be too
  // large. Each of these three calls also has the fault that comes next.
  EXPECT_EQ(kuviResizeFilterGetSize_8u_C1R(side13, {0, 1}, 2, nullptr), kuvStatusBadSize);
  EXPECT_EQ(kuviResizeFilterGetSize_8u_C1R(huge, huge, 2, nullptr), kuvStatusBadMode);
  EXPECT_EQ(kuviResizeFilterGetSize_8u_C1R(huge, huge, hann, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviResizeFilterGetSize_8u_C1R({INT32_MAX, INT32_MAX}, {1, 1}, hann, &bytes), kuvStatusSizeTooLarge);
  // Still the size for 13 by 13, as the refused queries wrote nothing.
  EXPECT_EQ(bytes, 3072);

  const GuardedBlock block(bytes);
  auto* const state = block.as<ResizeFilterState>();
  // Here the pointer comes first, unlike in the size query.
  EXPECT_EQ(kuviResizeFilterInit_8u_C1R(nullptr, {0, 1}, side13, 2), kuvStatusNullPointer);
  EXPECT_EQ(kuviResizeFilterInit_8u_C1R(state, {0, 1}, side13, 2), kuvStatusBadSize);
  EXPECT_EQ(kuviResizeFilterInit_8u_C1R(state, huge, huge, 2), kuvStatusBadMode);
  EXPECT_EQ(kuviResizeFilterInit_8u_C1R(state, huge, huge, hann), kuvStatusSizeTooLarge);
  EXPECT_TRUE(block.untouched());

  Image src(13, 13), dst(13, 13);
  const auto call = [&](int srcStep, kuviSize from, int dstStep, kuviSize to, ResizeFilterState* pState) {
    return kuviResizeFilter_8u_C1R(src.data(), srcStep, from, dst.data(), dstStep, to, pState);
  };
  // From here each call mends what the one before was refused for, and the source's step and size
  // come before the destination's.
  EXPECT_EQ(call(0, {0, 1}, 0, {1, 0}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(call(0, {0, 1}, 0, {1, 0}, state), kuvStatusBadStep);
  EXPECT_EQ(call(13, {0, 1}, 0, {1, 0}, state), kuvStatusBadSize);
  EXPECT_EQ(call(13, side13, 0, {1, 0}, state), kuvStatusBadStep);
  EXPECT_EQ(call(13, side13, 13, {1, 0}, state), kuvStatusBadSize);
  // The arguments are right by now, but the block has not been through a successful Init. After
  // one for 13 by 13 it is still refused for a width of 12, as a state serves only the sizes it
  // was made for.
  EXPECT_EQ(call(13, side13, 13, side13, state), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviResizeFilterInit_8u_C1R(state, side13, side13, hann), 0);
  EXPECT_EQ(call(13, side13, 13, {12, 13}, state), kuvStatusSpecMismatch);
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
