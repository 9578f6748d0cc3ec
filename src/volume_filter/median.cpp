// The median over a box. In the ring, the rows of a window lie end to end, as those of a tall mask in an image do, and
// a median doesn't depend on their order. So the kernels of the images serve; the cube of 3 has a network of its own.
#include "frame/window.h"
#include "kuvi/volume_filter.h"
#include "median/exchanges.h"
#include "median/select.h"
#include "volume_filter/bordered.h"
#include "volume_filter/spec.h"

namespace kuvi::volume_filter {
namespace {

template <class T>
void medianOf27(const median::Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  const auto network = [](auto at) {
    Wide<Vec<T>, 27> values;
#pragma GCC unroll 27
    for (int k = 0; k < 27; ++k) values[k] = at(k % 3 - 1, k / 3 - 4);
    return medianOfLanes(values);
  };
  mapWindowRow<T, 3, 9>(count, network, RowWriter<T, C1>{dst}, windows.rows);
}

template <class T>
median::Kernel kernelFor(Size tallMask) {
  return tallMask.width == 3 && tallMask.height == 9 ? medianOf27<T> : median::kernelFor<T>(tallMask, 1);
}

template <class T>
kuvStatus filterMedian(const BorderedCall& call) {
  if (kuvStatus error = check(call)) return error;
  const Spec spec = Spec::at(call.pSpec);
  if (spec.kind != medianKind(dataTypeOf<T>)) return kuvStatusSpecMismatch;

  const Size tallMask(spec.window.width, spec.window.height * spec.window.depth);
  const median::Kernel kernel = kernelFor<T>(tallMask);
  const ptrdiff_t count = call.region.width;
  Carver carver(call.buffer);
  T* const scratch = carver.array<T>(tallMask.width * tallMask.height);
  [[maybe_unused]] UnorderedRows<T> rows;

  eachRowInRing<sizeof(T)>(call, spec.window, carver.bytes(0), [&](const Windows& windows, ptrdiff_t y, ptrdiff_t z) {
    const median::Windows tall = median::Windows::at(windows.planes.first + windows.offset, windows.planes.planeStep,
                                                     tallMask, sizeof(T));
    uint8_t* const dst = call.target.row(y, z);
    kernel(tall, count, dst, reinterpret_cast<uint8_t*>(scratch));
    if constexpr (std::is_floating_point_v<T>) {
      // All rows of a window enter at the top of a band, and then the lowest one of each plane.
      const ptrdiff_t entering = windows.offset == 0 ? tallMask.height : spec.window.depth;
      rows.enter(tall.rows[tallMask.height - entering], entering * tall.rows.step / sizeof(T), spec.window.height);
      if (!rows.next()) return;
      median::eachUnorderedPiece<T>(tall, count, [&](ptrdiff_t x, ptrdiff_t voxels, const Unordered<T>& inPiece) {
        const ptrdiff_t first = x * sizeof(T);
        median::leaveAsSorted<median::SortOfNeighbours>(
            inPiece, tallMask.width * tallMask.height, voxels * sizeof(T), dst + first,
            reinterpret_cast<uint8_t*>(scratch), [&](ptrdiff_t at, auto f) { windows.eachElement<T>(first + at, f); });
      });
    }
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume_filter

using namespace kuvi;
using namespace kuvi::volume_filter;

#define KUVI_MEDIAN(T)                                                                       \
  kuvStatus kuvrFilterMedian_##T##_C1V(KUVI_BORDERED_PARAMETERS(T, , VolFilterMedianSpec)) { \
    return filterMedian<px_##T>(KUVI_BORDERED_CALL);                                         \
  }

// clang-format off
KUVI_MEDIAN(8u) KUVI_MEDIAN(16u) KUVI_MEDIAN(16s) KUVI_MEDIAN(32f) KUVI_MEDIAN(64f)
// clang-format on
#undef KUVI_MEDIAN
