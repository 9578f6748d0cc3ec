// The sum and the sum of squares (the energy) of every window of an image, at the same cost for every size of
// window: sums of columns run down the image, and sums of those along each row. They are doubles, exact for integers.
#pragma once

#include <cmath>

#include "convolution/operand.h"

namespace kuvi::convolution {

// T is the type of the image's elements. Without `Centred` only the energies are kept: the sums of the squared
// differences from `origin`.
template <class T, bool Centred>
class WindowSums {
 public:
  struct Sums {
    double sum, energy;
  };

  // `memory` holds two doubles for each column of the image. Windows may reach beyond its right and lower edges, where
  // they meet zeros. `exact` says that all elements are integers.
  WindowSums(const Operand& source, Size windowSize, bool exact, double* memory, double origin = 0)
      : image(source),
        window(windowSize),
        count(static_cast<double>(window.width * window.height)),
        residueShare(exact ? 0 : 0x1p-40),
        twiceOrigin(2 * origin),
        energyOfZeros(count * origin * origin),
        energies(memory),
        sums(memory + image.size.width) {
    std::fill_n(memory, 2 * image.size.width, 0.0);
    for (ptrdiff_t y = 0; y < window.height - 1; ++y) addRow<1>(y);
  }

  // Calls use(x, sums, spread) for the first `windows` windows of the next row. The spread is the energy, or with
  // `Centred` the sum of the squared differences from the window's mean.
  template <class Use>
  void nextRow(ptrdiff_t windows, Use use) {
    if (top > 0) addRow<-1>(top - 1);
    addRow<1>(top++ + window.height - 1);

    const ptrdiff_t width = window.width, columns = image.size.width;
    Sums now = windowAt(0);
    double most = largest, residue = most * residueShare;
    for (ptrdiff_t x = 0; x < windows; ++x) {
      if (!(now.energy <= most)) [[unlikely]] {
        // No subtraction takes a NaN or an infinity out of a running sum again.
        if (!std::isfinite(now.energy)) now = windowAt(x);
        if (std::isfinite(now.energy)) most = std::max(most, now.energy);
        residue = most * residueShare;
      }
      // The mean of a flat window of integers is exact, so that nothing is left of its energy.
      const double spread = Centred ? now.energy - now.sum * (now.sum / count) : now.energy;
      use(x, now, (f64x2{spread} <= residue ? f64x2{} : f64x2{spread})[0]);  // in a register, without a jump

      Sums entering{0, 0};
      if (x + width < columns) [[likely]]
        entering = {sums[x + width], energies[x + width]};
      now.energy += entering.energy - energies[x];
      if constexpr (Centred) now.sum += entering.sum - sums[x];
    }
    largest = most;
  }

 private:
  Sums windowAt(ptrdiff_t left) const {
    Sums total{0, energyOfZeros};
    for (ptrdiff_t x = left; x < std::min(left + window.width, image.size.width); ++x)
      total = {total.sum + sums[x], total.energy + energies[x]};
    return total;
  }

  template <int Sign>
  void addRow(ptrdiff_t y) {
    if (y >= image.size.height) return;
    const uint8_t* __restrict const row = image.row(y);
    double* __restrict const columnSums = sums;
    double* __restrict const columnEnergies = energies;
    for (ptrdiff_t x = 0, columns = image.size.width; x < columns; ++x) {
      const double value = load<T>(row + x * sizeof(T));
      columnEnergies[x] += Sign * (value * (value - twiceOrigin));
      if constexpr (Centred) columnSums[x] += Sign * value;
    }
  }

  const Operand image;
  const Size window;
  const double count;
  // Rounded running sums keep a trace of what has passed through them. Up to this share of the largest energy so far,
  // a spread is taken for such a trace.
  const double residueShare;
  // Columns sum up (value - origin)^2 - origin^2, which is 0 for the zeros beyond the edges.
  const double twiceOrigin, energyOfZeros;
  double largest = 0;
  double *const energies, *const sums;
  ptrdiff_t top = 0;
};

}  // namespace kuvi::convolution
