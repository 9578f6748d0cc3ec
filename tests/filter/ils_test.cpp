// The ILS filter against its formulas in doubles, with each step's equation solved by a plain Fourier sum.
#include <kuvi/filter.h>
#include <kuvi/fourier.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>

#include "support/guarded.h"

namespace {

// A slow reference for the ILS filter works on one channel at a time, scaled to 0 to 1. In each
// step smoothed() adds to every pixel what the penalty passes of the differences to its four
// neighbours, then transformed() takes the plane to frequencies, where a division solves the
// step's equation, and back. check() makes a picture, has smooth() run the real filter through its
// three calls for sizes, init and run, and compares the two. The last two tests need no reference.
struct Parameters {
  kuviILSType type;
  double lambda, epsilon, p, sigma;

  // This is the slope of passed() at a difference of 0, so the two cancel there. For p = 0.8 and
  // epsilon = 1e-4 it is 0.8 * 251.2, about 201; for the exponential type it is 2.
  double curvature() const { return type == kuvILSPower ? p * std::pow(epsilon, p / 2 - 1) : 2; }
  // Small differences are nearly held back and large ones pass at almost the full curvature. With
  // sigma 0.04 a difference of 0.04 has the slope 2 * exp(-0.5) = 1.21 and passes 0.79 * 0.04 =
  // 0.03. With p = 2 the slope is constant and nothing passes.
  double passed(double d) const {
    const double slope = type == kuvILSPower ? p * std::pow(d * d + epsilon, p / 2 - 1)
                                             : 2 * std::exp(-d * d / (2 * sigma * sigma));
    return (curvature() - slope) * d;
  }
};

using Plane = std::vector<std::complex<double>>;
constexpr double turn = 2 * std::numbers::pi;

// Along both axes; `sign` is -1 forward.
Plane transformed(Plane plane, kuviSize size, int sign) {
  // A stride of 1 walks along a row and one of the width along a column. For pixel 50 of a plane
  // 21 wide the place is 50 % 21 = 8 in its row and 50 / 21 = 2 in its column.
  for (const auto& [length, stride] : {std::pair{size.width, 1}, {size.height, size.width}}) {
    Plane sums(plane.size());
    for (int i = 0; i < std::ssize(plane); ++i)
      for (int k = 0, place = i / stride % length; k < length; ++k)
        sums[i] += plane[i + (k - place) * stride] *
                   std::polar(sign < 0 ? 1 : 1.0 / length, sign * turn * k * place / length);
    // The second axis must start from the finished sums of the first. Writing into the plane while
    // summing would mix old and new values.
    plane = sums;
  }
  return plane;
}

Plane smoothed(Plane u, kuviSize size, const Parameters& parameters, int iterations) {
  const int width = size.width, height = size.height;
  // The picture repeats beyond its edges, as the Fourier sum implies. Adding the size first keeps
  // the remainder from being negative: x = -1 becomes width - 1.
  const auto at = [&](int x, int y) { return u[(y + height) % height * width + (x + width) % width].real(); };
  for (int i = 0; i < iterations; ++i) {
    // Each step starts from the result of the one before, not from the source. The differences are
    // read from u, which stays as it is while next is filled.
    Plane next = u;
    for (int k = 0; k < width * height; ++k)
      for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
        next[k] += parameters.lambda / 2 * parameters.passed(u[k].real() - at(k % width + dx, k / width + dy));
    next = transformed(next, size, -1);
    for (int k = 0; k < width * height; ++k) {
      // This is what taking the differences to the four neighbours does to each frequency: 0 for
      // the mean and up to 8 where both axes alternate from pixel to pixel.
      const double gain = 4 - 2 * std::cos(turn * (k % width) / width) - 2 * std::cos(turn * (k / width) / height);
      // The divisor is 1 for the mean, which therefore stays. With lambda 1 and curvature 2 the
      // finest pattern is divided by 1 + 0.5 * 2 * 8 = 9.
      next[k] /= 1 + parameters.lambda / 2 * parameters.curvature() * gain;
    }
    u = transformed(next, size, 1);
  }
  return u;
}

void smooth(decltype(&kuviFilterILS_8u_C1R) run, const TestImage<uint8_t>& src, const TestImage<uint8_t>& dst,
            const Parameters& parameters, int iterations) {
  const kuviSize size{src.width, src.height};
  const int channels = src.channels;
  int32_t specBytes, initBytes, workBytes;
  ASSERT_EQ(kuviFilterILSGetBufferSize(parameters.type, size, kuvDataType8u, channels, &specBytes, &initBytes,
                                       &workBytes),
            kuvStatusOk);
  const GuardedBlock spec(specBytes), work(workBytes);
  // The init buffer is a temporary that is gone after this statement, so the run below would fail
  // if the spec still pointed into it.
  ASSERT_EQ(kuviFilterILSInit(parameters.type, size, kuvDataType8u, channels, parameters.lambda, parameters.epsilon,
                              parameters.p, parameters.sigma, spec.as<FilterILSSpec>(), GuardedBlock(initBytes).data()),
            kuvStatusOk);
  ASSERT_EQ(run(src.data(), src.step(), dst.data(), dst.step(), size, iterations, spec.as<FilterILSSpec>(),
                work.data()),
            kuvStatusOk);
}

void check(kuviSize size, int channels, const Parameters& parameters, int iterations) {
  SCOPED_TRACE(::testing::Message() << size.width << " x " << size.height << ", lambda " << parameters.lambda);
  // A step with a little noise on it.
  TestImage<uint8_t> src(size.width, size.height, channels, 3), dst(size.width, size.height, channels, 1, 2);
  // An eighth of a byte is at most 31, so with the step of 220 the sum stays within 251. The
  // fields are 9 elements by 5 rows, and with three channels an edge may fall inside a pixel.
  for (int y = 0; y < size.height; ++y)
    for (int k = 0; k < size.width * channels; ++k) src.set(k, y, src.get(k, y) / 8 + (k / 9 + y / 5) % 2 * 220);

  const auto run = channels == 1 ? kuviFilterILS_8u_C1R : kuviFilterILS_8u_C3R;
  const Tested tested(run);
  smooth(run, src, dst, parameters, iterations);

  std::vector<Plane> expected;
  for (int c = 0; c < channels; ++c) {
    Plane u;
    for (int k = 0; k < size.width * size.height; ++k)
      u.push_back(src.get(k % size.width * channels + c, k / size.width) / 255.0);
    expected.push_back(smoothed(u, size, parameters, iterations));
  }
  // Only values next to a half may be rounded the other way.
  ASSERT_TRUE(dst.holds([&](int k, int y) {
    const double value = std::clamp(255 * expected[k % channels][y * size.width + k / channels].real(), 0.0, 255.0);
    return std::abs(dst.get(k, y) - value) < 0.55 ? dst.get(k, y) : static_cast<uint8_t>(value + 0.5);
  }));
}

TEST(ILS, BothPenaltiesOnImagesOfEveryShape) {
  // With epsilon -0.1 and p = 4 the curvature is 4 * -0.1 = -0.4, and the divisor goes down to 1 -
  // 0.05 * 0.4 * 8 = 0.84, still above 0. The last entry has lambda 0 and changes nothing.
  const Parameters all[] = {{kuvILSPower, 1, 1e-4, 0.8, 0},
                            {kuvILSPower, 30, 1e-7, 0.2, 0},  // so steep that rounding errors could move the mean
                            {kuvILSPower, 0.5, 0, 2, 0},      // 0 to the power of 0
                            {kuvILSPower, 0.1, -0.1, 4, 0},   // whole powers of negative numbers
                            {kuvILSExponential, 30, 0, 0, 0.04},
                            {kuvILSExponential, 0, 0, 0, 1}};
  for (kuviSize size : {kuviSize{1, 1}, {1, 12}, {17, 1}, {2, 2}, {16, 16}, {21, 10}, {12, 53}})
    for (const Parameters& parameters : all) check(size, size.width % 3 ? 1 : 3, parameters, 3);
  // No iterations at all are allowed and give back the source.
  check({21, 10}, 3, all[0], 0);
}

TEST(ILS, WithNextToNoEpsilonThePictureStays) {
  const TestImage<uint8_t> src(20, 10);
  // For 0 the curvature is infinite, and the reference would subtract infinities from each other.
  // So the result is compared with the source itself.
  for (double epsilon : {0.0, 1e-50}) {
    const TestImage<uint8_t> dst(20, 10, 1, 1, 2);
    smooth(kuviFilterILS_8u_C1R, src, dst, {kuvILSPower, 1, epsilon, 0.8, 0}, 1);
    EXPECT_TRUE(dst.holds([&](int x, int y) { return src.get(x, y); }));
  }
}

TEST(ILS, SizesAndErrorsInTheirOrder) {
  constexpr kuviDataType u8 = kuvDataType8u;
  const kuviSize size{20, 3};
  int32_t dftSpec, dftInit, dftWork, specBytes, initBytes, workBytes;
  kuviDFTGetSize_R_32f(size, kuvFFTScaleInverse, kuvHintNone, &dftSpec, &dftInit, &dftWork);
  ASSERT_EQ(kuviFilterILSGetBufferSize(kuvILSPower, size, u8, 3, &specBytes, &initBytes, &workBytes), kuvStatusOk);
  // These calls get the same three variables, and the sizes compared below are still those of the
  // successful call: a failure must leave them alone.
  for (kuviSize huge : {kuviSize{10000, 10000}, {INT32_MAX, INT32_MAX}})
    EXPECT_EQ(kuviFilterILSGetBufferSize(kuvILSPower, huge, u8, 1, &specBytes, &initBytes, &workBytes),
              kuvStatusSizeTooLarge);
  EXPECT_EQ(specBytes, (dftSpec + 63) / 64 * 64 + 128 + 20 * 64);
  // The init needs room for the larger of the Fourier transform's init and work buffers, not for
  // both.
  EXPECT_EQ(initBytes, 6 * 3 * 128 + std::max(dftInit, dftWork));
  EXPECT_EQ(workBytes, 3 * 64 + 5 * 3 * 128 + 512 + dftWork);

  const GuardedBlock block(specBytes), init(initBytes), work(workBytes);
  FilterILSSpec* const spec = block.as<FilterILSSpec>();
  // Each row has further bad arguments behind the one it tests, and the size query and the init
  // must agree on the order. The last row is right but for the null pointer.
  const std::tuple<kuviILSType, kuviSize, kuviDataType, int, kuvStatus> cases[] = {
      {102, {0, 0}, 0, 2, kuvStatusBadArgument},
      {kuvILSPower, {1, 0}, 0, 2, kuvStatusBadSize},
      {kuvILSPower, size, kuvDataType16u, 2, kuvStatusBadDataType},
      {kuvILSPower, size, u8, 4, kuvStatusBadChannelCount},
      {kuvILSExponential, size, u8, 1, kuvStatusNullPointer}};
  for (const auto& [type, roi, dataType, channels, status] : cases) {
    EXPECT_EQ(kuviFilterILSGetBufferSize(type, roi, dataType, channels, &specBytes, &initBytes, nullptr), status);
    EXPECT_EQ(kuviFilterILSInit(type, roi, dataType, channels, 1, 1, 1, 0, spec, nullptr), status);
  }
  // A sigma of 0 came up in the last row above as well, where the null pointer was reported first.
  EXPECT_EQ(kuviFilterILSInit(kuvILSExponential, size, u8, 1, 1, 1, 1, 0, spec, init.data()), kuvStatusZeroScale);
  EXPECT_TRUE(block.untouched());

  ASSERT_EQ(kuviFilterILSInit(kuvILSPower, size, u8, 1, 1, 1, 1, 0, spec, init.data()), kuvStatusOk);
  const TestImage<uint8_t> image(20, 4, 3);
  for (auto run : {kuviFilterILS_8u_C1R, kuviFilterILS_8u_C3R}) {
    const Tested tested(run);
    EXPECT_EQ(run(image.data(), 0, image.data(), 0, {0, 0}, -1, spec, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(run(image.data(), 60, image.data(), 0, {0, 0}, -1, spec, work.data()), kuvStatusBadStep);
    EXPECT_EQ(run(image.data(), 60, image.data(), 60, {0, 3}, -1, spec, work.data()), kuvStatusBadSize);
    // The region is not the 20 x 3 of the spec either, but the negative number of iterations is
    // reported first. With one iteration the next call gets to the sizes.
    EXPECT_EQ(run(image.data(), 60, image.data(), 60, {20, 4}, -1, spec, work.data()), kuvStatusBadArgument);
    EXPECT_EQ(run(image.data(), 60, image.data(), 60, {20, 4}, 1, spec, work.data()), kuvStatusBadSize);
  }
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
