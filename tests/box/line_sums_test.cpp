// Sums along a row and down a column.
#include "kuvi/box.h"
#include "support/guarded.h"

namespace {

template <class T>
struct Line {
  // Row and column functions share this signature; the last two arguments are the length of the
  // mask and the anchor.
  kuvStatus (*function)(const T*, int32_t, float*, int32_t, kuviSize, int32_t, int32_t);
  int channels;
  bool down;
};
#define LINES(T) \
  {{kuviSumWindowRow_##T##32f_C1R, 1, false},   {kuviSumWindowRow_##T##32f_C3R, 3, false},   \
   {kuviSumWindowRow_##T##32f_C4R, 4, false},   {kuviSumWindowColumn_##T##32f_C1R, 1, true}, \
   {kuviSumWindowColumn_##T##32f_C3R, 3, true}, {kuviSumWindowColumn_##T##32f_C4R, 4, true}}
const Line<uint8_t> lines8u[] = LINES(8u);
const Line<uint16_t> lines16u[] = LINES(16u);
const Line<int16_t> lines16s[] = LINES(16s);
#undef LINES

// With `upwards`, both images are walked from their last row with negative steps.
template <class T>
void check(const Line<T>& line, kuviSize roi, int mask, int anchor, bool upwards = false) {
  const Tested tested(line.function);
  const int across = !line.down, down = line.down, sign = upwards ? -1 : 1;
  // The source is longer by mask - 1 pixels, but only in the direction of the sum, so the windows
  // reach exactly to its edges.
  const TestImage<T> src(roi.width + across * (mask - 1), roi.height + down * (mask - 1), line.channels, 1, 1,
                         anchor % 2 ? Guard::first : Guard::last);
  const TestImage<float> dst(roi.width, roi.height, line.channels, 3, 2);
  // The function gets the address of the anchor pixel, not of the start of the window. Upwards,
  // the anchor is counted from the last row, so the windows cover the same rows as downwards and
  // one expected sum serves both.
  const T* const pSrc = src.at(across * anchor, upwards ? src.height - 1 - down * anchor : down * anchor);
  float* const pDst = dst.at(0, upwards ? roi.height - 1 : 0);
  ASSERT_EQ(line.function(pSrc, sign * src.step(), pDst, sign * dst.step(), roi, mask, anchor), kuvStatusOk);
  // k counts samples, not pixels, so the next pixel in a row is line.channels further. The sum is
  // exact and gets rounded to float once, at the end.
  ASSERT_TRUE(dst.holds([&](int k, int y) {
    int64_t sum = 0;
    for (int i = 0; i < mask; ++i) sum += src.get(k + across * i * line.channels, y + down * i);
    return static_cast<float>(sum);
  })) << "mask "
      << mask << (down ? " down" : " across") << (upwards ? ", upwards" : "");
}

template <class T>
void checkSums(const Line<T> (&lines)[6]) {
  for (const Line<T>& line : lines) {
    // The remainder keeps the anchor below mask, as the functions require.
    for (int width : testWidths)
      for (int mask : {1, 2, 5, 18}) check(line, {width, 3}, mask, width % mask, width == 17);
    check(line, {6200, 2}, 3, 2);   // wider than the sums that are kept at once
    check(line, {18, 4}, 700, 0);   // beyond what a float holds exactly
    check(line, {2, 2}, 70001, 9);  // beyond 32 bits
  }
}

TEST(LineSums, Bytes) { checkSums(lines8u); }
TEST(LineSums, WhiteColumnsAroundTheLimitOf16Bits) {
  // With steps of 0, these 40 bytes serve as every row under the mask, and both rows of results go
  // to the same place. 257 * 255 = 65535 is the last sum that fits in 16 bits; 258 * 255 = 65790
  // doesn't.
  const std::vector<uint8_t> white(40, 255);
  for (int mask : {257, 258}) {
    std::vector<float> sums(40);
    ASSERT_EQ(kuviSumWindowColumn_8u32f_C1R(white.data(), 0, sums.data(), 0, {40, 2}, mask, 0), kuvStatusOk);
    EXPECT_EQ(sums, std::vector<float>(40, 255.0f * mask));
  }
}
TEST(LineSums, Unsigned16) { checkSums(lines16u); }
TEST(LineSums, Signed16) { checkSums(lines16s); }

template <class T>
void checkErrors(const Line<T> (&lines)[6]) {
  for (const Line<T>& line : lines) {
    const Tested tested(line.function);
    const TestImage<T> src(4, 4, line.channels);
    const TestImage<float> dst(2, 2, line.channels);
    const auto status = [&](const T* pSrc, float* pDst, kuviSize roi, int mask, int anchor) {
      return line.function(pSrc, src.step(), pDst, dst.step(), roi, mask, anchor);
    };
    // Columns of 16-bit pixels with three channels check the size before the pointers. These and
    // the rows of unsigned 16-bit pixels refuse an empty size; the other functions return
    // kuvStatusOk for it.
    const bool sizeFirst = line.down && sizeof(T) == 2 && line.channels == 3;
    const bool refusesEmpty = sizeFirst || (!line.down && std::is_same_v<T, uint16_t>);
    EXPECT_EQ(status(src.data(), nullptr, {2, 2}, 0, 0), kuvStatusNullPointer);
    EXPECT_EQ(status(nullptr, dst.data(), {0, 2}, 0, 0), sizeFirst ? kuvStatusBadSize : kuvStatusNullPointer);
    EXPECT_EQ(status(src.data(), dst.data(), {2, 0}, 0, 0), refusesEmpty ? kuvStatusBadSize : kuvStatusBadMaskSize);
    // The mask is checked before the anchor, which has to be from 0 to mask - 1: under a mask of
    // 2, both -1 and 2 are refused.
    EXPECT_EQ(status(src.data(), dst.data(), {2, 2}, 0, -1), kuvStatusBadMaskSize);
    for (int anchor : {-1, 2}) EXPECT_EQ(status(src.data(), dst.data(), {2, 2}, 2, anchor), kuvStatusBadAnchor);
    for (kuviSize empty : {kuviSize{-1, 2}, {2, 0}})
      EXPECT_EQ(status(src.data(), dst.data(), empty, 2, 0), refusesEmpty ? kuvStatusBadSize : kuvStatusOk);
    // Neither the refused calls nor those with an empty size may write anything.
    EXPECT_TRUE(dst.unchanged());
  }
}

TEST(LineSums, Errors) {
  checkErrors(lines8u);
  checkErrors(lines16u);
  checkErrors(lines16s);
}

}  // namespace
