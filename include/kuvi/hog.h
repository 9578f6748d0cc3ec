// Histograms of oriented gradients (HOG): descriptors of windows of an image.
#ifndef KUVI_HOG_H
#define KUVI_HOG_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// A window is covered by overlapping blocks of 2 x 2 cells; each cell has a histogram of orientations.
// A pixel counts as much as its gradient is long. It is shared out among the cells by the distance to their centres, up
// to cellSize each way, and in each cell between the two nearest bins; the last bin and the first are neighbours.
// 0 degrees is a rise to the right, 90 one downwards; opposite directions are the same.
typedef struct {
  int32_t columnMajor;  // 0: the blocks of a descriptor follow each other row by row; else column by column
  int32_t cellSize;     // 2 to 16 pixels
  int32_t blockSize;    // 2 * cellSize
  int32_t blockStride;  // from one block to the next: a positive multiple of cellSize
  int32_t nbins;        // 2 to 16, for 0 to 180 degrees; bin b is centred on (b + 0.5) * 180 / nbins
  float sigma;          // above 0: of the Gaussian that weights a pixel by its distance from the block's centre
  float l2Threshold;    // above 0: the limit of a block's values between their two normalisations
  int32_t winWidth;     // blockSize and any number of strides
  int32_t winHeight;    // likewise
} HOGConfig;

// The memory is the caller's: ask for its size, fill it, and use it for any number of calls, also at the same time. It
// needs no alignment and may be copied.
typedef struct HOGSpec HOGSpec;

// The bytes of a specification, and its filling.
// Errors: kuvStatusNullPointer, kuvStatusBadMode (a field other than the window's), kuvStatusBadSize (the window).
KUVI_API kuvStatus kuviHOGGetSize(const HOGConfig* pConfig, int32_t* pSpecSize);
KUVI_API kuvStatus kuviHOGInit(const HOGConfig* pConfig, HOGSpec* pSpec);

// The bytes of the work buffer for regions up to roiSize.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch, kuvStatusBadSize (smaller than the window),
// kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviHOGGetBufferSize(const HOGSpec* pSpec, kuviSize roiSize, int32_t* pBufferSize);

// The bytes of one descriptor: 4 * nbins floats for each block of the window.
// Errors: kuvStatusNullPointer, kuvStatusSpecMismatch, kuvStatusSizeTooLarge.
KUVI_API kuvStatus kuviHOGGetDescriptorSize(const HOGSpec* pSpec, int32_t* pDescriptorSize);

// Writes a descriptor for each window whose top left pixel pLocations lists; a null list of one location means (0, 0).
// A block holds the histograms of its top left, bottom left, top right and bottom right cell, normalised together.
// Gradients are the differences of neighbours, right minus left and below minus above; of three channels the strongest
// counts. Windows at multiples of blockStride share their blocks, which makes them much faster than others.
//
// The region is first TRIMMED to blockSize and a whole number of strides each way, and the border begins there.
// A window that does not lie inside the trimmed region is PASSED OVER without an error or a warning, and leaves no gap:
// the next descriptor takes its place.
//
// borderType is kuvBorderReplicate, kuvBorderMirror or kuvBorderConstant with any sides in memory, or kuvBorderInMem.
// Errors: kuvStatusNullPointer (also pBorderValue, whatever the border), kuvStatusSpecMismatch, kuvStatusBadStep,
// kuvStatusStepNotAligned, kuvStatusBadSize (smaller than the window), kuvStatusBadArgument (no location),
// kuvStatusNullPointer (no list for several locations), kuvStatusBadBorder.
KUVI_API kuvStatus kuviHOG_8u32f_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
    const kuviPoint* pLocations, int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType,
    uint8_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_16u32f_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    const kuviPoint* pLocations, int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType,
    uint16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_16s32f_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    const kuviPoint* pLocations, int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType,
    int16_t borderValue, uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, const kuviPoint* pLocations,
    int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType, float borderValue,
    uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_8u32f_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
    const kuviPoint* pLocations, int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType,
    const uint8_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_16u32f_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    const kuviPoint* pLocations, int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType,
    const uint16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_16s32f_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize,
    const kuviPoint* pLocations, int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType,
    const int16_t pBorderValue[3], uint8_t* pBuffer);
KUVI_API kuvStatus kuviHOG_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, const kuviPoint* pLocations,
    int32_t nLocations, float* pDst, const HOGSpec* pSpec, kuviBorderType borderType, const float pBorderValue[3],
    uint8_t* pBuffer);

#ifdef __cplusplus
}
#endif

#endif
