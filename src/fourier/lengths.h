// How a length is transformed: which method takes it, and in which stages. Plans and size queries both ask here.
#pragma once

#include <bit>
#include <cstdint>

#include "frame/block.h"

namespace kuvi::fourier {

inline int orderOf(int64_t powerOfTwo) { return std::countr_zero(static_cast<uint64_t>(powerOfTwo)); }
inline int64_t powerOfTwoFrom(int64_t n) { return static_cast<int64_t>(std::bit_ceil(static_cast<uint64_t>(n))); }

// Short lengths have a flow of their own and need no tables.
inline constexpr int longestShort = 32;
inline bool isShort(int64_t length) { return length <= 16 || length == longestShort; }

// Radices from here on have no butterfly of their own: they share one, which reads a table of roots.
inline constexpr int firstLargePrime = 17;

// The radices of a length, in the order in which their stages run. The first is called the leaf.
struct Radices {
  int count = 0;
  int radix[32];

  void add(int r, int times = 1) {
    for (int i = 0; i < times; ++i) radix[count++] = r;
  }
  const int* begin() const { return radix; }
  const int* end() const { return radix + count; }
};

// For a length that is not short. None if it has a prime factor above 47, or above 149 where 4 divides it, or two above
// 47: such a length is transformed as a convolution with a chirp.
Radices radicesOf(int64_t length);

// The length of that convolution in a Fourier transform.
int64_t convolutionLength(int64_t length);

// A cosine transform takes a chirp for every length from here on that is no power of two.
inline constexpr int shortestDctByChirp = 36;

}  // namespace kuvi::fourier
