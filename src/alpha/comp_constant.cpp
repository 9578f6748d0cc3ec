// Two images composed, with one alpha for each of them.
#include "alpha/compose.h"
#include "frame/planar.h"
#include "kuvi/alpha.h"

namespace kuvi {
namespace {

// `flatten` keeps what follows from the alphas out of the loops.
template <class T, class L>
[[gnu::flatten]]
void compose(const Source<T, L>& first, T alpha1, const Source<T, L>& second, T alpha2, const Target<T, L>& target,
             Size roiSize, kuviAlphaType code) {
  // Turns the two alphas into the form that the formula takes, once for the image, and then maps
  // the colour formula over it. Only elements of the layout L are handled, so the callers decide
  // what counts as a colour.
  withAlphaType(code, [&]<int type>() {
    const auto factor = [](T alpha) {
      // Whole types take the alpha as a factor made by factorOf, the others as a plain element in
      // each lane. The two forms may differ in type, hence the compile-time choice.
      if constexpr (isWhole(type)) return factorOf(alpha);
      else return splat<Vec<T>>(alpha);
    };
    const auto a = factor(alpha1), b = factor(alpha2);
    // a and b are captured by value, so the loop works with finished operands and never goes back
    // to alpha1 and alpha2.
    const auto colour = [a, b](Vec<T> A, Vec<T> B) { return composeColour<T, type, Alphas::constant>(A, a, B, b); };
    // An image that the formula doesn't need may not even be readable.
    if constexpr (readsSecondColour(type)) mapOverlapping(roiSize, colour, target, first, second);
    else mapOverlapping(roiSize, [colour](Vec<T> A) { return colour(A, A); }, target, first);
  });
}

// L stands before T so that a caller names just the layout, as in composePixels<C3>(...), and T
// follows from the pointers.
template <class L, class T>
kuvStatus composePixels(const T* pSrc1, ptrdiff_t src1Step, T alpha1, const T* pSrc2, ptrdiff_t src2Step, T alpha2,
                        T* pDst, ptrdiff_t dstStep, Size roiSize, kuviAlphaType code) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize), alphaType(code))) return error;
  // Where all channels are composed, a row is one of single elements.
  constexpr bool all = L::written == L::channels;
  // A row of 10 pixels of C3 becomes a row of 30 elements. This works because one alpha holds for
  // the whole image, so an element needs no knowledge of its pixel. The size is checked before,
  // while it still counts pixels.
  if (all) roiSize.width *= L::channels;
  // The layout must change together with the width: C1 goes with the multiplied one. A layout that
  // writes fewer channels than it holds keeps both L and its width in pixels, or the channels it
  // leaves alone would be overwritten.
  compose<T, std::conditional_t<all, C1, L>>({pSrc1, src1Step}, alpha1, {pSrc2, src2Step}, alpha2, {pDst, dstStep},
                                             roiSize, code);
  return kuvStatusOk;
}

// Composes three colour planes with the two given alphas. The fourth planes go through the check
// with the others, but are neither read nor written afterwards.
template <class T>
kuvStatus composePlanes(const PlanarSource<T, 4>& first, T alpha1, const PlanarSource<T, 4>& second, T alpha2,
                        const PlanarTarget<T, 4>& target, Size roiSize, kuviAlphaType code) {
  if (kuvStatus error = firstError(planes(first), planes(second), planes(target), size(roiSize), alphaType(code)))
    return error;
  // Each plane is an image of one channel with the step that its planes share. Planes don't depend
  // on each other here, because the alphas are constants and not pixels of a fourth plane.
  for (int c = 0; c < 3; ++c)
    compose<T, C1>({first.plane[c], first.step}, alpha1, {second.plane[c], second.step}, alpha2,
                   {target.plane[c], target.step}, roiSize, code);
  return kuvStatusOk;
}

// Composes two images, except that where pSrc1 has the key colour the pixel of pSrc2 shows through
// unchanged, without its alpha. The key is looked for in the first image only.
kuvStatus composeAroundKey(const uint8_t* pSrc1, ptrdiff_t src1Step, uint8_t alpha1, const uint8_t* pSrc2,
                           ptrdiff_t src2Step, uint8_t alpha2, uint8_t* pDst, ptrdiff_t dstStep, Size roiSize,
                           const uint8_t* colorKey, kuviAlphaType code) {
  // The limit of 6 belongs to withAlphaType<6> below: both must cover the same codes.
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst, colorKey), size(roiSize), alphaType(code, 6)))
    return error;
  // Both alphas are plain elements in each lane, the form that compose above uses for types that
  // are not whole.
  const u8x16 a = splat<u8x16>(alpha1), b = splat<u8x16>(alpha2);
  // The four bytes of the key are compared as one word, so the fourth byte of a pixel must match
  // as well, although it is no colour.
  const u32x4 key = splat<u32x4>(load<uint32_t>(colorKey));
  withAlphaType<6>(code, [&]<int type>() {
    mapImage(roiSize,
             [=](u8x16 A, u8x16 B) {
      // The formula is worked out for all pixels, and the mask then picks B where the key was
      // found. Comparing 32-bit lanes gives one answer for a whole pixel, so its channels can't
      // come from different sides.
      return select(as<u8x16>(as<u32x4>(A) == key), B, composeColour<uint8_t, type, Alphas::constant>(A, a, B, b));
    }, Target<uint8_t, AC4>(pDst, dstStep), Source<uint8_t, AC4>(pSrc1, src1Step),
             Source<uint8_t, AC4>(pSrc2, src2Step));
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// LAYOUT serves both as a part of the name and as the template argument. In place, pSrcDst is the
// second image and the target, and alpha2 belongs to what it held before the call.
#define KUVI_PIXELS(T, LAYOUT)                                                                                    \
  kuvStatus kuviAlphaCompC_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, px_##T alpha1,                \
                                             const px_##T* pSrc2, int32_t src2Step, px_##T alpha2, px_##T* pDst,  \
                                             int32_t dstStep, kuviSize roiSize, kuviAlphaType alphaType) {        \
    return composePixels<LAYOUT>(pSrc1, src1Step, alpha1, pSrc2, src2Step, alpha2, pDst, dstStep, roiSize,        \
                                 alphaType);                                                                      \
  }                                                                                                               \
  kuvStatus kuviAlphaCompC_##T##_##LAYOUT##IR(const px_##T* pSrc, int32_t srcStep, px_##T alpha1, px_##T* pSrcDst, \
                                              int32_t srcDstStep, px_##T alpha2, kuviSize roiSize,                \
                                              kuviAlphaType alphaType) {                                          \
    return composePixels<LAYOUT>(pSrc, srcStep, alpha1, pSrcDst, srcDstStep, alpha2, pSrcDst, srcDstStep, roiSize, \
                                 alphaType);                                                                      \
  }
// The planar forms pass each alpha next to its image, and in place the second image's planes are
// the target too.
#define KUVI_PLANES(T)                                                                                            \
  kuvStatus kuviAlphaCompC_##T##_AP4R(const px_##T* const pSrc1[4], int32_t src1Step, px_##T alpha1,              \
                                      const px_##T* const pSrc2[4], int32_t src2Step, px_##T alpha2,              \
                                      px_##T* const pDst[4], int32_t dstStep, kuviSize roiSize,                   \
                                      kuviAlphaType alphaType) {                                                  \
    return composePlanes<px_##T>({pSrc1, src1Step}, alpha1, {pSrc2, src2Step}, alpha2, {pDst, dstStep}, roiSize,  \
                                 alphaType);                                                                      \
  }                                                                                                               \
  kuvStatus kuviAlphaCompC_##T##_AP4IR(const px_##T* const pSrc[4], int32_t srcStep, px_##T alpha1,               \
                                       px_##T* const pSrcDst[4], int32_t srcDstStep, px_##T alpha2,               \
                                       kuviSize roiSize, kuviAlphaType alphaType) {                               \
    return composePlanes<px_##T>({pSrc, srcStep}, alpha1, {pSrcDst, srcDstStep}, alpha2, {pSrcDst, srcDstStep},   \
                                 roiSize, alphaType);                                                             \
  }
#define KUVI_LAYOUTS(T) KUVI_PIXELS(T, C1) KUVI_PIXELS(T, C3) KUVI_PIXELS(T, C4) KUVI_PIXELS(T, AC4) KUVI_PLANES(T)

// Types of 8 and 16 unsigned bits get each layout, while the signed, 32-bit and float ones get C1
// alone.
KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16u)
KUVI_PIXELS(16s, C1)
KUVI_PIXELS(32s, C1)
KUVI_PIXELS(32u, C1)
KUVI_PIXELS(32f, C1)

kuvStatus kuviAlphaCompColorKey_8u_AC4R(const uint8_t* pSrc1, int32_t src1Step, uint8_t alpha1, const uint8_t* pSrc2,
                                        int32_t src2Step, uint8_t alpha2, uint8_t* pDst, int32_t dstStep,
                                        kuviSize roiSize, const uint8_t colorKey[4], kuviAlphaType alphaType) {
  // Unlike the macros' functions, this one has no in-place form of its own, and its key comes as a
  // pointer that composeAroundKey checks with the images.
  return composeAroundKey(pSrc1, src1Step, alpha1, pSrc2, src2Step, alpha2, pDst, dstStep, roiSize, colorKey,
                          alphaType);
}
