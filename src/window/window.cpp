// Bartlett and Hamming windows: an image times weights that fall from its middle to its edges. A separable window is
// the product of a curve along the rows and one along the columns; a round one follows the distance from the centre.
#include <numbers>

#include "frame/block.h"
#include "frame/elements.h"
#include "frame/map.h"
#include "kuvi/window.h"
#include "vecmath/reduced_angle.h"
#include "vecmath/vecmath.h"

namespace kuvi {
namespace {

using std::numbers::pi;

// Each window has two functions. `rise` writes the first n / 2 weights of its curve of n. `round` gives the weights at
// distances from the centre of an ellipse that is `width` wide, measured as if it were a circle.

struct Bartlett {
  // Running sums, not products: four at a time while four are left, then one.
  static void rise(float* weights, int n) {
    const float step = static_cast<float>(2.0 / (n - 1));
    f32x4 ramp = f32x4{0, 1, 2, 3} * step;
    int k = 0;
    for (; k + 4 <= n / 2; k += 4, ramp += 4 * step) store(weights + k, ramp);
    for (float weight = ramp[0]; k < n / 2; ++k, weight += step) weights[k] = weight;
  }

  static f32x4 round(f32x4 distance, i32x4 inside, int width) {
    return inside ? 1 - distance * static_cast<float>(2.0 / width) : f32x4{};
  }
};

struct Hamming {
  // 0.54 - 0.46 cos(k θ), by the recurrence of the cosine: for the even and the odd k apart, once four are known.
  static void rise(float* weights, int n) {
    double cosines[] = {2 * pi / (n - 1), 4 * pi / (n - 1)};
    vecMath::cos64.plain(cosines, cosines, 2);
    const double once = 2 * cosines[0], twice = 2 * cosines[1];
    double c[4] = {0.46, 0.46 * once - 0.46 * cosines[0]};
    c[2] = c[1] * once - c[0];
    c[3] = c[2] * once - c[1];
    for (int k = 0; k < n / 2; ++k) {
      weights[k] = static_cast<float>(0.54 - c[k % 4]);
      c[k % 4] = c[(k + 2) % 4] * twice - c[k % 4];
    }
  }

  static f32x4 round(f32x4 distance, i32x4 inside, int width) {
    const f32x4 angle = (static_cast<float>(width) / 2 - distance) * static_cast<float>(2 * pi / width);
    return 0.54f - ReducedAngle::ofPositive(inside ? angle : f32x4{}).cosine() * 0.46f;
  }
};

// The second half of n weights is the first one backwards.
void mirror(float* weights, int n) { std::reverse_copy(weights, weights + n / 2, weights + (n - n / 2)); }

template <class Window>
float* newCurve(Carver& buffer, int n) {
  float* const weights = buffer.array<float>(n, sizeof(f32x4));
  weights[n / 2] = 1;
  Window::rise(weights, n);
  mirror(weights, n);
  return weights;
}

// The weights of the left half of a row that lies `y` rows below the top; up to three more are written behind them.
template <class Window>
void roundWeights(float* weights, kuviSize size, int y) {
  const float a = static_cast<float>(size.width) / 2, b = static_cast<float>(size.height) / 2;
  const float dy = b - static_cast<float>(y), stretched = dy * dy * ((a / b) * (a / b));
  const float perWidth = 1 / (a * a), ofHeight = dy * dy * (1 / (b * b));
  f32x4 dx = a - f32x4{0, 1, 2, 3};
  for (int x = 0; x < size.width / 2; x += 4, dx -= 4) {
    const f32x4 four = Window::round(sqrt(dx * dx + stretched), dx * dx * perWidth + ofHeight < 1, size.width);
    store(weights + x, four);
  }
}

// Row y times one weight, and then times a weight for each column. Integers are rounded as the caller's control word
// says.
template <class T>
[[gnu::noinline]] void weighRow(Source<T> src, Target<T> dst, int width, int y, float rowWeight, const float* weights) {
  const auto weigh = [rowWeight](auto pixels, auto columnWeights) {
    const auto products = floats(pixels) * rowWeight * columnWeights;
    if constexpr (std::is_same_v<T, float>) return products;
    else return saturated<T>(eachRegister([](f32x4 p) { return toInteger(p); }, products));
  };
  mapRow<blockLength<T>>(width, weigh, writer(dst, y), reader(src, y),
                         RowReader<float>{reinterpret_cast<const uint8_t*>(weights)});
}

kuvStatus windowSize(kuviSize size) { return size.width < 3 || size.height < 3 ? kuvStatusBadSize : kuvStatusOk; }

enum class Shape { separable, round };

template <class Window, Shape shape, class T>
kuvStatus applyWindow(Source<T> src, Target<T> dst, kuviSize size, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data, pBuffer), windowSize(size), steps(src.step, dst.step)))
    return error;
  const int width = size.width, height = size.height;
  Carver buffer(alignedUp(pBuffer, cacheLine));
  float* const across = newCurve<Window>(buffer, width);
  const float* const down = newCurve<Window>(buffer, height);
  if constexpr (shape == Shape::separable) {
    for (int y = 0; y < height; ++y) weighRow(src, dst, width, y, down[y], across);
  } else {
    // A middle row and a middle column follow the curves. The row goes first: the others need its memory.
    if (height % 2 == 1) weighRow(src, dst, width, height / 2, 1, across);
    for (int y = 0; y < height / 2; ++y) {
      roundWeights<Window>(across, size, y);
      across[width / 2] = down[y];
      mirror(across, width);
      weighRow(src, dst, width, y, 1, across);
      weighRow(src, dst, width, height - 1 - y, 1, across);
    }
  }
  return kuvStatusOk;
}

kuvStatus bufferSize(kuviDataType dataType, kuviSize size, int32_t* pBufSize) {
  if (kuvStatus error = firstError(pointers(pBufSize), windowSize(size),
                                   dataTypeAmong<uint8_t, uint16_t, float>(dataType)))
    return error;
  const auto curve = [](int n) { return (ByteCount(n) * 4).roundedUp(16); };
  return report(curve(size.width) + curve(size.height) + cacheLine, pBufSize, kuvStatusBadSize);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_WINDOW_OF(T, NAME, WINDOW, SHAPE)                                                                    \
  kuvStatus kuviWin##NAME##_##T##_C1R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,         \
                                      kuviSize roiSize, uint8_t* pBuffer) {                                       \
    return applyWindow<WINDOW, Shape::SHAPE, px_##T>({pSrc, srcStep}, {pDst, dstStep}, roiSize, pBuffer);         \
  }                                                                                                               \
  kuvStatus kuviWin##NAME##_##T##_C1IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer) { \
    return kuviWin##NAME##_##T##_C1R(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, pBuffer);                 \
  }
#define KUVI_WINDOW(NAME, WINDOW, SHAPE)                                                               \
  kuvStatus kuviWin##NAME##GetBufferSize(kuviDataType dataType, kuviSize roiSize, int32_t* pBufSize) { \
    return bufferSize(dataType, roiSize, pBufSize);                                                    \
  }                                                                                                    \
  KUVI_WINDOW_OF(8u, NAME, WINDOW, SHAPE)                                                              \
  KUVI_WINDOW_OF(16u, NAME, WINDOW, SHAPE)                                                             \
  KUVI_WINDOW_OF(32f, NAME, WINDOW, SHAPE)
KUVI_WINDOW(Bartlett, Bartlett, round)
KUVI_WINDOW(BartlettSep, Bartlett, separable)
KUVI_WINDOW(Hamming, Hamming, round)
KUVI_WINDOW(HammingSep, Hamming, separable)
#undef KUVI_WINDOW
#undef KUVI_WINDOW_OF
