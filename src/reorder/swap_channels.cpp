// The channels of every pixel in an order that the call gives. Elements only move, so a function knows them by their
// size E.
#include "frame/map.h"
#include "kuvi/reorder.h"

namespace kuvi {
namespace {

// What becomes of 16 / E pixels with From channels when they get To channels: each register of the result gathers its
// bytes from the registers of the source, and the rest is a constant or what the destination held.
template <int E, int From, int To, int Entries>
class ChannelOrder {
  static constexpr bool onlyMoves = Entries == To && To <= From;

 public:
  // Entries below From name a channel; From itself stands for `value`, if there is one; all others keep what the
  // destination holds.
  ChannelOrder(const int32_t* order, const void* value) {
    for (int k = 0; k < 16 * To; ++k) {
      const int element = k / E, channel = element % To, byte = k % E;
      const int32_t source = channel < Entries ? order[channel] : From + 1;
      const int from = source < From ? (element / To * From + source) * E + byte : -1;
      for (int in = 0; in < From; ++in) index[k / 16][in][k % 16] = from / 16 == in && from >= 0 ? from % 16 : 0x80;
      fill[k / 16][k % 16] = source == From && value ? static_cast<const uint8_t*>(value)[byte] : 0;
      keep[k / 16][k % 16] = source > From || (source == From && !value) ? 0xFF : 0;
    }
  }

  Wide<u8x16, To> operator()(const Wide<u8x16, From>& pixels, const Wide<u8x16, To>& old) const {
    Wide<u8x16, To> result;
    for (int out = 0; out < To; ++out) {
      result[out] = onlyMoves ? u8x16{} : fill[out] | (old[out] & keep[out]);
      for (int in = 0; in < From; ++in)
        if (meet(out, in)) result[out] |= shuffle(pixels[in], index[out][in]);
    }
    return result;
  }

 private:
  // Whether a register of the result holds pixels that one of the source holds.
  static constexpr bool meet(int out, int in) {
    const int firstOut = 16 * out / (E * To), lastOut = (16 * out + 15) / (E * To);
    const int firstIn = 16 * in / (E * From), lastIn = (16 * in + 15) / (E * From);
    return firstOut <= lastIn && firstIn <= lastOut;
  }

  u8x16 index[To][From], fill[To], keep[To];
};

// The steps of these functions may be negative, but not 0.
template <class... Step>
kuvStatus moving(Step... steps) {
  return ((steps == 0) || ...) ? kuvStatusBadStep : kuvStatusOk;
}

template <int E, int From, int To, int Entries>
kuvStatus swapChannels(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                       const int32_t* dstOrder, const void* value = nullptr) {
  constexpr int choices = From == To ? Entries : From;  // an alpha that stays is none
  for (int c = 0; c < Entries; ++c)
    if (dstOrder[c] < 0 || (dstOrder[c] >= choices && !value)) return kuvStatusBadChannelOrder;
  const ChannelOrder<E, From, To, Entries> order(dstOrder, value);
  mapImage<16 / E>(roiSize, Light{order}, Target<Pixel<To * E>>(pDst, dstStep), Source<Pixel<From * E>>(pSrc, srcStep),
                   Source<Pixel<To * E>>(pDst, dstStep));
  return kuvStatusOk;
}

// The pointer to the order is looked at last by some functions, with the images by others, whose steps come last.
template <int E, int Channels, int Entries>
kuvStatus orderLast(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                    const int32_t* dstOrder) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), moving(srcStep, dstStep), size(roiSize), pointers(dstOrder)))
    return error;
  return swapChannels<E, Channels, Channels, Entries>(pSrc, srcStep, pDst, dstStep, roiSize, dstOrder);
}
template <int E, int From, int To>
kuvStatus stepsLast(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                    const int32_t* dstOrder, const void* value = nullptr) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, dstOrder), size(roiSize), moving(srcStep, dstStep)))
    return error;
  return swapChannels<E, From, To, To>(pSrc, srcStep, pDst, dstStep, roiSize, dstOrder, value);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_SWAP(T, LAYOUT)                                                                                      \
  kuvStatus kuviSwapChannels_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,                 \
                                               int32_t dstStep, kuviSize roiSize,                                 \
                                               const int32_t dstOrder[LAYOUT::written]) {                         \
    return orderLast<sizeof(px_##T), LAYOUT::channels, LAYOUT::written>(pSrc, srcStep, pDst, dstStep, roiSize,    \
                                                                        dstOrder);                                \
  }
#define KUVI_RESHAPE(T)                                                                                           \
  kuvStatus kuviSwapChannels_##T##_C3C4R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,      \
                                         kuviSize roiSize, const int32_t dstOrder[4], px_##T value) {             \
    return stepsLast<sizeof(px_##T), 3, 4>(pSrc, srcStep, pDst, dstStep, roiSize, dstOrder, &value);              \
  }                                                                                                               \
  kuvStatus kuviSwapChannels_##T##_C4C3R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,      \
                                         kuviSize roiSize, const int32_t dstOrder[3]) {                           \
    return stepsLast<sizeof(px_##T), 4, 3>(pSrc, srcStep, pDst, dstStep, roiSize, dstOrder);                      \
  }
#define KUVI_SWAPS(T) KUVI_SWAP(T, C4) KUVI_SWAP(T, AC4) KUVI_RESHAPE(T)

KUVI_SWAPS(8u)
KUVI_SWAPS(16u)
KUVI_SWAPS(16s)
KUVI_SWAPS(32s)
KUVI_SWAPS(32f)
KUVI_SWAP(16u, C3)
KUVI_SWAP(16s, C3)
KUVI_SWAP(32s, C3)
KUVI_SWAP(32f, C3)

kuvStatus kuviSwapChannels_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                  kuviSize roiSize, const int32_t dstOrder[3]) {
  // One image for both has one step, the destination's; the source's is only checked.
  if (pSrc == pDst && srcStep != 0) srcStep = dstStep;
  return stepsLast<1, 3, 3>(pSrc, srcStep, pDst, dstStep, roiSize, dstOrder);
}
kuvStatus kuviSwapChannels_8u_C3IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const int32_t dstOrder[3]) {
  return orderLast<1, 3, 3>(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, dstOrder);
}
kuvStatus kuviSwapChannels_8u_C4IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, const int32_t dstOrder[4]) {
  if (kuvStatus error = pointers(pSrcDst, dstOrder)) return error;
  return orderLast<1, 4, 4>(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, dstOrder);
}
