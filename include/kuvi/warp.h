// Affine and perspective warps. Each destination pixel is mapped back to a point of the source and interpolated there.
// Pixel (i, j) is the point x = i, y = j; geometry.h describes the coefficients and helps to find them.
//
//   1. Ask kuviWarpAffineGetSize or kuviWarpPerspectiveGetSize for the size of a specification, and allocate it.
//   2. Fill it with the Init of the same interpolation and the same arguments.
//   3. Ask kuviWarpGetBufferSize for the size of a work buffer, and allocate it.
//   4. Warp the destination, whole or tile by tile. Calls at the same time share the specification, not the buffer.
//
// All sizes depend on the coefficients: begin again at 1 for every new matrix.
//
// Borders:
//   kuvBorderTransparent  pixels whose points lie outside the source stay as they are
//   kuvBorderReplicate    the source goes on with its edge pixels
//   kuvBorderConstant     the source goes on with pBorderValue, a double for each channel, rounded and saturated
//   kuvBorderInMem        as transparent, but cubic taps read one pixel beyond each side
// Flags for sides in memory may go with a kind. Nearest and linear warps never read outside the source; cubic ones may
// read one pixel beyond a flagged side. With all four flags every kind samples only the points inside the source, and a
// constant fills the rest.
#ifndef KUVI_WARP_H
#define KUVI_WARP_H

#include "kuvi/geometry.h"
#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// One warp of one size of image. The memory is the caller's; it needs no alignment and may be copied.
typedef struct WarpSpec WarpSpec;

typedef int32_t kuviWarpKind;
enum { kuvWarpAffine = 0, kuvWarpPerspective = 1 };

// --- Specifications of affine warps. Those of the _L Inits go with the _L functions, the others with the others.

// The bytes of a specification, and of the buffer that the cubic Init takes. dataType is kuvDataType8u, 16u, 16s, 32f
// or 64f; interpolation is kuvInterpNearest, kuvInterpLinear or kuvInterpCubic. `reserved` plays no part.
// Errors: kuvStatusNullPointer (the results), kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusBadSize,
// kuvStatusSizeTooLarge (a side from 2^25), kuvStatusBadDataType, kuvStatusBadInterpolation, kuvStatusBadDirection,
// kuvStatusBadCoefficients (singular or not finite), kuvStatusBadSize (a source side of 1), kuvStatusSizeTooLarge (the
// result). The warning kuvStatusQuadEmpty says that the source misses the destination; the Init may still answer 0.
KUVI_API kuvStatus kuviWarpAffineGetSize(kuviSize srcSize, kuviSize dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviInterpolation interpolation, kuviWarpDirection direction, kuviBorderType borderType,
    int32_t* pSpecSize, int32_t* pInitBufSize);
KUVI_API kuvStatus kuviWarpAffineGetSize_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviInterpolation interpolation, kuviWarpDirection direction, kuviBorderType borderType,
    int64_t reserved, int64_t* pSpecSize, int64_t* pInitBufSize);

// Fills a specification for images of 1, 3 or 4 channels. valueB and valueC choose the cubic filter: 0 and 0.5 keep
// the pixels themselves, 1 and 0 blur most. With smoothEdge other than 0, the pixels just outside the slanting edges of
// the source are mixed with their neighbours inside, where both lie in one tile.
// Errors: kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadDirection,
// kuvStatusBadCoefficients, kuvStatusNullPointer (a constant border's value), kuvStatusBadChannelCount,
// kuvStatusBadMode (smooth edges with a replicated or constant border), kuvStatusNullPointer (pInitBuf),
// kuvStatusBadSize (a source side of 1), kuvStatusSizeTooLarge.
// After the warning kuvStatusQuadEmpty every warp answers the same and writes nothing.
KUVI_API kuvStatus kuviWarpAffineNearestInit(kuviSize srcSize, kuviSize dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, kuviBorderType borderType,
    const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec);
KUVI_API kuvStatus kuviWarpAffineNearestInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, kuviBorderType borderType,
    const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec);
KUVI_API kuvStatus kuviWarpAffineLinearInit(kuviSize srcSize, kuviSize dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, kuviBorderType borderType,
    const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec);
KUVI_API kuvStatus kuviWarpAffineLinearInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, kuviBorderType borderType,
    const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec);
KUVI_API kuvStatus kuviWarpAffineCubicInit(kuviSize srcSize, kuviSize dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, double valueB, double valueC,
    kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviWarpAffineCubicInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
    const double coeffs[2][3], kuviWarpDirection direction, int32_t numChannels, double valueB, double valueC,
    kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec, uint8_t* pInitBuf);

// --- Specifications of perspective warps.

// The srcRoi that stands for the whole source.
KUVI_API kuviRect kuviWarpGetRectInfinite(void);

// As kuviWarpAffineGetSize, without 64f.
// Errors: kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusBadSize, kuvStatusDegenerateRect (a srcRoi that is empty
// or begins outside the source), kuvStatusBadDataType, kuvStatusBadInterpolation, kuvStatusBadDirection,
// kuvStatusBadSize (a source side of 1), kuvStatusBadCoefficients, kuvStatusBadSize (a result beyond 32 bits).
KUVI_API kuvStatus kuviWarpPerspectiveGetSize(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize,
    kuviDataType dataType, const double coeffs[3][3], kuviInterpolation interpolation, kuviWarpDirection direction,
    kuviBorderType borderType, int32_t* pSpecSize, int32_t* pInitBufSize);

// As the affine Inits. With a srcRoi other than the infinite one only the points in it are drawn, whatever the border;
// their taps may lie anywhere in the source. A warp's pSrc is then the region's first pixel, but coefficients still
// count from the source's.
// Errors: kuvStatusBadBorder, kuvStatusNullPointer, kuvStatusBadSize, kuvStatusDegenerateRect, kuvStatusBadDataType,
// kuvStatusBadDirection, kuvStatusNullPointer (a constant border's value), kuvStatusBadChannelCount, kuvStatusBadMode,
// kuvStatusNullPointer (pInitBuf), kuvStatusBadSize (a source side of 1), kuvStatusBadCoefficients: singular, not
// finite, a last coefficient of 0, a vanishing line through the destination where the border is replicated or the
// source has one too, or one through a source of which the destination shows nothing. Such a line leaves a
// specification that every warp refuses.
// Warnings: kuvStatusQuadEmpty as above; kuvStatusTileTrimmed where srcRoi was cut to the source (from the cubic Init
// only with the border kuvBorderInMem).
KUVI_API kuvStatus kuviWarpPerspectiveNearestInit(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize,
    kuviDataType dataType, const double coeffs[3][3], kuviWarpDirection direction, int32_t numChannels,
    kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec);
KUVI_API kuvStatus kuviWarpPerspectiveLinearInit(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize,
    kuviDataType dataType, const double coeffs[3][3], kuviWarpDirection direction, int32_t numChannels,
    kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec);
KUVI_API kuvStatus kuviWarpPerspectiveCubicInit(kuviSize srcSize, kuviRect srcRoi, kuviSize dstSize,
    kuviDataType dataType, const double coeffs[3][3], kuviWarpDirection direction, int32_t numChannels, double valueB,
    double valueC, kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpSpec* pSpec,
    uint8_t* pInitBuf);

// --- Warps.

// The bytes of the work buffer for tiles up to dstRoiSize.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch (a specification of the other width), kuvStatusBadSize (a
// negative side), kuvStatusSizeTooLarge. Warnings: kuvStatusNothingToDo (an empty tile, 0 bytes), kuvStatusTileTrimmed.
KUVI_API kuvStatus kuviWarpGetBufferSize(const WarpSpec* pSpec, kuviSize dstRoiSize, int32_t* pBufSize);
KUVI_API kuvStatus kuviWarpGetBufferSize_L(const WarpSpec* pSpec, kuviSizeL dstRoiSize, int64_t* pBufSize);

// Draws the tile of the destination at dstRoiOffset; pDst is the tile's first pixel, pSrc the source's. Steps may be
// zero or negative. Integer results are rounded to the nearest, halves to even, and saturated. Points are running sums
// from the tile's corner, so the last bits of a result depend on where its tile begins.
// Cubic warps that only scale take several times as long in tiles of up to 32 rows or columns.
// In affine warps, a shift by whole pixels is a copy (cubic: if valueB is 0). If any side is flagged as in memory it
// writes nothing around the copy, not even a constant, and neither does a linear warp of 16u, 16s or 32f with a
// replicated border that only scales.
// Errors: kuvStatusSpecMismatch (not an affine specification of this width), kuvStatusNullPointer, [the warning
// kuvStatusNothingToDo for an empty tile,] kuvStatusSpecMismatch (another interpolation, type or layout),
// kuvStatusBadSize, kuvStatusBadStep (no multiple of the element), kuvStatusOutOfRange (an offset outside the
// destination).
// Warnings: kuvStatusQuadEmpty from the Init, or where no pixel of the tile was taken from the source and the border
// does not extend it (that only from cubic warps, and from some linear ones of 16u, 16s and 32f); else
// kuvStatusTileTrimmed for a tile that was cut to the destination.
KUVI_API kuvStatus kuviWarpAffineNearest_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_64f_C3R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_64f_C4R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpAffineNearest_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_64f_C1R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_64f_C3R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineNearest_64f_C4R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpAffineLinear_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_64f_C3R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_64f_C4R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpAffineLinear_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst,
    int64_t dstStep, kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_64f_C1R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_64f_C3R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineLinear_64f_C4R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpAffineCubic_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_64f_C3R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_64f_C4R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpAffineCubic_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_64f_C1R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_64f_C3R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpAffineCubic_64f_C4R_L(const double* pSrc, int64_t srcStep, double* pDst, int64_t dstStep,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

// The same for perspective specifications; one of an affine Init is handed on to the functions above.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (a negative side), [the warning kuvStatusNothingToDo,]
// kuvStatusSpecMismatch, kuvStatusBadStep, kuvStatusOutOfRange.
// Warnings as above; but a tile without a pixel from the source is reported by all nearest and linear warps, and by
// cubic ones only with all four sides in memory.
KUVI_API kuvStatus kuviWarpPerspectiveNearest_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveNearest_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpPerspectiveLinear_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveLinear_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

KUVI_API kuvStatus kuviWarpPerspectiveCubic_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst,
    int32_t dstStep, kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpPerspectiveCubic_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, const WarpSpec* pSpec, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
