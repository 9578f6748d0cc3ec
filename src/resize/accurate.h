// A tile of the cubic or the Lanczos resize in floats: its interior, and the zones along the source's edges.
#pragma once

#include "interpolation/interior.h"
#include "interpolation/passes.h"
#include "resize/tile.h"

namespace kuvi::resize {

// Through the ring like the interior, but with taps that follow the border, and in the zones' orders.
template <class T, int C, int N>
void accurateZone(const Tile& tile, Rect zone, uint8_t* buffer) {
  const Piece piece = tile.piece(zone);
  const ptrdiff_t n = zone.width * C;
  LineRing ring(buffer, N, n * sizeof(float));
  throughRing(piece.rows, tile.edgesY, ring, [&](ptrdiff_t y, uint8_t* line) {
    acrossByTap<T, C, N, zoneAcross<T, C, N>>(piece.src.row(y), piece.columns, tile.edgesX, line);
  }, [&](ptrdiff_t j, auto line) {
    down<T, N, zoneDown<N>>(lines<N>(line), piece.rows.weightsOf(j), n, piece.dst.row(j));
  });
}

template <class T, int C, int N>
void resizeInFloats(const Tile& tile, uint8_t* buffer) {
  if (!tile.interior().empty()) {
    const Piece piece = tile.piece(tile.interior());
    resizeInterior<T, C, N>(piece.source<T>(), piece.target<T>(), piece.columns, piece.rows, buffer);
  }
  for (const Parts& zones : {tile.rowZones(), tile.sideZones()})
    for (Rect zone : zones) accurateZone<T, C, N>(tile, zone, buffer);
}

}  // namespace kuvi::resize
