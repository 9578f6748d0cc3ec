// The resize of volumes: which voxels it writes, its work buffer, the nearest neighbour, and the exports.
#include "volume/resize.h"

#include "frame/float_control.h"
#include "kuvi/volume.h"

namespace kuvi::volume {
namespace {

// --- Which voxels are written.

// destination = source * factor + shift
struct Scale {
  double factor, shift;

  // A NaN or an infinity fails here, as does a factor of 0 or less: backward divides by the
  // factor, and imageOf needs the mapped ends to keep their order.
  bool usable() const { return isFinite(factor) && isFinite(shift) && factor > 0; }

  // The voxels within `limits` whose centres lie in the image of `source`, or on one of its ends.
  Range imageOf(Range source, Range limits) const {
    // The clamp comes before the conversion to an integer, which is undefined for a double out of
    // range. As no limit is negative, the truncation below rounds down.
    const auto mapped = [&](ptrdiff_t bound) {
      return std::clamp<double>(static_cast<double>(bound) * factor + shift, limits.first, limits.end);
    };
    // Voxel d has its centre at d + 0.5. Source columns 5 to 14 with factor 0.5 and no shift map
    // to 2.5 and 7.5; the sums truncate to 2 and 8, so voxels 2 to 7 are written, and the centres
    // of the first and last lie just on the ends. With 0.5 in both places, voxel 2 would be lost.
    return {static_cast<ptrdiff_t>(mapped(source.first) + 0.4999999999),
            static_cast<ptrdiff_t>(mapped(source.end) + 0.5000000001)};
  }

  // The inverse of the scale: with factor 2 and shift 3, destination 7 goes back to 7 / 2 - 3 / 2
  // = 2. resizeVolume passes the side of the whole volume, not that of the region.
  Mapping backward(Range written, ptrdiff_t sourceSide) const {
    return {written, sourceSide - 1, 1 / factor, -shift / factor};
  }
};

// The query for the cuboid and the run both take their voxels from imageOf, so they round alike.
struct Scales {
  Scale x, y, z;

  kuvStatus check() const { return require(x.usable() && y.usable() && z.usable(), kuvStatusBadFactor); }
  // The same in every rounding mode: callers make room for what they were told. Not inlined, lest it leave the scope.
  [[gnu::noinline]] Box imageOf(const Box& source, const Box& limits) const {
    const NearestScope scope;
    return {x.imageOf(source.x, limits.x), y.imageOf(source.y, limits.y), z.imageOf(source.z, limits.z)};
  }
};

kuvStatus getCuboid(VolumeRegion srcVoi, VolumeRegion* pDstCuboid, Scales scales, kuviInterpolation interpolation) {
  if (kuvStatus error = firstError(pointers(pDstCuboid), validRegion(srcVoi), scales.check(),
                                   knownInterpolation(interpolation)))
    return error;
  // The end is one more than an int32_t holds, so a box that reaches it is known to be too large.
  // The sum is formed in ptrdiff_t, as it would overflow an int32_t.
  constexpr Range limits = {0, ptrdiff_t{INT32_MAX} + 1};
  const Box box = scales.imageOf(boxOf(srcVoi), {limits, limits, limits});
  // An image wholly past the limit is clamped to it at both ends and has a count of 0 too. The
  // second condition leaves it to the next check, which calls it too large rather than empty.
  for (Range axis : {box.x, box.y, box.z})
    if (axis.count() < 1 && axis.end < limits.end) return kuvStatusNothingToDo;
  if (std::max({box.x.end, box.y.end, box.z.end}) == limits.end) return kuvStatusSizeTooLarge;
  *pDstCuboid = {int32_t(box.x.first),   int32_t(box.y.first),   int32_t(box.z.first),
                 int32_t(box.x.count()), int32_t(box.y.count()), int32_t(box.z.count())};
  return kuvStatusOk;
}

// --- The work buffer. The runs take less: their tables, their ring of lines and their ring of planes.

ByteCount bufferBytes(ptrdiff_t width, ptrdiff_t height, ptrdiff_t depth, kuviInterpolation interpolation) {
  // Entries of 4 bytes, one for each position along each axis. For 100 x 50 x 20 and a multiple of
  // 16, that is 4 * (112 + 64 + 32) = 832 bytes.
  const auto tables = [&](ptrdiff_t multiple) {
    return 4 * (roundedUp(width, multiple) + roundedUp(height, multiple) + roundedUp(depth, multiple));
  };
  const auto floats = [](ptrdiff_t count) { return 4 * roundedUp(count, 64); };
  // `height` is converted first, so that the product is formed as a ByteCount. A plane has the
  // destination's width and height, its rows padded to 64 floats: a width of 100 takes 512 bytes a
  // row.
  const ByteCount indices = tables(16) + cacheLine, plane = ByteCount(height) * floats(width);
  if (interpolation == kuvInterpNearest) return indices;
  if (interpolation == kuvInterpLinear)
    return indices + tables(64) + 2 * plane + floats(2 * width + 64) + floats(8 * (width + height) + 64);
  // Cubic interpolation has four taps along an axis: hence four planes below, where linear takes
  // two, and four weights for each position.
  const ptrdiff_t lines = floats(4 * width + 192);
  const ptrdiff_t weights = floats(4 * width + 192) + floats(4 * height + 192) + floats(4 * depth + 192);
  return indices + tables(64) + 4 * plane + lines + weights + floats(128 * (width + height) + 192);
}

// --- The run.

const int32_t* nearestIndices(const Mapping& mapping, Carver& carver) {
  constexpr double towardLower = 1e-10;  // a centre on the border between two voxels takes the lower one
  int32_t* const index = carver.array<int32_t>(mapping.written.count());
  for (ptrdiff_t i = 0; i < mapping.written.count(); ++i)
    index[i] = static_cast<int32_t>(mapping.centre(i, towardLower, 0, static_cast<double>(mapping.sourceLast)));
  return index;
}

template <class Bits>
void gatherRow(const uint8_t* src, const int32_t* columns, ptrdiff_t count, uint8_t* dst) {
#pragma GCC unroll 4
  for (ptrdiff_t i = 0; i < count; ++i) store(dst + i * sizeof(Bits), load<Bits>(src + columns[i] * sizeof(Bits)));
}

template <class Bits>
void resizeNearest(const Resize& call) {
  Carver carver(call.buffer);
  // The three tables lie in the caller's buffer, where bufferBytes counts an index for each
  // column, row and plane.
  const int32_t* const columns = nearestIndices(call.x, carver);
  const int32_t* const rows = nearestIndices(call.y, carver);
  const int32_t* const planes = nearestIndices(call.z, carver);
  for (ptrdiff_t k = 0; k < call.z.written.count(); ++k) {
    // Factors are positive, so the indices never fall and equal ones are neighbours. With factor 3
    // and no shift they begin 0, 0, 0, 1, 1, 1: planes 0 and 3 are gathered, the others repeated.
    // Ascending order matters, as plane k - 1 must be complete by then.
    if (k > 0 && planes[k] == planes[k - 1]) {
      call.repeatPlane<Bits>(k);
      continue;
    }
    const Source<Bits> src = call.sourcePlane<Bits>(planes[k]);
    const Target<Bits> dst = call.targetPlane<Bits>(k);
    for (ptrdiff_t j = 0; j < call.y.written.count(); ++j) {
      if (j > 0 && rows[j] == rows[j - 1]) call.repeatRow(dst, j);
      else gatherRow<Bits>(src.row(rows[j]), columns, call.x.written.count(), dst.row(j));
    }
  }
}

template <class T, class Byte>
Planes<Byte> withWholeSteps(Planes<Byte> planes) {
  // For elements of 4 bytes, a step of 1027 becomes 1024, and one of -1027 becomes -1028.
  planes.step = inWholeElements<T>(planes.step);
  planes.planeStep = inWholeElements<T>(planes.planeStep);
  return planes;
}

template <class T>
kuvStatus resizeVolume(SourcePlanes src, VolumeSize srcVolume, VolumeRegion srcVoi, TargetPlanes dst,
                       VolumeRegion dstVoi, Scales scales, kuviInterpolation interpolation, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(volumePointers(src, dst), pointers(pBuffer), volumeSize(srcVolume),
                                   validRegion(srcVoi), validRegion(dstVoi), scales.check(),
                                   knownInterpolation(interpolation)))
    return error;
  // getCuboid isn't told the volume and maps the region uncut, so fewer voxels may be written here
  // than its cuboid holds.
  const Box source = cutTo(srcVolume, srcVoi);
  if (source.empty()) return kuvStatusNoVolumeIntersection;
  // Voxels of dstVoi outside the image of the source are not in this box, which may turn out empty
  // though both regions are valid.
  const Box written = scales.imageOf(source, boxOf(dstVoi));
  if (written.empty()) return kuvStatusNothingToDo;

  const Resize call = {.src = withWholeSteps<T>(src),
                       .dst = withWholeSteps<T>(dst),
                       .x = scales.x.backward(written.x, srcVolume.width),
                       .y = scales.y.backward(written.y, srcVolume.height),
                       .z = scales.z.backward(written.z, srcVolume.depth),
                       .interpolation = interpolation,
                       .buffer = pBuffer};
  // The nearest neighbour is copied, not computed with, so the element's size suffices as its
  // type, and 16u and 16s share their code.
  if (interpolation == kuvInterpNearest) resizeNearest<Pixel<sizeof(T)>>(call);
  else if (interpolation == kuvInterpLinear) resizeLinear<T>(call);
  else resizeCubic<T>(call);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume

using namespace kuvi;
using namespace kuvi::volume;

kuvStatus kuvrGetResizeCuboid(VolumeRegion srcVoi, VolumeRegion* pDstCuboid, double xFactor, double yFactor,
                              double zFactor, double xShift, double yShift, double zShift,
                              kuviInterpolation interpolation) {
  return getCuboid(srcVoi, pDstCuboid, {{xFactor, xShift}, {yFactor, yShift}, {zFactor, zShift}}, interpolation);
}

// The size follows from dstVoi, which contains whatever box a run writes, so it suffices for every
// scale. srcVoi is checked but has no influence on it.
kuvStatus kuvrResizeGetBufSize(VolumeRegion srcVoi, VolumeRegion dstVoi, int32_t nChannel,
                               kuviInterpolation interpolation, int32_t* pSize) {
  if (kuvStatus error = firstError(pointers(pSize), validRegion(srcVoi), validRegion(dstVoi), oneChannel(nChannel),
                                   knownInterpolation(interpolation)))
    return error;
  return report(bufferBytes(dstVoi.width, dstVoi.height, dstVoi.depth, interpolation), pSize);
}

// Each type gets two exports: C1V finds the planes by a plane step from one pointer, C1PV by a
// list of pointers. Each inner pair of braces fills a Scale, so the factor must stand before the
// shift.
#define KUVI_RESIZE(T) \
  kuvStatus kuvrResize_##T##_C1V(const px_##T* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep, \
      VolumeRegion srcVoi, px_##T* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi, double xFactor, \
      double yFactor, double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation, \
      uint8_t* pBuffer) { \
    return resizeVolume<px_##T>(SourcePlanes::stacked(pSrc, srcPlaneStep, srcStep), srcVolume, srcVoi, \
        TargetPlanes::stacked(pDst, dstPlaneStep, dstStep), dstVoi, \
        {{xFactor, xShift}, {yFactor, yShift}, {zFactor, zShift}}, interpolation, pBuffer); \
  } \
  kuvStatus kuvrResize_##T##_C1PV(const px_##T* const* pSrc, VolumeSize srcVolume, int32_t srcStep, \
      VolumeRegion srcVoi, px_##T* const* pDst, int32_t dstStep, VolumeRegion dstVoi, double xFactor, double yFactor, \
      double zFactor, double xShift, double yShift, double zShift, kuviInterpolation interpolation, \
      uint8_t* pBuffer) { \
    return resizeVolume<px_##T>(SourcePlanes::listed(pSrc, srcStep), srcVolume, srcVoi, \
        TargetPlanes::listed(pDst, dstStep), dstVoi, {{xFactor, xShift}, {yFactor, yShift}, {zFactor, zShift}}, \
        interpolation, pBuffer); \
  }
// clang-format off
KUVI_RESIZE(8u) KUVI_RESIZE(16u) KUVI_RESIZE(16s) KUVI_RESIZE(32f)
// clang-format on
#undef KUVI_RESIZE
