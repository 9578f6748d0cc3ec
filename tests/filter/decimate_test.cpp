// Decimation of rows and of columns.
#include <algorithm>

#include "kuvi/filter.h"
#include "support/guarded.h"

namespace {

struct Phase {
  int first;  // the line of its first tap, from the group's
  std::vector<int> taps;
};
// Each group of `lines` source lines gives one result per phase, and its phases together read from
// `before` lines ahead of the group to `behind` lines after it.
struct Fraction {
  kuviFraction code;
  int lines, before, behind;
  std::vector<Phase> phases;
};

const Fraction fractions[] = {
    {kuvFraction1_2, 2, 4, 4, {{-4, {2, -6, -15, 33, 114, 114, 33, -15, -6, 2}}}},
    {kuvFraction2_3, 3, 3, 3, {{-3, {2, -18, 27, 163, 102, -16, -5, 1}}, {-2, {1, -5, -16, 102, 163, 27, -18, 2}}}},
    {kuvFraction3_4,
     4,
     3,
     3,
     {{-3, {2, -15, 22, 187, 81, -23, 2}},
      {-2, {1, -4, -14, 145, 145, -14, -4, 1}},
      {0, {2, -23, 81, 187, 22, -15, 2}}}},
    {kuvFraction3_5,
     5,
     4,
     3,
     {{-4, {1, -2, -18, 49, 151, 92, -10, -9, 2}},
      {-2, {2, -9, -10, 92, 151, 49, -18, -2, 1}},
      {0, {1, -16, 13, 130, 130, 13, -16, 1}}}},
    {kuvFraction7_10,
     10,
     3,
     3,
     {{-3, {3, -17, 25, 171, 94, -20, -1, 1}},
      {-2, {1, -5, -15, 119, 160, 7, -13, 2}},
      {0, {2, -21, 46, 180, 70, -22, 1}},
      {1, {2, -9, -6, 141, 141, -6, -9, 2}},
      {3, {1, -22, 70, 180, 46, -21, 2}},
      {4, {2, -13, 7, 160, 119, -15, -5, 1}},
      {5, {1, -1, -20, 94, 171, 25, -17, 3}}}}};

// The source has just the lines that whole groups reach. `length` lines are decimated, each `across` pixels long.
::testing::AssertionResult decimates(const Fraction& f, bool columns, int length, int across, Guard guard, bool harsh) {
  // An incomplete group is dropped: 7 lines at 2/3 make 2 groups and 4 results, though the
  // function is still told 7.
  const int phases = static_cast<int>(f.phases.size()), groups = length / f.lines;
  const auto shape = [&](int lines) { return columns ? kuviSize{across, lines} : kuviSize{lines, across}; };
  const kuviSize all = shape(f.before + groups * f.lines + f.behind), results = shape(groups * phases);
  TestImage<uint8_t> src(all.width, all.height, 1, 3, length, guard), dst(results.width, results.height, 1, 2, 2);
  for (int y = 0; y < all.height && harsh; ++y)
    for (int x = 0; x < all.width; ++x) src.set(x, y, src.get(x, y) < 128 ? 0 : 255);

  const auto function = columns ? kuviDecimateFilterColumn_8u_C1R : kuviDecimateFilterRow_8u_C1R;
  // The pointer skips the lines that the first phases reach with their negative offsets.
  EXPECT_EQ(function(columns ? src.at(0, f.before) : src.at(f.before, 0), src.step(), shape(length), dst.data(),
                     dst.step(), f.code),
            kuvStatusOk);
  return dst.holds([&](int x, int y) {
    const int result = columns ? y : x;
    const Phase& phase = f.phases[result % phases];
    // Starting at 128 rounds to nearest. Result 4 at 3/4 is phase 1 of group 1, so its first line
    // is 3 + 4 - 2 = 5.
    int sum = 128, line = f.before + result / phases * f.lines + phase.first;
    for (int tap : phase.taps) sum += tap * (columns ? src.get(x, line++) : src.get(line++, y));
    // Negative taps carry sums out of range: at 1/2 the extremes 298 * 255 and -42 * 255 end as
    // 297 and -42 before the clamp.
    return static_cast<uint8_t>(std::clamp(sum >> 8, 0, 255));
  }) << "; fraction "
     << f.code << (columns ? ", columns of " : ", rows of ") << length;
}

TEST(Decimate, EveryFractionBothWays) {
  for (const Fraction& f : fractions)
    for (bool columns : {true, false}) {
      // Lengths from one group to 51 leave every possible remainder at each fraction.
      for (int length = f.lines; length < 52; ++length)
        for (Guard guard : {Guard::first, Guard::last})
          ASSERT_TRUE(decimates(f, columns, length, testWidths[length % 7], guard, false));
      // Black and white reach the largest sums.
      EXPECT_TRUE(decimates(f, columns, 200, 200, Guard::last, true));
      // A narrow image goes piece by piece.
      EXPECT_TRUE(decimates(f, columns, 900, 3, Guard::last, false));
    }
}

TEST(Decimate, ErrorsInTheirOrderAndRegionsWithoutAWholeGroup) {
  const TestImage<uint8_t> src(4, 4), dst(4, 4);
  for (auto function : {kuviDecimateFilterColumn_8u_C1R, kuviDecimateFilterRow_8u_C1R}) {
    const Tested tested(function);
    // Each call mends one fault and keeps the later ones, so the status shows the order of the
    // checks: pointer, steps, size, fraction.
    EXPECT_EQ(function(nullptr, 0, {0, 0}, dst.data(), 0, 5), kuvStatusNullPointer);
    EXPECT_EQ(function(src.data(), 4, {0, 0}, dst.data(), 0, 5), kuvStatusBadStep);
    EXPECT_EQ(function(src.data(), 4, {4, 0}, dst.data(), 4, 5), kuvStatusBadSize);
    for (int code : {-1, 5}) EXPECT_EQ(function(src.data(), 4, {4, 4}, dst.data(), 4, code), kuvStatusBadFraction);
    // Four lines hold no group of 5, so the call succeeds without a result and dst must stay as it
    // was.
    EXPECT_EQ(function(src.data(), 4, {4, 4}, dst.data(), 4, kuvFraction3_5), kuvStatusOk);
  }
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
