// Pixels of a key colour replaced by those of another image.
#include "frame/map.h"
#include "frame/rearrange.h"
#include "kuvi/alpha.h"

namespace kuvi {
namespace {

// Takes a pixel from pSrc2 where the one of pSrc1 equals the key in all C channels, and from pSrc1
// elsewhere. With C = 4 the fourth channel counts too: a pixel with the key's colour but another
// fourth value stays as it is.
template <class T, int C>
kuvStatus replaceKey(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst, ptrdiff_t dstStep,
                     Size roiSize, const T* pKey) {
  // The key is checked along with the images, because it is read before the first pixel.
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst, pKey), size(roiSize),
                                   steps(src1Step, src2Step, dstStep)))
    return error;
  constexpr int E = sizeof(T);
  if constexpr (C == 3) {
    // Each channel is compared by itself, and the answers are spread over the pixels.
    const Vec<T> key[] = {splat<Vec<T>>(pKey[0]), splat<Vec<T>>(pKey[1]), splat<Vec<T>>(pKey[2])};
    // A step takes 16 / E pixels, which fill three registers: 16 pixels of 3 bytes or 8 pixels of
    // 6 bytes, 48 bytes either way.
    mapImage<16 / E>(roiSize,
                     [&key](const Bytes<3>& first, const Bytes<3>& second) {
      const Bytes<3> channels = split<sizeof(T), 3>(first);
      const auto equal = [&](int c) { return as<u8x16>(as<Vec<T>>(channels[c]) == key[c]); };
      // Result byte k lies in pixel k / (3 * E) and takes the matching byte of that pixel's
      // answer. With 2-byte elements, bytes 0 to 5 take bytes 0, 1, 0, 1, 0, 1, and bytes 6 and 7
      // take bytes 2 and 3.
      const auto mask = rearrange<3>(equal(0) & equal(1) & equal(2),
                                     [](int k) { return k / (3 * sizeof(T)) * sizeof(T) + k % sizeof(T); });
      return select(mask, second, first);
    }, Target<Pixel<3 * E>>(pDst, dstStep), Source<Pixel<3 * E>>(pSrc1, src1Step),
                     Source<Pixel<3 * E>>(pSrc2, src2Step));
  } else {
    // A pixel is one word.
    using Word = std::conditional_t<C == 1, T, std::conditional_t<E == 1, uint32_t, uint64_t>>;
    // One load reads the whole key, so its channels must stand in memory in the order of a
    // pixel's.
    const auto key = splat<Vec<Word>>(load<Word>(pKey));
    mapImage(roiSize, Light{[key](Vec<Word> first, Vec<Word> second) { return first == key ? second : first; }},
             Target<Word>(pDst, dstStep), Source<Word>(pSrc1, src1Step), Source<Word>(pSrc2, src2Step));
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// KEY declares the parameter and VALUE is the pointer to it: a key of one channel comes by value,
// so its address is passed on.
#define KUVI_COLOR_KEY(T, C, KEY, VALUE)                                                                          \
  kuvStatus kuviCompColorKey_##T##_C##C##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,            \
                                           int32_t src2Step, px_##T* pDst, int32_t dstStep, kuviSize roiSize, KEY) { \
    return replaceKey<px_##T, C>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, VALUE);                \
  }
#define KUVI_COLOR_KEYS(T)                                                                                        \
  KUVI_COLOR_KEY(T, 1, px_##T colorKey, &colorKey)                                                                \
  KUVI_COLOR_KEY(T, 3, const px_##T colorKey[3], colorKey)                                                        \
  KUVI_COLOR_KEY(T, 4, const px_##T colorKey[4], colorKey)

KUVI_COLOR_KEYS(8u)
KUVI_COLOR_KEYS(16u)
KUVI_COLOR_KEYS(16s)
