// The source voxels under a row of results, which is all that a row kernel of a volume filter gets to see.
#pragma once

#include <limits>

#include "frame/volume.h"

namespace kuvi::volume_filter {

// A window for each result of a row, every one a voxel further right than the one before.
struct Windows {
  Extent size;  // of one window
  SourcePlanes planes;
  ptrdiff_t front;                                              // the windows' first plane
  ptrdiff_t offset;                                             // of the first window in each plane, in bytes
  ptrdiff_t ringDepth = std::numeric_limits<ptrdiff_t>::max();  // in a ring, this plane is plane 0 again
  const uint8_t* upcoming = nullptr;                            // a row that will soon enter the ring

  // Calls f(address) for each row of the window that lies `at` bytes behind the first: plane by plane, from the top.
  template <class F>
  void eachRow(ptrdiff_t at, F&& f) const {
    ptrdiff_t z = front;
    for (ptrdiff_t planesLeft = size.depth; planesLeft > 0; --planesLeft) {
      const uint8_t* const top = planes.plane(z) + offset + at;
      for (ptrdiff_t y = 0; y < size.height; ++y) f(top + y * planes.step);
      if (++z == ringDepth) z = 0;
    }
  }

  // The same for each of its voxels.
  template <class T>
  void eachElement(ptrdiff_t at, auto f) const {
    eachRow(at, [&](const uint8_t* row) {
      for (ptrdiff_t x = 0; x < size.width; ++x) f(row + x * sizeof(T));
    });
  }
};

// Where a window begins, counted from its result's own position.
struct Corner {
  ptrdiff_t x, y, z;
};

// Calls kernel(windows, y, z) for each row of a region whose windows all lie in the caller's memory.
template <class T, class Kernel>
void eachRowInMemory(const SourcePlanes& source, Extent region, Extent window, Corner corner, Kernel&& kernel) {
  for (ptrdiff_t z = 0; z < region.depth; ++z)
    for (ptrdiff_t y = 0; y < region.height; ++y) {
      const ptrdiff_t offset = (corner.y + y) * source.step + corner.x * ptrdiff_t{sizeof(T)};
      kernel(Windows{window, source, corner.z + z, offset}, y, z);
    }
}

}  // namespace kuvi::volume_filter
