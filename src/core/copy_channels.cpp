// Copies that change the layout: single channels, alpha left out or made room for, planes, and pixels under a mask.
// Values only move, so a function knows an element by its size E and serves every type of that size.
#include "frame/planar.h"
#include "frame/rearrange.h"
#include "frame/stream.h"
#include "kuvi/core.h"

namespace kuvi {
namespace {

// Channel c of a destination pixel takes channel Pick[c] of the source pixel, or keeps its value where Pick[c] is -1.
// A caller who works on one channel lets the pointer stand on it; the memory behind that channel of the last pixel may
// then be somebody else's, so the last pixel moves by itself.
template <int E, int From, int... Pick>
kuvStatus pickChannels(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  // One entry of Pick belongs to each destination channel, so their number is the channel count of
  // the destination.
  constexpr int To = sizeof...(Pick);
  // Maps byte k of the destination to the source byte it comes from, or to -1 if it keeps its
  // value. Take E = 2, three channels to four, Pick = 0, 1, 2, -1. Byte 11 lies in element 5,
  // which is channel 1 of pixel 1; its source is element 1 * 3 + 1 = 4, and so byte 4 * 2 + 1 = 9.
  // Byte 14 lies in element 7, channel 3, and gives -1.
  constexpr auto from = [](int k) {
    constexpr int pick[] = {Pick...};
    const int element = k / E, channel = pick[element % To];
    return channel < 0 ? -1 : (element / To * From + channel) * E + k % E;
  };
  // If every destination channel has a source, the old pixels have no part in the result.
  // Otherwise the rearranged bytes are blended with them, so that channels marked -1 are written
  // back as they were.
  const auto move = [from](const auto& pixels, const auto& old) {
    if constexpr (((Pick >= 0) && ...)) return rearrange<To>(pixels, from);
    else return select(filled<To>(from), rearrange<To>(pixels, from), old);
  };

  // Both steps count whole pixels even if the caller's pointer stands on a later channel, since
  // the distance from one pixel to the next stays the same.
  eachRow(roiSize, [&](ptrdiff_t width, const uint8_t* src, uint8_t* dst) {
    const ptrdiff_t last = width - 1;
    // A row of one pixel has last = 0 and goes straight to the copy below. The destination is also
    // given as a reader, because move may need its old values.
    if (last > 0)
      mapRow<16 / E>(last, Light{move}, RowWriter<Pixel<To * E>, C1>{dst}, RowReader<Pixel<From * E>>{src},
                     RowReader<Pixel<To * E>>{dst});
    int c = 0;
    // The last pixel is copied element by element, and channels marked -1 are neither read nor
    // written. With E = 1, three channels each side, Pick = 0, -1, -1 and a width of 5, byte 12 of
    // the row is copied and bytes 13 and 14 are left alone.
    for (int channel : {Pick...}) {
      if (channel >= 0) std::memcpy(dst + (last * To + c) * E, src + (last * From + channel) * E, E);
      // The count goes on for skipped channels too, as c is the position in the destination pixel.
      ++c;
    }
  }, Source<Pixel<From * E>>(pSrc, srcStep), Target<Pixel<To * E>>(pDst, dstStep));
  return kuvStatusOk;
}

template <int E, class L>
kuvStatus copyMasked(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                     const uint8_t* pMask, ptrdiff_t maskStep) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pMask), size(roiSize))) return error;
  // P covers the whole pixel, with alpha where the layout has it; L::written covers just the
  // channels to be copied.
  constexpr int P = L::channels * E;
  using Whole = Pixel<P>;
  // The destination is both target and last source, which supplies the old pixels. The sources
  // stand in the order of the lambda's parameters: mask, pixels, old.
  mapImage(roiSize,
           [](u8x16 mask, const auto& pixels, const auto& old) {
    // For AC4 with elements of 2 bytes, a pixel has 8 bytes and 6 of them are open to the mask;
    // the 2 bytes of alpha come from the old pixel.
    return select(pixelMask<P, L::written * E>(mask), pixels, old);
  }, Target<Whole>(pDst, dstStep), Source<uint8_t>(pMask, maskStep), Source<Whole>(pSrc, srcStep),
           Source<Whole>(pDst, dstStep));
  return kuvStatusOk;
}

template <int E, int C>
kuvStatus splitPlanes(const void* pSrc, ptrdiff_t srcStep, PlanarTarget<Pixel<E>, C> target, Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc), planes(target), size(roiSize))) return error;
  // A step takes 16 / E pixels, which fill one register per plane. With E = 2 and three planes, 8
  // pixels are 48 interleaved bytes and become 16 bytes in each plane.
  mapLargeImage<16 / E>(roiSize, [](const auto& pixels) { return split<E, C>(pixels); }, target,
                        Source<Pixel<C * E>>(pSrc, srcStep));
  return kuvStatusOk;
}

template <int E, int C>
kuvStatus joinPlanes(PlanarSource<Pixel<E>, C> source, void* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = firstError(planes(source), pointers(pDst), size(roiSize))) return error;
  // The reverse of splitPlanes, with the same 16 / E pixels to a step: one register from each
  // plane makes C registers of whole pixels.
  mapLargeImage<16 / E>(roiSize, [](const auto& channels) { return join<E, C>(channels); },
                        Target<Pixel<C * E>>(pDst, dstStep), source);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The variable arguments are the channel count of the source, then one pick for each destination
// channel. The full name is a parameter so that functions outside the kuviCopy family can use the
// macro too.
#define KUVI_PICK_NAMED(NAME, T, ...)                                                                             \
  kuvStatus NAME(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep, kuviSize roiSize) {          \
    return pickChannels<sizeof(px_##T), __VA_ARGS__>(pSrc, srcStep, pDst, dstStep, roiSize);                      \
  }
#define KUVI_PICK(T, FORM, ...) KUVI_PICK_NAMED(kuviCopy_##T##_##FORM##R, T, __VA_ARGS__)
#define KUVI_MASKED(T, LAYOUT)                                                                                    \
  kuvStatus kuviCopy_##T##_##LAYOUT##MR(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,       \
                                        kuviSize roiSize, const uint8_t* pMask, int32_t maskStep) {               \
    return copyMasked<sizeof(px_##T), LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, pMask, maskStep);            \
  }
// All planes share one step. The braces can build the planar argument because E and C are given
// explicitly and need not be deduced from it.
#define KUVI_PLANES(T, N)                                                                                         \
  kuvStatus kuviCopy_##T##_C##N##P##N##R(const px_##T* pSrc, int32_t srcStep, px_##T* const pDst[N],              \
                                         int32_t dstStep, kuviSize roiSize) {                                     \
    return splitPlanes<sizeof(px_##T), N>(pSrc, srcStep, {pDst, dstStep}, roiSize);                               \
  }                                                                                                               \
  kuvStatus kuviCopy_##T##_P##N##C##N##R(const px_##T* const pSrc[N], int32_t srcStep, px_##T* pDst,              \
                                         int32_t dstStep, kuviSize roiSize) {                                     \
    return joinPlanes<sizeof(px_##T), N>({pSrc, srcStep}, pDst, dstStep, roiSize);                                \
  }
// In each entry the first number is From and the rest are Pick: "4, 0, 1, 2" reads four channels
// and writes three, dropping alpha, while "3, 0, 1, 2, -1" leaves the alpha of the destination as
// it is.
#define KUVI_COPIES(T)                                                                                            \
  KUVI_PICK(T, C3C, 3, 0, -1, -1)                                                                                 \
  KUVI_PICK(T, C4C, 4, 0, -1, -1, -1)                                                                             \
  KUVI_PICK(T, C3C1, 3, 0)                                                                                        \
  KUVI_PICK(T, C4C1, 4, 0)                                                                                        \
  KUVI_PICK(T, C1C3, 1, 0, -1, -1)                                                                                \
  KUVI_PICK(T, C1C4, 1, 0, -1, -1, -1)                                                                            \
  KUVI_PICK(T, AC4C3, 4, 0, 1, 2)                                                                                 \
  KUVI_PICK(T, C3AC4, 3, 0, 1, 2, -1)                                                                             \
  KUVI_MASKED(T, C1) KUVI_MASKED(T, C3) KUVI_MASKED(T, C4) KUVI_MASKED(T, AC4)                                    \
  KUVI_PLANES(T, 3) KUVI_PLANES(T, 4)

// The two kuviDup forms at the end repeat source channel 0 in every destination channel; having no
// -1, they do not blend with old pixels.
KUVI_COPIES(8u)
KUVI_COPIES(16u)
KUVI_COPIES(16s)
KUVI_COPIES(32s)
KUVI_COPIES(32f)
KUVI_PICK_NAMED(kuviDup_8u_C1C3R, 8u, 1, 0, 0, 0)
KUVI_PICK_NAMED(kuviDup_8u_C1C4R, 8u, 1, 0, 0, 0, 0)
