// Volumes in guarded memory, and the plain rule for the voxels around them.
#pragma once

#include <algorithm>
#include <cmath>

#include "kuvi.h"
#include "support/bordered.h"
#include "support/data_type.h"

inline VolumeSizeL wide(VolumeSize s) { return {s.width, s.height, s.depth}; }
inline int voxelsOf(VolumeSize s) { return s.width * s.height * s.depth; }
inline std::ostream& operator<<(std::ostream& out, VolumeSize s) {
  return out << s.width << " x " << s.height << " x " << s.depth;
}

// Calls f(x, y, z) in the order of memory.
template <class F>
void eachPosition(VolumeSize size, F f) {
  for (int z = 0; z < size.depth; ++z)
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) f(x, y, z);
}

// Rounded to the nearest, ties to even, and saturated; a NaN gives 0. Floats stay as they are.
template <class T, class Real>
T asResult(Real v) {
  using Limits = std::numeric_limits<T>;
  if constexpr (std::is_floating_point_v<T>) return v;
  else return v != v ? 0 : static_cast<T>(std::clamp<double>(std::nearbyint(v), Limits::min(), Limits::max()));
}

// An image whose rows are those of the planes, with one more between each two planes.
template <class T>
class TestVolume {
 public:
  const VolumeSize size;

  explicit TestVolume(VolumeSize s, int padding = 3, int seed = 1)
      : size(s), rows(s.width, (s.height + 1) * s.depth - 1, 1, padding, seed, seed % 2 ? Guard::last : Guard::first) {}

  T* at(int x, int y, int z) const { return rows.at(x, row(y, z)); }
  T* data() const { return rows.data(); }
  int step() const { return rows.step(); }
  int planeStep() const { return step() * (size.height + 1); }
  T get(int x, int y, int z) const { return rows.get(x, row(y, z)); }

  template <class Value>
  void fill(Value value) {
    eachPosition(size, [&](int x, int y, int z) { rows.set(x, row(y, z), static_cast<T>(value(x, y, z))); });
    rows.remember();
  }

  // Every voxel equals expected(x, y, z), bit for bit, and nothing between them has changed.
  template <class Expected>
  ::testing::AssertionResult holds(Expected expected) const {
    return rows.holds([&](int x, int r) -> T {
      const int y = r % (size.height + 1);
      return y < size.height ? expected(x, y, r / (size.height + 1)) : rows.old(x, r);
    });
  }
  ::testing::AssertionResult unchanged() const { return rows.unchanged(); }

 private:
  int row(int y, int z) const { return z * (size.height + 1) + y; }
  TestImage<T> rows;
};

// The source of a filter: a region with margins on just those sides that its border type marks as in memory.
template <class T>
class BorderedVolume {
 public:
  const VolumeSize window;
  const kuviBorderType type;
  const VolumePoint before;
  TestVolume<T> memory;
  T value = testValue<T>(77);

  BorderedVolume(VolumeSize region, VolumeSize mask, kuviBorderType border)
      : window(mask),
        type(border),
        before{taken(kuvBorderInMemLeft, mask.width), taken(kuvBorderInMemTop, mask.height),
               taken(kuvBorderInMemFront, mask.depth)},
        memory({before.x + region.width + taken(kuvBorderInMemRight, mask.width - 1),
                before.y + region.height + taken(kuvBorderInMemBottom, mask.height - 1),
                before.z + region.depth + taken(kuvBorderInMemBack, mask.depth - 1)},
               3, region.width + mask.depth + __builtin_popcount(border)) {}

  T* data() const { return memory.at(before.x, before.y, before.z); }

  // The voxels under the window of a result, in the order of the taps.
  std::vector<T> windowOf(int x, int y, int z) const {
    std::vector<T> voxels;
    voxels.reserve(voxelsOf(window));
    eachPosition(window, [&](int i, int j, int k) {
      voxels.push_back(extended(before.x + x + i - window.width / 2, before.y + y + j - window.height / 2,
                                before.z + z + k - window.depth / 2));
    });
    return voxels;
  }

 private:
  int taken(int side, int length) const { return type & side ? length / 2 : 0; }

  T extended(int x, int y, int z) const {
    const int kind = type & 0x0F;
    const int i = shownPosition(kind, x, 0, memory.size.width - 1);
    const int j = shownPosition(kind, y, 0, memory.size.height - 1);
    const int k = shownPosition(kind, z, 0, memory.size.depth - 1);
    return kind == kuvBorderConstant && (i != x || j != y || k != z) ? value : memory.get(i, j, k);
  }
};

// Each kind with all 64 sets of sides in memory, and kuvBorderInMem3D alone.
inline std::vector<kuviBorderType> volumeBorderTypes() {
  std::vector<kuviBorderType> types = {kuvBorderInMem3D};
  for (kuviBorderType inPlane : borderTypes())
    for (int inDepth = 0; inDepth < 4 && inPlane != kuvBorderInMem; ++inDepth) types.push_back(inPlane | inDepth << 12);
  return types;
}
