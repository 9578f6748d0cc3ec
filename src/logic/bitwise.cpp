// And, or, exclusive or: of two images, and of an image and a constant. Not is an exclusive or with ones. Bits have no
// type, so a function knows an element by its size E.
#include "frame/map.h"
#include "kuvi/logic.h"

namespace kuvi {
namespace {

// The operators take whole registers. No bit depends on its neighbours, so one operator on bytes
// serves elements of every size, and a carry between elements can't arise. And of 0xF0 and 0x3C
// gives 0x30.
struct And {
  u8x16 operator()(u8x16 a, u8x16 b) const { return a & b; }
};
struct Or {
  u8x16 operator()(u8x16 a, u8x16 b) const { return a | b; }
};
struct Xor {
  u8x16 operator()(u8x16 a, u8x16 b) const { return a ^ b; }
};

// Signed and unsigned types of equal size share one instance, since only E and the layout L tell
// how the untyped pointers are walked. The forms in place pass the same pointer and step for the
// second source and the target; this works because a result depends only on the elements at its
// own position.
template <class Op, int E, class L>
kuvStatus combine(const void* pSrc1, ptrdiff_t src1Step, const void* pSrc2, ptrdiff_t src2Step, void* pDst,
                  ptrdiff_t dstStep, Size roiSize) {
  // The checks stand before any access to pixels, so a call they reject leaves the destination as
  // it was.
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), steps(src1Step, src2Step, dstStep), size(roiSize)))
    return error;
  // The target comes first, then the sources in the order of the operator's arguments.
  mapImage(roiSize, Light{Op()}, Target<Pixel<E>, L>(pDst, dstStep), Source<Pixel<E>, L>(pSrc1, src1Step),
           Source<Pixel<E>, L>(pSrc2, src2Step));
  return kuvStatusOk;
}

// The same as combine, with the constant in place of the second image. pValue points to elements
// of E bytes, one for each channel, and must stay readable until the call returns.
template <class Op, int E, class L>
kuvStatus combineWithConstant(const void* pSrc, ptrdiff_t srcStep, const void* pValue, void* pDst, ptrdiff_t dstStep,
                              Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pValue, pDst), steps(srcStep, dstStep), size(roiSize))) return error;
  // The constant repeats with the pixels, not with the elements: with three channels of bytes, And
  // with {0xFF, 0, 0} keeps the first channel of every pixel and clears the other two.
  mapImage(roiSize, Light{Op()}, Target<Pixel<E>, L>(pDst, dstStep), Source<Pixel<E>, L>(pSrc, srcStep),
           Constant<Pixel<E>, L>(static_cast<const Pixel<E>*>(pValue)));
  return kuvStatusOk;
}

// One entry for each of up to four channels, so that all layouts can share the array. Exclusive or
// with ones flips every bit: 0x35 becomes 0xCA, and a second pass brings 0x35 back.
constexpr uint8_t ones[] = {0xFF, 0xFF, 0xFF, 0xFF};

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// One channel takes its constant as a value, several take a pointer.
#define KUVI_BITWISE(OP, T, LAYOUT, TYPE, VALUE, POINTER)                                                         \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,              \
                                         int32_t src2Step, px_##T* pDst, int32_t dstStep, kuviSize roiSize) {     \
    return combine<OP, sizeof(px_##T), LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize);         \
  }                                                                                                               \
  kuvStatus kuvi##OP##_##T##_##LAYOUT##IR(const px_##T* pSrc, int32_t srcStep, px_##T* pSrcDst,                   \
                                          int32_t srcDstStep, kuviSize roiSize) {                                 \
    return combine<OP, sizeof(px_##T), LAYOUT>(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize); \
  }                                                                                                               \
  kuvStatus kuvi##OP##C_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, TYPE VALUE, px_##T* pDst,          \
                                          int32_t dstStep, kuviSize roiSize) {                                    \
    return combineWithConstant<OP, sizeof(px_##T), LAYOUT>(pSrc, srcStep, POINTER, pDst, dstStep, roiSize);       \
  }                                                                                                               \
  kuvStatus kuvi##OP##C_##T##_##LAYOUT##IR(TYPE VALUE, px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {   \
    return combineWithConstant<OP, sizeof(px_##T), LAYOUT>(pSrcDst, srcDstStep, POINTER, pSrcDst, srcDstStep,     \
                                                           roiSize);                                              \
  }
// For C1 the address is that of the entry function's own parameter, which lives until the call
// returns; the other layouts hand on the caller's pointer as it is.
#define KUVI_LAYOUTS(OP, T)                                                                                       \
  KUVI_BITWISE(OP, T, C1, px_##T, value, &value)                                                                  \
  KUVI_BITWISE(OP, T, C3, const px_##T*, pValue, pValue)                                                          \
  KUVI_BITWISE(OP, T, C4, const px_##T*, pValue, pValue)                                                          \
  KUVI_BITWISE(OP, T, AC4, const px_##T*, pValue, pValue)
// The element sizes are 1, 2 and 4 bytes. Each type gets four layouts with four functions each,
// which makes 48 functions for one operation.
#define KUVI_TYPES(OP) KUVI_LAYOUTS(OP, 8u) KUVI_LAYOUTS(OP, 16u) KUVI_LAYOUTS(OP, 32s)

// The argument is both the operator's type and a part of the function names, as in kuviAnd_8u_C1R:
// renaming a struct renames the public functions too.
KUVI_TYPES(And)
KUVI_TYPES(Or)
KUVI_TYPES(Xor)

#define KUVI_NOT(LAYOUT)                                                                                          \
  kuvStatus kuviNot_8u_##LAYOUT##R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,          \
                                   kuviSize roiSize) {                                                            \
    return combineWithConstant<Xor, 1, LAYOUT>(pSrc, srcStep, ones, pDst, dstStep, roiSize);                      \
  }                                                                                                               \
  kuvStatus kuviNot_8u_##LAYOUT##IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {                     \
    return combineWithConstant<Xor, 1, LAYOUT>(pSrcDst, srcDstStep, ones, pSrcDst, srcDstStep, roiSize);          \
  }

KUVI_NOT(C1)
KUVI_NOT(C3)
KUVI_NOT(C4)
KUVI_NOT(AC4)
