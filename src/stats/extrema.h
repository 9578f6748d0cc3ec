// The smallest and largest values of each channel, as totals of a fold.
#pragma once

#include <limits>

#include "frame/fold.h"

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

// One extreme of each channel, NaNs passed over.
template <class Kind, class T, class L>
struct Extreme : Unlimited {
  static constexpr int registers = L::channels == 3 ? 3 : 4;
  static constexpr int length = registers * 16 / sizeof(T);
  static constexpr Rest rest = Rest::repeated;
  static constexpr T worst = Kind::template worst<T>;

  Wide<Vec<T>, registers> lanes = eachRegister([](Vec<T>) { return splat<Vec<T>>(worst); }, Wide<Vec<T>, registers>{});

  // The new value first: if it is a NaN, the answer is the second.
  void add(int r, Vec<T> value) { lanes[r] = Kind::better(value, lanes[r]); }
  void add(const Wide<Vec<T>, registers>& group) {
    for (int r = 0; r < registers; ++r) add(r, group[r]);
  }
  T result(int c) const {
    constexpr int n = 16 / sizeof(T);
    T best = worst;
    if constexpr (L::channels == 3) {
      for (int k = c; k < length; k += 3) best = Kind::betterOf(lanes[k / n][k % n], best);
    } else {
      // Pixels take the same lanes in every register.
      const Vec<T> all = Kind::better(Kind::better(lanes[0], lanes[1]), Kind::better(lanes[2], lanes[3]));
      for (int k = c; k < n; k += L::channels) best = Kind::betterOf(all[k], best);
    }
    return best;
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
};

}  // namespace kuvi
