// Resizing: nearest neighbour, linear, cubic and Lanczos, and the filter resize.
//
// A resize takes four steps: kuviResizeGetSize, an Init, kuviResizeGetBufferSize, and the call. A call computes one
// tile of the destination, which may be all of it. pDst points to the tile's first pixel, dstOffset says where that
// lies in the destination, and pSrc points to the source pixel that kuviResizeGetSrcOffset names for this offset. Taps
// may lie before that pixel. Tiles may be computed at the same time, with one specification and a work buffer each.
//
// The centre of destination pixel d lies at (d + 0.5) * source length / destination length - 0.5 in the source. Filters
// are not widened where an image shrinks; resize_antialias.h does that. Integer results are saturated, and rounded in
// the caller's mode; 8u in fast mode and the filter resize have their own.
#ifndef KUVI_RESIZE_H
#define KUVI_RESIZE_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The sizes and the weights of one resize, in the caller's memory. It serves the queries and calls of its own width:
// those with _L only if its Init had _L.
typedef struct ResizeSpec ResizeSpec;

// How 8u images are computed: with weights in 16384ths and integers, or in floats like the other types.
typedef int32_t ResizeMode;
enum { kuvResizeModeFast = 1, kuvResizeModeAccurate = 2 };

// --- Queries.

// The bytes of a specification and of the buffer that its Init asks for. interpolation is kuvInterpNearest, Linear,
// Cubic, Super or Lanczos; antialiasing is 0 or 1. 64f has only linear, and with antialiasing also cubic and Lanczos;
// with _L only linear without it.
// Statuses: kuvStatusNullPointer, kuvStatusNothingToDo (a side of 0), kuvStatusBadSize, kuvStatusBadInterpolation; with
// _L kuvStatusBadDataType, kuvStatusBadMode (64f with antialiasing) and kuvStatusSizeTooLarge (a side of 2^25 or more);
// kuvStatusBadMode (interpolation 0, or one that 64f lacks), kuvStatusBadSize (a source side below 2 for linear or 4
// for cubic and Lanczos; super-sampling that enlarges), kuvStatusSizeTooLarge. The warning kuvStatusNoAntialiasing
// comes with the plain sizes of nearest and super-sampling.
KUVI_API kuvStatus kuviResizeGetSize_8u(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    uint32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);
KUVI_API kuvStatus kuviResizeGetSize_16u(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    uint32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);
KUVI_API kuvStatus kuviResizeGetSize_16s(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    uint32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);
KUVI_API kuvStatus kuviResizeGetSize_32f(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    uint32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);
KUVI_API kuvStatus kuviResizeGetSize_64f(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    uint32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);
KUVI_API kuvStatus kuviResizeGetSize_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    uint32_t interpolation, int32_t antialiasing, int64_t* pSpecSize, int64_t* pInitBufSize);

// The bytes of the work buffer for tiles of up to dstSize, with 1, 3 or 4 channels.
// Statuses: kuvStatusNullPointer, kuvStatusNothingToDo (a side of 0), kuvStatusSpecMismatch, kuvStatusBadChannelCount,
// kuvStatusBadSize, kuvStatusSizeTooLarge; the warning kuvStatusTileTrimmed (a tile larger than the destination).
KUVI_API kuvStatus kuviResizeGetBufferSize_8u(const ResizeSpec* pSpec, kuviSize dstSize, uint32_t numChannels,
    int32_t* pBufSize);
KUVI_API kuvStatus kuviResizeGetBufferSize_16u(const ResizeSpec* pSpec, kuviSize dstSize, uint32_t numChannels,
    int32_t* pBufSize);
KUVI_API kuvStatus kuviResizeGetBufferSize_16s(const ResizeSpec* pSpec, kuviSize dstSize, uint32_t numChannels,
    int32_t* pBufSize);
KUVI_API kuvStatus kuviResizeGetBufferSize_32f(const ResizeSpec* pSpec, kuviSize dstSize, uint32_t numChannels,
    int32_t* pBufSize);
KUVI_API kuvStatus kuviResizeGetBufferSize_64f(const ResizeSpec* pSpec, kuviSize dstSize, uint32_t numChannels,
    int32_t* pBufSize);
KUVI_API kuvStatus kuviResizeGetBufferSize_L(const ResizeSpec* pSpec, kuviSizeL dstSize, uint32_t numChannels,
    int64_t* pBufSize);

// How many pixels a call may read beyond each side of a tile's source region. With kuvBorderMirror, a tile within the
// first half pixel of the source reads one more to the right or below.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch.
KUVI_API kuvStatus kuviResizeGetBorderSize_8u(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize);
KUVI_API kuvStatus kuviResizeGetBorderSize_16u(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize);
KUVI_API kuvStatus kuviResizeGetBorderSize_16s(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize);
KUVI_API kuvStatus kuviResizeGetBorderSize_32f(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize);
KUVI_API kuvStatus kuviResizeGetBorderSize_64f(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize);
KUVI_API kuvStatus kuviResizeGetBorderSize_L(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize);

// The source pixel to which pSrc points for a tile at dstOffset: the one in which the tile's first pixel begins.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch, kuvStatusOutOfRange (an offset outside the destination).
KUVI_API kuvStatus kuviResizeGetSrcOffset_8u(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeGetSrcOffset_16u(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeGetSrcOffset_16s(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeGetSrcOffset_32f(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeGetSrcOffset_64f(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeGetSrcOffset_L(const ResizeSpec* pSpec, kuviPointL dstOffset, kuviPointL* pSrcOffset);

// The source region of a tile, without its border. A small tile of an enlargement can have a side of 0 there: its taps
// all lie in the border.
// Statuses: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusSpecMismatch, kuvStatusOutOfRange; the warning
// kuvStatusTileTrimmed (a tile larger than the destination).
KUVI_API kuvStatus kuviResizeGetSrcRoi_8u(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviSize dstSize,
    kuviPoint* pSrcOffset, kuviSize* pSrcSize);
KUVI_API kuvStatus kuviResizeGetSrcRoi_16u(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviSize dstSize,
    kuviPoint* pSrcOffset, kuviSize* pSrcSize);
KUVI_API kuvStatus kuviResizeGetSrcRoi_16s(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviSize dstSize,
    kuviPoint* pSrcOffset, kuviSize* pSrcSize);
KUVI_API kuvStatus kuviResizeGetSrcRoi_32f(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviSize dstSize,
    kuviPoint* pSrcOffset, kuviSize* pSrcSize);
KUVI_API kuvStatus kuviResizeGetSrcRoi_64f(const ResizeSpec* pSpec, kuviPoint dstOffset, kuviSize dstSize,
    kuviPoint* pSrcOffset, kuviSize* pSrcSize);
KUVI_API kuvStatus kuviResizeGetSrcRoi_L(const ResizeSpec* pSpec, kuviPointL dstOffset, kuviSizeL dstSize,
    kuviPointL* pSrcOffset, kuviSizeL* pSrcSize);

// --- Inits. Their statuses begin with kuvStatusNullPointer, kuvStatusNothingToDo (any side is 0) and kuvStatusBadSize
// (a negative side). With _L they end with kuvStatusSizeTooLarge (a side of 2^25 or more). An Init that fails writes
// nothing. pInitBuf, where there is one, must not be null, and is not needed once the Init has returned.

// Further errors: kuvStatusBadDataType (other than 8u, 16u, 16s and 32f).
KUVI_API kuvStatus kuviResizeNearestInit_8u(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeNearestInit_16u(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeNearestInit_16s(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeNearestInit_32f(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeNearestInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    ResizeSpec* pSpec);

// 8u is in fast mode, unless the hint is kuvHintAccurate. One specification serves 16u, 16s, 32f and accurate 8u.
// Further errors: kuvStatusBadSize (a source side of 1), kuvStatusBadDataType.
KUVI_API kuvStatus kuviResizeLinearInit_8u(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeLinearInit_16u(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeLinearInit_16s(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeLinearInit_32f(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeLinearInit_64f(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeLinearInit_8u_L(kuviSizeL srcSize, kuviSizeL dstSize, AccuracyHint hint,
    ResizeSpec* pSpec);
KUVI_API kuvStatus kuviResizeLinearInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    ResizeSpec* pSpec);

// The cubic filter with the parameters B and C: (0, 0.5) is the Catmull-Rom spline, (1, 0) the B-spline. The mode is
// accurate, which serves every type, unless the hint is kuvHintFast.
// Further errors: kuvStatusBadSize (a source side below 4), kuvStatusBadDataType.
KUVI_API kuvStatus kuviResizeCubicInit_8u(kuviSize srcSize, kuviSize dstSize, float valueB, float valueC,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeCubicInit_16u(kuviSize srcSize, kuviSize dstSize, float valueB, float valueC,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeCubicInit_16s(kuviSize srcSize, kuviSize dstSize, float valueB, float valueC,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeCubicInit_32f(kuviSize srcSize, kuviSize dstSize, float valueB, float valueC,
    ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeCubicInit_8u_L(kuviSizeL srcSize, kuviSizeL dstSize, float valueB, float valueC,
    AccuracyHint hint, ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeCubicInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, float valueB,
    float valueC, ResizeSpec* pSpec, uint8_t* pInitBuf);

// The Lanczos filter of 2 or 3 lobes. The mode is accurate, which serves every type, unless the hint is kuvHintFast.
// Further errors: kuvStatusBadMode (other lobes), kuvStatusBadDataType, kuvStatusBadSize (a source side below twice the
// lobes).
KUVI_API kuvStatus kuviResizeLanczosInit_8u(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes, ResizeSpec* pSpec,
    uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeLanczosInit_16u(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes, ResizeSpec* pSpec,
    uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeLanczosInit_16s(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes, ResizeSpec* pSpec,
    uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeLanczosInit_32f(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes, ResizeSpec* pSpec,
    uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeLanczosInit_8u_L(kuviSizeL srcSize, kuviSizeL dstSize, uint32_t numLobes,
    AccuracyHint hint, ResizeSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeLanczosInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    uint32_t numLobes, ResizeSpec* pSpec, uint8_t* pInitBuf);

// Rebuilds a linear, cubic or Lanczos specification in the other mode; nothing else may use it meanwhile.
// Errors: kuvStatusNullPointer, kuvStatusBadMode (no mode), kuvStatusSpecMismatch, kuvStatusBadMode (antialiasing; fast
// mode for another interpolation, or after a linear Init or kuviResizeLanczosInit_L for another type than 8u).
KUVI_API kuvStatus kuviResizeSetMode(ResizeMode hint, ResizeSpec* pSpec);

// --- Calls. A tile is cut at the destination's edges. Steps may be 0 or negative. A border is kuvBorderInMem, or a
// kind with any of its sides in memory; it lies around the whole source, not around a tile's part. pBorderValue is not
// read.
// Statuses: kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusNothingToDo (a side of 0), kuvStatusSpecMismatch (not
// filled, for the other width, or with weights for another type), kuvStatusBadSize, kuvStatusBadStep (no multiple of
// the element), kuvStatusOutOfRange (an offset outside the destination), kuvStatusBadMode (antialiasing),
// kuvStatusSpecMismatch (another interpolation), kuvStatusBadMode (fast mode for another type than 8u). The warning
// kuvStatusTileTrimmed says that dstSize is larger than the destination, whatever the offset.

// Each pixel is the bits of the source pixel under its centre; of two, the first.
KUVI_API kuvStatus kuviResizeNearest_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeNearest_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, const ResizeSpec* pSpec, uint8_t* pBuffer);

// A blend of 2 x 2 pixels. Borders: kuvBorderReplicate; without _L also kuvBorderMirror and kuvBorderMirrorEdge. Pixels
// with taps beyond a side that is not in memory are rounded a little differently from the others.
KUVI_API kuvStatus kuviResizeLinear_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_64f_C3R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_64f_C4R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_64f_C1R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_64f_C3R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLinear_64f_C4R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const double* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);

// A weighted sum of 4 x 4 pixels. Borders: kuvBorderReplicate; without _L also kuvBorderMirror and kuvBorderMirrorEdge.
// In accurate mode the last bit of a sum depends on whether a tap lies beyond a side that is not in memory, and with
// one channel on the width of the tile.
KUVI_API kuvStatus kuviResizeCubic_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeCubic_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);

// A weighted sum of 4 x 4 or 6 x 6 pixels, with weights that are good to four decimals. Borders: kuvBorderReplicate.
KUVI_API kuvStatus kuviResizeLanczos_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const int16_t* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const uint16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const int16_t* pBorderValue,
    const ResizeSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeLanczos_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstOffset, kuviSizeL dstSize, kuviBorderType border, const float* pBorderValue, const ResizeSpec* pSpec,
    uint8_t* pBuffer);

// --- The filter resize: whole images, with a windowed sinc of three lobes that is widened where an axis shrinks. Edges
// are replicated. The weights are 512ths: to reduce by more than 30, take kuvi/resize_antialias.h. On axes of thousands
// of pixels the Hann kind can drift by up to half a source pixel towards the far end; Lanczos keeps its place.

typedef int32_t kuviResizeFilterType;
enum { kuvResizeFilterHann = 0, kuvResizeFilterLanczos = 1 };

// The weights of one resize and its work area, in the caller's memory. It serves one call at a time.
typedef struct ResizeFilterState ResizeFilterState;

// The bytes of a state.
// Errors: kuvStatusBadSize, kuvStatusBadMode (another filter), kuvStatusNullPointer, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviResizeFilterGetSize_8u_C1R(kuviSize srcSize, kuviSize dstSize, kuviResizeFilterType filter,
    int32_t* pSize);

// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMode, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviResizeFilterInit_8u_C1R(ResizeFilterState* pState, kuviSize srcSize, kuviSize dstSize,
    kuviResizeFilterType filter);

// Unless the two sizes are equal, the destination may overlap the source.
// Errors: kuvStatusNullPointer; kuvStatusBadStep (below 1) and kuvStatusBadSize for the source, then for the
// destination; kuvStatusSpecMismatch (a state that was not filled, or for other sizes).
KUVI_API kuvStatus kuviResizeFilter_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcSize, uint8_t* pDst,
    int32_t dstStep, kuviSize dstSize, ResizeFilterState* pState);

#ifdef __cplusplus
}
#endif

#endif
