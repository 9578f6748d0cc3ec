// Volumes resampled: resize, remap and affine warp.
//
// The step of rows comes before that of planes here; in volume_filter.h it is mostly the other way round.
#ifndef KUVI_VOLUME_H
#define KUVI_VOLUME_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// A volume has one channel. C1V takes a pointer to its voxel (0, 0, 0) and the steps of rows and of planes, in bytes.
// C1PV takes an array with a pointer to voxel (0, 0) of each plane, indexed by the plane's number in the whole volume.
// Steps are not tested, and may be 0 or negative. Regions count from voxel (0, 0, 0); srcVoi is cut to srcVolume.
//
// interpolation is kuvInterpNearest, kuvInterpLinear or one of the cubic kernels kuvInterpCubicLagrange,
// kuvInterpCubicBSpline, kuvInterpCubic (Catmull-Rom) and kuvInterpCubicB05C03.
//
// kuvStatusBadSize means a side below 1 or a region with a negative origin. Nothing is written with the warning
// kuvStatusNoVolumeIntersection, which means that srcVoi begins outside the source.

// --- Resize. On each axis, destination = source * factor + shift, where voxel i reaches from i to i + 1.

// The destination voxels whose centres lie in the image of srcVoi or on its faces, as far as they aren't negative.
// Statuses: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadFactor (a factor not above 0, or a factor or a shift
// that is not finite), kuvStatusBadInterpolation, kuvStatusNothingToDo (there are none), kuvStatusSizeTooLarge (they
// end beyond 2^31 - 1). The cuboid is written only with kuvStatusOk.
KUVI_API kuvStatus kuvrGetResizeCuboid(VolumeRegion srcVoi, VolumeRegion* pDstCuboid, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation);

// The bytes of the work buffer of every resize into dstVoi with this interpolation.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadChannelCount (nChannel is not 1),
// kuvStatusBadInterpolation, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuvrResizeGetBufSize(VolumeRegion srcVoi, VolumeRegion dstVoi, int32_t nChannel,
    kuviInterpolation interpolation, int32_t* pSize);

// Writes the voxels of that cuboid which lie in dstVoi. An interpolation reads beyond srcVoi, and repeats the faces of
// the source volume. Nearest takes the lower of two equally near voxels; integer results round halves away from zero
// and saturate; cubic ones too small for a normal float become 0. All steps are rounded down to whole voxels.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadFactor, kuvStatusBadInterpolation.
// Warnings: kuvStatusNoVolumeIntersection, kuvStatusNothingToDo (no voxel to write).
KUVI_API kuvStatus kuvrResize_8u_C1V(const uint8_t* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, uint8_t* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi, double xFactor,
    double yFactor, double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_16u_C1V(const uint16_t* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, uint16_t* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi, double xFactor,
    double yFactor, double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_16s_C1V(const int16_t* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, int16_t* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi, double xFactor,
    double yFactor, double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_32f_C1V(const float* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, float* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi, double xFactor,
    double yFactor, double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_8u_C1PV(const uint8_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, uint8_t* const* pDst, int32_t dstStep, VolumeRegion dstVoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_16u_C1PV(const uint16_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, uint16_t* const* pDst, int32_t dstStep, VolumeRegion dstVoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_16s_C1PV(const int16_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, int16_t* const* pDst, int32_t dstStep, VolumeRegion dstVoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrResize_32f_C1PV(const float* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, float* const* pDst, int32_t dstStep, VolumeRegion dstVoi, double xFactor, double yFactor,
    double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation, uint8_t* pBuffer);

// --- Remap and warp. Voxel centres lie on whole numbers. A destination voxel gets the source's value at its point if
// that lies in srcVoi, the first and last centres included; otherwise it stays as it is.
//
// Nearest and integer results round halves to even; but cubic results round them up where a tap is clamped. Cubic taps
// are clamped below at the volume's first voxel and above at the last of srcVoi (a point below 1 reads up to voxel 2).
// A volume with a side below 4 gets linear for cubic, one with a side of 1 nearest. srcStep is rounded down to whole
// voxels.
//
// A source of one plane is an image. It goes to kuviRemap or kuviWarpBilinear, whose results and statuses then hold: z
// plays no part, only the first plane of the destination region is written, and kuvInterpCubicBSpline and
// kuvInterpCubicB05C03 are refused.

// The points are the elements of three maps of the size dstVolume. A point with a NaN lies outside; but where its other
// coordinates lie inside, cubic interpolation writes 0.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadInterpolation. Warning: kuvStatusNoVolumeIntersection.
KUVI_API kuvStatus kuvrRemap_8u_C1V(const uint8_t* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, const float* pxMap, const float* pyMap, const float* pzMap, int32_t mapStep,
    int32_t mapPlaneStep, uint8_t* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeSize dstVolume,
    kuviInterpolation interpolation);
KUVI_API kuvStatus kuvrRemap_16u_C1V(const uint16_t* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, const float* pxMap, const float* pyMap, const float* pzMap, int32_t mapStep,
    int32_t mapPlaneStep, uint16_t* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeSize dstVolume,
    kuviInterpolation interpolation);
KUVI_API kuvStatus kuvrRemap_32f_C1V(const float* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep,
    VolumeRegion srcVoi, const float* pxMap, const float* pyMap, const float* pzMap, int32_t mapStep,
    int32_t mapPlaneStep, float* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeSize dstVolume,
    kuviInterpolation interpolation);
KUVI_API kuvStatus kuvrRemap_8u_C1PV(const uint8_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, const float* const* pxMap, const float* const* pyMap, const float* const* pzMap,
    int32_t mapStep, uint8_t* const* pDst, int32_t dstStep, VolumeSize dstVolume, kuviInterpolation interpolation);
KUVI_API kuvStatus kuvrRemap_16u_C1PV(const uint16_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, const float* const* pxMap, const float* const* pyMap, const float* const* pzMap,
    int32_t mapStep, uint16_t* const* pDst, int32_t dstStep, VolumeSize dstVolume, kuviInterpolation interpolation);
KUVI_API kuvStatus kuvrRemap_32f_C1PV(const float* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, const float* const* pxMap, const float* const* pyMap, const float* const* pzMap,
    int32_t mapStep, float* const* pDst, int32_t dstStep, VolumeSize dstVolume, kuviInterpolation interpolation);

// The bytes of the warp's work buffer: 0 unless the source has one plane, and only then are the coefficients tested.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadChannelCount (nChannel is not 1),
// kuvStatusBadInterpolation.
KUVI_API kuvStatus kuvrWarpAffineGetBufSize(VolumeSize srcVolume, VolumeRegion srcVoi, VolumeRegion dstVoi,
    const double coeffs[3][4], int32_t nChannel, kuviInterpolation interpolation, int32_t* pSize);

// Coordinate r of the destination is coeffs[r][0] x + coeffs[r][1] y + coeffs[r][2] z + coeffs[r][3] of the source.
// The points of C1V and C1PV can differ in their last bits. pBuffer may be null where its size is 0.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadCoefficients (one that is not finite, or a determinant
// nearer to 0 than 1e-10), kuvStatusBadInterpolation. Warning: kuvStatusNoVolumeIntersection.
KUVI_API kuvStatus kuvrWarpAffine_8u_C1V(const uint8_t* pSrc, VolumeSize srcVolume, int32_t srcStep,
    int32_t srcPlaneStep, VolumeRegion srcVoi, uint8_t* pDst, int32_t dstStep, int32_t dstPlaneStep,
    VolumeRegion dstVoi, const double coeffs[3][4], kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrWarpAffine_16u_C1V(const uint16_t* pSrc, VolumeSize srcVolume, int32_t srcStep,
    int32_t srcPlaneStep, VolumeRegion srcVoi, uint16_t* pDst, int32_t dstStep, int32_t dstPlaneStep,
    VolumeRegion dstVoi, const double coeffs[3][4], kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrWarpAffine_32f_C1V(const float* pSrc, VolumeSize srcVolume, int32_t srcStep,
    int32_t srcPlaneStep, VolumeRegion srcVoi, float* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi,
    const double coeffs[3][4], kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrWarpAffine_8u_C1PV(const uint8_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, uint8_t* const* pDst, int32_t dstStep, VolumeRegion dstVoi, const double coeffs[3][4],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrWarpAffine_16u_C1PV(const uint16_t* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, uint16_t* const* pDst, int32_t dstStep, VolumeRegion dstVoi, const double coeffs[3][4],
    kuviInterpolation interpolation, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrWarpAffine_32f_C1PV(const float* const* pSrc, VolumeSize srcVolume, int32_t srcStep,
    VolumeRegion srcVoi, float* const* pDst, int32_t dstStep, VolumeRegion dstVoi, const double coeffs[3][4],
    kuviInterpolation interpolation, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
