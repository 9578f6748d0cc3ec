// Pixels judged by their surroundings: Otsu and adaptive thresholds, local binary patterns, deinterlacing.
#ifndef KUVI_VISION_H
#define KUVI_VISION_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- Thresholds that follow the image.

// The grey level that parts the region best by Otsu's method: the one with the largest variance between the pixels up
// to it and those above it, the lowest of equally good ones. 0 for a flat region.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step shorter than a row).
KUVI_API kuvStatus kuviComputeThreshold_Otsu_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
    uint8_t* pThreshold);

// The weights of a Gaussian mean. The memory is the caller's, needs no alignment and may be copied.
typedef struct ThresholdAdaptiveGaussSpec ThresholdAdaptiveGaussSpec;

// The bytes of the work buffer for this region and mask, and those of the specification. The mask is a square with an
// odd side, dataType is kuvDataType8u and nChannel 1.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadDataType, kuvStatusBadChannelCount,
// kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviThresholdAdaptiveBoxGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t nChannel, int32_t* pBufferSize);
KUVI_API kuvStatus kuviThresholdAdaptiveGaussGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t nChannel, int32_t* pSpecSize, int32_t* pBufferSize);

// Fills a specification, which then serves regions of any size. A sigma of 0 or less means 0.8 for a side of 3, and 0.3
// more for each next side.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize, kuvStatusBadDataType, kuvStatusBadChannelCount.
KUVI_API kuvStatus kuviThresholdAdaptiveGaussInit(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
    int32_t nChannel, float sigma, ThresholdAdaptiveGaussSpec* pSpec);

// valGT where a pixel is greater than the mean of the mask around it minus delta, valLE elsewhere and for a NaN delta.
// The box mean is exact. The Gaussian one is rounded, in place in another order than otherwise: a pixel within a
// rounding step of its threshold may fall on either side, as those of a flat area do with a delta of 0.
// borderType is kuvBorderReplicate or kuvBorderConstant with any sides in memory, or kuvBorderInMem. The destination is
// the source, with the same step, or does not overlap it.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (box), kuvStatusBadBorder, kuvStatusSpecMismatch
// (Gauss).
KUVI_API kuvStatus kuviThresholdAdaptiveBox_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviSize maskSize, float delta, uint8_t valGT, uint8_t valLE, kuviBorderType borderType,
    uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviThresholdAdaptiveBox_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    kuviSize maskSize, float delta, uint8_t valGT, uint8_t valLE, kuviBorderType borderType, uint8_t borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviThresholdAdaptiveGauss_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, float delta, uint8_t valGT, uint8_t valLE, kuviBorderType borderType,
    uint8_t borderValue, const ThresholdAdaptiveGaussSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviThresholdAdaptiveGauss_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    float delta, uint8_t valGT, uint8_t valLE, kuviBorderType borderType, uint8_t borderValue,
    const ThresholdAdaptiveGaussSpec* pSpec, uint8_t* pBuffer);

// --- Local binary patterns. Of borderType only the flags for sides in memory count: every other side is replicated.
// The destination must not overlap a source.

// A code for each pixel, with one bit for each of its neighbours: 1 where neighbour >= pixel, so 0 with a NaN.
// The neighbours, numbered clockwise:
//
//   3 x 3      5 x 5, 8 bits     5 x 5, 16 bits
//                . . 1 . .        .  2  3  4  .
//   0 1 2        . 0 . 2 .        0  1  .  5  6
//   7 x 3        7 . x . 3       15  .  x  .  7
//   6 5 4        . 6 . 4 .       14 13  .  9  8
//                . . 5 . .        . 12 11 10  .
//
// Of mode two bits count. 0 and 1 give bit 0 to the first neighbour, 2 and 3 to the last; 1 and 3 go on clockwise, 0
// and 2 the other way.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviLBPImageMode3x3_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t mode, kuviBorderType borderType);
KUVI_API kuvStatus kuviLBPImageMode3x3_32f8u_C1R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t mode, kuviBorderType borderType);
KUVI_API kuvStatus kuviLBPImageMode5x5_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t mode, kuviBorderType borderType);
KUVI_API kuvStatus kuviLBPImageMode5x5_32f8u_C1R(const float* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t mode, kuviBorderType borderType);
KUVI_API kuvStatus kuviLBPImageMode5x5_8u16u_C1R(const uint8_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t mode, kuviBorderType borderType);
KUVI_API kuvStatus kuviLBPImageMode5x5_32f16u_C1R(const float* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t mode, kuviBorderType borderType);

// The distance of two images of codes: in how many bits the 5 x 5 codes around a pixel of the first differ from those
// `shift` columns further right in the second. shift is limited to the region's width either way. A side in memory has
// two more rows or columns, and in the second image as many columns as the shifted window reaches.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviLBPImageHorizCorr_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t shift, kuviBorderType borderType);
KUVI_API kuvStatus kuviLBPImageHorizCorr_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t shift, kuviBorderType borderType);

// --- Deinterlacing.

// Keeps the even rows of a frame and rebuilds the odd ones: (1 7 7 1) / 16 of the even rows around, plus the detail
// D / 16, where D is (-4 8 -4) of the odd rows. Where |D| is below the threshold, the result stays between the pixels
// above and below it. Beyond the region the nearest row of the same parity counts: give threads columns of the frame,
// not bands of rows. The destination must not overlap the source.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also a height that is odd or below 8).
KUVI_API kuvStatus kuviDeinterlaceFilterCAVT_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, uint16_t threshold, kuviSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
