// An order of additions that many families' results depend on: eight partial sums take turns at the terms.
// A term is a number, a register or a Wide.
#pragma once

#include <cstddef>

namespace kuvi {

// start + term(0) + ... + term(n - 1), for a multiple of 8. The first partial sum begins with `start`, the others with
// 0; they are added as a tree. Each is finished before the next begins, so that wide terms stay in registers.
template <class V, class Term>
[[gnu::always_inline]] inline V eightSums(V start, ptrdiff_t n, const Term& term) {
  const auto partial = [&](int k) {
    V sum = k == 0 ? start : V{};
    for (ptrdiff_t i = k; i < n; i += 8) sum = sum + term(i);
    return sum;
  };
  return ((partial(0) + partial(1)) + (partial(2) + partial(3))) +
         ((partial(4) + partial(5)) + (partial(6) + partial(7)));
}

// The same for any n: what fills no group of eight follows, from the last term down.
template <class V, class Term>
[[gnu::always_inline]] inline V sumInEights(V start, ptrdiff_t n, const Term& term) {
  const ptrdiff_t grouped = n / 8 * 8;
  V sum = grouped > 0 ? eightSums(start, grouped, term) : start;
  for (ptrdiff_t i = n - 1; i >= grouped; --i) sum = sum + term(i);
  return sum;
}

}  // namespace kuvi
