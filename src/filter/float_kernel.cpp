// The general filter's kernels of floats on 32f. In wide parts up to eight products of a kernel row join the sum at
// once, in a grouping that depends on their number and on the layout.
#include <utility>

#include "filter/groupings.h"
#include "filter/products.h"
#include "filter/spec.h"

namespace kuvi::filter {
namespace {

// The last pixel of a part of three channels and odd width: a group is added up before it joins the sum.
struct LastOfOddC3 : C3 {};

// --- The sums of wide parts: first the groups of eight of all kernel rows, then the `Rest` columns of all rows.

template <class L, int Rest>
struct GroupedSums {
  static constexpr bool single = std::is_same_v<L, LastOfOddC3>;
  static constexpr int longBlock = single ? 1 : 32, shortBlock = single ? 1 : 16;
  Window window;
  const f32x4* taps;
  float start = neutralZero();

  template <int N>
  Values<float, N> at(const uint8_t* first) const {
    auto sum = Products<float, N, const f32x4*>::all(start);
    const ptrdiff_t width = window.size.width, eights = width - Rest;
    if (eights > 0)
      for (ptrdiff_t row = 0; row < window.size.height; ++row)
        for (ptrdiff_t column = 0; column < eights; column += 8)
          add<8>(sum, first + window.offset(row, column), taps + row * width + column);
    if constexpr (Rest > 0)
      for (ptrdiff_t row = 0; row < window.size.height; ++row)
        add<Rest>(sum, first + window.offset(row, eights), taps + row * width + eights);
    return sum;
  }

 private:
  static constexpr int pixelBytes = L::channels * sizeof(float);

  template <int Count>
  void add(float& sum, const uint8_t* src, const f32x4* tap) const {
    const auto product = [=](int q) { return load<float>(src + q * pixelBytes) * tap[q][0]; };
    sum = single ? sum + addGroup<Count>(L(), start, product) : addGroup<Count>(L(), sum, product);
  }
  // Register by register, so that the taps and a group's products fit beside the sums.
  template <int Count, int K>
  static void add(Wide<f32x4, K>& sum, const uint8_t* src, const f32x4* tap) {
#pragma GCC unroll 8
    for (int k = 0; k < K; ++k)
      sum[k] = addGroup<Count>(L(), sum[k], [=](int q) { return load<f32x4>(src + 16 * k + q * pixelBytes) * tap[q]; });
  }
};

template <class L, int Rest = 0>
void filterWide(const Spec& spec, const Part<float>& part) {
  if (spec.kernelSize.width % 8 == Rest)
    filterPart(part, GroupedSums<L, Rest>{part.window(spec.kernelSize), spec.taps<f32x4>()});
  else if constexpr (Rest < 7) filterWide<L, Rest + 1>(spec, part);
}

template <class Order>
void filterNarrow(const Spec& spec, const Part<float>& part, Order order) {
  filterPart(part, orderedSums(part, spec.kernelSize, spec.taps<f32x4>(), order));
}

}  // namespace

void applyFloats(const Spec& spec, const Part<float>& part) {
  const ptrdiff_t spare = part.pixels() - spec.kernelSize.width;
  if (part.channels == 1) return spare > 8 ? filterWide<C1>(spec, part) : filterNarrow(spec, part, OddColumnsApart());
  if (part.channels == 4) return spare > 0 ? filterWide<C4>(spec, part) : filterNarrow(spec, part, InTurn());
  if (spare <= 0) return filterNarrow(spec, part, OddColumnsApart());
  if (part.pixels() % 2 == 0) return filterWide<C3>(spec, part);
  filterWide<C3>(spec, part.allButLast(3));
  filterWide<LastOfOddC3>(spec, part.last(3));
}

}  // namespace kuvi::filter
