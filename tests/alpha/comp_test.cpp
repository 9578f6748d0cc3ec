// Composition by the alpha of each pixel.
#include "alpha/formulas.h"
#include "kuvi.h"

namespace {

// Valid types run from 0 to 11; OrderOfChecks expects -1 and 12 to be refused.
constexpr int types = 12;

// Carries no alphas as arguments, since they lie in the images. The same signature serves images
// of four channels and images that hold nothing but alphas.
template <class T>
using Interleaved = kuvStatus (*)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, kuviAlphaType);
template <class T>
using InPlace = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviSize, kuviAlphaType);

// Tests images of a single channel that is itself the alpha. The expectation uses the rule for
// planes, which for signed types can differ by one from the rule for alphas inside pixels.
template <class T>
void checkAlphas(Interleaved<T> call) {
  const Tested tested(call);
  for (int type = 0; type < types; ++type)
    for (int width : testWidths) {
      const TestImage<T> a(width, 2, 1, 3, 1), b(width, 2, 1, 0, 2);
      TestImage<T> dst(width, 2, 1, 5, 3);
      ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}, type), 0);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        return Formulas<T>::alpha(Alphas::inPlanes, type, a.get(k, y), b.get(k, y));
      })) << "type "
          << type;
    }
}

// Compares colours and alpha of four-channel pixels in both forms. Unlike composition with
// constant alphas, the fourth channel is written too, by a formula of its own.
template <class T>
void checkPixels(Interleaved<T> call, InPlace<T> inPlace) {
  const Tested tested(call);
  for (int type = 0; type < types; ++type)
    for (int width : testWidths) {
      const TestImage<T> a(width, 2, 4, 3, 1), b(width, 2, 4, 0, 2);
      TestImage<T> dst(width, 2, 4, 5, 3), both(width, 2, 4, 0, 2);
      const auto expected = [&](int k, int y) {
        // k | 3 is the index of the alpha in the pixel of element k: for k = 4, 5, 6 and 7 it is
        // 7.
        const T alpha1 = a.get(k | 3, y), alpha2 = b.get(k | 3, y);
        if (k % 4 == 3) return Formulas<T>::alpha(Alphas::inPixels, type, alpha1, alpha2);
        return Formulas<T>::colour(Alphas::inPixels, type, a.get(k, y), alpha1, b.get(k, y), alpha2);
      };
      ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}, type), 0);
      ASSERT_TRUE(dst.holds(expected)) << "type " << type;
      ASSERT_EQ(inPlace(a.data(), a.step(), both.data(), both.step(), {width, 2}, type), 0);
      ASSERT_TRUE(both.holds(expected)) << "in place, type " << type;
    }
}

// Each plane is checked by itself: planes 0 to 2 with the colour formula, plane 3 with the alpha
// formula, both taking their alphas from plane 3 of the sources.
template <class T>
void checkPlanes(kuvStatus (*call)(const T* const*, int32_t, const T* const*, int32_t, T* const*, int32_t, kuviSize,
                                   kuviAlphaType),
                 kuvStatus (*inPlace)(const T* const*, int32_t, T* const*, int32_t, kuviSize, kuviAlphaType)) {
  const Tested tested(call);
  for (int type = 0; type < types; ++type)
    for (int width : testWidths) {
      const Planes<T> a(width, 3, 1), b(width, 0, 5), dst(width, 5, 9), both(width, 0, 5);
      const auto expected = [&](int c) {
        // c is captured by value because the returned lambda outlives the call that has c as its
        // parameter; the images outlive both and can stay references.
        return [&, c](int k, int y) {
          const T alpha1 = a[3].get(k, y), alpha2 = b[3].get(k, y);
          if (c == 3) return Formulas<T>::alpha(Alphas::inPlanes, type, alpha1, alpha2);
          return Formulas<T>::colour(Alphas::inPlanes, type, a[c].get(k, y), alpha1, b[c].get(k, y), alpha2);
        };
      };
      // Types 1, 2, 7 and 8 read no colour of the second image.
      const bool reads = type % 6 != 1 && type % 6 != 2;
      // The address is not null, so it passes the null check, but nothing is mapped there on
      // common platforms and a read would crash the test.
      T* const unreadable = const_cast<T*>(reinterpret_cast<const T*>(16));
      // The alpha plane stays readable because types 1, 2, 7 and 8 still need the second alpha.
      // The in-place call below gets real planes throughout, since it writes to them.
      const T* const second[] = {reads ? b.data[0] : unreadable, reads ? b.data[1] : unreadable,
                                 reads ? b.data[2] : unreadable, b.data[3]};
      ASSERT_EQ(call(a.data, a.step, second, b.step, dst.data, dst.step, {width, 2}, type), 0);
      ASSERT_EQ(inPlace(a.data, a.step, both.data, both.step, {width, 2}, type), 0);
      for (int c = 0; c < 4; ++c) {
        ASSERT_TRUE(dst[c].holds(expected(c))) << "plane " << c << ", type " << type;
        ASSERT_TRUE(both[c].holds(expected(c))) << "in place, plane " << c << ", type " << type;
      }
    }
}

// One pixel with three equal colours.
template <class T>
struct Case {
  int type;
  // Capitals are the colours and small letters the alphas of the two images; colour and alpha are
  // the results expected.
  T A, a, B, b, colour, alpha;
};

// The three colours of a pixel are equal and go through the same formula, so element 0 stands for
// them and element 3 is the alpha.
template <class T>
void checkCases(Interleaved<T> call, std::initializer_list<Case<T>> cases) {
  const Tested tested(call);
  for (const Case<T>& c : cases) {
    const T first[] = {c.A, c.A, c.A, c.a}, second[] = {c.B, c.B, c.B, c.b};
    T dst[4];
    ASSERT_EQ(call(first, 0, second, 0, dst, 0, {1, 1}, c.type), 0);
    EXPECT_EQ(dst[0], c.colour) << "case " << &c - cases.begin();
    EXPECT_EQ(dst[3], c.alpha) << "case " << &c - cases.begin();
  }
}

// Composes two single alphas and returns the result, so that one line can state one case.
template <class T>
T oneAlpha(Interleaved<T> call, int type, T a, T b) {
  const Tested tested(call);
  T dst;
  EXPECT_EQ(call(&a, 0, &b, 0, &dst, 0, {1, 1}, type), 0);
  return dst;
}

}  // namespace

// clang-format off
TEST(AlphaComp, AllTypesAndLayouts) {
// T is the depth in the function names, such as 16s; the element type itself is deduced from the
// function's signature.
#define ALPHAS_AND_PIXELS(T)            \
  checkAlphas(kuviAlphaComp_##T##_AC1R); \
  checkPixels(kuviAlphaComp_##T##_AC4R, kuviAlphaComp_##T##_AC4IR);
  ALPHAS_AND_PIXELS(8u) ALPHAS_AND_PIXELS(16u) ALPHAS_AND_PIXELS(16s)
  ALPHAS_AND_PIXELS(32s) ALPHAS_AND_PIXELS(32u) ALPHAS_AND_PIXELS(32f)
  checkPlanes(kuviAlphaComp_8u_AP4R, kuviAlphaComp_8u_AP4IR);
  checkPlanes(kuviAlphaComp_16u_AP4R, kuviAlphaComp_16u_AP4IR);
}
// clang-format on

// Numbers for which the rounding of each step shows in the result.
TEST(AlphaComp, RareRoundings) {
  // In the first case the exact colour is 143.49998. The order of the float operations for alphas
  // in pixels lifts it to 144. The second case reaches 510 and saturates at 255, as does the alpha
  // 200 + 100 of the third.
  checkCases<uint8_t>(kuviAlphaComp_8u_AC4R, {
                                                 {0, 177, 162, 118, 184, 144, 229},
                                                 {5, 255, 255, 255, 255, 255, 255},
                                                 {11, 10, 200, 20, 100, 30, 255},
                                             });
  checkCases<uint16_t>(kuviAlphaComp_16u_AC4R, {
                                                   {0, 34474, 32216, 62605, 39041, 35909, 52065},
                                                   {0, 65535, 23008, 50869, 39197, 42752, 48444},
                                                   {6, 40000, 0, 40000, 7, 65535, 7},
                                               });
  // The first two cases have the same alphas. Type 6 computes in integers: 30949 * 32001 + 16384 =
  // 990415333, which divides to 30225 and gives 32043. Type 0 has the product in float, where the
  // sum becomes 990415360, just enough for 30226 and so 32044.
  checkCases<int16_t>(kuviAlphaComp_16s_AC4R, {
                                                  {0, 100, 1818, 100, 32001, 98, 32044},
                                                  {6, 100, 1818, 0, 32001, 100, 32043},
                                                  {0, -7, 16384, -7, 16384, -5, 24576},
                                              });
  // The same difference of one between types 0 and 6 appears in 32 bits, where the product is
  // rounded to a double.
  checkCases<int32_t>(kuviAlphaComp_32s_AC4R, {
                                                  {0, 0, 13, 0, 1073741831, 0, 1073741838},
                                                  {6, 0, 13, 0, 1073741831, 0, 1073741837},
                                                  {0, -9, INT32_MAX, 1000, 5, -9, INT32_MAX},
                                              });
  checkCases<uint32_t>(kuviAlphaComp_32u_AC4R, {{6, 5, 0, UINT32_MAX, 9, UINT32_MAX, 9}});

  const uint8_t first[] = {177, 162}, second[] = {118, 184};
  // The three colour planes share one element and the alpha plane is the element after it, so two
  // bytes make up a whole planar image.
  const uint8_t *A[] = {first, first, first, first + 1}, *B[] = {second, second, second, second + 1};
  uint8_t dst[2];
  uint8_t* const planes[] = {dst, dst, dst, dst + 1};
  ASSERT_EQ(kuviAlphaComp_8u_AP4R(A, 0, B, 0, planes, 0, {1, 1}, kuvAlphaOver), 0);
  // The numbers of the first 8-bit case above, which gives 144 in pixels. Planes multiply in
  // another order and give 143.
  EXPECT_EQ(dst[0], 143);

  EXPECT_EQ(oneAlpha<int16_t>(kuviAlphaComp_16s_AC1R, 1, -32768, -32768), -32767);
  EXPECT_EQ(oneAlpha<int16_t>(kuviAlphaComp_16s_AC1R, 4, 16384, 16384), 16383);
  // These alphas give 32044 when they lie in pixels; alone they are computed in integers and give
  // 32043.
  EXPECT_EQ(oneAlpha<int16_t>(kuviAlphaComp_16s_AC1R, 0, 1818, 32001), 32043);
  // The quotient is 2147483649, one more than 32 bits with a sign can hold in size, and its low 32
  // bits are kept: -2147483647.
  EXPECT_EQ(oneAlpha<int32_t>(kuviAlphaComp_32s_AC1R, 1, INT32_MIN, INT32_MIN), -2147483647);
  EXPECT_EQ(oneAlpha<int32_t>(kuviAlphaComp_32s_AC1R, 1, -3, 1073741825), -2);
  // The product is -1073741824 and the rounding term 1073741824, so the sum is 0, although the
  // exact quotient is slightly below -0.5.
  EXPECT_EQ(oneAlpha<int32_t>(kuviAlphaComp_32s_AC1R, 1, -1, 1073741824), 0);
  EXPECT_EQ(oneAlpha<int32_t>(kuviAlphaComp_32s_AC1R, 4, 1073741824, 1073741824), 1073741823);
  EXPECT_EQ(oneAlpha<uint32_t>(kuviAlphaComp_32u_AC1R, 4, 3000000000, 100), 2999999960);
  EXPECT_EQ(oneAlpha<uint32_t>(kuviAlphaComp_32u_AC1R, 1, 2147483648, 2147483648), 1073741824);
}

// The order is null pointers, then size, then type. For planes both the table and its entries are
// checked, down to the fourth; a height of 0 is as bad as a width of 0.
TEST(AlphaComp, OrderOfChecks) {
  uint8_t p[4] = {1, 2, 3, 4};
  uint8_t *planes[] = {p, p, p, p}, *last[] = {p, p, p, nullptr};
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAlphaComp_8u_AC4R(nullptr, 4, p, 4, p, 4, {0, 1}, 12), kuvStatusNullPointer},
      {kuviAlphaComp_8u_AC4IR(p, 4, p, 4, {1, 0}, 12), kuvStatusBadSize},
      {kuviAlphaComp_8u_AC4IR(p, 4, p, 4, {1, 1}, 12), kuvStatusBadAlphaType},
      {kuviAlphaComp_8u_AC1R(p, 4, p, 4, p, 4, {1, 1}, -1), kuvStatusBadAlphaType},
      {kuviAlphaComp_8u_AP4R(nullptr, 4, planes, 4, planes, 4, {0, 1}, 12), kuvStatusNullPointer},
      {kuviAlphaComp_8u_AP4R(planes, 4, planes, 4, last, 4, {0, 1}, 0), kuvStatusNullPointer},
      {kuviAlphaComp_8u_AP4IR(planes, 4, planes, 4, {1, 1}, 12), kuvStatusBadAlphaType},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  EXPECT_EQ(p[0] + p[1] + p[2] + p[3], 10);
}
