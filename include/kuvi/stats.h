// Statistics of images.
#ifndef KUVI_STATS_H
#define KUVI_STATS_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Sums and means of each channel of a region: one double for C1, three for C3, four for C4. The step is the bytes
// between rows and may be any number. Sums of integers are exact.
// Sums of floats are rounded, always in the same way. With kuvHintAccurate every value is added in double
// precision; any other hint adds a row in single precision and the rows in double, and results of C1 then depend
// on where the rows lie within 16 bytes.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviSum_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum,
    AccuracyHint hint);
KUVI_API kuvStatus kuviSum_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum,
    AccuracyHint hint);
KUVI_API kuvStatus kuviSum_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum,
    AccuracyHint hint);
KUVI_API kuvStatus kuviMean_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean,
    AccuracyHint hint);
KUVI_API kuvStatus kuviMean_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean,
    AccuracyHint hint);
KUVI_API kuvStatus kuviMean_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean,
    AccuracyHint hint);

#ifdef __cplusplus
}
#endif

#endif
