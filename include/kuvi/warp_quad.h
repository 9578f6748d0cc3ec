// Specifications of affine and perspective warps that carry one quadrangle onto another.
#ifndef KUVI_WARP_QUAD_H
#define KUVI_WARP_QUAD_H

#include "kuvi/status.h"
#include "kuvi/types.h"
#include "kuvi/warp.h"

#ifdef __cplusplus
extern "C" {
#endif

// Corner k of srcQuad, a pair (x, y), goes to corner k of dstQuad, and only what lies in the quadrangles and in the
// images is drawn. The specification is one of warp.h: ask kuviWarpGetBufferSize for a work buffer and call the
// kuviWarpPerspective function of the same interpolation, type and channels (64f: kuviWarpAffine).
typedef WarpSpec WarpQuadSpec;

// The bytes of a specification with these arguments, and of the buffer that the cubic Init takes. They are also written
// with a warning.
// Errors: kuvStatusNullPointer (the results), kuvStatusBadBorder (also the replicated kind: ask with kuvBorderInMem
// alone), kuvStatusNullPointer, kuvStatusBadSize, kuvStatusSizeTooLarge, kuvStatusBadDataType,
// kuvStatusBadTransform, kuvStatusBadInterpolation, kuvStatusBadBorder, kuvStatusBadSize (a source side of 1),
// kuvStatusDegenerateQuad.
// Warnings as of the Inits; but kuvStatusQuadEmpty also where a cubic warp would draw from the source's rim alone.
KUVI_API kuvStatus kuviWarpQuadGetSize(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,
    const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType, kuviInterpolation interpolation,
    kuviBorderType borderType, int32_t* pSpecSize, int32_t* pInitBufSize);

// Fills a specification. transform is kuvWarpPerspective, or kuvWarpAffine, which goes by the first three corners and
// alone takes 64f. borderType is kuvBorderTransparent, or kuvBorderInMem with or without a kind:
// kuvBorderConstant | kuvBorderInMem fills the rest of the destination with pBorderValue, a double for each channel, or
// with 0 if that is null.
// smoothEdge works along the outline of the whole source image: a srcQuad well inside the image stays hard, and so does
// one that leaves it (cubic with kuvBorderTransparent: that reaches its outermost pixels).
// Errors: kuvStatusBadBorder (an unknown kind; for the nearest Init also the replicated one), kuvStatusNullPointer,
// kuvStatusBadSize, kuvStatusSizeTooLarge (a side from 2^25), kuvStatusBadDataType, kuvStatusBadBorder,
// kuvStatusBadChannelCount, kuvStatusBadMode (smooth edges with the replicated or constant kind),
// kuvStatusBadTransform, kuvStatusNullPointer (pInitBuf), kuvStatusBadSize (a source side of 1), and
// kuvStatusDegenerateQuad (a quadrangle that is not finite and convex), which leaves a specification that every warp
// refuses.
// Warnings: kuvStatusNotParallelogram (the affine map puts the last corner elsewhere, and that place is used);
// kuvStatusQuadEmpty (every warp will answer the same and write nothing).
KUVI_API kuvStatus kuviWarpQuadNearestInit(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,
    const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType, int32_t numChannels,
    kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpQuadSpec* pSpec);
KUVI_API kuvStatus kuviWarpQuadLinearInit(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,
    const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType, int32_t numChannels,
    kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpQuadSpec* pSpec);
KUVI_API kuvStatus kuviWarpQuadCubicInit(kuviSize srcSize, const double srcQuad[4][2], kuviSize dstSize,
    const double dstQuad[4][2], kuviWarpKind transform, kuviDataType dataType, int32_t numChannels, double valueB,
    double valueC, kuviBorderType borderType, const double* pBorderValue, int32_t smoothEdge, WarpQuadSpec* pSpec,
    uint8_t* pInitBuf);

#ifdef __cplusplus
}
#endif

#endif
