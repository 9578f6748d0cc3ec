// Regions of volumes, and the checks and small rules that the resize, the remap and the warp share.
#pragma once

#include <algorithm>

#include "frame/block.h"
#include "frame/volume.h"

namespace kuvi::volume {

struct Box {
  Range x, y, z;
  bool empty() const { return x.empty() || y.empty() || z.empty(); }
};

inline Box boxOf(VolumeRegion r) {
  const auto range = [](ptrdiff_t first, ptrdiff_t count) { return Range{first, first + count}; };
  return {range(r.x, r.width), range(r.y, r.height), range(r.z, r.depth)};
}

// The part of a region that lies in the volume; empty if it begins outside.
inline Box cutTo(Extent volume, VolumeRegion region) {
  Box box = boxOf(region);
  box.x.end = std::min(box.x.end, volume.width);
  box.y.end = std::min(box.y.end, volume.height);
  box.z.end = std::min(box.z.end, volume.depth);
  return box;
}

// What the functions for images take in place of a volume of one plane.
inline kuviSize planeOf(VolumeSize s) { return {s.width, s.height}; }
inline kuviRect planeOf(VolumeRegion r) { return {r.x, r.y, r.width, r.height}; }

// A step without the bytes that make no whole element, rounded down.
template <class T>
ptrdiff_t inWholeElements(ptrdiff_t step) {
  return step & -ptrdiff_t{sizeof(T)};
}

inline bool isCubic(kuviInterpolation code) { return code >= kuvInterpCubicLagrange && code <= kuvInterpCubicB05C03; }

// Added before truncating, it also lifts what rounding has left just short of a half.
inline constexpr double generousHalf = 0.5000001;

// --- Checks for firstError.

template <class... Byte>
kuvStatus volumePointers(const Planes<Byte>&... planes) {
  return require(((planes.first || planes.list) && ...), kuvStatusNullPointer);
}

inline kuvStatus validRegion(VolumeRegion r) {
  return r.x < 0 || r.y < 0 || r.z < 0 ? kuvStatusBadSize : volumeSize({r.width, r.height, r.depth});
}

inline kuvStatus knownInterpolation(kuviInterpolation code) {
  return require(code == kuvInterpNearest || code == kuvInterpLinear || isCubic(code), kuvStatusBadInterpolation);
}

}  // namespace kuvi::volume
