// Borders around images.
#ifndef KUVI_BORDER_H
#define KUVI_BORDER_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// These functions put an image into a larger one and fill what lies around it. The image begins topBorderHeight
// rows below and leftBorderWidth pixels right of the destination's first pixel; the right and bottom borders
// follow from the sizes. Borders may be wider than the image. Steps are bytes between rows.
// R copies the image from pSrc into the destination at pDst. IR finds the image at pSrcDst, inside the
// destination, and writes only the border around it: memory above and left of pSrcDst belongs to the call. AC4
// leaves the fourth channel of the whole destination alone.
// Errors: kuvStatusNullPointer, kuvStatusBadStep (a step below 1), kuvStatusBadSize (an empty size, a negative
// border, or an image that doesn't fit), in this order.

// Border pixels get a constant: one value for C1, one for each channel otherwise (three for AC4). A null pValue is
// found last by R, first by IR.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    uint8_t value);
// C linkage rules out overloading, so the pixel type and channel count are spelled out in the
// name. Steps count bytes, not elements: a row of 10 uint16_t pixels takes 20 bytes. Adding a step
// straight to a uint16_t pointer would move twice too far, so row addresses have to be worked out
// through a byte pointer.
KUVI_API kuvStatus kuviCopyConstBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    uint16_t value);
// The two borders that aren't passed are what the sizes leave over. A 100x50 image in a 104x54
// destination with top 2 and left 3 gets a right border of 104 - 3 - 100 = 1 pixel and a bottom
// border of 54 - 2 - 50 = 2 rows. With left 5 the right border would be -1, so the image doesn't
// fit and the result is kuvStatusBadSize.
KUVI_API kuvStatus kuviCopyConstBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    int16_t value);
// Each argument may fit int32_t while a product of two doesn't: a top border of 50000 rows at a
// step of 50000 bytes puts the image 2500000000 bytes below pDst, beyond 2147483647. Offsets need
// 64-bit arithmetic even in this 32-bit form.
KUVI_API kuvStatus kuviCopyConstBorder_32s_C1R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    int32_t value);
// Zero is a valid border on any side. With equal sizes and both borders zero there is no border
// pixel, the call comes down to a copy of the image, and value has no effect.
KUVI_API kuvStatus kuviCopyConstBorder_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, float value);
// Borders count whole pixels, so horizontal offsets are multiplied by the three channels. Image
// pixel (x, y) goes to byte (topBorderHeight + y) * dstStep + (leftBorderWidth + x) * 3 of pDst.
// With top 2, left 4 and dstStep 60, pixel (1, 0) goes to 120 + 15 = 135.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t* pValue);
// Because pValue is checked after everything else, a call with a null pValue and a zero srcStep
// reports kuvStatusBadStep, and one with a null pValue and a negative border reports
// kuvStatusBadSize. Moving that check forward would change which error callers see.
KUVI_API kuvStatus kuviCopyConstBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t* pValue);
// pValue must point to three elements of the pixel type, even if all channels get the same
// constant. A border of -1 takes {-1, -1, -1}; the address of a single int16_t would be read past
// its end.
KUVI_API kuvStatus kuviCopyConstBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t* pValue);
// dstStep has to span the destination's width, borders included, not the image's. At 12 bytes a
// pixel, an image 100 wide needs 1200 bytes a row, but with 4 pixels on either side the
// destination needs 108 * 12 = 1296. Passing a srcStep of 1200 for both would make destination
// rows overlap.
KUVI_API kuvStatus kuviCopyConstBorder_32s_C3R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float* pValue);
// Here the fourth channel is ordinary data: it is copied from the source inside the image and
// taken from pValue[3] in the border. A caller changing over from the AC4 form must lengthen its
// array from three values to four.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t* pValue);
// A step that isn't a multiple of the element size leaves some rows misaligned: with a step of 81
// bytes, row 1 begins at an odd offset, which suits no int16_t access that relies on alignment.
// Steps of 80 or 82 keep every row aligned if the first one is.
KUVI_API kuvStatus kuviCopyConstBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C4R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t* pValue);
// The destination must hold all rows but the last at a full step, plus the pixels of the last one.
// For 10x4 pixels of 16 bytes with dstStep 176 that is 3 * 176 + 160 = 688 bytes counted from
// pDst.
KUVI_API kuvStatus kuviCopyConstBorder_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float* pValue);
// Both the image area and the border keep the fourth channel that the destination already had, so
// in a fresh buffer the caller has to set that channel itself. It may do so before or after this
// call, since the call doesn't touch it.
KUVI_API kuvStatus kuviCopyConstBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t* pValue);
// Leaving a channel out doesn't change the pixel's size: pixels are still four elements, 8 bytes,
// apart. A left border of 3 pixels therefore moves the image 24 bytes to the right, though only 18
// of those bytes are written in each row.
KUVI_API kuvStatus kuviCopyConstBorder_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t* pValue);
// A source pixel {1, 2, 3, 4} placed over a destination pixel {9, 9, 9, 7} gives {1, 2, 3, 7}. The
// C4 form would give {1, 2, 3, 4}, so the two can't be exchanged even where the border values
// agree.
KUVI_API kuvStatus kuviCopyConstBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_AC4R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float* pValue);
// The _L forms take 64-bit steps, sizes and borders and otherwise follow the same rules. An
// int32_t step can't describe a row longer than 2147483647 bytes, and these forms lift that limit.
// The pixel type and value are unaffected.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    uint8_t value);
// value is converted to the pixel type before the function sees it, so an out-of-range constant
// isn't reported as an error. Passing 70000 fills the border with 70000 - 65536 = 4464.
KUVI_API kuvStatus kuviCopyConstBorder_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    uint16_t value);
// Passing 32-bit steps and borders here is harmless, since widening keeps the sign: a border of -1
// stays -1 and is still refused. Going the other way, from int64_t variables to the form without
// _L, may silently drop the high bits.
KUVI_API kuvStatus kuviCopyConstBorder_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    int16_t value);
// At 4 bytes a pixel, 536870911 pixels take 2147483644 bytes and still fit an int32_t step; one
// pixel more takes 2147483648 and needs this form. A floating-point constant passed as value loses
// its fraction, so 2.9 fills with 2.
KUVI_API kuvStatus kuviCopyConstBorder_32s_C1R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    int32_t value);
// An integer constant passed as value is converted to float, which holds whole numbers exactly
// only up to 16777216. Passing 16777217 would fill the border with 16777216 under the usual
// rounding.
KUVI_API kuvStatus kuviCopyConstBorder_32f_C1R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    float value);
KUVI_API kuvStatus kuviCopyConstBorder_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const uint8_t* pValue);
// More channels reach the 32-bit step limit at smaller widths. At 6 bytes a pixel, 357913941
// pixels take 2147483646 bytes and fit, while 357913942 take 2147483652 and don't.
KUVI_API kuvStatus kuviCopyConstBorder_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C3R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C3R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const float* pValue);
// Only the counts grow to 64 bits. pValue still points to four elements of the pixel type, so the
// same array serves this form and the one without _L.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C4R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const int32_t* pValue);
// These are the widest pixels in the family, 16 bytes each, so a row of 134217728 pixels already
// comes to 2147483648 bytes, one more than an int32_t step can hold.
KUVI_API kuvStatus kuviCopyConstBorder_32f_C4R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const float* pValue);
// The number of values and the pixel's size differ here: pValue supplies three elements while
// neighbouring pixels lie four apart. Stepping by three would smear the constant across channels
// and overwrite the fourth one.
KUVI_API kuvStatus kuviCopyConstBorder_8u_AC4R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_AC4R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_AC4R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_AC4R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_AC4R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth,
    const float* pValue);
// The destination begins topBorderHeight * srcDstStep + leftBorderWidth bytes before pSrcDst. With
// step 100, top 2 and left 3 the first byte written is 203 bytes before the pointer. Passing the
// start of the buffer, as for pDst in R, would therefore write outside it.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, uint8_t value);
// For wider pixels the left border must be scaled to bytes but the top border must not, since the
// step already is in bytes. With step 64, top 1 and left 4, the destination begins 64 + 4 * 2 = 72
// bytes before pSrcDst.
KUVI_API kuvStatus kuviCopyConstBorder_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, uint16_t value);
// The memory after the image belongs to the call as well. For a 20x12 destination with top 2, left
// 3 and step 64, the last row is 12 - 2 - 1 = 9 rows below pSrcDst and ends 20 - 3 = 17 pixels
// right of it, so writes run up to 9 * 64 + 17 * 2 = 610 bytes past the pointer.
KUVI_API kuvStatus kuviCopyConstBorder_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, int16_t value);
// One step serves both sizes because the image lies inside the destination, and it has to cover
// the wider of the two. An image 14 pixels wide in a destination 20 wide needs 80 bytes a row, not
// 56, or the border of one row would land on the image in the next.
KUVI_API kuvStatus kuviCopyConstBorder_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, int32_t value);
// The border doesn't depend on the image's pixels here, so a second call with another value simply
// replaces it, and the image may be changed afterwards without a new call. Neither holds for
// borders that are taken from the image.
KUVI_API kuvStatus kuviCopyConstBorder_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, float value);
// pValue counts among the pointers checked at the start, so a null pValue with a zero step gives
// kuvStatusNullPointer. The R form of the same mistake gives kuvStatusBadStep, and code shared by
// the two has to keep that difference.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint8_t* pValue);
// To find pSrcDst from the buffer's start, move topBorderHeight * srcDstStep in bytes and
// leftBorderWidth * 3 in elements. A left border of 3 pixels is 9 elements or 18 bytes; forgetting
// the channel count would place the image in the middle of a pixel.
KUVI_API kuvStatus kuviCopyConstBorder_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C3IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float* pValue);
// The fourth value goes into border pixels only. The image's own fourth channel stays as it is,
// because the call doesn't write to the image at all.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float* pValue);
// pValue has three elements, and a border pixel {9, 9, 9, 7} filled with {1, 2, 3} becomes {1, 2,
// 3, 7}. In a new buffer the border's fourth channel has to be set by the caller.
KUVI_API kuvStatus kuviCopyConstBorder_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_AC4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float* pValue);
// Here the 64-bit arguments matter for the way back to the destination's start, too: 3 rows of
// 1000000000 bytes put it 3000000000 bytes before pSrcDst, a distance that a 32-bit product can't
// hold.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C1IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, uint8_t value);
KUVI_API kuvStatus kuviCopyConstBorder_16u_C1IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, uint16_t value);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C1IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, int16_t value);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C1IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, int32_t value);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C1IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, float value);
// The early check of pValue applies to the 64-bit IR forms as well, so a null one is reported
// ahead of a bad step or size.
KUVI_API kuvStatus kuviCopyConstBorder_8u_C3IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_C3IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C3IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C3IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C3IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const float* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_8u_C4IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_C4IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_C4IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_C4IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_C4IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const float* pValue);
// The destination's start is still found with four elements to the pixel: a left border of 5
// pixels is 20 bytes, though pValue holds only three values and 15 of those bytes change.
KUVI_API kuvStatus kuviCopyConstBorder_8u_AC4IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const uint8_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16u_AC4IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const uint16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_16s_AC4IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const int16_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32s_AC4IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const int32_t* pValue);
KUVI_API kuvStatus kuviCopyConstBorder_32f_AC4IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth, const float* pValue);

// Border pixels repeat the nearest pixel of the image. R with pSrc equal to pDst is IR.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The nearest pixel comes from clamping: destination column x takes image column x -
// leftBorderWidth, limited to 0 through width - 1. For an image a b c with left 2 in a row of 6,
// columns 0 to 5 give -2, -1, 0, 1, 2, 3, clamped to 0, 0, 0, 1, 2, 2, hence a a | a b c | c.
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Rows are clamped separately from columns, so the corner areas are filled with the image's corner
// pixels. In a 3x2 image, the pixel two left of and one above the image takes (0, 0), and one
// right of and one below it takes (2, 1).
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Every row of the top border equals the image's first row with its side borders, and every row of
// the bottom border equals the last one. Once those two rows are finished, the rest could be
// copied from them whole.
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C1R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Any image that isn't empty has a nearest pixel for every position, so even a 1x1 image can fill
// a destination of any size; the result is then that one pixel everywhere.
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    float* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Whole pixels are repeated, not single channel values. With a first pixel {1, 2, 3} and left 2,
// the row begins 1 2 3 1 2 3 and then the image; clamping by element would give 1 1 1 1 1 1
// instead.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// With equal pointers pDst changes its meaning: it marks the image's first pixel, no longer the
// destination's. With step 64, top 1 and left 2 the call then writes from 64 + 2 * 6 = 76 bytes
// before pDst, so the buffer needs that room in front.
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The const on pSrc only means that this pointer isn't used for writing. If pDst is equal to it,
// the memory around the image is changed all the same, so pSrc mustn't then point into read-only
// storage.
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C3R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    float* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The fourth channel is repeated from the nearest pixel like the other three. Where the
// destination already holds its own fourth channel, this form overwrites it and the AC4 form keeps
// it.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C4R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    float* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// A border pixel {9, 9, 9, 7} whose nearest image pixel is {1, 2, 3, 4} becomes {1, 2, 3, 7}: the
// copied channels come from the image, the fourth from what was there before.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_AC4R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_AC4R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_AC4R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    float* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Clamping doesn't need the border to be small, but x - leftBorderWidth can be as low as
// -leftBorderWidth, so the index must be signed and 64 bits wide here.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// The switch to IR depends on the two pointers being equal, not on the memory being shared. An
// image already in place 3 pixels into the destination gives pSrc = pDst + 3, which is a different
// call; work on it in place through IR.
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C1R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C1R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C3R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C3R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// A pixel is the unit that is repeated, 4 bytes here, so the left border of a row is
// leftBorderWidth copies of that row's first 4 image bytes.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C4R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C4R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_AC4R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_AC4R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_AC4R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_AC4R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_AC4R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// The border is a snapshot of the image's edge pixels. If the image is written again later, the
// border no longer matches and the call has to be repeated. Repeating it without a change gives
// the same result, since the image itself isn't modified.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// A replicated border may be built up in stages: a b c grows to a | a b c | c, and growing that by
// one more pixel gives a a | a b c | c c, the same as a border of 2 at once. Mirrored and periodic
// borders lack this property.
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The image pixel read for a border position can be far from it, but it is in the image and so is
// never overwritten. Border pixels can therefore be filled in any order as long as they are taken
// from the image.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C3IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The fourth channel of the border keeps its old content while the image keeps all four of its
// channels, so a mask stored in the fourth channel survives the call over the whole destination.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_AC4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// There is no separate source to fall back on, so the arguments have to describe the buffer
// exactly: a leftBorderWidth larger than the room before pSrcDst can't be detected from the sizes
// and overwrites whatever lies there.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C1IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C1IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C1IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C1IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C1IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C3IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C3IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C3IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C3IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C3IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_C4IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_C4IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_C4IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_C4IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_C4IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// The room needed in front of pSrcDst follows the four-channel pixel: with step 4096, top 2 and
// left 8 it is 2 * 4096 + 8 * 4 = 8224 bytes.
KUVI_API kuvStatus kuviCopyReplicateBorder_8u_AC4IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16u_AC4IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_16s_AC4IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32s_AC4IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyReplicateBorder_32f_AC4IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);

// Border pixels reflect the image about its edge pixels, which are not repeated: c b | a b c | b a. R with pSrc
// equal to pDst is IR.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The pixel k places left of the image is image column k, and the one k places right of it is
// column width - 1 - k. For a b c, one place left is b (1) and two is c (2), while one place right
// is b (2 - 1 = 1). Starting at k = 0 instead would repeat the edge pixel.
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Carried on past the far edge, the reflection repeats every 2 * (width - 1) pixels. For a b c the
// period is 4: going left from the image the pixels read b, c, b, a and then b again. A plain
// index k is only enough while k is at most width - 1.
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// For a width or height of 1 the period 2 * (1 - 1) is 0 and can't serve as a divisor. Such an
// image has no pixel besides its edge, so the single one is all there is to reflect, and index
// calculations have to treat this case apart.
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C1R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Rows and columns are reflected independently. The pixel diagonally above and left of the image
// takes image pixel (1, 1), not the corner (0, 0), provided that the image has at least two rows
// and columns.
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The order of pixels is reversed, not the order of channels within them. For an image that begins
// {1, 2, 3}, {4, 5, 6}, the pixel just left of it is {4, 5, 6}; reflecting by element would give 6
// 5 4 or mix two pixels.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// When the pointers are equal, pDst has to be the image's first pixel with the border's room
// around it. With step 120, top 2 and left 3, the first write is 240 + 18 = 258 bytes before it.
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C3R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// This family has no AC4 form, so four-channel images have their fourth channel reflected along
// with the rest. A caller who needs the destination's old fourth channel has to save it first.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint8_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    uint16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int16_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C4R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// A reflected index is found from differences that may be negative and, for a wide border, several
// periods away from the image, so it needs the full signed 64-bit range of these arguments.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C1R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C1R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C3R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C3R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// Vertically, the row k above the image is image row k, side borders included. A complete image
// row with its borders could thus be copied as a whole to each border row that reflects it.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint8_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    uint16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int16_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C4R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C4R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    float* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// Unlike replication, this reads pixels well inside the image: a left border of 5 needs columns 1
// to 5. All of the image, not just its edge, must be in place before the call.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Building the border in stages gives a different result. One pixel on either side turns a b c
// into b a b c b; mirroring that as a new image puts a, not c, at the far left. Ask for the full
// border width in one call.
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Column k starts k * 3 elements into the image row and is written k * 3 elements before it, so
// source and target move apart as k grows and each pixel's three channels are copied in their
// normal order.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C3IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Only the border receives reflected fourth-channel values; those in the image are read but left
// as they were.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Two sides of different width are fine, since each is reflected on its own. Image a b c d with
// left 1 in a row of 8 has a right border of 8 - 1 - 4 = 3 and gives b | a b c d | c b a.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C1IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C1IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C1IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C1IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C1IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C3IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C3IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C3IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C3IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C3IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// The room before pSrcDst is counted in 4-byte pixels here: step 256, top 1 and left 6 need 256 +
// 24 = 280 bytes in front of it.
KUVI_API kuvStatus kuviCopyMirrorBorder_8u_C4IR_L(uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16u_C4IR_L(uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_16s_C4IR_L(int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32s_C4IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
KUVI_API kuvStatus kuviCopyMirrorBorder_32f_C4IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);

// Border pixels continue the image periodically: b c | a b c | a b. R with pSrc equal to pDst is IR, once all
// arguments are valid.
KUVI_API kuvStatus kuviCopyWrapBorder_32s_C1R(const int32_t* pSrc, int32_t srcStep, kuviSize srcRoiSize,
    int32_t* pDst, int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Destination column x takes image column x - leftBorderWidth modulo the width. In C the % of a
// negative number is zero or negative, so the width has to be added back: for a b c with left 2,
// column 0 gives -2 % 3 = -2, plus 3 is 1, which is b. Using the bare remainder would read before
// the image.
KUVI_API kuvStatus kuviCopyWrapBorder_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize srcRoiSize, float* pDst,
    int32_t dstStep, kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Validation comes before the comparison of the pointers, so a zero srcStep or dstStep is refused
// even when pSrc equals pDst. The notes on replicated and mirrored borders set no such condition
// for their switch to IR.
KUVI_API kuvStatus kuviCopyWrapBorder_32s_C1R_L(const int32_t* pSrc, int64_t srcStep, kuviSizeL srcRoiSize,
    int32_t* pDst, int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// Each direction wraps on its own, so the pixel diagonally above and left of the image is the
// image's last pixel, (width - 1, height - 1). With both borders zero and a larger destination,
// the image is tiled from the top left corner: a b c in a row of 7 gives a b c a b c a.
KUVI_API kuvStatus kuviCopyWrapBorder_32f_C1R_L(const float* pSrc, int64_t srcStep, kuviSizeL srcRoiSize, float* pDst,
    int64_t dstStep, kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// A left border is taken from the right end of the same row and a top border from the bottom rows,
// so the whole image must be finished before the call. A later change at one edge makes the border
// on the opposite side out of date.
KUVI_API kuvStatus kuviCopyWrapBorder_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// The period is the image's width, so the border can't be built in stages. One pixel on either
// side turns a b c into c a b c a, whose own period is 5; wrapping that again puts a at the far
// left, where a single call with a border of 2 puts b.
KUVI_API kuvStatus kuviCopyWrapBorder_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize srcRoiSize,
    kuviSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
// Periodic borders exist for single-channel int32_t and float images only. Treating three channels
// as one row three times as wide keeps whole pixels together only if leftBorderWidth and both
// widths are multiplied by 3.
KUVI_API kuvStatus kuviCopyWrapBorder_32s_C1IR_L(int32_t* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);
// The border's start lies topBorderHeight * srcDstStep + leftBorderWidth * 4 bytes before pSrcDst,
// so step 4096, top 3 and left 2 need 12296 bytes there. Border widths may exceed the image's
// size, and the room in front has to grow with them.
KUVI_API kuvStatus kuviCopyWrapBorder_32f_C1IR_L(float* pSrcDst, int64_t srcDstStep, kuviSizeL srcRoiSize,
    kuviSizeL dstRoiSize, int64_t topBorderHeight, int64_t leftBorderWidth);

#ifdef __cplusplus
}
#endif

#endif
