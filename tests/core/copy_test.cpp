// Copies of pixels, channels and planes.
#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Where channel c of a destination pixel comes from: a channel of the source pixel, or -1 for "keeps its value".
using Channels = std::vector<int>;

template <class T>
using Copy = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviSize);

// The length of channels is the number of destination channels, and k counts elements of a row,
// not pixels. With 4 source channels and {0, 1, 2}, destination element 7 is channel 1 of pixel 2,
// so it must equal source element 2 * 4 + 1 = 9.
template <class T>
void checkCopy(Copy<T> copy, int from, const Channels& channels) {
  const Tested tested(copy);
  const int to = static_cast<int>(channels.size());
  for (int width : testWidths)
    for (int padding : {0, 5}) {
      const TestImage<T> src(width, 3, from, padding, 1);
      TestImage<T> dst(width, 3, to, padding, 2);
      ASSERT_EQ(copy(src.data(), src.step(), dst.data(), dst.step(), {width, 3}), kuvStatusOk);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        const int channel = channels[k % to];
        return channel < 0 ? dst.old(k, y) : src.get(k / to * from + channel, y);
      }));
    }
}

// The pointers of these copies stand on a channel, the last one here: nothing behind it may be touched.
template <class T>
void checkLastChannel(Copy<T> copy, int from, int to) {
  const Tested tested(copy);
  for (int width : testWidths) {
    const TestImage<T> src(width, 2, from, 0, 1);
    TestImage<T> dst(width, 2, to, 0, 2);
    // Both pointers move to the last channel while the width still counts whole pixels. A copy
    // that loaded full pixels from there would run past the end of the last row, which has no
    // padding here.
    ASSERT_EQ(copy(src.data() + from - 1, src.step(), dst.data() + to - 1, dst.step(), {width, 2}), kuvStatusOk);
    // For C1C3R, element 5 must equal source element 1, and elements 3 and 4 keep their values.
    // With to = 1 the condition holds for each k, so for C3C1R element 4 must come from 4 * 3 + 2
    // = 14.
    ASSERT_TRUE(dst.holds(
        [&](int k, int y) { return k % to == to - 1 ? src.get(k / to * from + from - 1, y) : dst.old(k, y); }));
  }
}

// The mask has one byte for a pixel, whatever its number of channels. Channels from `written` up
// keep their value even where the mask is set, as the fourth does in AC4MR.
template <class T>
void checkMasked(kuvStatus (*copy)(const T*, int32_t, T*, int32_t, kuviSize, const uint8_t*, int32_t), int channels,
                 int written) {
  const Tested tested(copy);
  for (int width : testWidths)
    for (int padding : {0, 3}) {
      const TestImage<T> src(width, 2, channels, padding, 1);
      TestImage<T> dst(width, 2, channels, padding, 2);
      TestImage<uint8_t> mask(width, 2, 1, padding);
      // A set mask byte has a single bit, which moves with x: x = 10 gives 1 << 2 = 4. A copy that
      // tests one fixed bit, or waits for 255, fails.
      for (int y = 0; y < 2; ++y)
        for (int x = 0; x < width; ++x) mask.set(x, y, testValue<uint8_t>(x + 100 * y) % 3 ? 0 : 1 << x % 8);
      ASSERT_EQ(copy(src.data(), src.step(), dst.data(), dst.step(), {width, 2}, mask.data(), mask.step()), 0);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        return mask.get(k / channels, y) && k % channels < written ? src.get(k, y) : dst.old(k, y);
      }));
    }
}

// join reads the planes that split has just written, so it must give back the source. The planes
// are compared first and a failed ASSERT leaves the function, so a fault in split is not reported
// as one in join.
template <class T, int C>
void checkPlanes(kuvStatus (*split)(const T*, int32_t, T* const*, int32_t, kuviSize),
                 kuvStatus (*join)(const T* const*, int32_t, T*, int32_t, kuviSize)) {
  const Tested tested(split);
  for (int width : testWidths)
    for (int padding : {0, 7}) {
      const TestImage<T> src(width, 2, C, padding, 1);
      TestImage<T> joined(width, 2, C, padding, 2);
      // Both calls take one step for all planes, so the four images have to be built alike.
      const TestImage<T> a(width, 2, 1, padding), b(width, 2, 1, padding), c(width, 2, 1, padding),
          d(width, 2, 1, padding);
      const TestImage<T>* images[] = {&a, &b, &c, &d};
      // With three channels the fourth plane is null, so a function that writes to it crashes.
      T* planes[4] = {a.data(), b.data(), c.data(), C == 4 ? d.data() : nullptr};
      ASSERT_EQ(split(src.data(), src.step(), planes, a.step(), {width, 2}), 0);
      for (int channel = 0; channel < C; ++channel)
        ASSERT_TRUE(images[channel]->holds([&](int k, int y) { return src.get(k * C + channel, y); }));
      ASSERT_EQ(join(planes, a.step(), joined.data(), joined.step(), {width, 2}), 0);
      ASSERT_TRUE(joined.holds([&](int k, int y) { return src.get(k, y); }));
    }
}

template <class T>
void checkLong(kuvStatus (*copy)(const T*, int64_t, T*, int64_t, kuviSizeL), int channels, int written) {
  const Tested tested(copy);
  const TestImage<T> src(33, 3, channels, 5, 1);
  TestImage<T> dst(33, 3, channels, 5, 2);
  // From the last row up: steps may be negative.
  ASSERT_EQ(copy(src.at(0, 2), -src.stepBytes, dst.data(), dst.stepBytes, {33, 3}), 0);
  // Walking up the source turns the image over: row 0 must equal source row 2, and row 1 stays in
  // the middle.
  ASSERT_TRUE(dst.holds([&](int k, int y) { return k % channels < written ? src.get(k, 2 - y) : dst.old(k, y); }));
}

}  // namespace

// F receives the type as it is spelt in function names, then the C++ type of one channel. Each
// test that uses this defines CHECK, passes it in and undefines it, so that the next can define
// its own.
#define EACH_TYPE(F) F(8u, uint8_t) F(16u, uint16_t) F(16s, int16_t) F(32s, int32_t) F(32f, float)

// clang-format off
TEST(Copy, WholePixels) {
#define CHECK(T, TYPE)                                    \
  checkCopy<TYPE>(kuviCopy_##T##_C1R, 1, {0});            \
  checkCopy<TYPE>(kuviCopy_##T##_C3R, 3, {0, 1, 2});      \
  checkCopy<TYPE>(kuviCopy_##T##_C4R, 4, {0, 1, 2, 3});   \
  checkCopy<TYPE>(kuviCopy_##T##_AC4R, 4, {0, 1, 2, -1}); \
  checkLong<TYPE>(kuviCopy_##T##_C1R_L, 1, 1);            \
  checkLong<TYPE>(kuviCopy_##T##_C3R_L, 3, 3);            \
  checkLong<TYPE>(kuviCopy_##T##_C4R_L, 4, 4);            \
  checkLong<TYPE>(kuviCopy_##T##_AC4R_L, 4, 3);
  EACH_TYPE(CHECK)
#undef CHECK
}  // clang-format on

TEST(Copy, Channels) {
// C1C3R and C1C4R write one channel and leave the others alone, hence checkLastChannel; kuviDup
// below spreads the value over all channels.
#define CHECK(T, TYPE)                                      \
  checkCopy<TYPE>(kuviCopy_##T##_C3CR, 3, {0, -1, -1});     \
  checkCopy<TYPE>(kuviCopy_##T##_C4CR, 4, {0, -1, -1, -1}); \
  checkCopy<TYPE>(kuviCopy_##T##_AC4C3R, 4, {0, 1, 2});     \
  checkCopy<TYPE>(kuviCopy_##T##_C3AC4R, 3, {0, 1, 2, -1}); \
  checkLastChannel<TYPE>(kuviCopy_##T##_C3CR, 3, 3);        \
  checkLastChannel<TYPE>(kuviCopy_##T##_C4CR, 4, 4);        \
  checkLastChannel<TYPE>(kuviCopy_##T##_C3C1R, 3, 1);       \
  checkLastChannel<TYPE>(kuviCopy_##T##_C4C1R, 4, 1);       \
  checkLastChannel<TYPE>(kuviCopy_##T##_C1C3R, 1, 3);       \
  checkLastChannel<TYPE>(kuviCopy_##T##_C1C4R, 1, 4);
  EACH_TYPE(CHECK)
#undef CHECK
  checkCopy<uint8_t>(kuviDup_8u_C1C3R, 1, {0, 0, 0});
  checkCopy<uint8_t>(kuviDup_8u_C1C4R, 1, {0, 0, 0, 0});
}

// clang-format off
TEST(Copy, Masked) {
#define CHECK(T, TYPE)                            \
  checkMasked<TYPE>(kuviCopy_##T##_C1MR, 1, 1);   \
  checkMasked<TYPE>(kuviCopy_##T##_C3MR, 3, 3);   \
  checkMasked<TYPE>(kuviCopy_##T##_C4MR, 4, 4);   \
  checkMasked<TYPE>(kuviCopy_##T##_AC4MR, 4, 3);
  EACH_TYPE(CHECK)
#undef CHECK
}

TEST(Copy, Planes) {
#define CHECK(T, TYPE)                                            \
  checkPlanes<TYPE, 3>(kuviCopy_##T##_C3P3R, kuviCopy_##T##_P3C3R); \
  checkPlanes<TYPE, 4>(kuviCopy_##T##_C4P4R, kuviCopy_##T##_P4C4R);
  EACH_TYPE(CHECK)
#undef CHECK
}  // clang-format on

TEST(Copy, PastTheCaches) {
  for (int flags : {0, 1, 2, 3})
    for (int padding : {0, 9}) {
      const TestImage<uint8_t> src(333, 4, 1, padding, 1);
      TestImage<uint8_t> dst(333, 4, 1, padding, 2);
      ASSERT_EQ(kuviCopyManaged_8u_C1R(src.data(), src.step(), dst.data(), dst.step(), {333, 4}, flags), 0);
      ASSERT_TRUE(dst.holds([&](int k, int y) { return src.get(k, y); }));
    }
}

// The cases that expect a null pointer error also have a size of zero, so a function that looked
// at sizes first would answer kuvStatusBadSize.
TEST(Copy, PointersAreCheckedBeforeSizes) {
  uint8_t a = 1, b = 2;
  // The null plane is the last of the three that C3P3R needs, so checking the array or its first
  // entry is not enough.
  uint8_t* planes[4] = {&b, &b, nullptr, &b};
  // The calls run while this array is built, before the loop looks at the first status.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviCopy_8u_C1R(nullptr, 1, &b, 1, {0, 1}), kuvStatusNullPointer},
      {kuviCopy_8u_AC4R_L(&a, 1, nullptr, 1, {0, 1}), kuvStatusNullPointer},
      {kuviCopy_8u_C1MR(&a, 1, &b, 1, {0, 1}, nullptr, 1), kuvStatusNullPointer},
      {kuviCopy_8u_C3P3R(&a, 1, planes, 1, {0, 1}), kuvStatusNullPointer},
      {kuviCopy_8u_P4C4R(nullptr, 1, &b, 1, {0, 1}), kuvStatusNullPointer},
      {kuviDup_8u_C1C3R(nullptr, 1, &b, 1, {0, 1}), kuvStatusNullPointer},
      {kuviCopyManaged_8u_C1R(&a, 1, nullptr, 1, {0, 1}, 1), kuvStatusNullPointer},
      {kuviCopy_8u_C1R(&a, 1, &b, 1, {0, 1}), kuvStatusBadSize},
      {kuviCopy_32f_C1R_L(nullptr, 1, nullptr, 1, {1, 0}), kuvStatusNullPointer},
      {kuviCopyManaged_8u_C1R(&a, 1, &b, 1, {1, -1}, 1), kuvStatusBadSize},
      {kuviDup_8u_C1C4R(&a, 1, &b, 1, {-1, 1}), kuvStatusBadSize},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // All calls are done by now, so this shows that none of them wrote through &b.
  EXPECT_EQ(b, 2);
}
