// Version, images in memory, and the functions that copy and fill them.
#ifndef KUVI_CORE_H
#define KUVI_CORE_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// What this library is and which build. The record and its texts are constant and live as long as the library.
typedef struct {
  // Callers read these fields through a pointer into the library's own record, so their order is
  // part of the binary interface. Inserting or reordering a field shifts the offsets that programs
  // already built rely on, while a field added at the end leaves the old offsets as they are.
  int32_t major;
  int32_t minor;
  int32_t patch;
  // The type is signed but the value is a bit pattern, so convert it to uint32_t before printing
  // it in hexadecimal or comparing it. A pattern of 0x80000000, for example, reads as -2147483648
  // here.
  int32_t revision;       // of the sources, as a 32-bit pattern
  // Four characters leave no room for a terminating zero when all of them are used. Don't pass the
  // field to strlen or a plain %s; print it with a bound, as "%.4s" does.
  char cpuCode[4];        // the processor line that the build is tuned for
  // From here on the record holds pointers. A copy of the struct copies the pointers and not the
  // texts, so the copy is good for no longer than the library stays loaded, and nothing in it is
  // for the caller to free.
  const char* libName;
  const char* versionText;
  // With the month in front, comparing two of these as text doesn't tell which build is the later
  // one.
  const char* buildDate;  // month, day and year
} LibVersion;
// The pointer leads to a const record that belongs to the library, so it must not be given to
// kuviFree or written through. The explicit void makes this a full prototype in C too, where empty
// parentheses would, before C23, leave the arguments unchecked.
KUVI_API const LibVersion* kuviGetLibVersion(void);

// Memory for an image of width x height pixels, its row step in bytes written to pStepBytes. Rows begin at
// multiples of 64 bytes; nothing is initialised. Give it back with kuviFree.
// Null means that there is no image. The step is then 0 if a size is below 1 or a row too long, and the step that
// the image would have if only the whole is too large. The total of the 32-bit forms stays below 2 GiB.
KUVI_API uint8_t* kuviMalloc_8u_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
// The _L forms take 64-bit sizes and write a 64-bit step, so pStepBytes must point to an int64_t.
// An image of 50000 x 50000 bytes shows when they are needed: rows at multiples of 64 take at
// least 50048 bytes, the whole about 2.5 billion, which is over 2 GiB. The 32-bit form then
// returns null although it still writes a step, so test the pointer and not the step.
KUVI_API uint8_t* kuviMalloc_8u_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// The width counts pixels, not bytes or channels. A width of 100 means 200 bytes of pixels here,
// and as the next row begins at a multiple of 64, the step is at least 256.
KUVI_API uint8_t* kuviMalloc_8u_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint8_t* kuviMalloc_8u_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// A pixel of 3 bytes doesn't divide 64, so most widths leave padding at the end of a row: 100
// pixels fill 300 bytes and the next row begins at byte 320 or later. Reach a row through the
// step, not through width * 3.
KUVI_API uint8_t* kuviMalloc_8u_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint8_t* kuviMalloc_8u_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API uint8_t* kuviMalloc_8u_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint8_t* kuviMalloc_8u_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// AC4 pixels have four channels in memory, just as C4 pixels do. The difference lies in the
// functions used later: the AC4 copies and fills leave the fourth channel alone, so in a new image
// it stays uninitialised until something else writes it, for instance kuviSet_8u_C4CR with pDst +
// 3.
KUVI_API uint8_t* kuviMalloc_8u_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint8_t* kuviMalloc_8u_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// The step is in bytes although the pointer is to 16-bit values. Row y begins at
// (uint16_t*)((uint8_t*)p + y * step); adding y * step to the typed pointer itself would go twice
// as far and leave the image.
KUVI_API uint16_t* kuviMalloc_16u_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// A pixel takes 8 bytes here, so 8 pixels fill 64 bytes, and a row whose width is a multiple of 8
// needs no padding.
KUVI_API uint16_t* kuviMalloc_16u_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API uint16_t* kuviMalloc_16u_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int16_t* kuviMalloc_16s_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// Elements of 4 bytes make the byte step four times as large as the same distance in elements. As
// rows begin at multiples of 64, the step of an image with several rows can be divided by
// sizeof(int32_t) without a remainder, if an index in elements is handier.
KUVI_API int32_t* kuviMalloc_32s_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// Three channels of 4 bytes make 12 bytes a pixel. A row of 16 pixels is 192 bytes, exactly three
// times 64, while one of 17 pixels is 204 bytes and needs a step of at least 256.
KUVI_API int32_t* kuviMalloc_32s_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API int32_t* kuviMalloc_32s_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// New memory can hold bit patterns that are NaN or infinity as floats. Fill or copy the whole
// region before arithmetic reads it; kuviSet_32f_C1R does so for an image of one channel.
KUVI_API float* kuviMalloc_32f_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// A row of 2^27 = 134217728 pixels of 16 bytes each takes 2^31 bytes, one more than an int32_t
// step can express. That is the case of a row too long: the result is null and the step 0,
// whatever the height.
KUVI_API float* kuviMalloc_32f_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API float* kuviMalloc_32f_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// The copies and fills declared in this header take 8u, 16u, 16s, 32s and 32f pixels, so an image
// of this type has to be initialised by other means.
KUVI_API kuv32sc* kuviMalloc_32sc_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32sc* kuviMalloc_32sc_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
// As with kuv32sc, this header declares allocation for this pixel type but no copy or fill. The
// step is still in bytes, so convert the pointer to uint8_t* before adding it.
KUVI_API kuv32fc* kuviMalloc_32fc_C1(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C1_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C2(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C2_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C3(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C3_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_C4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_AC4(int32_t widthPixels, int32_t heightPixels, int32_t* pStepBytes);
KUVI_API kuv32fc* kuviMalloc_32fc_AC4_L(int64_t widthPixels, int64_t heightPixels, int64_t* pStepBytes);

// Releases an image from kuviMalloc. Null is allowed.
KUVI_API void kuviFree(void* ptr);

// Copies a region. Steps are bytes between rows and may be any number, negative and zero ones included. Source and
// destination are the same region with the same step, or don't overlap.
// Errors: kuvStatusNullPointer, then kuvStatusBadSize.
// C1, C3, C4: whole pixels. AC4: the first three channels; the destination keeps its fourth.
KUVI_API kuvStatus kuviCopy_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The region's width is in pixels and the steps are in bytes, whatever the type. A width of 100
// moves 200 bytes in each row, and the rest of the step is passed over. That is also how a part of
// a larger image is copied: keep the step of the large image and make the region smaller.
KUVI_API kuvStatus kuviCopy_16u_C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// A negative source step turns an image upside down on the way. For 480 rows with a step of 1024,
// let pSrc stand 479 * 1024 = 490496 bytes further on, at the last row, and pass -1024. The
// destination must be other memory, since source and destination then don't have the same step.
KUVI_API kuvStatus kuviCopy_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// With a source step of 0, each row of the destination gets the same source row, which spreads one
// prepared line over a region. A destination step of 0 writes all rows to one place instead.
KUVI_API kuvStatus kuviCopy_32s_C1R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// To begin inside an image, move the pointer by y * step + 3 * x bytes. With a step of 320, the
// pixel at x = 10, y = 5 lies at 1600 + 30 = 1630. Reduce the region by the same amounts, since
// the function is given no size of the whole image to check it against.
KUVI_API kuvStatus kuviCopy_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The pointer counts 16-bit values and the step counts bytes. Go to the row through a uint8_t*
// first, then add 3 * x to the uint16_t*; that moves 6 bytes for each pixel.
KUVI_API kuvStatus kuviCopy_16u_C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The fourth channel is overwritten along with the others. The AC4R form has the same parameters,
// so the compiler can't tell when one is used in place of the other; the difference shows only in
// the destination's fourth channel.
KUVI_API kuvStatus kuviCopy_8u_C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// Since the destination's fourth channel is kept, it must have been written before. In an image
// fresh from kuviMalloc it is undefined, and this copy doesn't change that: use the C4R form, or
// fill the channel with kuviSet_8u_C4CR.
KUVI_API kuvStatus kuviCopy_8u_AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_AC4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The _L forms belong with the _L allocations, whose steps are int64_t. Passing such a step to a
// 32-bit form compiles, as C and C++ narrow integers implicitly, but a step of 4294967360 would
// usually arrive as 64 and the rows would be read from the wrong places.
KUVI_API kuvStatus kuviCopy_8u_C1R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16u_C1R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16s_C1R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32s_C1R_L(const int32_t* pSrc, int64_t srcStep, int32_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32f_C1R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_8u_C3R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16u_C3R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16s_C3R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32s_C3R_L(const int32_t* pSrc, int64_t srcStep, int32_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32f_C3R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
// The size is a kuviSizeL, a different type from kuviSize, so sizes of the two families can't be
// mixed without an error from the compiler. The steps have no such protection.
KUVI_API kuvStatus kuviCopy_8u_C4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16u_C4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16s_C4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32s_C4R_L(const int32_t* pSrc, int64_t srcStep, int32_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32f_C4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_8u_AC4R_L(const uint8_t* pSrc, int64_t srcStep, uint8_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16u_AC4R_L(const uint16_t* pSrc, int64_t srcStep, uint16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_16s_AC4R_L(const int16_t* pSrc, int64_t srcStep, int16_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
KUVI_API kuvStatus kuviCopy_32s_AC4R_L(const int32_t* pSrc, int64_t srcStep, int32_t* pDst, int64_t dstStep,
    kuviSizeL roiSize);
// Of the copies in this header, those of whole pixels and the AC4 form have 64-bit variants; the
// ones for masks, planes and single channels, and the fills, don't. A higher image can be taken
// through those in bands: move the pointers on by rows * step and pass the height of the band, as
// long as the step itself fits an int32_t.
KUVI_API kuvStatus kuviCopy_32f_AC4R_L(const float* pSrc, int64_t srcStep, float* pDst, int64_t dstStep,
    kuviSizeL roiSize);

// The same copy, past the caches if bit 0 of flags is set: for large images that nobody reads soon.
KUVI_API kuvStatus kuviCopyManaged_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, int32_t flags);

// Copies one channel of an image into one channel of another. Each pointer stands on its channel of the first
// pixel.
KUVI_API kuvStatus kuviCopy_8u_C3CR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The function isn't told which channel is meant; the pointers alone say so. With pSrc + 2 and
// pDst, the third channel goes into the first. The offset counts elements, so + 2 is 4 bytes here.
// In a row of 100 pixels the last value read is then element 2 + 3 * 99 = 299, the end of the row.
KUVI_API kuvStatus kuviCopy_16u_C3CR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C3CR(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C3CR(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C3CR(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// With both pointers moved on by 3, this copies the fourth channel alone, which is just what
// kuviCopy_8u_AC4R leaves out. The two calls together have the effect of kuviCopy_8u_C4R.
KUVI_API kuvStatus kuviCopy_8u_C4CR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_C4CR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C4CR(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C4CR(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C4CR(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// Takes one channel out of an image. pSrc stands on that channel of the first pixel.
KUVI_API kuvStatus kuviCopy_8u_C3C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// Calls with pSrc, pSrc + 1 and pSrc + 2 split an image into three planes, each with a step of its
// own. kuviCopy_16u_C3P3R does the same in one call but needs one step for all planes.
KUVI_API kuvStatus kuviCopy_16u_C3C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C3C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C3C1R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C3C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// With pSrc + 3 this takes out the fourth channel as one byte for each pixel, the layout that the
// MR forms expect of a mask. Such a mask only switches pixels on and off: a value of 1 selects a
// pixel as fully as 255 does, and nothing is blended.
KUVI_API kuvStatus kuviCopy_8u_C4C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_C4C1R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C4C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C4C1R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C4C1R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// Puts a one-channel image into one channel of another. pDst stands on that channel of the first pixel; the other
// channels stay as they are.
KUVI_API kuvStatus kuviCopy_8u_C1C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// This is the reverse of the C3C1R form. Starting from new memory it takes three calls, with pDst,
// pDst + 1 and pDst + 2, before each channel of the destination is defined.
KUVI_API kuvStatus kuviCopy_16u_C1C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C1C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C1C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C1C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// With pDst + 3 a separate plane becomes the fourth channel of an image whose first three are
// already in place. The order doesn't matter as long as the colours are written by a form that
// keeps the fourth channel, such as AC4R or C3AC4R; a C4R copy afterwards would overwrite it.
KUVI_API kuvStatus kuviCopy_8u_C1C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_C1C4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C1C4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C1C4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C1C4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// Leaves out the fourth channel, or copies three channels into an image that keeps its fourth.
KUVI_API kuvStatus kuviCopy_8u_AC4C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The pixels shrink from 8 bytes to 6, so the two steps usually differ. For 100 pixels the source
// row holds 800 bytes and the destination row 600; with rows at multiples of 64 that means steps
// of at least 832 and 640. Pass each image its own step.
KUVI_API kuvStatus kuviCopy_16u_AC4C3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_AC4C3R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_AC4C3R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_AC4C3R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The source has nothing to put into the fourth channel, so a new destination needs
// kuviSet_8u_C4CR with pDst + 3 as well, before or after this copy.
KUVI_API kuvStatus kuviCopy_8u_C3AC4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_C3AC4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C3AC4R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C3AC4R(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C3AC4R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// Copies the pixels whose byte in the mask is not 0; the others, and the fourth channel of AC4 images, stay as
// they are.
// Errors: kuvStatusNullPointer, then kuvStatusBadSize.
KUVI_API kuvStatus kuviCopy_8u_C1MR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
// The mask has one byte for each pixel whatever the type of the image, so it needs its own step.
// At a width of 640, a mask row is 640 bytes while an image row is 1280; passing the image's step
// for the mask would usually skip rows of it.
KUVI_API kuvStatus kuviCopy_16u_C1MR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16s_C1MR(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32s_C1MR(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32f_C1MR(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
// A mask byte stands for a whole pixel, not for one channel. Byte 10 of a mask row decides over
// bytes 30, 31 and 32 of the image row, which are copied together or left together.
KUVI_API kuvStatus kuviCopy_8u_C3MR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16u_C3MR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16s_C3MR(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32s_C3MR(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32f_C3MR(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
// A selected pixel is copied with its fourth channel. Use the AC4MR form where the destination's
// own fourth channel has to survive.
KUVI_API kuvStatus kuviCopy_8u_C4MR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16u_C4MR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16s_C4MR(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32s_C4MR(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32f_C4MR(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
// Two things limit what is written: the mask chooses the pixels, and of those only the first three
// channels change. To place an object on a plain background, fill the destination first and copy
// through the mask second; in the other order the fill would wipe out the object.
KUVI_API kuvStatus kuviCopy_8u_AC4MR(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16u_AC4MR(const uint16_t* pSrc, int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_16s_AC4MR(const int16_t* pSrc, int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32s_AC4MR(const int32_t* pSrc, int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviCopy_32f_AC4MR(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize, const uint8_t* pMask, int32_t maskStep);

// Splits an image into planes, one for each channel, or joins planes into an image. All planes share one step.
// Errors: kuvStatusNullPointer (the array of planes and every plane in it are required), then kuvStatusBadSize.
KUVI_API kuvStatus kuviCopy_8u_C3P3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* const pDst[3], int32_t dstStep,
    kuviSize roiSize);
// The const in uint16_t* const protects the pointers in the array, not the pixels they lead to.
// The [3] is for the reader only, as an array parameter is a pointer in C and C++, so a shorter
// array compiles and is read past its end.
KUVI_API kuvStatus kuviCopy_16u_C3P3R(const uint16_t* pSrc, int32_t srcStep, uint16_t* const pDst[3], int32_t dstStep,
    kuviSize roiSize);
// One allocation of one channel and three times the height gives planes that are sure to share a
// step. With 480 rows and a step of 1280 bytes, the planes begin at bytes 0, 614400 and 1228800,
// and a single kuviFree releases them.
KUVI_API kuvStatus kuviCopy_16s_C3P3R(const int16_t* pSrc, int32_t srcStep, int16_t* const pDst[3], int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C3P3R(const int32_t* pSrc, int32_t srcStep, int32_t* const pDst[3], int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C3P3R(const float* pSrc, int32_t srcStep, float* const pDst[3], int32_t dstStep,
    kuviSize roiSize);
// The fourth plane can't be left null to drop that channel, since each entry is required. To get
// just the colours as planes, call kuviCopy_8u_C4C1R once for each channel.
KUVI_API kuvStatus kuviCopy_8u_C4P4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* const pDst[4], int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_C4P4R(const uint16_t* pSrc, int32_t srcStep, uint16_t* const pDst[4], int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_C4P4R(const int16_t* pSrc, int32_t srcStep, int16_t* const pDst[4], int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_C4P4R(const int32_t* pSrc, int32_t srcStep, int32_t* const pDst[4], int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_C4P4R(const float* pSrc, int32_t srcStep, float* const pDst[4], int32_t dstStep,
    kuviSize roiSize);
// An array of uint8_t* pointers converts to this parameter by itself in C++ but needs a cast in C,
// which has no implicit conversion that adds const below the first level of a pointer.
KUVI_API kuvStatus kuviCopy_8u_P3C3R(const uint8_t* const pSrc[3], int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_P3C3R(const uint16_t* const pSrc[3], int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_P3C3R(const int16_t* const pSrc[3], int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_P3C3R(const int32_t* const pSrc[3], int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_P3C3R(const float* const pSrc[3], int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);
// The order of the pointers sets the order of the channels: pSrc[0] becomes the first value of
// each pixel and pSrc[3] the fourth. Exchanging entries 0 and 2 is therefore enough to turn RGB
// planes into a BGR image.
KUVI_API kuvStatus kuviCopy_8u_P4C4R(const uint8_t* const pSrc[4], int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16u_P4C4R(const uint16_t* const pSrc[4], int32_t srcStep, uint16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_16s_P4C4R(const int16_t* const pSrc[4], int32_t srcStep, int16_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32s_P4C4R(const int32_t* const pSrc[4], int32_t srcStep, int32_t* pDst, int32_t dstStep,
    kuviSize roiSize);
KUVI_API kuvStatus kuviCopy_32f_P4C4R(const float* const pSrc[4], int32_t srcStep, float* pDst, int32_t dstStep,
    kuviSize roiSize);

// Spreads a one-channel image over all channels of another, the fourth included.
KUVI_API kuvStatus kuviDup_8u_C1C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);
// The fourth channel gets the grey value too, so a source pixel of 7 becomes 7, 7, 7, 7. If it has
// to be opaque instead, call kuviSet_8u_C4CR with 255 and pDst + 3 afterwards; before this call it
// would be overwritten.
KUVI_API kuvStatus kuviDup_8u_C1C4R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
    kuviSize roiSize);

// Fills a region: one value for C1, one for each channel otherwise. AC4 reads three values and leaves the fourth
// channel alone. C3C and C4C fill one channel; pDst stands on it. The M forms fill the pixels whose byte in the
// mask is not 0.
// Errors: kuvStatusNullPointer, then kuvStatusBadSize.
KUVI_API kuvStatus kuviSet_8u_C1R(uint8_t value, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
// The value is converted to the pixel type at the call, before the function sees it, so one that
// is out of range wraps instead of saturating: 70000 arrives as 70000 - 65536 = 4464.
KUVI_API kuvStatus kuviSet_16u_C1R(uint16_t value, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16s_C1R(int16_t value, int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32s_C1R(int32_t value, int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32f_C1R(float value, float* pDst, int32_t dstStep, kuviSize roiSize);
// The values are in the order of the channels in memory, so pValue[0] goes into the first. The
// function receives a bare pointer and can't tell how many values stand behind it; three must be
// readable.
KUVI_API kuvStatus kuviSet_8u_C3R(const uint8_t* pValue, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16u_C3R(const uint16_t* pValue, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16s_C3R(const int16_t* pValue, int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32s_C3R(const int32_t* pValue, int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32f_C3R(const float* pValue, float* pDst, int32_t dstStep, kuviSize roiSize);
// Four values are read, one more than the AC4R form with the same parameters needs. An array of
// three that serves AC4R would be read past its end here.
KUVI_API kuvStatus kuviSet_8u_C4R(const uint8_t* pValue, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16u_C4R(const uint16_t* pValue, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16s_C4R(const int16_t* pValue, int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32s_C4R(const int32_t* pValue, int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32f_C4R(const float* pValue, float* pDst, int32_t dstStep, kuviSize roiSize);
// Because the fourth channel is left alone, this changes the colour of an image without touching
// its transparency. On new memory it leaves that channel undefined.
KUVI_API kuvStatus kuviSet_8u_AC4R(const uint8_t* pValue, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16u_AC4R(const uint16_t* pValue, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16s_AC4R(const int16_t* pValue, int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32s_AC4R(const int32_t* pValue, int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32f_AC4R(const float* pValue, float* pDst, int32_t dstStep, kuviSize roiSize);
// One channel needs one value, so it is passed directly and not through a pointer as in the C3R
// form. With pDst + 1 and a row of 100 pixels, elements 1, 4, 7 and so on up to 1 + 3 * 99 = 298
// are written.
KUVI_API kuvStatus kuviSet_8u_C3CR(uint8_t value, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16u_C3CR(uint16_t value, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16s_C3CR(int16_t value, int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32s_C3CR(int32_t value, int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32f_C3CR(float value, float* pDst, int32_t dstStep, kuviSize roiSize);
// With pDst + 3 this gives the fourth channel a defined value, which the AC4 fills and copies and
// the C3AC4R copies don't do. For those it can be called before or after.
KUVI_API kuvStatus kuviSet_8u_C4CR(uint8_t value, uint8_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16u_C4CR(uint16_t value, uint16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_16s_C4CR(int16_t value, int16_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32s_C4CR(int32_t value, int32_t* pDst, int32_t dstStep, kuviSize roiSize);
KUVI_API kuvStatus kuviSet_32f_C4CR(float value, float* pDst, int32_t dstStep, kuviSize roiSize);
// Pixels with a mask byte of 0 keep what they held, so on new memory they stay undefined. Fill the
// whole region first if each pixel will be read later.
KUVI_API kuvStatus kuviSet_8u_C1MR(uint8_t value, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16u_C1MR(uint16_t value, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16s_C1MR(int16_t value, int16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32s_C1MR(int32_t value, int32_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32f_C1MR(float value, float* pDst, int32_t dstStep, kuviSize roiSize, const uint8_t* pMask,
    int32_t maskStep);
// Both pValue and pMask are const uint8_t* here, so the compiler doesn't notice if they are
// exchanged. The values come first, and the mask with its step comes last.
KUVI_API kuvStatus kuviSet_8u_C3MR(const uint8_t* pValue, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16u_C3MR(const uint16_t* pValue, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16s_C3MR(const int16_t* pValue, int16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32s_C3MR(const int32_t* pValue, int32_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32f_C3MR(const float* pValue, float* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
// The fourth value is written into each selected pixel too. Unselected pixels keep all four
// channels.
KUVI_API kuvStatus kuviSet_8u_C4MR(const uint8_t* pValue, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16u_C4MR(const uint16_t* pValue, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16s_C4MR(const int16_t* pValue, int16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32s_C4MR(const int32_t* pValue, int32_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32f_C4MR(const float* pValue, float* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_8u_AC4MR(const uint8_t* pValue, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16u_AC4MR(const uint16_t* pValue, uint16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_16s_AC4MR(const int16_t* pValue, int16_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
KUVI_API kuvStatus kuviSet_32s_AC4MR(const int32_t* pValue, int32_t* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);
// The mask stays one byte for each pixel even though a pixel here is 16 bytes. For 100 pixels a
// mask row is 100 bytes and an image row 1600, of which at most 1200 are written, as the fourth
// float of each pixel is passed over.
KUVI_API kuvStatus kuviSet_32f_AC4MR(const float* pValue, float* pDst, int32_t dstStep, kuviSize roiSize,
    const uint8_t* pMask, int32_t maskStep);

#ifdef __cplusplus
}
#endif

#endif
