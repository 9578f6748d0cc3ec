// Comparisons, thresholds, minimum and maximum, images of single bits.
#ifndef KUVI_COMPARE_H
#define KUVI_COMPARE_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Comparison masks: one byte for each pixel, 255 where the relation holds in every channel and 0 elsewhere. AC4
// leaves the fourth channel out.
// Compare: pixels of the first image against those of the second. CompareC: pixels against a constant, for C3 and
// AC4 a pointer to three values, for C4 to four. For a NaN no relation holds.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadStep (below 1), kuvStatusBadSize, kuvStatusBadMode for
// an unknown kind.
KUVI_API kuvStatus kuviCompare_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The pixel stands on the left of the relation and the constant on the right. With
// kuvCompareGreater and value 100, pixels 99, 100 and 101 give 0, 0 and 255. The constant comes by
// value, so only the two image pointers can lead to kuvStatusNullPointer.
KUVI_API kuvStatus kuviCompareC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// Three source elements yield one mask byte, and one channel that fails makes the whole pixel 0.
// With kuvCompareGreater, (10, 20, 30) against (5, 20, 10) gives 0, because 20 is not above 20.
// Swapping the images gives 0 as well, so an inverted mask of one relation is not the mask of the
// opposite relation once there is more than one channel.
KUVI_API kuvStatus kuviCompare_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The [3] in the parameter is only a hint to the reader: in C and C++ it is a plain pointer, and
// the compiler accepts an array of another length. Unlike the C1 form, a null constant pointer is
// possible here, and it is reported as kuvStatusNullPointer before steps, size and kind are looked
// at.
KUVI_API kuvStatus kuviCompareC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint8_t value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The fourth channel counts like the others. With kuvCompareGreater, (9, 9, 9, 0) against (1, 1,
// 1, 0) gives 0, since 0 is not above 0; the AC4 form gives 255 for the same two pixels. Both
// forms take the same pointer types, so mixing them up compiles and shows only in the mask.
KUVI_API kuvStatus kuviCompare_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The array must hold four values. One prepared for the AC4 form holds just three and still
// compiles here, but the comparison of the fourth channel would then read past its end.
KUVI_API kuvStatus kuviCompareC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t value[4], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// Pixels are still four elements apart, exactly as in C4; the fourth is stepped over and has no
// influence on the mask. An image of three channels therefore cannot be passed here, although the
// pointer type would fit: from the second pixel on, the channels would be out of place.
KUVI_API kuvStatus kuviCompare_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// Three constants serve pixels of four elements, because there is nothing to compare the fourth
// with. A pixel (200, 200, 200, 0) against (100, 100, 100) with kuvCompareGreater gives 255,
// whatever the fourth element holds.
KUVI_API kuvStatus kuviCompareC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// Only the sources widen with the element type; the mask keeps one byte for each pixel. Width and
// height in roiSize are counted in pixels and so fit both, while the steps of source and mask are
// given separately and will usually differ.
KUVI_API kuvStatus kuviCompare_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The constant is converted to uint16_t at the call, without any status to tell of it. An int of
// 70000 arrives as 70000 - 65536 = 4464, and -1 arrives as 65535, above which no pixel can lie, so
// kuvCompareGreater then gives a mask of zeros. Range checks belong to the caller.
KUVI_API kuvStatus kuviCompareC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// Each channel has its own constant, and all three relations must hold together. With constants
// (1000, 2000, 3000) and kuvCompareGreater, (1001, 2001, 3001) gives 255, while (60000, 60000,
// 3000) gives 0 because of its last channel alone.
KUVI_API kuvStatus kuviCompareC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint16_t value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// To have the fourth channel take no part, use the AC4 form instead of looking for a neutral
// constant. Under kuvCompareGreater even a constant of 0 still rejects each pixel whose fourth
// element is 0.
KUVI_API kuvStatus kuviCompareC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t value[4], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompareC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t value[3],
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The sign decides the order here. The bit pattern 0xFFFF is -1 in this form and 65535 in the 16u
// form; against 0 with kuvCompareGreater that is a mask value of 0 here and 255 there. Casting the
// pointers to reach the other form therefore changes results as soon as the top bit is set.
KUVI_API kuvStatus kuviCompare_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The ends of the range make constants that nothing passes: no pixel is above 32767, and none is
// below -32768. A constant outside that range cannot be expressed in the parameter type and has to
// be dealt with before the call.
KUVI_API kuvStatus kuviCompareC_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The constants may differ in sign from channel to channel. With (-10, 0, 10) and kuvCompareLess,
// (-11, -1, 9) gives 255, and (-11, 0, 9) gives 0, since 0 is not below 0.
KUVI_API kuvStatus kuviCompareC_16s_C3R(const int16_t* pSrc, int32_t srcStep, const int16_t value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompareC_16s_C4R(const int16_t* pSrc, int32_t srcStep, const int16_t value[4], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_16s_AC4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompareC_16s_AC4R(const int16_t* pSrc, int32_t srcStep, const int16_t value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// A pixel that is a NaN in either image gets 0 for every kind, so a mask of zeros does not prove
// that the opposite relation holds. A caller who must tell the two cases apart needs a separate
// test for NaNs. Negative and positive zero compare as equal, so neither is above or below the
// other.
KUVI_API kuvStatus kuviCompare_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// A NaN as the constant makes the whole mask 0, and the listed errors do not include it, so the
// status gives no hint. A double or a large integer is rounded when it becomes a float: 16777217
// arrives as 16777216, and a pixel of 16777216 is then not below it.
KUVI_API kuvStatus kuviCompareC_32f_C1R(const float* pSrc, int32_t srcStep, float value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// One NaN among the three channels is enough to make the mask byte 0, even when the other two
// channels satisfy the relation. With kuvCompareGreater, (5, NaN, 5) against (1, 1, 1) gives 0.
KUVI_API kuvStatus kuviCompare_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// A NaN in just one of the three constants empties the whole mask, because that channel can hold
// for no pixel and all channels must hold.
KUVI_API kuvStatus kuviCompareC_32f_C3R(const float* pSrc, int32_t srcStep, const float value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompare_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompareC_32f_C4R(const float* pSrc, int32_t srcStep, const float value[4], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
// The fourth element may be a NaN, or differ in any way between the images, without effect on the
// mask. In the C4 form such a NaN would turn the pixel's mask byte to 0.
KUVI_API kuvStatus kuviCompare_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, ComparisonKind kind);
KUVI_API kuvStatus kuviCompareC_32f_AC4R(const float* pSrc, int32_t srcStep, const float value[3], uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, ComparisonKind kind);

// The same for equality within a tolerance: the difference, rounded to a float, is no larger than `tolerance`,
// whatever its sign.
// A negative tolerance is kuvStatusBadEpsilon, after the other errors.
KUVI_API kuvStatus kuviCompareEqualEps_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);
KUVI_API kuvStatus kuviCompareEqualEpsC_32f_C1R(const float* pSrc, int32_t srcStep, float value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, float tolerance);
// The tolerance stands where kuviCompare takes a kind, so kuvStatusBadMode has no cause here.
// Because the tolerance is judged last, a call with a null image and a tolerance of -1 reports
// kuvStatusNullPointer, not kuvStatusBadEpsilon.
KUVI_API kuvStatus kuviCompareEqualEps_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);
// One tolerance serves all channels, and each channel is held to it alone; it is not a distance
// between colours. Differences of (0.5, 0.5, 0.5) pass a tolerance of 0.5 although their Euclidean
// length is about 0.87, while (0, 0, 0.75) fails. Channels of different scales need scaling before
// the call.
KUVI_API kuvStatus kuviCompareEqualEpsC_32f_C3R(const float* pSrc, int32_t srcStep, const float value[3],
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);
KUVI_API kuvStatus kuviCompareEqualEps_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);
// The fourth channel is held to the same tolerance as the others. If it has another range, for
// instance an opacity of 0 to 1 beside colours of 0 to 255, a tolerance of 2 suited to the colours
// accepts every opacity in that range against a constant in it.
KUVI_API kuvStatus kuviCompareEqualEpsC_32f_C4R(const float* pSrc, int32_t srcStep, const float value[4],
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);
KUVI_API kuvStatus kuviCompareEqualEps_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);
// The tolerance covers the first three channels only, and the array needs only three values. With
// tolerance 0.5, a pixel (1, 1, 1, 9) against (1, 1, 1) gives 255.
KUVI_API kuvStatus kuviCompareEqualEpsC_32f_AC4R(const float* pSrc, int32_t srcStep, const float value[3],
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float tolerance);

// Thresholds: values beyond a level are replaced, the others copied. R writes to pDst, IR works in place; pDst may
// also be pSrc with the same step. Images of three channels, and AC4, which leaves the fourth alone, take pointers
// to three constants, one for each channel; C4 takes four.
// kuviThreshold: values become the threshold where they are above it (kuvCompareGreater) or below it
// (kuvCompareLess); a NaN becomes the threshold in both cases. GT and LT are the two by name.
// Val: values become `value` instead. GTVal and LTVal are the two by name; LTVal replaces a NaN, GTVal keeps it.
// LTValGTVal: values below `low` and each NaN become valueLow, those above `high` become valueHigh.
// A NaN as a level replaces every value; in GTVal, and as `high`, it replaces none.
// To make a picture black and white, take kuviCompareC.
// Errors, in this order: kuvStatusNullPointer for an image, kuvStatusBadSize, kuvStatusBadStep (below 1),
// kuvStatusNullPointer for constants, kuvStatusThresholdOrder (high below low), kuvStatusBadMode for any other
// kind. The Val form looks at the kind before all else.
KUVI_API kuvStatus kuviThreshold_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t threshold, ComparisonKind kind);
// Greater makes an upper cap and Less a lower one. With threshold 100, the pixels 50, 100 and 150
// become 50, 100 and 100 under kuvCompareGreater, and 100, 100 and 150 under kuvCompareLess. A
// pixel equal to the threshold stays as it is either way. The old values are overwritten, so keep
// a copy if they are needed again.
KUVI_API kuvStatus kuviThreshold_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t threshold,
    ComparisonKind kind);
// Channels are tested and replaced one at a time, unlike kuviCompare, where all channels decide
// together. With thresholds (100, 100, 100) and kuvCompareGreater, (10, 200, 90) becomes (10, 100,
// 90), so the proportions between the channels, and with them the hue, can change.
KUVI_API kuvStatus kuviThreshold_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], ComparisonKind kind);
// Null constants are noticed later than a null image: a null `threshold` together with a step of 0
// gives kuvStatusBadStep, and only a call with valid size and step gets to kuvStatusNullPointer
// for the constants. Size also comes before step here, the reverse of the comparison functions, so
// code that interprets a status cannot share one order.
KUVI_API kuvStatus kuviThreshold_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], ComparisonKind kind);
// The fourth element of each pixel keeps its value in the image, and no constant is needed for it.
// With thresholds (100, 100, 100) and kuvCompareGreater, (150, 150, 150, 255) becomes (100, 100,
// 100, 255).
KUVI_API kuvStatus kuviThreshold_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint16_t threshold, ComparisonKind kind);
// An unknown kind is the last error to be reported. A call that has both a step of 0 and an
// unknown kind returns kuvStatusBadStep, whereas the Val form answers the same mistake with
// kuvStatusBadMode.
KUVI_API kuvStatus kuviThreshold_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t threshold,
    ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int16_t threshold, ComparisonKind kind);
// With threshold 0, kuvCompareLess removes negative values: -5 becomes 0 and 7 stays 7. Two calls
// confine an image to a range: kuvCompareLess with -100 and then kuvCompareGreater with 100 turn
// -300, 20 and 300 into -100, 20 and 100.
KUVI_API kuvStatus kuviThreshold_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t threshold,
    ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], ComparisonKind kind);
// After a call with an ordinary threshold the destination holds no NaN, since both kinds put the
// threshold in its place. A threshold that is itself a NaN does the opposite: every value is
// replaced, and by that NaN, so the picture is lost without a listed error.
KUVI_API kuvStatus kuviThreshold_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float threshold, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float threshold,
    ComparisonKind kind);
// A NaN is replaced in its own channel only. With thresholds (1, 2, 3) and kuvCompareGreater,
// (0.5, NaN, 9) becomes (0.5, 2, 3).
KUVI_API kuvStatus kuviThreshold_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], ComparisonKind kind);
// The relation is fixed by the name, so there is no kind to be wrong and kuvStatusBadMode cannot
// arise. The result is the smaller of pixel and threshold: with threshold 200, 199 stays, 200
// stays and 201 becomes 200.
KUVI_API kuvStatus kuviThreshold_GT_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t threshold);
KUVI_API kuvStatus kuviThreshold_GT_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t threshold);
KUVI_API kuvStatus kuviThreshold_GT_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3]);
// A threshold of 255 leaves its channel as it is, since no 8-bit value is above it. Thresholds
// (255, 128, 255) therefore cap the middle channel alone.
KUVI_API kuvStatus kuviThreshold_GT_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint16_t threshold);
KUVI_API kuvStatus kuviThreshold_GT_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint16_t threshold);
KUVI_API kuvStatus kuviThreshold_GT_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3]);
// For signed values the cap limits only the upper side. With threshold 100, 300 becomes 100 but
// -300 stays; limiting the magnitude needs a second call to the LT form with -100.
KUVI_API kuvStatus kuviThreshold_GT_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int16_t threshold);
KUVI_API kuvStatus kuviThreshold_GT_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int16_t threshold);
KUVI_API kuvStatus kuviThreshold_GT_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3]);
// A NaN becomes the threshold here, although it is not above it. This is where the function parts
// from kuviThreshold_GTVal with `value` equal to the threshold, which keeps the NaN; for pixels
// and levels that are numbers the two agree.
KUVI_API kuvStatus kuviThreshold_GT_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float threshold);
KUVI_API kuvStatus kuviThreshold_GT_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float threshold);
KUVI_API kuvStatus kuviThreshold_GT_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_GT_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3]);
// The result is the larger of pixel and threshold: with threshold 16, 3 becomes 16, 16 stays and
// 40 stays. A threshold of 0 changes nothing in an unsigned image.
KUVI_API kuvStatus kuviThreshold_LT_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t threshold);
KUVI_API kuvStatus kuviThreshold_LT_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t threshold);
KUVI_API kuvStatus kuviThreshold_LT_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint16_t threshold);
KUVI_API kuvStatus kuviThreshold_LT_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint16_t threshold);
KUVI_API kuvStatus kuviThreshold_LT_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3]);
// Negative pixels lie below each threshold of 0 or more, so a threshold of 0 acts as a cut at
// zero: -32768 and -1 both become 0. The threshold that changes nothing is -32768, not 0 as in the
// unsigned forms.
KUVI_API kuvStatus kuviThreshold_LT_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int16_t threshold);
KUVI_API kuvStatus kuviThreshold_LT_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int16_t threshold);
KUVI_API kuvStatus kuviThreshold_LT_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3]);
// Here the NaN rule matches that of the LTVal form, so this call and kuviThreshold_LTVal with
// `value` equal to the threshold give the same image. Negative infinity as threshold changes no
// number but still replaces each NaN, by negative infinity.
KUVI_API kuvStatus kuviThreshold_LT_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float threshold);
KUVI_API kuvStatus kuviThreshold_LT_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float threshold);
KUVI_API kuvStatus kuviThreshold_LT_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_LT_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3]);
KUVI_API kuvStatus kuviThreshold_Val_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t threshold, uint8_t value, ComparisonKind kind);
// Threshold and value have the same type and stand side by side, so swapping them compiles. With
// kuvCompareLess, threshold 10 and value 0 turn 5 into 0; swapped, the level is 0, nothing lies
// below it, and the image stays as it was.
KUVI_API kuvStatus kuviThreshold_Val_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t threshold, uint8_t value, ComparisonKind kind);
// The kind is judged even before the pointers, so an unknown kind gives kuvStatusBadMode although
// pSrc may be null as well. Each channel has its own pair of level and replacement: with
// thresholds (100, 100, 100), values (0, 0, 255) and kuvCompareGreater, (150, 50, 150) becomes (0,
// 50, 255).
KUVI_API kuvStatus kuviThreshold_Val_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], const uint8_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], const uint8_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint16_t threshold, uint16_t value, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint16_t threshold, uint16_t value, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3], const uint16_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3], const uint16_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3], ComparisonKind kind);
// The replacement need not lie on the other side of the level, nor near it. With
// kuvCompareGreater, threshold 100 and value 500, a pixel of 101 becomes 500 and one of 100 stays.
// Used like this the step widens the gap between the two groups instead of capping the values.
KUVI_API kuvStatus kuviThreshold_Val_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int16_t threshold, int16_t value, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int16_t threshold, int16_t value, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], const int16_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], const int16_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], const int16_t value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], const int16_t value[3], ComparisonKind kind);
// What happens to a NaN depends on the kind: kuvCompareLess turns it into `value`,
// kuvCompareGreater leaves it. In plain kuviThreshold both kinds replace it, so moving a caller
// from that form to this one with kuvCompareGreater can let NaNs through to later steps.
KUVI_API kuvStatus kuviThreshold_Val_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float threshold, float value, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float threshold,
    float value, ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], const float value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], const float value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], const float value[3], ComparisonKind kind);
KUVI_API kuvStatus kuviThreshold_Val_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], const float value[3], ComparisonKind kind);
// Pixels at or below the level pass unchanged, so the result is not a picture of two values. With
// threshold 100 and value 255, the pixels 40, 100 and 101 become 40, 100 and 255.
KUVI_API kuvStatus kuviThreshold_GTVal_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t threshold, uint8_t value);
KUVI_API kuvStatus kuviThreshold_GTVal_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t threshold, uint8_t value);
KUVI_API kuvStatus kuviThreshold_GTVal_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
// Among the thresholds, only GTVal and LTVal come in a C4 form. A plain cap on four channels can
// be had by passing the same array as `threshold` and `value`: with (100, 100, 100, 200) for both,
// (150, 50, 150, 255) becomes (100, 50, 100, 200). To leave one 8-bit channel out, give it the
// threshold 255.
KUVI_API kuvStatus kuviThreshold_GTVal_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[4], const uint8_t value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[4], const uint8_t value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
// Both arrays hold three values, and the fourth element stays in place. With thresholds (100, 100,
// 100) and values (0, 0, 0), (150, 50, 150, 200) becomes (0, 50, 0, 200); the 200 is not tested.
KUVI_API kuvStatus kuviThreshold_GTVal_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint16_t threshold, uint16_t value);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint16_t threshold, uint16_t value);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[4], const uint16_t value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[4], const uint16_t value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int16_t threshold, int16_t value);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int16_t threshold, int16_t value);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], const int16_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
// A threshold of 32767 switches a channel off, since no 16-bit signed value is above it. The
// matching entry in `value` is then unused, but the array still needs all four places.
KUVI_API kuvStatus kuviThreshold_GTVal_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[4], const int16_t value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[4], const int16_t value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], const int16_t value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
// A NaN passes unchanged, so an image that may hold some needs another step to clear them, for
// instance kuviThreshold_LTVal, which replaces them. A NaN as the threshold turns the call into a
// plain copy.
KUVI_API kuvStatus kuviThreshold_GTVal_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float threshold, float value);
KUVI_API kuvStatus kuviThreshold_GTVal_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float threshold,
    float value);
KUVI_API kuvStatus kuviThreshold_GTVal_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], const float value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], const float value[3]);
// A NaN or positive infinity in one place of `threshold` leaves that channel as it is. With
// thresholds (1, 1, 1, NaN) and values (0, 0, 0, 0), (2, 0.5, 2, 7) becomes (0, 0.5, 0, 7).
KUVI_API kuvStatus kuviThreshold_GTVal_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[4], const float value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[4], const float value[4]);
KUVI_API kuvStatus kuviThreshold_GTVal_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], const float value[3]);
KUVI_API kuvStatus kuviThreshold_GTVal_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], const float value[3]);
// The level itself is kept: with threshold 16 and value 0, the pixels 15, 16 and 17 become 0, 16
// and 17. This clears faint pixels without shifting the brighter ones, unlike the LT form, which
// would lift 15 to 16.
KUVI_API kuvStatus kuviThreshold_LTVal_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t threshold, uint8_t value);
KUVI_API kuvStatus kuviThreshold_LTVal_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t threshold, uint8_t value);
KUVI_API kuvStatus kuviThreshold_LTVal_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
// A threshold of 0 leaves its channel unchanged, since no unsigned value lies below it. This is
// the reverse of the GTVal form, where 255 does so; thresholds copied from one form to the other
// without thought would replace nearly everything in that channel.
KUVI_API kuvStatus kuviThreshold_LTVal_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[4], const uint8_t value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[4], const uint8_t value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint16_t threshold, uint16_t value);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint16_t threshold, uint16_t value);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t threshold[4], const uint16_t value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[4], const uint16_t value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int16_t threshold, int16_t value);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int16_t threshold, int16_t value);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], const int16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[4], const int16_t value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[4], const int16_t value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int16_t threshold[3], const int16_t value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
// Each NaN becomes `value`, so with negative infinity as the threshold and value 0 the call does
// nothing except turn NaNs into 0. A NaN as the threshold replaces the whole image by `value`.
KUVI_API kuvStatus kuviThreshold_LTVal_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float threshold, float value);
KUVI_API kuvStatus kuviThreshold_LTVal_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float threshold,
    float value);
KUVI_API kuvStatus kuviThreshold_LTVal_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], const float value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], const float value[3]);
// The arrays decide for each channel what a NaN turns into. With thresholds (0, 0, 0, 0) and
// values (0, 0, 0, 1), (NaN, -2, 3, NaN) becomes (0, 0, 3, 1).
KUVI_API kuvStatus kuviThreshold_LTVal_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[4], const float value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[4], const float value[4]);
KUVI_API kuvStatus kuviThreshold_LTVal_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float threshold[3], const float value[3]);
KUVI_API kuvStatus kuviThreshold_LTVal_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float threshold[3], const float value[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, uint8_t low, uint8_t valueLow, uint8_t high, uint8_t valueHigh);
// Both levels are tested against the pixel's old value, which two separate calls do not do. With
// low 50, valueLow 255, high 200 and valueHigh 0, a pixel of 220 becomes 0. GTVal first and LTVal
// after it would make it 0 and then, because 0 is below 50, 255.
KUVI_API kuvStatus kuviThreshold_LTValGTVal_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t low, uint8_t valueLow, uint8_t high, uint8_t valueHigh);
// The arrays come in the order low, valueLow, high, valueHigh, each level followed by its
// replacement, and all have the same type, so a mix-up compiles. Equal levels are allowed, as only
// high below low is refused: with both at 100, 99 becomes valueLow, 100 stays and 101 becomes
// valueHigh.
KUVI_API kuvStatus kuviThreshold_LTValGTVal_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, const uint8_t low[3], const uint8_t valueLow[3], const uint8_t high[3],
    const uint8_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t low[3], const uint8_t valueLow[3], const uint8_t high[3], const uint8_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, const uint8_t low[3], const uint8_t valueLow[3], const uint8_t high[3],
    const uint8_t valueHigh[3]);
// Twelve constants govern the first three channels, and the fourth has none and stays as it is. A
// null pointer for any of the four arrays is reported only after size and step have been found
// good.
KUVI_API kuvStatus kuviThreshold_LTValGTVal_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint8_t low[3], const uint8_t valueLow[3], const uint8_t high[3], const uint8_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, uint16_t low, uint16_t valueLow, uint16_t high, uint16_t valueHigh);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint16_t low, uint16_t valueLow, uint16_t high, uint16_t valueHigh);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, const uint16_t low[3], const uint16_t valueLow[3], const uint16_t high[3],
    const uint16_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t low[3], const uint16_t valueLow[3], const uint16_t high[3], const uint16_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, const uint16_t low[3], const uint16_t valueLow[3], const uint16_t high[3],
    const uint16_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const uint16_t low[3], const uint16_t valueLow[3], const uint16_t high[3], const uint16_t valueHigh[3]);
// Both levels may be negative, and order means numeric order: low -100 with high -50 is accepted,
// low -50 with high -100 gives kuvStatusThresholdOrder. In the accepted case, -120, -75 and 0
// become valueLow, -75 and valueHigh.
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int16_t low, int16_t valueLow, int16_t high, int16_t valueHigh);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int16_t low, int16_t valueLow, int16_t high, int16_t valueHigh);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, const int16_t low[3], const int16_t valueLow[3], const int16_t high[3],
    const int16_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t low[3], const int16_t valueLow[3], const int16_t high[3], const int16_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, const int16_t low[3], const int16_t valueLow[3], const int16_t high[3],
    const int16_t valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int16_t low[3], const int16_t valueLow[3], const int16_t high[3], const int16_t valueHigh[3]);
// A NaN is not below anything, so as `high` it does not count as a wrong order; it merely switches
// the upper replacement off. As `low` it sends every value to valueLow, including those above
// `high`. Pixels that are NaN go to valueLow as well, so valueLow is what marks them afterwards.
KUVI_API kuvStatus kuviThreshold_LTValGTVal_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, float low, float valueLow, float high, float valueHigh);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float low,
    float valueLow, float high, float valueHigh);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float low[3], const float valueLow[3], const float high[3], const float valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float low[3], const float valueLow[3], const float high[3], const float valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const float low[3], const float valueLow[3], const float high[3], const float valueHigh[3]);
KUVI_API kuvStatus kuviThreshold_LTValGTVal_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const float low[3], const float valueLow[3], const float high[3], const float valueHigh[3]);

// The smaller (Min) or the larger (Max) of two images, element by element. R writes to pDst, IR over the second
// image. AC4 leaves the fourth channel alone. Where a float is a NaN, or both are zeros, the second image's value
// remains.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (below 1).
KUVI_API kuvStatus kuviMinEvery_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// The result replaces the image given second, and the first is only read. With 30 in pSrc and 80
// in pSrcDst, pSrcDst becomes 30. Calling this repeatedly with new sources and the same pSrcDst
// gathers the minimum over a whole series; start it with a copy of the first image or with all
// values at 255.
KUVI_API kuvStatus kuviMinEvery_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Channels are compared separately, so the result can be a colour found in neither image: (1, 200,
// 30) and (100, 2, 30) give (1, 2, 30). To pick the darker of two whole pixels, this is not the
// function.
KUVI_API kuvStatus kuviMinEvery_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth element stays that of pSrcDst, even where pSrc has a smaller one: (10, 10, 10, 0)
// over (20, 5, 20, 255) gives (10, 5, 10, 255).
KUVI_API kuvStatus kuviMinEvery_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize);
// For signed 16-bit images there are only the forms that write over the second image. If both
// inputs must survive, copy one to the destination first and pass the copy as pSrcDst. Smaller
// means further down the number line, not closer to zero: of -300 and 5, -300 remains.
KUVI_API kuvStatus kuviMinEvery_16s_C1IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16s_C3IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16s_C4IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_16s_AC4IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// With NaNs the order of the two images matters: 5 in the first and a NaN in the second give a
// NaN, while a NaN in the first and 5 in the second give 5. Exchanging the arguments, harmless for
// integers, can therefore change a float result. It also decides the sign of a zero when the two
// differ in it.
KUVI_API kuvStatus kuviMinEvery_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// A NaN already in pSrcDst stays there through all further calls, while one in pSrc is passed
// over. When gathering a minimum over several images, start with positive infinity rather than
// NaN, or no later value would ever be taken.
KUVI_API kuvStatus kuviMinEvery_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMinEvery_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The NaN rule works channel by channel in the first three: (NaN, 1, 5, 0) over (2, NaN, 9, 7)
// gives (2, NaN, 5, 7). The last element comes from pSrcDst in any case.
KUVI_API kuvStatus kuviMinEvery_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The parameters are the same as those of kuviMinEvery, so the two can be exchanged without a word
// from the compiler. For 30 and 80 this one gives 80. There are no constants to check, so a null
// pointer is found before size and step are looked at.
KUVI_API kuvStatus kuviMaxEvery_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The largest value of each channel can come from a different image: (1, 200, 30) over (100, 2,
// 30) gives (100, 200, 30), which tends to be brighter than either pixel.
KUVI_API kuvStatus kuviMaxEvery_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize);
// To gather a maximum over signed images, start pSrcDst at -32768 and not at 0; with 0, pixels
// that are negative in all images would end up as 0.
KUVI_API kuvStatus kuviMaxEvery_16s_C1IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16s_C3IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16s_C4IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_16s_AC4IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// A NaN counts as neither large nor small; which value remains depends only on the place. Max of a
// NaN in the first image and 5 in the second is 5, the other way round it is a NaN. So taking Min
// and Max of the same pair in the same order puts the same value in both results at such a pixel.
KUVI_API kuvStatus kuviMaxEvery_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMaxEvery_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Only the first three elements are taken from whichever pixel has the larger one. An opacity in
// the fourth has to be combined separately, or by the C4 form if the larger opacity is wanted.
KUVI_API kuvStatus kuviMaxEvery_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);

// Grey images to images of one bit a pixel, and back. Bits go from a byte's lowest to its highest; the first pixel
// of every row stands at the bit offset, modulo 8, in the row's first byte.
// GrayToBin: a bit is 1 where the pixel is above the threshold; for a NaN it is 0. Bits outside the region keep
// their values.
// BinToGray: pixels become zeroValue or oneValue.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (below 1), kuvStatusBadSize for
// a negative offset.
KUVI_API kuvStatus kuviGrayToBin_8u1u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    int32_t dstBitOffset, kuviSize roiSize, uint8_t threshold);
// Pixel x is read from bit (offset % 8 + x) counted from the row's start. With offset 3, pixel 6
// is bit 9, that is bit 1 of the second byte. An offset of 10 means bit 2 of the first byte, not
// of the second, so to start ten pixels in, advance pSrc by one byte and pass 2.
KUVI_API kuvStatus kuviBinToGray_1u8u_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t srcBitOffset, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, uint8_t zeroValue, uint8_t oneValue);
// Bits beside the region survive in bytes that the region covers only in part. With offset 3 and
// width 10 the row takes bits 3 to 12, so the low three bits of the first byte and the top three
// of the second stay. Since a byte is the smallest unit of memory, two threads must not write
// neighbouring regions that share one.
KUVI_API kuvStatus kuviGrayToBin_16u1u_C1R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    int32_t dstBitOffset, kuviSize roiSize, uint16_t threshold);
// The two values may stand in any order: zeroValue 65535 and oneValue 0 give the inverted picture.
// A row byte of 0x05 at offset 0 has bits 0 and 2 set, so its first four pixels become oneValue,
// zeroValue, oneValue, zeroValue.
KUVI_API kuvStatus kuviBinToGray_1u16u_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t srcBitOffset, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, uint16_t zeroValue, uint16_t oneValue);
// A pixel equal to the threshold gives 0: with threshold -1, the pixels -2, -1 and 0 give the bits
// 0, 0 and 1. A threshold of 32767 clears every bit of the region.
KUVI_API kuvStatus kuviGrayToBin_16s1u_C1R(const int16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    int32_t dstBitOffset, kuviSize roiSize, int16_t threshold);
// GrayToBin returns the same bits from this result if its threshold is at least zeroValue and
// below oneValue. With -100 and 100 a threshold of 0 does so; a threshold of 100 would clear them
// all, because 100 is not above 100.
KUVI_API kuvStatus kuviBinToGray_1u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t srcBitOffset, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int16_t zeroValue, int16_t oneValue);
// A NaN as the threshold clears the whole region, as nothing is above it. Since NaN pixels and low
// pixels both end as 0, the bit image no longer tells them apart. A negative offset is the last of
// the errors, so it is reported only when pointers, size and step are in order.
KUVI_API kuvStatus kuviGrayToBin_32f1u_C1R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    int32_t dstBitOffset, kuviSize roiSize, float threshold);
// Either value may be anything a float can hold. A zeroValue of 0 and a oneValue of 1 make a mask
// that can be multiplied into another float image, keeping the finite pixels under set bits and
// turning the rest to zero.
KUVI_API kuvStatus kuviBinToGray_1u32f_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t srcBitOffset, float* pDst,
    int32_t dstStep, kuviSize roiSize, float zeroValue, float oneValue);

#ifdef __cplusplus
}
#endif

#endif
