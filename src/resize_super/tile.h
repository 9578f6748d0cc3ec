// Super-sampling of one tile: which way each of its pixels takes.
#pragma once

#include "resize_super/strips.h"

namespace kuvi::resize {

// `src` and `dst` are a call's images: they stand at the source offset of the tile and at its first pixel.
template <class T>
Reduction<T> reductionOf(const ResizeSpec& spec, Source<T> src, Target<T> dst, Rect tile, int channels);

// A tile of a specification without a shift, with 1 to 4 channels.
template <class T>
void reducePlainTile(const Reduction<T>& job, Rect tile);

// The order of the table where no ratio has one of its own.
template <class T>
Order usualOrder(const Reduction<T>& job);

}  // namespace kuvi::resize
