// The Wiener filter, bit for bit against window sums that are moved one element at a time.
#include <algorithm>
#include <array>
#include <cmath>

#include "kuvi/filter.h"
#include "support/guarded.h"

namespace {

// Results must match to the last bit, so the reference repeats the order in which floats are added
// and not just the formula. windowSums() gives the sums of values and of squares per window, and
// denoises() makes a spread and a noise from them, then checks both the levels written back and
// each output element. run() derives the mask from the sizes of the two images and places the
// source pointer. checkAll() takes the four layouts of a type through masks, anchors and widths.
template <class T>
struct Form {
  kuvStatus (*run)(const T*, int32_t, T*, int32_t, kuviSize, kuviSize, kuviPoint, float*, uint8_t*);
  // The two differ for AC4, which has four channels and leaves the last one of the destination as
  // it was.
  int channels, filtered;
};
// The order matters, because tests pick a layout by its index: 1 is C3 and 2 is C4.
#define FORMS(TYPE)                                                                        \
  {{kuviFilterWiener_##TYPE##_C1R, 1, 1}, {kuviFilterWiener_##TYPE##_C3R, 3, 3},           \
   {kuviFilterWiener_##TYPE##_C4R, 4, 4}, {kuviFilterWiener_##TYPE##_AC4R, 4, 3}}
const Form<uint8_t> forms8u[] = FORMS(8u);
const Form<int16_t> forms16s[] = FORMS(16s);
const Form<float> forms32f[] = FORMS(32f);

using Levels = std::array<float, 4>;
using Plane = std::vector<std::vector<float>>;

// The sums of one channel's values, or of their squares, under each mask. Doubles hold those of small 8u masks exactly.
template <class Sum, class T>
Plane windowSums(const TestImage<T>& area, int channel, kuviSize roi, kuviSize mask, bool squares) {
  const auto v = [&](int x, int y) {
    const Sum value = area.get(x * area.channels + channel, y);
    return squares ? value * value : value;
  };
  const bool single = area.channels == 1;
  const int span = mask.width;
  std::vector<Sum> sums(roi.width);
  for (int x = 0; x < roi.width; ++x) {
    // The first windows are summed in full. For one channel and a width of 10 these are x = 0 to
    // 3; 4 to 7 gather the change over all rows and add it to their neighbour's sum; 8 and 9 start
    // from that sum and update it row by row. In floats the three ways may round differently.
    const bool direct = x < (single ? 4 : 1), rowByRow = single && x >= roi.width / 4 * 4;
    Sum sum = !direct && rowByRow ? sums[x - 1] : 0;
    for (int y = 0; y < mask.height; ++y) {
      for (int k = 0; k < span && direct; ++k) sum += v(x + k, y);
      if (!direct) sum = sum - v(x - 1, y) + v(x - 1 + span, y);
    }
    sums[x] = direct || rowByRow ? sum : sums[x - 1] + sum;
  }
  // The rows are stored as floats, while sums keeps its own type and is carried on to the next
  // row.
  Plane plane(1, {sums.begin(), sums.end()});
  // Each turn makes the row below: the line at top leaves the windows and the one at bottom enters
  // them.
  for (int top = 0, bottom = mask.height; top + 1 < roi.height; ++top, ++bottom) {
    const auto c = [&](int x) { return v(x, bottom) - v(x, top); };
    Sum change = 0;
    for (int k = 0; k < span; ++k) change = change - v(k, top) + v(k, bottom);
    for (int x = 0; x < roi.width; ++x) {
      // With one channel and a mask 3 or 5 wide, each sum takes its own column changes in a fixed
      // order. Otherwise one running change slides along the row, and its rounding errors slide
      // with it.
      if (single && span == 3) sums[x] = c(x) + c(x + 1) + (c(x + 2) + sums[x]);
      else if (single && span == 5) sums[x] = c(x + 4) + sums[x] + (c(x) + c(x + 1) + (c(x + 2) + c(x + 3)));
      else sums[x] += change;
      // The next step would read at x + span, which is past the end of the area for the last
      // window.
      if (x + 1 == roi.width) break;
      // The same four terms are added in another order for squares than for values, which shows in
      // the last bits.
      change += squares ? v(x + span, bottom) - v(x, bottom) - (v(x + span, top) - v(x, top))
                        : v(x, top) - v(x + span, top) + v(x + span, bottom) - v(x, bottom);
    }
    plane.emplace_back(sums.begin(), sums.end());
  }
  return plane;
}

// The mean of one channel of a row, with as many sums taking turns as its layout has.
double meanOf(const std::vector<float>& row, int channels) {
  const int n = static_cast<int>(row.size());
  float s[16] = {};
  if (channels > 1) {
    // Three channels use four sums in turn and four channels two; those not used stay 0.
    for (int x = 0; x < n; ++x) s[x % (channels == 3 ? 4 : 2)] += row[x];
    return (s[0] + s[2] + (s[1] + s[3])) * (1.0 / n);
  }
  for (int x = 0; x < n / 16 * 16; ++x) s[x % 16] += row[x];
  for (int k = 0; k < 4; ++k) s[k] = s[k] + s[8 + k] + (s[4 + k] + s[12 + k]);
  // What is left goes to the four sums by position, but an odd last element goes to the first. For
  // 19 values, 16 and 17 go to sums 0 and 1, and 18 to sum 0 and not 2.
  for (int x = n / 16 * 16; x < n; ++x) s[x < n / 2 * 2 ? x % 4 : 0] += row[x];
  // The halves are added in double, cut to a float, and only then divided, so the result is
  // rounded more than once.
  return static_cast<float>(static_cast<float>(double{s[0] + s[2]} + (s[1] + s[3])) / static_cast<double>(n));
}

template <class T>
float squaredRange(const TestImage<T>& area, int filtered) {
  // For integers this is the square of the type's whole range, 255 or 65535, whatever the picture
  // holds.
  if (std::is_integral_v<T>) return sizeof(T) == 1 ? 65025.0f : 4294836225.0f;
  // For floats the range comes from the picture itself, with the margins under the mask included
  // but a channel that isn't filtered left out.
  float lowest = INFINITY, highest = -INFINITY;
  for (int y = 0; y < area.height; ++y)
    for (int k = 0; k < area.width * area.channels; ++k)
      if (k % area.channels < filtered)
        lowest = std::min<float>(lowest, area.get(k, y)), highest = std::max<float>(highest, area.get(k, y));
  return (highest - lowest) * (highest - lowest);
}

template <class T>
kuvStatus run(Form<T> form, const TestImage<T>& area, const TestImage<T>& dst, kuviPoint anchor, Levels& levels) {
  // The area is larger than the region by the mask less one, so the mask follows from the two
  // sizes and needs no argument.
  const kuviSize roi{dst.width, dst.height}, mask{area.width - roi.width + 1, area.height - roi.height + 1};
  int32_t bytes = 0;
  EXPECT_EQ(kuviFilterWienerGetBufferSize(roi, mask, form.channels, &bytes), kuvStatusOk);
  // The anchor counts from the last column and row of the mask. With a 5 x 2 mask and anchor {0,
  // 1} the source starts at (4, 0), and the first window begins at the area's first pixel.
  return form.run(area.at(mask.width - 1 - anchor.x, mask.height - 1 - anchor.y), area.step(), dst.data(), dst.step(),
                  roi, mask, anchor, levels.data(), GuardedBlock(bytes).data());
}

template <class T>
::testing::AssertionResult denoises(Form<T> form, kuviSize roi, kuviSize mask, kuviPoint anchor, Levels levels,
                                    int flatChannel = -1) {
  const int channels = form.channels;
  TestImage<T> area(roi.width + mask.width - 1, roi.height + mask.height - 1, channels, 3, 1,
                    roi.width % 2 ? Guard::first : Guard::last);
  // 33025 squares of 255 are 2147450625, which fits 31 bits; one more does not. Above that the
  // sums are taken in floats even for bytes.
  const bool hugeMask = mask.width * mask.height > 33025;
  for (int y = 0; y < area.height; ++y)
    for (int k = 0; k < area.width * channels; ++k) {
      if (k % channels == flatChannel) area.set(k, y, std::is_integral_v<T> ? T(200) : T(0.2));
      else if (std::is_floating_point_v<T>)
        area.set(k, y, area.get(k, y) / (k % channels == 3 ? 3 : 7));  // with all digits
      else if (hugeMask) area.set(k, y, static_cast<T>(255 - static_cast<int>(area.get(k, y)) % 16));
    }
  const TestImage<T> dst(roi.width, roi.height, channels, 1, 2);
  // The filter reads the levels and may write estimates over them, so it gets a copy. The
  // originals are needed below to work out what it should have written.
  Levels written = levels;
  EXPECT_EQ(run(form, area, dst, anchor, written), kuvStatusOk);

  const float perPixel = 1.0f / static_cast<float>(mask.width * mask.height), range = squaredRange(area, form.filtered);
  // One filtered level below 2^-23 is enough to have the noise of all filtered channels estimated
  // and the given levels ignored.
  const bool estimates = *std::min_element(levels.begin(), levels.begin() + form.filtered) < 0x1p-23f;
  const auto sums = sizeof(T) == 1 && !hugeMask ? windowSums<double, T> : windowSums<float, T>;
  Plane values[4], powers[4];
  Levels noise{};
  for (int c = 0; c < form.filtered; ++c) {
    values[c] = sums(area, c, roi, mask, false);
    powers[c] = sums(area, c, roi, mask, true);
    double total = 0;
    for (int y = 0; y < roi.height; ++y) {
      // From here on powers holds the sum of squares less the squared sum over the count, which is
      // the variance times the size of the mask. Rounding may take it below 0, hence the limit.
      for (int x = 0; x < roi.width; ++x)
        powers[c][y][x] = std::max(powers[c][y][x] - values[c][y][x] * values[c][y][x] * perPixel, 0.0f);
      total += meanOf(powers[c][y], channels);
    }
    // The noise is in the same unit, so the two can be compared without a division. A level of
    // 0.01 for bytes under a 3 x 3 mask is 0.01 * 9 * 65025 = 5852.25. An estimate is the mean of
    // the row means.
    noise[c] = estimates ? float(total / roi.height) : levels[c] * float(mask.width) * float(mask.height) * range;
    const float scale = sizeof(T) == 1 ? 1.5378700e-05f : 2.3283775e-10f;
    // An estimate goes back to the caller as a level: the mask's size and the squared range are
    // divided out again. For integers the latter is done by a constant, 1 / 65025 for bytes.
    if (estimates) levels[c] = std::is_integral_v<T> ? scale * perPixel * noise[c] : perPixel * noise[c] / range;
  }
  EXPECT_EQ(written, levels);
  return dst.holds([&](int k, int y) -> T {
    const int x = k / channels, c = k % channels;
    if (c >= form.filtered) return dst.old(k, y);
    const float v = area.get(k + (mask.width - 1 - anchor.x) * channels, y + mask.height - 1 - anchor.y);
    // Raising the power to the noise keeps the factor below between 0 and 1. With power 400 and
    // noise 100 three quarters of the distance to the mean stay: 20 around a mean of 10 becomes
    // 17.5. With next to no noise the value is passed through, which also avoids 0 / 0.
    const float mean = perPixel * values[c][y][x], power = std::max(powers[c][y][x], noise[c]);
    const float result = noise[c] < 0x1p-23f ? v : mean + (v - mean) * ((power - noise[c]) / power);
    return static_cast<T>(std::is_integral_v<T> ? std::nearbyint(result) : result);
  }) << "; mask "
     << mask.width << " x " << mask.height;
}

template <class T>
void checkAll(const Form<T> (&forms)[4]) {
  // The widths 3 and 5 have their own order of sums for one channel, and 4 and 2 take the general
  // one. The anchors are in the middle and in corners.
  const std::pair<kuviSize, kuviPoint> masks[] = {
      {{3, 3}, {1, 1}}, {{5, 2}, {0, 1}}, {{4, 7}, {3, 0}}, {{2, 2}, {0, 0}}};
  for (const Form<T>& form : forms)
    for (const auto& [mask, anchor] : masks)
      for (int width : testWidths) {
        const Tested tested(form.run);
        ASSERT_TRUE(denoises(form, {width, 1 + width % 6}, mask, anchor, {0.01f, 0.05f, 0.002f, 0.03f}));
        // One level that counts as 0 has all of them estimated.
        Levels levels{0.1f, 0.1f, 0.1f, 0.1f};
        // 2^-23 is about 1.19e-7, so 1e-7 and negative zero both count as 0. It is the last
        // filtered channel, since the fourth level of AC4 would have no effect.
        levels[form.filtered - 1] = width % 2 ? -0.0f : 1e-7f;
        ASSERT_TRUE(denoises(form, {width, 5}, mask, anchor, levels));
      }
}

TEST(Wiener, Bytes) { checkAll(forms8u); }
TEST(Wiener, Words) { checkAll(forms16s); }
TEST(Wiener, Floats) { checkAll(forms32f); }

TEST(Wiener, BrightBytesUnderAMaskWhoseSquaresPass31Bits) {
  // 200 * 190 = 38000 pixels are over the limit of 33025, so the bytes are set to 240 or more.
  // Even 38000 squares of 240 come to 2188800000, past 2^31.
  EXPECT_TRUE(denoises(forms8u[0], {9, 3}, {200, 190}, {100, 90}, {0.0001f}));
}

TEST(Wiener, AFlatChannelStaysAsItIsAndTheOthersAreFiltered) {
  // Levels of {} are zeros, so the noise is estimated. For C1 the flat channel is the only one,
  // and for AC4 it is the one that isn't filtered.
  for (const Form<uint8_t>& form : forms8u) EXPECT_TRUE(denoises(form, {20, 4}, {3, 3}, {1, 1}, {}, form.channels - 1));
  EXPECT_TRUE(denoises(forms16s[2], {20, 4}, {4, 4}, {1, 1}, {}, 3));
  EXPECT_TRUE(denoises(forms32f[1], {20, 4}, {3, 3}, {1, 1}, {}, 0));
}

TEST(Wiener, FloatsMayHaveAnyUnit) {
  // A power of two scales floats without rounding, so the two results can be compared exactly. The
  // levels must be equal because they are relative to the squared range.
  constexpr float unit = 0x1p-24f;
  TestImage<float> area(20, 20), small(20, 20);
  for (int k = 0; k < 400; ++k) small.set(k % 20, k / 20, area.get(k % 20, k / 20) * unit);
  for (float level : {0.0f, 0.05f}) {
    const TestImage<float> dst(16, 16), smallDst(16, 16);
    Levels levels{level}, same{level};
    ASSERT_EQ(run(forms32f[0], area, dst, {2, 2}, levels), kuvStatusOk);
    ASSERT_EQ(run(forms32f[0], small, smallDst, {2, 2}, same), kuvStatusOk);
    EXPECT_EQ(same, levels);
    EXPECT_TRUE(smallDst.holds([&](int x, int y) { return dst.get(x, y) * unit; }));
  }
}

TEST(Wiener, ConstantFloatsHaveALevelThatTheNextCallAccepts) {
  TestImage<float> area(8, 8);
  for (int k = 0; k < 64; ++k) area.set(k % 8, k / 8, 0.1f);
  const TestImage<float> dst(4, 4);
  Levels levels{};
  ASSERT_EQ(run(forms32f[0], area, dst, {0, 0}, levels), kuvStatusOk);
  // The picture's range is 0, and dividing an estimate by it would give no finite level. The last
  // test shows that NaN is refused as a level.
  EXPECT_EQ(levels[0], 0);
  EXPECT_TRUE(dst.holds([](int, int) { return 0.1f; }));
}

TEST(Wiener, SizesAndErrorsInTheirOrder) {
  int32_t bytes = 0;
  EXPECT_EQ(kuviFilterWienerGetBufferSize({10, 1}, {3, 3}, 1, &bytes), kuvStatusOk);
  EXPECT_EQ(bytes, 271);
  EXPECT_EQ(kuviFilterWienerGetBufferSize({10, 1}, {3, 3}, 4, &bytes), kuvStatusOk);
  EXPECT_EQ(kuviFilterWienerGetBufferSize({0, 1}, {1, 5}, 2, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilterWienerGetBufferSize({0, 1}, {1, 5}, 2, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuviFilterWienerGetBufferSize({1, 1}, {1, 5}, 2, &bytes), kuvStatusBadChannelCount);
  EXPECT_EQ(kuviFilterWienerGetBufferSize({1, 1}, {1, 5}, 1, &bytes), kuvStatusBadMaskSize);
  EXPECT_EQ(kuviFilterWienerGetBufferSize({1 << 26, 1}, {3, 3}, 4, &bytes), kuvStatusSizeTooLarge);
  // The size for four channels is looked at only here, so that it also shows the failed calls in
  // between to have left it alone.
  EXPECT_EQ(bytes, 719);

  const TestImage<uint8_t> image(4, 4, 3);
  const GuardedBlock buffer(bytes);
  const auto run = [&](kuviSize roi, kuviSize mask, kuviPoint anchor, int step, float lastLevel) {
    // The leading 0 asks for an estimate, yet the last level is still checked. The calls below
    // vary it.
    float levels[] = {0, 0.5f, lastLevel};
    return kuviFilterWiener_8u_C3R(image.data(), 12, image.data(), step, roi, mask, anchor, levels, buffer.data());
  };
  EXPECT_EQ(kuviFilterWiener_8u_C3R(image.data(), 0, image.data(), 0, {}, {}, {}, nullptr, buffer.data()),
            kuvStatusNullPointer);
  EXPECT_EQ(run({0, 2}, {1, 3}, {3, 3}, 0, 1), kuvStatusBadSize);
  EXPECT_EQ(run({2, 2}, {3, 1}, {3, 3}, 0, 1), kuvStatusBadMaskSize);
  // With a mask of 3 the anchor may be 0 to 2 on each axis; the next call has 2 and gets on to the
  // step.
  for (kuviPoint anchor : {kuviPoint{3, 0}, {0, -1}}) EXPECT_EQ(run({2, 2}, {3, 3}, anchor, 0, 1), kuvStatusBadAnchor);
  EXPECT_EQ(run({2, 2}, {3, 3}, {2, 2}, 0, 1), kuvStatusBadStep);
  // A level has to be below 1 and not negative. NaN fails too, so the check can't just look for
  // values outside the range.
  for (float level : {1.0f, -0.1f, NAN}) EXPECT_EQ(run({2, 2}, {3, 3}, {2, 2}, 12, level), kuvStatusBadNoiseLevel);
  EXPECT_TRUE(image.unchanged() && buffer.untouched());
}

}  // namespace
