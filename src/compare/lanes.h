// Comparisons of 16 pixels at a time, whatever the size of a pixel.
#pragma once

#include "frame/map.h"

namespace kuvi {

// A row of pixels of P bytes, elements of type T, as a source of mapRow. 16 pixels fill P registers, which may be more
// than the processor has; so a block loads each where it is used. Where `advance` is 0, the row is one block repeated.
template <class T, int P>
struct LaneReader {
  struct Block {
    const uint8_t* p;
    Vec<T> operator[](int k) const { return kuvi::load<Vec<T>>(p + 16 * k); }
  };
  // The pixels of a row that has fewer, and zeros. As loadRest, but only a part of a register is worth a call.
  struct ShortBlock {
    const uint8_t* p;
    ptrdiff_t bytes;
    Vec<T> operator[](int k) const {
      const ptrdiff_t left = bytes - 16 * k;
      return left >= 16 ? kuvi::load<Vec<T>>(p + 16 * k) : left > 0 ? rest(p + 16 * k, left) : Vec<T>{};
    }
    [[gnu::noinline]] static Vec<T> rest(const uint8_t* p, ptrdiff_t n) { return as<Vec<T>>(loadFew(p, n)); }
  };
  static constexpr int period = 1;
  const uint8_t* p;
  ptrdiff_t advance = P;

  template <int N> Block load(ptrdiff_t i, ptrdiff_t) const {
    static_assert(N == 16);
    return {p + i * advance};
  }
  template <int N> ShortBlock loadShort(ptrdiff_t n) const { return {p, n * P}; }
};

// Register k of the bytes that lanes of E bytes become: lanes(0), lanes(1), ... are registers of all ones or all zeros.
template <int E, class Lanes>
i8x16 toBytes(const Lanes& lanes, int k) {
  if constexpr (E == 1) {
    return lanes(k);
  } else {
    const auto half = [&](int j) {
      if constexpr (E == 2) return lanes(j);
      else return narrow<i16x8>(lanes(2 * j), lanes(2 * j + 1));
    };
    return narrow<i8x16>(half(2 * k), half(2 * k + 1));
  }
}

}  // namespace kuvi
