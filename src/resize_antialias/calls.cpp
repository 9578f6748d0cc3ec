// Resize with antialiasing: the checks of a call, and the walk of its tile. The interior and each zone go through the
// ring alike; they differ only in their passes. Integers that shrink have a way of their own through the interior.
#include "interpolation/ring.h"
#include "kuvi/resize_antialias.h"
#include "resize/exports.h"
#include "resize_antialias/passes.h"

namespace kuvi::resize::antialias {
namespace {

// All that the walk knows about the pixels.
struct Format {
  kuviDataType type, weightType;
  ptrdiff_t channels;
  Across (*across)(Region, ptrdiff_t taps);
  Down (*down)(Region, ptrdiff_t taps);
  // May yield null; then the interior goes through the ring as the zones do.
  Reduce (*reduceFor)(const ResizeSpec&);

  ptrdiff_t pixelBytes() const { return channels * elementBytes(type); }
};

// The border is applied once for all rows.
const ptrdiff_t* mapTaps(const Columns& columns, SourceEdges edges, ptrdiff_t pixelBytes, Carver& memory) {
  // Offsets are in bytes from the start of the row, with the taps of a column side by side. In
  // three channels of 8u, a tap that the border sends to pixel 2 gets offset 6.
  ptrdiff_t* const offsets = memory.array<ptrdiff_t>(columns.count * columns.taps);
  for (ptrdiff_t x = 0; x < columns.count; ++x)
    for (ptrdiff_t k = 0; k < columns.taps; ++k)
      offsets[x * columns.taps + k] = edges(columns.firstTap(x, columns.taps) + k) * pixelBytes;
  return offsets;
}

// Some rows of the tile.
struct Band {
  Region region;
  ptrdiff_t top, end;
};

// Columns of the tile from top to bottom. Bands that go across in the same way share the lines of the ring.
void resizeColumns(const Tile& tile, ptrdiff_t x, ptrdiff_t width, std::initializer_list<Band> bands,
                   const Format& format, uint8_t* buffer) {
  if (width == 0) return;
  const Piece piece = tile.piece({x, 0, width, tile.place.height});
  const ptrdiff_t elements = width * format.channels;
  // One line for each tap of a column, in elements of the weights' type. The pointers to the
  // lines, and the mapped taps if there are any, are carved from the same buffer behind the ring.
  LineRing ring(buffer, ptrdiff_t{2} * tile.spec.axisY.halfLen, elements * elementBytes(format.weightType));
  Carver memory(ring.end());
  const uint8_t** const lines = memory.array<const uint8_t*>(ring.taps);

  const ResizeAxisSpec& axis = tile.spec.axisX;
  Columns columns{piece.columns, ptrdiff_t{2} * axis.halfLen, static_cast<ptrdiff_t>(std::ceil(axis.ratio()))};
  // The interior blends two taps by the second weight alone. That table covers the whole
  // destination, 4 bytes a column, hence the start at this piece's first column.
  if (columns.taps == 2) columns.fractions = tile.spec.table(secondWeights(axis) + 4 * (tile.place.x + x));

  Across before = nullptr;
  for (const Band& band : bands) {
    if (band.region == Region::side) columns.tapOffsets = mapTaps(columns, tile.edgesX, format.pixelBytes(), memory);
    const Across across = format.across(band.region, columns.taps);
    // Passes that add in different orders can differ in the last bits, so lines of another pass
    // must not be reused, even for the same source row. In one channel of 32f with eight taps or
    // more, top, interior and bottom have the same pass and keep their lines.
    if (across != before) ring.forget();
    const Down down = format.down(band.region, ring.taps);
    const Taps rows = piece.rows.part(band.top, band.end - band.top);
    const auto fillLine = [&](ptrdiff_t y, uint8_t* line) { across(piece.src.row(y), columns, line); };
    throughRing(rows, tile.edgesY, ring, fillLine, [&](ptrdiff_t j, auto line) {
      // The ring's lines are handed over in the order of the taps, so that pointer `k` belongs to
      // weight `k`.
      for (ptrdiff_t k = 0; k < ring.taps; ++k) lines[k] = line(k);
      down({lines, rows.weightsOf(j), ring.taps}, elements, piece.dst.row(band.top + j));
    });
    before = across;
  }
}

// Here the corners belong to the sides, which run over the tile's full height, while the bands
// above and below are only as wide as the interior. `Tile::rowZones` cuts it the other way, and a
// corner computed as a row zone could get other bits.
void resizeTile(const Tile& tile, const Format& format, uint8_t* buffer) {
  const Rect inner = tile.interior();
  const ptrdiff_t right = inner.x + inner.width, bottom = inner.y + inner.height, height = tile.place.height;
  const Band above{Region::top, 0, inner.y}, within{Region::interior, inner.y, bottom},
      below{Region::bottom, bottom, height}, side{Region::side, 0, height};
  const auto resizeBands = [&](std::initializer_list<Band> bands) {
    resizeColumns(tile, inner.x, inner.width, bands, format, buffer);
  };
  // `reduce` works in the same buffer as the ring. The bands above and below are therefore
  // separate calls, each with a ring of its own, and no line has to outlast it.
  if (const Reduce reduce = format.reduceFor(tile.spec); reduce && !inner.empty()) {
    resizeBands({above});
    reduce(tile, buffer);
    resizeBands({below});
  } else {
    // A single call, so that neighbouring bands can share lines.
    resizeBands({above, within, below});
  }
  resizeColumns(tile, 0, inner.x, {side}, format, buffer);
  resizeColumns(tile, right, tile.place.width - right, {side}, format, buffer);
}

// The type of the weights is left out of `checkTile` and compared here instead, since the passes
// read the table as exactly one type. Being later, a mismatch shows only once the specification is
// known to be an antialiasing one.
kuvStatus checkAndResize(const Call& call, const Format& format) {
  const kuvStatus border = borderAmong<kuvBorderReplicate, kuvBorderMirror, kuvBorderMirrorEdge>(call.border);
  if (kuvStatus error = firstError(border, checkTile(call, format.type, false))) return error;
  const ResizeSpec& spec = specIn(call.pSpec);
  if (!spec.antialiasing) return kuvStatusBadMode;
  if (spec.weightType != format.weightType) return kuvStatusSpecMismatch;
  resizeTile(Tile(call, format.pixelBytes()), format, call.pBuffer);
  return trimWarning(spec, call.size);
}

template <class T, int C>
kuvStatus antialiased(const Call& call) {
  return checkAndResize(call, {dataTypeOf<T>, dataTypeOf<Real<T>>, C, acrossFor<T, C>, downFor<T>, reduceFor<T, C>});
}

}  // namespace
}  // namespace kuvi::resize::antialias

using namespace kuvi;
using namespace kuvi::resize;
using namespace kuvi::resize::antialias;

KUVI_RESIZE_CALLS(kuviResizeAntialiasing, antialiased, 8u)
KUVI_RESIZE_CALLS(kuviResizeAntialiasing, antialiased, 16u)
KUVI_RESIZE_CALLS(kuviResizeAntialiasing, antialiased, 16s)
KUVI_RESIZE_CALLS(kuviResizeAntialiasing, antialiased, 32f)
KUVI_RESIZE_CALL(kuviResizeAntialiasing, antialiased, 64f, 1, )
