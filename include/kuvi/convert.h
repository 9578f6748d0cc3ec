// Conversions between element types.
#ifndef KUVI_CONVERT_H
#define KUVI_CONVERT_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Conversions to another element type, the names giving the source's first. The images are separate. AC4 leaves
// the fourth channel of the destination alone.
// Errors of all conversions: kuvStatusNullPointer, kuvStatusBadSize, and kuvStatusBadStep for steps below 1, in
// this order. Where a comment says "any step", steps are not looked at.
//
// To types that hold every value of the source. C3 and C4 of 8u look at the width first. 16u and 16s to 32s: any
// step.
KUVI_API kuvStatus kuviConvert_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The width is looked at before the pointers here, so a call with both a null pointer and a bad
// width reports kuvStatusBadSize, where the C1 form above reports kuvStatusNullPointer. Code that
// tells errors apart by status must not expect the same answer from both forms.
KUVI_API kuvStatus kuviConvert_8u16s_C3R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u16s_C4R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The fourth element of a destination pixel keeps what it held, so a freshly allocated buffer
// stays unset there until the caller fills it. Source pixel (10, 20, 30, 40) written over (1, 2,
// 3, 4) gives (10, 20, 30, 4).
KUVI_API kuvStatus kuviConvert_8u16s_AC4R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Steps count bytes, not elements, and the destination elements are twice as wide as the source's.
// A row of 640 values takes 640 bytes in the source and 1280 in the destination, so reusing
// srcStep as dstStep would make destination rows run into one another.
KUVI_API kuvStatus kuviConvert_8u16u_C1R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u16u_C3R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u16u_C4R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u16u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Destination elements take four bytes for one of the source, so 640 values in a row need a
// dstStep of at least 2560 if rows are not to overlap.
KUVI_API kuvStatus kuviConvert_8u32s_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u32s_C3R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u32s_C4R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u32s_AC4R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Values keep their size: 255 becomes 255.0f, not 1.0f. For floats between 0 and 1, use
// kuviScale_8u32f_C1R with vMin 0 and vMax 1.
KUVI_API kuvStatus kuviConvert_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u32f_C3R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u32f_C4R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8u32f_AC4R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The source is signed, so the byte 0x80 arrives as -128. The same byte passed through
// kuviConvert_8u32s_C1R would arrive as 128, so the choice of function decides how the bits are
// read.
KUVI_API kuvStatus kuviConvert_8s32s_C1R(const int8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32s_C3R(const int8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32s_C4R(const int8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32s_AC4R(const int8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// A float has 24 significant bits, so the values from -128 to 127 are exact and no rounding mode
// is needed.
KUVI_API kuvStatus kuviConvert_8s32f_C1R(const int8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32f_C3R(const int8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32f_C4R(const int8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32f_AC4R(const int8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// 65535 stays 65535, since the destination has room for it above the sign. As steps are not looked
// at, a zero or negative step brings no kuvStatusBadStep; getting the steps right is up to the
// caller.
KUVI_API kuvStatus kuviConvert_16u32s_C1R(const uint16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u32s_C3R(const uint16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u32s_C4R(const uint16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u32s_AC4R(const uint16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The highest source value, 65535, is well below 2^24, so the floats are exact. Unlike the
// conversion from 16u to 32s, this one does reject steps below 1.
KUVI_API kuvStatus kuviConvert_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u32f_C3R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u32f_C4R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u32f_AC4R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// Negative values keep their sign: -32768 stays -32768. Wrong steps go unreported here, as with
// the other conversions from 16 bits to 32s.
KUVI_API kuvStatus kuviConvert_16s32s_C1R(const int16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32s_C3R(const int16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32s_C4R(const int16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32s_AC4R(const int16_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The whole range, -32768 to 32767, fits in the 24 significant bits of a float, so converting back
// with any roundMode returns the original value.
KUVI_API kuvStatus kuviConvert_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32f_C3R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32f_C4R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32f_AC4R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// An element grows from one byte to eight, so a row of 640 values needs a dstStep of at least
// 5120. Steps below 1 are still an error here, unlike in the group that follows.
KUVI_API kuvStatus kuviConvert_8s64f_C1R(const int8_t* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize);

// The same, any step. 32s and 32u are rounded to floats in the direction that the processor's control word asks
// for: by default to the nearest, halves to even.
KUVI_API kuvStatus kuviConvert_8s16s_C1R(const int8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// No rounding takes place, as the destination holds the full range up to 65535. The remark on the
// control word above concerns the two conversions to floats below.
KUVI_API kuvStatus kuviConvert_16u32u_C1R(const uint16_t* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Not each int32_t has an exact float. 16777217 (2^24 + 1) lies halfway between two floats and by
// default becomes 16777216.0f. 2147483647 becomes 2147483648.0f, which no longer fits in an
// int32_t, so a conversion back relies on saturation.
KUVI_API kuvStatus kuviConvert_32s32f_C1R(const int32_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The highest value, 4294967295, needs 32 significant bits and by default becomes 4294967296.0f,
// one more than a uint32_t holds. Values up to 2^24 are exact.
KUVI_API kuvStatus kuviConvert_32u32f_C1R(const uint32_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// To narrower integers: values out of range become the nearest in range. C3 and C4 of 16s look at the width first.
KUVI_API kuvStatus kuviConvert_16s8u_C1R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Saturation works on both ends: -5 becomes 0 and 300 becomes 255. Values between 0 and 255 pass
// unchanged; nothing is scaled. To map the whole range of 16s onto 8u, use kuviScale_16s8u_C3R.
KUVI_API kuvStatus kuviConvert_16s8u_C3R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s8u_C4R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s8u_AC4R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Only the upper limit matters for an unsigned source: 300 becomes 255. A plain cast would keep
// the low byte and give 44.
KUVI_API kuvStatus kuviConvert_16u8u_C1R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u8u_C3R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u8u_C4R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16u8u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The comparison with the range covers the full 32 bits, so 65536, whose low 16 bits are zero,
// becomes 255 and not 0.
KUVI_API kuvStatus kuviConvert_32s8u_C1R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_32s8u_C3R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_32s8u_C4R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_32s8u_AC4R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The limits are those of the signed byte: 200 becomes 127 and -200 becomes -128, while -100 is
// kept.
KUVI_API kuvStatus kuviConvert_32s8s_C1R(const int32_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_32s8s_C3R(const int32_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_32s8s_C4R(const int32_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Saturation applies to the first three channels. The fourth int8_t of a destination pixel is left
// as it was, whatever the fourth source value is.
KUVI_API kuvStatus kuviConvert_32s8s_AC4R(const int32_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize);

// Signed integers to unsigned ones that hold all the positive values: negative values become 0. Any step.
KUVI_API kuvStatus kuviConvert_8s8u_C1Rs(const int8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// -1 becomes 0, where a plain cast would give 65535. The upper end needs no limit, since 127 fits.
KUVI_API kuvStatus kuviConvert_8s16u_C1Rs(const int8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_8s32u_C1Rs(const int8_t* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Both types have 16 bits, so the bits of values from 0 to 32767 are unchanged and only negative
// ones are altered: -32768 becomes 0, not 32768.
KUVI_API kuvStatus kuviConvert_16s16u_C1Rs(const int16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviConvert_16s32u_C1Rs(const int16_t* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// -1 becomes 0 instead of the 4294967295 that a cast would give. 2147483647 is the highest value
// that can come out.
KUVI_API kuvStatus kuviConvert_32s32u_C1Rs(const int32_t* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize);

// Floats to integers, rounded as roundMode says: 0 toward zero, 1 to the nearest with halves to even, any other
// value to the nearest with halves away from zero; then saturated. A NaN becomes the highest value; 16u with
// halves away from zero makes it 0, except in AC4. The processor's control word plays no part.
KUVI_API kuvStatus kuviConvert_32f8u_C1R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
// 2.5 shows the three modes: 2 with mode 0, 2 with mode 1, 3 with any other value. 3.5 gives 3, 4
// and 4. An unknown roundMode is not an error but counts as halves away from zero.
KUVI_API kuvStatus kuviConvert_32f8u_C3R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f8u_C4R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f8u_AC4R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
// For negative values, toward zero means upward: -2.5 becomes -2 with mode 0, -2 with mode 1 and
// -3 otherwise. 200.0f becomes 127, and so does a NaN.
KUVI_API kuvStatus kuviConvert_32f8s_C1R(const float* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f8s_C3R(const float* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f8s_C4R(const float* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f8s_AC4R(const float* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
// The result for a NaN depends on roundMode here: 65535 with modes 0 and 1, but 0 with halves away
// from zero. Code that looks for bad input in the output must know which mode was used.
KUVI_API kuvStatus kuviConvert_32f16u_C1R(const float* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f16u_C3R(const float* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f16u_C4R(const float* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
// A NaN in one of the first three channels becomes 65535 in this form even with halves away from
// zero, where the C1, C3 and C4 forms write 0. Swapping C4 for AC4 can therefore change more than
// the fourth channel.
KUVI_API kuvStatus kuviConvert_32f16u_AC4R(const float* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
// Saturation comes after rounding, so 32767.6f gives 32767 in each mode, whether it was first
// rounded to 32768 or cut to 32767. -0.5f becomes 0 with modes 0 and 1, and -1 otherwise.
KUVI_API kuvStatus kuviConvert_32f16s_C1R(const float* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f16s_C3R(const float* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f16s_C4R(const float* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviConvert_32f16s_AC4R(const float* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode);

// With a scale factor: x * 2^-scaleFactor, rounded as roundMode says (see above) and saturated. Every factor is
// allowed, and any step. Integers are read and written one after the other where the images overlap.
// A NaN becomes, from 32f: 0, for signed types the lowest value if its sign is set; with halves away from zero the
// highest, for 32s by its sign; in 16u always 0; in 32u the highest, but 0 toward zero with a factor between -159
// and 128 other than 0, and always with a factor below -159. From 64f: 16s the highest value; the others 0, but
// the highest with halves away from zero and a factor other than 0. 64f adds the half to the value before it
// truncates: 0.49999999999999994 becomes 1.
KUVI_API kuvStatus kuviConvert_8u8s_C1RSfs(const uint8_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// A positive factor divides: with 8, 1000 becomes 1000 / 256 = 3.90625, so 3 toward zero and 4 in
// the other modes. With factor 0 nothing is scaled, and values above 127 become 127.
KUVI_API kuvStatus kuviConvert_16u8s_C1RSfs(const uint16_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// A negative factor multiplies: with -1, 20000 becomes 40000 and is saturated to 32767. With
// factor 1 the highest value, 65535, becomes 32767.5, which is 32767 in each mode after
// saturation.
KUVI_API kuvStatus kuviConvert_16u16s_C1RSfs(const uint16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// With factor 4, 40 becomes 2.5, so 2, 2 and 3 in modes 0, 1 and others; -24 becomes -1.5, so -1,
// -2 and -2. An arithmetic shift right would round down instead and match none of the modes for
// negative values.
KUVI_API kuvStatus kuviConvert_16s8s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Factor 24 brings the full source range down to 8 bits. 4294967295 becomes slightly less than
// 256: toward zero that is 255, while the other modes round to 256 and depend on saturation to
// give 255.
KUVI_API kuvStatus kuviConvert_32u8u_C1RSfs(const uint32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviConvert_32u8s_C1RSfs(const uint32_t* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Factor 16 keeps the upper half of the bits when rounding toward zero: 0x00018000 is 1.5 after
// scaling and gives 1. The two modes that round to the nearest give 2.
KUVI_API kuvStatus kuviConvert_32u16u_C1RSfs(const uint32_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviConvert_32u16s_C1RSfs(const uint32_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Factor 0 turns values above 2147483647 into 2147483647. Factor 1 fits the whole range, at the
// cost of the lowest bit: 5 becomes 2.5, so 2, 2 and 3 in modes 0, 1 and others.
KUVI_API kuvStatus kuviConvert_32u32s_C1RSfs(const uint32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// No factor rescues negative values: scaling keeps the sign, so they end as 0. With factor 15,
// 2147483647 becomes just under 65536 and ends as 65535.
KUVI_API kuvStatus kuviConvert_32s16u_C1RSfs(const int32_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// With factor 16, -98304 becomes -1.5, so -1 toward zero and -2 in the other modes. Factor 16 also
// brings both ends of the 32-bit range into that of int16_t.
KUVI_API kuvStatus kuviConvert_32s16s_C1RSfs(const int32_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviConvert_32f8u_C1RSfs(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviConvert_32f8s_C1RSfs(const float* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Even with factor 0 this is not a drop-in for kuviConvert_32f16u_C1R: a NaN gives 0 here in each
// mode, while that function gives 65535 with modes 0 and 1.
KUVI_API kuvStatus kuviConvert_32f16u_C1RSfs(const float* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// With modes 0 and 1, a NaN gives 0 if its sign is clear and -32768 if it is set. Otherwise it
// gives 32767. kuviConvert_32f16s_C1R gives 32767 in each mode.
KUVI_API kuvStatus kuviConvert_32f16s_C1RSfs(const float* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// For a NaN rounded toward zero, factor 0 gives 4294967295 but factor 1 gives 0. With mode 1, both
// give 4294967295. A factor of -200 gives 0 in each mode.
KUVI_API kuvStatus kuviConvert_32f32u_C1RSfs(const float* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// The float nearest to the highest int32_t is 2147483648.0f, one too many, so it is saturated to
// 2147483647. The next lower float, 2147483520.0f, fits as it is.
KUVI_API kuvStatus kuviConvert_32f32s_C1RSfs(const float* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Halves away from zero are made by adding 0.5 in doubles. For the largest double below 0.5 the
// sum is rounded to 1.0, so truncating gives 1, not 0. Modes 0 and 1 give 0 for the same input.
KUVI_API kuvStatus kuviConvert_64f8u_C1RSfs(const double* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviConvert_64f8s_C1RSfs(const double* pSrc, int32_t srcStep, int8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// A NaN gives 0 with modes 0 and 1. With halves away from zero, it gives 0 for factor 0 but 65535
// for any other factor, so a change of factor alone can change the output for it.
KUVI_API kuvStatus kuviConvert_64f16u_C1RSfs(const double* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Among the conversions from 64f this one treats a NaN differently: it gives 32767 whatever the
// mode and factor are.
KUVI_API kuvStatus kuviConvert_64f16s_C1RSfs(const double* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);

// In place: floats when the call begins, uint32_t when it returns.
KUVI_API kuvStatus kuviConvert_32f32u_C1IRSfs(void* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    kuviRoundMode roundMode, int32_t scaleFactor);

// Between 8u and the whole range of another integer type: the lowest values correspond, and the highest. To 8u,
// hint 2 (kuvHintAccurate) gives the nearest value; any other hint is quicker, and one too high for 128 values of
// the source.
KUVI_API kuvStatus kuviScale_8u16u_C1R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The factor is 65535 / 255 = 257, a whole number, so the results are exact: 1 becomes 257, 128
// becomes 32896 and 255 becomes 65535. Multiplying by 256 would end at 65280 and miss the top of
// the range.
KUVI_API kuvStatus kuviScale_8u16u_C3R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u16u_C4R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u16u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The result is x * 257 - 32768, so 0 becomes -32768, 127 becomes -129, 128 becomes 128 and 255
// becomes 32767. Source 0 does not stay 0; use kuviConvert_8u16s_C1R to keep values.
KUVI_API kuvStatus kuviScale_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u16s_C3R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u16s_C4R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u16s_AC4R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The two ranges differ by the whole factor 4294967295 / 255 = 16843009, so nothing is rounded: x
// * 16843009 - 2147483648 gives -2147483648 for 0, 8421504 for 128 and 2147483647 for 255.
KUVI_API kuvStatus kuviScale_8u32s_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u32s_C3R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u32s_C4R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_8u32s_AC4R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviScale_16u8u_C1R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
// With hint 2 the result is x / 257 to the nearest: 128 gives 0.498, so 0, and 129 gives 0.502, so
// 1. No halves occur, as 257 is odd. Output of kuviScale_8u16u_C3R comes back unchanged with this
// hint.
KUVI_API kuvStatus kuviScale_16u8u_C3R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_16u8u_C4R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_16u8u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
// With hint 2 the result is (x + 32768) / 257 to the nearest: -1 gives 127.498, so 127, and 0
// gives 127.502, so 128. The middle of the signed range thus lands between the two middle bytes.
KUVI_API kuvStatus kuviScale_16s8u_C1R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_16s8u_C3R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_16s8u_C4R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_16s8u_AC4R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
// With hint 2 the result is (x + 2147483648) / 16843009 to the nearest: -1 becomes 127 and 0
// becomes 128. Small source values all end near the middle, so data that does not use the 32-bit
// range loses its detail.
KUVI_API kuvStatus kuviScale_32s8u_C1R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_32s8u_C3R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_32s8u_C4R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScale_32s8u_AC4R(const int32_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, AccuracyHint hint);

// Between 8u and floats: vMin stands for 0, vMax for 255. To 8u, values outside become the nearer of the two, a
// NaN vMax; results are rounded to the nearest, halves to even.
// kuvStatusEmptyRange, if vMax is not above vMin, comes before the other errors.
KUVI_API kuvStatus kuviScale_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
// The result is vMin + x * (vMax - vMin) / 255. With vMin -1 and vMax 1, 0 becomes -1, 51 becomes
// about -0.6 and 255 becomes 1. One pair of limits serves the three channels.
KUVI_API kuvStatus kuviScale_8u32f_C3R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
KUVI_API kuvStatus kuviScale_8u32f_C4R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
KUVI_API kuvStatus kuviScale_8u32f_AC4R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
// This is the reverse mapping, (x - vMin) * 255 / (vMax - vMin). With vMin 0 and vMax 510, 1 gives
// 0.5 and becomes 0, 3 gives 1.5 and becomes 2, 600 becomes 255 and -7 becomes 0.
KUVI_API kuvStatus kuviScale_32f8u_C1R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
KUVI_API kuvStatus kuviScale_32f8u_C3R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
KUVI_API kuvStatus kuviScale_32f8u_C4R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);
// Equal limits give kuvStatusEmptyRange even if a pointer is null as well, because the range is
// checked first. A NaN in the first three channels becomes 255, the same as a value at or above
// vMax, so the output cannot tell them apart.
KUVI_API kuvStatus kuviScale_32f8u_AC4R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, float vMin, float vMax);

// x * mulVal + addVal. Integers are saturated; a NaN becomes their lowest value. hint 2 (kuvHintAccurate) computes
// in doubles; any other in floats, to which mulVal, addVal and x are rounded first; from 64f to 64f always in
// doubles. Everything is rounded as the processor's control word says. Rows are whole elements apart: a step is
// cut to a multiple of the element's size. Where the images overlap, elements are read and written one after the
// other.
// If mulVal is 1 and addVal 0 (to within 2^-52), the call is the plain conversion or copy, rounded to the nearest,
// with its checks; in place, integers return kuvStatusOk whatever the other arguments are. From and to 64f there
// is no such exception.
KUVI_API kuvStatus kuviScaleC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// mulVal 1 with addVal -128 moves the whole unsigned range into the signed one: 0 becomes -128 and
// 255 becomes 127. With addVal 0 instead, values above 127 become 127.
KUVI_API kuvStatus kuviScaleC_8u8s_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// Reading and writing one after the other does not make a widening call work on its own source: at
// the same address, writing element 0 fills bytes 0 and 1 and replaces source element 1 before it
// is read.
KUVI_API kuvStatus kuviScaleC_8u16u_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// The hint shows with large factors. For mulVal 16843009 and addVal -2147483648, doubles take 255
// to 2147483647. As a float mulVal becomes 16843008, and by default 255 ends as 2147483392.
KUVI_API kuvStatus kuviScaleC_8u32s_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    float* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// A double destination does not imply double precision: unless hint is 2, the sum is made in
// floats. With mulVal 0.1, source 1 then gives about 0.1000000015 instead of 0.1.
KUVI_API kuvStatus kuviScaleC_8u64f_C1R(const uint8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    double* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// mulVal -1 with addVal 255 inverts an image: 10 becomes 245. mulVal 1 with addVal 0 leaves
// nothing to do and returns kuvStatusOk before any check, so success there does not prove that the
// pointer or size is valid.
KUVI_API kuvStatus kuviScaleC_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s8u_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal, int8_t* pDst,
    int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// Saturation makes negative results 0, so with mulVal 1 and addVal 0 a source of -5 gives 0. An
// addVal of 128 keeps the whole range apart: -128 becomes 0 and 127 becomes 255.
KUVI_API kuvStatus kuviScaleC_8s16u_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s16s_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s32s_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s32f_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    float* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s64f_C1R(const int8_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    double* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_8s_C1IR(int8_t* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);
// Halves go to even under the default control word: with mulVal 0.5, 5 gives 2.5 and becomes 2,
// while 7 gives 3.5 and becomes 4. A thread that has changed the control word gets other results
// from the same arguments.
KUVI_API kuvStatus kuviScaleC_16u8u_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16u8s_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// A step that is not a multiple of two is cut here: 7 bytes act as 6. An image whose rows really
// lie 7 bytes apart would be read at the wrong places from its second row on.
KUVI_API kuvStatus kuviScaleC_16u16s_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16u32s_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    float* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16u64f_C1R(const uint16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    double* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);
// mulVal 1 with addVal 128 centres small signed values in a byte: -128 becomes 0, 0 becomes 128,
// and 127 becomes 255; anything beyond is saturated.
KUVI_API kuvStatus kuviScaleC_16s8u_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s8s_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s16u_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s32s_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    float* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s64f_C1R(const int16_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    double* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s8u_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s8s_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s16u_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s16s_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// A double holds each int32_t exactly, a float does not. With mulVal 1 and addVal 1, 16777217
// becomes 16777218 with hint 2; by default rounding, the float path gives 16777216.
KUVI_API kuvStatus kuviScaleC_32s_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s32f_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    float* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s64f_C1R(const int32_t* pSrc, int32_t srcStep, double mulVal, double addVal,
    double* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);
// What a NaN becomes depends on the factors: 0 when the product is computed, but 255 when mulVal
// is 1 and addVal 0, because the call is then kuviConvert_32f8u_C1R rounded to the nearest.
KUVI_API kuvStatus kuviScaleC_32f8u_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32f8s_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal,
    int8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32f16u_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32f16s_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// 3e9f is saturated to 2147483647. With factors that call for the computation, a NaN becomes
// -2147483648, so it looks the same as a large negative input.
KUVI_API kuvStatus kuviScaleC_32f32s_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32f_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal, float* pDst,
    int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_32f64f_C1R(const float* pSrc, int32_t srcStep, double mulVal, double addVal,
    double* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// The unconditional kuvStatusOk for mulVal 1 and addVal 0 belongs to the in-place integer forms.
// This one keeps its checks, so a null pointer is still reported with those factors.
KUVI_API kuvStatus kuviScaleC_32f_C1IR(float* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);
// With mulVal 1 and addVal 0 the product is computed like any other, so a NaN becomes 0 with those
// factors too, and hint still decides between floats and doubles.
KUVI_API kuvStatus kuviScaleC_64f8u_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_64f8s_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal,
    int8_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_64f16u_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// A NaN becomes -32768 here but 32767 in kuviConvert_64f16s_C1RSfs, so replacing one by the other
// changes the output for such input even where the factors mean the same.
KUVI_API kuvStatus kuviScaleC_64f16s_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_64f32s_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal,
    int32_t* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
KUVI_API kuvStatus kuviScaleC_64f32f_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal,
    float* pDst, int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// hint makes no difference to the precision here, as the work is done in doubles in either case.
KUVI_API kuvStatus kuviScaleC_64f_C1R(const double* pSrc, int32_t srcStep, double mulVal, double addVal, double* pDst,
    int32_t dstStep, kuviSize roiSize, AccuracyHint hint);
// mulVal 1 with addVal 0 is no shortcut in this form: the elements are still computed and written
// back. By default, -0.0 then becomes 0.0, as adding 0.0 drops the sign.
KUVI_API kuvStatus kuviScaleC_64f_C1IR(double* pSrcDst, int32_t srcDstStep, double mulVal, double addVal,
    kuviSize roiSize, AccuracyHint hint);

#ifdef __cplusplus
}
#endif

#endif
