// Statistics of images.
#ifndef KUVI_STATS_H
#define KUVI_STATS_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// Sums and means of each channel of a region: one double for C1, three for C3, four for C4. The step is the bytes
// between rows and may be any number. Sums of integers are exact.
// Sums of floats are rounded, always in the same way. With kuvHintAccurate every value is added in double
// precision; any other hint adds a row in single precision and the rows in double, and results of C1 then depend
// on where the rows lie within 16 bytes.
// Errors: kuvStatusNullPointer, kuvStatusBadSize.
KUVI_API kuvStatus kuviSum_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
// pSum must have room for 3 doubles here and for 4 in the C4 form. The parameter is a plain
// pointer, so the compiler can't tell that an array is too short, and the single double that
// serves C1 would be written past its end.
KUVI_API kuvStatus kuviSum_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
// The step counts bytes although the pointer counts 16-bit values: rows of 100 pixels without
// padding have a step of 200 here, 600 in C3 and 800 in C4. No step is refused, so one given in
// elements brings no error, just the sum of the wrong bytes.
KUVI_API kuvStatus kuviSum_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
// Signed values cancel: 100 and -100 sum to 0. Where the sum of magnitudes is wanted, 200 in this
// case, take kuviNorm_L1_16s.
KUVI_API kuvStatus kuviSum_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
KUVI_API kuvStatus kuviSum_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum);
// A float has 24 significant bits, so a row of 16777216 and 1 sums to 16777216 without the
// accurate hint and to 16777217 with it. To compare two results of C1 bit for bit without that
// hint, let the rows lie alike: with a step of 20, for one, neighbouring rows start at different
// offsets within 16 bytes.
KUVI_API kuvStatus kuviSum_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum,
    AccuracyHint hint);
KUVI_API kuvStatus kuviSum_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum,
    AccuracyHint hint);
KUVI_API kuvStatus kuviSum_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pSum,
    AccuracyHint hint);
// The sum divided by the number of pixels, not rounded to the source's type: 1 and 2 give 1.5. As
// the step may be any number, 0 reads the first row again for each row, and a negative one goes to
// lower addresses, so pSrc must then be the row at the highest address.
KUVI_API kuvStatus kuviMean_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
KUVI_API kuvStatus kuviMean_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean);
// One NaN in a channel makes the mean of that channel NaN under any hint, and so do infinities of
// both signs. No status reports it, so test the result if the image may hold such values.
KUVI_API kuvStatus kuviMean_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean,
    AccuracyHint hint);
KUVI_API kuvStatus kuviMean_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean,
    AccuracyHint hint);
// The fourth channel is averaged like the others, and there is no AC4 form among these that leaves
// out an alpha. A caller who has no use for it must still provide the fourth double.
KUVI_API kuvStatus kuviMean_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pMean,
    AccuracyHint hint);

// Norms of each channel of a region: one double for C1, three for C3, four for C4. Inf is the largest magnitude,
// L1 the sum of magnitudes, L2 the root of the sum of squares. Steps are the bytes between rows.
// Integers are summed exactly. Floats are summed in single precision, or with kuvHintAccurate in double precision;
// every other hint counts as none. For Inf, a NaN may hide the largest magnitude or be the result: replace NaNs
// first, with kuviThreshold_LTVal, the level -INFINITY and the value 0.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step below 1); 16u looks at the step before
// the size, and kuviNorm_L1_16u before everything.
KUVI_API kuvStatus kuviNorm_Inf_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The channels don't mix: the pixels (1, 200, 3) and (5, 10, 7) give 5, 200 and 7. The largest
// magnitude of the whole image is the largest of these, which is left to the caller.
KUVI_API kuvStatus kuviNorm_Inf_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The order of the checks shows when two arguments are bad: with a valid pointer, a step of 0 and
// a bad size, this answers kuvStatusBadStep (-16), while the other element types answer
// kuvStatusBadSize (-6).
KUVI_API kuvStatus kuviNorm_Inf_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The magnitude of -32768 is 32768, which int16_t can't hold. Keep the result in a wider type: a
// cast back to int16_t would lose just this case.
KUVI_API kuvStatus kuviNorm_Inf_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// There is no hint because a maximum adds nothing up, and so nothing is rounded: a double holds
// each float exactly.
KUVI_API kuvStatus kuviNorm_Inf_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_Inf_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The magnitude of an unsigned value is the value itself, so this equals kuviSum_8u_C1R on the
// same region. The two differ in what they accept: a step below 1 is an error here and is allowed
// there.
KUVI_API kuvStatus kuviNorm_L1_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The step is checked even before the pointers: a null pSrc with a step of 0 gives
// kuvStatusBadStep (-16), where the other norms give kuvStatusNullPointer (-8).
KUVI_API kuvStatus kuviNorm_L1_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L1_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// That pValue is a double says nothing about the precision of the sum: 16777216 and -1 give
// 16777216 without the accurate hint, and 16777217 with it.
KUVI_API kuvStatus kuviNorm_L1_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue,
    AccuracyHint hint);
KUVI_API kuvStatus kuviNorm_L1_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue,
    AccuracyHint hint);
KUVI_API kuvStatus kuviNorm_L1_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue,
    AccuracyHint hint);
// 3 and 4 give 5, the root of 9 + 16. Nothing is divided by the number of pixels, so the norm
// grows with the region; for the root mean square, divide by the root of the pixel count, here 5 /
// 1.414 = 3.54.
KUVI_API kuvStatus kuviNorm_L2_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_8u_C3R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_8u_C4R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The square of 65535 is 4294836225, which just fits 32 unsigned bits, and two of them no longer
// do, so an exact sum needs a wider total. Exact means the sum of squares: its root is rounded to
// a double, as for 1 and 1, which give 1.414...
KUVI_API kuvStatus kuviNorm_L2_16u_C1R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_16u_C3R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_16u_C4R(const uint16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_16s_C1R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_16s_C3R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNorm_L2_16s_C4R(const int16_t* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue);
// The squares limit the range without the accurate hint: a value of 2e19 has the square 4e38,
// above the largest float (about 3.4e38), and gives infinity, while 1e-23 has the square 1e-46,
// which vanishes to 0. Double precision holds both.
KUVI_API kuvStatus kuviNorm_L2_32f_C1R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue,
    AccuracyHint hint);
KUVI_API kuvStatus kuviNorm_L2_32f_C3R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue,
    AccuracyHint hint);
KUVI_API kuvStatus kuviNorm_L2_32f_C4R(const float* pSrc, int32_t srcStep, kuviSize roiSize, double* pValue,
    AccuracyHint hint);

// The same norms of the difference between two images: the first minus the second. Sums of C3 floats depend in
// their last bits on whether both pointers and steps are multiples of 16 bytes.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step below 1); 16u looks at the steps before
// the size.
KUVI_API kuvStatus kuviNormDiff_Inf_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// Each image has its own step, so their padding may differ, but both are read over the same
// roiSize, and each must cover it.
KUVI_API kuvStatus kuviNormDiff_Inf_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// The difference of two 16-bit values needs 17 bits with its sign: 32767 against -32768 gives
// 65535. Swapping the images changes the sign of each difference and leaves the norm as it is.
KUVI_API kuvStatus kuviNormDiff_Inf_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// Equal infinities at the same place in both images have the difference NaN, so clearing NaNs from
// the sources isn't enough for a reliable maximum: the infinities must go too.
KUVI_API kuvStatus kuviNormDiff_Inf_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_Inf_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// Differences don't wrap around: 10 against 20 adds 10, not 246. Divided by the number of pixels,
// the result is the mean absolute difference.
KUVI_API kuvStatus kuviNormDiff_L1_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// Unlike in kuviNorm_L1_16u, the pointers are checked first here: a null one with a step of 0
// gives kuvStatusNullPointer (-8).
KUVI_API kuvStatus kuviNormDiff_L1_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L1_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
// A pixel takes 12 bytes, so rows of 100 pixels without padding have a step of 1200, a multiple of
// 16, and rows of 101 pixels have 1212, which is not. The same pixels can thus differ in the last
// bits between two layouts: compare such results with a tolerance.
KUVI_API kuvStatus kuviNormDiff_L1_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
KUVI_API kuvStatus kuviNormDiff_L1_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
// The mean squared error follows from this: square the norm and divide by the number of pixels.
// Differences of 3 and 4 give 5, and 25 / 2 = 12.5.
KUVI_API kuvStatus kuviNormDiff_L2_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormDiff_L2_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
KUVI_API kuvStatus kuviNormDiff_L2_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
KUVI_API kuvStatus kuviNormDiff_L2_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);

// Relative norms: the norm of the difference divided by the norm of the second image.
// A channel whose second image has the norm 0 gets infinity, or NaN if the difference is 0 as well, and the call
// answers kuvStatusZeroDivisorWarning; so does a norm of NaN, except in the Inf of C1, which becomes NaN.
// Errors: kuvStatusNullPointer, kuvStatusBadSize, kuvStatusBadStep (a step below 1); 16u looks at the steps before
// the size.
KUVI_API kuvStatus kuviNormRel_Inf_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// The two maxima may come from different pixels: in a channel with 10 and 100 against 30 and 100,
// the largest difference is 20, at the first pixel, and the divisor is 100, from the second, which
// gives 0.2.
KUVI_API kuvStatus kuviNormRel_Inf_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// A fourth channel that is 0 in both images gives NaN and turns the answer of the whole call into
// the warning, although the other three quotients are good. The warning is positive, so test for
// failure with a status below 0, not with one other than 0.
KUVI_API kuvStatus kuviNormRel_Inf_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_Inf_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_Inf_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_Inf_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// The quotient is not limited to 1: 100 against -100 differs by 200, and 200 / 100 = 2.
KUVI_API kuvStatus kuviNormRel_Inf_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_Inf_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_Inf_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// A NaN can reach pValue here without the warning, so the status alone doesn't show that the
// quotient is usable: test the value as well.
KUVI_API kuvStatus kuviNormRel_Inf_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue);
// Here a norm of NaN gives the warning too, so kuvStatusZeroDivisorWarning doesn't prove that the
// second image is 0.
KUVI_API kuvStatus kuviNormRel_Inf_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_Inf_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue);
// The order of the images matters, as just the second gives the divisor: 13 and 14 against 10 and
// 10 give 7 / 20 = 0.35, and the other way round 7 / 27 = 0.26. Pass the reference image second.
KUVI_API kuvStatus kuviNormRel_L1_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// After an error pValue keeps what it held before, while after the warning it has been written.
// Look at the status before reading it.
KUVI_API kuvStatus kuviNormRel_L1_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// The divisor is a sum of magnitudes, so a second image of 5 and -5 divides by 10. Its values
// cancel in kuviSum_16s, but not here, and there is no warning.
KUVI_API kuvStatus kuviNormRel_L1_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L1_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
KUVI_API kuvStatus kuviNormRel_L1_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
KUVI_API kuvStatus kuviNormRel_L1_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
// The size of the region cancels out, unlike in kuviNormDiff_L2: the same content laid out twice
// multiplies both norms by the root of 2 and leaves the quotient as it was. Results from regions
// of different sizes can be compared directly.
KUVI_API kuvStatus kuviNormRel_L2_8u_C1R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_8u_C3R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_8u_C4R(const uint8_t* pSrc1, int32_t src1Step, const uint8_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_16u_C1R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_16u_C3R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_16u_C4R(const uint16_t* pSrc1, int32_t src1Step, const uint16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_16s_C1R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_16s_C3R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
KUVI_API kuvStatus kuviNormRel_L2_16s_C4R(const int16_t* pSrc1, int32_t src1Step, const int16_t* pSrc2,
    int32_t src2Step, kuviSize roiSize, double* pValue);
// The hint can decide whether there is a divisor at all: if the second image is 1e-23 throughout,
// its squares vanish in single precision, which leaves a norm of 0 and the warning, whereas double
// precision gives a finite quotient for finite sources.
KUVI_API kuvStatus kuviNormRel_L2_32f_C1R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
KUVI_API kuvStatus kuviNormRel_L2_32f_C3R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);
// One status answers for all four channels. After the warning, test each of the four values for
// infinity and NaN to find the channels it concerns.
KUVI_API kuvStatus kuviNormRel_L2_32f_C4R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step,
    kuviSize roiSize, double* pValue, AccuracyHint hint);

#ifdef __cplusplus
}
#endif

#endif
