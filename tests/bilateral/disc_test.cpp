// kuviFilterBilateralBorder with its size query and Init.
#include "bilateral/mean.h"

namespace {

// Each test template deduces T, Step and Roi from the function it is given, so one template serves
// the 32-bit functions and the _L ones.
template <class T, class Step, class Roi>
using Filter = kuvStatus(const T*, Step, T*, Step, Roi, kuviBorderType, const T*, const uint8_t*, uint8_t*);

// A specification and a buffer of exactly the sizes asked for, from the 32-bit functions or from the _L ones.
template <class Word = int32_t>
struct Prepared {
  // Doubles as the index, 0 or 1, into the pairs of functions below.
  static constexpr bool wide = sizeof(Word) == 8;
  struct Sizes {
    Word spec = 0, buffer = 0;
  } sizes;
  // Must stay declared after sizes: members are initialised in order of declaration, and both
  // blocks take their lengths from it.
  GuardedBlock spec, buffer;

  // Init gets kuvNormL1 whatever f.norm says, and the variances narrowed to float.
  Prepared(kuviSize roi, kuviDataType type, int channels, const Formula& f)
      : sizes(query(roi, type, channels, f.radius)), spec(sizes.spec), buffer(sizes.buffer) {
    const auto init = std::get<wide>(std::pair(&kuviFilterBilateralBorderInit, &kuviFilterBilateralBorderInit_L));
    EXPECT_EQ(init(gauss, {roi.width, roi.height}, f.radius, type, channels, kuvNormL1, float(f.rangeVariance),
                   float(f.spatialVariance), spec.data()),
              0);
  }
  // The first byte of the specification is the distance to its header, which takes 32 bytes, or 40
  // in the _L form, and the tables follow. With a first byte of 5, narrow tables begin at byte 37.
  // The pointer is writable, which lets testOrders replace the weights.
  float* tables() const { return reinterpret_cast<float*>(spec.data() + *spec.data() + (wide ? 40 : 32)); }

  // A failed ASSERT leaves just this method, so the caller goes on to examine dst all the same.
  template <class T, class Roi>
  void apply(Filter<T, Word, Roi>* run, const BorderedImage<T>& src, TestImage<T>& dst) const {
    ASSERT_EQ(run(src.data(), src.step(), dst.data(), dst.step(), {dst.width, dst.height}, src.type, src.value.data(),
                  spec.data(), buffer.data()),
              0);
  }

  static Sizes query(kuviSize roi, kuviDataType type, int channels, int radius) {
    const auto ask =
        std::get<wide>(std::pair(&kuviFilterBilateralBorderGetBufferSize, &kuviFilterBilateralBorderGetBufferSize_L));
    Sizes s;
    EXPECT_EQ(ask(gauss, {roi.width, roi.height}, radius, type, channels, kuvNormL1, &s.spec, &s.buffer), 0);
    return s;
  }
};

template <class T, class Word, class Roi>
void testMeans(Filter<T, Word, Roi>* run, int channels) {
  const Tested tested(run);
  eachShape({1, 2, 3, 5}, [&](kuviSize roi, int radius, kuviBorderType border) {
    // The L1 distance adds up the channels, so the variance grows with them: 5000 for one channel
    // of bytes, 15000 for three. The final true limits the mean to the disc.
    const Formula formula = {radius, usualRangeVariance<T> * channels, 3.5, kuvNormL1, true};
    const Prepared<Word> prepared(roi, typeOf<T>, channels, formula);
    const auto src = borderedImage<T>(roi, channels, radius, border);
    TestImage<T> dst(roi.width, roi.height, channels, 1, 2);
    prepared.apply(run, src, dst);
    ASSERT_TRUE(holdsMeans(dst, src, formula)) << channels << " channels";
    if ((border & kuvBorderInMem) == kuvBorderInMem) {
      ASSERT_TRUE(prepared.buffer.untouched());
    }
  });
}

TEST(BilateralBorder, Means) {
  testMeans(kuviFilterBilateralBorder_8u_C1R, 1);
  testMeans(kuviFilterBilateralBorder_8u_C3R, 3);
  testMeans(kuviFilterBilateralBorder_8u_C1R_L, 1);
  testMeans(kuviFilterBilateralBorder_8u_C3R_L, 3);
  testMeans(kuviFilterBilateralBorder_32f_C1R, 1);
  testMeans(kuviFilterBilateralBorder_32f_C3R, 3);
}

// --- The orders of additions. g(dx, dy) is a neighbour's range weight and n(dx, dy) its value; with values that are
// all 1, a sum of values is the sum of weights.

template <class G, class N>
float sumInOrder(bool bytes, int channels, int radius, bool ofValues, const float* s, G g, N n) {
  // For radii 1 and 2 the centre enters as its bare value, with a weight of 1 that comes from no
  // table. From radius 3 on it is weighted like its neighbours.
  const float c = n(0, 0);
  if (radius >= 3) {
    float sum = 0;
    // s holds one weight for each offset inside the disc, row by row, so it advances just when the
    // test passes.
    for (int dy = -radius; dy <= radius; ++dy)
      for (int dx = -radius; dx <= radius; ++dx)
        if (dx * dx + dy * dy <= radius * radius) sum += n(dx, dy) * (g(dx, dy) * *s++);
    return sum;
  }
  // One-channel floats multiply the spatial weight onto the sum of a ring, not onto each term,
  // which rounds differently. That is why term leaves it out for them.
  const bool byRings = !bytes && channels == 1;
  const auto term = [&](int dx, int dy, float spatial) { return n(dx, dy) * (g(dx, dy) * (byRings ? 1 : spatial)); };
  // Radius 2 stores its spatial weights for the squared distances 4, 2 and 1, so the nearest
  // neighbours use s[2]. At radius 1 the range table of bytes already contains the spatial weight,
  // and applying it here would count it twice.
  const float s1 = radius == 2 ? s[2] : bytes ? 1 : s[0];
  const float U = term(0, -1, s1), L = term(-1, 0, s1), R = term(1, 0, s1), D = term(0, 1, s1);
  const float cross = bytes && channels == 3 && ofValues ? U + L + c + R + D : c + U + L + R + D;
  if (radius == 1) return byRings ? c + (U + L + R + D) * s1 : cross;

  const float ring4 = term(0, -2, s[0]) + term(-2, 0, s[0]) + term(2, 0, s[0]) + term(0, 2, s[0]);
  const float UL = term(-1, -1, s[1]), UR = term(1, -1, s[1]), DL = term(-1, 1, s[1]), DR = term(1, 1, s[1]);
  // Both add the same corners, but ring2 sums them apart from ring4 while running adds them to it
  // one at a time, so the last bits can differ.
  const float ring2 = UL + UR + DL + DR, running = ring4 + UL + UR + DL + DR;
  if (byRings) return (c + (s[0] * ring4 + s[1] * ring2)) + s1 * (U + L + R + D);
  if (bytes && channels == 3) return cross + (ofValues ? ring2 + ring4 : running);
  // One-channel bytes and three-channel floats end here, with the centre added after the eight
  // outer terms.
  return running + c + U + L + R + D;
}

// Floats get range weights of exactly 1. Bytes get tables of tenths, with which many means are ties but for the last
// bit.
template <class T, class Word, class Roi>
void testOrders(Filter<T, Word, Roi>* run, int C) {
  const Tested tested(run);
  constexpr bool bytes = sizeof(T) == 1;
  const kuviSize roi = {130, bytes ? 90 : 3};
  for (int radius = 1; radius <= 3; ++radius) {
    const Prepared<Word> prepared(roi, typeOf<T>, C, {radius, 1e30, 2});
    // The spatial weights follow the range table of bytes, or the single factor that floats have
    // in its place.
    float *const table = prepared.tables(), *const spatial = table + (bytes ? 256 * C : 1);
    if (bytes) {
      // A difference of 0 gets 0.1 and not 1, so the result also tells whether the centre took its
      // weight from the table.
      for (int d = 0; d < 256 * C; ++d) table[d] = (1 + d % 7) / 10.0f;
      // That is one weight at radius 1, three at radius 2 and one for each of the 29 offsets at
      // radius 3.
      for (int k = 0; k < (radius == 3 ? 29 : 2 * radius - 1); ++k) spatial[k] = 1 + k % 3;
    }
    auto src = borderedImage<T>(roi, C, radius, kuvBorderMirror);
    // Thirds have no exact binary form, so sums round and a changed order can show.
    if (!bytes) change(src.memory, [](T v) { return T(v / 3); });
    TestImage<T> dst(roi.width, roi.height, C);
    prepared.apply(run, src, dst);
    EXPECT_TRUE(dst.holds([&](int k, int y) {
      const int x = k / C;
      const auto g = [&](int dx, int dy) {
        int d = 0;
        // The sum is at most 255 per channel, 765 for three, which stays inside the 768 entries.
        for (int c = 0; c < C; ++c) d += std::abs(int(src.extended(x + dx, y + dy, c)) - int(src.extended(x, y, c)));
        return bytes ? table[d] : 1;
      };
      const auto n = [&](int dx, int dy) -> float { return src.extended(x + dx, y + dy, k % C); };
      const float weights = sumInOrder(bytes, C, radius, false, spatial, g, [](int, int) { return 1.0f; });
      const float values = sumInOrder(bytes, C, radius, true, spatial, g, n);
      // Multiplying by the reciprocal rounds twice and can differ from the division in the last
      // bit.
      const float mean = C == 1 ? values / weights : values * (1 / weights);
      // Bytes round halves up: 12.5 becomes 13.
      return static_cast<T>(bytes ? mean + 0.5f : mean);
    })) << C
        << " channels, radius " << radius;
  }
}

TEST(BilateralBorder, OrdersOfAdditions) {
  testOrders(kuviFilterBilateralBorder_8u_C1R_L, 1);
  testOrders(kuviFilterBilateralBorder_8u_C3R, 3);
  testOrders(kuviFilterBilateralBorder_32f_C1R, 1);
  testOrders(kuviFilterBilateralBorder_32f_C3R, 3);
}

// --- The specification.

TEST(BilateralBorder, Tables) {
  const auto expectWeight = [](float have, float exponent) { EXPECT_FLOAT_EQ(have, std::exp(exponent)) << exponent; };
  // Variances of 8 and 1/8 make the exponents -d^2 / 16 and -4 s^2.
  const Prepared<int64_t> two({9, 9}, kuvDataType8u, 3, {2, 8, 0.125});
  // Entry 19 has the exponent -22.56 and stays above 1e-10. Entry 20 would have -25, about
  // 1.4e-11, and is 0 like those after it.
  for (int d = 0; d <= 19; ++d) expectWeight(two.tables()[d], -d * d / 16.0f);
  EXPECT_EQ(std::count(two.tables(), two.tables() + 768, 0), 768 - 20);
  for (int k = 0; k < 3; ++k) expectWeight(two.tables()[768 + k], -4.0f * (4 >> k));

  // Times e^-4, entry 18 is below 1e-10.
  const Prepared one({9, 9}, kuvDataType8u, 1, {1, 8, 0.125});
  // At radius 1 the range weights are already multiplied by the spatial one, which also stands
  // alone at entry 256. The cut applies to the product: entry 17 has the exponent -22.06, entry 18
  // has -24.25.
  for (int d = 0; d < 256; ++d) EXPECT_EQ(one.tables()[d], d < 18 ? two.tables()[d] * one.tables()[256] : 0) << d;
  // e^-24.5 is above the limit of exponents, but below 1e-10.
  EXPECT_EQ(Prepared({9, 9}, kuvDataType8u, 1, {2, 1, 1}).tables()[7], 0);

  const Prepared three({9, 9}, kuvDataType32f, 1, {3, 8, 0.125});
  // Floats keep the factor of the squared difference, -1 / (2 * 8), instead of a table.
  EXPECT_EQ(three.tables()[0], -1 / 16.0f);
  // Squared distances in the disc, row by row from the top to the centre. The rest mirrors them,
  // so k = 20 reads entry 8.
  const int squares[] = {9, 8, 5, 4, 5, 8, 5, 2, 1, 2, 5, 9, 4, 1, 0};
  for (int k = 0; k < 29; ++k) {
    const int square = squares[std::min(k, 28 - k)];
    // A square of 5 gives e^-20, about 2e-9, and is kept. A square of 8 gives e^-32, below 1e-10,
    // so 0 is expected, written as the exponential of minus infinity.
    expectWeight(three.tables()[1 + k], square < 8 ? -4.0f * square : -INFINITY);
  }
}

TEST(BilateralBorder, HeadersAtEveryAlignment) {
  for (int offset = 0; offset < 8; ++offset) {
    alignas(8) uint8_t block[80];
    const uint32_t narrow[] = {0x4B61738D, 100, 2, 13, 3, 2, 0x3F800000, 0x40000000};
    ASSERT_EQ(kuviFilterBilateralBorderInit(gauss, {1, 1}, 2, 13, 3, 2, 1, 2, block + offset), 0);
    // An aligned address gets 8 and not 0, because this byte itself needs room ahead of the
    // header.
    EXPECT_EQ(block[offset], 8 - offset);
    EXPECT_EQ(std::memcmp(block + 8, narrow, sizeof narrow), 0);
    // Zero words after the channels and the norm bring the header to the 40 bytes that tables()
    // skips.
    const uint32_t wide[] = {0x4B61738D, 100, 2, 13, 3, 0, 2, 0, 0x3F800000, 0x40000000};
    ASSERT_EQ(kuviFilterBilateralBorderInit_L(gauss, {1, 1}, 2, 13, 3, 2, 1, 2, block + offset), 0);
    EXPECT_EQ(std::memcmp(block + 8, wide, sizeof wide), 0);
  }
}

TEST(BilateralBorder, MovedSpecBackwardStepsAndNoValue) {
  const Formula formula = {3, 5000, 4, kuvNormL1, true};
  const Prepared prepared({20, 9}, kuvDataType8u, 3, formula);
  const GuardedBlock moved(prepared.spec.size + 2);
  // The distance in the first byte is relative, so it survives the copy. Nothing in the
  // specification may depend on its old address.
  std::memcpy(moved.data(), prepared.spec.data(), prepared.spec.size);
  auto src = borderedImage<uint8_t>({20, 9}, 3, 3, kuvBorderConstant);
  src.value = {};
  TestImage<uint8_t> dst(20, 9, 3);
  // Row 8 is the last of nine, and the negated steps walk both images upwards. The disc and a
  // constant border look the same upside down, so dst still holds the means of src.
  ASSERT_EQ(kuviFilterBilateralBorder_8u_C3R(src.memory.at(0, 8), -src.step(), dst.at(0, 8), -dst.step(), src.size,
                                             src.type, nullptr, moved.data(), prepared.buffer.data()),
            0);
  EXPECT_TRUE(holdsMeans(dst, src, formula));
}

// --- Odd numbers.

TEST(BilateralBorder, WeightsOfFloats) {
  for (int radius = 1; radius <= 3; ++radius) {
    // A pixel of zeros sees just the border value around it, so a result above 0 shows that
    // neighbours had weight. The result starts at 1 to tell a written 0 from none.
    const auto amid = [&](std::array<float, 3> neighbours, double rangeVariance, double spatialVariance) {
      const Prepared prepared({1, 1}, kuvDataType32f, 3, {radius, rangeVariance, spatialVariance});
      std::array<float, 3> zeros{}, result{1, 1, 1};
      EXPECT_EQ(kuviFilterBilateralBorder_32f_C3R(zeros.data(), 0, result.data(), 0, {1, 1}, kuvBorderConstant,
                                                  neighbours.data(), prepared.spec.data(), prepared.buffer.data()),
                0);
      return result;
    };
    // The differences add up to 4.99, an exponent of -24.9; in the next line they reach 5.
    EXPECT_GT(amid({2, 2, 0.99f}, 0.5, 9)[0], 0);
    EXPECT_EQ(amid({2, 2, 1}, 0.5, 9)[0], 0) << "an exponent of -25 no longer counts";
    for (float odd : {NAN, INFINITY}) {
      // The odd neighbour gets weight 0, which leaves the outer channels alone, but 0 times NaN or
      // infinity is NaN in its own channel.
      const auto result = amid({1, odd, 1}, 9, 9);
      EXPECT_TRUE(result[0] == 0 && std::isnan(result[1]) && result[2] == 0);
    }
    EXPECT_EQ(amid({1, 1, 1}, 0, 9)[0], 0) << "a vanishing variance copies";
    EXPECT_EQ(amid({1, 1, 1}, 9, 1e-40)[0], 0);
  }
}

// --- Sizes and errors.

TEST(BilateralBorder, Sizes) {
  // The first specification is 8 + 32 + 4 * (256 + 29) = 1180 bytes. If just the buffer is too
  // large, the size of the specification is still reported; if the specification is, both are 0.
  const struct {
    kuviSize roi;
    int radius, type, channels, status, spec, buffer;
  } cases[] = {{{64, 48}, 3, 1, 1, 0, 1180, 1344},
               {{5, 5}, 3, 1, 3, 0, 3228, 384},
               {{6, 100}, 3, 13, 1, 0, 160, 5088},
               {{3, 3}, 1, 1, 1, 0, 1068, 160},
               {{4, 5}, 2, 13, 1, 0, 56, 288},
               {{100, 100}, 7000, 13, 3, -232, 615751264, 0},
               {{INT32_MAX, INT32_MAX}, 1, 13, 3, -232, 48, 0},
               {{1, 1}, 13073, 1, 1, -232, 0, 0},
               {{1, 1}, INT32_MAX, 1, 1, -232, 0, 0}};
  for (const auto& c : cases) {
    int32_t spec = -1, buffer = -1;
    EXPECT_EQ(kuviFilterBilateralBorderGetBufferSize(gauss, c.roi, c.radius, c.type, c.channels, 2, &spec, &buffer),
              c.status);
    EXPECT_EQ(std::pair(spec, buffer), std::pair(c.spec, c.buffer));
    int64_t specL = -1, bufferL = -1;
    EXPECT_EQ(kuviFilterBilateralBorderGetBufferSize_L(gauss, {c.roi.width, c.roi.height}, c.radius, c.type, c.channels,
                                                       2, &specL, &bufferL),
              c.status);
    EXPECT_TRUE(specL == (c.spec ? c.spec + 8 : 0) && bufferL == c.buffer) << c.radius;
  }
  int64_t spec, buffer;
  EXPECT_EQ(kuviFilterBilateralBorderGetBufferSize_L(gauss, {INT64_MAX, INT64_MAX}, 4, 13, 3, 2, &spec, &buffer), -232);
  // The largest radius accepted: 13073 fails above even with one channel.
  EXPECT_EQ(kuviFilterBilateralBorderGetBufferSize_L(gauss, {1, 1}, 13072, 1, 3, 2, &spec, &buffer), 0);
  EXPECT_LE(spec, INT32_MAX);
}

TEST(BilateralBorder, BadArgumentsOfQueryAndInit) {
  // Most cases break several rules, so the status shows which check comes first: size, radius,
  // kind and norm, type, channels, then a specification that is too large.
  const struct {
    int kind, width, radius, type, channels, norm, status;
  } cases[] = {{99, 0, 0, 19, 4, 4, -6},      {99, 1, 0, 19, 4, 4, -33},  {99, 1, 1, 19, 4, 2, -14},
               {100, 1, 1, 19, 3, 4, -14},    {100, 1, 1, 19, 4, 2, -59}, {100, 1, 13073, 1, 4, 2, -53},
               {100, 1, 13073, 1, 3, 2, -232}};
  const GuardedBlock block(48);
  int32_t spec, buffer;
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    const kuviSize roi = {c.width, 1};
    EXPECT_EQ(kuviFilterBilateralBorderGetBufferSize(c.kind, roi, c.radius, c.type, c.channels, c.norm, &spec, &buffer),
              c.status);
    EXPECT_EQ(kuviFilterBilateralBorderInit(c.kind, roi, c.radius, c.type, c.channels, c.norm, 1, 1, block.data()),
              c.status);
  }
  EXPECT_EQ(kuviFilterBilateralBorderGetBufferSize(99, {}, 0, 0, 0, 0, &spec, nullptr), -8);
  EXPECT_EQ(kuviFilterBilateralBorderInit_L(99, {}, 0, 0, 0, 0, 1, 1, nullptr), -8);
  EXPECT_TRUE(block.untouched());
}

TEST(BilateralBorder, BadArgumentsOfRuns) {
  const Formula formula = {1, 1, 1};
  const Prepared good({4, 2}, kuvDataType8u, 1, formula), colour({4, 2}, kuvDataType8u, 3, formula),
      floats({4, 2}, kuvDataType32f, 1, formula);
  const Prepared<int64_t> wide({4, 2}, kuvDataType8u, 1, formula);
  const GuardedBlock rubbish(48);
  const uint8_t zeros[48] = {};
  TestImage<uint8_t> src(4, 2), dst(4, 2, 1, 0, 2);
  // The order of checks is null pointers, size, border, specification. The last three
  // specifications are valid but made for other channels, another type or the _L functions.
  const struct {
    int width, border;
    const uint8_t* spec;
    int status;
  } cases[] = {{0, 0, nullptr, -8},
               {0, 0, zeros, -6},
               {4, 0x70, zeros, -225},
               {4, 0x101, zeros, -225},
               {4, 4, zeros, -225},
               {4, 1, zeros, -13},
               {4, 1, rubbish.data(), -13},
               {4, 1, colour.spec.data(), -13},
               {4, 1, floats.spec.data(), -13},
               {4, 1, wide.spec.data(), -13}};
  for (const auto& c : cases)
    EXPECT_EQ(kuviFilterBilateralBorder_8u_C1R(src.data(), 4, dst.data(), 4, {c.width, 2}, c.border, nullptr, c.spec,
                                               good.buffer.data()),
              c.status)
        << "case " << &c - cases;
  const auto runWide = [&](const uint8_t* spec, uint8_t* buffer) {
    return kuviFilterBilateralBorder_8u_C1R_L(src.data(), 4, dst.data(), 4, {4, 2}, 0xF0, nullptr, spec, buffer);
  };
  EXPECT_EQ(runWide(good.spec.data(), good.buffer.data()), -13);
  EXPECT_EQ(runWide(wide.spec.data(), nullptr), -8);
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
