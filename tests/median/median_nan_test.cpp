// Float medians of windows with a NaN or with both zeros: the bits that the contract fixes, from models of its rules.
#include "median/filters.h"

namespace {

using Values = std::vector<float>;

// --- One channel.

float modelOfOneChannel(Values v) {
  // With a NaN the comparison is false: low gives p and high gives q. For equal values it is the
  // other way round. Either way the two share out the pair, and no operand is lost.
  const auto low = [](float p, float q) { return p >= q ? q : p; };
  const auto high = [](float p, float q) { return p >= q ? p : q; };
  if (v.size() == 3) return smaller(larger(v[2], low(v[1], v[0])), high(v[1], v[0]));
  if (v.size() == 5) {
    // a and b are what remains of the first four values without their least and greatest; v[4] is
    // clamped between them. {5, 1, 4, 2, 3} gives a = 2, b = 4 and the result 3.
    const float a = larger(low(v[3], v[2]), low(v[1], v[0])), b = smaller(high(v[3], v[2]), high(v[1], v[0]));
    return smaller(larger(b, a), larger(v[4], smaller(a, b)));
  }
  // Of the masks tested here, only 3 x 3 gets this far with nine values. Each pass takes out the
  // least one, from 9, 8, 7, 6 and 5 values, so the fifth pass returns the fifth smallest.
  while (v.size() <= 9) {
    Values next;
    float least = v[0];
    for (size_t k = 1; k < v.size(); least = smaller(least, v[k++])) next.push_back(larger(v[k], least));
    if (v.size() == 5) return least;
    v = next;
  }
  // No value passes a NaN, and equal ones keep their order.
  const auto isNan = [](float x) { return std::isnan(x); };
  const auto middle = v.begin() + v.size() / 2;
  if (isNan(*middle)) return *middle;
  // The place stays the middle of the window, not of the stretch between NaNs. In {9, NaN, 1, 2,
  // 3, 4, 5, 6, 7, 8, 0} places 2 to 10 are sorted downwards, which puts 5 in place 5.
  std::stable_sort(std::find_if(std::reverse_iterator(middle), v.rend(), isNan).base(),
                   std::find_if(middle, v.end(), isNan), std::greater<float>());
  return *middle;
}

// --- Three and four channels.

// Takes the largest value out of a list, or with a sign of -1 the smallest.
float extract(Values& v, float sign = 1) {
  // Needs two values or more. The last is held apart and fills the hole if another wins: {4, 9, 2,
  // 5} gives 9 and leaves {4, 5, 2}.
  const float last = v.back();
  v.pop_back();
  // A tie or a NaN among the first two selects the second. A NaN candidate then beats nothing and
  // is beaten by nothing, so last is returned and the NaN stays in the list.
  size_t candidate = v.size() == 1 || sign * v[1] < sign * v[0] ? 0 : 1;
  for (size_t k = 2; k < v.size(); ++k) candidate = sign * v[k] > sign * v[candidate] ? k : candidate;
  return sign * v[candidate] > sign * last ? std::exchange(v[candidate], last) : last;
}

Values sorted(Values v) {
  Values result(v.size());
  while (v.size() > 1) {
    const float largest = extract(v);
    result[v.size()] = largest;
  }
  result[0] = v[0];
  return result;
}

float max3(const Values& v) { return larger(v[2], larger(v[0], v[1])); }
float min3(const Values& v) { return smaller(v[2], smaller(v[0], v[1])); }

float modelOfSquare(const Values& v, int side, int x) {
  std::vector<Values> r(side, Values(side));
  for (int column = 0; column < side; ++column) {
    Values line;
    for (int y = 0; y < side; ++y) line.push_back(v[y * side + column]);
    // The place depends on the column's position in the image, modulo side. Columns that
    // neighbouring windows share thus keep their places, and the order of operands turns with x.
    for (int rank = 0; rank < side; ++rank) r[rank][(x + column) % side] = sorted(line)[rank];
  }
  if (side == 3) {
    const float lo = max3(r[0]), hi = min3(r[2]);
    const float mid = larger(smaller(r[1][1], r[1][0]), smaller(r[1][2], larger(r[1][0], r[1][1])));
    return larger(smaller(mid, lo), smaller(hi, larger(lo, mid)));
  }
  // Each rank gives its value a on the rising diagonal, and the neighbours l below and h above
  // where there are any. If rank r holds 5r to 5r + 4, the diagonal is 4, 8, 12, 16, 20 with m =
  // 12, low is 15 and high is 9; the last line takes the median of these three, 12.
  const float a0 = extract(r[0]), l0 = larger(r[0][3], max3(r[0]));
  const float h1 = extract(r[1]), a1 = extract(r[1]), l1 = max3(r[1]);
  extract(r[2], -1);
  const float l2 = extract(r[2], -1), a2 = extract(r[2], -1), h2 = smaller(r[2][0], r[2][1]);
  const float l3 = extract(r[3], -1), a3 = extract(r[3], -1), h3 = min3(r[3]);
  const float a4 = extract(r[4], -1), h4 = smaller(r[4][3], min3(r[4]));
  Values diagonal{a0, a1, a2, a3, a4};
  extract(diagonal);
  extract(diagonal);
  const float m = max3(diagonal), low = larger(l3, max3({l0, l1, l2})), high = smaller(h4, min3({h1, h2, h3}));
  return larger(low, m) > high ? larger(high, smaller(m, low)) : larger(low, m);
}

float modelOfColours(Values v, kuviSize mask, int x) {
  // The comma makes extract drop the largest value first; what is left are the two lower ones.
  if (v.size() == 3) return extract(v), larger(v[0], v[1]);
  if (v.size() == 5) return sorted(v)[2];
  if (mask.width == mask.height) return modelOfSquare(v, mask.width, x);
  // A comparison with a NaN is false, so a NaN is not moved, while the numbers on both sides of it
  // are still exchanged.
  for (size_t i = 0; i < v.size(); ++i)
    for (size_t j = i + 1; j < v.size(); ++j)
      if (v[i] > v[j]) std::swap(v[i], v[j]);
  return v[v.size() / 2];
}

// Each mask with an image that is full of awkward values, and with a tall one that has a lone NaN every few rows.
template <class F>
void eachAwkwardImage(int channels, kuviBorderType border, F f) {
  for (kuviSize mask : {kuviSize{1, 3}, {3, 1}, {1, 5}, {5, 1}, {3, 3}, {5, 5}, {5, 3}, {1, 11}}) {
    for (int rarity : {4, 40}) {
      BorderedImage<float> image({41, 12}, channels, marginsOf(mask), border);
      makeAwkward(image.memory, rarity);
      image.value[0] = -0.0f;
      f(image, mask);
    }
    BorderedImage<float> image({130, 30}, channels, marginsOf(mask), border);
    for (const auto& [x, y] : {std::pair{0, 0}, {32, 13}, {129, 29}}) image.memory.set(x * channels, y, NAN);
    image.memory.remember();
    f(image, mask);
  }
  // Each way to search many values, and rows that are shorter than a register.
  for (kuviSize mask : {kuviSize{13, 9}, {5, 5}, {7, 5}, {683, 3}}) {
    for (int width : {1, 7}) {
      BorderedImage<float> image({width, 2}, channels, marginsOf(mask), border);
      makeAwkward(image.memory, width == 1 ? 6 : 900);
      f(image, mask);
    }
  }
}

TEST(MedianOfFloats, OneChannel) {
  const BorderFilter<float> filter(kuviFilterMedianBorderGetBufferSize, kuviFilterMedianBorder_32f_C1R);
  for (kuviBorderType border : {kuvBorderConstant, kuvBorderInMem}) {
    eachAwkwardImage(1, border, [&](const BorderedImage<float>& image, kuviSize mask) {
      filter.check(image, mask, [&](int x, int y, int) { return modelOfOneChannel(windowOf(image, mask, x, y, 0)); });
    });
  }
}

TEST(MedianOfFloats, Colours) {
  for (int channels : {3, 4}) {
    eachAwkwardImage(channels, kuvBorderInMem, [&](const BorderedImage<float>& image, kuviSize mask) {
      const GuardedBlock buffer(4 * mask.width * mask.height);
      const TestImage<float> dst(image.size.width, image.size.height, channels);
      const auto filter = channels == 3 ? kuviFilterMedian_32f_C3R : kuviFilterMedian_32f_C4R;
      const Tested tested(filter);
      ASSERT_EQ(filter(image.memory.data(), image.step(), dst.data(), dst.step(), image.size, mask, {0, 0},
                       buffer.data()),
                kuvStatusOk);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        return modelOfColours(windowOf(image, mask, k / channels, y, k % channels), mask, k / channels);
      })) << mask.width
          << " x " << mask.height;
    });
  }
}

TEST(MedianOfFloats, LinesOfThreeByHand) {
  // For {NaN, 3, 2}, one channel finds low 3 and high NaN, and the cap by high gives the NaN. With
  // colours extract takes 3, and larger(NaN, 2) is 2.
  const struct {
    float values[3], oneChannel, colours;
  } cases[] = {{{NAN, 3, 2}, NAN, 2}, {{1, NAN, 2}, 1, NAN}, {{2, 1, NAN}, 1, 2}, {{0, -0.0f, 5}, -0.0f, -0.0f}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    const TestImage<float> one(1, 1), three(1, 1, 3);
    const GuardedBlock buffer(32);
    kuviFilterMedianBorder_32f_C1R(c.values + 1, 4, one.data(), 4, {1, 1}, {1, 3}, kuvBorderInMem, 0, buffer.data());
    EXPECT_TRUE(one.holds([&](int, int) { return c.oneChannel; }));
    float pixels[9];
    for (int k = 0; k < 9; ++k) pixels[k] = c.values[k / 3];
    kuviFilterMedian_32f_C3R(pixels, 36, three.data(), 12, {1, 1}, {3, 1}, {0, 0}, nullptr);
    EXPECT_TRUE(three.holds([&](int, int) { return c.colours; }));
  }
}

}  // namespace
