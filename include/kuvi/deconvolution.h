// Deconvolution: an image that a known square kernel has blurred, restored by division of spectra or by iteration.
//
// Both methods first extend the image by kernelSize - 1 pixels each way, half of them on each side, with edge pixels
// that fade as the kernel does. That suits a picture on black; the rim of any other comes out too bright. A kernel is
// given row by row without gaps; for three channels it has three interleaved channels too. Results whose magnitude does
// not exceed the threshold, and NaNs, become 0; so with the FFT, one NaN or infinity makes its whole channel 0. The
// destination may be the source.
//
// A specification is the caller's memory, at any address, and may be copied. It is also the runs' work buffer: runs at
// the same time need one each.
#ifndef KUVI_DECONVOLUTION_H
#define KUVI_DECONVOLUTION_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- By one FFT of 2^order by 2^order points, which must hold the extended image. Quick, but it amplifies noise where
// the kernel's spectrum is small, and the rim of a photograph rings through all of it.

typedef struct DeconvFFTSpec DeconvFFTSpec;

// The bytes of a specification for 1 or 3 channels.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (kernelSize below 1), kuvStatusBadChannelCount, kuvStatusBadSize
// (kernelSize above 2^order), kuvStatusBadOrder (a size that 32 bits can't hold).
KUVI_API kuvStatus kuviDeconvFFTGetSize_32f(int32_t nChannels, int32_t kernelSize, int32_t order, int32_t* pSize);

// Fills a specification. Taps, and real or imaginary parts of the kernel's spectrum, count as 0 if their magnitude lies
// below the threshold; frequencies at which nothing of the kernel is left are not divided. A higher threshold amplifies
// less noise, but each tap that it drops makes the result brighter.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (kernelSize below 1), kuvStatusBadArgument (a threshold below 2^-23),
// then the last two of the query.
KUVI_API kuvStatus kuviDeconvFFTInit_32f_C1R(DeconvFFTSpec* pSpec, const float* pKernel, int32_t kernelSize,
    int32_t order, float threshold);
KUVI_API kuvStatus kuviDeconvFFTInit_32f_C3R(DeconvFFTSpec* pSpec, const float* pKernel, int32_t kernelSize,
    int32_t order, float threshold);

// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch (not from the Init of these channels), kuvStatusBadSize (also a
// side + kernelSize - 1 above 2^order), kuvStatusBadStep (shorter than a row), kuvStatusStepNotAligned.
KUVI_API kuvStatus kuviDeconvFFT_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, DeconvFFTSpec* pSpec);
KUVI_API kuvStatus kuviDeconvFFT_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, DeconvFFTSpec* pSpec);

// --- By the Lucy-Richardson iteration, for images and kernels without negative values. The result is as bright as the
// image, whatever the taps add up to. maxRoi must hold the extended image: it is kernelSize - 1 wider and higher than
// the largest region. Put 2 * kernelSize pixels around a photograph with kuviCopyReplicateBorder first, and cut them
// off again. With a kernel of even size the result lies one pixel above and to the left of that of the FFT.

typedef struct DeconvLRSpec DeconvLRSpec;

// The bytes of a specification for 1 or 3 channels.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (kernelSize below 1 or above a side of maxRoi),
// kuvStatusBadChannelCount, kuvStatusBadSize (a size that 32 bits can't hold).
KUVI_API kuvStatus kuviDeconvLRGetSize_32f(int32_t nChannels, int32_t kernelSize, kuviSize maxRoi, int32_t* pSize);

// Fills a specification. Where the magnitude of the blurred estimate does not exceed the threshold, the quotient of
// the image and that estimate counts as 0.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadArgument (a threshold below 2^-23), kuvStatusBadSize (a
// size that 32 bits can't hold).
KUVI_API kuvStatus kuviDeconvLRInit_32f_C1R(DeconvLRSpec* pSpec, const float* pKernel, int32_t kernelSize,
    kuviSize maxRoi, float threshold);
KUVI_API kuvStatus kuviDeconvLRInit_32f_C3R(DeconvLRSpec* pSpec, const float* pKernel, int32_t kernelSize,
    kuviSize maxRoi, float threshold);

// The first estimate is the image itself. Each of numIter iterations blurs the estimate, divides the image by that,
// correlates the quotient with the kernel, and multiplies the estimate by the result.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch (not from the Init of these channels), kuvStatusBadSize (also a
// side + kernelSize - 1 above maxRoi's), kuvStatusBadStep (shorter than a row), kuvStatusStepNotAligned,
// kuvStatusBadArgument (numIter below 1).
KUVI_API kuvStatus kuviDeconvLR_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t numIter, DeconvLRSpec* pSpec);
KUVI_API kuvStatus kuviDeconvLR_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t numIter, DeconvLRSpec* pSpec);

#ifdef __cplusplus
}
#endif

#endif
