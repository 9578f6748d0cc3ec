// Pixels and channels in another order.
#ifndef KUVI_REORDER_H
#define KUVI_REORDER_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Mirrors an image: kuvAxisHorizontal puts the last row first, kuvAxisVertical the last pixel of each row first,
// kuvAxisBoth does both. C1 images also mirror about a diagonal, out of place: kuvAxisMainDiagonal exchanges rows
// and columns, kuvAxisAntiDiagonal does so about the other diagonal. Both take the size of the destination, whose
// steps and regions are then checked; otherwise steps may be any number.
// AC4 moves the colours and leaves every fourth channel in its place. R with one image as source and destination,
// and the same step for both, is IR.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadAxis; about a diagonal kuvStatusNullPointer,
// kuvStatusBadStep (also one that is no multiple of the element size), kuvStatusBadSize, kuvStatusBadMode (the
// regions overlap).
KUVI_API kuvStatus kuviMirror_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
// One image and one step serve as source and destination here, so this form suits the three axes
// that keep the size. A diagonal needs a second image. With kuvAxisHorizontal, rows 0, 1, 2 become
// 2, 1, 0, and the middle row of an odd height stays where it is.
KUVI_API kuvStatus kuviMirror_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
// Steps count bytes, not elements: a row of 640 pixels takes 1280. About a diagonal a step of 1281
// gives kuvStatusBadStep, as it is no multiple of 2, while the other axes put no such demand on
// it.
KUVI_API kuvStatus kuviMirror_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
// About a diagonal roiSize describes the destination: a source 640 wide and 480 high needs a
// roiSize 480 wide and 640 high. kuviTranspose takes the size of the source instead, so the two
// sides must be exchanged when a call is changed from one to the other.
KUVI_API kuvStatus kuviMirror_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
// A source with the rows (1 2 3) and (4 5 6) and a roiSize 2 wide and 3 high shows both diagonals.
// kuvAxisMainDiagonal gives the rows (1 4), (2 5), (3 6), and kuvAxisAntiDiagonal gives (6 3), (5
// 2), (4 1).
KUVI_API kuvStatus kuviMirror_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
// Pixels move whole, and the order of the channels within them stays. With kuvAxisVertical the row
// (1 2 3)(4 5 6) becomes (4 5 6)(1 2 3), not (6 5 4)(3 2 1). The diagonals are for C1;
// kuviTranspose exchanges rows and columns for three channels.
KUVI_API kuvStatus kuviMirror_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
// With kuvAxisVertical pixel x changes places with pixel width - 1 - x. In a row of 5 pixels, 0
// and 4 are exchanged, then 1 and 3, and pixel 2 stays. kuvAxisBoth does this and exchanges the
// rows as well, so the first pixel of the image ends up last.
KUVI_API kuvStatus kuviMirror_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_C3IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
// The fourth channel travels with its pixel here, as the other three do. Where it must keep its
// position, the AC4 form is the one to call.
KUVI_API kuvStatus kuviMirror_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_C4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
// Colours and fourth channels part company here. With kuvAxisVertical the row (1 2 3 10)(4 5 6 20)
// becomes (4 5 6 10)(1 2 3 20), where C4IR would give (4 5 6 20)(1 2 3 10).
KUVI_API kuvStatus kuviMirror_8u_AC4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16u_AC4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_16s_AC4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_AC4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32s_AC4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, MirrorAxis flip);
KUVI_API kuvStatus kuviMirror_32f_AC4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize, MirrorAxis flip);

// Exchanges rows and columns. roiSize is the size of the source; in place, which R with the same image and step
// twice is too, images are square.
// Errors: kuvStatusNullPointer, kuvStatusBadSize. Steps may be any number.
KUVI_API kuvStatus kuviTranspose_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The image must be square because one size and one step describe it before and after. An image 4
// wide and 3 high would come out 3 wide and 4 high, which is another shape in the same memory.
KUVI_API kuvStatus kuviTranspose_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The destination needs as many rows as the source has columns. A source 640 wide and 480 high
// fills 640 rows of 480 pixels, so a dstStep for tightly packed rows is 960 bytes here, not 1280.
KUVI_API kuvStatus kuviTranspose_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32s_C1IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The rows (1 2 3) and (4 5 6), with a roiSize 3 wide and 2 high, become (1 4), (2 5), (3 6).
// kuviMirror about the main diagonal gives the same pixels, but takes the size as 2 wide and 3
// high and checks steps and overlap.
KUVI_API kuvStatus kuviTranspose_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32f_C1IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// A pixel's three channels stay together and in order; just the position of the pixel changes. The
// pixel at column x of row y goes to column y of row x.
KUVI_API kuvStatus kuviTranspose_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32s_C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32s_C3IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32f_C3IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// All four channels move with their pixel. Transposing has no AC4 form that would hold the fourth
// channel back.
KUVI_API kuvStatus kuviTranspose_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32s_C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32s_C4IR(int32_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviTranspose_32f_C4IR(float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// Each element is a whole kuv32fc, so its parts are not separated. There is no IR form for this
// type, but passing the same image and step twice counts as in place, and then the image must be
// square.
KUVI_API kuvStatus kuviTranspose_32fc_C1R(const kuv32fc* pSrc, int32_t srcStep, kuv32fc* pDst, int32_t dstStep,
    kuviSize roiSize);

// Puts the channels of every pixel into another order: channel c takes channel dstOrder[c] of the source; entries
// may repeat. C3C4 makes a fourth channel: an entry of 3 stands for `value`, a larger one leaves that channel as
// it is. C4C3 may take any three of the four. AC4 orders the colours and leaves the fourth channel alone.
// Errors: kuvStatusNullPointer (a null dstOrder is found here by C3C4, C4C3, C4I and 8u C3, and behind the size by
// the others), kuvStatusBadStep (a step of 0) and kuvStatusBadSize (in the other order for C3C4, C4C3 and 8u C3),
// kuvStatusBadChannelOrder.
KUVI_API kuvStatus kuviSwapChannels_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
// dstOrder says where each channel comes from, not where it goes. With {1, 2, 0} the pixel (10 20
// 30) becomes (20 30 10); read the other way round, it would be (30 10 20). For orders such as {2,
// 1, 0}, which are their own inverse, the two readings agree.
KUVI_API kuvStatus kuviSwapChannels_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
// The order of the checks shows when several arguments are bad. With a null dstOrder and a bad
// size this returns kuvStatusBadSize, while the 8u form returns kuvStatusNullPointer. With a step
// of 0 and a bad size this returns kuvStatusBadStep, and the 8u form kuvStatusBadSize.
KUVI_API kuvStatus kuviSwapChannels_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_32s_C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
// dstOrder has three entries, as the fourth channel takes no part. With {2, 1, 0} the colours 10
// 20 30 become 30 20 10, whatever the fourth channel holds.
KUVI_API kuvStatus kuviSwapChannels_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_32s_AC4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
// All four channels can change places, so 3 names the fourth channel of the source. With {3, 0, 1,
// 2} the pixel (10 20 30 40) becomes (40 10 20 30).
KUVI_API kuvStatus kuviSwapChannels_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4]);
KUVI_API kuvStatus kuviSwapChannels_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4]);
KUVI_API kuvStatus kuviSwapChannels_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4]);
KUVI_API kuvStatus kuviSwapChannels_32s_C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4]);
KUVI_API kuvStatus kuviSwapChannels_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4]);
// The entry 3 may stand at any position. With a value of 255 the pixel (10 20 30) becomes (30 20
// 10 255) for {2, 1, 0, 3} and (255 10 20 30) for {3, 0, 1, 2}. With {0, 1, 2, 4} the fourth
// channel keeps what the destination held before, so that memory should be filled first.
KUVI_API kuvStatus kuviSwapChannels_8u_C3C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4], uint8_t value);
KUVI_API kuvStatus kuviSwapChannels_16u_C3C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4], uint16_t value);
KUVI_API kuvStatus kuviSwapChannels_16s_C3C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4], int16_t value);
KUVI_API kuvStatus kuviSwapChannels_32s_C3C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4], int32_t value);
// value has the type of the image and is stored as a channel like the others, so it must already
// be in the image's own scale.
KUVI_API kuvStatus kuviSwapChannels_32f_C3C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[4], float value);
// The entries 0 to 3 name the four source channels, and three of them are kept. For the pixel (10
// 20 30 40), {0, 1, 2} drops the fourth channel, {1, 2, 3} gives (20 30 40), and {3, 3, 3} spreads
// the fourth over all three.
KUVI_API kuvStatus kuviSwapChannels_8u_C4C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_16u_C4C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_16s_C4C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_32s_C4C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
KUVI_API kuvStatus kuviSwapChannels_32f_C4C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const int32_t dstOrder[3]);
// The entries refer to the pixel as it was before the call. With {2, 1, 0} the pixel (10 20 30)
// becomes (30 20 10). Writing channel by channel without keeping the old values would give (30 20
// 30).
KUVI_API kuvStatus kuviSwapChannels_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int32_t dstOrder[3]);
// A null dstOrder is reported before the step and the size are looked at, unlike in C4R, where a
// bad size comes first. A step of 0 is still reported ahead of a bad size.
KUVI_API kuvStatus kuviSwapChannels_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    const int32_t dstOrder[4]);

#ifdef __cplusplus
}
#endif

#endif
