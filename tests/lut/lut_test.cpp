// Lookup tables and palettes.
#include <algorithm>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// A specification in memory of exactly the size that was asked for, at an odd address.
template <class V>
struct Spec {
  // Indexed by channel. Fill all four before init, even for C1, since it hands over the pointers
  // and counts of all four; the counts come from `levels`, so `values` must be as long.
  std::vector<V> values[4], levels[4];
  // Room for the largest case, four channels with a table of 65536 two-byte entries each, and 4096
  // bytes for the rest.
  GuardedBytes memory{4 * 0x20000 + 4096};
  LutSpec* spec = nullptr;

  kuvStatus init(kuvStatus (*function)(kuviInterpolation, kuviChannelCode, kuviSize, const V* const*, const V* const*,
                                       const int32_t*, LutSpec*),
                 kuviInterpolation interpolation, kuviDataType type, kuviChannelCode channels) {
    const V *v[4], *l[4];
    int32_t counts[4], bytes = 0;
    for (int c = 0; c < 4; ++c) v[c] = values[c].data(), l[c] = levels[c].data(), counts[c] = int(levels[c].size());
    // The size has to be known first, because the block is placed by its end. If this fails,
    // `spec` stays null.
    const kuvStatus status = kuviLUT_GetSize(interpolation, type, channels, {1, 1}, counts, &bytes);
    if (status != kuvStatusOk) return status;
    // The block's last byte is the last of the memory, so an access beyond the size that GetSize
    // reported runs past the end. The pointer is good only as long as this Spec lives.
    spec = reinterpret_cast<LutSpec*>(memory.end - bytes);
    return function(interpolation, channels, {1, 1}, v, l, counts, spec);
  }
};

template <class T>
T saturated(double x) {
  // The limits are applied while the value is still a double, because converting one that does not
  // fit the integer type is undefined. For uint8_t 300 gives 255 and -3 gives 0.
  return static_cast<T>(std::clamp<double>(x, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

// The polynomial through the points i0 .. i1 - 1, in Lagrange's form.
double through(const std::vector<int32_t>& x, const std::vector<int32_t>& y, int i0, int i1, double at) {
  double sum = 0;
  for (int i = i0; i < i1; ++i) {
    // Each point adds its y times a weight that is 1 at its own x and 0 at the others. Through
    // (40, 30) and (90, 70), 65 gives 15 + 35 = 50. The difference of two levels is taken in
    // double, as it may not fit an int.
    double term = y[i];
    for (int j = i0; j < i1; ++j)
      if (j != i) term *= (at - x[j]) / (double(x[i]) - x[j]);
    sum += term;
  }
  return sum;
}

// The mapping as users know it; for integers half is added and the rest cut off.
double mapped(double v, const std::vector<int32_t>& levels, const std::vector<int32_t>& values, int interpolation) {
  const int n = int(levels.size());
  // Values outside the levels pass unchanged, and the top level already counts as outside. This
  // also guarantees that the search below stops before the last level.
  if (v < levels[0] || v >= levels[n - 1]) return v;
  int i = 0;
  while (v >= levels[i + 1]) ++i;
  if (interpolation == kuvInterpNearest) return values[i];
  // The cubic runs through four points, from one before the interval where possible, shifted to
  // stay inside the list. With five levels the intervals 0 to 3 start at 0, 0, 1 and 1. It needs
  // at least four levels; with three the start would be -1.
  const int first = std::min(std::max(i - 1, 0), n - 4);
  if (interpolation == kuvInterpLinear) return through(levels, values, i, i + 2, v);
  return through(levels, values, first, first + 4, v);
}

// The init functions for all the integer types share the signature of the 8u one: levels and
// values are int32_t whatever the pixel type is.
template <class T, class Out, class In>
void checkInteger(kuviDataType type, kuviChannelCode code, int channels, int written, decltype(&kuviLUT_Init_8u) init,
                  Out lookUp, In inPlace) {
  const Tested tested(lookUp);
  for (int interpolation : {kuvInterpNearest, kuvInterpLinear, kuvInterpCubic})
    for (int width : {1, 17, 5000}) {
      Spec<int32_t> spec;
      for (int c = 0; c < 4; ++c) {
        // First level and second value differ by channel, so that mixed-up tables show. The value
        // 300 does not fit 8 bits and must saturate, and the last value, 5, matters only to the
        // interpolating modes, since 250 itself passes unchanged.
        spec.levels[c] = {10 + c, 40, 90, 200, 250};
        spec.values[c] = {200, 30 + c, 70, 300, 5};
      }
      ASSERT_EQ(spec.init(init, interpolation, type, code), 0);
      // `both` has the same last arguments as `src` and so the same pixels, which lets `near` take
      // the inputs for either result from `src`.
      const TestImage<T> src(width, 1, channels, 0, 1);
      TestImage<T> dst(width, 1, channels, 0, 2), both(width, 1, channels, 0, 1);
      const auto near = [&](const TestImage<T>& to) {
        for (int k = 0; k < width * channels; ++k) {
          const int c = k % channels;
          if (c >= written) {
            ASSERT_EQ(to.get(k, 0), to.old(k, 0));
            continue;
          }
          const int v = src.get(k, 0);
          double want = mapped(v, spec.levels[c], spec.values[c], interpolation);
          // Values that passed unchanged must not be rounded: -7 would turn into trunc(-6.5) = -6.
          // The 1e-9 makes up for a polynomial that comes out just below an exact half.
          if (interpolation != kuvInterpNearest && want != v) want = std::trunc(want + 0.5 + 1e-9);
          ASSERT_EQ(to.get(k, 0), saturated<T>(want)) << "input " << v << ", interpolation " << interpolation;
        }
      };
      ASSERT_EQ(lookUp(src.data(), src.step(), dst.data(), dst.step(), {width, 1}, spec.spec), 0);
      near(dst);
      ASSERT_EQ(inPlace(both.data(), both.step(), {width, 1}, spec.spec), 0);
      near(both);
    }
}

}  // namespace

// clang-format off
TEST(Lut, Integers) {
// T is the suffix in the function names, such as 8u, and TYPE the C++ type. Data type, init and
// lookup are all built from the one suffix, so they cannot disagree.
#define LAYOUT(T, TYPE, L, C, W) \
  checkInteger<TYPE>(kuvDataType##T, kuvChannels##L, C, W, kuviLUT_Init_##T, kuviLUT_##T##_##L##R, \
                     kuviLUT_##T##_##L##IR);
#define CHECK(T, TYPE) \
  LAYOUT(T, TYPE, C1, 1, 1) LAYOUT(T, TYPE, C3, 3, 3) LAYOUT(T, TYPE, C4, 4, 4) LAYOUT(T, TYPE, AC4, 4, 3)
  CHECK(8u, uint8_t) CHECK(16u, uint16_t) CHECK(16s, int16_t)
}  // clang-format on

TEST(Lut, LevelsOutsideTheRangeAndOutOfOrder) {
  // The expected results are written out, as `mapped` stops at the first interval that fits. Here
  // a later one wins: 25 lies in both [10, 30) and [20, 40) and gives 3, not 1. Of the others, 255
  // gives 25.5 and so 26, and 0 between the levels -5 and 1 gives 60 * 5 / 6 = 50.
  const struct {
    std::vector<int32_t> levels, values;
    int interpolation, input, expected;
  } cases[] = {
      {{10, 20}, {100, 200}, kuvInterpNearest, 19, 100},
      {{10, 20}, {100, 200}, kuvInterpNearest, 20, 20},
      {{-5, 1}, {0, 60}, kuvInterpLinear, 0, 50},
      {{0, 300, 400}, {0, 30, 50}, kuvInterpLinear, 255, 26},
      {{7, 8}, {300, 0}, kuvInterpLinear, 7, 255},
      {{0, 256}, {0, 255}, kuvInterpLinear, 128, 128},
      {{10, 30, 20, 40}, {1, 2, 3, 4}, kuvInterpNearest, 15, 1},
      {{10, 30, 20, 40}, {1, 2, 3, 4}, kuvInterpNearest, 25, 3},
      {{INT32_MIN, INT32_MAX}, {0, 255}, kuvInterpLinear, 9, 128},
  };
  for (const auto& c : cases) {
    Spec<int32_t> spec;
    std::fill(spec.levels, spec.levels + 4, c.levels);
    std::fill(spec.values, spec.values + 4, c.values);
    ASSERT_EQ(spec.init(kuviLUT_Init_8u, c.interpolation, kuvDataType8u, kuvChannelsC1), 0);
    uint8_t pixel = static_cast<uint8_t>(c.input);
    ASSERT_EQ(kuviLUT_8u_C1IR(&pixel, 1, {1, 1}, spec.spec), 0);
    EXPECT_EQ(pixel, c.expected) << "case " << &c - cases;
  }
}

// The first interval that holds a value counts, however many levels there are: some equal, or one out of order.
TEST(Lut, ManyFloatLevels) {
  // The neighbours of level 23 are 14 and 16. So 15 keeps the order, 29.5 makes interval 22 reach
  // over everything above it, and 2 leaves interval 22 empty while interval 23 runs from 2 to 16.
  for (float middle : {15.0f, 29.5f, 2.0f}) {
    Spec<float> spec;
    auto &levels = spec.levels[0], &values = spec.values[0];
    // The integer division repeats every other level: 0, 0, 1, 2, 2, 3. Between equal levels the
    // interval is empty, so an input of 0 gets the second value, 101, not the first.
    for (int i = 0; i < 45; ++i) levels.push_back(float(i * 2 / 3)), values.push_back(float(100 + i));
    levels[23] = middle;
    for (int c = 1; c < 4; ++c) spec.levels[c] = levels, spec.values[c] = values;
    ASSERT_EQ(spec.init(kuviLUT_Init_32f, kuvInterpNearest, kuvDataType32f, kuvChannelsC1), 0);
    // The row is mapped in one call and then in seven, and the same result is expected, however
    // the kernel searches for a given width.
    for (int pixels : {70, 10}) {  // also fewer than levels
      TestImage<float> image(70, 1);
      for (int x = 0; x < 70; ++x) image.set(x, 0, x * 0.5f - 2);
      // The pixels set above become the old ones, from which the expectation below takes its
      // inputs.
      image.remember();
      for (int x = 0; x < 70; x += pixels)
        ASSERT_EQ(kuviLUT_32f_C1IR(image.at(x, 0), image.step(), {pixels, 1}, spec.spec), 0);
      EXPECT_TRUE(image.holds([&](int x, int) {
        const float v = image.old(x, 0);
        for (int i = 0; i < 44; ++i)
          if (levels[i] <= v && v < levels[i + 1]) return values[i];
        return v;
      })) << middle;
    }
  }
}

TEST(Lut, Floats) {
  const float none = std::numeric_limits<float>::quiet_NaN();
  // Includes both zeros, points on a level, the top level 7, values outside on either side and a
  // NaN.
  const std::vector<float> inputs = {-1, -0.0f, 0, 0.5f, 1, 2.25f, 4, 6.5f, 7, 100, none};
  const int n = int(inputs.size());
  const auto check = [&](int interpolation, size_t points, kuviChannelCode code, int channels, int written, auto lookUp,
                         auto inPlace) {
    const Tested tested(lookUp);
    Spec<float> spec;
    for (int c = 0; c < 4; ++c) {
      spec.levels[c] = {0, 1, 3, 5, 7};
      spec.values[c] = {2, 4, float(c), 8, 1};
      // Cutting the lists lowers the top level: with three points it is 3, so 4 and 6.5 then pass
      // unchanged.
      spec.levels[c].resize(points), spec.values[c].resize(points);
    }
    ASSERT_EQ(spec.init(kuviLUT_Init_32f, interpolation, kuvDataType32f, code), 0);
    TestImage<float> src(n, 1, channels), dst(n, 1, channels, 0, 2);
    for (int k = 0; k < n * channels; ++k) src.set(k, 0, inputs[k / channels]);
    ASSERT_EQ(lookUp(src.data(), src.step(), dst.data(), dst.step(), {n, 1}, spec.spec), 0);
    for (int k = 0; k < n * channels; ++k) {
      const int c = k % channels;
      const float v = src.get(k, 0), have = dst.get(k, 0);
      if (c >= written) {
        ASSERT_EQ(have, dst.old(k, 0));
        continue;
      }
      // NaN is expected to stay NaN. It has to be handled before `mapped`, where each comparison
      // with it is false and the search would settle on the first interval.
      if (std::isnan(v)) {
        ASSERT_TRUE(std::isnan(have));
        continue;
      }
      // Levels and values are whole numbers here, so nothing is lost in the integers that `mapped`
      // takes.
      const std::vector<int32_t> levels(spec.levels[c].begin(), spec.levels[c].end());
      const std::vector<int32_t> values(spec.values[c].begin(), spec.values[c].end());
      // With fewer than four points a cubic is expected to give the linear result.
      const int kind = interpolation == kuvInterpCubic && points < 4 ? kuvInterpLinear : interpolation;
      ASSERT_NEAR(have, mapped(v, levels, values, kind), 1e-5) << "input " << v << ", interpolation " << interpolation;
    }
    // Overwrites the inputs, so it follows the comparison above and is held against `dst`, which
    // has just been checked.
    ASSERT_EQ(inPlace(src.data(), src.step(), {n, 1}, spec.spec), 0);
    ASSERT_TRUE(src.holds([&](int k, int y) { return k % channels < written ? dst.get(k, y) : inputs[k / channels]; }));
  };
  for (int interpolation : {kuvInterpNearest, kuvInterpLinear, kuvInterpCubic})
    for (size_t points : {3, 4, 5}) {
      check(interpolation, points, kuvChannelsC1, 1, 1, kuviLUT_32f_C1R, kuviLUT_32f_C1IR);
      check(interpolation, points, kuvChannelsC3, 3, 3, kuviLUT_32f_C3R, kuviLUT_32f_C3IR);
      check(interpolation, points, kuvChannelsC4, 4, 4, kuviLUT_32f_C4R, kuviLUT_32f_C4IR);
      check(interpolation, points, kuvChannelsAC4, 4, 3, kuviLUT_32f_AC4R, kuviLUT_32f_AC4IR);
    }
}

TEST(Lut, SizesAndChecks) {
  int32_t bytes = 0;
  // `one` has too few levels in its second channel only. Each count in `many` fits 32 bits, but
  // the sum of the first three does not.
  const int32_t three[] = {3, 3, 3, 3}, one[] = {3, 1, 3, 3}, many[] = {INT32_MAX, INT32_MAX, INT32_MAX, 2};
  const kuviSize some = {1, 1}, none = {0, 1};
  const struct {
    int interpolation, type, channels, expected;
  } sizes[] = {{2, kuvDataType8u, 1, 544},
               {1, kuvDataType16u, 1, 288 + 0x20000 + 24},
               {1, kuvDataType16s, 3, 288 + 0x60000 + 128},
               {1, kuvDataType16s, 9, 288 + 0x60000},
               {1, kuvDataType32f, 1, 288 + 24},
               {6, kuvDataType32f, 4, 288 + 128 + 64}};
  for (const auto& s : sizes) {
    EXPECT_EQ(kuviLUT_GetSize(s.interpolation, s.type, s.channels, some, three, &bytes), 0);
    EXPECT_EQ(bytes, s.expected);
  }

  const int32_t levels[] = {0, 9}, values[] = {1, 2}, two[] = {2, 2, 2, 2};
  const int32_t *l[] = {levels, levels, levels, levels}, *v[] = {values, values, values, values};
  const int32_t* gap[] = {values, values, nullptr, values};
  alignas(64) uint8_t block[4096];
  LutSpec* spec = reinterpret_cast<LutSpec*>(block);
  // The block must be valid before the table of cases, whose calls use it or try to initialize it
  // again.
  ASSERT_EQ(kuviLUT_Init_8u(1, 3, some, v, l, two, spec), 0);
  uint8_t pixel[3] = {5, 5, 5};
  // The calls run in the order written, while the array is being filled, and before any status is
  // compared. An Init 8u call reports the missing table although a count is wrong as well; the 16u
  // one reports the count.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviLUT_GetSize(4, 1, 1, none, nullptr, nullptr), kuvStatusBadInterpolation},
      {kuviLUT_GetSize(1, 0, 2, none, three, nullptr), kuvStatusNullPointer},
      {kuviLUT_GetSize(1, 0, 2, none, three, &bytes), kuvStatusBadSize},
      {kuviLUT_GetSize(1, 0, 2, some, three, &bytes), kuvStatusBadChannel},
      {kuviLUT_GetSize(1, 0, 3, some, one, &bytes), kuvStatusBadLevelCount},
      {kuviLUT_GetSize(1, 0, 3, some, three, &bytes), kuvStatusBadDataType},
      {kuviLUT_GetSize(1, kuvDataType32f, 3, some, many, &bytes), kuvStatusBadLevelCount},
      {kuviLUT_Init_8u(3, 3, none, v, l, two, nullptr), kuvStatusBadInterpolation},
      {kuviLUT_Init_8u(1, 3, none, v, l, two, nullptr), kuvStatusBadSize},
      {kuviLUT_Init_8u(1, 5, some, v, l, two, nullptr), kuvStatusNullPointer},
      {kuviLUT_Init_8u(1, 5, some, v, l, two, spec), kuvStatusBadChannel},
      {kuviLUT_Init_8u(1, 3, some, gap, l, one, spec), kuvStatusNullPointer},
      {kuviLUT_Init_16u(1, 3, some, gap, l, one, spec), kuvStatusBadLevelCount},
      {kuviLUT_8u_C3R(pixel, 0, nullptr, 3, none, spec), kuvStatusNullPointer},
      {kuviLUT_8u_C3IR(pixel, 0, none, spec), kuvStatusBadStep},
      {kuviLUT_8u_C3IR(pixel, 3, none, spec), kuvStatusBadSize},
      {kuviLUT_8u_C1IR(pixel, 3, some, spec), kuvStatusBadArgument},
      {kuviLUT_8u_C3IR(pixel, 3, some, spec), kuvStatusOk},  // the failed calls have left it whole
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // 5 lies between the levels 0 and 9 and so takes the first value.
  EXPECT_EQ(pixel[2], 1);

  // A copy of a specification serves as well.
  uint8_t copy[4097];
  // The copy starts one byte off the original's alignment, and the original is cleared before the
  // lookup. A specification that pointed into its own block, or needed the alignment, would not
  // get through this.
  std::memcpy(copy + 1, block, sizeof block);
  std::memset(block, 0, sizeof block);
  pixel[0] = 0;
  EXPECT_EQ(kuviLUT_8u_C3IR(pixel, 3, some, reinterpret_cast<LutSpec*>(copy + 1)), 0);
  EXPECT_EQ(pixel[0], 1);
}

TEST(Palette, EveryForm) {
  // Serves as raw bytes for each entry size. The largest case, 16 bits with entries of four bytes,
  // uses it to the last word.
  std::vector<uint32_t> words(65536);
  for (size_t i = 0; i < words.size(); ++i) words[i] = testValue<uint32_t>(i);
  // `Table` is a palette, or an array with one for each channel: there each begins an entry later.
  const auto check =
      [&]<class S, class D, class Table>(int channels, int written, int bytes, int bits,
                                         kuvStatus (*call)(const S*, int32_t, D*, int32_t, kuviSize, Table, int32_t)) {
    const Tested tested(call);
    const TestImage<S> src(17, 2, channels, 0, 1);
    TestImage<D> dst(17, 2, channels * bytes / sizeof(D), 0, 2);
    const D* const palette = reinterpret_cast<const D*>(words.data());
    // In elements of D, not bytes: a 24-bit entry is three uint8_t, since no type has that size.
    const ptrdiff_t entryLength = bytes / sizeof(D);
    const D* const palettes[] = {palette, palette + entryLength, palette + 2 * entryLength, palette + 3 * entryLength};
    constexpr bool isShared = std::is_same_v<Table, const D*>;
    Table table;
    if constexpr (isShared) table = palette;
    else table = palettes;
    ASSERT_EQ(call(src.data(), src.step(), dst.data(), dst.step(), {17, 2}, table, bits), 0);
    for (int y = 0; y < 2; ++y)
      for (int k = 0; k < 17 * channels; ++k) {
        // Only the low `bits` bits of a pixel count: with 4 bits 0xB7 selects entry 7. Channel c
        // has its table c entries further on, hence the addition.
        const size_t entry = (src.get(k, y) & ((1u << bits) - 1)) + (isShared ? 0 : k % channels);
        const void* have = reinterpret_cast<uint8_t*>(dst.data()) + y * dst.step() + k * bytes;
        const void* want = reinterpret_cast<uint8_t*>(words.data()) + entry * bytes;
        if (k % channels < written) ASSERT_EQ(std::memcmp(have, want, bytes), 0);
        else ASSERT_EQ(dst.get(k, y), dst.old(k, y));
      }
  };
  for (int bits : {1, 4, 8}) {
    check(1, 1, 1, bits, kuviLUTPalette_8u_C1R);
    check(1, 1, 3, bits, kuviLUTPalette_8u24u_C1R);
    check(1, 1, 4, bits, kuviLUTPalette_8u32u_C1R);
    check(3, 3, 1, bits, kuviLUTPalette_8u_C3R);
    check(4, 4, 1, bits, kuviLUTPalette_8u_C4R);
    check(4, 3, 1, bits, kuviLUTPalette_8u_AC4R);
  }
  for (int bits : {3, 16}) {
    check(1, 1, 2, bits, kuviLUTPalette_16u_C1R);
    check(1, 1, 1, bits, kuviLUTPalette_16u8u_C1R);
    check(1, 1, 3, bits, kuviLUTPalette_16u24u_C1R);
    check(1, 1, 4, bits, kuviLUTPalette_16u32u_C1R);
    check(3, 3, 2, bits, kuviLUTPalette_16u_C3R);
    check(4, 4, 2, bits, kuviLUTPalette_16u_C4R);
    check(4, 3, 2, bits, kuviLUTPalette_16u_AC4R);
  }
}

// The expected order is the pointers passed in, the size, the tables behind the array, the number
// of bits and last the steps.
TEST(Palette, OrderOfChecks) {
  uint8_t a[8] = {}, d[8] = {};
  // The gap is in the third table, which C3 needs. It is reported only once the size is valid, so
  // an empty image with the same array gives a bad size.
  const uint8_t* tables[] = {a, a, nullptr, a};
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviLUTPalette_8u_C3R(a, 0, d, 0, {0, 1}, nullptr, 0), kuvStatusNullPointer},
      {kuviLUTPalette_8u_C3R(a, 0, d, 0, {0, 1}, tables, 0), kuvStatusBadSize},
      {kuviLUTPalette_8u_C3R(a, 0, d, 0, {1, 1}, tables, 0), kuvStatusNullPointer},
      {kuviLUTPalette_8u_C1R(a, 0, d, 0, {1, 1}, a, 9), kuvStatusOutOfRange},
      {kuviLUTPalette_8u24u_C1R(a, 2, d, 5, {2, 1}, a, 1), kuvStatusBadStep},
      {kuviLUTPalette_8u24u_C1R(a, 2, d, 6, {2, 1}, a, 1), kuvStatusOk},
      // The row's length in bytes is no 32-bit number.
      {kuviLUTPalette_8u24u_C1R(a, 0x7FFFFFFF, d, 0x7FFFFFFF, {0x55555556, 1}, a, 1), kuvStatusBadStep},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
