// The yardstick of the resizers' filters: their bare multiplications and additions.
#pragma once

#include <benchmark/benchmark.h>

#include <cstdint>

// So many products added up, four to a load, in the first cache.
inline void multiplyAdds(int64_t products) {
  using Register = float __attribute__((vector_size(16)));
  constexpr int registers = 768, chains = 8;
  static Register values[registers];
  Register weight = {1, 2, 3, 4}, sums[chains] = {};
  benchmark::DoNotOptimize(weight);
  const Register factor = weight;
  for (int64_t done = 0; done < products; done += 4 * registers) {
    benchmark::DoNotOptimize(&values);
    for (int i = 0; i < registers; i += chains)
      for (int k = 0; k < chains; ++k) sums[k] += values[i + k] * factor;
  }
  Register total{};
  for (const Register& sum : sums) total += sum;
  benchmark::DoNotOptimize(total);
}
