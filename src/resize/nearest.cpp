// Nearest-neighbour resize: every destination pixel is the bits of one source pixel.
#include "resize/picks.h"
#include "resize/tile.h"

namespace kuvi::resize {
namespace {

// Pixels of P bytes, one by one.
template <int P>
[[gnu::noinline]] void pickPixels(const uint8_t* row, Taps columns, uint8_t* dst) {
  ptrdiff_t x = 0;
  if constexpr (P % 3 == 0) {
    // One move with a fourth channel, which the next pixel overwrites; not for the last source pixel.
    using Padded = Pixel<P / 3 * 4>;
    // The last column is left out because its wider store would pass the end of the row, and so
    // are the columns before it that take the same source pixel. With source pixels 0, 0, 1, 1, 1,
    // padded falls from 4 to 2.
    ptrdiff_t padded = columns.count - 1;
    while (padded > 0 && columns.index(padded - 1) == columns.index(columns.count - 1)) --padded;
#pragma GCC unroll 4
    for (; x < padded; ++x) store(dst + x * P, load<Padded>(row + columns.index(x) * P));
  }
#pragma GCC unroll 4
  for (; x < columns.count; ++x) store(dst + x * P, load<Pixel<P>>(row + columns.index(x) * P));
}

// The most bytes of a row that BytePicks has room for, as 1024 registers of 16.
constexpr ptrdiff_t stripBytes = 16384;

// Shuffles pay where they serve many source rows, and a load yields two pixels or more.
template <int P>
void pickRows(const Piece& piece) {
  // This gives 4 rows for P = 1, 14 for 2, 24 for 3 and 34 for 4.
  constexpr ptrdiff_t fewestRows = 10 * P - 6;  // as measured
  const Size bytes{piece.columns.count * P, piece.rows.count};
  // Byte k belongs to column k / P. With P = 3, byte 7 is byte 1 of column 2; if that column takes
  // source pixel 5, it comes from byte 16.
  const auto byteOf = [&](size_t k) { return piece.columns.index(k / P) * P + k % P; };
  const auto rowOf = [&](ptrdiff_t y) { return piece.rows.index(y); };
  BytePicks<stripBytes> picks;
  // The call of lay comes last, as it does the work of filling picks. If it returns false, picks
  // may be half filled and is not used.
  if (P <= 4 && piece.rows.pixelsRead(1) >= fewestRows && picks.lay(bytes.width, 8 / P, byteOf))
    return eachPickedRow(piece.src, piece.dst, bytes, rowOf, picks);
  eachPickedRow(piece.src, piece.dst, bytes, rowOf,
                [&](const uint8_t* row, uint8_t* dst) { pickPixels<P>(row, piece.columns, dst); });
}

template <class T, int C>
kuvStatus nearest(const Call& call) {
  if (kuvStatus error = checkPlainCall(call, dataTypeOf<T>, kuvInterpNearest)) return error;
  constexpr int P = C * sizeof(T);
  const Tile tile(call, P);
  // Up to 4 bytes a pixel, strips are cut to fit BytePicks: for P = 3 at most 5461 pixels, or
  // 16383 bytes. Larger pixels never use it and need no cut.
  eachPiece(tile.place.width, P <= 4 ? stripBytes / P : tile.place.width,
            [&](ptrdiff_t x, ptrdiff_t width) { pickRows<P>(tile.piece({x, 0, width, tile.place.height})); });
  return trimWarning(tile.spec, call.size);
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

#define KUVI_NEAREST(T, C, L)                                                                                        \
  kuvStatus kuviResizeNearest_##T##_C##C##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst, Int##L dstStep,     \
                                               Offset##L dstOffset, Roi##L dstSize, const ResizeSpec* pSpec,         \
                                               uint8_t* pBuffer) {                                                   \
    return nearest<px_##T, C>(                                                                                       \
        {specId##L, pSrc, srcStep, pDst, dstStep, dstOffset, dstSize, kuvBorderInMem, pSpec, pBuffer});              \
  }
#define KUVI_NEAREST_LAYOUTS(T, L) KUVI_NEAREST(T, 1, L) KUVI_NEAREST(T, 3, L) KUVI_NEAREST(T, 4, L)
// An empty L gives names like kuviResizeNearest_8u_C1R with specId, and _L gives
// kuviResizeNearest_8u_C1R_L with specId_L.
KUVI_NEAREST_LAYOUTS(8u, )
KUVI_NEAREST_LAYOUTS(16u, )
KUVI_NEAREST_LAYOUTS(16s, )
KUVI_NEAREST_LAYOUTS(32f, )
KUVI_NEAREST_LAYOUTS(8u, _L)
KUVI_NEAREST_LAYOUTS(16u, _L)
KUVI_NEAREST_LAYOUTS(16s, _L)
KUVI_NEAREST_LAYOUTS(32f, _L)
#undef KUVI_NEAREST_LAYOUTS
#undef KUVI_NEAREST
