// Products of fractions: the type's largest value stands for 1. They are rounded down.
#include "frame/map.h"
#include "kuvi/arith.h"

namespace kuvi {
namespace {

// floor(a * b / largest) without a division, for every a and b.
struct MulScale {
  // 256 a * 257 b falls a little short of 2^24 / 255 a b, for which the 1 beside a makes up.
  u8x16 operator()(u8x16 a, u8x16 b) const {
    // The lanes are 256 a + 1 and 257 b, and the two shifts drop 24 bits in all. For a = b = 255
    // the product is 65281 * 65535 = 4278190335, just above 255 * 2^24, and gives 255; without the
    // added 1 it would give 254.
    const auto x = eachRegister([](u16x8 p, u16x8 q) { return as<i16x8>(multiplyHigh(p, q) >> 8); },
                                interleave(splat<u8x16>(1), a), interleave(b, b));
    // No quotient exceeds 255, so narrowing changes none of them.
    return narrow<u8x16>(x[0], x[1]);
  }
  // With p = 65536 high + low, p / 65535 is high and a rest of high + low, which may hold another 65535.
  u16x8 operator()(u16x8 a, u16x8 b) const {
    const u16x8 high = multiplyHigh(a, b);
    // The sum saturates, so the comparison catches every sum from 65535 up. A match is a lane of
    // ones, that is -1, and subtracting it adds 1. For 65535 * 65535, high is 65534 and low is 1:
    // they add up to 65535, and the result is 65535. One correction is enough, as high + low stays
    // below 2 * 65535.
    return high - as<u16x8>(addSaturated(high, a * b) == 65535);
  }
};

template <class L, class T>
kuvStatus multiply(const T* pSrc1, int32_t src1Step, const T* pSrc2, int32_t src2Step, T* pDst, int32_t dstStep,
                   Size roiSize) {
  // Decides which error is reported when several apply: with a null pointer and an empty region,
  // C3 and C4 report the size, C1 and AC4 the pointer.
  const bool sizeFirst = L::channels > 1 && L::written == L::channels;
  // The size is tested again at the end for the layouts that did not test it first; for the others
  // the second test cannot fail any more.
  if (kuvStatus error = firstError(sizeFirst ? size(roiSize) : kuvStatusOk, pointers(pSrc1, pSrc2, pDst),
                                   steps(src1Step, src2Step, dstStep), size(roiSize)))
    return error;
  mapImage(roiSize, Light{MulScale()}, Target<T, L>(pDst, dstStep), Source<T, L>(pSrc1, src1Step),
           Source<T, L>(pSrc2, src2Step));
  return kuvStatusOk;
}

template <class L, class T>
kuvStatus multiplyByConstant(const T* pSrc, int32_t srcStep, const T* pValue, T* pDst, int32_t dstStep, Size roiSize) {
  // Here the order is the same for all layouts: pointers, steps, then size. C1 passes the address
  // of its parameter, so a null constant can only occur with the others.
  if (kuvStatus error = firstError(pointers(pSrc, pValue, pDst), steps(srcStep, dstStep), size(roiSize))) return error;
  // The constant is the second factor of the same operation. One equal to the type's largest value
  // leaves the image unchanged, and 0 clears it.
  mapImage(roiSize, Light{MulScale()}, Target<T, L>(pDst, dstStep), Source<T, L>(pSrc, srcStep),
           Constant<T, L>(pValue));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// CONSTANT is a whole parameter declaration and VALUE the expression that yields a pointer to it,
// so one macro serves a single value and an array. The in-place form for two images may use its
// target as second factor because it is read and written at the same position.
#define KUVI_MUL_SCALE(T, LAYOUT, CONSTANT, VALUE)                                                                \
  kuvStatus kuviMulScale_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,            \
                                           int32_t src2Step, px_##T* pDst, int32_t dstStep, kuviSize roiSize) {   \
    return multiply<LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize);                            \
  }                                                                                                               \
  kuvStatus kuviMulScale_##T##_##LAYOUT##IR(const px_##T* pSrc, int32_t srcStep, px_##T* pSrcDst,                 \
                                            int32_t srcDstStep, kuviSize roiSize) {                               \
    return multiply<LAYOUT>(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize);                    \
  }                                                                                                               \
  kuvStatus kuviMulCScale_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, CONSTANT, px_##T* pDst,          \
                                            int32_t dstStep, kuviSize roiSize) {                                  \
    return multiplyByConstant<LAYOUT>(pSrc, srcStep, VALUE, pDst, dstStep, roiSize);                              \
  }                                                                                                               \
  kuvStatus kuviMulCScale_##T##_##LAYOUT##IR(CONSTANT, px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {   \
    return multiplyByConstant<LAYOUT>(pSrcDst, srcDstStep, VALUE, pSrcDst, srcDstStep, roiSize);                  \
  }
#define KUVI_MUL_SCALES(T)                                     \
  KUVI_MUL_SCALE(T, C1, px_##T value, &value)                  \
  KUVI_MUL_SCALE(T, C3, const px_##T* pValue, pValue)          \
  KUVI_MUL_SCALE(T, C4, const px_##T* pValue, pValue)          \
  KUVI_MUL_SCALE(T, AC4, const px_##T* pValue, pValue)

// Each of these lines defines 16 functions: four layouts, times an image or a constant as second
// factor, times a separate target or none.
KUVI_MUL_SCALES(8u)
KUVI_MUL_SCALES(16u)
