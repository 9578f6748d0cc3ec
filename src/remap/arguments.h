// The arguments that the remap and the bilinear warps have in common: a region in a source image, and an interpolation
// that may carry the flag for smooth edges.
#pragma once

#include <algorithm>
#include <initializer_list>

#include "geometry/checks.h"
#include "remap/sampler.h"

namespace kuvi::remap {

inline kuviInterpolation codeOf(kuviInterpolation interpolation) { return interpolation & ~kuvInterpSmoothEdge; }
inline bool asksForSmoothEdge(kuviInterpolation interpolation) { return interpolation & kuvInterpSmoothEdge; }

// --- Checks, for firstError.

inline kuvStatus oneOf(kuviInterpolation code, std::initializer_list<kuviInterpolation> known) {
  return std::find(known.begin(), known.end(), code) == known.end() ? kuvStatusBadInterpolation : kuvStatusOk;
}

inline kuvStatus beginsInside(kuviRect r, kuviSize image) {
  return r.x >= image.width || r.y >= image.height ? kuvStatusNoIntersection : kuvStatusOk;
}

// --- Once these have passed.

inline kuviRect cutTo(kuviRect r, kuviSize image) {
  return {r.x, r.y, std::min(r.width, image.width - r.x), std::min(r.height, image.height - r.y)};
}

inline SampledImage sampledImage(Source<uint8_t> src, kuviSize size, kuviRect cut) {
  return {src.data, src.step, size.width - 1, size.height - 1, pixelsOf(cut)};
}

}  // namespace kuvi::remap
