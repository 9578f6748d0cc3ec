// The engine for one channel of floats or doubles: sums along each source row first, then a running sum of these rows.
//
// With H the sums of a source row, and A those of all rows under the mask but the lowest, each row of results is
//   V = A + H(entering),   result = V * scale,   A = V - H(leaving).
// A row of H waits from when it enters until it leaves: in the row of results with its own number, which is not due
// before then, or in a ring where the results replace the source. So a separate destination needs no other memory.
#pragma once

#include <algorithm>
#include <array>

#include "box/row_schemes.h"
#include "box/section.h"

namespace kuvi::box {

template <class T>
class RowSums {
 public:
  // A ring has room for min(height, mask height) rows of results.
  RowSums(const Section& s, T factor)
      : section(s), scale(factor), waitingRows(s.ring ? Target<uint8_t>(s.ring, rowBytes()) : s.results) {}

  // Each addition of a running sum waits for the last, so four rows run side by side, a piece at a time.
  void run(const RunningSum<T>& scheme) const {
    // Short rows overlap by themselves. In place, a piece's results would replace what the next one needs.
    if (section.size.width < 32 || section.ring) return run(scheme, scheme);
    constexpr ptrdiff_t together = 4, longest = 256;
    for (ptrdiff_t top = 0; top < sourceRows(); top += together) {
      const ptrdiff_t count = std::min(together, sourceRows() - top);
      std::array<RunningRow<T>, together> rows;
      for (ptrdiff_t r = 0; r < together; ++r)
        rows[r] = r < count ? scheme.start(section.windows.row(top + r)) : rows[0];
      eachPiece(section.size.width, longest, [&](ptrdiff_t x, ptrdiff_t n) {
        T sums[together][longest];
        auto running = rows;  // in registers
        for (ptrdiff_t i = 0; i < n; ++i)
          for (ptrdiff_t r = 0; r < together; ++r) sums[r][i] = running[r].sumAt(x + i);
        rows = running;
        for (ptrdiff_t r = 0; r < count; ++r) enter(KnownSums<T>{sums[r], x, n}, top + r);
      });
    }
  }

  // `width` is the number of columns that the formulas hold, if they hold one.
  template <template <Row> class Formulas, class... Width>
  void runInLanes(Width... width) const {
    run(InLanes<T, Formulas<Row::usual>>{{width...}}, InLanes<T, Formulas<Row::last>>{{width...}});
  }

 private:
  template <class Scheme, class LastScheme>
  void run(const Scheme& scheme, const LastScheme& lastScheme) const {
    for (ptrdiff_t j = 0; j < sourceRows() - 1; ++j) enter(scheme, j);
    enter(lastScheme, sourceRows() - 1);
  }

  // Source row j enters. Each column is on its own here, so a scheme may give only some of them.
  template <class Scheme>
  void enter(const Scheme& scheme, ptrdiff_t j) const {
    const ptrdiff_t y = j - (section.mask.height - 1);
    if (section.mask.height == 1) produceAlone(scheme, j);
    else if (j == 0) begin(scheme);
    else if (y < 0) accumulate(scheme, j);
    else produce(scheme, y);
  }

  ptrdiff_t sourceRows() const { return section.size.height + section.mask.height - 1; }
  ptrdiff_t rowBytes() const { return section.size.width * sizeof(T); }

  // Where H of source row j waits. Rows that will never leave share the last place with A, which is stored after them.
  uint8_t* waiting(ptrdiff_t j) const {
    j = std::min(j, section.size.height - 1);
    return waitingRows.row(section.ring ? j % section.mask.height : j);
  }
  // A for the results of row y lies where the row that enters then will wait.
  uint8_t* accumulator(ptrdiff_t y) const { return waiting(y + section.mask.height - 1); }

  // Under a mask of one row, H needs only the scale. In place it waits until the whole row has been read.
  template <class Scheme>
  void produceAlone(const Scheme& scheme, ptrdiff_t y) const {
    scheme(section.windows.row(y), section.size.width, [means = waiting(y), factor = scale](ptrdiff_t x, auto sums) {
      store(means + x * sizeof(T), sums * factor);
    });
    if (section.ring) std::memcpy(section.results.row(y), waiting(y), rowBytes());
  }

  template <class Scheme>
  void begin(const Scheme& scheme) const {
    uint8_t *const kept = waiting(0), *const above = accumulator(0);
    scheme(section.windows.row(0), section.size.width, [=](ptrdiff_t x, auto entering) {
      store(kept + x * sizeof(T), entering);
      store(above + x * sizeof(T), entering);
    });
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
