// Work on spectra: products of packed ones, conversions between packed and complex ones, magnitude and phase.
// kuvi/fourier.h describes the packed layout. Steps are in bytes, and any from 1 on is accepted.
#ifndef KUVI_SPECTRUM_H
#define KUVI_SPECTRUM_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The product of two packed spectra, as complex numbers and channel by channel: the spectrum of the two images' cyclic
// convolution, if their transforms didn't scale (kuvFFTScaleInverse). Each product of floats is rounded before it is
// added. The destination may be either source, or both; AC4 leaves its alpha as it is.
// Errors: kuvStatusNullPointer, kuvStatusBadStep, kuvStatusBadSize.
KUVI_API kuvStatus kuviMulPack_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPack_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);

// The same with the conjugate of the second spectrum, which gives a cyclic correlation. In the IR forms the second
// spectrum is pSrcDst.
// Phase correlation finds how far image b is shifted against a, from their spectra: kuviMulPackConj(B, A),
// kuviPhasePack, kuviPolarToCart with magnitudes of 1, kuviCplxExtendToPack, and the inverse transform, whose largest
// value lies at the shift.
KUVI_API kuvStatus kuviMulPackConj_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulPackConj_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);

// Packs the full spectrum of a real image. The half that follows from symmetry is ignored, and so are the imaginary
// parts of the values that must be real. The images must not overlap.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviCplxExtendToPack_32fc32f_C1R(const kuv32fc* pSrc, int32_t srcStep, kuviSize roiSize, float* pDst,
    int32_t dstStep);
KUVI_API kuvStatus kuviCplxExtendToPack_32fc32f_C3R(const kuv32fc* pSrc, int32_t srcStep, kuviSize roiSize, float* pDst,
    int32_t dstStep);

// The full spectrum from a packed one; packing it again gives the same bits. Real values get an imaginary part of +0,
// and a conjugate has the other sign bit, also on a zero. The images must not overlap.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviPackToCplxExtend_32f32fc_C1R(const float* pSrc, kuviSize roiSize, int32_t srcStep, kuv32fc* pDst,
    int32_t dstStep);

// The square root of re * re + im * im, in floats: squares that overflow give infinity, and those that vanish give 0.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviMagnitude_32fc32f_C1R(const kuv32fc* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMagnitude_32fc32f_C3R(const kuv32fc* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// atan2(im, re), from -π to π. The signs of zeros count: (-1, +0) gives π, and (-1, -0) gives -π.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviPhase_32fc32f_C1R(const kuv32fc* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviPhase_32fc32f_C3R(const kuv32fc* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// (m cos p, m sin p) from an image of magnitudes and one of phases in radians, which share their step. A phase of 0
// gives 0.99999994 m. Errors grow with the phase, up to 0.0002 m at 1,000 and 0.004 m at 25,000, and huge phases give
// nonsense: bring them between -π and π first, in doubles. The call raises no floating-point flag, and clears those for
// underflow and denormal operands.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviPolarToCart_32fc_C1R(const float* pSrcMagn, const float* pSrcPhase, int32_t srcStep,
    kuviSize roiSize, kuv32fc* pDst, int32_t dstStep);
KUVI_API kuvStatus kuviPolarToCart_32fc_C3R(const float* pSrcMagn, const float* pSrcPhase, int32_t srcStep,
    kuviSize roiSize, kuv32fc* pDst, int32_t dstStep);

// The bytes of the work buffer for the functions below, for 1 or 3 channels. The height plays no part.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (width), kuvStatusBadChannelCount, kuvStatusBadSize (a size that 32
// bits can't hold).
KUVI_API kuvStatus kuviMagnitudePackGetBufferSize_32f(int32_t nChannels, kuviSize roiSize, int32_t* pSize);
KUVI_API kuvStatus kuviPhasePackGetBufferSize_32f(int32_t nChannels, kuviSize roiSize, int32_t* pSize);

// The magnitudes or phases of the full spectrum, from a packed one: the destination is not packed, and has the bits
// that expanding first would give. The images must not overlap.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep.
KUVI_API kuvStatus kuviMagnitudePack_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviMagnitudePack_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviPhasePack_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);
KUVI_API kuvStatus kuviPhasePack_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
