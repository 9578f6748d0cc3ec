// Bytes that change their places: channels split into planes and joined again, alpha left out or made room for, a mask
// byte spread over its pixel. Each arrangement is one function that says where an output byte comes from.
#pragma once

#include <array>
#include <utility>

#include "frame/vec.h"

namespace kuvi {

namespace detail {
// Shuffle indices that bring what register `in` holds to its place in register `out`; 0x80 leaves a zero.
template <class From, int out, int in>
constexpr std::array<uint8_t, 16> moves = [] {
  std::array<uint8_t, 16> index{};
  for (int k = 0; k < 16; ++k) {
    const int from = From{}(16 * out + k);
    index[k] = from >= 16 * in && from < 16 * in + 16 ? from - 16 * in : 0x80;
  }
  return index;
}();

template <class From, int out, int I, int... in>
[[gnu::always_inline]] inline u8x16 gather(const Wide<u8x16, I>& v, std::integer_sequence<int, in...>) {
  u8x16 sum{};
  const auto add = [&]<int k>(std::integral_constant<int, k>) {
    constexpr auto& index = moves<From, out, k>;
    constexpr bool used = [] {
      for (uint8_t i : index)
        if (i != 0x80) return true;
      return false;
    }();
    if constexpr (used) sum |= shuffle(v.r[k], load<u8x16>(index.data()));
  };
  (add(std::integral_constant<int, in>()), ...);
  return sum;
}
}  // namespace detail

// K registers of bytes, as Lanes has them.
template <int K>
using Bytes = Lanes<uint8_t, 16 * K>;

// Byte k of the result is byte from(k) of v, or 0 where from(k) is negative. `from` is a lambda without captures; it is
// worked out by the compiler.
template <int Out, int In, class From>
[[gnu::always_inline]] inline Bytes<Out> rearrange(const Wide<u8x16, In>& v, From) {
  return [&]<int... out>(std::integer_sequence<int, out...>) {
    return Bytes<Out>{detail::gather<From, out>(v, std::make_integer_sequence<int, In>())...};
  }(std::make_integer_sequence<int, Out>());
}
template <int Out, class From>
[[gnu::always_inline]] inline Bytes<Out> rearrange(u8x16 v, From from) {
  return rearrange<Out>(Wide<u8x16, 1>{{v}}, from);
}

// Ones in the bytes that rearrange fills, zeros where `from` is negative.
template <int Out, class From>
Bytes<Out> filled(From) {
  static constexpr auto mask = [] {
    std::array<uint8_t, 16 * Out> bytes{};
    for (int k = 0; k < 16 * Out; ++k) bytes[k] = From{}(k) < 0 ? 0 : 0xFF;
    return bytes;
  }();
  return load<Bytes<Out>>(mask.data());
}

// Rows and columns of 4 x 4 words change places.
template <class V>
Wide<V, 4> transposeWords(const Wide<V, 4>& v) {
  const __m128i a = (__m128i)v.r[0], b = (__m128i)v.r[1], c = (__m128i)v.r[2], d = (__m128i)v.r[3];
  const __m128i ab = _mm_unpacklo_epi32(a, b), cd = _mm_unpacklo_epi32(c, d);
  const __m128i AB = _mm_unpackhi_epi32(a, b), CD = _mm_unpackhi_epi32(c, d);
  return {{(V)_mm_unpacklo_epi64(ab, cd), (V)_mm_unpackhi_epi64(ab, cd), (V)_mm_unpacklo_epi64(AB, CD),
           (V)_mm_unpackhi_epi64(AB, CD)}};
}

// Channels of 16 / E pixels with elements of E bytes: C registers of pixels become one register for each channel.
// Of four channels a register holds whole pixels: each first brings its channels together, a word for each.
template <int E, int C>
[[gnu::always_inline]] inline Wide<u8x16, C> split(Wide<u8x16, C> pixels) {
  if constexpr (C == 4) {
    if constexpr (E < 4)
      for (u8x16& v : pixels.r) v = rearrange<1>(v, [](int k) { return k % 4 / E * 4 * E + k / 4 * E + k % E; });
    return transposeWords(pixels);
  } else {
    return rearrange<C>(pixels, [](int k) { return k % 16 / E * C * E + k / 16 * E + k % E; });
  }
}

// The inverse of split.
template <int E, int C>
[[gnu::always_inline]] inline Wide<u8x16, C> join(const Wide<u8x16, C>& channels) {
  if constexpr (C == 4) {
    Wide<u8x16, C> pixels = transposeWords(channels);
    if constexpr (E < 4)
      for (u8x16& v : pixels.r) v = rearrange<1>(v, [](int k) { return k / E % 4 * 4 + k / E / 4 * E + k % E; });
    return pixels;
  } else {
    return rearrange<C>(channels, [](int k) { return k / E % C * 16 + k / E / C * E + k % E; });
  }
}

// A mask for 16 pixels of P bytes: the first `Written` bytes of a pixel are ones where its byte in `pixels` is not 0.
template <int P, int Written = P>
Bytes<P> pixelMask(u8x16 pixels) {
  return rearrange<P>((u8x16)(pixels != 0), [](int k) { return k % P < Written ? k / P : -1; });
}

}  // namespace kuvi
