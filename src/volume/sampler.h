// Samplers: from points in a source volume to a row of destination voxels, four at a time. A sampler knows no geometry;
// the remap reads its points from maps, and the warp computes them. Voxel centres lie on whole numbers.
#pragma once

#include <bit>

#include "interpolation/window.h"
#include "volume/region.h"

namespace kuvi::volume {

// One axis of four points.
struct Coordinates {
  i32x4 index;     // rounded for the nearest neighbour, else truncated
  f32x4 position;  // not for the nearest neighbour

  f32x4 fraction() const { return position - toFloat(index); }
};

struct FourPoints {
  Coordinates x, y, z;
  int inside;  // bit k: point k lies in the region. The coordinates of the others mean nothing.
};

struct Sampler {
  SourcePlanes src;
  Box region;
  kuviInterpolation interpolation;
  ptrdiff_t voxelBytes;
  // Writes those voxels of `groups` times four whose points lie inside.
  void (*run)(const Sampler& sampler, const FourPoints* points, ptrdiff_t groups, uint8_t* dst);
};

// For 8u, 16u and 32f. The interpolation is lowered to one that the volume has enough voxels for.
template <class T>
Sampler samplerFor(SourcePlanes src, Extent volume, Box region, kuviInterpolation interpolation);

// --- Feeding a sampler.

// Tests and splits points given as floats or doubles. Faces belong to the region; a NaN lies outside.
template <class F>
class Locator {
  using Four = kuvi::Four<F>;

 public:
  // Points up to `margin` outside count as lying on the face.
  explicit Locator(const Sampler& sampler, F margin = 0)
      : alongX(sampler.region.x, margin),
        alongY(sampler.region.y, margin),
        alongZ(sampler.region.z, margin),
        rounds(sampler.interpolation == kuvInterpNearest) {}

  // All but `inside`.
  void split(const Four& x, const Four& y, const Four& z, FourPoints& points) const {
    points.x.index = indexOf(x, alongX);
    points.y.index = indexOf(y, alongY);
    points.z.index = indexOf(z, alongZ);
    if (rounds) return;
    points.x.position = positionOf(x, alongX);
    points.y.position = positionOf(y, alongY);
    points.z.position = positionOf(z, alongZ);
  }

  int lanesInside(const Four& x, const Four& y, const Four& z) const {
    return lanesOf(alongX.holds(x) & alongY.holds(y) & alongZ.holds(z));
  }

  // The points that lie outside even if their NaNs don't count.
  int lanesBeyond(const Four& x, const Four& y, const Four& z) const {
    return lanesOf(alongX.excludes(x) | alongY.excludes(y) | alongZ.excludes(z));
  }

 private:
  struct Bounds {
    i32x4 first, last;
    F least, most;

    Bounds(Range s, F margin)
        : first(splat<i32x4>(s.first)),
          last(splat<i32x4>(s.last())),
          least(F(s.first) - margin),
          most(F(s.last()) + margin) {}
    i32x4 holds(const Four& v) const { return within(v, least, most); }
    i32x4 excludes(const Four& v) const { return beyond(v, least, most); }
  };

  i32x4 indexOf(const Four& v, const Bounds& bounds) const {
    const i32x4 index = rounds ? toInteger(v) : truncate(v);
    // What lies just before the first voxel was truncated to the one before.
    if constexpr (std::is_same_v<F, double>) return rounds ? index : max(index, bounds.first);
    // Floats may have rounded a bound above 2^24 outward, as far as 2^31.
    return max(as<i32x4>(min(as<u32x4>(index), as<u32x4>(bounds.last))), bounds.first);
  }

  // No fraction may be negative: 0 beside 1000 would become less than 0.
  f32x4 positionOf(const Four& v, const Bounds& bounds) const {
    if constexpr (std::is_same_v<F, float>) return v;
    else return max(toFloat(v), toFloat(bounds.first));
  }

  Bounds alongX, alongY, alongZ;
  bool rounds;
};

constexpr ptrdiff_t groupsInBatch = 32;

// Batch by batch: locate(first, points, groups) fills in the points of the columns from `first` on, which are sampled.
template <class Locate>
void sampleRow(const Sampler& sampler, ptrdiff_t width, uint8_t* dst, Locate locate) {
  FourPoints points[groupsInBatch];
  for (ptrdiff_t first = 0; first < width; first += 4 * groupsInBatch) {
    const ptrdiff_t count = std::min(4 * groupsInBatch, width - first), groups = (count + 3) / 4;
    locate(first, points, groups);
    points[groups - 1].inside &= allLanes >> (4 * groups - count);
    sampler.run(sampler, points, groups, dst + first * sampler.voxelBytes);
  }
}

// --- For the interpolations' own files.

// Where four windows begin in each of their first `Depth` planes.
template <class T, int Depth>
std::array<Addresses, Depth> windowsAt(const SourcePlanes& src, i32x4 x, i32x4 y, i32x4 z) {
  std::array<Addresses, Depth> corners;
  for (int k = 0; k < 4; ++k) {
    const ptrdiff_t inPlane = y[k] * src.step + x[k] * ptrdiff_t{sizeof(T)};
    for (int d = 0; d < Depth; ++d) corners[d][k] = src.plane(ptrdiff_t{z[k]} + d) + inPlane;
  }
  return corners;
}

// One voxel from each address.
template <class T>
f32x4 voxelsAt(const Addresses& at, ptrdiff_t offset) {
  const auto voxel = [&](int k) { return load<T>(at[k] + offset); };
  if constexpr (std::is_floating_point_v<T>) return f32x4{voxel(0), voxel(1), voxel(2), voxel(3)};
  else return toFloat(i32x4{voxel(0), voxel(1), voxel(2), voxel(3)});
}

// The same points, where those outside have become copies of one inside.
FourPoints allInside(const FourPoints& points);

// A sampler's `run`, from a function that writes four voxels whose points all lie inside.
template <class T, auto fourVoxels>
[[gnu::flatten]] void runOfFours(const Sampler& shared, const FourPoints* points, ptrdiff_t groups, uint8_t* dst) {
  const Sampler sampler = shared;  // a copy, which the stores can't change
  for (; groups > 0; --groups, ++points, dst += 4 * sizeof(T)) {
    if (points->inside == allLanes) [[likely]] {
      fourVoxels(sampler, *points, dst);
    } else if (points->inside) {
      uint8_t voxels[4 * sizeof(T)];
      fourVoxels(sampler, allInside(*points), voxels);
      for (int k = 0; k < 4; ++k)
        if (points->inside >> k & 1) std::memcpy(dst + k * sizeof(T), voxels + k * sizeof(T), sizeof(T));
    }
  }
}

template <class T>
void runCubic(const Sampler& sampler, const FourPoints* points, ptrdiff_t groups, uint8_t* dst);

}  // namespace kuvi::volume
