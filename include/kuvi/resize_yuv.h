// Resizing of video frames of 8 bits, in which neighbouring pixels share their chroma.
//
// The YUV resizers take the steps of kuvi/resize.h, with specifications and queries of their own. A tile begins at a
// pixel with chroma of its own, and is cut to the destination. A border is kuvBorderReplicate or kuvBorderInMem;
// pBorderValue is not read.
//
// The statuses of the sizes are kuvStatusNullPointer, kuvStatusNothingToDo (any side is 0) and kuvStatusBadSize (less
// than the pixels that share a chroma). Those of a call are kuvStatusNothingToDo, kuvStatusBadSize,
// kuvStatusNullPointer, kuvStatusSpecMismatch (also for the other method's specification), kuvStatusOutOfRange,
// kuvStatusOddOffset and kuvStatusBadBorder. The warning kuvStatusTileTrimmed means an odd size, or a tile larger than
// the destination.
#ifndef KUVI_RESIZE_YUV_H
#define KUVI_RESIZE_YUV_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

typedef struct ResizeYUV420Spec ResizeYUV420Spec;
typedef struct ResizeYUV422Spec ResizeYUV422Spec;

// --- YUV 4:2:0: a plane of luma, and a plane of half the width and height with two interleaved bytes of chroma. Sizes
// and offsets count luma pixels, and chroma takes half of each. Odd sides are handled as one less. Resize three
// separate planes one by one, with kuvi/resize.h.

// interpolation is kuvInterpLanczos or kuvInterpSuper. Lanczos is not widened: to shrink by 2 or more, take Super.
// Statuses: those of the sizes, kuvStatusBadInterpolation, kuvStatusBadMode (another interpolation of kuvi/resize.h, or
// Lanczos with antialiasing), kuvStatusBadSize (Lanczos from a side below 8, super-sampling that enlarges),
// kuvStatusSizeTooLarge; the warnings kuvStatusTileTrimmed, else kuvStatusNoAntialiasing.
KUVI_API kuvStatus kuviResizeYUV420GetSize(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    int32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);

// Statuses: those of the sizes, kuvStatusBadMode (lobes other than 2 or 3), kuvStatusBadSize (a source side below 4
// times the lobes; super-sampling that enlarges); the warning kuvStatusTileTrimmed. A failed Init writes nothing.
KUVI_API kuvStatus kuviResizeYUV420LanczosInit(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes,
    ResizeYUV420Spec* pSpec, uint8_t* pInitBuf);
KUVI_API kuvStatus kuviResizeYUV420SuperInit(kuviSize srcSize, kuviSize dstSize, ResizeYUV420Spec* pSpec);

// Statuses: kuvStatusNullPointer, kuvStatusNothingToDo, kuvStatusSpecMismatch, kuvStatusBadSize, kuvStatusSizeTooLarge;
// the warning kuvStatusTileTrimmed.
KUVI_API kuvStatus kuviResizeYUV420GetBufferSize(const ResizeYUV420Spec* pSpec, kuviSize dstSize, int32_t* pBufSize);

// The number of lobes, or 0. The widths count in each plane's own pixels, so chroma reaches twice as far as luma; an
// enlargement reads all of them on both sides. Errors: kuvStatusNullPointer, kuvStatusSpecMismatch.
KUVI_API kuvStatus kuviResizeYUV420GetBorderSize(const ResizeYUV420Spec* pSpec, kuviBorderSize* pBorderSize);

// Where the source pointers of a tile stand, and its source region without the border; all four numbers are even.
// Statuses: kuvStatusNullPointer, kuvStatusSpecMismatch, kuvStatusOutOfRange, kuvStatusBadSize, kuvStatusOddOffset; for
// a region the warning kuvStatusTileTrimmed.
KUVI_API kuvStatus kuviResizeYUV420GetSrcOffset(const ResizeYUV420Spec* pSpec, kuviPoint dstOffset,
    kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeYUV420GetSrcRoi(const ResizeYUV420Spec* pSpec, kuviPoint dstRoiOffset, kuviSize dstRoiSize,
    kuviPoint* pSrcRoiOffset, kuviSize* pSrcRoiSize);

// Each plane is resized as by kuviResizeLanczos and kuviResizeSuper. Statuses: those of a call.
KUVI_API kuvStatus kuviResizeYUV420Lanczos_8u_P2R(const uint8_t* pSrcY, int32_t srcYStep, const uint8_t* pSrcUV,
    int32_t srcUVStep, uint8_t* pDstY, int32_t dstYStep, uint8_t* pDstUV, int32_t dstUVStep, kuviPoint dstOffset,
    kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue, const ResizeYUV420Spec* pSpec,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeYUV420Super_8u_P2R(const uint8_t* pSrcY, int32_t srcYStep, const uint8_t* pSrcUV,
    int32_t srcUVStep, uint8_t* pDstY, int32_t dstYStep, uint8_t* pDstUV, int32_t dstUVStep, kuviPoint dstOffset,
    kuviSize dstSize, const ResizeYUV420Spec* pSpec, uint8_t* pBuffer);

// --- YUV 4:2:2: rows of pixel pairs in four bytes: luma, first chroma, luma, second chroma. Only widths and x must be
// even. The last column of an odd destination is not written; that of an odd source gives its luma, with the chroma of
// the pair before it, which may lie outside a tile's source region.

// interpolation is kuvInterpNearest or kuvInterpLinear.
// Statuses: those of the sizes, kuvStatusBadInterpolation, kuvStatusBadMode (another interpolation of kuvi/resize.h, or
// linear with antialiasing), kuvStatusBadSize (linear from less than 4 x 2), kuvStatusSizeTooLarge; the warnings
// kuvStatusTileTrimmed, else kuvStatusNoAntialiasing.
KUVI_API kuvStatus kuviResizeYUV422GetSize(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation,
    int32_t antialiasing, int32_t* pSpecSize, int32_t* pInitBufSize);

// Statuses: those of the sizes, kuvStatusBadSize (linear from less than 4 x 2); the warning kuvStatusTileTrimmed.
KUVI_API kuvStatus kuviResizeYUV422NearestInit(kuviSize srcSize, kuviSize dstSize, ResizeYUV422Spec* pSpec);
KUVI_API kuvStatus kuviResizeYUV422LinearInit(kuviSize srcSize, kuviSize dstSize, ResizeYUV422Spec* pSpec);

// As for 4:2:0. Linear has a border of one pair and one row.
KUVI_API kuvStatus kuviResizeYUV422GetBufSize(const ResizeYUV422Spec* pSpec, kuviSize dstSize, int32_t* pBufSize);
KUVI_API kuvStatus kuviResizeYUV422GetBorderSize(const ResizeYUV422Spec* pSpec, kuviBorderSize* pBorderSize);
KUVI_API kuvStatus kuviResizeYUV422GetSrcOffset(const ResizeYUV422Spec* pSpec, kuviPoint dstOffset,
    kuviPoint* pSrcOffset);
KUVI_API kuvStatus kuviResizeYUV422GetSrcRoi(const ResizeYUV422Spec* pSpec, kuviPoint dstRoiOffset, kuviSize dstRoiSize,
    kuviPoint* pSrcRoiOffset, kuviSize* pSrcRoiSize);

// Statuses: those of a call. Nearest also takes a linear specification, and then picks each position's first tap.
KUVI_API kuvStatus kuviResizeYUV422Nearest_8u_C2R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, const ResizeYUV422Spec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuviResizeYUV422Linear_8u_C2R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviPoint dstOffset, kuviSize dstSize, kuviBorderType border, const uint8_t* pBorderValue,
    const ResizeYUV422Spec* pSpec, uint8_t* pBuffer);

// --- YCbCr 4:2:2: the same rows, in one call without a specification. interpolation is kuvInterpNearest, Linear,
// CubicLagrange, Cubic (Catmull-Rom) or Lanczos (3 lobes).

// Statuses: kuvStatusBadSize (a width below 2, a height below 1), kuvStatusBadInterpolation, kuvStatusNullPointer,
// kuvStatusSizeTooLarge; the warning kuvStatusOddSize (an odd x or width).
KUVI_API kuvStatus kuviResizeYCbCr422GetBufSize(kuviRect srcRoi, kuviSize dstSize, int32_t interpolation,
    int32_t* pBufSize);

// Maps srcRoi, cut at the image's right and bottom edges, onto the destination; pSrc is the image's first pixel. Taps
// read the whole image, and its edge pixels beyond it. The filters take an odd x or width as one less. Results near the
// image's edges are rounded with halves up, the others in the caller's mode. The last column of an odd destination is
// not written.
// Statuses: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadInterpolation; the warnings kuvStatusNoIntersection
// (nothing is written) and kuvStatusOddSize (an odd x, or an odd width of image, cut region or destination).
KUVI_API kuvStatus kuviResizeYCbCr422_8u_C2R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviSize dstSize, int32_t interpolation, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
