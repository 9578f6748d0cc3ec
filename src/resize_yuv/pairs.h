// Rows of 4:2:2 are pairs of pixels in four bytes: luma, first chroma, luma, second chroma. Luma is resampled pixel by
// pixel and chroma pair by pair. Both resizers of such frames describe their work as a PairResize.
#pragma once

#include <cmath>

#include "interpolation/edges.h"

namespace kuvi::resize {

// Where the destination's positions lie on one axis of the source.
struct Mapping {
  double scale, start;
  ptrdiff_t origin = 0;

  // For a filter: source pixel `first` and destination position 0 begin together.
  static Mapping ofCentres(double scale, ptrdiff_t first = 0) { return {scale, static_cast<double>(first) - 0.5}; }
  // The same for the nearest pixel. A centre that lies exactly between two takes the first.
  static Mapping ofNearest(double scale, ptrdiff_t first = 0) { return {scale, -1e-10, first}; }

  double at(ptrdiff_t d) const { return (static_cast<double>(d) + 0.5) * scale + start; }
  ptrdiff_t index(ptrdiff_t d) const { return origin + static_cast<ptrdiff_t>(std::floor(at(d))); }
  float fraction(ptrdiff_t d) const { return static_cast<float>(at(d) - std::floor(at(d))); }
};

struct PairResize {
  Source<uint8_t> src;  // at the source's first pixel
  Size srcSize;         // in pixels
  Target<uint8_t> dst;  // at the tile's first pixel
  Rect tile;            // in pairs and rows of the whole destination
  Mapping luma, chroma, rows;
  bool borderInMemory = false;

  // Unless the border is in memory, a tap outside reads the last pixel, the last complete pair or the last row.
  SourceEdges lumaEdges() const { return edges(srcSize.width); }
  SourceEdges chromaEdges() const { return edges(srcSize.width / 2); }
  SourceEdges rowEdges() const { return edges(srcSize.height); }

  // Calls work(part) for strips of the tile that are at most so many pairs wide, with tables that fit the stack.
  template <class Work>
  void eachStrip(ptrdiff_t pairs, Work work) const {
    eachPiece(tile.width, pairs, [&](ptrdiff_t x, ptrdiff_t width) {
      PairResize part = *this;
      part.dst.data += 4 * x;
      part.tile = {tile.x + x, tile.y, width, tile.height};
      work(part);
    });
  }

 private:
  SourceEdges edges(ptrdiff_t length) const { return {length, kuvBorderReplicate, borderInMemory, borderInMemory}; }
};

void pickNearestPairs(const PairResize& job);

// Linear, Lagrange, Catmull-Rom (kuvInterpCubic) or Lanczos. `interior` counts as the tile does: its results are
// rounded in the caller's mode, all others with halves up.
void filterPairs(const PairResize& job, kuviInterpolation interpolation, Rect interior);

}  // namespace kuvi::resize
