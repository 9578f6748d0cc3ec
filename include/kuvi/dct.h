// Cosine transforms, of whole images and of blocks of 8 x 8. All are orthonormal: along a line of N samples,
// coefficient k is the sum of x(n) cos(π (2n + 1) k / 2N), times the square root of 2 / N, or of 1 / N for k = 0.
// Coefficient (u, v) lies where pixel (u, v) does.
#ifndef KUVI_DCT_H
#define KUVI_DCT_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- Whole images.

// The tables for images of one size and one direction, in all channel layouts. The memory is the caller's: ask for its
// size, fill it, and use it for any number of images, also from several threads at once. It may be copied to an
// address that is the same modulo 64.
typedef struct DCT2DSpec DCT2DSpec;

// The bytes of a specification, of the memory that only Init needs (which may be 0), and of the work buffer.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (an empty image; a side of 2^28 or more, or of more than 2^25 that is
// no power of two; sizes that 32 bits can't hold).
KUVI_API kuvStatus kuviDCTFwdGetSize_32f(kuviSize roiSize, int32_t* pSizeSpec, int32_t* pSizeInit, int32_t* pSizeBuf);
KUVI_API kuvStatus kuviDCTInvGetSize_32f(kuviSize roiSize, int32_t* pSizeSpec, int32_t* pSizeInit, int32_t* pSizeBuf);

// Fills a specification, which is of no use after an error. pMemInit may be null where its size is 0.
// Errors: kuvStatusNullPointer (pSpec), and for each side in turn kuvStatusBadSize and kuvStatusNullPointer (pMemInit).
KUVI_API kuvStatus kuviDCTFwdInit_32f(DCT2DSpec* pSpec, kuviSize roiSize, uint8_t* pMemInit);
KUVI_API kuvStatus kuviDCTInvInit_32f(DCT2DSpec* pSpec, kuviSize roiSize, uint8_t* pMemInit);

// An image of the specification's size, W by H, to its coefficients and back, each channel by itself; alpha is neither
// read nor written. The destination may be the source. Powers of two are several times faster than other sides.
// Errors: kuvStatusNullPointer (pSpec), kuvStatusSpecMismatch, kuvStatusNullPointer (images), kuvStatusBadStep,
// kuvStatusNullPointer (pBuffer; the inverse of C4 and AC4 asks for it right after pSpec).
KUVI_API kuvStatus kuviDCTFwd_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTFwd_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTFwd_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTFwd_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTInv_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTInv_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTInv_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviDCTInv_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    const DCT2DSpec* pSpec, uint8_t* pBuffer);

// --- Blocks of 8 x 8. Without a step, a block is 64 values, row after row.
// Errors of all: kuvStatusNullPointer, kuvStatusBadStep.

// In floats.
KUVI_API kuvStatus kuviDCT8x8Fwd_32f_C1(const float* pSrc, float* pDst);
KUVI_API kuvStatus kuviDCT8x8Fwd_32f_C1I(float* pSrcDst);
KUVI_API kuvStatus kuviDCT8x8Inv_32f_C1(const float* pSrc, float* pDst);
KUVI_API kuvStatus kuviDCT8x8Inv_32f_C1I(float* pSrcDst);

// Forward in fixed point. For samples from -256 to 255, a coefficient is less than 1 from the exact one; beyond them
// the sums overflow. addVal is added to every sample first, and wraps in 16 bits.
KUVI_API kuvStatus kuviDCT8x8Fwd_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8Fwd_16s_C1I(int16_t* pSrcDst);
KUVI_API kuvStatus kuviDCT8x8Fwd_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8Fwd_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8FwdLS_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int16_t addVal);

// Inverse in fixed point. In a block whose samples all lie from -256 to 255, they are within 1 of the rounded exact
// ones; none ever leaves -512 to 511.
KUVI_API kuvStatus kuviDCT8x8Inv_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8Inv_16s_C1I(int16_t* pSrcDst);
KUVI_API kuvStatus kuviDCT8x8Inv_16s_C1R(const int16_t* pSrc, int16_t* pDst, int32_t dstStep);

// The same, saturated to bytes. LSClip first adds addVal, which wraps in 16 bits; and at last it raises each byte to
// clipDown and then lowers it to clipUp.
KUVI_API kuvStatus kuviDCT8x8Inv_16s8u_C1R(const int16_t* pSrc, uint8_t* pDst, int32_t dstStep);
KUVI_API kuvStatus kuviDCT8x8InvLSClip_16s8u_C1R(const int16_t* pSrc, uint8_t* pDst, int32_t dstStep, int16_t addVal,
    uint8_t clipDown, uint8_t clipUp);

// The inverse with twice the range: accurate for blocks from -512 to 511, and never beyond -1024 to 1023.
KUVI_API kuvStatus kuviDCT8x8Inv_A10_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8Inv_A10_16s_C1I(int16_t* pSrcDst);

// The inverse as if all coefficients outside the top left 4 x 4 or 2 x 2 were 0. They are not read.
KUVI_API kuvStatus kuviDCT8x8Inv_4x4_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8Inv_4x4_16s_C1I(int16_t* pSrcDst);
KUVI_API kuvStatus kuviDCT8x8Inv_2x2_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8Inv_2x2_16s_C1I(int16_t* pSrcDst);

// The inverse at a half or a quarter of the size: 16 or 4 values, each the mean of a square of samples. Those of To2x2
// stay within -256 to 255. In place, the rest of the block stays as it is.
KUVI_API kuvStatus kuviDCT8x8To4x4Inv_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8To4x4Inv_16s_C1I(int16_t* pSrcDst);
KUVI_API kuvStatus kuviDCT8x8To2x2Inv_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviDCT8x8To2x2Inv_16s_C1I(int16_t* pSrcDst);

// Coefficients from rows into the order of their diagonals (0, 1, 8, 16, 9, 2, ...), and back.
KUVI_API kuvStatus kuviZigzagFwd8x8_16s_C1(const int16_t* pSrc, int16_t* pDst);
KUVI_API kuvStatus kuviZigzagInv8x8_16s_C1(const int16_t* pSrc, int16_t* pDst);

#ifdef __cplusplus
}
#endif

#endif
