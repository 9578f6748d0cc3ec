// The functions on arrays.
#include "vecmath/array.h"

#include <cmath>

#include "frame/to_integer.h"
#include "support/guarded.h"
#include "support/rounded.h"

using namespace kuvi;

namespace {

// Row conversion from float to each integer type is compared, element by element, with a plain
// reference computed in double, over five rounding modes and scale factors out to the ends of
// int32_t. Every combination runs twice, into a separate buffer and over its own source. The
// remaining tests give multiplyArray, multiplyArrays and squareRoots short arrays with special
// values and check what comes out.
constexpr float infinity = std::numeric_limits<float>::infinity(), noNumber = std::numeric_limits<float>::quiet_NaN();

// The definition: exact scaling in double, one rounding, saturation.
template <class T>
T rounded(float x, int mode, int scaleFactor) {
  constexpr double low = std::numeric_limits<T>::min(), high = std::numeric_limits<T>::max();
  // For uint16_t a NaN becomes 0 in every mode. The other types give their maximum outside modes 0
  // and 1; in those two the sign bit decides, so a negative NaN becomes -32768 as int16_t.
  if (std::isnan(x)) {
    if (std::is_same_v<T, uint16_t>) return 0;
    if (mode != 0 && mode != 1) return static_cast<T>(high);
    return static_cast<T>(std::signbit(x) ? low : 0);
  }
  // The limits keep INT32_MIN from being negated, which would overflow. They change no result:
  // 2^900 already lifts the smallest float, 2^-149, past every maximum, and 2^-900 leaves the
  // largest a normal double.
  double v = std::ldexp(static_cast<double>(x), -std::max(-900, std::min(900, scaleFactor)));
  v = ::rounded(v, mode);
  return static_cast<T>(std::max(low, std::min(high, v)));
}

template <class T>
void checkConversion() {
  std::vector<float> values = {0.49999997f, 0.5f,      1.5f,     2.5f,     -0.5f,  -1.5f,   -2.5f,    -3.7f,
                               254.5f,      255.5f,    32767.5f, 65535.5f, 3e9f,   -3e9f,   noNumber, -noNumber,
                               infinity,    -infinity, 0.0f,     -0.0f,    1e-44f, 3.4e38f, 10,       7};
  for (int i = 0; i < 100; ++i) values.push_back(testValue<float>(i));
  const int n = static_cast<int>(values.size());
  for (int mode : {0, 1, 2, 3, -1})
    for (int scaleFactor : {0, 2, -3, 127, 128, -127, -140, 1000, -1000, INT32_MIN, INT32_MAX}) {
      std::vector<T> result(n);
      convertRow(values.data(), result.data(), n, mode, scaleFactor);
      std::vector<float> inPlace = values;
      // Results are packed from the start of the buffer, each no wider than a float, so they never
      // run ahead of the source elements still to be read.
      convertRow(inPlace.data(), reinterpret_cast<T*>(inPlace.data()), n, mode, scaleFactor);
      for (int i = 0; i < n; ++i) {
        const T want = rounded<T>(values[i], mode, scaleFactor);
        ASSERT_EQ(+result[i], +want) << values[i] << ", mode " << mode << ", factor " << scaleFactor;
        T there;
        std::memcpy(&there, reinterpret_cast<char*>(inPlace.data()) + i * sizeof there, sizeof there);
        ASSERT_EQ(+there, +want) << values[i] << " in place";
      }
    }
}

}  // namespace

TEST(Array, FloatsToIntegers) {
  checkConversion<uint8_t>();
  checkConversion<uint16_t>();
  checkConversion<int16_t>();
}

TEST(Array, MultiplicationByOneAndZero) {
  const float src[] = {infinity, noNumber, -0.0f, 3};
  float dst[4];
  multiplyArray(src, 1, dst, 4);
  // Comparing bytes is needed here, since a NaN equals nothing and -0 equals 0.
  EXPECT_EQ(std::memcmp(src, dst, sizeof src), 0);
  multiplyArray(src, -0.0f, dst, 4);
  // A factor of zero, even a negative one, gives +0 for infinity and NaN too, where a true product
  // would be NaN.
  for (float x : dst) EXPECT_EQ(std::bit_cast<uint32_t>(x), 0u);
  multiplyArray(src, 2, dst, 4);
  EXPECT_EQ(dst[3], 6);
}

TEST(Array, ComplexProducts) {
  std::vector<kuv32fc> a(7, {1, 2}), b(7, {3, 4});
  // The second factor is also the destination. (1 + 2i)(3 + 4i) = (3 - 8) + (4 + 6)i = -5 + 10i.
  multiplyArrays(a.data(), b.data(), b.data(), 7);
  for (const kuv32fc& x : b) EXPECT_TRUE(x.re == -5 && x.im == 10);
}

TEST(Array, SquareRootsTellOfNegativeElements) {
  for (int n : {1, 3, 4, 9}) {
    std::vector<float> x(n, 9.0f);
    x[0] = -0.0f;
    // Neither -0 nor NaN counts as negative; only the -1 further down makes the call return true.
    EXPECT_FALSE(squareRoots(x.data(), x.data(), n));
    EXPECT_EQ(x[n - 1], n == 1 ? 0 : 3);
    x[n - 1] = noNumber;
    EXPECT_FALSE(squareRoots(x.data(), x.data(), n));
    x[n - 1] = -1;
    EXPECT_TRUE(squareRoots(x.data(), x.data(), n));
    EXPECT_TRUE(std::isnan(x[n - 1]));
  }
}
