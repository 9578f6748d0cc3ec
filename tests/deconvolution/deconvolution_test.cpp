// The deconvolutions against plain sums in doubles, and their specifications.
#include "deconvolution/deconvolution_model.h"
#include "kuvi.h"
#include "support/guarded.h"

namespace {

using model::Grid;
using model::gridOf;

enum class Method { fft, lucyRichardson };
constexpr Method methods[] = {Method::fft, Method::lucyRichardson};
const char* nameOf(Method method) { return method == Method::fft ? "DeconvFFT" : "DeconvLR"; }

// Either method behind one set of calls, with room for 32 x 32 pixels.
struct Deconvolver {
  // Order 5 means transforms of 2^5 = 32 points a side, which matches room and the 32 that
  // expectModel gives to the model. An image fits if its side plus k - 1 is at most 32.
  static constexpr int order = 5;
  static constexpr kuviSize room{32, 32};
  const Method method;
  const int channels, k;
  // The initializer calls bytes(), which reads method, channels and k, so block must stay declared
  // after them.
  const GuardedBlock block{bytes()};

  // EXPECT is used because ASSERT can't leave a function that returns a value. If the query fails
  // without writing, size stays 0.
  int32_t bytes() const {
    int32_t size = 0;
    EXPECT_EQ(method == Method::fft ? kuviDeconvFFTGetSize_32f(channels, k, order, &size)
                                    : kuviDeconvLRGetSize_32f(channels, k, room, &size),
              0);
    return size;
  }
  // The spec lies at the start of block. Anything but 1 channel goes to the C3R functions, so
  // channels has to be 1 or 3.
  kuvStatus init(const float* kernel, float threshold) const {
    if (method == Method::fft)
      return (channels == 1 ? kuviDeconvFFTInit_32f_C1R : kuviDeconvFFTInit_32f_C3R)(block.as<DeconvFFTSpec>(), kernel,
                                                                                     k, order, threshold);
    return (channels == 1 ? kuviDeconvLRInit_32f_C1R : kuviDeconvLRInit_32f_C3R)(block.as<DeconvLRSpec>(), kernel, k,
                                                                                 room, threshold);
  }
  // The spec comes as a plain pointer so that tests can pass a copy, a null pointer or the block
  // of another method. DeconvFFT ignores iterations.
  kuvStatus run(const float* src, int srcStep, float* dst, int dstStep, kuviSize size, void* spec,
                int iterations = 3) const {
    if (method == Method::fft)
      return (channels == 1 ? kuviDeconvFFT_32f_C1R : kuviDeconvFFT_32f_C3R)(src, srcStep, dst, dstStep, size,
                                                                             static_cast<DeconvFFTSpec*>(spec));
    return (channels == 1 ? kuviDeconvLR_32f_C1R : kuviDeconvLR_32f_C3R)(src, srcStep, dst, dstStep, size, iterations,
                                                                         static_cast<DeconvLRSpec*>(spec));
  }
  kuvStatus run(const TestImage<float>& src, const TestImage<float>& dst, int iterations = 3) const {
    return run(src.data(), src.step(), dst.data(), dst.step(), {src.width, src.height}, block.data(), iterations);
  }
};

// Here k counts floats within a row, not pixels, so an image of 3 channels has 3 * width of them.
// The element may read the old value at its own place, since that is replaced after the call;
// makePositive and makeKernel rely on this.
template <class Element>
void fill(TestImage<float>& image, Element element) {
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k) image.set(k, y, static_cast<float>(element(k, y)));
  image.remember();
}

void makePositive(TestImage<float>& image) {
  fill(image, [&](int k, int y) { return std::abs(image.get(k, y)) / 8 + 1; });
}

// No symmetry, and a heavy tap that keeps the spectrum away from 0.
void makeKernel(TestImage<float>& kernel) {
  const int k = kernel.width;
  fill(kernel, [&](int n, int y) {
    return std::abs(kernel.get(n, y)) / (1600 * k * k) + (n / kernel.channels == k / 2 && y == k / 2 ? 0.75 : 0);
  });
}

Grid<> channelOf(const TestImage<float>& image, int c) {
  return gridOf(image.width, image.height, [&](int x, int y) { return double{image.get(x * image.channels + c, y)}; });
}

// The root of the summed squared differences over the summed squares of want. The tiny start of
// norm avoids 0 / 0 where a result is 0 throughout: an exact match then gives 0, while a stray
// 1e-6 gives 1e9. A NaN in have makes the error NaN, which fails the ASSERT_LT of the caller.
double relativeError(const Grid<>& have, const Grid<>& want) {
  double error = 0, norm = 1e-30;
  for (size_t n = 0; n < want.cells.size(); ++n) {
    error += std::pow(have.cells[n] - want.cells[n], 2);
    norm += std::pow(want.cells[n], 2);
  }
  return std::sqrt(error / norm);
}

// The deconvolver must have been initialized with this very kernel and threshold, because the
// model gets them anew. Its 3 iterations are the default of run, and its 32 is 2 to the power of
// order.
void expectModel(const Deconvolver& deconvolver, const TestImage<float>& kernel, float threshold, kuviSize size) {
  const int n = deconvolver.channels;
  SCOPED_TRACE(testing::Message() << nameOf(deconvolver.method) << ", " << n << " channels, kernel " << kernel.width
                                  << ", " << size.width << " x " << size.height);
  TestImage<float> src(size.width, size.height, n, 4), dst(size.width, size.height, n, 8, 2);
  makePositive(src);
  ASSERT_EQ(deconvolver.run(src, dst), 0);
  for (int c = 0; c < n; ++c) {
    const Grid<> image = channelOf(src, c), taps = channelOf(kernel, c);
    const Grid<> want = deconvolver.method == Method::fft ? model::byDivision(image, taps, 32, threshold)
                                                          : model::byIteration(image, taps, 3, threshold);
    ASSERT_LT(relativeError(channelOf(dst, c), want), 1e-5);
  }
  // The run in place comes last because it overwrites src, from which the model has to read first.
  // Its result must equal dst exactly, without a tolerance.
  ASSERT_EQ(deconvolver.run(src, src), 0);
  ASSERT_TRUE(dst.holds([&](int k, int y) { return src.get(k, y); })) << "in place";
}

TEST(Deconvolution, FollowsTheFormulasAlsoAfterALargerRun) {
  for (Method method : methods)
    for (const auto& [channels, k] : {std::pair{1, 1}, {1, 2}, {1, 3}, {3, 4}, {3, 5}, {1, 8}, {1, 9}, {1, 32}}) {
      TestImage<float> kernel(k, k, channels);
      makeKernel(kernel);
      const Deconvolver deconvolver{method, channels, k};
      ASSERT_EQ(deconvolver.init(kernel.data(), 1e-6f), 0);
      // The largest size comes first, so the smaller ones run on a block that still holds the work
      // of a larger image. With k = 32 the largest is 1 x 1, and the condition below drops the
      // other three.
      for (kuviSize size : {kuviSize{33 - k, 33 - k}, {13, 6}, {1, 7}, {5, 1}})
        if (std::max(size.width, size.height) <= 33 - k) expectModel(deconvolver, kernel, 1e-6f, size);
    }
}

TEST(Deconvolution, TheThresholdGuardsTapsSumsSpectraAndResults) {
  // In the second case the taps beside the corner sum to 0.01 + 0.01 + 0 + 0.01 = 0.03, below
  // 0.0501, so that margin cell is divided by 1. In the third, two equal neighbours cancel at
  // frequency 16 of 32. In the last, the threshold exceeds the only tap, and pixels up to 100.01
  // become 0.
  const struct {
    float taps[9], threshold;
  } cases[] = {{{0.04f, 0.01f, 0.02f, 0.03f, 0.02f, 0.04f, 0.01f, 0.03f, 0.02f}, 0.3f},  // nothing is left of it
               {{1, 0.3f, 0.01f, 0.2f, 0.01f, 0.01f, 0.02f, 0, 0.01f}, 0.0501f},         // small taps, a small corner
               {{0, 0, 0, 0, 0.5f, 0.5f, 0, 0, 0}, 1e-3f},                               // zeros in the spectrum
               {{0, 0, 0, 0, 1, 0, 0, 0, 0}, 100.01f}};                                  // half of the pixels
  for (Method method : methods)
    for (const auto& c : cases) {
      SCOPED_TRACE("case " + std::to_string(&c - cases));
      TestImage<float> kernel(3, 3);
      fill(kernel, [&](int x, int y) { return c.taps[3 * y + x]; });
      const Deconvolver deconvolver{method, 1, 3};
      ASSERT_EQ(deconvolver.init(kernel.data(), c.threshold), 0);
      expectModel(deconvolver, kernel, c.threshold, {12, 9});
    }
}

// With its weight in a corner, the kernel moves the top and the left margin into the result.
TEST(Deconvolution, AHeavyTapDoesNotDrownTheSumsBesideIt) {
  TestImage<float> kernel(3, 3);
  // Floats near 1e14 lie 8388608 apart. The other taps around the corner sum to 0.03 + 0.04 + 0.05
  // + 0.06 = 0.18, which would vanish if it were found by taking the heavy tap off a total. Such
  // sums have to be added up without it.
  fill(kernel, [](int x, int y) { return x + y == 0 ? 1e14 : 0.01 * (x + 2 * y); });
  const Deconvolver deconvolver{Method::lucyRichardson, 1, 3};
  ASSERT_EQ(deconvolver.init(kernel.data(), 1e-6f), 0);
  expectModel(deconvolver, kernel, 1e-6f, {12, 9});
}

TEST(Deconvolution, TheSmallestBlocksHoldTheirWorkAndTheLimitIsStrict) {
  // The three channels go through a kernel of 1 with the threshold 0.5: exactly 0.5 becomes 0,
  // -0.75 stays because its size counts, and the NaN becomes 0. The steps of 12 are one pixel of
  // three floats.
  const float kernel[] = {1, 1, 1}, pixel[] = {0.5f, -0.75f, std::numeric_limits<float>::quiet_NaN()};
  int32_t fftBytes = 0, lrBytes = 0;
  ASSERT_EQ(kuviDeconvFFTGetSize_32f(3, 1, 0, &fftBytes), 0);
  ASSERT_EQ(kuviDeconvLRGetSize_32f(3, 1, {1, 1}, &lrBytes), 0);
  const GuardedBlock fft(fftBytes), lr(lrBytes);
  const TestImage<float> divided(1, 1, 3), iterated(1, 1, 3);
  ASSERT_EQ(kuviDeconvFFTInit_32f_C3R(fft.as<DeconvFFTSpec>(), kernel, 1, 0, 0.5f), 0);
  ASSERT_EQ(kuviDeconvLRInit_32f_C3R(lr.as<DeconvLRSpec>(), kernel, 1, {1, 1}, 0.5f), 0);
  ASSERT_EQ(kuviDeconvFFT_32f_C3R(pixel, 12, divided.data(), 12, {1, 1}, fft.as<DeconvFFTSpec>()), 0);
  ASSERT_EQ(kuviDeconvLR_32f_C3R(pixel, 12, iterated.data(), 12, {1, 1}, 2, lr.as<DeconvLRSpec>()), 0);
  for (const auto* result : {&divided, &iterated})
    EXPECT_TRUE(result->holds([](int c, int) { return c == 1 ? -0.75f : 0.f; }));
}

TEST(Deconvolution, IterationsUndoABlurAlongTheRows) {
  // Tiles of 7 x 5 pixels alternate between 40 and 200, which gives the blur along the rows edges
  // to smear.
  const auto scene = [](int x, int y) { return (x / 7 + y / 5) % 2 ? 200.0 : 40.0; };
  TestImage<float> kernel(9, 9), blurred(24, 24), restored(24, 24);
  fill(kernel, [](int, int y) { return y == 4 ? 1 / 9.0 : 0; });
  fill(blurred, [&](int x, int y) {
    // The mean of 9 neighbours in one row, with 0 outside the image. The position is tested before
    // scene is asked, so scene gets no coordinate outside.
    return model::sum({y, y}, {x - 4, x + 4}, [&](int at, int) { return at < 0 || at >= 24 ? 0 : scene(at, y); }) / 9;
  });
  const Deconvolver deconvolver{Method::lucyRichardson, 1, 9};
  ASSERT_EQ(deconvolver.init(kernel.data(), 1e-6f), 0);
  ASSERT_EQ(deconvolver.run(blurred, restored, 20), 0);
  const Grid<> original = gridOf(24, 24, scene);
  // Twenty rounds must take away at least a fifth of the blur's error; a full recovery isn't
  // expected.
  EXPECT_LT(relativeError(channelOf(restored, 0), original), 0.8 * relativeError(channelOf(blurred, 0), original));
}

TEST(Deconvolution, ACopyWorksAtAnyAddressAndLeavesTheOriginalAlone) {
  for (Method method : methods) {
    SCOPED_TRACE(nameOf(method));
    TestImage<float> kernel(3, 3, 3), src(9, 7, 3), want(9, 7, 3), dst(9, 7, 3);
    makeKernel(kernel);
    makePositive(src);
    const Deconvolver deconvolver{method, 3, 3};
    const GuardedBlock& block = deconvolver.block;
    ASSERT_EQ(deconvolver.init(kernel.data(), 1e-6f), 0);
    ASSERT_EQ(deconvolver.run(src, want), 0);
    // The bytes are taken after a run, so the copies also carry what that run left behind. The
    // block is then zeroed: a copy that still pointed into it would read zeros, or write there and
    // be noticed by the count at the end.
    const std::vector<uint8_t> bytes(block.data(), block.data() + block.size);
    std::memset(block.data(), 0, block.size);
    for (int slack : {0, 2, 38, 62}) {
      const GuardedBlock copy(block.size + slack);
      std::memcpy(copy.data(), bytes.data(), bytes.size());
      // The second run on the same copy shows that a run doesn't spoil the spec for the next one.
      for (int again = 0; again < 2; ++again) {
        ASSERT_EQ(deconvolver.run(src.data(), src.step(), dst.data(), dst.step(), {9, 7}, copy.data()), 0);
        EXPECT_TRUE(dst.holds([&](int k, int y) { return want.get(k, y); }));
      }
    }
    EXPECT_EQ(std::count(block.data(), block.data() + block.size, 0), block.size);
  }
}

TEST(Deconvolution, SizesAreTheKnownSums) {
  int32_t spec, init, buffer;
  ASSERT_EQ(kuviFFTGetSize_C_32fc(5, 5, kuvFFTScaleInverse, kuvHintAccurate, &spec, &init, &buffer), 0);
  // Of init and buffer only the larger counts, so the two can share their place. These two lines
  // must stay before the filter query below, which overwrites spec and buffer.
  EXPECT_EQ((Deconvolver{Method::fft, 1, 3}.bytes()), spec + std::max(init, buffer) + 48 + 3 * 8192 + 128);
  EXPECT_EQ((Deconvolver{Method::fft, 3, 3}.bytes()), spec + std::max(init, buffer) + 112 + 9 * 8192 + 128);
  ASSERT_EQ(kuviFilterBorderGetSize({3, 3}, {32, 32}, kuvDataType32f, kuvDataType32f, 1, &spec, &buffer), 0);
  // The filter's spec counts twice for one channel and six times for three, so two per channel,
  // while its buffer counts once in both.
  EXPECT_EQ((Deconvolver{Method::lucyRichardson, 1, 3}.bytes()), 192 + 2 * 48 + 4 * 4912 + 2 * spec + buffer + 72);
  EXPECT_EQ((Deconvolver{Method::lucyRichardson, 3, 3}.bytes()), 256 + 2 * 112 + 6 * 4912 + 6 * spec + buffer + 216);
}

TEST(Deconvolution, QueriesAndInitsRefuseBadSizes) {
  const GuardedBlock block(256);
  const float kernel[1] = {};
  int32_t bytes = -1;
  // A kernel that is larger than 2^order is a bad size, and that outranks a bad order: INT32_MAX
  // exceeds 2^30, hence the size error at order 30. Order 64 reports the order even with that
  // kernel. The same statuses must come from GetSize and Init.
  const struct {
    int k, order;
    kuvStatus status;
  } transforms[] = {{0, 5, kuvStatusBadSize},          {33, 5, kuvStatusBadSize},         {1, -1, kuvStatusBadSize},
                    {1, 14, kuvStatusBadOrder},        {1, 15, kuvStatusBadOrder},        {1, 29, kuvStatusBadOrder},
                    {INT32_MAX, 30, kuvStatusBadSize}, {INT32_MAX, 64, kuvStatusBadOrder}};
  for (const auto& c : transforms) {
    EXPECT_EQ(kuviDeconvFFTGetSize_32f(1, c.k, c.order, &bytes), c.status) << c.order;
    EXPECT_EQ(kuviDeconvFFTInit_32f_C1R(block.as<DeconvFFTSpec>(), kernel, c.k, c.order, 1), c.status) << c.order;
  }
  // The kernel must fit into both sides of the room, so 5 fails with 4 x 9 as well as with 9 x 4.
  // The last two rooms fit their kernels but are too large: 144 million pixels, and sides whose
  // margin of 2 would overflow an int32_t.
  const std::pair<int, kuviSize> rooms[] = {
      {0, {4, 4}}, {5, {4, 9}}, {5, {9, 4}}, {1, {12000, 12000}}, {3, {INT32_MAX, INT32_MAX}}};
  for (const auto& [k, room] : rooms) {
    EXPECT_EQ(kuviDeconvLRGetSize_32f(1, k, room, &bytes), kuvStatusBadSize);
    EXPECT_EQ(kuviDeconvLRInit_32f_C1R(block.as<DeconvLRSpec>(), kernel, k, room, 1), kuvStatusBadSize);
  }
  EXPECT_EQ(kuviDeconvFFTGetSize_32f(2, 0, 5, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviDeconvFFTGetSize_32f(2, 0, 5, &bytes), kuvStatusBadSize);
  // With two channels, a kernel of 0 is reported before the channel count, but one larger than the
  // transform after it. DeconvLR differs: below, a kernel that exceeds the room outranks the
  // channel count, and in its Init also the threshold of 0, which DeconvFFT reports first.
  EXPECT_EQ(kuviDeconvFFTGetSize_32f(2, 33, 5, &bytes), kuvStatusBadChannelCount);
  EXPECT_EQ(kuviDeconvFFTGetSize_32f(3, 1, 13, &bytes), kuvStatusBadOrder);
  EXPECT_EQ(kuviDeconvFFTInit_32f_C1R(block.as<DeconvFFTSpec>(), kernel, 33, 5, 0), kuvStatusBadArgument);
  EXPECT_EQ(kuviDeconvLRGetSize_32f(2, 0, {4, 4}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviDeconvLRGetSize_32f(2, 5, {4, 4}, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuviDeconvLRGetSize_32f(4, 3, {4, 4}, &bytes), kuvStatusBadChannelCount);
  EXPECT_EQ(kuviDeconvLRInit_32f_C1R(block.as<DeconvLRSpec>(), kernel, 5, {4, 4}, 0), kuvStatusBadSize);
  // No refused query may write its result, and no refused Init may touch the block.
  EXPECT_EQ(bytes, -1);
  EXPECT_TRUE(block.untouched());
}

TEST(Deconvolution, RunsCheckInTheirOrder) {
  for (Method method : methods) {
    SCOPED_TRACE(nameOf(method));
    const TestImage<float> kernel(3, 3, 3), image(4, 4, 3);
    float* const p = image.data();
    const Deconvolver three{method, 3, 3}, one{method, 1, 3};
    const Deconvolver other{method == Method::fft ? Method::lucyRichardson : Method::fft, 3, 3};
    void* const spec = three.block.data();
    EXPECT_EQ(three.init(nullptr, 0), kuvStatusNullPointer);
    // This lies just under 2^-23 = 1.1920929e-7, the smallest threshold accepted here, which the
    // Init further down uses. A NaN isn't below it and passes too.
    EXPECT_EQ(three.init(kernel.data(), 1.19e-7f), kuvStatusBadArgument);
    // Neither Init has succeeded so far, so the block must not count as a spec.
    EXPECT_EQ(three.run(p, 48, p, 48, {4, 4}, spec), kuvStatusSpecMismatch);
    EXPECT_EQ(one.init(kernel.data(), std::numeric_limits<float>::quiet_NaN()), 0);
    ASSERT_EQ(other.init(kernel.data(), 1), 0);
    ASSERT_EQ(three.init(kernel.data(), 0x1p-23f), 0);
    // Most rows hold several errors, and the expected status names the one found first: pointers,
    // then the spec, the size, the steps and their alignment. A width of 31 needs 31 + 2 = 33
    // points of 32. Four pixels need 48 bytes, so 44 is too short, while 50 is long enough but no
    // multiple of 4.
    const struct {
      const float* src;
      void* spec;
      kuviSize size;
      int srcStep, dstStep;
      kuvStatus status;
    } cases[] = {{nullptr, one.block.data(), {0, 4}, 1, 1, kuvStatusNullPointer},
                 {p, nullptr, {4, 4}, 48, 48, kuvStatusNullPointer},
                 {p, one.block.data(), {0, 4}, 1, 1, kuvStatusSpecMismatch},
                 {p, other.block.data(), {4, 4}, 48, 48, kuvStatusSpecMismatch},
                 {p, spec, {4, 0}, 1, 1, kuvStatusBadSize},
                 {p, spec, {31, 4}, 1, 1, kuvStatusBadSize},
                 {p, spec, {4, INT32_MAX}, 48, 48, kuvStatusBadSize},
                 {p, spec, {4, 4}, 44, 50, kuvStatusBadStep},
                 {p, spec, {4, 4}, 50, 44, kuvStatusBadStep},
                 {p, spec, {4, 4}, 48, 50, kuvStatusStepNotAligned},
                 {p, spec, {4, 4}, 50, 48, kuvStatusStepNotAligned}};
    // The 0 iterations are an error of their own for DeconvLR, yet each row reports something
    // else, so that check comes after these. The call below, with nothing else wrong, brings it
    // out.
    for (const auto& c : cases)
      EXPECT_EQ(three.run(c.src, c.srcStep, p, c.dstStep, c.size, c.spec, 0), c.status) << "case " << &c - cases;
    if (method == Method::lucyRichardson) {
      EXPECT_EQ(three.run(image, image, 0), kuvStatusBadArgument);
    }
    EXPECT_TRUE(image.unchanged());
  }
}

}  // namespace
