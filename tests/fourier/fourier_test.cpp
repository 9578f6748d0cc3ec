// Fourier transforms of images against sums in doubles; their sizes and errors.
#include "fourier/fourier_runs.h"

namespace {

Plane fourierSums(const Plane& source, Way way, FFTNormFlag flag) {
  const bool divided = flag == (way == forward ? kuvFFTScaleForward : kuvFFTScaleInverse);
  return separableSums(source, [&](int length) {
    const double scale = flag == kuvFFTScaleBoth ? 1 / std::sqrt(length) : divided ? 1.0 / length : 1;
    const Plane roots(length, 1,
                      [&](int k, int) { return std::polar(scale, (way == forward ? -2 : 2) * pi * k / length); });
    return [roots](int k, int n) { return roots(k * n % roots.width, 0); };
  });
}

Plane packed(const Plane& spectrum) {
  const auto part = [](Number value, int index) { return index % 2 == 1 || index == 0 ? value.real() : value.imag(); };
  return {spectrum.width, spectrum.height, [&](int x, int y) {
    const int u = (x + 1) / 2;
    const bool realColumn = u == 0 || 2 * u == spectrum.width;
    return realColumn ? part(spectrum(u, (y + 1) / 2), y) : part(spectrum(u, y), x);
  }};
}

double toleranceOf(kuviSize size) {
  for (int side : {size.width, size.height}) {
    for (int d = 2; d <= 47; ++d)
      while (side % d == 0) side /= d;
    if (side > 1) return 5e-7;
  }
  return 3e-7;
}

void checkComplex(kuviSize size, FFTNormFlag flag) {
  SCOPED_TRACE(::testing::Message() << "complex " << size.width << " x " << size.height << ", flag " << flag);
  const Fourier fourier(complexPixels, size, flag);
  const TestImage<float> src(size.width, size.height, 2, 3);
  for (Way way : {forward, inverse}) {
    SCOPED_TRACE(fourier.name(way));
    TestImage<float> dst(size.width, size.height, 2, 5, 2), both(size.width, size.height, 2, 1, 1, Guard::first);
    ASSERT_EQ(fourier.run(way, src, dst), kuvStatusOk);
    ASSERT_LT(relativeError(complexPlane(dst), fourierSums(complexPlane(src), way, flag)), toleranceOf(size));
    ASSERT_TRUE(keepsAllBut(dst, 2));
    ASSERT_EQ(fourier.run(way, both, both), kuvStatusOk);
    ASSERT_TRUE(equalValues(both, dst));
  }
  EXPECT_TRUE(src.unchanged());
}

void checkReal(const Pixels& pixels, kuviSize size, FFTNormFlag flag) {
  SCOPED_TRACE(::testing::Message() << pixels.written << " of " << pixels.floats << " channels, " << size.width << " x "
                                    << size.height << ", flag " << flag);
  const Fourier fourier(pixels, size, flag);
  const auto image = [&](int padding, int seed) {
    return TestImage<float>(size.width, size.height, pixels.floats, padding, seed);
  };
  TestImage<float> src = image(3, 1), spectrum = image(5, 2), back = image(0, 3), both = image(1, 1);
  const double gain = flag == kuvFFTScaleNone ? 1.0 * size.width * size.height : 1;

  for (Way way : {forward, inverse}) {
    SCOPED_TRACE(fourier.name(way));
    const TestImage<float>&from = way == forward ? src : spectrum, &to = way == forward ? spectrum : back;
    ASSERT_EQ(fourier.run(way, from, to), kuvStatusOk);
    ASSERT_EQ(fourier.run(way, both, both), kuvStatusOk);
    ASSERT_TRUE(from.unchanged());
    ASSERT_TRUE(keepsAllBut(to, pixels.written));
    ASSERT_TRUE(keepsAllBut(both, pixels.written));
    spectrum.remember();
    for (int c = 0; c < pixels.written; ++c) {
      const Plane source = channelOf(src, c);
      const Plane want = way == forward
                             ? packed(fourierSums(source, forward, flag))
                             : Plane(size.width, size.height, [&](int x, int y) { return source(x, y) * gain; });
      ASSERT_LT(relativeError(channelOf(to, c), want), toleranceOf(size) * (way == forward ? 1 : 1.5));
      ASSERT_EQ(channelOf(both, c).values, channelOf(to, c).values);
    }
  }
}

FFTNormFlag someFlag(int n) { return 1 << n % 4; }

// Five lines: four in the lanes of a register, and one alone.
TEST(Fourier, LengthsOfEveryRadixAndMethod) {
  std::vector<int> lengths = {96, 106, 121, 128, 134, 159, 169, 192, 212, 256, 289, 338, 400, 424, 512, 596, 604, 720};
  for (int length = 1; length <= 72; ++length) lengths.push_back(length);
  for (int length : lengths) {
    for (kuviSize size : {kuviSize{length, 5}, kuviSize{11, length}}) {
      checkComplex(size, someFlag(length + size.height / 2));
      checkReal(c1, size, someFlag(length / 2 + size.width));
    }
  }
}

TEST(Fourier, ShapesAndLayouts) {
  const kuviSize sizes[] = {{1, 1},   {2, 1}, {1, 2}, {2, 2},   {64, 1},  {1, 64},  {4, 8},  {32, 32},
                            {64, 16}, {1, 7}, {3, 3}, {53, 12}, {18, 67}, {45, 30}, {40, 20}};
  int turn = 0;
  for (kuviSize size : sizes) {
    checkComplex(size, someFlag(turn++));
    for (const Pixels* pixels : {&c1, &c3, &c4, &ac4}) checkReal(*pixels, size, someFlag(turn++));
  }
}

// Their rows are too long for four of them to fit into the buffer.
TEST(Fourier, WideImages) {
  checkComplex({2048, 4}, kuvFFTScaleBoth);
  checkComplex({630, 4}, kuvFFTScaleForward);
  checkReal(c3, {1155, 2}, kuvFFTScaleInverse);
  checkReal(c1, {1009, 4}, kuvFFTScaleNone);
}

// Padded to whole pages, the columns of these images go in sweeps, which leaves no trace.
TEST(Fourier, LargeImages) {
  const struct {
    int floats, height;
  } shapes[] = {{262, 864}, {256, 1024}, {262, 1200}, {5400, 144}};
  for (auto [floats, height] : shapes) {
    for (const Pixels* pixels : {&complexPixels, &c1, &c3, &c4, &ac4}) {
      SCOPED_TRACE(::testing::Message() << pixels->written << " of " << pixels->floats << " channels, " << height);
      const kuviSize size{floats / pixels->floats, height};
      const Fourier fourier(*pixels, size, kuvFFTScaleBoth);
      const int page = 4096, padding = page - size.width * pixels->floats * 4 % page;
      const auto image = [&](int bytesBetweenRows, int seed) {
        return TestImage<float>(size.width, size.height, pixels->floats, bytesBetweenRows, seed);
      };
      const TestImage<float> small = image(0, 1), smallResult = image(0, 2), large = image(padding, 1);
      for (Way way : {forward, inverse}) {
        SCOPED_TRACE(fourier.name(way));
        const TestImage<float> result = image(padding, 2), both = image(padding, 1);
        ASSERT_EQ(fourier.run(way, small, smallResult), kuvStatusOk);
        ASSERT_EQ(fourier.run(way, large, result), kuvStatusOk);
        ASSERT_EQ(fourier.run(way, both, both), kuvStatusOk);
        ASSERT_TRUE(equalValues(result, smallResult));
        ASSERT_TRUE(keepsAllBut(result, pixels->written));
        ASSERT_TRUE(keepsAllBut(both, pixels->written));
        for (int c = 0; c < pixels->written; ++c) ASSERT_EQ(channelOf(both, c).values, channelOf(result, c).values);
      }
      EXPECT_TRUE(large.unchanged());
    }
  }
}

// The spectrum of a few impulses is a few waves.
TEST(Fourier, LongLines) {
  for (int length : {1 << 14, 1 << 18, 1 << 19, 3 << 17, 65537 * 2}) {
    SCOPED_TRACE(length);
    const int impulses[] = {1, 4099, length / 3, length - 7};
    const Plane waves(length, 1, [&](int k, int) {
      Number sum;
      for (int64_t n : impulses) sum += std::polar(1.0, -2 * pi * static_cast<double>(n * k % length) / length);
      return sum;
    });
    for (const Pixels* pixels : {&complexPixels, &c1}) {
      const auto planeOf = [&](const TestImage<float>& image) {
        return pixels == &c1 ? channelOf(image, 0) : complexPlane(image);
      };
      const Fourier fourier(*pixels, {length, 1}, kuvFFTScaleInverse);
      SCOPED_TRACE(fourier.name(forward));
      TestImage<float> src(length, 1, pixels->floats), dst(length, 1, pixels->floats);
      for (int k = 0; k < length * pixels->floats; ++k) src.set(k, 0, 0);
      for (int n : impulses) src.set(n * pixels->floats, 0, 1);
      ASSERT_EQ(fourier.run(forward, src, dst), kuvStatusOk);
      EXPECT_LT(relativeError(planeOf(dst), pixels == &c1 ? packed(waves) : waves), toleranceOf({length, 1}));
      ASSERT_EQ(fourier.run(inverse, dst, dst), kuvStatusOk);
      EXPECT_LT(relativeError(planeOf(dst), planeOf(src)), 1.5 * toleranceOf({length, 1}));
    }
  }
}

TEST(Fourier, NanStaysInItsChannel) {
  for (const Pixels* pixels : {&c3, &c4, &ac4}) {
    TestImage<float> image(20, 9, pixels->floats);
    const int spoiled = pixels->floats - 1;
    image.set(3 * pixels->floats + spoiled, 2, NAN);
    const Fourier fourier(*pixels, {20, 9}, kuvFFTScaleBoth);
    SCOPED_TRACE(fourier.name(forward));
    for (Way way : {forward, inverse}) ASSERT_EQ(fourier.run(way, image, image), kuvStatusOk);
    for (int c = 0; c < spoiled; ++c)
      for (Number value : channelOf(image, c).values) ASSERT_TRUE(std::isfinite(value.real()));
  }
}

// The blocks are guarded: tables or strips that outgrow them fail here.
TEST(Fourier, EveryLengthFitsItsBlocks) {
  std::vector<int> lengths = {41 * 41, 2 * 47 * 47, 4 * 47 * 149, 2 * 11 * 13 * 13};
  for (int length = 73; length < 2400; length += length < 300 ? 1 : 29) lengths.push_back(length);
  for (int length : lengths) {
    SCOPED_TRACE(length);
    const Fourier square(complexPixels, {length, length}, kuvFFTScaleNone);  // one plan, with no other to lend it room
    for (const Pixels* pixels : {&complexPixels, &c4}) {
      const TestImage<float> row(length, 1, pixels->floats);
      ASSERT_EQ(Fourier(*pixels, {length, 1}, kuvFFTScaleNone).run(forward, row, row), kuvStatusOk);
    }
  }
}

TEST(Fourier, Sizes) {
  const auto fft = [](auto query, int orderX, int orderY) {
    BlockSizes s;
    EXPECT_EQ(query(orderX, orderY, kuvFFTScaleNone, kuvHintNone, &s.spec, &s.init, &s.buffer), kuvStatusOk);
    return s;
  };
  const auto dft = [](auto query, int width, int height) {
    BlockSizes s;
    EXPECT_EQ(query({width, height}, kuvFFTScaleNone, kuvHintNone, &s.spec, &s.init, &s.buffer), kuvStatusOk);
    return s;
  };
  EXPECT_EQ(fft(kuviFFTGetSize_C_32fc, 3, 3), (BlockSizes{448, 0, 576}));
  EXPECT_EQ(fft(kuviFFTGetSize_C_32fc, 11, 11), (BlockSizes{9 * 2048 + 384 + 192, 2048 + 192, 72 * 2048 + 128}));
  EXPECT_EQ(fft(kuviFFTGetSize_C_32fc, 18, 0), (BlockSizes{1442176 + 448, 262272 + 64, 131136 + 64}));
  EXPECT_EQ(fft(kuviFFTGetSize_C_32fc, 19, 0), (BlockSizes{2364288 + 448, 524416 + 64, 262208 + 64}));
  EXPECT_EQ(fft(kuviFFTGetSize_C_32fc, 20, 0), (BlockSizes{4232576 + 448, 1048704 + 64, 131136 + 64}));
  EXPECT_EQ(fft(kuviFFTGetSize_C_32fc, 28, 0).buffer, 131136 + 64);
  EXPECT_EQ(fft(kuviFFTGetSize_R_32f, 7, 5), (BlockSizes{1472 + 384 + 256 + 192, 0, 16 * 128 + 576 + 64}));
  EXPECT_EQ(fft(kuviFFTGetSize_R_32f, 19, 0), (BlockSizes{1460608 + 704, 524416 + 64, (16 << 19) + 131136 + 64}));
  EXPECT_EQ(dft(kuviDFTGetSize_C_32fc, 16, 3), (BlockSizes{2 * 832 + 128, 0, 192 + 64}));
  // One table of roots; stages of 5, 5 and 5 over 25 leaves of 16; a chirp in 128 values.
  EXPECT_EQ(dft(kuviDFTGetSize_C_32fc, 17, 17), (BlockSizes{832 + 320 + 128, 192 + 128, 64 * 17 + 256 + 64}));
  EXPECT_EQ(dft(kuviDFTGetSize_C_32fc, 2000, 1), (BlockSizes{832 + 19840 + 128 + 960, 16000 + 128, 16128 + 128}));
  EXPECT_EQ(dft(kuviDFTGetSize_C_32fc, 53, 1),
            (BlockSizes{832 + 448 + 1024 + 2368 + 960, 448 + 128 + 2240 + 128, 3392 + 128}));
  EXPECT_EQ(dft(kuviDFTGetSize_R_32f, 20, 1), (BlockSizes{832 + 128 + 2 * 832 + 128, 192 + 128, 320 + 64}));
}

TEST(Fourier, ErrorsOfQueriesAndInit) {
  const GuardedBlock block(1 << 16);
  int32_t out = -1;
  const struct {
    int x, y, flag;
    kuvStatus fftQuery, fftInit;
  } orders[] = {
      {31, 0, 0, kuvStatusBadOrder, kuvStatusBadOrder}, {-1, 0, 8, kuvStatusBadOrder, kuvStatusBadOrder},
      {0, 31, 3, kuvStatusBadFlag, kuvStatusBadOrder},  {30, 0, 3, kuvStatusBadFlag, kuvStatusBadFlag},
      {30, 0, 8, kuvStatusBadOrder, kuvStatusBadOrder}, {0, 30, 8, kuvStatusBadOrder, kuvStatusBadOrder},
      {0, 26, 8, kuvStatusBadOrder, kuvStatusBadOrder}, {2, INT32_MIN, 1, kuvStatusBadOrder, kuvStatusBadOrder}};
  for (const auto& c : orders) {
    SCOPED_TRACE(::testing::Message() << c.x << ", " << c.y << ", " << c.flag);
    for (auto query : {kuviFFTGetSize_C_32fc, kuviFFTGetSize_R_32f}) {
      const Tested tested(query);
      EXPECT_EQ(query(c.x, c.y, c.flag, 0, &out, &out, &out), c.fftQuery);
      EXPECT_EQ(query(c.x, c.y, c.flag, 0, &out, nullptr, &out), kuvStatusNullPointer);
    }
    for (auto init : {kuviFFTInit_C_32fc, kuviFFTInit_R_32f}) {
      const Tested tested(init);
      EXPECT_EQ(init(c.x, c.y, c.flag, 0, block.as<FFT2DSpec>(), block.data()), c.fftInit);
    }
  }
  EXPECT_EQ(kuviFFTInit_C_32fc(31, 0, 8, 0, nullptr, nullptr), kuvStatusBadOrder);
  EXPECT_EQ(kuviFFTInit_C_32fc(29, 0, 3, 0, nullptr, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviFFTInit_R_32f(11, 29, 8, 0, block.as<FFT2DSpec>(), nullptr), kuvStatusNullPointer);

  const struct {
    kuviSize size;
    int flag;
    kuvStatus status;
  } sides[] = {{{0, 1}, 3, kuvStatusBadSize},       {{1, -1}, 3, kuvStatusBadSize},
               {{1 << 30, 1}, 0, kuvStatusBadFlag}, {{1 << 30, 1}, 8, kuvStatusBadOrder},
               {{3 << 26, 1}, 8, kuvStatusBadSize}, {{53 * 59 * 21467, 1}, 8, kuvStatusBadSize},
               {{1, 1 << 26}, 8, kuvStatusBadSize}};
  for (const auto& c : sides) {
    for (auto query : {kuviDFTGetSize_C_32fc, kuviDFTGetSize_R_32f}) {
      const Tested tested(query);
      EXPECT_EQ(query(c.size, c.flag, 0, &out, &out, &out), c.status);
      EXPECT_EQ(query(c.size, c.flag, 0, nullptr, &out, &out), kuvStatusNullPointer);
    }
    for (auto init : {kuviDFTInit_C_32fc, kuviDFTInit_R_32f}) {
      const Tested tested(init);
      EXPECT_EQ(init(c.size, c.flag, 0, block.as<DFT2DSpec>(), block.data()), c.status);
      EXPECT_EQ(init(c.size, c.flag, 0, nullptr, block.data()), kuvStatusNullPointer);
    }
  }
  EXPECT_EQ(out, -1);
}

TEST(Fourier, ErrorsOfRuns) {
  const Fourier fourier(c1, {6, 4}, kuvFFTScaleNone);
  const TestImage<float> image(6, 4);
  auto* const spec = fourier.blocks.spec.as<DFT2DSpec>();
  uint8_t* const buffer = fourier.blocks.buffer.data();
  float* const p = image.data();
  EXPECT_EQ(kuviDFTFwd_RToPack_32f_C1R(p, 0, p, 0, nullptr, buffer), kuvStatusNullPointer);
  EXPECT_EQ(kuviDFTFwd_CToC_32fc_C1IR(nullptr, 0, spec, buffer), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviFFTInv_PackToR_32f_C3IR(nullptr, 0, reinterpret_cast<FFT2DSpec*>(spec), buffer), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviDFTFwd_RToPack_32f_C1R(nullptr, 0, p, 24, spec, buffer), kuvStatusNullPointer);
  EXPECT_EQ(kuviDFTFwd_RToPack_32f_C1R(p, 0, nullptr, 24, spec, buffer), kuvStatusNullPointer);
  EXPECT_EQ(kuviDFTInv_PackToR_32f_C1R(p, 0, p, 24, spec, nullptr), kuvStatusBadStep);
  EXPECT_EQ(kuviDFTInv_PackToR_32f_C1R(p, 24, p, -24, spec, nullptr), kuvStatusBadStep);
  EXPECT_EQ(kuviDFTInv_PackToR_32f_C1IR(p, 24, spec, nullptr), kuvStatusNullPointer);

  // An Init that fails leaves nothing that a run would trust.
  EXPECT_EQ(kuviDFTInit_R_32f({6, 17}, kuvFFTScaleNone, 0, spec, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviDFTFwd_RToPack_32f_C1IR(p, 24, spec, buffer), kuvStatusSpecMismatch);
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
