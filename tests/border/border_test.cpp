// Copies with a border around them.
#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Which pixel of an image of n pixels lies at position p, which may be outside.
using Index = int (*)(int p, int n);
// A result of -1 means that no source pixel lies there. The other three rules give no negative
// index for n of 1 or more, so checkBorder can take a negative one as the sign for the constant.
int constant(int p, int n) { return p < 0 || p >= n ? -1 : p; }
int replicate(int p, int n) { return p < 0 ? 0 : p >= n ? n - 1 : p; }
// Reflects about the edge pixel without repeating it: with n = 3, p = -1 gives 1 and p = 3 gives 2
// * 2 - 3 = 1. Wide borders need several turns: -7 becomes 7, -3, 3 and then 1. With n = 1 both
// reflections would just change the sign and the loop would not end, so p goes straight to 0.
int mirror(int p, int n) {
  while (p < 0 || p >= n) p = n == 1 ? 0 : p < 0 ? -p : 2 * (n - 1) - p;
  return p;
}
// For a negative p the remainder is zero or negative, hence the + n: with n = 3, p = -1 gives -1,
// then 2. The outer remainder brings p = -3 back from 3 to 0.
int wrap(int p, int n) { return ((p % n) + n) % n; }

// Width and height are those of the inner image. Top comes before left: {2, 3, 7, 9, 5, 8} has 7
// rows above and 9 columns at the left, so the whole frame is 16 x 18.
struct Frame {
  int width, height, top, left, right, bottom;
};
// Narrow and wide borders, one-pixel images, sides without a border.
constexpr Frame frames[] = {{5, 4, 0, 0, 0, 0},  {5, 4, 2, 3, 1, 3},   {1, 1, 2, 3, 4, 1}, {2, 3, 7, 9, 5, 8},
                            {40, 3, 2, 2, 2, 2}, {3, 1, 1, 33, 50, 0}, {4, 4, 0, 0, 4, 9}, {33, 2, 1, 0, 20, 3}};

template <class T>
constexpr T value[4] = {T(77), T(88), T(99), T(111)};

// The two shapes of every border function, with the constant already bound.
template <class T, class Copy, class Extend>
void checkBorder(Index index, int channels, int written, Copy copy, Extend extend) {
  for (const Frame& f : frames)
    for (int padding : {0, 3}) {
      const int W = f.left + f.width + f.right, H = f.top + f.height + f.bottom;
      const TestImage<T> src(f.width, f.height, channels, padding, 1);
      TestImage<T> frame(W, H, channels, padding, 2);
      // Here k counts values, not pixels. With 3 channels and left = 3, k = 7 is channel 1 of
      // pixel 2, which is column -1 of the inner image. The argument pixel reads that image, from
      // src after the copy and from the frame itself in place.
      const auto expected = [&](int k, int y, const auto& pixel) {
        const int c = k % channels, x = index(k / channels - f.left, f.width), row = index(y - f.top, f.height);
        // Comes before the constant is looked at, since an unwritten fourth channel keeps its old
        // value in the border as well as in the image.
        if (c >= written) return frame.old(k, y);
        return x < 0 || row < 0 ? value<T>[c] : pixel(x * channels + c, row);
      };
      ASSERT_EQ(copy(src, frame, f), kuvStatusOk);
      ASSERT_TRUE(frame.holds([&](int k, int y) {
        return expected(k, y, [&](int k, int y) { return src.get(k, y); });
      })) << "copied, "
          << f.width << " x " << f.height << " at " << f.left << ", " << f.top;

      // Puts the source into the frame upside down. Under the rules that repeat image pixels, the
      // border left by the copy then no longer fits an image whose rows differ, so an in-place
      // call that did nothing would be noticed.
      for (int y = 0; y < f.height; ++y)
        for (int k = 0; k < f.width * channels; ++k)
          frame.set(f.left * channels + k, f.top + y, src.old(k, f.height - 1 - y));
      // Makes the flipped image the state that old() gives. The in-place expectation reads the
      // inner pixels through old(), so this must come after the loop and before the call.
      frame.remember();
      ASSERT_EQ(extend(frame, f), kuvStatusOk);
      ASSERT_TRUE(frame.holds([&](int k, int y) {
        return expected(k, y, [&](int k, int y) { return frame.old(f.left * channels + k, f.top + y); });
      })) << "in place, "
          << f.width << " x " << f.height << " at " << f.left << ", " << f.top;
    }
}

}  // namespace

// The empty argument is intended: it becomes L, so the pasted name gets no suffix and goes with
// kuviSize, while _L goes with kuviSizeL.
#define FORMS(CHECK, T, TYPE, LAYOUT, CHANNELS, WRITTEN) \
  CHECK(T, TYPE, LAYOUT, CHANNELS, WRITTEN, , kuviSize) CHECK(T, TYPE, LAYOUT, CHANNELS, WRITTEN, _L, kuviSizeL)
#define EACH_TYPE(CHECK, ...)                                                            \
  FORMS(CHECK, 8u, uint8_t, __VA_ARGS__) FORMS(CHECK, 16u, uint16_t, __VA_ARGS__)        \
  FORMS(CHECK, 16s, int16_t, __VA_ARGS__) FORMS(CHECK, 32s, int32_t, __VA_ARGS__)        \
  FORMS(CHECK, 32f, float, __VA_ARGS__)

// ... are the arguments behind the places: the constant, or nothing.
#define CHECK_BORDER(INDEX, KIND, T, TYPE, LAYOUT, CHANNELS, WRITTEN, L, SIZE, ...) {                       \
  const Tested tested(kuviCopy##KIND##Border_##T##_##LAYOUT##R##L);                                         \
  checkBorder<TYPE>(                                                                                        \
      INDEX, CHANNELS, WRITTEN,                                                                             \
      [](const auto& src, auto& frame, const Frame& f) {                                                    \
        return kuviCopy##KIND##Border_##T##_##LAYOUT##R##L(src.data(), src.step(), SIZE{f.width, f.height}, \
                                                           frame.data(), frame.step(),                      \
                                                           SIZE{frame.width, frame.height}, f.top, f.left   \
                                                           __VA_OPT__(, ) __VA_ARGS__);                     \
      },                                                                                                    \
      [](auto& frame, const Frame& f) {                                                                     \
        return kuviCopy##KIND##Border_##T##_##LAYOUT##IR##L(frame.at(f.left, f.top), frame.step(),          \
                                                            SIZE{f.width, f.height},                        \
                                                            SIZE{frame.width, frame.height}, f.top, f.left  \
                                                            __VA_OPT__(, ) __VA_ARGS__);                    \
      });                                                                                                   \
}

// clang-format off
TEST(Border, Constant) {
// One-channel functions take the constant itself, the others a pointer to the values.
#define CHECK_ONE(T, TYPE, LAYOUT, C, W, L, SIZE) \
  CHECK_BORDER(constant, Const, T, TYPE, LAYOUT, C, W, L, SIZE, value<TYPE>[0])
#define CHECK_EACH(T, TYPE, LAYOUT, C, W, L, SIZE) \
  CHECK_BORDER(constant, Const, T, TYPE, LAYOUT, C, W, L, SIZE, value<TYPE>)
  EACH_TYPE(CHECK_ONE, C1, 1, 1)
  EACH_TYPE(CHECK_EACH, C3, 3, 3)
  EACH_TYPE(CHECK_EACH, C4, 4, 4)
  EACH_TYPE(CHECK_EACH, AC4, 4, 3)
}

TEST(Border, Replicate) {
#define CHECK_REPLICATE(...) CHECK_BORDER(replicate, Replicate, __VA_ARGS__)
  EACH_TYPE(CHECK_REPLICATE, C1, 1, 1)
  EACH_TYPE(CHECK_REPLICATE, C3, 3, 3)
  EACH_TYPE(CHECK_REPLICATE, C4, 4, 4)
  EACH_TYPE(CHECK_REPLICATE, AC4, 4, 3)
}

TEST(Border, Mirror) {
#define CHECK_MIRROR(...) CHECK_BORDER(mirror, Mirror, __VA_ARGS__)
  EACH_TYPE(CHECK_MIRROR, C1, 1, 1)
  EACH_TYPE(CHECK_MIRROR, C3, 3, 3)
  EACH_TYPE(CHECK_MIRROR, C4, 4, 4)
}

TEST(Border, Wrap) {
#define CHECK_WRAP(...) CHECK_BORDER(wrap, Wrap, __VA_ARGS__)
  FORMS(CHECK_WRAP, 32s, int32_t, C1, 1, 1)
  FORMS(CHECK_WRAP, 32f, float, C1, 1, 1)
}  // clang-format on

// Errors come in this order: pointers, steps, sizes. A missing constant is found last, in place first. The same image
// as source and destination is extended in place before anything is looked at, except by the wrapped border.
TEST(Border, OrderOfChecks) {
  int32_t a[64] = {}, frame[64] = {};
  // Row 1, column 1 if a row takes 16 values, which leaves room for one border row above and one
  // column at the left.
  int32_t* inside = frame + 16 + 1;
  const kuviSize one = {1, 1}, three = {3, 3}, none = {0, 1};
  // The calls run while the table is filled; the loop below just compares. Several cases hold more
  // than one fault, so the status shows which check comes first: a null destination beats the step
  // of 0, which beats the empty size. Left borders of 0x7FFFFFFF and INT64_MAX would overflow if
  // the width were simply added.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviCopyReplicateBorder_32s_C1R(a, 0, one, nullptr, 16, three, 1, 1), kuvStatusNullPointer},
      {kuviCopyReplicateBorder_32s_C1R(a, 0, none, frame, 16, three, 1, 1), kuvStatusBadStep},
      {kuviCopyReplicateBorder_32s_C1R(a, 4, none, frame, 16, three, 1, 1), kuvStatusBadSize},
      {kuviCopyReplicateBorder_32s_C1R(a, 4, one, frame, 16, three, -1, 1), kuvStatusBadSize},
      {kuviCopyReplicateBorder_32s_C1R(a, 4, one, frame, 16, three, 1, 3), kuvStatusBadSize},
      {kuviCopyReplicateBorder_32s_C1R(a, 4, one, frame, 16, three, 1, 0x7FFFFFFF), kuvStatusBadSize},
      {kuviCopyReplicateBorder_32s_C1R_L(a, 4, {1, 1}, frame, 16, {3, 3}, 1, INT64_MAX), kuvStatusBadSize},
      {kuviCopyReplicateBorder_32s_C1R(nullptr, 0, one, nullptr, 0, three, 1, 1), kuvStatusNullPointer},
      {kuviCopyMirrorBorder_32s_C1R(inside, 0, one, inside, 0, three, 1, 1), kuvStatusBadStep},
      {kuviCopyWrapBorder_32s_C1R(inside, 0, one, inside, 16, three, 1, 1), kuvStatusBadStep},
      {kuviCopyConstBorder_32s_C3R(a, 12, none, frame, 48, three, 1, 1, nullptr), kuvStatusBadSize},
      {kuviCopyConstBorder_32s_C3R(a, 12, one, frame, 48, one, 0, 0, nullptr), kuvStatusNullPointer},
      {kuviCopyConstBorder_32s_C3IR(frame, 0, none, one, 0, 0, nullptr), kuvStatusNullPointer},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // The failed calls must not have written anything.
  for (int32_t x : frame) EXPECT_EQ(x, 0);

  *inside = 5;
  // The source step of 0 is accepted because source and destination are the same pointer; the
  // frame's step of 64 bytes serves for both.
  EXPECT_EQ(kuviCopyMirrorBorder_32s_C1R(inside, 0, one, inside, 16 * 4, three, 1, 1), kuvStatusOk);
  EXPECT_EQ(frame[0], 5);
  EXPECT_EQ(frame[34], 5);
}

// A step may be shorter than a row. Which pixel the shared memory then holds is not promised; here all are equal.
TEST(Border, RowsThatOverlap) {
  const uint8_t pixel = 7;
  // Three rows of 40 bytes start at 0, 8 and 16, and the last ends at 56, the length of the array,
  // so no byte may stay 0.
  uint8_t frame[2 * 8 + 40] = {};
  ASSERT_EQ(kuviCopyReplicateBorder_8u_C1R(&pixel, 1, {1, 1}, frame, 8, {40, 3}, 1, 1), kuvStatusOk);
  for (uint8_t x : frame) ASSERT_EQ(x, 7);
}
