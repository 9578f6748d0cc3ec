// Bilinear warps: by coefficients in either direction, and from one quadrangle onto another.
#ifndef KUVI_WARP_BILINEAR_H
#define KUVI_WARP_BILINEAR_H

#include "kuvi/geometry.h"
#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Coefficients take the point (x, y) to
//   (c[0][0] x y + c[0][1] x + c[0][2] y + c[0][3],  c[1][0] x y + c[1][1] x + c[1][2] y + c[1][3]);
// they are affine if c[0][0] and c[1][0] are 0. Pixel centres lie on whole numbers. pSrc, pDst and all coordinates
// count from the first pixel of the whole images. srcRoi is cut to the source. A pixel of dstRoi is written if its
// source point lies in srcRoi; an interpolation reads beyond srcRoi, but never beyond the image.
//
// interpolation is kuvInterpNearest, kuvInterpLinear or kuvInterpCubicLagrange. A source with a side below 4 gets
// linear for Lagrange, one with a side of 1 nearest. With affine coefficients nearest rounds halves up and 8u linear
// rounds to the nearest; otherwise nearest rounds them to even, and 8u linear rounds down. With the flag
// kuvInterpSmoothEdge, the pixels just outside the slanted edges of the picture get a share of those just inside.
//
// Every call begins with these errors: kuvStatusNullPointer, kuvStatusBadSize (also a negative origin of a region),
// kuvStatusBadStep, kuvStatusBadInterpolation. Nothing is written with the warnings kuvStatusNoIntersection (srcRoi
// begins outside the source) and kuvStatusQuadEmpty (the picture misses dstRoi).

// The bytes of the work buffer of kuviWarpBilinear (direction kuvWarpForward) or kuviWarpBilinearBack
// (kuvWarpBackward) with these arguments. They are written only with kuvStatusOk.
// The statuses are those of the warp, with kuvStatusBadDirection after the sizes and kuvStatusSizeTooLarge at the end.
// Backward coefficients that are not affine are not tested.
KUVI_API kuvStatus kuviWarpBilinearGetBufferSize(kuviSize srcSize, kuviRect srcRoi, kuviRect dstRoi,
    kuviWarpDirection direction, const double coeffs[2][4], kuviInterpolation interpolation, int32_t* pBufSize);

// The coefficients go from the source to the destination. Affine ones also take kuvInterpCubic, which is Catmull-Rom,
// and have the steps tested before the pointers to images and buffer.
// Further statuses: kuvStatusBadCoefficients (affine and singular), kuvStatusNoIntersection, kuvStatusDegenerateRect
// (srcRoi is cut to one row or column), kuvStatusBadCoefficients (its image is not a finite, convex quadrangle),
// kuvStatusQuadEmpty.
KUVI_API kuvStatus kuviWarpBilinear_8u_C1R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_8u_C3R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_8u_C4R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_16u_C1R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint16_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_16u_C3R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint16_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_16u_C4R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint16_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_32f_C1R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    float* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_32f_C3R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    float* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinear_32f_C4R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    float* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);

// The coefficients go from the destination to the source. kuvInterpSmoothEdge is accepted and does nothing.
// Further statuses: kuvStatusBadCoefficients (the terms in x and y alone are singular), kuvStatusNoIntersection,
// kuvStatusBadCoefficients (no finite, convex quadrangle is the image of dstRoi or, with affine coefficients, has
// srcRoi as its image: so also for one row or column), kuvStatusQuadEmpty.
KUVI_API kuvStatus kuviWarpBilinearBack_8u_C1R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_8u_C3R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_8u_C4R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_16u_C1R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep,
    kuviRect srcRoi, uint16_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_16u_C3R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep,
    kuviRect srcRoi, uint16_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_16u_C4R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep,
    kuviRect srcRoi, uint16_t* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_32f_C1R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    float* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_32f_C3R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    float* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearBack_32f_C4R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    float* pDst, int32_t dstStep, kuviRect dstRoi, const double coeffs[2][4], kuviInterpolation interpolation,
    uint8_t* pBuffer);

// The bytes of the work buffer of kuviWarpBilinearQuad with these arguments. They are written only with kuvStatusOk.
// The statuses are those of the warp, and at the end kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviWarpBilinearQuadGetBufferSize(kuviSize srcSize, kuviRect srcRoi, const double srcQuad[4][2],
    kuviRect dstRoi, const double dstQuad[4][2], kuviInterpolation interpolation, int32_t* pBufSize);

// Carries a quadrangle of the source onto one of the destination, corner (x, y) to corner, by way of a square of which
// both are bilinear images. Edges are smoothed only if srcQuad lies wholly in srcRoi.
// Further statuses: kuvStatusDegenerateQuad (a quadrangle that is not finite and convex), kuvStatusNoIntersection,
// kuvStatusQuadEmpty (also where the bounding box of srcQuad misses srcRoi).
KUVI_API kuvStatus kuviWarpBilinearQuad_8u_C1R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    const double srcQuad[4][2], uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double dstQuad[4][2],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_8u_C3R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    const double srcQuad[4][2], uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double dstQuad[4][2],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_8u_C4R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    const double srcQuad[4][2], uint8_t* pDst, int32_t dstStep, kuviRect dstRoi, const double dstQuad[4][2],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_16u_C1R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep,
    kuviRect srcRoi, const double srcQuad[4][2], uint16_t* pDst, int32_t dstStep, kuviRect dstRoi,
    const double dstQuad[4][2], kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_16u_C3R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep,
    kuviRect srcRoi, const double srcQuad[4][2], uint16_t* pDst, int32_t dstStep, kuviRect dstRoi,
    const double dstQuad[4][2], kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_16u_C4R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep,
    kuviRect srcRoi, const double srcQuad[4][2], uint16_t* pDst, int32_t dstStep, kuviRect dstRoi,
    const double dstQuad[4][2], kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_32f_C1R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    const double srcQuad[4][2], float* pDst, int32_t dstStep, kuviRect dstRoi, const double dstQuad[4][2],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_32f_C3R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    const double srcQuad[4][2], float* pDst, int32_t dstStep, kuviRect dstRoi, const double dstQuad[4][2],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuviWarpBilinearQuad_32f_C4R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect srcRoi,
    const double srcQuad[4][2], float* pDst, int32_t dstStep, kuviRect dstRoi, const double dstQuad[4][2],
    kuviInterpolation interpolation, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
