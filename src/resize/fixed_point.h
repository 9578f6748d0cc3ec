// The fast mode: bytes interpolated in fixed point, with 2, 4 or 6 taps.
#pragma once

#include "resize/tile.h"

namespace kuvi::resize {

// `part` is the whole tile, or its interior if that isn't empty. Exists for 1, 3 and 4 channels.
template <int C, int N>
void resizeInFixedPoint(const Tile& tile, Rect part, uint8_t* buffer);

}  // namespace kuvi::resize
