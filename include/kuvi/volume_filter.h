// Volumes: copies with a border, convolution and median.
//
// The step of planes comes before that of rows, except in kuvrFilter_16s and in volume.h. Steps are in bytes.
// Source and destination must not overlap. Errors are listed in the order of their checks; after one, nothing has been
// written.
#ifndef KUVI_VOLUME_FILTER_H
#define KUVI_VOLUME_FILTER_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// --- Copies with a border.

// Copies a volume into a larger one, behind the given top, left and front borders, and sets all voxels around it to
// *pValue. Values move bit for bit.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (an empty volume), kuvStatusBadStep (a row step below 1, or a plane
// step below the row step), kuvStatusBadSize (a negative border), kuvStatusNullPointer (pValue), kuvStatusBadSize (the
// source doesn't fit).
KUVI_API kuvStatus kuvrCopyConstBorder_8u_C1V(const uint8_t* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, uint8_t* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth, const uint8_t* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_16u_C1V(const uint16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, uint16_t* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth, const uint16_t* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_16s_C1V(const int16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, int16_t* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth, const int16_t* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_32f_C1V(const float* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, float* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth, const float* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_64f_C1V(const double* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, double* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth, const double* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_8u_C1V_L(const uint8_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, uint8_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth, const uint8_t* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_16u_C1V_L(const uint16_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, uint16_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth, const uint16_t* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_16s_C1V_L(const int16_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, int16_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth, const int16_t* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_32f_C1V_L(const float* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, float* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth, const float* pValue);
KUVI_API kuvStatus kuvrCopyConstBorder_64f_C1V_L(const double* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, double* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth, const double* pValue);

// The same, but each voxel around the source repeats the nearest one of it.
KUVI_API kuvStatus kuvrCopyReplicateBorder_8u_C1V(const uint8_t* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, uint8_t* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_16u_C1V(const uint16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, uint16_t* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_16s_C1V(const int16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, int16_t* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_32f_C1V(const float* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, float* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_64f_C1V(const double* pSrc, int32_t srcPlaneStep, int32_t srcStep,
    VolumeSize srcRoiVolume, double* pDst, int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume,
    int32_t topBorderHeight, int32_t leftBorderWidth, int32_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_8u_C1V_L(const uint8_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, uint8_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_16u_C1V_L(const uint16_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, uint16_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_16s_C1V_L(const int16_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, int16_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_32f_C1V_L(const float* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, float* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth);
KUVI_API kuvStatus kuvrCopyReplicateBorder_64f_C1V_L(const double* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    VolumeSizeL srcRoiVolume, double* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume,
    int64_t topBorderHeight, int64_t leftBorderWidth, int64_t frontBorderDepth);

// --- Convolution with a border.

// A kernel and the type of voxels that it is for. The memory is the caller's, at any address, and may be copied.
typedef struct VolFilterBorderSpec VolFilterBorderSpec;

// The bytes of a specification, and of the work buffer for regions up to dstRoiVolume. kernelType is kuvDataType16s or
// 32f for voxels of 8u, 16u, 16s or 32f, and kuvDataType64f for those of 64f.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadChannel (numChannels is not 1),
// kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuvrFilterBorderGetSize(VolumeSize kernelVolume, VolumeSize dstRoiVolume, kuviDataType dataType,
    kuviDataType kernelType, int32_t numChannels, int32_t* pSpecSize, int32_t* pBufferSize);
KUVI_API kuvStatus kuvrFilterBorderGetSize_L(VolumeSizeL kernelVolume, VolumeSizeL dstRoiVolume, kuviDataType dataType,
    kuviDataType kernelType, int32_t numChannels, int64_t* pSpecSize, int64_t* pBufferSize);

// Fills a specification with a copy of the taps, which lie row by row and plane by plane. Taps of 16s serve voxels of
// 8u, 16u and 16s; taps of 32f these and 32f; taps of 64f only 64f.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadDataType, kuvStatusBadChannel, kuvStatusZeroDivisor,
// kuvStatusSizeTooLarge (more taps than 64 bits can count the bytes of).
KUVI_API kuvStatus kuvrFilterBorderInit_16s(const int16_t* pKernel, VolumeSize kernelVolume, int32_t divisor,
    kuviDataType dataType, int32_t numChannels, VolFilterBorderSpec* pSpec);
KUVI_API kuvStatus kuvrFilterBorderInit_32f(const float* pKernel, VolumeSize kernelVolume, kuviDataType dataType,
    int32_t numChannels, VolFilterBorderSpec* pSpec);
KUVI_API kuvStatus kuvrFilterBorderInit_64f(const double* pKernel, VolumeSize kernelVolume, kuviDataType dataType,
    int32_t numChannels, VolFilterBorderSpec* pSpec);
KUVI_API kuvStatus kuvrFilterBorderInit_16s_L(const int16_t* pKernel, VolumeSizeL kernelVolume, int32_t divisor,
    kuviDataType dataType, int32_t numChannels, VolFilterBorderSpec* pSpec);
KUVI_API kuvStatus kuvrFilterBorderInit_32f_L(const float* pKernel, VolumeSizeL kernelVolume, kuviDataType dataType,
    int32_t numChannels, VolFilterBorderSpec* pSpec);
KUVI_API kuvStatus kuvrFilterBorderInit_64f_L(const double* pKernel, VolumeSizeL kernelVolume, kuviDataType dataType,
    int32_t numChannels, VolFilterBorderSpec* pSpec);

// Each result is the sum of the taps, as they are stored, times the voxels of a window. On an axis with k taps the
// window covers k / 2 voxels before the result and (k - 1) / 2 behind it.
// Sums of integer taps are exact and divided by the divisor; those of 8u are multiplied by its reciprocal, a double.
// With taps of 32f, 8u and 32f are added as floats, 16u and 16s as doubles. Integer results are rounded to the nearest,
// ties to even, and saturated; a NaN gives 0.
// borderType is kuvBorderInMem3D, or kuvBorderReplicate, kuvBorderMirror or kuvBorderConstant (with *pBorderValue)
// joined with the sides where the source goes on in memory. The border begins behind those.
// A region with a depth below 1 is no error; nothing is written. Calls at the same time need a work buffer each.
// Errors: kuvStatusNullPointer, kuvStatusBadStep, kuvStatusBadSize, kuvStatusBadBorder, kuvStatusNullPointer
// (pBorderValue of a constant border), kuvStatusSpecMismatch (made for another type, or for the median).
KUVI_API kuvStatus kuvrFilterBorder_8u_C1V(const uint8_t* pSrc, int32_t srcPlaneStep, int32_t srcStep, uint8_t* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const uint8_t* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_16u_C1V(const uint16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep, uint16_t* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const uint16_t* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_16s_C1V(const int16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep, int16_t* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const int16_t* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_32f_C1V(const float* pSrc, int32_t srcPlaneStep, int32_t srcStep, float* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const float* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_64f_C1V(const double* pSrc, int32_t srcPlaneStep, int32_t srcStep, double* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const double* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_8u_C1V_L(const uint8_t* pSrc, int64_t srcPlaneStep, int64_t srcStep, uint8_t* pDst,
    int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume, kuviBorderType borderType,
    const uint8_t* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_16u_C1V_L(const uint16_t* pSrc, int64_t srcPlaneStep, int64_t srcStep,
    uint16_t* pDst, int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume, kuviBorderType borderType,
    const uint16_t* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_16s_C1V_L(const int16_t* pSrc, int64_t srcPlaneStep, int64_t srcStep, int16_t* pDst,
    int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume, kuviBorderType borderType,
    const int16_t* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_32f_C1V_L(const float* pSrc, int64_t srcPlaneStep, int64_t srcStep, float* pDst,
    int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume, kuviBorderType borderType,
    const float* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterBorder_64f_C1V_L(const double* pSrc, int64_t srcPlaneStep, int64_t srcStep, double* pDst,
    int64_t dstPlaneStep, int64_t dstStep, VolumeSizeL dstRoiVolume, kuviBorderType borderType,
    const double* pBorderValue, const VolFilterBorderSpec* pSpec, uint8_t* pBuffer);

// --- Median.

// A mask and the type of voxels that it is for. The memory is the caller's, at any address, and may be copied.
typedef struct VolFilterMedianSpec VolFilterMedianSpec;

// The bytes of a specification, and of the work buffer for regions up to dstRoiVolume.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (the region), kuvStatusBadMaskSize (an even side),
// kuvStatusBadDataType, kuvStatusBadChannel (numChannels is not 1), kuvStatusBadSize (the mask), kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuvrFilterMedianGetSize(VolumeSize maskSize, VolumeSize dstRoiVolume, kuviDataType dataType,
    int32_t numChannels, int32_t* pSpecSize, int32_t* pBufferSize);

// Fills a specification.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadMaskSize (an even side), kuvStatusBadDataType,
// kuvStatusBadChannel, kuvStatusSizeTooLarge (2^31 voxels or more).
KUVI_API kuvStatus kuvrFilterMedianInit(VolumeSize maskSize, kuviDataType dataType, int32_t numChannels,
    VolFilterMedianSpec* pSpec);

// Each result is the median of the box around it. Borders and errors are those of kuvrFilterBorder.
// Floats are sorted from the order in which they lie, by exchanges of neighbours: -0 and +0 keep their order, a NaN
// stays where it is, and no value moves past one.
KUVI_API kuvStatus kuvrFilterMedian_8u_C1V(const uint8_t* pSrc, int32_t srcPlaneStep, int32_t srcStep, uint8_t* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const uint8_t* pBorderValue, const VolFilterMedianSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterMedian_16u_C1V(const uint16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep, uint16_t* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const uint16_t* pBorderValue, const VolFilterMedianSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterMedian_16s_C1V(const int16_t* pSrc, int32_t srcPlaneStep, int32_t srcStep, int16_t* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const int16_t* pBorderValue, const VolFilterMedianSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterMedian_32f_C1V(const float* pSrc, int32_t srcPlaneStep, int32_t srcStep, float* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const float* pBorderValue, const VolFilterMedianSpec* pSpec, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilterMedian_64f_C1V(const double* pSrc, int32_t srcPlaneStep, int32_t srcStep, double* pDst,
    int32_t dstPlaneStep, int32_t dstStep, VolumeSize dstRoiVolume, kuviBorderType borderType,
    const double* pBorderValue, const VolFilterMedianSpec* pSpec, uint8_t* pBuffer);

// --- Convolution without a border.

// The bytes of the work buffer of kuvrFilter_16s.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadChannelCount (numChannels is not 1),
// kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuvrFilterGetBufSize(VolumeSize dstVolume, VolumeSize kernelVolume, int32_t numChannels,
    int32_t* pSize);

// Result (x, y, z) is the sum of tap (i, j, k) times voxel (x + anchor.x - i, y + anchor.y - j, z + anchor.z - k),
// divided by the divisor, rounded to the nearest, ties to even, and saturated. All these voxels must be readable, and
// so must their planes' pointers, also at negative indices. Any anchor will do. Row steps lose their lowest bit.
// Next to a tie, the result depends on the precision:
// - Kernels with all sides of 3 or more, taps from -32767 to 32766 and a sum of taps up to 98301, on regions at least
//   16 wide: the sum as a float times the divisor's reciprocal; exact for the divisors 1, 2, 4 and so on.
// - Other cubes of 3 or 5: the sums of the kernel's rows are added as floats and multiplied by the reciprocal.
// - All others: exact, with the divisor rounded to a float. Only these need no work buffer.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also for a divisor of 0), kuvStatusNullPointer (pBuffer).
KUVI_API kuvStatus kuvrFilter_16s_C1V(const int16_t* pSrc, int32_t srcStep, int32_t srcPlaneStep, int16_t* pDst,
    int32_t dstStep, int32_t dstPlaneStep, VolumeSize dstVolume, const int32_t* pKernel, VolumeSize kernelVolume,
    VolumePoint anchor, int32_t divisor, uint8_t* pBuffer);
KUVI_API kuvStatus kuvrFilter_16s_C1PV(const int16_t* const* pSrc, int32_t srcStep, int16_t* const* pDst,
    int32_t dstStep, VolumeSize dstVolume, const int32_t* pKernel, VolumeSize kernelVolume, VolumePoint anchor,
    int32_t divisor, uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
