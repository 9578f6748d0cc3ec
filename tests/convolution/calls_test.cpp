// The convolution's choice of operands and methods, its way through the FFT, its buffer sizes and its errors.
#include "convolution/convolved.h"

namespace {

// Compares a convolution through the FFT with exact sums, within a tolerance that grows with the
// kernel's weight.
template <class T>
void expectFftIsClose(kuviSize imageSize, kuviSize kernelSize, int channels, ConvAlgType shape) {
  const Tested tested(exportFor<T>(channels));
  const TestImage<T> image(imageSize.width, imageSize.height, channels, 1, 1);
  const TestImage<T> kernel(kernelSize.width, kernelSize.height, channels, 3, 2);
  const double largest = std::is_integral_v<T> ? std::numeric_limits<T>::max() : 1563;
  double weight = 0;
  for (int y = 0; y < kernel.height; ++y)
    for (int k = 0; k < kernel.width * channels; ++k) weight += std::abs(kernel.get(k, y) / double(channels));
  // A third of the weight as divisor lets integer results reach up to about three times the
  // largest value, so saturation can occur as well. The 1 added keeps the divisor above zero.
  const int divisor = std::is_integral_v<T> ? static_cast<int>(weight / 3) + 1 : 1;
  // Integers get another half for their rounding. With uint8_t, weight 300 and divisor 101, the
  // first term is about 0.0007, so the tolerance is about 0.5007.
  const double tolerance = 0x1p-20 * weight * largest / divisor + (std::is_integral_v<T> ? 0.5 : 0);

  const auto dst = convolved(image, kernel, kuvConvFFT | shape, divisor);
  ASSERT_TRUE(dst->holds([&](int k, int y) -> T {
    double exact = ProductsAt(image, kernel, shape, k, y).sum() / divisor;
    // The results are saturated, so the exact quotient must be cut to the same range before the
    // two are compared.
    if (std::is_integral_v<T>) exact = std::clamp<double>(exact, std::numeric_limits<T>::lowest(), largest);
    // holds() compares with what this returns: a result that is close enough is returned as it is
    // and matches itself, and any other is held against the exact one.
    return std::abs(dst->get(k, y) - exact) <= tolerance ? dst->get(k, y) : saturatedTo<T>(exact);
  })) << "shape "
      << shape << ", kernel width " << kernel.width;
}

TEST(Convolve, ThroughTheFft) {
  const kuviSize sizes[][2] = {{{1, 1}, {1, 1}},   {{3, 1}, {2, 1}},  {{10, 10}, {4, 4}},
                               {{40, 33}, {3, 3}}, {{9, 50}, {1, 6}}, {{70, 20}, {13, 8}}};
  for (const auto& pair : sizes)
    for (int channels : {1, 3, 4})
      for (ConvAlgType shape : {kuvConvFull, kuvConvValid}) {
        expectFftIsClose<float>(pair[0], pair[1], channels, shape);
        expectFftIsClose<int16_t>(pair[0], pair[1], channels, shape);
        expectFftIsClose<uint8_t>(pair[0], pair[1], channels, shape);
      }
  // This kernel is taller than the image, which only the full shape allows; the valid shape needs
  // one operand to fit inside the other.
  expectFftIsClose<float>({90, 2}, {2, 9}, 1, kuvConvFull);
}

TEST(Convolve, TheWiderOperandIsTheImage) {
  const struct {
    kuviSize image, kernel;
    ConvAlgType algorithm;
  } rows[] = {{{5, 2}, {3, 20}, kuvConvFull}, {{12, 9}, {5, 4}, kuvConvValid}, {{5, 9}, {5, 4}, kuvConvValid}};
  // Each pair is convolved in both orders and must give the same elements. The rows cover an image
  // that is wider but lower than the kernel, one larger both ways, and one of equal width.
  for (const auto& row : rows) {
    SCOPED_TRACE("case " + std::to_string(&row - rows));
    const TestImage<float> image(row.image.width, row.image.height, 3),
        kernel(row.kernel.width, row.kernel.height, 3, 4, 2);
    const auto inOrder = convolved(image, kernel, row.algorithm);
    // The convolution has no use for the bits of the normalisation, nor for the highest.
    EXPECT_TRUE(
        convolved(kernel, image, row.algorithm | 0x1000300)->holds([&](int k, int y) { return inOrder->get(k, y); }));
  }
}

int bufferSize(kuviSize a, kuviSize b, kuviDataType type, int channels, ConvAlgType algorithm) {
  int32_t bytes = -1;
  EXPECT_EQ(kuviConvGetBufferSize(a, b, type, channels, algorithm, &bytes), kuvStatusOk);
  return bytes;
}

// Rounds up to a multiple of 64: 1 gives 64, 64 stays and 65 gives 128.
int up64(int n) { return (n + 63) / 64 * 64; }

TEST(Convolve, BufferSizes) {
  // Adds up the parts of a buffer for the FFT with a tile of 2^orderX by 2^orderY points. The
  // shift comes after the product: for orders 5 and 3 and three channels, 24 << 8 is 6144 bytes.
  const auto withTile = [](int orderX, int orderY, int channels) {
    int32_t spec = 0, init = 0, work = 0;
    kuviFFTGetSize_R_32f(orderX, orderY, kuvFFTScaleInverse, kuvHintNone, &spec, &init, &work);
    return up64(spec) + up64(init) + up64(work) + up64(8 * channels << (orderX + orderY)) + 64;
  };
  EXPECT_EQ(bufferSize({100, 100}, {5, 5}, kuvDataType32f, 4, kuvConvFull), 64);
  EXPECT_EQ(bufferSize({96, 9}, {5, 5}, kuvDataType16s, 3, kuvConvDirect), 1280);
  // 15 is the number of kernel elements, 5 * 3, and 26 the number of results in a row, 30 - 5 + 1.
  EXPECT_EQ(bufferSize({30, 9}, {5, 3}, kuvDataType8u, 1, kuvConvValid), 4 * (4 * 15 + 26) + 64);
  // A full result 28 + 4 - 1 = 31 wide takes a tile of order 5. One pixel more makes it 32, and
  // the next line expects order 4.
  EXPECT_EQ(bufferSize({28, 4}, {4, 4}, kuvDataType8u, 3, kuvConvFFT), withTile(5, 3, 3));
  EXPECT_EQ(bufferSize({29, 4}, {4, 4}, kuvDataType8u, 3, kuvConvFFT), withTile(4, 3, 3));
  EXPECT_EQ(bufferSize({8, 11}, {3, 3}, kuvDataType32f, 1, kuvConvFFT | kuvConvValid), withTile(3, 4, 1));
  EXPECT_EQ(bufferSize({900, 900}, {64, 65}, kuvDataType16s, 4, kuvConvValid), withTile(8, 8, 4));

  int32_t spec = 0, work = 0;
  // The filter is asked about the 13 by 11 results of the valid shape: 27 - 15 + 1 and 25 - 15 +
  // 1. In the sums below, 960 is 15 * 15 floats, 900 bytes, rounded up to 64, and 60 is one row of
  // 15 floats.
  kuviFilterBorderGetSize({15, 15}, {13, 11}, kuvDataType32f, kuvDataType32f, 1, &spec, &work);
  EXPECT_EQ(bufferSize({27, 25}, {15, 15}, kuvDataType32f, 1, kuvConvValid | kuvConvDirect),
            spec + work + 960 + 60 + 64);
  // Without kuvConvDirect, 64 bytes for each of the 11 result rows take the place of the 960.
  EXPECT_EQ(bufferSize({27, 25}, {15, 15}, kuvDataType32f, 1, kuvConvValid), spec + work + 64 * 11 + 60 + 64);
}

// The buffer's size tells whether the FFT was chosen.
TEST(Convolve, TakesTheFftFromItsThresholdsOn) {
  // `kernel` and `results` are the smallest numbers with which the FFT is taken. Both must be
  // reached: one less of either has to lead to another method.
  const struct {
    kuviDataType type;
    ConvAlgType shape;
    int kernel, results;
  } rows[] = {{kuvDataType32f, kuvConvFull, 121, 2961}, {kuvDataType16s, kuvConvFull, 121, 4425},
              {kuvDataType8u, kuvConvFull, 121, 4897},  {kuvDataType32f, kuvConvValid, 225, 144},
              {kuvDataType16s, kuvConvValid, 400, 144}, {kuvDataType8u, kuvConvValid, 361, 121}};
  for (const auto& row : rows) {
    SCOPED_TRACE("case " + std::to_string(&row - rows));
    const auto takesFft = [&](int kernel, int results) {
      // Works back from the wanted number of results to the image's width. A full result of 2961
      // with a kernel of 121 needs 2841, a valid one of 144 with a kernel of 225 needs 368.
      const kuviSize image{row.shape == kuvConvFull ? results - kernel + 1 : results + kernel - 1, 1};
      // The second query asks for the FFT outright, so equal sizes mean that the first chose it
      // too. This relies on the other methods needing a different size for these rows.
      return bufferSize(image, {kernel, 1}, row.type, 1, row.shape) ==
             bufferSize(image, {kernel, 1}, row.type, 1, row.shape | kuvConvFFT);
    };
    EXPECT_TRUE(takesFft(row.kernel, row.results));
    EXPECT_FALSE(takesFft(row.kernel - 1, row.results));
    EXPECT_FALSE(takesFft(row.kernel, row.results - 1));
  }
}

TEST(Convolve, ErrorsOfTheQueryInTheirOrder) {
  // Shows whether the query wrote its output. A bad size, algorithm or channel count leaves the
  // 77, while the errors found later set the size to 0. kuvConvSame passes the first look at the
  // algorithm and is refused only after the channel count.
  constexpr int untouched = 77;
  const struct {
    kuviSize a, b;
    kuviDataType type;
    int channels, algorithm;
    kuvStatus status;
    int written;
  } rows[] = {{{4, 4}, {0, 1}, 5, 2, 3, kuvStatusBadSize, untouched},
              {{9, 4}, {4, 9}, 5, 2, 3, kuvStatusBadAlgorithm, untouched},
              {{9, 4}, {4, 9}, 5, 2, kuvConvSame, kuvStatusBadChannelCount, untouched},
              {{9, 4}, {4, 9}, 5, 1, kuvConvSame, kuvStatusBadAlgorithm, 0},
              {{9, 4}, {4, 9}, 5, 1, kuvConvValid, kuvStatusBadDataType, 0},
              {{9, 4}, {4, 9}, 1, 1, kuvConvValid, kuvStatusBadSize, 0},
              {{65536, 65536}, {9000, 9000}, 13, 4, kuvConvFull, kuvStatusSizeTooLarge, 0},
              {{1 << 30, 1}, {3, 1}, 1, 4, kuvConvFull, kuvStatusSizeTooLarge, 0},
              {{70000, 70000}, {65536, 65536}, 13, 1, kuvConvValid | kuvConvDirect, kuvStatusSizeTooLarge, 0},
              {{INT32_MAX, 1}, {INT32_MAX, 1}, 13, 1, kuvConvFull, kuvStatusBadOrder, 0}};
  for (const auto& row : rows) {
    SCOPED_TRACE("case " + std::to_string(&row - rows));
    int32_t bytes = untouched;
    EXPECT_EQ(kuviConvGetBufferSize(row.a, row.b, row.type, row.channels, row.algorithm, &bytes), row.status);
    EXPECT_EQ(bytes, row.written);
  }
  // A null output is reported even before an empty size.
  EXPECT_EQ(kuviConvGetBufferSize({0, 0}, {1, 1}, 1, 1, 0, nullptr), kuvStatusNullPointer);
}

TEST(Convolve, ErrorsOfARunInTheirOrder) {
  const TestImage<int16_t> a(9, 4), b(4, 9), dst(12, 12);
  const GuardedBlock buffer(64);
  // Fixes the first operand and the destination. The calls below mend one argument after another,
  // so each expected status is the next check in line.
  const auto run = [&](const int16_t* second, kuviSize size, int step, uint8_t* memory, int divisor, int algorithm) {
    return kuviConv_16s_C1R(a.data(), a.step(), sizeOf(a), second, b.step(), size, dst.data(), step, divisor, algorithm,
                            memory);
  };
  EXPECT_EQ(run(nullptr, {0, 9}, 0, nullptr, 0, 3), kuvStatusNullPointer);
  EXPECT_EQ(run(b.data(), {0, 9}, 0, nullptr, 0, 3), kuvStatusBadSize);
  EXPECT_EQ(run(b.data(), {4, 9}, 0, nullptr, 0, 3), kuvStatusBadStep);
  // 24 bytes are just enough for a full row of 9 + 4 - 1 = 12 elements of int16_t.
  EXPECT_EQ(run(b.data(), {4, 9}, 24, nullptr, 0, 3), kuvStatusNullPointer);
  EXPECT_EQ(run(b.data(), {4, 9}, 24, buffer.data(), 0, 3), kuvStatusZeroDivisor);
  EXPECT_EQ(run(b.data(), {4, 9}, 24, buffer.data(), 1, 3 | kuvConvValid), kuvStatusBadAlgorithm);
  EXPECT_EQ(run(b.data(), {4, 9}, 24, buffer.data(), 1, kuvConvSame), kuvStatusBadAlgorithm);
  // Neither of 9 by 4 and 4 by 9 fits inside the other, so there is no valid result.
  EXPECT_EQ(run(b.data(), {4, 9}, 24, buffer.data(), 1, kuvConvValid), kuvStatusBadSize);
  EXPECT_EQ(run(b.data(), {1 << 30, 1}, 24, buffer.data(), 1, kuvConvFull), kuvStatusSizeTooLarge);
  // A valid row has 9 - 2 + 1 = 8 elements, 16 bytes, so a step of 15 is one short.
  EXPECT_EQ(convolve(a, TestImage<int16_t>(2, 2), dst.data(), 15, 1, kuvConvValid), kuvStatusBadStep);
  // None of the refused calls may have written to the destination or to the buffer.
  EXPECT_TRUE(dst.unchanged());
  EXPECT_TRUE(buffer.untouched());
}

}  // namespace
