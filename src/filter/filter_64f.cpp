// The general filter's kernels of doubles on 64f, and the filter that applies one without a border. Kernels of one row,
// of one column and all others each have their orders of adding the products.
#include "filter/products.h"
#include "frame/eight_sums.h"
#include "kuvi/filter.h"

namespace kuvi::filter {
namespace {

struct TapsFromTheEnd {
  const uint8_t* last;
  f64x2 operator[](ptrdiff_t k) const { return splat<f64x2>(load<double>(last - k * sizeof(double))); }
};

// --- Kernels of one row.

struct RowInFours {
  static constexpr int registers = 4;
  static bool serves(ptrdiff_t width) { return width % 4 == 0 && width <= 12; }
  double start = neutralZero();

  auto operator()(const auto& p) const {
    auto sum = p.all(start);
    for (ptrdiff_t c = 0; c < p.width(); c += 4) sum = sum + ((p(0, c) + p(0, c + 1)) + (p(0, c + 2) + p(0, c + 3)));
    return sum;
  }
};

struct RowInThreeAndFours {
  static constexpr int registers = 4;
  static bool serves(ptrdiff_t width) { return width % 2 == 1 && width <= 15; }

  auto operator()(const auto& p) const {
    const auto pair = [&](ptrdiff_t c) { return p(0, c) + p(0, c + 1); };
    auto sum = (p(0, 0) + p(0, 2)) + p(0, 1);
    ptrdiff_t c = 3;
    for (; c + 4 <= p.width(); c += 4) sum = sum + (pair(c) + pair(c + 2));
    if (c < p.width()) sum = sum + pair(c);
    return sum;
  }
};

// The first product, whole eights behind it, and then the rest from the right.
struct RowInEights {
  static constexpr int registers = 4;

  auto operator()(const auto& p) const {
    return sumInEights(p(0, 0), p.width() - 1, [&](ptrdiff_t i) { return p(0, 1 + i); });
  }
};

// --- Kernels of one column: in turn, but for the last few results of a narrow part.

struct ColumnInEights {
  static constexpr int registers = 0;

  auto operator()(const auto& p) const {
    const ptrdiff_t end = p.height() / 8 * 8;
    auto sum = eightSums(p.all(0), end, [&](ptrdiff_t row) { return p(row, 0); });
    for (ptrdiff_t row = end; row < p.height(); ++row) sum = sum + p(row, 0);
    return sum;
  }
};

// --- Other kernels: in turn. From 7 columns on, those that don't fill fours wait until all rows have had the others.

struct InTwoPasses {
  static constexpr int registers = 8;
  double start = neutralZero();

  auto operator()(const auto& p) const {
    constexpr int waiting[] = {0, 5, 6, 3};
    const ptrdiff_t width = p.width(), first = width - waiting[width % 4];
    auto sum = p.all(start);
    for (ptrdiff_t row = 0; row < p.height(); ++row) sum = p.addInTurn(sum, row, 0, first);
    for (ptrdiff_t row = 0; row < p.height(); ++row) {
      if (width % 4 == 1) sum = p.addInTurn(sum, row, first, width);
      else
        for (ptrdiff_t c = first; c < width; c += 3) sum = ((sum + p(row, c)) + p(row, c + 2)) + p(row, c + 1);
    }
    return sum;
  }
};

}  // namespace

void applyDoubles(const double* taps, Size kernelSize, const Part<double>& part) {
  const ptrdiff_t width = kernelSize.width, height = kernelSize.height;
  const TapsFromTheEnd reversed{reinterpret_cast<const uint8_t*>(taps) + (width * height - 1) * sizeof(double)};
  const auto filter = [&](const Part<double>& some, auto order) {
    filterPart(some, orderedSums(some, kernelSize, reversed, order));
  };
  if (width == 1) {
    if (height >= 3 && part.size.width >= 16) return filter(part, InTurn{neutralZero()});
    const ptrdiff_t rest = height >= 8 ? part.size.width % 4 : 0;
    if (rest < part.size.width) filter(part.allButLast(rest), InTurn());
    if (rest > 0) filter(part.last(rest), ColumnInEights());
  } else if (height == 1) {
    if (RowInFours::serves(width)) filter(part, RowInFours());
    else if (RowInThreeAndFours::serves(width)) filter(part, RowInThreeAndFours());
    else filter(part, RowInEights());
  } else {
    if (width >= 7) filter(part, InTwoPasses());
    else filter(part, InTurn{neutralZero()});
  }
}

}  // namespace kuvi::filter

using namespace kuvi;

kuvStatus kuviFilter_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep, kuviSize dstRoiSize,
                             const double* pKernel, kuviSize kernelSize, kuviPoint anchor, uint8_t* pBuffer) {
  constexpr ptrdiff_t element = sizeof(double);
  const Size region = dstRoiSize, kernel = kernelSize;
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pKernel), size(region), size(kernel))) return error;
  if (srcStep < (region.width + kernel.width - 1) * element || dstStep < region.width * element)
    return kuvStatusBadStep;
  if (kuvStatus error = pointers(pBuffer)) return error;

  const uint8_t* const firstWindow = Source<double>(pSrc, srcStep).row(anchor.y - (kernel.height - 1)) +
                                     (anchor.x - (kernel.width - 1)) * element;
  filter::applyDoubles(pKernel, kernel, {firstWindow, srcStep, reinterpret_cast<uint8_t*>(pDst), dstStep, region, 1});
  return kuvStatusOk;
}
