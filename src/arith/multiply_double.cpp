// Products of an image and a constant in double precision.
#include "frame/elements.h"
#include "frame/to_integer.h"
#include "kuvi/arith.h"

namespace kuvi {
namespace {

// Multiplies every channel by its own double constant and stores the result in the type of the
// image. The functions made by the macros all lead to this template, the in-place ones with the
// same image as source and target. Once pointers and size have passed, the image is mapped with a
// product formed in double and narrowed to float; a store step chosen by the element type then
// keeps that float or rounds it in the given mode.
template <class L, class T>
kuvStatus multiply(const T* pSrc, ptrdiff_t srcStep, const double* pValue, T* pDst, ptrdiff_t dstStep, Size roiSize,
                   kuviRoundMode mode) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pValue), size(roiSize))) return error;
  const auto map = [&](auto store) {
    // The product is rounded twice for integers: 5 * 0.50000001 is just above 2.5 in double but
    // exactly 2.5 as a float, so the mode sees a half. The constant is laid out for 16 / sizeof(T)
    // elements, 16 for bytes and 4 for floats, to match one block of the image.
    mapImage(roiSize, [store](const auto& x, const auto& value) { return store(floats(doubles(x) * value)); },
             Target<T, L>(pDst, dstStep), Source<T, L>(pSrc, srcStep), Constant<double, L, 16 / sizeof(T)>(pValue));
  };
  // Integers are rounded from the float; what is no number becomes 0.
  if constexpr (std::is_same_v<T, float>) map([](f32x4 x) { return x; });
  else withRounding(mode, [&]<Rounding R>() { map(Round<T, R, Nan::given>()); });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// An argument before the rounding mode has no meaning.
#define KUVI_MUL_C64F(T, LAYOUT)                                                                                  \
  kuvStatus kuviMulC64f_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, const double* pValue,              \
                                          px_##T* pDst, int32_t dstStep, kuviSize roiSize, int32_t,               \
                                          kuviRoundMode roundMode) {                                              \
    return multiply<LAYOUT>(pSrc, srcStep, pValue, pDst, dstStep, roiSize, roundMode);                            \
  }                                                                                                               \
  kuvStatus kuviMulC64f_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, const double* pValue,             \
                                           kuviSize roiSize, int32_t, kuviRoundMode roundMode) {                  \
    return multiply<LAYOUT>(pSrcDst, srcDstStep, pValue, pSrcDst, srcDstStep, roiSize, roundMode);                \
  }
// C1 takes its single constant through a pointer as well, so null is an error there too.
#define KUVI_MUL_C64FS(T) KUVI_MUL_C64F(T, C1) KUVI_MUL_C64F(T, C3) KUVI_MUL_C64F(T, C4)

KUVI_MUL_C64FS(8u)
KUVI_MUL_C64FS(16u)
KUVI_MUL_C64FS(16s)
KUVI_MUL_C64FS(32f)
