// Where a quadrangle lies with respect to a closed rectangle.
#pragma once

#include "warp/quad.h"

namespace kuvi::remap {

inline bool liesWithin(const warp::Quad& quad, const warp::Bounds& r) {
  const warp::Bounds box = warp::quadBound(quad);
  return box.x0 >= r.x0 && box.y0 >= r.y0 && box.x1 <= r.x1 && box.y1 <= r.y1;
}

// Judged by its bounding box.
inline bool misses(const warp::Quad& quad, const warp::Bounds& r) {
  const warp::Bounds box = warp::quadBound(quad);
  return box.x0 > r.x1 || box.y0 > r.y1 || box.x1 < r.x0 || box.y1 < r.y0;
}

inline bool isDrawable(const warp::Quad& quad) { return warp::isConvex(warp::checkFiniteQuad(quad)); }

}  // namespace kuvi::remap
