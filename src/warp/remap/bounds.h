// Where a quadrangle lies with respect to a closed rectangle.
#pragma once

#include "warp/quad.h"

namespace kuvi::warp::remap {

inline bool liesWithin(const Quad& quad, const Bounds& r) {
  const Bounds box = quadBound(quad);
  return box.x0 >= r.x0 && box.y0 >= r.y0 && box.x1 <= r.x1 && box.y1 <= r.y1;
}

// Judged by its bounding box.
inline bool misses(const Quad& quad, const Bounds& r) {
  const Bounds box = quadBound(quad);
  return box.x0 > r.x1 || box.y0 > r.y1 || box.x1 < r.x0 || box.y1 < r.y0;
}

inline bool isDrawable(const Quad& quad) { return isConvex(checkFiniteQuad(quad)); }

}  // namespace kuvi::warp::remap
