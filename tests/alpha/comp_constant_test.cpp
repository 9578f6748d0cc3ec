// Composition with constant alphas.
#include <cfenv>

#include "alpha/formulas.h"
#include "kuvi.h"

namespace {

// Each constant alpha follows the step of its image: alpha1 for the first, alpha2 for the second.
template <class T>
using Call = kuvStatus (*)(const T*, int32_t, T, const T*, int32_t, T, T*, int32_t, kuviSize, kuviAlphaType);
// The second image is also the destination, so its former pixels are gone after the call.
template <class T>
using InPlace = kuvStatus (*)(const T*, int32_t, T, T*, int32_t, T, kuviSize, kuviAlphaType);

// Calls check(type, alpha1, alpha2) for all types, with some alphas.
template <class T, class Check>
void withAlphas(Check check) {
  // An opaque alpha is 1 for float and the largest value of T for integers. The cast cuts part
  // instead of rounding it: 255 * 0.3 = 76.5 gives 76.
  const T opaque = std::is_same_v<T, float> ? T(1) : std::numeric_limits<T>::max(), part = static_cast<T>(opaque * 0.3);
  for (int type = 0; type < 12; ++type)
    for (T alpha1 : {opaque, part, testValue<T>(7)})
      for (T alpha2 : {T(0), opaque, testValue<T>(3)}) check(type, alpha1, alpha2);
}

// Compares both forms of a function with the formulas, at each width for 12 types times 9 pairs of
// alphas. Channels from written on must keep what the destination held before, like the fourth
// channel of AC4.
template <class T>
void checkPixels(int channels, int written, Call<T> call, InPlace<T> inPlace) {
  const Tested tested(call);
  withAlphas<T>([&](int type, T alpha1, T alpha2) {
    for (int width : testWidths) {
      const TestImage<T> a(width, 2, channels, 3, 1), b(width, 2, channels, 0, 2);
      // both is built with the same arguments as b, so it starts as the same image. b still
      // supplies the second image's values for the comparison once the in-place call has
      // overwritten both.
      TestImage<T> dst(width, 2, channels, 5, 3), both(width, 2, channels, 0, 2);
      // The destination is a parameter because a channel that is not written must match the old
      // content of that very image, which differs between dst and both.
      const auto expected = [&](const auto& to) {
        return [&](int k, int y) {
          if (k % channels >= written) return to.old(k, y);
          return Formulas<T>::colour(Alphas::constant, type, a.get(k, y), alpha1, b.get(k, y), alpha2);
        };
      };
      ASSERT_EQ(call(a.data(), a.step(), alpha1, b.data(), b.step(), alpha2, dst.data(), dst.step(), {width, 2}, type),
                0);
      // The unary plus promotes 8-bit alphas to int; without it they would be printed as
      // characters.
      ASSERT_TRUE(dst.holds(expected(dst))) << "type " << type << ", alphas " << +alpha1 << " and " << +alpha2;
      ASSERT_EQ(inPlace(a.data(), a.step(), alpha1, both.data(), both.step(), alpha2, {width, 2}, type), 0);
      ASSERT_TRUE(both.holds(expected(both))) << "in place, type " << type;
    }
  });
}

// Composes the three colour planes with one pair of alphas and one type. The fourth plane of
// either destination must stay untouched, although a pointer to it is passed.
template <class T>
void checkPlanes(kuvStatus (*call)(const T* const*, int32_t, T, const T* const*, int32_t, T, T* const*, int32_t,
                                   kuviSize, kuviAlphaType),
                 kuvStatus (*inPlace)(const T* const*, int32_t, T, T* const*, int32_t, T, kuviSize, kuviAlphaType)) {
  const Tested tested(call);
  // Planes uses four seeds counting up from the one given, here 1 to 4, 5 to 8 and 9 to 12, so the
  // images do not share any. both repeats the arguments of b to start with the same content.
  const Planes<T> a(33, 3, 1), b(33, 0, 5), dst(33, 5, 9), both(33, 0, 5);
  const T alpha1 = 100, alpha2 = 200;
  ASSERT_EQ(call(a.data, a.step, alpha1, b.data, b.step, alpha2, dst.data, dst.step, {33, 2}, kuvAlphaOver), 0);
  ASSERT_EQ(inPlace(a.data, a.step, alpha1, both.data, both.step, alpha2, {33, 2}, kuvAlphaOver), 0);
  for (int c = 0; c < 3; ++c) {
    const auto expected = [&](int k, int y) {
      return Formulas<T>::colour(Alphas::constant, kuvAlphaOver, a[c].get(k, y), alpha1, b[c].get(k, y), alpha2);
    };
    EXPECT_TRUE(dst[c].holds(expected));
    EXPECT_TRUE(both[c].holds(expected));
  }
  EXPECT_TRUE(dst[3].unchanged());
  EXPECT_TRUE(both[3].unchanged());
}

// One element of each image with its constant alpha, then the result that must come out exactly.
template <class T>
struct Case {
  int type;
  T A, alpha1, B, alpha2, expected;
};

// Runs each case on images of a single element. One row needs no step, so steps of 0 must be
// accepted here.
template <class T>
void checkCases(Call<T> call, std::initializer_list<Case<T>> cases) {
  const Tested tested(call);
  for (const Case<T>& c : cases) {
    T dst;
    ASSERT_EQ(call(&c.A, 0, c.alpha1, &c.B, 0, c.alpha2, &dst, 0, {1, 1}, c.type), 0);
    EXPECT_EQ(dst, c.expected) << "case " << &c - cases.begin();
  }
}

}  // namespace

// clang-format off
TEST(AlphaCompC, AllTypesAndLayouts) {
// LAYOUT joins the depth and the channels, such as 8u_AC4, and gets R or IR appended. C counts the
// channels in memory, W those that are written, so AC4 passes 4 and 3.
#define PIXELS(T, LAYOUT, C, W) checkPixels<T>(C, W, kuviAlphaCompC_##LAYOUT##R, kuviAlphaCompC_##LAYOUT##IR);
  PIXELS(uint8_t, 8u_C1, 1, 1) PIXELS(uint8_t, 8u_C3, 3, 3) PIXELS(uint8_t, 8u_C4, 4, 4) PIXELS(uint8_t, 8u_AC4, 4, 3)
  PIXELS(uint16_t, 16u_C1, 1, 1) PIXELS(uint16_t, 16u_C3, 3, 3) PIXELS(uint16_t, 16u_C4, 4, 4)
  PIXELS(uint16_t, 16u_AC4, 4, 3)
  PIXELS(int16_t, 16s_C1, 1, 1)
  PIXELS(int32_t, 32s_C1, 1, 1)
  PIXELS(uint32_t, 32u_C1, 1, 1)
  PIXELS(float, 32f_C1, 1, 1)
  checkPlanes(kuviAlphaCompC_8u_AP4R, kuviAlphaCompC_8u_AP4IR);
  checkPlanes(kuviAlphaCompC_16u_AP4R, kuviAlphaCompC_16u_AP4IR);
}
// clang-format on

// Numbers for which the rounding of each step shows in the result.
TEST(AlphaCompC, RareRoundings) {
  // In the first case the exact value is 254 + 128 * 254 / 65025 = 254.49999, which would round to
  // 254. The float steps carry it just above 254.5, so 255 is expected. Exact arithmetic would
  // fail here.
  checkCases<uint8_t>(kuviAlphaCompC_8u_C1R, {
                                                 {0, 255, 254, 128, 254, 255},
                                                 {3, 200, 4, 237, 199, 184},
                                                 {4, 255, 163, 251, 44, 150},
                                                 {6, 100, 128, 200, 0, 200},
                                             });
  // The second case goes the other way: exactly it is about 12456.5001, which would round to
  // 12457, but in float the excess over one half is lost and the result is 12456.
  checkCases<uint16_t>(kuviAlphaCompC_16u_C1R, {
                                                   {0, 16981, 33896, 55345, 53208, 30476},
                                                   {1, 44426, 60933, 0, 19763, 12456},
                                                   {3, 53599, 29224, 33184, 19760, 12750},
                                                   {4, 47513, 29906, 19738, 52539, 12902},
                                                   {5, 20063, 35450, 65028, 15411, 26144},
                                                   {6, 1000, 32768, 2000, 0, 2000},
                                               });
  // Results of types 0 to 4 and 7 wrap when they leave the range, while type 11 saturates. The
  // fifth case computes about -32770, whose low 16 bits are 32766. The last one adds -32768 and -1
  // and stays at -32768.
  checkCases<int16_t>(kuviAlphaCompC_16s_C1R, {
                                                  {0, 31976, 29291, 3111, 13065, 28716},
                                                  {1, 23539, 28582, 0, 3309, 2074},
                                                  {3, 20598, 17126, 7832, 31281, 13846},
                                                  {0, 20000, -32768, 0, 0, -20001},
                                                  {1, -32768, -32768, 0, -32768, 32766},
                                                  {7, -32768, 0, 0, -32768, -32767},
                                                  {7, 1, 0, 0, 16384, 1},
                                                  {7, -1, 0, 0, 16384, 0},
                                                  {11, -32768, 0, -1, 0, -32768},
                                              });
  // The first four cases sit on both sides of one half. With alpha 1073741824, which is just over
  // half of the largest value, 1 gives 1 but -1 gives 0; only one step further does -1 give -1.
  checkCases<int32_t>(kuviAlphaCompC_32s_C1R, {
                                                  {7, 1, 0, 0, 1073741823, 0},
                                                  {7, 1, 0, 0, 1073741824, 1},
                                                  {7, -1, 0, 0, 1073741824, 0},
                                                  {7, -1, 0, 0, 1073741825, -1},
                                                  {7, INT32_MIN, 0, 0, INT32_MAX, INT32_MIN},
                                                  {6, INT32_MAX, 0, 1, 0, INT32_MAX},
                                                  {11, INT32_MIN, 0, -1, 0, INT32_MIN},
                                              });
  // 2147483647 is slightly less than half of the largest value and still gives 1, because the
  // division adds 2147483648 before it cuts.
  checkCases<uint32_t>(kuviAlphaCompC_32u_C1R, {
                                                   {7, 1, 0, 0, 2147483646, 0},
                                                   {7, 1, 0, 0, 2147483647, 1},
                                                   {5, 3000000000, 2147483648, 3000000000, 2147483648, 3000000001},
                                                   {6, UINT32_MAX, 0, 1, 0, UINT32_MAX},
                                               });
  // A NaN stands where the type must not use the operand: alpha2 in type 6, alpha1 and B in type
  // 7. If it entered the arithmetic, the result would be NaN and equal to nothing.
  const float nan = std::numeric_limits<float>::quiet_NaN();
  checkCases<float>(kuviAlphaCompC_32f_C1R, {
                                                {1, 0.7f, 0.3f, 0, 0.9f, 0.18900001049041748f},
                                                {6, 0.5f, 0, 0.25f, nan, 0.75f},
                                                {7, 0.5f, nan, nan, 0.5f, 0.25f},
                                            });
}

// -3 * 0.5 is rounded as the caller's control word says.
TEST(AlphaCompC, RoundingMode) {
  // The alphas are a little over one half, so the value is about -1.50005 for 16 bits. Nearest and
  // downward give -2, towards zero and upward give -1.
  const struct {
    int mode, expected;
  } modes[] = {{FE_TONEAREST, -2}, {FE_TOWARDZERO, -1}, {FE_UPWARD, -1}, {FE_DOWNWARD, -2}};
  for (const auto& [mode, expected] : modes) {
    const int16_t a = -3;
    const int32_t b = -3;
    int16_t halfOfA;
    int32_t halfOfB;
    std::fesetround(mode);
    kuviAlphaCompC_16s_C1R(&a, 0, 16384, &a, 0, INT16_MAX, &halfOfA, 0, {1, 1}, kuvAlphaIn);
    kuviAlphaCompC_32s_C1R(&b, 0, 1073741824, &b, 0, INT32_MAX, &halfOfB, 0, {1, 1}, kuvAlphaIn);
    // The mode belongs to the thread, so it is put back before the comparisons and before later
    // tests, which expect rounding to nearest.
    std::fesetround(FE_TONEAREST);
    EXPECT_EQ(halfOfA, expected) << "mode " << mode;
    EXPECT_EQ(halfOfB, expected) << "mode " << mode;
  }
}

// Each element is written right after its sources were read, wherever the images lie.
TEST(AlphaCompC, OverlappingImages) {
  // The sources start at 40 and 43. at places the destination before them, exactly on the first
  // one (40), one element into it (41) or beyond its first row (80). A step of 0 puts the three
  // rows on top of each other, 12 lets them overlap, and 40 sets them end to end.
  for (int type : {kuvAlphaOver, kuvAlphaIn, kuvAlphaPlusPremul})
    for (int at : {0, 1, 4, 37, 40, 41, 80})
      for (int step : {0, 12, 40}) {
        // The farthest element written is below 80 + 2 * 40 + 40 = 200, so the 240 elements leave
        // a margin that must not change.
        TestImage<uint8_t> memory(240, 1);
        uint8_t* const first = memory.at(40, 0);
        uint8_t* const second = memory.at(43, 0);
        // A copy taken before the call, on which the loops below replay the composition one
        // element at a time.
        std::vector<uint8_t> walk(memory.at(0, 0), memory.at(0, 0) + 240);
        for (int y = 0; y < 3; ++y)
          for (int k = 0; k < 40; ++k)
            if (k % 4 < 3) {
              uint8_t* const row = walk.data() + y * step + k;
              // Sources are read from the same array that is written, so earlier results feed
              // later ones. With at = 41, element 0 is written to place 41, which element 1 then
              // reads as its first colour.
              row[at] = Formulas<uint8_t>::colour(Alphas::constant, type, row[40], 200, row[43], 90);
            }
        ASSERT_EQ(kuviAlphaCompC_8u_AC4R(first, step, 200, second, step, 90, memory.at(at, 0), step, {10, 3}, type), 0);
        ASSERT_TRUE(memory.holds([&](int k, int) { return walk[k]; })) << "type " << type << ", " << at << ", " << step;
      }
}

TEST(AlphaCompColorKey, TakesTheSecondImageWhereTheFirstHasTheKey) {
  const uint8_t key[] = {10, 20, 30, 40};
  // This function takes fewer types than the others: type 6 is already refused, as OrderOfChecks
  // shows.
  for (int type = 0; type < 6; ++type)
    for (int width : testWidths) {
      TestImage<uint8_t> a(width, 2, 4, 3, 1), dst(width, 2, 4, 5, 3);
      const TestImage<uint8_t> b(width, 2, 4, 0, 2);
      // All of the key in every third pixel, all but its alpha in others.
      for (int k = 0; k < 4 * width; ++k)
        if (k / 4 % 3 != 1) a.set(k, 1, key[k % 4] + (k / 4 % 3 == 2 && k % 4 == 3));
      ASSERT_EQ(kuviAlphaCompColorKey_8u_AC4R(a.data(), a.step(), 200, b.data(), b.step(), 99, dst.data(), dst.step(),
                                              {width, 2}, key, type),
                0);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        if (k % 4 == 3) return dst.old(k, y);
        // Pixels 0, 3, 6 of row 1 hold the whole key and take the second image's colours without
        // composition. Pixels 2, 5, 8 have the key's colours but alpha 41 instead of 40, so they
        // are no match and are composed.
        if (y == 1 && k / 4 % 3 == 0) return b.get(k, y);
        return Formulas<uint8_t>::colour(Alphas::constant, type, a.get(k, y), 200, b.get(k, y), 99);
      })) << "type "
          << type;
    }
}

// Null pointers are reported first, then an empty size, then a bad type. A null fourth plane
// counts as well, although the constant alphas leave that plane unused.
TEST(AlphaCompC, OrderOfChecks) {
  uint8_t p[4] = {1, 2, 3, 4};
  uint8_t *planes[] = {p, p, p, p}, *last[] = {p, p, p, nullptr};
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAlphaCompC_8u_C1R(p, 4, 1, nullptr, 4, 1, p, 4, {0, 1}, 12), kuvStatusNullPointer},
      {kuviAlphaCompC_8u_AC4IR(p, 4, 1, p, 4, 1, {0, 1}, 12), kuvStatusBadSize},
      {kuviAlphaCompC_8u_C3IR(p, 4, 1, p, 4, 1, {1, 1}, -1), kuvStatusBadAlphaType},
      {kuviAlphaCompC_8u_AP4R(planes, 4, 1, last, 4, 1, planes, 4, {0, 1}, 0), kuvStatusNullPointer},
      {kuviAlphaCompC_8u_AP4IR(planes, 4, 1, planes, 4, 1, {1, 1}, 12), kuvStatusBadAlphaType},
      {kuviAlphaCompColorKey_8u_AC4R(p, 4, 1, p, 4, 1, p, 4, {0, 1}, nullptr, 6), kuvStatusNullPointer},
      {kuviAlphaCompColorKey_8u_AC4R(p, 4, 1, p, 4, 1, p, 4, {0, 1}, p, 6), kuvStatusBadSize},
      {kuviAlphaCompColorKey_8u_AC4R(p, 4, 1, p, 4, 1, p, 4, {1, 1}, p, 6), kuvStatusBadAlphaType},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // The refused calls must not have written to p: 1 + 2 + 3 + 4 is still 10.
  EXPECT_EQ(p[0] + p[1] + p[2] + p[3], 10);
}
