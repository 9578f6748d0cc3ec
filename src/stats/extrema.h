// The smallest and largest values of each channel, as totals of a fold.
#pragma once

#include <limits>

#include "frame/fold.h"
#include "frame/rearrange.h"

namespace kuvi {

// The running value stays only if it is better; so a NaN replaces it, and gives way to the next value.
struct Smallest {
  template <class V> static V better(V running, V value) { return min(running, value); }
  template <class T> static T betterOf(T running, T value) { return running < value ? running : value; }
  template <class T> static constexpr T worstFinite = std::numeric_limits<T>::max();
  template <class T>
  static constexpr T worst = std::is_same_v<T, float> ? std::numeric_limits<T>::infinity() : worstFinite<T>;
};
struct Largest {
  template <class V> static V better(V running, V value) { return max(running, value); }
  template <class T> static T betterOf(T running, T value) { return running > value ? running : value; }
  template <class T> static constexpr T worstFinite = std::numeric_limits<T>::lowest();
  template <class T>
  static constexpr T worst = std::is_same_v<T, float> ? -std::numeric_limits<T>::infinity() : worstFinite<T>;
};

// Lane k becomes the best of the lanes k, k + Every, k + 2 * Every ..., for k below Every.
template <class Kind, int Every = 1, class V>
V bestLanes(V v) {
  if constexpr (Every * sizeof v[0] < 16) {
    v = bestLanes<Kind, 2 * Every>(v);
    v = Kind::better(v, (V)_mm_srli_si128((__m128i)v, Every * sizeof v[0]));
  }
  return v;
}

// One extreme of each channel, NaNs passed over.
template <class Kind, class T, class L, int Registers = 6>
struct Extreme : Unlimited {
  static constexpr int registers = Registers;
  static constexpr int length = registers * 16 / sizeof(T);
  static constexpr Rest rest = Rest::repeated;
  static constexpr bool light = registers == 6;  // with fewer it gains nothing
  static constexpr T worst = Kind::template worst<T>;

  T result[L::written] = {};
  Wide<Vec<T>, registers> lanes = eachRegister([](Vec<T>) { return splat<Vec<T>>(worst); }, Wide<Vec<T>, registers>{});

  // The new value first: if it is a NaN, the answer is the second.
  void add(int r, Vec<T> value) { lanes[r] = Kind::better(value, lanes[r]); }
  void add(const Wide<Vec<T>, registers>& group) {
    for (int r = 0; r < registers; ++r) add(r, group[r]);
  }
  void flush() {
    // Pixels take the same lanes in every register, or in every third.
    Wide<Vec<T>, phases<L>> all;
    for (int r = 0; r < registers; ++r)
      all[r % phases<L>] = r < phases<L> ? lanes[r] : Kind::better(all[r % phases<L>], lanes[r]);
    if constexpr (L::channels == 3) {
      const auto channels = as<Vec<T>>(split<sizeof(T), 3>(as<u8x16>(all)));
      for (int c = 0; c < 3; ++c) result[c] = bestLanes<Kind>(channels[c])[0];
    } else {
      for (int c = 0; c < L::written; ++c) result[c] = bestLanes<Kind, L::channels>(all[0])[c];
    }
  }
};

// Both ends in one walk; register by register, or the compiler loads each twice.
template <class T, class L>
struct BothExtremes : Unlimited {
  Extreme<Smallest, T, L> low;
  Extreme<Largest, T, L> high;
  static constexpr int length = decltype(low)::length;
  static constexpr Rest rest = Rest::repeated;
  void add(const Lanes<T, length>& group) {
    for (int r = 0; r < decltype(low)::registers; ++r) {
      low.add(r, group[r]);
      high.add(r, group[r]);
    }
  }
  void flush() {
    low.flush();
    high.flush();
  }
};

}  // namespace kuvi
