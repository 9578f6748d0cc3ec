// The convolution of two images, and the search for a template in an image by cross-correlation or squared distance.
// In all of them, the result is undefined if the destination overlaps a source. Work buffers may lie at any address.
// A NaN or an infinity in a float image spoils results far beyond the windows that hold it, except in a kuviConv with
// kuvConvDirect: replace it first, as kuviThreshold_LTValGTVal does with the limits -FLT_MAX and FLT_MAX.
#ifndef KUVI_CONVOLUTION_H
#define KUVI_CONVOLUTION_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The bytes of the work buffer of a convolution with the same sizes and algType. dataType is kuvDataType8u, 16s or 32f.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadAlgorithm (the method), kuvStatusBadChannelCount; then,
// with 0 written, kuvStatusBadAlgorithm (the shape), kuvStatusBadDataType, kuvStatusBadSize (the valid shape of images
// of which neither fits into the other), kuvStatusBadOrder (too large for the FFT) and kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviConvGetBufferSize(kuviSize src1Size, kuviSize src2Size, kuviDataType dataType,
    int32_t numChannels, ConvAlgType algType, int32_t* pBufferSize);

// The convolution of two images, channel by channel: dst(x, y) is the sum of src1(x - i, y - j) * src2(i, j). Either
// may be the smaller one, the kernel. Integer sums are multiplied by the divisor's reciprocal as a float, rounded with
// ties to even, and saturated; the direct full 8u convolution of images under 4 pixels wide rounds halves up. 16s sums
// are floats, so where large products cancel an error stays.
// algType is a method (kuvConvAuto, kuvConvDirect or kuvConvFFT; they differ in rounding) joined with a shape:
//   kuvConvFull   (w1 + w2 - 1) x (h1 + h2 - 1) results; pixels outside the images are 0
//   kuvConvValid  (|w1 - w2| + 1) x (|h1 - h2| + 1) results: those of the full shape that need no such pixel
// Errors: kuvStatusNullPointer (an image), kuvStatusBadSize, kuvStatusBadStep (below 1), kuvStatusNullPointer (the
// buffer), kuvStatusZeroDivisor, kuvStatusBadAlgorithm, and the last three of kuviConvGetBufferSize. Last,
// kuvStatusBadStep for a destination step below the row, but only in the valid shape of 32f and 16s with one channel,
// and only with kuvConvDirect or, with kuvConvAuto, a kernel of fewer than 225 (32f) or 400 (16s) pixels.
KUVI_API kuvStatus kuviConv_32f_C1R(const float* pSrc1, int32_t src1Step, kuviSize src1Size, const float* pSrc2,
    int32_t src2Step, kuviSize src2Size, float* pDst, int32_t dstStep, ConvAlgType algType, uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_32f_C3R(const float* pSrc1, int32_t src1Step, kuviSize src1Size, const float* pSrc2,
    int32_t src2Step, kuviSize src2Size, float* pDst, int32_t dstStep, ConvAlgType algType, uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_32f_C4R(const float* pSrc1, int32_t src1Step, kuviSize src1Size, const float* pSrc2,
    int32_t src2Step, kuviSize src2Size, float* pDst, int32_t dstStep, ConvAlgType algType, uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_16s_C1R(const int16_t* pSrc1, int32_t src1Step, kuviSize src1Size, const int16_t* pSrc2,
    int32_t src2Step, kuviSize src2Size, int16_t* pDst, int32_t dstStep, int32_t divisor, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_16s_C3R(const int16_t* pSrc1, int32_t src1Step, kuviSize src1Size, const int16_t* pSrc2,
    int32_t src2Step, kuviSize src2Size, int16_t* pDst, int32_t dstStep, int32_t divisor, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_16s_C4R(const int16_t* pSrc1, int32_t src1Step, kuviSize src1Size, const int16_t* pSrc2,
    int32_t src2Step, kuviSize src2Size, int16_t* pDst, int32_t dstStep, int32_t divisor, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, kuviSize src1Size, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize src2Size, uint8_t* pDst, int32_t dstStep, int32_t divisor, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, kuviSize src1Size, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize src2Size, uint8_t* pDst, int32_t dstStep, int32_t divisor, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviConv_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, kuviSize src1Size, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize src2Size, uint8_t* pDst, int32_t dstStep, int32_t divisor, ConvAlgType algType,
    uint8_t* pBuffer);

// The bytes of the work buffer of a search with the same sizes and algType, for every type of pixels.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also a template that is wider or higher than the source),
// kuvStatusBadAlgorithm; then, with 0 written, kuvStatusBadOrder (too large for the FFT) and kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviCrossCorrNormGetBufferSize(kuviSize srcRoiSize, kuviSize tplRoiSize, ConvAlgType algType,
    int32_t* pBufferSize);
KUVI_API kuvStatus kuviSqrDistanceNormGetBufferSize(kuviSize srcRoiSize, kuviSize tplRoiSize, ConvAlgType algType,
    int32_t* pBufferSize);

// For each place of a template of w x h pixels, the sum of its products with the window of the source that it covers.
// Pixels outside the source are 0. algType joins a shape, a normalisation and a method. Result (x, y) has the
// template's first pixel on this pixel of a source of W x H:
//   kuvConvFull   (x - (w - 1), y - (h - 1)), for (W + w - 1) x (H + h - 1) results
//   kuvConvValid  (x, y), for (W - w + 1) x (H - h + 1) results
//   kuvConvSame   (x - w / 2, y - h / 2), for W x H results
// kuvConvNorm divides by the L2 norms of template and window; kuvConvNormCoefficient subtracts their means first, which
// gives the correlation coefficient, from -1 to 1. A window whose norm is all but 0 (with kuvConvNorm, below 0.00035)
// gives 0.
// The work is done with the FFT whatever the method says; only coefficients of 8u and 32f sources in the valid shape,
// up to 64 in a row, may be summed directly. kuvConvFFT forbids that, and is several times faster for large templates
// with at most 27 results in a row. 8u results are multiplied by 2^-scaleFactor, rounded with ties to even (direct
// ones: halves up) and saturated.
// Errors: kuvStatusNullPointer (an image), kuvStatusBadSize, kuvStatusBadStep (below 1), kuvStatusNullPointer (the
// buffer), and from kuvStatusBadAlgorithm on those of the size query.
KUVI_API kuvStatus kuviCrossCorrNorm_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, const float* pTpl,
    int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType algType, uint8_t* pBuffer);
KUVI_API kuvStatus kuviCrossCorrNorm_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint16_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviCrossCorrNorm_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint8_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviCrossCorrNorm_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint8_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, uint8_t* pDst, int32_t dstStep, int32_t scaleFactor,
    ConvAlgType algType, uint8_t* pBuffer);

// For each place of a template, the sum of its squared differences from the window that it covers. Shapes, scale factor
// and errors are those of the cross-correlation. Rounding may leave a perfect match slightly above or below 0.
// kuvConvNorm divides by the L2 norms of template and window, which in bright images of little contrast leaves little
// but rounding: take plain distances there. Where the window's norm is below 0.00035 the result is the distance times
// 2^23, without the scale factor. kuvConvNormCoefficient is refused.
KUVI_API kuvStatus kuviSqrDistanceNorm_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const float* pTpl, int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviSqrDistanceNorm_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint16_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviSqrDistanceNorm_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint8_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType algType,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviSqrDistanceNorm_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint8_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, uint8_t* pDst, int32_t dstStep, int32_t scaleFactor,
    ConvAlgType algType, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
