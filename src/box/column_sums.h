// The engine for three and four channels of floats: sums down the columns first, then a running sum along each row.
// A register holds one pixel.
#pragma once

#include "box/columns.h"
#include "box/held_rows.h"
#include "box/section.h"
#include "frame/eight_sums.h"

namespace kuvi::box {

// One row of results from its column sums.
template <class L>
void slideFloats(const float* columns, ptrdiff_t width, ptrdiff_t maskWidth, float scale, uint8_t* results) {
  constexpr ptrdiff_t pixel = L::channels * sizeof(float);
  const auto column = [columns](ptrdiff_t x) {
    return load<f32x4>(reinterpret_cast<const uint8_t*>(columns) + x * pixel);
  };
  f32x4 sum = sumInEights(f32x4{}, maskWidth, column);
  // A fourth lane of three channels falls on the next pixel, which is written afterwards.
  constexpr size_t stored = (L::channels == 3 ? 4 : L::written) * sizeof(float);
  for (ptrdiff_t x = 0; x < width - 1; ++x) {
    const f32x4 result = sum * scale;
    std::memcpy(results + x * pixel, &result, stored);
    sum += column(x + maskWidth) - column(x);
  }
  const f32x4 last = sum * scale;
  std::memcpy(results + (width - 1) * pixel, &last, L::written * sizeof(float));
}

// `columns` has room for a row of the windows and one float more.
template <class L>
void sumByColumns(const Section& section, float scale, float* columns) {
  const Size size = section.size, mask = section.mask;
  const ptrdiff_t n = L::elements(size.width + mask.width - 1);
  const HeldRows<float, L> results(section.results, size, (mask.height - 1) / 2, section.ring);
  startColumns<float>(columns, n, mask.height, [&](ptrdiff_t j) { return section.windows.row(j); });
  columns[n] = 0;
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    slideFloats<L>(columns, size.width, mask.width, scale, results.row(y));
    if (y + 1 < size.height)
      moveColumns<float>(columns, n, section.windows.row(y + mask.height), section.windows.row(y));
    results.done(y);
  }
}

}  // namespace kuvi::box
