// The checks that the resizers of 4:2:0 and of 4:2:2 frames share. Both keep a ResizeSpec under an identifier of their
// own, and both work in cells: the pixels that share their chroma.
#pragma once

#include "kuvi/resize_yuv.h"
#include "resize/sizes.h"

namespace kuvi::resize {

// Odd lengths are handled as one less.
constexpr ptrdiff_t even(ptrdiff_t n) { return n & ~ptrdiff_t{1}; }

struct FrameFormat {
  uint32_t specId;
  ptrdiff_t cellHeight;  // a cell is two pixels wide

  kuvStatus holdsCell(Size s) const { return s.width < 2 || s.height < cellHeight ? kuvStatusBadSize : kuvStatusOk; }
  bool cutsCell(Size s) const { return s.width % 2 != 0 || s.height % cellHeight != 0; }
  kuvStatus onCell(Position p) const { return cutsCell({p.x, p.y}) ? kuvStatusOddOffset : kuvStatusOk; }

  kuvStatus frameSizes(Size src, Size dst) const {
    return firstError(notEmpty(src), notEmpty(dst), holdsCell(src), holdsCell(dst));
  }
  kuvStatus frameWarning(Size src, Size dst) const {
    return cutsCell(src) || cutsCell(dst) ? kuvStatusTileTrimmed : kuvStatusOk;
  }
  kuvStatus tileWarning(const ResizeSpec& spec, Size tile) const {
    return cutsCell(tile) ? kuvStatusTileTrimmed : trimWarning(spec, tile);
  }

  // The beginning and the end of a size query. `offered`: whether the format has the interpolation as it is asked for.
  kuvStatus checkSizeQuery(kuvStatus outputs, Size src, Size dst, kuviInterpolation interpolation, bool offered) const {
    return firstError(outputs, frameSizes(src, dst), knownInterpolation(interpolation),
                      require(offered, kuvStatusBadMode));
  }
  kuvStatus sizeQueryWarning(Size src, Size dst, bool antialiasing) const {
    return firstError(frameWarning(src, dst), require(!antialiasing, kuvStatusNoAntialiasing));
  }

  // The checks that a query of a specification begins with; `outputs` is the outcome for its other pointers.
  kuvStatus checkSpec(const ResizeSpec* pSpec, kuvStatus outputs) const {
    if (kuvStatus error = firstError(pointers(pSpec), outputs)) return error;
    return matches(specIn(pSpec).specId == specId);
  }

  kuvStatus checkBufferQuery(const ResizeSpec* pSpec, Size tile, const int32_t* pBufSize) const {
    if (kuvStatus error = firstError(pointers(pSpec, pBufSize), notEmpty(tile))) return error;
    return firstError(matches(specIn(pSpec).specId == specId), holdsCell(tile));
  }

  // Those of an offset, or of a region.
  kuvStatus checkPlace(const ResizeSpec* pSpec, kuvStatus outputs, Position offset, Size tile = {2, 2}) const {
    if (kuvStatus error = checkSpec(pSpec, outputs)) return error;
    return firstError(offsetInside(specIn(pSpec), offset), holdsCell(tile), onCell(offset));
  }

  // `method` is the interpolation that the specification must have, or 0 for any.
  kuvStatus checkCall(const ResizeSpec* pSpec, kuvStatus otherPointers, kuviInterpolation method, Position offset,
                      Size tile) const {
    if (kuvStatus error = firstError(notEmpty(tile), holdsCell(tile), checkSpec(pSpec, otherPointers))) return error;
    const ResizeSpec& spec = specIn(pSpec);
    return firstError(matches(method == 0 || spec.interpolation == method), offsetInside(spec, offset), onCell(offset));
  }
};

inline kuvStatus frameBorder(kuviBorderType border) {
  return require(border == kuvBorderReplicate || border == kuvBorderInMem, kuvStatusBadBorder);
}

// Each size gets a cache line for its alignment.
inline kuvStatus reportWithSlack(ptrdiff_t bytes, int32_t* pSize) {
  return fits<int32_t>(bytes + cacheLine) ? report(bytes + cacheLine, pSize) : kuvStatusSizeTooLarge;
}

}  // namespace kuvi::resize
