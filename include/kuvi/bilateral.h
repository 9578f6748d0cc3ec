// Bilateral filters, which smooth an image and keep its edges. Each pixel becomes a weighted mean of its neighbours,
// whose weights fall with their distance s from it in the image and with their distance d from it in value:
//
//   weight = e^(-s^2 / (2 * spatialSigmaSq)) * e^(-d^2 / (2 * rangeSigmaSq))
//
// Both parameters are variances, the squares of the deviations. Where one of them is 0, or so small that 1 / (2 * it)
// overflows, a run copies the source; negative ones go through the formula. The channels of a pixel share one weight.
// Sums have single precision, those of 64f double. A neighbour that is infinite or NaN makes the result NaN, even where
// its weight is 0.
//
// Ask for the sizes, allocate the specification and the work buffer, call Init, then run as often as you like. Threads
// may share a specification, but no buffer. filterKind is kuvFilterBilateralGauss. borderType is kuvBorderReplicate,
// kuvBorderMirror or kuvBorderConstant with any of the kuvBorderInMem flags, or kuvBorderInMem alone; pBorderValue has
// a value for each channel. Source and destination must not overlap.
#ifndef KUVI_BILATERAL_H
#define KUVI_BILATERAL_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

enum { kuvFilterBilateralGauss = 100 };

// --- Over a square whose odd side is kernelSize. dataType is kuvDataType8u, 32f or 64f; channels is 1, or 3 for C3
// and P3 alike. With kuvNormL1, d is the sum of the channels' absolute differences; with kuvNormL2, which needs three
// channels, d^2 is the sum of their squares.

// A copy of it works at an address that is the same modulo 64.
typedef struct FilterBilateralSpec FilterBilateralSpec;

// The bytes of the specification and of the work buffer; in both forms at most 2^31 - 1.
// Errors: kuvStatusBadMode (filterKind), kuvStatusBadMaskSize, kuvStatusBadSize, kuvStatusBadDataType,
// kuvStatusBadChannelCount, kuvStatusBadMode (distanceNorm), kuvStatusNullPointer (first of all in the 32-bit form),
// kuvStatusSizeTooLarge. With that one the _L form, which answers for the buffer first, writes 0 to the size that
// failed.
KUVI_API kuvStatus kuviFilterBilateralGetBufferSize(int32_t filterKind, kuviSize roiSize, int32_t kernelSize,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, int32_t* pSpecSize, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterBilateralGetBufferSize_L(int32_t filterKind, kuviSizeL roiSize, int64_t kernelSize,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, int64_t* pSpecSize, int64_t* pBufferSize);

// Fills the specification, which serves regions of any size and the runs of both forms.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadMode (filterKind),
// kuvStatusBadDataType, kuvStatusBadChannelCount, kuvStatusBadMode (distanceNorm), kuvStatusSizeTooLarge (a
// specification whose size the query refuses).
KUVI_API kuvStatus kuviFilterBilateralInit(int32_t filterKind, kuviSize roiSize, int32_t kernelSize,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, double rangeSigmaSq, double spatialSigmaSq,
    FilterBilateralSpec* pSpec);
KUVI_API kuvStatus kuviFilterBilateralInit_L(int32_t filterKind, kuviSizeL roiSize, int64_t kernelSize,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, double rangeSigmaSq, double spatialSigmaSq,
    FilterBilateralSpec* pSpec);

// Filters a region. A neighbour with d^2 / (2 * rangeSigmaSq) above 35 has no weight; one with a NaN spoils all
// channels. 8u results are rounded to the nearest, ties to even. Each plane has its own steps.
// Errors: kuvStatusNullPointer (also no value for the constant kind, even with all sides in memory), kuvStatusBadSize,
// kuvStatusBadStep (srcStep below 1, dstStep below the bytes of a row), kuvStatusBadBorder, kuvStatusSpecMismatch.
KUVI_API kuvStatus kuviFilterBilateral_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint8_t pBorderValue[1], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint8_t pBorderValue[3], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_8u_P3R(const uint8_t* const pSrc[3], const int32_t srcStep[3],
    uint8_t* const pDst[3], const int32_t dstStep[3], kuviSize roiSize, kuviBorderType borderType,
    const uint8_t pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float pBorderValue[1], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float pBorderValue[3], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_32f_P3R(const float* const pSrc[3], const int32_t srcStep[3],
    float* const pDst[3], const int32_t dstStep[3], kuviSize roiSize, kuviBorderType borderType,
    const float pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const double pBorderValue[1], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_64f_C3R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const double pBorderValue[3], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_64f_P3R(const double* const pSrc[3], const int32_t srcStep[3],
    double* const pDst[3], const int32_t dstStep[3], kuviSize roiSize, kuviBorderType borderType,
    const double pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviSizeL roiSize, kuviBorderType borderType, const uint8_t pBorderValue[1], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviSizeL roiSize, kuviBorderType borderType, const uint8_t pBorderValue[3], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_8u_P3R_L(const uint8_t* const pSrc[3], const int64_t srcStep[3],
    uint8_t* const pDst[3], const int64_t dstStep[3], kuviSizeL roiSize, kuviBorderType borderType,
    const uint8_t pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviSizeL roiSize, kuviBorderType borderType, const float pBorderValue[1], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviSizeL roiSize, kuviBorderType borderType, const float pBorderValue[3], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_32f_P3R_L(const float* const pSrc[3], const int64_t srcStep[3],
    float* const pDst[3], const int64_t dstStep[3], kuviSizeL roiSize, kuviBorderType borderType,
    const float pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_64f_C1R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviSizeL roiSize, kuviBorderType borderType, const double pBorderValue[1], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_64f_C3R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviSizeL roiSize, kuviBorderType borderType, const double pBorderValue[3], const FilterBilateralSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateral_64f_P3R_L(const double* const pSrc[3], const int64_t srcStep[3],
    double* const pDst[3], const int64_t dstStep[3], kuviSizeL roiSize, kuviBorderType borderType,
    const double pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer);

// --- Over a disc: the pixels with s <= radius. dataType is kuvDataType8u or 32f, channels 1 or 3; distanceNorm is
// kuvNormL1, so d is the sum of the channels' absolute differences. The specification may be copied to any address. One
// from the 32-bit Init serves the 32-bit runs alone, one from the _L Init the _L runs.

// The bytes of the specification and of the work buffer; in both forms at most 2^31 - 1.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (radius below 1), kuvStatusBadMode (filterKind,
// distanceNorm), kuvStatusBadDataType, kuvStatusBadChannelCount, kuvStatusSizeTooLarge. That one writes 0 to both sizes
// for a radius above 13072, and otherwise the specification's size and a buffer size of 0.
KUVI_API kuvStatus kuviFilterBilateralBorderGetBufferSize(int32_t filterKind, kuviSize roiSize, int32_t radius,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, int32_t* pSpecSize, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFilterBilateralBorderGetBufferSize_L(int32_t filterKind, kuviSizeL roiSize, int32_t radius,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, int64_t* pSpecSize, int64_t* pBufferSize);

// Fills the specification. Errors: as for the query; kuvStatusSizeTooLarge only for the radius.
KUVI_API kuvStatus kuviFilterBilateralBorderInit(int32_t filterKind, kuviSize roiSize, int32_t radius,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, float rangeSigmaSq, float spatialSigmaSq,
    uint8_t* pSpec);
KUVI_API kuvStatus kuviFilterBilateralBorderInit_L(int32_t filterKind, kuviSizeL roiSize, int32_t radius,
    kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, float rangeSigmaSq, float spatialSigmaSq,
    uint8_t* pSpec);

// Filters a region. Each of a weight's two factors is 0 where its exponent is not above -25; for 8u the second is 0
// from where it falls below 1e-10. 8u results are rounded to the nearest, halves up. Steps may be zero or negative. A
// null pBorderValue stands for zeros.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadBorder, kuvStatusSpecMismatch.
KUVI_API kuvStatus kuviFilterBilateralBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviBorderType borderType, const uint8_t pBorderValue[1], const uint8_t* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateralBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, kuviBorderType borderType, const uint8_t pBorderValue[3], const uint8_t* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateralBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float pBorderValue[1], const uint8_t* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateralBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float pBorderValue[3], const uint8_t* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateralBorder_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, kuviBorderType borderType, const uint8_t pBorderValue[1], const uint8_t* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBilateralBorder_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, kuviBorderType borderType, const uint8_t pBorderValue[3], const uint8_t* pSpec,
    uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
