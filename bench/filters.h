// What the benchmarks of the convolutions of images and of volumes share.
#pragma once

#include <smmintrin.h>

#include <iterator>

#include "yardstick.h"

// Maps pixel types to the library's constants, with 64f for any type not listed, and supplies bare
// multiply-adds as a yardstick for convolutions.
template <class T>
constexpr kuviDataType typeOf = std::is_same_v<T, uint8_t>    ? kuvDataType8u
                                : std::is_same_v<T, uint16_t> ? kuvDataType16u
                                : std::is_same_v<T, int16_t>  ? kuvDataType16s
                                : std::is_same_v<T, float>    ? kuvDataType32f
                                                              : kuvDataType64f;

// Loads, multiplications and additions in eight registers, on operands in the first cache.
template <class Tap>
void multiplyAdd(int64_t products) {
  using Lane = std::conditional_t<std::is_integral_v<Tap>, int32_t, Tap>;
  typedef Lane Register __attribute__((vector_size(16)));
  // 256 registers of 16 bytes make 4096 bytes.
  static Register operands[256];
  Register sums[8] = {}, tap{1};
  // The compiler must now assume that tap and the operands hold unknown values, so it can't fold
  // the products.
  asm volatile("" : "+x"(tap) : "r"(operands) : "memory");
  // Counts bytes of operands and rounds up to whole passes: 3000 products of 16 bits are 6000
  // bytes, so two passes.
  for (int64_t left = products * int64_t{sizeof(Tap)}; left > 0; left -= sizeof operands)
    for (const Register* eight = operands; eight < std::end(operands); eight += 8)
#pragma GCC unroll 8
      for (int k = 0; k < 8; ++k) {
        // Multiplies eight 16-bit pairs and adds neighbours into four 32-bit lanes.
        if constexpr (std::is_integral_v<Tap>) sums[k] += (Register)_mm_madd_epi16((__m128i)eight[k], (__m128i)tap);
        else sums[k] += eight[k] * tap;
      }
#pragma GCC unroll 8
  for (int k = 0; k < 8; ++k) asm volatile("" : : "x"(sums[k]));
}
