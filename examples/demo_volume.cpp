// A small volume enlarged in three interpolations, turned about an oblique axis, and rippled by a remap.
#include "demo_volume.h"

#include <cmath>

namespace {

// Resamples a small ball volume in three ways and shows the results as slices. The small volume is
// enlarged first, and the cubic enlargement is then the source for both the turn and the ripple.
// The helpers leave their source alone and return a new volume. This function gives the region
// that covers a volume completely, which the library calls take beside the sizes and steps.
VolumeRegion whole(const Volume& v) { return {0, 0, 0, v.size.width, v.size.height, v.size.depth}; }

Volume enlarged(const Volume& src, double factor, kuviInterpolation interpolation) {
  VolumeRegion cuboid;
  // The library decides how large the result is. The same cuboid then sizes the buffer and the
  // destination, so the three can't disagree.
  CHECK(kuvrGetResizeCuboid(whole(src), &cuboid, factor, factor, factor, 0, 0, 0, interpolation));
  int32_t bytes;
  CHECK(kuvrResizeGetBufSize(whole(src), cuboid, 1, interpolation, &bytes));
  Block buffer(bytes);
  Volume dst({cuboid.width, cuboid.height, cuboid.depth});
  CHECK(kuvrResize_8u_C1V(src.voxels(), src.size, src.step, src.planeStep, whole(src), dst.voxels(), dst.step,
                          dst.planeStep, cuboid, factor, factor, factor, 0, 0, 0, interpolation, buffer.data()));
  return dst;
}

// By 38 degrees about the diagonal (1, 1, 1) through the centre.
Volume turned(const Volume& src) {
  // The rows have length 1 (36 + 4 + 9 = 49) and are at right angles to each other, so this turns
  // without scaling. Each row adds up to 1, which keeps the diagonal in place.
  double matrix[3][4] = {{6 / 7., -2 / 7., 3 / 7.}, {3 / 7., 6 / 7., -2 / 7.}, {-2 / 7., 3 / 7., 6 / 7.}};
  const double centre[3] = {(src.size.width - 1) / 2., (src.size.height - 1) / 2., (src.size.depth - 1) / 2.};
  // The shift is the centre minus the turned centre, so the centre maps to itself. For a centre of
  // (14, 7, 7), row 0 gives (84 - 14 + 21) / 7 = 13, and the shift is 1.
  for (int r = 0; r < 3; ++r)
    matrix[r][3] = centre[r] - (matrix[r][0] * centre[0] + matrix[r][1] * centre[1] + matrix[r][2] * centre[2]);
  Volume dst(src.size);
  CHECK(kuvrWarpAffine_8u_C1V(src.voxels(), src.size, src.step, src.planeStep, whole(src), dst.voxels(), dst.step,
                              dst.planeStep, whole(dst), matrix, kuvInterpLinear, nullptr));
  return dst;
}

// Each plane is moved sideways, along a wave from the front to the back.
Volume rippled(const Volume& src) {
  const VolumeSize size = src.size;
  // One entry for each destination voxel, naming the place in the source to read. They are pushed
  // with x fastest, then y, then z, as the steps below expect.
  std::vector<float> xMap, yMap, zMap;
  for (int z = 0; z < size.depth; ++z)
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        // The shift is the same for a whole plane: none at z = 0, nearly 5 voxels at z = 8, and a
        // full wave takes about 31 planes.
        xMap.push_back(x + 5 * std::sin(z / 5.f));
        yMap.push_back(y);
        zMap.push_back(z);
      }
  // In bytes; the rows of the maps follow each other without padding.
  const int mapStep = size.width * sizeof(float);
  Volume dst(size);
  CHECK(kuvrRemap_8u_C1V(src.voxels(), size, src.step, src.planeStep, whole(src), xMap.data(), yMap.data(), zMap.data(),
                         mapStep, mapStep * size.height, dst.voxels(), dst.step, dst.planeStep, size, kuvInterpCubic));
  return dst;
}

void resampling(Sheet& sheet) {
  // The declarations are carried out from left to right, so large is ready when tilted is made
  // from it.
  const Volume small = ballVolume({30, 25, 20}), large = enlarged(small, 5, kuvInterpCubic), tilted = turned(large);
  sheet.add(small.fromAbove(), "a small volume, from above");
  sheet.add(enlarged(small, 5, kuvInterpNearest).fromAbove(), "5 times, nearest");
  sheet.add(enlarged(small, 5, kuvInterpLinear).fromAbove(), "5 times, linear");
  sheet.add(large.fromAbove(), "5 times, cubic");
  sheet.add(large.fromTheFront(), "the same from the front");
  sheet.add(tilted.fromAbove(), "turned, from above");
  sheet.add(tilted.fromTheFront(), "turned, from the front");
  sheet.add(rippled(large).fromAbove(), "remapped along a wave");
}

const Page page("volumes", resampling);

}  // namespace
