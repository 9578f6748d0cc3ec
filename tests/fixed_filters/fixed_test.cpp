// Filters with built-in masks, against a plain correlation over the extended source.
#include <algorithm>
#include <cmath>

#include "kuvi/fixed_filters.h"
#include "support/bordered.h"
#include "support/data_type.h"

namespace {

using Query = kuvStatus (*)(kuviSize, kuviMaskSize, kuviDataType, kuviDataType, int32_t, int32_t*);
template <class T, class D, class Value>
using Filter = kuvStatus (*)(const T*, int32_t, D*, int32_t, kuviSize, kuviMaskSize, kuviBorderType, Value, uint8_t*);

struct Mask {
  std::vector<int> weights;
  int divisor = 1;
  int side() const { return weights.size() == 9 ? 3 : 5; }
};

Mask outer(std::vector<int> down, std::vector<int> across) {
  Mask mask;
  for (int v : down)
    for (int h : across) mask.weights.push_back(v * h);
  return mask;
}

Mask centred(int side, int centre, int divisor = 1) {
  Mask mask{std::vector<int>(side * side, -1), divisor};
  mask.weights[side * side / 2] = centre;
  return mask;
}

// The fixture's floats are multiples of 1/64 below 2^11, so every order of additions gives their exact sum. The sign of
// a zero is not looked at.
template <class D, class T>
D correlation(const BorderedImage<T>& src, const Mask& mask, int k, int y, D result) {
  const int side = mask.side(), channels = src.memory.channels;
  double sum = 0;
  for (int i = 0; i < side * side; ++i)
    sum += mask.weights[i] *
           double(src.extended(k / channels + i % side - side / 2, y + i / side - side / 2, k % channels));
  sum /= mask.divisor;
  if constexpr (std::is_same_v<D, float>) return result == sum ? result : D(sum);
  else return D(std::clamp<double>(std::nearbyint(sum), std::numeric_limits<D>::min(), std::numeric_limits<D>::max()));
}

// All border types on regions that are smaller than the mask, shorter than a block, long enough to be cut in three, and
// longer than a piece of column sums.
template <class T, class D, class Value>
void expectMask(Filter<T, D, Value> filter, Query query, const Mask& mask, bool derivative, int channels = 1,
                int written = 4) {
  const Tested tested(filter);
  const int side = mask.side();
  for (kuviBorderType type : derivative ? borderTypes() : borderTypes({kuvBorderReplicate, kuvBorderConstant}))
    for (kuviSize size : {kuviSize{1, 1}, {2, 3}, {3, 2}, {17, 4}, {163, 5}, {2051, 1}}) {
      if ((size.width > 100 && type % 5 != 1) || (size.width > 1000 && type != kuvBorderReplicate)) continue;
      SCOPED_TRACE(testing::Message() << "border " << type << ", width " << size.width << ", mask " << side);
      const int padding = derivative ? 4 : 3;
      const BorderedImage<T> src(size, channels, marginsOf({side, side}), type, padding);
      const TestImage<D> dst(size.width, size.height, channels, padding, 2);
      int32_t bytes = 0;
      ASSERT_EQ(query(size, 11 * side, typeOf<T>, typeOf<D>, channels, &bytes), kuvStatusOk);
      const GuardedBlock buffer(bytes);
      Value value;
      if constexpr (std::is_pointer_v<Value>) value = src.value.data();
      else value = src.value[0];

      ASSERT_EQ(filter(src.data(), src.step(), dst.data(), dst.step(), size, 11 * side, type, value, buffer.data()), 0);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        return k % channels < written ? correlation(src, mask, k, y, dst.get(k, y)) : dst.old(k, y);
      }));
      if constexpr (std::is_same_v<T, D>) {
        if (!derivative) continue;
        ASSERT_EQ(filter(src.data(), src.step(), src.data(), src.step(), size, 11 * side, type, value, buffer.data()),
                  0);
        ASSERT_TRUE(src.holds([&](int k, int y) { return dst.get(k, y); }));
      }
    }
}

#define EXPECT_LAYOUTS(NAME, T, MASK)                                                                      \
  expectMask(kuviFilter##NAME##Border_##T##_C1R, kuviFilter##NAME##BorderGetBufferSize, MASK, false, 1);   \
  expectMask(kuviFilter##NAME##Border_##T##_C3R, kuviFilter##NAME##BorderGetBufferSize, MASK, false, 3);   \
  expectMask(kuviFilter##NAME##Border_##T##_C4R, kuviFilter##NAME##BorderGetBufferSize, MASK, false, 4);   \
  expectMask(kuviFilter##NAME##Border_##T##_AC4R, kuviFilter##NAME##BorderGetBufferSize, MASK, false, 4, 3)
#define EXPECT_FILTER(NAME, MASK) \
  EXPECT_LAYOUTS(NAME, 8u, MASK); EXPECT_LAYOUTS(NAME, 16s, MASK); EXPECT_LAYOUTS(NAME, 32f, MASK)

TEST(FixedFilters, LaplaceHipassAndSharpen) {
  const Mask laplace = {{-1, -3, -4, -3, -1, -3, 0, 6, 0, -3, -4, 6, 20, 6, -4, -3, 0, 6, 0, -3, -1, -3, -4, -3, -1}};
  EXPECT_FILTER(Laplace, centred(3, 8));
  EXPECT_FILTER(Laplace, laplace);
  EXPECT_FILTER(Hipass, centred(3, 8));
  EXPECT_FILTER(Hipass, centred(5, 24));
  EXPECT_FILTER(Sharpen, centred(3, 16, 8));
}

#define EXPECT_FORM(NAME, T, ...) \
  for (const Mask& mask : {__VA_ARGS__}) \
    expectMask(kuviFilter##NAME##Border_##T##_C1R, kuviFilter##NAME##BorderGetBufferSize, mask, true)
#define EXPECT_TWO_FORMS(NAME, ...) EXPECT_FORM(NAME, 8u16s, __VA_ARGS__); EXPECT_FORM(NAME, 32f, __VA_ARGS__)
#define EXPECT_ALL_FORMS(NAME, ...) EXPECT_TWO_FORMS(NAME, __VA_ARGS__); EXPECT_FORM(NAME, 16s, __VA_ARGS__)

TEST(FixedFilters, Derivatives) {
  const std::vector<int> three = {1, 2, 1}, five = {1, 4, 6, 4, 1};
  EXPECT_ALL_FORMS(SobelVert, outer(three, {1, 0, -1}), outer(five, {1, 2, 0, -2, -1}));
  EXPECT_ALL_FORMS(SobelHoriz, outer({-1, 0, 1}, three), outer({-1, -2, 0, 2, 1}, five));
  EXPECT_TWO_FORMS(SobelNegVert, outer(three, {-1, 0, 1}), outer(five, {-1, -2, 0, 2, 1}));
  EXPECT_TWO_FORMS(SobelVertSecond, outer(three, {1, -2, 1}), outer(five, {1, 0, -2, 0, 1}));
  EXPECT_TWO_FORMS(SobelHorizSecond, outer({1, -2, 1}, three), outer({1, 0, -2, 0, 1}, five));
  EXPECT_ALL_FORMS(ScharrVertMask, Mask{{-3, 0, 3, -10, 0, 10, -3, 0, 3}});
  EXPECT_ALL_FORMS(ScharrHorizMask, Mask{{-3, -10, -3, 0, 0, 0, 3, 10, 3}});
  EXPECT_ALL_FORMS(PrewittVert, Mask{{1, 0, -1, 1, 0, -1, 1, 0, -1}});
  EXPECT_ALL_FORMS(PrewittHoriz, Mask{{-1, -1, -1, 0, 0, 0, 1, 1, 1}});
  EXPECT_ALL_FORMS(RobertsDown, Mask{{-1, 0, 0, 0, 1, 0, 0, 0, 0}});
  EXPECT_ALL_FORMS(RobertsUp, Mask{{0, 0, -1, 0, 1, 0, 0, 0, 0}});
}

TEST(FixedFilters, NanReachesOnlyResultsWhoseCoefficientIsNotZero) {
  const struct {
    Filter<float, float, float> filter;
    int spoilt;
    bool flatIsZero;
  } cases[] = {{kuviFilterHipassBorder_32f_C1R, 25, false},
               {kuviFilterLaplaceBorder_32f_C1R, 21, false},
               {kuviFilterSobelVertBorder_32f_C1R, 20, true},
               {kuviFilterSobelHorizSecondBorder_32f_C1R, 15, true}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    const Tested tested(c.filter);
    std::vector<float> src(9 * 20, 0.1f), dst(src.size());
    src[4 * 9 + 4] = NAN;
    uint8_t buffer[4096];
    ASSERT_EQ(c.filter(src.data(), 36, dst.data(), 36, {9, 20}, 55, kuvBorderReplicate, 0, buffer), 0);
    EXPECT_EQ(std::count_if(dst.begin(), dst.end(), [](float v) { return std::isnan(v); }), c.spoilt);
    EXPECT_TRUE(!c.flatIsZero || std::count(dst.begin(), dst.end(), 0.f) == 180 - c.spoilt);
  }
}

// Ones that are added while a large pixel is in the sum get lost; only the last one counts.
TEST(FixedFilters, FloatsAreAddedFromTheTopDown) {
  constexpr float large = 0x1p26f;
  const struct {
    Filter<float, float, float> filter;
    int side;
    float leftColumn[5];
  } cases[] = {{kuviFilterLaplaceBorder_32f_C1R, 3, {large, -large, 1}},
               {kuviFilterHipassBorder_32f_C1R, 5, {large, 1, 1, -large, 1}},
               {kuviFilterLaplaceBorder_32f_C1R, 5, {3 * large, 1, 1, -large, 1}}};
  for (const auto& c : cases) {
    float src[5][5] = {}, result = 0;
    for (int y = 0; y < 5; ++y) src[y][0] = c.leftColumn[y];
    uint8_t buffer[1024];
    const float* const centre = &src[c.side / 2][c.side / 2];
    ASSERT_EQ(c.filter(centre, sizeof src[0], &result, 4, {1, 1}, 11 * c.side, kuvBorderInMem, 0, buffer), 0);
    EXPECT_EQ(result, -1) << "case " << &c - cases;
  }
}

TEST(FixedFilters, RowsMayRunBackwards) {
  const uint8_t src[] = {10, 30, 20};
  uint8_t dst[3], buffer[128];
  ASSERT_EQ(kuviFilterLaplaceBorder_8u_C1R(src + 2, -1, dst, 1, {1, 3}, 33, kuvBorderReplicate, 0, buffer), 0);
  EXPECT_EQ(std::vector(dst, dst + 3), (std::vector<uint8_t>{0, 90, 0}));
}

TEST(FixedFilters, Queries) {
  const Query laplace = kuviFilterLaplaceBorderGetBufferSize, hipass = kuviFilterHipassBorderGetBufferSize,
              sobel = kuviFilterSobelVertBorderGetBufferSize;
  const struct {
    Query query;
    kuviSize size;
    int mask, src, dst, channels, answer;  // a size, or an error
  } cases[] = {{laplace, {100, 50}, 33, 1, 1, 1, 576},
               {laplace, {3, 3}, 33, 1, 1, 1, 96},
               {laplace, {100, 50}, 55, 7, 7, 3, 18368},
               {hipass, {100, 50}, 55, 7, 7, 3, 5024},
               {hipass, {0, 4}, 55, 0, 19, 2, 128},
               {sobel, {100, 50}, 33, 1, 7, 1, 352},
               {sobel, {100, 50}, 33, 7, 7, 1, 2112},
               {sobel, {100, 50}, 55, 13, 13, 1, 7008},
               {sobel, {1, 1}, 33, 7, 7, 1, 160},
               {sobel, {640, 480}, 55, 7, 7, 1, 28256},
               {laplace, {0, 1}, 77, 5, 5, 2, -6},
               {laplace, {1, 1}, 77, 5, 5, 2, -33},
               {laplace, {1, 1}, 33, 5, 5, 2, -59},
               {laplace, {1, 1}, 33, 1, 7, 2, -59},
               {laplace, {1, 1}, 33, 1, 1, 2, -53},
               {hipass, {0, 1}, 77, 1, 1, 1, -33},
               {hipass, {0, 1}, 33, 1, 1, 1, -6},
               {hipass, {-1, 1}, 55, 1, 1, 0, -6},
               {hipass, {1, 1}, 55, 1, 1, 0, -53},
               {sobel, {0, 1}, 77, 1, 13, 3, -6},
               {sobel, {1, 1}, 77, 1, 13, 3, -33},
               {sobel, {1, 1}, 33, 1, 13, 3, -59},
               {sobel, {1, 1}, 33, 13, 7, 3, -59},
               {sobel, {1, 1}, 33, 1, 7, 3, -53},
               {laplace, {1 << 30, 9}, 55, 13, 13, 4, -232},
               {hipass, {INT32_MAX, 9}, 55, 13, 13, INT32_MAX, -232},
               {sobel, {9, INT32_MAX}, 33, 1, 7, 1, -232}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    int32_t bytes = 0;
    EXPECT_EQ(c.query(c.size, c.mask, c.src, c.dst, c.channels, &bytes), std::min(c.answer, 0));
    EXPECT_EQ(bytes, std::max(c.answer, 0));
  }
  EXPECT_EQ(hipass({-1, 1}, 55, 1, 1, 1, nullptr), -8);
  EXPECT_EQ(sobel({0, 1}, 77, 1, 1, 1, nullptr), -8);
  EXPECT_EQ(kuviFilterSharpenBorderGetBufferSize({1, 1}, 55, 1, 1, 1, nullptr), -33);
  EXPECT_EQ(kuviFilterRobertsUpBorderGetBufferSize({1, 1}, 55, 7, 7, 1, nullptr), -33);
  EXPECT_EQ(kuviFilterSobelNegVertBorderGetBufferSize({1, 1}, 33, 7, 7, 1, nullptr), -59);
}

TEST(FixedFilters, BadArguments) {
  uint8_t src[64] = {}, dst[64], buffer[256];
  const auto sharpen = [&](uint8_t* work, kuviSize size, int mask, int type) {
    return kuviFilterSharpenBorder_8u_C3R(src + 16, 16, dst, 16, size, mask, type, nullptr, work);
  };
  EXPECT_EQ(sharpen(nullptr, {0, 1}, 55, 3), -8);
  EXPECT_EQ(sharpen(buffer, {0, 1}, 55, 3), -6);
  EXPECT_EQ(sharpen(buffer, {1, 1}, 55, 3), -33);
  for (int type : {0, 3, 0x30, 0xF3, 0x106, -1}) EXPECT_EQ(sharpen(buffer, {1, 1}, 33, type), -225);
  EXPECT_EQ(sharpen(buffer, {1, 1}, 33, 0x16), -8);
  EXPECT_EQ(kuviFilterSharpenBorder_8u_C3R(src + 24, 16, dst, 16, {1, 1}, 33, 0xF6, nullptr, buffer), 0);

  float floats[4] = {};
  const auto prewitt = [&](uint8_t* work, kuviSize size, int step, int mask, int type) {
    return kuviFilterPrewittVertBorder_32f_C1R(floats, step, floats + 2, 4, size, mask, type, 0, work);
  };
  EXPECT_EQ(prewitt(nullptr, {0, 1}, 6, 55, 4), -8);
  EXPECT_EQ(prewitt(buffer, {0, 1}, 6, 55, 4), -6);
  EXPECT_EQ(prewitt(buffer, {1, 1}, 6, 55, 4), -108);
  EXPECT_EQ(prewitt(buffer, {1, 1}, -4, 55, 4), -33);
  for (int type : {0, 4, 0x70, 0xF4, 0x100, -1}) EXPECT_EQ(prewitt(buffer, {1, 1}, 4, 33, type), -225);
  int16_t result;
  EXPECT_EQ(kuviFilterSobelVertBorder_8u16s_C1R(src, 1, &result, 2, {1, 1}, 33, 1, 0, buffer), 0);
  EXPECT_EQ(kuviFilterSobelVertBorder_8u16s_C1R(src, 2, &result, 3, {1, 1}, 33, 1, 0, buffer), -108);
}

}  // namespace
