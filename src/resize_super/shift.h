// Super-sampling of a tile on a shifted grid.
#pragma once

#include "resize_super/strips.h"

namespace kuvi::resize {

// kuvStatusNothingToDo if the shifted image has no pixel in the tile.
template <class T>
kuvStatus reduceShiftedTile(const Reduction<T>& job, Rect tile);

}  // namespace kuvi::resize
