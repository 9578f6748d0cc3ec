// Median filters: each pixel becomes the middle one of the values in a window around it. AC4 forms leave the
// destination's alpha as it is. Source and destination must not overlap, unless a function says so. The median of three
// images is in extrema.h.
// Float windows with a NaN give one of their values, not always the same one from function to function; likewise a
// median of zero has either sign where the window holds both.
#ifndef KUVI_MEDIAN_H
#define KUVI_MEDIAN_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bytes of the work buffer of kuviFilterMedianBorder. dataType is kuvDataType8u, 16u, 16s or, with one channel,
// 32f; numChannels is 1, 3 or 4 (also for AC4). The answer may be 0, yet the filter wants a pointer that is not null.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (a side that is even or below 1),
// kuvStatusBadChannelCount, kuvStatusBadDataType, and kuvStatusSizeTooLarge, which writes a size of 0.
KUVI_API kuvStatus kuviFilterMedianBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t numChannels, int32_t* pBufferSize);

// The median of each channel under a mask of odd sides, centred on the pixel. borderType is kuvBorderReplicate or
// kuvBorderConstant with any of the kuvBorderInMem flags, or kuvBorderInMem alone. Steps may be zero or negative.
// The forms of one channel also work in place. In 8u, masks from 9 x 9 on all take about the same time (colours: up to
// 50 pixels wide); in the other types it grows with the mask's area.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusStepNotAligned (one channel only: a step that is no multiple
// of the element's size), kuvStatusBadMaskSize, kuvStatusBadBorder, kuvStatusNullPointer (no values for a constant
// border).
KUVI_API kuvStatus kuviFilterMedianBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, uint16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[3],
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[4],
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[3],
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedianBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[3], uint8_t* pBuffer);

// --- Filters without a border type: they read the caller's pixels around the region, as far as the windows reach.

// The bytes of the work buffer of kuviFilterMedian. They depend on the mask alone; nChannels is 1, 3 or 4.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (a side that is even or below 1),
// kuvStatusBadChannelCount, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterMedianGetBufferSize_32f(kuviSize roiSize, kuviSize maskSize, int32_t nChannels,
    int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterMedianGetBufferSize_64f(kuviSize roiSize, kuviSize maskSize, int32_t nChannels,
    int32_t* pBufferSize);

// The median of each channel under a mask of odd sides, whose place `anchor` lies on the pixel. Steps are rounded down
// to whole elements. Small masks are 3x1, 5x1, 1x3, 1x5, 3x3 and 5x5; under all others, 64f values are ordered by sign
// and bits: -NaN, -infinity, ..., -0, +0, ..., +infinity, +NaN.
// Errors: kuvStatusNullPointer (64f: also the buffer), kuvStatusBadSize, kuvStatusBadStep (below 1),
// kuvStatusBadMaskSize, kuvStatusBadAnchor; then for 32f kuvStatusBadStep (a source step too short for a row's windows)
// and kuvStatusNullPointer (no buffer, which only 1x1 and the small masks do without).
KUVI_API kuvStatus kuviFilterMedian_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviPoint anchor, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedian_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviPoint anchor, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMedian_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviPoint anchor, uint8_t* pBuffer);

// The median of each channel over a cross: the pixel and its neighbours above, below, left and right, one each way for
// kuvMaskSize3x3 and two for kuvMaskSize5x5.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (below 1), kuvStatusBadMaskSize.
KUVI_API kuvStatus kuviFilterMedianCross_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianCross_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);

// The median of a 3x3 window whose centre counts `weight` times; from 9 on that is the centre itself. An even weight
// counts as one less, and the answer is the warning kuvStatusEvenWeight.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (below 1), kuvStatusBadWeight (below 1).
KUVI_API kuvStatus kuviFilterMedianWeightedCenter3x3_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t weight);

// The pixel of a 3x3 or 5x5 window whose distances to all the others have the least sum, so no new colour arises. A
// distance is the sum of the absolute differences of the three colours. Of equal sums the first in row order wins; a
// window with a NaN or an infinity gives its top left pixel.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (below 1), kuvStatusBadMaskSize.
KUVI_API kuvStatus kuviFilterMedianColor_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianColor_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianColor_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianColor_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianColor_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);
KUVI_API kuvStatus kuviFilterMedianColor_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask);

#ifdef __cplusplus
}
#endif

#endif
