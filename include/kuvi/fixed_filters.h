// Filters with built-in masks: Laplace, high-pass and sharpening filters, and derivatives.
//
// A result is the mask laid over the source as it is written, its middle on the result's pixel. Pixels outside the
// region come from `borderType`; the border value is that of kuvBorderConstant. Integer sums are exact and saturated
// once, at the end. Floats under a coefficient of 0 take no part. Steps may be 0 or negative.
// Each filter needs a work buffer, at any address, of the size that its GetBufferSize function gives for the region,
// mask, types and channels. A size that 32 bits can't hold is kuvStatusSizeTooLarge, after all other errors.
#ifndef KUVI_FIXED_FILTERS_H
#define KUVI_FIXED_FILTERS_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- A pixel against its neighbours, channel by channel. The border is kuvBorderReplicate or kuvBorderConstant with
// any sides in memory, or kuvBorderInMem. pBorderValue has a value for each channel, three for AC4. The images must not
// overlap.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadBorder, kuvStatusNullPointer (no
// border value, where a side needs it).
// The queries take kuvDataType8u, 16s or 32f, the same for both images, and 1, 3 or 4 channels; AC4 counts 4.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadDataType, kuvStatusBadChannelCount.

// Laplace:   3 x 3   -1 -1 -1     5 x 5   -1 -3 -4 -3 -1
//                    -1  8 -1             -3  0  6  0 -3
//                    -1 -1 -1             -4  6 20  6 -4
//                                         -3  0  6  0 -3
//                                         -1 -3 -4 -3 -1
KUVI_API kuvStatus kuviFilterLaplaceBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
    kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterLaplaceBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterLaplaceBorder_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);

// High-pass: -1 everywhere around a centre of 8 (3 x 3, as Laplace) or 24 (5 x 5). The query looks at the mask first;
// for 5 x 5 it accepts sides of 0, any positive number of channels and any types.
KUVI_API kuvStatus kuviFilterHipassBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
    kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterHipassBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterHipassBorder_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);

// Sharpening, 3 x 3 only: (16 x the centre - its eight neighbours) / 8, ties to even. The query looks at the mask
// first.
KUVI_API kuvStatus kuviFilterSharpenBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
    kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterSharpenBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const uint8_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const int16_t* pBorderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSharpenBorder_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, const float* pBorderValue, uint8_t* pBuffer);

// --- Derivatives of one channel. Vert filters answer to vertical edges, Horiz filters to horizontal ones; mind the
// signs. The border may also be kuvBorderMirror. The 16s and 32f forms work in place.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusStepNotAligned, kuvStatusBadMaskSize, kuvStatusBadBorder.
// The queries take the types of one of the forms and 1 channel; a buffer serves smaller regions, too.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadDataType, kuvStatusBadChannelCount;
// but the query of a filter without a 5 x 5 mask refuses the mask first, that of one without a 16s form that type.

// Sobel, 3 x 3 or 5 x 5. Left minus right, by 1 0 -1 or 1 2 0 -2 -1, smoothed downwards by 1 2 1 or 1 4 6 4 1.
KUVI_API kuvStatus kuviFilterSobelVertBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
    kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterSobelVertBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelVertBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelVertBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);

// The same with the other sign: right minus left.
KUVI_API kuvStatus kuviFilterSobelNegVertBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterSobelNegVertBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelNegVertBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);

// Bottom minus top, smoothed across.
KUVI_API kuvStatus kuviFilterSobelHorizBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterSobelHorizBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelHorizBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelHorizBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);

// Second derivatives by 1 -2 1 or 1 0 -2 0 1, smoothed in the same way: Vert across, Horiz downwards.
KUVI_API kuvStatus kuviFilterSobelVertSecondBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterSobelVertSecondBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelVertSecondBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelHorizSecondBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterSobelHorizSecondBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobelHorizSecondBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);

// Scharr, 3 x 3, smoothed by 3 10 3. Vert is right minus left, Horiz bottom minus top.
KUVI_API kuvStatus kuviFilterScharrVertMaskBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterScharrVertMaskBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterScharrVertMaskBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterScharrVertMaskBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterScharrHorizMaskBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterScharrHorizMaskBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterScharrHorizMaskBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterScharrHorizMaskBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);

// Prewitt, 3 x 3, smoothed by 1 1 1. Vert is left minus right, Horiz bottom minus top.
KUVI_API kuvStatus kuviFilterPrewittVertBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterPrewittVertBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterPrewittVertBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterPrewittVertBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterPrewittHorizBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterPrewittHorizBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterPrewittHorizBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterPrewittHorizBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);

// Roberts, with the mask code of 3 x 3: a pixel minus its upper left (Down) or its upper right neighbour (Up).
KUVI_API kuvStatus kuviFilterRobertsDownBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterRobertsDownBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterRobertsDownBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterRobertsDownBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterRobertsUpBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
    kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterRobertsUpBorder_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterRobertsUpBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterRobertsUpBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize mask, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
