// The source pixels around four points, and the four destination pixels that are made of them. An interpolation writes
// its formula once, over `taps`; with one channel the lanes are the four pixels, with more they are, as a rule, the
// channels of one pixel. Nothing outside a window is read.
#pragma once

#include <algorithm>
#include <array>

#include "frame/elements.h"
#include "frame/image.h"
#include "interpolation/lanes.h"

namespace kuvi {

using Addresses = std::array<const uint8_t*, 4>;

// Of four pixels of an image with `data`, `step` and `isCompact()`, which says that all offsets fit 31 bits.
template <int PixelBytes, class Image>
Addresses addresses(const Image& image, i32x4 column, i32x4 row) {
  if (image.isCompact()) [[likely]] {
    const u64x2 offsets = as<u64x2>(row * static_cast<int32_t>(image.step) + column * PixelBytes);
    const uint64_t low = offsets[0], high = offsets[1];
    return {image.data + uint32_t(low), image.data + (low >> 32), image.data + uint32_t(high),
            image.data + (high >> 32)};
  }
  const auto at = [&](int k) { return image.data + row[k] * image.step + ptrdiff_t{column[k]} * PixelBytes; };
  return {at(0), at(1), at(2), at(3)};
}

// Of four entries of a table.
template <class Entry, size_t N>
Addresses addresses(const std::array<Entry, N>& table, const i32x4& index) {
  const auto at = [&](int k) { return reinterpret_cast<const uint8_t*>(&table[uint32_t(index[k])]); };
  return {at(0), at(1), at(2), at(3)};
}

// --- From four addresses to the lanes of registers.

// Two or four bytes from each address, in the lower end of its lane.
template <int Bytes>
i32x4 gather(const Addresses& at, ptrdiff_t offset) {
  using Part = std::conditional_t<Bytes == 2, uint16_t, int32_t>;
  const auto part = [&](int k) { return load<Part>(at[k] + offset); };
  __m128i v = _mm_cvtsi32_si128(part(0));
  if constexpr (Bytes == 2)
    v = _mm_insert_epi16(_mm_insert_epi16(_mm_insert_epi16(v, part(1), 2), part(2), 4), part(3), 6);
  else v = _mm_insert_epi32(_mm_insert_epi32(_mm_insert_epi32(v, part(1), 1), part(2), 2), part(3), 3);
  return (i32x4)v;
}

// The first and the second element at each address. Elements have four or eight bytes.
template <class F>
std::array<Four<F>, 2> gatherTwo(const Addresses& at, ptrdiff_t offset) {
  if constexpr (std::is_same_v<F, float>) {
    const auto two = [&](int k) {
      return (__m128)f64x2{load<double>(at[k] + offset), load<double>(at[k + 1] + offset)};
    };
    const __m128 a = two(0), b = two(2);
    return {_mm_shuffle_ps(a, b, 0x88), _mm_shuffle_ps(a, b, 0xDD)};
  } else {
    const auto two = [&](int k) { return load<f64x2>(at[k] + offset); };
    const f64x2 a = two(0), b = two(1), c = two(2), d = two(3);
    return {f64x4{a[0], b[0], c[0], d[0]}, f64x4{a[1], b[1], c[1], d[1]}};
  }
}

// An index for shuffle(): lane k gets, as numbers of 16 bits, the bytes first + k * stride and `distance` behind it.
inline u8x16 bytePairIndex(int first, int stride, int distance) {
  return as<u8x16>((u32x4{0, 1, 2, 3} * stride + first) * 0x10001 + (distance << 16) + 0x80008000);
}

// One of the four bytes of each lane.
inline f32x4 byteOfEach(i32x4 words, uint32_t byte) {
  return toFloat(as<i32x4>(shuffle(as<u8x16>(words), as<u8x16>(u32x4{0, 4, 8, 12} + (0x80808000 + byte)))));
}

// --- Taps. row<N>(m) gives the first N taps of row m as floats or doubles. Of bytes, pairs<N>(m) gives the same as
// neighbouring numbers of 16 bits, ready for multiplyPairs. own(w) takes weights of the four points to the taps' lanes.

template <class T>
struct TapsOfFourPixels {
  Addresses corner;
  ptrdiff_t step;

  template <class V>
  V own(const V& weights) const {
    return weights;
  }

  template <int N>
  std::array<Four<Real<T>>, N> row(int m) const {
    std::array<Four<Real<T>>, N> taps;
    for (int k = 0; k < N; k += 2) {
      const auto two = twoTaps<N>(m * step, k);
      taps[k] = two[0];
      taps[k + 1] = two[1];
    }
    return taps;
  }

  template <int N>
  std::array<i16x8, N / 2> pairs(int m) const {
    const u8x16 bytes = as<u8x16>(gather<N>(corner, m * step));
    std::array<i16x8, N / 2> taps;
    for (int k = 0; k < N; k += 2) taps[k / 2] = as<i16x8>(shuffle(bytes, bytePairIndex(k, 4, 1)));
    return taps;
  }

 private:
  template <int N>
  std::array<Four<Real<T>>, 2> twoTaps(ptrdiff_t rowOffset, int k) const {
    if constexpr (std::is_floating_point_v<T>) {
      return gatherTwo<T>(corner, rowOffset + k * ptrdiff_t{sizeof(T)});
    } else if constexpr (sizeof(T) == 2) {
      const i32x4 both = gather<4>(corner, rowOffset + 2 * k);
      if constexpr (std::is_signed_v<T>) return {toFloat(shiftLeft(both, 16) >> 16), toFloat(both >> 16)};
      else return {toFloat(both & 0xFFFF), toFloat(as<i32x4>(as<u32x4>(both) >> 16))};
    } else {
      // The first four taps share their loads.
      const i32x4 bytes = N >= 4 && k < 4 ? gather<4>(corner, rowOffset) : gather<2>(corner, rowOffset + k);
      return {byteOfEach(bytes, k % 4), byteOfEach(bytes, k % 4 + 1)};
    }
  }
};

// One channel of four pixels of three bytes. A register for each pixel would leave a lane in four idle.
struct TapsOfOneChannel {
  Addresses corner;
  ptrdiff_t step;
  int channel;

  f32x4 own(f32x4 weights) const { return weights; }

  template <int N>
  std::array<f32x4, N> row(int m) const {
    std::array<f32x4, N> taps;
    for (int k = 0; k < N; ++k) {
      // The channels share their loads, none of which goes past the last tap.
      const int byte = 3 * k + channel, word = std::min(byte / 4 * 4, 3 * N - 4);
      taps[k] = byteOfEach(gather<4>(corner, m * step + word), byte - word);
    }
    return taps;
  }
};

// Four elements in a row, as floats or doubles.
template <class T>
Four<Real<T>> loadChannels(const uint8_t* p) {
  if constexpr (std::is_floating_point_v<T>) return loadFour<T>(p);
  else return loadFloats<T, 4>(p);
}

template <class T, int Channels>
struct TapsOfOnePixel {
  const uint8_t* corner;
  ptrdiff_t step;
  int point;  // which of the four

  template <class V>
  V own(const V& weights) const {
    if constexpr (std::is_same_v<V, f64x4>) return weights[point];
    else return splat<V>(weights[point]);
  }

  template <int N>
  std::array<Four<Real<T>>, N> row(int m) const {
    std::array<Four<Real<T>>, N> taps;
    for (int k = 0; k < N; ++k) {
      const uint8_t* p = corner + m * step + k * Channels * ptrdiff_t{sizeof(T)};
      // With three channels the fourth lane belongs to the next tap, which the last one doesn't have.
      taps[k] = Channels == 3 && k == N - 1 ? withoutFirst(loadChannels<T>(p - sizeof(T))) : loadChannels<T>(p);
    }
    return taps;
  }

  template <int N>
  std::array<i16x8, N / 2> pairs(int m) const {
    const u8x16 bytes = loadBytes<N * Channels>(corner + m * step);
    std::array<i16x8, N / 2> taps;
    for (int k = 0; k < N; k += 2) taps[k / 2] = as<i16x8>(shuffle(bytes, bytePairIndex(k * Channels, 1, Channels)));
    return taps;
  }

 private:
  template <class V>
  static V withoutFirst(const V& v) {
    return V{v[1], v[2], v[3], v[3]};
  }
};

// --- Results. Floats become integers as the caller's control word says, and integers saturate.

template <class T, class V>
auto asResult(const V& v) {
  if constexpr (std::is_integral_v<T> && std::is_same_v<V, f32x4>) return toInteger(v);
  else return v;
}

// The lanes as elements of type T, saturated, at the beginning of a register.
template <class T, class V>
auto packed(const V& v) {
  if constexpr (sizeof(v[0]) == sizeof(T)) return v;
  else if constexpr (sizeof(v[0]) == 2 * sizeof(T)) return narrow<Vec<T>>(v, v);
  else return packed<T>(packed<int16_t>(v));
}

// One lane for each of four pixels.
template <class T, class V>
void storeOneChannel(uint8_t* dst, const V& v) {
  storeBytes<4 * sizeof(T)>(dst, packed<T>(asResult<T>(v)));
}

// A register full of pixels, each with four lanes of one or two bytes.
template <class T, class L>
void storeNarrowPixels(uint8_t* dst, u8x16 v) {
  constexpr bool bytes = sizeof(T) == 1;
  if constexpr (L::channels == 3) {
    constexpr u8x16 colours = bytes ? u8x16{0, 1, 2, 4, 5, 6, 8, 9, 10, 12, 13, 14}
                                    : u8x16{0, 1, 2, 3, 4, 5, 8, 9, 10, 11, 12, 13};
    storeBytes<12>(dst, shuffle(v, colours));
  } else if constexpr (L::written == 3) {
    const u8x16 alpha = as<u8x16>(splat<u64x2>(bytes ? 0xFF000000FF000000 : 0xFFFF000000000000));
    store(dst, select(alpha, load<u8x16>(dst), v));
  } else {
    store(dst, v);
  }
}

// Four lanes for each of four pixels.
template <class T, class L, class V>
void storeChannels(uint8_t* dst, const Wide<V, 4>& pixels) {
  constexpr int pixelBytes = L::channels * sizeof(T);
  if constexpr (std::is_floating_point_v<T>) {
    for (int k = 0; k < 4; ++k) storeBytes<L::written * sizeof(T)>(dst + k * pixelBytes, pixels[k]);
  } else if constexpr (sizeof(T) == 2) {
    const auto narrowed = saturated<T>(pixels);
    for (int k = 0; k < 2; ++k) storeNarrowPixels<T, L>(dst + 2 * k * pixelBytes, as<u8x16>(narrowed[k]));
  } else {
    storeNarrowPixels<T, L>(dst, saturated<T>(pixels));
  }
}

// Writes four pixels, each `formula(taps)` of the window with its first tap at a corner.
template <class T, class L, class Formula>
void weighWindows(const Addresses& corner, ptrdiff_t step, uint8_t* dst, Formula formula) {
  // Formulas in fixed point ask for pairs, which only whole pixels give.
  constexpr bool inFloats = std::is_same_v<decltype(formula(TapsOfFourPixels<T>{})), f32x4>;
  if constexpr (L::channels == 1) {
    storeOneChannel<T>(dst, formula(TapsOfFourPixels<T>{corner, step}));
  } else if constexpr (L::channels * sizeof(T) == 3 && inFloats) {
    const auto channel = [&](int c) { return asResult<T>(formula(TapsOfOneChannel{corner, step, c})); };
    const u8x16 planes = saturated<T>(Wide<i32x4, 4>{{channel(0), channel(1), channel(2), {}}});
    storeBytes<12>(dst, shuffle(planes, u8x16{0, 4, 8, 1, 5, 9, 2, 6, 10, 3, 7, 11}));
  } else {
    const auto pixel = [&](int k) { return asResult<T>(formula(TapsOfOnePixel<T, L::channels>{corner[k], step, k})); };
    Wide<decltype(pixel(0)), 4> pixels;
    for (int k = 0; k < 4; ++k) pixels[k] = pixel(k);
    storeChannels<T, L>(dst, pixels);
  }
}

// The same with the first tap at a column and a row.
template <class T, class L, class Image, class Formula>
void weighWindows(const Image& image, i32x4 column, i32x4 row, uint8_t* dst, Formula formula) {
  weighWindows<T, L>(addresses<L::channels * sizeof(T)>(image, column, row), image.step, dst, formula);
}

// The sums of two rows of bytes under weights of 14 bits, cut to 16 bits and paired for the way down.
inline i16x8 pairOfRows(i32x4 upper, i32x4 lower) {
  return (i16x8)_mm_blend_epi16((__m128i)(upper >> 8), (__m128i)shiftLeft(lower, 8), 0xAA);
}

}  // namespace kuvi
