// The affine warp of volumes: each destination voxel samples the source where the inverse matrix takes it.
#include <cmath>

#include "frame/float_control.h"
#include "geometry/quad.h"
#include "kuvi/volume.h"
#include "kuvi/warp_bilinear.h"
#include "volume/sampler.h"

namespace kuvi::volume {
namespace {

// --- The matrix, by columns: (x, y, z) goes to x * perColumn + y * perRow + z * perPlane + origin.

struct Point {
  double x, y, z;

  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Point operator*(Point a, double factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
};

struct Affine {
  Point perColumn, perRow, perPlane, origin;
};

using Coefficients = const double (*)[4];

// The determinant of two rows and two columns.
double minorOf(Coefficients c, int top, int bottom, int left, int right) {
  return c[top][left] * c[bottom][right] - c[bottom][left] * c[top][right];
}

double determinant(Coefficients c) {
  return c[0][0] * minorOf(c, 1, 2, 1, 2) - c[0][1] * minorOf(c, 1, 2, 0, 2) + c[0][2] * minorOf(c, 1, 2, 0, 1);
}

bool isInvertible(Coefficients c) {
  for (int row = 0; row < 3; ++row)
    if (!std::all_of(c[row], c[row] + 4, isFinite)) return false;
  return !(std::abs(determinant(c)) < 1e-10);
}

// By cofactors, also the origin, which thus doesn't inherit the roundings of the other columns.
Affine inverseOf(Coefficients c) {
  const auto withoutRow = [&](int top, int bottom) {
    return Point{minorOf(c, top, bottom, 1, 2), -minorOf(c, top, bottom, 0, 2), minorOf(c, top, bottom, 0, 1)};
  };
  const auto withShifts = [&](int left, int right) {
    return c[0][left] * minorOf(c, 1, 2, right, 3) - c[1][left] * minorOf(c, 0, 2, right, 3) +
           c[2][left] * minorOf(c, 0, 1, right, 3);
  };
  const double r = 1 / determinant(c);
  return {withoutRow(1, 2) * r, withoutRow(0, 2) * -r, withoutRow(0, 1) * r,
          Point{-withShifts(1, 2), withShifts(0, 2), -withShifts(0, 1)} * r};
}

// What the matrix does to the plane z = 0, as the bilinear warp of images takes it.
struct PlaneCoefficients {
  double rows[2][4];
  explicit PlaneCoefficients(Coefficients c) : rows{{0, c[0][0], c[0][1], c[0][3]}, {0, c[1][0], c[1][1], c[1][3]}} {}
};

// --- The walk. A point is the one before it plus a step, or the first plus a multiple of the step. The two differ in
// the last bits.

enum class Stepping { added, multiplied };

Point nextPoint(Stepping stepping, Point first, Point previous, Point step, ptrdiff_t n) {
  if (n == 0) return first;
  return stepping == Stepping::added ? previous + step : first + step * static_cast<double>(n);
}

// One coordinate of a row's points, four at a time.
template <Stepping stepping>
class Walk {
 public:
  Walk(double start, double perColumn)
      : first(splat<f64x2>(start)), step(splat<f64x2>(perColumn)), next{start, start + perColumn} {}

  // Each lane of `next` makes the same additions as a walk from column to column.
  f64x4 four(const f64x4& columns) {
    if constexpr (stepping == Stepping::multiplied) return {first + columns.low * step, first + columns.high * step};
    const f64x4 points = {next, next + step + step};
    next = points.high + step + step;
    return points;
  }

 private:
  f64x2 first, step, next;
};

template <Stepping stepping>
[[gnu::flatten]] void warpRow(const Sampler& sampler, const Locator<double>& locator, Point start, Point step,
                              ptrdiff_t width, uint8_t* dst) {
  Walk<stepping> x(start.x, step.x), y(start.y, step.y), z(start.z, step.z);
  f64x4 columns = {0, 1, 2, 3};
  sampleRow(sampler, width, dst, [&](ptrdiff_t, FourPoints* points, ptrdiff_t groups) {
    f64x4 xs[groupsInBatch], ys[groupsInBatch], zs[groupsInBatch];
    for (ptrdiff_t g = 0; g < groups; ++g, columns = columns + 4) {
      xs[g] = x.four(columns), ys[g] = y.four(columns), zs[g] = z.four(columns);
      locator.split(xs[g], ys[g], zs[g], points[g]);
      points[g].inside = allLanes;
    }
    // Doubles are slow to compare. No coordinate ever turns back, so what lies between two points inside is inside.
    const auto test = [&](ptrdiff_t g) {
      points[g].inside = locator.lanesInside(xs[g], ys[g], zs[g]);
      return points[g].inside == allLanes;
    };
    ptrdiff_t first = 0, last = groups - 1;
    while (first <= last && !test(first)) ++first;
    while (last > first && !test(last)) --last;
  });
}

void warpRows(const Sampler& sampler, const Affine& m, TargetPlanes dst, Box box, Stepping ofRows, Stepping inRow) {
  // Rounding leaves points a hair outside, and without them the result often lacks a face, such as its last plane. But
  // if the processor rounds up or down, their nearest neighbours may lie outside, too.
  const bool takesHair = sampler.interpolation != kuvInterpNearest || roundsToNearest();
  const Locator<double> locator(sampler, takesHair ? hair : 0);
  const auto row = inRow == Stepping::added ? warpRow<Stepping::added> : warpRow<Stepping::multiplied>;
  const Point firstPlane = (m.perRow * double(box.y.first) + m.origin) + m.perPlane * double(box.z.first);
  const Point toFirstColumn = m.perColumn * double(box.x.first);
  Point planeStart = {}, rowStart = {};
  for (ptrdiff_t k = 0; k < box.z.count(); ++k) {
    planeStart = nextPoint(ofRows, firstPlane, planeStart, m.perPlane, k);
    for (ptrdiff_t j = 0; j < box.y.count(); ++j) {
      rowStart = nextPoint(ofRows, planeStart, rowStart, m.perRow, j);
      row(sampler, locator, rowStart + toFirstColumn, m.perColumn, box.x.count(),
          dst.row(box.y.first + j, box.z.first + k) + box.x.first * sampler.voxelBytes);
    }
  }
}

// --- The calls.

template <class T>
using WarpImage = kuvStatus(const T*, kuviSize, int32_t, kuviRect, T*, int32_t, kuviRect, Coefficients,
                            kuviInterpolation, uint8_t*);

template <class T>
kuvStatus warpVolume(WarpImage<T>* warpImage, SourcePlanes src, VolumeSize srcVolume, VolumeRegion srcVoi,
                     TargetPlanes dst, VolumeRegion dstVoi, Coefficients coeffs, kuviInterpolation interpolation,
                     uint8_t* pBuffer) {
  if (kuvStatus error = firstError(volumePointers(src, dst), pointers(coeffs), volumeSize(srcVolume),
                                   validRegion(srcVoi), validRegion(dstVoi)))
    return error;
  if (!isInvertible(coeffs)) return kuvStatusBadCoefficients;
  if (kuvStatus error = knownInterpolation(interpolation)) return error;
  if (srcVolume.depth == 1) {
    return warpImage(reinterpret_cast<const T*>(src.plane(0)), planeOf(srcVolume), int32_t(src.step), planeOf(srcVoi),
                     reinterpret_cast<T*>(dst.plane(dstVoi.z)), int32_t(dst.step), planeOf(dstVoi),
                     PlaneCoefficients(coeffs).rows, interpolation, pBuffer);
  }
  const Box region = cutTo(srcVolume, srcVoi);
  if (region.empty()) return kuvStatusNoVolumeIntersection;

  const Sampler sampler = samplerFor<T>(src, srcVolume, region, interpolation);
  // Each form keeps its own last bits.
  const Stepping usual = src.list ? Stepping::added : Stepping::multiplied;
  const bool linearFloats = std::is_floating_point_v<T> && sampler.interpolation == kuvInterpLinear;
  warpRows(sampler, inverseOf(coeffs), dst, boxOf(dstVoi), usual, linearFloats ? Stepping::added : usual);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume

using namespace kuvi;
using namespace kuvi::volume;

kuvStatus kuvrWarpAffineGetBufSize(VolumeSize srcVolume, VolumeRegion srcVoi, VolumeRegion dstVoi,
                                   const double coeffs[3][4], int32_t nChannel, kuviInterpolation interpolation,
                                   int32_t* pSize) {
  if (kuvStatus error = firstError(pointers(pSize, coeffs), volumeSize(srcVolume), validRegion(srcVoi),
                                   validRegion(dstVoi), oneChannel(nChannel), knownInterpolation(interpolation)))
    return error;
  if (srcVolume.depth == 1) {
    return kuviWarpBilinearGetBufferSize(planeOf(srcVolume), planeOf(srcVoi), planeOf(dstVoi), kuvWarpForward,
                                         PlaneCoefficients(coeffs).rows, interpolation, pSize);
  }
  *pSize = 0;
  return kuvStatusOk;
}

#define KUVI_WARP(T) \
  kuvStatus kuvrWarpAffine_##T##_C1V(const px_##T* pSrc, VolumeSize srcVolume, int32_t srcStep, int32_t srcPlaneStep, \
      VolumeRegion srcVoi, px_##T* pDst, int32_t dstStep, int32_t dstPlaneStep, VolumeRegion dstVoi, \
      const double coeffs[3][4], kuviInterpolation interpolation, uint8_t* pBuffer) { \
    return warpVolume(kuviWarpBilinear_##T##_C1R, SourcePlanes::stacked(pSrc, srcPlaneStep, srcStep), srcVolume, \
        srcVoi, TargetPlanes::stacked(pDst, dstPlaneStep, dstStep), dstVoi, coeffs, interpolation, pBuffer); \
  } \
  kuvStatus kuvrWarpAffine_##T##_C1PV(const px_##T* const* pSrc, VolumeSize srcVolume, int32_t srcStep, \
      VolumeRegion srcVoi, px_##T* const* pDst, int32_t dstStep, VolumeRegion dstVoi, const double coeffs[3][4], \
      kuviInterpolation interpolation, uint8_t* pBuffer) { \
    return warpVolume(kuviWarpBilinear_##T##_C1R, SourcePlanes::listed(pSrc, srcStep), srcVolume, srcVoi, \
        TargetPlanes::listed(pDst, dstStep), dstVoi, coeffs, interpolation, pBuffer); \
  }
// clang-format off
KUVI_WARP(8u) KUVI_WARP(16u) KUVI_WARP(32f)
// clang-format on
#undef KUVI_WARP
