// The engine for one channel of floats or doubles: sums along each source row first, then a running sum of these rows.
//
// With H the sums of a source row, and A those of all rows under the mask but the lowest, each row of results is
//   V = A + H(entering),   result = V * scale,   A = V - H(leaving).
// A row of H waits from when it enters until it leaves: in the row of results with its own number, which is not due
// before then, or in a ring where the results replace the source. So a separate destination needs no other memory.
#pragma once

#include <algorithm>

#include "filter/box/row_schemes.h"
#include "filter/box/section.h"

namespace kuvi::box {

template <class T>
class RowSums {
 public:
  // A ring has room for min(height, mask height) rows of results.
  RowSums(const Section& s, T factor)
      : section(s), scale(factor), waitingRows(s.ring ? Target<uint8_t>(s.ring, rowBytes()) : s.results) {}

  template <class Scheme>
  void run(const Scheme& scheme) const {
    run(scheme, scheme);
  }

  // `width` is the number of columns that the formulas hold, if they hold one.
  template <template <Row> class Formulas, class... Width>
  void runInLanes(Width... width) const {
    run(InLanes<T, Formulas<Row::usual>>{{width...}}, InLanes<T, Formulas<Row::last>>{{width...}});
  }

 private:
  template <class Scheme, class LastScheme>
  void run(const Scheme& scheme, const LastScheme& lastScheme) const {
    const ptrdiff_t height = section.size.height;
    if (section.mask.height == 1) {
      for (ptrdiff_t y = 0; y < height; ++y) {
        keep(scheme, y);
        scaleWaitingRow(y);
      }
      return;
    }
    keep(scheme, 0);
    if (height > 1) std::memcpy(accumulator(0), waiting(0), rowBytes());
    for (ptrdiff_t j = 1; j < section.mask.height - 1; ++j) accumulate(scheme, j);
    for (ptrdiff_t y = 0; y < height - 1; ++y) produce(scheme, y);
    produce(lastScheme, height - 1);
  }

  ptrdiff_t rowBytes() const { return section.size.width * sizeof(T); }

  // Where H of source row j waits. Rows that will never leave share the last place with A, which is stored after them.
  uint8_t* waiting(ptrdiff_t j) const {
    j = std::min(j, section.size.height - 1);
    return waitingRows.row(section.ring ? j % section.mask.height : j);
  }
  // A for the results of row y lies where the row that enters then will wait.
  uint8_t* accumulator(ptrdiff_t y) const { return waiting(y + section.mask.height - 1); }

  template <class Scheme>
  void keep(const Scheme& scheme, ptrdiff_t j) const {
    scheme(section.windows.row(j), section.size.width,
           [kept = waiting(j)](ptrdiff_t x, auto sums) { store(kept + x * sizeof(T), sums); });
  }

  void scaleWaitingRow(ptrdiff_t y) const {
    const Elements<T> sums{waiting(y)};
    uint8_t* const results = section.results.row(y);
    const T factor = scale;
    for (ptrdiff_t x = 0, n = section.size.width; x < n; ++x) store(results + x * sizeof(T), sums[x] * factor);
  }

  template <class Scheme>
  void accumulate(const Scheme& scheme, ptrdiff_t j) const {
    uint8_t *const kept = waiting(j), *const above = accumulator(0);
    scheme(section.windows.row(j), section.size.width, [=]<class V>(ptrdiff_t x, V entering) {
      const ptrdiff_t i = x * sizeof(T);
      const V sum = load<V>(above + i) + entering;
      store(kept + i, entering);
      store(above + i, sum);
    });
  }

  // Some of the four rows may be the same: all are read first, and the store that must stand comes last.
  template <class Scheme>
  void produce(const Scheme& scheme, ptrdiff_t y) const {
    uint8_t *const above = accumulator(y), *const nextAbove = accumulator(y + 1);
    uint8_t *const leaving = waiting(y), *const results = section.results.row(y);
    const T factor = scale;
    scheme(section.windows.row(y + section.mask.height - 1), section.size.width, [=]<class V>(ptrdiff_t x, V entering) {
      const ptrdiff_t i = x * sizeof(T);
      const V sum = load<V>(above + i) + entering, rest = sum - load<V>(leaving + i);
      store(above + i, entering);
      store(nextAbove + i, rest);
      store(results + i, sum * factor);
    });
  }

  Section section;
  T scale;
  Target<uint8_t> waitingRows;
};

}  // namespace kuvi::box
