// The tricubic sampler: 4 x 4 x 4 voxels under weights from a table. A point with a clamped tap has its own order of
// additions and its own rounding.
#include "interpolation/cubic_kernels.h"
#include "interpolation/kernel_table.h"
#include "interpolation/orders.h"
#include "volume/sampler.h"

namespace kuvi::volume {
namespace {

// --- Weights.

using Table = KernelTable<4>;

constexpr Table tableOf(kuviInterpolation code) {
  Table table = {};
  for (int k = 0; k < static_cast<int>(table.size()); ++k)
    table[k] = cubicKernel(code, static_cast<double>(k) / samplesPerPixel);
  // The polynomial misses this zero by a rounding, and a point on a voxel must give just that voxel.
  if (code == kuvInterpCubicLagrange) table[samplesPerPixel] = 0;
  return table;
}

constexpr Table tables[] = {tableOf(kuvInterpCubicLagrange), tableOf(kuvInterpCubicBSpline), tableOf(kuvInterpCubic),
                            tableOf(kuvInterpCubicB05C03)};

using PerTap = kuvi::PerTap<4>;

// Fractions exceed 1 where coordinates are too large for floats to hold every whole number; the table allows for that.
Places<4> placesOf(const Coordinates& c) {
  return Places<4>([&](int tap) { return static_cast<float>(tap - 1) - c.fraction(); });
}

struct Weights {
  PerTap x, y, z;
};

// --- Points whose taps need no clamping, four at a time.

i32x4 isInterior(const Coordinates& c, Range region) {
  return (c.index > 0) & (c.index < static_cast<int32_t>(region.last() - 1));
}

// The other lanes read the window of an interior point again: the caller may have left out planes that no tap needs.
template <class T>
f32x4 interiorSums(const Sampler& sampler, FourPoints points, int interior, const Weights& weights) {
  if (interior != allLanes) points = allInside({points.x, points.y, points.z, interior});
  const auto corners = windowsAt<T, 4>(sampler.src, points.x.index - 1, points.y.index - 1, points.z.index - 1);
  PerTap planes;
#pragma GCC unroll 4
  for (int d = 0; d < 4; ++d) {
    PerTap rows;
    for (int m = 0; m < 4; ++m) {
      const auto p = TapsOfFourPixels<T>{corners[d], sampler.src.step}.template row<4>(m);
      rows[m] = settled(inPairs(PerTap{{p[0], p[1], p[2], p[3]}} * weights.x));
    }
    planes[d] = inPairs(rows * weights.y);
  }
  const PerTap p = planes * weights.z;
  return (p[0] + p[2]) + (p[1] + p[3]);
}

// --- The others, one at a time.

// Below, taps end at the volume's first voxel; above, at the region's last. Those of index 0 are never limited above.
std::array<ptrdiff_t, 4> clampedTaps(ptrdiff_t index, Range region) {
  if (index == 0) return {0, 0, 1, 2};
  return {index - 1, index, std::min(index + 1, region.last()), std::min(index + 2, region.last())};
}

// Point k. The lanes are its four planes.
template <class T>
[[gnu::noinline]] T clampedVoxel(const Sampler& sampler, const FourPoints& points, const Weights& weights, int k) {
  const auto columns = clampedTaps(points.x.index[k], sampler.region.x);
  const auto rows = clampedTaps(points.y.index[k], sampler.region.y);
  const auto planes = clampedTaps(points.z.index[k], sampler.region.z);
  Addresses plane;
  for (int d = 0; d < 4; ++d) plane[d] = sampler.src.plane(planes[d]);

  PerTap inPlane;
  for (int m = 0; m < 4; ++m) {
    PerTap inRow;
    for (int n = 0; n < 4; ++n) {
      const ptrdiff_t offset = rows[m] * sampler.src.step + columns[n] * ptrdiff_t{sizeof(T)};
      inRow[n] = voxelsAt<T>(plane, offset) * weights.x[n][k];
    }
    inPlane[m] = oneByOne(inRow) * weights.y[m][k];
  }
  const f32x4 p = oneByOne(inPlane) * f32x4{weights.z[0][k], weights.z[1][k], weights.z[2][k], weights.z[3][k]};
  const float sum = ((p[0] + p[1]) + p[2]) + p[3];
  if constexpr (std::is_floating_point_v<T>) return sum;
  else return static_cast<T>(std::clamp<double>(sum + generousHalf, 0, std::numeric_limits<T>::max()));
}

template <class T>
void tricubic(const Sampler& sampler, const FourPoints& points, uint8_t* dst) {
  const Table& table = tables[sampler.interpolation - kuvInterpCubicLagrange];
  const Places<4> x = placesOf(points.x), y = placesOf(points.y), z = placesOf(points.z);
  const Weights weights = {weightsAt(table, x), weightsAt(table, y), weightsAt(table, z)};
  const Box& region = sampler.region;
  const int interior = lanesOf(isInterior(points.x, region.x) & isInterior(points.y, region.y) &
                               isInterior(points.z, region.z));
  if (interior) storeOneChannel<T>(dst, interiorSums<T>(sampler, points, interior, weights));
  if (interior == allLanes) return;
  for (int k = 0; k < 4; ++k)
    if (!(interior >> k & 1)) store(dst + k * sizeof(T), clampedVoxel<T>(sampler, points, weights, k));
}

}  // namespace

template <class T>
void runCubic(const Sampler& sampler, const FourPoints* points, ptrdiff_t groups, uint8_t* dst) {
  runOfFours<T, tricubic<T>>(sampler, points, groups, dst);
}

template void runCubic<uint8_t>(const Sampler&, const FourPoints*, ptrdiff_t, uint8_t*);
template void runCubic<uint16_t>(const Sampler&, const FourPoints*, ptrdiff_t, uint8_t*);
template void runCubic<float>(const Sampler&, const FourPoints*, ptrdiff_t, uint8_t*);

}  // namespace kuvi::volume
