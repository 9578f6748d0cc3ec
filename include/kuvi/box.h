// Means and sums of the pixels under a rectangular mask. The time for a pixel does not grow with the mask.
//
// Integers are summed exactly. Floats and doubles are summed in running sums, which carry their rounding along, and
// a NaN or an infinity may spoil the results to its right and below it. With a border these sums start afresh in the
// interior and along each edge, unless all sides are in memory or the region is no wider or no higher than the mask.
// Source and destination must not overlap, except that kuviFilterBoxBorder works in place.
#ifndef KUVI_BOX_H
#define KUVI_BOX_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bytes of the work buffer for one region and mask; both functions give the same answer. dataType is the source's:
// kuvDataType8u, 16u, 16s or 32f. numChannels is 1, 3 or 4, and 4 for AC4. The buffer needs no alignment.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadDataType,
// kuvStatusBadChannelCount, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterBoxBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviSumWindowGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t numChannels, int32_t* pBufferSize);

// The mean under the mask, which reaches (side - 1) / 2 pixels to the left and up, and side / 2 to the right and down.
// borderType is kuvBorderReplicate, kuvBorderMirror or kuvBorderConstant, with a flag for each side whose outside
// pixels are in memory, or kuvBorderInMem alone. pBorderValue is needed for kuvBorderConstant only: a value for each
// channel, three for AC4. pBuffer has the size that the query gives for this region and mask.
// A mean of integers is the sum times the reciprocal of the mask's area, in floats, with halves rounded away from zero;
// in 16s C4 and AC4 upwards. As the reciprocal is rounded, a mean of exactly one half may go the other way.
// pSrc may be pDst, and dstStep is then the step of both. The results are the same, except for 16s and for 16u C3 and
// AC4: there they are cut towards zero, so that a constant 1000 can become 999, in the interior of a region at least
// twice as wide and as high as the mask, and everywhere if all sides are in memory. A separate destination is rounded
// everywhere.
// Errors: kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusBadStep (below 1), kuvStatusBadSize,
// kuvStatusBadMaskSize, kuvStatusNullPointer (the constant). 8u C1, 8u AC4, 16u AC4 and 32f C1 look at the border type
// after the mask.
KUVI_API kuvStatus kuviFilterBoxBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBoxBorder_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);

// The mean under a mask whose top left pixel lies anchor.x to the left of and anchor.y above the result's own; the
// anchor may be anywhere. All pixels under the mask are read from memory, and must not overlap the destination.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (the region or the mask), kuvStatusBadStep (a step shorter than the
// pixels that are read or written in a row).
KUVI_API kuvStatus kuviFilterBox_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor);

// The sum under the mask, with the arguments and errors of kuviFilterBoxBorder; but not in place. A sum of 16-bit
// pixels is rounded to a float once, and one of 8u is limited to 2^31 - 1. The last bits of 32f C1 sums over 10 columns
// or more depend on the addresses of the source's rows.
KUVI_API kuvStatus kuviSumWindow_8u32s_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_8u32s_C3R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_8u32s_C4R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_8u32s_AC4R(const uint8_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16u32f_C3R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16u32f_C4R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16u32f_AC4R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16s32f_C3R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16s32f_C4R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_16s32f_AC4R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviSumWindow_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);

// The sum of maskSize pixels of a row, the first of them `anchor` pixels to the left of the result's own. All are read
// from memory. Steps may be any number.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (16u only; the others have nothing to do in an empty region),
// kuvStatusBadMaskSize, kuvStatusBadAnchor (outside the mask).
KUVI_API kuvStatus kuviSumWindowRow_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_8u32f_C3R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_8u32f_C4R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_16u32f_C3R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_16u32f_C4R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_16s32f_C3R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowRow_16s32f_C4R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);

// The sum of maskSize pixels of a column, the first of them `anchor` rows above the result's own. All are read from
// memory. Steps may be any number.
// Errors: kuvStatusBadSize (16u C3 and 16s C3 only; the others have nothing to do in an empty region),
// kuvStatusNullPointer, kuvStatusBadMaskSize, kuvStatusBadAnchor (outside the mask).
KUVI_API kuvStatus kuviSumWindowColumn_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_8u32f_C3R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_8u32f_C4R(const uint8_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_16u32f_C3R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_16u32f_C4R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_16s32f_C3R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);
KUVI_API kuvStatus kuviSumWindowColumn_16s32f_C4R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t maskSize, int32_t anchor);

#ifdef __cplusplus
}
#endif

#endif
