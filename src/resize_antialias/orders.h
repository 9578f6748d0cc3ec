// The orders in which an even number n of products is added; p(k) is that of tap k, a number or registers of them.
// They show in the last bit of a result. Those that begin with 0 turn a -0 into a 0.
#pragma once

#include "frame/eight_sums.h"
#include "frame/vec.h"

namespace kuvi::resize::antialias {

struct OneByOne {
  template <class Product>
  [[gnu::always_inline]] static auto sum(ptrdiff_t n, Product p) {
    decltype(p(0)) total{};
    for (ptrdiff_t k = 0; k < n; k += 2) total = total + p(k) + p(k + 1);
    return total;
  }
};

struct EvenPlusOdd {
  template <class Product>
  [[gnu::always_inline]] static auto sum(ptrdiff_t n, Product p) {
    decltype(p(0)) even{}, odd{};
    for (ptrdiff_t k = 0; k < n; k += 2) {
      even = even + p(k);
      odd = odd + p(k + 1);
    }
    return even + odd;
  }
};

// Pair after pair as far as whole fours reach; then the last two singly.
struct PairsInTurn {
  template <class Product>
  [[gnu::always_inline]] static auto sum(ptrdiff_t n, Product p) {
    auto total = p(0) + p(1);
    const ptrdiff_t paired = n & ~3;
    for (ptrdiff_t k = 2; k < paired; k += 2) total = total + (p(k) + p(k + 1));
    return paired == n ? total : total + p(n - 2) + p(n - 1);
  }
};

struct ByEights {
  template <class Product>
  [[gnu::always_inline]] static auto sum(ptrdiff_t n, Product p) {
    return sumInEights(decltype(p(0)){}, n, p);
  }
};

}  // namespace kuvi::resize::antialias
