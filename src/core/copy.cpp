// Copies of whole pixels, and of the colours of pixels with alpha.
#include "frame/copy.h"

#include "frame/stream.h"
#include "kuvi/core.h"

namespace kuvi {
namespace {

// Values only move, so one function serves every type whose elements have E bytes.
template <int E, class L>
kuvStatus copyImage(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize) {
  // A failed check returns before a row is touched, so the destination then keeps its contents.
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  eachRow(roiSize, copyPixels<E, L>, Source<Pixel<E>, L>(pSrc, srcStep), Target<Pixel<E>, L>(pDst, dstStep));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The last macro parameter is a name suffix, not the layout that copyImage calls L. Left empty it
// gives the types Int and Roi; as _L it gives Int_L and Roi_L.
#define KUVI_COPY_FORM(T, LAYOUT, L)                                                                              \
  kuvStatus kuviCopy_##T##_##LAYOUT##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst, Int##L dstStep,       \
                                          Roi##L roiSize) {                                                       \
    return copyImage<sizeof(px_##T), LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize);                              \
  }
#define KUVI_COPY(T)                                                                                              \
  KUVI_COPY_FORM(T, C1, ) KUVI_COPY_FORM(T, C3, ) KUVI_COPY_FORM(T, C4, ) KUVI_COPY_FORM(T, AC4, )                \
  KUVI_COPY_FORM(T, C1, _L) KUVI_COPY_FORM(T, C3, _L) KUVI_COPY_FORM(T, C4, _L) KUVI_COPY_FORM(T, AC4, _L)

// Types of equal element size share their code: 16u with 16s, and 32s with 32f.
KUVI_COPY(8u)
KUVI_COPY(16u)
KUVI_COPY(16s)
KUVI_COPY(32s)
KUVI_COPY(32f)

kuvStatus kuviCopyManaged_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
                                 int32_t flags) {
  // Bit 0 of flags alone decides. With flags 2 the ordinary copy runs, with flags 3 the streaming
  // one.
  if ((flags & 1) == 0) return kuviCopy_8u_C1R(pSrc, srcStep, pDst, dstStep, roiSize);
  // The ordinary copy checks its arguments itself; this path bypasses it and has to check them
  // here.
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  streamImage(roiSize, [](u8x16 bytes) { return bytes; }, Target<uint8_t>(pDst, dstStep),
              Source<uint8_t>(pSrc, srcStep));
  return kuvStatusOk;
}
