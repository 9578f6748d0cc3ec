// Exponents of images.
#include <cmath>
#include <limits>

#include "kuvi/math.h"
#include "math/one_image.h"
#include "vecmath/kernel.h"

namespace kuvi {
namespace {

// e^x * 2^-scaleFactor for integers, rounded with halves up. At most 14 neighbouring x have a result between 0 and
// saturation; a table holds them and one at each end.
template <class T>
class ScaledExp {
 public:
  explicit ScaledExp(int scaleFactor) {
    const DefaultArithmetic scope;  // in other modes an exponent beyond the range may trap, or be finite

    // The last x whose result is 0; beyond 709, e^x is infinite in double and the result saturated.
    const double lastZero = std::ceil((scaleFactor - 1.0) * 0.6931471805599453) - 1;
    first = static_cast<T>(std::clamp<double>(lastZero, Limits::min(), std::min(Limits::max() - 15, 709)));

    const double scale = std::ldexp(1.0, -std::clamp(scaleFactor, -2000, 2000));
    for (int k = 0; k < 16; ++k) {
      const double y = std::exp(static_cast<double>(first + k)) * scale;
      const int result = y <= Limits::max() ? static_cast<int>(y + 0.5) : Limits::max();
      low[k] = static_cast<uint8_t>(result);
      high[k] = static_cast<uint8_t>(result >> 8);
    }
  }

  Vec<T> operator()(Vec<T> x) const {
    const Vec<T> index = min(max(subSaturated(x, splat<Vec<T>>(first)), Vec<T>{}), splat<Vec<T>>(T{15}));
    if constexpr (sizeof(T) == 1) return shuffle(low, index);
    const u8x16 bytes = as<u8x16>(as<u16x8>(index) | 0x8000);  // the upper byte of each element becomes 0
    return as<Vec<T>>(shuffle(low, bytes) | as<u8x16>(as<u16x8>(shuffle(high, bytes)) << 8));
  }

 private:
  using Limits = std::numeric_limits<T>;
  T first;
  u8x16 low, high;
};

template <class L, class T>
kuvStatus expImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, int scaleFactor) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep))) return error;
  mapImage(roiSize, Light{ScaledExp<T>(scaleFactor)}, Target<T, L>(pDst, dstStep), Source<T, L>(pSrc, srcStep));
  return kuvStatusOk;
}

template <class L>
kuvStatus expImage(const float* pSrc, ptrdiff_t srcStep, float* pDst, ptrdiff_t dstStep, Size roiSize) {
  return mapRowsOfImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, vecMath::exp.plain);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_EXP(T, ...)                            \
  KUVI_ONE_IMAGE(Exp, expImage, T, C1, __VA_ARGS__) \
  KUVI_ONE_IMAGE(Exp, expImage, T, C3, __VA_ARGS__)

KUVI_EXP(8u, Sfs)
KUVI_EXP(16u, Sfs)
KUVI_EXP(16s, Sfs)
KUVI_EXP(32f)
