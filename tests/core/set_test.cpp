// Fills.
#include "kuvi.h"
#include "support/guarded.h"
#include "support/long_row.h"

namespace {

// `call(image)` fills with values[c] each channel below `written`.
template <class T, class Call>
void checkSet(int channels, int written, Call call) {
  for (int width : testWidths)
    for (int padding : {0, 5}) {
      TestImage<T> image(width, 3, channels, padding);
      const T values[4] = {testValue<T>(90), testValue<T>(91), testValue<T>(92), testValue<T>(93)};
      ASSERT_EQ(call(values, image), kuvStatusOk);
      ASSERT_TRUE(
          image.holds([&](int k, int y) { return k % channels < written ? values[k % channels] : image.old(k, y); }));
    }
}

template <class T>
void checkOne(kuvStatus (*set)(T, T*, int32_t, kuviSize), int channels) {
  const Tested tested(set);
  checkSet<T>(channels, 1, [=](const T* v, auto& i) { return set(v[0], i.data(), i.step(), {i.width, i.height}); });
  // One channel of several: the pointer may stand on the last, with nothing behind it.
  TestImage<T> image(17, 2, channels);
  ASSERT_EQ(set(testValue<T>(5), image.data() + channels - 1, image.step(), {17, 2}), 0);
  ASSERT_TRUE(
      image.holds([&](int k, int y) { return k % channels == channels - 1 ? testValue<T>(5) : image.old(k, y); }));
}

template <class T>
void checkEach(kuvStatus (*set)(const T*, T*, int32_t, kuviSize), int channels, int written) {
  const Tested tested(set);
  checkSet<T>(channels, written, [=](const T* v, auto& i) {
    GuardedBytes values(written * sizeof(T));  // no value is read that has no channel
    std::memcpy(values.end - written * sizeof(T), v, written * sizeof(T));
    return set(reinterpret_cast<T*>(values.end) - written, i.data(), i.step(), {i.width, i.height});
  });
}

// `Value` is the value itself for images of one channel, a pointer to one for each written channel for others.
template <class T, class Value>
void checkMasked(kuvStatus (*set)(Value, T*, int32_t, kuviSize, const uint8_t*, int32_t), int channels, int written) {
  const Tested tested(set);
  for (int width : testWidths) {
    TestImage<T> image(width, 2, channels, 3);
    TestImage<uint8_t> mask(width, 2);
    for (int x = 0; x < width; x += 2) mask.set(x, 1, 0);
    const T values[4] = {testValue<T>(90), testValue<T>(91), testValue<T>(92), testValue<T>(93)};
    Value value;
    if constexpr (std::is_pointer_v<Value>) value = values;
    else value = values[0];
    ASSERT_EQ(set(value, image.data(), image.step(), {width, 2}, mask.data(), mask.step()), kuvStatusOk);
    ASSERT_TRUE(image.holds([&](int k, int y) {
      return mask.get(k / channels, y) && k % channels < written ? values[k % channels] : image.old(k, y);
    }));
  }
}

}  // namespace

#define EACH_TYPE(F) F(8u, uint8_t) F(16u, uint16_t) F(16s, int16_t) F(32s, int32_t) F(32f, float)

// clang-format off
TEST(Set, EveryLayout) {
#define CHECK(T, TYPE)                        \
  checkOne<TYPE>(kuviSet_##T##_C1R, 1);       \
  checkOne<TYPE>(kuviSet_##T##_C3CR, 3);      \
  checkOne<TYPE>(kuviSet_##T##_C4CR, 4);      \
  checkEach<TYPE>(kuviSet_##T##_C3R, 3, 3);   \
  checkEach<TYPE>(kuviSet_##T##_C4R, 4, 4);   \
  checkEach<TYPE>(kuviSet_##T##_AC4R, 4, 3);
  EACH_TYPE(CHECK)
#undef CHECK
}

TEST(Set, Masked) {
#define CHECK(T, TYPE)                         \
  checkMasked<TYPE>(kuviSet_##T##_C1MR, 1, 1); \
  checkMasked<TYPE>(kuviSet_##T##_C3MR, 3, 3); \
  checkMasked<TYPE>(kuviSet_##T##_C4MR, 4, 4); \
  checkMasked<TYPE>(kuviSet_##T##_AC4MR, 4, 3);
  EACH_TYPE(CHECK)
#undef CHECK
}  // clang-format on

// The value may lie in the image that it fills; long rows are filled from a run of it.
TEST(Set, LongRowsFromTheirOwnFirstPixel) {
  TestImage<uint8_t> image(20001, 2, 3);
  ASSERT_EQ(kuviSet_8u_C3R(image.data(), image.data(), image.step(), {20001, 2}), 0);
  ASSERT_TRUE(image.holds([&](int k, int) { return image.old(k % 3, 0); }));
}

TEST(Set, PointersAreCheckedBeforeSizes) {
  float x = 1;
  const uint8_t mask = 1;
  EXPECT_EQ(kuviSet_32f_C1R(0, nullptr, 4, {0, 1}), kuvStatusNullPointer);
  EXPECT_EQ(kuviSet_32f_C3R(nullptr, &x, 4, {0, 1}), kuvStatusNullPointer);
  EXPECT_EQ(kuviSet_32f_C1MR(0, &x, 4, {0, 1}, nullptr, 1), kuvStatusNullPointer);
  EXPECT_EQ(kuviSet_32f_AC4MR(nullptr, &x, 4, {0, 1}, &mask, 1), kuvStatusNullPointer);
  EXPECT_EQ(kuviSet_32f_C1R(0, &x, 4, {0, 1}), kuvStatusBadSize);
  EXPECT_EQ(kuviSet_32f_C4CR(0, &x, 4, {1, 0}), kuvStatusBadSize);
  EXPECT_EQ(kuviSet_32f_C1MR(0, &x, 4, {1, -1}, &mask, 1), kuvStatusBadSize);
  EXPECT_EQ(x, 1);
}

#ifndef _WIN32
// Three channels of a width that fits 32 bits can be more elements than do. All functions walk their rows this way.
TEST(Set, RowsOfMoreThan31Bits) {
  const int width = 0x7FFFFFFF / 3 + 5;
  const LongRow row(width * 3ull);
  ASSERT_EQ(kuviSet_8u_C3CR(9, row.data + 2, 0, {width, 1}), 0);
  EXPECT_EQ(row.last(), 9);
}
#endif
