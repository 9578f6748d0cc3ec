// The margins of a deconvolution. Each cell is an edge pixel times a partial sum of taps, divided by the sum that the
// edge pixel itself has; both are rectangles whose rows follow from the cell's row, and its columns from its column.
#include "deconvolution/margins.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace kuvi::deconvolution {
namespace {

// Rows or columns of a kernel, from `begin` up to but without `end`.
struct Taps {
  ptrdiff_t begin, end;
  bool operator==(const Taps&) const = default;
};

// The sum of any rectangle of taps, from a table that holds for each corner between taps the sum of all above
// it and to its left.
class KernelSums {
 public:
  explicit KernelSums(Kernel kernel) : k(kernel.k), taps(kernel.plane()), table(kernel.scratch) {
    double weight = 0, lightest = HUGE_VAL;
    std::fill_n(table, k + 1, 0);
    for (ptrdiff_t y = 0; y < k; ++y) {
      double inRow = before(0, y + 1) = 0;
      for (ptrdiff_t x = 0; x < k; ++x) {
        const double tap = taps.at(x, y);
        inRow += tap;
        before(x + 1, y + 1) = inRow + before(x + 1, y);
        weight += std::abs(tap);
        if (tap != 0) lightest = std::min(lightest, std::abs(tap));
      }
    }
    // A double has 29 bits more than a float. Where the taps lie further apart, as in the tails of a bell, the table is
    // rounded, and its small differences are noise that the iteration would amplify.
    leastTrusted = weight <= lightest * 0x1p29 ? 0 : weight * 0x1p-24;
  }

  float of(Taps rows, Taps columns) const {
    const auto above = [&](ptrdiff_t y) { return before(columns.end, y) - before(columns.begin, y); };
    const double sum = above(rows.end) - above(rows.begin);
    return static_cast<float>(std::abs(sum) >= leastTrusted ? sum : tapByTap(rows, columns));
  }

 private:
  double& before(ptrdiff_t x, ptrdiff_t y) const { return table[y * (k + 1) + x]; }

  [[gnu::noinline]] double tapByTap(Taps rows, Taps columns) const {
    double sum = 0;
    for (ptrdiff_t y = rows.begin; y < rows.end; ++y)
      for (ptrdiff_t x = columns.begin; x < columns.end; ++x) sum += taps.at(x, y);
    return sum;
  }

  const ptrdiff_t k;
  const Plane<1> taps;
  double* const table;
  double leastTrusted;
};

// The rows or columns on one side of the image. Line i counts from the outermost one.
struct Margin {
  bool isLeading;
  ptrdiff_t lines, outermost, edge, k;  // `edge` is the position of the image's nearest line

  ptrdiff_t position(ptrdiff_t i) const { return isLeading ? outermost + i : outermost - i; }
  Taps partial(ptrdiff_t i) const { return isLeading ? Taps{k - 1 - i, k} : Taps{0, i + 1}; }
  Taps whole() const { return isLeading ? Taps{trailingMargin(k), k} : Taps{0, trailingMargin(k) + 1}; }
};

// Positions of the image's own rows or columns that have the same taps.
struct Run {
  ptrdiff_t first, end;
  Taps taps;
};

struct Axis {
  ptrdiff_t length, k;  // of the image and of the kernel

  std::array<Margin, 2> margins() const {
    const ptrdiff_t leading = leadingMargin(k);
    return {{{true, leading, 0, leading, k}, {false, trailingMargin(k), length + k - 2, leading + length - 1, k}}};
  }

  // Only near the corners does the kernel reach beyond the image, so one run has nearly all lines.
  template <class Visit>
  void eachRun(Visit visit) const {
    const ptrdiff_t leading = leadingMargin(k);
    for (ptrdiff_t n = 0, end; n < length; n = end) {
      const Taps taps{std::max<ptrdiff_t>(0, leading - n), std::min(k, length + trailingMargin(k) - n)};
      end = taps == Taps{0, k} ? length - leading : n + 1;
      visit(Run{leading + n, leading + end, taps});
    }
  }
};

}  // namespace

template <int Stride>
void fillMargins(Plane<Stride> plane, Size image, Kernel kernel, float threshold) {
  const KernelSums sums(kernel);
  const Axis across{image.width, kernel.k}, down{image.height, kernel.k};
  const auto divisor = [&](Taps rows, Taps columns) {
    const float sum = sums.of(rows, columns);
    return std::abs(sum) < threshold ? 1 : sum;
  };

  const auto fillCorner = [&](Margin rows, Margin columns) {
    const float whole = divisor(rows.whole(), columns.whole()), pixel = plane.at(columns.edge, rows.edge);
    for (ptrdiff_t i = 0; i < rows.lines; ++i)
      for (ptrdiff_t j = 0; j < columns.lines; ++j)
        plane.at(columns.position(j), rows.position(i)) = sums.of(rows.partial(i), columns.partial(j)) * pixel / whole;
  };
  const auto fillAboveOrBelow = [&](Margin rows, Run run) {
    // Here, and only here, the partial sum has the mirrored taps. Callers' results depend on it.
    const Taps mirrored{kernel.k - run.taps.end, kernel.k - run.taps.begin};
    const float whole = divisor(rows.whole(), run.taps);
    for (ptrdiff_t i = 0; i < rows.lines; ++i) {
      const float partial = sums.of(rows.partial(i), mirrored);
      for (ptrdiff_t x = run.first; x < run.end; ++x)
        plane.at(x, rows.position(i)) = partial * plane.at(x, rows.edge) / whole;
    }
  };
  const auto fillBeside = [&](Margin columns, Run run) {
    const float whole = divisor(run.taps, columns.whole());
    // Row by row, since the cells of a column share few places in the cache.
    constexpr ptrdiff_t piece = 8;
    for (ptrdiff_t first = 0; first < columns.lines; first += piece) {
      const ptrdiff_t count = std::min(piece, columns.lines - first);
      float partial[piece];
      for (ptrdiff_t j = 0; j < count; ++j) partial[j] = sums.of(run.taps, columns.partial(first + j));
      for (ptrdiff_t y = run.first; y < run.end; ++y) {
        const float pixel = plane.at(columns.edge, y);
        for (ptrdiff_t j = 0; j < count; ++j) plane.at(columns.position(first + j), y) = partial[j] * pixel / whole;
      }
    }
  };

  for (const Margin& rows : down.margins()) {
    for (const Margin& columns : across.margins()) fillCorner(rows, columns);
    across.eachRun([&](Run run) { fillAboveOrBelow(rows, run); });
  }
  for (const Margin& columns : across.margins()) down.eachRun([&](Run run) { fillBeside(columns, run); });
}
template void fillMargins(Plane<1>, Size, Kernel, float);
template void fillMargins(Plane<2>, Size, Kernel, float);

}  // namespace kuvi::deconvolution
