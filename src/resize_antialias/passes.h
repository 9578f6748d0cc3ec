// The two passes of a resize with antialiasing: across a source row into a line of the ring, and down the ring's lines
// into a destination row. Their number of taps is even, and known only at run time. That number and the region of the
// tile choose a pass, and with it the order of the additions; the filter has no say. Weights, lines and all
// arithmetic are in Real<T>.
#pragma once

#include "frame/elements.h"
#include "resize/tile.h"

namespace kuvi::resize::antialias {

// All but the interior are zones: some of their taps lie beyond a side that is not in memory.
enum class Region {
  interior,
  side,  // the left or the right columns, from the tile's first row to its last
  top,   // the rows above the interior, between the sides
  bottom
};

// Where columns have two taps in floats, the weight of each one's second tap is stored once more, end to end behind
// their weights. Its distance from the specification's header:
inline ptrdiff_t secondWeights(const ResizeAxisSpec& axis) { return axis.weights + axis.weightStep * axis.dstLen; }

// The destination columns of one region.
struct Columns : Taps {
  ptrdiff_t taps;
  ptrdiff_t stride;                       // the ratio of the widths, rounded up
  const uint8_t* fractions = nullptr;     // two taps in floats: the second weights
  const ptrdiff_t* tapOffsets = nullptr;  // at a side: for each tap of each column, the byte of a row that it reads
};

// The lines under the taps of one destination row, from the top down, and their weights.
struct TapLines {
  const uint8_t* const* lines;
  const uint8_t* weights;
  ptrdiff_t taps;
};

// A line is padded to whole registers; both passes may use the padding.
using Across = void (*)(const uint8_t* row, const Columns& columns, uint8_t* line);
using Down = void (*)(const TapLines& window, ptrdiff_t elements, uint8_t* dst);

// For 8u, 16u, 16s and 32f with 1, 3 and 4 channels, and for 64f with one.
template <class T, int C>
Across acrossFor(Region region, ptrdiff_t taps);
template <class T>
Down downFor(Region region, ptrdiff_t taps);

// What acrossFor chooses for an interior in floats.
template <class T, int C>
Across acrossInterior(ptrdiff_t taps);

// Both passes over a tile's interior, or null where the ring serves.
using Reduce = void (*)(const Tile& tile, uint8_t* buffer);
template <class T, int C>
Reduce reduceFor(const ResizeSpec& spec);

}  // namespace kuvi::resize::antialias
