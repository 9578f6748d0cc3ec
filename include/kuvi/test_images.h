// Images to test with.
#ifndef KUVI_TEST_IMAGES_H
#define KUVI_TEST_IMAGES_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Rings around the centre, which become narrower towards the edges: the sine of pi * ((x - (width - 1) / 2)^2 + (y
// - (height - 1) / 2)^2) / (2 * height). It fills the range of 8u and 16u, the inner half of the range of 16s, and
// 0 to 1 of 32f. All channels of a pixel are equal; AC4 leaves the fourth alone.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadStep for a step below 1, kuvStatusBadSize.
KUVI_API kuvStatus kuviImageJaehne_8u_C1R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_8u_C3R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_8u_C4R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_8u_AC4R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16u_C1R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16u_C3R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16u_C4R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16u_AC4R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16s_C1R(int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16s_C3R(int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16s_C4R(int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_16s_AC4R(int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_32f_C1R(float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_32f_C3R(float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_32f_C4R(float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviImageJaehne_32f_AC4R(float* pDst, int32_t dstStep, kuviSize roiSize);

// An even rise or fall: offset + slope * x for kuvAxisHorizontal, slope * y for kuvAxisVertical, slope * x * y for
// kuvAxisBoth, saturated. All channels of a pixel are equal; AC4 leaves the fourth alone. Rows lie whole elements
// apart: an odd step of 16-bit elements counts as the even one below it.
// Integers round halves away from zero, but along the horizontal axis in the direction of the processor's current
// mode, unless the slope is 0. There the slope is added up, and every sum rounded, so values may differ from a
// product in their last digits, and wide ramps of floats drift: 100,000 + 0.01 x by 7 in 30,000 pixels.
// Errors, in this order: kuvStatusNullPointer, kuvStatusBadStep for a step below 1, kuvStatusBadSize,
// kuvStatusBadAxis.
KUVI_API kuvStatus kuviImageRamp_8u_C1R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_8u_C3R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_8u_C4R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_8u_AC4R(uint8_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16u_C1R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16u_C3R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16u_C4R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16u_AC4R(uint16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset,
    float slope, MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16s_C1R(int16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16s_C3R(int16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16s_C4R(int16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_16s_AC4R(int16_t* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_32f_C1R(float* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_32f_C3R(float* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_32f_C4R(float* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);
KUVI_API kuvStatus kuviImageRamp_32f_AC4R(float* pDst, int32_t dstStep, kuviSize roiSize, float offset, float slope,
    MirrorAxis axis);

#ifdef __cplusplus
}
#endif

#endif
