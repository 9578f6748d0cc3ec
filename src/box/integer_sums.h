// The engine for integers: sums down the columns first, then along each row. The sums are exact, so no order of
// additions and no cut into sections can show: one walk covers the region, and no source pixel is copied. The left and
// right borders are made of column sums, as the border's rule would make them of pixels.
#pragma once

#include "box/call.h"
#include "box/columns.h"
#include "box/held_rows.h"
#include "box/slide.h"

namespace kuvi::box {

// The column sums of one bordered row of results, from the top row down.
template <class T, class L, class Column>
class BorderedColumns {
 public:
  BorderedColumns(const BorderedSource& bordered, Carver& buffer)
      : source(bordered),
        columns(buffer.array<Column>(L::elements(source.reach.grow(source.region()).width), 16)),
        constantRow(makeConstantRow(buffer)),
        extended(Source<Column, L>(column(0), 0), {source.size.width, 1}, {source.reach.left, 0, source.reach.right, 0},
                 source.type, constantColumns().data()) {
    startColumns<T>(column(source.memory.x), L::elements(source.memory.width), source.reach.mask().height,
                    [this](ptrdiff_t j) { return row(j - source.reach.top); });
    extend();
  }

  // From the left column of the first mask on.
  const uint8_t* data() const { return reinterpret_cast<const uint8_t*>(columns); }

  // From the results of row y to the next.
  void moveBelow(ptrdiff_t y) {
    moveColumns<T>(column(source.memory.x), L::elements(source.memory.width), row(y + 1 + source.reach.bottom),
                   row(y - source.reach.top));
    extend();
  }

 private:
  Column* column(ptrdiff_t x) const { return columns + L::elements(source.reach.left + x); }

  // The columns in memory of any row.
  const uint8_t* row(ptrdiff_t y) const {
    const ptrdiff_t read = source.rowRead(y);
    return constantRow && read != y ? constantRow : source.from(source.memory.x, read).data;
  }

  // What lies above and below the source, if that is a constant and the mask reaches it.
  const uint8_t* makeConstantRow(Carver& buffer) const {
    if (kindOf(source.type) != kuvBorderConstant || source.reach.bottom == 0) return nullptr;
    uint8_t* const pixels = buffer.bytes(source.memory.width * source.pixelBytes);
    source.copyPixels(source.memory.x, source.memory.y - 1, source.memory.width, pixels);
    return pixels;
  }

  // The sums of a pixel's columns beside the source, if a constant lies there.
  std::array<Column, L::channels> constantColumns() const {
    std::array<Column, L::channels> sums{};
    if (kindOf(source.type) != kuvBorderConstant) return sums;
    T value[L::channels];
    source.copyPixels(0, source.memory.y - 1, 1, reinterpret_cast<uint8_t*>(value));
    for (int c = 0; c < L::channels; ++c) sums[c] = static_cast<Column>(value[c] * source.reach.mask().height);
    return sums;
  }

  void extend() {
    const auto make = [this](ptrdiff_t x, ptrdiff_t count) {
      extended.copyPixels(x, 0, count, reinterpret_cast<uint8_t*>(column(x)));
    };
    if (!(source.type & kuvBorderInMemLeft)) make(-source.reach.left, source.reach.left);
    if (!(source.type & kuvBorderInMemRight)) make(source.size.width, source.reach.right);
  }

  const BorderedSource& source;
  Column* const columns;
  const uint8_t* const constantRow;
  const BorderedSource extended;  // the column sums as an image of one row
};

// Calls finishRow(y, column sums, results) for each row.
template <class T, class L, class Column, class FinishRow>
void eachRowOfColumns(const Call& call, FinishRow finishRow) {
  const Size size = call.source.size;
  Carver buffer(call.buffer);
  BorderedColumns<T, L, Column> columns(call.source, buffer);
  uint8_t* const ring = call.inPlace ? call.buffer + buffer.used() : nullptr;
  const HeldRows<T, L> results(call.results, size, call.source.reach.top, ring);
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    finishRow(y, columns.data(), results.row(y));
    if (y + 1 < size.height) columns.moveBelow(y);
    results.done(y);
  }
}

// Calls finishRow(y, write) for each row, where write(x, count, finish) writes `count` of its results from column x on.
// The sums have as many bits as the mask needs.
template <class T, class L, class Finish, class FinishRow>
void sumIntegers(const Call& call, FinishRow finishRow) {
  const ptrdiff_t maskWidth = call.mask().width;
  const auto walk = [&]<class Column>(Column, auto slide) {
    eachRowOfColumns<T, L, Column>(call, [&](ptrdiff_t y, const uint8_t* columns, uint8_t* results) {
      finishRow(y, [&](ptrdiff_t x, ptrdiff_t count, const Finish& finish) {
        const ptrdiff_t i = L::elements(x);
        slide(columns + i * sizeof(Column), count, maskWidth, finish, results + i * sizeof(typename Finish::Result));
      });
    });
  };
  if (fits32Bits<T>(call.area())) walk(int32_t{}, slideIn32Bits<int32_t, L, Finish>);
  else if (fits32Bits<T>(call.mask().height)) walk(int32_t{}, slideIn64Bits<int32_t, L, Finish>);
  else walk(int64_t{}, slideIn64Bits<int64_t, L, Finish>);
}

}  // namespace kuvi::box
