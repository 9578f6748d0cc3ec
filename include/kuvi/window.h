// Windows: an image of one channel fades towards its edges, so that they leave no trace in its spectrum.
#ifndef KUVI_WINDOW_H
#define KUVI_WINDOW_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bytes of the work buffer. dataType is kuvDataType8u, 16u or 32f.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (a side below 3), kuvStatusBadDataType, kuvStatusBadSize (more bytes
// than 32 bits can tell).
KUVI_API kuvStatus kuviWinBartlettSepGetBufferSize(kuviDataType dataType, kuviSize roiSize, int32_t* pBufSize);
KUVI_API kuvStatus kuviWinHammingSepGetBufferSize(kuviDataType dataType, kuviSize roiSize, int32_t* pBufSize);
KUVI_API kuvStatus kuviWinBartlettGetBufferSize(kuviDataType dataType, kuviSize roiSize, int32_t* pBufSize);
KUVI_API kuvStatus kuviWinHammingGetBufferSize(kuviDataType dataType, kuviSize roiSize, int32_t* pBufSize);

// Separable windows: each pixel times the curve down the columns, and times the curve along the rows. Of n weights,
// weight k is 1 - |2k / (n - 1) - 1| (Bartlett) or 0.54 - 0.46 cos(2πk / (n - 1)) (Hamming). Integers are rounded to
// the nearest.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (a side below 3), kuvStatusBadStep.
KUVI_API kuvStatus kuviWinBartlettSep_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlettSep_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlettSep_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlettSep_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlettSep_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlettSep_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHammingSep_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHammingSep_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHammingSep_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHammingSep_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHammingSep_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHammingSep_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);

// Round windows. In the upper left quarter, which the others mirror, r^2 is (1 - 2x / width)^2 + (1 - 2y / height)^2,
// but at most 1; the weight is 1 - r (Bartlett) or 0.54 + 0.46 cos(πr) (Hamming). The middle row of an odd height and
// the middle column of an odd width follow the curves above instead.
// Errors: as above.
KUVI_API kuvStatus kuviWinBartlett_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlett_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlett_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlett_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlett_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinBartlett_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHamming_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHamming_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHamming_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHamming_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHamming_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWinHamming_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
