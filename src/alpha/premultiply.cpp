// Colours multiplied by their alpha, which is the pixel's own or one for the whole image.
#include "alpha/numbers.h"
#include "frame/planar.h"
#include "frame/rearrange.h"
#include "kuvi/alpha.h"

namespace kuvi {
namespace {

// Ones in the alpha channel of pixels: full opacity, by which a value is multiplied without a change.
template <class T>
Vec<T> alphaChannel() {
  constexpr int E = sizeof(T);
  // k counts bytes and E is the size of an element, so a pixel has 4 * E bytes and its last E are
  // alpha: byte 3 of every 4 for 8u, bytes 6 and 7 of every 8 for 16u.
  return as<Vec<T>>(filled<1>([](int k) { return k % (4 * E) < 3 * E ? -1 : 0; }));
}

// Even and odd bytes are multiplied apart, each with its own factors. Alpha is at an odd place of
// its pixel, so only the odd factors have to spare it.
u8x16 premultiplied(u8x16 pixels) {
  const u16x8 a = alphas(pixels);
  // Shifted down, the ones of the alpha byte are 255 in every second word, and the OR raises the
  // odd factor there to full opacity. For a pixel (200, 100, 50, 128) the even factors 128 and 128
  // give 100 and 25, the odd factors 128 and 255 give 50 and 128: alpha stays.
  return multiplied(pixels, a, a | (as<u16x8>(alphaChannel<uint8_t>()) >> 8));
}
// Words have one factor each, so the ones go right into the alpha lanes, where x * 65535 / 65535
// is x. A colour of 40000 with alpha 32768 becomes 20000.
u16x8 premultiplied(u16x8 pixels) { return multiplied(pixels, alphas(pixels) | alphaChannel<uint16_t>()); }

template <class T>
kuvStatus premultiplyPixels(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  // The operation needs whole pixels, since a colour finds its factor in the same block. In place,
  // source and target rows begin together, so whole blocks are used and not the walk by elements.
  mapOverlapping(roiSize, Light{[](Vec<T> pixels) { return premultiplied(pixels); }}, Target<T, C4>(pDst, dstStep),
                 Source<T, C4>(pSrc, srcStep));
  return kuvStatusOk;
}

// Planes 0 to 2 are colours and plane 3 is the alpha they share. It has to keep its values until
// the last colour is done.
template <class T>
kuvStatus premultiplyPlanes(const PlanarSource<T, 4>& source, const PlanarTarget<T, 4>& target, Size roiSize) {
  // This must stay ahead of the next line, which already takes a pointer out of the array of
  // planes.
  if (kuvStatus error = firstError(planes(source), planes(target), size(roiSize))) return error;
  const Source<T> alpha(source.plane[3], source.step);
  for (int c = 0; c < 3; ++c)
    mapOverlapping(roiSize, Light{[](Vec<T> v, Vec<T> a) { return multiplied(v, a); }},
                   Target<T>(target.plane[c], target.step), Source<T>(source.plane[c], source.step), alpha);
  // With the same plane and step, a copy would only write alpha over itself. Otherwise it comes
  // after the colours, since a target plane that partly overlaps the source's alpha would change
  // factors still to be read.
  const bool inPlace = target.plane[3] == alpha.data && target.step == alpha.step;
  if (!inPlace) mapOverlapping(roiSize, [](Vec<T> a) { return a; }, Target<T>(target.plane[3], target.step), alpha);
  return kuvStatusOk;
}

// C1, C3 and C4 have all their channels multiplied, so a C4 pixel's alpha shrinks like a colour.
// AC4 gets the constant as its new alpha instead, whatever was there.
template <class L, class T>
kuvStatus premultiplyBy(T alpha, const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  // Found once for the whole image: a table entry for bytes, the alpha itself in all lanes for
  // words.
  const auto factor = factorOf(alpha);
  // The product of full opacity and alpha is what the alpha channel takes.
  const Vec<T> opaque = L::written < L::channels ? alphaChannel<T>() : Vec<T>{};
  // The target is the plain layout of as many channels, because AC4 would leave out the alpha that
  // is to be stored. With alpha 128 in AC4 of 8u, a colour of 200 becomes 100 and the fourth
  // channel, made 255 by the OR, becomes 128. For the other layouts `opaque` is 0 and changes
  // nothing.
  mapOverlapping(roiSize, Light{[=](Vec<T> v) { return multiplied(v | opaque, factor); }},
                 Target<T, Layout<L::channels>>(pDst, dstStep), Source<T, Layout<L::channels>>(pSrc, srcStep));
  return kuvStatusOk;
}

// The planar counterpart of AC4 in premultiplyBy: colours are scaled, and alpha is replaced. The
// pixels of the source's alpha plane are not read.
template <class T>
kuvStatus premultiplyPlanesBy(T alpha, const PlanarSource<T, 4>& source, const PlanarTarget<T, 4>& target,
                              Size roiSize) {
  if (kuvStatus error = firstError(planes(source), planes(target), size(roiSize))) return error;
  const auto factor = factorOf(alpha);
  for (int c = 0; c < 3; ++c)
    mapOverlapping(roiSize, Light{[factor](Vec<T> v) { return multiplied(v, factor); }},
                   Target<T>(target.plane[c], target.step), Source<T>(source.plane[c], source.step));
  // No image is read here, so overlap does not matter to this step. It follows the colours, as the
  // target's alpha plane may share memory with a source colour. `alpha` is this function's own
  // copy and outlives the call that takes its address.
  mapImage(roiSize, [](Vec<T> a) { return a; }, Target<T>(target.plane[3], target.step), Constant<T>(&alpha));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The planar calls name their element type because none can be deduced from braced lists.
#define KUVI_PREMUL(T)                                                                                            \
  kuvStatus kuviAlphaPremul_##T##_AC4R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,        \
                                       kuviSize roiSize) {                                                        \
    return premultiplyPixels(pSrc, srcStep, pDst, dstStep, roiSize);                                              \
  }                                                                                                               \
  kuvStatus kuviAlphaPremul_##T##_AC4IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {                  \
    return premultiplyPixels(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize);                                  \
  }                                                                                                               \
  kuvStatus kuviAlphaPremul_##T##_AP4R(const px_##T* const pSrc[4], int32_t srcStep, px_##T* const pDst[4],       \
                                       int32_t dstStep, kuviSize roiSize) {                                       \
    return premultiplyPlanes<px_##T>({pSrc, srcStep}, {pDst, dstStep}, roiSize);                                  \
  }                                                                                                               \
  kuvStatus kuviAlphaPremul_##T##_AP4IR(px_##T* const pSrcDst[4], int32_t srcDstStep, kuviSize roiSize) {         \
    return premultiplyPlanes<px_##T>({pSrcDst, srcDstStep}, {pSrcDst, srcDstStep}, roiSize);                      \
  }
// The constant stands behind the source in the R forms and first in the IR forms, while
// premultiplyBy takes it first for both.
#define KUVI_PREMUL_BY(T, LAYOUT)                                                                                 \
  kuvStatus kuviAlphaPremulC_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T alpha, px_##T* pDst,   \
                                               int32_t dstStep, kuviSize roiSize) {                               \
    return premultiplyBy<LAYOUT>(alpha, pSrc, srcStep, pDst, dstStep, roiSize);                                   \
  }                                                                                                               \
  kuvStatus kuviAlphaPremulC_##T##_##LAYOUT##IR(px_##T alpha, px_##T* pSrcDst, int32_t srcDstStep,                \
                                                kuviSize roiSize) {                                               \
    return premultiplyBy<LAYOUT>(alpha, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize);                       \
  }
#define KUVI_PREMUL_PLANES_BY(T)                                                                                  \
  kuvStatus kuviAlphaPremulC_##T##_AP4R(const px_##T* const pSrc[4], int32_t srcStep, px_##T alpha,               \
                                        px_##T* const pDst[4], int32_t dstStep, kuviSize roiSize) {               \
    return premultiplyPlanesBy<px_##T>(alpha, {pSrc, srcStep}, {pDst, dstStep}, roiSize);                         \
  }                                                                                                               \
  kuvStatus kuviAlphaPremulC_##T##_AP4IR(px_##T alpha, px_##T* const pSrcDst[4], int32_t srcDstStep,              \
                                         kuviSize roiSize) {                                                      \
    return premultiplyPlanesBy<px_##T>(alpha, {pSrcDst, srcDstStep}, {pSrcDst, srcDstStep}, roiSize);             \
  }
#define KUVI_PREMULS(T)                                                                                           \
  KUVI_PREMUL(T)                                                                                                  \
  KUVI_PREMUL_BY(T, C1) KUVI_PREMUL_BY(T, C3) KUVI_PREMUL_BY(T, C4) KUVI_PREMUL_BY(T, AC4)                        \
  KUVI_PREMUL_PLANES_BY(T)

// Another type would need its own overloads of `premultiplied` and `multiplied`, which exist for
// unsigned bytes and words.
KUVI_PREMULS(8u)
KUVI_PREMULS(16u)
