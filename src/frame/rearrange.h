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

// a0 b0 a1 b1 ..., elements of E bytes.
template <int E>
[[gnu::always_inline]] inline Bytes<2> alternate(u8x16 first, u8x16 second) {
  const __m128i a = (__m128i)first, b = (__m128i)second;
  if constexpr (E == 1) return {{(u8x16)_mm_unpacklo_epi8(a, b), (u8x16)_mm_unpackhi_epi8(a, b)}};
  else if constexpr (E == 2) return {{(u8x16)_mm_unpacklo_epi16(a, b), (u8x16)_mm_unpackhi_epi16(a, b)}};
  else if constexpr (E == 4) return {{(u8x16)_mm_unpacklo_epi32(a, b), (u8x16)_mm_unpackhi_epi32(a, b)}};
  else return {{(u8x16)_mm_unpacklo_epi64(a, b), (u8x16)_mm_unpackhi_epi64(a, b)}};
}

// Four rows of elements of E bytes, column after column.
template <int E>
[[gnu::always_inline]] inline Bytes<4> byColumns(const Bytes<4>& rows) {
  const Bytes<2> upper = alternate<E>(rows[0], rows[1]), lower = alternate<E>(rows[2], rows[3]);
  const Bytes<2> left = alternate<2 * E>(upper[0], lower[0]), right = alternate<2 * E>(upper[1], lower[1]);
  return {{left[0], left[1], right[0], right[1]}};
}

// Rows and columns of 4 x 4 words change places.
template <class V>
Wide<V, 4> transposeWords(const Wide<V, 4>& v) {
  return as<V>(byColumns<4>(as<u8x16>(v)));
}

namespace detail {
// Byte k of the result is byte k of register which(k).
template <class Which>
[[gnu::always_inline]] inline u8x16 blend(const Bytes<3>& v, Which) {
  return [&]<int... k>(std::integer_sequence<int, k...>) {
    const u8x16 two = __builtin_shufflevector(v[0], v[1], (Which{}(k) == 1 ? 16 + k : k)...);
    return __builtin_shufflevector(two, v[2], (Which{}(k) == 2 ? 16 + k : k)...);
  }(std::make_integer_sequence<int, 16>());
}

// In three registers of pixels with three channels, each channel has each place k once: at this byte of the 48.
template <int E>
constexpr int byteOfChannel(int c, int k) {
  return k / E % 3 == c ? k : byteOfChannel<E>(c, k + 16);
}

// So a channel comes together in one register without changing places, and only then is put in order.
template <int E, int c>
[[gnu::always_inline]] inline u8x16 channelOfThree(const Bytes<3>& pixels) {
  const u8x16 unordered = blend(pixels, [](int k) { return byteOfChannel<E>(c, k) / 16; });
  return rearrange<1>(unordered, [](int k) { return ((k / E * 3 + c) * E + k % E) % 16; });
}

// The way back: a channel is brought to its places, and register r of the pixels takes each byte from its channel.
template <int E, int c>
[[gnu::always_inline]] inline u8x16 placedAmongThree(u8x16 channel) {
  return rearrange<1>(channel, [](int k) { return byteOfChannel<E>(c, k) / (3 * E) * E + k % E; });
}
template <int E, int r>
[[gnu::always_inline]] inline u8x16 pixelsOfThree(const Bytes<3>& placed) {
  return blend(placed, [](int k) { return (16 * r + k) / E % 3; });
}
}  // namespace detail

// Channels of 16 / E pixels with elements of E bytes: C registers of pixels become one register for each channel.
// Of four channels a register holds whole pixels: each first brings its channels together, a word for each.
template <int E, int C>
[[gnu::always_inline]] inline Wide<u8x16, C> split(Wide<u8x16, C> pixels) {
  using namespace detail;
  if constexpr (C == 3) {
    return {{channelOfThree<E, 0>(pixels), channelOfThree<E, 1>(pixels), channelOfThree<E, 2>(pixels)}};
  } else {
    if constexpr (E < 4)
      for (u8x16& v : pixels.r) v = rearrange<1>(v, [](int k) { return k % 4 / E * 4 * E + k / 4 * E + k % E; });
    return transposeWords(pixels);
  }
}

// The inverse of split.
template <int E, int C>
[[gnu::always_inline]] inline Wide<u8x16, C> join(const Wide<u8x16, C>& channels) {
  using namespace detail;
  if constexpr (C == 3) {
    const Bytes<3> placed{{placedAmongThree<E, 0>(channels[0]), placedAmongThree<E, 1>(channels[1]),
                           placedAmongThree<E, 2>(channels[2])}};
    return {{pixelsOfThree<E, 0>(placed), pixelsOfThree<E, 1>(placed), pixelsOfThree<E, 2>(placed)}};
  } else {
    return byColumns<E>(channels);
  }
}

// A mask for 16 pixels of P bytes: the first `Written` bytes of a pixel are ones where its byte in `pixels` is not 0.
template <int P, int Written = P>
Bytes<P> pixelMask(u8x16 pixels) {
  return rearrange<P>((u8x16)(pixels != 0), [](int k) { return k % P < Written ? k / P : -1; });
}

}  // namespace kuvi
