// The general filter's kernels of floats on 8u, 16u and 16s: a sum in single precision, moved by the offset, rounded,
// saturated.
#include <limits>

#include "filter/products.h"
#include "filter/spec.h"
#include "frame/to_integer.h"

namespace kuvi::filter {
namespace {

// --- The orders of wide parts.

// In turn; but the last five products of kernel rows 1 to `lastRegrouped` take the sum into their middle.
struct InTurnRegrouped {
  static constexpr int registers = 4;
  ptrdiff_t lastRegrouped;

  auto operator()(const auto& p) const {
    const ptrdiff_t n = p.width();
    auto sum = p.all(0);
    for (ptrdiff_t row = 0; row < p.height(); ++row) {
      const bool regrouped = row >= 1 && row <= lastRegrouped;
      sum = p.addInTurn(sum, row, 0, regrouped ? n - 5 : n);
      if (regrouped) sum = ((((p(row, n - 5) + p(row, n - 4)) + p(row, n - 3)) + sum) + p(row, n - 2)) + p(row, n - 1);
    }
    return sum;
  }
};

// Each kernel row has a sum of its own.
struct RowsApart {
  static constexpr int registers = 0;

  auto operator()(const auto& p) const {
    auto sum = p.all(0);
    for (ptrdiff_t row = 0; row < p.height(); ++row) sum = sum + p.addInTurn(p.all(0), row, 0, p.width());
    return sum;
  }
};

// --- Sums to results.

template <class T, class Sums>
struct Rounded : Sums {
  float offset;
  kuviRoundMode mode;

  template <int N>
  Values<T, N> at(const uint8_t* first) const {
    const auto sums = Sums::template at<N>(first);
    if constexpr (N > 1) {
      return finish(sums);
    } else {
      Lanes<float, blockLength<T>> block{};
      block[0][0] = sums;
      return finish(block)[0];
    }
  }

 private:
  auto finish(const auto& sums) const {
    const auto moved = sums + offset;
    return withRounding(mode, [&]<Rounding R>() { return Round<T, R, usualNan<T, R>>(usualGivenNan<T, R>)(moved); });
  }
};

template <class In, class T, class Order>
void filter(const Spec& spec, const Part<In, T>& part, Order order) {
  using Sums = OrderedSums<In, const f32x4*, Order>;
  const float offset = std::is_signed_v<T> ? 0 : static_cast<float>(spec.offset);
  const Sums sums = orderedSums(part, spec.kernelSize, spec.taps<f32x4>(), order);
  filterPart(part, Rounded<T, Sums>{sums, offset, spec.roundMode});
}

// --- Tiles. Every source element meets many taps, and is made a float only once for all of them.

constexpr ptrdiff_t tileFloats = 6144;

// The results of a tile: its rows are shortened until it is well higher than the kernel. Huge kernels leave no row.
Size tileSize(const Spec& spec, int channels) {
  const ptrdiff_t reach = (spec.kernelSize.width - ptrdiff_t{1}) * channels, kernelHeight = spec.kernelSize.height;
  ptrdiff_t width = 512;
  while (width > 64 && tileFloats / (width + reach) < 2 * kernelHeight + 8) width /= 2;
  return {width, tileFloats / (width + reach) - (kernelHeight - 1)};
}

// Calls work(tile, top) for tiles that cover the part: their sources are floats, and they begin in its row `top`.
template <class T, class Work>
void eachTile(const Spec& spec, const Part<T>& part, Work work) {
  const Size most = tileSize(spec, part.channels);
  if (most.height < 1) return work(part, 0);

  alignas(64) uint8_t source[tileFloats * sizeof(float)];
  for (ptrdiff_t top = 0; top < part.size.height; top += most.height) {
    const Part<T> strip = part.rows(top, std::min(most.height, part.size.height - top));
    for (ptrdiff_t x = 0; x < part.size.width; x += most.width) {
      const ptrdiff_t left = std::clamp<ptrdiff_t>(part.size.width - 16, 0, x);  // a whole block, if there is one
      const Part<T> tile = strip.columns(left, std::min(most.width, part.size.width - left));
      const Size area{tile.size.width + (spec.kernelSize.width - 1) * part.channels,
                      tile.size.height + spec.kernelSize.height - 1};
      const ptrdiff_t step = area.width * sizeof(float);
      mapImage(area, [](auto v) { return floats(v); }, Target<float>(source, step), Source<T>(tile.src, tile.srcStep));
      work(Part<float, T>{source, step, tile.dst, tile.dstStep, tile.size, part.channels}, top);
    }
  }
}

template <class T, class Order>
void filterTiles(const Spec& spec, const Part<T>& part, Order order) {
  eachTile(spec, part, [&](const auto& tile, ptrdiff_t) { filter(spec, tile, order); });
}

// Rows go in pairs from the top of the part. The second of a pair leaves the last kernel row in turn, and an odd row at
// the bottom all of them.
template <class T>
void filterRegrouped(const Spec& spec, const Part<T>& part) {
  eachTile(spec, part, [&](const auto& tile, ptrdiff_t top) {
    for (ptrdiff_t y = top; y < top + tile.size.height; ++y) {
      const bool paired = (y | 1) < part.size.height;
      filter(spec, tile.rows(y - top, 1), InTurnRegrouped{paired ? spec.kernelSize.height - 1 - y % 2 : 0});
    }
  });
}

template <class T>
bool isWide(const Spec& spec, const Part<T>& part) {
  const bool heavy = sizeof(T) == 2 && spec.weight > std::numeric_limits<T>::max();
  return spec.kernelSize.width >= 3 && part.size.width > 16 && !heavy;
}

}  // namespace

template <class T>
void applyFloatsToIntegers(const Spec& spec, const Part<T>& part) {
  if (!isWide(spec, part)) {
    // Up to two columns both orders give the same, and the second is faster.
    const bool apart = part.channels == 1 && spec.kernelSize.width >= 3;
    return apart ? filterTiles(spec, part, OddColumnsApart()) : filterTiles(spec, part, InTurn());
  }

  const ptrdiff_t rest = part.size.width % 4;
  if (spec.kernelSize.width % 4 == 1) filterRegrouped(spec, part.allButLast(rest));
  else filterTiles(spec, part.allButLast(rest), InTurn());
  if (rest > 0) filter(spec, part.last(rest), RowsApart());
}

template void applyFloatsToIntegers(const Spec&, const Part<uint8_t>&);
template void applyFloatsToIntegers(const Spec&, const Part<uint16_t>&);
template void applyFloatsToIntegers(const Spec&, const Part<int16_t>&);

}  // namespace kuvi::filter
