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
// convolution. Each product of floats is rounded before it is added. The destination may be either source, or both;
// AC4 leaves its alpha as it is.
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

#ifdef __cplusplus
}
#endif

#endif
