// Cross-correlation and squared distance, against sums in doubles.
#include "convolution/convolved.h"

namespace {

enum Family { correlation, distance };
constexpr ConvAlgType coefficient = kuvConvNormCoefficient, validCoefficient = kuvConvValid | coefficient;

auto queryOf(Family family) {
  return family == correlation ? kuviCrossCorrNormGetBufferSize : kuviSqrDistanceNormGetBufferSize;
}

// D is looked at first: an 8u result comes from 8u images whatever T is. Otherwise the result is
// 32f and T picks the source type.
template <class D, class T>
auto exportFor(Family family) {
  const auto choose = [&](auto correlate, auto measure) { return family == correlation ? correlate : measure; };
  if constexpr (sizeof(D) == 1) return choose(kuviCrossCorrNorm_8u_C1RSfs, kuviSqrDistanceNorm_8u_C1RSfs);
  else if constexpr (sizeof(T) == 1) return choose(kuviCrossCorrNorm_8u32f_C1R, kuviSqrDistanceNorm_8u32f_C1R);
  else if constexpr (sizeof(T) == 2) return choose(kuviCrossCorrNorm_16u32f_C1R, kuviSqrDistanceNorm_16u32f_C1R);
  else return choose(kuviCrossCorrNorm_32f_C1R, kuviSqrDistanceNorm_32f_C1R);
}

template <class D = float, class T>
std::unique_ptr<TestImage<D>> matched(Family family, const TestImage<T>& src, const TestImage<T>& tpl,
                                      ConvAlgType algorithm, int scaleFactor = 0) {
  // A source side of 30 and a template side of 9 give 38 full, 22 valid or 30 same results.
  const int grows = algorithm & kuvConvSame ? 0 : algorithm & kuvConvValid ? -1 : 1;
  auto dst = std::make_unique<TestImage<D>>(src.width + grows * (tpl.width - 1), src.height + grows * (tpl.height - 1),
                                            1, 3);
  int32_t bytes = 0;
  EXPECT_EQ(queryOf(family)(sizeOf(src), sizeOf(tpl), algorithm, &bytes), kuvStatusOk);
  const GuardedBlock buffer(bytes);
  const auto run = [&](auto... scaleIfAny) {
    EXPECT_EQ((exportFor<D, T>(family)(src.data(), src.step(), sizeOf(src), tpl.data(), tpl.step(), sizeOf(tpl),
                                       dst->data(), dst->step(), scaleIfAny..., algorithm, buffer.data())),
              kuvStatusOk);
  };
  if constexpr (sizeof(D) == 1) run(scaleFactor);
  else run();
  return dst;
}

// The sums of one window (s) and of the template (t).
struct Window {
  double n = 0, s = 0, ss = 0, t = 0, tt = 0, st = 0;

  template <class T>
  Window(const TestImage<T>& src, const TestImage<T>& tpl, ConvAlgType algorithm, int x, int y) {
    // x and y become the window's upper left corner in the source. For a template 4 wide that is x
    // - 2 in the same shape and x - 3 in the full one.
    if (algorithm & kuvConvSame) x -= tpl.width / 2, y -= tpl.height / 2;
    else if (!(algorithm & kuvConvValid)) x -= tpl.width - 1, y -= tpl.height - 1;
    for (int i = 0; i < tpl.height; ++i)
      for (int j = 0; j < tpl.width; ++j) {
        const bool inside = x + j >= 0 && x + j < src.width && y + i >= 0 && y + i < src.height;
        // Pixels outside the source are taken as 0 but still count in n, so at the border the mean
        // runs over the whole template's area.
        const double a = inside ? src.get(x + j, y + i) : 0, b = tpl.get(j, i);
        n += 1, s += a, ss += a * a, t += b, tt += b * b, st += a * b;
      }
  }
  double numerator(Family family, ConvAlgType algorithm) const {
    // st - s * t / n is the sum of the products of both deviations from their means, so adding a
    // constant brightness to the window leaves it unchanged.
    return family == distance ? ss - 2 * st + tt : algorithm & coefficient ? st - s * t / n : st;
  }
  double denominator(ConvAlgType algorithm) const {
    // A flat window or a flat template makes this 0, which has to be tested before dividing.
    if (algorithm & coefficient) return std::sqrt((ss - s * s / n) * (tt - t * t / n));
    return algorithm & kuvConvNorm ? std::sqrt(ss * tt) : 1;
  }
};

template <class D, class T>
void expectScores(Family family, kuviSize srcSize, kuviSize tplSize, ConvAlgType algorithm) {
  const Tested tested(exportFor<D, T>(family));
  TestImage<T> src(srcSize.width, srcSize.height, 1, 1, 1), tpl(tplSize.width, tplSize.height, 1, 3, 2, Guard::first);
  const double largest = std::is_integral_v<T> ? std::numeric_limits<T>::max() : 1563;
  // Every window has energy.
  if constexpr (std::is_integral_v<T>) fill(src, [&](int k, int y) { return src.get(k, y) | 1; });
  // A template of 4 by 5 gives 7 + 4 = 11, a division by 2048, which brings sums of up to 20 *
  // 65025 near the range of 8u. For normalised scores the factor of -7 turns 1 into 128.
  const int rawFactor = 7 + static_cast<int>(std::log2(tpl.width * tpl.height));
  const int factor = sizeof(D) == 4 ? 0 : algorithm & (kuvConvNorm | coefficient) ? -7 : rawFactor;

  const auto dst = matched<D>(family, src, tpl, algorithm, factor);
  ASSERT_TRUE(dst->holds([&](int x, int y) -> D {
    const Window window(src, tpl, algorithm, x, y);
    if (window.denominator(algorithm) == 0) return 0;
    const double scale = std::ldexp(1 / window.denominator(algorithm), -factor);
    double exact = window.numerator(family, algorithm) * scale;
    // The allowance follows the largest sum a window can have, not the score itself, and is scaled
    // like the score. An 8u result gets another half for its rounding.
    double tolerance = 0x1p-20 * window.n * largest * largest * scale;
    if (sizeof(D) == 1) exact = std::clamp(exact, 0.0, 255.0), tolerance += 0.5;
    // A value within tolerance is handed back as its own expectation; otherwise the exact score is
    // expected. A NaN fails the comparison and so falls to the exact score.
    return std::abs(dst->get(x, y) - exact) <= tolerance ? dst->get(x, y) : static_cast<D>(exact);
  })) << "algorithm "
      << std::hex << algorithm;
}

// One tile and many, the full shape in one tile, and the direct coefficient with few and with many columns.
TEST(Match, EveryShapeNormalisationAndType) {
  const kuviSize sizes[][2] = {{{4, 3}, {4, 3}},   {{70, 30}, {4, 5}}, {{25, 22}, {5, 6}},
                               {{12, 40}, {9, 2}}, {{14, 13}, {8, 7}}, {{150, 3}, {130, 2}}};
  for (const auto& pair : sizes)
    for (Family family : {correlation, distance})
      for (ConvAlgType shape : {kuvConvFull, kuvConvValid, kuvConvSame})
        for (ConvAlgType norm : {ConvAlgType{kuvConvNormNone}, ConvAlgType{kuvConvNorm}, coefficient}) {
          // The squared distance has no coefficient form; ErrorsInTheirOrder expects it to be
          // refused.
          if (family == distance && norm == coefficient) continue;
          expectScores<float, float>(family, pair[0], pair[1], shape | norm);
          expectScores<float, uint16_t>(family, pair[0], pair[1], shape | norm);
          expectScores<float, uint8_t>(family, pair[0], pair[1], shape | norm);
          expectScores<uint8_t, uint8_t>(family, pair[0], pair[1], shape | norm);
        }
}

TEST(Match, TheDirect8uCoefficientIsExactAndHasFixedLimits) {
  // The rows lie on either side of the limits: a template 10 wide goes direct for a source of 73
  // and not for one of 74, even when kuvConvDirect asks for it.
  const struct {
    int src, tpl, method;
    bool direct;
  } rows[] = {{73, 10, kuvConvAuto, true},  {74, 10, kuvConvDirect, false}, {44, 11, kuvConvAuto, true},
              {45, 11, kuvConvAuto, false}, {56, 30, kuvConvDirect, true},  {57, 30, kuvConvAuto, false},
              {12, 3, kuvConvAuto, true},   {12, 3, kuvConvFFT, false}};
  for (const auto& row : rows) {
    const TestImage<uint8_t> src(row.src, 44), tpl(row.tpl, 41, 1, 0, 2);
    const auto direct = [&](int x, int y) {
      const Window w(src, tpl, kuvConvValid, x, y);
      // Multiplying through by n avoids dividing for the means: n * st and t * s are integers that
      // a double holds exactly, so rounding begins only with the product under the root.
      return (w.n * w.st - w.t * w.s) / std::sqrt((w.n * w.tt - w.t * w.t) * (w.n * w.ss - w.s * w.s));
    };
    const auto dst = matched(correlation, src, tpl, validCoefficient | row.method);
    // On the direct path all results equal the exact score rounded to float; on the other path at
    // least one has to differ.
    EXPECT_EQ(bool(dst->holds([&](int x, int y) { return float(direct(x, y)); })), row.direct) << row.src;
    if (!row.direct) continue;
    // So large a factor leaves halves.
    EXPECT_TRUE(matched<uint8_t>(correlation, src, tpl, validCoefficient, -12)->holds([&](int x, int y) {
      return static_cast<uint8_t>(std::clamp(direct(x, y) * 4096.0, 0.0, 255.0) + 0.5);
    }));
  }
}

// Noise in the first rows and columns, `flat` everywhere else.
template <class T>
void expectZerosOnFlatGround(double flat, ConvAlgType algorithm) {
  const Tested tested(exportFor<float, T>(correlation));
  // Windows from x = 9 and y = 5 on see nothing but `flat` and must give exactly 0. The template
  // is 100 with one pixel of 101, so its squared deviations add up to just 48/49, and a small
  // leftover in the numerator would weigh heavily.
  TestImage<T> src(40, 30), tpl(7, 7);
  fill(src, [&](int x, int y) { return x < 9 || y < 5 ? src.get(x, y) / 1.1 : flat; });
  fill(tpl, [](int x, int y) { return 100 + (x == 2 && y == 3); });
  const auto dst = matched(correlation, src, tpl, algorithm);
  ASSERT_TRUE(dst->holds([&](int x, int y) { return x < 9 || y < 5 ? dst->get(x, y) : 0; })) << flat;
}

TEST(Match, FlatWindowsScoreZero) {
  for (ConvAlgType method : {kuvConvAuto, kuvConvFFT})
    for (int flat = 1; flat < 256; flat += 7) {
      expectZerosOnFlatGround<uint8_t>(flat, validCoefficient | method);
      // flat ends at 253, and 253 * 251 = 63503 still fits in uint16_t.
      expectZerosOnFlatGround<uint16_t>(flat * 251, validCoefficient | method);
      expectZerosOnFlatGround<float>(flat * 1234.567, validCoefficient | method);
    }
  expectZerosOnFlatGround<float>(0, kuvConvValid | kuvConvNorm);
}

template <class T>
void expectFindsItself(double base, double contrast, ConvAlgType algorithm, double tolerance) {
  const Tested tested(exportFor<float, T>(correlation));
  TestImage<T> src(30, 20), tpl(9, 7);
  fill(src, [&](int x, int y) { return base + contrast * testValue<uint8_t>(x * 100 + y) / 255; });
  // The template is cut out of the source at (11, 5), so the coefficient there is 1 by definition.
  fill(tpl, [&](int x, int y) { return src.get(x + 11, y + 5); });
  EXPECT_NEAR(matched(correlation, src, tpl, algorithm)->get(11, 5), 1, tolerance);
}

TEST(Match, BrightImagesOfLittleContrastMatchThemselves) {
  // At 1000 with a contrast of 1, a pixel has an energy near 1e6 but a variance of at most 0.25,
  // so an error of a millionth in the sums would already outweigh it.
  expectFindsItself<uint8_t>(252, 2, validCoefficient, 1e-6);
  expectFindsItself<uint16_t>(40000, 100, validCoefficient, 1e-3);
  expectFindsItself<float>(1000, 1, validCoefficient, 1e-6);
  expectFindsItself<float>(0.015, 3e-5, validCoefficient, 1e-3);
}

TEST(Match, FlatTemplatesMatchNothing) {
  TestImage<float> src(40, 30), tpl(17, 12);
  // In exact arithmetic the template's variance and the numerator are both 0. What rounding leaves
  // of them must not turn into a score by dividing one remainder by the other.
  fill(src, [&](int x, int y) { return 2000.3 + testValue<uint8_t>(x * 100 + y) / 255.0; });
  fill(tpl, [](int, int) { return 2000.3; });
  const auto dst = matched(correlation, src, tpl, validCoefficient);
  EXPECT_TRUE(dst->holds([&](int x, int y) { return std::abs(dst->get(x, y)) < 1e-3 ? dst->get(x, y) : 0; }));
}

// Outside the noise nothing is left of it, so that callers may take the root.
TEST(Match, DistancesFromNothingAreEnergies) {
  TestImage<float> src(60, 40), tpl(7, 7);
  fill(src, [&](int x, int y) { return x > 20 && x < 30 ? testValue<uint8_t>(x * 100 + y) / 1.1 : 0; });
  fill(tpl, [](int, int) { return 0; });
  const auto dst = matched(distance, src, tpl, kuvConvValid);
  // A window is 7 wide, so x from 15 to 29 touches the noise in columns 21 to 29. Elsewhere
  // exactly 0 is expected, as even a tiny negative distance would have no real root.
  EXPECT_TRUE(dst->holds([&](int x, int y) { return x + 6 > 20 && x < 30 ? dst->get(x, y) : 0; }));
}

TEST(Match, DistancesInBrightImagesOfLittleContrast) {
  TestImage<uint16_t> src(60, 40), tpl(8, 8);
  // A window's energy is near 64 * 40000^2 = 1.0e11, where floats are 8192 apart, while the
  // distance for a window inside the image is at most 64 * 81 = 5184.
  fill(src, [](int x, int y) { return 40000 + testValue<uint8_t>(x * 100 + y) % 10; });
  fill(tpl, [&](int x, int y) { return src.get(x + 20, y + 11); });
  for (ConvAlgType shape : {kuvConvValid, kuvConvSame, kuvConvFull}) {
    const auto dst = matched(distance, src, tpl, shape);
    ASSERT_TRUE(dst->holds([&](int x, int y) {
      const double exact = Window(src, tpl, shape, x, y).numerator(distance, shape), have = dst->get(x, y);
      // The relative part serves windows that overhang the border, where 40000 meets 0 and
      // distances are huge.
      return std::abs(have - exact) <= 20 + 1e-6 * exact ? have : exact;
    })) << shape;
  }
}

TEST(Match, TheDirectCoefficientRecoversToTheRightOfAPixelThatIsNotFinite) {
  for (float bad : {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity()}) {
    TestImage<float> src(20, 8), tpl(3, 3, 1, 0, 2);
    // The window at (4, 4) has this pixel in its first column, and the one at (5, 4) no longer
    // covers it. A sum moved along by adding and subtracting pixels would stay NaN from there on.
    fill(src, [&](int x, int y) { return x == 4 && y == 5 ? bad : src.get(x, y); });
    const auto dst = matched(correlation, src, tpl, validCoefficient);
    EXPECT_TRUE(std::isnan(dst->get(4, 4)));
    const Window clean(src, tpl, kuvConvValid, 5, 4);
    EXPECT_NEAR(dst->get(5, 4), clean.numerator(correlation, coefficient) / clean.denominator(coefficient), 1e-6);
  }
}

TEST(Match, TheScaleFactorOnlyScalesTheQuotient) {
  TestImage<uint8_t> src(30, 8), tpl(5, 8);
  // The template equals the first 5 columns, so the score at (0, 0) is 1. Columns 10 to 19 are
  // flat, for a score of 0, and the last 10 are black, for windows without energy.
  fill(src, [&](int x, int y) { return x < 10 ? src.get(x, y) : x < 20 ? 77 : 0; });
  fill(tpl, [&](int x, int y) { return src.get(x, y); });
  // 1 times 2^7 is 128, and times 2^8 it is 256, which saturates to 255. INT32_MIN has no negative
  // in an int, yet it must act like any other large upscaling.
  const int factors[][2] = {{0, 1}, {-7, 128}, {-8, 255}, {-127, 255}, {-128, 255}, {INT32_MIN, 255}, {128, 0}};
  for (const auto& factor : factors)
    for (ConvAlgType method : {kuvConvAuto, kuvConvFFT}) {
      const auto dst = matched<uint8_t>(correlation, src, tpl, validCoefficient | method, factor[0]);
      EXPECT_EQ(dst->get(0, 0), factor[1]) << factor[0];
      EXPECT_EQ(dst->get(12, 0), 0) << factor[0];
    }
  // A window without energy gives the distance times 2^23, which no factor touches.
  EXPECT_EQ(matched<uint8_t>(distance, src, tpl, kuvConvValid | kuvConvNorm, 100)->get(22, 0), 255);
  const double energy = Window(src, tpl, kuvConvValid, 22, 0).tt;
  EXPECT_NEAR(matched(distance, src, tpl, kuvConvValid | kuvConvNorm)->get(22, 0) / 0x1p23, energy, 1);
}

TEST(Match, BufferSizes) {
  const struct {
    Family family;
    kuviSize src, tpl;
    ConvAlgType algorithm;
    // order is the base-2 logarithm of the transform's side. In the valid and same rows with a
    // plane, its side is the transform's less the template's plus 1, as 128 - 32 + 1 = 97; in the
    // full rows it is the whole result, as 100 + 20 - 1 = 119.
    int order, planeFloats;
  } rows[] = {{correlation, {640, 480}, {32, 32}, kuvConvValid, 7, 0},
              {correlation, {640, 480}, {32, 32}, validCoefficient, 7, 97 * 97},
              {correlation, {100, 100}, {20, 20}, kuvConvFull | kuvConvNorm, 7, 119 * 119},
              {correlation, {30, 30}, {20, 20}, kuvConvFull | kuvConvNorm, 6, 49 * 49},
              {correlation, {100, 100}, {1, 1}, kuvConvValid | kuvConvNorm, 2, 4 * 4},
              {correlation, {1000, 1000}, {100, 100}, kuvConvSame | kuvConvNorm, 8, 157 * 157},
              {correlation, {50, 40}, {50, 40}, kuvConvValid | kuvConvNorm, 6, 15 * 25},
              {distance, {50, 40}, {50, 40}, kuvConvValid, 7, 79 * 89}};
  for (const auto& row : rows) {
    int32_t spec = 0, init = 0, work = 0, bytes = 0;
    kuviFFTGetSize_R_32f(row.order, row.order, kuvFFTScaleInverse, kuvHintNone, &spec, &init, &work);
    EXPECT_EQ(queryOf(row.family)(row.src, row.tpl, row.algorithm, &bytes), kuvStatusOk);
    // The plane is rounded up to a multiple of 64 bytes. 8 << 2 * order has room for two float
    // planes of the transform's size, 131072 bytes for order 7.
    EXPECT_EQ(bytes, spec + init + work + (4 * row.planeFloats + 63) / 64 * 64 + (8 << 2 * row.order) + 64);
  }
}

TEST(Match, ErrorsInTheirOrder) {
  const TestImage<float> src(8, 8), dst(16, 16);
  const GuardedBlock buffer(64);
  for (Family family : {correlation, distance}) {
    const auto call = exportFor<float, float>(family);
    const Tested tested(call);
    // The calls break several rules at once, so the status shows which check comes first: the null
    // template, then the size, the step, the null buffer and last the algorithm.
    const auto run = [&](const float* tpl, kuviSize size, int step, uint8_t* memory, ConvAlgType algorithm,
                         int side = 8) {
      return call(src.data(), 32, {side, side}, tpl, step, size, dst.data(), 64, algorithm, memory);
    };
    EXPECT_EQ(run(nullptr, {9, 1}, 0, nullptr, 3), kuvStatusNullPointer);
    for (kuviSize size : {kuviSize{9, 1}, {1, 9}, {0, 1}})
      EXPECT_EQ(run(src.data(), size, 0, nullptr, 3), kuvStatusBadSize);
    EXPECT_EQ(run(src.data(), {2, 2}, 0, nullptr, 3), kuvStatusBadStep);
    EXPECT_EQ(run(src.data(), {2, 2}, 32, nullptr, 3), kuvStatusNullPointer);
    // 77 marks an output that must stay as it is: a refused algorithm or size leaves it alone,
    // while a size that is too large sets it to 0.
    int32_t bytes = 77;
    for (ConvAlgType algorithm : {3, 0x30000, family == distance ? coefficient : 0x300}) {
      EXPECT_EQ(run(src.data(), {2, 2}, 32, buffer.data(), algorithm), kuvStatusBadAlgorithm);
      EXPECT_EQ(queryOf(family)({8, 8}, {2, 2}, algorithm, &bytes), kuvStatusBadAlgorithm);
    }
    EXPECT_EQ(queryOf(family)({8, 8}, {9, 2}, 3, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(queryOf(family)({8, 8}, {9, 2}, 3, &bytes), kuvStatusBadSize);
    EXPECT_EQ(bytes, 77);
    EXPECT_EQ(queryOf(family)({40000, 40000}, {20000, 20000}, kuvConvValid, &bytes), kuvStatusSizeTooLarge);
    EXPECT_EQ(bytes, 0);
    // The images are far smaller than the sizes given here, so the refusal has to come before a
    // pixel is read.
    EXPECT_EQ(run(src.data(), {20000, 20000}, 32, buffer.data(), kuvConvValid, 40000), kuvStatusSizeTooLarge);
  }
  EXPECT_TRUE(dst.unchanged());
  EXPECT_TRUE(buffer.untouched());
}

}  // namespace
