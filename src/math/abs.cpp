// Absolute values.
#include "kuvi/math.h"
#include "math/one_image.h"

namespace kuvi {
namespace {

// Replaces each element by its distance from 0, a vector at a time. absImage hands mapOneImage the
// operation: floats go through magnitude, while integers take the larger of x and 0 - x, so -5
// gives max(-5, 5) = 5. The macros below make the entry points for 16s and 32f in four layouts.
template <class L, class T>
kuvStatus absImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  return mapOneImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [](Vec<T> x) {
    if constexpr (std::is_same_v<T, float>) return magnitude(x);
    else return max(x, subSaturated(Vec<T>{}, x));  // -32768 has no positive counterpart and becomes 32767
  });
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_ABS(T)                                                                                               \
  KUVI_ONE_IMAGE(Abs, absImage, T, C1)                                                                            \
  KUVI_ONE_IMAGE(Abs, absImage, T, C3)                                                                            \
  KUVI_ONE_IMAGE(Abs, absImage, T, C4)                                                                            \
  KUVI_ONE_IMAGE(Abs, absImage, T, AC4)

KUVI_ABS(16s)
KUVI_ABS(32f)
