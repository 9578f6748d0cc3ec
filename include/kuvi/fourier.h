// Fourier transforms of images: the FFT for sides that are powers of two, the DFT for any sides. Where both apply,
// they give the same results.
#ifndef KUVI_FOURIER_H
#define KUVI_FOURIER_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Which direction is divided by the number of pixels, N.
typedef int32_t FFTNormFlag;
enum {
  kuvFFTScaleForward = 1,
  kuvFFTScaleInverse = 2,
  kuvFFTScaleBoth = 4,  // each by the square root of N
  kuvFFTScaleNone = 8   // there and back gives N times the image
};

// The tables for images of one size, either complex (_C) or real (_R), for both directions and all channel layouts.
// The memory is the caller's: ask for its size, fill it, and use it for any number of images, also from several
// threads at once. It may be copied to an address that is the same modulo 64.
typedef struct FFT2DSpec FFT2DSpec;
typedef struct DFT2DSpec DFT2DSpec;

// The bytes of a specification, of the memory that only Init needs (which may be 0), and of the work buffer, for an
// image of 2^orderX by 2^orderY pixels. The hint changes nothing.
// Errors: kuvStatusNullPointer, kuvStatusBadOrder (orderX outside 0 to 30), kuvStatusBadFlag, kuvStatusBadOrder (an
// order outside 0 to 28, or sizes that 32 bits can't hold).
KUVI_API kuvStatus kuviFFTGetSize_C_32fc(int32_t orderX, int32_t orderY, FFTNormFlag flag, AccuracyHint hint,
    int32_t* pSpecSize, int32_t* pInitSize, int32_t* pBufferSize);
KUVI_API kuvStatus kuviFFTGetSize_R_32f(int32_t orderX, int32_t orderY, FFTNormFlag flag, AccuracyHint hint,
    int32_t* pSpecSize, int32_t* pInitSize, int32_t* pBufferSize);

// Fills a specification, which is of no use after an error. pMemInit may be null where its size is 0.
// Errors: kuvStatusBadOrder (outside 0 to 30), kuvStatusNullPointer, kuvStatusBadFlag, and for each side in turn
// kuvStatusBadOrder (as above) and kuvStatusNullPointer (pMemInit).
KUVI_API kuvStatus kuviFFTInit_C_32fc(int32_t orderX, int32_t orderY, FFTNormFlag flag, AccuracyHint hint,
    FFT2DSpec* pSpec, uint8_t* pMemInit);
KUVI_API kuvStatus kuviFFTInit_R_32f(int32_t orderX, int32_t orderY, FFTNormFlag flag, AccuracyHint hint,
    FFT2DSpec* pSpec, uint8_t* pMemInit);

// The same for an image of any size. Sides whose prime factors are small are fastest; with one above 47, a side takes
// two to ten times as long.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadFlag, and for each side in turn kuvStatusBadSize (2^27 or
// more; with large prime factors, 2^26), kuvStatusBadOrder (a power of two above 2^28) and in Init
// kuvStatusNullPointer (pMemInit); then kuvStatusBadSize (sizes that 32 bits can't hold).
KUVI_API kuvStatus kuviDFTGetSize_C_32fc(kuviSize roiSize, FFTNormFlag flag, AccuracyHint hint, int32_t* pSpecSize,
    int32_t* pInitSize, int32_t* pBufferSize);
KUVI_API kuvStatus kuviDFTGetSize_R_32f(kuviSize roiSize, FFTNormFlag flag, AccuracyHint hint, int32_t* pSpecSize,
    int32_t* pInitSize, int32_t* pBufferSize);
KUVI_API kuvStatus kuviDFTInit_C_32fc(kuviSize roiSize, FFTNormFlag flag, AccuracyHint hint, DFT2DSpec* pSpec,
    uint8_t* pMemInit);
KUVI_API kuvStatus kuviDFTInit_R_32f(kuviSize roiSize, FFTNormFlag flag, AccuracyHint hint, DFT2DSpec* pSpec,
    uint8_t* pMemInit);

// Complex images of the specification's size, W by H. Forward, F(u, v) is the sum of f(x, y) e^(-2πi (ux/W + vy/H));
// the inverse has the other sign. Calls at the same time need a work buffer each.
// Errors: kuvStatusNullPointer (pSpec), kuvStatusSpecMismatch, kuvStatusNullPointer (images), kuvStatusBadStep,
// kuvStatusNullPointer (pBuffer).
KUVI_API kuvStatus kuviFFTFwd_CToC_32fc_C1R(const kuv32fc* pSrc, int32_t srcStep, kuv32fc* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_CToC_32fc_C1IR(kuv32fc* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_CToC_32fc_C1R(const kuv32fc* pSrc, int32_t srcStep, kuv32fc* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_CToC_32fc_C1IR(kuv32fc* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_CToC_32fc_C1R(const kuv32fc* pSrc, int32_t srcStep, kuv32fc* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_CToC_32fc_C1IR(kuv32fc* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_CToC_32fc_C1R(const kuv32fc* pSrc, int32_t srcStep, kuv32fc* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_CToC_32fc_C1IR(kuv32fc* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);

// Real images to their packed spectra, each channel by itself; alpha is neither read nor written. Half of such a
// spectrum is the conjugate of the other half, so W by H floats hold it:
// - columns 2u - 1 and 2u hold the real and the imaginary parts of F(u, v) in row v, for 0 < u < W/2;
// - column 0 holds, from the top, F(0, 0), then the real and the imaginary part of F(0, v) for 0 < v < H/2, and at last
//   F(0, H/2) if H is even;
// - if W is even, the last column holds F(W/2, v) in the same way.
// Errors: as for complex images.
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_C1IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_C3IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_C4IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTFwd_RToPack_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_C1IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_C3IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_C4IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTFwd_RToPack_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);

// Packed spectra back to real images.
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_C1IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_C3IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_C4IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const FFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviFFTInv_PackToR_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, const FFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_C1IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_C3IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_C4IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DFT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDFTInv_PackToR_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, const DFT2DSpec* pSpec,
    uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
