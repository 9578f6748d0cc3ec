// Dot products, the quality index and sums of absolute differences.
#include <cmath>

#include "kuvi.h"
#include "support/uneven.h"

namespace {

// --- Dot products of two images.

template <class T>
std::vector<double> dotProducts(const TestImage<T>& a, const TestImage<T>& b, int summed) {
  // `summed` may be less than the channel count: with 4 channels and 3 summed, the fourth is
  // stepped over.
  std::vector<double> sums(summed);
  for (int y = 0; y < a.height; ++y)
    for (int x = 0; x < a.width; ++x)
      for (int c = 0; c < summed; ++c)
        sums[c] += double(a.get(x * a.channels + c, y)) * double(b.get(x * a.channels + c, y));
  return sums;
}

template <class T>
using DotProd = kuvStatus (*)(const T*, int, const T*, int, kuviSize, double*);

template <class T>
void checkDotProduct(const TestImage<T>& a, const TestImage<T>& b, int summed, DotProd<T> function) {
  // One place more than the most channels. The 7s show whether a function writes to a channel it
  // should leave out, or past the end.
  double result[5] = {7, 7, 7, 7, 7};
  ASSERT_EQ(function(a.data(), a.step(), b.data(), b.step(), {a.width, a.height}, result), 0);
  const auto expected = dotProducts(a, b, summed);
  for (int c = 0; c < 5; ++c)
    ASSERT_EQ(result[c], c < summed ? expected[c] : 7) << a.width << " x " << a.height << ", channel " << c;
}

template <class T>
void checkDotProducts(int channels, int summed, DotProd<T> function) {
  const Tested tested(function);
  using Image = std::conditional_t<std::is_same_v<T, float>, UnevenImage, TestImage<T>>;
  for (int width : testWidths)
    checkDotProduct<T>(Image(width, 3, channels, 1), Image(width, 3, channels, 4, 2), summed, function);
  if (sizeof(T) > 2 || channels == 4) return;
  // Large values on many pixels: sums of 16-bit products pass 2^53 on the way, from where on each addition rounds.
  Image a(60000, 40, channels, 0), b(60000, 40, channels, 0);
  for (int y = 0; y < a.height; ++y)
    for (int k = 0; k < a.width * channels; ++k) {
      // For 16u each channel has 60000 * 40 = 2.4 million products near 65535 squared, about
      // 1.03e16 together, while 2^53 is about 9.01e15. The small differences keep the products
      // from all being equal.
      a.set(k, y, static_cast<T>(std::numeric_limits<T>::max() - (k + y) % 5));
      b.set(k, y, static_cast<T>(std::numeric_limits<T>::max() - k % 3));
    }
  checkDotProduct<T>(a, b, summed, function);
}

}  // namespace

// clang-format off
TEST(DotProduct, OfImages) {
// The last form of each type has four channels but sums three, so its fourth result must stay as
// it was.
#define DOT_PRODUCTS(T) \
  checkDotProducts(1, 1, kuviDotProd_##T##64f_C1R); checkDotProducts(3, 3, kuviDotProd_##T##64f_C3R); \
  checkDotProducts(4, 4, kuviDotProd_##T##64f_C4R); checkDotProducts(4, 3, kuviDotProd_##T##64f_AC4R);
  DOT_PRODUCTS(8u)
  DOT_PRODUCTS(16u)
  DOT_PRODUCTS(16s)
  DOT_PRODUCTS(32u)
  DOT_PRODUCTS(32s)
  DOT_PRODUCTS(32f)
}
// clang-format on

TEST(DotProduct, StepsAndErrors) {
  const uint8_t image[] = {1, 2, 3, 4, 5, 6};
  double result = 7;
  // Pointers are checked before sizes and steps; all of these are bad here.
  EXPECT_EQ(kuviDotProd_8u64f_C1R(nullptr, 0, image, 0, {0, 0}, &result), kuvStatusNullPointer);
  EXPECT_EQ(kuviDotProd_8u64f_C1R(image, 2, image, 2, {1, 0}, &result), kuvStatusBadSize);
  EXPECT_EQ(kuviDotProd_8u64f_C1R(image, 2, image, 0, {1, 1}, &result), kuvStatusBadSize);
  EXPECT_EQ(result, 7);
  // With the negative step the first image is read from its last row up: (5, 6), (3, 4), (1, 2)
  // against (1, 2), (3, 4), (5, 6).
  EXPECT_EQ(kuviDotProd_8u64f_C1R(image + 4, -2, image, 2, {2, 3}, &result), 0);
  EXPECT_EQ(result, 5 * 1 + 6 * 2 + 3 * 3 + 4 * 4 + 1 * 5 + 2 * 6);
}

// --- Dot products of columns.

namespace {

// Computes one column's sum of row times tap in the exact order expected, as the test compares
// floats for equality. One or two rows have an order of their own; above that it depends on
// `aligned`.
template <class T>
T columnProduct(const std::vector<T>& r, const std::vector<T>& c, bool aligned) {
  const int n = static_cast<int>(r.size());
  if (n < 3) {
    // A first tap of 0 gives 0 without multiplying, so a NaN or a negative value in that row
    // leaves no trace. The second tap has no such exception.
    T d = c[0] == 0 ? 0 : r[0] * c[0];
    if (n == 2) d += r[1] * c[1];
    return d;
  }
  if (aligned) {
    // Rows are taken by threes, each three summed before it joins the total, and what is left is
    // added row by row: 11 rows are 3 + 3 + 3 + 1 + 1.
    T d = (r[0] * c[0] + r[1] * c[1]) + r[2] * c[2];
    int k = 3;
    for (; k + 2 < n; k += 3) d = d + ((r[k] * c[k] + r[k + 1] * c[k + 1]) + r[k + 2] * c[k + 2]);
    for (; k < n; ++k) d = d + r[k] * c[k];
    return d;
  }
  // Eight running sums take every eighth row and are then joined in pairs. The rest is added from
  // the last row back: with 11 rows the order is 10, 9, 8. Below 8 rows the sums stay 0 and only
  // this backward part counts.
  T s[8] = {};
  for (int i = 0; i < n / 8; ++i)
    for (int j = 0; j < 8; ++j) s[j] = s[j] + r[8 * i + j] * c[8 * i + j];
  T S = ((s[0] + s[1]) + (s[2] + s[3])) + ((s[4] + s[5]) + (s[6] + s[7]));
  for (int k = n - 1; k >= n / 8 * 8; --k) S = S + r[k] * c[k];
  return S;
}

template <class T>
using DotProdCol = kuvStatus (*)(const T* const*, const T*, int, T*, int);

template <class T>
void checkColumns(DotProdCol<T> function) {
  const Tested tested(function);
  for (int width : testWidths)
    for (int count : {1, 2, 3, 4, 6, 8, 11, 19})
      for (T first : {T(0), T(1), T(-2.7)})
        for (int odd : {0, 1}) {
          TestImage<T> rows(width, count);
          std::vector<const T*> pointers;
          std::vector<T> taps;
          for (int k = 0; k < count; ++k) {
            // Division by 3 fills the mantissas and ldexp spreads the sizes by up to 2^19, so a
            // different order of additions is likely to show in the result.
            for (int x = 0; x < width; ++x) rows.set(x, k, std::ldexp(rows.get(x, k) / 3, x * k % 20));
            pointers.push_back(rows.at(0, k));
            // Only the first tap varies: 0 reaches the special case for few rows, while 1 and -2.7
            // are ordinary values.
            taps.push_back(k ? T(k) / 7 : first);
          }
          // Rows of an image with a byte between them are aligned, or not, by turns.
          TestImage<T> result(width, 2, 1, odd);
          ASSERT_EQ(function(pointers.data(), taps.data(), count, result.at(0, 0), width), 0);
          ASSERT_TRUE(result.holds([&](int x, int y) {
            // The second row isn't part of the call and must keep its old values.
            if (y == 1) return result.old(x, y);
            std::vector<T> column;
            for (int k = 0; k < count; ++k) column.push_back(rows.get(x, k));
            return columnProduct(column, taps, odd == 0);
          })) << count
              << " rows, first tap " << first;

          // In place of the second row, or the only one.
          TestImage<T> before(width, count);
          // The next call overwrites one of its own source rows, so the expected values need a
          // copy.
          for (int k = 0; k < count; ++k)
            for (int x = 0; x < width; ++x) before.set(x, k, rows.get(x, k));
          // 1 for two rows or more, else 0, the only row there is.
          const int place = count > 1;
          ASSERT_EQ(function(pointers.data(), taps.data(), count, rows.at(0, place), width), 0);
          for (int x = 0; x < width; ++x) {
            std::vector<T> column;
            for (int k = 0; k < count; ++k) column.push_back(before.get(x, k));
            // Source rows are the destination here, and the order for aligned rows is expected
            // whatever `odd` is.
            ASSERT_EQ(rows.get(x, place), columnProduct(column, taps, true)) << count << " rows, in place";
          }
        }
}

}  // namespace

TEST(DotProduct, OfColumns) {
  checkColumns(kuviDotProdCol_32f_L2);
  checkColumns(kuviDotProdCol_64f_L2);
}

TEST(DotProduct, OfColumnsZerosAndErrors) {
  const float nan[] = {NAN, -1}, one[] = {1, 1}, zeros[] = {0, 0, 0};
  const float* const rows[] = {nan, one, one, nullptr};
  float result[2] = {7, 7};
  EXPECT_EQ(kuviDotProdCol_32f_L2(nullptr, zeros, 0, result, 0), kuvStatusNullPointer);
  EXPECT_EQ(kuviDotProdCol_32f_L2(rows, zeros, 0, result, 2), kuvStatusBadSize);
  // The width of 0 is reported before the null among the row pointers is looked for; the next call
  // has a good width and finds it.
  EXPECT_EQ(kuviDotProdCol_32f_L2(rows, zeros, 4, result, 0), kuvStatusBadSize);
  EXPECT_EQ(kuviDotProdCol_32f_L2(rows, zeros, 4, result, 2), kuvStatusNullPointer);
  EXPECT_EQ(result[0], 7);
  // One row that doesn't count leaves nothing of its NaN; among three it does.
  EXPECT_EQ(kuviDotProdCol_32f_L2(rows, zeros, 1, result, 2), 0);
  // -1 * 0 would be -0, so the sign shows that the row wasn't multiplied at all.
  EXPECT_TRUE(result[0] == 0 && result[1] == 0 && !std::signbit(result[1]));
  EXPECT_EQ(kuviDotProdCol_32f_L2(rows, zeros, 3, result, 2), 0);
  EXPECT_TRUE(std::isnan(result[0]) && result[1] == 0);
}

// --- The quality index.

namespace {

// The sum of products of one row of differences, in the order the quality index uses. As with the
// columns, only the order of the additions makes it more than a plain loop.
float rowProduct(const std::vector<float>& a, const std::vector<float>& b) {
  const size_t n = a.size();
  if (n < 16) {
    // Short rows have one sum for even and one for odd places, but the last value of an odd count
    // joins the odd sum: of 7 values, number 6 goes to O.
    float E = 0, O = 0;
    for (size_t i = 0; i + 1 < n; i += 2) {
      E += a[i] * b[i];
      O += a[i + 1] * b[i + 1];
    }
    if (n % 2 == 1) O += a[n - 1] * b[n - 1];
    return O + E;
  }
  // Sixteen lanes take the full blocks. The rest goes to lanes 0 and 1 in pairs, and a single last
  // value to lane 0: with 19 values, 16 and 18 join lane 0 and 17 joins lane 1.
  float L[16] = {}, E[4];
  size_t i = 0;
  for (; i < n / 16 * 16; ++i) L[i % 16] += a[i] * b[i];
  for (; i + 1 < n; i += 2) {
    L[0] += a[i] * b[i];
    L[1] += a[i + 1] * b[i + 1];
  }
  if (i < n) L[0] += a[i] * b[i];
  for (int l = 0; l < 4; ++l) E[l] = (L[l] + L[4 + l]) + (L[8 + l] + L[12 + l]);
  return (E[1] + E[3]) + (E[0] + E[2]);
}

// The root of a row's sum of squares. It has eight lanes where rowProduct has sixteen, so the two
// can differ in the last bits for equal input.
float rowNorm(const std::vector<float>& a) {
  float X[8] = {}, Z[4];
  size_t i = 0;
  for (; i < a.size() / 8 * 8; ++i) X[i % 8] += a[i] * a[i];
  // At most 7 values are left after the blocks of 8, so a group of 4, one of 2 and one of 1 cover
  // them. Each group starts again at lane 0: 15 values are 8 + 4 + 2 + 1.
  const auto take = [&](size_t count) {
    if (a.size() - i < count) return;
    for (size_t l = 0; l < count; ++l, ++i) X[l] += a[i] * a[i];
  };
  take(4);
  take(2);
  take(1);
  for (int l = 0; l < 4; ++l) Z[l] = X[l] + X[4 + l];
  // The root is rounded to float, and qualityIndex squares it again, so the result isn't quite the
  // sum of squares.
  return static_cast<float>(std::sqrt(double((Z[1] + Z[3]) + (Z[0] + Z[2]))));
}

// The index is 4 * Sxy * m1 * m2 / ((Sxx + Syy) * (m1^2 + m2^2)). The means are passed in and
// taken off before any product.
template <class T>
float qualityIndex(const TestImage<T>& x, const TestImage<T>& y, int c, double m1, double m2) {
  float Sxy = 0, Sxx = 0, Syy = 0;
  for (int row = 0; row < x.height; ++row) {
    std::vector<float> a, b;
    for (int i = 0; i < x.width; ++i) {
      a.push_back(float(x.get(i * x.channels + c, row)) - float(m1));
      b.push_back(float(y.get(i * y.channels + c, row)) - float(m2));
    }
    // Each row is summed from zero before it joins the total, so rounding starts afresh with each
    // row.
    Sxy += rowProduct(a, b);
    Sxx += rowNorm(a) * rowNorm(a);
    Syy += rowNorm(b) * rowNorm(b);
  }
  const double D = double(Sxx + Syy) * ((m1 * m1) + (m2 * m2));
  // One channel multiplies the two means first, several channels multiply by one after the other;
  // the last bit of the result may depend on that.
  const double N = x.channels == 1 ? (m1 * m2) * double(4 * Sxy) : ((double(Sxy) * 4) * m1) * m2;
  return static_cast<float>(N / D);
}

template <class T, class... Hint>
void checkQuality(int channels, int type, int code,
                  kuvStatus (*function)(const T*, int, const T*, int, kuviSize, float*, uint8_t*),
                  kuvStatus (*mean)(const T*, int, kuviSize, double*, Hint...)) {
  const Tested tested(function);
  using Image = std::conditional_t<std::is_same_v<T, float>, UnevenImage, TestImage<T>>;
  // These widths lie around the limits of 8 and 16 at which rowNorm and rowProduct change their
  // way of summing.
  for (int width : {2, 7, 14, 15, 16, 17, 30, 33, 100}) {
    const kuviSize size = {width, 5};
    const Image x(width, size.height, channels, 4), noise(width, size.height, channels, 1, 2);
    TestImage<T> y(width, size.height, channels, 1);
    for (int row = 0; row < size.height; ++row)
      for (int k = 0; k < width * channels; ++k)
        y.set(k, row, static_cast<T>(x.get(k, row) / 2 + noise.get(k, row) / 4));
    int bytes;
    ASSERT_EQ(kuviQualityIndexGetBufferSize(type, code, size, &bytes), 0);
    // Code 9, four channels with the last left out, writes three results just as code 3 does.
    const int written = code == 1 ? 1 : 3;
    for (int offset : {0, 1}) {
      GuardedBytes buffer(bytes + offset);
      float result[4] = {7, 7, 7, 7};
      // The buffer is placed against the end of its guarded block; with an offset of 1 it starts a
      // byte earlier, so it can't be aligned both times.
      ASSERT_EQ(function(x.data(), x.step(), y.data(), y.step(), size, result, buffer.end - bytes - offset), 0);
      double m1[4], m2[4];
      // Hint is deduced from the mean function's own arguments. Where it takes no hint, the pack
      // is empty and nothing is passed.
      mean(x.data(), x.step(), size, m1, Hint(kuvHintFast)...);
      mean(y.data(), y.step(), size, m2, Hint(kuvHintFast)...);
      for (int c = 0; c < 4; ++c)
        ASSERT_EQ(result[c], c < written ? qualityIndex(x, y, c, m1[c], m2[c]) : 7) << width << ", channel " << c;
    }
  }
}

}  // namespace

// clang-format off
TEST(QualityIndex, AllForms) {
// The form with an unused fourth channel is checked against the means of all four, of which only
// the first three are read.
#define QUALITY(T, NAME, TYPE) \
  checkQuality(1, TYPE, 1, kuviQualityIndex_##NAME##_C1R, kuviMean_##T##_C1R); \
  checkQuality(3, TYPE, 3, kuviQualityIndex_##NAME##_C3R, kuviMean_##T##_C3R); \
  checkQuality(4, TYPE, 9, kuviQualityIndex_##NAME##_AC4R, kuviMean_##T##_C4R);
  QUALITY(8u, 8u32f, kuvDataType8u)
  QUALITY(16u, 16u32f, kuvDataType16u)
  QUALITY(32f, 32f, kuvDataType32f)
}
// clang-format on

TEST(QualityIndex, ChannelsWithoutAnIndex) {
  uint8_t buffer[27 * 16 + 64];
  // The second channel is constant.
  const uint8_t image[] = {0, 9, 4, 2, 9, 5};
  float result[3];
  // The second channel has no variance, so its index is 0 / 0 and the status says so; the others
  // are still computed. In the first, the differences are -1 and 1 and Sxy is 2, but the rounded
  // root squared gives 1.9999999, which lifts the quotient just above 1.
  EXPECT_EQ(kuviQualityIndex_8u32f_C3R(image, 6, image, 6, {2, 1}, result, buffer), kuvStatusQualityUndefined);
  const uint32_t nan = 0xFFC00000;
  // Compared by bytes, since a NaN is equal to nothing, and to fix its sign and payload as well.
  EXPECT_EQ(std::memcmp(&result[1], &nan, 4), 0);
  // The root of a row's squares is rounded: equal images are a bit more than equal.
  EXPECT_EQ(result[0], std::nextafter(1.0f, 2.0f));
  EXPECT_NEAR(result[2], 1, 1e-6);

  constexpr int side = 200;
  // Two constant images with values that floats can't hold exactly. The mean of 40000 equal values
  // must come back as that same float, or the differences wouldn't vanish.
  const std::vector<float> dark(side * side, 100.1f), bright(side * side, 200.3f);
  std::vector<uint8_t> rows(8 * 208 + 64);
  EXPECT_EQ(kuviQualityIndex_32f_C1R(dark.data(), 4 * side, bright.data(), 4 * side, {side, side}, result, rows.data()),
            kuvStatusQualityUndefined);
}

TEST(QualityIndex, SizesAndErrors) {
  // The widths are rounded up to 16s, so 17 counts as 32. The largest that fits is 268435424: 8
  // times that plus 64 is 2147483456. 268435441 rounds up to 268435456, and 8 times that is one
  // more than an int holds.
  struct {
    int type, channels, width, height, status, bytes;
  } cases[] = {
      {1, 1, 17, 1, 0, 8 * 32 + 64},
      {1, 3, 16, 1, 0, 27 * 16 + 64},
      {5, 9, 17, 1, 0, 30 * 32 + 64},
      {13, 9, 1, 9, 0, 24 * 16 + 64},
      {13, 1, 268435424, 1, 0, 2147483456},
      {13, 1, 268435441, 1, kuvStatusBadSize, 7},
      {5, 3, INT32_MAX, 1, kuvStatusBadSize, 7},
      {7, 2, 0, 1, kuvStatusBadSize, 7},
      {7, 2, 1, 1, kuvStatusBadDataType, 7},
      {1, 4, 1, 1, kuvStatusBadChannel, 7},
  };
  for (const auto& c : cases) {
    // Failed queries must leave the 7 in place.
    int bytes = 7;
    EXPECT_EQ(kuviQualityIndexGetBufferSize(c.type, c.channels, {c.width, c.height}, &bytes), c.status) << c.width;
    EXPECT_EQ(bytes, c.bytes) << c.width;
  }
  EXPECT_EQ(kuviQualityIndexGetBufferSize(7, 2, {0, 0}, nullptr), kuvStatusNullPointer);

  const float image[1] = {};
  float result = 7;
  uint8_t buffer[8 * 16 + 64];
  // The width is 0 and a step is 0 as well; the missing buffer is reported first, then the size,
  // then a negative step.
  EXPECT_EQ(kuviQualityIndex_32f_C1R(image, 0, image, 4, {0, 1}, &result, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviQualityIndex_32f_C1R(image, 0, image, 4, {0, 1}, &result, buffer), kuvStatusBadSize);
  EXPECT_EQ(kuviQualityIndex_32f_C1R(image, 4, image, -4, {1, 1}, &result, buffer), kuvStatusBadStep);
  EXPECT_EQ(result, 7);
}

// --- Sums of absolute differences.

namespace {

// Divides by 2^s with halves going to the even neighbour, then limits to INT32_MAX. For s = 2, 10
// becomes (10 + 2 - 1 + 0) >> 2 = 2 and 6 becomes (6 + 2 - 1 + 1) >> 2 = 2. The factor counts
// modulo 32, so 34 is 2.
int32_t scaledSum(int64_t sum, int scaleFactor) {
  const int s = scaleFactor % 32;
  if (s > 0) sum = (sum + (int64_t(1) << (s - 1)) - 1 + ((sum >> s) & 1)) >> s;
  return static_cast<int32_t>(std::min<int64_t>(sum, INT32_MAX));
}

template <class T>
int64_t sumDifferences(const TestImage<T>& image, const TestImage<T>& tpl, int x, int y) {
  // 64 bits are needed, because the limit to 32 is applied only after scaling.
  int64_t sum = 0;
  for (int j = 0; j < tpl.height; ++j)
    for (int i = 0; i < tpl.width; ++i) sum += std::abs(int(image.get(x + i, y + j)) - int(tpl.get(i, j)));
  return sum;
}

float sumDifferences(const TestImage<float>& image, const TestImage<float>& tpl, int x, int y) {
  // This overload is preferred to the template for float images. Integers give the same sum in any
  // order; floats don't, so this one follows the order set by each template row's address.
  float sum = 0;
  const int w = tpl.width;
  for (int j = 0; j < tpl.height; ++j) {
    const auto term = [&](int i) { return std::fabs(image.get(x + i, y + j) - tpl.get(i, j)); };
    const uintptr_t t = reinterpret_cast<uintptr_t>(tpl.at(0, j));
    // The number of floats before the next 16-byte boundary: an address 4 past one leaves 12
    // bytes, so 3. It means something only if the address is a multiple of 4, which is tested
    // next.
    const int a = t % 16 == 0 ? 0 : (16 - t % 16) / 4;
    int i = 0;
    if (w >= 4 && t % 4 == 0 && w >= a + 4) {
      for (; i < a; ++i) sum += term(i);
      // The sum so far goes on in lane 0, so it takes part in the order of the additions from
      // here.
      float lane[4] = {sum, 0, 0, 0};
      for (; i + 4 <= w; i += 4)
        for (int l = 0; l < 4; ++l) lane[l] += term(i + l);
      sum = (lane[0] + lane[2]) + (lane[1] + lane[3]);
    }
    // Takes the end of the row, or all of it if the row is too short or its address no multiple of
    // 4.
    for (; i < w; ++i) sum += term(i);
  }
  return sum;
}

constexpr int valid = kuvConvValid;

template <class T, class D, class... Scale>
void checkSad(kuvStatus (*function)(const T*, int, kuviSize, const T*, int, kuviSize, D*, int, int, Scale...)) {
  const Tested tested(function);
  using Image = std::conditional_t<std::is_same_v<T, float>, UnevenImage, TestImage<T>>;
  for (kuviSize tplSize : {kuviSize{1, 1}, {3, 2}, {4, 3}, {6, 2}, {8, 8}, {13, 5}, {16, 2}, {300, 3}})
    for (int placesInRow : {1, 3, 5, 15, 16, 17, 50})
      for (int scaleFactor : {0, 3, 34}) {
        // The float function has no scale factor, so one round is enough.
        if (sizeof...(Scale) == 0 && scaleFactor > 0) break;
        constexpr int rows = 3;
        // A template fits in source - template + 1 places along each axis, so this gives exactly
        // placesInRow by 3 results.
        const kuviSize srcSize = {placesInRow + tplSize.width - 1, rows + tplSize.height - 1};
        // 4 bytes between the template's rows: each begins elsewhere within 16 bytes.
        const Image image(srcSize.width, srcSize.height, 1, 8), tpl(tplSize.width, tplSize.height, 1, 4, 2);
        TestImage<D> result(placesInRow, rows, 1, 4);
        ASSERT_EQ(function(image.data(), image.step(), srcSize, tpl.data(), tpl.step(), tplSize, result.data(),
                           result.step(), valid, Scale(scaleFactor)...),
                  0);
        // The return type is written out because the branches give a float and an int32_t.
        ASSERT_TRUE(result.holds([&](int x, int y) -> D {
          const auto sum = sumDifferences(image, tpl, x, y);
          if constexpr (std::is_same_v<T, float>) return sum;
          else return scaledSum(sum, scaleFactor);
        })) << "template of "
            << tplSize.width << " columns, scale factor " << scaleFactor;
      }
}

}  // namespace

TEST(Sad, EveryPlace) {
  checkSad(kuviSAD_8u32s_C1RSfs);
  checkSad(kuviSAD_16u32s_C1RSfs);
  checkSad(kuviSAD_16s32s_C1RSfs);
  checkSad(kuviSAD_32f_C1R);
}

TEST(Sad, LargeSums) {
  // More than 32 bits, of the largest differences; in the narrow template more than a lane holds.
  for (kuviSize size : {kuviSize{300, 300}, {2, 70000}}) {
    TestImage<uint16_t> black(size.width, size.height), white(size.width, size.height);
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) black.set(x, y, 0), white.set(x, y, 65535);
    int32_t result;
    // 300 x 300 differences of 65535 are 5898150000. Factors 0 and 1 still leave more than
    // INT32_MAX, so the result is limited; 2 gives 1474537500, which fits.
    for (int scaleFactor : {0, 1, 2, 12}) {
      // Image and template have the same size, so there is a single place and one result.
      ASSERT_EQ(kuviSAD_16u32s_C1RSfs(black.data(), black.step(), size, white.data(), white.step(), size, &result, 4,
                                      valid, scaleFactor),
                0);
      EXPECT_EQ(result, scaledSum(int64_t{size.width} * size.height * 65535, scaleFactor)) << scaleFactor;
    }
  }
}

TEST(Sad, Errors) {
  // The image's rows leave room for the destination between them.
  alignas(8) uint8_t memory[512] = {}, tpl[16] = {}, apart[512] = {};
  const auto at = [](void* p) { return static_cast<int32_t*>(p); };
  const kuviSize src = {8, 8}, two = {2, 2}, none = {0, 2}, large = {9, 2};
  // Most of the failing cases have later faults too, so the status shows which check comes first.
  struct {
    const char* what;
    int srcStep;
    kuviSize srcSize;
    int tplStep;
    kuviSize tplSize;
    int32_t* dst;
    int dstStep, method, scaleFactor, status;
  } cases[] = {
      {"null pointer first", 0, none, 0, none, nullptr, 0, 0, -1, kuvStatusNullPointer},
      {"step before size", 64, none, 0, none, at(apart), 64, 0, -1, kuvStatusBadStep},
      {"step of no whole elements", 64, src, 2, two, at(apart), 6, valid, 0, kuvStatusBadStep},
      {"size before method", 64, src, 2, none, at(apart), 64, 0, -1, kuvStatusBadSize},
      {"method", 64, src, 2, two, at(apart), 64, 0, -1, kuvStatusBadMode},
      {"overlap before scale factor", 64, src, 2, two, at(memory), 64, valid, -1, kuvStatusBadMode},
      {"destination around the image's rows", 64, src, 2, two, at(memory + 60), 64, valid, 0, kuvStatusBadMode},
      {"destination over the template", 64, src, 2, two, at(tpl), 64, valid, 0, kuvStatusBadMode},
      {"destination between the image's rows", 64, src, 2, two, at(memory + 8), 64, valid, 0, 0},
      {"scale factor", 64, src, 2, two, at(apart), 64, valid, -1, kuvStatusBadArgument},
      {"template too large", 64, src, 9, large, at(apart), 64, valid, 0, 0},
      {"template too large, destination in the image", 64, src, 9, large, at(memory), 64, valid, 0, kuvStatusBadMode},
  };
  // An 8 x 8 image and a 2 x 2 template give 7 x 7 results, 28 bytes a row. From byte 8 they end
  // at 36, before the next image row at 64; from byte 60 they would run into it. A template larger
  // than the image succeeds with nothing to write, but overlap is still refused.
  for (const auto& c : cases)
    EXPECT_EQ(kuviSAD_8u32s_C1RSfs(memory, c.srcStep, c.srcSize, tpl, c.tplStep, c.tplSize, c.dst, c.dstStep, c.method,
                                   c.scaleFactor),
              c.status)
        << c.what;
  // The one successful call with this destination had no place for its template, so not a byte may
  // have changed.
  for (uint8_t byte : apart) EXPECT_EQ(byte, 0);
  const uint16_t words[4] = {};
  // A step of 3 bytes is no whole number of 16-bit elements.
  EXPECT_EQ(kuviSAD_16u32s_C1RSfs(words, 3, two, words, 4, two, at(apart), 4, valid, 0), kuvStatusBadStep);
}

TEST(Sad, NeedsNoBuffer) {
  int bytes = 7;
  // Each query up to the untouched 7 has one fault fewer than the last: pointer, size, data type,
  // channels, method.
  EXPECT_EQ(kuviSADGetBufferSize({0, 0}, {1, 1}, 1, 1, valid, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviSADGetBufferSize({1, 1}, {1, 0}, 19, 1, valid, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuviSADGetBufferSize({1, 1}, {2, 2}, 19, 3, valid, &bytes), kuvStatusBadDataType);
  EXPECT_EQ(kuviSADGetBufferSize({1, 1}, {2, 2}, 13, 3, valid, &bytes), kuvStatusBadMode);
  EXPECT_EQ(kuviSADGetBufferSize({1, 1}, {2, 2}, 13, 1, 0, &bytes), kuvStatusBadMode);
  EXPECT_EQ(bytes, 7);
  // The template is larger than the image here, which is no error for the query either.
  EXPECT_EQ(kuviSADGetBufferSize({1, 1}, {2, 2}, 7, 1, valid, &bytes), 0);
  EXPECT_EQ(bytes, 0);
}
