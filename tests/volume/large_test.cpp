// Planes, and rows, more than 2^31 bytes from the first. Only the few pages that are touched take memory.
#ifndef _WIN32

#include "volume/calls.h"

namespace {

// Runs resize, remap and warp on volumes of 64 voxels whose rows or planes lie 2^30 bytes apart,
// so that the farthest offsets don't fit in 32 bits. FarApart maps the memory, releases it at its
// end and offers a view for the stacked layout. Each call has to copy the source exactly.
class FarApart {
 public:
  static constexpr VolumeSize size = {4, 4, 4};
  View<uint8_t> view = TestVolume<uint8_t>(size);

  FarApart(int step, int planeStep) {
    view.data = static_cast<uint8_t*>(
        mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0));
    view.step = step;
    view.planeStep = planeStep;
  }
  ~FarApart() { munmap(view.data, bytes); }

  // The arguments have 64 bits so that the products do too: 3 * 2^30 is more than an int holds.
  uint8_t& at(int64_t x, int64_t y, int64_t z) const { return view.data[x + y * view.step + z * view.planeStep]; }

 private:
  // The farthest voxel lies at 3 * 2^30 + 3 * 4 + 3, whichever of the two steps is the large one.
  static constexpr size_t bytes = (size_t{3} << 30) + 64;
};

TEST(VolumeOffsets, Have64Bits) {
  constexpr VolumeSize size = FarApart::size;
  TestVolume<float> xs(size), ys(size), zs(size);
  xs.fill([](int x, int, int) { return x; });
  ys.fill([](int, int y, int) { return y; });
  zs.fill([](int, int, int z) { return z; });
  const Matrix identity = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}};
  const GuardedBlock buffer(1 << 16);

  // First the planes are far apart, then the rows; the other step is just the four bytes of a row.
  for (auto [step, planeStep] : {std::pair{4, 1 << 30}, {1 << 30, 4}}) {
    const FarApart src(step, planeStep), dst(step, planeStep);
    // The values 1 to 64 are all different and none is 0, so a misplaced or missing voxel shows.
    eachPosition(size, [&](int x, int y, int z) { src.at(x, y, z) = 1 + x + 4 * y + 16 * z; });
    const auto expectCopy = [&](const char* call, kuvStatus status) {
      SCOPED_TRACE(call);
      ASSERT_EQ(status, kuvStatusOk);
      // Sets the destination back to 0, so the next call can't pass on the voxels of this one.
      eachPosition(size, [&](int x, int y, int z) { ASSERT_EQ(std::exchange(dst.at(x, y, z), 0), src.at(x, y, z)); });
    };
    for (int code : {nearest, linear, catmullRom}) {
      expectCopy("resize",
                 resize(stacked, src.view, whole(size), dst.view, whole(size), {1, 1, 1}, {}, code, buffer.data()));
      expectCopy("remap", remap(stacked, src.view, whole(size), xs, ys, zs, dst.view, code));
      expectCopy("warp", warp(stacked, src.view, whole(size), dst.view, whole(size), identity, code));
    }
  }
}

}  // namespace

#endif
