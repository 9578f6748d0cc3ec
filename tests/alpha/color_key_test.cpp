// Composition by a key colour.
#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Gives row 1 of the first image pixels with the key, then expects the second image's pixel where
// every channel equals the key and the first image's pixel elsewhere.
template <class T, class Key>
void check(int channels, kuvStatus (*call)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, Key)) {
  const Tested tested(call);
  // For an unsigned T, -1 is the largest value, so adding 1 to it below wraps: 255 + 1 is stored
  // as 0 in 8 bits.
  const T key[] = {10, static_cast<T>(-1), 30, 40};
  Key argument;
  // One channel takes its key by value, three and four take a pointer. The choice is made at
  // compile time because the other assignment would not compile.
  if constexpr (std::is_pointer_v<Key>) argument = key;
  else argument = key[0];
  for (int width : testWidths) {
    TestImage<T> a(width, 2, channels, 3, 1), dst(width, 2, channels, 5, 3);
    const TestImage<T> b(width, 2, channels, 0, 2);
    // The key in some pixels, all but one of its channels in others.
    const auto differs = [&](int x) { return x % 5 < channels ? x % 5 : -1; };
    // With 3 channels, pixels 0, 1 and 2 of each five are off by one in channel 0, 1 and 2; pixels
    // 3 and 4 hold the whole key.
    for (int k = 0; k < width * channels; ++k)
      a.set(k, 1, static_cast<T>(key[k % channels] + (differs(k / channels) == k % channels)));
    ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}, argument), 0);
    ASSERT_TRUE(dst.holds([&](int k, int y) {
      const int x = k / channels;
      bool keyed = true;
      for (int c = 0; c < channels; ++c) keyed = keyed && a.get(x * channels + c, y) == key[c];
      return keyed ? b.get(k, y) : a.get(k, y);
    })) << "width "
        << width;
  }
}

}  // namespace

// clang-format off
TEST(CompColorKey, ReplacesWholePixels) {
#define CHECK(T) check(1, kuviCompColorKey_##T##_C1R); check(3, kuviCompColorKey_##T##_C3R); \
  check(4, kuviCompColorKey_##T##_C4R);
  CHECK(8u) CHECK(16u) CHECK(16s)
}  // clang-format on

// A null key is reported before an empty size, and an empty size before a step of 0.
TEST(CompColorKey, OrderOfChecks) {
  uint8_t p[4] = {};
  EXPECT_EQ(kuviCompColorKey_8u_C3R(p, 0, p, 0, p, 0, {0, 1}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviCompColorKey_8u_C3R(p, 0, p, 4, p, 4, {0, 1}, p), kuvStatusBadSize);
  EXPECT_EQ(kuviCompColorKey_8u_C1R(p, 4, p, 0, p, 4, {1, 1}, 0), kuvStatusBadStep);
}
