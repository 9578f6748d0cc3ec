// The median over a box. In the ring, the rows of a window lie end to end, as those of a tall mask in an image do, and
// a median doesn't depend on their order. So the kernels of the images serve; the cube of 3 has a network of its own.
#include "filter/median/kernels.h"
#include "filter/median/select.h"
#include "filter/rank/unordered.h"
#include "frame/window.h"
#include "kuvi/volume_filter.h"
#include "volume/filter/bordered.h"
#include "volume/filter/spec.h"

namespace kuvi::volume {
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

// --- Windows with a NaN or a -0, where the order does matter.

// What a sort by exchanges of neighbours leaves in the middle. No value moves past a NaN, and zeros keep their order.
template <class T>
T middleAfterExchanges(T* values, ptrdiff_t count) {
  T* const middle = values + count / 2;
  if (*middle != *middle) return *middle;
  T *first = middle, *end = middle;
  while (first > values && first[-1] == first[-1]) --first;
  while (end < values + count && *end == *end) ++end;

  ptrdiff_t placeAmongZeros = middle - first - std::count_if(first, end, [](T v) { return v < 0; });
  for (const T* p = first; p < end; ++p)
    if (*p == 0 && placeAmongZeros-- == 0) return *p;
  std::nth_element(first, middle, end);
  return *middle;
}

// Replaces the results of such windows.
template <class T>
void mendUnordered(const Windows& windows, ptrdiff_t count, uint8_t* dst, T* values) {
  for (ptrdiff_t at = 0; at < count * ptrdiff_t{sizeof(T)}; at += sizeof(T)) {
    T* end = values;
    windows.eachElement<T>(at, [&](const uint8_t* voxel) { *end++ = load<T>(voxel); });
    if (holdsNanOrNegativeZero<T>(reinterpret_cast<const uint8_t*>(values), end - values))
      store(dst + at, middleAfterExchanges(values, end - values));
  }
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

  eachRowInRing<sizeof(T)>(call, spec.window, carver.bytes(0), [&](const Windows& windows, ptrdiff_t y, ptrdiff_t z) {
    const uint8_t* const rows = windows.planes.first + windows.offset;
    const ptrdiff_t rowBytes = windows.planes.planeStep;
    uint8_t* const dst = call.target.row(y, z);
    kernel(median::Windows::at(rows, rowBytes, tallMask, sizeof(T)), count, dst, reinterpret_cast<uint8_t*>(scratch));
    if constexpr (std::is_floating_point_v<T>) {
      if (holdsNanOrNegativeZero<T>(rows, tallMask.height * rowBytes / sizeof(T)))
        mendUnordered(windows, count, dst, scratch);
    }
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume

using namespace kuvi;

#define KUVI_MEDIAN(T)                                                                       \
  kuvStatus kuvrFilterMedian_##T##_C1V(KUVI_BORDERED_PARAMETERS(T, , VolFilterMedianSpec)) { \
    return volume::filterMedian<px_##T>(KUVI_BORDERED_CALL);                                 \
  }

// clang-format off
KUVI_MEDIAN(8u) KUVI_MEDIAN(16u) KUVI_MEDIAN(16s) KUVI_MEDIAN(32f) KUVI_MEDIAN(64f)
// clang-format on
#undef KUVI_MEDIAN
