// What the three bilinear warps share: their arguments, and the ways to draw once the geometry is known.
#pragma once

#include "geometry/polygon.h"
#include "remap/arguments.h"

namespace kuvi::remap {

// The arguments that a warp and its size query have in common.
struct Request {
  kuviSize srcSize;
  kuviRect srcRoi, dstRoi;
  kuviInterpolation interpolation;

  kuvStatus checkSizes() const { return firstError(size(srcSize), rectangle(srcRoi), rectangle(dstRoi)); }
  kuvStatus checkInterpolation() const {
    return oneOf(codeOf(interpolation), {kuvInterpNearest, kuvInterpLinear, kuvInterpCubicLagrange});
  }
  kuvStatus checkOrigin() const { return beginsInside(srcRoi, srcSize); }

  // Once the checks have passed.
  Box source() const { return pixelsOf(cutTo(srcRoi, srcSize)); }
  Box destination() const { return pixelsOf(dstRoi); }
};

struct Call : Request {
  Format format;
  Source<uint8_t> src;  // both at pixel (0, 0)
  Target<uint8_t> dst;
  uint8_t* buffer;  // takes the spans of a zone

  kuvStatus checkImages() const {
    return firstError(pointers(src.data, dst.data, buffer), checkSizes(), steps(src.step, dst.step));
  }
};

// --- Drawing. Maps go from the destination to the source.

// The source region, or all of a quadrangle in the source, onto the zone of a quadrangle in the destination.
void drawAffine(const Call& call, const Zone& zone, const Bilinear& map);
void drawQuad(const Call& call, const Zone& zone, const Quad& dstQuad, const Quad& srcQuad);

// A rectangle of the destination, whose corners come from those of srcQuad.
void drawRectangle(const Call& call, const Box& rect, const Bilinear& map, const Quad& srcQuad);

// Softens the slanted edges of a zone that has been drawn: pixels just outside take a share of their neighbours inside.
void smoothOutline(const Call& call, const Zone& zone);

}  // namespace kuvi::remap
