// Moments.
#ifndef KUVI_MOMENTS_H
#define KUVI_MOMENTS_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The moments of an image region up to order 3, for each channel. The memory is the caller's and may be copied.
typedef struct MomentState MomentState;

// The bytes of a state; the hint plays no part.
// Errors: kuvStatusNullPointer.
KUVI_API kuvStatus kuviMomentGetStateSize_64f(AccuracyHint hint, int32_t* pSize);

// Makes a state ready for its first image. Moments are always computed in double precision, whatever the hint.
// Errors: kuvStatusNullPointer.
KUVI_API kuvStatus kuviMomentInit_64f(MomentState* pState, AccuracyHint hint);

// Computes the moments of a region, in place of those that the state held; AC4 leaves out the fourth channel.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch (a state that was never made ready), kuvStatusBadStep (a
// step below 1), kuvStatusBadSize, kuvStatusStepTooSmall (a step shorter than a row).
KUVI_API kuvStatus kuviMoments64f_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
    MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    MomentState* pState);
KUVI_API kuvStatus kuviMoments64f_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, MomentState* pState);

// The moment of order mOrd in x and nOrd in y: the sum of value * x^mOrd * y^nOrd, where the region's first pixel
// is at roiOffset. The normalized one is divided by M^((mOrd + nOrd) / 2 + 1), M being the sum of the values.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch, kuvStatusBadSize (a negative order, or a sum of orders
// above 3), kuvStatusBadChannel (a channel that the state doesn't hold). Normalized: kuvStatusZeroMoment (M is
// next to 0), with the plain moment in *pValue.
KUVI_API kuvStatus kuviGetSpatialMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd, int32_t nChannel,
    kuviPoint roiOffset, double* pValue);
KUVI_API kuvStatus kuviGetNormalizedSpatialMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd,
    int32_t nChannel, kuviPoint roiOffset, double* pValue);

// The same about the centre of gravity, so that the region's place plays no part.
// Errors: as above, and kuvStatusZeroMoment, which writes nothing.
KUVI_API kuvStatus kuviGetCentralMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd, int32_t nChannel,
    double* pValue);
KUVI_API kuvStatus kuviGetNormalizedCentralMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd,
    int32_t nChannel, double* pValue);

// The seven invariants of Hu, which stay the same when a shape is moved, turned or resized.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch, kuvStatusBadChannel, kuvStatusZeroMoment.
KUVI_API kuvStatus kuviGetHuMoments_64f(const MomentState* pState, int32_t nChannel, double pHu[7]);

#ifdef __cplusplus
}
#endif

#endif
