// Conversions that need no rounding mode: to types that hold every value, and to narrower integers, which saturate.
#include "convert/convert.h"
#include "frame/stream.h"
#include "kuvi/convert.h"

namespace kuvi {
namespace {

// The target type alone picks the branch. Integers saturate: from 16s to 8u, 300 becomes 255 and
// -5 becomes 0.
template <class T>
struct Convert {
  template <class V> auto operator()(const V& v) const {
    if constexpr (std::is_same_v<T, float>) return floats(v);
    else if constexpr (std::is_same_v<T, double>) return doubles(v);
    else return saturated<T>(v);
  }
};

// Signed values to unsigned types that hold the positive ones: the negative ones become 0.
template <class T>
struct ConvertPositive {
  template <class V> auto operator()(const V& v) const {
    // The maximum with a register of zeros is taken while the elements are still signed, before
    // the type changes: -5 becomes 0 and 100 stays 100.
    return saturated<T>(eachRegister([](auto r) { return max(r, decltype(r){}); }, v));
  }
};

// Op, L and check are named by the caller; S and T follow from the pointers.
template <class Op, class L, Check check, class S, class T>
kuvStatus convert(const S* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = checkImages<check>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  // When elements grow and every channel is written, pixels don't matter: 10 pixels of C3 are
  // mapped as a row of 30 elements. AC4, narrower targets and targets of the same size go through
  // convertImage, which keeps pixels together where alpha must be left alone.
  if constexpr (sizeof(T) > sizeof(S) && L::written == L::channels)
    mapLargeImage({roiSize.width * L::channels, roiSize.height}, Light{Op()}, Target<T>(pDst, dstStep),
                  Source<S>(pSrc, srcStep));
  else convertImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, Light{Op()});
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// What follows OP is pasted to the end of the name: with s, 8s to 8u in C1 becomes
// kuviConvert_8s8u_C1Rs. Without it the name ends in R.
#define KUVI_CONVERT(FROM, TO, LAYOUT, CHECK, OP, ...)                                                            \
  kuvStatus kuviConvert_##FROM##TO##_##LAYOUT##R##__VA_ARGS__(const px_##FROM* pSrc, int32_t srcStep,             \
                                                              px_##TO* pDst, int32_t dstStep, kuviSize roiSize) { \
    return convert<OP<px_##TO>, LAYOUT, Check::CHECK>(pSrc, srcStep, pDst, dstStep, roiSize);                     \
  }
// C1 and AC4 take the first order of checks, C3 and C4 the second, since only these two are pixels
// that pass for rows of elements.
#define KUVI_LAYOUTS(FROM, TO, CHECK, CHECK_OF_PIXELS)                                                            \
  KUVI_CONVERT(FROM, TO, C1, CHECK, Convert)                                                                      \
  KUVI_CONVERT(FROM, TO, C3, CHECK_OF_PIXELS, Convert)                                                            \
  KUVI_CONVERT(FROM, TO, C4, CHECK_OF_PIXELS, Convert)                                                            \
  KUVI_CONVERT(FROM, TO, AC4, CHECK, Convert)

// The checks are part of what a function answers. With widthFirst, a bad width is reported even
// when a pointer is null, where `all` would report the pointer; with noSteps, a step is not looked
// at. Changing an entry changes the status that callers get.
KUVI_LAYOUTS(8u, 16s, all, widthFirst)
KUVI_LAYOUTS(8u, 16u, all, widthFirst)
KUVI_LAYOUTS(8u, 32s, all, widthFirst)
KUVI_LAYOUTS(8u, 32f, all, widthFirst)
KUVI_LAYOUTS(8s, 32s, all, all)
KUVI_LAYOUTS(8s, 32f, all, all)
KUVI_LAYOUTS(16u, 32s, noSteps, noSteps)
KUVI_LAYOUTS(16u, 32f, all, all)
KUVI_LAYOUTS(16s, 32s, noSteps, noSteps)
KUVI_LAYOUTS(16s, 32f, all, all)
KUVI_CONVERT(8s, 16s, C1, noSteps, Convert)
KUVI_CONVERT(8s, 64f, C1, all, Convert)
KUVI_CONVERT(16u, 32u, C1, noSteps, Convert)
KUVI_CONVERT(32s, 32f, C1, noSteps, Convert)
KUVI_CONVERT(32u, 32f, C1, noSteps, Convert)

KUVI_LAYOUTS(16s, 8u, all, widthFirst)
KUVI_LAYOUTS(16u, 8u, all, all)
KUVI_LAYOUTS(32s, 8u, all, all)
KUVI_LAYOUTS(32s, 8s, all, all)

KUVI_CONVERT(8s, 8u, C1, noSteps, ConvertPositive, s)
KUVI_CONVERT(8s, 16u, C1, noSteps, ConvertPositive, s)
KUVI_CONVERT(8s, 32u, C1, noSteps, ConvertPositive, s)
KUVI_CONVERT(16s, 16u, C1, noSteps, ConvertPositive, s)
KUVI_CONVERT(16s, 32u, C1, noSteps, ConvertPositive, s)
KUVI_CONVERT(32s, 32u, C1, noSteps, ConvertPositive, s)
