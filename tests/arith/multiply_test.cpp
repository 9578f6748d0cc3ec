// Products.
#include "arith/combine.h"
#include "support/rounded.h"

// Checks scaled products, products as fractions of the type's largest value, and products with
// constants in double. The first two use the sweeps of arith/combine.h with different exact
// functions; the third has its own signature and rounding modes, so checkByDouble sweeps it
// against byDouble. The remaining tests aim at halves of 2^16, at alpha in place and at which
// fault is reported first.
TEST(Multiply, Products) {
  // Double holds the product of two floats exactly, as 24 bits times 24 bits fit in 53.
  const auto product = [](double first, double second) { return first * second; };
  CHECK_COMBINE(Mul, product)
}

// Random products are hardly ever halves of 2^16.
TEST(Multiply, HalvesOfTheUpperWord) {
  const TestImage<uint16_t> src(100, 3), dst(100, 3);
  // 0x8000 * 3 / 2^16 is exactly 1.5, while 0x7FFF and 0x8001 give about 1.49998 and 1.50005, on
  // either side of the half.
  for (uint16_t value : {0x8000, 0x7FFF, 0x8001}) {
    ASSERT_EQ(kuviMulC_16u_C1RSfs(src.data(), src.step(), value, dst.data(), dst.step(), {100, 3}, 16), 0);
    // The factor 1.0 makes this a product of doubles; as ints, 0x8001 * 65535 would overflow.
    EXPECT_TRUE(dst.holds([&](int x, int y) { return scaled<uint16_t>(1.0 * value * src.get(x, y), 16); })) << value;
  }
}

// In place, alpha takes no part in a product.
TEST(Multiply, AlphaInPlace) {
  // The quiet bit of this NaN is clear. Arithmetic would normally set it and give 0x7FE00001, so
  // unchanged bits show that alpha was left alone.
  const uint32_t signalling = 0x7FA00001;
  const float value[3] = {2, 3, 4};
  float pixel[4] = {1, 1, 1};
  std::memcpy(pixel + 3, &signalling, 4);
  ASSERT_EQ(kuviMulC_32f_AC4IR(value, pixel, 16, {1, 1}), 0);
  EXPECT_EQ(pixel[2], 4);
  EXPECT_EQ(std::memcmp(pixel + 3, &signalling, 4), 0);
}

TEST(Multiply, Fractions) {
#define LAYOUT(T, LAYOUT, C, W)                                                                         \
  checkImages(C, W, fraction, kuviMulScale_##T##_##LAYOUT##R, kuviMulScale_##T##_##LAYOUT##IR);         \
  checkConstant(C, W, fraction, kuviMulCScale_##T##_##LAYOUT##R, kuviMulCScale_##T##_##LAYOUT##IR);
#define LAYOUTS(T) LAYOUT(T, C1, 1, 1) LAYOUT(T, C3, 3, 3) LAYOUT(T, C4, 4, 4) LAYOUT(T, AC4, 4, 3)
  // `fraction` holds this by reference, so it must be set before the layouts that need it run: 255
  // for bytes, 65535 for 16 bits. With 255, 200 * 100 gives floor(78.43) = 78.
  double largest = 255;
  const auto fraction = [&](double a, double b) { return std::floor(a * b / largest); };
  LAYOUTS(8u)
  largest = 65535;
  LAYOUTS(16u)
#undef LAYOUTS
#undef LAYOUT

  // Every pair of bytes; and 16-bit pairs on both sides of each whole result.
  TestImage<uint8_t> rows(256, 256);
  for (int y = 0; y < 256; ++y)
    for (int x = 0; x < 256; ++x) rows.set(x, y, static_cast<uint8_t>(x));
  // Row y is multiplied by the constant y in a call of its own, so 256 calls cover all 65536
  // pairs.
  for (int y = 0; y < 256; ++y)
    ASSERT_EQ(kuviMulCScale_8u_C1IR(static_cast<uint8_t>(y), rows.at(0, y), rows.step(), {256, 1}), 0);
  EXPECT_TRUE(rows.holds([](int x, int y) { return static_cast<uint8_t>(x * y / 255); }));
  // The constants are unsigned because 65535 * 65535 = 4294836225 fits 32 bits without a sign but
  // not an int.
  for (const uint32_t value : {3u, 257u, 32768u, 65521u, 65534u, 65535u}) {
    TestImage<uint16_t> all(65536, 1);
    for (int x = 0; x < 65536; ++x) all.set(x, 0, static_cast<uint16_t>(x));
    ASSERT_EQ(kuviMulCScale_16u_C1IR(static_cast<uint16_t>(value), all.data(), all.step(), {65536, 1}), 0);
    EXPECT_TRUE(all.holds([&](int x, int) { return static_cast<uint16_t>(x * value / 65535); })) << value;
  }
}

namespace {

template <class T>
T byDouble(T x, double value, int mode) {
  // The product is narrowed to float before it is rounded: 1 * 2.5000001 becomes 2.5 and then 2 to
  // nearest even, where the double itself would give 3.
  const float product = static_cast<float>(x * value);
  if constexpr (std::is_same_v<T, float>) return product;
  // NaN arises from the NaN constant and from 0 * infinity. Infinite products of other elements
  // end at the limits of T below, ahead of the cast.
  if (std::isnan(product)) return 0;
  using Limits = std::numeric_limits<T>;
  const float v = std::max<float>(Limits::min(), std::min<float>(Limits::max(), product));
  return static_cast<T>(rounded(v, mode));
}

template <class T>
void checkByDouble(int channels,
                   kuvStatus (*call)(const T*, int32_t, const double*, T*, int32_t, kuviSize, int32_t, kuviRoundMode),
                   kuvStatus (*inPlace)(T*, int32_t, const double*, kuviSize, int32_t, kuviRoundMode)) {
  const Tested tested(call);
  constexpr double infinity = std::numeric_limits<double>::infinity();
  // 2.5000001 becomes a half on its way through single precision.
  const double values[][4] = {
      {0.5, -0.5, 1, 2.5000001}, {1.5, infinity, 0.3333, -infinity}, {std::nan(""), 1e-300, 1e300, 0}};
  for (const auto& value : values)
    for (int mode : {0, 1, 2, 7})
      for (int width : testWidths) {
        TestImage<double> constants(1, 1, channels);
        // One and three channels take only the leading constants of a row, so 2.5000001, the
        // fourth, reaches images of four channels alone.
        for (int c = 0; c < channels; ++c) constants.set(c, 0, value[c]);
        const TestImage<T> src(width, 2, channels, 3);
        TestImage<T> dst(width, 2, channels, 5, 3), both(width, 2, channels, 3);
        const auto expected = [&](int k, int y) { return byDouble(src.old(k, y), value[k % channels], mode); };
        const auto roundMode = static_cast<kuviRoundMode>(mode);
        // The 5 here and the -1 in place have no part in `expected`, so the result must not depend
        // on that argument.
        ASSERT_EQ(call(src.data(), src.step(), constants.data(), dst.data(), dst.step(), {width, 2}, 5, roundMode), 0);
        ASSERT_TRUE(dst.holds(expected)) << "mode " << mode;
        ASSERT_EQ(inPlace(both.data(), both.step(), constants.data(), {width, 2}, -1, roundMode), 0);
        ASSERT_TRUE(both.holds(expected)) << "in place, mode " << mode;
      }
}

}  // namespace

// clang-format off
TEST(Multiply, ByDoubles) {
#define TYPE(T)                                                         \
  checkByDouble(1, kuviMulC64f_##T##_C1R, kuviMulC64f_##T##_C1IR);      \
  checkByDouble(3, kuviMulC64f_##T##_C3R, kuviMulC64f_##T##_C3IR);      \
  checkByDouble(4, kuviMulC64f_##T##_C4R, kuviMulC64f_##T##_C4IR);
  TYPE(8u) TYPE(16u) TYPE(16s) TYPE(32f)
#undef TYPE
}  // clang-format on

TEST(Multiply, OrderOfChecks) {
  uint8_t b[3] = {}, d[3] = {};
  uint16_t w[3] = {};
  const double value = 1;
  // No call here is expected to succeed. The order of checks varies by export: with a step and a
  // width of 0, kuviMulScale_8u_AC4R reports the step but kuviMulC64f_8u_C1IR the size.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviMul_8u_C1RSfs(nullptr, 1, b, 1, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviMul_16u_C3IRSfs(nullptr, 1, w, 1, {0, 1}, 0), kuvStatusBadSize},
      {kuviMul_16u_C3IRSfs(nullptr, 1, w, 1, {1, 0}, 0), kuvStatusNullPointer},
      {kuviMulC_8u_C4IRSfs(nullptr, d, 1, {0, 1}, 0), kuvStatusNullPointer},
      {kuviMulScale_8u_C1R(nullptr, 0, b, 1, d, 1, {0, 1}), kuvStatusNullPointer},
      {kuviMulScale_8u_AC4R(b, 0, b, 1, d, 1, {0, 1}), kuvStatusBadStep},
      {kuviMulScale_8u_C3R(nullptr, 0, b, 1, d, 1, {1, 0}), kuvStatusBadSize},
      {kuviMulScale_8u_C3R(nullptr, 0, b, 1, d, 1, {1, 1}), kuvStatusNullPointer},
      {kuviMulCScale_8u_C3IR(nullptr, d, 0, {0, 1}), kuvStatusNullPointer},
      {kuviMulCScale_8u_C1IR(1, d, 0, {0, 1}), kuvStatusBadStep},
      {kuviMulC64f_8u_C1IR(d, 0, nullptr, {0, 1}, 0, kuvRoundToZero), kuvStatusNullPointer},
      {kuviMulC64f_8u_C1IR(d, 0, &value, {0, 1}, 0, kuvRoundToZero), kuvStatusBadSize},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
