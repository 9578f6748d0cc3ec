// Elements of a row as floats, and floats as elements of a row. No load or store passes the elements that it is for.
#pragma once

#include <algorithm>

#include "frame/rearrange.h"
#include "frame/to_integer.h"

namespace kuvi {

// Two neighbouring elements at each of four addresses, at(0) to at(3): the first ones, and the second ones.
template <class T, class At>
[[gnu::always_inline]] inline Wide<f32x4, 2> gatherPairs(At at) {
  if constexpr (std::is_same_v<T, float>) {
    const auto two = [&](int i) {
      return (f32x4)_mm_loadh_pi((__m128)loadBytes<8>(at(i)), reinterpret_cast<const __m64*>(at(i + 1)));
    };
    const f32x4 low = two(0), high = two(2);
    return {{__builtin_shufflevector(low, high, 0, 2, 4, 6), __builtin_shufflevector(low, high, 1, 3, 5, 7)}};
  } else if constexpr (sizeof(T) == 1) {
    const auto pair = [&](int i) { return load<uint16_t>(at(i)); };
    const i32x4 v = as<i32x4>(u16x8{pair(0), 0, pair(1), 0, pair(2), 0, pair(3), 0});
    return {{toFloat(v & 0xFF), toFloat(v >> 8)}};
  } else {
    const auto pair = [&](int i) { return load<uint32_t>(at(i)); };
    const u32x4 v{pair(0), pair(1), pair(2), pair(3)};
    if constexpr (std::is_signed_v<T>) return {{toFloat(as<i32x4>(v << 16) >> 16), toFloat(as<i32x4>(v) >> 16)}};
    else return {{toFloat(as<i32x4>(v & 0xFFFF)), toFloat(as<i32x4>(v >> 16))}};
  }
}

template <int Lane>
f32x4 inAllLanes(f32x4 v) {
  return (f32x4)_mm_shuffle_epi32((__m128i)v, Lane * 0x55);
}

// The pixel of C channels at p, where it may have no neighbour behind it: the load ends with it. Lanes without a
// channel hold something of the neighbour before it.
template <class T, int C>
f32x4 loadLastPixel(const uint8_t* p) {
  const f32x4 v = loadFloats<T, 4>(p - (4 - C) * sizeof(T));
  return __builtin_shufflevector(v, v, 4 - C, (5 - C) % 4, (6 - C) % 4, (7 - C) % 4);
}

// n elements, at least 16, as floats.
template <class T>
void convertElements(const uint8_t* src, ptrdiff_t n, uint8_t* dst) {
  for (ptrdiff_t next = 0; next < n; next += 16) {
    const ptrdiff_t k = std::min(next, n - 16);
    for (int i = 0; i < 16; i += 4) store(dst + (k + i) * 4, loadFloats<T, 4>(src + (k + i) * sizeof(T)));
  }
}

// Writes n elements; four(k) are those from k on, in floats, and may go beyond a row of less than 16.
template <class T, class Four>
[[gnu::always_inline]] inline void writeElements(ptrdiff_t n, uint8_t* dst, Four four) {
  if (n < 16) {
    Wide<f32x4, 4> v{};
    for (int r = 0; 4 * r < n; ++r) v[r] = four(4 * r);
    const auto elements = roundedTo<T, Rounding::callers>(v);
    std::memcpy(dst, &elements, n * sizeof(T));
    return;
  }
  for (ptrdiff_t next = 0; next < n; next += 16) {
    const ptrdiff_t k = std::min(next, n - 16);
    store(dst + k * sizeof(T),
          roundedTo<T, Rounding::callers>(Wide<f32x4, 4>{{four(k), four(k + 4), four(k + 8), four(k + 12)}}));
  }
}

}  // namespace kuvi
