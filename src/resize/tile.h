// What the calls of the resizers share: their checks, and the tile that they compute, cut into zones and an interior.
#pragma once

#include "frame/parts.h"
#include "interpolation/edges.h"
#include "interpolation/taps.h"
#include "resize/spec.h"

namespace kuvi::resize {

// A call's arguments, and the identifier that its form expects.
struct Call {
  uint32_t specId;
  const void* pSrc;
  ptrdiff_t srcStep;
  void* pDst;
  ptrdiff_t dstStep;
  Position offset;
  Size size;
  kuviBorderType border;
  const ResizeSpec* pSpec;
  uint8_t* pBuffer;
};

// The checks between that of the border and those of the specification's method. `weightsChecked`: whether the weights
// must be of a type that suits the pixels.
kuvStatus checkTile(const Call& call, kuviDataType pixels, bool weightsChecked);
// All checks behind the border's, for a call without antialiasing.
kuvStatus checkPlainCall(const Call& call, kuviDataType pixels, kuviInterpolation interpolation);

// A rectangle of a tile. Indices count from the first pixel of `src`, which is that of the whole source.
struct Piece {
  Source<uint8_t> src;
  Target<uint8_t> dst;
  Taps columns, rows;

  template <class T>
  Source<T> source() const {
    return {src.data, src.step};
  }
  template <class T>
  Target<T> target() const {
    return {dst.data, dst.step};
  }
};

// The part of a call's tile that lies in the destination. Its zones are the rows and columns with taps beyond a side of
// the source that is not in memory. Rectangles count from the tile's first pixel.
class Tile {
 public:
  // `call` has passed its checks. A plane of chroma has only 1 / `subsampling` of the specification's sizes, and the
  // call's tile is cut to that already.
  Tile(const Call& call, ptrdiff_t pixelBytes, int subsampling = 1);

  const ResizeSpec& spec;
  const Rect place;  // in the whole destination
  const SourceEdges edgesX, edgesY;

  Rect whole() const { return {0, 0, place.width, place.height}; }
  Rect interior() const { return inner; }
  // Top and bottom with the corners; left and right.
  Parts rowZones() const;
  Parts sideZones() const;
  Piece piece(Rect part) const;

 private:
  Source<uint8_t> src;
  Target<uint8_t> dst;
  ptrdiff_t bytesPerPixel;
  Rect inner;
};

}  // namespace kuvi::resize
