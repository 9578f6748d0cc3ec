// Functions of one image, element by element, and noise.
#ifndef KUVI_MATH_H
#define KUVI_MATH_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Absolute values. The smallest 16s value, which has no positive counterpart, becomes 32767. R writes to pDst, I
// over the image itself. AC4 leaves the fourth channel alone.
// In C1 and C3 images rows lie whole elements apart: an odd step of 16-bit elements counts as the even one below
// it.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep for a step below 1.
KUVI_API kuvStatus kuviAbs_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAbs_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Squares.
// Sfs: the exact square is multiplied by 2^-scaleFactor, rounded with halves to even, and saturated. Every factor
// is allowed.
// Images, steps and errors are as for Abs.
KUVI_API kuvStatus kuviSqr_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_C1IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_C3IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_C4RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_C4IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_AC4RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_8u_AC4IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_C1IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_C3IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_C4RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_C4IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_AC4RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16u_AC4IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_C1IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_C3IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_C4RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_C4IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_AC4RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_16s_AC4IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqr_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqr_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Square roots. The root of a negative element is 0 in 16s images and NaN in 32f images, and the call answers
// kuvStatusSqrtNegativeWarning; the fourth channel of AC4 doesn't count.
// Sfs: the exact root is multiplied by 2^-scaleFactor, rounded with halves to even, and saturated. Every factor is
// allowed.
// Images, steps and errors are as for Abs.
KUVI_API kuvStatus kuviSqrt_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_8u_C1IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_8u_C3IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_8u_AC4RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_8u_AC4IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16u_C1IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16u_C3IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16u_AC4RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16u_AC4IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16s_C1IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16s_C3IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16s_AC4RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_16s_AC4IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSqrt_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqrt_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSqrt_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqrt_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSqrt_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSqrt_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSqrt_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Exponents, e^x.
// Sfs: e^x is multiplied by 2^-scaleFactor, rounded with halves up, and saturated. Every factor is allowed.
// 32f: a finite element whose result is infinite gives kuvStatusOverflowWarning, one whose result is 0 or
// subnormal kuvStatusUnderflowWarning. The answer is the last warning of the first row that has one.
// Errors are as for Abs; steps may be any number above 0.
KUVI_API kuvStatus kuviExp_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_8u_C1IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_8u_C3IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16u_C1IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16u_C3IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16s_C1IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_16s_C3IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviExp_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviExp_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviExp_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviExp_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Natural logarithms.
// Sfs: ln x is multiplied by 2^-scaleFactor, rounded to the nearest, and saturated. Every factor is allowed; those
// from -14 to -2 in 16u images and from -13 to -1 in 16s images round in the direction of the processor's current
// mode. An element that is 0 or negative becomes 0 in 8u and 16u images and -32768 in 16s images.
// 32f: 0 and -0 become -infinity, negative elements NaN.
// A zero gives kuvStatusLogZeroWarning, a negative element kuvStatusLogNegativeWarning. Of several the first one
// counts; in 32f images the last one of the first row that has any.
// Errors are as for Abs; steps may be any number above 0.
KUVI_API kuvStatus kuviLn_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_8u_C1IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_8u_C3IRSfs(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16u_C1IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16u_C3IRSfs(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16s_C1IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_16s_C3IRSfs(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviLn_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLn_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLn_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviLn_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);

// Noise, added to the image and saturated. The same seed gives the same noise; *pSeed is then set to a word that
// goes on with other noise in the next call. C4 gives noise to the fourth channel, AC4 doesn't.
// Uniform: between low and high. Integer noise is rounded in the direction of the processor's current mode, in C1
// images of width 1 towards zero.
// Gauss: with this mean and standard deviation. Integer noise is rounded towards zero.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep for a step below 1; C3 and C4
// look at the width first.
KUVI_API kuvStatus kuviAddRandUniform_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t low,
    uint8_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t low,
    uint8_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t low,
    uint8_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t low,
    uint8_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t low,
    uint16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t low,
    uint16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t low,
    uint16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t low,
    uint16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t low,
    int16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t low,
    int16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t low,
    int16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t low,
    int16_t high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float low,
    float high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float low,
    float high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float low,
    float high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandUniform_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float low,
    float high, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint8_t mean,
    uint8_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, uint16_t mean,
    uint16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, int16_t mean,
    int16_t stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float mean,
    float stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float mean,
    float stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float mean,
    float stdDev, uint32_t* pSeed);
KUVI_API kuvStatus kuviAddRandGauss_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float mean,
    float stdDev, uint32_t* pSeed);

#ifdef __cplusplus
}
#endif

#endif
