// Images composed by their alpha, or by a key colour.
#ifndef KUVI_ALPHA_H
#define KUVI_ALPHA_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Two images composed, the first on top, each pixel with its own alpha. The result has colours that are multiplied
// by their alpha, whatever the sources have: alphaType 0 to 5 are for sources that don't, 6 to 11 (Premul) for
// sources that do.
// AC4: the fourth channel is the alpha, in the result too. AP4: four planes with one step, the last of them the
// alpha. AC1: images of alphas alone; types 6 to 11 are the same as 0 to 5. The type's largest value (1 for
// floats) is full opacity. Integer colours of Plus and of the Premul types saturate; floats are not limited.
// R writes to pDst; I writes over the second image. The target is one of the sources, with the same step, or
// overlaps none. Steps may be any number.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadAlphaType for types outside 0 to 11.
KUVI_API kuvStatus kuviAlphaComp_8u_AC1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_8u_AP4R(const uint8_t* const pSrc1[4], int32_t src1Step,
    const uint8_t* const pSrc2[4], int32_t src2Step, uint8_t* const pDst[4], int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_8u_AP4IR(const uint8_t* const pSrc[4], int32_t srcStep, uint8_t* const pSrcDst[4],
    int32_t srcDstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16u_AC1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16u_AP4R(const uint16_t* const pSrc1[4], int32_t src1Step,
    const uint16_t* const pSrc2[4], int32_t src2Step, uint16_t* const pDst[4], int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16u_AP4IR(const uint16_t* const pSrc[4], int32_t srcStep, uint16_t* const pSrcDst[4],
    int32_t srcDstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16s_AC1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16s_AC4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_16s_AC4IR(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32s_AC1R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2,
    int32_t src2Step, int32_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32s_AC4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2,
    int32_t src2Step, int32_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32s_AC4IR(const int32_t* pSrc, int32_t srcStep, int32_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32u_AC1R(const uint32_t* pSrc1, int32_t src1Step, const uint32_t* pSrc2,
    int32_t src2Step, uint32_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32u_AC4R(const uint32_t* pSrc1, int32_t src1Step, const uint32_t* pSrc2,
    int32_t src2Step, uint32_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32u_AC4IR(const uint32_t* pSrc, int32_t srcStep, uint32_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32f_AC1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaComp_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, kuviAlphaType alphaType);

// Two images composed with one alpha for each of them: alpha1 for all pixels of the first, alpha2 for all of the
// second. Types, opacity and in-place forms are those of kuviAlphaComp; no alpha is written. To blend two images,
// take kuvAlphaPlus and alphas that add up to full opacity.
// C1, C3 and C4 compose every channel. AC4 leaves the fourth channel alone, AP4 the fourth plane, whose pointers
// must still be given. Images may overlap in any way: with steps of 0 or more the result is that of a walk from
// the first element to the last, each written right after its sources are read.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadAlphaType for types outside 0 to 11.
KUVI_API kuvStatus kuviAlphaCompC_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, uint8_t alpha1, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t alpha2, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha1, uint8_t* pSrcDst,
    int32_t srcDstStep, uint8_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, uint8_t alpha1, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t alpha2, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha1, uint8_t* pSrcDst,
    int32_t srcDstStep, uint8_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, uint8_t alpha1, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t alpha2, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha1, uint8_t* pSrcDst,
    int32_t srcDstStep, uint8_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, uint8_t alpha1,
    const uint8_t* pSrc2, int32_t src2Step, uint8_t alpha2, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha1, uint8_t* pSrcDst,
    int32_t srcDstStep, uint8_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_AP4R(const uint8_t* const pSrc1[4], int32_t src1Step, uint8_t alpha1,
    const uint8_t* const pSrc2[4], int32_t src2Step, uint8_t alpha2, uint8_t* const pDst[4], int32_t dstStep,
    kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_8u_AP4IR(const uint8_t* const pSrc[4], int32_t srcStep, uint8_t alpha1,
    uint8_t* const pSrcDst[4], int32_t srcDstStep, uint8_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* pSrc2, int32_t src2Step, uint16_t alpha2, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha1, uint16_t* pSrcDst,
    int32_t srcDstStep, uint16_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* pSrc2, int32_t src2Step, uint16_t alpha2, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha1, uint16_t* pSrcDst,
    int32_t srcDstStep, uint16_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* pSrc2, int32_t src2Step, uint16_t alpha2, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha1, uint16_t* pSrcDst,
    int32_t srcDstStep, uint16_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* pSrc2, int32_t src2Step, uint16_t alpha2, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha1, uint16_t* pSrcDst,
    int32_t srcDstStep, uint16_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_AP4R(const uint16_t* const pSrc1[4], int32_t src1Step, uint16_t alpha1,
    const uint16_t* const pSrc2[4], int32_t src2Step, uint16_t alpha2, uint16_t* const pDst[4], int32_t dstStep,
    kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16u_AP4IR(const uint16_t* const pSrc[4], int32_t srcStep, uint16_t alpha1,
    uint16_t* const pSrcDst[4], int32_t srcDstStep, uint16_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16s_C1R(const int16_t* pSrc1, int32_t src1Step, int16_t alpha1,
    const int16_t* pSrc2, int32_t src2Step, int16_t alpha2, int16_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_16s_C1IR(const int16_t* pSrc, int32_t srcStep, int16_t alpha1, int16_t* pSrcDst,
    int32_t srcDstStep, int16_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_32s_C1R(const int32_t* pSrc1, int32_t src1Step, int32_t alpha1,
    const int32_t* pSrc2, int32_t src2Step, int32_t alpha2, int32_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_32s_C1IR(const int32_t* pSrc, int32_t srcStep, int32_t alpha1, int32_t* pSrcDst,
    int32_t srcDstStep, int32_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_32u_C1R(const uint32_t* pSrc1, int32_t src1Step, uint32_t alpha1,
    const uint32_t* pSrc2, int32_t src2Step, uint32_t alpha2, uint32_t* pDst, int32_t dstStep, kuviSize roiSize,
    kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_32u_C1IR(const uint32_t* pSrc, int32_t srcStep, uint32_t alpha1, uint32_t* pSrcDst,
    int32_t srcDstStep, uint32_t alpha2, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_32f_C1R(const float* pSrc1, int32_t src1Step, float alpha1, const float* pSrc2,
    int32_t src2Step, float alpha2, float* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType);
KUVI_API kuvStatus kuviAlphaCompC_32f_C1IR(const float* pSrc, int32_t srcStep, float alpha1, float* pSrcDst,
    int32_t srcDstStep, float alpha2, kuviSize roiSize, kuviAlphaType alphaType);

// As kuviAlphaCompC_8u_AC4R, but where a pixel of the first image equals colorKey in all four channels, the colour
// of the second image is taken as it is.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadAlphaType for types outside 0 to 5.
KUVI_API kuvStatus kuviAlphaCompColorKey_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, uint8_t alpha1,
    const uint8_t* pSrc2, int32_t src2Step, uint8_t alpha2, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t colorKey[4], kuviAlphaType alphaType);

// Colours multiplied by their alpha, as the Premul types of kuviAlphaComp expect them: colour * alpha / opacity,
// rounded to the nearest. The alpha is the fourth channel or plane, which the result keeps. Images may overlap as
// in kuviAlphaCompC.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviAlphaPremul_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_8u_AP4R(const uint8_t* const pSrc[4], int32_t srcStep, uint8_t* const pDst[4],
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_8u_AP4IR(uint8_t* const pSrcDst[4], int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_16u_AP4R(const uint16_t* const pSrc[4], int32_t srcStep, uint16_t* const pDst[4],
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremul_16u_AP4IR(uint16_t* const pSrcDst[4], int32_t srcDstStep, kuviSize roiSize);

// Colours multiplied by one alpha. C1, C3 and C4 multiply every channel; AC4 and AP4 write the alpha into the
// fourth channel or plane of the result. In the in-place forms the alpha stands first. Otherwise as
// kuviAlphaPremul.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviAlphaPremulC_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_C1IR(uint8_t alpha, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_C3IR(uint8_t alpha, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_C4IR(uint8_t alpha, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t alpha, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_AC4IR(uint8_t alpha, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_AP4R(const uint8_t* const pSrc[4], int32_t srcStep, uint8_t alpha,
    uint8_t* const pDst[4], int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_8u_AP4IR(uint8_t alpha, uint8_t* const pSrcDst[4], int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_C1IR(uint16_t alpha, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_C3IR(uint16_t alpha, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_C4IR(uint16_t alpha, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t alpha, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_AC4IR(uint16_t alpha, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_AP4R(const uint16_t* const pSrc[4], int32_t srcStep, uint16_t alpha,
    uint16_t* const pDst[4], int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAlphaPremulC_16u_AP4IR(uint16_t alpha, uint16_t* const pSrcDst[4], int32_t srcDstStep,
    kuviSize roiSize);

// The first image, with the pixels of the second wherever a pixel of the first equals the key in all its channels.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep for steps below 1.
KUVI_API kuvStatus kuviCompColorKey_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, uint8_t colorKey);
KUVI_API kuvStatus kuviCompColorKey_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, const uint8_t colorKey[3]);
KUVI_API kuvStatus kuviCompColorKey_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, const uint8_t colorKey[4]);
KUVI_API kuvStatus kuviCompColorKey_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, uint16_t colorKey);
KUVI_API kuvStatus kuviCompColorKey_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, const uint16_t colorKey[3]);
KUVI_API kuvStatus kuviCompColorKey_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, const uint16_t colorKey[4]);
KUVI_API kuvStatus kuviCompColorKey_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, int16_t colorKey);
KUVI_API kuvStatus kuviCompColorKey_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, const int16_t colorKey[3]);
KUVI_API kuvStatus kuviCompColorKey_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, const int16_t colorKey[4]);

#ifdef __cplusplus
}
#endif

#endif
