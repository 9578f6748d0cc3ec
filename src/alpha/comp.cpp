// Two images composed, each pixel with alphas of its own.
#include <bit>

#include "alpha/compose.h"
#include "frame/planar.h"
#include "frame/rearrange.h"
#include "kuvi/alpha.h"

namespace kuvi {
namespace {

// Channel 3 is the alpha.
template <class T>
using Channels = Wide<Vec<T>, 4>;

template <class T, int type, Alphas from>
Channels<T> compose(const Channels<T>& A, const Channels<T>& B) {
  const auto colour = [&](int c) { return composeColour<T, type, from>(A[c], A[3], B[c], B[3]); };
  return {{colour(0), colour(1), colour(2), composeAlpha<T, type, from>(A[3], B[3])}};
}

template <class T>
kuvStatus composeAlphas(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst,
                        ptrdiff_t dstStep, Size roiSize, kuviAlphaType type) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize), alphaType(type))) return error;
  withAlphaType<6>(type % 6, [&]<int type>() {
    mapImage(roiSize, [](Vec<T> a, Vec<T> b) { return composeAlpha<T, type, Alphas::inPlanes>(a, b); },
             Target<T>(pDst, dstStep), Source<T>(pSrc1, src1Step), Source<T>(pSrc2, src2Step));
  });
  return kuvStatusOk;
}

template <class T, int E = sizeof(T)>
kuvStatus composePixels(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst,
                        ptrdiff_t dstStep, Size roiSize, kuviAlphaType type) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize), alphaType(type))) return error;
  withAlphaType(type, [&]<int type>() {
    mapImage<16 / E>(roiSize, [](const Bytes<4>& first, const Bytes<4>& second) {
      const auto A = std::bit_cast<Channels<T>>(split<E, 4>(first)), B = std::bit_cast<Channels<T>>(split<E, 4>(second));
      return join<E, 4>(std::bit_cast<Bytes<4>>(compose<T, type, Alphas::inPixels>(A, B)));
    }, Target<Pixel<4 * E>>(pDst, dstStep), Source<Pixel<4 * E>>(pSrc1, src1Step), Source<Pixel<4 * E>>(pSrc2, src2Step));
  });
  return kuvStatusOk;
}

template <class T>
kuvStatus composePlanes(const PlanarSource<T, 4>& first, PlanarSource<T, 4> second, const PlanarTarget<T, 4>& target,
                        Size roiSize, kuviAlphaType type) {
  if (kuvStatus error = firstError(planes(first), planes(second), planes(target), size(roiSize), alphaType(type)))
    return error;
  withAlphaType(type, [&]<int type>() {
    // These know nothing of the second image but its alpha; its colours may not even be readable.
    if constexpr (premultiplied(type) == kuvAlphaInPremul || premultiplied(type) == kuvAlphaOutPremul)
      second.plane.fill(second.plane[3]);
    mapImage(roiSize, compose<T, type, Alphas::inPlanes>, target, first, second);
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_ALPHAS(T)                                                                                            \
  kuvStatus kuviAlphaComp_##T##_AC1R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2, int32_t src2Step, \
                                     px_##T* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType) {  \
    return composeAlphas(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, alphaType);                    \
  }
#define KUVI_PIXELS(T)                                                                                            \
  kuvStatus kuviAlphaComp_##T##_AC4R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2, int32_t src2Step, \
                                     px_##T* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType) {  \
    return composePixels(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, alphaType);                    \
  }                                                                                                               \
  kuvStatus kuviAlphaComp_##T##_AC4IR(const px_##T* pSrc, int32_t srcStep, px_##T* pSrcDst, int32_t srcDstStep,   \
                                      kuviSize roiSize, kuviAlphaType alphaType) {                                \
    return composePixels(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, alphaType);            \
  }
#define KUVI_PLANES(T)                                                                                            \
  kuvStatus kuviAlphaComp_##T##_AP4R(const px_##T* const pSrc1[4], int32_t src1Step, const px_##T* const pSrc2[4], \
                                     int32_t src2Step, px_##T* const pDst[4], int32_t dstStep, kuviSize roiSize,  \
                                     kuviAlphaType alphaType) {                                                   \
    return composePlanes<px_##T>({pSrc1, src1Step}, {pSrc2, src2Step}, {pDst, dstStep}, roiSize, alphaType);      \
  }                                                                                                               \
  kuvStatus kuviAlphaComp_##T##_AP4IR(const px_##T* const pSrc[4], int32_t srcStep, px_##T* const pSrcDst[4],     \
                                      int32_t srcDstStep, kuviSize roiSize, kuviAlphaType alphaType) {            \
    return composePlanes<px_##T>({pSrc, srcStep}, {pSrcDst, srcDstStep}, {pSrcDst, srcDstStep}, roiSize,          \
                                 alphaType);                                                                      \
  }

KUVI_ALPHAS(8u) KUVI_PIXELS(8u) KUVI_PLANES(8u)
KUVI_ALPHAS(16u) KUVI_PIXELS(16u) KUVI_PLANES(16u)
KUVI_ALPHAS(16s) KUVI_PIXELS(16s)
KUVI_ALPHAS(32s) KUVI_PIXELS(32s)
KUVI_ALPHAS(32u) KUVI_PIXELS(32u)
KUVI_ALPHAS(32f) KUVI_PIXELS(32f)
