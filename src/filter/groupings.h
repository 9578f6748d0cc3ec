// How up to eight products of a kernel row join a sum of floats, by layout: addGroup<N>(layout, d, p) is the sum `d`
// with p(0) to p(N - 1) added, for single values and for registers.
#pragma once

#include "frame/image.h"

namespace kuvi::filter {

template <int N>
auto addGroup(C1, auto d, auto p) {
  const auto four = [&] { return (p(0) + p(3)) + (p(1) + p(2)); };
  if constexpr (N == 1) return d + p(0);
  if constexpr (N == 2) return (d + p(0)) + p(1);
  if constexpr (N == 3) return (d + p(0)) + (p(1) + p(2));
  if constexpr (N == 4) return d + four();
  if constexpr (N == 5) return (d + p(4)) + four();
  if constexpr (N == 6) return d + ((four() + p(4)) + p(5));
  if constexpr (N == 7) return (d + p(6)) + ((four() + p(4)) + p(5));
  if constexpr (N == 8) return ((d + p(7)) + p(6)) + ((four() + p(4)) + p(5));
}

template <int N>
auto addGroup(C3, auto d, auto p) {
  const auto four = [&] { return ((d + p(0)) + p(3)) + (p(1) + p(2)); };
  if constexpr (N <= 3) return addGroup<N>(C1(), d, p);
  if constexpr (N == 4) return four();
  if constexpr (N == 5) return (((d + p(0)) + p(4)) + p(3)) + (p(1) + p(2));
  if constexpr (N == 6) return (four() + p(4)) + p(5);
  if constexpr (N == 7) return ((four() + p(4)) + p(5)) + p(6);
  if constexpr (N == 8) return ((four() + p(4)) + p(5)) + (p(6) + p(7));
}

template <int N>
auto addGroup(C4, auto d, auto p) {
  const auto four = [&] { return d + ((p(0) + p(1)) + (p(2) + p(3))); };
  if constexpr (N <= 2) return addGroup<N>(C1(), d, p);
  if constexpr (N == 3) return ((d + p(0)) + p(1)) + p(2);
  if constexpr (N == 4) return ((d + p(0)) + p(1)) + (p(2) + p(3));
  if constexpr (N == 5) return four() + p(4);
  if constexpr (N == 6) return four() + (p(4) + p(5));
  if constexpr (N == 7) return (four() + p(6)) + (p(4) + p(5));
  if constexpr (N == 8) return ((four() + p(7)) + p(6)) + (p(4) + p(5));
}

}  // namespace kuvi::filter
