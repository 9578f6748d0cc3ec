// The second step of super-sampling: row sums are weighted and added across, by the table or by a ratio's formula.
// The lanes of a register are four destination rows, so every layout and ratio reads whole registers: element k of a
// strip is register k.
#pragma once

#include <array>

#include "frame/eight_sums.h"
#include "frame/vec.h"

namespace kuvi::resize {

// The orders in which the products of a position's entries are added; 16-bit results keep theirs to the bit.
enum class Order {
  ascending,
  firstLast,  // ascending from the second entry on
  inPairs,    // of four entries
  eightSums   // as sumInEights adds
};

template <class Product>
[[gnu::always_inline]] inline auto addUp(Order order, ptrdiff_t taps, Product product) {
  using Sum = decltype(product(0));
  if (order == Order::inPairs) return (product(0) + product(1)) + (product(2) + product(3));
  if (order == Order::eightSums) return sumInEights(Sum{}, taps, product);
  const ptrdiff_t first = order == Order::firstLast ? 1 : 0;
  Sum sum = product(first);
  for (ptrdiff_t t = first + 1; t < taps; ++t) sum = sum + product(t);
  return order == Order::firstLast ? sum + product(0) : sum;
}

// --- By the table.

// The entries of the table, laid on a strip.
struct StripTable {
  // Weights are loaded four at a time, so some more follow the last.
  static constexpr ptrdiff_t mostEntries = 1280, padding = 3;
  int32_t byteOffsets[mostEntries];
  float weights[mostEntries + padding];
};

// `pixels` results of `channels` registers each, from `taps` entries each.
void acrossByTable(const f32x4* strip, const StripTable& table, ptrdiff_t taps, Order order, int channels,
                   ptrdiff_t pixels, f32x4* results);

// --- By a formula.

// Where whole periods have weights of their own, their thirds are the floats below the nearest.
constexpr float lowThird = 0x1.555554p-2f, lowTwoThirds = 0x1.555554p-1f;

// A formula for a group of whole periods.
struct Formula {
  ptrdiff_t periods = 0;  // 0 for none
  void (*run)(const f32x4* strip, ptrdiff_t groups, f32x4* results) = nullptr;
};

// How the 16-bit types compute a ratio in a layout. From the tile's first whole period on, each formula takes as many
// groups as there are; the periods that are left, and those that the tile cuts, go by the table.
struct RatioFormulas {
  int p, q, channels;
  std::array<Formula, 2> formulas;
  Order head = Order::ascending, tail = Order::ascending;
};

// Null where the table serves for all.
const RatioFormulas* formulasFor(ptrdiff_t p, ptrdiff_t q, int channels);

}  // namespace kuvi::resize
