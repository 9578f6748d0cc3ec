// Magnitude and phase of complex images and packed spectra, and the way back from both.
#include <xmmintrin.h>

#include <bit>
#include <numbers>

#include "spectrum/packed.h"

namespace {

// Tests magnitude, phase and the conversion back to complex numbers, for one and three channels
// through one table of functions. Complex images are compared with directly computed values;
// packed spectra are then compared with what the complex functions give for the expanded spectrum,
// so those tests build on the first ones. The way back is held to an exact sequence of float
// operations as well as to the true sine and cosine. The remaining tests cover buffer sizes,
// floating-point flags and the order of argument checks.
struct Forms {
  int channels;
  decltype(&kuviMagnitude_32fc32f_C1R) magnitude, phase;
  decltype(&kuviMagnitudePack_32f_C1R) packedMagnitude, packedPhase;
  decltype(&kuviPolarToCart_32fc_C1R) polar;
};
const Forms allForms[] = {{1, kuviMagnitude_32fc32f_C1R, kuviPhase_32fc32f_C1R, kuviMagnitudePack_32f_C1R,
                           kuviPhasePack_32f_C1R, kuviPolarToCart_32fc_C1R},
                          {3, kuviMagnitude_32fc32f_C3R, kuviPhase_32fc32f_C3R, kuviMagnitudePack_32f_C3R,
                           kuviPhasePack_32f_C3R, kuviPolarToCart_32fc_C3R}};

constexpr float pi = std::numbers::pi_v<float>, infinity = std::numeric_limits<float>::infinity();

TEST(MagnitudeAndPhase, OfComplexImages) {
  for (const Forms& forms : allForms)
    for (int w : {1, 3, 4, 17, 300})
      for (int padding : {0, 3}) {
        SCOPED_TRACE(::testing::Message() << forms.channels << " channels");
        const TestImage<float> src(w, 3, 2 * forms.channels, padding), dst(w, 3, forms.channels, padding, 2);
        ASSERT_EQ(forms.magnitude(complexData(src), src.step(), dst.data(), dst.step(), {w, 3}), 0);
        EXPECT_TRUE(dst.holds([&](int k, int y) {
          const float re = src.get(2 * k, y), im = src.get(2 * k + 1, y);
          // The squares are summed in float without scaling, so very large or small inputs
          // overflow or vanish just as in the tested call.
          return std::sqrt(re * re + im * im);
        }));
        ASSERT_EQ(forms.phase(complexData(src), src.step(), dst.data(), dst.step(), {w, 3}), 0);
        EXPECT_TRUE(dst.holds([&](int k, int y) {
          const float want = static_cast<float>(std::atan2(double{src.get(2 * k + 1, y)}, double{src.get(2 * k, y)}));
          // Phases may differ by a relative error, about 1.6e-6 near pi. Within it the callback
          // hands back the actual value, so the comparison passes; a NaN fails the test and gets
          // the wanted value instead.
          return std::abs(dst.get(k, y) - want) <= 5e-7f * std::abs(want) ? dst.get(k, y) : want;
        }));
      }
}

TEST(MagnitudeAndPhase, OfZerosAndExtremes) {
  // The sign of a zero imaginary part decides between pi and -pi when the real part is negative or
  // negative zero. Squaring 1e30 overflows to infinity and squaring 1e-30 gives zero, though both
  // lengths would fit in a float.
  const struct {
    float re, im, magnitude, phase;
  } cases[] = {{0, 0, 0, 0},       {0, -0.f, 0, -0.f}, {-0.f, 0, 0, pi},        {-0.f, -0.f, 0, -pi}, {-2, 0, 2, pi},
               {-2, -0.f, 2, -pi}, {0, 3, 3, pi / 2},  {1e30f, 0, infinity, 0}, {1e-30f, 0, 0, 0}};
  constexpr int n = std::size(cases);
  TestImage<float> src(n, 1, 2), dst(n, 1);
  for (int k = 0; k < n; ++k) src.set(2 * k, 0, cases[k].re), src.set(2 * k + 1, 0, cases[k].im);
  // Steps of 1 are accepted although the rows are longer: with a single row, no step is ever
  // taken.
  ASSERT_EQ(kuviMagnitude_32fc32f_C1R(complexData(src), 1, dst.data(), 1, {n, 1}), 0);
  EXPECT_TRUE(dst.holds([&](int k, int) { return cases[k].magnitude; }));
  ASSERT_EQ(kuviPhase_32fc32f_C1R(complexData(src), 1, dst.data(), 1, {n, 1}), 0);
  EXPECT_TRUE(dst.holds([&](int k, int) { return cases[k].phase; }));
}

TEST(MagnitudeAndPhase, OfPackedSpectraAreThoseOfTheFullOnes) {
  for (const Forms& forms : allForms)
    for (kuviSize size : packedSizes)
      for (bool phase : {false, true}) {
        const auto run = phase ? forms.packedPhase : forms.packedMagnitude;
        const Tested tested(run);
        const int w = size.width, h = size.height, n = forms.channels;
        // The complex function turns full into want, and dst must then equal want without any
        // tolerance.
        TestImage<float> packed(w, h, n, 1), full(w, h, 2 * n), want(w, h, n), dst(w, h, n, 3, 2);
        sprinkleZeros(packed);
        for (int u = 0; u < h; ++u)
          for (int k = 0; k < w * n; ++k) {
            // The whole width is filled, mirrored columns included, because the packed functions
            // also write a value for every column.
            full.set(2 * k, u, frequency(packed, u, k / n, k % n).real());
            full.set(2 * k + 1, u, frequency(packed, u, k / n, k % n).imag());
          }
        (phase ? forms.phase : forms.magnitude)(complexData(full), full.step(), want.data(), want.step(), size);
        int32_t bytes = 0;
        ASSERT_EQ((phase ? kuviPhasePackGetBufferSize_32f : kuviMagnitudePackGetBufferSize_32f)(n, size, &bytes), 0);
        // The scratch block gets exactly the reported number of bytes, so the run works with what
        // the size query promises.
        const GuardedBlock buffer(bytes);
        ASSERT_EQ(run(packed.data(), packed.step(), dst.data(), dst.step(), size, buffer.data()), 0);
        EXPECT_TRUE(dst.holds([&](int k, int y) { return want.get(k, y); }));
      }
}

TEST(MagnitudeAndPhase, BufferSizes) {
  // The expected sizes equal 8 * width * channels + 64: 80 + 64 = 144 for the first case and 240 +
  // 64 = 304 for the second. Height plays no part, so zero and negative ones pass. The last two
  // cases straddle the limit, since one more column would bring the total to 2^31, too large for
  // int32_t.
  const struct {
    int channels;
    kuviSize size;
    kuvStatus status;
    int32_t bytes;
  } cases[] = {{1, {10, 0}, 0, 144},
               {3, {10, -1}, 0, 304},
               {2, {0, 1}, kuvStatusBadSize, -1},
               {4, {1, 1}, kuvStatusBadChannelCount, -1},
               {1, {(1 << 28) - 9, 1}, 0, INT32_MAX - 7},
               {1, {(1 << 28) - 8, 1}, kuvStatusBadSize, -1}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    // Starting at -1 shows that a failed query leaves the output alone.
    int32_t bytes = -1;
    EXPECT_EQ(kuviMagnitudePackGetBufferSize_32f(c.channels, c.size, &bytes), c.status);
    EXPECT_EQ(bytes, c.bytes);
  }
  EXPECT_EQ(kuviPhasePackGetBufferSize_32f(2, {0, 0}, nullptr), kuvStatusNullPointer);
}

// The sine of p's distance from so many half turns, as callers know its bits.
float reducedSine(float p, float halfTurns, bool absolute) {
  const auto bits = [](uint32_t pattern) { return std::bit_cast<float>(pattern); };
  // Subtracting the half turns piece by piece loses less to rounding than one product would. The
  // order of the pieces and the separate roundings shape the final bits, so neither can be
  // rearranged freely.
  for (uint32_t piece : {0x40490000, 0x3A7DA000, 0x34222000, 0x2CB40000, 0x284234C4}) p -= halfTurns * bits(piece);
  const float r = absolute ? std::abs(p) : p, z = r * r;
  // An odd polynomial in r, evaluated from the highest power down; regrouping it could change the
  // last bits.
  return r + z * r * (((bits(0x36307FA3) * z + bits(0xB94FD5B1)) * z + bits(0x3C08880A)) * z + bits(0xBE2AAAAA));
}

TEST(PolarToCart, KeepsItsBitsAndIsNearTheTruth) {
  for (const Forms& forms : allForms)
    for (int w : testWidths) {
      const Tested tested(forms.polar);
      const int n = forms.channels;
      TestImage<float> lengths(w, 3, n, 1), phases(w, 3, n, 1, 2), dst(w, 3, 2 * n, 3);
      lengths.set(0, 0, 1), phases.set(0, 0, 0);
      // Lengths and phases share one step argument, so both images need the same layout.
      ASSERT_EQ(forms.polar(lengths.data(), phases.data(), phases.step(), {w, 3}, complexData(dst), dst.step()), 0);
      // Even at phase 0 the cosine comes from the polynomial, a quarter turn away from its zero,
      // and ends one float below 1.
      EXPECT_EQ(dst.get(0, 0), 0.99999994f);
      EXPECT_TRUE(dst.holds([&](int k, int y) {
        const float m = lengths.get(k / 2, y), p = phases.get(k / 2, y), q = p * std::bit_cast<float>(0x3EA2F983);
        // The sine is measured from the nearest whole number of half turns, the cosine from the
        // middle of the half turn that holds p. For p = 2, q is about 0.64, so nearest is 1 and
        // middle is 0.5. Adding 0.f turns a negative zero into a positive one.
        const float nearest = std::nearbyint(q) + 0.f, middle = std::copysign(std::abs(std::trunc(q)) + 0.5f, p);
        float unit = k % 2 ? reducedSine(p, nearest, false) : reducedSine(p, middle, true);
        // Sine and cosine both change sign after an odd number of half turns. For p = 2 the
        // cosine's 0.416 becomes -0.416, and the sine's -0.909 becomes 0.909.
        if (static_cast<int>(nearest) % 2 != 0) unit = -unit;
        // Next to an odd multiple of π / 2 the rounded quotient may pick the wrong sign for a tiny cosine.
        EXPECT_NEAR(unit, k % 2 ? std::sin(double{p}) : std::cos(double{p}), std::abs(unit) < 1e-3 ? 3e-4 : 3e-7);
        // Accuracy was judged before this multiplication, so the length cannot blur it; the
        // product is what dst must match.
        return unit * m;
      }));
    }
}

TEST(PolarToCart, RaisesNoFlagAndClearsTwo) {
  const float length = 3e38f, phase = infinity;
  kuv32fc result;
  // The low six bits of the register are the sticky exception flags; the rest are masks and modes
  // that must come back unchanged.
  const uint32_t callers = _mm_getcsr(), noFlags = callers & ~0x3Fu;
  _mm_setcsr(noFlags | 0x16);  // denormal, division by zero, underflow
  // An infinite phase and a length near the float maximum invite invalid and overflow flags, yet
  // neither may remain set.
  const kuvStatus status = kuviPolarToCart_32fc_C1R(&length, &phase, 4, {1, 1}, &result, 8);
  const uint32_t after = _mm_getcsr();
  // The caller's register is restored before the expectations run, so they work under the usual
  // settings.
  _mm_setcsr(callers);
  EXPECT_EQ(status, 0);
  // Division by zero survives, while the denormal and underflow flags set beforehand are gone.
  EXPECT_EQ(after, noFlags | 0x04);
}

TEST(Polar, AllCheckPointersThenTheSizeThenSteps) {
  const TestImage<float> real(2, 2, 3), full(2, 2, 6);
  const GuardedBlock buffer(128);
  kuv32fc* const z = complexData(full);
  // p stands for the real-valued image: the destination of magnitude and phase, the source of the
  // packed forms and the phases of the polar form. One table can therefore test them all.
  const struct {
    float* p;
    kuviSize size;
    int srcStep, dstStep;
    kuvStatus status;
  } cases[] = {{nullptr, {0, 2}, 0, 0, kuvStatusNullPointer},
               {real.data(), {2, 0}, 0, 0, kuvStatusBadSize},
               {real.data(), {-1, 2}, 8, 8, kuvStatusBadSize},
               {real.data(), {2, 2}, 0, 8, kuvStatusBadStep},
               {real.data(), {2, 2}, 8, -8, kuvStatusBadStep}};
  for (const Forms& forms : allForms) {
    for (const auto& c : cases) {
      SCOPED_TRACE("case " + std::to_string(&c - cases));
      for (auto run : {forms.magnitude, forms.phase}) {
        const Tested tested(run);
        EXPECT_EQ(run(z, c.srcStep, c.p, c.dstStep, c.size), c.status);
      }
      for (auto run : {forms.packedMagnitude, forms.packedPhase}) {
        const Tested tested(run);
        EXPECT_EQ(run(c.p, c.srcStep, full.data(), c.dstStep, c.size, buffer.data()), c.status);
      }
      EXPECT_EQ(forms.polar(real.data(), c.p, c.srcStep, c.size, z, c.dstStep), c.status);
    }
    // The scratch buffer counts among the pointers, so its absence is reported ahead of the empty
    // size.
    EXPECT_EQ(forms.packedPhase(real.data(), 8, full.data(), 8, {0, 0}, nullptr), kuvStatusNullPointer);
  }
  EXPECT_TRUE(real.unchanged());
  EXPECT_TRUE(full.unchanged());
  EXPECT_TRUE(buffer.untouched());
}

}  // namespace
