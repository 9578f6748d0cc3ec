// Mirrors, transposes and channel orders.
#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Checks functions that move pixels or channels without changing their values. Each helper fills
// an image, calls the function, and asks holds to compare the destination with a lambda that names
// the source element for element k of row y, where k counts channels, not pixels. In-place calls
// are compared with the image's former contents or with a source of equal contents. EACH_TYPE
// repeats the helpers for five element types through a CHECK macro that each test defines for
// itself. The tables of statuses fix which fault is reported when a call has several.
constexpr kuviSize sizes[] = {{1, 1}, {1, 5}, {7, 1}, {2, 3}, {15, 4}, {16, 2}, {17, 3}, {33, 16}, {70, 65}, {100, 35}};

template <class T, class Mirror, class InPlace>
void checkMirror(Mirror mirror, InPlace inPlace, int channels, int written) {
  const Tested tested(mirror);
  for (kuviSize size : sizes)
    for (int flip : {kuvAxisHorizontal, kuvAxisVertical, kuvAxisBoth}) {
      const TestImage<T> src(size.width, size.height, channels, 3, 1);
      // both gets the same seed as src, so after the in-place call src still holds the pixels it
      // started from.
      TestImage<T> dst(size.width, size.height, channels, 5, 2), both(size.width, size.height, channels, 5, 1);
      // Takes the image under test as a parameter because channels that aren't written must equal
      // that image's own old contents.
      const auto expected = [&](const TestImage<T>& to) {
        return [&to, &src, size, flip, channels, written](int k, int y) {
          const int c = k % channels, x = k / channels;
          // The axis is the line mirrored about: the horizontal one keeps x and reverses the rows,
          // the vertical one keeps y. At width 7 about the vertical axis, column 0 comes from
          // column 6.
          const int fromX = flip == kuvAxisHorizontal ? x : size.width - 1 - x;
          const int fromY = flip == kuvAxisVertical ? y : size.height - 1 - y;
          return c < written ? src.get(fromX * channels + c, fromY) : to.old(k, y);
        };
      };
      ASSERT_EQ(mirror(src.data(), src.step(), dst.data(), dst.step(), size, flip), 0);
      ASSERT_TRUE(dst.holds(expected(dst))) << "axis " << flip;
      ASSERT_EQ(inPlace(both.data(), both.step(), size, flip), 0);
      ASSERT_TRUE(both.holds(expected(both))) << "in place, axis " << flip;
    }
}

template <class T, class Mirror>
void checkDiagonals(Mirror mirror) {
  const Tested tested(mirror);
  for (kuviSize size : sizes) {
    // size describes the destination, so the source has its sides exchanged.
    const TestImage<T> src(size.height, size.width, 1, 2 * sizeof(T), 1);
    for (int flip : {kuvAxisMainDiagonal, kuvAxisAntiDiagonal}) {
      TestImage<T> dst(size.width, size.height, 1, 4 * sizeof(T), 2);
      ASSERT_EQ(mirror(src.data(), src.step(), dst.data(), dst.step(), size, flip), 0);
      // For a destination 2 wide and 3 high the source is 3 wide and 2 high; about the
      // anti-diagonal, pixel (0, 0) comes from the source's last one, (2, 1).
      ASSERT_TRUE(dst.holds([&](int x, int y) {
        return flip == kuvAxisMainDiagonal ? src.get(y, x) : src.get(size.height - 1 - y, size.width - 1 - x);
      })) << "axis "
          << flip;
    }
  }
}

// A complex number counts as two channels of `T`.
template <class T, class Pixel>
void checkTranspose(kuvStatus (*transpose)(const Pixel*, int32_t, Pixel*, int32_t, kuviSize), int channels) {
  const Tested tested(transpose);
  for (kuviSize size : sizes) {
    const TestImage<T> src(size.width, size.height, channels, 3, 1);
    TestImage<T> dst(size.height, size.width, channels, 5, 2);
    // The casts let one image of T stand for pixels of another type, as for a complex number
    // stored as two floats.
    ASSERT_EQ(transpose(reinterpret_cast<const Pixel*>(src.data()), src.step(), reinterpret_cast<Pixel*>(dst.data()),
                        dst.step(), size),
              0);
    // The pixel's column becomes the source row while the channel stays: with 3 channels, k = 7 in
    // row 1 comes from element 4 of row 2.
    ASSERT_TRUE(dst.holds([&](int k, int y) { return src.get(y * channels + k % channels, k / channels); }));
  }
}

template <class T, class Transpose>
void checkSquare(Transpose transpose, int channels) {
  const Tested tested(transpose);
  for (int n : {1, 5, 32, 65, 100}) {
    TestImage<T> image(n, n, channels, 5);
    ASSERT_EQ(transpose(image.data(), image.step(), {n, n}), 0);
    // No separate source exists in place, so the old contents are the reference; the sides must be
    // equal for the result to fit.
    ASSERT_TRUE(image.holds([&](int k, int y) { return image.old(y * channels + k % channels, k / channels); }));
  }
}

// Calls that add a channel take its constant last.
template <class T, class... Value>
void checkSwap(int from, int to, std::initializer_list<std::vector<int32_t>> orders,
               kuvStatus (*swap)(const T*, int32_t, T*, int32_t, kuviSize, const int32_t*, Value...)) {
  const Tested tested(swap);
  for (const auto& order : orders)
    for (int width : testWidths) {
      const TestImage<T> src(width, 2, from, 3, 1);
      TestImage<T> dst(width, 2, to, 5, 2);
      // The pack expands to a single 77 for functions that take a constant and to nothing for the
      // others.
      ASSERT_EQ(swap(src.data(), src.step(), dst.data(), dst.step(), {width, 2}, order.data(), Value(77)...), 0);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        const size_t c = k % to;
        // Two ways to leave a channel alone: an order shorter than the pixel, as for AC4R, or an
        // entry above 3. {0, 4, 2, 1} leaves the second channel.
        if (c >= order.size() || order[c] > 3) return dst.old(k, y);
        // An entry equal to the source's channel count asks for the constant, which only 3 from a
        // three-channel source can do here.
        return order[c] == from ? T(77) : src.get(k / to * from + order[c], y);
      }));
    }
}

}  // namespace

// F is a macro that receives the suffix of the function names and the matching C++ type.
#define EACH_TYPE(F) F(8u, uint8_t) F(16u, uint16_t) F(16s, int16_t) F(32s, int32_t) F(32f, float)

// clang-format off
TEST(Mirror, AboutTheAxes) {
// AC4 pixels have four channels of which three are written. The diagonals are checked for one
// channel only, since C3R answers a diagonal with a bad axis.
#define CHECK(T, TYPE)                                                     \
  checkMirror<TYPE>(kuviMirror_##T##_C1R, kuviMirror_##T##_C1IR, 1, 1);    \
  checkMirror<TYPE>(kuviMirror_##T##_C3R, kuviMirror_##T##_C3IR, 3, 3);    \
  checkMirror<TYPE>(kuviMirror_##T##_C4R, kuviMirror_##T##_C4IR, 4, 4);    \
  checkMirror<TYPE>(kuviMirror_##T##_AC4R, kuviMirror_##T##_AC4IR, 4, 3);  \
  checkDiagonals<TYPE>(kuviMirror_##T##_C1R);
  EACH_TYPE(CHECK)
#undef CHECK
}  // clang-format on

TEST(Mirror, LongRowsInPlace) {
  TestImage<uint8_t> image(10001, 3, 3);
  ASSERT_EQ(kuviMirror_8u_C3IR(image.data(), image.step(), {10001, 3}, kuvAxisBoth), 0);
  // Pixels are reversed but the channels within them are not. The middle of the three rows is its
  // own source, so it has to be reversed within itself.
  ASSERT_TRUE(image.holds([&](int k, int y) { return image.old((10000 - k / 3) * 3 + k % 3, 2 - y); }));
}

TEST(Mirror, OrderOfChecks) {
  uint16_t a[64] = {}, b[64] = {};
  const kuviSize none = {0, 1}, some = {2, 2};
  // The calls run while the table is built, one after another on the same two buffers, so only
  // their statuses are compared. About an axis a bad size is found before a bad axis; about a
  // diagonal a bad step comes before a bad size. In the last two cases rows of 8 bytes start 16
  // bytes apart: a second region 8 bytes in fits the gaps, one 6 bytes in doesn't.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviMirror_16u_C1R(nullptr, 1, b, 1, none, 9), kuvStatusNullPointer},
      {kuviMirror_16u_C1R(a, 1, b, 1, none, 9), kuvStatusBadSize},
      {kuviMirror_16u_C1R(a, 1, b, 1, some, 5), kuvStatusBadAxis},
      {kuviMirror_16u_C3R(a, 12, b, 12, some, kuvAxisMainDiagonal), kuvStatusBadAxis},
      {kuviMirror_16u_C1R(a, 3, b, 4, none, kuvAxisMainDiagonal), kuvStatusBadStep},
      {kuviMirror_16u_C1R(a, 4, b, 4, none, kuvAxisMainDiagonal), kuvStatusBadSize},
      {kuviMirror_16u_C1R(nullptr, 0, nullptr, 0, none, kuvAxisBoth), kuvStatusNullPointer},
      // One image for both: about a diagonal the regions overlap, about an axis the call is the one in place.
      {kuviMirror_16u_C1R(a, 4, a, 4, some, kuvAxisAntiDiagonal), kuvStatusBadMode},
      {kuviMirror_16u_C1R(a, 4, a, 4, some, kuvAxisBoth), kuvStatusOk},
      // Rows of one region between the rows of the other meet only if they are too long for the gap.
      {kuviMirror_16u_C1R(a, 16, a + 4, 16, {4, 4}, kuvAxisMainDiagonal), kuvStatusOk},
      {kuviMirror_16u_C1R(a, 16, a + 3, 16, {4, 4}, kuvAxisMainDiagonal), kuvStatusBadMode},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}

// The complex form is called apart from the macro, with two floats to a pixel.
TEST(Transpose, EveryPixel) {
#define CHECK(T, TYPE)                              \
  checkTranspose<TYPE>(kuviTranspose_##T##_C1R, 1); \
  checkTranspose<TYPE>(kuviTranspose_##T##_C3R, 3); \
  checkTranspose<TYPE>(kuviTranspose_##T##_C4R, 4); \
  checkSquare<TYPE>(kuviTranspose_##T##_C1IR, 1);   \
  checkSquare<TYPE>(kuviTranspose_##T##_C3IR, 3);   \
  checkSquare<TYPE>(kuviTranspose_##T##_C4IR, 4);
  EACH_TYPE(CHECK)
#undef CHECK
  checkTranspose<float>(kuviTranspose_32fc_C1R, 2);
}

// Large images with rows on cache lines are written past the caches.
TEST(Transpose, LargeImages) {
  int srcStep, dstStep;
  int32_t* src = kuviMalloc_32s_C1(1500, 1701, &srcStep);
  // The destination's sides are exchanged, and its step is its own.
  int32_t* dst = kuviMalloc_32s_C1(1701, 1500, &dstStep);
  // Steps are in bytes, so they are divided by the 4 bytes of an element.
  const auto at = [](int32_t* image, int step, int x, int y) -> int32_t& { return image[y * step / 4 + x]; };
  // Each pixel gets a different number, up to 2551499, so any misplaced one shows.
  for (int y = 0; y < 1701; ++y)
    for (int x = 0; x < 1500; ++x) at(src, srcStep, x, y) = y * 1500 + x;
  ASSERT_EQ(kuviTranspose_32s_C1R(src, srcStep, dst, dstStep, {1500, 1701}), 0);
  // Mismatches are counted and checked once, rather than with an assertion for each of 2.5 million
  // pixels.
  int wrong = 0;
  for (int y = 0; y < 1701; ++y)
    for (int x = 0; x < 1500; ++x) wrong += at(dst, dstStep, y, x) != y * 1500 + x;
  EXPECT_EQ(wrong, 0);
  kuviFree(src);
  kuviFree(dst);
}

TEST(Transpose, OneImageForBothIsSquare) {
  // After the transpose a[1] holds the former a[2]. With one image for both, a size of 2 x 1 is
  // refused, and a null pointer is reported before a bad size.
  kuv32fc a[4] = {{1, 1}, {2, 2}, {3, 3}, {4, 4}};
  EXPECT_EQ(kuviTranspose_32fc_C1R(a, 16, a, 16, {2, 2}), kuvStatusOk);
  EXPECT_EQ(a[1].re, 3);
  EXPECT_EQ(kuviTranspose_32fc_C1R(a, 16, a, 16, {2, 1}), kuvStatusBadSize);
  EXPECT_EQ(kuviTranspose_32fc_C1R(nullptr, 16, a, 16, {0, 1}), kuvStatusNullPointer);
}

TEST(SwapChannels, EveryForm) {
// The orders include repeated channels, the fourth channel copied into three, and, for C3C4R,
// entries that ask for the constant or leave a channel alone.
#define CHECK(T, TYPE)                                                                  \
  checkSwap<TYPE>(3, 3, {{2, 1, 0}, {0, 0, 0}, {1, 2, 0}}, kuviSwapChannels_##T##_C3R); \
  checkSwap<TYPE>(4, 4, {{3, 2, 1, 0}, {1, 1, 3, 0}}, kuviSwapChannels_##T##_C4R);      \
  checkSwap<TYPE>(4, 4, {{2, 0, 1}}, kuviSwapChannels_##T##_AC4R);                      \
  checkSwap<TYPE>(4, 3, {{3, 3, 3}, {2, 1, 0}}, kuviSwapChannels_##T##_C4C3R);          \
  checkSwap<TYPE>(3, 4, {{2, 1, 0, 3}, {0, 4, 2, 1}, {3, 3, 9, 3}}, kuviSwapChannels_##T##_C3C4R);
  EACH_TYPE(CHECK)
#undef CHECK
  const auto checkInPlace = [](const std::vector<int>& order, auto swap) {
    const Tested tested(swap);
    const int channels = static_cast<int>(order.size());
    for (int width : testWidths) {
      TestImage<uint8_t> image(width, 2, channels, 5);
      ASSERT_EQ(swap(image.data(), image.step(), {width, 2}, order.data()), 0);
      // k - k % channels is the pixel's first element: with {1, 2, 0}, element 4 belongs to the
      // pixel starting at 3 and takes the old element 5.
      ASSERT_TRUE(image.holds([&](int k, int y) { return image.old(k - k % channels + order[k % channels], y); }));
    }
  };
  // Both orders are cycles, so a channel is overwritten while another still needs its old value; a
  // function that doesn't read the whole pixel first would fail.
  checkInPlace({1, 2, 0}, kuviSwapChannels_8u_C3IR);
  checkInPlace({1, 2, 3, 0}, kuviSwapChannels_8u_C4IR);
}

TEST(SwapChannels, OrderOfChecks) {
  uint8_t a[8] = {}, b[8] = {};
  // high holds 3, one past three channels, and 4, one past four. C3C4R accepts large entries as
  // channels to leave alone, so it is tested with the negative one in low.
  const int32_t good[] = {0, 1, 2, 1}, high[] = {0, 1, 3, 4}, low[] = {0, 1, 2, -1};
  const kuviSize none = {0, 1}, one = {1, 1};
  // The order of checks differs between layouts. C4R reports a step of 0 first, then a bad size,
  // then a missing order; C3R reports the missing order first, then the size, then the step. In
  // place it is the reverse: C3IR names the step where C4IR names the null pointer.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviSwapChannels_8u_C4R(a, 0, b, 4, none, nullptr), kuvStatusBadStep},
      {kuviSwapChannels_8u_C4R(a, -4, b, 4, none, nullptr), kuvStatusBadSize},
      {kuviSwapChannels_8u_C4R(a, 4, b, 4, one, nullptr), kuvStatusNullPointer},
      {kuviSwapChannels_8u_C4R(a, 4, b, 4, one, high), kuvStatusBadChannelOrder},
      {kuviSwapChannels_8u_C3R(a, 0, b, 4, none, nullptr), kuvStatusNullPointer},
      {kuviSwapChannels_8u_C3R(a, 0, b, 4, none, good), kuvStatusBadSize},
      {kuviSwapChannels_8u_C3R(a, 0, a, 4, one, good), kuvStatusBadStep},
      {kuviSwapChannels_8u_C3R(a, 3, b, 3, one, high), kuvStatusBadChannelOrder},
      {kuviSwapChannels_8u_AC4R(a, 4, b, 4, one, high), kuvStatusBadChannelOrder},
      {kuviSwapChannels_8u_C3C4R(a, 3, b, 4, one, low, 0), kuvStatusBadChannelOrder},
      {kuviSwapChannels_8u_C3IR(a, 0, none, nullptr), kuvStatusBadStep},
      {kuviSwapChannels_8u_C4IR(a, 0, none, nullptr), kuvStatusNullPointer},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
