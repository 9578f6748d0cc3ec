// Rows and columns exchanged, for pixels that only move.
#pragma once

#include "frame/image.h"

namespace kuvi {

// Writes the transposition of pixels of P bytes, 1, 2 or 4; `size` is the source's. The images don't overlap.
template <int P>
void transposePixels(Source<Pixel<P>> source, Target<Pixel<P>> target, Size size);

}  // namespace kuvi
