// Medians of floats as simple sorts leave them, which exchange two values wherever a comparison says so. Where a window
// holds a NaN or both zeros, that decides the bits.
#pragma once

#include <limits>

#include "frame/unordered.h"
#include "median/kernels.h"

namespace kuvi::median {

// A place in a window, for each lane.
template <class V>
auto places(ptrdiff_t place) {
  if constexpr (std::is_arithmetic_v<V>) return place;
  else return splat<decltype(V{} == V{})>(place);
}

// 1 for each lane in which a comparison holds.
inline ptrdiff_t ones(bool holds) { return holds; }
template <class Mask> Mask ones(Mask holds) { return -holds; }

inline bool any(bool holds) { return holds; }
template <class Mask> bool any(Mask holds) { return signBits(holds) != 0; }

// Calls f.operator()<V>(at) for blocks of a row's results: registers, of which the last may overlap, or single ones.
template <class T, class F>
void eachBlock(ptrdiff_t bytes, bool inRegisters, F&& f) {
  const auto each = [&]<class V>() {
    constexpr ptrdiff_t size = sizeof(V);
    for (ptrdiff_t next = 0; next < bytes; next += size) f.template operator()<V>(std::min(next, bytes - size));
  };
  if (inRegisters && bytes >= 16) each.template operator()<Vec<T>>();
  else each.template operator()<T>();
}

constexpr ptrdiff_t longestPiece = 16;

// Calls f(x, pixels, seen) for short pieces of a row, where a window may hold a NaN or both zeros.
template <class T, class F>
void eachUnorderedPiece(const Windows& windows, ptrdiff_t count, F&& f) {
  eachPiece(count, longestPiece, [&](ptrdiff_t x, ptrdiff_t pixels) {
    Unordered<T> seen;
    for (ptrdiff_t y = 0; y < windows.rows.height; ++y)
      seen.look(windows.rows[y] + x * windows.pixelBytes, windows.rowBytes(pixels) / sizeof(T));
    if (seen.nan() || seen.bothZeros()) f(x, pixels, seen);
  });
}

// Corrects a row of medians that another method has found. `seen` tells what their windows hold. eachInOrder(at, f)
// calls f(address) for the values of the window that lies `at` bytes behind the first, in the order of the sort.
// `scratch` has room for one window.
template <class Sort, class T, class EachInOrder>
void leaveAsSorted(const Unordered<T>& seen, ptrdiff_t area, ptrdiff_t bytes, uint8_t* dst, uint8_t* scratch,
                   const EachInOrder& eachInOrder) {
  const bool inLanes = area <= mostSlots<T>;
  uint8_t onStack[16 * (mostSlots<T> + 3)];
  eachBlock<T>(bytes, inLanes, [&]<class V>(ptrdiff_t at) {
    Slot<V>* const slots = reinterpret_cast<Slot<V>*>(inLanes ? onStack : scratch);
    // Tells whether there is a NaN.
    const auto gather = [&] {
      Slot<V>* end = slots;
      auto nan = V{} != V{};
      eachInOrder(at, [&](const uint8_t* p) {
        const V value = load<V>(p);
        nan |= value != value;
        *end++ = {value};
      });
      return any(nan);
    };
    V median = load<V>(dst + at);
    if (seen.nan() && gather()) {
      const V middle = slots[area / 2].value;
      Sort::replaceNans(slots, area);
      median = middle == middle ? medianOfSlots(slots, area) : middle;
    }
    if (seen.bothZeros() && any(median == 0)) {
      const V which = Sort::middleZero(slots, area, gather());
      median = median == 0 ? which : median;
    }
    store(dst + at, median);
  });
}

// Neighbours are exchanged until the greatest values stand last. No value passes a NaN; equal ones keep their order.
struct SortOfNeighbours {
  // Those beyond the NaNs on either side of the middle might as well be infinite.
  template <class V>
  static void replaceNans(Slot<V>* slots, ptrdiff_t count) {
    for (const int side : {-1, 1}) {
      auto reached = V{} == V{};
      for (ptrdiff_t i = count / 2 + side; 0 <= i && i < count; i += side) {
        const V value = slots[i].value;
        reached &= value == value;
        slots[i].value = reached ? value : V{} + side * std::numeric_limits<float>::infinity();
      }
    }
  }

  // The zero in the middle, if there is one.
  template <class V>
  static V middleZero(Slot<V>* slots, ptrdiff_t count, bool nans) {
    if (nans) replaceNans(slots, count);
    auto place = places<V>(count / 2);
    for (ptrdiff_t i = 0; i < count; ++i) place -= ones(slots[i].value < 0);
    V middle{};
    for (ptrdiff_t i = 0; i < count; ++i) {
      const V value = slots[i].value;
      const auto zero = value == 0;
      middle = (zero & (place == 0)) ? value : middle;
      place -= ones(zero);
    }
    return middle;
  }
};

}  // namespace kuvi::median
