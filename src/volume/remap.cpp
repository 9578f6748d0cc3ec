// The remap of volumes: the source sampled at the points that three maps name.
#include "kuvi/remap.h"

#include "kuvi/volume.h"
#include "volume/sampler.h"

namespace kuvi::volume {
namespace {

// Fills a destination volume by sampling the source at coordinates read from three maps, one entry
// of each per destination voxel. The exports wrap stacked or listed planes in the same plane types
// and call remapVolume, which checks the arguments, hands a source of one plane to the image
// function, and otherwise cuts the region to the volume and builds a sampler for remapRows. That
// walks the destination rows and gives sampleRow a callback, which turns map entries into points,
// four at a time.
struct Maps {
  SourcePlanes x, y, z;
};

// The coordinates of the columns from i on. Those behind the row's end lie outside every region.
f32x4 fourFrom(const uint8_t* map, ptrdiff_t i, ptrdiff_t width) {
  // Four entries can be loaded at once while they all belong to the row. With a width of 10, the
  // group at 8 takes the path below: it reads entries 8 and 9 and gets -1 for the other two.
  if (i + 4 <= width) [[likely]]
    return load<f32x4>(map + i * sizeof(float));
  const auto at = [&](ptrdiff_t k) { return k < width ? load<float>(map + k * sizeof(float)) : -1.f; };
  // The last lane needs no test: i + 4 > width means that column i + 3 is behind the end.
  return f32x4{at(i), at(i + 1), at(i + 2), -1};
}

// Bit k of `lanes` stands for voxel k, so 0b0101 clears the voxels 0 and 2 and leaves 1 and 3 as
// they are.
[[gnu::noinline]] void clearVoxels(int lanes, uint8_t* dst, ptrdiff_t voxelBytes) {
  for (int k = 0; k < 4; ++k)
    if (lanes >> k & 1) std::memset(dst + k * voxelBytes, 0, voxelBytes);
}

[[gnu::flatten, gnu::noinline]] void remapRows(const Sampler& sampler, const Maps& maps, TargetPlanes dst,
                                               Extent size) {
  const Locator<float> locator(sampler);
  // Cubic interpolation takes a NaN for a point so far from all taps that their weights are 0.
  const bool nanGivesZero = isCubic(sampler.interpolation);
  for (ptrdiff_t k = 0; k < size.depth; ++k) {
    for (ptrdiff_t j = 0; j < size.height; ++j) {
      const uint8_t *const xs = maps.x.row(j, k), *const ys = maps.y.row(j, k), *const zs = maps.z.row(j, k);
      uint8_t* const row = dst.row(j, k);
      sampleRow(sampler, size.width, row, [&](ptrdiff_t i, FourPoints* points, ptrdiff_t groups) {
        for (; groups > 0; --groups, ++points, i += 4) {
          const f32x4 x = fourFrom(xs, i, size.width), y = fourFrom(ys, i, size.width), z = fourFrom(zs, i, size.width);
          locator.split(x, y, z, *points);
          points->inside = locator.lanesInside(x, y, z);
          if (!nanGivesZero) continue;
          // Comparisons with a NaN are false, so its lane is neither inside nor beyond. If lanes 0
          // and 1 are inside and 2 is beyond, lane 3 is left and gets its zero here. The -1 behind
          // the row's end is no NaN, so nothing is cleared there.
          const int withNan = allLanes & ~(points->inside | locator.lanesBeyond(x, y, z));
          if (withNan) clearVoxels(withNan, row + i * sampler.voxelBytes, sampler.voxelBytes);
        }
      });
    }
  }
}

// Through this pointer remapVolume deduces T, which its other parameters, planes of bytes, don't
// tell.
template <class T>
using RemapImage = kuvStatus(const T*, kuviSize, int32_t, kuviRect*, const float*, int32_t, const float*, int32_t, T*,
                             int32_t, kuviSize, kuviInterpolation);

template <class T>
kuvStatus remapVolume(RemapImage<T>* remapImage, SourcePlanes src, VolumeSize srcVolume, VolumeRegion srcVoi,
                      const Maps& maps, TargetPlanes dst, VolumeSize dstVolume, kuviInterpolation interpolation) {
  if (kuvStatus error = firstError(volumePointers(src, dst, maps.x, maps.y, maps.z), volumeSize(srcVolume),
                                   validRegion(srcVoi), volumeSize(dstVolume), knownInterpolation(interpolation)))
    return error;
  // The z map and the z range of the region must pass the checks above, but play no further part
  // here.
  if (srcVolume.depth == 1) {
    kuviRect roi = planeOf(srcVoi);
    return remapImage(reinterpret_cast<const T*>(src.plane(0)), planeOf(srcVolume), int32_t(src.step), &roi,
                      reinterpret_cast<const float*>(maps.x.plane(0)), int32_t(maps.x.step),
                      reinterpret_cast<const float*>(maps.y.plane(0)), int32_t(maps.y.step),
                      reinterpret_cast<T*>(dst.plane(0)), int32_t(dst.step), planeOf(dstVolume), interpolation);
  }
  // In a volume 100 wide, a region of 20 columns from 90 on is cut to 90 to 99; one from 120 on is
  // empty and gives the status below.
  const Box region = cutTo(srcVolume, srcVoi);
  if (region.empty()) return kuvStatusNoVolumeIntersection;
  remapRows(samplerFor<T>(src, srcVolume, region, interpolation), maps, dst, dstVolume);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume

using namespace kuvi;
using namespace kuvi::volume;

#define KUVI_REMAP(T) \
  kuvStatus kuvrRemap_##T##_C1V(const px_##T* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep, \
      VolumeRegion srcVoi, const float* pxMap, const float* pyMap, const float* pzMap, int32_t mapStep, \
      int32_t mapPlaneStep, px_##T* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeSize dstVolume, \
      kuviInterpolation interpolation) { \
    const auto map = [&](const float* p) { return SourcePlanes::stacked(p, mapPlaneStep, mapStep); }; \
    return remapVolume(kuviRemap_##T##_C1R, SourcePlanes::stacked(pSrc, srcPlaneStep, srcStep), srcVolume, srcVoi, \
        {map(pxMap), map(pyMap), map(pzMap)}, TargetPlanes::stacked(pDst, dstPlaneStep, dstStep), dstVolume, \
        interpolation); \
  } \
  kuvStatus kuvrRemap_##T##_C1PV(const px_##T* const* pSrc, VolumeSize srcVolume, int32_t srcStep, \
      VolumeRegion srcVoi, const float* const* pxMap, const float* const* pyMap, const float* const* pzMap, \
      int32_t mapStep, px_##T* const* pDst, int32_t dstStep, VolumeSize dstVolume, kuviInterpolation interpolation) { \
    const auto map = [&](const float* const* p) { return SourcePlanes::listed(p, mapStep); }; \
    return remapVolume(kuviRemap_##T##_C1R, SourcePlanes::listed(pSrc, srcStep), srcVolume, srcVoi, \
        {map(pxMap), map(pyMap), map(pzMap)}, TargetPlanes::listed(pDst, dstStep), dstVolume, interpolation); \
  }
// clang-format off
KUVI_REMAP(8u) KUVI_REMAP(16u) KUVI_REMAP(32f)
// clang-format on
#undef KUVI_REMAP
