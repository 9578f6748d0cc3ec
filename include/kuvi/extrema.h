// Extremes of images, their places, and counts of values.
#ifndef KUVI_EXTREMA_H
#define KUVI_EXTREMA_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// The smallest and the largest value of each channel; three of them for AC4. Steps may be any number. Floats: a NaN
// may hide the extreme (the maximum of the column 5000, NaN, 10 is 10) or be the result; kuviMinIndx and kuviMaxIndx
// pass over NaNs. A minimum is at most FLT_MAX and a maximum at least -FLT_MAX, even if all values are infinite.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviMin_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin);
// The result has the type of the pixels, so it needs no scaling or saturation. C1 has one channel,
// so pMax gets a single element.
KUVI_API kuvStatus kuviMax_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax);
// Gives in one call what kuviMin and kuviMax give in two. The row 7, 3, 9 yields 3 at pMin and 9
// at pMax.
KUVI_API kuvStatus kuviMinMax_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    uint8_t* pMax);
KUVI_API kuvStatus kuviMin_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin);
KUVI_API kuvStatus kuviMax_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    uint16_t* pMax);
// Values are compared as signed numbers. The bits of -5 read as 65531 in 16u, so signed data
// passed through a cast to the 16u call would turn small negative values into the largest ones.
KUVI_API kuvStatus kuviMin_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin);
KUVI_API kuvStatus kuviMax_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int16_t* pMax);
// A region that holds nothing but +infinity gives FLT_MAX here, not infinity, so a result of
// FLT_MAX doesn't prove that a pixel has this value.
KUVI_API kuvStatus kuviMin_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin);
// The mirror image of the minimum: a region of nothing but -infinity gives -FLT_MAX. A caller that
// tests the result for infinity won't notice such a region.
KUVI_API kuvStatus kuviMax_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax);
// A hidden extreme looks like an ordinary number: of the column 5000, NaN, 10 the maximum 10 is
// plausible but isn't the largest value. If the data may hold NaNs, kuviMinIndx and kuviMaxIndx
// are the calls to use, one for each extreme.
KUVI_API kuvStatus kuviMinMax_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin, float* pMax);
// pMin points to three elements, one for each channel in the order in which they are interleaved;
// the pointer's type doesn't show this, and a single variable would be overrun. Channels are
// searched apart from each other: the pixels (10, 200, 30) and (40, 50, 60) give 10, 50, 30, which
// is no pixel of the image.
KUVI_API kuvStatus kuviMin_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin);
KUVI_API kuvStatus kuviMax_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax);
// pMin and pMax need three elements each. The pixels (10, 200, 30) and (40, 50, 60) give 10, 50,
// 30 at pMin and 40, 200, 60 at pMax.
KUVI_API kuvStatus kuviMinMax_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    uint8_t* pMax);
KUVI_API kuvStatus kuviMin_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin);
KUVI_API kuvStatus kuviMax_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    uint16_t* pMax);
KUVI_API kuvStatus kuviMin_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin);
KUVI_API kuvStatus kuviMax_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int16_t* pMax);
KUVI_API kuvStatus kuviMin_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin);
KUVI_API kuvStatus kuviMax_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax);
KUVI_API kuvStatus kuviMinMax_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin, float* pMax);
// pMin has four elements here. The fourth channel is treated like the others, so if it holds
// alpha, its extreme is reported too; the AC4 calls leave it out.
KUVI_API kuvStatus kuviMin_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin);
KUVI_API kuvStatus kuviMax_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax);
KUVI_API kuvStatus kuviMinMax_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    uint8_t* pMax);
KUVI_API kuvStatus kuviMin_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin);
KUVI_API kuvStatus kuviMax_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    uint16_t* pMax);
KUVI_API kuvStatus kuviMin_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin);
KUVI_API kuvStatus kuviMax_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int16_t* pMax);
KUVI_API kuvStatus kuviMin_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin);
KUVI_API kuvStatus kuviMax_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax);
KUVI_API kuvStatus kuviMinMax_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin, float* pMax);
// A pixel takes four values in memory, but only the first three channels are searched and three
// elements are written. Code that moves from C4 to AC4 must not read a fourth result.
KUVI_API kuvStatus kuviMin_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin);
KUVI_API kuvStatus kuviMax_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax);
KUVI_API kuvStatus kuviMinMax_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    uint8_t* pMax);
KUVI_API kuvStatus kuviMin_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin);
KUVI_API kuvStatus kuviMax_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    uint16_t* pMax);
KUVI_API kuvStatus kuviMin_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin);
KUVI_API kuvStatus kuviMax_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax);
KUVI_API kuvStatus kuviMinMax_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int16_t* pMax);
// The limits for infinities and the effect of NaNs are the same as for the other float calls; they
// apply to each of the three channels by itself.
KUVI_API kuvStatus kuviMin_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin);
KUVI_API kuvStatus kuviMax_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax);
KUVI_API kuvStatus kuviMinMax_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin,
    float* pMax);

// The extreme of each channel and where it is found first, from the top down and from left to right: its column in
// pIndexX, its row in pIndexY. NaNs are passed over; a channel of nothing else reports its first pixel.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviMinIndx_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
// Among equal values the first one wins, and a higher row goes before a column further left: a
// maximum of 9 at column 5 of row 0 is reported rather than another 9 at column 0 of row 1. The
// place counts from the pixel at pSrc, so for a region inside a larger image the caller adds the
// region's own offset.
KUVI_API kuvStatus kuviMaxIndx_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
// The largest value is meant, not the largest magnitude: the row -900, 20 gives 20 at column 1. To
// find the strongest deflection of signed data, call kuviMinIndx as well and compare the
// magnitudes.
KUVI_API kuvStatus kuviMaxIndx_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
// A channel of nothing but NaNs reports column 0 and row 0, the same place as a true minimum in
// the first pixel. The place alone doesn't tell these cases apart.
KUVI_API kuvStatus kuviMinIndx_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
// For the column 5000, NaN, 10 this gives 5000 at column 0, row 0, where kuviMax may give 10.
KUVI_API kuvStatus kuviMaxIndx_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
// All three outputs are arrays of three elements, and element c of each belongs to channel c. The
// channels' extremes usually lie in different pixels, so each needs its own pair of indices.
// Columns count pixels, not interleaved values: the value at position 7 of a row is channel 1 of
// column 2.
KUVI_API kuvStatus kuviMinIndx_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
// Each output array has four elements here, the last for the fourth channel. Position 9 of a row
// is channel 1 of column 2, as four values make a pixel.
KUVI_API kuvStatus kuviMinIndx_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
// Each output array has three elements, though columns still advance by four values: position 9 of
// a row is channel 1 of column 2, as with C4.
KUVI_API kuvStatus kuviMinIndx_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint8_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, uint16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, int16_t* pMax,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMinIndx_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMin,
    int32_t* pIndexX, int32_t* pIndexY);
KUVI_API kuvStatus kuviMaxIndx_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, float* pMax,
    int32_t* pIndexX, int32_t* pIndexY);

// The extremes of blocks: the image is cut into blocks from its first pixel on, those at the right and lower ends
// may be smaller, and each gives one element of the images at pDstMin and pDstMax. One of these may be null;
// pGlobalMin and pGlobalMax, which get the extremes of the whole region, may both be. NaNs may hide extremes, as above.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step shorter than a row).
KUVI_API kuvStatus kuviBlockMinMax_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcSize, uint8_t* pDstMin,
    int32_t dstMinStep, uint8_t* pDstMax, int32_t dstMaxStep, kuviSize blockSize, uint8_t* pGlobalMin,
    uint8_t* pGlobalMax);
// The destination's size is the source's divided by the block's, rounded up on both axes. A source
// of 10 x 7 with blocks of 4 x 4 gives 3 x 2 elements; the last column of blocks is 2 pixels wide
// and the lower row 3 pixels high. Each destination step must therefore span 3 elements.
KUVI_API kuvStatus kuviBlockMinMax_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcSize, uint16_t* pDstMin,
    int32_t dstMinStep, uint16_t* pDstMax, int32_t dstMaxStep, kuviSize blockSize, uint16_t* pGlobalMin,
    uint16_t* pGlobalMax);
// Unlike kuviMin and its relatives, which take any step, this call rejects one shorter than a row.
// A negative step for an image stored from the bottom up is therefore an error here.
KUVI_API kuvStatus kuviBlockMinMax_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize srcSize, int16_t* pDstMin,
    int32_t dstMinStep, int16_t* pDstMax, int32_t dstMaxStep, kuviSize blockSize, int16_t* pGlobalMin,
    int16_t* pGlobalMax);
// If only the minima are wanted, pDstMax may be null, or pDstMin if only the maxima are; passing
// null for both is not allowed. A NaN can spoil the result of its block and the extremes of the
// whole region.
KUVI_API kuvStatus kuviBlockMinMax_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcSize, float* pDstMin,
    int32_t dstMinStep, float* pDstMax, int32_t dstMaxStep, kuviSize blockSize, float* pGlobalMin, float* pGlobalMax);

// How many pixels of each channel lie between two bounds, these included. AC4 counts in three channels. A NaN lies
// nowhere.
// Errors: kuvStatusNullPointer, kuvStatusBadStep, kuvStatusBadSize, kuvStatusBadRange (a lower bound above the
// upper one).
KUVI_API kuvStatus kuviCountInRange_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCount,
    uint8_t lowerBound, uint8_t upperBound);
// Both bounds count as inside: of 0.5, 1.0 and 1.5, the bounds 0.5 and 1.0 count two. Equal bounds
// are valid and count the pixels of exactly that value, while a lower bound above the upper one is
// an error, not a count of 0.
KUVI_API kuvStatus kuviCountInRange_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCount,
    float lowerBound, float upperBound);
// Each channel is counted against its own pair of bounds, so this isn't the number of pixels whose
// colour lies in a box. With bounds 0 and 50 for all channels, the pixel (10, 200, 30) adds 1 to
// the first and third counts and nothing to the second. As parameters, the bounds are plain
// pointers, so the compiler doesn't enforce their three elements.
KUVI_API kuvStatus kuviCountInRange_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCounts,
    const uint8_t lowerBound[3], const uint8_t upperBound[3]);
KUVI_API kuvStatus kuviCountInRange_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCounts,
    const float lowerBound[3], const float upperBound[3]);
// Bounds and counts have three elements, none for the fourth channel. Alpha has no say in the
// counts: a fully transparent pixel counts like an opaque one.
KUVI_API kuvStatus kuviCountInRange_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCounts,
    const uint8_t lowerBound[3], const uint8_t upperBound[3]);
// A NaN in one channel keeps the pixel out of that channel's count only; the other two are still
// compared with their own bounds. The three counts can thus differ, and none of them tells how
// many pixels were valid in all channels.
KUVI_API kuvStatus kuviCountInRange_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCounts,
    const float lowerBound[3], const float upperBound[3]);

// The middle one of three planes' values, for every pixel.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusNullPointer (a missing plane).
KUVI_API kuvStatus kuviMedian_8u_P3C1R(const uint8_t* const pSrc[3], int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
