// Extremes, their places, and counts.
#include <cfloat>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

const float infinity = std::numeric_limits<float>::infinity(), none = std::numeric_limits<float>::quiet_NaN();

// --- What the extremes of floats are made of: positions that fold values in a fixed order.
struct Positions {
  bool smallest;
  // Needs smallest, so it must stay declared after it. The start is the largest finite float
  // rather than an infinity, so the smallest of an image of nothing but +infinity comes out as
  // FLT_MAX.
  std::vector<float> at = std::vector<float>(12, smallest ? FLT_MAX : -FLT_MAX);
  // The order of the arguments matters: v wins whenever the comparison fails. fold(3, NaN) is NaN,
  // fold(NaN, 3) is 3, and of two zeros with different signs the later stays. This is why
  // floatExtremes has to visit and join the values in a fixed order.
  float fold(float r, float v) const { return (smallest ? r < v : r > v) ? r : v; }
  // `values` into the four positions from `first` on, the missing ones filled with the start value.
  void take(int first, std::vector<float> values) {
    // The filler is folded in like a value, so it also replaces a NaN that stood in one of the
    // missing positions.
    values.resize(4, smallest ? FLT_MAX : -FLT_MAX);
    for (int k = 0; k < 4; ++k) at[first + k] = fold(at[first + k], values[k]);
  }
};

// Repeats the order in which the values are expected to be folded, since with NaNs and signed
// zeros another order can give other bits. Rows are cut into groups of up to four, then the
// positions are joined channel by channel.
std::vector<float> floatExtremes(const TestImage<float>& image, bool smallest) {
  Positions p{smallest};
  const auto cut = [](std::vector<float>& row, size_t n) {
    std::vector<float> front(row.begin(), row.begin() + n);
    row.erase(row.begin(), row.begin() + n);
    return front;
  };
  for (int y = 0; y < image.height; ++y) {
    std::vector<float> row;
    for (int k = 0; k < image.width * image.channels; ++k) row.push_back(image.get(k, y));
    if (image.channels == 1) {
      const uintptr_t address = reinterpret_cast<uintptr_t>(image.at(0, y));
      // The number of floats before the next address that is a multiple of 16: an address ending
      // in 4 gives 12 / 4 = 3, taken as a pair and a single one. An address that isn't a multiple
      // of 4 can't get there by whole floats, so it has no head. Neither is a head cut from a row
      // that isn't longer than it.
      const size_t head = address % 4 ? 0 : (16 - address % 16) % 16 / 4;
      if (row.size() > head) {
        if (head >= 2) p.take(0, cut(row, 2));
        if (head % 2) p.take(0, cut(row, 1));
      }
      while (row.size() >= 8) p.take(0, cut(row, 4)), p.take(4, cut(row, 4));
      for (size_t n : {4, 2, 1})
        if (row.size() >= n) p.take(0, cut(row, n));
    } else {
      const int groups = image.channels == 3 ? 3 : 2;
      // Groups go to the positions in turn, starting anew with each row. With 3 channels, 12
      // positions hold four pixels, so position n belongs to channel n % 3. Five pixels are 15
      // floats: three full groups, then 3 floats again in the first group, with one filler.
      for (int g = 0; !row.empty(); g = (g + 1) % groups) p.take(4 * g, cut(row, std::min<size_t>(4, row.size())));
    }
  }
  const auto f = [&](float a, float b) { return p.fold(a, b); };
  auto& a = p.at;
  if (image.channels == 1) {
    // The two halves are joined first, then the odd and the even positions, then those two
    // results. The nesting is part of what is tested, here and in the returns below.
    for (int k = 0; k < 4; ++k) a[k] = f(a[k], a[k + 4]);
    return {f(f(a[1], a[3]), f(a[0], a[2]))};
  }
  if (image.channels == 3)
    return {f(f(a[3], a[9]), f(a[6], a[0])), f(f(a[7], a[1]), f(a[10], a[4])), f(f(a[11], a[5]), f(a[2], a[8]))};
  return {f(a[0], a[4]), f(a[1], a[5]), f(a[2], a[6]), f(a[3], a[7])};
}

// Floats get a NaN, infinities and zeros of both signs here and there.
template <class T>
void sprinkle(TestImage<T>& image, int seed) {
  if constexpr (std::is_same_v<T, float>)
    for (int y = 0; y < image.height; ++y)
      for (int k = 0; k < image.width * image.channels; ++k) {
        const float special[] = {none, infinity, -infinity, 0.0f, -0.0f};
        // The dice depend on seed and place alone, so a failure can be repeated. The values 0 to 4
        // of 29 pick a special number, and the others leave the pixel alone. Images of integers
        // pass through unchanged.
        const unsigned dice = testValue<uint16_t>(seed * 977 + y * 131 + k) % 29;
        if (dice < 5) image.set(k, y, special[dice]);
      }
}

template <class T, class Min, class Max, class Both>
void checkExtrema(Min min, Max max, Both both, int channels, int written) {
  const Tested tested(both);
  for (int seed = 0; seed < 10; ++seed)
    for (int width : {1, 2, 3, 5, 8, 13, 16, 33, 100}) {
      TestImage<T> image(width, 3, channels, seed % 3 * sizeof(T) + seed % 2, seed);
      sprinkle(image, seed);
      // The ones are sentinels: the element behind the last written channel must still be 1, which
      // for AC4 is the place of the fourth channel.
      T low[5] = {1, 1, 1, 1, 1}, high[5] = {1, 1, 1, 1, 1}, lows[5], highs[5];
      ASSERT_EQ(min(image.data(), image.step(), {width, 3}, low), 0);
      ASSERT_EQ(max(image.data(), image.step(), {width, 3}, high), 0);
      ASSERT_EQ(both(image.data(), image.step(), {width, 3}, lows, highs), 0);
      // Bytes are compared because == would reject equal NaNs and accept zeros of different sign.
      ASSERT_EQ(std::memcmp(low, lows, written * sizeof(T)), 0);
      ASSERT_EQ(std::memcmp(high, highs, written * sizeof(T)), 0);
      ASSERT_TRUE(low[written] == 1 && high[written] == 1);
      for (int c = 0; c < written; ++c) {
        T wantLow = image.get(c, 0), wantHigh = wantLow;
        for (int y = 0; y < 3; ++y)
          for (int k = c; k < width * channels; k += channels)
            wantLow = std::min(wantLow, image.get(k, y)), wantHigh = std::max(wantHigh, image.get(k, y));
        // std::min and std::max treat NaNs in their own way, so floats take their expected values
        // from floatExtremes instead.
        if constexpr (std::is_same_v<T, float>)
          wantLow = floatExtremes(image, true)[c], wantHigh = floatExtremes(image, false)[c];
        ASSERT_EQ(std::memcmp(&low[c], &wantLow, sizeof(T)), 0) << +low[c] << " instead of " << +wantLow;
        ASSERT_EQ(std::memcmp(&high[c], &wantHigh, sizeof(T)), 0) << +high[c] << " instead of " << +wantHigh;
      }
    }
}

template <class T, class Min, class Max>
void checkPlaces(Min min, Max max, int channels, int written) {
  for (int seed = 0; seed < 6; ++seed)
    for (kuviSize size : {kuviSize{1, 1}, kuviSize{7, 5}, kuviSize{33, 4}, kuviSize{300, 200}, kuviSize{3, 9000}}) {
      TestImage<T> image(size.width, size.height, channels, seed % 2 * 3, seed);
      sprinkle(image, seed);
      for (bool smallest : {true, false}) {
        const auto call = smallest ? min : max;
        const Tested tested(call);
        T value[4];
        int32_t x[4], y[4];
        ASSERT_EQ(call(image.data(), image.step(), size, value, x, y), 0);
        for (int c = 0; c < written; ++c) {
          int bestX = -1, bestY = -1;
          for (int row = 0; row < size.height; ++row)
            for (int column = 0; column < size.width; ++column) {
              const T v = image.get(column * channels + c, row);
              // A NaN differs from itself and is passed over, so it can't become an extreme while
              // there is any number in the channel.
              if (v != v) continue;
              const T best = bestX < 0 ? v : image.get(bestX * channels + c, bestY);
              // The strict comparison keeps the first of equal values in the order of rows, then
              // columns. Zeros of both signs are equal here, so the earlier one decides the sign
              // that is compared below.
              if (bestX < 0 || (smallest ? v < best : v > best)) bestX = column, bestY = row;
            }
          // A channel without a number reports the place 0, 0 and the NaN that stands there.
          if (bestX < 0) bestX = bestY = 0;
          ASSERT_EQ(x[c], bestX);
          ASSERT_EQ(y[c], bestY);
          const T want = image.get(bestX * channels + c, bestY);
          ASSERT_EQ(std::memcmp(&want, &value[c], sizeof want), 0);
        }
      }
    }
}

template <class T, class Call>
void checkBlocks(Call call) {
  const Tested tested(call);
  for (kuviSize size : {kuviSize{5, 3}, kuviSize{40, 40}, kuviSize{5000, 3}})
    for (kuviSize block : {kuviSize{2, 2}, kuviSize{16, 16}, kuviSize{16, 17}, kuviSize{1, 1}, kuviSize{6000, 50}}) {
      const TestImage<T> image(size.width, size.height);
      // Rounded up, so that a partial block at the right or lower edge gets its own result: 5
      // pixels in blocks of 2 make 3, the last one pixel wide. A block of 6000 x 50 covers the
      // image and makes one.
      const int w = (size.width + block.width - 1) / block.width, h = (size.height + block.height - 1) / block.height;
      TestImage<T> low(w, h, 1, 3, 2), high(w, h, 1, 0, 3);
      T lowest, highest;
      ASSERT_EQ(call(image.data(), image.step(), size, low.data(), low.step(), high.data(), high.step(), block, &lowest,
                     &highest),
                0);
      // The parameter block hides the outer one on purpose of the calls below: with the image's
      // size as the block, block 0, 0 is the whole image.
      const auto extreme = [&](int column, int row, kuviSize block, bool smallest) {
        const int x0 = column * block.width, y0 = row * block.height;
        T best = image.get(x0, y0);
        for (int y = y0; y < std::min(y0 + block.height, size.height); ++y)
          for (int x = x0; x < std::min(x0 + block.width, size.width); ++x)
            best = smallest ? std::min(best, image.get(x, y)) : std::max(best, image.get(x, y));
        return best;
      };
      ASSERT_TRUE(low.holds([&](int x, int y) { return extreme(x, y, block, true); }));
      ASSERT_TRUE(high.holds([&](int x, int y) { return extreme(x, y, block, false); }));
      ASSERT_EQ(lowest, extreme(0, 0, size, true));
      ASSERT_EQ(highest, extreme(0, 0, size, false));
      // An extreme of the whole image doesn't need the image of its kind.
      T alone = 0;
      // The image of maxima is missing and its step is -1, which must not matter. The overall
      // minimum is left out as well, and the maximum must still come out right.
      ASSERT_EQ(call(image.data(), image.step(), size, low.data(), low.step(), nullptr, -1, block, nullptr, &alone), 0);
      ASSERT_EQ(alone, highest);
    }
}

// `Bound` is the bound itself for one channel, a pointer to one for each written channel for others.
template <class T, class Bound>
void checkCounts(kuvStatus (*call)(const T*, int32_t, kuviSize, uint32_t*, Bound, Bound), int channels, int written) {
  const Tested tested(call);
  const auto bound = [](const T* values) -> Bound {
    if constexpr (std::is_pointer_v<Bound>) return values;
    else return *values;
  };
  // The widest image has 3 * 40000 = 120000 pixels, more than a sum of 16 bits could count.
  for (int width : {1, 7, 9, 33, 100, 40000}) {
    TestImage<T> image(width, 3, channels, width % 2);
    sprinkle(image, width);
    // Both ends belong to the range, so the third channel counts exactly the pixels of 40.
    // Functions for one channel use the first pair, 3 to 200.
    const T low[] = {3, 0, 40}, high[] = {200, 90, 40};
    uint32_t counts[4] = {9, 9, 9, 9};
    ASSERT_EQ(call(image.data(), image.step(), {width, 3}, counts, bound(low), bound(high)), 0);
    for (int c = 0; c < written; ++c) {
      uint32_t want = 0;
      for (int y = 0; y < 3; ++y)
        for (int k = c; k < width * channels; k += channels)
          want += image.get(k, y) >= low[c] && image.get(k, y) <= high[c];
      // A NaN fails both comparisons and an infinity one of them, so neither is expected in a
      // count.
      ASSERT_EQ(counts[c], want);
    }
    ASSERT_EQ(counts[written], 9u);
  }
}

}  // namespace

#define EACH_TYPE(F) F(8u, uint8_t) F(16u, uint16_t) F(16s, int16_t) F(32f, float)
#define EACH_LAYOUT(F, T, TYPE) F(T, TYPE, C1, 1, 1) F(T, TYPE, C3, 3, 3) F(T, TYPE, C4, 4, 4) F(T, TYPE, AC4, 4, 3)

// clang-format off
TEST(Extrema, EveryChannel) {
#define LAYOUT(T, TYPE, L, C, W) \
  checkExtrema<TYPE>(kuviMin_##T##_##L##R, kuviMax_##T##_##L##R, kuviMinMax_##T##_##L##R, C, W);
// LAYOUT is looked up where CHECK is used, not here. The next test defines LAYOUT anew and reuses
// this CHECK, which therefore must not be undefined at the end of this one.
#define CHECK(T, TYPE) EACH_LAYOUT(LAYOUT, T, TYPE)
  EACH_TYPE(CHECK)
#undef LAYOUT
}  // clang-format on

TEST(Extrema, WithTheirPlaces) {
#define LAYOUT(T, TYPE, L, C, W) checkPlaces<TYPE>(kuviMinIndx_##T##_##L##R, kuviMaxIndx_##T##_##L##R, C, W);
  EACH_TYPE(CHECK)
  // An infinity behind many rows without a number is still the extreme.
  TestImage<float> image(100, 200);
  // The one number is +infinity, which is above FLT_MAX: a search for the minimum that started
  // from FLT_MAX would miss it.
  for (int y = 0; y < 200; ++y)
    for (int x = 0; x < 100; ++x) image.set(x, y, x == 9 && y == 180 ? infinity : none);
  float value;
  int32_t x, y;
  ASSERT_EQ(kuviMinIndx_32f_C1R(image.data(), image.step(), {100, 200}, &value, &x, &y), 0);
  EXPECT_TRUE(x == 9 && y == 180 && value == infinity);
}

TEST(Extrema, OfBlocks) {
  checkBlocks<uint8_t>(kuviBlockMinMax_8u_C1R);
  checkBlocks<uint16_t>(kuviBlockMinMax_16u_C1R);
  checkBlocks<int16_t>(kuviBlockMinMax_16s_C1R);
  checkBlocks<float>(kuviBlockMinMax_32f_C1R);
}

TEST(CountInRange, EveryChannel) {
  checkCounts(kuviCountInRange_8u_C1R, 1, 1);
  checkCounts(kuviCountInRange_8u_C3R, 3, 3);
  checkCounts(kuviCountInRange_8u_AC4R, 4, 3);
  checkCounts(kuviCountInRange_32f_C1R, 1, 1);
  checkCounts(kuviCountInRange_32f_C3R, 3, 3);
  checkCounts(kuviCountInRange_32f_AC4R, 4, 3);
  // The range runs from NaN to 1: the 1 counts, the 2 is too large, and the NaN pixel isn't
  // counted although the lower bound stops nothing. checkCounts couldn't expect this, because its
  // >= fails for a NaN bound.
  const float x[] = {1, none, 2};
  uint32_t count = 0;
  EXPECT_EQ(kuviCountInRange_32f_C1R(x, 12, {3, 1}, &count, none, 1), 0);
  EXPECT_EQ(count, 1u);  // a lower bound that is no number bounds nothing
}

TEST(Median, OfThreePlanes) {
  for (int width : testWidths) {
    const TestImage<uint8_t> a(width, 2, 1, 0, 1), b(width, 2, 1, 0, 2), c(width, 2, 1, 0, 3);
    TestImage<uint8_t> dst(width, 2, 1, 5, 4);
    const uint8_t* planes[] = {a.data(), b.data(), c.data()};
    ASSERT_EQ(kuviMedian_8u_P3C1R(planes, a.step(), dst.data(), dst.step(), {width, 2}), 0);
    ASSERT_TRUE(dst.holds([&](int x, int y) {
      uint8_t v[] = {a.get(x, y), b.get(x, y), c.get(x, y)};
      std::sort(v, v + 3);
      return v[1];
    }));
  }
}

TEST(Extrema, OrderOfChecks) {
  uint8_t a[4] = {}, r[4] = {};
  int32_t i = 0;
  uint32_t n = 0;
  // The third channel has its bounds reversed, 9 above 0, which gives the bad range once pointers,
  // step and size have passed.
  const uint8_t low[] = {0, 0, 9}, high[] = {9, 9, 0};
  // The missing third plane is found after the size is checked, while a null destination is found
  // before it. The last three cases show both.
  const uint8_t* planes[] = {a, a, nullptr};
  const kuviSize some = {2, 2}, empty = {0, 2};
  // Most calls have more than one error, so the expected status fixes the order of the checks.
  // CountInRange reports a step of 0 before an empty size, while BlockMinMax reports its empty
  // block before the step of 0. With blocks of 1 x 1 the result is 2 bytes wide, so its step of 1
  // is too short.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviMinMax_8u_C1R(a, 2, empty, r, nullptr), kuvStatusNullPointer},
      {kuviMax_8u_C1R(a, 2, empty, r), kuvStatusBadSize},
      {kuviMinIndx_8u_C1R(a, 2, empty, r, &i, nullptr), kuvStatusNullPointer},
      {kuviMinIndx_8u_C1R(a, 2, empty, r, &i, &i), kuvStatusBadSize},
      {kuviBlockMinMax_8u_C1R(a, 0, empty, nullptr, 0, nullptr, 0, empty, r, r), kuvStatusNullPointer},
      {kuviBlockMinMax_8u_C1R(a, 0, some, r, 0, nullptr, 0, empty, r, r), kuvStatusBadSize},
      {kuviBlockMinMax_8u_C1R(a, 1, some, r, 9, nullptr, 0, some, r, r), kuvStatusBadStep},
      {kuviBlockMinMax_8u_C1R(a, 2, some, r, 1, nullptr, 0, {1, 1}, r, r), kuvStatusBadStep},
      {kuviCountInRange_8u_C3R(a, 0, empty, &n, low, nullptr), kuvStatusNullPointer},
      {kuviCountInRange_8u_C3R(a, 0, empty, &n, low, high), kuvStatusBadStep},
      {kuviCountInRange_8u_C3R(a, 1, empty, &n, low, high), kuvStatusBadSize},
      {kuviCountInRange_8u_C3R(a, 1, some, &n, low, high), kuvStatusBadRange},
      {kuviMedian_8u_P3C1R(planes, 2, nullptr, 2, empty), kuvStatusNullPointer},
      {kuviMedian_8u_P3C1R(planes, 2, r, 2, empty), kuvStatusBadSize},
      {kuviMedian_8u_P3C1R(planes, 2, r, 2, some), kuvStatusNullPointer},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
