// The two steps of smooth edges: the pairs of pixels that an edge passes between, and their mix.
#pragma once

#include <type_traits>

#include "frame/vec.h"
#include "geometry/quad.h"

namespace kuvi {

struct Position {
  int64_t x, y;
  bool operator==(const Position&) const = default;
};

// The outside pixel keeps the weight of its own distance from the edge.
struct Crossing {
  Position outside, inside;
  double outsideWeight, insideWeight;
  bool first, last;  // of the edge's rows or columns, counted upwards
};

// Calls visit(crossing) for the edge from p to q of an outline that was cut to `clip`: row by row if it is steep, else
// column by column. Passes over edges that are level or upright but for their rounding, over where the edge meets a
// pixel's centre, and where a pixel of the pair lies outside `clip`.
template <class Visit>
void eachCrossing(Point p, Point q, bool clockwise, const Box& clip, Visit visit) {
  if (std::min(std::abs(q.x - p.x), std::abs(q.y - p.y)) <= hair) return;
  const bool steep = std::abs(q.y - p.y) > std::abs(q.x - p.x);
  // From here on the edge is walked along y: a shallow one is mirrored in the diagonal, which reverses its sense.
  if (!steep) p = {p.y, p.x}, q = {q.y, q.x};
  const bool insideIsLower = (clockwise == steep) == (q.y > p.y);
  const auto position = [steep](double across, int64_t along) {
    const int64_t whole = limited(across, -1, INT64_C(1) << 32);
    return steep ? Position{whole, along} : Position{along, whole};
  };

  const double slope = (q.x - p.x) / (q.y - p.y);
  const int64_t end = (steep ? clip.y1 : clip.x1) + 1;
  const int64_t first = limited(std::ceil(std::min(p.y, q.y)), -1, end);
  const int64_t last = limited(std::floor(std::max(p.y, q.y)), -1, end);
  for (int64_t k = first; k <= last; ++k) {
    const double t = (double(k) - p.y) * slope + p.x;
    const double in = insideIsLower ? std::floor(t) : std::ceil(t), out = insideIsLower ? std::ceil(t) : std::floor(t);
    const Crossing c{position(out, k), position(in, k), std::abs(t - out), std::abs(t - in), k == first, k == last};
    if (t != in && clip.holds(c.outside.x, c.outside.y) && clip.holds(c.inside.x, c.inside.y)) visit(c);
  }
}

// Mixes `elements` neighbouring elements of the inside pixel into the outside one. Halves go away from zero.
template <class T>
void blendPixels(uint8_t* outside, const uint8_t* inside, int elements, double outsideWeight, double insideWeight) {
  for (size_t at = 0; at < elements * sizeof(T); at += sizeof(T)) {
    double mix = load<T>(outside + at) * outsideWeight + load<T>(inside + at) * insideWeight;
    if constexpr (std::is_integral_v<T>) mix += mix > 0 ? 0.5 : -0.5;
    store(outside + at, static_cast<T>(mix));
  }
}

}  // namespace kuvi
