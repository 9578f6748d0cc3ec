// Local binary patterns and their distances against their definitions.
#include <bit>
#include <cmath>

#include "support/regions.h"

namespace {

// The bit of each neighbour in mode 1, as a hexadecimal digit.
using Drawing = std::vector<std::string>;
// The digits run clockwise. The square and the diamond have eight neighbours and fill a code of 8
// bits; the circle has sixteen, 0 to f, and fills one of 16. A dot is a place that isn't compared.
const Drawing square = {"012", "7.3", "654"}, diamond = {"..1..", ".0.2.", "7...3", ".6.4.", "..5.."},
              circle = {".234.", "01.56", "f...7", "ed.98", ".cba."};

template <class Code, class T>
Code codeAt(const BorderedImage<T>& src, const Drawing& drawing, int mode, int x, int y) {
  const int r = static_cast<int>(drawing.size()) / 2, n = 8 * sizeof(Code);
  int code = 0;
  for (int dy = -r; dy <= r; ++dy) {
    for (int dx = -r; dx <= r; ++dx) {
      const char digit = drawing[dy + r][dx + r];
      // Written as a negated >= so that a NaN, as the neighbour or as the centre, leaves the bit
      // at 0.
      if (digit == '.' || !(src.extended(x + dx, y + dy) >= src.extended(x, y))) continue;
      // The place of neighbour k in modes 0 to 3. For n = 8, neighbour 3 goes to bit 5, 3, 4 or 4,
      // and neighbour 0 to bit 0, 0, 7 or 1. Only the two low bits of the mode count, so -2 acts
      // as 2 and 5 as 1.
      const int k = digit <= '9' ? digit - '0' : digit - 'a' + 10, bit[] = {(n - k) % n, k, n - 1 - k, (k + 1) % n};
      code |= 1 << bit[mode & 3];
    }
  }
  return static_cast<Code>(code);
}

// The same sides in memory, with a kind and higher bits that must not count.
kuviBorderType withRubbish(kuviBorderType border, int turn) {
  return (border & kuvBorderInMem) | turn % 16 | turn << 8;
}

template <class T, class Code>
void checkPatterns(kuvStatus (*function)(const T*, int32_t, Code*, int32_t, kuviSize, int32_t, kuviBorderType),
                   const Drawing& drawing) {
  const Tested tested(function);
  const int side = static_cast<int>(drawing.size());
  int turn = 0;
  const auto check = [&](kuviSize size, kuviBorderType border) {
    // Runs from -2 to 6, so modes outside 0 to 3 are tried as well.
    const int mode = ++turn % 9 - 2;
    SCOPED_TRACE(describe(size, border) + ", mode " + std::to_string(mode));
    BorderedImage<T> src(size, 1, marginsOf({side, side}), border, 1, turn);
    // Every third turn gives floats that are hard to compare: NaN, the infinities, both zeros,
    // which are equal, and a denormal.
    if (std::is_floating_point_v<T> && turn % 3 == 0)
      paint(src.memory, [](int x, int y) {
        return std::array{NAN, INFINITY, -INFINITY, 0.f, -0.f, 1e-45f}[testValue<uint8_t>(x + 999 * y) % 6];
      });
    TestImage<Code> dst(size.width, size.height, 1, 3);
    ASSERT_EQ(function(src.data(), src.step(), dst.data(), dst.step(), size, mode, withRubbish(border, turn)), 0);
    ASSERT_TRUE(dst.holds([&](int x, int y) { return codeAt<Code>(src, drawing, mode, x, y); }));
  };
  for (kuviBorderType border : borderTypes({kuvBorderReplicate}))
    for (kuviSize size : regionSizes) check(size, border);
  check({4097, 5}, kuvBorderReplicate);

  Code code;
  EXPECT_EQ(function(nullptr, 0, &code, 0, {0, 1}, 0, 0), kuvStatusNullPointer);
  const T pixel = 1;
  EXPECT_EQ(function(&pixel, 0, nullptr, 0, {0, 1}, 0, 0), kuvStatusNullPointer);
  EXPECT_EQ(function(&pixel, 0, &code, 0, {1, 0}, 0, 0), kuvStatusBadSize);
  // Steps of 0 are accepted even for two rows, which then share one pixel and one code.
  EXPECT_EQ(function(&pixel, 0, &code, 0, {1, 2}, 0, 0), kuvStatusOk);
}

TEST(Patterns, OfEveryForm) {
  checkPatterns(kuviLBPImageMode3x3_8u_C1R, square);
  checkPatterns(kuviLBPImageMode3x3_32f8u_C1R, square);
  checkPatterns(kuviLBPImageMode5x5_8u_C1R, diamond);
  checkPatterns(kuviLBPImageMode5x5_32f8u_C1R, diamond);
  checkPatterns(kuviLBPImageMode5x5_8u16u_C1R, circle);
  checkPatterns(kuviLBPImageMode5x5_32f16u_C1R, circle);
}

TEST(Patterns, OfARampInEachMode) {
  const uint8_t ramp[] = {10, 11, 12, 13};
  // Around the 11, the neighbours to the left are 10 and miss their bits: 0, 1, 2 and c to f. The
  // bits 3 to 11 stay, which is 0x0FF8 in mode 1; mode 0 moves them to 5 to 13, modes 2 and 3 to 4
  // to 12. The first pixel has nothing smaller near it, hence 0xFFFF.
  const uint16_t second[] = {0x3FE0, 0x0FF8, 0x1FF0, 0x1FF0};
  for (int mode = 0; mode < 4; ++mode) {
    uint16_t codes[4];
    ASSERT_EQ(kuviLBPImageMode5x5_8u16u_C1R(ramp, 4, codes, 8, {4, 1}, mode, 0), 0);
    EXPECT_EQ(codes[0], 0xFFFF);
    EXPECT_EQ(codes[1], second[mode]);
  }
}

#ifndef _WIN32
// Only the three pages with pixels are ever touched.
TEST(Patterns, RowsMayLieGigabytesApart) {
  constexpr ptrdiff_t step = INT32_MAX;
  // The last row starts at 2 * step, and three columns are used: pixels, codes and distances.
  const size_t bytes = 2 * step + 3;
  auto* const image = static_cast<uint8_t*>(
      mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0));
  ASSERT_NE(image, MAP_FAILED);
  for (int y = 0; y < 3; ++y) image[y * step] = static_cast<uint8_t>(y);
  ASSERT_EQ(kuviLBPImageMode3x3_8u_C1R(image, step, image + 1, step, {1, 3}, 1, 0), 0);
  // The row above holds 1, less than 2, and clears bits 0 to 2; the other neighbours repeat the 2
  // itself.
  EXPECT_EQ(image[2 * step + 1], 0xF8);
  ASSERT_EQ(kuviLBPImageHorizCorr_8u_C1R(image, step, image + 1, step, image + 2, step, {1, 3}, 0, 0), 0);
  // The codes are 0xFF, 0xF8 and 0xF8 beside the pixels 0, 1 and 2, so the rows differ in 8, 6 and
  // 6 bits. The last row counts three times because the two below it repeat it, and each row
  // counts for five columns.
  EXPECT_EQ(image[2 * step + 2], 5 * (8 + 6 + 3 * 6));
  munmap(image, bytes);
}
#endif

template <class T>
void checkDistances(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, int32_t,
                                          kuviBorderType)) {
  const Tested tested(function);
  int turn = 0;
  const auto check = [&](kuviSize size, kuviBorderType border, int shift) {
    SCOPED_TRACE(describe(size, border) + ", shift " + std::to_string(shift));
    // A shift beyond the width counts as the width. This also keeps x + dx + s from overflowing
    // for INT32_MAX and INT32_MIN.
    const int s = std::clamp(shift, -size.width, size.width);
    BorderedImage<T> first(size, 1, {2, 2, 2, 2}, border, 1, ++turn);
    // The window in the second image moves by s, and its margins with it: a shift of 3 needs none
    // on the left and 5 on the right.
    BorderedImage<T> second(size, 1, {std::max(2 - s, 0), 2, std::max(2 + s, 0), 2}, border, 3, turn + 1000);
    // Every seventh turn all bits differ, which gives the largest counts: 25 * 8 = 200 for bytes,
    // 25 * 16 = 400 for 16 bits.
    if (turn % 7 == 0) {
      paint(first.memory, [](int, int) { return 0; });
      paint(second.memory, [](int, int) { return -1; });
    }
    TestImage<T> dst(size.width, size.height, 1, 1);
    ASSERT_EQ(function(first.data(), first.step(), second.data(), second.step(), dst.data(), dst.step(), size, shift,
                       withRubbish(border, turn)),
              0);
    ASSERT_TRUE(dst.holds([&](int x, int y) {
      int bits = 0;
      for (int dy = -2; dy <= 2; ++dy)
        for (int dx = -2; dx <= 2; ++dx)
          bits += std::popcount<unsigned>(first.extended(x + dx, y + dy) ^ second.extended(x + dx + s, y + dy));
      return static_cast<T>(bits);
    }));
  };
  // The shifts are picked by the running turn, so they go round across sizes and borders.
  for (kuviBorderType border : borderTypes({kuvBorderReplicate}))
    for (kuviSize size : regionSizes)
      check(size, border, std::array{0, 1, -1, 3, -5, 20, -20, INT32_MAX, INT32_MIN}[turn % 9]);
  check({4100, 2}, kuvBorderReplicate, -1500);

  T code = 0;
  EXPECT_EQ(function(&code, 0, nullptr, 0, &code, 0, {0, 1}, 0, 0), kuvStatusNullPointer);
  EXPECT_EQ(function(&code, 0, &code, 0, &code, 0, {0, 1}, 0, 0), kuvStatusBadSize);
}

TEST(PatternDistance, CountsTheBitsThatDiffer) {
  checkDistances(kuviLBPImageHorizCorr_8u_C1R);
  checkDistances(kuviLBPImageHorizCorr_16u_C1R);
}

}  // namespace
