// From a packed spectrum to the full complex one, and back. Bits are moved and sign bits flipped, nothing else.
#include <algorithm>

#include "frame/elements.h"
#include "kuvi/spectrum.h"
#include "spectrum/pack.h"

namespace kuvi::spectrum {
namespace {

constexpr ptrdiff_t complexBytes = sizeof(kuv32fc);

// Pixel v of a complex row, a lane for each channel.
template <class L>
Complex<f32x4> loadComplex(const uint8_t* row, ptrdiff_t v) {
  const uint8_t* const p = row + v * L::channels * complexBytes;
  if constexpr (L::channels == 1) return fromPairs(loadFloats<float, 2>(p), f32x4{});
  else return fromPairs(loadFloats<float, 4>(p), loadFloats<float, 2>(p + 16));
}

template <class L>
void storeComplex(uint8_t* row, ptrdiff_t v, Complex<f32x4> value) {
  uint8_t* const p = row + v * L::channels * complexBytes;
  const Wide<f32x4, 2> pairs = toPairs(value);
  if constexpr (L::channels == 1) store(p, as<u64x2>(pairs[0])[0]);
  else store(p, pairs[0]), store(p + 16, as<u64x2>(pairs[1])[0]);
}

// With one channel, the inner columns of a packed row are complex numbers as they stand.
template <class L>
void unpackInner(const uint8_t* packedRow, uint8_t* complexRow, ptrdiff_t pairs) {
  if constexpr (L::channels == 1)
    std::memcpy(complexRow + complexBytes, packedRow + sizeof(float), pairs * complexBytes);
  else
    for (ptrdiff_t v = 1; v <= pairs; ++v) storeComplex<L>(complexRow, v, loadPair<L>(packedRow, v));
}

template <class L>
void packInner(const uint8_t* complexRow, const uint8_t* nextRow, uint8_t* packedRow, ptrdiff_t pairs) {
  if constexpr (L::channels == 1) {
    std::memcpy(packedRow + sizeof(float), complexRow + complexBytes, pairs * complexBytes);
  } else {
#pragma GCC unroll 2  // as in mul_pack.cpp
    for (ptrdiff_t v = 1; v <= pairs; ++v) {
      // The processor doesn't foresee the jump over each row's right half.
      __builtin_prefetch(nextRow + v * L::channels * complexBytes);
      storePair<L>(packedRow, v, loadComplex<L>(complexRow, v));
    }
  }
}

// The right half of a complex row: column W - v gets the conjugate of inner column v.
template <class L>
void unpackConjugates(const uint8_t* packedRow, uint8_t* complexRow, PackLayout layout) {
  const ptrdiff_t width = layout.size.width, pairs = layout.pairsInRow();
  ptrdiff_t v = pairs;
  if constexpr (L::channels == 1) {
    constexpr u32x4 imaginarySigns{0, 1u << 31, 0, 1u << 31};
#pragma GCC unroll 4
    for (; v >= 2; v -= 2) {
      const u32x4 two = load<u32x4>(packedRow + (2 * v - 3) * sizeof(float)) ^ imaginarySigns;
      store(complexRow + (width - v) * complexBytes, __builtin_shufflevector(two, two, 2, 3, 0, 1));
    }
  }
  for (; v >= 1; --v) storeComplex<L>(complexRow, width - v, conjugate(loadPair<L>(packedRow, v)));
}

template <class L>
kuvStatus pack(Source<kuv32fc, L> src, Target<float, L> dst, Size roi) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data), size(roi), steps(src.step, dst.step))) return error;
  const PackLayout layout{roi};
  for (ptrdiff_t u = 0; u <= roi.height / 2; ++u) {
    const EdgeCell cell = layout.edgeCell(u);
    for (ptrdiff_t y = cell.row; y <= cell.row + cell.isPair; ++y)
      packInner<L>(src.row(y), src.row(std::min(y + 1, roi.height - 1)), dst.row(y), layout.pairsInRow());
    layout.eachEdge([&](ptrdiff_t x, ptrdiff_t v) { storeEdge(dst, x, cell, loadComplex<L>(src.row(u), v)); });
  }
  return kuvStatusOk;
}

kuvStatus expand(Source<float> src, Target<kuv32fc> dst, Size roi) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data), size(roi), steps(src.step, dst.step))) return error;
  const PackLayout layout{roi};
  // A row and its mirror are made of the same two packed rows, which are then fetched once.
  for (ptrdiff_t u = 0; u <= roi.height / 2; ++u) {
    expandRow(src, layout, u, dst.row(u));
    if (const ptrdiff_t mirror = layout.mirrorRow(u); mirror != u) expandRow(src, layout, mirror, dst.row(mirror));
  }
  return kuvStatusOk;
}

}  // namespace

template <class L>
void expandRow(Source<float, L> packed, PackLayout layout, ptrdiff_t u, uint8_t* complexRow) {
  const ptrdiff_t mirror = layout.mirrorRow(u);
  layout.eachEdge([&](ptrdiff_t x, ptrdiff_t v) {
    const bool isStored = u <= mirror;
    const Complex<f32x4> value = loadEdge(packed, x, layout.edgeCell(isStored ? u : mirror));
    storeComplex<L>(complexRow, v, isStored ? value : conjugate(value));
  });
  unpackInner<L>(packed.row(u), complexRow, layout.pairsInRow());
  unpackConjugates<L>(packed.row(mirror), complexRow, layout);
}
template void expandRow(Source<float, C1>, PackLayout, ptrdiff_t, uint8_t*);
template void expandRow(Source<float, C3>, PackLayout, ptrdiff_t, uint8_t*);

}  // namespace kuvi::spectrum

using namespace kuvi;
using namespace kuvi::spectrum;

kuvStatus kuviPackToCplxExtend_32f32fc_C1R(const float* pSrc, kuviSize roiSize, int32_t srcStep, kuv32fc* pDst,
                                           int32_t dstStep) {
  return expand({pSrc, srcStep}, {pDst, dstStep}, roiSize);
}

#define KUVI_PACK(LAYOUT)                                                                                    \
  kuvStatus kuviCplxExtendToPack_32fc32f_##LAYOUT##R(const kuv32fc* pSrc, int32_t srcStep, kuviSize roiSize, \
                                                     float* pDst, int32_t dstStep) {                         \
    return pack<LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize);                                          \
  }
// clang-format off
KUVI_PACK(C1) KUVI_PACK(C3)
// clang-format on
#undef KUVI_PACK
