// Checks of the arguments that describe a warp, for firstError.
#pragma once

#include "frame/block.h"
#include "kuvi/geometry.h"

namespace kuvi {

// Of either width.
template <class Rect>
kuvStatus rectangle(Rect r) {
  return r.x < 0 || r.y < 0 ? kuvStatusBadSize : size({r.width, r.height});
}

// A source needs two pixels each way to interpolate between.
inline kuvStatus twoPixels(Size s) { return require(s.width > 1 && s.height > 1, kuvStatusBadSize); }

inline kuvStatus knownDirection(kuviWarpDirection direction) {
  return require(direction == kuvWarpForward || direction == kuvWarpBackward, kuvStatusBadDirection);
}

// Only affine warps take 64f.
inline kuvStatus knownDataType(kuviDataType type, bool affine) {
  return require(elementBytes(type) > 0 && (affine || type != kuvDataType64f), kuvStatusBadDataType);
}

inline kuvStatus knownInterpolation(kuviInterpolation code) {
  return require(code == kuvInterpNearest || code == kuvInterpLinear || code == kuvInterpCubic,
                 kuvStatusBadInterpolation);
}

}  // namespace kuvi
