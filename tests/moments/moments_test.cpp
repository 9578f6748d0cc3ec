// Moments.
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"
#include "support/uneven.h"

namespace {

constexpr std::pair<int, int> orders[] = {{0, 0}, {1, 0}, {0, 1}, {2, 0}, {1, 1},
                                          {0, 2}, {3, 0}, {2, 1}, {1, 2}, {0, 3}};

// Holds an initialised state whose 400 bytes stop right at the end of the memory: it begins at
// byte 3696 of 4096. The pointer leads into the member memory, so it is of use only as long as
// that lives.
struct State {
  GuardedBytes memory{4096};
  MomentState* state;
  State() {
    int32_t bytes = 0;
    EXPECT_EQ(kuviMomentGetStateSize_64f(kuvHintNone, &bytes), 0);
    EXPECT_EQ(bytes, 400);
    state = reinterpret_cast<MomentState*>(memory.end - bytes);
    EXPECT_EQ(kuviMomentInit_64f(state, kuvHintAccurate), 0);
  }
  double spatial(int m, int n, int channel = 0, kuviPoint offset = {0, 0}) const {
    double value = 7;
    EXPECT_EQ(kuviGetSpatialMoment_64f(state, m, n, channel, offset, &value), 0);
    return value;
  }
};

// In the order that is promised: a row's pixels by fours in two sums, what is left in the first; then row by row.
template <class Image>
double moment(const Image& image, int c, int m, int n) {
  double total = 0;
  for (int y = 0; y < image.height; ++y) {
    double sums[2] = {0, 0};
    for (int x = 0; x < image.width; ++x) {
      double term = image.get(x * image.channels + c, y);
      for (int i = 0; i < m; ++i) term *= x;
      // With a width of 7, x = 0 and 2 go to the first sum, 1 and 3 to the second, and 4, 5 and 6
      // to the first again. Floating sums depend on this order, and the comparison in check is
      // exact.
      sums[x < image.width / 4 * 4 ? x % 2 : 0] += term;
    }
    double row = sums[0] + sums[1];
    // The powers of y are applied to the finished sum of a row, so they round per row and not per
    // pixel.
    for (int j = 0; j < n; ++j) row *= y;
    total += row;
  }
  return total;
}

template <class Image, class Function>
void check(int channels, int stored, Function moments) {
  const Tested tested(moments);
  // One state serves all the sizes, so a call must replace the moments of the last image and not
  // add to them.
  const State state;
  for (const auto& [width, height] : {std::pair(1, 1), {2, 1}, {3, 4}, {16, 3}, {101, 9}, {4099, 5}}) {
    const Image image(width, height, channels, 3);
    ASSERT_EQ(moments(image.data(), image.step(), {width, height}, state.state), 0);
    // With AC4 the pixels have four channels but three of them have moments; asking for channel
    // number stored must fail.
    for (int c = 0; c < stored; ++c)
      for (const auto& [m, n] : orders)
        ASSERT_EQ(state.spatial(m, n, c), moment(image, c, m, n))
            << "order " << m << ", " << n << ", channel " << c << " of " << width << " x " << height;
    double value;
    ASSERT_EQ(kuviGetSpatialMoment_64f(state.state, 0, 0, stored, {0, 0}, &value), kuvStatusBadChannel);
  }
}

}  // namespace

// clang-format off
TEST(Moments, OfAllTypesAndLayouts) {
#define CHECK(T, IMAGE) check<IMAGE>(1, 1, kuviMoments64f_##T##_C1R); \
  check<IMAGE>(3, 3, kuviMoments64f_##T##_C3R); check<IMAGE>(4, 3, kuviMoments64f_##T##_AC4R);
  CHECK(8u, TestImage<uint8_t>)
  CHECK(16u, TestImage<uint16_t>)
  CHECK(32f, UnevenImage)
}  // clang-format on

TEST(Moments, AboutOriginAndCentre) {
  const TestImage<uint8_t> image(13, 9);
  const State state;
  ASSERT_EQ(kuviMoments64f_8u_C1R(image.data(), image.step(), {13, 9}, state.state), 0);
  const auto about = [&](double x0, double y0, int m, int n) {
    double sum = 0;
    for (int y = 0; y < 9; ++y)
      for (int x = 0; x < 13; ++x) {
        double term = image.get(x, y);
        for (int i = 0; i < m; ++i) term *= x - x0;
        for (int j = 0; j < n; ++j) term *= y - y0;
        sum += term;
      }
    return sum;
  };
  const double total = about(0, 0, 0, 0), x0 = about(0, 0, 1, 0) / total, y0 = about(0, 0, 0, 1) / total;
  double eta[4][4] = {}, value;
  for (const auto& [m, n] : orders) {
    // The exponent for third order is 2.5; a division by the integer 2 would make it 2. For order
    // 0 the scale is the total itself, and the normalized moment is 1.
    const double scale = std::pow(total, (m + n) / 2.0 + 1);
    // The offset is added to the coordinates, so {100, -20} is the same as moments about (-100,
    // 20). The terms are whole numbers with a sum below 2^53, which allows an exact comparison.
    EXPECT_EQ(state.spatial(m, n, 0, {100, -20}), about(-100, 20, m, n)) << m << ", " << n;
    EXPECT_EQ(kuviGetNormalizedSpatialMoment_64f(state.state, m, n, 0, {100, -20}, &value), 0);
    const double normalized = about(-100, 20, m, n) / scale;
    EXPECT_NEAR(value, normalized, std::abs(normalized) * 1e-12) << m << ", " << n;
    EXPECT_EQ(kuviGetCentralMoment_64f(state.state, m, n, 0, &value), 0);
    // The central moments of first order cancel to about zero, so a purely relative bound would
    // fail; the 1e-15 below has the same reason.
    EXPECT_NEAR(value, about(x0, y0, m, n), 1e-6) << m << ", " << n;
    EXPECT_EQ(kuviGetNormalizedCentralMoment_64f(state.state, m, n, 0, &value), 0);
    eta[m][n] = about(x0, y0, m, n) / scale;
    EXPECT_NEAR(value, eta[m][n], 1e-15 + std::abs(eta[m][n]) * 1e-9) << m << ", " << n;
  }

  // As the invariants are usually written.
  const double p = eta[3][0] + eta[1][2], q = eta[2][1] + eta[0][3], d = eta[2][0] - eta[0][2];
  const double a = eta[3][0] - 3 * eta[1][2], c = 3 * eta[2][1] - eta[0][3];
  // The last of the seven changes its sign when the image is mirrored, and the others don't.
  const double expected[] = {eta[2][0] + eta[0][2],
                             d * d + 4 * eta[1][1] * eta[1][1],
                             a * a + c * c,
                             p * p + q * q,
                             a * p * (p * p - 3 * q * q) + c * q * (3 * p * p - q * q),
                             d * (p * p - q * q) + 4 * eta[1][1] * p * q,
                             c * p * (p * p - 3 * q * q) - a * q * (3 * p * p - q * q)};
  double hu[7];
  ASSERT_EQ(kuviGetHuMoments_64f(state.state, 0, hu), 0);
  for (int k = 0; k < 7; ++k) EXPECT_NEAR(hu[k], expected[k], std::abs(expected[k]) * 1e-6) << "invariant " << k + 1;
}

TEST(Moments, Checks) {
  const uint8_t black[8] = {}, white[] = {1, 1};
  // fresh is initialised but has no moments yet; unready is zeros that no init has touched. The
  // calls have to tell the two apart: one has no channel so far, the other is no state.
  const State state, fresh;
  uint8_t nothing[400] = {};
  MomentState* const unready = reinterpret_cast<MomentState*>(nothing);
  ASSERT_EQ(kuviMoments64f_8u_C1R(white, 2, {2, 1}, state.state), 0);
  double value = 7, hu[7] = {7};
  const kuviPoint at = {0, 0};
  // The calls run while the array is built, before the loop compares their results. Several faults
  // at once show which is reported first: for the getters null, state, order, channel. INT32_MAX
  // twice would wrap round to -2, and -1 with 1 adds up to 0, so a check of the sum alone would
  // let both through.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviMomentGetStateSize_64f(0, nullptr), kuvStatusNullPointer},
      {kuviMomentInit_64f(nullptr, 0), kuvStatusNullPointer},
      {kuviMoments64f_8u_C1R(nullptr, 0, {0, 0}, unready), kuvStatusNullPointer},
      {kuviMoments64f_8u_C1R(black, 0, {0, 0}, unready), kuvStatusSpecMismatch},
      {kuviMoments64f_8u_C1R(black, 0, {0, 0}, state.state), kuvStatusBadStep},
      {kuviMoments64f_8u_C1R(black, 1, {2, 0}, state.state), kuvStatusBadSize},
      {kuviMoments64f_8u_AC4R(black, 7, {2, 1}, state.state), kuvStatusStepTooSmall},
      {kuviGetSpatialMoment_64f(unready, 2, 2, 1, at, nullptr), kuvStatusNullPointer},
      {kuviGetSpatialMoment_64f(unready, 2, 2, 1, at, &value), kuvStatusSpecMismatch},
      {kuviGetSpatialMoment_64f(state.state, 2, 2, 1, at, &value), kuvStatusBadSize},
      {kuviGetSpatialMoment_64f(state.state, INT32_MAX, INT32_MAX, 0, at, &value), kuvStatusBadSize},
      {kuviGetCentralMoment_64f(state.state, -1, 1, 0, &value), kuvStatusBadSize},
      {kuviGetNormalizedCentralMoment_64f(state.state, 1, 1, -1, &value), kuvStatusBadChannel},
      {kuviGetHuMoments_64f(fresh.state, 0, hu), kuvStatusBadChannel},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
  EXPECT_EQ(value, 7);
  EXPECT_EQ(state.spatial(1, 0), 1);  // the failed calls have left it whole

  // With a total of zero there is no centre, as that is a quotient by the total. The next three
  // calls fail and leave value and hu[0] at 7.
  ASSERT_EQ(kuviMoments64f_8u_C1R(black, 2, {2, 1}, state.state), 0);
  EXPECT_EQ(kuviGetCentralMoment_64f(state.state, 0, 0, 0, &value), kuvStatusZeroMoment);
  EXPECT_EQ(kuviGetNormalizedCentralMoment_64f(state.state, 0, 0, 0, &value), kuvStatusZeroMoment);
  EXPECT_EQ(kuviGetHuMoments_64f(state.state, 0, hu), kuvStatusZeroMoment);
  EXPECT_EQ(hu[0], 7);
  EXPECT_EQ(value, 7);
  // Only this one leaves a result: the plain moment.
  EXPECT_EQ(kuviGetNormalizedSpatialMoment_64f(state.state, 0, 0, 0, at, &value), kuvStatusZeroMoment);
  EXPECT_EQ(value, 0);
}
