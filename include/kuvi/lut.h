// Lookup tables and palettes.
#ifndef KUVI_LUT_H
#define KUVI_LUT_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// A mapping of pixel values: for each channel, rising levels and as many values. Inputs from one level up to the next
// take the first one's value (kuvInterpNearest), the line (kuvInterpLinear) or the cubic through four neighbouring
// levels (kuvInterpCubic, whose levels must all differ; with fewer than 4 in any channel all are linear). In 16s, lines
// and cubics add 0.5 and drop the fraction: an exact -5 becomes -4. Inputs below the first level, and from the last one
// on, stay as they are, so a table for all values of 8u ends at level 256.
// The memory is the caller's: ask for its size, fill it, and use it for any number of images. It may be copied.
typedef struct LutSpec LutSpec;

// The size of a specification for this interpolation, data type and channel code. nLevels holds the number of
// levels for each channel (three for kuvChannelsAC4). roiSize must not be empty and plays no other part.
// Errors: kuvStatusBadInterpolation, kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadChannel,
// kuvStatusBadLevelCount (fewer than 2 levels, or more than a size can tell), kuvStatusBadDataType.
KUVI_API kuvStatus kuviLUT_GetSize(kuviInterpolation interpolation, kuviDataType dataType, kuviChannelCode channels,
    kuviSize roiSize, const int32_t* nLevels, int32_t* pSpecSize);

// Fills a specification from one array of values and one of levels for each channel. Levels should rise. Where they
// fall, intervals overlap: of those that hold an input, integers take the last and floats the first; but 16u and 16s
// images of 1 or 3 channels and at most 4096 pixels, with kuvInterpNearest, may take another.
// Errors: kuvStatusBadInterpolation, kuvStatusBadSize, kuvStatusNullPointer, kuvStatusBadChannel, and for the
// channels kuvStatusNullPointer and kuvStatusBadLevelCount. A specification that was valid before stays so.
KUVI_API kuvStatus kuviLUT_Init_8u(kuviInterpolation interpolation, kuviChannelCode channels, kuviSize roiSize,
    const int32_t* const* pValues, const int32_t* const* pLevels, const int32_t* nLevels, LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_Init_16u(kuviInterpolation interpolation, kuviChannelCode channels, kuviSize roiSize,
    const int32_t* const* pValues, const int32_t* const* pLevels, const int32_t* nLevels, LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_Init_16s(kuviInterpolation interpolation, kuviChannelCode channels, kuviSize roiSize,
    const int32_t* const* pValues, const int32_t* const* pLevels, const int32_t* nLevels, LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_Init_32f(kuviInterpolation interpolation, kuviChannelCode channels, kuviSize roiSize,
    const float* const* pValues, const float* const* pLevels, const int32_t* nLevels, LutSpec* pSpec);

// Maps every channel of an image through a specification for its type and layout; AC4 leaves the fourth channel
// alone.
// Errors: kuvStatusNullPointer, kuvStatusBadStep, kuvStatusBadSize, kuvStatusBadArgument (a specification for
// something else).
KUVI_API kuvStatus kuviLUT_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, kuviSize roiSize,
    const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, kuviSize roiSize,
    const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, kuviSize roiSize,
    const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const LutSpec* pSpec);
KUVI_API kuvStatus kuviLUT_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const LutSpec* pSpec);

// Replaces every value by an entry of a palette, chosen by the value's lowest nBitSize bits. Images of several
// channels have a palette for each (three for AC4, which leaves the fourth channel alone). 24u pixels are three
// bytes, in the palette as in the image.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusNullPointer (a missing palette), kuvStatusOutOfRange
// (nBitSize below 1 or above the bits of a value), kuvStatusBadStep (a step shorter than a row).
KUVI_API kuvStatus kuviLUTPalette_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pTable, int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t* pTable, int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* const pTable[3], int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t* const pTable[3], int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* const pTable[4], int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t* const pTable[4], int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* const pTable[3], int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint16_t* const pTable[3], int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_8u24u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pTable, int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_8u32u_C1R(const uint8_t* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint32_t* pTable, int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u8u_C1R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pTable, int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u24u_C1R(const uint16_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pTable, int32_t nBitSize);
KUVI_API kuvStatus kuviLUTPalette_16u32u_C1R(const uint16_t* pSrc, int32_t srcStep, uint32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint32_t* pTable, int32_t nBitSize);

#ifdef __cplusplus
}
#endif

#endif
