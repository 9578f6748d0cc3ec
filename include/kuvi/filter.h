// Filters with a kernel of the caller's, and the Wiener, decimating and ILS filters. Steps are in bytes. Specifications
// and work buffers are the caller's memory, at any address; a specification is only read by the calls that use it, and
// calls at the same time need a work buffer each. Source and destination don't overlap.
#ifndef KUVI_FILTER_H
#define KUVI_FILTER_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- The general filter with a border. Ask for the sizes, fill a specification, tune it if you like, and run.

typedef struct FilterBorderSpec FilterBorderSpec;

// The bytes of a specification, and of the work buffer for regions of exactly this size: a smaller one may need more.
// kernelType is kuvDataType32f for 8u, 16u, 16s and 32f images of 1 to 4 channels, 16s for the integers among them, or
// 64f for 64f images of one.
// Errors: kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadChannel, kuvStatusNullPointer, and kuvStatusSizeTooLarge,
// which has written a work buffer of 0 bytes.
KUVI_API kuvStatus kuviFilterBorderGetSize(kuviSize kernelSize, kuviSize roiSize, kuviDataType dataType,
    kuviDataType kernelType, int32_t nChannels, int32_t* pSpecSize, int32_t* pBufferSize);

// Fill a specification from a kernel, given row by row.
// 16s: for 8u, 16u and 16s images; sums are divided by `divisor`. They are exact for 8u, and for 16s of one channel
// with a kernel of at least 3 x 2. In all other cases the taps become floats, tap / divisor.
// 32f: for 8u, 16u, 16s and 32f images. 64f: for 64f images of one channel, with kuvRoundNearestEven.
// roundMode says how integer results are rounded. Exact sums are rounded faster and less carefully unless it is
// kuvRoundHalfAway or has kuvRoundAccurateFlag: away from the left and right edges, division by a power of two then
// rounds halves to even in both modes, and other divisions multiply by a float (175 / 25 toward zero gives 6).
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadChannel, kuvStatusBadRoundMode,
// kuvStatusZeroDivisor. Warning: kuvStatusHintIgnored for the accurate flag with taps that are or become floats.
KUVI_API kuvStatus kuviFilterBorderInit_16s(const int16_t* pKernel, kuviSize kernelSize, int32_t divisor,
    kuviDataType dataType, int32_t nChannels, kuviRoundMode roundMode, FilterBorderSpec* pSpec);
KUVI_API kuvStatus kuviFilterBorderInit_32f(const float* pKernel, kuviSize kernelSize, kuviDataType dataType,
    int32_t nChannels, kuviRoundMode roundMode, FilterBorderSpec* pSpec);
KUVI_API kuvStatus kuviFilterBorderInit_64f(const double* pKernel, kuviSize kernelSize, kuviDataType dataType,
    int32_t nChannels, kuviRoundMode roundMode, FilterBorderSpec* pSpec);

// Sets the accurate flag of a specification if the hint is kuvHintAccurate and its sums are exact, and clears it for
// any other hint. `offset` is added to every result before it is saturated; with it, negative results show:
// kuvRoundToZero may round them down, and kuvRoundHalfAway rounds their halves up.
// Errors: kuvStatusNullPointer, kuvStatusBadMode (an offset other than 0 for 16s, 32f or 64f images).
KUVI_API kuvStatus kuviFilterBorderSetMode(AccuracyHint hint, int32_t offset, FilterBorderSpec* pSpec);

// dst(x, y) = the sum of kernel[i][j] * src(x - (kernel width - 1) / 2 + j, y - (kernel height - 1) / 2 + i) for every
// channel; integers are saturated. The kernel is not mirrored. The order in which floats are added depends on the sizes
// and on a pixel's place in the region, never on addresses.
// borderType is kuvBorderReplicate, kuvBorderMirror or kuvBorderConstant with any sides in memory, or kuvBorderInMem.
// pBorderValue has a value for each channel; only kuvBorderConstant needs it.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (srcStep below 1, dstStep below one channel of a
// row), kuvStatusBadBorder, kuvStatusSpecMismatch (a kernel that can't be applied to this type).
KUVI_API kuvStatus kuviFilterBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint8_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint8_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint8_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint16_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint16_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const uint16_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const int16_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const int16_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const int16_t* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const float* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterBorder_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize roiSize, kuviBorderType borderType, const double* pBorderValue, const FilterBorderSpec* pSpec,
    uint8_t* pBuffer);

// --- A convolution of doubles without a border: the caller's memory has all pixels that the kernel reaches.

// The bytes of its work buffer. They may be 0; the pointer to it is not null even then.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterGetBufSize_64f_C1R(kuviSize kernelSize, int32_t roiWidth, int32_t* pBufferSize);

// dst(x, y) = the sum of kernel[i][j] * src(x + anchor.x - j, y + anchor.y - i). The anchor may lie anywhere.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (region or kernel), kuvStatusBadStep (a step shorter than what is read
// or written of a row), kuvStatusNullPointer (the buffer).
KUVI_API kuvStatus kuviFilter_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviSize dstRoiSize, const double* pKernel, kuviSize kernelSize, kuviPoint anchor, uint8_t* pBuffer);

// --- The Wiener filter, against noise.

// The bytes of its work buffer, for 1, 3 or 4 channels; AC4 counts as 4.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadChannelCount, kuvStatusBadMaskSize (a side below 2),
// kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterWienerGetBufferSize(kuviSize dstRoiSize, kuviSize maskSize, int32_t nChannels,
    int32_t* pBufferSize);

// dst = mean + (src - mean) * (variance - noise) / variance, with the mean and the variance under the mask, the latter
// no less than the noise. The mask of pixel (x, y) ends at (x + anchor.x, y + anchor.y); the caller's memory has all
// pixels that it reaches.
// pNoise has a level for each filtered channel: the noise's variance over the squared range of the type, or for 32f of
// all filtered values under the masks, whatever their channel. If one level is 0 (below 2^-23), all are estimated as
// the mean variance and overwritten.
// A channel without noise stays as it is. An estimate takes the picture's detail for noise and smooths it away. In 16s
// a standard deviation below 22.6 counts as 0, too: multiply 12-bit pictures by 8 first. In 32f a single glint widens
// the range: clip it first.
// 16s and 32f keep running sums in single precision, so take a large mean from the image before. One infinite pixel can
// spoil all results.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (a side below 2), kuvStatusBadAnchor,
// kuvStatusBadStep (below 1), kuvStatusBadNoiseLevel (not in [0, 1)).
KUVI_API kuvStatus kuviFilterWiener_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterWiener_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer);

// --- Decimation.

// p lines of results for every q lines of the source.
typedef int32_t kuviFraction;
enum { kuvFraction1_2 = 0, kuvFraction3_5 = 1, kuvFraction2_3 = 2, kuvFraction7_10 = 3, kuvFraction3_4 = 4 };

// Shrink an image with a low-pass filter: Column to height / q * p rows, Row to width / q * p columns, if any.
// The filter reads lines outside the region, which the caller's memory must have: 4 before the first for 1/2 and 3/5,
// else 3; and behind the last whole group of q lines 4 for 1/2, else 3.
// Errors: kuvStatusNullPointer, kuvStatusBadStep (below 1), kuvStatusBadSize, kuvStatusBadFraction.
KUVI_API kuvStatus kuviDecimateFilterColumn_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviFraction fraction);
KUVI_API kuvStatus kuviDecimateFilterRow_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviFraction fraction);

// --- The ILS filter (iterative least squares): smooths an image and keeps its edges.

// The penalty on the difference d of two neighbours, with pixels counted from 0 to 1.
typedef int32_t kuviILSType;
enum {
  kuvILSPower = 100,       // (d^2 + epsilon)^(p / 2)
  kuvILSExponential = 101  // 2 sigma^2 (1 - e^(-d^2 / (2 sigma^2)))
};

// For images of one size. It serves both numbers of channels.
typedef struct FilterILSSpec FilterILSSpec;

// The bytes of a specification, of the buffer that Init needs, and of the work buffer; for 8u of 1 or 3 channels.
// Errors: kuvStatusBadArgument (the type), kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadChannelCount,
// kuvStatusNullPointer, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterILSGetBufferSize(kuviILSType type, kuviSize roiSize, kuviDataType dataType,
    int32_t nChannels, int32_t* pSpecSize, int32_t* pInitBufferSize, int32_t* pBufferSize);

// Fills a specification. `lambda` weighs the penalty against the likeness to a step's input. The smaller epsilon is,
// the less a step smooths: begin with 0.0001. Parameters that the type doesn't use are ignored.
// Errors: those of the size query up to kuvStatusNullPointer, then kuvStatusZeroScale (a sigma of 0 where it is used)
// and kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviFilterILSInit(kuviILSType type, kuviSize roiSize, kuviDataType dataType, int32_t nChannels,
    double lambda, double epsilon, double p, double sigma, FilterILSSpec* pSpec, uint8_t* pInitBuffer);

// Smooths each channel in `iterations` steps; 0 steps copy the source. Each begins with the last one's result, so that
// with kuvILSPower many steps leave a flat image. Opposite edges count as neighbours.
// Errors: kuvStatusNullPointer, kuvStatusBadStep (below 1), kuvStatusBadSize, kuvStatusBadArgument (fewer than 0
// iterations), kuvStatusBadSize (not the specification's size).
KUVI_API kuvStatus kuviFilterILS_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t iterations, const FilterILSSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFilterILS_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t iterations, const FilterILSSpec* pSpec, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
