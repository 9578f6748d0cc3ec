// Colours multiplied by their alpha.
#include "alpha/formulas.h"
#include "kuvi.h"

namespace {

// Multiplies and divides by the largest value, to the nearest: 3 * 128 = 384, plus 127 is 511,
// divided by 255 is 2. 64 bits are needed because 65535 * 65535 does not fit in an int.
template <class T>
T product(T colour, T alpha) {
  constexpr uint64_t max = std::numeric_limits<T>::max();
  return static_cast<T>((uint64_t(colour) * alpha + max / 2) / max);
}

// Tests four forms: pixels and planes, each to a destination and in place. The in-place call comes
// second because it overwrites the source that the first call reads.
template <class T>
void checkOwnAlpha(kuvStatus (*call)(const T*, int32_t, T*, int32_t, kuviSize),
                   kuvStatus (*inPlace)(T*, int32_t, kuviSize),
                   kuvStatus (*callPlanes)(const T* const*, int32_t, T* const*, int32_t, kuviSize),
                   kuvStatus (*planesInPlace)(T* const*, int32_t, kuviSize)) {
  const Tested tested(call);
  for (int width : testWidths) {
    TestImage<T> src(width, 2, 4, 3, 1), dst(width, 2, 4, 5, 2);
    // Uses the old values of src, so the same expectation still holds after src has been
    // multiplied in place. The alpha is copied as it is.
    const auto expected = [&](int k, int y) {
      return k % 4 == 3 ? src.old(k, y) : product(src.old(k, y), src.old(k | 3, y));
    };
    ASSERT_EQ(call(src.data(), src.step(), dst.data(), dst.step(), {width, 2}), 0);
    ASSERT_TRUE(dst.holds(expected));
    ASSERT_EQ(inPlace(src.data(), src.step(), {width, 2}), 0);
    ASSERT_TRUE(src.holds(expected));

    const Planes<T> from(width, 3, 1), to(width, 5, 6);
    ASSERT_EQ(callPlanes(from.data, from.step, to.data, to.step, {width, 2}), 0);
    // from is const, but its pointers lead to writable elements, so it can be changed here; old
    // still returns what it held before.
    ASSERT_EQ(planesInPlace(from.data, from.step, {width, 2}), 0);
    for (int c = 0; c < 4; ++c) {
      const auto plane = [&](int k, int y) {
        return c == 3 ? from[3].old(k, y) : product(from[c].old(k, y), from[3].old(k, y));
      };
      ASSERT_TRUE(to[c].holds(plane)) << "plane " << c;
      ASSERT_TRUE(from[c].holds(plane)) << "in place, plane " << c;
    }
  }
}

// The first colours channels of a pixel are multiplied and a remaining one is set to alpha. C4
// passes 4 and 4, so its fourth channel is multiplied like the rest; AC4 passes 4 and 3.
template <class T>
void checkConstant(int channels, int colours, kuvStatus (*call)(const T*, int32_t, T, T*, int32_t, kuviSize),
                   kuvStatus (*inPlace)(T, T*, int32_t, kuviSize)) {
  const Tested tested(call);
  constexpr T opaque = std::numeric_limits<T>::max();
  // Both ends of the range and the two values around its middle, for 8 bits 0, 1, 127, 128, 254
  // and 255.
  for (T alpha : {T(0), T(1), T(opaque / 2), T(opaque / 2 + 1), T(opaque - 1), opaque})
    for (int width : testWidths) {
      TestImage<T> src(width, 2, channels, 3, 1), dst(width, 2, channels, 5, 2);
      const auto expected = [&](int k, int y) {
        return k % channels < colours ? product(src.old(k, y), alpha) : alpha;
      };
      ASSERT_EQ(call(src.data(), src.step(), alpha, dst.data(), dst.step(), {width, 2}), 0);
      ASSERT_TRUE(dst.holds(expected)) << "alpha " << +alpha;
      ASSERT_EQ(inPlace(alpha, src.data(), src.step(), {width, 2}), 0);
      ASSERT_TRUE(src.holds(expected)) << "in place, alpha " << +alpha;
    }
}

// Planes 0 to 2 are multiplied by the constant, and plane 3 is filled with it whatever it held
// before.
template <class T>
void checkConstantPlanes(kuvStatus (*call)(const T* const*, int32_t, T, T* const*, int32_t, kuviSize),
                         kuvStatus (*inPlace)(T, T* const*, int32_t, kuviSize)) {
  const Tested tested(call);
  const Planes<T> src(33, 3, 1), dst(33, 5, 6);
  const T alpha = 77;
  ASSERT_EQ(call(src.data, src.step, alpha, dst.data, dst.step, {33, 2}), 0);
  ASSERT_EQ(inPlace(alpha, src.data, src.step, {33, 2}), 0);
  for (int c = 0; c < 4; ++c) {
    const auto expected = [&](int k, int y) { return c == 3 ? alpha : product(src[c].old(k, y), alpha); };
    ASSERT_TRUE(dst[c].holds(expected)) << "plane " << c;
    ASSERT_TRUE(src[c].holds(expected)) << "in place, plane " << c;
  }
}

}  // namespace

TEST(AlphaPremul, AllLayouts) {
// Expands to the four arguments of checkOwnAlpha in their order, from which T is deduced.
#define PREMUL(T) kuviAlphaPremul_##T##_AC4R, kuviAlphaPremul_##T##_AC4IR, kuviAlphaPremul_##T##_AP4R, \
  kuviAlphaPremul_##T##_AP4IR
  checkOwnAlpha(PREMUL(8u));
  checkOwnAlpha(PREMUL(16u));
#define PREMUL_BY(T, LAYOUT) kuviAlphaPremulC_##T##_##LAYOUT##R, kuviAlphaPremulC_##T##_##LAYOUT##IR
// The two numbers are channels and colours, and they must fit the layout named beside them.
#define PREMULS_BY(T)                         \
  checkConstant(1, 1, PREMUL_BY(T, C1));      \
  checkConstant(3, 3, PREMUL_BY(T, C3));      \
  checkConstant(4, 4, PREMUL_BY(T, C4));      \
  checkConstant(4, 3, PREMUL_BY(T, AC4));     \
  checkConstantPlanes(PREMUL_BY(T, AP4));
  PREMULS_BY(8u)
  PREMULS_BY(16u)
}

// Every product of a byte, and the alpha of a pixel read anew for each of its channels when images overlap.
TEST(AlphaPremul, ProductsAndOverlap) {
  for (int alpha = 0; alpha < 256; ++alpha) {
    uint8_t row[256];
    // The row holds each byte value once, so the 256 alphas together cover all 65536 products.
    for (int k = 0; k < 256; ++k) row[k] = static_cast<uint8_t>(k);
    ASSERT_EQ(kuviAlphaPremulC_8u_C1IR(static_cast<uint8_t>(alpha), row, 256, {256, 1}), 0);
    for (int k = 0; k < 256; ++k) ASSERT_EQ(row[k], product<uint8_t>(k, alpha));
  }
  // The source starts at 8, so the destination begins before it (0, 1, 6), on it (8) or one
  // element into it (9).
  for (int at : {0, 1, 6, 8, 9}) {
    TestImage<uint16_t> memory(200, 1);
    std::vector<uint16_t> walk(memory.at(0, 0), memory.at(0, 0) + 200);
    // Rows of 10 pixels are 40 elements or 80 bytes, equal to the step, so one loop runs through
    // both rows. With at = 9, element 0 is written to place 9, where element 1 then reads its
    // colour.
    for (int k = 0; k < 80; ++k) walk[at + k] = k % 4 == 3 ? walk[8 + k] : product(walk[8 + k], walk[8 + (k | 3)]);
    ASSERT_EQ(kuviAlphaPremul_16u_AC4R(memory.at(8, 0), 80, memory.at(at, 0), 80, {10, 2}), 0);
    ASSERT_TRUE(memory.holds([&](int k, int) { return walk[k]; })) << "at " << at;
  }
}

// Null pointers come before an empty size in each form. A null alpha plane in the source is
// refused even when the alpha is a constant.
TEST(AlphaPremul, OrderOfChecks) {
  uint8_t p[4] = {1, 2, 3, 4};
  uint8_t *planes[] = {p, p, p, p}, *last[] = {p, p, p, nullptr};
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAlphaPremul_8u_AC4R(p, 4, nullptr, 4, {0, 1}), kuvStatusNullPointer},
      {kuviAlphaPremul_8u_AC4IR(p, 4, {0, 1}), kuvStatusBadSize},
      {kuviAlphaPremul_8u_AP4R(last, 4, planes, 4, {0, 1}), kuvStatusNullPointer},
      {kuviAlphaPremul_8u_AP4IR(planes, 4, {1, 0}), kuvStatusBadSize},
      {kuviAlphaPremulC_8u_C1IR(9, nullptr, 4, {0, 1}), kuvStatusNullPointer},
      {kuviAlphaPremulC_8u_C3R(p, 4, 9, p, 4, {1, 0}), kuvStatusBadSize},
      {kuviAlphaPremulC_8u_AP4R(last, 4, 9, planes, 4, {0, 1}), kuvStatusNullPointer},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  EXPECT_EQ(p[0] + p[1] + p[2] + p[3], 10);
}
