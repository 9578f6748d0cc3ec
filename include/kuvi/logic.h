// Bitwise logic on images.
#ifndef KUVI_LOGIC_H
#define KUVI_LOGIC_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// And, or, exclusive or of two images, bit by bit. R writes to pDst, I writes over the second image. Images are
// the same, with the same step, or don't overlap. AC4 leaves the fourth channel alone.
// Errors: kuvStatusNullPointer, kuvStatusBadStep for a step below 1, kuvStatusBadSize, in this order.
KUVI_API kuvStatus kuviAnd_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// The second operand and the result share one buffer, so the old contents of pSrcDst are gone
// afterwards while pSrc is just read. An element 0xF0 in pSrc over 0x3C in pSrcDst leaves 0x30:
// And can clear bits of the image but can't set new ones.
KUVI_API kuvStatus kuviAnd_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Each channel is combined with the same channel of the other image. No bit depends on its
// neighbours, so the channel count just decides how many elements a row covers: 10 pixels here are
// 30 elements, treated like 30 of C1.
KUVI_API kuvStatus kuviAnd_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// The order of the errors matters when several arguments are wrong: a null pSrc together with a
// step of 0 is reported as kuvStatusNullPointer, and the bad step shows up after the pointer has
// been put right.
KUVI_API kuvStatus kuviAnd_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth channel is data like the other three here. If it holds alpha, 255 in one image and
// 128 in the other give 128. Use the AC4 form where alpha must not take part.
KUVI_API kuvStatus kuviAnd_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth channel in pDst keeps what pDst held before the call and is not copied from either
// source. A newly allocated destination therefore needs its fourth channel filled by the caller,
// before or after this call.
KUVI_API kuvStatus kuviAnd_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// Since the destination is also the second operand, its own fourth channel survives here, and the
// one in pSrc has no influence on the result.
KUVI_API kuvStatus kuviAnd_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The elements are 16 bits wide, for example 0x0FF0 and 0x3C3C give 0x0C30. The pointers are to
// uint16_t, so they must be aligned for that type.
KUVI_API kuvStatus kuviAnd_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The sign is one more bit to combine, so a result is negative only when both elements are. For
// example -8 and 13, which are 0xFFFFFFF8 and 0x0000000D, give 8.
KUVI_API kuvStatus kuviAnd_32s_C1R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_C1IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_C3R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_C3IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_C4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_C4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_AC4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAnd_32s_AC4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Or can set bits but not clear them: 0xF0 and 0x3C give 0xFC. An image of zeros as one operand
// passes the other through unchanged.
KUVI_API kuvStatus kuviOr_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// Repeated calls on one pSrcDst gather the bits of several masks. Starting from 0, sources with
// 0x01, 0x02 and 0x08 leave 0x0B, in whatever order they come. The image has to be cleared first,
// or old bits stay in the result.
KUVI_API kuvStatus kuviOr_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth channel is combined too, so a pixel with alpha 255 in either image comes out with
// alpha 255, whatever the other one holds.
KUVI_API kuvStatus kuviOr_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Three channels of each pixel are written, so pDst must already hold the wanted fourth channel,
// even when both sources agree on its value.
KUVI_API kuvStatus kuviOr_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Nothing is carried from bit to bit, which sets this apart from a sum: 3 and 1 give 3, not 4. Or
// equals addition just where the two elements have no set bit in common, as with 0x00FF and
// 0x0F00, which give 0x0FFF.
KUVI_API kuvStatus kuviOr_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// A result is negative as soon as one of the two elements is, because the sign bit is combined
// like the rest. For example -8 and 5 give 0xFFFFFFFD, which is -3.
KUVI_API kuvStatus kuviOr_32s_C1R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_C1IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_C3R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_C3IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_C4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_C4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_AC4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOr_32s_AC4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The result marks the bits in which the images differ: 0xF0 and 0x3C give 0xCC, and equal
// elements give 0. A result of zeros throughout thus means that the two regions are the same.
KUVI_API kuvStatus kuviXor_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// A second call with the same pSrc brings the image back: 0x3C becomes 0xCC with 0xF0, and 0xCC
// becomes 0x3C again. This needs pSrc to be a separate image; passing one image for both, with the
// same step, turns it to zeros.
KUVI_API kuvStatus kuviXor_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Two opaque pixels come out fully transparent if the fourth channel is alpha, since 255 and 255
// give 0. The AC4 form avoids this by not touching that channel.
KUVI_API kuvStatus kuviXor_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth channel is left out of the comparison as well, so a difference between the sources in
// that channel alone can't be seen in pDst.
KUVI_API kuvStatus kuviXor_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The size of the result isn't the numeric distance between the elements. 0x1234 and 0x1230 give
// 4, but 0x0100 and 0x00FF, which are neighbours as numbers, give 0x01FF.
KUVI_API kuvStatus kuviXor_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2, int32_t src2Step,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// A result is negative when the signs of the two elements differ. For example -1 and 5 give -6, as
// -1 has all bits set and so inverts the other element.
KUVI_API kuvStatus kuviXor_32s_C1R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_C1IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_C3R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_C3IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_C4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_C4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_AC4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2, int32_t src2Step,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXor_32s_AC4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);

// The same with a constant: one value for C1, a pointer to one for each channel otherwise, three for AC4. The
// in-place forms begin with it. Errors as above.
KUVI_API kuvStatus kuviAndC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
// The constant comes first here, whereas the R form has it after the source step, so arguments
// can't be carried over in the same order. A value of 0xF0 turns 0xAB into 0xA0, 0 blanks the
// region and 0xFF leaves it as it is.
KUVI_API kuvStatus kuviAndC_8u_C1IR(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// pValue[0] goes with the first channel in memory, pValue[1] with the second and pValue[2] with
// the third. The values 255, 0, 255 turn a pixel (10, 20, 30) into (10, 0, 30).
KUVI_API kuvStatus kuviAndC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
// Both pointers have the same element type, so the compiler may accept them in the wrong order if
// the array of constants isn't const. The first is the array of three values, the second is the
// image that gets written.
KUVI_API kuvStatus kuviAndC_8u_C3IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// Four values must be readable at pValue. The values 255, 255, 255, 0 clear the fourth channel and
// keep the others, which the AC4 form can't do.
KUVI_API kuvStatus kuviAndC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_8u_C4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// An array of three values is enough here, but too short for the C4 form. When a call is changed
// from AC4 to C4, the array has to grow by a fourth value, or memory behind it would be read.
KUVI_API kuvStatus kuviAndC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_8u_AC4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The mask is as wide as the element, so one meant for 8 bits also clears the upper half: 0x00FF
// turns 0x1234 into 0x0034. To keep all bits the value has to be 0xFFFF.
KUVI_API kuvStatus kuviAndC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_C1IR(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_C3IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_C4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_16u_AC4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// A negative constant is a mask with its upper bits set. The value -256 is 0xFFFFFF00 and clears
// the low 8 bits, which rounds down to a multiple of 256: 1000 becomes 768, and -1 becomes -256.
KUVI_API kuvStatus kuviAndC_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t value, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_C1IR(int32_t value, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_C3R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_C3IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_C4R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_C4IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_AC4R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAndC_32s_AC4IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The bits set in value are set in the whole region and the rest stay as they were: 0x80 turns
// 0x25 into 0xA5. A value of 0 makes this a plain copy, and 0xFF fills the region with 255.
KUVI_API kuvStatus kuviOrC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_8u_C1IR(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_8u_C3IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The values 0, 0, 0, 255 make the fourth channel 255 and pass the other three through, so one
// call can turn a picture with unset alpha into an opaque one.
KUVI_API kuvStatus kuviOrC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_8u_C4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
// Just the first three channels can gain bits here, so this form can't be used to set alpha; that
// takes the C4 form with a fourth value.
KUVI_API kuvStatus kuviOrC_8u_AC4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The constant is passed as uint16_t, so a wider argument loses its upper bits in the call:
// 0x10001 arrives as 0x0001.
KUVI_API kuvStatus kuviOrC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_C1IR(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_C3IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_C4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_16u_AC4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// Setting a low bit of a negative number moves it up, not away from zero. A value of 1 makes all
// elements odd: 6 becomes 7, and -6 becomes -5.
KUVI_API kuvStatus kuviOrC_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t value, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_C1IR(int32_t value, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_C3R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_C3IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_C4R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_C4IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_AC4R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviOrC_32s_AC4IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The bits set in value are flipped. With 0xFF this gives the same as kuviNot_8u_C1R, and with
// 0x80 it adds 128 and wraps at 256: 10 becomes 138, and 200 becomes 72.
KUVI_API kuvStatus kuviXorC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_8u_C1IR(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_8u_C3IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// A value of 0 leaves its channel unchanged, so 0, 0, 0, 255 inverts the fourth channel alone, for
// example alpha 200 to 55.
KUVI_API kuvStatus kuviXorC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_8u_C4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_8u_AC4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// With 0xFFFF all 16 bits are inverted, which is 65535 minus the element: 1000 becomes 64535. A
// constant of 0x00FF would invert the low byte alone.
KUVI_API kuvStatus kuviXorC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_C1IR(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_C3IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_C4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_16u_AC4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// A value of -1 has all bits set and inverts the element, which is -1 minus it: 7 becomes -8, and
// -8 becomes 7. No element can overflow this way.
KUVI_API kuvStatus kuviXorC_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t value, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_32s_C1IR(int32_t value, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_32s_C3R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_32s_C3IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_32s_C4R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_32s_C4IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviXorC_32s_AC4R(const int32_t* pSrc, int32_t srcStep, const int32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
// Calling this twice with the same three values restores the image, whatever they are, because
// each bit is flipped twice or not at all.
KUVI_API kuvStatus kuviXorC_32s_AC4IR(const int32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Every bit inverted. Errors as above.
KUVI_API kuvStatus kuviNot_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// For an 8-bit element this is 255 minus it, so 10 becomes 245, and a second call turns it back
// into 10.
KUVI_API kuvStatus kuviNot_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviNot_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviNot_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviNot_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The fourth channel is inverted with the others, so an opaque picture with alpha 255 becomes
// fully transparent.
KUVI_API kuvStatus kuviNot_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviNot_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// This makes the negative of a picture and keeps its alpha: (10, 20, 30, 255) becomes (245, 235,
// 225, 255).
KUVI_API kuvStatus kuviNot_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Shifts to the left, where bits that leave an element are lost, and to the right, where unsigned elements take in
// zeros and signed ones copies of their sign. Any count is allowed: one as large as the element, or larger, leaves
// nothing but those. C1 takes one count, the others a pointer to one for each channel, three for AC4. Errors as
// above.
KUVI_API kuvStatus kuviLShiftC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint32_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
// A shift by n multiplies by 2 to the power n, but the result wraps and is not held at 255: 100
// shifted by 2 would be 400 and ends as 144. The count is unsigned, so -1 arrives as a huge count
// and clears the region; it doesn't shift the other way.
KUVI_API kuvStatus kuviLShiftC_8u_C1IR(uint32_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The counts are uint32_t whatever the element type, so pValue can't point to an array of the
// image's own type. A count of 0 passes its channel through.
KUVI_API kuvStatus kuviLShiftC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_8u_C3IR(const uint32_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Four counts are read. The counts 0, 0, 0, 8 clear the fourth channel and keep the others, as a
// count of 8 pushes out all the bits of an 8-bit element.
KUVI_API kuvStatus kuviLShiftC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_8u_C4IR(const uint32_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_8u_AC4IR(const uint32_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The limit follows the element's width, so a count of 12, which empties an 8-bit element, still
// keeps four bits here: 0x1234 becomes 0x4000. From 16 on the result is 0. Left shifts treat
// signed and unsigned elements alike, bit for bit.
KUVI_API kuvStatus kuviLShiftC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint32_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_C1IR(uint32_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_C3IR(const uint32_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_C4IR(const uint32_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_16u_AC4IR(const uint32_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Bits move into the sign and out of it, so the sign can change: 0x60000000 shifted by 1 is
// 0xC0000000, which is -1073741824. C leaves a shift of a 32-bit value by 32 or more undefined, so
// those counts need a case of their own to give 0.
KUVI_API kuvStatus kuviLShiftC_32s_C1R(const int32_t* pSrc, int32_t srcStep, uint32_t value, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_C1IR(uint32_t value, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_C3R(const int32_t* pSrc, int32_t srcStep, const uint32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_C3IR(const uint32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_C4R(const int32_t* pSrc, int32_t srcStep, const uint32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_C4IR(const uint32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_AC4R(const int32_t* pSrc, int32_t srcStep, const uint32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLShiftC_32s_AC4IR(const uint32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The bits shifted out are dropped without rounding: 200 and 203 shifted by 3 both give 25. Large
// counts can't be cut to 7 here, as 200 shifted by 7 is still 1 while a count of 8 must give 0.
KUVI_API kuvStatus kuviRShiftC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint32_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_8u_C1IR(uint32_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_8u_C3IR(const uint32_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Different counts can reduce each channel to its own depth. The counts 3, 2, 3, 0 turn (255, 255,
// 255, 200) into (31, 63, 31, 200).
KUVI_API kuvStatus kuviRShiftC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_8u_C4IR(const uint32_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_8u_AC4IR(const uint32_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The top bit is an ordinary value bit here: 0x8001 shifted by 4 gives 0x0800. The same bits read
// as int16_t give another result, so the choice between the 16u and 16s forms matters for right
// shifts.
KUVI_API kuvStatus kuviRShiftC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint32_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_C1IR(uint32_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_C3IR(const uint32_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_C4IR(const uint32_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint32_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16u_AC4IR(const uint32_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The sign is copied in from the left, so 0x8001, which is -32767, shifted by 4 gives 0xF800,
// which is -2048. This rounds down where division in C rounds towards zero: -7 shifted by 1 is -4,
// while -7 / 2 is -3.
KUVI_API kuvStatus kuviRShiftC_16s_C1R(const int16_t* pSrc, int32_t srcStep, uint32_t value, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_C1IR(uint32_t value, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_C3R(const int16_t* pSrc, int32_t srcStep, const uint32_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_C3IR(const uint32_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_C4R(const int16_t* pSrc, int32_t srcStep, const uint32_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_C4IR(const uint32_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_AC4R(const int16_t* pSrc, int32_t srcStep, const uint32_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_16s_AC4IR(const uint32_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// From a count of 31 on, negative elements give -1 and the others 0, so a larger count has the
// same result as 31. That matters because C doesn't define a 32-bit shift by 32 or more. For
// smaller counts, -100 shifted by 3 gives -13.
KUVI_API kuvStatus kuviRShiftC_32s_C1R(const int32_t* pSrc, int32_t srcStep, uint32_t value, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_C1IR(uint32_t value, int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_C3R(const int32_t* pSrc, int32_t srcStep, const uint32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_C3IR(const uint32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_C4R(const int32_t* pSrc, int32_t srcStep, const uint32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_C4IR(const uint32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_AC4R(const int32_t* pSrc, int32_t srcStep, const uint32_t* pValue, int32_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviRShiftC_32s_AC4IR(const uint32_t* pValue, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);

// Signed integers from two's complement to sign and magnitude, or back: a negative element keeps its sign bit, and
// the other bits become its magnitude. The smallest element stays as it is. Errors as above.
KUVI_API kuvStatus kuviComplement_8s_C1R(const int8_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The conversion is its own inverse, so one function serves both directions and a second call
// restores the image: -5 is 0xFB and becomes 0x85, and 0x85 becomes 0xFB again. Elements of 0 and
// above don't change.
KUVI_API kuvStatus kuviComplement_8s_C1IR(int8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// After the conversion the elements are still typed int8_t, but their numeric value misleads: 0x85
// stands for -5 and reads as -123. Arithmetic on pDst needs the conversion back first.
KUVI_API kuvStatus kuviComplement_8s_C3R(const int8_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_8s_C3IR(int8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_8s_C4R(const int8_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The smallest element, 0x80, has no magnitude that fits in 7 bits. It stays 0x80, which in sign
// and magnitude is minus zero, and converting back gives -128 again, so no element is lost on the
// way there and back.
KUVI_API kuvStatus kuviComplement_8s_C4IR(int8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The fourth channel of pDst isn't converted, and nothing is copied into it. In the in-place form
// a pixel then holds three elements in one notation and the fourth in the other: (-5, 3, -1, -1)
// becomes the bytes 0x85, 0x03, 0x81, 0xFF.
KUVI_API kuvStatus kuviComplement_8s_AC4R(const int8_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_8s_AC4IR(int8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The sign is bit 15 and the magnitude takes the 15 bits below it: -300 is 0xFED4 and becomes
// 0x812C, where 0x012C is 300.
KUVI_API kuvStatus kuviComplement_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// For example -1 becomes 0x80000001. The smallest element, -2147483648, can't be negated in
// int32_t without overflow, which C leaves undefined, so its magnitude has to be worked out in
// unsigned or wider arithmetic.
KUVI_API kuvStatus kuviComplement_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_32s_C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_32s_C3IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_32s_C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_32s_C4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviComplement_32s_AC4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Calling this twice restores the first three channels, and the fourth keeps its value throughout,
// so the image ends as it began.
KUVI_API kuvStatus kuviComplement_32s_AC4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
