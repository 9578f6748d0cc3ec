// Ramps and rings.
#include <cmath>
#include <numbers>

#include "kuvi.h"
#include "support/guarded.h"
#include "support/rounded.h"

namespace {

template <class T>
constexpr bool isFloat = std::is_floating_point_v<T>;

// Clamps before the cast, since casting a double outside the range of T is undefined. lowest() is
// used because min() of a float type is its smallest positive value. The cast then drops the
// fraction, so 226.9 becomes 226 in 8u and 256.0 becomes 255; a caller that needs rounding does it
// first.
template <class T>
T saturated(double v) {
  using Limits = std::numeric_limits<T>;
  return static_cast<T>(std::max<double>(Limits::lowest(), std::min<double>(Limits::max(), v)));
}

template <class T>
using Jaehne = kuvStatus (*)(T*, int32_t, kuviSize);

// `amplitude` and `middle` of the rings.
template <class T>
void checkJaehne(Jaehne<T> c1, Jaehne<T> c3, Jaehne<T> c4, Jaehne<T> ac4, double amplitude, double middle) {
  const Tested tested(c1);
  for (int height : {1, 4, 7})
    for (int width : {1, 2, 5, 16, 33, 600}) {
      TestImage<T> grey(width, height, 1, 5);
      ASSERT_EQ(c1(grey.data(), grey.step(), {width, height}), 0);
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
          // Distances are taken from the centre of the image, which lies between pixels when a
          // side is even: with width 2, dx is -0.5 and 0.5.
          const float dx = x - (width - 1) * 0.5f, dy = y - (height - 1) * 0.5f;
          // The phase grows with the squared distance and depends on the height alone. For a pixel
          // with dx 0 and dy -1.5 at height 4 it is 2.25 * pi / 8 = 0.884, whose sine of 0.773
          // gives about 226.9 in 8u.
          const float phase = (dx * dx + dy * dy) * std::numbers::pi_v<float> / (2 * height);
          const double v = amplitude * std::sin(phase) + middle;
          // Integers may be off by one, because saturated() truncates where the call may round.
          ASSERT_NEAR(grey.get(x, y), saturated<T>(v), isFloat<T> ? 1e-6 : 1) << x << ", " << y << " of " << width;
          // Opposite pixels are equally far from the centre, so they must agree exactly, without
          // the tolerance above.
          ASSERT_EQ(grey.get(x, y), grey.get(width - 1 - x, height - 1 - y));
        }
      // The other layouts are held against the grey image and not the formula, so each written
      // channel must repeat its value exactly.
      const struct {
        Jaehne<T> call;
        int channels, written;
      } others[] = {{c3, 3, 3}, {c4, 4, 4}, {ac4, 4, 3}};
      for (const auto& other : others) {
        const Tested tested(other.call);
        TestImage<T> image(width, height, other.channels, 5);
        ASSERT_EQ(other.call(image.data(), image.step(), {width, height}), 0);
        ASSERT_TRUE(image.holds([&](int k, int y) {
          // Element 7 of a row with four channels is channel 3 of pixel 1. With 3 channels written
          // it must keep its old value.
          return k % other.channels < other.written ? grey.get(k / other.channels, y) : image.old(k, y);
        }));
      }
    }
}

template <class T>
using Ramp = kuvStatus (*)(T*, int32_t, kuviSize, float, float, MirrorAxis);

// The offset and the slope must be such that no sum is rounded.
template <class T>
void checkRamp(int channels, int written, Ramp<T> call, float offset, float slope) {
  const Tested tested(call);
  // The negative sign turns the ramp around, so integer types meet both of their limits from
  // either direction.
  for (float sign : {1, -1})
    for (int axis : {kuvAxisHorizontal, kuvAxisVertical, kuvAxisBoth})
      for (int width : {1, 7, 33, 1100}) {
        TestImage<T> image(width, 9, channels, 8);
        ASSERT_EQ(call(image.data(), image.step(), {width, 9}, sign * offset, sign * slope, axis), 0);
        ASSERT_TRUE(image.holds([&](int k, int y) {
          const int x = k / channels;
          if (k % channels >= written) return image.old(k, y);
          // Adding to 0.0 turns a negative zero into a positive one, which matters as holds()
          // compares bits. With offset -20.25, slope 0.75 and sign -1, x = 27 gives -1 * 0 = -0.
          const double v = 0.0 + sign * (offset + slope * (axis == 0 ? x : axis == 1 ? y : x * y));
          // Halves go to even on the horizontal axis and away from zero on the others: 4.5, from
          // 33 steps of 0.75 above -20.25, becomes 4 along a row but 5 where x * y is 33.
          return saturated<T>(isFloat<T> ? v : axis == 0 ? std::nearbyint(v) : rounded(v, 2));
        })) << "axis "
            << axis;
      }
}

}  // namespace

TEST(TestImages, Jaehne) {
#define FORMS(KIND, T) kuviImage##KIND##_##T##_C1R, kuviImage##KIND##_##T##_C3R, kuviImage##KIND##_##T##_C4R, \
  kuviImage##KIND##_##T##_AC4R
  // The sine spans -1 to 1, so 8u reaches from 0 to 256 and the top saturates to 255. In the same
  // way 16u saturates at 65535, while 16s and 32f stay inside their ranges.
  checkJaehne(FORMS(Jaehne, 8u), 128, 128);
  checkJaehne(FORMS(Jaehne, 16u), 32768, 32768);
  checkJaehne(FORMS(Jaehne, 16s), 16384, 0);
  checkJaehne(FORMS(Jaehne, 32f), 0.5, 0.5);
}

// clang-format off
TEST(TestImages, Ramp) {
#define LAYOUTS(T, ...)                                     \
  checkRamp(1, 1, kuviImageRamp_##T##_C1R, __VA_ARGS__);    \
  checkRamp(3, 3, kuviImageRamp_##T##_C3R, __VA_ARGS__);    \
  checkRamp(4, 4, kuviImageRamp_##T##_C4R, __VA_ARGS__);    \
  checkRamp(4, 3, kuviImageRamp_##T##_AC4R, __VA_ARGS__);
  // In the widest image each integer ramp passes both ends of its type: 8u runs from -20.25 to
  // -20.25 + 1099 * 0.75 = 804.
  LAYOUTS(8u, -20.25f, 0.75f)
  LAYOUTS(16u, -20000.5f, 100.5f)
  LAYOUTS(16s, -50000.5f, 100.5f)
  LAYOUTS(32f, -20.25f, 0.75f)
}
// clang-format on

// Rounded sums: the slope is added up in 16 lanes that begin at a 16-byte boundary. The first is 0 * slope, maybe -0.
TEST(TestImages, RampAddsUp) {
  const struct {
    float offset, slope;
  } ramps[] = {{1000.3f, 0.1f}, {-0.0f, -0.1f}};
  for (const auto& ramp : ramps)
    for (int width : {2, 21, 100}) {
      const float offset = ramp.offset, slope = ramp.slope;
      TestImage<float> image(width, 1);
      kuviImageRamp_32f_C1R(image.data(), image.step(), {width, 1}, offset, slope, kuvAxisHorizontal);
      // Counts the floats before the first 16-byte boundary: an address of 4 modulo 16 gives 12 /
      // 4 = 3. The outer remainder makes it 0 for an aligned row.
      const int head = (16 - reinterpret_cast<uintptr_t>(image.data()) % 16) % 16 / 4;
      EXPECT_TRUE(image.holds([&](int x, int) {
        // True for pixels in whole groups of 16 after the head. With width 21 and head 0 the tail
        // is 5 long, so x = 15 is in a lane and x = 16 is not.
        const bool lanes = x >= head && width - x > (width - head) % 16;
        const int groups = std::max(0, width - head) / 16, lane = x < head ? 0 : lanes ? (x - head) % 16 : 0;
        // A lane's start is built from two parts, as each addition may round: lane 6 begins at 2 *
        // slope and then gains 4 * slope once.
        float sum = lane % 4 * slope;
        for (int i = 0; i < std::min(x, head); ++i) sum += slope;
        for (int i = 0; i < lane / 4; ++i) sum += 4 * slope;
        // The offset comes after the head and lane terms but before the strides of 16. Moving it
        // would change the last bits of the sum.
        sum += offset;
        if (x >= head)
          for (int i = 0; i < (lanes ? (x - head) / 16 : groups); ++i) sum += 16 * slope;
        // The tail goes on from the whole groups in single steps: at x = 18 of width 21 with head
        // 0, one stride of 16 and then two slopes.
        if (x >= head && !lanes)
          for (int i = 0; i < x - head - 16 * groups; ++i) sum += slope;
        return sum;
      }));
    }
}

TEST(TestImages, RampExtremes) {
  const struct {
    float offset, slope;
    int pixels[3];
  } cases[] = {
      {2.5f, 0, {3, 3, 3}},
      {2.5f, 1e-20f, {2, 2, 2}},
      {0, 1e-40f, {0, 0, 0}},
      {255, 1e-40f, {255, 255, 255}},
      {1, 1e30f, {1, 255, 255}},
      {5e9f, 1, {255, 255, 255}},
      {1e30f, 1e30f, {255, 255, 255}},
      {NAN, 1, {}},
      {1, NAN, {}},
      {0, INFINITY, {}},
  };
  for (const auto& c : cases)
    for (int axis : {kuvAxisHorizontal, kuvAxisVertical}) {
      uint8_t pixels[3];
      const kuviSize size = axis == kuvAxisHorizontal ? kuviSize{3, 1} : kuviSize{1, 3};
      kuviImageRamp_8u_C1R(pixels, axis == kuvAxisHorizontal ? 3 : 1, size, c.offset, c.slope, axis);
      // Rows with a NaN or an infinity are only run, without a demand on the pixels. The 2.5 rows
      // are compared on the horizontal axis alone.
      if (std::isfinite(c.offset + c.slope) && (axis == kuvAxisHorizontal || c.offset != 2.5f)) {
        EXPECT_EQ((std::vector<int>{pixels, pixels + 3}), (std::vector<int>{c.pixels, c.pixels + 3})) << &c - cases;
      }
    }
}

TEST(TestImages, OrderOfChecks) {
  uint8_t b[4] = {7};
  // The calls run while the table is built. Each row leaves later arguments bad as well, so the
  // status shows which check comes first.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviImageJaehne_8u_C1R(nullptr, 0, {0, 0}), kuvStatusNullPointer},
      {kuviImageJaehne_8u_C1R(b, 0, {0, 0}), kuvStatusBadStep},
      {kuviImageJaehne_8u_C1R(b, 1, {1, 0}), kuvStatusBadSize},
      {kuviImageRamp_8u_C1R(nullptr, 0, {0, 0}, 0, 0, 9), kuvStatusNullPointer},
      {kuviImageRamp_8u_C1R(b, 0, {0, 0}, 0, 0, 9), kuvStatusBadStep},
      {kuviImageRamp_8u_C1R(b, 1, {0, 1}, 0, 0, 9), kuvStatusBadSize},
      {kuviImageRamp_8u_C1R(b, 1, {1, 1}, 0, 0, kuvAxisMainDiagonal), kuvStatusBadAxis},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  EXPECT_EQ(b[0], 7);
}
