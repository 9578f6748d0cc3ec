// The fast mode: bytes interpolated in fixed point, with 2, 4 or 6 taps.
#pragma once

#include "resize/tile.h"

namespace kuvi::resize {

// Both compute one rectangle of a tile, by the same exact formula; in a zone the taps follow the tile's border.
// They exist for 1, 3 and 4 channels.
template <int C, int N>
void fixedPointInterior(const Tile& tile, uint8_t* buffer);
template <int C, int N>
void fixedPointZone(const Tile& tile, Rect zone, uint8_t* buffer);

}  // namespace kuvi::resize
