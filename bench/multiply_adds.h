// The yardstick of all that filters: the bare multiplications and additions.
#pragma once

#include <smmintrin.h>

#include <cstdint>
#include <iterator>
#include <type_traits>

// So many products of floats, doubles or int16_t, added up in eight registers, from operands in the first cache.
template <class Tap = float>
void multiplyAdds(int64_t products) {
  using Lane = std::conditional_t<std::is_integral_v<Tap>, int32_t, Tap>;
  typedef Lane Register __attribute__((vector_size(16)));
  static Register operands[256];
  Register sums[8] = {}, tap{1};
  asm volatile("" : "+x"(tap) : "r"(operands) : "memory");
  for (int64_t left = products * int64_t{sizeof(Tap)}; left > 0; left -= sizeof operands)
    for (const Register* eight = operands; eight < std::end(operands); eight += 8)
#pragma GCC unroll 8
      for (int k = 0; k < 8; ++k) {
        if constexpr (std::is_integral_v<Tap>) sums[k] += (Register)_mm_madd_epi16((__m128i)eight[k], (__m128i)tap);
        else sums[k] += eight[k] * tap;
      }
#pragma GCC unroll 8
  for (int k = 0; k < 8; ++k) asm volatile("" : : "x"(sums[k]));
}
