// The tables of super-sampling. An axis that is reduced by p : q repeats itself every q destination positions, so its
// tables hold the first such period: for each position `taps` source pixels, and the length of each that it covers.
// A position with fewer pixels is filled up with entries of weight 0, which need not name a pixel of the source.
#pragma once

#include "resize/spec.h"

namespace kuvi::resize {

inline bool isScaled(const ResizeAxisSpec& axis) { return axis.srcLen != axis.dstLen; }
inline float inverseRatio(const ResizeAxisSpec& axis) {
  return static_cast<float>(axis.dstLenReduced) / static_cast<float>(axis.srcLenReduced);
}

// A share of a pixel up to this length counts as none.
constexpr double leastShare = 1e-7;

// A shift below this counts as none, and a position this close to a pixel's edge lies on it.
constexpr double nearness = 1e-10;

// The displacement of the destination's grid, in destination pixels.
struct Shift {
  double x, y;
  bool smoothEdge;
};

// Fills a specification with its tables. The sizes have passed their checks.
void buildSuperSpec(uint32_t id, Size src, Size dst, ResizeSpec* pSpec, Shift shift = {});

// Neighbouring source pixels under one position. Those between the first and the last are covered whole.
struct Cover {
  ptrdiff_t first, count;
  float firstShare, lastShare;

  ptrdiff_t end() const { return first + count; }
  // Those that are covered whole.
  ptrdiff_t whole() const { return count - (firstShare != 1) - (lastShare != 1); }
};

// The entries of one destination position, with pixels counted in the whole source.
class Entries {
 public:
  Entries(const ResizeSpec& spec, const ResizeAxisSpec& axis, ptrdiff_t position)
      : taps(axis.taps),
        p(axis.srcLenReduced),
        tableLength(taps * axis.dstLenReduced),
        indices(spec.table(axis.indexTable)),
        weights(spec.table(axis.weights)),
        periodStart(position / axis.dstLenReduced * p),
        entry(position % axis.dstLenReduced * taps) {}

  ptrdiff_t pixel(ptrdiff_t tap) const { return periodStart + load<int32_t>(indices + 4 * (entry + tap)); }
  float weight(ptrdiff_t tap) const { return load<float>(weights + 4 * (entry + tap)); }

  Cover cover() const {
    const ptrdiff_t first = weight(0) == 0 ? 1 : 0;
    ptrdiff_t last = taps - 1;
    while (weight(last) == 0) --last;
    return {pixel(first), last - first + 1, weight(first), weight(last)};
  }

  // On to the next position.
  void advance() {
    entry += taps;
    if (entry < tableLength) return;
    entry = 0;
    periodStart += p;
  }

  const ptrdiff_t taps;

 private:
  const ptrdiff_t p, tableLength;
  const uint8_t *const indices, *const weights;
  ptrdiff_t periodStart, entry;
};

}  // namespace kuvi::resize
