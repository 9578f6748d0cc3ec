// kuviFilterBilateral with its size query and Init.
#include "bilateral/mean.h"

namespace {

// A specification and a buffer of exactly the sizes asked for.
struct Prepared {
  // These are 32-bit sizes throughout, since one specification serves both the functions with
  // 32-bit steps and the _L ones.
  struct Sizes {
    int32_t spec = 0, buffer = 0;
  } sizes;
  // Both blocks are built from sizes, which therefore has to be declared before them.
  GuardedBlock block, buffer;

  // Formula counts in radii but the library in sides, so a radius of 3 is passed as 7, here and in
  // query.
  Prepared(kuviSize roi, kuviDataType type, int channels, const Formula& f)
      : sizes(query(roi, type, channels, f)), block(sizes.spec), buffer(sizes.buffer) {
    EXPECT_EQ(kuviFilterBilateralInit(gauss, roi, 2 * f.radius + 1, type, channels, f.norm, f.rangeVariance,
                                      f.spatialVariance, spec()),
              0);
  }
  FilterBilateralSpec* spec() const { return block.as<FilterBilateralSpec>(); }

  static Sizes query(kuviSize roi, kuviDataType type, int channels, const Formula& f) {
    Sizes s;
    EXPECT_EQ(
        kuviFilterBilateralGetBufferSize(gauss, roi, 2 * f.radius + 1, type, channels, f.norm, &s.spec, &s.buffer), 0);
    return s;
  }
};

template <class T, class Step, class Roi>
using Interleaved = kuvStatus(const T*, Step, T*, Step, Roi, kuviBorderType, const T*, const FilterBilateralSpec*,
                              uint8_t*);
// Images come as arrays of three plane pointers with a step for each plane, while the border value
// and the specification are shared.
template <class T, class Step, class Roi>
using Planar = kuvStatus(const T* const*, const Step*, T* const*, const Step*, Roi, kuviBorderType, const T*,
                         const FilterBilateralSpec*, uint8_t*);

template <class T, class Step, class Roi>
void apply(Interleaved<T, Step, Roi>* run, const BorderedImage<T>& src, TestImage<T>& dst, const Formula& formula) {
  // The specification is made for src.size and the channels of dst, so both images have to agree
  // with the function in run.
  const Prepared prepared(src.size, typeOf<T>, dst.channels, formula);
  ASSERT_EQ(run(src.data(), src.step(), dst.data(), dst.step(), {dst.width, dst.height}, src.type, src.value.data(),
                prepared.spec(), prepared.buffer.data()),
            0);
  // A window of one pixel has no neighbours, and a border wholly in memory needs none made up. In
  // both cases the filter must leave the buffer alone.
  if (formula.radius == 0 || (src.type & kuvBorderInMem) == kuvBorderInMem) {
    ASSERT_TRUE(prepared.buffer.untouched());
  }
}

// The channels of `src` as planes with steps of their own give the bits of `want`.
template <class T, class Step, class Roi>
void expectSameOnPlanes(Planar<T, Step, Roi>* run, const BorderedImage<T>& src, const TestImage<T>& want,
                        const Formula& formula) {
  const Tested tested(run);
  const auto plane = [&](int p) { return borderedImage<T>(src.size, 1, formula.radius, src.type, p); };
  const auto result = [&](int p) { return TestImage<T>(want.width, want.height, 1, 2 - p); };
  // These arrays own the pixels that the pointers below refer to, so they have to outlive the run.
  BorderedImage<T> from[] = {plane(0), plane(1), plane(2)};
  TestImage<T> to[] = {result(0), result(1), result(2)};
  const T* pSrc[3];
  T* pDst[3];
  Step srcStep[3], dstStep[3];
  for (int p = 0; p < 3; ++p) {
    // Copies the whole memory and not just the region, so that border pixels in memory reach the
    // planes too. Element 3 * x + p of a row is channel p of pixel x.
    for (int y = 0; y < src.memory.height; ++y)
      for (int x = 0; x < src.memory.width; ++x) from[p].memory.set(x, y, src.memory.get(3 * x + p, y));
    pSrc[p] = from[p].data(), srcStep[p] = from[p].step();
    pDst[p] = to[p].data(), dstStep[p] = to[p].step();
  }
  // Planes use a specification for three channels, since the range weight still joins the
  // differences of all three.
  const Prepared prepared(src.size, typeOf<T>, 3, formula);
  ASSERT_EQ(run(pSrc, srcStep, pDst, dstStep, {want.width, want.height}, src.type, src.value.data(), prepared.spec(),
                prepared.buffer.data()),
            0);
  for (int p = 0; p < 3; ++p) ASSERT_TRUE(to[p].holds([&](int x, int y) { return want.get(3 * x + p, y); })) << p;
}

template <class T, class Step, class Roi>
void testMeans(Interleaved<T, Step, Roi>* c1, Interleaved<T, Step, Roi>* c3, Planar<T, Step, Roi>* p3) {
  eachShape({0, 1, 3}, [&](kuviSize roi, int radius, kuviBorderType border) {
    // With one channel the square of the sum equals the sum of squares, so the norms agree and L1
    // is enough there.
    for (const auto& [channels, norm] : {std::pair{1, kuvNormL1}, {3, kuvNormL1}, {3, kuvNormL2}}) {
      const auto run = channels == 1 ? c1 : c3;
      const Tested tested(run);
      const Formula formula = {radius, usualRangeVariance<T> * channels, 3.5, norm};
      const auto src = borderedImage<T>(roi, channels, radius, border);
      TestImage<T> dst(roi.width, roi.height, channels, 1, 2);
      apply(run, src, dst, formula);
      ASSERT_TRUE(holdsMeans(dst, src, formula)) << channels << " channels, norm " << norm;
      // dst has just been checked against the formula, so it can serve as the reference for the
      // planes.
      if (channels == 3) expectSameOnPlanes(p3, src, dst, formula);
    }
  });
}

TEST(Bilateral, Means8u) {
  testMeans(kuviFilterBilateral_8u_C1R, kuviFilterBilateral_8u_C3R, kuviFilterBilateral_8u_P3R);
  testMeans(kuviFilterBilateral_8u_C1R_L, kuviFilterBilateral_8u_C3R_L, kuviFilterBilateral_8u_P3R_L);
}
TEST(Bilateral, Means32f) {
  testMeans(kuviFilterBilateral_32f_C1R, kuviFilterBilateral_32f_C3R, kuviFilterBilateral_32f_P3R);
  testMeans(kuviFilterBilateral_32f_C1R_L, kuviFilterBilateral_32f_C3R_L, kuviFilterBilateral_32f_P3R_L);
}
TEST(Bilateral, Means64f) {
  testMeans(kuviFilterBilateral_64f_C1R, kuviFilterBilateral_64f_C3R, kuviFilterBilateral_64f_P3R);
  testMeans(kuviFilterBilateral_64f_C1R_L, kuviFilterBilateral_64f_C3R_L, kuviFilterBilateral_64f_P3R_L);
}

// The result for one pixel whose neighbours are all the same.
template <class T, size_t C>
std::array<T, C> amid(Interleaved<T, int32_t, kuviSize>* run, std::array<T, C> pixel, std::array<T, C> neighbours,
                      const Formula& formula) {
  // In a region of one pixel with a constant border, the whole window but its centre is the border
  // value.
  const Prepared prepared({1, 1}, typeOf<T>, C, formula);
  std::array<T, C> result{};
  // A source step of 1 is accepted though the pixel is wider, and with a single row it is not
  // needed to find another. The step of the destination has to cover its row.
  EXPECT_EQ(run(pixel.data(), 1, result.data(), sizeof result, {1, 1}, kuvBorderConstant, neighbours.data(),
                prepared.spec(), prepared.buffer.data()),
            0);
  return result;
}
template <class T>
T amid(Interleaved<T, int32_t, kuviSize>* run, double pixel, double neighbours, const Formula& formula) {
  // The explicit arguments pick the array overload with one channel.
  return amid<T, 1>(run, {T(pixel)}, {T(neighbours)}, formula)[0];
}

template <class T>
void testWeights(Interleaved<T, int32_t, kuviSize>* c1, Interleaved<T, int32_t, kuviSize>* c3) {
  const Tested tested(c1);
  const double precision = 8 * std::numeric_limits<T>::epsilon(), infinity = INFINITY;
  // With powers of two the exponent -q is exact.
  for (double q : {0.125, 0.5, 2.0, 8.0, 32.0, -2.0}) {
    // The difference of 4 gives 16 / (2 * 8 / q) = q. Eight neighbours of value 4 stand against a
    // centre of value 0 and weight 1, so q = 2 gives 4 * 1.083 / 2.083, about 2.079. The negative
    // q makes the variance negative and the weights greater than 1.
    const double weights = 8 * std::exp(-q), want = 4 * weights / (1 + weights);
    EXPECT_NEAR(amid(c1, 0, 4, {1, 8 / q, 1e30}), want, want * precision) << q;
  }
  EXPECT_GT(amid(c1, 0, 35, {1, 17.5, 1e30}), 0) << "an exponent of -35 still counts";
  // The exponent is -36. Its weight would be about 2e-16, which a float can hold, so the 0 comes
  // from a cut and not from underflow.
  EXPECT_EQ(amid(c1, 0, 6, {1, 0.5, 1e30}), 0);
  // The nearest neighbours have the spatial exponent -60, far below the limit for range weights.
  EXPECT_GT(amid(c1, 0, 1, {1, 1e30, 1 / 120.}), 0) << "spatial weights are not cut";
  // Here the exponent is -5000, too small for float and double alike.
  EXPECT_EQ(amid(c1, 0, 1, {1, 1e30, 1e-4}), 0) << "but they underflow";
  // The exponent is +5000, so weights and values are both infinite and their quotient is NaN.
  EXPECT_TRUE(std::isnan(amid(c1, 0, 100, {1, -1, 1}))) << "weights that overflow";

  // An infinite difference gives weight 0, so the outer channels keep their pixel, while 0 times
  // infinity is NaN in the middle one.
  const auto besideInfinity = amid<T, 3>(c3, {1, 2, 3}, {5, T(infinity), 5}, {1, 100, 1});
  EXPECT_TRUE(besideInfinity[0] == 1 && std::isnan(besideInfinity[1]) && besideInfinity[2] == 3);
  // A NaN difference makes the weight itself NaN, which spreads to all the channels.
  for (T channel : amid<T, 3>(c3, {1, 2, 3}, {5, std::nanf("0x1ff"), 5}, {1, 100, 1})) EXPECT_TRUE(std::isnan(channel));
}

TEST(Bilateral, WeightsOfFloats) {
  testWeights(kuviFilterBilateral_32f_C1R, kuviFilterBilateral_32f_C3R);
  testWeights(kuviFilterBilateral_64f_C1R, kuviFilterBilateral_64f_C3R);
}

TEST(Bilateral, AddsRowByRow) {
  auto src = borderedImage<float>({9, 4}, 1, 2, kuvBorderMirror);
  // Thirds are inexact in binary, so a different order of additions can change the last bit.
  change(src.memory, [](float v) { return v / 3; });
  TestImage<float> dst(9, 4);
  apply(kuviFilterBilateral_32f_C1R, src, dst, {2, 1e30, 1e30});  // all weights are 1
  EXPECT_TRUE(dst.holds([&](int x, int y) {
    float sum = 0;
    // k runs through the 5 x 5 window by rows: k = 7 is the neighbour at (0, -1). The sum has to
    // stay a float to round as the filter does.
    for (int k = 0; k < 25; ++k) sum += src.extended(x + k % 5 - 2, y + k / 5 - 2);
    return sum / 25;
  }));
}

// The L2 weights of bytes are those of floats, so the float result shows where a mean is exactly a tie.
TEST(Bilateral, TiesGoToEven) {
  // Eight neighbours that differ by 1 weigh as much as the centre.
  const Formula formula = {1, 1 / (2 * std::log(8.0)), 1e30, kuvNormL2};
  int ties[2] = {};
  for (uint8_t low = 0; low < 255; ++low) {
    const uint8_t high = low + 1;
    // Rounding of the weights can push a mean off the tie, and then it says nothing about how ties
    // are rounded.
    if (amid<float, 3>(kuviFilterBilateral_32f_C3R, {1.0f * low}, {1.0f * high}, formula)[0] != low + 0.5f) continue;
    ++ties[low % 2];
    // Between 3 and 4 the tie goes to high, between 4 and 5 to low.
    EXPECT_EQ((amid<uint8_t, 3>(kuviFilterBilateral_8u_C3R, {low}, {high}, formula)[0]), low % 2 ? high : low);
  }
  // Without a tie of each parity, rounding always up or always down could pass.
  EXPECT_TRUE(ties[0] > 0 && ties[1] > 0);
}

TEST(Bilateral, VanishingVariancesCopy) {
  // Filtering with a variance of zero must return the source instead of dividing by it.
  const auto expectCopy = []<class T>(Interleaved<T, int32_t, kuviSize>* run, const Formula& formula) {
    const Tested tested(run);
    const auto src = borderedImage<T>({19, 3}, 3, formula.radius, kuvBorderMirror);
    TestImage<T> dst(19, 3, 3, 1, 2);
    apply(run, src, dst, formula);
    EXPECT_TRUE(dst.holds([&](int k, int y) { return src.memory.get(k, y); }));
  };
  expectCopy(kuviFilterBilateral_8u_C3R, {1, 0, 4});
  expectCopy(kuviFilterBilateral_8u_C3R, {2, 900, 0});
  // 1e-60 is positive as a double but becomes 0 as a float.
  expectCopy(kuviFilterBilateral_32f_C3R, {2, 1e-60, 4});
  expectCopy(kuviFilterBilateral_64f_C3R, {2, 900, -0.0});
}

TEST(Bilateral, CopyOfSpecWorks) {
  const Formula formula = {2, 5000, 4};
  const Prepared prepared({20, 7}, kuvDataType8u, 1, formula);
  const GuardedBlock copy = prepared.block;
  // Clearing the original exposes a copy that still refers to it.
  std::memset(prepared.block.data(), 0, prepared.block.size);
  const auto src = borderedImage<uint8_t>({20, 7}, 1, 2, kuvBorderReplicate);
  TestImage<uint8_t> dst(20, 7);
  ASSERT_EQ(kuviFilterBilateral_8u_C1R(src.data(), src.step(), dst.data(), dst.step(), src.size, src.type, nullptr,
                                       copy.as<FilterBilateralSpec>(), prepared.buffer.data()),
            0);
  EXPECT_TRUE(holdsMeans(dst, src, formula));
}

TEST(Bilateral, Sizes) {
  // A start of -1 tells a size that was not written from a 0 that was.
  constexpr int64_t unwritten = -1, huge = INT64_MAX;
  // Successful sizes are one less than a multiple of 64, such as 319 = 5 * 64 - 1. The buffer is
  // settled first: if it is too large it becomes 0 and spec stays unwritten. If just the
  // specification is too large, spec becomes 0 beside a valid buffer size.
  const struct {
    kuviSizeL roi;
    int64_t side;
    int type, channels, status;
    int64_t spec, buffer;
  } cases[] = {{{5, 5}, 1, 19, 3, 0, 255, 127},
               {{100, 50}, 5, 13, 1, 0, 319, 2623},
               {{3, 3}, 5, 1, 3, 0, 319, 255},
               {{20, 10}, 3, 19, 1, 0, 319, 639},
               {{100, 7}, 7, 19, 1, 0, 639, 11135},
               {{50000, 50000}, 50001, 1, 1, -232, unwritten, 0},
               {{1, 1}, 23171, 1, 1, -232, 0, 536895359},
               {{huge, huge}, huge, 19, 3, -232, unwritten, 0},
               {{huge, 9}, 3, 19, 3, -232, unwritten, 0}};
  for (const auto& c : cases) {
    int64_t spec = unwritten, buffer = unwritten;
    EXPECT_EQ(kuviFilterBilateralGetBufferSize_L(gauss, c.roi, c.side, c.type, c.channels, 2, &spec, &buffer),
              c.status);
    EXPECT_EQ(std::pair(spec, buffer), std::pair(c.spec, c.buffer)) << c.side;
  }
  int32_t spec = unwritten, buffer = unwritten;
  // Unlike the _L query, this one writes neither size when it fails.
  EXPECT_EQ(kuviFilterBilateralGetBufferSize(gauss, {1, 1}, 23171, 1, 1, 2, &spec, &buffer), -232);
  EXPECT_TRUE(spec == unwritten && buffer == unwritten);
}

TEST(Bilateral, BadArgumentsOfQueryAndInit) {
  // The orders of checks differ. The _L query tests kind, side, size, type, channels, norm and
  // then null pointers. Init tests null pointers first, then size, side, kind, type, channels,
  // norm and last the size of the specification. Sides have to be odd and positive.
  const struct {
    int kind, width, side, type, channels, norm, ofQuery, ofInit;
  } cases[] = {{99, 0, 4, 5, 2, 1, -14, -6},   {99, 1, 4, 5, 2, 1, -14, -33},     {99, 1, 3, 5, 2, 1, -14, -14},
               {100, 0, 4, 5, 2, 1, -33, -6},  {100, 1, -1, 5, 2, 1, -33, -33},   {100, 0, 3, 5, 2, 1, -6, -6},
               {100, 1, 3, 5, 2, 1, -59, -59}, {100, 1, 3, 1, 4, 1, -53, -53},    {100, 1, 3, 1, 1, 4, -14, -14},
               {100, 1, 3, 1, 3, 1, -14, -14}, {100, 1, 23171, 1, 1, 2, -8, -232}};
  const GuardedBlock block(255);
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    int64_t wide;
    int32_t narrow;
    EXPECT_EQ(kuviFilterBilateralGetBufferSize_L(c.kind, {c.width, 1}, c.side, c.type, c.channels, c.norm, &wide,
                                                 nullptr),
              c.ofQuery);
    // The 32-bit query looks at its pointers before anything else, so the null one hides the other
    // errors.
    EXPECT_EQ(kuviFilterBilateralGetBufferSize(c.kind, {c.width, 1}, c.side, c.type, c.channels, c.norm, nullptr,
                                               &narrow),
              -8);
    EXPECT_EQ(kuviFilterBilateralInit_L(c.kind, {c.width, 1}, c.side, c.type, c.channels, c.norm, 1, 1,
                                        block.as<FilterBilateralSpec>()),
              c.ofInit);
  }
  EXPECT_EQ(kuviFilterBilateralInit(99, {0, 0}, 4, 5, 2, 1, 1, 1, nullptr), -8);
  EXPECT_TRUE(block.untouched());
}

TEST(Bilateral, BadArgumentsOfRuns) {
  const Prepared grey({4, 2}, kuvDataType8u, 1, {1, 1, 1}), colour({4, 2}, kuvDataType32f, 3, {1, 1, 1});
  TestImage<float> src(4, 2, 3), dst(4, 2, 3);
  uint8_t* const buffer = colour.buffer.data();
  // A row takes 4 * 3 * 4 = 48 bytes, so a destination step of 47 is refused, yet a source step of
  // 1 passes on to the border check. The borders ending in 6 need the value that is null here, and
  // this is found before the width of 0.
  const struct {
    int width, srcStep, dstStep, border, status;
  } cases[] = {{0, 0, 0, 0x106, -8},     {4, 48, 48, 0xF6, -8}, {0, 0, 0, 0, -6},
               {4, 0, 48, 0, -16},       {4, 48, 47, 0, -16},   {4, 1, 48, 0x70, -225},
               {4, 48, 48, 0x101, -225}, {4, 48, 48, 4, -225},  {4, 48, 48, 1, -13}};
  for (const auto& c : cases)
    EXPECT_EQ(kuviFilterBilateral_32f_C3R(src.data(), c.srcStep, dst.data(), c.dstStep, {c.width, 2}, c.border, nullptr,
                                          grey.spec(), buffer),
              c.status)
        << "case " << &c - cases;
  EXPECT_EQ(kuviFilterBilateral_32f_C3R(src.data(), 0, dst.data(), 0, {}, 0xF0, nullptr, colour.spec(), nullptr), -8);

  const float* from[] = {src.data(), src.data(), src.data()};
  float* to[] = {dst.data(), dst.data(), dst.data()};
  // A row of a plane is 16 bytes, so just the third step is wrong, which shows that the check
  // reaches the last plane.
  const int32_t steps[] = {16, 16, 16}, lastTooSmall[] = {16, 16, 15};
  const auto onPlanes = [&](const int32_t* dstSteps) {
    return kuviFilterBilateral_32f_P3R(from, steps, to, dstSteps, {4, 2}, 1, nullptr, colour.spec(), buffer);
  };
  EXPECT_EQ(onPlanes(nullptr), -8);
  EXPECT_EQ(onPlanes(lastTooSmall), -16);
  from[2] = nullptr;
  // The null plane is reported ahead of the step that is still too small.
  EXPECT_EQ(onPlanes(lastTooSmall), -8);
  EXPECT_TRUE(dst.unchanged());

  // Has to follow the loop above, whose last case needs this specification intact but of the wrong
  // type and channels.
  std::memset(grey.block.data(), 0, grey.block.size);
  uint8_t pixels[2] = {};
  EXPECT_EQ(kuviFilterBilateral_8u_C1R(pixels, 1, pixels + 1, 1, {1, 1}, 1, nullptr, grey.spec(), buffer), -13);
}

}  // namespace
