// The walk over a strip's table.
#include "resize_super/across.h"

#include "interpolation/floats.h"

namespace kuvi::resize {
namespace {

// `Short`: of four taps at most. Their weights share a load, since the loads set the pace.
template <int C, bool Short = false>
[[gnu::always_inline]] inline void walk(const f32x4* strip, const StripTable& table, ptrdiff_t taps, Order order,
                                        ptrdiff_t pixels, f32x4* results) {
  // Offsets count bytes from the strip's first register at every position, so strip stays put
  // while both tables move on by taps entries.
  const int32_t* byteOffsets = table.byteOffsets;
  const float* weights = table.weights;
#pragma GCC unroll 2
  for (ptrdiff_t x = 0; x < pixels; ++x, byteOffsets += taps, weights += taps, results += C) {
    // Four weights are read even where a position has fewer. With two taps, the load for the
    // table's last position takes two floats beyond its weights, which the padding of StripTable
    // covers.
    const f32x4 four = load<f32x4>(weights);
    const f32x4 firstWeights[] = {inAllLanes<0>(four), inAllLanes<1>(four), inAllLanes<2>(four), inAllLanes<3>(four)};
    const Wide<f32x4, C> sums = addUp(order, taps, [&](ptrdiff_t t) {
      const auto* const pixel =
          reinterpret_cast<const f32x4*>(reinterpret_cast<const uint8_t*>(strip) + byteOffsets[t]);
      Wide<f32x4, C> products;
      // firstWeights has no entry for t = 4, so longer sums take each weight from the table.
      for (int c = 0; c < C; ++c) products[c] = pixel[c] * (Short ? firstWeights[t] : splat<f32x4>(weights[t]));
      return products;
    });
    for (int c = 0; c < C; ++c) results[c] = sums[c];
  }
}

// The short sums get loops of their own, with constants in them.
template <int C>
void chooseWalk(const f32x4* strip, const StripTable& table, ptrdiff_t taps, Order order, ptrdiff_t pixels,
                f32x4* results) {
  // Other orders take the general walk even with four entries, as inPairs has.
  if (order != Order::ascending) return walk<C>(strip, table, taps, order, pixels, results);
  switch (taps) {
    case 2: return walk<C, true>(strip, table, 2, Order::ascending, pixels, results);
    case 3: return walk<C, true>(strip, table, 3, Order::ascending, pixels, results);
    case 4: return walk<C, true>(strip, table, 4, Order::ascending, pixels, results);
    // A single tap lands here too; addUp then returns its one product as it is.
    default: return walk<C>(strip, table, taps, Order::ascending, pixels, results);
  }
}

}  // namespace

void acrossByTable(const f32x4* strip, const StripTable& table, ptrdiff_t taps, Order order, int channels,
                   ptrdiff_t pixels, f32x4* results) {
  // Channels must be from 1 to 4, since the number less one is the index.
  constexpr std::array byChannels = {chooseWalk<1>, chooseWalk<2>, chooseWalk<3>, chooseWalk<4>};
  byChannels[channels - 1](strip, table, taps, order, pixels, results);
}

}  // namespace kuvi::resize
