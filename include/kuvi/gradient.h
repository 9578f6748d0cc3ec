// Gradients: derivatives, magnitude and angle in one call.
#ifndef KUVI_GRADIENT_H
#define KUVI_GRADIENT_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bytes of the work buffer for a region of this very size: a smaller region may need more. maskSize is 33 (3 x 3)
// or 55 (5 x 5); dataType is the source's, kuvDataType8u, 16u, 16s or 32f; numChannels is 1 or 3.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadDataType, kuvStatusBadChannelCount,
// kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviGradientVectorGetBufferSize(kuviSize roiSize, kuviMaskSize maskSize, kuviDataType dataType,
    int32_t numChannels, int32_t* pBufferSize);

// The gradient of every pixel: its derivatives Gx and Gy, its magnitude (kuvNormL1: |Gx| + |Gy|; kuvNormL2: the root of
// Gx^2 + Gy^2, rounded to the nearest) and its angle atan2(Gy, Gx), from -pi to pi. An output that is not wanted is a
// null pointer. No output may overlap the source; Gy is stored after Gx.
//
//   operator   maskSize   along the edge   across it     Gx                 Gy
//   Prewitt    33         1 1 1            1 0 -1        left minus right   below minus above
//   Scharr     33         3 10 3           1 0 -1        RIGHT minus left   below minus above
//   Sobel      33         1 2 1            1 0 -1        left minus right   below minus above
//   Sobel      55         1 4 6 4 1        1 2 0 -2 -1   left minus right   below minus above
//
// Derivatives of integers are exact. C3C1R takes, pixel by pixel, the channel with the largest Gx^2 + Gy^2 (the first
// of equal ones), whatever normType says.
// borderType is kuvBorderReplicate, kuvBorderMirror or kuvBorderConstant with any sides in memory, or kuvBorderInMem.
// Errors: kuvStatusBadBorder; kuvStatusNullPointer (pSrc); kuvStatusBadStep and kuvStatusStepNotAligned (srcStep);
// kuvStatusNullPointer (pBuffer); the same two for the step of each wanted output in turn, with kuvStatusBadArgument
// (normType) after those of the magnitude; kuvStatusBadSize; kuvStatusNullPointer (pBorderValue, whatever the border);
// kuvStatusBadMaskSize.
KUVI_API kuvStatus kuviGradientVectorPrewitt_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pGx,
    int32_t gxStep, int16_t* pGy, int32_t gyStep, int16_t* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_32f_C1R(const float* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_8u16s_C3C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pGx,
    int32_t gxStep, int16_t* pGy, int32_t gyStep, int16_t* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_16u32f_C3C1R(const uint16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_16s32f_C3C1R(const int16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorPrewitt_32f_C3C1R(const float* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, const float pBorderValue[3],
    uint8_t* pBuffer);

KUVI_API kuvStatus kuviGradientVectorScharr_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pGx,
    int32_t gxStep, int16_t* pGy, int32_t gyStep, int16_t* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_32f_C1R(const float* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_8u16s_C3C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pGx,
    int32_t gxStep, int16_t* pGy, int32_t gyStep, int16_t* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_16u32f_C3C1R(const uint16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_16s32f_C3C1R(const int16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorScharr_32f_C3C1R(const float* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, const float pBorderValue[3],
    uint8_t* pBuffer);

KUVI_API kuvStatus kuviGradientVectorSobel_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pGx, int32_t gxStep,
    int16_t* pGy, int32_t gyStep, int16_t* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_32f_C1R(const float* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, float borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_8u16s_C3C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pGx,
    int32_t gxStep, int16_t* pGy, int32_t gyStep, int16_t* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_16u32f_C3C1R(const uint16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_16s32f_C3C1R(const int16_t* pSrc, int32_t srcStep, float* pGx,
    int32_t gxStep, float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType,
    const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviGradientVectorSobel_32f_C3C1R(const float* pSrc, int32_t srcStep, float* pGx, int32_t gxStep,
    float* pGy, int32_t gyStep, float* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,
    kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, const float pBorderValue[3],
    uint8_t* pBuffer);

// The bytes of kuviFilterSobel's work buffer. The types are 8u and 16s, or 16u, 16s or 32f and 32f; numChannels is 1.
// Errors: kuvStatusBadMaskSize, kuvStatusBadArgument (normType), kuvStatusBadDataType, kuvStatusBadChannelCount,
// kuvStatusNullPointer, kuvStatusBadSize, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterSobelGetBufferSize(kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType,
    kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize);

// The magnitude of kuviGradientVectorSobel alone. kuvBorderMirror is refused.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusStepNotAligned, kuvStatusBadMaskSize, kuvStatusBadArgument
// (normType), kuvStatusBadBorder, kuvStatusBadStep.
KUVI_API kuvStatus kuviFilterSobel_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobel_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, uint16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobel_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, int16_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterSobel_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
