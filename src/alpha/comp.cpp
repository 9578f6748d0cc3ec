// Two images composed, each pixel with alphas of its own.
#include <bit>

#include "alpha/compose.h"
#include "frame/planar.h"
#include "frame/rearrange.h"
#include "kuvi/alpha.h"

namespace kuvi {
namespace {

// Channel 3 is the alpha.
template <class T, int type, Alphas from, class V>
Wide<V, 4> compose(const Wide<V, 4>& A, const Wide<V, 4>& B) {
  // The three colours share the two alphas of their pixel, A[3] and B[3]. The result's alpha has a
  // formula of its own, which sees no colour.
  const auto colour = [&](int c) { return composeColour<T, type, from>(A[c], A[3], B[c], B[3]); };
  return {{colour(0), colour(1), colour(2), composeAlpha<T, type, from>(A[3], B[3])}};
}

// Pixels to channels and back. Those of bytes, four in a register, stay in lanes of 32 bits.
template <class T>
Wide<Vec<T>, 4> channels(const Bytes<4>& pixels) {
  // After the split each register holds one channel, and the cast merely reads the same bytes as
  // elements of type T.
  return std::bit_cast<Wide<Vec<T>, 4>>(split<sizeof(T), 4>(pixels));
}
// T is not used here. It lets composePixels write channels<T>(...) for both overloads, so that the
// argument's type picks between one register of byte pixels and four registers of wider ones.
template <class T>
Wide<ByteLanes, 4> channels(u8x16 pixels) {
  return [=]<int... c>(std::integer_sequence<int, c...>) {
    // Lane by lane, the lowest byte takes channel c of its pixel, and index -1 names no source
    // byte for the other three. With c = 2, byte 4 of the result comes from byte 6, the third
    // channel of pixel 1.
    return Wide<ByteLanes, 4>{{{as<i32x4>(rearrange<1>(pixels, [](int k) { return k % 4 == 0 ? k + c : -1; }))}...}};
  }(std::make_integer_sequence<int, 4>());
}
template <class V>
Bytes<4> pixels(const Wide<V, 4>& channels) {
  // The element size comes from the vector type, as only V is known here. It must be the one that
  // channels split by, or the pixels would not come back in their order.
  return join<sizeof(V{}[0]), 4>(std::bit_cast<Bytes<4>>(channels));
}
inline u8x16 pixels(const Wide<ByteLanes, 4>& channels) {
  // Puts the lanes of channels c and c + 1 side by side as 16-bit values, the first half of the
  // way back to bytes.
  const auto two = [&](int c) { return narrow<i16x8>(channels[c].v, channels[c + 1].v); };
  // Narrowed, the register holds four bytes of channel 0, then four of channel 1, and so on. The
  // rearrangement transposes this 4 by 4 table: byte 6, which is channel 2 of pixel 1, comes from
  // 2 * 4 + 1 = 9.
  return rearrange<1>(narrow<u8x16>(two(0), two(2)), [](int k) { return k % 4 * 4 + k / 4; });
}

// `flatten` below: the compiler would not inline formulas as long as these by itself.
template <class T>
[[gnu::flatten]]
kuvStatus composeAlphas(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst,
                        ptrdiff_t dstStep, Size roiSize, kuviAlphaType code) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize), alphaType(code))) return error;
  // Codes that differ by 6 share one formula for the alpha, so the code is reduced and six loops
  // are built instead of one for each code. The check above must see the code before it is
  // reduced.
  withAlphaType<6>(code % 6, [&]<int type>() {
    const auto alpha = [](Vec<T> a, Vec<T> b) { return composeAlpha<T, type, Alphas::inPlanes>(a, b); };
    mapImage(roiSize, alpha, Target<T>(pDst, dstStep), Source<T>(pSrc1, src1Step), Source<T>(pSrc2, src2Step));
  });
  return kuvStatusOk;
}

// Composes interleaved pixels in one of two ways. If the alpha follows the colours' formula, the
// elements are worked on where they stand; otherwise the pixels are taken apart into channels,
// composed and put together again.
template <class T, int E = sizeof(T)>
[[gnu::flatten]]
kuvStatus composePixels(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst,
                        ptrdiff_t dstStep, Size roiSize, kuviAlphaType code) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize), alphaType(code))) return error;
  // The code becomes a compile-time constant here, so the choice of a formula is made once for an
  // image and not for each pixel.
  withAlphaType(code, [&]<int type>() {
    // Xor would turn both alphas into numbers once for each channel.
    if constexpr (alphaIsLikeColour<T, type> && type != kuvAlphaXorPremul) {
      const auto element = [](Vec<T> A, Vec<T> B) {
        // Here the alpha passes through the colour formula as a fourth colour. A register holds
        // whole pixels, even if just one of 32-bit elements, so each element finds its pixel's
        // alpha in the same register.
        return composeColour<T, type, Alphas::inPixels>(A, alphas(A), B, alphas(B));
      };
      mapImage(roiSize, element, Target<T, C4>(pDst, dstStep), Source<T, C4>(pSrc1, src1Step),
               Source<T, C4>(pSrc2, src2Step));
    } else {
      // Byte pixels go four to a step, a single register, since each channel is then widened to
      // 32-bit lanes. Wider ones go 16 / E to a step, which fills four registers: 8 pixels of
      // 16-bit elements or 4 of 32-bit ones.
      mapImage<E == 1 ? 4 : 16 / E>(roiSize,
                                    [](const auto& first, const auto& second) {
        return pixels(compose<T, type, Alphas::inPixels>(channels<T>(first), channels<T>(second)));
      }, Target<Pixel<4 * E>>(pDst, dstStep), Source<Pixel<4 * E>>(pSrc1, src1Step),
                                    Source<Pixel<4 * E>>(pSrc2, src2Step));
    }
  });
  return kuvStatusOk;
}

// second is a copy, because its plane pointers may be changed below. The pointers are checked
// first, as the caller gave them, so the check also covers planes that the formula won't read.
template <class T>
[[gnu::flatten]]
kuvStatus composePlanes(const PlanarSource<T, 4>& first, PlanarSource<T, 4> second, const PlanarTarget<T, 4>& target,
                        Size roiSize, kuviAlphaType code) {
  if (kuvStatus error = firstError(planes(first), planes(second), planes(target), size(roiSize), alphaType(code)))
    return error;
  withAlphaType(code, [&]<int type>() {
    // Colours that the formula doesn't need may not even be readable.
    if constexpr (!readsSecondColour(type)) second.plane.fill(second.plane[3]);
    // All four planes are read and written together, as each colour needs the alphas at the same
    // place. In place, this also means that the old alpha is read before the new one replaces it.
    mapImage(roiSize, compose<T, type, Alphas::inPlanes, Vec<T>>, target, first, second);
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_ALPHAS(T)                                                                                            \
  kuvStatus kuviAlphaComp_##T##_AC1R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2, int32_t src2Step, \
                                     px_##T* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType) {  \
    return composeAlphas(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, alphaType);                    \
  }
// The in-place form passes pSrcDst both as the second image and as the target, so pSrc is the
// first operand of the formula. The order matters, since the formulas need not be symmetric.
#define KUVI_PIXELS(T)                                                                                            \
  kuvStatus kuviAlphaComp_##T##_AC4R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2, int32_t src2Step, \
                                     px_##T* pDst, int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType) {  \
    return composePixels(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, alphaType);                    \
  }                                                                                                               \
  kuvStatus kuviAlphaComp_##T##_AC4IR(const px_##T* pSrc, int32_t srcStep, px_##T* pSrcDst, int32_t srcDstStep,   \
                                      kuviSize roiSize, kuviAlphaType alphaType) {                                \
    return composePixels(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, alphaType);            \
  }
// As with interleaved pixels, the in-place form has the second image's planes as its target. One
// step serves all four planes of an image.
#define KUVI_PLANES(T)                                                                                            \
  kuvStatus kuviAlphaComp_##T##_AP4R(const px_##T* const pSrc1[4], int32_t src1Step, const px_##T* const pSrc2[4], \
                                     int32_t src2Step, px_##T* const pDst[4], int32_t dstStep, kuviSize roiSize,  \
                                     kuviAlphaType alphaType) {                                                   \
    return composePlanes<px_##T>({pSrc1, src1Step}, {pSrc2, src2Step}, {pDst, dstStep}, roiSize, alphaType);      \
  }                                                                                                               \
  kuvStatus kuviAlphaComp_##T##_AP4IR(const px_##T* const pSrc[4], int32_t srcStep, px_##T* const pSrcDst[4],     \
                                      int32_t srcDstStep, kuviSize roiSize, kuviAlphaType alphaType) {            \
    return composePlanes<px_##T>({pSrc, srcStep}, {pSrcDst, srcDstStep}, {pSrcDst, srcDstStep}, roiSize,          \
                                 alphaType);                                                                      \
  }

KUVI_ALPHAS(8u)
KUVI_ALPHAS(16u)
KUVI_ALPHAS(16s)
KUVI_ALPHAS(32s)
KUVI_ALPHAS(32u)
KUVI_ALPHAS(32f)
KUVI_PIXELS(8u)
KUVI_PIXELS(16u)
KUVI_PIXELS(16s)
KUVI_PIXELS(32s)
KUVI_PIXELS(32u)
KUVI_PIXELS(32f)
KUVI_PLANES(8u)
KUVI_PLANES(16u)
