// Gradients against the weighted sums of the extended source.
#include <cmath>

#include "support/data_type.h"
#include "support/regions.h"

namespace {

// Gy is `down` along the columns times `smooth` along the rows; Gx is its transpose times `gxSign`.
struct Weights {
  // The library is told the mask by this number, while the reference takes its extent from the
  // weights, so the two must agree: 33 with three weights, 55 with five.
  kuviMaskSize mask;
  std::vector<int> smooth, down;
  int gxSign;
  // Halving an odd length rounds down: 3 weights give 1 and 5 give 2.
  int radius() const { return static_cast<int>(smooth.size()) / 2; }
};
// With gxSign -1 the left columns count positive, so a picture that brightens to the right has a
// negative Gx; Scharr alone has it the other way round. Gy is the lower rows minus the upper ones
// in all four.
const Weights prewitt = {33, {1, 1, 1}, {-1, 0, 1}, -1}, scharr = {33, {3, 10, 3}, {-1, 0, 1}, 1},
              sobel3 = {33, {1, 2, 1}, {-1, 0, 1}, -1}, sobel5 = {55, {1, 4, 6, 4, 1}, {-1, -2, 0, 2, 1}, -1};

struct Gradient {
  double x = 0, y = 0;
};

// The floats of test images have few bits, so their sums are exact in any order.
template <class T>
Gradient gradientAt(const BorderedImage<T>& src, const Weights& w, int x, int y) {
  // Stays (0, 0) if no length compares greater than -1, as when all of them are NaN.
  Gradient best;
  // Lies below every real length, so the first channel is taken even where it is flat.
  double bestLength = -1;
  const int r = w.radius();
  for (int c = 0; c < src.memory.channels; ++c) {
    Gradient g;
    for (int i = 0; i <= 2 * r; ++i) {
      for (int j = 0; j <= 2 * r; ++j) {
        // i runs over rows and j over columns, so Gx weighs j by `down` and i by `smooth`, and Gy
        // the reverse. Positions beyond the region are resolved by the source's border.
        const double pixel = src.extended(x + j - r, y + i - r, c);
        g.x += w.gxSign * w.smooth[i] * w.down[j] * pixel;
        g.y += w.down[i] * w.smooth[j] * pixel;
      }
    }
    // Bytes are compared by exact squares. For wider types each square is rounded to float before
    // the addition, which can make channels tie that differ slightly, and the choice of channel
    // depends on such ties.
    const double length = sizeof(T) == 1 ? g.x * g.x + g.y * g.y : float(g.x * g.x) + float(g.y * g.y);
    // The strict comparison leaves a tie with the earlier channel.
    if (length > bestLength) best = g, bestLength = length;
  }
  return best;
}

// D is the type of the output. Integers are rounded to the nearest, floats are computed in float
// steps.
template <class D>
D magnitudeOf(Gradient g, kuviNormKind norm) {
  // This fits int16_t for bytes even with sobel5: a derivative reaches at most 16 * 3 * 255 =
  // 12240, and two of them 24480.
  if (norm == kuvNormL1) return static_cast<D>(std::abs(g.x) + std::abs(g.y));
  // The root is taken in double and halves go up. A float root could reach .5 by its own rounding
  // and end one too high.
  if (std::is_integral_v<D>) return static_cast<D>(std::floor(std::sqrt(g.x * g.x + g.y * g.y) + 0.5));
  // Rounds the squares just as gradientAt does when it compares channels.
  return static_cast<D>(std::sqrt(float(g.x * g.x) + float(g.y * g.y)));
}

// The outputs come in the order Gx, Gy, magnitude, angle, each followed by its step. Value is a
// plain number for one channel and a pointer to one number per channel for three.
template <class T, class D, class Value>
using Function = kuvStatus (*)(const T*, int32_t, D*, int32_t, D*, int32_t, D*, int32_t, float*, int32_t, kuviSize,
                               kuviMaskSize, kuviNormKind, kuviBorderType, Value, uint8_t*);

// `wanted` has a bit for each output.
template <class T, class D, class Value>
void checkCall(Function<T, D, Value> function, const Weights& w, const BorderedImage<T>& src, kuviNormKind norm,
               int wanted = 15) {
  const Tested tested(function);
  const auto [width, height] = src.size;
  SCOPED_TRACE(describe(src.size, src.type) + ", outputs " + std::to_string(wanted));
  TestImage<D> gx(width, height, 1, 4), gy(width, height), magnitude(width, height, 1, 8);
  TestImage<float> angle(width, height, 1, 4);
  int32_t bytes = 0;
  // The block below gets exactly the bytes this query answers, so the answer itself is under test
  // as well.
  ASSERT_EQ(kuviGradientVectorGetBufferSize(src.size, w.mask, typeOf<T>, src.memory.channels, &bytes), 0);
  const GuardedBlock buffer(bytes);
  Value value;
  // `if constexpr` is needed because the branch for the other kind of Value would not compile.
  if constexpr (std::is_pointer_v<Value>) value = src.value.data();
  else value = src.value[0];
  // Outputs that are not wanted become null pointers, but their steps are still passed.
  ASSERT_EQ(function(src.data(), src.step(), wanted & 1 ? gx.data() : nullptr, gx.step(),
                     wanted & 2 ? gy.data() : nullptr, gy.step(), wanted & 4 ? magnitude.data() : nullptr,
                     magnitude.step(), wanted & 8 ? angle.data() : nullptr, angle.step(), src.size, w.mask, norm,
                     src.type, value, buffer.data()),
            0);

  std::vector<Gradient> gradients;
  for (int i = 0; i < width * height; ++i) gradients.push_back(gradientAt(src, w, i % width, i / width));
  // The table was filled row by row, so (x, y) is found at y * width + x.
  const auto at = [&](int x, int y) { return gradients[y * src.size.width + x]; };
  // An output that was not asked for must keep its initial contents.
  ASSERT_TRUE(wanted & 1 ? gx.holds([&](int x, int y) { return D(at(x, y).x); }) : gx.unchanged());
  ASSERT_TRUE(wanted & 2 ? gy.holds([&](int x, int y) { return D(at(x, y).y); }) : gy.unchanged());
  ASSERT_TRUE(wanted & 4 ? magnitude.holds([&](int x, int y) { return magnitudeOf<D>(at(x, y), norm); })
                         : magnitude.unchanged());
  // The angle alone has a tolerance. Within it the lambda hands back the value found, which then
  // equals itself; outside it hands back the exact one, and the comparison fails. The tolerance is
  // relative, so an exact angle of 0 admits nothing but 0.
  ASSERT_TRUE(!(wanted & 8) ? angle.unchanged() : angle.holds([&](int x, int y) {
    const float exact = static_cast<float>(std::atan2(at(x, y).y, at(x, y).x));
    return std::abs(angle.get(x, y) - exact) <= 5e-7 * std::abs(exact) ? angle.get(x, y) : exact;
  }));
}

// Every border with every size would take long: the two lists turn against each other, as do norms and outputs.
template <class T, class D, class Value>
void checkOperator(Function<T, D, Value> function, const Weights& w) {
  // The kind of border value tells the two forms apart, so no separate parameter for the channels
  // is needed.
  constexpr int channels = std::is_pointer_v<Value> ? 3 : 1;
  const Margins reach = marginsOf({2 * w.radius() + 1, 2 * w.radius() + 1});
  // Being static, it runs on through the four operators of one form, which share this
  // instantiation. Each operator therefore meets other pairs of border and size than the one
  // before, and a changed order of calls changes the pairs.
  static int turn = 0;
  for (kuviBorderType border : borderTypes()) {
    const kuviSize size = regionSizes[++turn % std::size(regionSizes)];
    // Every third turn uses L1. Every fifth one takes its outputs from the low four bits of the
    // turn: 5 asks for Gx and magnitude, 10 for Gy and angle, 20 for the magnitude alone.
    checkCall(function, w, BorderedImage<T>(size, channels, reach, border, 4, turn), turn % 3 ? kuvNormL2 : kuvNormL1,
              turn % 5 ? 15 : turn % 16);
  }
  // One long strip, just as high as the mask: 4200 values a row for one channel, 4500 for three.
  checkCall(function, w,
            BorderedImage<T>({channels == 3 ? 1500 : 4200, 2 * w.radius() + 1}, channels, reach, kuvBorderMirror),
            kuvNormL2);
}

// The Sobel function appears twice because one function serves both masks; the weights carry the
// mask that is passed.
#define CHECK_OPERATORS(FORM) \
  checkOperator(kuviGradientVectorPrewitt_##FORM, prewitt); \
  checkOperator(kuviGradientVectorScharr_##FORM, scharr); \
  checkOperator(kuviGradientVectorSobel_##FORM, sobel3); \
  checkOperator(kuviGradientVectorSobel_##FORM, sobel5)

TEST(Gradient, OfOneChannel) {
  CHECK_OPERATORS(8u16s_C1R);
  CHECK_OPERATORS(16u32f_C1R);
  CHECK_OPERATORS(16s32f_C1R);
  CHECK_OPERATORS(32f_C1R);
}

TEST(Gradient, OfTheStrongestChannel) {
  CHECK_OPERATORS(8u16s_C3C1R);
  CHECK_OPERATORS(16u32f_C3C1R);
  CHECK_OPERATORS(16s32f_C3C1R);
  CHECK_OPERATORS(32f_C3C1R);
}

TEST(Gradient, EqualChannelsKeepTheFirst) {
  // The number of leading channels that are constant, so the first of the equal ones is once
  // channel 0 and once channel 1.
  for (int flat : {0, 1}) {
    BorderedImage<uint8_t> src({40, 5}, 3, {}, kuvBorderReplicate);
    paint(src.memory, [&](int k, int y) {
      const int value = testValue<uint8_t>(k / 3 + 100 * y);
      // A channel of 255 - value has the negated gradient of its neighbour: the same length but
      // opposite signs, so the sign shows which one was chosen.
      return k % 3 < flat ? 9 : k % 3 == flat ? value : 255 - value;
    });
    checkCall(kuviGradientVectorSobel_8u16s_C3C1R, sobel5, src, kuvNormL1);
  }
  // (196605, 0) and (196605, 1) are equally long as floats.
  BorderedImage<uint16_t> src({1, 1}, 3, {1, 1, 1, 1}, kuvBorderInMem);
  // Elements 0 and 1 are the left pixel in channels 0 and 1, giving both Gx = 3 * 65535 = 196605.
  // Element 4 of the bottom row is the middle pixel in channel 1 and adds 1 to that channel's Gy.
  paint(src.memory, [](int k, int y) { return k < 2 ? 65535 : k == 4 && y == 2; });
  // Makes sure that the reference itself sees the tie and keeps channel 0, before the library is
  // compared with it.
  ASSERT_EQ(gradientAt(src, prewitt, 0, 0).y, 0);
  checkCall(kuviGradientVectorPrewitt_16u32f_C3C1R, prewitt, src, kuvNormL2);
}

TEST(Gradient, NaNsReachOnlyWhatWeighsThem) {
  const float none[3] = {};
  uint8_t buffer[256];
  // The NaN's element in the middle row, and Gx afterwards: the channels fall by 1, 2 and 3 a pixel.
  for (const auto& [element, expected] : {std::pair{3, 24.f}, {0, NAN}, {1, 24.f}, {2, 16.f}}) {
    TestImage<float> src(3, 3, 3);
    // Gx is 4 * 2 = 8 for the first channel, 16 for the second and 24 for the third. Element 3 is
    // the centre, which has no weight. A NaN in the first channel stays, as nothing compares
    // greater; in the second it is passed over; in the third it leaves 16.
    paint(src, [](int k, int) { return -(k / 3) * (k % 3 + 1); });
    src.set(element, 1, NAN);
    float gx = 0;
    // The source starts at the centre pixel, since this border reads the neighbours from memory.
    ASSERT_EQ(kuviGradientVectorSobel_32f_C3C1R(src.at(1, 1), src.step(), &gx, 4, nullptr, 0, nullptr, 0, nullptr, 0,
                                                {1, 1}, 33, 0, kuvBorderInMem, none, buffer),
              0);
    // NaN equals nothing, itself included, so it needs its own test.
    EXPECT_TRUE(gx == expected || (std::isnan(gx) && std::isnan(expected))) << element << ": " << gx;
  }
}

TEST(Gradient, FlatFloatsHaveNoDirection) {
  for (int i = 1; i < 50; ++i) {
    TestImage<float> src(5, 1), gx(5, 1), angle(5, 1);
    // Multiples of 0.1f fill the mantissa, so weighted sums may round. Any residue left in Gx or
    // Gy would give a flat image some arbitrary angle.
    paint(src, [&](int, int) { return 0.1f * i; });
    uint8_t buffer[256];
    ASSERT_EQ(kuviGradientVectorSobel_32f_C1R(src.data(), 20, gx.data(), 20, nullptr, 0, nullptr, 0, angle.data(), 20,
                                              {5, 1}, 55, 0, kuvBorderReplicate, 0, buffer),
              0);
    ASSERT_TRUE(gx.holds([](int, int) { return 0.f; }));
    ASSERT_TRUE(angle.holds([](int, int) { return 0.f; }));
  }
}

// The root of 1635^2 + 1545^2 is 2249.49994, and 2249.5 as a float.
TEST(Gradient, IntegerMagnitudeIsTheNearest) {
  // Gx is 3 * 5 + 10 * 159 + 3 * 10 = 1635. Gy is 10 * 153 + 3 * 10 - 3 * 5 = 1545.
  const uint8_t src[3][3] = {{0, 0, 5}, {0, 0, 159}, {0, 153, 10}};
  int16_t gx, gy, magnitude;
  uint8_t buffer[64];
  ASSERT_EQ(kuviGradientVectorScharr_8u16s_C1R(&src[1][1], 3, &gx, 2, &gy, 2, &magnitude, 2, nullptr, 0, {1, 1}, 33,
                                               kuvNormL2, kuvBorderInMem, 0, buffer),
            0);
  EXPECT_EQ(gx, 1635);
  EXPECT_EQ(gy, 1545);
  EXPECT_EQ(magnitude, 2249);
}

// The magnitude is then taken from that image, too.
TEST(Gradient, OneImageForBothDerivativesEndsWithGy) {
  // Generic, because the two forms differ in the type of the border value.
  const auto check = [](auto function, int channels, auto borderValue) {
    const Tested tested(function);
    const BorderedImage<uint8_t> src({33, 4}, channels, {}, kuvBorderReplicate);
    TestImage<int16_t> both(33, 4), magnitude(33, 4);
    uint8_t buffer[512];
    ASSERT_EQ(function(src.data(), src.step(), both.data(), both.step(), both.data(), both.step(), magnitude.data(),
                       magnitude.step(), nullptr, 0, src.size, 33, kuvNormL1, src.type, borderValue, buffer),
              0);
    const auto gy = [&](int x, int y) { return int16_t(gradientAt(src, prewitt, x, y).y); };
    EXPECT_TRUE(both.holds(gy));
    // L1 adds the absolute values of both derivatives, and both are read from the image that holds
    // Gy by then.
    EXPECT_TRUE(magnitude.holds([&](int x, int y) { return int16_t(2 * std::abs(gy(x, y))); }));
  };
  const uint8_t black[3] = {};
  check(kuviGradientVectorPrewitt_8u16s_C1R, 1, black[0]);
  check(kuviGradientVectorPrewitt_8u16s_C3C1R, 3, black);
}

template <class T, class D>
void checkSobelMagnitude(kuvStatus (*function)(const T*, int32_t, D*, int32_t, kuviSize, kuviMaskSize, kuviNormKind,
                                               kuviBorderType, T, uint8_t*)) {
  const Tested tested(function);
  for (const Weights& w : {sobel3, sobel5}) {
    for (kuviNormKind norm : {kuvNormL1, kuvNormL2}) {
      // The left margin is read from memory and the other sides take the constant. Margins of 2
      // suffice for sobel5, the wider mask.
      const BorderedImage<T> src({21, 9}, 1, {2, 2, 2, 2}, kuvBorderConstant | kuvBorderInMemLeft, 4);
      TestImage<D> dst(21, 9, 1, 4);
      int32_t bytes = 0;
      ASSERT_EQ(kuviFilterSobelGetBufferSize(src.size, w.mask, norm, typeOf<T>, typeOf<D>, 1, &bytes), 0);
      const GuardedBlock buffer(bytes);
      ASSERT_EQ(function(src.data(), src.step(), dst.data(), dst.step(), src.size, w.mask, norm, src.type, src.value[0],
                         buffer.data()),
                0);
      // The expected values come from the same reference as those of the gradient functions, so
      // both families must agree.
      EXPECT_TRUE(dst.holds([&](int x, int y) { return magnitudeOf<D>(gradientAt(src, w, x, y), norm); }));
    }
  }
}

TEST(FilterSobel, IsTheMagnitude) {
  checkSobelMagnitude(kuviFilterSobel_8u16s_C1R);
  checkSobelMagnitude(kuviFilterSobel_16u32f_C1R);
  checkSobelMagnitude(kuviFilterSobel_16s32f_C1R);
  checkSobelMagnitude(kuviFilterSobel_32f_C1R);
}

TEST(Gradient, BufferSizes) {
  // The answer is the size, or the error.
  const auto query = [](kuviSize size, kuviMaskSize mask, kuviDataType type, int channels) {
    int32_t bytes = 0;
    const kuvStatus status = kuviGradientVectorGetBufferSize(size, mask, type, channels, &bytes);
    // A success has status 0 and leaves the size; a failure leaves bytes at 0 and so yields the
    // status.
    return status + bytes;
  };
  EXPECT_EQ(query({20, 10}, 33, kuvDataType32f, 1), 424);
  EXPECT_EQ(query({3, 20}, 33, kuvDataType8u, 3), 342);
  EXPECT_EQ(query({6, 100}, 55, kuvDataType16u, 1), 2128);
  EXPECT_EQ(query({8, 100}, 55, kuvDataType16s, 1), 104 * 6 * 2 + 64);
  // Two rows of 2^28 floats are already 2^31 bytes, one more than int32_t can hold.
  EXPECT_EQ(query({1 << 28, 9}, 33, kuvDataType32f, 1), kuvStatusSizeTooLarge);
  // From here each call has two faults and must name the earlier check: pointer before size, size
  // before mask, mask before type, type before channels.
  EXPECT_EQ(kuviGradientVectorGetBufferSize({0, 1}, 33, kuvDataType8u, 1, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(query({0, 1}, 34, kuvDataType8u, 1), kuvStatusBadSize);
  EXPECT_EQ(query({1, 1}, 34, kuvDataType64f, 1), kuvStatusBadMaskSize);
  EXPECT_EQ(query({1, 1}, 33, kuvDataType64f, 4), kuvStatusBadDataType);
  EXPECT_EQ(query({1, 1}, 33, kuvDataType8u, 4), kuvStatusBadChannelCount);

  const auto sobel = [](kuviMaskSize mask, kuviNormKind norm, kuviDataType from, kuviDataType to, int channels) {
    // The size and the pointer are bad in all these calls. The order differs from the query above:
    // mask, norm, types and channels come before the pointer.
    return kuviFilterSobelGetBufferSize({0, 0}, mask, norm, from, to, channels, nullptr);
  };
  EXPECT_EQ(sobel(34, 3, kuvDataType8u, kuvDataType32f, 3), kuvStatusBadMaskSize);
  EXPECT_EQ(sobel(55, 3, kuvDataType8u, kuvDataType32f, 3), kuvStatusBadArgument);
  EXPECT_EQ(sobel(55, 2, kuvDataType8u, kuvDataType32f, 3), kuvStatusBadDataType);
  EXPECT_EQ(sobel(55, 2, kuvDataType16s, kuvDataType16s, 3), kuvStatusBadDataType);
  EXPECT_EQ(sobel(55, 2, kuvDataType8u, kuvDataType16s, 3), kuvStatusBadChannelCount);
  EXPECT_EQ(sobel(55, 2, kuvDataType8u, kuvDataType16s, 1), kuvStatusNullPointer);
}

// Every argument begins bad; each line mends one and names the next error.
TEST(Gradient, ChecksInOrder) {
  const int16_t pixels[3] = {}, *src = nullptr, *value = nullptr;
  uint8_t memory[128], *buffer = nullptr;
  TestImage<float> out(1, 1);
  int32_t srcStep = 0, step[4] = {0, -4, 0, 0}, width = 0, mask = 55, norm = 3, border = 0x101;
  // Captures by reference, so an assignment before the comma is seen by the call after it.
  const auto call = [&] {
    return kuviGradientVectorScharr_16s32f_C3C1R(src, srcStep, out.data(), step[0], out.data(), step[1], out.data(),
                                                 step[2], out.data(), step[3], {width, 1}, mask, norm, border, value,
                                                 buffer);
  };
  EXPECT_EQ(call(), kuvStatusBadBorder);
  EXPECT_EQ((border = 0x70, call()), kuvStatusBadBorder);
  EXPECT_EQ((border = kuvBorderMirror, call()), kuvStatusNullPointer);
  EXPECT_EQ((src = pixels, call()), kuvStatusBadStep);
  EXPECT_EQ((srcStep = 7, call()), kuvStatusStepNotAligned);
  // Three int16_t make a pixel of 6 bytes. The null pointer named now is the buffer.
  EXPECT_EQ((srcStep = 6, call()), kuvStatusNullPointer);
  buffer = memory;
  for (int i = 0; i < 4; ++i) {
    if (i == 3) {
      // The norm is checked after the step of the magnitude and before that of the angle.
      EXPECT_EQ(call(), kuvStatusBadArgument);
      norm = kuvNormL1;
    }
    EXPECT_EQ(call(), kuvStatusBadStep);
    EXPECT_EQ((step[i] = 2, call()), kuvStatusStepNotAligned);
    step[i] = 4;
  }
  EXPECT_EQ(call(), kuvStatusBadSize);
  EXPECT_EQ((width = 1, call()), kuvStatusNullPointer);
  EXPECT_EQ((value = pixels, call()), kuvStatusBadMaskSize);
  // Must stand before the last call, which succeeds and writes.
  EXPECT_TRUE(out.unchanged());
  EXPECT_EQ((mask = 33, call()), kuvStatusOk);
}

TEST(FilterSobel, ChecksInOrder) {
  float pixel = 0, result, *dst = nullptr;
  uint8_t buffer[128];
  int32_t srcStep = -3, width = 0, mask = 34, norm = 3, border = kuvBorderMirror;
  const auto call = [&] {
    return kuviFilterSobel_32f_C1R(&pixel, srcStep, dst, 4, {width, 1}, mask, norm, border, 0, buffer);
  };
  EXPECT_EQ(call(), kuvStatusNullPointer);
  EXPECT_EQ((dst = &result, call()), kuvStatusBadSize);
  EXPECT_EQ((width = 1, call()), kuvStatusStepNotAligned);
  EXPECT_EQ((srcStep = -4, call()), kuvStatusBadMaskSize);
  EXPECT_EQ((mask = 55, call()), kuvStatusBadArgument);
  EXPECT_EQ((norm = kuvNormL2, call()), kuvStatusBadBorder);
  // -4 passed the alignment check above; its sign is looked at only after the border. The gradient
  // functions check in another order.
  EXPECT_EQ((border = kuvBorderReplicate, call()), kuvStatusBadStep);
  EXPECT_EQ((srcStep = 4, call()), kuvStatusOk);
}

}  // namespace
