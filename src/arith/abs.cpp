// Absolute values.
#include "arith/one_image.h"
#include "kuvi/math.h"

namespace kuvi {
namespace {

// -32768 has no positive counterpart and becomes 32767.
i16x8 magnitude(i16x8 x) { return max(x, subSaturated(i16x8{}, x)); }
// Only the sign goes, also that of a NaN.
f32x4 magnitude(f32x4 x) { return as<f32x4>(as<u32x4>(x) & 0x7FFFFFFF); }

// T selects the overload of `magnitude` through its vector type: max(x, 0 - x) for 16s, where -5
// gives max(-5, 5) = 5, and a cleared top bit for 32f.
template <class L, class T>
kuvStatus absImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  // The lambda is needed because the name of an overloaded function cannot be deduced as a
  // template argument.
  return mapOneImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [](Vec<T> x) { return magnitude(x); });
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_ABS(T)                                                                                               \
  KUVI_ONE_IMAGE(Abs, absImage, T, C1)                                                                            \
  KUVI_ONE_IMAGE(Abs, absImage, T, C3)                                                                            \
  KUVI_ONE_IMAGE(Abs, absImage, T, C4)                                                                            \
  KUVI_ONE_IMAGE(Abs, absImage, T, AC4)

// A further type needs a `magnitude` for its vector first.
KUVI_ABS(16s)
KUVI_ABS(32f)
