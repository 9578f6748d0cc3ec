// Windows: their weights against formulas in doubles, and every type's pixels against those weights.
#include "support/data_type.h"
#include "support/planes.h"

namespace {

// The two entry points of one pixel type: one reads a source and writes a destination, the other
// overwrites its image. Both end with the size and the work buffer.
template <class T>
struct Forms {
  kuvStatus (*apart)(const T*, int32_t, T*, int32_t, kuviSize, uint8_t*);
  kuvStatus (*inPlace)(T*, int32_t, kuviSize, uint8_t*);
};

struct Window {
  bool hamming, round;
  decltype(&kuviWinHammingGetBufferSize) query;
  std::tuple<Forms<uint8_t>, Forms<uint16_t>, Forms<float>> forms;

  // At a distance from the centre, from 0 to 1.
  double profile(double r) const { return hamming ? 0.54 + 0.46 * std::cos(pi * r) : 1 - r; }
  // Puts both end samples at distance 1, so n must be above 1. For n = 5, sample 1 lies at 0.5.
  double curve(int k, int n) const { return profile(std::abs(2.0 * k / (n - 1) - 1)); }
  double weight(int x, int y, kuviSize size) const {
    // On the middle row or column of an odd size one factor is 1, so a round window follows the
    // plain curve there.
    if (!round || 2 * x + 1 == size.width || 2 * y + 1 == size.height)
      return curve(x, size.width) * curve(y, size.height);
    // Mirrored about the centre and divided by n, not n - 1, so it differs from the curve: for n =
    // 5, sample 1 lies at 0.6. Corners are further than 1 away and are cut back to it, which keeps
    // the ramp from going negative.
    const auto distance = [](int k, int n) { return 1 - 2.0 * std::min(k, n - 1 - k) / n; };
    return profile(std::min(std::hypot(distance(x, size.width), distance(y, size.height)), 1.0));
  }

  template <class T>
  void run(const TestImage<T>& src, const TestImage<T>& dst) const {
    const kuviSize size{src.width, src.height};
    int32_t bytes = 0;
    ASSERT_EQ(query(typeOf<T>, size, &bytes), kuvStatusOk);
    // Width and height are each rounded up to a multiple of 4, at 4 bytes an element, plus 64. A
    // size of 5 by 4 gives 32 + 16 + 64 = 112.
    EXPECT_EQ(bytes, (size.width + 3) / 4 * 16 + (size.height + 3) / 4 * 16 + 64);
    const GuardedBlock buffer(bytes);
    const Forms<T>& form = std::get<Forms<T>>(forms);
    // Passing the same object twice is what selects the form in place.
    EXPECT_EQ(&src == &dst ? form.inPlace(dst.data(), dst.step(), size, buffer.data())
                           : form.apart(src.data(), src.step(), dst.data(), dst.step(), size, buffer.data()),
              kuvStatusOk);
  }

  // What becomes of an image of ones.
  Plane weights(kuviSize size) const {
    // One times a weight is that weight exactly, so the result carries no further rounding.
    TestImage<float> ones(size.width, size.height);
    for (int i = 0; i < size.width * size.height; ++i) ones.set(i % size.width, i / size.width, 1);
    run(ones, ones);
    return channelOf(ones, 0);
  }
};

#define FORMS(NAME, T) {kuviWin##NAME##_##T##_C1R, kuviWin##NAME##_##T##_C1IR}
// The order of types must match that of the tuple in Window.
#define WINDOW(NAME) kuviWin##NAME##GetBufferSize, {FORMS(NAME, 8u), FORMS(NAME, 16u), FORMS(NAME, 32f)}
// The flags come first: Hamming or ramp, then round or separable. The test of the ramp relies on
// the separable ramp being first.
const Window windows[] = {{false, false, WINDOW(BartlettSep)},
                          {true, false, WINDOW(HammingSep)},
                          {false, true, WINDOW(Bartlett)},
                          {true, true, WINDOW(Hamming)}};
#undef WINDOW
#undef FORMS

const kuviSize sizes[] = {{3, 3}, {4, 4}, {5, 4}, {7, 7}, {16, 3}, {17, 10}, {6, 33}, {100, 21}};

TEST(Window, Weights) {
  for (const Window& window : windows) {
    const Tested tested(std::get<Forms<float>>(window.forms).inPlace);
    for (kuviSize size : sizes) {
      const Plane weights = window.weights(size);
      for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x)
          ASSERT_NEAR(weights(x, y).real(), window.weight(x, y, size), 5e-7) << x << ", " << y << " of " << size.width;
    }
  }
}

TEST(Window, TheRampIsARunningSum) {
  // In the middle row of three the vertical factor is 1, so this row is the horizontal ramp
  // itself.
  const Plane weights = windows[0].weights({1007, 3});
  const float step = float(2.0 / 1006);
  std::vector<float> ramp = {0, step, 2 * step, 3 * step};
  // Four running sums side by side, each growing by four steps, up to 500; then 501 and 502 go on
  // by single steps. The comparison is exact, so computing k * step instead could differ in the
  // last bits.
  for (int k = 4; k < 503; ++k) ramp.push_back(k <= 500 ? ramp[k - 4] + 4 * step : ramp[k - 1] + step);
  for (int k = 0; k < 503; ++k) ASSERT_EQ(weights(k, 1).real(), ramp[k]) << k;
}

template <class T>
void checkPixels(const Window& window, kuviSize size) {
  const Tested tested(std::get<Forms<T>>(window.forms).apart);
  // The middle of three is 1, which leaves the curve of the other direction.
  const Plane whole = window.weights(size), across = window.weights({size.width, 3}),
              down = window.weights({3, size.height});
  const TestImage<T> src(size.width, size.height, 1, 3), dst(size.width, size.height, 1, 1, 2);
  const auto want = [&](int x, int y) {
    const float pixel = src.old(x, y);
    // The separable windows multiply by the row's weight first and then by the column's. Using the
    // product of both weights would round differently, so these are measured apart.
    const float product = window.round ? pixel * float(whole(x, y).real())
                                       : pixel * float(down(1, y).real()) * float(across(x, 1).real());
    // Halves go to the even neighbour in the default rounding mode: 2.5 becomes 2.
    return std::is_integral_v<T> ? T(std::nearbyint(product)) : T(product);
  };
  window.run(src, dst);
  ASSERT_TRUE(dst.holds(want));
  ASSERT_TRUE(src.unchanged());
  // This comes last because it overwrites the source. The expected values still hold, as they are
  // taken from the old pixels.
  window.run(src, src);
  ASSERT_TRUE(src.holds(want));
}

TEST(Window, PixelsOfEveryType) {
  for (const Window& window : windows) {
    for (kuviSize size : sizes) {
      checkPixels<uint8_t>(window, size);
      checkPixels<uint16_t>(window, size);
      checkPixels<float>(window, size);
    }
  }
}

TEST(Window, Errors) {
  const TestImage<uint8_t> image(3, 3);
  // Just what a size of 3 by 3 takes: 16 + 16 + 64.
  uint8_t *const p = image.data(), buffer[96];
  int32_t bytes = -1;
  for (const Window& window : windows) {
    const auto run = std::get<0>(window.forms).apart;
    const Tested tested(run);
    EXPECT_EQ(window.query(2, {2, 3}, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(window.query(2, {2, 3}, &bytes), kuvStatusBadSize);
    EXPECT_EQ(window.query(kuvDataType16s, {3, 3}, &bytes), kuvStatusBadDataType);
    // The width alone would take 2^27 * 16 = 2^31 bytes, one more than an int32_t can hold.
    EXPECT_EQ(window.query(kuvDataType8u, {1 << 29, 3}, &bytes), kuvStatusBadSize);
    // Again each call leaves one fault fewer: null pointers come before the size, and the size
    // before the steps.
    EXPECT_EQ(run(p, 0, nullptr, 0, {3, 2}, buffer), kuvStatusNullPointer);
    EXPECT_EQ(run(p, 0, p, 0, {3, 2}, nullptr), kuvStatusNullPointer);
    EXPECT_EQ(run(p, 0, p, 0, {3, 2}, buffer), kuvStatusBadSize);
    EXPECT_EQ(run(p, 3, p, 0, {3, 3}, buffer), kuvStatusBadStep);
  }
  // No failed query may have written a size.
  EXPECT_EQ(bytes, -1);
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
