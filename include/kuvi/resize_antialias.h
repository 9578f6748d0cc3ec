// Resizing with antialiasing: linear, cubic and Lanczos filters that widen where an image shrinks, so that every source
// pixel counts. An axis that is kept or enlarged has the filter's ordinary width.
//
// The steps, the tiles and the queries are those of kuvi/resize.h. Ask kuviResizeGetSize with the filter's
// interpolation and antialiasing 1. An axis has 2 * h taps, where h is the filter's radius (linear 1, cubic 2, Lanczos
// its lobes) times source length / destination length if that is above 1, rounded up. h is the border's width.
#ifndef KUVI_RESIZE_ANTIALIAS_H
#define KUVI_RESIZE_ANTIALIAS_H

#include "kuvi/resize.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- Inits. One specification serves 8u, 16u, 16s and 32f, whatever dataType an _L form was told; 64f needs one from a
// _64f form. pInitBuf must not be null, and is not needed once the Init has returned. A failed Init writes nothing.
// Statuses: kuvStatusNullPointer, kuvStatusNothingToDo (any side is 0), kuvStatusBadSize (a negative side),
// kuvStatusBadMode (Lanczos: other lobes than 2 and 3); with _L kuvStatusBadDataType (other than 8u, 16u, 16s and 32f)
// and kuvStatusSizeTooLarge (a side of 2^25 or more).

// The tent filter.
KUVI_API kuvStatus kuviResizeAntialiasingLinearInit(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec,
    uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeAntialiasingLinearInit_64f(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec,
    uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeAntialiasingLinearInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    ResizeSpec* pSpec, uint8_t* pInitBuf);

// The cubic filter with any parameters B and C: (0, 0.5) is the Catmull-Rom spline, (1, 0) the B-spline.
KUVI_API kuvStatus kuviResizeAntialiasingCubicInit(kuviSize srcSize, kuviSize dstSize, float valueB, float valueC,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeAntialiasingCubicInit_64f(kuviSize srcSize, kuviSize dstSize, double valueB, double valueC,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeAntialiasingCubicInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    float valueB, float valueC, ResizeSpec* pSpec, uint8_t* pInitBuf);

// The Lanczos filter of 2 or 3 lobes.
KUVI_API kuvStatus kuviResizeAntialiasingLanczosInit(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeAntialiasingLanczosInit_64f(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeAntialiasingLanczosInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    uint32_t numLobes, ResizeSpec* pSpec, uint8_t* pInitBuf);

// --- Calls. Each computes one tile, cut at the destination's edges, with the filter of its specification. Steps may be
// 0 or negative. The border is kuvBorderInMem, or kuvBorderReplicate, kuvBorderMirror or kuvBorderMirrorEdge with any
// sides in memory; it lies around the whole source. Under a filter that is wider than the source, a mirror goes back
// and forth until it arrives in the source, or beyond a side that is in memory. pBorderValue is not read.
//
// Integer results are saturated, and a NaN gives the lowest value. They are rounded in the caller's rounding mode,
// except in the rows and columns that have a tap beyond a side that is not in memory: there they are truncated, so that
// a flat 255 can give 254. A border in memory avoids that. Taps of weight 0 are multiplied like the others.
// With one channel, a tile of another width may round a sum differently, and an integer by 1.
//
// Statuses: kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusNothingToDo (a side of 0), kuvStatusSpecMismatch (not
// filled, or for the other width), kuvStatusBadSize, kuvStatusBadStep (no multiple of the element), kuvStatusOutOfRange
// (an offset outside the destination), kuvStatusBadMode (a specification without antialiasing), kuvStatusSpecMismatch
// (weights of the other precision). The warning kuvStatusTileTrimmed says that dstSize is larger than the destination,
// whatever the offset.
KUVI_API kuvStatus kuviResizeAntialiasing_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);

// The same with 64-bit steps, offsets and sizes.
KUVI_API kuvStatus kuviResizeAntialiasing_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst,
    int64_t dstStep, kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst,
    int64_t dstStep, kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst,
    int64_t dstStep, kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeAntialiasing_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
