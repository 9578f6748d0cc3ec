// Arithmetic on images.
//
// An empty region is kuvStatusBadSize. Only calls of _L functions with a step, or a region, of 2^31 - 1 bytes or more
// take it for a region without rows, and succeed.
#ifndef KUVI_ARITH_H
#define KUVI_ARITH_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Sums and differences of two images. kuviSub(a, b) is b - a. For |a - b| of unsigned images, subtract both ways and
// add the two. R writes to pDst, I writes over the second image. Images are the same, with the same step, or don't
// overlap; steps may be any number.
// Sfs: the exact result is multiplied by 2^-scaleFactor, rounded with halves to even, and saturated. Every factor
// is allowed.
// AC4 leaves the fourth channel alone; but where floats are added in place, a -0 there becomes 0.
// Errors: kuvStatusNullPointer and kuvStatusBadSize, for C1 and AC4 in this order; C3 and C4 look at the width
// first, and 16u at the height, too.
KUVI_API kuvStatus kuviAdd_8u_C1RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Adds pSrc to pSrcDst and leaves the sum in pSrcDst, so the second operand is gone after the
// call. With scaleFactor 0, 200 + 100 gives 300, which is cut to 255. With scaleFactor 1 the exact
// 300 is halved before it is cut, and 150 comes out. Scaling works on the full sum, not on one
// already saturated.
KUVI_API kuvStatus kuviAdd_8u_C1IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Halves go to the even neighbour, so a halved sum has no steady drift upwards. With scaleFactor
// 1, 1 + 2 is 1.5 and becomes 2, and 2 + 3 is 2.5 and becomes 2 as well. All three channels share
// one pointer, one step and one scaleFactor.
KUVI_API kuvStatus kuviAdd_8u_C3RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The order of the checks shows when two arguments are wrong at once. A null pointer together with
// a width of 0 gives kuvStatusBadSize here and kuvStatusNullPointer in the C1 form. A null pointer
// with only the height at 0 is still kuvStatusNullPointer, as this type looks ahead at the width
// alone.
KUVI_API kuvStatus kuviAdd_8u_C3IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The fourth channel is summed like the others. Adding (5, 5, 5, 255) to (10, 20, 30, 255) with
// scaleFactor 0 gives (15, 25, 35, 255), where the last value is 510 cut to 255. With scaleFactor
// 1 it would be 255 without any cutting. Take the AC4 form if the fourth channel must not take
// part.
KUVI_API kuvStatus kuviAdd_8u_C4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// A negative scaleFactor enlarges the sum. With -1, 10 + 20 gives 60, and 100 + 50 gives 300,
// which is cut to 255. At the other end the largest sum is 510, so a factor of 10 or more turns
// every result into 0: 510 / 1024 is just below one half.
KUVI_API kuvStatus kuviAdd_8u_C4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The fourth channel of pDst keeps what it held before the call; it is not copied from either
// source. A newly allocated pDst therefore needs its fourth channel filled by the caller, before
// or after the sum.
KUVI_API kuvStatus kuviAdd_8u_AC4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Here the fourth channel that stays is the one of pSrcDst. The fourth channel of pSrc has no
// influence on the result.
KUVI_API kuvStatus kuviAdd_8u_AC4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Steps count bytes, not elements. Rows of 100 single-channel 16-bit pixels that follow each other
// without a gap have a step of 200. The rule holds for all types in this header, so a step worked
// out in elements must be multiplied by the element size first.
KUVI_API kuvStatus kuviAdd_16u_C1RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The largest sum is 65535 + 65535 = 131070, and half of that is 65535. So scaleFactor 1 gives the
// mean of the two images and cannot saturate, while scaleFactor 0 cuts 40000 + 30000 = 70000 to
// 65535.
KUVI_API kuvStatus kuviAdd_16u_C1IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// A null pointer with a height of 0 gives kuvStatusBadSize here, where the 8u, 16s and 32f forms
// with three channels give kuvStatusNullPointer. Code that tells the two errors apart must not
// carry the order over from one type to another.
KUVI_API kuvStatus kuviAdd_16u_C3RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// As in the other in-place forms, pSrc is only read. It may be the same image as pSrcDst if both
// steps are equal; the sum is then the image doubled, so 1000 becomes 2000 with scaleFactor 0 and
// stays 1000 with scaleFactor 1.
KUVI_API kuvStatus kuviAdd_16u_C3IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// pDst may be one of the sources with the same step, which makes this form work in place on either
// operand. A pDst shifted by a pixel or a row against a source is outside the rules, since results
// would be written over pixels that are still to be read.
KUVI_API kuvStatus kuviAdd_16u_C4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Sums are at most 131070, so scaleFactor 17 leaves nothing but 0 and 1, and a factor of 18 or
// more gives 0 everywhere: 131070 / 262144 is a little below one half. Such factors are accepted
// and not reported, so a black result can come from the factor alone.
KUVI_API kuvStatus kuviAdd_16u_C4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The AC4 form checks pointers before the size, while the C3 and C4 forms of this type check the
// size before pointers. With a null pointer and an empty region it returns kuvStatusNullPointer,
// and they return kuvStatusBadSize.
KUVI_API kuvStatus kuviAdd_16u_AC4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The three summed channels are handled as in C3, at the pixel distance of C4. An image that keeps
// a mask or opacity in its fourth channel can be summed into again and again without changing that
// channel.
KUVI_API kuvStatus kuviAdd_16u_AC4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Both ends of the range can be reached. With scaleFactor 0, 30000 + 10000 becomes 32767, and
// -30000 + -10000 becomes -32768. With scaleFactor 1 nothing is cut, as the sums run from -65536
// to 65534 and their halves from -32768 to 32767.
KUVI_API kuvStatus kuviAdd_16s_C1RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Rounding to even treats both signs alike. With scaleFactor 1, -1 + -2 is -1.5 and becomes -2,
// and -2 + -3 is -2.5 and becomes -2 too. A plain arithmetic shift to the right would give -2 and
// -3, so it can't stand in for this scaling.
KUVI_API kuvStatus kuviAdd_16s_C1IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The sum of largest magnitude is -65536. With scaleFactor 16 it is still -1; with 17 it is -0.5,
// a half that goes to the even 0. From 17 on every result is therefore 0.
KUVI_API kuvStatus kuviAdd_16s_C3RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C3IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Signed pixels let a negative value in one image lower the other: 500 + -200 is 300. For the
// unsigned types a lowering has to go through kuviSub, since their pixels can't hold a negative
// value.
KUVI_API kuvStatus kuviAdd_16s_C4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// A fourth channel holding -1 or any other value in pDst comes through unchanged, as it is neither
// summed, scaled nor saturated. scaleFactor applies to the first three channels only.
KUVI_API kuvStatus kuviAdd_16s_AC4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_AC4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Forms without Sfs in the name have no scaleFactor, since a float result needs no scaling to fit
// an integer range. For a mean of two images, multiply the sum by 0.5 with kuviMulC_32f_C1IR
// afterwards.
KUVI_API kuvStatus kuviAdd_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// Suited to summing many images into one: start with pSrcDst at 0 and call once for each image.
// Each call rounds to single precision, so after many images small terms can get lost against a
// large sum: 16777216 + 1 is 16777216 again.
KUVI_API kuvStatus kuviAdd_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAdd_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// Float layouts with three or four channels look at the width before the pointers, just as the 8u
// and 16s forms do. A null pointer with a width of 0 is kuvStatusBadSize.
KUVI_API kuvStatus kuviAdd_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAdd_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAdd_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// This form writes three values of each pixel in pDst and skips the fourth, so a -0 in the fourth
// channel of pDst stays -0. The change of sign belongs to the in-place form.
KUVI_API kuvStatus kuviAdd_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// -0 and 0 compare equal as floats, but their bytes differ in the sign bit. A check that compares
// the fourth channel byte by byte before and after the call can therefore see a difference. The
// cause is plain float addition, where -0 + 0 is 0. Every other number stays as it is.
KUVI_API kuvStatus kuviAdd_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The _L forms differ from the others in the types of the steps and the size: int64_t and
// kuviSizeL. A step of 3000000000 bytes fits here but not in an int32_t, which ends at 2147483647.
// Scaling, rounding and the fourth channel follow the same rules.
KUVI_API kuvStatus kuviAdd_8u_C1RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
// Don't use the status to find out whether a region is empty. A height of 0 with a step of 4096
// gives kuvStatusBadSize, but with a step of 2147483647 the call succeeds without writing a row.
// Callers that treat an empty region as an error should test the size themselves.
KUVI_API kuvStatus kuviAdd_8u_C1IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_8u_C3RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
// The checks keep the order of the short form: width before pointers for C3. Moving a caller from
// kuviSize to kuviSizeL does not change which error wins for images of usual size.
KUVI_API kuvStatus kuviAdd_8u_C3IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_8u_C4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_8u_C4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_8u_AC4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2,
    int64_t src2Step, uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_8u_AC4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// A wide row reaches the limits of the short form earlier for larger elements. A row of 2^30
// 16-bit values takes 2^31 bytes, which no int32_t step can express, though 2^30 itself fits
// easily.
KUVI_API kuvStatus kuviAdd_16u_C1RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16u_C1IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16u_C3RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16u_C3IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16u_C4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16u_C4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// Both rules meet here: the fourth channel of pDst is not written, and the pointers are checked
// before the size, unlike in the C3 and C4 forms of this type.
KUVI_API kuvStatus kuviAdd_16u_AC4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16u_AC4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst,
    int64_t srcDstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C1RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C1IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C3RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C3IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_C4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_AC4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAdd_16s_AC4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// The last float sums take 64-bit steps. As the steps count bytes, a row of n floats needs 4 * n
// of them, and the product should be formed in 64 bits: an int holding 600000000 overflows when it
// is multiplied by 4.
KUVI_API kuvStatus kuviAdd_32f_C1R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAdd_32f_C1IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviAdd_32f_C3R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAdd_32f_C3IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviAdd_32f_C4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAdd_32f_C4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviAdd_32f_AC4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
// A -0 in the fourth channel becomes 0 here as well, because the _L forms add floats in place by
// the same rule.
KUVI_API kuvStatus kuviAdd_32f_AC4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
// The first image is the one taken away: pDst = pSrc2 - pSrc1. With 30 in pSrc1 and 100 in pSrc2
// the result is 70. With the images exchanged it is -70, which is cut to 0, so a wrong order shows
// as a dark image and not as an error.
KUVI_API kuvStatus kuviSub_8u_C1RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// pSrcDst is the image that is reduced: pSrcDst = pSrcDst - pSrc. To write over the image that is
// taken away instead, call kuviSub_8u_C1RSfs with pDst and dstStep equal to pSrc1 and src1Step.
KUVI_API kuvStatus kuviSub_8u_C1IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Example for the absolute difference of 30 and 100: one call gives 70, the other -70 cut to 0,
// and kuviAdd makes 70 of them. It works because at least one of the two differences is 0. The
// calls need a scaleFactor of 0, and the second must not read a source the first has written over.
KUVI_API kuvStatus kuviSub_8u_C3RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Scaling comes before the cut at 0, but it can't save a negative difference: 30 - 100 is -70,
// halved -35, and still becomes 0. Positive differences can be made more visible with a negative
// factor; 103 - 100 with scaleFactor -4 gives 3 * 16 = 48.
KUVI_API kuvStatus kuviSub_8u_C3IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The fourth channels are subtracted as well. If both images hold 255 there, the result holds 0,
// so an image with an opacity in that channel comes out fully transparent. The AC4 form avoids
// this.
KUVI_API kuvStatus kuviSub_8u_C4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_C4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// As no fourth value is written, pDst must already hold the one that is wanted. Copying pSrc2 to
// pDst first and then using the in-place form keeps the fourth channel of the image that is
// reduced.
KUVI_API kuvStatus kuviSub_8u_AC4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_AC4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// With unsigned pixels the difference runs from -65535 to 65535, and the negative half of it is
// lost as 0. If the sign matters, the pixels have to be brought to a signed type with enough range
// before they are subtracted.
KUVI_API kuvStatus kuviSub_16u_C1RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C1IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The size is examined before the pointers here, width and height alike. With a null pSrc1 and a
// height of 0 the result is kuvStatusBadSize, while kuviSub_16u_C1RSfs reports
// kuvStatusNullPointer.
KUVI_API kuvStatus kuviSub_16u_C3RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C3IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_AC4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_AC4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Rounding comes before saturation. 32767 - (-32768) is 65535; with scaleFactor 1 it is 32767.5,
// goes to the even 32768, and is then cut to 32767. The opposite difference, -65535, becomes
// -32767.5 and then -32768, which fits.
KUVI_API kuvStatus kuviSub_16s_C1RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The way to the absolute difference described above doesn't work for signed pixels. For 30 and
// 100 the two calls give 70 and -70, neither is cut, and their sum is 0.
KUVI_API kuvStatus kuviSub_16s_C1IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C3RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// With pSrc and pSrcDst the same image and equal steps the result is 0 for every pixel, whatever
// the scaleFactor.
KUVI_API kuvStatus kuviSub_16s_C3IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Negative results survive in the three channels that are written: 100 in pSrc1 and 30 in pSrc2
// give -70, where the unsigned forms give 0.
KUVI_API kuvStatus kuviSub_16s_AC4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_AC4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Differences keep their sign and aren't cut to a range, so one call holds the full information of
// both directions. The order of the operands is the same as for integers: pSrc2 - pSrc1.
KUVI_API kuvStatus kuviSub_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// Useful for removing a background kept in pSrc from a picture in pSrcDst: 0.75 in the picture and
// 0.25 in the background leave 0.5. The background stays unchanged and can be used for the next
// picture.
KUVI_API kuvStatus kuviSub_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSub_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSub_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSub_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSub_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSub_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// A -0 in the fourth channel stays -0 here. The change to 0 is tied to adding in place, and -0 - 0
// is -0 in float arithmetic.
KUVI_API kuvStatus kuviSub_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The 64-bit forms keep the order of the operands, so pSrc1 is still the image taken away. When a
// call is moved to the _L form only the types of the steps and the size change.
KUVI_API kuvStatus kuviSub_8u_C1RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_C1IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_C3RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_C3IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_C4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_C4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_AC4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2,
    int64_t src2Step, uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_8u_AC4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C1RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
// pSrcDst - pSrc as in the short form. The pointer check comes first for this layout, before width
// and height.
KUVI_API kuvStatus kuviSub_16u_C1IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C3RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C3IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_C4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_AC4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16u_AC4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst,
    int64_t srcDstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C1RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C1IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C3RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C3IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_C4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_AC4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSub_16s_AC4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// No scaleFactor follows roiSize in the float forms. When integer code is changed to floats, a
// factor of n has to become a separate multiplication by 2^-n, for instance 0.125 for a factor of
// 3.
KUVI_API kuvStatus kuviSub_32f_C1R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSub_32f_C1IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviSub_32f_C3R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSub_32f_C3IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviSub_32f_C4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSub_32f_C4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviSub_32f_AC4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
// The in-place forms take one step for each of the two images. They may differ as long as the
// images don't overlap; if both pointers name the same image, the steps have to be equal.
KUVI_API kuvStatus kuviSub_32f_AC4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);

// An image and a constant: AddC adds it to every pixel, SubC takes it from every pixel. C1 takes one value, the
// other layouts an array with one value for each channel that is written (3 for AC4). The array is read before the
// first pixel is written. R writes to pDst, I writes over the image.
// Sfs and AC4 as in the sums of two images.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviAddC_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// In the in-place forms the constant comes first, before the image. In the forms with a pDst it
// stands between the source's step and pDst. With value 100 a pixel of 200 becomes 255 with
// scaleFactor 0, and 150 with scaleFactor 1.
KUVI_API kuvStatus kuviAddC_8u_C1IRSfs(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// pValue must point to three values, one for each channel in the order they lie in the pixel. With
// {10, 20, 30} and scaleFactor 0 the pixel (1, 2, 250) becomes (11, 22, 255). One scaleFactor
// serves all channels.
KUVI_API kuvStatus kuviAddC_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// As the constants are fetched before anything is written, pValue may point into the image itself.
// With pValue equal to pSrcDst the values of the first pixel are added to all pixels, and the
// first pixel's own change doesn't alter what the others get.
KUVI_API kuvStatus kuviAddC_8u_C3IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// pValue needs four values here. An array of three made for the AC4 or C3 form is too short and
// would be read past its end.
KUVI_API kuvStatus kuviAddC_8u_C4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_C4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Three constants are enough, as the fourth channel isn't written. pDst keeps its own fourth
// value, which isn't taken from pSrc.
KUVI_API kuvStatus kuviAddC_8u_AC4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_AC4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// The constant has the type of the pixels, so it can't be negative for unsigned images. To lower
// the brightness use kuviSubC; a negative number converted to uint16_t would turn into a large
// positive one, -1 into 65535.
KUVI_API kuvStatus kuviAddC_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The constant is added before scaling. To add 5 to the final result when scaleFactor is 2, value
// has to be 20: a pixel of 100 gives (100 + 20) / 4 = 30, while value 5 gives 26.25, rounded to
// 26.
KUVI_API kuvStatus kuviAddC_16u_C1IRSfs(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// A constant of 0 leaves its channel as it was if scaleFactor is 0. With {0, 500, 0} only the
// second channel changes. With any other factor all three channels are scaled, whatever their
// constants.
KUVI_API kuvStatus kuviAddC_16u_C3IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_AC4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_AC4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Signed constants go both ways: adding -5 is the same as kuviSubC with 5. The one value without
// such a partner is -32768, since 32768 isn't an int16_t.
KUVI_API kuvStatus kuviAddC_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t value, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// With value -32768 a pixel of 100 becomes -32668, and a pixel of -1 gives -32769, which is cut to
// -32768.
KUVI_API kuvStatus kuviAddC_16s_C1IRSfs(int16_t value, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C3IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_AC4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_AC4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The constant is a float and there is no scaleFactor. Since a float constant can be negative,
// AddC and SubC can replace each other here by a change of sign.
KUVI_API kuvStatus kuviAddC_32f_C1R(const float* pSrc, int32_t srcStep, float value, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviAddC_32f_C1IR(float value, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAddC_32f_C3R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
// pValue may lie in pSrcDst for floats too, because the three constants are read before the first
// pixel is written.
KUVI_API kuvStatus kuviAddC_32f_C3IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAddC_32f_C4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAddC_32f_C4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviAddC_32f_AC4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
// Adding in place makes a -0 in the fourth channel 0, as in kuviAdd_32f_AC4IR. Other values there
// stay, and pValue has no constant for that channel.
KUVI_API kuvStatus kuviAddC_32f_AC4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The constant keeps its place and type; only the steps and the size are wider than in the short
// form. An empty region with an ordinary step is kuvStatusBadSize here as well.
KUVI_API kuvStatus kuviAddC_8u_C1RSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t value, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_C1IRSfs_L(uint8_t value, uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_C3RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_C3IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_C4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_C4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_8u_AC4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
// Three constants and an untouched fourth channel, as in the short form. The constants are read
// first, so they may be part of the image that is being changed.
KUVI_API kuvStatus kuviAddC_8u_AC4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C1RSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t value, uint16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C1IRSfs_L(uint16_t value, uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C3RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C3IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_C4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_AC4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16u_AC4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C1RSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t value, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C1IRSfs_L(int16_t value, int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C3RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C3IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_C4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_AC4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_16s_AC4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviAddC_32f_C1R_L(const float* pSrc, int64_t srcStep, float value, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
// The single constant is passed by value, so there's no pointer to check for it and no question of
// its overlapping the image.
KUVI_API kuvStatus kuviAddC_32f_C1IR_L(float value, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAddC_32f_C3R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAddC_32f_C3IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAddC_32f_C4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAddC_32f_C4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAddC_32f_AC4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviAddC_32f_AC4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
// The constant is what is taken away: pDst = pSrc - value. With value 30 a pixel of 100 becomes
// 70, and a pixel of 20 becomes 0. Unlike kuviSub, where the first image is taken away, the image
// that is reduced comes first here.
KUVI_API kuvStatus kuviSubC_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// This is pixel - value, although value stands first in the list. For value - pixel, as in a
// negative with 255 - pixel, call kuviSub with the picture as pSrc1 and an image filled with the
// constant as pSrc2.
KUVI_API kuvStatus kuviSubC_8u_C1IRSfs(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Each channel has its own offset, which suits removing a different black level from each: {16,
// 20, 8} turns (100, 100, 5) into (84, 80, 0) with scaleFactor 0.
KUVI_API kuvStatus kuviSubC_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C3IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// The fourth value of pDst stays as it is, so a freshly allocated pDst needs one from somewhere
// else. pValue is read for three channels.
KUVI_API kuvStatus kuviSubC_8u_AC4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_AC4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The difference is formed first and scaled afterwards. With value 1000 and scaleFactor 4, a pixel
// of 17000 gives 16000 / 16 = 1000; a pixel of 900 gives a negative number and becomes 0.
KUVI_API kuvStatus kuviSubC_16u_C1IRSfs(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C3IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_AC4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_AC4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Taking away a negative constant raises the pixel. With value -32768 a pixel of 5 gives 32773,
// which is cut to 32767, and a pixel of -32768 gives 0.
KUVI_API kuvStatus kuviSubC_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t value, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C1IRSfs(int16_t value, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C3IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_AC4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_AC4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// No cut at 0 and no rounding to whole numbers: a pixel of 0.25 with value 0.5 gives -0.25. Code
// that relied on the unsigned forms to stop at 0 has to do that itself for floats.
KUVI_API kuvStatus kuviSubC_32f_C1R(const float* pSrc, int32_t srcStep, float value, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviSubC_32f_C1IR(float value, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSubC_32f_C3R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSubC_32f_C3IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSubC_32f_C4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSubC_32f_C4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSubC_32f_AC4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
// A -0 in the fourth channel isn't changed by a subtraction, as -0 - 0 is -0. Only the first three
// channels have constants.
KUVI_API kuvStatus kuviSubC_32f_AC4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// Same operation as the short form, pSrc - value, with 64-bit steps and size.
KUVI_API kuvStatus kuviSubC_8u_C1RSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t value, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C1IRSfs_L(uint8_t value, uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C3RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C3IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_C4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_AC4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_8u_AC4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C1RSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t value, uint16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
// In place the image has just one step, and it serves for reading and writing. The constant comes
// first, as in all the in-place forms that take one.
KUVI_API kuvStatus kuviSubC_16u_C1IRSfs_L(uint16_t value, uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C3RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C3IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_C4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_AC4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16u_AC4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C1RSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t value, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C1IRSfs_L(int16_t value, int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C3RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C3IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_C4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_AC4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_16s_AC4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviSubC_32f_C1R_L(const float* pSrc, int64_t srcStep, float value, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviSubC_32f_C1IR_L(float value, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSubC_32f_C3R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSubC_32f_C3IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSubC_32f_C4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSubC_32f_C4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviSubC_32f_AC4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
// pValue points to three floats, not four. They are read before the first pixel is written and may
// therefore lie inside pSrcDst.
KUVI_API kuvStatus kuviSubC_32f_AC4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);

// Products of two images (Mul) and of an image and a constant (MulC), with the same arguments and the same rules
// as Add and AddC.
// Errors: kuvStatusNullPointer and kuvStatusBadSize, in this order; Mul looks at the width first for C3 and C4.
KUVI_API kuvStatus kuviMul_8u_C1RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The largest product is 255 * 255 = 65025. With scaleFactor 8 it is 65025 / 256 = 254.004 and
// becomes 254, so white times white isn't quite white. If 255 is to stand for 1, kuviMulScale
// divides by 255 instead.
KUVI_API kuvStatus kuviMul_8u_C1IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// With scaleFactor 0 everything above 255 is cut, which happens early with products: 20 * 20 is
// 400 already. With scaleFactor 4 the same pair gives 400 / 16 = 25.
KUVI_API kuvStatus kuviMul_8u_C3RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// With a width of 0 and a null pointer the error is kuvStatusBadSize, since the width is checked
// first. The C1 and AC4 forms report kuvStatusNullPointer for the same arguments.
KUVI_API kuvStatus kuviMul_8u_C3IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The fourth channels are multiplied and scaled too. With scaleFactor 8 two values of 255 become
// 254 there, so an opaque image loses a little opacity with every product.
KUVI_API kuvStatus kuviMul_8u_C4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_C4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// For multiplying by a mask without touching the fourth channel. pDst keeps its old fourth value,
// whatever the sources hold there.
KUVI_API kuvStatus kuviMul_8u_AC4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_AC4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The largest product, 65535 * 65535 = 4294836225, fills nearly 32 bits, and it is scaled in full
// before it is cut. With scaleFactor 16 it gives 65534. Values above 255 in both images already
// overflow the range with scaleFactor 0: 256 * 256 is 65536.
KUVI_API kuvStatus kuviMul_16u_C1RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C1IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C3RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Mul looks ahead at the width alone, for this type as well. A null pointer with a height of 0
// gives kuvStatusNullPointer here, while kuviAdd_16u_C3IRSfs gives kuvStatusBadSize.
KUVI_API kuvStatus kuviMul_16u_C3IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_AC4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_AC4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// With scaleFactor 15 the pixels act as fractions of 32768: 16384 * 16384 = 2^28 gives 8192, that
// is 0.5 * 0.5 = 0.25. The one pair that doesn't fit is -32768 * -32768 = 2^30, which gives 32768
// and is cut to 32767.
KUVI_API kuvStatus kuviMul_16s_C1RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// pSrc may be pSrcDst with the same step, which squares the image. With scaleFactor 0 this fits up
// to a pixel of 181, since 181 * 181 is 32761 and 182 * 182 is 33124, which is cut to 32767.
KUVI_API kuvStatus kuviMul_16s_C1IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C3RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C3IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Products of unlike signs are negative and rounded to even like the others: with scaleFactor 1,
// -3 * 1 is -1.5 and becomes -2, and -5 * 1 is -2.5 and becomes -2.
KUVI_API kuvStatus kuviMul_16s_AC4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_AC4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// A float mask between 0 and 1 needs no scaling, so this form has no scaleFactor. For images with
// values up to 1 the product stays in the same range.
KUVI_API kuvStatus kuviMul_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMul_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Products need no wider arguments than sums; the steps and the size are the only ones that change
// for the _L form.
KUVI_API kuvStatus kuviMul_8u_C1RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_C1IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_C3RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_C3IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_C4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_C4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_AC4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2,
    int64_t src2Step, uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_8u_AC4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// Choose scaleFactor by the range that is really in use. For 12-bit data the product is at most
// 4095 * 4095 = 16769025, and a factor of 8 brings it to 65504, just inside 16 bits.
KUVI_API kuvStatus kuviMul_16u_C1RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C1IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C3RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C3IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_C4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_AC4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16u_AC4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst,
    int64_t srcDstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C1RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C1IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C3RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C3IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_C4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_AC4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_16s_AC4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMul_32f_C1R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMul_32f_C1IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviMul_32f_C3R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMul_32f_C3IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviMul_32f_C4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMul_32f_C4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviMul_32f_AC4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
// The fourth channel isn't multiplied. Layout, order of operands and the single destination are as
// in kuviMul_32f_AC4IR, with 64-bit steps.
KUVI_API kuvStatus kuviMul_32f_AC4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
// The constant is a whole number, and scaleFactor supplies the fraction. A gain of 1.5 is value 3
// with scaleFactor 1: a pixel of 100 gives 150, and 101 gives 151.5, which goes to the even 152.
KUVI_API kuvStatus kuviMulC_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// With value 1 the call only scales. scaleFactor 3 divides by 8: 20 gives 2.5 and becomes 2, while
// 28 gives 3.5 and becomes 4. A shift to the right would give 2 and 3.
KUVI_API kuvStatus kuviMulC_8u_C1IRSfs(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Different gains share one scaleFactor, so they need a common denominator. {1, 2, 4} with
// scaleFactor 2 are the gains 0.25, 0.5 and 1; the pixel (100, 100, 100) becomes (25, 50, 100).
KUVI_API kuvStatus kuviMulC_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C3IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Four constants are needed. To keep the fourth channel while scaling the others, its constant
// must be 2^scaleFactor, for instance 4 with a factor of 2; this ends at 128 with a factor of 7,
// as 256 isn't a uint8_t. The AC4 form has no such limit.
KUVI_API kuvStatus kuviMulC_8u_C4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_AC4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_AC4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// A larger scaleFactor makes the gain finer. 0.3 as value 77 with scaleFactor 8 is 0.30078, and as
// 19661 with scaleFactor 16 it is 0.300003. A pixel of 50000 becomes 15039 with the first and
// 15000 with the second.
KUVI_API kuvStatus kuviMulC_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C1IRSfs(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C3IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_AC4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_AC4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// With value -1 and scaleFactor 0 the image is negated. -32768 has no positive partner in 16 bits:
// it gives 32768 and is cut to 32767, so negating twice doesn't bring this one value back.
KUVI_API kuvStatus kuviMulC_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t value, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C1IRSfs(int16_t value, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C3IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_AC4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_AC4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Any float is allowed as a gain, so there's no need for a whole number and a scaleFactor.
// kuviMulC64f_32f_C1R does the same with a constant in double precision.
KUVI_API kuvStatus kuviMulC_32f_C1R(const float* pSrc, int32_t srcStep, float value, float* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulC_32f_C1IR(float value, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulC_32f_C3R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
// pValue may point to a pixel of pSrcDst, as it is read before any pixel is written. All pixels
// are then multiplied by that pixel's old values.
KUVI_API kuvStatus kuviMulC_32f_C3IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulC_32f_C4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulC_32f_C4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulC_32f_AC4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulC_32f_AC4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// Fractional gains are made of value and scaleFactor as in the short form, and the result is the
// same for the same pixels.
KUVI_API kuvStatus kuviMulC_8u_C1RSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t value, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C1IRSfs_L(uint8_t value, uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C3RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C3IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_C4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_AC4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_8u_AC4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C1RSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t value, uint16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C1IRSfs_L(uint16_t value, uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C3RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C3IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_C4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16u_AC4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
// For AC4 the constants stop after three values, and the fourth channel of the image remains.
KUVI_API kuvStatus kuviMulC_16u_AC4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C1RSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t value, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C1IRSfs_L(int16_t value, int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C3RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C3IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_C4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_AC4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_16s_AC4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviMulC_32f_C1R_L(const float* pSrc, int64_t srcStep, float value, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviMulC_32f_C1IR_L(float value, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMulC_32f_C3R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMulC_32f_C3IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMulC_32f_C4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMulC_32f_C4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviMulC_32f_AC4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
// The last product form with 64-bit steps. Constants first, then the image with its one step, then
// the size.
KUVI_API kuvStatus kuviMulC_32f_AC4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);

// Products of fractions: the type's largest value stands for 1, so a result is the product divided by it, rounded
// down. MulScale takes two images, MulCScale an image and a constant, as Mul and MulC do.
// Errors: kuvStatusNullPointer, kuvStatusBadStep for a step below 1, kuvStatusBadSize. MulScale looks at the size
// first for C3 and C4.
KUVI_API kuvStatus kuviMulScale_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// 255 stands for 1, so 255 times any pixel is that pixel. 200 * 100 is 20000, divided by 255 it is
// 78.4, and 78 is stored. No result can exceed the smaller of the two factors, which is why no
// scaleFactor and no saturation are needed.
KUVI_API kuvStatus kuviMulScale_8u_C1IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Results are rounded down, not to the nearest. 254 * 1 / 255 is 0.996 and becomes 0. Also mind
// the order of the checks: an empty region is reported before a null pointer in this layout, and a
// bad step after neither of them is found.
KUVI_API kuvStatus kuviMulScale_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// Steps must be at least 1 here. An image walked from its last row upwards with a negative step
// works with kuviMul but gives kuvStatusBadStep here, and so does a step of 0 for a single row.
KUVI_API kuvStatus kuviMulScale_8u_C3IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth channels are multiplied by the same rule. Two opaque values of 255 stay 255, which
// kuviMul with scaleFactor 8 can't offer.
KUVI_API kuvStatus kuviMulScale_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_8u_C4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth channel of pDst isn't written. To scale colour by an opacity, the opacity has to be
// present in the first three channels of the other image, since its fourth channel isn't applied
// to them.
KUVI_API kuvStatus kuviMulScale_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_8u_AC4IR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// 65535 stands for 1. 32768 * 32768 / 65535 is 16384.25 and becomes 16384. Images of 8 bits
// widened without scaling are tiny fractions here: 255 * 255 / 65535 is 0.99 and becomes 0.
KUVI_API kuvStatus kuviMulScale_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
// As pixels rounded down can only get smaller, repeated products with a mask slightly below 65535
// keep darkening the image: 100 * 65534 / 65535 is 99.998 and becomes 99 after the first call.
KUVI_API kuvStatus kuviMulScale_16u_C1IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_16u_C3IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_16u_C4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth value in pDst stays. The step checks apply to all three images, so none of them may
// be stored from the bottom up with a negative step.
KUVI_API kuvStatus kuviMulScale_16u_AC4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulScale_16u_AC4IR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize);
// value 255 leaves the picture as it is, and value 0 clears it. With 128 a pixel of 200 gives
// 25600 / 255 = 100.39, stored as 100.
KUVI_API kuvStatus kuviMulCScale_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
// Repeated fading in place goes faster than the constant suggests, because each call rounds down.
// With value 254 a pixel of 10 gives 9.96 and becomes 9, the next call makes it 8. For a long
// fade, start from the unchanged picture with a smaller value each time.
KUVI_API kuvStatus kuviMulCScale_8u_C1IR(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// One constant for each channel: {255, 128, 0} keeps the first channel, halves the second and
// clears the third, so (200, 200, 200) becomes (200, 100, 0).
KUVI_API kuvStatus kuviMulCScale_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_8u_C3IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The fourth constant applies to the fourth channel: 255 keeps it exactly, since pixel * 255 / 255
// is the pixel. In kuviMulC the same needs a power of two that matches scaleFactor.
KUVI_API kuvStatus kuviMulCScale_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_8u_C4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// Constants for three channels; the fourth of pDst keeps its value. With 255 as the constant for a
// channel, that channel is copied from pSrc.
KUVI_API kuvStatus kuviMulCScale_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_8u_AC4IR(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// 65535 keeps the picture and 32768 halves it, rounded down: a pixel of 65535 gives 32768, a pixel
// of 3 gives 1.5 and becomes 1.
KUVI_API kuvStatus kuviMulCScale_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_16u_C1IR(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
// The constants are fractions of 65535, not of 255. A gain of 0.5 taken over from the 8u form as
// 128 would multiply by 0.00195 and leave a nearly black image.
KUVI_API kuvStatus kuviMulCScale_16u_C3IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_16u_C4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviMulCScale_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
// Steps have to be 1 or more for this form too, though kuviMulC_16u_AC4IRSfs takes any number.
KUVI_API kuvStatus kuviMulCScale_16u_AC4IR(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);

// Products of an image and a constant in double precision, one for each channel. The product is brought to single
// precision; integers are then saturated and rounded as roundMode says, where unknown modes round halves away from
// zero, and what is no number becomes 0. `reserved` may be anything, and floats take no notice of roundMode
// either. The array is read before the first pixel is written.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviMulC64f_8u_C1R(const uint8_t* pSrc, int32_t srcStep, const double* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
// The order differs from the other in-place forms with a constant: the image and its step come
// first, then pValue. The C1 form also takes a pointer, not a plain value, so a single double has
// to be passed by its address.
KUVI_API kuvStatus kuviMulC64f_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
// Example for the modes: a pixel of 101 with 0.5 gives 50.5. kuvRoundToZero stores 50,
// kuvRoundNearestEven 50 and kuvRoundHalfAway 51. A pixel of 51 gives 25.5 and is stored as 25, 26
// and 26.
KUVI_API kuvStatus kuviMulC64f_8u_C3R(const uint8_t* pSrc, int32_t srcStep, const double* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
// An unknown roundMode is no error here and acts as kuvRoundHalfAway, while kuviDiv_Round answers
// it with kuvStatusBadRoundMode. A wrong value therefore shows only in pixels that lie at or above
// a half.
KUVI_API kuvStatus kuviMulC64f_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
// Four constants, one for each channel. To keep the fourth channel pass 1.0 for it: 8-bit and
// 16-bit values pass through single precision unchanged, so the product with 1 is the pixel itself
// in every mode.
KUVI_API kuvStatus kuviMulC64f_8u_C4R(const uint8_t* pSrc, int32_t srcStep, const double* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
// Products outside the range are cut: 200 with 2.0 gives 400 and becomes 255, and with -1.0 it
// gives -200 and becomes 0.
KUVI_API kuvStatus kuviMulC64f_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
// Going to single precision is a rounding of its own and can move a product onto a half. A pixel
// of 1 with 0.49999999 becomes exactly 0.5 as a float, and kuvRoundHalfAway then stores 1 although
// the product was below one half.
KUVI_API kuvStatus kuviMulC64f_16u_C1R(const uint16_t* pSrc, int32_t srcStep, const double* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16u_C1IR(uint16_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16u_C3R(const uint16_t* pSrc, int32_t srcStep, const double* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16u_C3IR(uint16_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16u_C4R(const uint16_t* pSrc, int32_t srcStep, const double* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16u_C4IR(uint16_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
// Negative products show the difference between the modes as well: -5 with 0.5 is -2.5, stored as
// -2 by kuvRoundToZero, -2 by kuvRoundNearestEven and -3 by kuvRoundHalfAway.
KUVI_API kuvStatus kuviMulC64f_16s_C1R(const int16_t* pSrc, int32_t srcStep, const double* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
// A NaN constant makes the whole channel 0. An infinite constant drives pixels to the end of the
// range on the side of the product's sign, except for pixels of 0: infinity times 0 is NaN and
// becomes 0.
KUVI_API kuvStatus kuviMulC64f_16s_C1IR(int16_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16s_C3R(const int16_t* pSrc, int32_t srcStep, const double* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16s_C3IR(int16_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16s_C4R(const int16_t* pSrc, int32_t srcStep, const double* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_16s_C4IR(int16_t* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
// The constant is used in double precision and the product is rounded to float once. kuviMulC_32f
// has to round a constant like 0.1 to float before it multiplies, so the last bits of the two
// results can differ.
KUVI_API kuvStatus kuviMulC64f_32f_C1R(const float* pSrc, int32_t srcStep, const double* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
// roundMode and `reserved` are part of the signature so that all types are called alike. For
// floats neither of them changes the result, and NaN pixels aren't turned into 0 as they are for
// integers.
KUVI_API kuvStatus kuviMulC64f_32f_C1IR(float* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_32f_C3R(const float* pSrc, int32_t srcStep, const double* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_32f_C3IR(float* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);
KUVI_API kuvStatus kuviMulC64f_32f_C4R(const float* pSrc, int32_t srcStep, const double* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t reserved, kuviRoundMode roundMode);
// In this family all forms take int32_t steps and kuviSize. pValue holds four doubles here, and
// they are read before the image is changed.
KUVI_API kuvStatus kuviMulC64f_32f_C4IR(float* pSrcDst, int32_t srcDstStep, const double* pValue, kuviSize roiSize,
    int32_t reserved, kuviRoundMode roundMode);

// Quotients of two images: kuviDiv(a, b) is b / a. R writes to pDst, I writes over the second image.
// Images are the same, with the same step, or don't overlap. AC4 leaves the fourth channel alone.
// Sfs: the exact quotient is multiplied by 2^-scaleFactor, rounded in the processor's mode (halves to even, unless you
// change it) and saturated. Every factor is allowed. 16u AC4 cuts the scaled quotient after 16 binary places before it
// rounds, and gives 0 for factors above 16, even where it divides by 0 and without a warning.
// A divisor of 0 is no error: the call does all its work and returns kuvStatusZeroDivisorWarning. Integers become
// the end of their range on the dividend's side, and 0 / 0 is 0. Floats become infinite with the dividend's sign;
// 0 / 0 and NaN / 0 are NaN.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, and kuvStatusBadStep for a step below 1, in this order. 16u
// takes every step, and its C3 and C4 forms look at the size first.
KUVI_API kuvStatus kuviDiv_8u_C1RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// The image in pSrc is the divisor: pSrcDst = pSrcDst / pSrc. With 4 in pSrc, 10 gives 2.5 and
// becomes 2, and 14 gives 3.5 and becomes 4. To write over the divisor instead, use the form with
// pDst and let it be pSrc1 with the same step.
KUVI_API kuvStatus kuviDiv_8u_C1IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Pointers are checked before the size for this type in all layouts. That is the opposite of
// kuviAdd_8u_C3RSfs, which looks at the width first.
KUVI_API kuvStatus kuviDiv_8u_C3RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// kuvStatusZeroDivisorWarning means that the image is finished, not that the call gave up. With
// scaleFactor 0, 7 / 0 is stored as 255, 0 / 0 as 0, and all other pixels hold their quotient.
// Callers that treat any status but success as a failure need an exception for it.
KUVI_API kuvStatus kuviDiv_8u_C3IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The fourth channels are divided too. Two opaque images give 255 / 255 = 1 there with scaleFactor
// 0, which is nearly transparent, and a 0 in the divisor's fourth channel raises the warning.
KUVI_API kuvStatus kuviDiv_8u_C4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Quotients of 8-bit pixels are small, so a negative scaleFactor is often needed to keep their
// fraction. 10 / 4 is 2.5; with scaleFactor -4 it is multiplied by 16 and stored as 40 without any
// loss.
KUVI_API kuvStatus kuviDiv_8u_C4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Only three quotients are stored for each pixel, and pDst keeps its fourth value. This avoids the
// quotient of two opacities that the C4 form would write.
KUVI_API kuvStatus kuviDiv_8u_AC4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2, int32_t src2Step,
    uint8_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_AC4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// For 16u a step below 1 isn't an error, so images stored from the bottom up can be divided with
// negative steps. The same call on 8u, 16s or 32f gives kuvStatusBadStep.
KUVI_API kuvStatus kuviDiv_16u_C1RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// scaleFactor -8 keeps eight binary places: 1 / 3 is multiplied by 256, gives 85.33 and is stored
// as 85. A quotient of 256 or more is cut to 65535 with this factor.
KUVI_API kuvStatus kuviDiv_16u_C1IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// An empty region is reported before a null pointer here, while the C1 and AC4 forms of the same
// type check the pointers first.
KUVI_API kuvStatus kuviDiv_16u_C3RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C3IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Rounding follows the mode set in the processor, so code that changes this mode for its own
// arithmetic also changes these results. Restore the mode before the call, or use kuviDiv_Round,
// where the mode is an argument.
KUVI_API kuvStatus kuviDiv_16u_C4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The cut matters for quotients just above a half. 32768 / 65535 is 0.5000076; cut after 16 binary
// places it is 0.5 and goes to the even 0. The C1, C3 and C4 forms round the exact quotient and
// store 1.
KUVI_API kuvStatus kuviDiv_16u_AC4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// With a factor of 17, 5 / 0 is stored as 0 and no warning comes back, while the other layouts
// store 65535 and warn. A caller who relies on the warning to find zero divisors has to keep the
// factor at 16 or below for this layout.
KUVI_API kuvStatus kuviDiv_16u_AC4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The dividend's sign decides where a division by 0 ends: 7 / 0 is stored as 32767 and -7 / 0 as
// -32768. Without any zero, -32768 / -1 is the one quotient that leaves the range with scaleFactor
// 0; it is 32768 and is cut to 32767.
KUVI_API kuvStatus kuviDiv_16s_C1RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// In the usual mode halves go to the even neighbour on both sides of 0: -7 / 2 is -3.5 and becomes
// -4, -5 / 2 is -2.5 and becomes -2. The division of integers in C would give -3 and -2.
KUVI_API kuvStatus kuviDiv_16s_C1IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C3RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C3IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Unlike the 16u form with this layout, the exact quotient is rounded here, and large factors get
// no special treatment. A step below 1 is refused.
KUVI_API kuvStatus kuviDiv_16s_AC4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2, int32_t src2Step,
    int16_t* pDst, int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_AC4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// With floats a zero divisor leaves values that spread through later sums and products: 3 / 0 is
// infinite, -3 / 0 is negative infinity and 0 / 0 is NaN. The warning is the cue to look for them
// before the image is used further.
KUVI_API kuvStatus kuviDiv_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// The divisor pSrc stays unchanged and can serve for more images, for instance to correct uneven
// lighting: a pixel of 0.4 over a reference of 0.8 becomes 0.5.
KUVI_API kuvStatus kuviDiv_32f_C1IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviDiv_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDiv_32f_C3IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviDiv_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDiv_32f_C4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviDiv_32f_AC4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    float* pDst, int32_t dstStep, kuviSize roiSize);
// The fourth channel isn't divided and keeps its value in pSrcDst. Steps must be at least 1 for
// floats.
KUVI_API kuvStatus kuviDiv_32f_AC4IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize);
// The order of the operands stays pSrc2 / pSrc1. Steps are 64 bits wide, but for this type they
// still have to be at least 1.
KUVI_API kuvStatus kuviDiv_8u_C1RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_C1IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_C3RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_C3IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_C4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2, int64_t src2Step,
    uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_C4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_AC4RSfs_L(const uint8_t* pSrc1, int64_t src1Step, const uint8_t* pSrc2,
    int64_t src2Step, uint8_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_8u_AC4IRSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// This type takes negative steps in the _L form too. A step computed as an unsigned value must be
// converted to int64_t with its sign intact, or it turns into a huge positive one.
KUVI_API kuvStatus kuviDiv_16u_C1RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C1IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C3RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C3IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_C4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// The cut after 16 binary places and the 0 for factors above 16 belong to this form as well, so
// its results can differ by one from those of the C4 form for the same pixels.
KUVI_API kuvStatus kuviDiv_16u_AC4RSfs_L(const uint16_t* pSrc1, int64_t src1Step, const uint16_t* pSrc2,
    int64_t src2Step, uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16u_AC4IRSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pSrcDst,
    int64_t srcDstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C1RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C1IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C3RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C3IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_C4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_AC4RSfs_L(const int16_t* pSrc1, int64_t src1Step, const int16_t* pSrc2,
    int64_t src2Step, int16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_16s_AC4IRSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_32f_C1R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDiv_32f_C1IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviDiv_32f_C3R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDiv_32f_C3IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviDiv_32f_C4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDiv_32f_C4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviDiv_32f_AC4R_L(const float* pSrc1, int64_t src1Step, const float* pSrc2, int64_t src2Step,
    float* pDst, int64_t dstStep, kuviSizeL roiSize);
// kuvStatusZeroDivisorWarning can come back from the _L forms too, with the image complete. It has
// to be kept apart from the errors, after which no result may be relied on.
KUVI_API kuvStatus kuviDiv_32f_AC4IR_L(const float* pSrc, int64_t srcStep, float* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize);

// The same with a choice of rounding: kuvRoundToZero, kuvRoundNearestEven or kuvRoundHalfAway. Quotients are exact
// for all types and layouts.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep for a step below 1, and kuvStatusBadRoundMode,
// in this order.
KUVI_API kuvStatus kuviDiv_Round_8u_C1RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// roundMode stands before scaleFactor, and both come after the size. With scaleFactor 0, 7 / 2 is
// 3.5 and is stored as 3 by kuvRoundToZero and as 4 by the other two modes; 5 / 2 is 2.5 and is
// stored as 2, 2 and 3 for zero, even and away.
KUVI_API kuvStatus kuviDiv_Round_8u_C1IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// The mode comes with the call and not from the processor's setting, so results can be repeated
// whatever other code has set. kuvRoundNearestEven gives what kuviDiv_8u_C3RSfs gives in the usual
// mode.
KUVI_API kuvStatus kuviDiv_Round_8u_C3RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// roundMode is checked last. A call with an unknown mode and a null pointer reports the null
// pointer, so kuvStatusBadRoundMode tells that pointers, size and steps have passed.
KUVI_API kuvStatus kuviDiv_Round_8u_C3IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_8u_C4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// The quotient is scaled first and rounded once. 7 / 2 with scaleFactor 1 is 1.75, stored as 1 by
// kuvRoundToZero and as 2 by the others. Rounding 3.5 first and halving the result would be a
// second rounding and could end elsewhere.
KUVI_API kuvStatus kuviDiv_Round_8u_C4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// The mode and the factor apply to the three channels that are written; the fourth value of pDst
// isn't touched.
KUVI_API kuvStatus kuviDiv_Round_8u_AC4RSfs(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_8u_AC4IRSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Steps below 1 are refused here for 16u as well, though kuviDiv_16u_C1RSfs takes them. A call
// with a negative step can't be changed from one to the other without turning the image's address
// and step round.
KUVI_API kuvStatus kuviDiv_Round_16u_C1RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16u_C1IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// The pointers are checked first in this family, also for 16u with three or four channels, where
// kuviDiv looks at the size first.
KUVI_API kuvStatus kuviDiv_Round_16u_C3RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16u_C3IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16u_C4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16u_C4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Quotients are exact for this layout too. 32768 / 65535 with kuvRoundNearestEven gives 1, while
// kuviDiv_16u_AC4RSfs cuts it to 0.5 and stores 0. Changing from that function to this one can
// therefore alter single pixels by one.
KUVI_API kuvStatus kuviDiv_Round_16u_AC4RSfs(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, uint16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16u_AC4IRSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// For negative quotients kuvRoundToZero goes up and kuvRoundHalfAway goes down at a half: -5 / 2
// is -2.5, stored as -2 and -3, and as -2 by kuvRoundNearestEven. With scaleFactor 0,
// kuvRoundToZero matches the division of integers in C.
KUVI_API kuvStatus kuviDiv_Round_16s_C1RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// Zero divisors follow the rule of kuviDiv: the work is finished and a warning is returned. The
// stored value is the end of the range or 0, so the rounding mode plays no part in it.
KUVI_API kuvStatus kuviDiv_Round_16s_C1IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16s_C3RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16s_C3IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16s_C4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16s_C4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
KUVI_API kuvStatus kuviDiv_Round_16s_AC4RSfs(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, int16_t* pDst, int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);
// The last form with a choice of rounding. As everywhere in the family the divisor is pSrc, and
// pSrcDst holds the dividend before the call and the quotient after it.
KUVI_API kuvStatus kuviDiv_Round_16s_AC4IRSfs(const int16_t* pSrc, int32_t srcStep, int16_t* pSrcDst,
    int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode, int32_t scaleFactor);

// An image divided by constants: one value for C1, a pointer to one for each channel otherwise, three for AC4,
// which leaves the fourth channel alone. R writes to pDst; I works in place and begins with the constants, which
// may lie in the image.
// Sfs: the quotient is multiplied by 2^-scaleFactor, rounded in the processor's mode as above, and saturated. Every
// factor is allowed. Quotients are exact, with two exceptions: 16s C1 multiplies by the reciprocal as a float, which
// may round wrongly at a half or next to it; 16u C3 and C4 with different constants, and AC4, cut the scaled quotient
// after 16 binary places before they round. Floats are multiplied by the reciprocal.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep for a step below 1 (16u takes every step), and
// kuvStatusDivideByZero if a constant is 0, in this order.
KUVI_API kuvStatus kuviDivC_8u_C1RSfs(const uint8_t* pSrc, int32_t srcStep, uint8_t value, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// A constant of 0 is an error here, kuvStatusDivideByZero, while a zero in the divisor image of
// kuviDiv is only a warning. With value 8 and scaleFactor 0 a pixel of 100 gives 12.5 and becomes
// 12, and 108 gives 13.5 and becomes 14.
KUVI_API kuvStatus kuviDivC_8u_C1IRSfs(uint8_t value, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// A single 0 among the three constants makes the whole call fail, even if the other two are
// usable. To leave a channel undivided pass 1 for it; with scaleFactor 0 its values are then
// copied.
KUVI_API kuvStatus kuviDivC_8u_C3RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// pValue may point into pSrcDst. If it is the first pixel, that pixel's old values divide all
// pixels, and with scaleFactor 0 the first pixel itself becomes (1, 1, 1). A 0 in that pixel makes
// the call fail.
KUVI_API kuvStatus kuviDivC_8u_C3IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// All four constants are used and all four must differ from 0. For an image whose fourth channel
// should stay, the AC4 form needs no dummy constant.
KUVI_API kuvStatus kuviDivC_8u_C4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_C4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Three constants are read and tested. The fourth channel of pDst keeps what it held, so it needs
// a value from elsewhere if pDst is new.
KUVI_API kuvStatus kuviDivC_8u_AC4RSfs(const uint8_t* pSrc, int32_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_AC4IRSfs(const uint8_t* pValue, uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Steps below 1 are accepted for 16u, so this is the integer type to use with images stored from
// the bottom up. 8u and 16s report kuvStatusBadStep before they look at the constant.
KUVI_API kuvStatus kuviDivC_16u_C1RSfs(const uint16_t* pSrc, int32_t srcStep, uint16_t value, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// A single constant is divided by exactly: 32768 with value 65535 is 0.5000076 and becomes 1. The
// AC4 form stores 0 for the same pixel and constant.
KUVI_API kuvStatus kuviDivC_16u_C1IRSfs(uint16_t value, uint16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Whether the quotient is cut depends on the constants being different. With {65535, 65535, 65535}
// a pixel value of 32768 becomes 1; with {65535, 65535, 1} the first channel is cut to 0.5 and
// becomes 0. So changing the constant of one channel can alter another channel by one.
KUVI_API kuvStatus kuviDivC_16u_C3RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C3IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The cut applies here even if the three constants are equal, unlike in C3 and C4. It shows only
// where the scaled quotient lies less than 2^-16 above a half; other values are rounded as usual.
KUVI_API kuvStatus kuviDivC_16u_AC4RSfs(const uint16_t* pSrc, int32_t srcStep, const uint16_t* pValue, uint16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_AC4IRSfs(const uint16_t* pValue, uint16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// The reciprocal of most constants has no exact float, 1 / 3 for instance, so a quotient at or
// next to a half may fall on the wrong side. With powers of two such as 2, 4 or 8 the reciprocal
// is exact, and with scaleFactor 0 so is the result.
KUVI_API kuvStatus kuviDivC_16s_C1RSfs(const int16_t* pSrc, int32_t srcStep, int16_t value, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C1IRSfs(int16_t value, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
// Exact for each channel, unlike the C1 form. The same pixel value and constant can therefore give
// results that differ by one between a C1 and a C3 image. Tests that compare the two layouts have
// to allow for that.
KUVI_API kuvStatus kuviDivC_16s_C3RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
// Negative constants turn the sign: with scaleFactor 0, -32768 divided by -1 is 32768 and is cut
// to 32767.
KUVI_API kuvStatus kuviDivC_16s_C3IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_AC4RSfs(const int16_t* pSrc, int32_t srcStep, const int16_t* pValue, int16_t* pDst,
    int32_t dstStep, kuviSize roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_AC4IRSfs(const int16_t* pValue, int16_t* pSrcDst, int32_t srcDstStep,
    kuviSize roiSize, int32_t scaleFactor);
// Multiplying by the reciprocal rounds twice, once for 1 / value and once for the product, so the
// last bit can differ from a true division. A value of 0 is kuvStatusDivideByZero for floats too
// and gives no infinite pixels.
KUVI_API kuvStatus kuviDivC_32f_C1R(const float* pSrc, int32_t srcStep, float value, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The constant comes first, then the image. With powers of two, as in a division by 256, the
// reciprocal is exact and the result is the same as that of a true division within the normal
// range of floats.
KUVI_API kuvStatus kuviDivC_32f_C1IR(float value, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDivC_32f_C3R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDivC_32f_C3IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDivC_32f_C4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDivC_32f_C4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviDivC_32f_AC4R(const float* pSrc, int32_t srcStep, const float* pValue, float* pDst,
    int32_t dstStep, kuviSize roiSize);
// The three divisors are read at the start, so they may be values of the image itself. A float
// divisor should be tested for 0 by the caller if that can occur, or the status checked, as such a
// call yields no quotients.
KUVI_API kuvStatus kuviDivC_32f_AC4IR(const float* pValue, float* pSrcDst, int32_t srcDstStep, kuviSize roiSize);
// The checks come in the same order as in the short form: pointers, size, steps and at last the
// constant. Only the steps and the size are wider.
KUVI_API kuvStatus kuviDivC_8u_C1RSfs_L(const uint8_t* pSrc, int64_t srcStep, uint8_t value, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_C1IRSfs_L(uint8_t value, uint8_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_C3RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_C3IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_C4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_C4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_AC4RSfs_L(const uint8_t* pSrc, int64_t srcStep, const uint8_t* pValue, uint8_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_8u_AC4IRSfs_L(const uint8_t* pValue, uint8_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C1RSfs_L(const uint16_t* pSrc, int64_t srcStep, uint16_t value, uint16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C1IRSfs_L(uint16_t value, uint16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
// Different constants bring the cut after 16 binary places here as well. Where exact results
// matter, kuviDiv_Round_16u_C3RSfs with an image filled with the constants divides exactly, but it
// takes int32_t steps of at least 1.
KUVI_API kuvStatus kuviDivC_16u_C3RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C3IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_C4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_AC4RSfs_L(const uint16_t* pSrc, int64_t srcStep, const uint16_t* pValue,
    uint16_t* pDst, int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16u_AC4IRSfs_L(const uint16_t* pValue, uint16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// The 64-bit form for 16s with one channel also multiplies by the float reciprocal, so quotients
// at or next to a half may round to the other side.
KUVI_API kuvStatus kuviDivC_16s_C1RSfs_L(const int16_t* pSrc, int64_t srcStep, int16_t value, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C1IRSfs_L(int16_t value, int16_t* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize,
    int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C3RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C3IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_C4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_AC4RSfs_L(const int16_t* pSrc, int64_t srcStep, const int16_t* pValue, int16_t* pDst,
    int64_t dstStep, kuviSizeL roiSize, int32_t scaleFactor);
KUVI_API kuvStatus kuviDivC_16s_AC4IRSfs_L(const int16_t* pValue, int16_t* pSrcDst, int64_t srcDstStep,
    kuviSizeL roiSize, int32_t scaleFactor);
// For many images and one divisor, the caller can also compute 1 / value once and use
// kuviMulC_32f_C1R_L, which has no constant to test for 0.
KUVI_API kuvStatus kuviDivC_32f_C1R_L(const float* pSrc, int64_t srcStep, float value, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviDivC_32f_C1IR_L(float value, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDivC_32f_C3R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDivC_32f_C3IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDivC_32f_C4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDivC_32f_C4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);
KUVI_API kuvStatus kuviDivC_32f_AC4R_L(const float* pSrc, int64_t srcStep, const float* pValue, float* pDst,
    int64_t dstStep, kuviSizeL roiSize);
// The in-place forms have one step, which must be at least 1 for floats, and the three divisors
// must all differ from 0. The fourth channel isn't divided.
KUVI_API kuvStatus kuviDivC_32f_AC4IR_L(const float* pValue, float* pSrcDst, int64_t srcDstStep, kuviSizeL roiSize);

#ifdef __cplusplus
}
#endif

#endif
