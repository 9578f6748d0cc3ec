// The orders in which the products of 4 and of 6 taps are added. They show in the last bit of a result, and callers
// compare results, so each place keeps its own.
#pragma once

#include "frame/vec.h"

namespace kuvi {

// One register for each tap; the lanes are neighbouring results.
template <int N>
using PerTap = Wide<f32x4, N>;

template <int N>
f32x4 inPairs(const PerTap<N>& p) {
  if constexpr (N == 4) return (p[0] + p[1]) + (p[2] + p[3]);
  else return ((p[0] + p[1]) + (p[2] + p[3])) + (p[4] + p[5]);
}

template <int N>
f32x4 oneByOne(const PerTap<N>& p) {
  f32x4 sum = p[0];
  for (int k = 1; k < N; ++k) sum += p[k];
  return sum;
}

// --- The interior.

template <int C, int N>
f32x4 interiorAcross(const PerTap<N>& p) {
  if constexpr (C == 1 && N == 6) return ((p[0] + p[4]) + (p[1] + p[5])) + (p[2] + p[3]);
  else if constexpr (C == 2 && N == 4) return (p[0] + p[2]) + (p[1] + p[3]);
  else if constexpr (C == 2) return (p[4] + (p[0] + p[2])) + (p[5] + (p[1] + p[3]));
  else if constexpr (C > 1 && N == 4) return (p[1] + p[2]) + (p[0] + p[3]);
  else return inPairs(p);
}

// One channel: the columns that are left when the interior's width is divided by four.
template <int N>
f32x4 lastColumnsAcross(const PerTap<N>& p) {
  if constexpr (N == 4) return (p[0] + p[2]) + (p[1] + p[3]);
  else return ((p[0] + p[4]) + p[2]) + ((p[1] + p[5]) + p[3]);
}

template <int N>
f32x4 interiorDown(const PerTap<N>& p) {
  return inPairs(p);
}

// --- The zones along the source's edges.

template <class T, int C, int N>
f32x4 zoneAcross(const PerTap<N>& p) {
  if constexpr (N == 4 && (C < 4 || std::is_floating_point_v<T>)) return p[0] + p[3] + p[1] + p[2];
  else if constexpr (N == 6 && C == 1) return p[0] + p[5] + p[1] + p[4] + p[2] + p[3];
  else return oneByOne(p);
}

template <int N>
f32x4 zoneDown(const PerTap<N>& p) {
  return oneByOne(p);
}

}  // namespace kuvi
