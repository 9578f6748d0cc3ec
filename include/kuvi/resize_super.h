// Super-sampling: a reduction in which each destination pixel is the mean of the source area that it covers.
//
// It takes the steps and the queries of kuvi/resize.h, with the interpolation kuvInterpSuper. It needs no border.
#ifndef KUVI_RESIZE_SUPER_H
#define KUVI_RESIZE_SUPER_H

#include "kuvi/resize.h"

#ifdef __cplusplus
extern "C" {
#endif

// One specification serves all types and layouts. A failed Init writes nothing.
// Statuses: kuvStatusNullPointer, kuvStatusNothingToDo (any side is 0), kuvStatusBadSize (a negative side, or an
// enlargement); with _L kuvStatusSizeTooLarge (a side of 2^25 or more) and kuvStatusBadDataType.
KUVI_API kuvStatus kuviResizeSuperInit_8u(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperInit_16u(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperInit_16s(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperInit_32f(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    ResizeSpec* pSpec);

// The reduced image is moved right and down by shiftX and shiftY destination pixels; less than 1e-10 counts as 0.
// Destination pixels that it doesn't reach keep their values; the source region of a tile of such can have a side of 0
// or less. With smoothEdge 0 a pixel is reached if half of it is covered, and the source's edge pixels fill the rest.
// Otherwise a partly covered pixel is blended: its old value with that of its nearest wholly covered neighbour in the
// tile, by its coverage; a tile without one stays as it is. Near the first and the last column or row that a tile
// writes on a shifted axis, results are truncated where all others are rounded: integers can be 1 nearer to 0 there
// (with smoothEdge, 2), and depend on the tiling. pBorderValue is not read.
// Statuses: as above, then kuvStatusBadBorder (not kuvBorderTransparent), kuvStatusBadChannelCount (not 1, 3 or 4).
KUVI_API kuvStatus kuviResizeSuperShiftInit_8u(kuviSize srcSize, kuviSize dstSize, double shiftX, double shiftY,
    kuviBorderType border, const uint8_t* pBorderValue, int32_t smoothEdge, int32_t numChannels, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperShiftInit_16u(kuviSize srcSize, kuviSize dstSize, double shiftX, double shiftY,
    kuviBorderType border, const uint16_t* pBorderValue, int32_t smoothEdge, int32_t numChannels, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperShiftInit_16s(kuviSize srcSize, kuviSize dstSize, double shiftX, double shiftY,
    kuviBorderType border, const int16_t* pBorderValue, int32_t smoothEdge, int32_t numChannels, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeSuperShiftInit_32f(kuviSize srcSize, kuviSize dstSize, double shiftX, double shiftY,
    kuviBorderType border, const float* pBorderValue, int32_t smoothEdge, int32_t numChannels, ResizeSpec* pSpec);

// One tile, cut to the destination. It reads only the region that kuviResizeGetSrcRoi names. Sums are floats, and
// integer results are rounded in the caller's mode; 16-bit images that are halved on both axes always round halves to
// even. The last bit of a sum can depend on where the tile begins and ends. Equal sizes without a shift are copied;
// otherwise -0 becomes 0. An infinity or a NaN reaches only the pixels that cover it.
// Statuses: kuvStatusNullPointer, kuvStatusNothingToDo (a side of 0), kuvStatusSpecMismatch, kuvStatusBadSize,
// kuvStatusBadStep (no multiple of the element), kuvStatusOutOfRange (an offset outside the destination),
// kuvStatusBadMode (a specification for antialiasing), kuvStatusSpecMismatch (one for another interpolation); the
// warnings kuvStatusTileTrimmed (a tile larger than the destination), else kuvStatusNothingToDo (the shifted image
// misses the tile, or with smoothEdge covers no pixel of it wholly).
KUVI_API kuvStatus kuviResizeSuper_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeSuper_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
