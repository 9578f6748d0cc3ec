// Norms of images and of differences.
#include <bit>

#include "kuvi.h"
#include "support/uneven.h"

namespace {

// FUNCTIONS pastes these names into function names, so their spelling must match the library's. A
// failure trace prints them as 0, 1 and 2.
enum Norm { Inf, L1, L2 };

// One channel of the first width columns.
template <class T>
std::vector<std::vector<T>> channelOf(const TestImage<T>& image, int width, int c) {
  std::vector<std::vector<T>> rows(image.height);
  // The width may be smaller than that of the image, and the columns beyond it are left out. The
  // index given to get counts elements, not pixels.
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < width; ++x) rows[y].push_back(image.get(x * image.channels + c, y));
  return rows;
}

struct Pair {
  double difference, second;
};

// --- Integers: exact numbers, for L2 those of the squares.

double exactly(Norm norm, const std::vector<std::vector<int64_t>>& rows) {
  // A square of a 16-bit difference reaches 65535 * 65535 = 4294836225, and the 300 pixels of the
  // largest image in check add up to about 1.3e12. That is far below 2^53, so the conversion to
  // double at the end loses nothing.
  uint64_t result = 0;
  for (const auto& row : rows)
    for (int64_t x : row) {
      const uint64_t magnitude = std::abs(x);
      if (norm == Inf) result = std::max(result, magnitude);
      else result += norm == L1 ? magnitude : magnitude * magnitude;
    }
  return static_cast<double>(result);
}

// --- Floats: every number goes where the order of the additions wants it.

using Rows = std::vector<std::vector<float>>;

// Differences of three channels depend on where the images lie.
double fast(Norm norm, const Rows& rows, int channels, int c, bool oneOrAligned) {
  // A comparison with NaN is false, so the Inf step then returns v: a NaN replaces the maximum,
  // and the next number replaces the NaN. From 5, NaN, 2 comes 2, and the 5 is lost. The order of
  // the steps therefore matters even for a maximum.
  const auto F = [norm](float r, float v) { return norm == Inf ? r > v ? r : v : norm == L1 ? r + v : r + v * v; };
  // The lanes carry on from row to row, but the choice of lane starts afresh with each row.
  float l[4] = {};
  for (const auto& row : rows) {
    const size_t w = row.size();
    std::vector<float> x;
    for (float v : row) x.push_back(std::fabs(v));
    // With four channels, one lane takes all elements of the channel strictly in order.
    if (channels == 4) {
      for (float v : x) l[0] = F(l[0], v);
      continue;
    }
    size_t i = 0;
    if (channels == 1 || oneOrAligned) {
      for (; i + 4 <= w; i += 4)
        for (int k = 0; k < 4; ++k) l[k] = F(l[k], x[i + k]);
      // At most three elements are left here. Folding 0 into an idle lane changes no sum, but
      // under Inf it turns a NaN held there into 0.
      if (i + 2 <= w) {
        l[0] = F(l[0], x[i]);
        l[1] = F(l[1], x[i + 1]);
        if (channels == 1 || c < 2) l[2] = F(l[2], 0);
        if (channels == 1) l[3] = F(l[3], 0);
      }
    } else {
      // Three-channel differences that are not aligned use two lanes only; lanes 2 and 3 stay 0.
      for (; i + 2 <= w; i += 2) {
        l[0] = F(l[0], x[i]);
        l[1] = F(l[1], x[i + 1]);
      }
    }
    // The odd element goes to lane 0 in either layout. The extra 0 for the first of three channels
    // again matters only to a NaN, this time in lane 1.
    if (w % 2 == 1) {
      l[0] = F(l[0], x[w - 1]);
      if (channels == 3 && c == 0) l[1] = F(l[1], 0);
    }
  }
  if (channels == 4) return l[0];
  // The second operand decides whether a NaN survives: with NaN in l[1] and 2 in l[3], F(l[1],
  // l[3]) is 2, but F(l[3], l[1]) is NaN.
  if (norm == Inf) return F(F(l[0], l[2]), channels == 3 && c > 0 ? F(l[3], l[1]) : F(l[1], l[3]));
  // Float addition is not associative, so regrouping these terms can change the last bits, which
  // the tests compare.
  return channels == 1 ? (l[0] + l[1]) + (l[2] + l[3]) : (l[1] + l[3]) + (l[0] + l[2]);
}

using Terms = std::vector<std::vector<double>>;

double inTurn(const Terms& rows) {
  double sum = 0;
  for (const auto& row : rows)
    for (double x : row) sum += x;
  return sum;
}

// Parity counts from the start of each row: a row of three gives elements 0 and 2 to A and element
// 1 to B, and the next row begins with A again.
double byPairs(const Terms& rows) {
  double A = 0, B = 0;
  for (const auto& row : rows)
    for (size_t i = 0; i < row.size(); ++i) (i % 2 == 0 ? A : B) += row[i];
  return B + A;
}

double byFours(const Terms& rows) {
  double A = 0, B = 0;
  for (const auto& x : rows) {
    // C and D last for one row and join the totals before its remainder is added. In a row of
    // seven, A takes elements 0, 2, 4, 6 and B takes 1, 3, 5, in that order.
    double C = 0, D = 0;
    size_t i = 0;
    for (; i + 4 <= x.size(); i += 4) {
      A += x[i];
      B += x[i + 1];
      C += x[i + 2];
      D += x[i + 3];
    }
    B += D;
    A += C;
    if (x.size() - i >= 2) {
      A += x[i];
      B += x[i + 1];
    }
    if (x.size() % 2 == 1) A += x.back();
  }
  return B + A;
}

// --- What the three families make of two channels.

struct Expected {
  // For L2 both are still sums of squares; check takes the root.
  double norm, difference;
  Pair relation;        // what the relative norm divides
  bool rootOfQuotient;  // L2 only: of squares, not of roots
};

// Integer sums are exact in any order, so the channel, the alignment and the accuracy stay unnamed
// and have no influence here.
template <class T>
Expected expect(Norm norm, const std::vector<std::vector<T>>& a, const std::vector<std::vector<T>>& b, int channels,
                int, bool, bool) {
  std::vector<std::vector<int64_t>> first, difference;
  for (size_t y = 0; y < a.size(); ++y) {
    first.emplace_back(a[y].begin(), a[y].end());
    difference.emplace_back();
    for (size_t x = 0; x < a[y].size(); ++x) difference[y].push_back(int64_t(a[y][x]) - b[y][x]);
  }
  std::vector<std::vector<int64_t>> second;
  for (const auto& row : b) second.emplace_back(row.begin(), row.end());
  const double n = exactly(norm, difference);
  return {exactly(norm, first), n, {n, exactly(norm, second)}, channels == 1};
}

template <>
Expected expect(Norm norm, const Rows& a, const Rows& b, int channels, int c, bool aligned, bool accurate) {
  Rows difference = a;
  Terms first(a.size()), second(a.size()), both(a.size());
  for (size_t y = 0; y < a.size(); ++y)
    for (size_t x = 0; x < a[y].size(); ++x) {
      const double A = a[y][x], B = b[y][x];
      // This difference is rounded to float. The accurate L1 terms use it as it is, while those of
      // L2 subtract again in double.
      difference[y][x] -= b[y][x];
      first[y].push_back(norm == L1 ? std::fabs(A) : A * A);
      second[y].push_back(norm == L1 ? std::fabs(B) : B * B);
      both[y].push_back(norm == L1 ? std::fabs(difference[y][x]) : (A - B) * (A - B));
    }
  if (!accurate) {
    const double n = fast(norm, difference, channels, c, aligned);
    // Alignment affects differences only, so the norms of a single image always pass true.
    return {fast(norm, a, channels, c, true), n, {n, fast(norm, b, channels, c, true)}, channels != 3};
  }
  if (channels > 1) return {inTurn(first), inTurn(both), {inTurn(both), inTurn(second)}, false};
  // The relation adds its numerator in turn even for L1, where the plain difference goes by pairs,
  // so the two can differ in their last bits.
  return {norm == L1 ? byFours(first) : byPairs(first),
          norm == L1 ? byPairs(both) : inTurn(both),
          {inTurn(both), inTurn(second)},
          true};
}

// NaN does not equal itself, so two NaNs need a case of their own; their sign and payload are
// ignored.
bool same(double a, double b) { return a == b || (std::isnan(a) && std::isnan(b)); }

// `hint` is one AccuracyHint or nothing.
template <class Image, class T, class... Hint>
void check(Norm norm, int channels, kuvStatus (*one)(const T*, int, kuviSize, double*, Hint...),
           kuvStatus (*difference)(const T*, int, const T*, int, kuviSize, double*, Hint...),
           kuvStatus (*relation)(const T*, int, const T*, int, kuviSize, double*, Hint...), Hint... hint) {
  const Tested tested(one);
  for (int width : {1, 2, 3, 4, 5, 8, 16, 33, 100})
    for (int cut : {0, 1, 2, 3})
      for (int padding : {0, 3}) {
        if (cut >= width) continue;
        Image a(width, 3, channels, padding, 1), b(width, 3, channels, 0, 2);
        // Only Inf gets NaNs, at places that depend on the width alone: odd elements in a, even
        // ones in b, spread over the three rows.
        if constexpr (std::is_same_v<T, float>)
          for (int k = 0; norm == Inf && k < width * channels; ++k)
            if (testValue<uint8_t>(k + width) % 5 == 0) (k % 2 ? a : b).set(k, k % 3, std::nanf(""));
        const auto address = [](const Image& image) { return reinterpret_cast<uintptr_t>(image.data()); };
        // The low four bits of the combined value are zero only if both addresses and both steps
        // are multiples of 16. Steps of 48 and 40 give 56, which leaves 8.
        const bool aligned = (address(a) | address(b) | a.step() | b.step()) % 16 == 0;
        // With a cut, valid pixels follow the region in each row, and counting them would change
        // the result.
        const kuviSize size = {width - cut, 3};
        double norms[4], differences[4], relations[4];
        ASSERT_EQ(one(a.data(), a.step(), size, norms, hint...), 0);
        ASSERT_EQ(difference(a.data(), a.step(), b.data(), b.step(), size, differences, hint...), 0);
        const kuvStatus status = relation(a.data(), a.step(), b.data(), b.step(), size, relations, hint...);
        bool warned = false;
        for (int c = 0; c < channels; ++c) {
          // Without a hint the fold over the empty pack is false, so Inf uses the fast order.
          const Expected e = expect(norm, channelOf<T>(a, size.width, c), channelOf<T>(b, size.width, c), channels, c,
                                    aligned, ((hint == 2) || ...));
          const auto root = [norm](double x) { return norm == L2 ? std::sqrt(x) : x; };
          SCOPED_TRACE("norm " + std::to_string(norm) + ", " + std::to_string(size.width) + " columns, channel " +
                       std::to_string(c) + " of " + std::to_string(channels));
          ASSERT_TRUE(same(norms[c], root(e.norm))) << norms[c];
          ASSERT_TRUE(same(differences[c], root(e.difference))) << differences[c];
          const auto [N, D] = e.relation;
          // D is compared before any root is taken. A NaN fails the comparison: with one channel
          // it still takes part in the quotient, with more it is treated like a zero divisor.
          if (D >= std::numeric_limits<double>::min() || (std::isnan(D) && channels == 1)) {
            ASSERT_TRUE(same(relations[c], e.rootOfQuotient ? root(N / D) : root(N) / root(D))) << relations[c];
          } else {
            warned = true;
            ASSERT_TRUE(same(relations[c], N == 0 ? std::nan("") : std::numeric_limits<double>::infinity()));
          }
        }
        // One channel with such a divisor is enough for the warning, though the other channels
        // keep their ordinary quotients.
        ASSERT_EQ(status, warned ? kuvStatusZeroDivisorWarning : 0);
      }
}

}  // namespace

// Inf, 8u and 3 give kuviNorm_Inf_8u_C3R, kuviNormDiff_Inf_8u_C3R and kuviNormRel_Inf_8u_C3R, in
// the order of check's parameters.
#define FUNCTIONS(NORM, T, C) \
  kuviNorm_##NORM##_##T##_C##C##R, kuviNormDiff_##NORM##_##T##_C##C##R, kuviNormRel_##NORM##_##T##_C##C##R
// __VA_OPT__ adds the comma only when a hint follows, so the same macro serves functions with and
// without one.
#define LAYOUTS(IMAGE, NORM, T, ...) check<IMAGE>(NORM, 1, FUNCTIONS(NORM, T, 1) __VA_OPT__(,) __VA_ARGS__); \
  check<IMAGE>(NORM, 3, FUNCTIONS(NORM, T, 3) __VA_OPT__(,) __VA_ARGS__);                                    \
  check<IMAGE>(NORM, 4, FUNCTIONS(NORM, T, 4) __VA_OPT__(,) __VA_ARGS__);

// clang-format off
TEST(Norm, Integers) {
#define NORMS(TYPE, T) LAYOUTS(TestImage<TYPE>, Inf, T) LAYOUTS(TestImage<TYPE>, L1, T) LAYOUTS(TestImage<TYPE>, L2, T)
  NORMS(uint8_t, 8u)
  NORMS(uint16_t, 16u)
  NORMS(int16_t, 16s)
}

TEST(Norm, Floats) {
  LAYOUTS(UnevenImage, Inf, 32f)
  for (int hint : {0, 2, 7}) {
    // Only 2 selects the accurate orders; 0 and 7 must both give the fast result.
    LAYOUTS(UnevenImage, L1, 32f, hint)
    LAYOUTS(UnevenImage, L2, 32f, hint)
  }
}
// clang-format on

// The largest sums: every narrow lane would overflow if it were emptied too late.
TEST(Norm, LargeImagesOfExtremes) {
  constexpr int width = 30000, height = 40;
  const double pixels = width * height;
  TestImage<uint8_t> bytes(width, height), none(width, height);
  TestImage<int16_t> low(width, height, 3), high(width, height, 3);
  const int16_t lows[3] = {-32768, -32768, -32768}, highs[3] = {32767, 32767, 32767};
  kuviSet_8u_C1R(255, bytes.data(), bytes.step(), {width, height});
  kuviSet_8u_C1R(0, none.data(), none.step(), {width, height});
  kuviSet_16s_C3R(lows, low.data(), low.step(), {width, height});
  kuviSet_16s_C3R(highs, high.data(), high.step(), {width, height});
  double value[3];
  // 255 * 255 * 1200000 is about 7.8e10, more than 32 bits hold.
  kuviNorm_L2_8u_C1R(bytes.data(), bytes.step(), {width, height}, value);
  EXPECT_EQ(value[0], std::sqrt(65025 * pixels));
  kuviNormDiff_L1_8u_C1R(none.data(), none.step(), bytes.data(), bytes.step(), {width, height}, value);
  EXPECT_EQ(value[0], 255 * pixels);
  kuviNormDiff_L1_16s_C3R(low.data(), low.step(), high.data(), high.step(), {width, height}, value);
  EXPECT_EQ(value[1], 65535 * pixels);
  // The sum of squares is about 5.15e15, still below 2^53 and so exact in double. The expected
  // value starts from 65535.0 because the product would overflow an int.
  kuviNormDiff_L2_16s_C3R(low.data(), low.step(), high.data(), high.step(), {width, height}, value);
  EXPECT_EQ(value[2], std::sqrt(65535.0 * 65535 * pixels));
}

TEST(Norm, LargeImagesOfFloatsKeepTheirDigits) {
  constexpr int side = 5000;
  // A step of 4 bytes moves on by one float, so the last row ends at element 4999 + 20000 = 24999
  // of 25000. A single float total would stop growing at 2^24 = 16777216, short of 25e6.
  const std::vector<float> ones(5 * side, 1.0f);  // each row begins one element behind the last
  double value[4];
  ASSERT_EQ(kuviNorm_L1_32f_C4R(ones.data(), 4, {side, side}, value, kuvHintNone), 0);
  EXPECT_EQ(value[0], 25e6);
  ASSERT_EQ(kuviNorm_L2_32f_C4R(ones.data(), 4, {side, side}, value, kuvHintNone), 0);
  EXPECT_EQ(value[3], side);
}

TEST(Norm, WideImagesOfBytesAreMeasuredInStrips) {
  constexpr int width = 40000, strip = 32768;
  const TestImage<uint8_t> a(width, 3, 3, 0, 1), b(width, 3, 3, 0, 2);
  double value[3], left[3], right[3];
  ASSERT_EQ(kuviNormDiff_L2_8u_C3R(a.data(), a.step(), b.data(), b.step(), {width, 3}, value), 0);
  ASSERT_EQ(kuviNormDiff_L2_8u_C3R(a.data(), a.step(), b.data(), b.step(), {strip, 3}, left), 0);
  ASSERT_EQ(kuviNormDiff_L2_8u_C3R(a.at(strip, 0), a.step(), b.at(strip, 0), b.step(), {width - strip, 3}, right), 0);
  // The equality is exact and includes the rounding from squaring the two roots, which the root of
  // the undivided sum need not share.
  for (int c = 0; c < 3; ++c) EXPECT_EQ(value[c], std::sqrt(left[c] * left[c] + right[c] * right[c]));
}

TEST(Norm, RelativeToNothing) {
  // The channels give 3 / 4, 2 / 0 and 0 / 0.
  const uint8_t a[] = {1, 2, 0}, b[] = {4, 0, 0};
  double value[3];
  EXPECT_EQ(kuviNormRel_Inf_8u_C3R(a, 3, b, 3, {1, 1}, value), kuvStatusZeroDivisorWarning);
  EXPECT_EQ(value[0], 0.75);
  EXPECT_EQ(value[1], std::numeric_limits<double>::infinity());
  // Comparing the bits also fixes the sign of the NaN, which no comparison of doubles could do.
  EXPECT_EQ(std::bit_cast<uint64_t>(value[2]), 0xFFF8000000000000);
}

TEST(Norm, OrderOfChecks) {
  const uint8_t b[3] = {};
  const uint16_t w[3] = {};
  double v[3] = {7, 7, 7};
  // Most calls have more than one fault, and the expected status tells which check comes first.
  // That differs between functions: with width 0 and step 0, L1 of 8u reports the size, L2 of 16u
  // the step.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviNorm_L1_8u_C1R(b, 0, {0, 1}, v), kuvStatusBadSize},
      {kuviNorm_L1_8u_C1R(b, 0, {1, 1}, v), kuvStatusBadStep},
      {kuviNorm_L2_16u_C1R(w, 0, {0, 1}, v), kuvStatusBadStep},
      {kuviNorm_L2_16u_C1R(nullptr, 0, {0, 1}, v), kuvStatusNullPointer},
      {kuviNorm_L1_16u_C1R(nullptr, 0, {0, 1}, v), kuvStatusBadStep},
      {kuviNorm_L1_16u_C1R(nullptr, 2, {0, 1}, v), kuvStatusNullPointer},
      {kuviNormDiff_L2_8u_C3R(b, 3, nullptr, 0, {0, 1}, v), kuvStatusNullPointer},
      {kuviNormDiff_L2_8u_C3R(b, 3, b, 0, {1, 0}, v), kuvStatusBadSize},
      {kuviNormDiff_L1_16u_C3R(w, 6, w, 0, {1, 0}, v), kuvStatusBadStep},
      {kuviNormRel_Inf_8u_C1R(b, 1, b, 0, {1, 1}, v), kuvStatusBadStep},
      {kuviNormRel_Inf_16u_C1R(w, 1, w, 1, {1, 0}, v), kuvStatusBadSize},
  };
  // The index comes from the address of c, so c must remain a reference into the array.
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  for (double x : v) EXPECT_EQ(x, 7);
}
