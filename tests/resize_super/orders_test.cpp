// The 16-bit types to the bit, against a model that reads each sum from a written formula. Rows are reduced by 4 : 3,
// so that sums are inexact and many means lie on a half, where the last bit shows.
#include <numeric>
#include <string>

#include "resize_super/reducer.h"

namespace {

// Digits are a period's source pixels. Letters are weights: H a half, Q, U and E a quarter, three quarters and an
// eighth, G three eighths; T and W the low thirds; a to d fifths; m to r sevenths.
class Formula {
 public:
  // A recursive descent parser: sum() reads products, and product() calls sum() again for a
  // bracket. The cursor only moves forward, so an object evaluates its formula once.
  Formula(const char* text, const float* pixels) : next(text), s(pixels) {}

  // Sums go from left to right.
  float sum() {
    // Float addition is not associative, so the order matters: "0+H3+1+2" gives ((s[0] + s[3] / 2)
    // + s[1]) + s[2]. A closing bracket or the end of the text ends the loop.
    float value = product();
    while (*next == '+' || *next == '-') value = *next++ == '+' ? value + product() : value - product();
    return value;
  }

 private:
  float product() {
    // In ASCII the digits and brackets lie below 'A', so anything from there on is a weight.
    // Without one the factor is 1, which changes no bit.
    const float weight = *next >= 'A' ? weightOf(*next++) : 1;
    if (*next != '(') return weight * s[*next++ - '0'];
    ++next;
    const float value = sum();
    // The inner sum stops at its closing bracket, which must be passed before the outer sum looks
    // for a sign.
    ++next;
    return weight * value;
  }
  static float weightOf(char c) {
    if (c >= 'm') return float(c - 'l') / 7;
    if (c >= 'a') return float(c - 'a' + 1) / 5;
    constexpr float named[] = {0.5f, 0.25f, 0.75f, 0.125f, 0.375f, 0.333333313f, 0.666666627f};
    // The letter's place in the string is its index in `named`, so the two must keep the same
    // order.
    return named[std::string("HQUEGTW").find(c)];
  }

  const char* next;
  const float* s;
};

// The formulas of a group's destination pixels. Each kind of group is taken as often as it fits.
struct Group {
  // The number of formulas is a multiple of the ratio's q, so a group starts and ends with a
  // period. Digits count from the pixel's own period, even where a group spans two, as the six
  // formulas of 8 : 3 do.
  std::vector<const char*> pixels;
  int repeats = 1;
};
struct Ratio {
  int p, q, channels;
  // Left empty, sumAcross() works from products() for every column.
  std::vector<Group> groups = {};
};

const char *const byFours = "((0+4)+(2+6))+((1+5)+(3+7))", *const byTwos = "((0+2)+(4+6))+((1+3)+(5+7))";
const Ratio ratios[] = {
    {4, 1, 1, {{{"(0+1)+(2+3)"}, 4}}},
    {4, 1, 3, {{{"(0+1)+(2+3)"}, 2}}},
    {4, 1, 4, {{{"(0+1)+(2+3)"}, 2}}},
    {8, 1, 1, {{{byFours, byFours, byTwos, byTwos}}, {{byTwos}, 2}}},
    {7, 2, 1, {{{"(0+1)+(2+H3)", "(4+5)+(6+H3)"}, 2}, {{"0+H3+1+2", "H3+6+5+4"}}}},
    {7, 2, 4, {{{"0+1+2+H3", "H3+(6+(4+5))"}}}},
    {8,
     3,
     1,
     {{{"0+1+W2", "(3+4)+(T5+T2)", "6+7+W5", "0+1+W2", "(T2+3)+(4+T5)", "W5+6+7"}},
      {{"0+1+W2", "3+4+T(2+5)", "6+7+W5"}}}},
    {8, 3, 4, {{{"0+1+W2", "3+4+(2-W2)+(5-W5)", "6+7+W5"}}}},
    {4, 3, 1, {{{"0+T1", "W1+W2", "T2+3"}, 4}, {{"0+T1", "W(1+2)", "T2+3"}}}},
    {4, 3, 3, {{{"0+T1", "W1+W2", "T2+3"}}}},
    {4, 3, 4, {{{"0+T1", "W1+W2", "T2+3"}}}},
    {5, 4, 4, {{{"0+Q1", "(1-Q1)+H2", "H2+(3-Q3)", "4+Q3"}}}},
    {6, 5, 1, {{{"0+a1", "d1+b2", "c2+c3", "b3+d4", "a4+5"}, 2}, {{"0+a1", "d1+b2", "c(2+3)", "b3+d4", "a4+5"}}}},
    {6, 5, 4, {{{"0+a1", "1-a1+b2", "(2-b2)+(3-b3)", "b3+(4-a4)", "5+a4"}}}},
    {9, 8, 4, {{{"0+E1", "1-E1+Q2", "2-Q2+G3", "3-G3+H4", "H4+(5-G5)", "G5+(6-Q6)", "Q6+(7-E7)", "8+E7"}}}},
    {5, 2, 1, {{{"0+1+H2", "3+4+H2"}, 2}, {{"0+H2+1", "H2+3+4"}}}},
    {5, 2, 3, {{{"0+1+H2", "H2+3+4"}}}},
    {5, 2, 4, {{{"0+1+H2", "3+4+H2"}}}},
    {5, 3, 1, {{{"0+W1", "2+T1+T3", "4+W3"}, 2}, {{"0+W1", "T(1+3)+2", "4+W3"}}}},
    {5, 3, 3, {{{"0+W1", "T1+2+T3", "4+W3"}}}},
    {5, 3, 4, {{{"1-T1+0", "T1+T3+2", "4+(3-T3)"}}}},
    {7, 3, 1, {{{"0+1+T2", "3+W2+W4", "5+T4+6"}, 2}, {{"0+1+T2", "W(2+4)+3", "5+6+T4"}}}},
    {7, 3, 3, {{{"0+1+T2", "3+W2+W4", "5+T4+6"}}}},
    {7, 3, 4, {{{"0+1+T2", "2-T2+3+(4-T4)", "5+6+T4"}}}},
    {9, 4, 1, {{{"0+1+Q2", "3+U2+H4", "5+H4+U6", "7+Q6+8"}, 2}, {{"0+1+Q2", "U2+H4+3", "H4+U6+5", "7+8+Q6"}}}},
    {9, 4, 4, {{{"0+1+Q2", "2-Q2+3+H4", "H4+(6-Q6+5)", "7+8+Q6"}}}},
    {10, 7, 1, {{{"0+o1", "p1+r2", "3+(m2+n4)", "q4+q5", "6+(n5+m7)", "r7+p8", "9+o8"}}}},
    {10, 7, 4, {{{"0+o1", "1-o1+r2", "2-r2+3+n4", "(4-n4)+(5-n5)", "6+n5+(7-r7)", "r7+(8-o8)", "9+o8"}}}},
    // By the table.
    {2, 1, 1},
    {3, 1, 1},
    {3, 1, 3},
    {3, 1, 4},
    {3, 2, 3},
    {9, 8, 1},
    {6, 5, 3},
    {8, 3, 3},
    {7, 2, 3},
    {9, 4, 3},
    {10, 7, 3},
    {8, 1, 4},
    {7, 4, 1},
    {10, 3, 1},
    {11, 3, 1},
    {6, 1, 1},
    {19, 2, 1},
    {38, 2, 1},
    {19, 2, 4},
    {1, 1, 3},
    {1202, 2, 1},
    {1214, 2, 1},
};

// The products of a position's entries; fillers are 0.
template <class Pixel>
std::vector<float> products(int p, int q, int d, Pixel pixel) {
  // For 8 : 3 there are 2 + 2 entries. Position 1 covers 8/3 to 16/3 and fills them with the
  // weights 1/3, 1, 1, 1/3. Position 0 covers 0 to 8/3 and leaves the fourth at 0.
  std::vector<float> all(p / q + std::min(p % q, 2));
  // Bounds are compared in units of 1/q of a source pixel, as integers, so nothing is rounded
  // before the weight's division.
  for (int i = d * p / q, t = 0; i * q < (d + 1) * p; ++i, ++t)
    all[t] = pixel(i) * float(double(std::min((i + 1) * q, (d + 1) * p) - std::max(i * q, d * p)) / q);
  return all;
}

float ascending(const std::vector<float>& t) { return std::accumulate(t.begin(), t.end(), 0.0f); }

// Whole blocks of eight go into eight running sums, and the rest is added from the last entry
// backwards: of 19 entries, 0 to 15 go into the sums, then 18, 17 and 16 follow. Fewer than eight
// are all added backwards.
float inEights(const std::vector<float>& t) {
  float s[8] = {};
  for (size_t i = 0; i < t.size() / 8 * 8; ++i) s[i % 8] += t[i];
  return std::accumulate(t.rbegin(), t.rbegin() + t.size() % 8, Formula("((0+1)+(2+3))+((4+5)+(6+7))", s).sum());
}

// The weighted sum of destination column d, in a tile of the columns from `first` to before `end`.
template <class Pixel>
float sumAcross(const Ratio& r, bool heightScaled, int first, int end, int d, int channel, Pixel pixel) {
  const int divisor = std::gcd(r.p, r.q), p = r.p / divisor, q = r.q / divisor;
  std::vector<float> t = products(p, q, d, pixel);
  if (heightScaled && !r.groups.empty()) {
    // Groups start on a whole period. For 4 : 3 in one channel and columns 1 to 25, the head is 1
    // and 2, the group of twelve takes 3 to 14, the group of three takes 15 to 23, and 24 and 25
    // are the tail.
    int from = (first + q - 1) / q * q;
    // Must be settled before the loop moves `from` on.
    const bool inHead = d < from;
    for (const Group& group : r.groups) {
      const int length = int(group.pixels.size()) * group.repeats, to = from + (end - from) / length * length;
      if (d >= from && d < to) {
        float s[10];
        for (int i = 0; i < p; ++i) s[i] = pixel(d / q * p + i);
        // Here the first channel adds the half pixel last in the period's second column, while the
        // listed formula, used for the other two channels, adds it first.
        const bool ownOrder = p == 5 && q == 2 && r.channels == 3 && channel == 0 && d % 2 == 1;
        return Formula(ownOrder ? "3+4+H2" : group.pixels[(d - from) % group.pixels.size()], s).sum();
      }
      from = to;
    }
    if (p == 8 && q == 3 && r.channels == 1) return (t[0] + t[1]) + (t[2] + t[3]);
    // The head's first entry is added last, so three entries give t[1] + t[2] + t[0]. The tail
    // keeps the ascending order.
    if (inHead && r.channels > 1 && q > 2) std::rotate(t.begin(), t.begin() + 1, t.end());
  }
  // One channel with fewer than five entries is added forwards if the height changes, but
  // backwards by inEights() if it does not.
  return r.channels == 1 && (t.size() >= 5 || !heightScaled) ? inEights(t) : ascending(t);
}

template <class T>
void checkTile(const Ratio& r, int periods, int first, int end, int srcHeight, int height) {
  const Tested tested(Exports<T>::call[r.channels - 1]);
  SCOPED_TRACE(::testing::Message() << r.p << ":" << r.q << ", columns " << first << " to " << end << ", " << srcHeight
                                    << " rows");
  const int c = r.channels, py = srcHeight / std::gcd(srcHeight, height), qy = height / std::gcd(srcHeight, height);
  const TestImage<T> src(r.p * periods, srcHeight, c);
  TestImage<T> dst(end - first, height, c);
  ASSERT_EQ(Reducer<T>({src.width, srcHeight}, {r.q * periods, height}).run(src, dst, {first, 0}), 0);

  const float down = float(qy) / float(py);
  // A third is inexact in float, so dividing by 3 rounds once where multiplying by the ratio
  // rounds twice. The last bit can differ.
  const float scale = r.p == 3 && r.q == 1 && c != 3 ? down / 3 : float(r.q) / float(r.p) * down;
  // Holds the vertical sums of one row. They are refilled at k == 0, so each row has to be visited
  // from its first element.
  std::vector<float> sums(src.width * c);
  ASSERT_TRUE(dst.holds([&](int k, int y) {
    for (int i = 0; k == 0 && i < src.width * c; ++i)
      sums[i] = ascending(products(py, qy, y, [&](int row) { return float(src.get(i, row)); }));
    const float sum = sumAcross(r, py != qy, first, end, first + k / c, k % c,
                                [&](int i) { return sums[i * c + k % c]; });
    // In the default rounding mode halves go to the even number: 2.5 gives 2 and 3.5 gives 4.
    return T(
        std::clamp<float>(std::nearbyint(sum * scale), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }));
}

TEST(SixteenBits, HeadsGroupsAndTailsKeepTheirOrders) {
  for (const Ratio& r : ratios) {
    // A multiple of 3 keeps the heights at exactly 4 : 3, as in 300 to 225 for four channels.
    const int rows = r.p > 100 ? 30 : 900 / r.channels / 3 * 3;
    checkTile<uint16_t>(r, 9, 1, 9 * r.q - 1, rows / 3 * 4, rows);  // seven whole periods
    checkTile<int16_t>(r, 3, 0, 3 * r.q, 33 * 5, 33 * 2);
    // Equal heights switch the groups off, so this covers the plain orders.
    checkTile<uint16_t>(r, 9, 1, 9 * r.q - 1, rows / 3, rows / 3);
  }
}

// The model lays the groups once over the tile's whole width, so a pattern that began anew partway
// would show as a difference.
TEST(SixteenBits, GroupsGoOnFromStripToStrip) {
  for (const Ratio& r : ratios)
    if (!r.groups.empty()) checkTile<uint16_t>(r, 150, 2, 150 * r.q - 1, 12, 9);
}

}  // namespace
