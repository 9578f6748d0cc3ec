// Remap: an image sampled at points of the caller's choice.
#ifndef KUVI_REMAP_H
#define KUVI_REMAP_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Pixel (i, j) of the destination gets the source's value at the point (x, y) that element i of row j of the two maps
// names. Pixel centres lie on whole numbers; pSrc and the points count from the first pixel of the whole source image.
// Only points in srcRoi count, its first and last pixel centres included; the pixels of other points, and of points
// with a NaN, stay as they are. An interpolation reads beyond srcRoi, but never beyond the image. The width and the
// height of srcRoi are cut to the image and written back. AC4 leaves the fourth channel alone.
//
// interpolation:
//   kuvInterpNearest        halves go up
//   kuvInterpLinear         2 x 2 pixels; 8u results are rounded down
//   kuvInterpCubicLagrange  4 x 4 pixels; at the image's edge the window moves inward
//   kuvInterpCubic          Catmull-Rom, 4 x 4 pixels; the image's edge is repeated
//   kuvInterpLanczos        6 x 6 pixels; the image's edge is repeated. Except in 64f and with smooth edges, a point
//                           with a NaN gives 0 (32f: a NaN).
// An image with a side below 6 gets Lagrange for Lanczos, one below 4 linear for all of these, one of 1 nearest.
// With the flag kuvInterpSmoothEdge, a point up to one pixel outside srcRoi mixes the pixel at the region's edge into
// the destination's, the less the farther out it lies. 8u linear is then rounded to the nearest, and the last bits of
// linear and Lagrange results may differ from those without the flag.
//
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also a negative origin of srcRoi), kuvStatusBadInterpolation,
// kuvStatusBadStep. Warning: kuvStatusNoIntersection (srcRoi begins outside the image; nothing is written).
KUVI_API kuvStatus kuviRemap_8u_C1R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_8u_C3R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_8u_C4R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_8u_AC4R(const uint8_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint8_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16u_C1R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16u_C3R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16u_C4R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16u_AC4R(const uint16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, uint16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16s_C1R(const int16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16s_C3R(const int16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16s_C4R(const int16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_16s_AC4R(const int16_t* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, int16_t* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_32f_C1R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_32f_C3R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_32f_C4R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_32f_AC4R(const float* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const float* pxMap, int32_t xMapStep, const float* pyMap, int32_t yMapStep, float* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_64f_C1R(const double* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const double* pxMap, int32_t xMapStep, const double* pyMap, int32_t yMapStep, double* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_64f_C3R(const double* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const double* pxMap, int32_t xMapStep, const double* pyMap, int32_t yMapStep, double* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_64f_C4R(const double* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const double* pxMap, int32_t xMapStep, const double* pyMap, int32_t yMapStep, double* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);
KUVI_API kuvStatus kuviRemap_64f_AC4R(const double* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,
    const double* pxMap, int32_t xMapStep, const double* pyMap, int32_t yMapStep, double* pDst, int32_t dstStep,
    kuviSize dstRoiSize, kuviInterpolation interpolation);

#ifdef __cplusplus
}
#endif

#endif
