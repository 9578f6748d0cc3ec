// What the size queries of the resizers share.
#pragma once

#include "resize/spec.h"

namespace kuvi::resize {

constexpr ptrdiff_t up32(ptrdiff_t n) { return roundedUp(n, 32); }

constexpr ptrdiff_t fixedSpecBytes = headerBytes + 64;

inline ptrdiff_t paddedPositions(Size dst) { return up32(dst.width) + up32(dst.height); }

inline bool isFilter(kuviInterpolation interpolation) {
  return interpolation == kuvInterpLinear || interpolation == kuvInterpCubic || interpolation == kuvInterpLanczos;
}

// 0 passes for a code, but is no mode.
inline kuvStatus knownInterpolation(kuviInterpolation code) {
  const bool known = isFilter(code) || code == kuvInterpNearest || code == kuvInterpSuper || code == 0;
  return require(known, kuvStatusBadInterpolation);
}

// The largest 32-bit number is refused, too.
template <class Out>
bool fits(ptrdiff_t bytes) {
  return bytes < std::numeric_limits<Out>::max();
}

}  // namespace kuvi::resize
