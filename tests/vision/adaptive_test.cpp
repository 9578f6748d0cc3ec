// Adaptive thresholds against means taken pixel by pixel.
#include <cmath>
#include <functional>

#include "support/regions.h"

namespace {

using Image = BorderedImage<uint8_t>;
// What a call writes for a pixel greater than its threshold, and for one that is not.
constexpr uint8_t above = 200, below = 17;

// A threshold with a square mask: the box, unless `gauss` is set.
struct Threshold {
  int side;
  // Subtracted from the mean: a pixel is above if it is greater than mean - delta, so a larger
  // delta lets more pixels pass.
  float delta;
  bool gauss = false;
  // Zero or less asks for a value derived from the side, as in tapsOf().
  float sigma = 0;

  // Into dst, or in place if that is null.
  kuvStatus run(const Image& src, TestImage<uint8_t>* dst) const {
    const kuviSize mask = {side, side};
    int32_t specBytes = 0, bytes = 0;
    // The buffer size from this query serves the box as well; the Queries test holds the two
    // queries to the same answer.
    EXPECT_EQ(kuviThresholdAdaptiveGaussGetBufferSize(src.size, mask, kuvDataType8u, 1, &specBytes, &bytes), 0);
    const GuardedBlock buffer(bytes), original(specBytes);
    if (!gauss)
      return dst ? kuviThresholdAdaptiveBox_8u_C1R(src.data(), src.step(), dst->data(), dst->step(), src.size, mask,
                                                   delta, above, below, src.type, src.value[0], buffer.data())
                 : kuviThresholdAdaptiveBox_8u_C1IR(src.data(), src.step(), src.size, mask, delta, above, below,
                                                    src.type, src.value[0], buffer.data());

    // A copy of the specification must do, at any address.
    EXPECT_EQ(kuviThresholdAdaptiveGaussInit({1, 1}, mask, kuvDataType8u, 1, sigma,
                                             original.as<ThresholdAdaptiveGaussSpec>()),
              0);
    // The specification was initialized for a region of 1 x 1 but serves src.size, so it must not
    // depend on the region.
    const std::vector<uint8_t> copy(original.data(), original.data() + specBytes);
    // Clears the first block, so a specification that still pointed into it would give wrong
    // results.
    std::memset(original.data(), 0, specBytes);
    const auto* spec = reinterpret_cast<const ThresholdAdaptiveGaussSpec*>(copy.data());
    return dst ? kuviThresholdAdaptiveGauss_8u_C1R(src.data(), src.step(), dst->data(), dst->step(), src.size, delta,
                                                   above, below, src.type, src.value[0], spec, buffer.data())
               : kuviThresholdAdaptiveGauss_8u_C1IR(src.data(), src.step(), src.size, delta, above, below, src.type,
                                                    src.value[0], spec, buffer.data());
  }

  // Both forms give greater(x, y, in place).
  void check(const Image& src, const std::function<bool(int, int, bool)>& greater) const {
    SCOPED_TRACE((gauss ? "Gauss, " : "box, ") + describe(src.size, src.type) + ", side " + std::to_string(side) +
                 ", delta " + std::to_string(delta));
    TestImage<uint8_t> dst(src.size.width, src.size.height, 1, 3);
    ASSERT_EQ(run(src, &dst), 0);
    ASSERT_TRUE(dst.holds([&](int x, int y) { return greater(x, y, false) ? above : below; }));
    // The form in place runs last, because it overwrites the pixels that the other form reads.
    ASSERT_EQ(run(src, nullptr), 0);
    ASSERT_TRUE(src.holds([&](int x, int y) { return greater(x, y, true) ? above : below; }));
  }
};

// Calls check(image, side, delta) for many borders, sizes and masks. Every other image is nearly flat, so that its
// pixels lie next to their thresholds.
template <class Check>
void eachCase(Check check) {
  // The number of the case. It picks the size, the seed and the delta, so the loops need not try
  // every combination.
  int turn = 0;
  for (int side : {3, 5, 7, 9, 19}) {
    for (kuviBorderType border : borderTypes({kuvBorderReplicate, kuvBorderConstant})) {
      for (bool calm : {false, true}) {
        ++turn;
        // Every eleventh image is at least as large as the mask both ways: side 3 at turn 11 gives
        // 14 x 5. The others cycle through the eight region sizes, many of them smaller than the
        // mask; the remainder 8 wraps to the first.
        const kuviSize size = turn % 11 == 0 ? kuviSize{side + turn % 40, side + turn % 3} : regionSizes[turn % 9 % 8];
        Image src(size, 1, marginsOf({side, side}), border, 1, turn);
        // The integer division lifts the value by one for every 40 steps of x + y. Every third
        // turn adds a slope of one per pixel, x - y.
        if (calm) paint(src.memory, [&](int x, int y) { return turn + (x + y) / 40 + (turn % 3 ? 0 : x - y); });
        check(src, side, calm ? 0 : std::array{0.5f, -0.5f, 30.f, -7.3f, 255.f}[turn % 5]);
      }
    }
  }
}

void checkBox(const Image& src, int side, float delta) {
  Threshold{side, delta}.check(src, [&](int x, int y, bool) {
    double sum = 0;
    // In C++ -side / 2 is (-side) / 2, rounded toward zero, so side 3 runs from -1 to 1.
    for (int dy = -side / 2; dy <= side / 2; ++dy)
      for (int dx = -side / 2; dx <= side / 2; ++dx) sum += src.extended(x + dx, y + dy);
    // Both sides are multiplied by the area, so the sum stays whole and nothing is lost in a
    // division. For side 3 on a flat image of 100, 900 - 900 > -4.5 holds with delta 0.5, while 0
    // > 0 fails with delta 0. The area times delta is rounded to float first, which is part of the
    // expected result.
    return double(side * side) * src.extended(x, y) - sum > -double(float(side * side) * delta);
  });
}

TEST(AdaptiveBox, ComparesWithTheExactMean) { eachCase(checkBox); }

TEST(AdaptiveBox, LargeMasksLoseNothing) {
  // A bright and flat image is just above its threshold with the least delta.
  for (int side : {301, 2051, 2053}) {
    // The border repeats the edge, so every pixel under the mask is 255 however far it reaches.
    // For side 2053 the sum is 4214809 * 255 = 1074776295, just over 2^30; for 2051 it is just
    // under.
    Image src({18, 3}, 1, {}, kuvBorderReplicate);
    for (float delta : {0.f, 1e-9f}) {
      paint(src.memory, [](int, int) { return 255; });
      // With delta 0 each pixel equals its threshold and is not greater; the smallest positive
      // delta must already change that.
      Threshold{side, delta}.check(src, [&](int, int, bool) { return delta > 0; });
    }
  }
  // Beyond 32 bits: two pixels that are 255 and 0 against a constant 0 or 255.
  for (int around : {0, 255}) {
    Image src({2, 1}, 1, {}, kuvBorderConstant);
    src.value[0] = static_cast<uint8_t>(around);
    paint(src.memory, [](int x, int) { return x == 0 ? 255 : 0; });
    // The full sum can be 2999 * 2999 * 255 = 2293470255, more than a signed 32-bit integer holds.
    // The mean is almost the surrounding value, so the thresholds are near 1 and 254, and only the
    // pixel of 255 passes.
    Threshold{2999, around ? 1.f : -1.f}.check(src, [](int x, int, bool) { return x == 0; });
  }
}

// Makes the normalized weights of a Gaussian in float. The order of additions matters, since the
// results must match to the last bit.
std::vector<float> tapsOf(int side, float sigma) {
  // Side 3 gives 0.8 and side 5 gives 1.1. A NaN fails this comparison and is kept.
  if (sigma <= 0) sigma = ((side - 1) * 0.5f - 1) * 0.3f + 0.8f;
  std::vector<float> taps;
  float sum = 0;
  for (int i = -side / 2; i <= side / 2; ++i)
    sum += taps.emplace_back(float(std::exp(double(-float(i * i) / (sigma * (sigma + sigma))))));
  // Multiplies by the reciprocal, which is itself rounded; dividing each tap by the sum could give
  // other last bits.
  for (float& tap : taps) tap *= 1 / sum;
  return taps;
}

// The threshold of one pixel, in the order of operations that callers' results depend on.
float gaussThreshold(const Image& src, const std::vector<float>& t, float delta, int x, int y, bool rowsFirst) {
  const int side = static_cast<int>(t.size()), r = side / 2;
  // Adds the two samples at equal distance from the centre before weighting them, from the
  // outermost pair inward. With r = 3 these are 0 and 6, 1 and 5, 2 and 4; the centre is left to
  // the caller.
  const auto pairs = [&](float sum, const std::vector<float>& v) {
    for (int i = 0; i < r; ++i) sum += (v[i] + v[2 * r - i]) * t[i];
    return sum;
  };
  // Weights the samples one by one from first to last, starting at the given sum.
  const auto inTurn = [&](float sum, const std::vector<float>& v) {
    for (int i = 0; i < side; ++i) sum += v[i] * t[i];
    return sum;
  };
  std::vector<float> line(side), first(side);
  // The first pass reduces each row of the window, or each column if rowsFirst is false, to one
  // value; the second pass then combines these across.
  for (int i = 0; i < side; ++i) {
    for (int j = 0; j < side; ++j)
      line[j] = rowsFirst ? src.extended(x + j - r, y + i - r) : src.extended(x + i - r, y + j - r);
    // Sides up to 5 add the centre last in either direction. Larger ones go in turn along rows,
    // but begin with the centre along columns.
    first[i] = r < 3 ? pairs(0, line) + line[r] * t[r] : rowsFirst ? inTurn(0, line) : pairs(line[r] * t[r], line);
  }
  if (r < 3) return pairs(0, first) + first[r] * t[r] - delta;
  // Delta joins at different places: it starts the sum when rows came first, and otherwise follows
  // the centre, before the pairs. For small masks it is taken off at the very end.
  return rowsFirst ? inTurn(-delta, first) : first[r] * t[r] - delta + pairs(0, first);
}

TEST(AdaptiveGauss, ComparesWithTheRoundedMean) {
  eachCase([](const Image& src, int side, float delta) {
    // Covers a given sigma and both ways to ask for a derived one, negative and zero.
    const float sigma = src.type & kuvBorderInMemTop ? 1.7f : src.type & kuvBorderInMemLeft ? -1 : 0;
    const std::vector<float> taps = tapsOf(side, sigma);
    const int r = side / 2;
    // There is an interior if all four sides are in memory or if the mask fits into the region
    // both ways.
    const bool hasInterior = (src.type & 0xF0) == 0xF0 || (side <= src.size.width && side <= src.size.height);
    Threshold{side, delta, true, sigma}.check(src, [&](int x, int y, bool inPlace) {
      const Margins& m = src.margins;
      // The whole window must lie in memory, margins included. For a 33 x 9 region without margins
      // and side 5, x runs from 2 to 30 and y from 2 to 6.
      const bool interior = hasInterior && x - r >= -m.left && y - r >= -m.top && x + r < src.size.width + m.right &&
                            y + r < src.size.height + m.bottom;
      // Only interior pixels of the form in place take rows first; all others take columns first.
      return src.extended(x, y) > gaussThreshold(src, taps, delta, x, y, inPlace && interior);
    });
  });
}

TEST(Adaptive, CasesWithoutAMean) {
  // With side 1 the mean is the pixel itself, so it is not greater at delta 0 but is at 0.5. With
  // side 3 a delta of 255.5 puts every threshold below 0, and -255 puts it at 255 or more. A NaN
  // makes each comparison false.
  const struct {
    int side;
    float delta;
    bool greater;
  } cases[] = {{3, 255.5f, true}, {3, INFINITY, true}, {3, -255, false}, {3, NAN, false},
               {1, 0, false},     {1, 0.5f, true},     {1, NAN, false}};
  for (const auto& c : cases)
    for (bool gauss : {false, true})
      Threshold{c.side, c.delta, gauss}.check(Image({17, 3}, 1, {}, kuvBorderReplicate),
                                              [&](int, int, bool) { return c.greater; });
  // A NaN sigma makes the threshold NaN, so every pixel counts as below, although a delta of 9 is
  // positive.
  Threshold{3, 9, true, NAN}.check(Image({17, 3}, 1, {}, kuvBorderReplicate), [](int, int, bool) { return false; });
}

TEST(Adaptive, Queries) {
  const struct {
    kuviSize size, mask;
    kuviDataType type;
    int channels, answer;  // the size, or the error
  } cases[] = {{{100, 50}, {5, 5}, 1, 1, (128 * 5 + 416 * 6 + 64) + 2 * 224 + 2 * 128 + 640},
               {{4, 50}, {5, 5}, 1, 1, (32 * 5 + 32 * 6 + 64) + 448},
               {{0, 1}, {2, 2}, 5, 3, kuvStatusBadSize},
               {{1, 1}, {2, 2}, 5, 3, kuvStatusBadMaskSize},
               {{1, 1}, {3, 5}, 5, 3, kuvStatusBadMaskSize},
               {{1, 1}, {-1, -1}, 5, 3, kuvStatusBadMaskSize},
               {{1, 1}, {3, 3}, 5, 3, kuvStatusBadDataType},
               {{1, 1}, {3, 3}, 1, 3, kuvStatusBadChannelCount},
               {{1 << 28, 9}, {3, 3}, 1, 1, kuvStatusSizeTooLarge},
               {{INT32_MAX, INT32_MAX}, {INT32_MAX, INT32_MAX}, 1, 1, kuvStatusSizeTooLarge}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    // Errors are negative and sizes positive, so this gives the error itself or 0 for success.
    const kuvStatus status = std::min(c.answer, 0);
    int32_t box = 0, gauss = 0, specBytes = 0;
    // A null output must be reported first, even for rows whose other arguments are bad too.
    EXPECT_EQ(kuviThresholdAdaptiveBoxGetBufferSize(c.size, c.mask, c.type, c.channels, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(kuviThresholdAdaptiveGaussGetBufferSize(c.size, c.mask, c.type, c.channels, nullptr, &gauss),
              kuvStatusNullPointer);
    EXPECT_EQ(kuviThresholdAdaptiveGaussInit(c.size, c.mask, c.type, c.channels, 0, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(kuviThresholdAdaptiveBoxGetBufferSize(c.size, c.mask, c.type, c.channels, &box), status);
    EXPECT_EQ(kuviThresholdAdaptiveGaussGetBufferSize(c.size, c.mask, c.type, c.channels, &specBytes, &gauss), status);
    // This is the size on success and 0 on an error, where the answer and the status cancel out.
    EXPECT_EQ(box, c.answer - status);
    EXPECT_EQ(gauss, box);
    EXPECT_EQ(specBytes, status ? 0 : 60);
    if (status == kuvStatusSizeTooLarge) continue;
    const GuardedBlock spec(60);
    EXPECT_EQ(kuviThresholdAdaptiveGaussInit(c.size, c.mask, c.type, c.channels, 0,
                                             spec.as<ThresholdAdaptiveGaussSpec>()),
              status);
    // A failed initialization must leave the block as it was, and a successful one must write to
    // it.
    EXPECT_EQ(spec.untouched(), status != kuvStatusOk);
  }
}

// Every argument begins bad; each line mends one and names the next error.
TEST(Adaptive, ChecksInOrder) {
  TestImage<uint8_t> image(1, 1);
  const GuardedBlock block(52);
  const auto spec = block.as<ThresholdAdaptiveGaussSpec>();
  uint8_t memory[512], *buffer = nullptr;
  int32_t width = 0, side = 2, border = 0xF3;
  // Runs both functions with the present values of the captured variables. The step stays 0
  // throughout, which the calls accept for this image of a single row.
  const auto call = [&] {
    return std::pair(kuviThresholdAdaptiveBox_8u_C1IR(image.data(), 0, {width, 1}, {side, side}, 0, 1, 2, border, 0,
                                                      buffer),
                     kuviThresholdAdaptiveGauss_8u_C1IR(image.data(), 0, {width, 1}, 0, 1, 2, border, 0, spec, buffer));
  };
  using Both = std::pair<kuvStatus, kuvStatus>;
  EXPECT_EQ(call(), Both(kuvStatusNullPointer, kuvStatusNullPointer));
  // The comma mends one argument and then calls; the inner parentheses keep the macro from
  // splitting at that comma.
  EXPECT_EQ((buffer = memory, call()), Both(kuvStatusBadSize, kuvStatusBadSize));
  // Gauss has no mask argument, as its side comes from the specification, so it goes on to the
  // border while the box stops at the mask.
  EXPECT_EQ((width = 1, call()), Both(kuvStatusBadMaskSize, kuvStatusBadBorder));
  EXPECT_EQ((side = 3, call()), Both(kuvStatusBadBorder, kuvStatusBadBorder));
  EXPECT_EQ((border = 0x101, call()), Both(kuvStatusBadBorder, kuvStatusBadBorder));
  EXPECT_TRUE(image.unchanged());
  border = kuvBorderReplicate;
  // The block has not been initialized yet. Whatever its first byte says, Gauss must refuse it,
  // while the box, which takes no specification, succeeds.
  for (int distance : {0, 3, 9, 255})
    EXPECT_EQ((*block.data() = distance, call()), Both(kuvStatusOk, kuvStatusSpecMismatch));

  ASSERT_EQ(kuviThresholdAdaptiveGaussInit({1, 1}, {3, 3}, kuvDataType8u, 1, 0, spec), 0);
  EXPECT_EQ(call(), Both(kuvStatusOk, kuvStatusOk));
  for (int32_t damagedSide : {4, -3}) {
    // The first byte serves as a distance to the contents, and the side lies 12 bytes after that
    // place. It is overwritten with an even and then a negative number, neither of which can be a
    // mask's side.
    std::memcpy(block.data() + *block.data() + 12, &damagedSide, 4);
    EXPECT_EQ(call().second, kuvStatusSpecMismatch);
  }
}

}  // namespace
