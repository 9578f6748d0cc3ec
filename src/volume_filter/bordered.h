// A volume with what lies around it. The rule of frame/bordered.h holds on three axes: the region first grows by the
// window's reach on each side that is marked as in memory, and that box is extended as the border's kind says.
#pragma once

#include "frame/bordered.h"
#include "volume_filter/windows.h"

namespace kuvi {

// The sizes of an export's two forms, beside Roi and Roi_L.
using Roi3D = VolumeSize;
using Roi3D_L = VolumeSizeL;

}  // namespace kuvi

namespace kuvi::volume_filter {

// How many planes lie before and behind a region.
struct DepthReach {
  ptrdiff_t front, back;
};

// One plane of an extended volume.
struct BorderedPlane {
  const BorderedSource image;
  const bool constant;  // all of it is the border's value

  // Writes row y with its left and right borders.
  void copyRow(ptrdiff_t y, uint8_t* dst) const { image.copyRow(constant ? image.memory.y - 1 : y, dst); }
  // What it is copied from.
  const uint8_t* rowInMemory(ptrdiff_t y) const { return image.from(0, image.rowRead(y)).data; }
};

// Voxels of E bytes, which move as bits. Positions count from the region's first voxel.
template <int E>
class BorderedVolume {
 public:
  BorderedVolume(const SourcePlanes& source, Extent region, Reach inPlane, DepthReach inDepth, kuviBorderType border,
                 const void* pValue)
      : planes(source),
        size(region),
        reach(inPlane),
        type(border),
        taken{border & kuvBorderInMemFront ? inDepth.front : 0, border & kuvBorderInMemBack ? inDepth.back : 0} {
    if (kindOf(type) == kuvBorderConstant) std::memcpy(&value, pValue, E);
  }

  BorderedPlane plane(ptrdiff_t z) const {
    const ptrdiff_t read = borderPosition(kindOf(type), taken.front + z, taken.front + size.depth + taken.back);
    const Source<Pixel<E>> image(planes.plane(read - taken.front), planes.step);
    return {{image, size.plane(), reach, type, &value}, kindOf(type) == kuvBorderConstant && read != taken.front + z};
  }

 private:
  SourcePlanes planes;
  Extent size;
  Reach reach;
  kuviBorderType type;
  DepthReach taken;  // from the caller's memory
  Pixel<E> value{};
};

// What a call of the convolution or the median says about its volumes.
struct BorderedCall {
  SourcePlanes source;
  TargetPlanes target;
  Extent region;
  kuviBorderType border;
  const void* pValue;
  const void* pSpec;
  uint8_t* buffer;
};

// The checks of both. The region's depth isn't among them, nor are the border's bits beyond its kind and sides.
inline kuvStatus check(const BorderedCall& call) {
  const kuvStatus border = call.border == kuvBorderInMem3D ? kuvStatusOk : borderWithMirror(kindOf(call.border));
  return firstError(pointers(call.source.first, call.target.first, call.pSpec, call.buffer),
                    steps(call.source.planeStep, call.source.step, call.target.planeStep, call.target.step),
                    size(call.region.plane()), border, borderValue(call.border, call.pValue));
}

// Windows are centred on their results. An even side reaches one further to the left, the top or the front.
inline Corner centred(Extent window) { return {-(window.width / 2), -(window.height / 2), -(window.depth / 2)}; }

// Whether the caller's memory holds every side that such windows reach.
inline bool holdsAllWindows(kuviBorderType border, Extent window) {
  const auto holds = [border](ptrdiff_t side, int before, int behind) {
    return (side < 2 || border & before) && (side < 3 || border & behind);
  };
  return holds(window.width, kuvBorderInMemLeft, kuvBorderInMemRight) &&
         holds(window.height, kuvBorderInMemTop, kuvBorderInMemBottom) &&
         holds(window.depth, kuvBorderInMemFront, kuvBorderInMemBack);
}

// Calls kernel(windows, y, z) for each row of the region, with windows in a ring of as many bordered planes as they are
// deep. The ring takes no more room than the whole bordered region would.
//
// The ring's planes are interleaved row by row, so all rows of a window lie end to end. They are only a band high, to
// stay in the cache, and a row enters just before it is needed, so that fetching and arithmetic overlap.
template <int E, class Kernel>
void eachRowInRing(const BorderedCall& call, Extent window, uint8_t* ring, Kernel&& kernel) {
  constexpr ptrdiff_t cacheBytes = 256 << 10, rowsAhead = 4;
  const Extent region = call.region;
  if (region.depth < 1) return;
  const Corner corner = centred(window);
  const BorderedVolume<E> source(call.source, region,
                                 {-corner.x, -corner.y, (window.width - 1) / 2, (window.height - 1) / 2},
                                 {-corner.z, (window.depth - 1) / 2}, call.border, call.pValue);
  const ptrdiff_t rowBytes = (region.width + window.width - 1) * E;
  const SourcePlanes held = SourcePlanes::stacked(ring, rowBytes, window.depth * rowBytes);
  const ptrdiff_t bandHeight = std::max(cacheBytes / held.step, 8 * window.height);

  for (ptrdiff_t top = 0; top < region.height; top += bandHeight) {
    const ptrdiff_t rows = std::min(bandHeight, region.height - top) + window.height - 1;
    for (ptrdiff_t entering = 0; entering < region.depth + window.depth - 1; ++entering) {
      const BorderedPlane plane = source.plane(corner.z + entering);
      const ptrdiff_t place = entering % window.depth, oldest = (entering + 1) % window.depth;
      for (ptrdiff_t row = 0; row < rows; ++row) {
        plane.copyRow(corner.y + top + row, ring + row * held.step + place * rowBytes);
        // The windows that this row has completed, if any.
        const ptrdiff_t y = row - (window.height - 1), z = entering - (window.depth - 1);
        if (y < 0 || z < 0) continue;
        const uint8_t* const upcoming = plane.rowInMemory(corner.y + top + row + rowsAhead);
        kernel(Windows{window, held, oldest, y * held.step, window.depth, upcoming}, top + y, z);
      }
    }
  }
}

}  // namespace kuvi::volume_filter

// The arguments of such an export, and the call that they make. L is `_L` or nothing.
#define KUVI_BORDERED_PARAMETERS(T, L, SPEC)                                                                  \
  const px_##T *pSrc, Int##L srcPlaneStep, Int##L srcStep, px_##T *pDst, Int##L dstPlaneStep, Int##L dstStep, \
      Roi3D##L dstRoiVolume, kuviBorderType borderType, const px_##T *pBorderValue, const SPEC *pSpec,        \
      uint8_t *pBuffer
#define KUVI_BORDERED_CALL                                                                                  \
  BorderedCall {                                                                                            \
    SourcePlanes::stacked(pSrc, srcPlaneStep, srcStep), TargetPlanes::stacked(pDst, dstPlaneStep, dstStep), \
        dstRoiVolume, borderType, pBorderValue, pSpec, pBuffer                                              \
  }
