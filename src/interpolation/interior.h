// Linear, cubic and Lanczos interpolation in floats, for a rectangle whose taps can all be read where they lie.
// A warp that keeps the axes brings its own tables.
#pragma once

#include "frame/image.h"
#include "interpolation/taps.h"

namespace kuvi {

// Writes columns.count x rows.count pixels of C channels from N x N taps each. Indices count from the first pixel of
// `src`, and ascend or descend on either axis; nothing beyond a row's outermost taps is read.
// N = 2: a position has one float, the fraction f of a + (b - a) * f. N = 4 and 6: it has a float for each tap.
// Integer results are rounded in the caller's mode and saturated; a NaN gives the lowest value.
// `buffer`, at any address, has 15 + N * (4 * C * columns.count, rounded up to 16) bytes.
// Exists for 8u, 16u, 16s and 32f with 1, 3 and 4 channels, and with 4 and 6 taps for 8u with 2 channels.
template <class T, int C, int N>
void resizeInterior(Source<T> src, Target<T> dst, Taps columns, Taps rows, uint8_t* buffer);

}  // namespace kuvi
