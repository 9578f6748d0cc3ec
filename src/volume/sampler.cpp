// The nearest and the trilinear sampler, and the choice of a sampler.
#include "volume/sampler.h"

namespace kuvi::volume {
namespace {

// Copies voxels bit for bit, with no trip through floats. It reads only the indices, which Locator
// has already rounded for this interpolation.
template <class T>
void nearest(const Sampler& sampler, const FourPoints& points, uint8_t* dst) {
  const Addresses at = windowsAt<T, 1>(sampler.src, points.x.index, points.y.index, points.z.index)[0];
  for (int k = 0; k < 4; ++k) std::memcpy(dst + k * sizeof(T), at[k], sizeof(T));
}

// --- Trilinear.

// A point on the region's last face takes the pair before it, with the fraction 1.
Coordinates firstOfPair(Coordinates c, Range region) {
  // fraction() subtracts the index from the unchanged position, so lowering index 9 to 8 makes a
  // point at 9.0 weigh its second voxel with 1, and voxel 10 is not read. The max keeps a region
  // one voxel thick on its own voxel.
  return {min(c.index, splat<i32x4>(std::max(region.first, region.last() - 1))), c.position};
}

// Along an axis where the region is one voxel thick there is no pair, and that voxel counts alone. Only a `Thin`
// sampler looks for such axes.
template <class T, bool Thin>
void trilinear(const Sampler& sampler, const FourPoints& points, uint8_t* dst) {
  const Box& region = sampler.region;
  // Constantly false when `Thin` is, so the common sampler doesn't test its axes.
  const auto single = [](Range axis) { return Thin && axis.count() == 1; };
  const Coordinates x = firstOfPair(points.x, region.x), y = firstOfPair(points.y, region.y),
                    z = firstOfPair(points.z, region.z);

  const auto inRow = [&](const Addresses& at, int row) {
    if (single(region.x)) return voxelsAt<T>(at, row * sampler.src.step);
    const auto pair = TapsOfFourPixels<T>{at, sampler.src.step}.template row<2>(row);
    return byShares(pair[0], pair[1], x.fraction());
  };
  const auto inPlane = [&](const Addresses& at) {
    return single(region.y) ? inRow(at, 0) : byShares(inRow(at, 0), inRow(at, 1), y.fraction());
  };
  // Blends along x, then y, then z, for four points at once: seven blends if no axis is single.
  const auto inVolume = [&] {
    if (single(region.z)) return inPlane(windowsAt<T, 1>(sampler.src, x.index, y.index, z.index)[0]);
    const auto planes = windowsAt<T, 2>(sampler.src, x.index, y.index, z.index);
    return byShares(inPlane(planes[0]), inPlane(planes[1]), z.fraction());
  };
  storeOneChannel<T>(dst, inVolume());
}

// Goes by the thinnest side of the whole volume, not of the region: with 3 planes cubic becomes
// linear, with 1 everything becomes nearest.
kuviInterpolation loweredFor(Extent volume, kuviInterpolation code) {
  const ptrdiff_t side = std::min({volume.width, volume.height, volume.depth});
  if (side < 2) return kuvInterpNearest;
  return side < 4 && isCubic(code) ? kuvInterpLinear : code;
}

}  // namespace

// At least one bit of `inside` must be set, or `model` would be 32 and no lane; runOfFours skips
// empty groups. With inside = 6, lanes 0 and 3 become copies of lane 1, so their meaningless
// indices never form an address.
[[gnu::noinline]] FourPoints allInside(const FourPoints& points) {
  const int model = std::countr_zero(static_cast<unsigned>(points.inside));
  const i32x4 inside = (points.inside & i32x4{1, 2, 4, 8}) != 0;
  const auto filled = [&](const Coordinates& c) {
    return Coordinates{inside ? c.index : splat<i32x4>(c.index[model]),
                       inside ? c.position : splat<f32x4>(c.position[model])};
  };
  return {filled(points.x), filled(points.y), filled(points.z), allLanes};
}

template <class T>
Sampler samplerFor(SourcePlanes src, Extent volume, Box region, kuviInterpolation interpolation) {
  src.step = inWholeElements<T>(src.step);
  const kuviInterpolation code = loweredFor(volume, interpolation);
  // A thick volume can still have a region one voxel thin, so lowering the interpolation doesn't
  // settle this.
  const bool thin = std::min({region.x.count(), region.y.count(), region.z.count()}) == 1;
  const auto run = code == kuvInterpNearest ? runOfFours<T, nearest<T>>
                   : isCubic(code)          ? runCubic<T>
                   : thin                   ? runOfFours<T, trilinear<T, true>>
                                            : runOfFours<T, trilinear<T, false>>;
  // Keeps the lowered code, because Locator decides by it whether to round or truncate, which must
  // suit `run`.
  return {src, region, code, sizeof(T), run};
}

template Sampler samplerFor<uint8_t>(SourcePlanes, Extent, Box, kuviInterpolation);
template Sampler samplerFor<uint16_t>(SourcePlanes, Extent, Box, kuviInterpolation);
template Sampler samplerFor<float>(SourcePlanes, Extent, Box, kuviInterpolation);

}  // namespace kuvi::volume
