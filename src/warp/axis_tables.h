// A warp that only scales and shifts is a resize: each destination column has one source position, and each row too.
// Its Init lists them for the resizers' passes.
#pragma once

#include "interpolation/taps.h"
#include "warp/spec.h"

namespace kuvi::warp {

// The tables in a block: the rectangle of the destination that they cover, then indices and weights for its columns,
// then for its rows. Linear indices under a constant border run from -1 to the last pixel; all others keep their taps
// readable.
class AxisTables {
 public:
  AxisTables(const uint8_t* block, const SpecHeader& spec);

  const Box rect;

  // Of a part of `rect`.
  Taps columns(const Box& part) const { return allColumns.part(part.x0 - rect.x0, part.width()); }
  Taps rows(const Box& part) const { return allRows.part(part.y0 - rect.y0, part.height()); }

 private:
  const Taps allColumns, allRows;
};

struct AxisTablesSize {
  int64_t specBytes = 0, initBytes = leastInitBytes;
};

// What a size query counts; nothing more for a warp that gets no tables.
AxisTablesSize axisTablesSize(const Request& request, const Affine& forward);

// Writes the tables at `place` and enters them in `header`, if the warp is to have any.
void writeAxisTables(WarpSpec* pSpec, SpecHeader& header, int64_t place, const Request& request, const Affine& forward);

}  // namespace kuvi::warp
