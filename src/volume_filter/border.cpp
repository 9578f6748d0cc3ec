// A volume copied into a larger one, with a constant or a replicated border around it.
#include "kuvi/volume_filter.h"
#include "volume_filter/bordered.h"

namespace kuvi::volume_filter {
namespace {

// The borders before the source; those behind it are what the destination leaves.
struct Margins {
  // Top comes first here, as in the exports' arguments, while the reach given to BorderedVolume
  // starts with left. Both are filled by position, so neither order can change alone.
  ptrdiff_t top, left, front;
};

template <class Byte>
kuvStatus stepsOf(const Planes<Byte>& planes) {
  // Equal steps pass this comparison, as planes of a single row may have them.
  return planes.planeStep < planes.step ? kuvStatusBadStep : steps(planes.step);
}

// E is a voxel's size in bytes. Voxels move as bits, so 16u and 16s share one instance.
template <int E>
kuvStatus copyWithBorder(const SourcePlanes& src, Extent inner, const TargetPlanes& dst, Extent outer, Margins before,
                         kuviBorderType kind, const void* pValue) {
  const auto notNegative = [](auto... width) { return ((width < 0) || ...) ? kuvStatusBadSize : kuvStatusOk; };
  if (kuvStatus error = firstError(pointers(src.first, dst.first), volumeSize(inner), volumeSize(outer), stepsOf(src),
                                   stepsOf(dst), notNegative(before.left, before.top, before.front),
                                   borderValue(kind, pValue)))
    return error;
  const Extent spare(outer.width - inner.width, outer.height - inner.height, outer.depth - inner.depth);
  // This also catches a destination smaller than the source: its spare is negative, and the
  // margins are known to be at least 0 by now.
  if (before.left > spare.width || before.top > spare.height || before.front > spare.depth) return kuvStatusBadSize;

  // The reaches behind are what remains, so that left, source and right add up to the
  // destination's width. With widths of 10 and 16 and a left border of 2, the spare is 6 and the
  // right border 4.
  const BorderedVolume<E> source(src, inner,
                                 {before.left, before.top, spare.width - before.left, spare.height - before.top},
                                 {before.front, spare.depth - before.front}, kind, pValue);
  for (ptrdiff_t z = 0; z < outer.depth; ++z) {
    // Planes and rows count from the source's first voxel, so the front border has negative
    // positions. With a front of 2, z = 0 asks for plane -2, which a replicated border takes from
    // plane 0.
    const BorderedPlane plane = source.plane(z - before.front);
    for (ptrdiff_t y = 0; y < outer.height; ++y) plane.copyRow(y - before.top, dst.row(y, z));
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume_filter

using namespace kuvi;
using namespace kuvi::volume_filter;

// The trailing arguments declare the parameter that only the constant form has, and __VA_OPT__
// drops the comma where there is none. L picks the integer and size types.
#define KUVI_COPY(NAME, T, L, KIND, VALUE, ...)                                                                     \
  kuvStatus kuvrCopy##NAME##Border_##T##_C1V##L(const px_##T* pSrc, Int##L srcPlaneStep, Int##L srcStep,            \
                                                Roi3D##L srcRoiVolume, px_##T* pDst, Int##L dstPlaneStep,           \
                                                Int##L dstStep, Roi3D##L dstRoiVolume, Int##L topBorderHeight,      \
                                                Int##L leftBorderWidth,                                             \
                                                Int##L frontBorderDepth __VA_OPT__(, ) __VA_ARGS__) {               \
    return copyWithBorder<sizeof(px_##T)>(SourcePlanes::stacked(pSrc, srcPlaneStep, srcStep), srcRoiVolume,         \
                                          TargetPlanes::stacked(pDst, dstPlaneStep, dstStep), dstRoiVolume,         \
                                          {topBorderHeight, leftBorderWidth, frontBorderDepth}, KIND,               \
                                          VALUE);                                                                   \
  }
#define KUVI_COPIES(T, L)                                                 \
  KUVI_COPY(Const, T, L, kuvBorderConstant, pValue, const px_##T* pValue) \
  KUVI_COPY(Replicate, T, L, kuvBorderReplicate, nullptr)

// clang-format off
KUVI_COPIES(8u, ) KUVI_COPIES(8u, _L)
KUVI_COPIES(16u, ) KUVI_COPIES(16u, _L)
KUVI_COPIES(16s, ) KUVI_COPIES(16s, _L)
KUVI_COPIES(32f, ) KUVI_COPIES(32f, _L)
KUVI_COPIES(64f, ) KUVI_COPIES(64f, _L)
// clang-format on
#undef KUVI_COPIES
#undef KUVI_COPY
