// The margins of a deconvolution. Each cell is an edge pixel times a partial sum of taps, divided by the sum that the
// edge pixel itself has; both are rectangles whose rows follow from the cell's row, and its columns from its column.
#include "transform/spectrum/margins.h"

#include <algorithm>
#include <cmath>

namespace kuvi::spectrum {

void KernelSums::fill(Plane<1> kernel) const {
  for (ptrdiff_t y = 0; y < k; ++y) {
    double inRow = 0;
    for (ptrdiff_t x = 0; x < k; ++x) {
      inRow += kernel.at(x, y);
      table[y * k + x] = y == 0 ? inRow : inRow + table[(y - 1) * k + x];
    }
  }
}

float KernelSums::of(Taps rows, Taps columns) const {
  const auto before = [this](ptrdiff_t x, ptrdiff_t y) { return x == 0 || y == 0 ? 0 : table[(y - 1) * k + x - 1]; };
  const auto above = [&](ptrdiff_t y) { return before(columns.end, y) - before(columns.begin, y); };
  return static_cast<float>(above(rows.end) - above(rows.begin));
}

namespace {

// A row or a column of the plane, the image's nearest one, and their taps along this axis.
struct Line {
  ptrdiff_t position, edge;
  Taps partial, whole;
};

struct Axis {
  ptrdiff_t length, k;  // of the image and of the kernel

  template <class Visit>
  void eachMarginLine(Visit visit) const {
    const ptrdiff_t leading = leadingMargin(k), trailing = trailingMargin(k);
    // i counts from the outermost line.
    for (ptrdiff_t i = 0; i < leading; ++i) visit(Line{i, leading, {k - 1 - i, k}, {trailing, k}});
    for (ptrdiff_t i = 0; i < trailing; ++i)
      visit(Line{length + k - 2 - i, leading + length - 1, {0, i + 1}, {0, trailing + 1}});
  }

  // The image's lines, in runs that have the same taps: visit(first position, end, taps). Only near the corners does
  // the kernel reach beyond the image, so one run has nearly all lines.
  template <class Visit>
  void eachImageRun(Visit visit) const {
    const ptrdiff_t leading = leadingMargin(k);
    for (ptrdiff_t n = 0, end; n < length; n = end) {
      const Taps taps{std::max<ptrdiff_t>(0, leading - n), std::min(k, length + trailingMargin(k) - n)};
      end = taps == Taps{0, k} ? length - leading : n + 1;
      visit(leading + n, leading + end, taps);
    }
  }
};

class Share {
 public:
  Share(float partialSum, float wholeSum, float threshold)
      : partial(partialSum), whole(std::abs(wholeSum) < threshold ? 1 : wholeSum) {}
  float of(float edgePixel) const { return partial * edgePixel / whole; }

 private:
  float partial, whole;
};

}  // namespace

template <int Stride>
void fillMargins(Plane<Stride> plane, Size image, KernelSums sums, float threshold) {
  const Axis across{image.width, sums.k}, down{image.height, sums.k};
  down.eachMarginLine([&](Line row) {
    across.eachMarginLine([&](Line column) {
      const Share share(sums.of(row.partial, column.partial), sums.of(row.whole, column.whole), threshold);
      plane.at(column.position, row.position) = share.of(plane.at(column.edge, row.edge));
    });
    across.eachImageRun([&](ptrdiff_t first, ptrdiff_t end, Taps columns) {
      // Above and below the image, and only there, the partial sum has the mirrored taps. Results depend on it.
      const Taps mirrored{sums.k - columns.end, sums.k - columns.begin};
      const Share share(sums.of(row.partial, mirrored), sums.of(row.whole, columns), threshold);
      for (ptrdiff_t x = first; x < end; ++x) plane.at(x, row.position) = share.of(plane.at(x, row.edge));
    });
  });
  across.eachMarginLine([&](Line column) {
    down.eachImageRun([&](ptrdiff_t first, ptrdiff_t end, Taps rows) {
      const Share share(sums.of(rows, column.partial), sums.of(rows, column.whole), threshold);
      for (ptrdiff_t y = first; y < end; ++y) plane.at(column.position, y) = share.of(plane.at(column.edge, y));
    });
  });
}
template void fillMargins(Plane<1>, Size, KernelSums, float);
template void fillMargins(Plane<2>, Size, KernelSums, float);

}  // namespace kuvi::spectrum
