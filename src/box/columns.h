// Sums down the columns under a mask, for the engines that sum columns first. A column is one element of a pixel.
#pragma once

#include <algorithm>

#include "frame/map.h"

namespace kuvi::box {

// columns[i] = the sum of element i of row(0) ... row(rows - 1), from the top down.
template <class T, class Column, class Rows>
void startColumns(Column* __restrict columns, ptrdiff_t n, ptrdiff_t rows, Rows row) {
  std::fill_n(columns, n, Column{});
  for (ptrdiff_t j = 0; j < rows; ++j) {
    const uint8_t* const entering = row(j);
    for (ptrdiff_t i = 0; i < n; ++i) columns[i] += load<T>(entering + i * sizeof(T));
  }
}

// The mask moves down one row.
template <class T, class Column>
void moveColumns(Column* __restrict columns, ptrdiff_t n, const uint8_t* entering, const uint8_t* leaving) {
  if constexpr (std::is_same_v<T, int16_t> && sizeof(Column) == 4) {
    // The compiler would spend more on the signs than on the sums.
    const auto move = [](const auto& sums, i16x8 in, i16x8 out) { return sums + weightedSum(in, 1, out, -1); };
    uint8_t* const bytes = reinterpret_cast<uint8_t*>(columns);
    mapRow<8>(n, Light{move}, RowWriter<Column, C1>{bytes}, RowReader<Column>{bytes}, RowReader<T>{entering},
              RowReader<T>{leaving});
  } else {
#pragma GCC unroll 2
    for (ptrdiff_t i = 0; i < n; ++i)
      columns[i] += load<T>(entering + i * sizeof(T)) - load<T>(leaving + i * sizeof(T));
  }
}

}  // namespace kuvi::box
