// How the convolutions walk a row of results: in registers with a result in each lane, or sum by sum.
#pragma once

#include <algorithm>

#include "frame/prefetch.h"
#include "volume_filter/windows.h"

namespace kuvi::volume_filter {

// The fewest results that are computed together.
constexpr int shortBlock = 16;

// A row of at least one short block. `results.operator()<N>(windows, at)` gives the N results that lie `at` bytes into
// it. The last block overlaps the one before.
template <class T, int LongBlock, class Results>
void inBlocks(const Windows& windows, ptrdiff_t count, uint8_t* dst, const Results& results) {
  const auto compute = [&]<int N>(const Windows& under, ptrdiff_t x) {
    store(dst + x * sizeof(T), results.template operator()<N>(under, x * sizeof(T)));
  };
  ptrdiff_t x = 0;
  const auto longBlocks = [&](ptrdiff_t width) {
    Windows under = windows;
    under.size.width = width;
    for (; x + LongBlock <= count; x += LongBlock) {
      prefetch(dst + x * sizeof(T), LongBlock * sizeof(T));
      if (under.upcoming) prefetch(under.upcoming + x * sizeof(T), LongBlock * sizeof(T), 0);
      compute.template operator()<LongBlock>(under, x);
    }
  };
  // The most common windows are so narrow that the loop over a row would weigh. As a constant, the width unrolls it.
  if (windows.size.width == 3) longBlocks(3);
  else if (windows.size.width == 5 && std::is_floating_point_v<T>) longBlocks(5);
  else if (LongBlock > shortBlock) longBlocks(windows.size.width);
  for (; x < count; x += shortBlock) compute.template operator()<shortBlock>(windows, std::min(x, count - shortBlock));
}

// A shorter row is copied to where a block can be read, and done by `kernel`, which does longer ones. False, with
// nothing done, if that is no quicker or the windows are too large.
template <class T, class Kernel>
[[gnu::noinline]] bool inOneBlock(const Windows& windows, ptrdiff_t count, uint8_t* dst, const Kernel& kernel) {
  constexpr ptrdiff_t fewest = 4;
  const Extent size(windows.size.width, windows.size.height * windows.size.depth, 1);
  const ptrdiff_t step = (shortBlock + size.width - 1) * sizeof(T);
  uint8_t memory[8192], results[shortBlock * sizeof(T)];
  if (count < fewest || size.height > ptrdiff_t{sizeof memory} / step) return false;

  std::memset(memory, 0, size.height * step);
  uint8_t* row = memory;
  windows.eachRow(0, [&](const uint8_t* voxels) {
    std::memcpy(row, voxels, (count + size.width - 1) * sizeof(T));
    row += step;
  });
  kernel(Windows{size, SourcePlanes::stacked(memory, 0, step), 0, 0}, shortBlock, results);
  std::memcpy(dst, results, count * sizeof(T));
  return true;
}

// A row of any length. `sum(at)` gives one sum, a float or a double, and `finish` turns a short block of them into
// results.
template <class T, class Sum, class Finish>
void sumBySum(ptrdiff_t count, uint8_t* dst, const Sum& sum, const Finish& finish) {
  using Real = decltype(sum(0));
  for (ptrdiff_t x = 0; x < count; x += shortBlock) {
    const ptrdiff_t n = std::min<ptrdiff_t>(shortBlock, count - x);
    Real sums[shortBlock] = {};
    for (ptrdiff_t i = 0; i < n; ++i) sums[i] = sum((x + i) * sizeof(T));
    const auto results = finish(load<Lanes<Real, shortBlock>>(sums));
    std::memcpy(dst + x * sizeof(T), &results, n * sizeof(T));
  }
}

}  // namespace kuvi::volume_filter
