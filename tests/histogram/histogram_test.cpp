// Histograms.
#include <cmath>
#include <deque>

#include "kuvi.h"
#include "support/guarded.h"
#include "support/rounding_scope.h"

namespace {

constexpr float noNumber = std::numeric_limits<float>::quiet_NaN(), infinity = std::numeric_limits<float>::infinity();

// A specification and a work buffer of exactly the sizes that were asked for.
struct Spec {
  int32_t bytes = 0, bufferBytes = 0;
  // Spec and buffer are placed to finish exactly at `end`, so a byte too many falls outside the
  // block. 1 << 20 just holds the largest buffer expected below, 1048576 bytes for four channels
  // of 16 bits.
  GuardedBytes memory{1 << 20}, work{1 << 20};
  HistogramSpec* spec = nullptr;
  uint8_t* buffer = nullptr;

  // This one finds the sizes and places but does not initialize the specification; the caller must
  // do so before counting with it.
  Spec(kuviDataType type, const std::vector<int32_t>& counts) {
    EXPECT_EQ(kuviHistogramGetBufferSize(type, {1, 1}, counts.data(), int(counts.size()), 0, &bytes, &bufferBytes), 0);
    spec = reinterpret_cast<HistogramSpec*>(memory.end - bytes);
    buffer = work.end - bufferBytes;
  }
  // Levels that the caller gives, the same for all channels.
  Spec(kuviDataType type, int channels, const std::vector<float>& levels)
      : Spec(type, std::vector<int32_t>(channels, int(levels.size()))) {
    // Four entries serve up to four channels; the library reads as many as `channels` says.
    const float* all[] = {levels.data(), levels.data(), levels.data(), levels.data()};
    const std::vector<int32_t> counts(channels, int(levels.size()));
    EXPECT_EQ(kuviHistogramInit(type, all, counts.data(), channels, spec), 0);
  }
  // A copy at another place.
  Spec(const Spec& other) : bytes(other.bytes), bufferBytes(other.bufferBytes) {
    spec = reinterpret_cast<HistogramSpec*>(memory.end - bytes);
    buffer = work.end - bufferBytes;
    // Copies the bytes to another address, which works only as long as a specification holds no
    // pointers into itself. The buffer's contents are not carried over.
    std::memcpy(memory.end - bytes, other.spec, bytes);
  }
};

// `Counts` is one channel's array itself, or an array with one for each. Floats take no buffer.
template <class T, class Counts, class... Buffer>
using Histogram = kuvStatus (*)(const T*, int32_t, kuviSize, Counts, const HistogramSpec*, Buffer...);

// The pack Buffer is deduced from the function: empty for floats, one pointer for the other types.
template <class T, class Counts, class... Buffer>
void checkCounts(const TestImage<T>& image, const std::vector<std::vector<float>>& levels, const Spec& spec,
                 Histogram<T, Counts, Buffer...> histogram) {
  // A deque leaves its elements in place as it grows, so the pointers kept in `hist` stay valid.
  std::deque<TestImage<uint32_t>> results;
  uint32_t* hist[4];
  // n levels bound n - 1 bins.
  for (size_t c = 0; c < levels.size(); ++c) hist[c] = results.emplace_back(int(levels[c].size()) - 1, 1).data();
  Counts counts;
  if constexpr (std::is_same_v<Counts, uint32_t*>) counts = *hist;
  else counts = hist;
  const kuviSize size = {image.width, image.height};
  // The pack expands to the buffer argument or to nothing.
  ASSERT_EQ(histogram(image.data(), image.step(), size, counts, spec.spec, Buffer(spec.buffer)...), 0);
  for (size_t c = 0; c < levels.size(); ++c) {
    std::vector<uint32_t> expected(levels[c].size() - 1);
    for (int y = 0; y < image.height; ++y)
      for (int x = 0; x < image.width; ++x)
        for (size_t k = 0; k < expected.size(); ++k) {
          const T v = image.get(x * image.channels + int(c), y);
          // A bin includes its lower level and excludes its upper one. NaN fails both comparisons
          // and is counted nowhere, and +infinity is never below a level; -infinity counts where
          // the first level is -infinity.
          expected[k] += levels[c][k] <= v && v < levels[c][k + 1];
        }
    ASSERT_TRUE(results[c].holds([&](int k, int) { return expected[k]; }))
        << "channel " << c << " of " << image.width << " x " << image.height;
  }
}

// `lower` and `upper` lie a multiple of 200 apart.
template <class T, class Counts, class... Buffer>
void check(kuviDataType type, int channels, float lower, float upper, Histogram<T, Counts, Buffer...> histogram) {
  const Tested tested(histogram);
  // The last size has 68000 pixels, beyond the 65536 at which the test of equal bins below sees
  // the counting change.
  for (const auto& [width, height] : {std::pair(1, 1), {7, 3}, {33, 5}, {400, 170}}) {
    TestImage<T> image(width, height, channels, 3);
    const float unusual[] = {noNumber, infinity, -infinity};
    if constexpr (std::is_floating_point_v<T>)
      for (int k = 0; k < width * channels; k += 5) image.set(k, 0, unusual[k % 3]);
    // These make 1, 4 and 200 bins, all of whole width because the range is a multiple of 200:
    // 60000 / 200 = 300 for 16u.
    for (int count : {2, 5, 201}) {
      const std::vector<float> first(channels, lower), last(channels, upper);
      std::vector<std::vector<float>> levels(channels);
      std::vector<int32_t> counts;
      for (int c = 0; c < channels; ++c) {
        // The second channel has two bins whatever the others have, so mixing up the channels'
        // counts or offsets would show.
        counts.push_back(c == 1 ? 3 : count);
        for (int k = 0; k < counts[c]; ++k) levels[c].push_back(lower + (upper - lower) / (counts[c] - 1) * k);
      }
      const Spec spec(type, counts);
      ASSERT_EQ(kuviHistogramUniformInit(type, first.data(), last.data(), counts.data(), channels, spec.spec), 0);
      // Counts with a copy of the specification, to prove that it can be moved.
      checkCounts(image, levels, Spec(spec), histogram);
    }
    std::vector<float> uneven = {lower, lower + 1, lower + 50, upper - 20, upper};
    if constexpr (std::is_floating_point_v<T>)
      uneven = {-infinity, -1000, -50, 15, 15.25f, 15.5f, 15.75f, 980, infinity};
    // The braces make `channels` copies of the levels, not a list of two elements.
    checkCounts(image, {size_t(channels), uneven}, Spec(type, channels, uneven), histogram);
  }
}

}  // namespace

TEST(Histogram, CountsBetweenLevels) {
// The token is pasted into the names of both the data type and the functions, so one line covers
// the three layouts.
#define LAYOUTS(T, LOWER, UPPER)                                   \
  check(kuvDataType##T, 1, LOWER, UPPER, kuviHistogram_##T##_C1R); \
  check(kuvDataType##T, 3, LOWER, UPPER, kuviHistogram_##T##_C3R); \
  check(kuvDataType##T, 4, LOWER, UPPER, kuviHistogram_##T##_C4R);
  LAYOUTS(8u, 2, 202)
  LAYOUTS(16u, 100, 60100)
  LAYOUTS(16s, -20000, 20000)
  LAYOUTS(32f, -1000, 1000)
  const RoundingScope downward(FE_DOWNWARD);
  // Repeats the float case with another rounding mode; the expected counts are the same.
  check(kuvDataType32f, 3, -1000, 1000, kuviHistogram_32f_C3R);
}

TEST(Histogram, LevelsOfBytes) {
  // Every byte value occurs once, so a bin's count is the number of whole numbers from 0 to 255
  // that lie in it.
  uint8_t all[256];
  for (int i = 0; i < 256; ++i) all[i] = static_cast<uint8_t>(i);
  // Given levels are rounded up, which changes no count for whole pixels: 0.5 <= v means the same
  // as 1 <= v. So 0.5, 1.5, 2 and 255.5 become 1, 2, 2 and 256 with counts 1, 0 and 254. Levels
  // out of range are clamped to -2^31 or 2^31, and NaN becomes the lowest.
  const struct {
    std::vector<float> given, stored;
    std::vector<uint32_t> expected;
  } cases[] = {
      {{-10, 10}, {-10, 10}, {10}},
      {{0, 256}, {0, 256}, {256}},
      {{300, 400}, {300, 400}, {0}},
      {{0.5f, 1.5f, 2, 255.5f}, {1, 2, 2, 256}, {1, 0, 254}},
      {{-2.5f, -0.5f, 3}, {-2, 0, 3}, {0, 3}},
      {{-1e20f, 7, 3e9f, infinity}, {-0x1p31f, 7, 0x1p31f, 0x1p31f}, {7, 249, 0}},
      {{noNumber, 7}, {-0x1p31f, 7}, {7}},
  };
  for (const auto& c : cases) {
    const Spec spec(kuvDataType8u, 1, c.given);
    std::vector<float> stored(c.given.size());
    // The function takes an array of pointers, one for each channel; a single pointer serves as
    // that array here.
    float* levels = stored.data();
    ASSERT_EQ(kuviHistogramGetLevels(spec.spec, &levels), 0);
    EXPECT_EQ(stored, c.stored);
    // Starts at 9 to show that counting overwrites the array and doesn't add to it.
    std::vector<uint32_t> counts(c.expected.size(), 9);
    ASSERT_EQ(kuviHistogram_8u_C1R(all, 256, {256, 1}, counts.data(), spec.spec, spec.buffer), 0);
    EXPECT_EQ(counts, c.expected) << "case " << &c - cases;
  }
}

TEST(Histogram, UniformLevels) {
  // Unlike given levels, uniform ones are cut toward zero for integer types: -2.5 and 2.5 become
  // -2 and 2. Eight bins between 0 and 4 are half a unit wide, so levels repeat and the status
  // says so, though the levels are still stored. Floats keep their fractions.
  const struct {
    kuviDataType type;
    float lower, upper;
    std::vector<float> expected;
    kuvStatus status;
  } cases[] = {
      {kuvDataType8u, 0, 256, {0, 64, 128, 192, 256}, kuvStatusOk},
      {kuvDataType8u, 0, 4, {0, 0, 1, 1, 2, 2, 3, 3, 4}, kuvStatusTileTrimmed},
      {kuvDataType16s, -2.5f, 2.5f, {-2, 0, 2}, kuvStatusOk},
      {kuvDataType16u, -1e20f, 1e20f, {-0x1p31f, 0, 0x1p31f}, kuvStatusOk},
      {kuvDataType32f, 0, 1, {0, float(1 / 3.0), float(2 / 3.0), 1}, kuvStatusOk},
  };
  for (const auto& c : cases) {
    const std::vector<int32_t> counts(1, int(c.expected.size()));
    const Spec spec(c.type, counts);
    EXPECT_EQ(kuviHistogramUniformInit(c.type, &c.lower, &c.upper, counts.data(), 1, spec.spec), c.status);
    std::vector<float> stored(c.expected.size());
    float* levels = stored.data();
    ASSERT_EQ(kuviHistogramGetLevels(spec.spec, &levels), 0);
    EXPECT_EQ(stored, c.expected) << "case " << &c - cases;
  }
}

// Bounds that are no whole numbers: few pixels are counted in equal bins, many between the levels, here 0, 4 and 10.
TEST(Histogram, FewPixelsOf16BitsInEqualBins) {
  // Each bin is 11 / 2 = 5.5 wide, so the middle level is -0.9 + 5.5 = 4.6, cut to 4.
  const float lower = -0.9f, upper = 10.1f;
  const Spec spec(kuvDataType16s, {3});
  const int32_t count = 3;
  ASSERT_EQ(kuviHistogramUniformInit(kuvDataType16s, &lower, &upper, &count, 1, spec.spec), 0);
  const std::vector<int16_t> image(65536, 4);
  uint32_t hist[2];
  ASSERT_EQ(kuviHistogram_16s_C1R(image.data(), 2 * 65535, {65535, 1}, hist, spec.spec, spec.buffer), 0);
  // In equal bins the pixel 4 is (4 + 0.9) / 5.5 = 0.89 bins from the start, hence in the first.
  EXPECT_EQ(hist[0], 65535u);
  ASSERT_EQ(kuviHistogram_16s_C1R(image.data(), 2 * 256, {256, 256}, hist, spec.spec, spec.buffer), 0);
  // One pixel more, and the stored levels decide: 4 lies in [4, 10), the second bin.
  EXPECT_EQ(hist[1], 65536u);
}

TEST(Histogram, SizesAndChecks) {
  const int32_t counts[] = {257, 257, 257, 257}, one[] = {257, 1, 257, 257};
  // Four channels of 2^28 levels would need 2^32 bytes as floats, more than int32_t can express.
  const int32_t many[] = {1 << 28, 1 << 28, 1 << 28, 1 << 28};
  // The specification takes 80 bytes and 4 for each level: 80 + 3 * 257 * 4 = 3164. The buffers
  // match a uint32_t for each value of the type in each channel: 3 * 65536 * 4 = 786432. A bad
  // data type still gets sizes written.
  const struct {
    kuviDataType type;
    int channels, specBytes, bufferBytes;
    kuvStatus status;
  } sizes[] = {{kuvDataType8u, 1, 1108, 1024, 0},
               {kuvDataType16s, 3, 3164, 786432, 0},
               {kuvDataType16u, 4, 4192, 1048576, 0},
               {kuvDataType32f, 4, 4192, 0, 0},
               {kuvDataType64f, 1, 1108, 0, kuvStatusBadDataType}};
  for (const auto& s : sizes) {
    int32_t spec = 7, buffer = 7;
    EXPECT_EQ(kuviHistogramGetBufferSize(s.type, {1, 1}, counts, s.channels, 0, &spec, &buffer), s.status);
    EXPECT_EQ(spec, s.specBytes);
    EXPECT_EQ(buffer, s.bufferBytes);
  }

  const kuviSize some = {2, 1}, none = {0, 1};
  int32_t bytes = 7;
  // `empty` has its memory but is not initialized, which the calls below must notice.
  const Spec spec(kuvDataType8u, 1, {0, 256}), empty(kuvDataType8u, {2});
  const float rising[] = {0, 1, 2}, level[] = {1, 1}, high[] = {9, 9, 9}, low[] = {0, 9, 0};
  // Channels are checked in turn, so a fault in the second hides those of the third: the equal
  // levels of `flat` are named before its null pointer, and the null pointer of `gap` before the
  // single level in `last`.
  const float *good[] = {rising, rising, rising}, *flat[] = {rising, level, nullptr};
  const float* gap[] = {rising, nullptr, rising};
  const int32_t two[] = {2, 2, 2}, last[] = {2, 2, 1}, huge[] = {2, 1 << 30, 2};
  const uint8_t pixels[6] = {};
  uint32_t hist = 7, *hists[] = {&hist, &hist, &hist}, *missing[] = {&hist, &hist, nullptr};
  float* const nowhere = nullptr;
  uint8_t* const work = spec.buffer;
  // The calls run while this array is initialized, from top to bottom, and the loop merely
  // compares. Most of them have several faults at once and so fix the order of the checks.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviHistogramGetBufferSize(0, none, nullptr, 2, 0, &bytes, &bytes), kuvStatusNullPointer},
      {kuviHistogramGetBufferSize(0, none, one, 2, 0, &bytes, &bytes), kuvStatusBadSize},
      {kuviHistogramGetBufferSize(0, some, one, 2, 0, &bytes, &bytes), kuvStatusBadChannelCount},
      {kuviHistogramGetBufferSize(0, some, one, 3, 0, &bytes, &bytes), kuvStatusBadBinCount},
      {kuviHistogramGetBufferSize(kuvDataType8u, some, many, 4, 0, &bytes, &bytes), kuvStatusBadBinCount},
      {kuviHistogramInit(kuvDataType64f, nullptr, two, 2, spec.spec), kuvStatusBadDataType},
      {kuviHistogramInit(kuvDataType8u, nullptr, two, 2, spec.spec), kuvStatusNullPointer},
      {kuviHistogramInit(kuvDataType8u, good, two, 2, spec.spec), kuvStatusBadChannelCount},
      {kuviHistogramInit(kuvDataType8u, good, last, 3, spec.spec), kuvStatusBadBinCount},
      {kuviHistogramInit(kuvDataType8u, gap, last, 3, spec.spec), kuvStatusNullPointer},
      {kuviHistogramInit(kuvDataType8u, flat, last, 3, spec.spec), kuvStatusBadRange},
      {kuviHistogramUniformInit(0, nullptr, high, two, 2, spec.spec), kuvStatusBadDataType},
      {kuviHistogramUniformInit(kuvDataType8u, low, high, nullptr, 2, spec.spec), kuvStatusNullPointer},
      {kuviHistogramUniformInit(kuvDataType8u, low, high, last, 2, spec.spec), kuvStatusBadChannelCount},
      {kuviHistogramUniformInit(kuvDataType8u, low, high, last, 3, spec.spec), kuvStatusBadRange},
      {kuviHistogramUniformInit(kuvDataType8u, high, low, last + 2, 1, spec.spec), kuvStatusBadBinCount},
      {kuviHistogramUniformInit(kuvDataType8u, rising, high, huge, 3, spec.spec), kuvStatusBadBinCount},
      {kuviHistogramGetLevels(empty.spec, nullptr), kuvStatusNullPointer},
      {kuviHistogramGetLevels(empty.spec, &nowhere), kuvStatusBadArgument},
      {kuviHistogramGetLevels(spec.spec, &nowhere), kuvStatusNullPointer},
      {kuviHistogram_8u_C1R(pixels, 1, none, &hist, spec.spec, nullptr), kuvStatusNullPointer},
      {kuviHistogram_8u_C3R(pixels, 1, none, missing, empty.spec, work), kuvStatusNullPointer},
      {kuviHistogram_8u_C3R(pixels, 1, none, hists, empty.spec, work), kuvStatusBadSize},
      {kuviHistogram_8u_C3R(pixels, 5, some, hists, empty.spec, work), kuvStatusBadStep},
      {kuviHistogram_8u_C1R(pixels, 2, some, &hist, empty.spec, work), kuvStatusBadArgument},
      {kuviHistogram_8u_C3R(pixels, 6, some, hists, spec.spec, work), kuvStatusBadArgument},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  // `bytes` was passed for both sizes, and these failures leave it alone.
  EXPECT_EQ(bytes, 7);
  EXPECT_EQ(hist, 7u);
  // The failed calls have left the specification whole.
  EXPECT_EQ(kuviHistogram_8u_C1R(pixels, 2, some, &hist, spec.spec, work), 0);
  // Both pixels are 0 and lie in the one bin from 0 to 256; the 7 is overwritten.
  EXPECT_EQ(hist, 2u);
}
