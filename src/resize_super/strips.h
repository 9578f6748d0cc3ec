// Super-sampling of a rectangle whose columns are all computed in one way. It is cut into strips that fit the first
// cache, and each strip goes from top to bottom four rows at a time: row sums, their turn into lanes, the sums across,
// and the turn back into rows.
#pragma once

#include "resize_super/across.h"
#include "resize_super/period.h"

namespace kuvi::resize {

// Both images stand at their first pixel, so that positions count as the specification counts them.
template <class T>
struct Reduction {
  const ResizeSpec& spec;
  Source<T> src;
  Target<T> dst;
  int channels;
  float scale;  // turns a weighted sum into a mean
};

// By the formula if there is one: then the rectangle holds whole groups. Else by the table.
struct Method {
  Order order = Order::ascending;
  bool lowThirds = false;
  Formula formula = {};
};

// Exists for 8u, 16u, 16s and 32f. Reads only pixels that the rectangle covers.
template <class T>
void reduceInStrips(const Reduction<T>& job, Rect area, Method method);

}  // namespace kuvi::resize
