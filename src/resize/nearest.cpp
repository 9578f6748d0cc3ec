// Nearest-neighbour resize: every destination pixel is the bits of one source pixel.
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
    ptrdiff_t padded = columns.count - 1;
    while (padded > 0 && columns.index(padded - 1) == columns.index(columns.count - 1)) --padded;
#pragma GCC unroll 4
    for (; x < padded; ++x) store(dst + x * P, load<Padded>(row + columns.index(x) * P));
  }
#pragma GCC unroll 4
  for (; x < columns.count; ++x) store(dst + x * P, load<Pixel<P>>(row + columns.index(x) * P));
}

// Single bytes, eight at a time from one load, where their sources lie that close together.
class EightBytes {
 public:
  static bool suit(const Taps& columns) {
    if (columns.count < 8 || columns.index(columns.count - 1) - columns.index(0) < 15) return false;
    for (ptrdiff_t x = 7; x < columns.count; ++x)
      if (columns.index(x) - columns.index(x - 7) > 15) return false;
    return true;
  }

  EightBytes(const Taps& columns, uint8_t* buffer)
      : width(columns.count), groups(Carver(buffer).array<Group>((width + 7) / 8)) {
    const ptrdiff_t lastStart = columns.index(width - 1) - 15;
    for (ptrdiff_t g = 0; 8 * g < width; ++g) {
      const ptrdiff_t x = std::min(8 * g, width - 8), start = std::min(columns.index(x), lastStart);
      groups[g].start = static_cast<int32_t>(start);
      for (int i = 0; i < 8; ++i) groups[g].picks[i] = static_cast<uint8_t>(columns.index(x + i) - start);
    }
  }

  void operator()(const uint8_t* row, uint8_t* dst) const {
    const Group* const all = groups;
    const auto eight = [=](ptrdiff_t g) {
      return as<u64x2>(shuffle(load<u8x16>(row + all[g].start), loadBytes<8>(all[g].picks)))[0];
    };
    const ptrdiff_t last = (width - 1) / 8;
#pragma GCC unroll 4
    for (ptrdiff_t g = 0; g < last; ++g) store(dst + 8 * g, eight(g));
    store(dst + width - 8, eight(last));
  }

 private:
  struct Group {
    int32_t start;
    uint8_t picks[8];
  };
  ptrdiff_t width;
  Group* groups;
};

// A row with the source of the row before is a copy of that.
template <class Pick>
void eachPickedRow(const Piece& piece, ptrdiff_t rowBytes, Pick pick) {
  const bool rowsApart = std::abs(piece.dst.step) >= rowBytes;
  for (ptrdiff_t y = 0; y < piece.rows.count; ++y) {
    const bool repeated = y > 0 && rowsApart && piece.rows.index(y) == piece.rows.index(y - 1);
    if (repeated) std::memcpy(piece.dst.row(y), piece.dst.row(y - 1), rowBytes);
    else pick(piece.src.row(piece.rows.index(y)), piece.dst.row(y));
  }
}

template <int P>
void resizeNearest(const Piece& piece, uint8_t* buffer) {
  const ptrdiff_t rowBytes = piece.columns.count * P;
  if (P == 1 && EightBytes::suit(piece.columns))
    return eachPickedRow(piece, rowBytes, EightBytes(piece.columns, buffer));
  eachPickedRow(piece, rowBytes, [&](const uint8_t* row, uint8_t* dst) { pickPixels<P>(row, piece.columns, dst); });
}

template <class T, int C>
kuvStatus nearest(const Call& call) {
  if (kuvStatus error = checkPlainCall(call, dataTypeOf<T>, kuvInterpNearest)) return error;
  const Tile tile(call, C * sizeof(T));
  resizeNearest<C * sizeof(T)>(tile.piece(tile.whole()), call.pBuffer);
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
