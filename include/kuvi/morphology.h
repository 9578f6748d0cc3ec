// Minimum and maximum filters, dilation and erosion: each pixel becomes the least or the greatest value of a window
// around it. Source and destination must not overlap.
// Floats are compared one after the other, and the later one is taken unless the earlier one beats it. So a NaN wipes
// what came before it (the maximum of the row 1, NaN, 0.5 is 0.5), and of +0 and -0 the later one is kept.
// That order is not simply row order: with such values, a result also depends on the pixel's place in the region.
#ifndef KUVI_MORPHOLOGY_H
#define KUVI_MORPHOLOGY_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bytes of the work buffer of the minimum and maximum filters; both need the same. dataType is kuvDataType8u, 16u,
// 16s or 32f; numChannels is 1, 3 or 4 (also for AC4).
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (a side below 1), kuvStatusBadChannelCount,
// kuvStatusBadDataType, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterMinBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterMaxBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t numChannels, int32_t* pBufferSize);

// The minimum or maximum of each channel under a mask of any size, centred on the pixel; an even side reaches one pixel
// further to the right or down. AC4 forms leave the destination's alpha as it is. borderType is kuvBorderReplicate,
// kuvBorderMirror or kuvBorderConstant with any of the kuvBorderInMem flags, or kuvBorderInMem alone. Steps may be zero
// or negative.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadBorder, kuvStatusNullPointer (no
// values for a constant border).
KUVI_API kuvStatus kuviFilterMinBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, uint16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMinBorder_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, uint16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float pBorderValue[4], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterMaxBorder_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType, const float pBorderValue[3], uint8_t* pBuffer);

// The maximum (dilation) or minimum (erosion) of each 3x3 window. The caller's pixels are read one row and one column
// around the region. Steps are rounded down to whole elements.
// Errors: kuvStatusNullPointer, kuvStatusBadStep (below 1), kuvStatusBadSize, kuvStatusStepTooSmall (a step shorter
// than a row; the source's row has two pixels more).
KUVI_API kuvStatus kuviDilate3x3_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviErode3x3_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
