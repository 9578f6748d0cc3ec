// Three ways to find medians of many windows at once, a window in each lane: networks of min and max for a few values,
// dropping extremes for more, and a search bit by bit for many. None knows an image.
#pragma once

#include <array>
#include <bit>
#include <limits>
#include <utility>

#include "frame/vec.h"

namespace kuvi {

// --- Networks. Float lanes with a NaN give one of their values; of +0 and -0 either may come first.

namespace detail {

struct Exchange {
  int low, high;
};

// The steps of the merge exchange sort of n values, and how many they are. Without `steps` they are only counted.
constexpr int mergeExchanges(int n, Exchange* steps) {
  int count = 0;
  const int half = static_cast<int>(std::bit_ceil(static_cast<unsigned>(n)) / 2);
  for (int p = half; p > 0; p /= 2) {
    for (int q = half, distance = p, side = 0; distance > 0; distance = q - p, q /= 2, side = p) {
      for (int i = 0; i + distance < n; ++i) {
        if ((i & p) != side) continue;
        if (steps) steps[count] = {i, i + distance};
        ++count;
      }
    }
  }
  return count;
}

template <int N>
constexpr auto sortingNetwork = [] {
  std::array<Exchange, mergeExchanges(N, nullptr)> steps{};
  mergeExchanges(N, steps.data());
  return steps;
}();

template <class V>
[[gnu::always_inline]] inline void order(V& low, V& high) {
  const V smaller = min(low, high);
  high = max(low, high);
  low = smaller;
}

template <class V, int N, size_t... Step>
[[gnu::always_inline]] inline void runNetwork(Wide<V, N>& v, std::index_sequence<Step...>) {
  (order(v[sortingNetwork<N>[Step].low], v[sortingNetwork<N>[Step].high]), ...);
}

}  // namespace detail

// The N values of each lane in rising order. The compiler drops the steps that lead to no place that the caller reads.
template <class V, int N>
[[gnu::always_inline]] inline Wide<V, N> sortedLanes(Wide<V, N> v) {
  detail::runNetwork(v, std::make_index_sequence<detail::sortingNetwork<N>.size()>{});
  return v;
}

template <class V>
[[gnu::always_inline]] inline V medianOfThree(V a, V b, V c) {
  return min(max(min(a, b), c), max(a, b));
}

// The middle one of the N values of each lane; N is odd.
template <class V, int N>
[[gnu::always_inline]] inline V medianOfLanes(const Wide<V, N>& v) {
  if constexpr (N == 5) {
    // Neither the least nor the greatest of four can be the median. That saves two steps of the sort.
    return medianOfThree(max(min(v[0], v[1]), min(v[2], v[3])), min(max(v[0], v[1]), max(v[2], v[3])), v[4]);
  } else {
    return sortedLanes(v)[N / 2];
  }
}

// --- By dropping extremes.

// The medians of K registers of windows with an odd `count` of values each, at most `Most`. `eachValue(f)` calls
// f(values) once for every place of the window. Of count / 2 + 2 values, neither the least nor the greatest can be the
// median: both are dropped, the next value joins the rest, and so on. The cost is about count^2 / 5 exchanges.
template <class T, int K, int Most, class EachValue>
[[gnu::flatten]] Wide<Vec<T>, K> medianByDropping(int64_t count, const EachValue& eachValue) {
  using Values = Wide<Vec<T>, K>;
  const auto order = [](Values& low, Values& high) {
    for (int k = 0; k < K; ++k) detail::order(low[k], high[k]);
  };
  Values kept[Most / 2 + 1];
  int64_t n = 0, filling = count / 2 + 1;
  eachValue([&](Values greatest) {
    if (filling-- > 0) {
      kept[n++] = greatest;
      return;
    }
    Values least = kept[--n];
    order(least, greatest);
    // Of an ordered pair only one can be the least, and the other the greatest. An odd one out may be either.
    for (int64_t i = n % 2; i < n; i += 2) {
      Values low = kept[i], high = kept[i + 1];
      order(low, high);
      order(least, low);
      order(high, greatest);
      kept[i] = low;
      kept[i + 1] = high;
    }
    if (n % 2 == 1) {
      order(least, kept[0]);
      order(kept[0], greatest);
    }
  });
  return kept[0];
}

// --- Bit by bit.

namespace detail {
template <int Bytes> struct UnsignedOf;
template <> struct UnsignedOf<1> {
  using type = uint8_t;
};
template <> struct UnsignedOf<2> {
  using type = uint16_t;
};
template <> struct UnsignedOf<4> {
  using type = uint32_t;
};
}  // namespace detail

// A lane counts values in as many bits as they have themselves.
template <class T>
constexpr int64_t mostValuesBitByBit = std::numeric_limits<typename detail::UnsignedOf<sizeof(T)>::type>::max();

// The medians of K registers of windows with an odd `count` of values each. `eachValue(f)` calls f(address) once for
// every place of the window, in any order; the K registers at that address are the windows' values there.
// Floats are ordered by their bits: -NaN, -infinity, ..., -0, +0, ..., +infinity, +NaN.
// The cost is one comparison for each value and bit. K = 4 keeps a processor busy. So that a single register of windows
// can do that, too, there is SameWindows: the K registers at an address then are K values of the same windows. They may
// go on beyond `count` with the least of signed integers, which is never counted.
template <class T, int K, bool SameWindows = false, class EachValue>
Wide<Vec<T>, K> medianBitByBit(int64_t count, const EachValue& eachValue) {
  using Unsigned = typename detail::UnsignedOf<sizeof(T)>::type;
  using Bits = Vec<Unsigned>;
  using Signed = Vec<std::make_signed_t<Unsigned>>;
  constexpr Unsigned signBit = Unsigned{1} << (8 * sizeof(T) - 1);

  // The processor compares signed integers only, so that is the order in which all types are searched.
  const auto countAbove = [&](const Wide<Bits, K>& limit) {
    Wide<Bits, K> above{};
    eachValue([&](const uint8_t* values) {
      for (int k = 0; k < K; ++k) above[k] -= as<Bits>(load<Signed>(values + 16 * k) > as<Signed>(limit[k]));
    });
    if constexpr (SameWindows) {
      for (int k = 1; k < K; ++k) above[0] += above[k];
      for (int k = 1; k < K; ++k) above[k] = above[0];
    }
    return above;
  };

  // The median has the sign bit that most values have. Their number also tells its place in the signed order, counted
  // from the top: unsigned values with that bit stand below the others there, and negative floats in reverse.
  const Bits all = splat<Bits>(count), half = splat<Bits>(count / 2);
  Wide<Bits, K> median, place, limit;
  for (int k = 0; k < K; ++k) limit[k] = ~Bits{};
  const Wide<Bits, K> positives = countAbove(limit);
  for (int k = 0; k < K; ++k) {
    const auto negative = positives[k] <= half;
    median[k] = as<Bits>(negative) & signBit;
    if constexpr (std::is_unsigned_v<T>) place[k] = negative ? positives[k] + half : positives[k] + half - all;
    else if constexpr (std::is_floating_point_v<T>) place[k] = negative ? positives[k] + half : half;
    else place[k] = half;
  }

  // A bit is set if the median is above the greatest number that has the bits found so far, but not this one.
  for (Unsigned bit = signBit / 2; bit != 0; bit /= 2) {
    for (int k = 0; k < K; ++k) limit[k] = median[k] | splat<Bits>(bit - 1);
    const Wide<Bits, K> above = countAbove(limit);
    for (int k = 0; k < K; ++k) median[k] |= as<Bits>(above[k] > place[k]) & bit;
  }
  return as<Vec<T>>(median);
}

}  // namespace kuvi
