// The comparisons that decide the median of a window with a NaN or with both zeros. Every operand's place matters:
// a comparison with a NaN is false, and so is one of +0 with -0. A rule computes several windows at once, a lane for
// each, if V is a register, and a single one if it is a float.
#include "median/float_rules.h"

#include "median/exchanges.h"

namespace kuvi::median {
namespace {

template <class V>
V smaller(V a, V b) {
  if constexpr (std::is_arithmetic_v<V>) return a < b ? a : b;
  else return min(a, b);
}
template <class V>
V larger(V a, V b) {
  if constexpr (std::is_arithmetic_v<V>) return a > b ? a : b;
  else return max(a, b);
}

// --- One channel

template <class V>
struct Pair {
  V low, high;
};
template <class V> Pair<V> ordered(V p, V q) { return {p >= q ? q : p, p >= q ? p : q}; }

constexpr auto clampThird = [](auto v) {
  const auto pair = ordered(v[1], v[0]);
  return smaller(larger(v[2], pair.low), pair.high);
};

constexpr auto clampFifth = [](auto v) {
  const auto later = ordered(v[3], v[2]), earlier = ordered(v[1], v[0]);
  const auto a = larger(later.low, earlier.low), b = smaller(later.high, earlier.high);
  return smaller(larger(b, a), larger(v[4], smaller(a, b)));
};

// Each sweep takes the least value out of the list. The fifth one's is the median of nine.
constexpr auto sweepOutLeast = [](auto v) {
  auto least = v[0];
  for (int length = 9; length >= 5; --length) {
    least = v[0];
    for (int k = 1; k < length; ++k) {
      v[k - 1] = larger(v[k], least);
      least = smaller(least, v[k]);
    }
  }
  return least;
};

// The greatest values come first. Read backwards, that is the order of SortOfNeighbours.
void sortNeighbours(const Windows& windows, ptrdiff_t, ptrdiff_t count, const Unordered<float>& seen, uint8_t* dst,
                    uint8_t* scratch) {
  leaveAsSorted<SortOfNeighbours>(seen, windows.area(), count * windows.pixelBytes, dst, scratch,
                                  [&](ptrdiff_t at, auto f) {
    for (ptrdiff_t y = windows.rows.height; y-- > 0;) {
      const uint8_t* const row = windows.rows[y] + at;
      for (ptrdiff_t x = windows.width; x-- > 0;) f(row + x * windows.pixelBytes);
    }
  });
}

// --- Three and four channels

// The extremes of a list of N values, or its best value, which leaves it: that one changes places with the last value
// if it beats it, and then the last place is no longer part of the list.
template <int N, class V>
V largest(const V* v) {
  V result = larger(v[0], v[1]);
  for (int k = 2; k < N; ++k) result = larger(v[k], result);
  return result;
}
template <int N, class V>
V smallest(const V* v) {
  V result = smaller(v[0], v[1]);
  for (int k = 2; k < N; ++k) result = smaller(v[k], result);
  return result;
}
template <int N, class V, class Beats>
V take(V* v, Beats beats) {
  constexpr int last = N - 1;
  V best = v[0];
  auto place = places<V>(0);
  for (int k = 1; k < last; ++k) {
    // The second value also comes before a first one that doesn't beat it.
    const auto better = k == 1 ? !beats(best, v[k]) : beats(v[k], best);
    best = better ? v[k] : best;
    place = better ? places<V>(k) : place;
  }
  const V old = v[last];
  const auto exchanged = beats(best, old);
  for (int k = 0; k < last; ++k) v[k] = (exchanged & (place == k)) ? old : v[k];
  return v[last] = exchanged ? best : old;
}
template <int N, class V>
V takeLargest(V* v) {
  return take<N>(v, [](V a, V b) { return a > b; });
}
template <int N, class V>
V takeSmallest(V* v) {
  return take<N>(v, [](V a, V b) { return a < b; });
}

// Each largest value stays in the place that its list gave up.
template <int N, class V>
void sort(V* v) {
  takeLargest<N>(v);
  if constexpr (N > 2) sort<N - 1>(v);
}

constexpr auto dropLargestOfThree = [](auto v) {
  takeLargest<3>(v.data());
  return largest<2>(v.data());
};

constexpr auto sortFive = [](auto v) {
  sort<5>(v.data());
  return v[2];
};

// These two get the sorted columns of a square: for each rank, its value in each of them.
constexpr auto middleOfRanks3x3 = [](auto& ranks) {
  const auto& [low, middle, high] = ranks;
  const auto middleOf = [](auto a, auto b, auto c) { return larger(smaller(b, a), smaller(c, larger(a, b))); };
  return middleOf(largest<3>(low), middleOf(middle[0], middle[1], middle[2]), smallest<3>(high));
};

// As medianOfSortedColumns in networks.cpp: from the diagonal, and the values before and behind it.
constexpr auto middleOfRanks5x5 = [](auto& ranks) {
  auto& [a, b, c, d, e] = ranks;
  std::remove_reference_t<decltype(a[0])> before[4], diagonal[5], behind[4];
  diagonal[0] = takeLargest<5>(a);
  before[0] = largest<4>(a);

  behind[0] = takeLargest<5>(b);
  diagonal[1] = takeLargest<4>(b);
  before[1] = largest<3>(b);

  takeSmallest<5>(c);
  before[2] = takeSmallest<4>(c);
  diagonal[2] = takeSmallest<3>(c);
  behind[1] = smallest<2>(c);

  before[3] = takeSmallest<5>(d);
  diagonal[3] = takeSmallest<4>(d);
  behind[2] = smallest<3>(d);

  diagonal[4] = takeSmallest<5>(e);
  behind[3] = smallest<4>(e);

  takeLargest<5>(diagonal);
  takeLargest<4>(diagonal);
  const auto low = largest<4>(before), middle = largest<3>(diagonal), high = smallest<4>(behind);
  const auto raised = larger(low, middle);
  return raised > high ? larger(high, smaller(middle, low)) : raised;
};

// Place after place gets the least of the values behind it. NaNs keep their places, and all others move past them.
struct SortOfPlaces {
  template <class V>
  static void replaceNans(Slot<V>* slots, ptrdiff_t count) {
    for (ptrdiff_t i = 0; i < count; ++i) {
      const V value = slots[i].value, infinity = V{} + std::numeric_limits<float>::infinity();
      slots[i].value = value == value ? value : i < count / 2 ? -infinity : infinity;
    }
  }

  // A negative value that comes forward changes places with the first of the zeros before it. So the zeros that were
  // met form a queue: a zero joins it, and a negative value sends its first to the back. Which one ends up in the
  // middle shows on the way back, from its distance to the end of the queue.
  template <class V>
  static V middleZero(Slot<V>* slots, ptrdiff_t count, bool) {
    auto length = places<V>(0), place = length;
    for (ptrdiff_t i = 0; i < count; ++i) {
      const V value = slots[i].value;
      length += ones(value == 0);
      place -= ones(value < 0);
      if (i < count / 2) place += ones(value == value);
    }
    auto fromEnd = length - 1 - place;
    V middle{};
    for (ptrdiff_t i = count; i-- > 0;) {
      const V value = slots[i].value;
      const auto last = fromEnd == 0, zero = value == 0;
      middle = (last & zero) ? value : middle;
      length -= ones(zero);
      fromEnd = (last & (value < 0)) ? length : fromEnd;
      fromEnd -= ones(value <= 0);
    }
    return middle;
  }
};

void sortPlaces(const Windows& windows, ptrdiff_t, ptrdiff_t count, const Unordered<float>& seen, uint8_t* dst,
                uint8_t* scratch) {
  leaveAsSorted<SortOfPlaces>(seen, windows.area(), count * windows.pixelBytes, dst, scratch,
                              [&](ptrdiff_t at, auto f) { windows.from(at).eachInOrder(f); });
}

// --- Rules of few values

// `rule` gets the N values of a window in row order.
template <auto rule, int N>
void few(const Windows& windows, ptrdiff_t, ptrdiff_t count, const Unordered<float>&, uint8_t* dst, uint8_t*) {
  std::array<const uint8_t*, N> places{};
  const uint8_t** next = places.data();
  windows.eachInOrder([&](const uint8_t* p) { *next++ = p; });
  eachBlock<float>(count * windows.pixelBytes, true, [&]<class V>(ptrdiff_t at) {
    std::array<V, N> v;
    for (int k = 0; k < N; ++k) v[k] = load<V>(places[k] + at);
    store(dst + at, rule(v));
  });
}

// `rule` gets the ranks of the columns of a square. These stand as in a ring that was filled from the row's first
// window on, so those of neighbouring pixels begin in different places.
template <auto rule, int Side>
void columns(const Windows& windows, ptrdiff_t x, ptrdiff_t count, const Unordered<float>&, uint8_t* dst, uint8_t*) {
  constexpr ptrdiff_t rowBytes = (longestPiece + Side) * 4 * sizeof(float);
  uint8_t ranks[Side][rowBytes], ring[Side][Side][rowBytes];
  eachBlock<float>(windows.rowBytes(count), true, [&]<class V>(ptrdiff_t at) {
    V column[Side];
    for (int y = 0; y < Side; ++y) column[y] = load<V>(windows.rows[y] + at);
    sort<Side>(column);
    for (int rank = 0; rank < Side; ++rank) store(ranks[rank] + at, column[rank]);
  });
  for (ptrdiff_t pixel = 0; pixel < count; ++pixel) {
    const ptrdiff_t at = pixel * windows.pixelBytes;
    ptrdiff_t place = (x + pixel) % Side;
    for (int column = 0; column < Side; ++column, place = place + 1 < Side ? place + 1 : 0)
      for (int rank = 0; rank < Side; ++rank)
        store(ring[rank][place] + at, load<f32x4>(ranks[rank] + at + column * windows.pixelBytes));
  }
  eachBlock<float>(count * windows.pixelBytes, true, [&]<class V>(ptrdiff_t at) {
    V v[Side][Side];
    for (int rank = 0; rank < Side; ++rank)
      for (int place = 0; place < Side; ++place) v[rank][place] = load<V>(ring[rank][place] + at);
    store(dst + at, rule(v));
  });
}

}  // namespace

Rule oneChannelRule(Size mask) {
  const ptrdiff_t area = mask.width * mask.height;
  if (!hasNetwork(mask) || area == 25) return sortNeighbours;
  return area == 3 ? few<clampThird, 3> : area == 5 ? few<clampFifth, 5> : few<sweepOutLeast, 9>;
}

Rule colourRule(Size mask) {
  if (!hasNetwork(mask)) return sortPlaces;
  const ptrdiff_t area = mask.width * mask.height;
  return area == 3   ? few<dropLargestOfThree, 3>
         : area == 5 ? few<sortFive, 5>
         : area == 9 ? columns<middleOfRanks3x3, 3>
                     : columns<middleOfRanks5x5, 5>;
}

void RuleCheck::correct(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  const ptrdiff_t height = windows.rows.height;
  for (ptrdiff_t y = begun ? height - 1 : 0; y < height; ++y)
    rows.enter(windows.rows[y], windows.rowBytes(count) / sizeof(float), y + 1);
  begun = true;
  if (!rows.next()) return;
  eachUnorderedPiece<float>(windows, count, [&](ptrdiff_t x, ptrdiff_t pixels, const Unordered<float>& seen) {
    const ptrdiff_t at = x * windows.pixelBytes;
    rule(windows.from(at), x, pixels, seen, dst + at, scratch);
  });
}

}  // namespace kuvi::median
