// The checks of a resize call, and the cut of its tile.
#include "resize/tile.h"

namespace kuvi::resize {
namespace {

// Pixels of 8u take weights of any type but 64f, fixed point among them. For 64f the weights must
// be 64f, and for the other pixel types 32f.
bool weightsSuit(kuviDataType weights, kuviDataType pixels) {
  if (pixels == kuvDataType8u) return weights != kuvDataType64f;
  return weights == (pixels == kuvDataType64f ? kuvDataType64f : kuvDataType32f);
}

// `border` holds a flag for each side next to its kind. A side whose flag is set has its
// neighbouring pixels in memory, so `outsideZones` cuts no zone there.
SourceEdges edgesOf(ptrdiff_t srcLen, kuviBorderType border, int lowSide, int highSide) {
  return {srcLen, kindOf(border), (border & lowSide) != 0, (border & highSide) != 0};
}

// Of `count` positions from `first` on, those that are in no zone. Where the two zones overlap, the low one stands.
Range outsideZones(const ResizeAxisSpec& axis, int subsampling, const SourceEdges& edges, ptrdiff_t first,
                   ptrdiff_t count) {
  // Where the high zone begins, counted in the whole destination; taking `first` away turns it
  // into a position of the tile. With dstLen 100, no subsampling and 3 positions at either edge it
  // is 97: a tile of 10 from 90 on gets the range from 0 to 7, and its last three positions are
  // the zone. The lower bound `begin` in the second clamp keeps the range from ending before it
  // starts.
  const ptrdiff_t highZone = axis.dstLen / subsampling - axis.highEdgeCount;
  const ptrdiff_t begin = edges.lowInMemory ? 0 : std::clamp<ptrdiff_t>(axis.lowEdgeCount - first, 0, count);
  return {begin, edges.highInMemory ? count : std::clamp(highZone - first, begin, count)};
}

Taps tapsOf(const ResizeSpec& spec, const ResizeAxisSpec& axis) {
  return {spec.table(axis.indexTable), spec.table(axis.weights), axis.weightStep, axis.dstLen};
}

}  // namespace

kuvStatus checkTile(const Call& call, kuviDataType pixels, bool weightsChecked) {
  // The pointers come first, because the next step reads the specification through one of them.
  if (kuvStatus error = firstError(pointers(call.pSrc, call.pDst, call.pSpec, call.pBuffer), notEmpty(call.size)))
    return error;
  const ResizeSpec& spec = specIn(call.pSpec);
  // A step that is no multiple of the element would let a later row begin inside one: for elements
  // of 4 bytes, 1920 passes and 1922 does not.
  const bool wholeElements = call.srcStep % elementBytes(pixels) == 0 && call.dstStep % elementBytes(pixels) == 0;
  return firstError(matches(spec.specId == call.specId),
                    matches(!weightsChecked || weightsSuit(spec.weightType, pixels)), size(call.size),
                    require(wholeElements, kuvStatusBadStep), offsetInside(spec, call.offset));
}

kuvStatus checkPlainCall(const Call& call, kuviDataType pixels, kuviInterpolation interpolation) {
  const bool weightsChecked = call.specId == specId_L || interpolation == kuvInterpLinear;
  if (kuvStatus error = checkTile(call, pixels, weightsChecked)) return error;
  const ResizeSpec& spec = specIn(call.pSpec);
  // This stands before the comparison of filters, so an antialiasing specification gives the same
  // status whatever its interpolation.
  if (spec.antialiasing) return kuvStatusBadMode;
  if (spec.interpolation != interpolation) return kuvStatusSpecMismatch;
  // Any cubic or Lanczos specification may have been switched to fixed point, which serves only bytes.
  return spec.mode == kuvResizeModeFast && pixels != kuvDataType8u ? kuvStatusBadMode : kuvStatusOk;
}

// The members are initialised in the order of their declaration, not of this list: `place` and
// both edges read `spec`, which therefore has to stay declared before them.
Tile::Tile(const Call& call, ptrdiff_t pixelBytes, int subsampling)
    : spec(specIn(call.pSpec)),
      place(cutTile(spec, call.offset, call.size)),
      edgesX(edgesOf(spec.axisX.srcLen / subsampling, call.border, kuvBorderInMemLeft, kuvBorderInMemRight)),
      edgesY(edgesOf(spec.axisY.srcLen / subsampling, call.border, kuvBorderInMemTop, kuvBorderInMemBottom)),
      src(call.pSrc, call.srcStep),
      dst(call.pDst, call.dstStep),
      bytesPerPixel(pixelBytes) {
  // Back to the whole source's first pixel, so that the specification's indices serve as they are.
  src.data = src.row(-spec.axisY.sourceOrigin(place.y)) - spec.axisX.sourceOrigin(place.x) * pixelBytes;
  // The ranges count from the tile's first pixel, though `place` counts in the whole destination.
  // A pixel is interior only if neither its column nor its row is in a zone.
  const Range columns = outsideZones(spec.axisX, subsampling, edgesX, place.x, place.width);
  const Range rows = outsideZones(spec.axisY, subsampling, edgesY, place.y, place.height);
  inner = {columns.first, rows.first, columns.count(), rows.count()};
}

// Together with `sideZones` and the interior this covers each pixel once. For a tile of 10 by 10
// with an interior of 6 by 5 at (2, 3), the rows take 30 and 20 pixels, the sides 10 each and the
// interior 30.
Parts Tile::rowZones() const {
  const ptrdiff_t bottom = inner.y + inner.height;
  Parts zones;
  zones.add({0, 0, place.width, inner.y});
  zones.add({0, bottom, place.width, place.height - bottom});
  return zones;
}

Parts Tile::sideZones() const {
  const ptrdiff_t right = inner.x + inner.width;
  Parts zones;
  zones.add({0, inner.y, inner.x, inner.height});
  zones.add({right, inner.y, place.width - right, inner.height});
  return zones;
}

// `dst` still points at the tile's first pixel, so `part` is enough to find the target. The taps
// are tabled for the whole destination and need `place` added.
Piece Tile::piece(Rect part) const {
  return {src,
          {dst.row(part.y) + part.x * bytesPerPixel, dst.step},
          tapsOf(spec, spec.axisX).part(place.x + part.x, part.width),
          tapsOf(spec, spec.axisY).part(place.y + part.y, part.height)};
}

}  // namespace kuvi::resize
