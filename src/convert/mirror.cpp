// Images mirrored about an axis. Pixels only move, so a function knows them by their size P and, with alpha, by the
// size E of an element.
#include "convert/transpose.h"
#include "frame/copy.h"
#include "frame/overlap.h"
#include "frame/rearrange.h"
#include "frame/stream.h"
#include "kuvi/reorder.h"

namespace kuvi {
namespace {

// An image whose rows are read from their ends: `data` is the place behind the first row's last pixel, of P bytes.
template <int E, int P>
struct Reversed {
  using Element = Pixel<E>;
  static constexpr int period = 1;
  const uint8_t* data;
  // From one row's end to the next. It is 0 where only a single row is read.
  ptrdiff_t step;

  // Even rows without gaps between them don't make one long row: read from its end, that would
  // begin with the last row.
  bool joined(ptrdiff_t) const { return false; }

  template <int N>
  Lanes<Element, N> load(ptrdiff_t i, ptrdiff_t) const {
    // Loads the N elements that end where the i already read begin, then reverses the pixels but
    // not the bytes in them. With P = 3 and a block of 48 bytes, byte 0 comes from byte 45 and
    // byte 4 from byte 43. The block must hold whole pixels.
    return rearrange<N * E / 16>(kuvi::load<Lanes<Element, N>>(data - (i + N) * E),
                                 [](int k) { return (N * E / P - 1 - k / P) * P + k % P; });
  }
  template <int N>
  Lanes<Element, N> loadShort(ptrdiff_t n) const {
    // The n elements left are the first of the row, and a full load would reach in front of it.
    // They go to the end of a block of zeros, so that reversing brings them to the front: of 16
    // bytes with n = 5, bytes 11 to 15 are filled and come out first.
    uint8_t block[N * E] = {};
    std::memcpy(block + (N - n) * E, data - n * E, n * E);
    return Reversed{block + N * E, 0}.template load<N>(0, 0);
  }

  // Moving x pixels on means going back in memory, hence the minus.
  friend Reversed imageFrom(Reversed image, ptrdiff_t x, ptrdiff_t y) {
    return {image.data + y * image.step - x * P, image.step};
  }
  friend Reversed reader(Reversed image, ptrdiff_t y) { return imageFrom(image, 0, y); }
};

// Pixels of a layout with elements of E bytes.
template <int E, class L>
struct Mirror {
  static constexpr int P = E * L::channels;

  // Reversed needs blocks of whole pixels, and 16 bytes can't be divided into pixels whose size is
  // a multiple of 3. So 8u in C3 takes 48 elements, which are 16 pixels, and 16u in C4 takes 8,
  // which are 2.
  static constexpr int wholePixels = (P % 3 ? 16 : 48) / E;  // a block's elements
  // The reader has already turned the pixels round, so nothing is left to do to them.
  static constexpr Light same{[](const auto& pixels) { return pixels; }};

  // The width is in pixels. Source and target must not overlap: one is read from its end while the
  // other is written from its start.
  static void reverse(ptrdiff_t width, uint8_t* dst, const uint8_t* src) {
    mapRow<wholePixels>(L::elements(width), same, RowWriter<Pixel<E>, L>{dst}, Reversed<E, P>{src + width * P, 0});
  }

  // Two rows change places, by way of a piece that stays in the first cache. Reversed, the first pixel of one goes
  // where the last of the other was.
  template <bool reversed>
  static void exchange(ptrdiff_t width, uint8_t* a, uint8_t* b) {
    // Rounded down to whole pixels: 1365 of 3 bytes.
    constexpr ptrdiff_t piece = 4096 / P;
    uint8_t kept[piece * P];
    for (ptrdiff_t x = 0; x < width; x += piece) {
      const ptrdiff_t n = std::min(piece, width - x);
      // Reversed, the piece of b is taken from the far end. For 3000 pixels of 3 bytes the pieces
      // of a start at 0, 1365 and 2730, those of b at 1635, 270 and 0.
      uint8_t *left = a + x * P, *right = b + (reversed ? width - x - n : x) * P;
      // The right piece is saved before the left one overwrites it. All its bytes are saved, but
      // reverse and copyPixels write by the layout L. Mind their arguments: reverse takes the
      // target first, copyPixels the source.
      std::memcpy(kept, right, n * P);
      if constexpr (reversed) reverse(n, right, left), reverse(n, left, kept);
      else copyPixels<E, L>(n, left, right), copyPixels<E, L>(n, kept, left);
    }
  }

  // The halves change places, each reversed. Of 5 pixels, 0 and 1 change with 3 and 4, and pixel 2
  // stays where it is.
  static void reverseInPlace(ptrdiff_t width, uint8_t* row) {
    const ptrdiff_t half = width / 2;
    exchange<true>(half, row, row + (width - half) * P);
  }

  static kuvStatus inPlace(void* pSrcDst, ptrdiff_t step, Size roiSize, MirrorAxis flip) {
    if (kuvStatus error = firstError(pointers(pSrcDst), size(roiSize), axis(flip))) return error;
    const Target<Pixel<P>> image(pSrcDst, step);
    // Pairs of rows move from the outside in. With 5 rows, 0 changes with 4 and 1 with 3; row 2
    // has no partner.
    for (ptrdiff_t y = 0, last = roiSize.height - 1; flip != kuvAxisVertical && y < last; ++y, --last) {
      if (flip == kuvAxisBoth) exchange<true>(roiSize.width, image.row(y), image.row(last));
      else exchange<false>(roiSize.width, image.row(y), image.row(last));
    }
    if (flip == kuvAxisVertical)
      for (ptrdiff_t y = 0; y < roiSize.height; ++y) reverseInPlace(roiSize.width, image.row(y));
    // The row without a partner still has to be reversed when both axes are asked for. About the
    // horizontal axis alone it is already in place.
    if (flip == kuvAxisBoth && roiSize.height % 2) reverseInPlace(roiSize.width, image.row(roiSize.height / 2));
    return kuvStatusOk;
  }

  static kuvStatus outOfPlace(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                              MirrorAxis flip) {
    // Diagonals exist for one channel only. With more channels they go on to the check of the
    // axis, which refuses them.
    if constexpr (L::channels == 1)
      if (flip == kuvAxisMainDiagonal || flip == kuvAxisAntiDiagonal)
        return diagonal(pSrc, srcStep, pDst, dstStep, roiSize, flip);
    // The loop below would overwrite rows it has yet to read if both images were the same.
    if (pSrc == pDst && srcStep == dstStep) return inPlace(pDst, dstStep, roiSize, flip);
    if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), axis(flip))) return error;
    const Source<Pixel<P>> source(pSrc, srcStep);
    Target<Pixel<E>, L> target(pDst, dstStep);
    // The source is read from the top while the target is filled from its last row up, which puts
    // the rows in opposite order.
    if (flip != kuvAxisVertical) target = {target.row(roiSize.height - 1), -dstStep};
    if constexpr (L::written == L::channels) {
      // The factor 2 counts source and target together. Layouts with alpha, and plain copies of
      // rows, take the loop below whatever their size.
      if (flip != kuvAxisHorizontal && exceedsCaches(2 * roiSize.width * roiSize.height * P)) {
        streamImage<wholePixels>(roiSize, same, target, Reversed<E, P>{source.data + roiSize.width * P, srcStep});
        return kuvStatusOk;
      }
    }
    for (ptrdiff_t y = 0; y < roiSize.height; ++y) {
      if (flip == kuvAxisHorizontal) copyPixels<E, L>(roiSize.width, source.row(y), target.row(y));
      else reverse(roiSize.width, target.row(y), source.row(y));
    }
    return kuvStatusOk;
  }

 private:
  static kuvStatus axis(MirrorAxis flip) {
    return flip == kuvAxisHorizontal || flip == kuvAxisVertical || flip == kuvAxisBoth ? kuvStatusOk : kuvStatusBadAxis;
  }

  // About the other diagonal is about the main one with both images read from their last rows up.
  static kuvStatus diagonal(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, Size roiSize,
                            MirrorAxis flip) {
    // transposePixels works on elements, so each row must start a whole number of them after the
    // one before.
    const bool whole = srcStep % E == 0 && dstStep % E == 0;
    if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(srcStep, dstStep),
                                     whole ? kuvStatusOk : kuvStatusBadStep, size(roiSize)))
      return error;
    // roiSize is that of the target: a target 3 wide and 2 high is made from a source 2 wide and 3
    // high.
    const Size size(roiSize.height, roiSize.width);  // of the source
    // Elements are read in another order than they are written, so images that share memory, the
    // same image included, are refused.
    if (overlap({pSrc, srcStep, size.width * E, size.height}, {pDst, dstStep, roiSize.width * E, roiSize.height}))
      return kuvStatusBadMode;
    Source<Pixel<E>> source(pSrc, srcStep);
    Target<Pixel<E>> target(pDst, dstStep);
    // For that target of 3 by 2, the source's bottom left element lands at the bottom left and its
    // top right one at the top right: the corners on this diagonal stay.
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

// Only the size of an element counts, so 16u and 16s share one Mirror for each layout, as do 32s
// and 32f.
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
