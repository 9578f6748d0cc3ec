// Square roots.
#include <cmath>

#include "frame/elements.h"
#include "frame/float_control.h"
#include "kuvi/math.h"
#include "math/one_image.h"

namespace kuvi {
namespace {

// Roots of whole numbers, multiplied by 2^-scaleFactor and rounded with halves to even. The root itself is rounded in
// the direction that the caller's control word asks for, which must not show.

// For results below 1024, and those that are saturated: no root comes as close to a half as a float's last digit,
// unless it is one.
struct FloatRoot {
  float factor;
  i32x4 operator()(i32x4 x) const { return toInteger<Rounding::nearestEven>(sqrt(toFloat(x)) * factor); }
};

struct DoubleRoot {
  double factor;
  i32x4 operator()(i32x4 x) const {
    const auto wide = toDouble(x);
    return toInteger<Rounding::nearestEven>(sqrt(wide[0]) * factor, sqrt(wide[1]) * factor);
  }
};

template <class L, class T>
kuvStatus sqrtImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, int scaleFactor) {
  Vec<T> negative{};
  const auto roots = [&](auto root) {
    return mapOneImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [&, root](Vec<T> x) {
      if constexpr (std::is_signed_v<T>) {
        negative |= x < 0;
        x = max(x, Vec<T>{});
      }
      return saturated<T>(eachRegister(root, integers(x)));
    });
  };
  // 2^10 leaves 0 of every root, and 2^-16 saturates them.
  const double factor = std::ldexp(1.0, -std::clamp(scaleFactor, -16, 10));
  kuvStatus error;
  if constexpr (sizeof(T) == 1) error = roots(FloatRoot{static_cast<float>(factor)});
  else error = scaleFactor < -2 ? roots(DoubleRoot{factor}) : roots(FloatRoot{static_cast<float>(factor)});
  return error ? error : anyWritten<L, T>(negative) ? kuvStatusSqrtNegativeWarning : kuvStatusOk;
}

// A root of a negative number traps if the caller wants to hear of invalid operations; here a status tells of it.
template <class L>
kuvStatus sqrtImage(const float* pSrc, ptrdiff_t srcStep, float* pDst, ptrdiff_t dstStep, Size roiSize) {
  const FloatControl scope(allMasks, allMasks, allMasks | invalidFlag);
  i32x4 negative{};
  const kuvStatus error = mapOneImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [&negative](f32x4 x) {
    negative |= x < 0;
    return sqrt(x);
  });
  return error ? error : anyWritten<L, float>(negative) ? kuvStatusSqrtNegativeWarning : kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_SQRT(T, ...)                                                                                         \
  KUVI_ONE_IMAGE(Sqrt, sqrtImage, T, C1, __VA_ARGS__)                                                             \
  KUVI_ONE_IMAGE(Sqrt, sqrtImage, T, C3, __VA_ARGS__)                                                             \
  KUVI_ONE_IMAGE(Sqrt, sqrtImage, T, AC4, __VA_ARGS__)

KUVI_SQRT(8u, Sfs)
KUVI_SQRT(16u, Sfs)
KUVI_SQRT(16s, Sfs)
KUVI_SQRT(32f)
KUVI_ONE_IMAGE_IN_PLACE(Sqrt, sqrtImage, 32f, C4)
