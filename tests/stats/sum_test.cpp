// Sums and means.
#include "kuvi.h"
#include "support/uneven.h"

namespace {

// --- The orders of addition, one number after the other.

using Row = std::vector<float>;

double accurate1(const std::vector<Row>& rows) {
  double E = 0, O = 0;
  for (const Row& x : rows) {
    const size_t w = x.size(), g = w / 4;
    if (g >= 1) {
      // These two last for one row and are added before its remainder. A row of seven adds
      // elements 0, 2, 4, 6 to E and 1, 3, 5 to O, in that order.
      double E2 = 0, O2 = 0;
      for (size_t i = 0; i < g; ++i) {
        E += x[4 * i];
        O += x[4 * i + 1];
        E2 += x[4 * i + 2];
        O2 += x[4 * i + 3];
      }
      O += O2;
      E += E2;
    }
    if (w % 4 >= 2) {
      E += x[4 * g];
      O += x[4 * g + 1];
    }
    if (w % 2 == 1) E += x[w - 1];
  }
  return O + E;
}

double accurate3(const std::vector<Row>& rows) {
  double sum = 0;
  for (const Row& x : rows) {
    // Elements at odd positions wait here until the pairs of the row are done. A row of five adds
    // 0, then 2, then the sum of 1 and 3, then 4.
    double partial = 0;
    for (size_t i = 0; i + 1 < x.size(); i += 2) {
      sum += x[i];
      partial += x[i + 1];
    }
    if (x.size() >= 2) sum += partial;
    if (x.size() % 2 == 1) sum += x.back();
  }
  return sum;
}

double accurate4(const std::vector<Row>& rows) {
  double sum = 0;
  for (const Row& x : rows)
    for (float v : x) sum += v;
  return sum;
}

double fast1(const std::vector<Row>& rows, const std::vector<uintptr_t>& addresses) {
  double AE = 0, AO = 0;
  for (size_t y = 0; y < rows.size(); ++y) {
    const Row& x = rows[y];
    // Four registers of four float lanes, cleared for each row; only the totals of the rows are
    // kept in double.
    float lanes[4][4] = {};
    size_t i = 0;
    // Puts the next count elements into the first lanes of the named register and moves i on.
    // Callers check first that enough elements are left.
    const auto group = [&](char name, int count) {
      for (int k = 0; k < count; ++k) lanes[name - 'A'][k] += x[i++];
    };
    if (addresses[y] % 4 == 0) {
      // The number of floats before the next 16-byte boundary: an address that leaves 4 gives (16
      // - 4) / 4 = 3. A row of 23 there splits into 3, 16 and 4. Addresses that are no multiple of
      // 4 never reach such a boundary and use register A alone for their groups of four.
      const size_t h = addresses[y] % 16 ? (16 - addresses[y] % 16) / 4 : 0;
      // A row shorter than the head skips it and goes straight to the remainder below.
      if (x.size() >= h) {
        if (h == 1) group('B', 1);
        if (h >= 2) group('A', 2);
        if (h == 3) group('B', 1);
      }
      // The subtraction is unsigned, so i must never pass the size.
      for (; x.size() - i >= 16;)
        for (char name : {'A', 'B', 'C', 'D'}) group(name, 4);
      if (x.size() - i >= 8) {
        group('A', 4);
        group('B', 4);
      }
      if (x.size() - i >= 4) group('C', 4);
    } else {
      while (x.size() - i >= 4) group('A', 4);
    }
    // At most three elements are left on either path.
    if (x.size() - i >= 2) group('D', 2);
    if (x.size() - i == 1) group('C', 1);
    float T[4];
    for (int k = 0; k < 4; ++k) T[k] = (lanes[0][k] + lanes[1][k]) + (lanes[2][k] + lanes[3][k]);
    // The lanes are still added in float here; only the finished pair is widened to double.
    AE += T[0] + T[2];
    AO += T[1] + T[3];
  }
  return AE + AO;
}

double fast3(const std::vector<Row>& rows) {
  double sum = 0;
  for (const Row& x : rows) {
    float P[4] = {};
    // The lane follows the position in the row, and the lanes are joined in float before the row
    // enters the double total.
    for (size_t i = 0; i < x.size(); ++i) P[i % 4] += x[i];
    sum += (P[0] + P[2]) + (P[1] + P[3]);
  }
  return sum;
}

double fast4(const std::vector<Row>& rows) {
  double sum = 0;
  for (const Row& x : rows) {
    float P[2] = {};
    for (size_t i = 0; i < x.size(); ++i) P[i % 2] += x[i];
    sum += P[0] + P[1];
  }
  return sum;
}

// The two formulas can round differently: 49 over 49 pixels is 1 by division, but
// 0.9999999999999999 by the reciprocal.
double meanOf(double sum, double pixels, int channels) { return channels == 1 ? sum / pixels : sum * (1 / pixels); }

void checkFloat(int channels, kuvStatus (*sum)(const float*, int, kuviSize, double*, AccuracyHint),
                kuvStatus (*mean)(const float*, int, kuviSize, double*, AccuracyHint)) {
  const Tested tested(sum);
  constexpr int height = 5;
  for (int width : testWidths)
    for (int padding : {0, 1, 4, 8, 12}) {
      const UnevenImage image(width, height, channels, padding);
      // Every hint other than 2 must give the fast result, including values such as 7 and -1.
      for (int hint : {0, 1, 2, 7, -1}) {
        double sums[4], means[4];
        ASSERT_EQ(sum(image.data(), image.step(), {width, height}, sums, hint), 0);
        ASSERT_EQ(mean(image.data(), image.step(), {width, height}, means, hint), 0);
        for (int c = 0; c < channels; ++c) {
          std::vector<Row> rows(height);
          // fast1 chooses its lanes by the address of each row, so the addresses are collected
          // along with the numbers.
          std::vector<uintptr_t> addresses;
          for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) rows[y].push_back(image.get(x * channels + c, y));
            addresses.push_back(reinterpret_cast<uintptr_t>(image.at(0, y)));
          }
          const double accurate = channels == 1 ? accurate1(rows) : channels == 3 ? accurate3(rows) : accurate4(rows);
          const double fast = channels == 1 ? fast1(rows, addresses) : channels == 3 ? fast3(rows) : fast4(rows);
          const double expected = hint == 2 ? accurate : fast;
          ASSERT_EQ(sums[c], expected) << width << " columns, padding " << padding << ", hint " << hint;
          ASSERT_EQ(means[c], meanOf(expected, width * height, channels));
        }
      }
    }
}

template <class T>
void checkInteger(int channels, kuvStatus (*sum)(const T*, int, kuviSize, double*),
                  kuvStatus (*mean)(const T*, int, kuviSize, double*)) {
  const Tested tested(sum);
  // A failed assertion leaves only this lambda, so the remaining images are still checked.
  const auto check = [&](const TestImage<T>& image) {
    double sums[4], means[4];
    ASSERT_EQ(sum(image.data(), image.step(), {image.width, image.height}, sums), 0);
    ASSERT_EQ(mean(image.data(), image.step(), {image.width, image.height}, means), 0);
    for (int c = 0; c < channels; ++c) {
      int64_t expected = 0;
      for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) expected += image.get(x * channels + c, y);
      ASSERT_EQ(sums[c], expected) << image.width << " columns of " << channels;
      ASSERT_EQ(means[c], meanOf(expected, double(image.width) * image.height, channels));
    }
  };
  for (int width : testWidths)
    for (int padding : {0, 3}) check(TestImage<T>(width, 3, channels, padding));
  // More than any narrow sum holds, of the value that fills it first.
  TestImage<T> large(600000, 2, channels);
  // With 1200000 pixels, 16-bit sums reach 65535 * 1200000 = 78642000000 or -39321600000, beyond
  // 32 bits but exact in double.
  for (int y = 0; y < 2; ++y)
    for (int k = 0; k < large.width * channels; ++k)
      large.set(k, y, std::is_signed_v<T> ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max());
  check(large);
}

}  // namespace

// clang-format off
TEST(Sum, SumsAndMeans) {
// The check is a parameter, so integer and float functions share the list of layouts although
// their signatures differ.
#define LAYOUTS(CHECK, T) CHECK(1, kuviSum_##T##_C1R, kuviMean_##T##_C1R); \
  CHECK(3, kuviSum_##T##_C3R, kuviMean_##T##_C3R); CHECK(4, kuviSum_##T##_C4R, kuviMean_##T##_C4R);
  LAYOUTS(checkInteger, 8u)
  LAYOUTS(checkInteger, 16u)
  LAYOUTS(checkInteger, 16s)
  LAYOUTS(checkFloat, 32f)
}
// clang-format on

TEST(Sum, RowsFromTheBottomUp) {
  const uint8_t image[] = {1, 2, 3, 4, 5, 6};
  double sum;
  // The pointer starts at the 5, and the negative step leads on to 3 and 1; the second column is
  // not part of the region.
  ASSERT_EQ(kuviSum_8u_C1R(image + 4, -2, {1, 3}, &sum), 0);
  EXPECT_EQ(sum, 1 + 3 + 5);
}

TEST(Sum, ErrorsWriteNothing) {
  const uint8_t pixel[3] = {};
  const float real[4] = {};
  // The sevens show whether a failing call has written anything.
  double result[4] = {7, 7, 7, 7};
  // The width is zero as well, so this also fixes that the pointer is checked before the size.
  EXPECT_EQ(kuviSum_8u_C1R(nullptr, 1, {0, 1}, result), kuvStatusNullPointer);
  EXPECT_EQ(kuviMean_8u_C3R(pixel, 3, {0, 1}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviMean_8u_C3R(pixel, 3, {1, -1}, result), kuvStatusBadSize);
  EXPECT_EQ(kuviSum_32f_C4R(real, 16, {0, 1}, result, 2), kuvStatusBadSize);
  for (double x : result) EXPECT_EQ(x, 7);
}
