// Histograms.
#ifndef KUVI_HISTOGRAM_H
#define KUVI_HISTOGRAM_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bins of a histogram: for each channel, rising levels. Bin k counts the values from level k up to, but not
// including, level k + 1, so n levels make n - 1 bins: a bin for each value of 8u takes 257 levels, from 0 to 256.
// The memory is the caller's: ask for its size, fill it, and use it for any number of images. It may be copied.
typedef struct HistogramSpec HistogramSpec;

// The bytes of a specification, and of the work buffer of the calls that use it. dataType is kuvDataType8u, 16u,
// 16s or 32f; nLevels holds the number of levels for each of 1, 3 or 4 channels. roiSize must not be empty and
// plays no other part; neither does `reserved`.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadChannelCount, kuvStatusBadBinCount (fewer than 2
// levels, or more than a size can tell), and kuvStatusBadDataType, which has then written the specification's size
// and a work buffer of 0 bytes.
KUVI_API kuvStatus kuviHistogramGetBufferSize(kuviDataType dataType, kuviSize roiSize, const int32_t* nLevels,
    int32_t nChannels, int32_t reserved, int32_t* pSpecSize, int32_t* pBufferSize);

// Fills a specification from an array of levels for each channel. Levels of integer images are rounded up.
// Errors: kuvStatusBadDataType, kuvStatusNullPointer, kuvStatusBadChannelCount, and for each channel in turn
// kuvStatusNullPointer, kuvStatusBadBinCount and kuvStatusBadRange (levels that don't rise).
KUVI_API kuvStatus kuviHistogramInit(kuviDataType dataType, const float* const* pLevels, const int32_t* nLevels,
    int32_t nChannels, HistogramSpec* pSpec);

// Fills a specification with equal bins, from a lower and an upper bound for each channel. Levels of integer images are
// cut toward 0 to whole numbers, so take whole bounds: 0 to 256, and not -0.5 to 255.5, which counts each value one bin
// late, and 255 not at all. For integers, bins narrower than 1 answer the warning kuvStatusTileTrimmed.
// Errors: kuvStatusBadDataType, kuvStatusNullPointer, kuvStatusBadChannelCount, and for each channel in turn
// kuvStatusBadBinCount and kuvStatusBadRange (a lower bound that is not below the upper one).
KUVI_API kuvStatus kuviHistogramUniformInit(kuviDataType dataType, const float* pLowerBound, const float* pUpperBound,
    const int32_t* nLevels, int32_t nChannels, HistogramSpec* pSpec);

// Writes the levels of each channel to an array of the caller's.
// Errors: kuvStatusNullPointer, kuvStatusBadArgument (a specification that was never filled), kuvStatusNullPointer (a
// missing array).
KUVI_API kuvStatus kuviHistogramGetLevels(const HistogramSpec* pSpec, float* const* pLevels);

// Counts the pixels of each channel in the bins of a specification, which should be for the same type and has at
// least as many channels. pHist is the array for the counts, or holds one array for each channel; values outside
// the levels, and NaNs, are not counted. Calls at the same time need a work buffer each.
// 16u and 16s: a region of less than 65536 pixels is counted in equal bins if the specification was filled with such
// and these are a whole number wide between the cut bounds; this differs from the levels where the bounds were
// fractions.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step shorter than a row),
// kuvStatusBadArgument (a specification that was never filled, or for fewer channels).
KUVI_API kuvStatus kuviHistogram_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pHist,
    const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pHist,
    const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pHist,
    const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pHist,
    const HistogramSpec* pSpec);
KUVI_API kuvStatus kuviHistogram_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[3], const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[3], const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[3], const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[3], const HistogramSpec* pSpec);
KUVI_API kuvStatus kuviHistogram_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[4], const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[4], const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[4], const HistogramSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHistogram_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize,
    uint32_t* const pHist[4], const HistogramSpec* pSpec);

#ifdef __cplusplus
}
#endif

#endif
