// Images mapped through palettes, by the lowest bits of their values.
#include "frame/image.h"
#include "kuvi/lut.h"

namespace kuvi {
namespace {

// D is what the palettes hold and the destination gets, P how the caller's pointers see it.
template <class L, class D, class S, class P>
kuvStatus lookUpPalette(const S* pSrc, ptrdiff_t srcStep, P* pDst, ptrdiff_t dstStep, Size roiSize, const void* pTable,
                        const P* const* palettes, int32_t nBitSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pTable), size(roiSize))) return error;
  // The array itself was tested above, so its elements can be read here. AC4 needs only the
  // palettes of the channels it writes.
  for (int c = 0; c < L::written; ++c)
    if (palettes[c] == nullptr) return kuvStatusNullPointer;
  // At most 8 or 16 bits, the width of a source element, which also keeps the shift for the mask
  // within 32 bits.
  if (nBitSize < 1 || nBitSize > static_cast<int>(8 * sizeof(S))) return kuvStatusOutOfRange;
  // The sizes are cast to a signed type so that a negative step compares as too small and doesn't
  // turn into a huge unsigned number.
  if (srcStep < L::elements(roiSize.width) * static_cast<ptrdiff_t>(sizeof(S)) ||
      dstStep < L::elements(roiSize.width) * static_cast<ptrdiff_t>(sizeof(D)))
    return kuvStatusBadStep;

  // With nBitSize 3 the mask is 7, and a source value of 13 picks entry 5. Higher bits are
  // ignored, so a palette must hold 2^nBitSize entries.
  const unsigned mask = (1u << nBitSize) - 1;
  const uint8_t* palette[L::written];
  // Palettes are addressed in bytes because D may differ from the caller's type: 24u entries come
  // through a uint8_t pointer. The index is therefore scaled by sizeof(D), which puts entry 5 of a
  // 32u palette at byte 20.
  for (int c = 0; c < L::written; ++c) palette[c] = reinterpret_cast<const uint8_t*>(palettes[c]);
  eachRow(roiSize, [&](ptrdiff_t width, const uint8_t* src, uint8_t* dst) {
#pragma GCC unroll 2  // with one pixel a turn, the loop loses up to a half by where it happens to lie
    // k moves by whole pixels while c covers the written channels only, so the fourth element of
    // an AC4 pixel keeps what the destination held.
    for (ptrdiff_t k = 0; k < width * L::channels; k += L::channels)
      for (int c = 0; c < L::written; ++c)
        std::memcpy(dst + (k + c) * sizeof(D), palette[c] + (load<S>(src + (k + c) * sizeof(S)) & mask) * sizeof(D),
                    sizeof(D));
  }, Source<S, L>(pSrc, srcStep), Target<D, L>(pDst, dstStep));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;
using px_24u = Pixel<3>;

// The single palette is wrapped in an array of one. That array is never null, so pTable is also
// passed by itself for the pointer test.
#define KUVI_ONE(NAME, S, D, TYPE)                                                                                \
  kuvStatus NAME(const px_##S* pSrc, int32_t srcStep, TYPE* pDst, int32_t dstStep, kuviSize roiSize,              \
                 const TYPE* pTable, int32_t nBitSize) {                                                          \
    const TYPE* const palettes[] = {pTable};                                                                      \
    return lookUpPalette<C1, px_##D>(pSrc, srcStep, pDst, dstStep, roiSize, pTable, palettes, nBitSize);          \
  }
// pTable goes in twice, once to be tested as a pointer and once as the list of palettes.
#define KUVI_SEVERAL(T, LAYOUT)                                                                                   \
  kuvStatus kuviLUTPalette_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,  \
                                             kuviSize roiSize, const px_##T* const pTable[LAYOUT::written],       \
                                             int32_t nBitSize) {                                                  \
    return lookUpPalette<LAYOUT, px_##T>(pSrc, srcStep, pDst, dstStep, roiSize, pTable, pTable, nBitSize);        \
  }

KUVI_ONE(kuviLUTPalette_8u_C1R, 8u, 8u, uint8_t)
KUVI_ONE(kuviLUTPalette_8u24u_C1R, 8u, 24u, uint8_t)
KUVI_ONE(kuviLUTPalette_8u32u_C1R, 8u, 32u, uint32_t)
KUVI_ONE(kuviLUTPalette_16u_C1R, 16u, 16u, uint16_t)
KUVI_ONE(kuviLUTPalette_16u8u_C1R, 16u, 8u, uint8_t)
KUVI_ONE(kuviLUTPalette_16u24u_C1R, 16u, 24u, uint8_t)
KUVI_ONE(kuviLUTPalette_16u32u_C1R, 16u, 32u, uint32_t)
KUVI_SEVERAL(8u, C3)
KUVI_SEVERAL(8u, C4)
KUVI_SEVERAL(8u, AC4)
KUVI_SEVERAL(16u, C3)
KUVI_SEVERAL(16u, C4)
KUVI_SEVERAL(16u, AC4)
