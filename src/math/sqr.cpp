// Squares: the products of an image with itself.
#include "kuvi/arith.h"
#include "kuvi/math.h"
#include "math/one_image.h"

namespace kuvi {
namespace {

// Binds a multiplication to `of`, so that the exports can write `Square{...}.of<LAYOUT>` like any
// other function of one image.
template <class Multiply>
struct Square {
  Multiply* multiply;

  template <class L, class T, class... Scale>
  kuvStatus of(const T* pSrc, int32_t srcStep, T* pDst, int32_t dstStep, kuviSize roiSize, Scale... scaleFactor) const {
    // Checked before the steps are cut to whole elements, so the caller's own steps are judged.
    // For 16u in C1, a step of 7 then becomes 6.
    if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep))) return error;
    srcStep = wholeStep<T, L>(srcStep);
    return multiply(pSrc, srcStep, pSrc, srcStep, pDst, wholeStep<T, L>(dstStep), roiSize, scaleFactor...);
  }
};
template <class Multiply> Square(Multiply*) -> Square<Multiply>;

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// `KUVI_SQR(16u, C3, Sfs)` makes kuviSqr_16u_C3RSfs and kuviSqr_16u_C3IRSfs, both from
// kuviMul_16u_C3RSfs.
#define KUVI_SQR(T, LAYOUT, ...) \
  KUVI_ONE_IMAGE(Sqr, Square{kuviMul_##T##_##LAYOUT##R##__VA_ARGS__}.of, T, LAYOUT, __VA_ARGS__)
#define KUVI_SQRS(T, ...)       \
  KUVI_SQR(T, C1, __VA_ARGS__)  \
  KUVI_SQR(T, C3, __VA_ARGS__)  \
  KUVI_SQR(T, C4, __VA_ARGS__)  \
  KUVI_SQR(T, AC4, __VA_ARGS__)

KUVI_SQRS(8u, Sfs)
KUVI_SQRS(16u, Sfs)
KUVI_SQRS(16s, Sfs)
KUVI_SQRS(32f)
