// Both deconvolutions and their margins as plain sums in doubles.
#pragma once

#include <algorithm>
#include <complex>
#include <numbers>
#include <vector>

namespace model {

// Reads as 0 outside.
template <class T = double>
struct Grid {
  // Both must stay declared before cells, whose length is computed from them. They also come first
  // when a grid is made as {w, h}.
  int w, h;
  std::vector<T> cells = std::vector<T>(w * h);

  T& at(int x, int y) { return cells[y * w + x]; }
  T operator()(int x, int y) const { return x < 0 || y < 0 || x >= w || y >= h ? T{} : cells[y * w + x]; }
};

template <class Cell>
auto gridOf(int w, int h, Cell cell) {
  Grid<decltype(cell(0, 0))> grid{w, h};
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x) grid.at(x, y) = cell(x, y);
  return grid;
}

// Both ends belong to a range.
struct Range {
  int first, last;
};

template <class Term>
auto sum(Range rows, Range columns, Term term) {
  decltype(term(0, 0)) total{};
  for (int y = rows.first; y <= rows.last; ++y)
    for (int x = columns.first; x <= columns.last; ++x) total += term(x, y);
  return total;
}

// The comparison is strict: a value of exactly the threshold becomes 0, and so does a NaN, which
// fails it. The sign of a kept value survives.
inline double aboveOrZero(double value, double threshold) { return std::abs(value) > threshold ? value : 0; }

// Puts b cells before and a cells behind the image in both directions; k = 4 gives a = 1 and b =
// 2. Cells over the image are copied. A margin cell is the nearest pixel times the ratio of two
// partial kernel sums, with a divisor of 1 where the lower sum is below the threshold.
inline Grid<> extended(const Grid<>& image, const Grid<>& kernel, double threshold) {
  const int k = kernel.w, a = (k - 1) / 2, b = k - 1 - a;
  // Returns the taps of the divisor first and those of the numerator second. With k = 3 and length
  // 9, position 0 gives {1, 2} and {2, 2}, position 10 gives {0, 1} and {0, 0}, and position 5
  // gives {0, 2} twice. Only between the margins does mirroring matter: position 1 gives {1, 2},
  // mirrored {0, 1}.
  const auto wholeAndPartial = [&](int position, int length, bool mirrored) -> std::pair<Range, Range> {
    if (position < b) return {{a, k - 1}, {k - 1 - position, k - 1}};
    if (position >= b + length) return {{0, a}, {0, length + k - 2 - position}};
    const int lo = std::max(0, 2 * b - position), hi = std::min(k, length + a + b - position);
    return {{lo, hi - 1}, mirrored ? Range{k - hi, k - 1 - lo} : Range{lo, hi - 1}};
  };
  return gridOf(image.w + k - 1, image.h + k - 1, [&](int x, int y) {
    const int nearestX = std::clamp(x - b, 0, image.w - 1), nearestY = std::clamp(y - b, 0, image.h - 1);
    if (nearestX == x - b && nearestY == y - b) return image(nearestX, nearestY);
    const auto rows = wholeAndPartial(y, image.h, false), columns = wholeAndPartial(x, image.w, true);
    const double whole = sum(rows.first, columns.first, kernel), partial = sum(rows.second, columns.second, kernel);
    return partial * image(nearestX, nearestY) / (std::abs(whole) < threshold ? 1 : whole);
  });
}

// A pass transforms the rows and stores them as columns, so the second pass handles the other
// direction and turns the grid back. Cells beyond the grid read as 0, which pads it to n. Nothing
// is scaled here: the caller divides by n * n after the way back.
template <class T>
Grid<std::complex<double>> fourier(const Grid<T>& grid, int n, int sign) {
  const auto root = [&](int turns) { return std::polar(1.0, sign * 2 * std::numbers::pi * (turns % n) / n); };
  const auto rowsToColumns = [&](const auto& from) {
    return gridOf(n, n, [&](int row, int u) {
      return sum({row, row}, {0, n - 1}, [&](int x, int y) { return from(x, y) * root(u * x); });
    });
  };
  return rowsToColumns(rowsToColumns(grid));
}

inline Grid<> byDivision(const Grid<>& image, const Grid<>& kernel, int n, double threshold) {
  const auto taps = gridOf(n, n, [&](int x, int y) { return aboveOrZero(kernel(x, y), threshold); });
  const auto blur = fourier(taps, n, -1), spectrum = fourier(extended(image, kernel, threshold), n, -1);
  const auto result = fourier(gridOf(n, n,
                                     [&](int u, int v) {
    // The real and the imaginary part are cut separately. If both vanish, the spectrum passes
    // undivided.
    const std::complex z(aboveOrZero(blur(u, v).real(), threshold), aboveOrZero(blur(u, v).imag(), threshold));
    return z == 0.0 ? spectrum(u, v) : spectrum(u, v) / z;
  }),
                              n, 1);
  // No offset b is needed here, unlike in byIteration: taps counted from the corner shift the
  // picture by the middle tap's place, and the division takes out that shift together with the
  // blur.
  return gridOf(image.w, image.h, [&](int x, int y) { return aboveOrZero(result(x, y).real() / (n * n), threshold); });
}

// Starts from the extended image and multiplies it, round by round, by the correlation of the
// kernel with observed / blurred. The blur reaches from offset a and the mirrored kernel from b,
// so the two shifts cancel for even k too. A new grid is finished before it replaces estimate, so
// no cell sees a half-updated round.
inline Grid<> byIteration(const Grid<>& image, const Grid<>& kernel, int iterations, double threshold) {
  const int k = kernel.w, a = (k - 1) / 2, b = k - 1 - a;
  const Range taps{0, k - 1};
  const Grid<> observed = extended(image, kernel, threshold);
  Grid<> estimate = observed;
  while (iterations-- > 0) {
    const Grid<> ratio = gridOf(observed.w, observed.h, [&](int x, int y) {
      const double blurred = sum(taps, taps,
                                 [&](int v, int u) { return kernel(v, u) * estimate(x + a - v, y + a - u); });
      return std::abs(blurred) > threshold ? observed(x, y) / blurred : 0;
    });
    estimate = gridOf(observed.w, observed.h, [&](int x, int y) {
      return estimate(x, y) *
             sum(taps, taps, [&](int v, int u) { return kernel(k - 1 - v, k - 1 - u) * ratio(x + b - v, y + b - u); });
    });
  }
  return gridOf(image.w, image.h, [&](int x, int y) { return aboveOrZero(estimate(x + b, y + b), threshold); });
}

}  // namespace model
