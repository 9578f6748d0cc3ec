// How alike images are: dot products, a quality index, and sums of absolute differences.
#ifndef KUVI_SIMILARITY_H
#define KUVI_SIMILARITY_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Dot products of two images: for each channel the sum of the products of their pixels, in double precision. C1
// writes one double, C3 and AC4 three, C4 four. Steps are the bytes between rows; they may be negative.
// Products are added pixel after pixel, from the top down, so results are the same everywhere; sums of integers
// are exact up to 2^53.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also a step of 0).
KUVI_API kuvStatus kuviDotProd_8u64f_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_8u64f_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_8u64f_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_8u64f_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16u64f_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16u64f_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16u64f_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16u64f_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16s64f_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16s64f_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16s64f_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_16s64f_AC4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32u64f_C1R(const uint32_t* pSrc1, int32_t src1Step, const uint32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32u64f_C3R(const uint32_t* pSrc1, int32_t src1Step, const uint32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32u64f_C4R(const uint32_t* pSrc1, int32_t src1Step, const uint32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32u64f_AC4R(const uint32_t* pSrc1, int32_t src1Step, const uint32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32s64f_C1R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32s64f_C3R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32s64f_C4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32s64f_AC4R(const int32_t* pSrc1, int32_t src1Step, const int32_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32f64f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32f64f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32f64f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pDp);
KUVI_API kuvStatus kuviDotProd_32f64f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pDp);

// Weighted sums of rows: element x of pDst is the sum of ppSrc[k][x] * pTaps[k] for all k below tapsCount. The
// rows have `width` elements each; pDst may be one of them, but not overlap one otherwise.
// The first of one or two rows is copied if its tap is 1, and passed over, NaNs included, if its tap is 0. Results
// are rounded to the element type after each step, always in the same order for a pDst that is aligned to its
// elements.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (a width or number of rows below 1), kuvStatusNullPointer (a
// missing row).
KUVI_API kuvStatus kuviDotProdCol_32f_L2(const float* const* ppSrc, const float* pTaps, int32_t tapsCount,
    float* pDst, int32_t width);
KUVI_API kuvStatus kuviDotProdCol_64f_L2(const double* const* ppSrc, const double* pTaps, int32_t tapsCount,
    double* pDst, int32_t width);

// How alike two images are, as the universal image quality index of each channel says it: 1 for equal images, less
// for lost correlation, another brightness or another contrast. It is taken once over the whole region. C1 writes
// one float, C3 and AC4 three.
// pBuffer needs the bytes that kuviQualityIndexGetBufferSize gives for the type, kuvDataType8u, 16u or 32f, the
// layout and the size of the images; its address may be any.
// A channel that is constant in both images, or has a mean of 0 in both, has no index: it gets a NaN, and the call
// answers kuvStatusQualityUndefined when all channels are written. Very small values have none either (floats of a few
// thousandths and less): multiply both images by the same number first, which leaves the index as it is.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step below 1). The size query:
// kuvStatusNullPointer, kuvStatusBadSize (also where the buffer would pass 2^31 - 1 bytes), kuvStatusBadDataType,
// kuvStatusBadChannel.
KUVI_API kuvStatus kuviQualityIndexGetBufferSize(kuviDataType dataType, kuviChannelCode channels, kuviSize roiSize,
    int32_t* pBufferSize);
KUVI_API kuvStatus kuviQualityIndex_8u32f_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_8u32f_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_8u32f_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_16u32f_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_16u32f_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_16u32f_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);
KUVI_API kuvStatus kuviQualityIndex_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer);

// Sums of absolute differences between a template and every place of an image where it fits: an image of
// (srcRoiSize.width - tplRoiSize.width + 1) x (srcRoiSize.height - tplRoiSize.height + 1) elements, 0 where the
// template is found unchanged. A template larger than the image leaves nothing to write. The only method is
// kuvConvValid.
// Sfs: the exact sum is multiplied by 2^-scaleFactor, rounded with halves to even, and saturated; of the factor
// only the lowest five bits count. Floats are summed in single precision; their last bits depend on where the rows
// of the template lie within 16 bytes.
// Errors: kuvStatusNullPointer, kuvStatusBadStep (below 1, or no multiple of the element's size),
// kuvStatusBadSize, kuvStatusBadMode (another method, or a destination that overlaps the image or the template),
// kuvStatusBadArgument (a negative scaleFactor).
// No buffer is needed: kuviSADGetBufferSize answers 0 bytes for one channel of 8u, 16u, 16s or 32f. Its errors:
// kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadMode.
KUVI_API kuvStatus kuviSADGetBufferSize(kuviSize srcRoiSize, kuviSize tplRoiSize, kuviDataType dataType,
    int32_t numChannels, ConvAlgType method, int32_t* pBufferSize);
KUVI_API kuvStatus kuviSAD_8u32s_C1RSfs(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint8_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, int32_t* pDst, int32_t dstStep, ConvAlgType method,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSAD_16u32s_C1RSfs(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const uint16_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, int32_t* pDst, int32_t dstStep, ConvAlgType method,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSAD_16s32s_C1RSfs(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    const int16_t* pTpl, int32_t tplStep, kuviSize tplRoiSize, int32_t* pDst, int32_t dstStep, ConvAlgType method,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSAD_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, const float* pTpl,
    int32_t tplStep, kuviSize tplRoiSize, float* pDst, int32_t dstStep, ConvAlgType method);

#ifdef __cplusplus
}
#endif

#endif
