// One level of a wavelet transform with the caller's filters. For more levels, transform the approximation again.
// The way back has filters of its own. Haar: forward {0.5, 0.5} and {0.5, -0.5} with anchors 1, inverse {1, 1} and
// {-1, 1} with anchors 0.
#ifndef KUVI_WAVELET_H
#define KUVI_WAVELET_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// A low-pass and a high-pass filter, for one direction and one number of channels. Each has at least 2 taps, and an
// anchor, which is the index of one of them. The memory is the caller's: ask for its size, fill it, and use it for any
// number of images, also from several threads at once. It may be copied.
typedef struct WTSpec WTSpec;

// The bytes of a specification and of the work buffer, for 1 or 3 channels.
// Errors: kuvStatusNullPointer, kuvStatusBadChannelCount, kuvStatusBadSize (fewer than 2 taps), kuvStatusBadAnchor,
// kuvStatusBadSize (sizes that 32 bits can't hold).
KUVI_API kuvStatus kuviWTFwdGetSize_32f(int32_t numChannels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh,
    int32_t anchorHigh, int32_t* pSpecSize, int32_t* pBufSize);
KUVI_API kuvStatus kuviWTInvGetSize_32f(int32_t numChannels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh,
    int32_t anchorHigh, int32_t* pSpecSize, int32_t* pBufSize);

// Fills a specification with a copy of the taps. Errors: as above.
KUVI_API kuvStatus kuviWTFwdInit_32f_C1R(WTSpec* pSpec, const float* pTapsLow, int32_t lenLow, int32_t anchorLow,
    const float* pTapsHigh, int32_t lenHigh, int32_t anchorHigh);
KUVI_API kuvStatus kuviWTFwdInit_32f_C3R(WTSpec* pSpec, const float* pTapsLow, int32_t lenLow, int32_t anchorLow,
    const float* pTapsHigh, int32_t lenHigh, int32_t anchorHigh);
KUVI_API kuvStatus kuviWTInvInit_32f_C1R(WTSpec* pSpec, const float* pTapsLow, int32_t lenLow, int32_t anchorLow,
    const float* pTapsHigh, int32_t lenHigh, int32_t anchorHigh);
KUVI_API kuvStatus kuviWTInvInit_32f_C3R(WTSpec* pSpec, const float* pTapsLow, int32_t lenLow, int32_t anchorLow,
    const float* pTapsHigh, int32_t lenHigh, int32_t anchorHigh);

// An image of twice dstRoiSize to four of that size. Down the columns and then along the rows, result n is the sum of
// tap k times sample 2n + anchor - k. The approximation takes the low filter both ways, detail 1 the high one down the
// columns, detail 2 the high one along the rows, and detail 3 the high one both ways.
// The source needs a border in memory: to the left and above, the larger len - 1 - anchor of the two filters; to the
// right and below, the larger anchor - 1.
// Errors: kuvStatusNullPointer (pSpec, pBuffer; for C1 also the images), kuvStatusSpecMismatch, kuvStatusNullPointer
// (images), kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviWTFwd_32f_C1R(const float* pSrc, int32_t srcStep, float* pApproxDst, int32_t approxDstStep,
    float* pDetail1Dst, int32_t detail1DstStep, float* pDetail2Dst, int32_t detail2DstStep, float* pDetail3Dst,
    int32_t detail3DstStep, kuviSize dstRoiSize, const WTSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWTFwd_32f_C3R(const float* pSrc, int32_t srcStep, float* pApproxDst, int32_t approxDstStep,
    float* pDetail1Dst, int32_t detail1DstStep, float* pDetail2Dst, int32_t detail2DstStep, float* pDetail3Dst,
    int32_t detail3DstStep, kuviSize dstRoiSize, const WTSpec* pSpec, uint8_t* pBuffer);

// Four images of srcRoiSize to the sum of their expansions, twice that size. In each direction, result m is the sum of
// sample n times tap m - 2n + anchor; each image takes the low or the high filter as above.
// Each source needs a border in memory, by the filter that it takes in that direction: (len - 1 - anchor) / 2 to the
// left or above, (anchor + 1) / 2 to the right or below.
// Errors: kuvStatusNullPointer (pSpec, pBuffer), kuvStatusSpecMismatch, kuvStatusNullPointer (images),
// kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviWTInv_32f_C1R(const float* pApproxSrc, int32_t approxSrcStep, const float* pDetail1Src,
    int32_t detail1SrcStep, const float* pDetail2Src, int32_t detail2SrcStep, const float* pDetail3Src,
    int32_t detail3SrcStep, kuviSize srcRoiSize, float* pDst, int32_t dstStep, const WTSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWTInv_32f_C3R(const float* pApproxSrc, int32_t approxSrcStep, const float* pDetail1Src,
    int32_t detail1SrcStep, const float* pDetail2Src, int32_t detail2SrcStep, const float* pDetail3Src,
    int32_t detail3SrcStep, kuviSize srcRoiSize, float* pDst, int32_t dstStep, const WTSpec* pSpec, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
