// Images mirrored about an axis. Pixels only move, so a function knows them by their size P and, with alpha, by the
// size E of an element.
#include "frame/copy.h"
#include "frame/overlap.h"
#include "frame/rearrange.h"
#include "kuvi/reorder.h"
#include "reorder/transpose.h"

namespace kuvi {
namespace {

// A row as mapRow writes it, from its end to its beginning. Alpha stays where it is.
template <int E, class L>
struct MirroredRow {
  static constexpr int P = E * L::channels, period = 1;
  using Element = Pixel<P>;
  uint8_t* p;
  ptrdiff_t width;

  template <int N>
  void store(ptrdiff_t i, ptrdiff_t, const Lanes<Element, N>& pixels) const {
    constexpr int registers = N * P / 16;
    uint8_t* at = p + (width - N - i) * P;
    auto mirrored = rearrange<registers>(pixels, [](int k) { return (N - 1 - k / P) * P + k % P; });
    if constexpr (L::written < L::channels)
      mirrored = select(filled<registers>([](int k) { return k % P < L::written * E ? 0 : -1; }), mirrored,
                        load<Lanes<Element, N>>(at));
    kuvi::store(at, mirrored);
  }
  template <int N>
  void storeShort(ptrdiff_t n, const Lanes<Element, N>& pixels) const {
    uint8_t block[N * P];
    kuvi::store(block, pixels);
    for (ptrdiff_t k = 0; k < n; ++k) std::memcpy(p + (n - 1 - k) * P, block + k * P, L::written * E);
  }
};

// Pixels of a layout with elements of E bytes.
template <int E, class L>
struct Mirror {
  static constexpr int P = E * L::channels;

  static void reverse(ptrdiff_t width, uint8_t* dst, const uint8_t* src) {
    constexpr auto same = [](const auto& pixels) { return pixels; };
    mapRow<P % 3 ? 16 / P : 48 / P>(width, Light{same}, MirroredRow<E, L>{dst, width}, RowReader<Pixel<P>>{src});
  }

  // Of a piece. Knowing how short that is, the compiler would make memcpy an instruction that is slow to start.
  template <class Written>
  static void copy(ptrdiff_t width, uint8_t* dst, const uint8_t* src) {
    constexpr auto same = [](u8x16 bytes) { return bytes; };
    mapRow<16 / E>(L::elements(width), Light{same}, RowWriter<Pixel<E>, Written>{dst}, RowReader<Pixel<E>>{src});
  }

  // Two rows change places, by way of a piece that stays in the first cache. Reversed, the first pixel of one goes
  // where the last of the other was.
  template <bool reversed>
  static void exchange(ptrdiff_t width, uint8_t* a, uint8_t* b) {
    constexpr ptrdiff_t piece = 4096 / P;
    uint8_t kept[piece * P];
    for (ptrdiff_t x = 0; x < width; x += piece) {
      const ptrdiff_t n = std::min(piece, width - x);
      uint8_t *left = a + x * P, *right = b + (reversed ? width - x - n : x) * P;
      copy<Layout<L::channels>>(n, kept, right);
      if constexpr (reversed) reverse(n, right, left), reverse(n, left, kept);
      else copy<L>(n, right, left), copy<L>(n, left, kept);
    }
  }

  static void reverseInPlace(ptrdiff_t width, uint8_t* row) {
    const ptrdiff_t half = width / 2;
    exchange<true>(half, row, row + (width - half) * P);
  }

  static kuvStatus inPlace(void* pSrcDst, ptrdiff_t step, Size roiSize, MirrorAxis flip) {
    if (kuvStatus error = firstError(pointers(pSrcDst), size(roiSize), axis(flip))) return error;
    const Target<Pixel<P>> image(pSrcDst, step);
    for (ptrdiff_t y = 0, last = roiSize.height - 1; flip != kuvAxisVertical && y < last; ++y, --last) {
      if (flip == kuvAxisBoth) exchange<true>(roiSize.width, image.row(y), image.row(last));
      else exchange<false>(roiSize.width, image.row(y), image.row(last));
    }
    if (flip == kuvAxisVertical)
      for (ptrdiff_t y = 0; y < roiSize.height; ++y) reverseInPlace(roiSize.width, image.row(y));
    if (flip == kuvAxisBoth && roiSize.height % 2) reverseInPlace(roiSize.width, image.row(roiSize.height / 2));
    return kuvStatusOk;
  }

  static kuvStatus outOfPlace(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                              MirrorAxis flip) {
    if constexpr (L::channels == 1)
      if (flip == kuvAxisMainDiagonal || flip == kuvAxisAntiDiagonal)
        return diagonal(pSrc, srcStep, pDst, dstStep, roiSize, flip);
    if (pSrc == pDst && srcStep == dstStep) return inPlace(pDst, dstStep, roiSize, flip);
    if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), axis(flip))) return error;
    const Source<Pixel<P>> source(pSrc, srcStep);
    const Target<Pixel<P>> target(pDst, dstStep);
    for (ptrdiff_t y = 0; y < roiSize.height; ++y) {
      uint8_t* row = target.row(flip == kuvAxisVertical ? y : roiSize.height - 1 - y);
      if (flip == kuvAxisHorizontal) copyPixels<E, L>(roiSize.width, source.row(y), row);
      else reverse(roiSize.width, row, source.row(y));
    }
    return kuvStatusOk;
  }

 private:
  static kuvStatus axis(MirrorAxis flip) {
    return require(flip == kuvAxisHorizontal || flip == kuvAxisVertical || flip == kuvAxisBoth, kuvStatusBadAxis);
  }

  // About the other diagonal is about the main one with both images read from their last rows up.
  static kuvStatus diagonal(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                            MirrorAxis flip) {
    const bool whole = srcStep % E == 0 && dstStep % E == 0;
    if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(srcStep, dstStep), require(whole, kuvStatusBadStep),
                                     size(roiSize)))
      return error;
    const Size size(roiSize.height, roiSize.width);  // of the source
    if (overlap({pSrc, srcStep, size.width * E, size.height}, {pDst, dstStep, roiSize.width * E, roiSize.height}))
      return kuvStatusBadMode;
    Source<Pixel<E>> source(pSrc, srcStep);
    Target<Pixel<E>> target(pDst, dstStep);
    if (flip == kuvAxisAntiDiagonal) {
      source = {source.row(size.height - 1), -srcStep};
      target = {target.row(roiSize.height - 1), -dstStep};
    }
    transposePixels<E>(source, target, size);
    return kuvStatusOk;
  }
};

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_MIRROR(T, LAYOUT)                                                                                    \
  kuvStatus kuviMirror_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,      \
                                         kuviSize roiSize, MirrorAxis flip) {                                     \
    return Mirror<sizeof(px_##T), LAYOUT>::outOfPlace(pSrc, srcStep, pDst, dstStep, roiSize, flip);               \
  }                                                                                                               \
  kuvStatus kuviMirror_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize,                  \
                                          MirrorAxis flip) {                                                      \
    return Mirror<sizeof(px_##T), LAYOUT>::inPlace(pSrcDst, srcDstStep, roiSize, flip);                           \
  }
#define KUVI_MIRRORS(T) KUVI_MIRROR(T, C1) KUVI_MIRROR(T, C3) KUVI_MIRROR(T, C4) KUVI_MIRROR(T, AC4)

KUVI_MIRRORS(8u)
KUVI_MIRRORS(16u)
KUVI_MIRRORS(16s)
KUVI_MIRRORS(32s)
KUVI_MIRRORS(32f)
