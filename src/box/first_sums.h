// The sums of floats that a running sum starts from. Each order of additions belongs to one family's results.
#pragma once

#include "frame/eight_sums.h"
#include "frame/vec.h"

namespace kuvi::box {

// The elements of a row from one place on. V is T, or a register of neighbouring places: one formula serves both.
template <class T, class V = T>
struct Elements {
  const uint8_t* p;

  V operator[](ptrdiff_t i) const { return load<V>(p + i * static_cast<ptrdiff_t>(sizeof(T))); }
  V pair(ptrdiff_t i) const { return (*this)[i] + (*this)[i + 1]; }
  V triple(ptrdiff_t i) const { return pair(i) + (*this)[i + 2]; }
  V quad(ptrdiff_t i) const { return pair(i) + pair(i + 2); }
};

// --- The sum of a row's first n elements.

// Means of one channel of floats.
inline float leadFromLeft(Elements<float> e, ptrdiff_t n) {
  float sum = e[0];
  for (ptrdiff_t i = 1; i < n; ++i) sum += e[i];
  return sum;
}

// Window sums of one channel of floats: from the first address on 16 bytes, groups of eight go into two registers.
inline float leadByAddress(Elements<float> e, ptrdiff_t n) {
  const uintptr_t second = reinterpret_cast<uintptr_t>(e.p) + sizeof(float);
  ptrdiff_t i = 1 + static_cast<ptrdiff_t>(-second % 16 / sizeof(float));
  if (second % sizeof(float) != 0 || n < i + 8) return leadFromLeft(e, n);

  const Elements<float, f32x4> fours{e.p};
  f32x4 low{leadFromLeft(e, i), 0, 0, 0}, high{};
  for (; i + 8 <= n; i += 8) {
    low += fours[i];
    high += fours[i + 4];
  }
  const f32x4 lanes = low + high;
  float sum = (lanes[0] + lanes[2]) + (lanes[1] + lanes[3]);
  for (; i < n; ++i) sum += e[i];
  return sum;
}

// Means of doubles, where n may be 0.
inline double leadInEights(Elements<double> e, ptrdiff_t n) {
  return n == 0 ? 0.0 : sumInEights(e[0], n - 1, [e](ptrdiff_t i) { return e[1 + i]; });
}

}  // namespace kuvi::box
